#include "Gente/Soldados/Blanco.h"

#include "Base/utils/FlujoMemoria.h"
#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Bicho/DummyBicho.h"
#include "Mundo/Bicho/Referencias.h"
#include "Mundo/Caminos/Movilidad.h"
#include "Mundo/Geometria/Lugares.h"
#include "Mundo/Mundo.h"
#include "Mundo/Suelo/Escenario.h"
#include "Mundo/Suelo/Geometria.h"

namespace {

PosicionMundo AndaRecto(const PosicionMundo& desde, Punto2 hasta) {
  return desde.sector ? lugares::PasoPorElSuelo(desde, hasta, Movilidad::Aleman).Lugar() : desde;
}

}  // namespace

Blanco Blanco::De(Bicho& bicho) { return {&bicho, bicho.GetLugar()}; }

bool Blanco::EnJuego() const { return bicho && !(bicho->estado & Bicho::kFueraDeJuego); }

void Blanco::Refresca() {
  if (porDummy && bicho && bicho->dummy)
    lugar = bicho->dummy->GetLugar();
  else if (bicho && bicho->GetSector())
    lugar = bicho->GetLugar();
}

PosicionMundo Blanco::LugarDelDueno() const {
  if (!porDummy || !bicho) return lugar;
  return (bicho->GetTransporte() ? *bicho->GetTransporte() : *bicho).GetLugar();
}

ReferenciaPosicionBicho Blanco::Referencia() const {
  ReferenciaPosicionBicho referencia;
  if (porDummy && bicho && bicho->dummy)
    referencia.SetContenedor(bicho->dummy.get());
  else
    referencia.SetBicho(bicho, lugar);
  return referencia;
}

void Blanco::Serializa(FlujoMemoria& flujo) {
  SerializaRef(flujo, bicho);
  ::Serializa(flujo, lugar);
  flujo.Campo(porDummy);
  SerializaRef(flujo, informador);
}

// Two glimpses that lie ticks apart, or on either side of a door, tell nothing of a step.
void SeguimientoPosicion::Actualiza(const Blanco& blanco) {
  const auto ahora = mundo->Tick();
  const bool elMismo = tick >= 0 && ultimo.bicho == blanco.bicho;
  if (elMismo && ahora == tick) return;
  const Sector *antes = ultimo.lugar.sector, *despues = blanco.lugar.sector;
  const bool deUnPaso =
      elMismo && ahora - 1 == tick && antes && despues && antes->escenario == despues->escenario;
  paso = deUnPaso ? blanco.lugar.punto - ultimo.lugar.punto : Vector3{};
  ultimo = blanco;
  tick = ahora;
}

PosicionMundo SeguimientoPosicion::GetPosAdelantada() const {
  constexpr float kPasos = 20;
  if (paso == Vector3{}) return ultimo.lugar;
  return AndaRecto(ultimo.lugar, EnPlanta(ultimo.lugar.punto + paso * kPasos));
}

void SeguimientoPosicion::Serializa(FlujoMemoria& flujo) {
  ultimo.Serializa(flujo);
  flujo.Campos(paso, tick);
}

bool EnMiEscenario(const Bicho& bicho, const PosicionMundo& lugar) {
  if (!lugar.sector) return false;
  const int32_t suyo = lugar.sector->escenario->indice;
  return suyo == bicho.GetEscenario() ||
         (bicho.GetTransporte() && suyo == bicho.GetTransporte()->GetEscenario());
}

bool MasCercaQue(const Bicho& bicho, const PosicionMundo& lugar, float distancia) {
  return EnMiEscenario(bicho, lugar) &&
         LongitudCuadrada(lugar.punto - bicho.GetPosicion()) < distancia * distancia;
}

bool Encara(const Bicho& bicho, const Vector3& punto) {
  return geometria::Separacion(geometria::Rumbo(bicho.GetPosicion(), punto), bicho.GetAngulo()) <=
         mates::DeGrados(5);
}

PosicionMundo LugarHacia(const PosicionMundo& lugar, Angulo rumbo, float distancia) {
  return AndaRecto(lugar, geometria::PuntoADistancia(EnPlanta(lugar.punto), distancia, rumbo));
}

PosicionMundo LugarMasAlla(const Bicho& bicho, const PosicionMundo& lugar, float distancia) {
  return LugarHacia(lugar, geometria::Rumbo(bicho.GetPosicion(), lugar.punto), distancia);
}
