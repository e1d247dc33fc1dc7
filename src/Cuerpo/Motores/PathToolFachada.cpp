#include "Cuerpo/Motores/PathToolFachada.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "Base/utils/Distancia.h"
#include "Base/utils/FlujoMemoria.h"
#include "Base/utils/Matematica.h"
#include "Base/utils/SerializaIndice.h"
#include "Cuerpo/Peaton/Fachadas.h"
#include "Cuerpo/Peaton/MotorPeaton.h"

namespace {

// The facades after the first. Each is reached once, by whatever way comes to it first.
std::optional<std::vector<PasoFachada>> Encadena(DatosFachada& origen, const Vector3& desde,
                                                 const DatosFachada& destino) {
  struct Nodo {
    DatosFachada* fachada;
    size_t padre;
    Vector3 entrada;
    float coste, estimado;
  };
  std::vector<Nodo> nodos{{&origen, 0, desde, 0, 0}};
  for (std::vector<size_t> abiertos{0}; !abiertos.empty();) {
    const auto mejor = std::ranges::min_element(abiertos, {}, [&](size_t i) { return nodos[i].estimado; });
    const size_t actual = *mejor;
    abiertos.erase(mejor);
    const Nodo nodo = nodos[actual];
    if (nodo.fachada == &destino) {
      std::vector<PasoFachada> pasos;
      for (size_t i = actual; i != 0; i = nodos[i].padre) pasos.insert(pasos.begin(), {nodos[i].fachada});
      return pasos;
    }
    for (const auto lado : {DatosFachada::kIzquierda, DatosFachada::kDerecha})
      for (const ConexionFachada& c : nodo.fachada->Conexiones(lado)) {
        if (!c.pareja || !(c.vecina->opciones & DatosFachada::kEnJuego) ||
            std::ranges::count(nodos, c.vecina, &Nodo::fachada))
          continue;
        const Vector3 medio = (c.abajo + c.arriba) * 0.5f;
        const float coste = nodo.coste + Distancia(nodo.entrada, medio);
        abiertos.insert(abiertos.begin(), nodos.size());
        nodos.push_back(
            {c.vecina, actual, medio, coste, coste + Distancia(c.vecina->Centro(), destino.Centro())});
      }
  }
  return {};
}

// Where the climber leaves one face and takes the next, at that place of the first one's edge.
void ColocaPaso(const DatosFachada& de, const ConexionFachada& c, Punto2 cruce, PasoFachada& paso) {
  constexpr float kEstrecha = 25;
  const DatosFachada& a = *paso.fachada;
  const bool anchas =
      std::min(LongitudCuadrada(de.VectorBase()), LongitudCuadrada(a.VectorBase())) >= kEstrecha * kEstrecha;
  const bool dobla = anchas && mates::kMediaVuelta - c.esquina > mates::DeGrados(30);
  paso.esquina = de.escenario != a.escenario || (dobla && (!c.convexa || c.esquina > mates::DeGrados(45)));
  const float margen = paso.esquina ? 1 : dobla && c.convexa ? FachadaMap::kSeparacion : 0;
  const Punto2 avance{de.EsVecinaDerecha(a) ? margen : -margen, 0};
  paso.salida = de.Mapa().PuntoDelante(cruce - avance);
  paso.entrada = a.Mapa().PuntoDelante(cruce - c.desplazamiento + avance);
}

}  // namespace

