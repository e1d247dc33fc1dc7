#include "Mundo/Geometria/RequisitosSector.h"

#include "Base/utils/FlujoMemoria.h"
#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Bicho/Motor.h"
#include "Mundo/Caminos/FlagsCamino.h"
#include "Mundo/Caminos/Movilidad.h"
#include "Mundo/Suelo/Sector.h"

using enum RequisitosSector::Exigencia;

void RequisitosSector::Pon(uint32_t opciones, Exigencia exigencia) {
  nombradas |= opciones;
  con = exigencia == kCon ? con | opciones : con & ~opciones;
  sin = exigencia == kSin ? sin | opciones : sin & ~opciones;
}

void RequisitosSector::Serializa(FlujoMemoria& flujo) { flujo.Campos(nombradas, con, sin); }

bool SectorCumpleRequisitos(const Sector* sector, const RequisitosSector* requisitos,
                            bool admiteIntransitable, bool admiteFueraMapa) {
  return sector && (admiteIntransitable || sector->Es(Sector::kTransitable)) &&
         (admiteFueraMapa || !sector->Es(Sector::kFueraMapa)) &&
         (!requisitos || requisitos->Cumple(sector->opciones));
}

void AnadeRequisitosPorMovilidad(Movilidad clase, RequisitosSector& requisitos) {
  if (clase == Movilidad::Rata || !GetFilaMovilidad(clase)) return;
  if (clase != Movilidad::AliadoAgachado && clase != Movilidad::Cadaver)
    requisitos.PonSiFalta(Sector::kSoloAgachado, kSin);
  requisitos.PonSiFalta(Sector::kAlambrada,
                        clase == Movilidad::AliadoSiguienteObjetivo ? kIndiferente : kSin);
  requisitos.PonSiFalta(Sector::kSoloCanijos, kSin);
}

void RequisitosSectorPorDefecto(const Bicho& bicho, RequisitosSector& requisitos, uint32_t flags) {
  if (!bicho.motor) return;
  const bool bajo =
      (bicho.estado & Bicho::kPasaBajoAlambradas) || bicho.estadoFisico == EstadoFisico::Agachado;
  requisitos.Pon(Sector::kAlambrada, bajo && bicho.motor->AtraviesaAlambradas() ? kIndiferente : kSin);
  requisitos.Pon(Sector::kSoloCanijos, bicho.estado & Bicho::kCanijo ? kIndiferente : kSin);
  if (flags & FL_USA_BUSQUEDA_ALTERNATIVA_SECTORES_SOLOAGACHADOS)
    requisitos.Pon(Sector::kSoloAgachado, kIndiferente);
}
