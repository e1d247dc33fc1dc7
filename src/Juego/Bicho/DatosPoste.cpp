/*
 * Finds the floor position from which a creature takes hold of a pole or comes down from it. With
 * a cable the cable chooses the point; otherwise it lies behind the creature.
 */
#include "Juego/Bicho/DatosPoste.h"

#include "Juego/Cuerdas/Cable.h"
#include "Juego/Suelo/Escenario.h"
#include "Juego/Suelo/Geometria.h"

std::optional<PosicionMundo> DatosPoste::GetPosicionAcceso(const Bicho& criatura) const {
  constexpr float kDetras = 18;
  Sector* suyo = criatura.GetSector();
  const Punto2 desde = EnPlanta(criatura.GetPosicion());
  if (cable && bicho) {
    auto bajoElCable = cable->PuntoDeAgarre(*bicho, desde);
    // The grab point is up on the cable, so it is brought down to its sector's floor.
    if (bajoElCable) bajoElCable->punto = bajoElCable->sector->EnSuelo(EnPlanta(bajoElCable->punto));
    return bajoElCable;
  }
  // The negative distance puts the point 18 units behind the way the creature faces. It must be
  // reachable from the creature's own sector, so a creature without a sector gets none.
  const Punto2 punto = geometria::PuntoADistancia(desde, -kDetras, criatura.GetAngulo());
  Sector* sector = suyo ? suyo->escenario->GetSectorAlFinalDeSegmento(desde, punto, suyo) : nullptr;
  if (!sector || !sector->Es(Sector::kTransitable) || sector->Es(Sector::kAlambrada)) return std::nullopt;
  return PosicionMundo{sector->EnSuelo(punto), sector};
}
