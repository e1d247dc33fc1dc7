#include "Cuerpo/Animadores/AnimadorHumano.h"

#include <cmath>
#include <utility>

#include "Base/utils/Distancia.h"
#include "Base/utils/FlujoMemoria.h"
#include "Base/utils/Matematica.h"
#include "Cuerpo/Animadores/TablasHumano.h"

namespace {

using humano::A;
using humano::Fila;
using humano::H;
using humano::kAvances;
using N = NivelAnim;

// The way that the feet make for each degree turned.
constexpr float kPorGradoAndando = 0.1388889f, kPorGradoCorriendo = 0.30555555f,
                kPorGradoHerido = 0.22222222f;

float Grados(int32_t giro) { return std::abs(static_cast<float>(giro)) * 8.381903e-8f; }

float Camino(humano::Medida medida, const Vector3& recorrido, int32_t girado) {
  const float planta = Longitud(EnPlanta(recorrido)), espacio = Longitud(recorrido);
  switch (medida) {
    case humano::Planta: return planta;
    case humano::Altura: return std::abs(recorrido.z);
    case humano::Paseo: return planta + Grados(girado) * kPorGradoAndando;
    case humano::Carrera: return espacio + Grados(girado) * kPorGradoCorriendo;
    case humano::Espacio: break;
  }
  return espacio;
}

bool Bucea(AnimAvance cual) { return Fila(kAvances, cual).animacion == ANIM_BUCEAR; }

}  // namespace

AnimadorHumano::AnimadorHumano() : AnimadorPorNiveles(humano::kTransiciones) {}

// --- Requests. A wound gives way to whatever it can't be shown together with. ---

void AnimadorHumano::PideAnimLibre(IdAnimacion id, float primerFrame, float velocidad) {
  if (id == kSinAnimacion) return;
  GuardaLibre(id, primerFrame, velocidad);
  if (nivel != N::Herido || indefinido) EmpiezaLibre();
}

void AnimadorHumano::PideAnimGiro(AnimGiro cual, Angulo giro) {
  if (cual != AnimGiro::Ninguno) QuitaAnimHerido();
  anguloGiro = giro;
  Pide(cual);
}

void AnimadorHumano::PideAnimAvance(AnimAvance cual) {
  if (cual != A::Ninguno && tipoHerido != H::Andando && tipoHerido != H::Corriendo) QuitaAnimHerido();
  Pide(cual);
}

void AnimadorHumano::PideAnimQuieto(AnimQuieto cual) {
  if (cual != AnimQuieto::Ninguno && tipoHerido != H::Generico) QuitaAnimHerido();
  Pide(cual);
}

void AnimadorHumano::PreparaColocacion() {
  if (!indefinido) return;
  if (HayPedido(N::Libre)) return EmpiezaLibre();
  const NivelAnim siguiente = HayPedido(N::Giro) ? N::Giro : HayPedido(N::Avance) ? N::Avance : N::Quieto;
  Empieza({siguiente, Pedido<int32_t>(siguiente)});
}

// --- Wounds ---

AnimHerido AnimadorHumano::TipoHerido() const {
  if (nivel == N::Giro || nivel == N::Quieto) return H::Generico;
  if (nivel == N::Avance || HayPedido(N::Avance)) return Fila(kAvances, GetAnimAvance()).herido;
  return HayPedido(N::Quieto) ? H::Generico : H::Ninguno;
}

bool AnimadorHumano::PuedeAnimarHerido(AnimHerido cual) const {
  if (cual == H::Andando) return TieneAnimacion(ANIM_ANDAR_HERIDO);
  if (cual == H::Corriendo) return TieneAnimacion(ANIM_CORRER_HERIDO);
  return cual == H::Ninguno || cual == H::Generico || cual == H::SoloSangre;
}

void AnimadorHumano::RevisaHerida() {
  tipoHerido = PuedeAnimarHerido(TipoHerido()) ? TipoHerido() : H::Generico;
  if (tipoHerido == H::SoloSangre) QuitaAnimHerido();
}

void AnimadorHumano::PideAnimHerido(IdAnimacion id) {
  const AnimHerido anterior = tipoHerido;
  RevisaHerida();
  if (id == kSinAnimacion) return;
  if (tipoHerido == H::SoloSangre)
    IniciaSangre();
  else if (nivel != N::Herido)
    EmpiezaHerido(id, {.ticks = nivel == N::Libre || nivel == N::Giro ? 4 : 0});
  else if (anterior == H::Generico && HayPedido(N::Avance))
    EmpiezaHerido(id, {.ticks = 10, .deTabla = true});
}

void AnimadorHumano::EmpiezaHerido(IdAnimacion id, Transicion transicion) {
  constexpr float kPrimerFrame = 3;
  if (tipoHerido == H::Andando) id = ANIM_ANDAR_HERIDO;
  if (tipoHerido == H::Corriendo) id = ANIM_CORRER_HERIDO;
  PasaA({N::Herido, id});
  PonAnimacion(id, transicion, kPrimerFrame);
}

// --- Starting the other levels ---

