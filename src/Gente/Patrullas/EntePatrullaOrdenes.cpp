// How a patrol hands out orders: to whom, to which place in its formation, and against which target.
#include <algorithm>
#include <cmath>
#include <limits>
#include <utility>

#include "Base/utils/Matematica.h"
#include "Gente/Patrullas/ComporPatrullero.h"
#include "Gente/Patrullas/EntePatrulla.h"
#include "Gente/Soldados/Marchas.h"
#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Bicho/EstadoPersonaje.h"
#include "Mundo/Caminos/CaminosMundo.h"
#include "Mundo/Caminos/Transitabilidad.h"
#include "Mundo/Geometria/Lugares.h"
#include "Mundo/Mundo.h"
#include "Mundo/Suelo/Escenario.h"
#include "Mundo/Suelo/Geometria.h"

namespace {

constexpr float kEntreColumnas = 32, kEntreFilas = 45;
using mates::kMediaVuelta;

Vector3 Apartado(const Vector3& origen, Angulo rumbo, float delante, float izquierda) {
  const Punto2 frente = geometria::Direccion(rumbo);
  return origen +
         Vector3{frente.x * delante - frente.y * izquierda, frente.y * delante + frente.x * izquierda, 0};
}

// Of the column's middle, to the left.
float Lado(size_t columna, uint32_t columnas) {
  return (static_cast<float>(columnas - 1) / 2 - static_cast<float>(columna)) * kEntreColumnas;
}

// The lower, the better: whoever is after him already, is idle, sees him, or at least is near.
double PuntuacionSoldado(const ComporPatrullero& soldado, const ReferenciaPosicionBicho& blanco) {
  const Bicho& bicho = *soldado.Dueno();
  double puntos = 0;
  if (soldado.VigiladoValido() && soldado.GetBichoVigilado() == blanco.GetBicho())
    puntos -= soldado.GetOrden().tipo == TipoOrden::Apresa ? 1.9e7 : 1e7;
  if (soldado.OrdenAcabada()) puntos -= 4e6;
  if (soldado.EsObjetivo(blanco)) puntos -= 2e6;
  const int escenario = blanco.GetPosicion().sector || !blanco.GetBicho() ? blanco.IndiceEscenario()
                                                                          : blanco.GetBicho()->GetEscenario();
  if (escenario != bicho.GetEscenario()) return puntos + 3e6;
  return puntos + LongitudCuadrada(blanco.GetPosicion().punto - bicho.GetPosicion()) - 3e6;
}

bool EsDetenible(const Bicho& bicho) {
  return !bicho.enAccion && bicho.personaje && (bicho.personaje->capacidades & EstadoPersonaje::kSeRinde) &&
         bicho.atencion.disparan == 0;
}

}  // namespace

// --- To whom ---

void EntePatrulla::DaOrdenAMiembro(Bicho& miembro, const OrdenPatrulla& orden) {
  using enum CodigoMensaje;
  if (ComporPatrullero* soldado = ComporPatrullero::De(&miembro)) return soldado->RecibeOrden(orden);
  switch (orden.tipo) {
    case TipoOrden::VeAPunto:
    case TipoOrden::Marcha: return miembro.Mensaje(PATRULLA_VE_A_PUNTO, orden);
    case TipoOrden::VeYGira: return miembro.Mensaje(PATRULLA_VE_A_PUNTO_ENCARADO, orden);
    case TipoOrden::ALaCarcel: return miembro.Mensaje(PATRULLA_ORDEN_BICHO, orden);
    default: return miembro.Mensaje(PATRULLA_ORDEN);
  }
}

void EntePatrulla::DaOrdenAlLider(const OrdenPatrulla& orden) {
  if (Bicho* lider = GetLider()) DaOrdenAMiembro(*lider, orden);
}

void EntePatrulla::DaOrdenASoldados(const OrdenPatrulla& orden) {
  const std::vector<ComporPatrullero*> soldados = Soldados();
  for (size_t i = soldados.size(); i-- > 0;) soldados[i]->RecibeOrden(orden);
}

void EntePatrulla::DaOrdenATodos(const OrdenPatrulla& orden) {
  const std::vector<Bicho*> todos = Miembros();
  for (size_t i = todos.size(); i-- > 0;) DaOrdenAMiembro(*todos[i], orden);
}

bool EntePatrulla::HaTerminado(Bicho& miembro) {
  if (const ComporPatrullero* soldado = ComporPatrullero::De(&miembro)) {
    if (soldado->OrdenFallida()) ordenCumplida = false;
    return soldado->OrdenAcabada();
  }
  ConsultaAcabado consulta;
  miembro.Mensaje(CodigoMensaje::PATRULLA_ACABADO, consulta);
  return consulta.acabado;
}

