#include "Cosas/Vehiculos/ComporPista.h"

#include <algorithm>

#include "Base/utils/ElementoNotacion.h"
#include "Base/utils/SerializaIndice.h"
#include "Mundo/Bicho/Marcas.h"
#include "Mundo/Bicho/Referencias.h"
#include "Mundo/Mundo.h"
#include "Mundo/Suelo/Escenario.h"
#include "Mundo/Suelo/Geometria.h"

namespace {

constexpr int32_t kTicksFresca = 75;

// Each is ( x y z ) or ( x y z SCENARIO ). One that names a scenario and has no ground there is left out.
std::vector<PosicionMundo> LeePuntos(const ElementoNotacion* lista) {
  std::vector<PosicionMundo> puntos;
  for (int i = 0; lista && i < lista->NumHijos(); ++i) {
    const ElementoNotacion& e = *lista->GetHijoPorIndice(i);
    const auto numero = [&e](int j) { return j < e.NumHijos() ? e.GetHijoPorIndice(j)->ComoReal() : 0; };
    PosicionMundo lugar{{numero(0), numero(1), numero(2)}};
    if (const ElementoNotacion* nombre = e.GetHijoPorIndice(3)) {
      const Escenario* escenario = mundo->BuscaEscenarioPorNombre(nombre->ComoTexto());
      if (escenario) lugar.sector = escenario->GetSectorBajoPunto(lugar.punto);
      if (!lugar.sector) continue;
    }
    puntos.push_back(lugar);
  }
  return puntos;
}

}  // namespace

const PistaVehiculos::Paso* PistaVehiculos::BuscaPaso(const Bicho& vehiculo) const {
  const auto paso = std::ranges::find_if(pasos, [&](const Paso& p) { return p.vehiculo.Get() == &vehiculo; });
  return paso != pasos.end() ? &*paso : nullptr;
}

bool ComporPista::LeerDefinicion(const ElementoNotacion& definicion) {
  if (!Comportamiento::LeerDefinicion(definicion)) return false;
  pista.inicio = EnPlanta(definicion.GetVector3("PUNTO_INICIAL"));
  pista.fin = EnPlanta(definicion.GetVector3("PUNTO_FINAL"));
  pista.puntos = {LeePuntos(definicion.GetHijo("PUNTOS_DELANTE")),
                  LeePuntos(definicion.GetHijo("PUNTOS_DETRAS"))};
  pista.pasos.clear();
  return true;
}

bool ComporPista::AsignarDueno(Bicho& bicho) {
  if (!Comportamiento::AsignarDueno(bicho)) return false;
  bicho.tipo = TipoBicho::PISTA;
  bicho.datosTipo = &pista;
  bicho.marcas |= kMarcaPista;
  return true;
}

void ComporPista::QuitarDueno() {
  if (!dueno) return;
  dueno->marcas &= ~kMarcaPista;
  dueno->tipo = TipoBicho::NULO;
  dueno->datosTipo = nullptr;
  Comportamiento::QuitarDueno();
}

void ComporPista::IniciarEnMundo() {
  const Escenario* escenario = mundo->GetEscenario(dueno->GetEscenario());
  for (auto& lado : pista.puntos)
    for (PosicionMundo& lugar : lado)
      if (!lugar.sector && escenario) lugar.sector = escenario->GetSectorBajoPunto(lugar.punto);
}

// It is seen and ticked only while it has something to show.
void ComporPista::PonEnListas() {
  if (pista.pasos.empty())
    mundo->DesregistraBicho(*dueno, VISI | EJEC);
  else
    mundo->RegistraBicho(*dueno, VISI | EJEC);
}

void ComporPista::Actualizar() {
  if (pista.pasos.empty()) return;
  std::erase_if(pista.pasos, [](const auto& paso) { return !paso.vehiculo || paso.ticks >= kTicksFresca; });
  for (auto& paso : pista.pasos) ++paso.ticks;
  PonEnListas();
}

void ComporPista::ProcesarMensaje(CodigoMensaje codigo, ParametroMensaje parametro) {
  Bicho* quien = codigo == CodigoMensaje::ATROPELLADO ? parametro.Como<Bicho>() : nullptr;
  if (!quien || quien->GetBando() != Bando::Aliado) return;
  const auto desvio = static_cast<int32_t>(geometria::Rumbo(pista.inicio - pista.fin) - quien->GetAngulo());
  const PistaVehiculos::Paso nuevo{quien, 0,
                                   desvio >= 0 ? PistaVehiculos::kDelante : PistaVehiculos::kDetras};
  const auto suyo = [quien](const auto& paso) { return paso.vehiculo.Get() == quien; };
  if (pista.puntos[nuevo.lado].empty())
    std::erase_if(pista.pasos, suyo);
  else if (const auto paso = std::ranges::find_if(pista.pasos, suyo); paso != pista.pasos.end())
    *paso = nuevo;
  else
    pista.pasos.push_back(nuevo);
  PonEnListas();
}

void ComporPista::Serializa(FlujoMemoria& flujo) {
  Comportamiento::Serializa(flujo);
  if (!Inicializado()) return;
  flujo.Campos(pista.inicio, pista.fin);
  for (auto& lado : pista.puntos) {
    lado.resize(flujo.Cuenta(lado.size(), 20));
    for (PosicionMundo& lugar : lado) ::Serializa(flujo, lugar);
  }
  pista.pasos.resize(flujo.Cuenta(pista.pasos.size(), 12));
  for (auto& paso : pista.pasos) {
    SerializaRef(flujo, paso.vehiculo);
    flujo.Campo(paso.ticks);
    SerializaIndice(flujo, paso.lado, PistaVehiculos::kDetras, "a side of a track");
  }
  if (!flujo.Guarda() && dueno) dueno->datosTipo = &pista;
}
