#include "Jugador/Aplicacion/Campana.h"

#include <utility>

#include "Base/utils/SistemaFicheros.h"
#include "Base/utils/TablaCadenas.h"
#include "Jugador/Aplicacion/GestorAplicacion.h"
#include "Jugador/Partida/Partida.h"
#include "Jugador/Partida/ResumenPartida.h"
#include "Jugador/Red/PartidaRed.h"
#include "Medios/Input/DispositivoRaton.h"
#include "Mision/Intendencia/ReglasMision.h"
#include "Mundo/Mundo.h"
#include "Mundo/Perfiles/Dificultad.h"
#include "Mundo/Perfiles/GestorPerfiles.h"
#include "Mundo/Perfiles/Perfil.h"

namespace campana {

// A recording has a saved game of its own.
static bool CargaSiHay(const std::string& fichero) {
  if (!sistemaFicheros->Existe(fichero) && !(dispositivoRaton && dispositivoRaton->Grabador())) return false;
  gestorAplicacion->PideCargaPartida(fichero);
  return true;
}

void ArrancaMision() {
  gestorPerfiles->MarcaMision(perfil->id, perfil->mision);
  gestorAplicacion->PideArrancaMision(perfil->mision);
}

void ArrancaGrabando(const std::string& ruta, bool terminal, bool conTraza) {
  gestorPerfiles->MarcaMision(perfil->id, perfil->mision);
  gestorAplicacion->PideArrancaGrabando({perfil->mision, ruta, terminal, conTraza});
}

bool SiguienteMision(bool abreSecundaria) {
  const auto siguiente = perfil->BuscaSiguienteMision(abreSecundaria);
  if (!siguiente) return false;
  perfil->mision = *siguiente;
  ArrancaMision();
  return true;
}

bool CargaRapida() {
  gestorPerfiles->MarcaRapidaGanada(perfil->id, {});  // he still plays it
  return CargaSiHay(Perfil::FicheroRapida(perfil->id));
}

bool CargaSlot(int slot) { return CargaSiHay(Perfil::FicheroSlot(perfil->id, slot)); }

std::optional<NombreMision> OtraMisionEnRapida() {
  const auto rapida = ResumenPartida::Lee(Perfil::FicheroRapida(perfil->id));
  const bool otra = partida && rapida && rapida->mision != partida->GetMision();
  return otra && !dispositivoRaton->EntradaGrabada() ? std::optional(rapida->mision) : std::nullopt;
}

void GrabaRapida(std::function<void(bool)> despues) {
  gestorPerfiles->MarcaRapidaGanada(perfil->id, {});
  gestorAplicacion->PideGrabaPartida(Perfil::FicheroRapida(perfil->id), std::move(despues));
}

std::string PorQueNoGraba() {
  if (!partida || !mundo->Reglas().finMision.NoValeGuardar()) return "";
  return tablaCadenas->GetTextoO("NOYA", "Not saved: this is decided already. What you saved before stays.");
}

std::string QueSePierde() {
  const auto otra = OtraMisionEnRapida();
  const ProgresoPerfil* const progreso = perfil->GetProgreso();
  return otra && !(progreso && *otra == progreso->rapidaGanada)
             ? tablaCadenas->GetTextoO("NOPR", "Saving replaces the quick save in") + " " +
                   gestorAplicacion->Misiones().Titulo(*otra) + "."
             : "";
}

void AnotaVictoria() {
  const ReglasMision& reglas = mundo->Reglas();
  perfil->mision = partida->GetMision();  // a loaded game may be of another one
  perfil->RegistraResultado(reglas.alGanar->Resultado(), reglas.AbreSecundaria());
  if (HayPartidaRed()) return;
  // Each level is won for itself.
  const auto rapida = ResumenPartida::Lee(Perfil::FicheroRapida(perfil->id));
  if (rapida && rapida->mision == partida->GetMision() && rapida->dificultad == DificultadActual())
    gestorPerfiles->MarcaRapidaGanada(perfil->id, rapida->mision);
}

void GrabaSlot(int slot, const ProgresoPerfil::Textos& textos, std::function<void(bool)> despues) {
  gestorAplicacion->PideGrabaPartida(
      Perfil::FicheroSlot(perfil->id, slot),
      [quien = perfil->id, slot, textos, despues = std::move(despues)](bool bien) {
        if (bien) gestorPerfiles->DescribeSlot(quien, slot, textos);
        if (despues) despues(bien);
      });
}

}  // namespace campana