bool EntePatrulla::LiderTermino() { return GetLider() && HaTerminado(*GetLider()); }

bool EntePatrulla::TodosTerminaron() {
  const std::vector<Bicho*> todos = Miembros();
  return std::all_of(todos.rbegin(), todos.rend(), [this](Bicho* miembro) { return HaTerminado(*miembro); });
}

// --- The formation ---

float EntePatrulla::SemiAnchoFormacion() const {
  return static_cast<float>(numColumnas) * kEntreColumnas / 2 + 1;
}

// As far towards it as one can walk from the reference, and a unit short of whatever is in the way.
PosicionMundo EntePatrulla::AjustaPuntoFormacion(const Vector3& deseado,
                                                 const PosicionMundo& referencia) const {
  const Bicho* lider = GetLider();
  if (!referencia.sector || !lider) return referencia;
  const PasoRecto paso = lugares::PasoPorElSuelo(referencia, EnPlanta(deseado), Movilidad::Aleman);
  PosicionMundo lugar = paso.Lugar();
  if (!paso) {
    const Vector3 vuelta = referencia.punto - lugar.punto;
    const float distancia2 = LongitudCuadrada(vuelta);
    if (distancia2 <= 1) return referencia;
    lugar.punto = lugar.punto + vuelta * (1 / std::sqrt(distancia2));
    lugar.sector = referencia.sector->escenario->GetSectorDestino3D(EnPlanta(referencia.punto), lugar.punto,
                                                                    referencia.sector);
  }
  return PuedePisarSector(lugar.sector, *lider, Movilidad::Aleman, kAlPaso.camino.flags) ? lugar : referencia;
}

Vector3 EntePatrulla::SitioEnFormacion(size_t fila, size_t columna) const {
  return Apartado(PosicionLiderONula().punto, AnguloLider(), -kEntreFilas * static_cast<float>(fila + 1),
                  Lado(columna, numColumnas));
}

// They line up behind the leader, who turns round to face them. One who is alone just breaks off.
void EntePatrulla::OrdenAFormacion() {
  if (Soldados().size() <= 1) return DaOrdenAlLider({TipoOrden::Alto});
  OrdenPatrulla orden{.tipo = TipoOrden::VeYGira, .lugar = PosicionLiderONula(), .angulo = AnguloLider()};
  const std::vector<Bicho*> todos = Miembros();
  for (size_t columna = numColumnas; columna-- > 0;)
    for (size_t fila = NumFilas(); fila-- > 0;)
      if (const size_t i = fila * numColumnas + columna + 1; i < todos.size()) {
        OrdenPatrulla suya = orden;
        suya.lugar = AjustaPuntoFormacion(SitioEnFormacion(fila, columna), orden.lugar);
        DaOrdenAMiembro(*todos[i], suya);
      }
  orden.angulo += kMediaVuelta;
  DaOrdenAlLider(orden);
}

// One row a tick, so that the searches for paths are spread out. The first row heads for the leader's flanks
// and the others for the man in front; each one's pace keeps him from getting there.
void EntePatrulla::MantieneFormacion() {
  const size_t turno = contadorCambios++ % (NumFilas() + 1);
  const ComporPatrullero* lider = ComporPatrullero::De(GetLider());
  if (turno == 0 || !lider) return;
  OrdenPatrulla orden{.tipo = TipoOrden::Marcha,
                      .velocidad = 0,
                      .corre = lider->GetOrden().corre,
                      .postura = lider->GetOrden().postura};
  const PosicionMundo cabeza = PosicionLiderONula();
  const std::vector<Bicho*> todos = Miembros();
  for (size_t columna = numColumnas; columna-- > 0;) {
    const size_t i = (turno - 1) * numColumnas + columna + 1;
    if (i >= todos.size()) continue;
    if (const auto* soldado = ComporPatrullero::De(todos[i]); soldado && soldado->GetTransferPendiente())
      continue;
    orden.lugar = turno > 1
                      ? todos[i - numColumnas]->GetLugar()
                      : AjustaPuntoFormacion(
                            Apartado(cabeza.punto, AnguloLider(), 0, -Lado(columna, numColumnas)), cabeza);
    DaOrdenAMiembro(*todos[i], orden);
  }
}

