// How an animator starts, blends and advances the states of its representation.
#include <algorithm>

#include "Base/utils/Matematica.h"
#include "Cuerpo/Animadores/Animador.h"
#include "Cuerpo/Animadores/ObjetoGrafico.h"
#include "Cuerpo/Animadores/RepresentacionAnimacion.h"
#include "Cuerpo/Ruidos/Ruidos.h"
#include "Cuerpo/Ruidos/SonidosPasos.h"
#include "Mundo/Bicho/Bicho.h"

namespace {

using enum DefinicionAnimacion::Opcion;

constexpr int32_t kTodoSumergido = 8000;

// Counted from where the definition starts; at most its last frame.
float FrameInicial(const DefinicionAnimacion& definicion, float pedido) {
  if (definicion.frameInicio > 0) pedido = definicion.frameInicio + std::max(pedido, 0.0f);
  return pedido >= 0 ? std::min(pedido, static_cast<float>(std::max(definicion.numFrames - 1, 0))) : -1;
}

}  // namespace

// --- What the representation says ---

bool Animador::TieneAnimacion(IdAnimacion id) const { return representacion->GetDefinicion(id); }

bool Animador::AnimacionUtilizable(IdAnimacion id) const {
  const DefinicionAnimacion* d = representacion->GetDefinicion(id);
  return d && representacion->GetAnimacion3D(d->animacion3D);
}

int32_t Animador::GetNumFramesAnim(IdAnimacion id) const {
  const DefinicionAnimacion* d = representacion->GetDefinicion(id);
  if (!d) return 1;
  return std::max(
      d->frameInicio >= 0 ? mates::AEntero(d->numFrames - double{d->frameInicio} + 1) : d->numFrames, 1);
}

Angulo Animador::GetDatoAnim(IdAnimacion id) const {
  const DefinicionAnimacion* d = representacion->GetDefinicion(id);
  return d ? d->anguloGeneracion : 0;
}

DesplazamientoAnim Animador::GetDesplazamientoAnim(IdAnimacion id) const {
  const DefinicionAnimacion* d = representacion->GetDefinicion(id);
  return d ? d->desplazamiento : DesplazamientoAnim();
}

bool Animador::PonFinalTrasHerido(IdAnimacion id) const {
  const DefinicionAnimacion* d = representacion->GetDefinicion(id);
  return d && d->finalTrasHerido;
}

int32_t Animador::FrameMarca(IdAnimacion id, std::string_view marca) const {
  return representacion->FrameMarcaEstado(id, marca);
}

// --- What is playing ---

bool Animador::ActualEs(uint32_t opcion) const { return definicionActual && definicionActual->Es(opcion); }

float Animador::FramesAnimacion() const {
  return definicionActual ? static_cast<float>(definicionActual->numFrames) : 1;
}

float Animador::Escala() const { return objetoGrafico->jugador.parametros.escala; }

float Animador::GetFrame() const { return objetoGrafico->jugador.Pista(0).frame; }

float Animador::GetPasoAvance() const { return definicionActual ? definicionActual->pasoAvance : 0; }

bool Animador::EstaTerminada() const {
  const GEAnimador3d& jugador = objetoGrafico->jugador;
  if (!jugador.Animacion()) return true;
  return jugador.Pista(0).atras ? GetFrame() < 1 : GetFrame() >= jugador.Frames() - 1;
}

bool Animador::EsAnimacionEnFrame(IdAnimacion id, int32_t frame) const {
  return id == animacionActual && mates::AEntero(GetFrame()) == frame;
}

bool Animador::EstaEnMarcaUnica(IdAnimacion id) const {
  return definicionActual && definicionActual->marcas.size() == 1 &&
         EsAnimacionEnFrame(id, definicionActual->marcas[0].frame);
}

// --- Starting ---

