#include "Mundo/Bicho/DatosPuertaSector.h"

#include "Base/utils/Distancia.h"
#include "Mundo/Suelo/Escenario.h"
#include "Mundo/Suelo/Geometria.h"
#include "Mundo/Suelo/VolumenEspecial.h"

PosicionMundo DatosPuertaSector::OSuSitio(const Bicho& quien, const PosicionMundo& punto) const {
  const Vector3& puerta = bicho->GetPosicion();
  const bool masCerca =
      quien.GetEscenario() == bicho->GetEscenario() &&
      LongitudCuadrada(quien.GetPosicion() - puerta) < LongitudCuadrada(punto.punto - puerta);
  return masCerca ? quien.GetLugar() : punto;
}

PosicionMundo DatosPuertaSector::PuntoEspera(const Bicho& quien) const { return OSuSitio(quien, puntoLadoA); }

PosicionMundo DatosPuertaSector::PuntoPaso(const Bicho& quien) const {
  const PosicionMundo punto = OSuSitio(quien, abierta ? TrasLaHoja(quien).value_or(puntoLadoB) : puntoLadoB);
  const VolumenEspecial* hoja = volumenReferencia;
  return hoja && PuntoDentroDeForma(EnPlanta(punto.punto), *hoja->forma, {hoja->lugar.punto, hoja->angulo})
             ? puntoLadoB
             : punto;
}

// For one who comes from behind the open leaf: beside its middle.
std::optional<PosicionMundo> DatosPuertaSector::TrasLaHoja(const Bicho& quien) const {
  constexpr float kSeparacion = 10;
  const Punto2 vano = EnPlanta(centro - base0);
  const Punto2 hoja = geometria::Direccion(geometria::Rumbo(vano) + anguloApertura), detras{-hoja.y, hoja.x};
  if (!puntoLadoB.sector || ProductoEscalar(detras, EnPlanta(quien.GetPosicion() - base0)) <= 0) return {};

  const Punto2 medio = EnPlanta(base0) + hoja * Longitud(vano), meta = medio + detras * kSeparacion;
  Sector* sector = puntoLadoB.sector->escenario->GetSectorDestino3D(
      EnPlanta(puntoLadoB.punto), {medio.x, medio.y, centro.z}, puntoLadoB.sector);
  if (!sector) return {};
  const PasoRecto paso = Escenario::PasoRectoPosibleFiltro(
      sector->EnSuelo(medio), sector->EnSuelo(meta), sector, {},
      [](const Sector& s) { return !s.Es(Sector::kAutotransferPeatones | Sector::kAutotransferVehiculos); });
  if (paso.sector->GetObstaculoEnPunto(EnPlanta(paso.parada))) return {};  // furniture stands there
  return PosicionMundo{paso.sector->EnSuelo(EnPlanta(paso.parada)), paso.sector};
}
