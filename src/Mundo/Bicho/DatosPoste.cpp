#include "Mundo/Bicho/DatosPoste.h"

#include "Mundo/Geometria/Cable.h"
#include "Mundo/Suelo/Escenario.h"
#include "Mundo/Suelo/Geometria.h"

std::optional<PosicionMundo> DatosPoste::GetPosicionAcceso(const Bicho& criatura) const {
  constexpr float kDetras = 18;
  if (!bicho) return std::nullopt;
  if (cable) {
    auto bajoElCable = cable->PuntoDeAgarre(*bicho, EnPlanta(criatura.GetPosicion()));
    if (bajoElCable) bajoElCable->punto = bajoElCable->sector->EnSuelo(EnPlanta(bajoElCable->punto));
    return bajoElCable;
  }
  Sector* suyo = bicho->GetSector();
  const Punto2 desde = EnPlanta(bicho->GetPosicion());
  const Punto2 punto = geometria::PuntoADistancia(desde, -kDetras, bicho->GetAngulo());
  Sector* sector = suyo ? suyo->escenario->GetSectorAlFinalDeSegmento(desde, punto, suyo) : nullptr;
  if (!sector || !sector->Es(Sector::kTransitable) || sector->Es(Sector::kAlambrada)) return std::nullopt;
  return PosicionMundo{sector->EnSuelo(punto), sector};
}
