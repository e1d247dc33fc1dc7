/*
 * Keeps what a motor carries from tick to tick: its owner, its last two positions, a countdown and
 * what it has touched or felt. AsignaBicho ties it to an entity, and Actualiza opens a new tick by
 * emptying the contacts and explosions, which must be read before then.
 */
#include "Juego/Motor.h"

#include <utility>

#include "Juego/Bicho.h"
#include "Juego/Referencias.h"
#include "Juego/Sector.h"
#include "utils/ElementoNotacion.h"
#include "utils/FlujoMemoria.h"

bool Motor::LeerDefinicion(const ElementoNotacion& definicion, Bicho& bicho) {
  AsignaBicho(bicho);
  destruye = definicion.GetEntero("DESTRUYE_POR_COLISION") == 1;
  destruible = definicion.GetEntero("DESTRUIBLE_POR_COLISION") == 1;
  return true;
}

void Motor::AsignaBicho(Bicho& bicho) {
  // Comes first because it also clears dueno.
  Reinicia();
  dueno = &bicho;
  // Both are made equal, so the entity doesn't seem to have moved.
  if (bicho.Cargado()) posicionAnterior = posicionActual = bicho.GetPosicion();
}

void Motor::Reinicia() {
  dueno = nullptr;
  estado = EstadoMotor::Parado;
  cuentaAtras = 0;
  controlDirecto = pestilloGiro = false;
  contactos.clear();
  contactosSolidos.clear();
  explosiones.clear();
}

void Motor::Actualiza() {
  // With 10 stored and the owner now at 12, anterior becomes 10 and actual 12.
  if (dueno && dueno->Cargado()) posicionAnterior = std::exchange(posicionActual, dueno->GetPosicion());
  if (cuentaAtras > 0) --cuentaAtras;
  contactos.clear();
  contactosSolidos.clear();
  explosiones.clear();
  // From 2, the latch opens on the second tick under direct control; without it the count stands
  // still.
  if (controlDirecto && cuentaPestillo > 0 && --cuentaPestillo == 0) pestilloGiro = false;
}

// Tells whether it was on.
bool Motor::DesactivaControlDirecto() { return std::exchange(controlDirecto, false); }

bool Motor::EnSombra() const {
  const Sector* sector = dueno ? dueno->GetSector() : nullptr;
  return sector && (sector->opciones & (Sector::kSombra | Sector::kFueraMapa));
}

void Motor::Serializa(FlujoMemoria& flujo) {
  bool asignado = dueno != nullptr;
  flujo.Campo(asignado);
  // Without an owner the flag is all that is written.
  if (!asignado) return;
  SerializaRef(flujo, dueno);
  flujo.Campos(estado, escalonMaximo, bajadaMaxima, cuentaAtras, posicionAnterior, posicionActual);
  flujo.Campos(destruible, destruye, atropellaSiempre);
  for (auto* lista : {&contactos, &contactosSolidos}) {
    lista->resize(flujo.Cuenta(lista->size(), 4));
    for (Ref<Bicho>& otro : *lista) SerializaRef(flujo, otro);
  }
  explosiones.resize(flujo.Cuenta(explosiones.size(), 29));
  for (ExplosionSentida& explosion : explosiones) {
    flujo.Campos(explosion.radio, explosion.semialtura, explosion.enDummy);
    ::Serializa(flujo, explosion.lugar);
  }
  flujo.Campos(controlDirecto, pestilloGiro, cuentaPestillo);
  flujo.Campos(controlesAnteriores, controles, tickControlesAnterior, tickControles);
}