// With the faces laid out flat, side by side, the way is as straight as the edges between them let it be.
std::optional<std::vector<PasoFachada>> BuscaCaminoFachadas(DatosFachada& origen, const Vector3& desde,
                                                            DatosFachada& destino, const Vector3& hasta) {
  auto pasos = Encadena(origen, desde, destino);
  if (!pasos) return {};
  Punto2 meta = destino.Mapa().CoordenadasEnFachada(hasta), aqui = origen.Mapa().CoordenadasEnFachada(desde);
  const DatosFachada* anterior = &origen;
  for (const PasoFachada& paso : *pasos)
    meta = meta + std::exchange(anterior, paso.fachada)->ConexionCon(*paso.fachada)->desplazamiento;

  anterior = &origen;
  for (PasoFachada& paso : *pasos) {
    const ConexionFachada& c = *anterior->ConexionCon(*paso.fachada);
    const Punto2 abajo = anterior->Mapa().CoordenadasEnFachada(c.abajo),
                 arriba = anterior->Mapa().CoordenadasEnFachada(c.arriba);
    const float t = meta.x == aqui.x ? 0 : std::clamp((abajo.x - aqui.x) / (meta.x - aqui.x), 0.f, 1.f);
    const auto [menor, mayor] = std::minmax(abajo.y, arriba.y);
    const Punto2 cruce{abajo.x, std::clamp(aqui.y + t * (meta.y - aqui.y), menor, mayor)};
    ColocaPaso(*anterior, c, cruce, paso);
    aqui = cruce - c.desplazamiento;
    meta = meta - c.desplazamiento;
    anterior = paso.fachada;
  }
  return pasos;
}

bool PathToolFachada::IrAFachada(MotorPeaton& piernas, const Vector3& punto, DatosFachada& fachada,
                                 bool baja) {
  if (piernas.EstadoFachadaTerminable()) piernas.TerminaEstadoEspecial();
  if (!piernas.GetFachada()) return false;
  if (piernas.GetEstadoPeaton() == EP_FACHADA_CAMBIO) {
    if (piernas.GetFachada() == &fachada)
      piernas.Fachadas().AnulaCambio();
    else
      piernas.Fachadas().CompletaCambio();
  }
  const Bicho& bicho = *piernas.Dueno();
  const DatosFachada::Destino destino = fachada.AjustaPunto(bicho, punto, baja);
  auto camino = BuscaCaminoFachadas(*piernas.GetFachada(), bicho.GetPosicion(), fachada, destino.punto);
  if (!camino) return false;
  pasos = std::move(*camino);
  fin = destino.punto;
  salida = destino.elemento && !baja ? std::optional(*destino.elemento) : std::nullopt;
  estado = EstadoMotor::EnMarcha;
  PideSiguiente(piernas);
  return true;
}

bool PathToolFachada::PideSiguiente(MotorPeaton& piernas) {
  if (!pasos.empty()) {
    const PasoFachada paso = pasos.front();
    pasos.erase(pasos.begin());
    pedidos = {paso.salida, paso.entrada};
    piernas.Fachadas().IrAPunto(paso.salida, *paso.fachada, paso.entrada, paso.esquina);
  } else if (fin) {
    pedidos = {*fin};
    piernas.Fachadas().IrAPuntoFinal(*std::exchange(fin, {}));
  } else if (salida) {
    const ElementoFachada elemento = *salida;
    salida.reset();
    piernas.Fachadas().UsaSalida(elemento);
  } else {
    return false;
  }
  return true;
}

void PathToolFachada::Actualiza(MotorPeaton& piernas) {
  if (estado != EstadoMotor::EnMarcha) return;
  while (piernas.GetEstado() == EstadoMotor::Hecho && PideSiguiente(piernas)) continue;
  estado = piernas.GetEstado();
}

std::vector<Vector3> PathToolFachada::PuntosPorDelante() const {
  std::vector<Vector3> puntos = pedidos;
  for (const PasoFachada& paso : pasos) puntos.insert(puntos.end(), {paso.salida, paso.entrada});
  if (fin) puntos.push_back(*fin);
  return puntos;
}

void PathToolFachada::Serializa(FlujoMemoria& flujo) {
  pasos.resize(flujo.Cuenta(pasos.size(), 2 * sizeof(Vector3)));
  for (PasoFachada& paso : pasos) {
    SerializaRef(flujo, paso.fachada);
    flujo.Campos(paso.salida, paso.entrada, paso.esquina);
    if (!paso.fachada) flujo.Falla("a climber's way leads over a facade that isn't there");
  }
  flujo.Campo(fin);
  ::Serializa(flujo, salida);
  SerializaIndice(flujo, estado, EstadoMotor::Fallo, "the state of a climber's way");
}
