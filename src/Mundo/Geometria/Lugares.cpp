#include "Mundo/Geometria/Lugares.h"

#include <algorithm>
#include <cmath>
#include <ranges>

#include "Base/utils/ElementoNotacion.h"
#include "Base/utils/FlujoMemoria.h"
#include "Base/utils/Informe.h"
#include "Cuerpo/Escena/GestorEscenarios.h"
#include "Mundo/Bicho/Motor.h"
#include "Mundo/Bicho/PuntoManejo.h"
#include "Mundo/Bicho/Referencias.h"
#include "Mundo/Mundo.h"
#include "Mundo/Suelo/Escenario.h"
#include "Mundo/Suelo/Geometria.h"

namespace lugares {

PosicionMundo En(const Escenario* escenario, const Vector3& punto) {
  if (!escenario) return {punto};
  Sector* sector = escenario->GetSectorBajoPunto(punto);
  return {punto, sector ? sector : escenario->GetSectorEnPunto(EnPlanta(punto))};
}

PosicionMundo Lee(const ElementoNotacion& pos) {
  return En(mundo->BuscaEscenarioPorNombre(pos.GetCadena("ESC")), pos.GetVector3("XYZ"));
}

PosicionMundo Desde(const PosicionMundo& desde, const Vector3& punto) {
  if (!desde.sector) return {punto};
  return {punto, desde.sector->escenario->GetSectorDestino3D(EnPlanta(desde.punto), punto, desde.sector)};
}

PosicionMundo EnSuelo(Sector& sector, Punto2 punto) { return {sector.EnSuelo(punto), &sector}; }

PosicionMundo Dentro(Sector& sector, Punto2 punto) {
  sector.AcercaPuntoAlCentro(punto);
  return EnSuelo(sector, punto);
}

Vector3 SueloTras(const PosicionMundo& desde, Punto2 hasta) {
  const Vector3 punto = AAltura(hasta, desde.punto.z);
  const Sector* const alli = Desde(desde, punto).sector;
  return alli ? alli->EnSuelo(hasta) : punto;
}

PasoRecto PasoPorElSuelo(const PosicionMundo& desde, Punto2 hasta, Movilidad clase, Bicho* propio) {
  return Escenario::PasoRectoPorMovilidad(desde.punto, SueloTras(desde, hasta), desde.sector, clase, nullptr,
                                          propio);
}

PosicionMundo DondePisa(const Bicho& bicho, const PosicionMundo& lugar) {
  const bool pisa = PeatonDe(bicho) && lugar.sector && lugar.sector->suelo != TipoSuelo::Submarino;
  return pisa ? EnSuelo(*lugar.sector, EnPlanta(lugar.punto)) : lugar;
}

void Despeja(const Sector& sector, Sector* salida) {
  if (!salida) return;
  for (Bicho* cosa : mundo->Bichos().Todos()) {
    if (cosa->GetSector() != &sector || !cosa->clasesRecogida || cosa->GetPortador() ||
        cosa->GetRemolcador() || (cosa->motor && cosa->categorias & CHOC))
      continue;
    const Punto2 aqui = EnPlanta(cosa->GetPosicion());
    const auto enBorde = [aqui](const BordeSector& borde) { return borde.PuntoMasCercano(aqui); };
    const auto lejania = [aqui](Punto2 punto) { return LongitudCuadrada(punto - aqui); };
    const Punto2 alli = std::ranges::min(salida->bordes | std::views::transform(enBorde), {}, lejania);
    cosa->MueveA(Dentro(*salida, alli), cosa->GetAngulo(), false);
  }
}

PosicionMundo Andando(const PosicionMundo& desde, float distancia, Angulo rumbo) {
  if (!desde.sector) return desde;
  const Punto2 meta = geometria::PuntoADistancia(EnPlanta(desde.punto), distancia, rumbo);
  return Escenario::PasoRectoPosible(desde.punto, AAltura(meta, desde.punto.z), desde.sector, {}).Lugar();
}

template <class T>
static void SerializaRefs(FlujoMemoria& flujo, std::vector<T>& lista) {
  constexpr size_t kReferencia = 4;  // the least that one takes
  lista.resize(flujo.Cuenta(lista.size(), kReferencia));
  for (T& referencia : lista) SerializaRef(flujo, referencia);
}

void Serializa(FlujoMemoria& flujo, std::vector<Sector*>& sectores) {
  SerializaRefs(flujo, sectores);
  if (std::erase(sectores, nullptr)) flujo.Falla("a sector that there isn't");
}

void Serializa(FlujoMemoria& flujo, std::vector<Ref<Bicho>>& bichos) { SerializaRefs(flujo, bichos); }

}  // namespace lugares

std::optional<MarcoAbertura> MarcoAbertura::Lee(const ElementoNotacion* e) {
  if (!e || !e->Tiene("MARCO_P1") || !e->Tiene("MARCO_P2") || !e->Tiene("ALTURA_MARCO")) return std::nullopt;
  return MarcoAbertura{e->GetVector3("MARCO_P1"), e->GetVector3("MARCO_P2"), e->GetReal("ALTURA_MARCO")};
}

Bicho& CreaAccesorio(std::string_view prefijo, const Bicho& de, std::string_view idAyuda,
                     const PosicionMundo& lugar, Angulo angulo) {
  auto manejo = std::make_unique<PuntoManejo>();
  manejo->tipo = TipoManejo::SolidoSimpleAseguraLlegada;
  auto bicho = std::make_unique<Bicho>();
  bicho->IniciaSimple(std::string(prefijo) + de.token.c_str(), "NEUTRAL", idAyuda, std::move(manejo));
  bicho->PonPosicion(lugar, angulo);
  return mundo->AnadeBicho(std::move(bicho));
}

void PonCambioMapa(const Bicho& donde, std::string_view nombre, bool si) {
  EscenarioGrafico* grafico = mundo->Graficos().GetEscenarioGrafico(donde.GetEscenario());
  if (const int cambio = grafico ? grafico->IndiceElemento(nombre) : -1; cambio >= 0)
    grafico->PonDestrozo(cambio, si);
}