void AnimadorHumano::Empieza(PeticionAnim peticion) {
  if (peticion.nivel == N::Giro) EmpiezaGiro(static_cast<AnimGiro>(peticion.valor));
  if (peticion.nivel == N::Avance) EmpiezaAvance(static_cast<AnimAvance>(peticion.valor));
  if (peticion.nivel == N::Quieto) EmpiezaQuieto(static_cast<AnimQuieto>(peticion.valor));
}

void AnimadorHumano::EmpiezaLibre() {
  const auto id = Pedido<IdAnimacion>(N::Libre);
  const bool alFinal = nivel == N::Herido && PonFinalTrasHerido(id);
  const Transicion transicion = PasaA(id);
  PonLibre(id, transicion, alFinal ? static_cast<float>(GetNumFramesAnim(id)) : primerFrameLibre);
}

void AnimadorHumano::EmpiezaGiro(AnimGiro cual) {
  const humano::Giro& giro = Fila(humano::kGiros, cual);
  const Transicion transicion = PasaA(cual);
  const bool izquierda = PreparaGiro(mates::DeGrados(giro.grados));
  PonAnimacion(izquierda ? giro.izquierda : giro.derecha, transicion);
}

void AnimadorHumano::EmpiezaAvance(AnimAvance cual) {
  if (YaSuena(cual)) return;
  const bool sigueBuceando = nivel == N::Avance && Bucea(GetAnimAvance()) && Bucea(cual);
  const Transicion transicion = PasaA(cual);
  const IdAnimacion id = Fila(kAvances, cual).animacion;
  if (cual == A::CorrerGiroIzq || cual == A::CorrerGiroDer)
    EmpiezaCurva(id);
  else if (!sigueBuceando)
    PonAnimacion(id, transicion);
}

// Upright at first; the motor leans it into the bend through the weight of the mix.
void AnimadorHumano::EmpiezaCurva(IdAnimacion inclinado) {
  const bool corria = GetAnimacionActual() == ANIM_CORRER || GetAnimacionActual() == inclinado;
  const bool cabe = GetFrame() < static_cast<float>(GetNumFramesAnim(ANIM_CORRER));
  PonMezcla(ANIM_CORRER, inclinado, 1, corria && cabe ? GetFrame() : 0);
}

void AnimadorHumano::EmpiezaQuieto(AnimQuieto cual) {
  if (YaSuena(cual)) return;
  const bool trasHerida = nivel == N::Herido;
  Transicion transicion = PasaA(cual);
  if (trasHerida) transicion = {.ticks = 5, .deTabla = true};
  const IdAnimacion id =
      cual == AnimQuieto::Pendiente ? animQuietoPropia : Fila(humano::kQuietos, cual).animacion;
  PonAnimacion(id, transicion,
               cual == AnimQuieto::EnBarraAlFinal ? static_cast<float>(GetNumFramesAnim(id) - 1) : -1);
}

// --- Ticks ---

void AnimadorHumano::Actualiza() {
  if (indefinido || animacionCambiada) return;
  switch (nivel) {
    case N::Herido: return SigueHerido();
    case N::Libre: return SigueLibre();
    case N::Giro: return SigueGiro(Fila(humano::kGiros, Pedido<AnimGiro>(N::Giro)).avanza);
    case N::Avance: return SigueAvance();
    case N::Quieto: return SigueQuieto(1);
  }
}

void AnimadorHumano::SigueHerido() {
  if (tipoHerido == H::Generico && HayPedido(N::Avance)) RevisaHerida();
  if (tipoHerido == H::Andando || tipoHerido == H::Corriendo) {
    const bool corre = tipoHerido == H::Corriendo;
    const float camino = corre ? Camino(humano::Espacio, Recorrido(), 0) + Grados(Girado()) * kPorGradoHerido
                               : Camino(humano::Paseo, Recorrido(), Girado());
    const float zancada =
        GetPasoAvance() > 0 ? GetPasoAvance() : Fila(kAvances, corre ? A::Correr : A::Andar).zancada;
    const float frames = FramesAnimacion() * camino / zancada;
    Avanza(frames < 0.5f ? 1 : frames);  // it has to end, also for somebody who has stopped
  } else if (tipoHerido == H::Generico && !HayPedido(N::Quieto)) {
    QuitaAnimHerido();
  } else if (tipoHerido != H::SoloSangre) {
    Avanza(1);
  }
  AvanzaFundido();
  if (EstaTerminada()) QuitaAnimHerido();
}

void AnimadorHumano::SigueAvance() {
  const humano::Avance& avance = Fila(kAvances, GetAnimAvance());
  const float zancada = !avance.fija && GetPasoAvance() > 0 ? GetPasoAvance() : avance.zancada;
  Avanza(FramesAnimacion() * Camino(avance.medida, Recorrido(), Girado()) / (zancada * Escala()));
  AvanzaFundido();
}

void AnimadorHumano::Serializa(FlujoMemoria& flujo) {
  AnimadorPorNiveles::Serializa(flujo);
  flujo.Campos(tipoHerido, animQuietoPropia);
}
