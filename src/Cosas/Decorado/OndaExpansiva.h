// A blast on one side of a door or a window is seen to come out on the other.
#pragma once

#include "Cosas/Armas/Explosion.h"
#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Bicho/Impacto.h"

inline bool EsExplosion(ParametroMensaje impacto) {
  const Golpe* golpe = impacto.Como<const Golpe>();
  return golpe && golpe->impacto.tipo == TipoImpacto::Explosion;
}

inline void SaleExplosionPor(const Bicho& abertura, float altura) {
  EfectoExplosionSuelo({abertura.GetPosicion() + Vector3{0, 0, altura}, abertura.GetSector()},
                       EfectoExplosion::Abertura);
}
