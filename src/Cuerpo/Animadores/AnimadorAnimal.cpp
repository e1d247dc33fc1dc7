#include "Cuerpo/Animadores/AnimadorAnimal.h"

#include "Base/utils/Distancia.h"
#include "Base/utils/Matematica.h"

namespace {

using AA = AvanceAnimal;
using GA = GiroAnimal;
using QA = QuietoAnimal;

constexpr FilaTransicion kTransiciones[] = {
    // From an advance to an advance
    {AA::Andar1, AA::Andar2, 5, kEnFase},
    {AA::Andar1, AA::Andar3, 5, kEnFase},
    {AA::Andar1, AA::Retroceder, 5, kEnFase},
    {AA::Andar1, AA::Correr1, 5, kEnFase},
    {AA::Andar1, AA::Correr2, 5, kEnFase},
    {AA::Andar1, AA::Correr3, 5, kEnFase},
    {AA::Nadar1, AA::Nadar2, 5, kEnFase},
    {AA::Nadar1, AA::Nadar3, 5, kEnFase},
    {AA::Nadar1, AA::NadarHaciaAtras, 5, kEnFase},
    {AA::Nadar2, AA::Nadar1, 5, kEnFase},
    {AA::Nadar2, AA::Nadar3, 5, kEnFase},
    {AA::Nadar3, AA::Nadar1, 5, kEnFase},
    {AA::Nadar3, AA::Nadar2, 5, kEnFase},
    {AA::Andar2, AA::Andar1, 5, kEnFase},
    {AA::Andar2, AA::Andar3, 5, kEnFase},
    {AA::Andar2, AA::Correr1, 5, kEnFase},
    {AA::Andar2, AA::Correr2, 5, kEnFase},
    {AA::Andar2, AA::Correr3, 5, kEnFase},
    {AA::Andar3, AA::Andar1, 5, kEnFase},
    {AA::Andar3, AA::Andar2, 5, kEnFase},
    {AA::Andar3, AA::Correr1, 5, kEnFase},
    {AA::Andar3, AA::Correr2, 5, kEnFase},
    {AA::Andar3, AA::Correr3, 5, kEnFase},
    {AA::Retroceder, AA::Andar1, 5, kEnFase},
    {AA::Retroceder, AA::Correr1, 5, kEnFase},
    {AA::Correr1, AA::Correr2, 5, kEnFase},
    {AA::Correr1, AA::Correr3, 5, kEnFase},
    {AA::Correr1, AA::Retroceder, 5, kEnFase},
    {AA::Correr1, AA::Andar1, 5, kEnFase},
    {AA::Correr1, AA::Andar2, 5, kEnFase},
    {AA::Correr1, AA::Andar3, 5, kEnFase},
    {AA::Correr2, AA::Correr1, 5, kEnFase},
    {AA::Correr2, AA::Correr3, 5, kEnFase},
    {AA::Correr2, AA::Andar1, 5, kEnFase},
    {AA::Correr2, AA::Andar2, 5, kEnFase},
    {AA::Correr2, AA::Andar3, 5, kEnFase},
    {AA::Correr3, AA::Correr1, 5, kEnFase},
    {AA::Correr3, AA::Correr2, 5, kEnFase},
    {AA::Correr3, AA::Andar1, 5, kEnFase},
    {AA::Correr3, AA::Andar2, 5, kEnFase},
    {AA::Correr3, AA::Andar3, 5, kEnFase},
    // From a pose to an advance
    {QA::DePie, AA::Andar1, 3},
    {QA::DePie, AA::Andar2, 3},
    {QA::DePie, AA::Andar3, 3},
    {QA::DePie, AA::Correr1, 3},
    {QA::DePie, AA::Correr2, 3},
    {QA::DePie, AA::Correr3, 3},
    {QA::DePie, AA::Retroceder, 3},
    {QA::EnAgua, AA::Nadar1, 3},
    {QA::EnAgua, AA::Nadar2, 3},
    {QA::EnAgua, AA::Nadar3, 3},
    {QA::EnAgua, AA::NadarHaciaAtras, 3},
    // From an advance to a pose
    {AA::Andar1, QA::DePie, 10},
    {AA::Andar2, QA::DePie, 10},
    {AA::Andar3, QA::DePie, 10},
    {AA::Correr1, QA::DePie, 15},
    {AA::Correr2, QA::DePie, 15},
    {AA::Correr3, QA::DePie, 15},
    {AA::Retroceder, QA::DePie, 15},
};

struct Paso {
  PeticionAnim cual;
  IdAnimacion animacion;
  float zancada = 80;  // the way of one round, unless its definition knows better
};

constexpr Paso kPasos[] = {
    {GA::Andando1, ANIM_ANDAR},
    {GA::Andando2, ANIM_ANDAR},
    {GA::Nadando1, ANIM_NADAR},
    {GA::Nadando2, ANIM_NADAR},
    {AA::Andar1, ANIM_ANDAR},
    {AA::Andar2, ANIM_ANDAR, 60},
    {AA::Andar3, ANIM_ANDAR, 60},
    {AA::Correr1, ANIM_CORRER},
    {AA::Correr2, ANIM_CORRER, 60},
    {AA::Correr3, ANIM_CORRER, 60},
    {AA::Retroceder, ANIM_RETROCEDER},
    {AA::Nadar1, ANIM_NADAR},
    {AA::Nadar2, ANIM_NADAR, 60},
    {AA::Nadar3, ANIM_NADAR, 60},
    {AA::NadarHaciaAtras, ANIM_NADAR_HACIA_ATRAS},
    {QA::DePie, ANIM_QUIETO_DE_PIE},
    {QA::EnAgua, ANIM_QUIETO_EN_AGUA_ELEFANTE},
};

const Paso* BuscaPaso(PeticionAnim cual) {
  for (const Paso& paso : kPasos)
    if (paso.cual == cual) return &paso;
  return nullptr;
}

constexpr Angulo kGiroPorCiclo = mates::DeGrados(22);

}  // namespace

AnimadorAnimal::AnimadorAnimal() : AnimadorPorNiveles(kTransiciones) {}

void AnimadorAnimal::PideAnimLibre(IdAnimacion id, float primerFrame, float velocidad) {
  if (id == kSinAnimacion) return;
  GuardaLibre(id, primerFrame, velocidad);
  PonLibre(id, PasaA(id), primerFrame);
}

void AnimadorAnimal::PideGiroAnimal(GiroAnimal cual, Angulo giro) {
  anguloGiro = giro;
  Pide(cual);
}

void AnimadorAnimal::Empieza(PeticionAnim peticion) {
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
    SigueGiro(BuscaPaso(Pedido<GA>(nivel)));
  else if (nivel == NivelAnim::Avance)
    SigueAvance();
  else
    SigueQuieto(GetPasoAvance() >= 0 ? GetPasoAvance() : 1);
}

void AnimadorAnimal::SigueAvance() {
  if (const Paso* paso = BuscaPaso(Pedido<AA>(nivel))) {
    const float zancada = GetPasoAvance() > 0 ? GetPasoAvance() : paso->zancada;
    Avanza(FramesAnimacion() * Longitud(EnPlanta(Recorrido())) / zancada);
  }
  AvanzaFundido();
}
