#include "Cuerpo/Escena/LineaCuerda.h"

#include <utility>

#include "Base/utils/Distancia.h"
#include "Cuerpo/Escena/GestorEscenarios.h"
#include "Medios/EngineGrafico/GEObjetoLinea.h"
#include "Mundo/Mundo.h"
#include "Mundo/Suelo/Escenario.h"
#include "Mundo/Suelo/Geometria.h"
#include "Mundo/Suelo/RecorridoSegmento.h"

namespace {

constexpr float kPiezaMinima = 2, kMedioAncho = 3;

float EnLlano(const Vector3& v) { return Longitud(EnPlanta(v)); }

const EscenarioGrafico* GraficoDe(const Sector& sector) {
  return mundo->Graficos().GetEscenarioGrafico(sector.escenario->indice);
}

const TransformacionColor* LuzEn(const Sector& sector) {
  const ColoresMision& colores = mundo->Graficos().Colores();
  const bool sombra = sector.Es(Sector::kSombra);
  if (GraficoDe(sector)->modoLuz != ModoLuz::Normal) return sombra ? &colores.modoOscura : &colores.modo;
  return sombra ? &colores.oscura : nullptr;
}

}  // namespace

LineaCuerda::LineaCuerda(const PosicionMundo& desde, const Vector3& hasta, Rgb color, bool conSombra) {
  const EscenarioGrafico* grafico = desde.sector ? GraficoDe(*desde.sector) : nullptr;
  if (!grafico) return;
  Tiende(desde, hasta, color, false);
  if (const Sector* alFinal = conSombra ? desde.sector->escenario->GetSectorBajoPunto(hasta) : nullptr)
    Tiende({desde.sector->EnSuelo(EnPlanta(desde.punto)), desde.sector}, alFinal->EnSuelo(EnPlanta(hasta)),
           grafico->colorSombra, true);
}

void LineaCuerda::Tiende(const PosicionMundo& desde, const Vector3& hasta, Rgb color, bool sombra) {
  PosicionMundo ultimo = desde;
  RecorridoSegmento recorrido;
  recorrido.Inicia3D(desde.punto, hasta, desde.sector);
  while (recorrido.Avanza3D()) {
    const Vector3 cruce = recorrido.PuntoActual3D();
    if (EnLlano(cruce - ultimo.punto) <= kPiezaMinima) continue;
    CreaPieza(ultimo.punto, cruce, *ultimo.sector, color, sombra);
    ultimo = {cruce, recorrido.Actual()};
  }
  CreaPieza(ultimo.punto, hasta, *ultimo.sector, color, sombra);
}

void LineaCuerda::CreaPieza(Vector3 a, Vector3 b, const Sector& sector, Rgb color, bool sombra) {
  if (a.z > b.z) std::swap(a, b);
  ItemEscena& item = piezas.emplace_back();
  item.PonCapa(sombra ? kCapaSuelo : kCapaComun);
  item.PonEscenario(sector.escenario->indice);
  item->PonParte(0, std::make_unique<GEObjetoLinea>(a, b, color, sombra ? nullptr : LuzEn(sector), sombra));
  item->Coloca(a);
  item->angulo = geometria::Rumbo(EnPlanta(b - a));
  const float largo = std::max(EnLlano(b - a), 1.f);
  item->plano.PonPuntos({{largo, -kMedioAncho}, {largo, kMedioAncho}, {0, kMedioAncho}, {0, -kMedioAncho}});
  item->plano.PonAltura(b.z - a.z + kMedioAncho);
}
