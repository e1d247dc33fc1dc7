// Straight walks by what a class of creatures may enter and climb.
#include "Mundo/Caminos/Transitabilidad.h"
#include "Mundo/Geometria/ZonasMapa.h"
#include "Mundo/Suelo/Escenario.h"

static Escalones EscalonesDe(Movilidad clase) {
  const FilaMovilidad* fila = GetFilaMovilidad(clase);
  return fila ? Escalones{fila->escalonMaximo, fila->bajadaMaxima} : Escalones{-1, -1};
}

PasoRecto Escenario::PasoRectoPorMovilidad(const Vector3& a, const Vector3& b, Sector* sector,
                                           Movilidad clase, const RequisitosSector* requisitos,
                                           Bicho* propio) {
  const auto vale = [=](const Sector& s) { return SectorValidoParaMovilidad(clase, &s, requisitos); };
  return AndaEntreObstaculos(a, b, sector, EscalonesDe(clase), vale, {ObstaculoSector(propio)});
}

PasoRecto Escenario::PasoRectoPorMovilidadFiltro(const Vector3& a, const Vector3& b, Sector* sector,
                                                 Movilidad clase, const FiltroSector& filtro,
                                                 const RequisitosSector* requisitos, Bicho* propio,
                                                 bool admiteIntransitable, bool sinLimiteBajada) {
  Escalones escalones = EscalonesDe(clase);
  if (sinLimiteBajada) escalones.bajada = BordeSector::kSinPaso;
  const auto vale = [&](const Sector& s) {
    return filtro(s) && SectorValidoParaMovilidad(clase, &s, requisitos, admiteIntransitable);
  };
  return AndaEntreObstaculos(a, b, sector, escalones, std::cref(vale), {ObstaculoSector(propio)});
}

PasoRecto Escenario::PasoRectoPorMovilidadEnZonaMapa(const Vector3& a, const Vector3& b, Sector* sector,
                                                     const ZonasMapa& zonas, int fila, Movilidad clase,
                                                     const RequisitosSector* requisitos, Bicho* propio) {
  if (!zonas.SectorEnZona(sector, fila)) return {.sector = sector, .parada = a, .cruce = a};
  const auto vale = [&](const Sector& s) {
    return SectorValidoParaMovilidad(clase, &s, requisitos) && zonas.SectorEnZona(&s, fila);
  };
  return AndaEntreObstaculos(a, b, sector, EscalonesDe(clase), std::cref(vale),
                             {.ignorado = ObstaculoSector(propio), .alturaSoloEnDobles = true});
}
