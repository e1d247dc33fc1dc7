#include "Mundo/Caminos/Transitabilidad.h"

#include <cfloat>
#include <cmath>

#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Bicho/Motor.h"
#include "Mundo/Caminos/FlagsCamino.h"
#include "Mundo/Caminos/Medidas.h"
#include "Mundo/Geometria/RequisitosSector.h"

static bool Admite(Movilidad clase, const Sector* sector, const RequisitosSector& todos,
                   bool admiteIntransitable, bool admiteFueraMapa) {
  if (!SectorCumpleRequisitos(sector, &todos, admiteIntransitable, admiteFueraMapa)) return false;
  switch (clase) {
    using enum Movilidad;
    case Aliado:
    case AliadoAgachado: return !sector->EsAgua();
    case Aleman: return !sector->EsAgua() && sector->minas == 0;
    case AliadoBuceando:
    case AliadoNadando:
    case AlemanBuceando:
    case AlemanNadando:
    case Tiburon: return sector->EsMojado();
    case AliadoAnfibio:
    case Cadaver:
    case Rata:
    case AlemanAnfibio:
    case AliadoSiguienteObjetivo: return true;
  }
  return false;
}

bool SectorValidoParaMovilidad(Movilidad clase, const Sector* sector, const RequisitosSector* requisitos,
                               bool admiteIntransitable, bool admiteFueraMapa) {
  RequisitosSector todos = requisitos ? *requisitos : RequisitosSector();
  AnadeRequisitosPorMovilidad(clase, todos);
  return Admite(clase, sector, todos, admiteIntransitable, admiteFueraMapa);
}

bool PuedePisarSector(const Sector* sector, const Bicho& bicho, Movilidad clase, uint32_t flags) {
  if (!SectorCumpleRequisitos(sector, nullptr)) return false;
  const bool agachado = bicho.estadoFisico == EstadoFisico::Agachado;
  if (sector->Es(Sector::kAlambrada) && !(agachado && bicho.motor && bicho.motor->AtraviesaAlambradas()))
    return false;
  if (sector->Es(Sector::kSoloAgachado) && !agachado &&
      !(flags & FL_USA_BUSQUEDA_ALTERNATIVA_SECTORES_SOLOAGACHADOS))
    return false;
  if (bicho.estadoFisico == EstadoFisico::Nadando)
    return sector->suelo == TipoSuelo::Orilla || sector->suelo == TipoSuelo::Agua ||
           clase == Movilidad::AliadoAnfibio;
  return bicho.estadoFisico != EstadoFisico::Buceando || sector->EsAgua();
}

bool EsSectorOrillaPisable(const Sector& sector) {
  return SectorCumpleRequisitos(&sector, nullptr) && sector.suelo == TipoSuelo::Orilla;
}

bool EscalonAdmisible(float desnivel, Movilidad clase) {
  const FilaMovilidad* const fila = GetFilaMovilidad(clase);
  return fila && (desnivel >= 0 ? desnivel <= fila->escalonMaximo : -desnivel <= fila->bajadaMaxima);
}

bool EscalonPermitido(Movilidad clase, const BordeSector& borde) {
  const auto subida = [&borde](Punto2 p) { return borde.vecino->GetAltura(p) - borde.sector->GetAltura(p); };
  float mayor = subida(*borde.fin);
  // Level ground counts as the least of drops, which is what keeps a class without any from moving.
  if (std::abs(mayor) <= FLT_MIN) mayor = -FLT_MIN;
  if (const float otra = subida(*borde.inicio); std::abs(otra) > std::abs(mayor)) mayor = otra;
  return EscalonAdmisible(mayor, clase);
}

bool PasoPorBordePermitido(Movilidad clase, const BordeSector& borde, const RequisitosSector& todos,
                           bool admiteIntransitable, bool admiteFueraMapa, bool soloBajadas) {
  const Sector &desde = *borde.sector, &hasta = *borde.vecino;
  if (!Admite(clase, &hasta, todos, admiteIntransitable, admiteFueraMapa)) return false;
  if (soloBajadas ? !(borde.opciones & BordeSector::kBajada) : !EscalonPermitido(clase, borde)) return false;
  // Those who go both ways need a shore between land and water.
  const bool porOrilla = clase == Movilidad::AliadoAnfibio || clase == Movilidad::Rata ||
                         clase == Movilidad::AlemanAnfibio || clase == Movilidad::AliadoSiguienteObjetivo;
  return !porOrilla || desde.EsAgua() == hasta.EsAgua() || EsTransicionOrillaAgua(desde, hasta);
}

bool EsTransicionOrillaAgua(const Sector& desde, const Sector& hasta) {
  return (desde.suelo == TipoSuelo::Orilla && hasta.EsAgua()) ||
         (desde.EsAgua() && hasta.suelo == TipoSuelo::Orilla);
}