bool Animador::PonAnimacion(IdAnimacion id, Transicion transicion, float primerFrame, bool adelante) {
  return TieneAnimacion(id) && Empieza(id, Decide(id, transicion), primerFrame, adelante);
}

bool Animador::PonAnimacionDirecta(IdAnimacion id, float primerFrame, bool adelante) {
  return TieneAnimacion(id) && Empieza(id, {}, primerFrame, adelante);
}

// Whoever says most about these two animations has the last word.
Transicion Animador::Decide(IdAnimacion id, Transicion pedida) const {
  const auto& nueva = representacion->GetDefinicion(id)->transiciones;
  if (nueva.deNinguno) return {};
  if (definicionActual)
    for (const auto& particular : definicionActual->transiciones.particulares)
      if (particular.hacia == id) return {particular.ticks, particular.sincronizada};
  if (pedida.deTabla) return pedida;
  if (nueva.ticksDeTodas != -1) return {nueva.ticksDeTodas};
  if (definicionActual && definicionActual->transiciones.ticksATodas != -1)
    return {definicionActual->transiciones.ticksATodas};
  return pedida;
}

bool Animador::Empieza(IdAnimacion id, Transicion transicion, float primerFrame, bool adelante) {
  const DefinicionAnimacion& nueva = *representacion->GetDefinicion(id);
  objetoGrafico->jugador.PonTransicion(nueva.animacion3D, transicion.ticks,
                                       transicion.sincronizada ? Fundido::EnFase : Fundido::Quieta,
                                       FrameInicial(nueva, primerFrame), adelante);
  animacionCambiada = true;
  PonDefinicion(id);
  return true;
}

bool Animador::PonMezcla(IdAnimacion una, IdAnimacion otra, float peso, float primerFrame, bool adelante) {
  const DefinicionAnimacion *a = representacion->GetDefinicion(una), *b = representacion->GetDefinicion(otra);
  if (!a || !b) return false;
  objetoGrafico->jugador.PonDosAnimaciones(a->animacion3D, b->animacion3D, peso,
                                           FrameInicial(*a, primerFrame), adelante);
  animacionCambiada = true;
  PonDefinicion(una);
  return true;
}

void Animador::SetPesoMezcla(float peso) { objetoGrafico->jugador.PonPeso(peso); }

void Animador::PonDefinicion(IdAnimacion id) {
  if (ActualEs(kAliasTotal)) objetoGrafico->jugador.parametros.alturaRecorte = 0;
  animacionActual = id;
  definicionActual = representacion->GetDefinicion(id);
  colocacionPendiente = true;
  if (ActualEs(kAliasTotal)) objetoGrafico->jugador.parametros.alturaRecorte = kTodoSumergido;

  if (!capaFija) {
    if (ActualEs(kOrdenacionPreferente))
      PonCapaPreferente(false);
    else
      ActualizaCapas();
  }
  if (aspectoFijo)
    RefrescaAspecto();
  else
    PonAspecto(kSinAspecto, false);
  RefrescaEfectos();
  RefrescaSombraAparte();
  objetoGrafico->ReponMascara(definicionActual);
  PonSombra(!ActualEs(kApagaSombra));
}

// --- Advancing ---

void Animador::Avanza(float frames) {
  GEAnimador3d& jugador = objetoGrafico->jugador;
  const PistaAnimacion3d antes = jugador.Pista(0);
  if (const Animador* quien = Portador(); quien && ActualEs(kAvanzaConPortador))
    jugador.PonPosicionRelativa(quien->objetoGrafico->jugador.GetPosicionRelativa());
  else
    jugador.Avanza(frames);

  if (definicionActual)
    for (const auto& cambio : definicionActual->porTick)
      if (mates::AEntero(antes.frame) < cambio.tick && cambio.tick <= mates::AEntero(GetFrame()))
        objetoGrafico->CambiaNodos(cambio);

  // Key frames that have handed over to others take the state along.
  if (jugador.Pista(0).indice != antes.indice && jugador.Animacion())
    if (const IdAnimacion id = IndiceAnimacion(jugador.Animacion()->nombre); TieneAnimacion(id))
      PonDefinicion(id);

  const PistaAnimacion3d& ahora = jugador.Pista(0);
  if (ahora.indice != antes.indice)
    EventosFrame(0, ahora.frame);
  else if (ahora.atras != antes.atras)
    EventosFrame(std::min(antes.frame, ahora.frame), std::max(antes.frame, ahora.frame));
  else if (ahora.atras)
    EventosFrame(ahora.frame, antes.frame);
  else
    EventosFrame(antes.frame, ahora.frame);
}

