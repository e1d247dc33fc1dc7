#include "Cosas/Railes/SeguidorRuta.h"

#include <utility>
#include <vector>

#include "Base/utils/SerializaIndice.h"
#include "Cosas/Railes/MotorRailes.h"
#include "Cosas/Railes/RedRailes.h"
#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Bicho/Referencias.h"
#include "Mundo/Caminos/CaminosMundo.h"
#include "Mundo/Mundo.h"
#include "Mundo/Suelo/Escenario.h"

static std::vector<const SeguidorRuta*> seguidores;  // all there are

SeguidorRuta::SeguidorRuta() { seguidores.push_back(this); }
SeguidorRuta::~SeguidorRuta() { std::erase(seguidores, this); }

void CadaSeguidorEnMarcha(const std::function<void(const SeguidorRuta&)>& f) {
  for (const SeguidorRuta* const seguidor : seguidores)
    if (seguidor->GetVehiculo() && seguidor->GetEstado() == SeguidorRuta::Estado::EnMarcha) f(*seguidor);
}

void SeguidorRuta::Serializa(FlujoMemoria& flujo) {
  SerializaRef(flujo, vehiculo);
  SerializaIndice(flujo, estado, Estado::Fallido, "a state of a ride");
  ruta.Serializa(flujo);
  flujo.Campos(dados, crucero);
}

bool SeguidorRuta::IrAPunto(const PosicionMundo& lugar, float velocidad, bool marchaAtras) {
  Detiene();
  const MotorRailes* motor = MotorRailesDe(vehiculo);
  if (!motor || !motor->GetPosicionRail().arista || !lugar.sector) return false;
  const PosicionRail& desde = motor->GetPosicionRail();
  GrafoRailes* grafo = mundo->Caminos().railes->GrafoDeEscenario(lugar.sector->escenario->indice);
  if (!grafo || grafo->Escenario() != desde.arista->nodos[0]->escenario) return false;
  const auto busca = [&](int32_t grupo) {
    const auto meta = grafo->AristaMasCercana(EnPlanta(lugar.punto), 0, grupo);
    return meta ? BuscaRutaRailes(*grafo, desde, *meta->arista, meta->t, marchaAtras) : std::nullopt;
  };
  // It stays on its sidings only if it needn't leave them on the way.
  std::optional<RutaRail> hallada = busca(desde.arista->grupo);
  if (hallada && desde.arista->maniobras && hallada->HayAristaLibre()) hallada = busca(-1);
  return Empieza(std::move(hallada), velocidad);
}

bool SeguidorRuta::IrAArista(AristaRail* arista, float t, float velocidad, bool marchaAtras) {
  if (!arista || !arista->Enlazada()) return false;
  Detiene();
  const MotorRailes* motor = MotorRailesDe(vehiculo);
  GrafoRailes* grafo = motor ? mundo->Caminos().railes->GrafoDeEscenario(vehiculo->GetEscenario()) : nullptr;
  return grafo && t >= 0 && t <= 1 && arista->PoseEnParametro(t, true) &&
         Empieza(BuscaRutaRailes(*grafo, motor->GetPosicionRail(), *arista, t, marchaAtras), velocidad);
}

bool SeguidorRuta::Empieza(std::optional<RutaRail> hallada, float velocidad) {
  if (!hallada) return false;
  ruta = std::move(*hallada);
  crucero = velocidad;
  estado = Estado::EnMarcha;
  DaTramo();
  return true;
}

void SeguidorRuta::DaTramo() {
  MotorRailes& motor = *MotorRailesDe(vehiculo);
  const RutaRail::Tramo& tramo = ruta.tramos[dados++];
  if (dados < ruta.tramos.size())
    motor.CambiaDeArista(*tramo.arista->nodos[tramo.salePorNodo1], *ruta.tramos[dados].arista, crucero);
  else
    motor.AvanzaEnArista(ruta.fin, crucero);
}

void SeguidorRuta::Actualiza() {
  if (estado != Estado::EnMarcha) return;
  const MotorRailes* motor = MotorRailesDe(vehiculo);
  if (!motor || motor->GetEstado() == EstadoMotor::Fallo)
    estado = Estado::Fallido;
  else if (motor->GetEstado() != EstadoMotor::Hecho || motor->EnPausa())
    return;
  else if (dados < ruta.tramos.size())
    DaTramo();
  else
    estado = Estado::Llegado;
}

void SeguidorRuta::Detiene() {
  if (MotorRailes* motor = MotorRailesDe(vehiculo)) motor->Para();
  estado = Estado::Parado;
  ruta = {};
  dados = 0;
}

void SeguidorRuta::Pausa() {
  if (MotorRailes* motor = MotorRailesDe(vehiculo); motor && estado == Estado::EnMarcha) motor->Pausa();
}

void SeguidorRuta::Reanuda() {
  if (MotorRailes* motor = MotorRailesDe(vehiculo); motor && estado == Estado::EnMarcha) motor->Reanuda();
}

void SeguidorRuta::Manda(CodigoMensaje codigo, ParametroMensaje parametro) const {
  if (vehiculo) vehiculo->Mensaje(codigo, parametro);
}

void SeguidorRuta::Anuncia(MarchaRuta marcha) const {
  Manda(CodigoMensaje::ESTADO_MARCHA, static_cast<uint32_t>(marcha));
}
