/*
 * Turns requests for an animal's movement into animations and keeps them moving. Empieza takes a
 * request, finds its blend through PasaA and its animation in kPasos, and starts it unless it
 * already plays. Actualiza then advances whatever the current level asks for: free animation,
 * turn, advance or pose. A free animation skips kPasos, as its id comes straight from the caller.
 */
#include "Juego/Animadores/AnimadorAnimal.h"

#include <cmath>

#include "utils/Matematica.h"

namespace {

using A = AvanceAnimal;
using G = GiroAnimal;
using Q = QuietoAnimal;

// Rows go one way only: Andar1 may pass to Retroceder and back, while Andar2 has no row to it. No
// row joins land and water.
constexpr FilaTransicion kTransiciones[] = {
    // From an advance to an advance
    {A::Andar1, A::Andar2, 5, kEnFase},
    {A::Andar1, A::Andar3, 5, kEnFase},
    {A::Andar1, A::Retroceder, 5, kEnFase},
    {A::Andar1, A::Correr1, 5, kEnFase},
    {A::Andar1, A::Correr2, 5, kEnFase},
    {A::Andar1, A::Correr3, 5, kEnFase},
    {A::Nadar1, A::Nadar2, 5, kEnFase},
    {A::Nadar1, A::Nadar3, 5, kEnFase},
    {A::Nadar1, A::NadarHaciaAtras, 5, kEnFase},
    {A::Nadar2, A::Nadar1, 5, kEnFase},
    {A::Nadar2, A::Nadar3, 5, kEnFase},
    {A::Nadar3, A::Nadar1, 5, kEnFase},
    {A::Nadar3, A::Nadar2, 5, kEnFase},
    {A::Andar2, A::Andar1, 5, kEnFase},
    {A::Andar2, A::Andar3, 5, kEnFase},
    {A::Andar2, A::Correr1, 5, kEnFase},
    {A::Andar2, A::Correr2, 5, kEnFase},
    {A::Andar2, A::Correr3, 5, kEnFase},
    {A::Andar3, A::Andar1, 5, kEnFase},
    {A::Andar3, A::Andar2, 5, kEnFase},
    {A::Andar3, A::Correr1, 5, kEnFase},
    {A::Andar3, A::Correr2, 5, kEnFase},
    {A::Andar3, A::Correr3, 5, kEnFase},
    {A::Retroceder, A::Andar1, 5, kEnFase},
    {A::Retroceder, A::Correr1, 5, kEnFase},
    {A::Correr1, A::Correr2, 5, kEnFase},
    {A::Correr1, A::Correr3, 5, kEnFase},
    {A::Correr1, A::Retroceder, 5, kEnFase},
    {A::Correr1, A::Andar1, 5, kEnFase},
    {A::Correr1, A::Andar2, 5, kEnFase},
    {A::Correr1, A::Andar3, 5, kEnFase},
    {A::Correr2, A::Correr1, 5, kEnFase},
    {A::Correr2, A::Correr3, 5, kEnFase},
    {A::Correr2, A::Andar1, 5, kEnFase},
    {A::Correr2, A::Andar2, 5, kEnFase},
    {A::Correr2, A::Andar3, 5, kEnFase},
    {A::Correr3, A::Correr1, 5, kEnFase},
    {A::Correr3, A::Correr2, 5, kEnFase},
    {A::Correr3, A::Andar1, 5, kEnFase},
    {A::Correr3, A::Andar2, 5, kEnFase},
    {A::Correr3, A::Andar3, 5, kEnFase},
    // From a pose to an advance
    {Q::DePie, A::Andar1, 3},
    {Q::DePie, A::Andar2, 3},
    {Q::DePie, A::Andar3, 3},
    {Q::DePie, A::Correr1, 3},
    {Q::DePie, A::Correr2, 3},
    {Q::DePie, A::Correr3, 3},
    {Q::DePie, A::Retroceder, 3},
    {Q::EnAgua, A::Nadar1, 3},
    {Q::EnAgua, A::Nadar2, 3},
    {Q::EnAgua, A::Nadar3, 3},
    {Q::EnAgua, A::NadarHaciaAtras, 3},
    // From an advance to a pose
    {A::Andar1, Q::DePie, 10},
    {A::Andar2, Q::DePie, 10},
    {A::Andar3, Q::DePie, 10},
    {A::Correr1, Q::DePie, 15},
    {A::Correr2, Q::DePie, 15},
    {A::Correr3, Q::DePie, 15},
    {A::Retroceder, Q::DePie, 15},
};

// Ties a request to the animation that shows it and to the ground that one round of it covers.
struct Paso {
  PeticionAnim cual;
  IdAnimacion animacion;
  float zancada = 80;  // the way of one round, unless its definition knows better
};

// Several requests share an animation and differ in stride: Andar2 plays ANIM_ANDAR over 60
// instead of 80, so the same travel runs through a third more frames.
constexpr Paso kPasos[] = {
    {G::Andando1, ANIM_ANDAR},
    {G::Andando2, ANIM_ANDAR},
    {G::Nadando1, ANIM_NADAR},
    {G::Nadando2, ANIM_NADAR},
    {A::Andar1, ANIM_ANDAR},
    {A::Andar2, ANIM_ANDAR, 60},
    {A::Andar3, ANIM_ANDAR, 60},
    {A::Correr1, ANIM_CORRER},
    {A::Correr2, ANIM_CORRER, 60},
    {A::Correr3, ANIM_CORRER, 60},
    {A::Retroceder, ANIM_RETROCEDER},
    {A::Nadar1, ANIM_NADAR},
    {A::Nadar2, ANIM_NADAR, 60},
    {A::Nadar3, ANIM_NADAR, 60},
    {A::NadarHaciaAtras, ANIM_NADAR_HACIA_ATRAS},
    {Q::DePie, ANIM_QUIETO_DE_PIE},
    {Q::EnAgua, ANIM_QUIETO_EN_AGUA_ELEFANTE},
};

// Gives null for a request without a row, so callers must allow for it.
const Paso* BuscaPaso(PeticionAnim cual) {
  for (const Paso& paso : kPasos)
    if (paso.cual == cual) return &paso;
  return nullptr;
}

constexpr Angulo kGiroPorCiclo = mates::DeGrados(22);

}  // namespace

