#include "Cosas/Railes/RutaVehiculo.h"

#include <algorithm>
#include <utility>

#include "Base/utils/ElementoNotacion.h"
#include "Base/utils/Informe.h"
#include "Base/utils/SerializaPartes.h"
#include "Cosas/Railes/MotorRailes.h"
#include "Cosas/Railes/RedRailes.h"
#include "Cosas/Vehiculos/DescriptorVehiculo.h"
#include "Mundo/Mundo.h"

bool RutaVehiculo::Lee(const ElementoNotacion& definicion) {
  rutas.clear();
  const ElementoNotacion* lista = definicion.GetHijo("RUTAS");
  if (!lista) {
    Informa(Gravedad::Error, "a driver's RUTAS have no list RUTAS in them");
    return false;
  }
  for (int i = 0; i < lista->NumHijos(); ++i) {
    const ElementoNotacion& d = *lista->GetHijoPorIndice(i);
    Ruta& ruta = rutas.emplace_back(Ruta{d.GetNombre32("NOMBRE"),
                                         mundo->IndiceEscenario(d.GetCadena("ESCENARIO")),
                                         d.GetBool("ES_SENTIDO_INICIAL_DEFECTO"),
                                         {}});
    if (ruta.escenario < 0) continue;
    const ElementoNotacion* puntos = d.GetHijo("NODOS_RECORRIDO");
    if (!puntos) {
      Informa(Gravedad::Error, "rail route %s has no NODOS_RECORRIDO", ruta.nombre.c_str());
      return false;
    }
    for (int j = 0; j < puntos->NumHijos(); ++j) {
      const ElementoNotacion& punto = *puntos->GetHijoPorIndice(j);
      ruta.puntos.push_back({punto.GetEntero("ID_ARISTA"), punto.GetReal("T")});
    }
  }
  return true;
}

void RutaVehiculo::Serializa(FlujoMemoria& flujo) {
  seguidor.Serializa(flujo);
  SerializaCada(flujo, rutas, [&flujo](Ruta& ruta) {
    flujo.Nombre(ruta.nombre);
    flujo.Campos(ruta.escenario, ruta.adelante);
    SerializaCada(flujo, ruta.puntos, [&flujo](Punto& p) { flujo.Campos(p.arista, p.t); });
  });
  flujo.Campos(siguiendo, pausada, actual, siguiente);
  if (siguiendo && actual >= rutas.size()) flujo.Falla("a rail route that there isn't");
}

void RutaVehiculo::AsignaVehiculo(Bicho& vehiculo) {
  seguidor.AsignaVehiculo(&vehiculo);
  MotorRailes* motor = MotorRailesDe(&vehiculo);
  if (!motor || rutas.empty() || rutas[0].puntos.empty()) return PonEnRailes(vehiculo);
  const Punto& inicio = rutas[0].puntos[0];
  motor->ColocaEnArista({AristaDeEscenario(rutas[0].escenario, inicio.arista), inicio.t, rutas[0].adelante});
}

bool RutaVehiculo::EmpiezaRutaPorIndice(size_t indice) {
  if (indice >= rutas.size() || rutas[indice].puntos.size() < 2) return false;
  actual = static_cast<uint32_t>(indice);
  siguiente = 1;
  siguiendo = true;
  DaSiguientePunto();
  seguidor.Anuncia(MarchaRuta::Normal);
  if (std::exchange(pausada, false)) Pausa();
  return true;
}

bool RutaVehiculo::EmpiezaRutaPorNombre(std::string_view nombre) {
  const auto ruta = std::ranges::find_if(rutas, [nombre](const Ruta& r) { return r.nombre == nombre; });
  return EmpiezaRutaPorIndice(static_cast<size_t>(ruta - rutas.begin()));
}

void RutaVehiculo::DaSiguientePunto() {
  constexpr float kVelocidad = 5;
  const Punto& punto = rutas[actual].puntos[siguiente++];
  if (const Bicho* vehiculo = seguidor.GetVehiculo())
    seguidor.IrAArista(AristaDeEscenario(vehiculo->GetEscenario(), punto.arista), punto.t, kVelocidad, true);
}

void RutaVehiculo::Actualiza() {
  if (pausada || !siguiendo) return;
  seguidor.Actualiza();
  if (seguidor.GetEstado() == SeguidorRuta::Estado::EnMarcha) return;
  if (seguidor.GetEstado() != SeguidorRuta::Estado::Fallido && siguiente < rutas[actual].puntos.size())
    return DaSiguientePunto();
  Para();
}

void RutaVehiculo::Para() {
  seguidor.Detiene();
  siguiendo = false;
  seguidor.Anuncia(MarchaRuta::Parada);
}

void RutaVehiculo::Pausa() {
  if (std::exchange(pausada, true)) return;
  seguidor.Pausa();
  seguidor.Anuncia(MarchaRuta::Pausa);
}

void RutaVehiculo::Reanuda() {
  if (!std::exchange(pausada, false)) return;
  seguidor.Reanuda();
  seguidor.Anuncia(MarchaRuta::Reanuda);
}