// The frames that a step has passed, the lower one first; the other way round when it has looped.
void Animador::EventosFrame(float desde, float hasta) {
  if (!definicionActual || !dueno || !dueno->GetSector()) return;
  const auto pasa = [&](int32_t marca) {
    const auto frame = static_cast<float>(marca);
    if (desde <= hasta) return desde <= frame && frame < hasta;
    return marca >= 0 && (frame < hasta || (frame >= desde && marca <= definicionActual->numFrames));
  };
  for (const auto& sonido : definicionActual->sonidos) {
    if (!pasa(sonido.frame)) continue;
    if (sonido.logico)
      EmiteRuidoYSonido(RuidoDe(sonido.tipo), dueno->GetLugar(), dueno, sonido.volumen);
    else
      LanzaSonidoFisico(sonido.tipo, *dueno, sonido.volumen);
  }
  for (const auto& paso : definicionActual->marcasPaso)
    if (pasa(paso.frame)) LanzaSonidoPaso(dueno->GetLugar(), paso.volumen);
}

void Animador::AvanzaFundido() { objetoGrafico->jugador.AvanzaFundido(); }

void Animador::PonFrame(float frame) { objetoGrafico->jugador.PonFrame(frame); }

void Animador::AplicaFaseManual() { objetoGrafico->jugador.PonPosicionRelativa(faseManual); }

void Animador::AplicaEventosHasta(float frame) {
  if (frame == -1 || !definicionActual) return;
  objetoGrafico->ReponMascara(definicionActual);
  auto cambios = definicionActual->porTick;
  std::ranges::stable_sort(cambios, {}, &DefinicionAnimacion::CambioNodos::tick);
  for (const auto& cambio : cambios)
    if (cambio.tick >= 0 && cambio.tick < mates::AEntero(frame)) objetoGrafico->CambiaNodos(cambio);
}

// --- Its nodes ---

std::optional<Vector3> Animador::PosicionNodo(int nodo) const {
  PosePartes3d pose;
  if (nodo < 0 || nodo >= std::ssize(representacion->datos3D->modelo.malla.partes) || !definicionActual ||
      !objetoGrafico->jugador.PosaAnimacion(definicionActual->animacion3D, GetFrame(), ActualEs(kCiclica),
                                            pose, uint64_t{1} << nodo))
    return std::nullopt;
  return pose.partes[static_cast<size_t>(nodo)].posicion;
}

std::optional<Vector3> Animador::PosicionNodoPorNombre(std::string_view nodo) const {
  return PosicionNodo(representacion->IndiceNodo(nodo));
}

Vector3 Animador::PosicionNodoIndiceMundo(int nodo, const Vector3& desde) const {
  return desde + Girada(PosicionNodo(nodo).value_or(Vector3()));
}

Vector3 Animador::Girada(const Vector3& p) const {
  const float c = static_cast<float>(mates::CosenoDe(angulo)), s = static_cast<float>(mates::SenoDe(angulo));
  return {p.x * c - p.y * s, p.x * s + p.y * c, p.z};
}

Vector3 Animador::PosicionNodoMundo(std::string_view nodo, const Vector3& desde) const {
  return PosicionNodoIndiceMundo(representacion->IndiceNodo(nodo), desde);
}
