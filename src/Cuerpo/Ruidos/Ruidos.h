// How the game makes noises, which creatures hear, and sounds, which the player hears. All of these need a
// world; none needs a window or a sound card.
#pragma once

#include <cstdint>

#include "Cuerpo/Ruidos/EventoRuido.h"
#include "Cuerpo/Ruidos/TipoSonido.h"
#include "Medios/Sonido/CategoriaSonido.h"

// --- Noises; GestorRuidos.h tells more ---

bool EmiteRuido(TipoRuido tipo, const PosicionMundo& lugar, Bicho* emisor);
EventoRuido* IniciaRuidoContinuo(TipoRuido tipo, const PosicionMundo& lugar, Bicho* emisor);
bool TerminaRuidoContinuo(EventoRuido* ruido);
float RadioRuido(TipoRuido tipo);

// --- Sounds that end by themselves. Whether they are heard depends on where the player looks, and so does
// what is answered, 0 for none: it must neither be saved nor decide anything in the world. ---

uint32_t LanzaSonidoFisico(TipoSonido tipo, const Vector3& punto, int32_t escenario, float volumen = 1,
                           CategoriaSonido categoria = CategoriaSonido::Indefinido);
uint32_t LanzaSonidoFisico(TipoSonido tipo, const Bicho& donde, float volumen = 1,
                           CategoriaSonido categoria = CategoriaSonido::Indefinido);
// Without a place. With a scenario, only while the player sees that one.
uint32_t LanzaSonidoFisicoGlobal(TipoSonido tipo, float volumen = 1, int32_t escenario = -1, float pan = 0,
                                 CategoriaSonido categoria = CategoriaSonido::Indefinido);
void ParaSonidoDirecto(uint32_t sonido);
CategoriaSonido CategoriaSonidoDe(const Bicho& bicho);  // for what it does: the squad has channels of its own

// --- Sounds that go on until they are stopped. Their handles are the same on every machine, heard or not,
// and stay good in a saved game. 0 is none. ---

uint32_t LanzaSonidoFisicoContinuo(TipoSonido tipo, const Vector3& punto, int32_t escenario,
                                   float volumen = 1,
                                   CategoriaSonido categoria = CategoriaSonido::Indefinido);
uint32_t LanzaSonidoFisicoGlobalContinuo(TipoSonido tipo, float volumen = 1, int32_t escenario = -1,
                                         float pan = 0,
                                         CategoriaSonido categoria = CategoriaSonido::Indefinido);
void ParaSonidoFisico(uint32_t manejador);
void MueveSonidoFisico(uint32_t manejador, const Vector3& punto, int32_t escenario, float volumen = 1);
void CambiaVolumenSonidoFisico(uint32_t manejador, float volumen);
void CambiaFrecuenciaSonidoFisico(uint32_t manejador, float factor);
bool SonidoFisicoSonando(uint32_t manejador);  // on this machine

void PrecargaSonidoFisico(TipoSonido tipo);  // else it is read when it is first needed

// --- A noise and the sound of the same name. Without the noise there is no sound, and the answer is false.
// ---

bool EmiteRuidoYSonido(TipoRuido tipo, const PosicionMundo& lugar, Bicho* emisor, float volumen = 1);

struct RuidoYSonido {
  explicit operator bool() const { return ruido && !ruido->terminado; }
  void Mueve(const PosicionMundo& lugar, float volumen = 1);
  void Serializa(FlujoMemoria& flujo);

  Ref<EventoRuido> ruido;
  uint32_t sonido = 0;
};
// The new noise and sound take the place of those in ambos.
bool IniciaRuidoYSonidoContinuos(TipoRuido tipo, RuidoYSonido& ambos, const PosicionMundo& lugar,
                                 Bicho* emisor, float volumen = 1);
bool TerminaRuidoYSonidoContinuos(RuidoYSonido& ambos);  // leaves it empty; false when it was
