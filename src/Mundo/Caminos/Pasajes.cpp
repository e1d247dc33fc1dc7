#include "Mundo/Caminos/Pasajes.h"

#include "Mundo/Bicho/DatosEscala.h"
#include "Mundo/Bicho/DatosPuertaSector.h"
#include "Mundo/Geometria/GeometriaMundo.h"
#include "Mundo/Mundo.h"
#include "Mundo/Suelo/Sector.h"

namespace {

template <class T>
const T* DatosDe(const Bicho* bicho) {
  return bicho ? bicho->Datos<T>() : nullptr;
}

std::optional<Pasaje> PorEscala(const BordeSector* borde) {
  const auto* escala = borde ? DatosDe<DatosEscala>(borde->escala) : nullptr;
  // One that leads elsewhere at both ends is only reached from there.
  if (!escala || (escala->destinoSubida.sector && escala->destinoBajada.sector)) return std::nullopt;
  const bool sube = borde == escala->bordeAbajo;
  return Pasaje{sube ? escala->abajo : escala->arriba, escala->Salida(sube), escala};
}

std::optional<Pasaje> PorAcceso(const Sector& sector, size_t cual) {
  const std::vector<Bicho*> bichos = mundo->Geometria().bichosPorSector.Lista(sector);
  const auto* acceso = cual < bichos.size() ? DatosDe<DatosAccesoEscala>(bichos[cual]) : nullptr;
  const auto* escala = acceso ? DatosDe<DatosEscala>(acceso->escala) : nullptr;
  if (!escala) return std::nullopt;
  return Pasaje{bichos[cual]->GetLugar(), escala->Salida(!acceso->subida), escala};
}

std::optional<Pasaje> Busca(const PasoTrayecto& paso) {
  const Sector& sector = *paso.sector;
  const auto cual = static_cast<size_t>(paso.objeto);
  switch (paso.tipo) {
    case TipoPaso::Escala: return PorEscala(sector.GetBorde(paso.objeto));
    case TipoPaso::AccesoEscala: return PorAcceso(sector, cual);
    case TipoPaso::Transfer:
      if (const auto* puerta = DatosDe<DatosPuerta>(sector.transfer))
        return Pasaje{sector.transfer->GetLugar(), puerta->acceso};
      break;
    case TipoPaso::Valla:
      if (cual < sector.vallas.size())
        return Pasaje{{sector.vallas[cual].acercamiento, paso.sector}, sector.vallas[cual].llegada};
      break;
    default: break;
  }
  return std::nullopt;
}

}  // namespace

std::optional<Pasaje> PasajeDePaso(const PasoTrayecto& paso) {
  const auto pasaje = Busca(paso);
  return pasaje && pasaje->salida.sector ? pasaje : std::nullopt;
}

Bicho* PuertaInterior(const Sector& sector) {
  return sector.Es(Sector::kPuertaInterior) ? mundo->BichoEnSector(sector) : nullptr;
}

const DatosPuertaSector* DatosPuertaInterior(const Sector& sector) {
  return DatosDe<DatosPuertaSector>(PuertaInterior(sector));
}

std::optional<Pasaje> PasajeDePuerta(const Sector& sectorPuerta, const Sector* desde) {
  const DatosPuertaSector* puerta = DatosPuertaInterior(sectorPuerta);
  if (!puerta || !puerta->puntoLadoA.sector || !puerta->puntoLadoB.sector) return std::nullopt;
  if (desde == puerta->puntoLadoA.sector) return Pasaje{puerta->puntoLadoA, puerta->puntoLadoB};
  if (desde == puerta->puntoLadoB.sector) return Pasaje{puerta->puntoLadoB, puerta->puntoLadoA};
  return std::nullopt;
}
