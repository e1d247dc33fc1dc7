#include "Cuerpo/Ruidos/Ruidos.h"

#include "Base/utils/FlujoMemoria.h"
#include "Cuerpo/Ruidos/GestorRuidos.h"
#include "Cuerpo/Ruidos/GestorSndFis.h"
#include "Medios/Sonido/GestorSonidosStatic.h"
#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Mundo.h"
#include "Mundo/Suelo/Escenario.h"

bool EmiteRuido(TipoRuido tipo, const PosicionMundo& lugar, Bicho* emisor) {
  return mundo->Ruidos().EmiteRuido(tipo, lugar, emisor);
}

EventoRuido* IniciaRuidoContinuo(TipoRuido tipo, const PosicionMundo& lugar, Bicho* emisor) {
  return mundo->Ruidos().IniciaRuidoContinuo(tipo, lugar, emisor);
}

bool TerminaRuidoContinuo(EventoRuido* ruido) { return ruido && mundo->Ruidos().TerminaRuido(ruido); }

float RadioRuido(TipoRuido tipo) { return mundo->Ruidos().GetRadio(tipo); }

uint32_t LanzaSonidoFisico(TipoSonido tipo, const Vector3& punto, int32_t escenario, float volumen,
                           CategoriaSonido categoria) {
  return mundo->Sonidos().LanzaPosicional(tipo, punto, escenario, volumen, categoria);
}

uint32_t LanzaSonidoFisico(TipoSonido tipo, const Bicho& donde, float volumen, CategoriaSonido categoria) {
  return LanzaSonidoFisico(tipo, donde.GetPosicion(), donde.GetEscenario(), volumen, categoria);
}

uint32_t LanzaSonidoFisicoGlobal(TipoSonido tipo, float volumen, int32_t escenario, float pan,
                                 CategoriaSonido categoria) {
  return mundo->Sonidos().LanzaGlobal(tipo, escenario, volumen, pan, categoria);
}

void ParaSonidoDirecto(uint32_t sonido) {
  if (gestorSonidosStatic) gestorSonidosStatic->Para(sonido);
}

CategoriaSonido CategoriaSonidoDe(const Bicho& bicho) {
  return bicho.GetBando() == Bando::Aliado ? CategoriaSonido::Manejado : CategoriaSonido::NoManejado;
}

uint32_t LanzaSonidoFisicoContinuo(TipoSonido tipo, const Vector3& punto, int32_t escenario, float volumen,
                                   CategoriaSonido categoria) {
  return mundo->Sonidos().LanzaEnLinea(tipo, {&punto, 1}, escenario, volumen, categoria);
}

uint32_t LanzaSonidoFisicoGlobalContinuo(TipoSonido tipo, float volumen, int32_t escenario, float pan,
                                         CategoriaSonido categoria) {
  return mundo->Sonidos().LanzaGlobalContinuo(tipo, escenario, volumen, pan, categoria);
}

void ParaSonidoFisico(uint32_t manejador) {
  if (manejador) mundo->Sonidos().Para(manejador);
}

void MueveSonidoFisico(uint32_t manejador, const Vector3& punto, int32_t escenario, float volumen) {
  mundo->Sonidos().MuevePosicional(manejador, punto, escenario, volumen);
}

void CambiaVolumenSonidoFisico(uint32_t manejador, float volumen) {
  mundo->Sonidos().SetVolumen(manejador, volumen);
}

void CambiaFrecuenciaSonidoFisico(uint32_t manejador, float factor) {
  mundo->Sonidos().SetFrecuencia(manejador, factor);
}

bool SonidoFisicoSonando(uint32_t manejador) { return mundo->Sonidos().EstaSonando(manejador); }

void PrecargaSonidoFisico(TipoSonido tipo) {
  if (mundo) mundo->Sonidos().CargaSonido(tipo);
}

bool EmiteRuidoYSonido(TipoRuido tipo, const PosicionMundo& lugar, Bicho* emisor, float volumen) {
  if (!EmiteRuido(tipo, lugar, emisor)) return false;
  LanzaSonidoFisico(SonidoDe(tipo), lugar.punto, lugar.sector->escenario->indice, volumen);
  return true;
}

bool IniciaRuidoYSonidoContinuos(TipoRuido tipo, RuidoYSonido& ambos, const PosicionMundo& lugar,
                                 Bicho* emisor, float volumen) {
  TerminaRuidoYSonidoContinuos(ambos);
  ambos.ruido = IniciaRuidoContinuo(tipo, lugar, emisor);
  if (!ambos.ruido) return false;
  ambos.sonido = LanzaSonidoFisicoContinuo(SonidoDe(tipo), lugar.punto, ambos.ruido->GetEscenario(), volumen);
  return true;
}

bool TerminaRuidoYSonidoContinuos(RuidoYSonido& ambos) {
  const bool habia = TerminaRuidoContinuo(ambos.ruido);
  ParaSonidoFisico(ambos.sonido);
  ambos = {};
  return habia;
}

void RuidoYSonido::Mueve(const PosicionMundo& lugar, float volumen) {
  if (!ruido || !lugar.sector) return;
  ruido->lugar = lugar;
  MueveSonidoFisico(sonido, lugar.punto, ruido->GetEscenario(), volumen);
}

void RuidoYSonido::Serializa(FlujoMemoria& flujo) {
  SerializaRef(flujo, ruido);
  flujo.Campo(sonido);
}
