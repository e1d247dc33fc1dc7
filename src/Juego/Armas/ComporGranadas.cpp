/*
 * Runs a thrown grenade from the throw to its blast. The LANZADO message stores the thrower, the
 * destination and the flight time; Actualizar counts that down, applies the effect and removes the
 * grenade.
 */
#include "Juego/Armas/ComporGranadas.h"

#include "Juego/Armas/EfectoAccion.h"
#include "Juego/Mundo.h"
#include "Juego/Referencias.h"
#include "utils/FlujoMemoria.h"

void ComporGranada::ProcesarMensaje(CodigoMensaje codigo, ParametroMensaje parametro) {
  const auto* lanzamiento = codigo == CodigoMensaje::LANZADO ? parametro.Como<const Lanzamiento>() : nullptr;
  if (!lanzamiento) return;
  lanzador = lanzamiento->lanzador;
  destino = lanzamiento->destino;
  const Bicho* objetivo = lanzamiento->objetivo;
  // The target only serves to time the flight; the blast still uses the stored destination.
  ticksVuelo =
      Vuelo::TicksHasta(*dueno, {.lanzador = lanzador, .destino = objetivo ? objetivo->GetLugar() : destino});
  dueno->SetVisible(false);
  mundo->DesregistraBicho(*dueno, SELE | VISI);
  mundo->RegistraBicho(*dueno, EJEC);
}

void ComporGranada::Actualizar() {
  // Tested before the decrement, so 2 ticks wait through two calls and go off on the third. An
  // unthrown grenade has no count and does nothing.
  if (!ticksVuelo || (*ticksVuelo)-- > 0) return;
  ticksVuelo.reset();
  AplicaEfectoAccion({.fila = GetCondicionAccion(Ataque::ALIADO_DISPARA_GRANADA_POS),
                      .actor = lanzador,
                      .destino = destino});
  mundo->EliminaBicho(*dueno);
}

void ComporGranada::SerializaCampos(FlujoMemoria& flujo) {
  ComporContado::SerializaCampos(flujo);
  SerializaRef(flujo, lanzador);
  ::Serializa(flujo, destino);
  flujo.Campo(ticksVuelo);
}

bool ComporCajaGranadas::AsignarDueno(Bicho& bicho) {
  if (!ComporObjeto::AsignarDueno(bicho)) return false;
  bicho.SetVisibleEnVisoresSinRegistro(true);
  return true;
}
