#include "Cuerpo/Animadores/AnimadorPorNiveles.h"

#include <algorithm>
#include <cmath>

#include "Base/utils/FlujoMemoria.h"
#include "Base/utils/Matematica.h"
#include "Cuerpo/Animadores/DefinicionAnimacion.h"

namespace {

using enum NivelAnim;

constexpr FilaTransicion kEntreLibres[] = {
    {ANIM_CONDUCE_WILLIS, ANIM_CONDUCE_WILLIS_MA, 5, kEnFase},
    {ANIM_CONDUCE_WILLIS_MA, ANIM_CONDUCE_WILLIS, 5, kEnFase},
    {ANIM_CONDUCE_KUBEL, ANIM_CONDUCE_KUBEL_MA, 5, kEnFase},
    {ANIM_CONDUCE_KUBEL_MA, ANIM_CONDUCE_KUBEL, 5, kEnFase},
    {ANIM_CONDUCE_LANCHA_MOTORA, ANIM_CONDUCE_LANCHA_MOTORA_MA, 5, kEnFase},
    {ANIM_CONDUCE_LANCHA_MOTORA_MA, ANIM_CONDUCE_LANCHA_MOTORA, 5, kEnFase},
    {ANIM_VA_APUNTAR_FUSIL, ANIM_VA_A_EN_TIERRA, 5, kEnFase},
    {ANIM_NADAR_A_QUIETO_NADAR, ANIM_QUIETO_NADAR_A_NADAR, 5, kEnFase},
    {ANIM_QUIETO_NADAR_A_NADAR, ANIM_NADAR_A_QUIETO_NADAR, 5, kEnFase},
    {ANIM_CORRER_FRENADA, ANIM_SALTO_BARANDA_T1, 3, kEnFase},
    {ANIM_CORRER_FRENADA, ANIM_SALTITO, 0, kEnFase},
    {ANIM_CORRER_FRENADA, ANIM_ENCARAMARSE, 0, kEnFase},
};

constexpr size_t Indice(NivelAnim nivel) { return static_cast<size_t>(nivel); }
constexpr int32_t Nada(NivelAnim nivel) { return nivel <= Libre ? kSinAnimacion : 0; }

}  // namespace

// --- Requests ---

void AnimadorPorNiveles::Pide(PeticionAnim peticion) {
  if (peticion.valor == 0 && peticion.nivel != Quieto) return Retira(peticion.nivel);
  bool esperaOtro = false;
  for (NivelAnim otro : {Libre, Giro, Avance}) esperaOtro |= otro < peticion.nivel && HayPedido(otro);
  if (nivel >= peticion.nivel || (indefinido && !esperaOtro)) Empieza(peticion);
  pedidos[Indice(peticion.nivel)] = peticion.valor;
}

void AnimadorPorNiveles::Retira(NivelAnim cual) {
  pedidos[Indice(cual)] = Nada(cual);
  if (cual == Libre) primerFrameLibre = -1;
  if (nivel == cual) indefinido = true;
}

bool AnimadorPorNiveles::HayPedido(NivelAnim cual) const { return pedidos[Indice(cual)] != Nada(cual); }

void AnimadorPorNiveles::GuardaLibre(IdAnimacion id, float primerFrame, float velocidad) {
  pedidos[Indice(Libre)] = id;
  primerFrameLibre = primerFrame;
  velocidadLibre = velocidad;
}

void AnimadorPorNiveles::SetVelocidadAnimLibre(float velocidad) {
  velocidadLibre = std::max(velocidad, 0.0f);
}

// --- Starting ---

bool AnimadorPorNiveles::YaSuena(PeticionAnim peticion) const {
  return !indefinido && peticion == PeticionAnim(nivel, pedidos[Indice(nivel)]);
}

Transicion AnimadorPorNiveles::PasaA(PeticionAnim peticion) {
  const PeticionAnim anterior(nivel, actuales[Indice(nivel)]);
  nivel = peticion.nivel;
  actuales[Indice(nivel)] = peticion.valor;
  indefinido = false;
  for (const FilaTransicion& fila : anterior.nivel == Libre && nivel == Libre ? kEntreLibres : transiciones)
    if (fila.de == anterior && fila.a == peticion) return {fila.ticks, fila.sincronizada, true};
  return {};
}

void AnimadorPorNiveles::PonLibre(IdAnimacion id, Transicion transicion, float primerFrame) {
  if (!PonAnimacion(id, transicion, primerFrame)) return;
  AplicaEventosHasta(primerFrame);
  if (ActualEs(DefinicionAnimacion::kAvanceManual)) AplicaFaseManual();
}

bool AnimadorPorNiveles::PreparaGiro(Angulo porCiclo) {
  anguloPorCiclo = porCiclo;
  const bool izquierda = static_cast<int32_t>(anguloGiro) >= 0;
  if (!izquierda) anguloGiro = -anguloGiro;
  return izquierda;
}

// --- Ticks ---

void AnimadorPorNiveles::SigueLibre() {
  SigueQuieto(velocidadLibre);
  if (ActualEs(DefinicionAnimacion::kPonerYOlvidar) && EstaTerminada()) QuitaAnimLibre();
}

// The animation ends when the turn does. What it turns the model too far, the model's angle takes back.
void AnimadorPorNiveles::SigueGiro(bool avanza) {
  const double parte = anguloGiro ? std::abs(static_cast<double>(Girado())) / anguloGiro : 0;
  const Angulo sobra = mates::DeUnidades((static_cast<double>(anguloPorCiclo) - anguloGiro) * parte);
  anguloVisual += Girado() < 0 ? sobra : -sobra;
  Avanza(avanza ? FramesAnimacion() * static_cast<float>(parte) : 0);
  AvanzaFundido();
}

void AnimadorPorNiveles::SigueQuieto(float frames) {
  if (ActualEs(DefinicionAnimacion::kAvanceManual))
    AplicaFaseManual();
  else
    Avanza(frames);
  AvanzaFundido();
}

std::string AnimadorPorNiveles::NombreNivel() const {
  static constexpr std::array<std::string_view, 5> kNombres{"HERIDO", "LIBRE", "GIRO", "AVANCE", "QUIETO"};
  std::string nombre(kNombres[Indice(nivel)]);
  if (indefinido) nombre.append(7 - nombre.size(), ' ').append("(Indef)");
  return nombre;
}

void AnimadorPorNiveles::Serializa(FlujoMemoria& flujo) {
  Animador::Serializa(flujo);
  flujo.Campos(nivel, indefinido, primerFrameLibre, velocidadLibre, anguloGiro, anguloPorCiclo);
  for (size_t i = 0; i < pedidos.size(); ++i) flujo.Campos(pedidos[i], actuales[i]);
  if (nivel >= Herido && nivel <= Quieto) return;
  nivel = Quieto;
  flujo.Falla("is animated at a level that there isn't");
}
