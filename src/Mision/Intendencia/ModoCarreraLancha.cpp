#include "Mision/Intendencia/ModoCarreraLancha.h"

#include <utility>

#include "Base/utils/SerializaIndice.h"
#include "Mision/Intendencia/LecturaReglas.h"
#include "Mision/Intendencia/ReglasMision.h"
#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Bicho/EventosMision.h"
#include "Mundo/Bicho/NombresEvento.h"
#include "Mundo/Bicho/Referencias.h"
#include "Mundo/Mundo.h"
#include "Mundo/Suelo/Escenario.h"

bool ModoCarreraLancha::Lee(const ElementoNotacion& local) {
  escenario = mundo->BuscaEscenarioPorNombre("EXTERIOR");
  if (!escenario || !local.Tiene("NUM_VUELTAS")) return false;
  vueltas = local.GetEntero("NUM_VUELTAS");
  for (const ElementoNotacion& punto : Elementos(local.GetHijo("RUTA")))
    controles.push_back(escenario->GetSectorEnPunto(EnPlanta(punto.ComoVector3())));
  return controles.size() >= 2 && std::ranges::count(controles, nullptr) == 0;
}

void ModoCarreraLancha::Serializa(FlujoMemoria& flujo) {
  SerializaIndice(flujo, estado, Estado::Fracasada, "a state of the race");
  SerializaIndice(flujo, hechas, INT32_MAX - 1, "a lap");
  SerializaIndice(flujo, siguiente, static_cast<int32_t>(controles.size()) - 1, "a checkpoint");
  SerializaRef(flujo, actual);
  rastro.resize(flujo.Cuenta(rastro.size(), sizeof(uint32_t)));
  for (Sector*& sector : rastro) SerializaRef(flujo, sector);
}

void ModoCarreraLancha::Inicia() {
  lancha.Resuelve();
  actual = SectorLancha();
}

Sector* ModoCarreraLancha::SectorLancha() const {
  return lancha.Get() ? escenario->GetSectorEnPunto(EnPlanta(lancha.Get()->GetPosicion())) : nullptr;
}

void ModoCarreraLancha::Actualiza() {
  Sector* const anterior = std::exchange(actual, SectorLancha());
  if (estado == Estado::Comenzando && actual == controles[0]) {
    estado = Estado::RutaCorrecta;
    LanzaEvento(kEventoCarreraEmpieza);
  } else if (actual != anterior && estado == Estado::RutaCorrecta && actual == controles[siguiente]) {
    PasaControl();
  } else if (actual != anterior && (estado == Estado::RutaCorrecta || estado == Estado::RutaErronea)) {
    SigueRastro(anterior);
  }
}

void ModoCarreraLancha::PasaControl() {
  const int32_t pasado = std::exchange(siguiente, (siguiente + 1) % static_cast<int32_t>(controles.size()));
  if (pasado != 0 || ++hechas < vueltas) return;
  estado = Estado::Completada;
  LanzaEvento(kEventoCarreraCompletada);
}

void ModoCarreraLancha::SigueRastro(Sector* anterior) {
  if (const auto vuelve = std::ranges::find(rastro, actual); vuelve != rastro.end())
    rastro.erase(vuelve, rastro.end());
  else
    rastro.push_back(anterior);
  estado = rastro.empty() ? Estado::RutaCorrecta : Estado::RutaErronea;
}

void ModoCarreraLancha::AlEvento(EventoMision evento) {
  if (evento != kEventoTiempoAgotado || estado >= Estado::Completada) return;
  estado = Estado::Fracasada;
  mundo->Reglas().flags.Pon("FL_TIEMPO_AGOTADO", true);
  mundo->Reglas().finMision.PideFin(Desenlace::Fracasada);
}
