#include "Jugador/Interfaz/Voces.h"

#include "Jugador/Interfaz/InterfazJuego.h"
#include "Jugador/Partida/Partida.h"
#include "Jugador/Partida/VentanasPartida.h"
#include "Mundo/Bicho/Avisos/Voz.h"
#include "Mundo/Bicho/Bicho.h"

namespace {

InterfazJuego* Interfaz() {
  return partida && partida->GetVentanas() ? &partida->GetVentanas()->Interfaz() : nullptr;
}

}  // namespace

void LanzaVozBicho(const Bicho& bicho, TipoVoz tipo) {
  if (InterfazJuego* const interfaz = Interfaz())
    interfaz->voces.Di(bicho, tipo, interfaz->GetSeleccion().size() > 1);
}

void LanzaFraseBicho(const Bicho& bicho, int grupo) {
  if (InterfazJuego* const interfaz = Interfaz()) interfaz->voces.frases.Reproduce(&bicho, grupo);
}

Voces::Voces() {
  std::vector<TablaVoces::Personaje> personajes{{"CHUSMA", static_cast<int>(Rol::Chusma)}};
  for (const Rol rol : RosterAliados::kEquipo)
    personajes.push_back({RosterAliados::Token(rol), static_cast<int>(rol)});
  tabla.Carga(personajes);
}

void Voces::Di(const Bicho& bicho, TipoVoz tipo, bool enGrupo) {
  const Rol rol = RosterAliados::IndiceDeBicho(bicho);
  if (rol == Rol::Ninguno || !tabla.DebeReproducir(bicho, tipo, enGrupo)) return;
  tabla.Reproduce(bicho, static_cast<int>(rol), tipo, bicho.estado & Bicho::kTumbado || mundo->EnCombate(),
                  enGrupo);
}
