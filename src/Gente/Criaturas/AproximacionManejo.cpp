#include "Gente/Criaturas/AproximacionManejo.h"

#include <utility>

#include "Base/utils/SerializaIndice.h"
#include "Cuerpo/Habitaculos/Habitaculo.h"
#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Bicho/PuntoManejo.h"
#include "Mundo/Bicho/Referencias.h"
#include "Mundo/Suelo/Sector.h"

using enum AproximacionManejo::Estado;

// Reach is measured between bodies, so it can't tell for an entity without one.
static bool CuentaElAlcance(const Bicho& objetivo) {
  const PuntoManejo* manejo = objetivo.puntoManejo.get();
  return objetivo.forma && (!manejo || manejo->tipo == TipoManejo::SolidoSimple);
}

bool AproximacionManejo::Inicia(Bicho& otro, ModoAproximacion como, const PeticionCamino& pedida) {
  objetivo = &otro;
  modo = como;
  peticion = pedida;
  frenando = confirmado = false;
  sectorObjetivo = otro.GetSector();
  sectorPropio = camino.GetBicho()->GetSector();
  const auto meta = Meta();
  estado = meta ? Planea(*meta, false) : Fallo;
  return estado != Fallo;
}

void AproximacionManejo::Cancela() {
  estado = Llegado;
  frenando = false;
  camino.Detiene();
  AnulaReserva();
}

void AproximacionManejo::Frena() {
  estado = Acercandose;
  frenando = true;
  camino.Suspende();
  AnulaReserva();
}

void AproximacionManejo::AnulaReserva() {
  if (objetivo && objetivo->habitaculo) objetivo->habitaculo->AnulaReservas(*camino.GetBicho());
}

void AproximacionManejo::Abandona() {
  if (estado != Acercandose) return;
  estado = Fallo;
  AnulaReserva();
}

void AproximacionManejo::Actualizar() {
  if (estado != Acercandose) return;
  estado = Sigue();
  if (estado == Fallo) camino.Detiene();
}

std::optional<PosicionMundo> AproximacionManejo::Meta() const {
  return CalculaMetaManejo(*camino.GetBicho(), *objetivo, modo, peticion.movilidad);
}

Colocacion AproximacionManejo::DondeEsta() const { return {objetivo->GetPosicion(), objetivo->GetAngulo()}; }

// With each of them another seat may be the one to go for.
int32_t AproximacionManejo::CambiosDeCabina() const {
  return objetivo->habitaculo ? objetivo->habitaculo->GetCambios() : 0;
}

bool AproximacionManejo::HaLlegado() const {
  return CuentaElAlcance(*objetivo) ? camino.GetBicho()->EstaAlAlcanceDeManejo(AccesoA(*objetivo, modo))
                                    : camino.GetEstado() == EstadoCamino::Llegado;
}

// No way leads to the bank that it lies at.
bool AproximacionManejo::NadaHastaLaBarca() {
  if (modo != ModoAproximacion::Montar || peticion.movilidad != Movilidad::AliadoAnfibio) return false;
  const auto agua = EmbarqueDesdeElAgua(*camino.GetBicho(), *objetivo);
  return agua && camino.BuscaCamino(*agua, peticion);
}

AproximacionManejo::Estado AproximacionManejo::Planea(const PosicionMundo& meta, bool soloRecto) {
  foto = DondeEsta();
  cambios = CambiosDeCabina();
  const bool hayCamino = soloRecto ? camino.BuscaCaminoSimple(meta, peticion, false, false)
                                   : camino.BuscaCamino(meta, peticion) || NadaHastaLaBarca();
  // From the water one reaches what lies on a quay that no way leads up to.
  if (!hayCamino && !(CuentaElAlcance(*objetivo) && HaLlegado())) return Fallo;
  if (!HaLlegado()) return Acercandose;
  camino.Detiene();
  return Llegado;
}

// From near by, the side of a hiding place that was nearest at the start may not be the nearest any more.
bool AproximacionManejo::HayQueRodearEscondite() const {
  const Bicho& bicho = *camino.GetBicho();
  const PuntoManejo* manejo = objetivo->puntoManejo.get();
  return manejo && manejo->tipo == TipoManejo::Escondite && bicho.GetSector() != sectorPropio &&
         LongitudCuadrada(bicho.GetPosicion() - objetivo->GetPosicion()) <=
             manejo->distanciaRecalculo * manejo->distanciaRecalculo;
}

AproximacionManejo::Estado AproximacionManejo::Sigue() {
  const EstadoCamino marcha = camino.GetEstado();
  if (frenando) return marcha == EstadoCamino::Siguiendo ? Acercandose : Llegado;
  if (!objetivo) return Fallo;

  if (HayQueRodearEscondite()) {
    sectorPropio = camino.GetBicho()->GetSector();
    const auto meta = Meta();
    if (const Estado recto = meta ? Planea(*meta, true) : Fallo; recto != Fallo) return recto;
  }

  const bool llegado = HaLlegado(), movido = DondeEsta() != foto || CambiosDeCabina() != cambios;
  const bool cambiaDeSector = objetivo->GetSector() != sectorObjetivo;
  const bool sinCamino = marcha == EstadoCamino::Llegado || marcha == EstadoCamino::Invalidado;
  if (!(llegado || movido || cambiaDeSector || sinCamino) || camino.EnPasoEspecial())
    return marcha == EstadoCamino::Fallo || marcha == EstadoCamino::Parado ? Fallo : Acercandose;

  if (cambiaDeSector || FueraDeSuSuelo(*objetivo)) confirmado = false;
  if (!llegado) return Persigue(movido, cambiaDeSector || sinCamino);
  if (std::exchange(confirmado, true)) {
    if (marcha != EstadoCamino::Llegado) camino.Detiene();
    return Llegado;
  }
  const auto meta = Meta();
  return meta ? Planea(*meta, false) : Fallo;
}

// A small move of the entity only bends the way; the search is run again when that way is of no use.
AproximacionManejo::Estado AproximacionManejo::Persigue(bool movido, bool deNuevo) {
  const auto meta = Meta();
  if (!meta) return Fallo;
  const PosicionMundo& fin = camino.GetDestino();
  const bool noDaMas = !movido && camino.GetEstado() == EstadoCamino::Llegado &&
                       MismaPosicionAprox(*meta, camino.GetBicho()->GetLugar());
  if (noDaMas) return Fallo;

  const ObstaculoSector* tapa =
      movido && fin.sector ? fin.sector->GetObstaculoEnPunto(EnPlanta(fin.punto)) : nullptr;
  if (movido && !(tapa && tapa->EsBicho())) {
    const bool soloAltura =
        EnPlanta(objetivo->GetPosicion()) == EnPlanta(foto.posicion) && objetivo->GetAngulo() == foto.angulo;
    if (const Estado nuevo = Planea(*meta, !soloAltura); nuevo != Fallo) return nuevo;
    if (!deNuevo) return Acercandose;
  }
  sectorObjetivo = objetivo->GetSector();
  return Planea(*meta, false);
}

void AproximacionManejo::Serializa(FlujoMemoria& flujo) {
  SerializaIndice(flujo, estado, Llegado, "a state of an approach");
  SerializaRef(flujo, objetivo);
  ::Serializa(flujo, peticion);
  flujo.Campos(modo, foto.posicion, foto.angulo, frenando, confirmado, cambios);
  SerializaRef(flujo, sectorObjetivo);
  SerializaRef(flujo, sectorPropio);
}