// All but the leader, on the half circle that lies towards him.
void EntePatrulla::OrdenEnAbanico(const PosicionMundo& centro, bool corre) {
  constexpr int kRadio = 60, kRadioAlAzar = 13;
  const Angulo alLider = geometria::Rumbo(EnPlanta(PosicionLiderONula().punto - centro.punto));
  const std::vector<Bicho*> todos = Miembros();
  for (size_t i = todos.size(); i-- > 1;) {
    const auto radio = static_cast<float>(kRadio + aleatorio.Hasta(kRadioAlAzar));
    const auto giro = static_cast<Angulo>(uint64_t{kMediaVuelta} * i / todos.size());
    const Vector3 punto = Apartado(centro.punto, alLider + mates::DeGrados(90) - giro, radio, 0);
    DaOrdenAMiembro(
        *todos[i],
        {.tipo = TipoOrden::VeAPunto, .lugar = AjustaPuntoFormacion(punto, centro), .corre = corre});
  }
}

// --- Targets ---

void EntePatrulla::OrdenaObjetivosPorDistancia() {
  const Vector3 punto = PosicionLiderONula().punto;
  const int32_t escenario = EscenarioLider();
  const auto distancia2 = [&](const ReferenciaPosicionBicho& blanco) {
    return blanco.IndiceEscenario() == escenario ? LongitudCuadrada(blanco.GetPosicion().punto - punto)
                                                 : std::numeric_limits<float>::infinity();
  };
  Ordena(grupo.Objetivos(), [&](const auto& a, const auto& b) { return distancia2(b) < distancia2(a); });
}

ComporPatrullero* EntePatrulla::MejorSoldadoPara(const ReferenciaPosicionBicho& blanco,
                                                 bool soloLibres) const {
  const std::vector<ComporPatrullero*> soldados = Soldados();
  ComporPatrullero* mejor = nullptr;
  double cota = 1e8;
  for (size_t i = soldados.size(); i-- > 0;) {
    if (soloLibres && soldados[i]->TieneBlanco()) continue;
    if (const double puntos = PuntuacionSoldado(*soldados[i], blanco); puntos < cota) {
      cota = puntos;
      mejor = soldados[i];
    }
  }
  return mejor;
}

// The targets in turn, round and round, each to the best of the soldiers who have none yet in this tick.
void EntePatrulla::Reparte(TipoOrden clase, size_t cuantas) {
  constexpr int kTicksAlAzar = 9;
  const ListaReferencias& objetivos = grupo.Objetivos();
  for (size_t i = 0; i < cuantas && !objetivos.empty(); ++i) {
    const ReferenciaPosicionBicho& blanco = objetivos[i % objetivos.size()];
    ComporPatrullero* soldado = MejorSoldadoPara(blanco, true);
    if (!soldado) continue;
    const int32_t espera = clase == TipoOrden::DaElAlto ? aleatorio.Hasta(kTicksAlAzar) : 0;
    soldado->RecibeOrden({.tipo = clase, .vigilado = blanco, .espera = espera});
  }
}

void EntePatrulla::RepartoDisparo() { Reparte(TipoOrden::DaElAlto, miembros.size()); }

// Each target gets a soldier; whoever is after one stays with it; the rest share them out.
void EntePatrulla::RepartoPersecucion() {
  const std::vector<ComporPatrullero*> soldados = Soldados();
  Reparte(TipoOrden::Abate, std::min(grupo.Objetivos().size(), soldados.size()));
  for (size_t i = soldados.size(); i-- > 0;)
    if (ComporPatrullero& soldado = *soldados[i];
        !soldado.TieneBlanco() && !soldado.OrdenAcabada() && soldado.VigiladoValido())
      soldado.RecibeOrden(
          {.tipo = TipoOrden::Abate, .vigilado = FusionaObjetivo(soldado.GetOrden().vigilado)});
  Reparte(TipoOrden::Abate, soldados.size());
}

// With the patrol's latest news of him. One who has stepped into a doorway is looked for on its other side.
ReferenciaPosicionBicho EntePatrulla::FusionaObjetivo(const ReferenciaPosicionBicho& suyo) {
  ReferenciaPosicionBicho blanco = suyo;
  for (const ReferenciaPosicionBicho& visto : grupo.Objetivos())
    if (visto.GetBicho() == suyo.GetBicho()) blanco = visto;
  if (const Autotransfer* salto = mundo->Caminos().autotransfers.BuscaPorClave(blanco.GetPosicion().sector);
      salto && salto->peatones)
    blanco.SetBicho(blanco.GetBicho(), salto->destino);
  return blanco;
}

// It arrests only those whom it outnumbers and who keep still.
bool EntePatrulla::DebeCombatir() {
  const ListaReferencias& objetivos = grupo.Objetivos();
  return !detiene || enAlerta || objetivos.size() + NumPrisioneros() >= Soldados().size() ||
         std::ranges::any_of(objetivos, [](const ReferenciaPosicionBicho& blanco) {
           return blanco.GetBicho() && !EsDetenible(*blanco.GetBicho());
         });
}