AnimadorAnimal::AnimadorAnimal() : AnimadorPorNiveles(kTransiciones) {}

// kSinAnimacion is ignored rather than taken as an order to stop. Otherwise the request is stored
// before its blend is worked out.
void AnimadorAnimal::PideAnimLibre(IdAnimacion id, float primerFrame, float velocidad) {
  if (id == kSinAnimacion) return;
  GuardaLibre(id, primerFrame, velocidad);
  PonLibre(id, PasaA(id), primerFrame);
}

// The angle is stored first, so that whatever Pide sets going finds the new one.
void AnimadorAnimal::PideGiroAnimal(GiroAnimal cual, Angulo giro) {
  anguloGiro = giro;
  Pide(cual);
}

void AnimadorAnimal::Empieza(PeticionAnim peticion) {
  // Comes before the early return, so a turn is prepared again even when its animation already
  // plays.
  if (peticion.nivel == NivelAnim::Giro) PreparaGiro(kGiroPorCiclo);
  if (YaSuena(peticion)) return;
  const Transicion transicion = PasaA(peticion);
  if (const Paso* paso = BuscaPaso(peticion)) PonAnimacion(paso->animacion, transicion);
}

void AnimadorAnimal::Actualiza() {
  if (indefinido || animacionCambiada) return;
  if (nivel == NivelAnim::Libre)
    SigueLibre();
  else if (nivel == NivelAnim::Giro)
    SigueGiro(BuscaPaso(Pedido<G>(nivel)));
  else if (nivel == NivelAnim::Avance)
    SigueAvance();
  else
    SigueQuieto(GetPasoAvance() >= 0 ? GetPasoAvance() : 1);
}

void AnimadorAnimal::SigueAvance() {
  if (const Paso* paso = BuscaPaso(Pedido<A>(nivel))) {
    // Frames follow the ground covered, height left out: with 20 frames and a stride of 80, moving
    // 8 gives 20 * 8 / 80 = 2 frames. Only a positive step replaces the table's stride, which
    // keeps zero out of the division.
    const float zancada = GetPasoAvance() > 0 ? GetPasoAvance() : paso->zancada;
    Avanza(FramesAnimacion() * std::sqrt(LongitudCuadrada(EnPlanta(Recorrido()))) / zancada);
  }
  // Runs whether or not there was a row or any movement, so a blend goes on while the animal is
  // held in place.
  AvanzaFundido();
}
