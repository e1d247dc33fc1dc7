#include "Mundo/Geometria/PosicionNombrada.h"

#include <algorithm>
#include <utility>

#include "Base/utils/ElementoNotacion.h"
#include "Base/utils/FlujoMemoria.h"
#include "Base/utils/Informe.h"
#include "Mundo/Bicho/DatosPuerta.h"
#include "Mundo/Bicho/Referencias.h"
#include "Mundo/Bicho/Transfer.h"
#include "Mundo/Geometria/GeometriaMundo.h"
#include "Mundo/Geometria/PosicionEscenario.h"
#include "Mundo/Mundo.h"
#include "Mundo/Suelo/Escenario.h"

bool PosicionNombrada::Lee(const ElementoNotacion& definicion) {
  nombre = definicion.GetNombre32("NOMBRE");
  angulo = definicion.GetAngulo("ANGULO");
  if (const ElementoNotacion* zona = definicion.GetHijo("ZONA_TARGET"); zona && zona->NumHijos() == 2) {
    escenarioTarget = mundo->IndiceEscenario(zona->GetHijoPorIndice(1)->ComoNombre32());
    if (const Escenario* escenario = mundo->GetEscenario(escenarioTarget))
      zonaTarget = escenario->IndiceZona(zona->GetHijoPorIndice(0)->ComoNombre32());
    AvisaSiFalta(zonaTarget >= 0, "BANCOPOSICIONES", "zone", zona->GetHijoPorIndice(0)->ComoTexto());
  }
  if (definicion.Tiene("TRANSFER")) {
    transfer = mundo->BuscaBichoPorToken(definicion.GetNombre32("TRANSFER"));
    mundo->AvisaSiFaltaBicho("BANCOPOSICIONES", definicion.GetNombre32("TRANSFER"));
  }
  const auto leido = LeePosicionEscenario(definicion.GetHijo("POS"), false);
  lugar = leido.value_or(PosicionMundo());
  return leido && EstadoLogico::Lee(&definicion, postura);
}

void PosicionNombrada::ActualizaDesdeTransfer() {
  if (transfer && EstadoLogico::EsEstadoVentana(postura)) lugar = transfer->GetLugar();
}

void PosicionNombrada::Toma(Bicho& bicho, bool deCamino) {
  if (ocupante && ocupante != &bicho) return;
  ocupante = &bicho;
  reservada = true;
  if (!deCamino) Ocupa();
}

void PosicionNombrada::Ocupa() {
  reservada = false;
  if (Transfer* ventana = GetTransferDeBicho(transfer)) ventana->Ocupa();
  if (transfer && InutilizaPuerta(*transfer, true)) puertaTomada = true;
}

void PosicionNombrada::Libera(const Bicho& bicho) {
  if (ocupante != &bicho) return;
  if (Transfer* ventana = reservada ? nullptr : GetTransferDeBicho(transfer)) ventana->Libera(&bicho);
  if (std::exchange(puertaTomada, false) && transfer) {
    if (PosicionNombrada* otra = mundo->Geometria().posiciones.OtraEn(*transfer, &bicho))
      otra->puertaTomada = true;
    else if (const auto* puerta = transfer->Datos<DatosPuerta>(); puerta && !puerta->condenada)
      InutilizaPuerta(*transfer, false);
  }
  ocupante = nullptr;
  reservada = false;
}

int32_t PosicionNombrada::IndiceEscenario() const {
  return lugar.sector ? lugar.sector->escenario->indice : -1;
}

ZonaEscenario* PosicionNombrada::ZonaTarget() const {
  Escenario* escenario = mundo->GetEscenario(escenarioTarget);
  const auto i = static_cast<size_t>(zonaTarget);
  return escenario && i < escenario->Zonas().size() ? &escenario->Zonas()[i] : nullptr;
}

void PosicionNombrada::Serializa(FlujoMemoria& flujo) {
  flujo.Nombre(nombre);
  ::Serializa(flujo, lugar);
  flujo.Campos(angulo, postura, escenarioTarget, zonaTarget, reservada, puertaTomada);
  if (static_cast<uint32_t>(postura) >= kNumPosturas)
    flujo.Falla("a position with a posture that there isn't");
  SerializaRef(flujo, transfer);
  SerializaRef(flujo, ocupante);
}

bool BancoPosiciones::Lee(const ElementoNotacion& lista) {
  posiciones.assign(static_cast<size_t>(lista.NumHijos()), {});
  std::string base = "SINNOMBRE";
  for (int i = 0, sinNombre = 0; PosicionNombrada & posicion : posiciones) {
    if (!posicion.Lee(*lista.GetHijoPorIndice(i++))) {
      Informa(Gravedad::Error,
              "position %d %s: POS needs ESC and XYZ over the ground, ESTADO_LOGICO a posture", i,
              posicion.nombre.c_str());
      return false;
    }
    if (const Sector* sector = posicion.lugar.sector)
      posicion.lugar.punto = sector->EnSuelo(EnPlanta(posicion.lugar.punto));
    if (posicion.nombre.Vacio()) {
      ++sinNombre;
      posicion.nombre = base + (sinNombre < 10 ? "_ " : "_") + std::to_string(sinNombre);
    } else {
      base = posicion.nombre;
      sinNombre = 0;
    }
  }
  return true;
}

void BancoPosiciones::ActualizaDesdeTransfer() {
  for (PosicionNombrada& posicion : posiciones) posicion.ActualizaDesdeTransfer();
}

void BancoPosiciones::Serializa(FlujoMemoria& flujo) {
  constexpr size_t kRegistro = 40;
  posiciones.resize(flujo.Cuenta(posiciones.size(), kRegistro));
  for (PosicionNombrada& posicion : posiciones) posicion.Serializa(flujo);
}

PosicionNombrada* BancoPosiciones::BuscaPosicion(std::string_view nombre) {
  const auto cual = std::ranges::find_if(posiciones, [corto = Nombre32(nombre)](const PosicionNombrada& p) {
    return IgualSinCaja(p.nombre, corto);
  });
  return cual == posiciones.end() ? nullptr : &*cual;
}

PosicionNombrada* BancoPosiciones::PosicionDe(const Bicho& ocupante) {
  const auto cual = std::ranges::find(posiciones, &ocupante, &PosicionNombrada::Ocupante);
  return cual == posiciones.end() ? nullptr : &*cual;
}

PosicionNombrada* BancoPosiciones::OtraEn(const Bicho& transfer, const Bicho* menos) {
  const auto* ventana = transfer.Datos<Transfer>();
  const auto* puerta = transfer.Datos<DatosPuerta>();
  const Bicho* const otroLado = ventana  ? ventana->hermano.Get()
                                : puerta ? puerta->puertaAsociada.Get()
                                         : nullptr;
  const auto cual = std::ranges::find_if(posiciones, [&](const PosicionNombrada& p) {
    return p.transfer && (p.transfer == &transfer || p.transfer == otroLado) && p.Ocupante() &&
           p.Ocupante() != menos && !p.Reservada();
  });
  return cual == posiciones.end() ? nullptr : &*cual;
}

// By its index: two may have the same name.
void SerializaRef(FlujoMemoria& flujo, PosicionNombrada*& posicion) {
  const std::span<PosicionNombrada> todas = mundo->Geometria().posiciones.Posiciones();
  uint32_t i = posicion && flujo.Guarda() ? static_cast<uint32_t>(posicion - todas.data()) : UINT32_MAX;
  flujo.Campo(i);
  posicion = i < todas.size() ? &todas[i] : nullptr;
}

// --- An entity has one at most ---

PosicionNombrada* Bicho::GetPosicionAsignada() const {
  return mundo->Geometria().posiciones.PosicionDe(*this);
}

bool Bicho::OcupaPosicion(PosicionNombrada& posicion) {
  if (posicion.Ocupante()) return false;
  LiberaPosicion();
  posicion.Reserva(*this);
  return true;
}

void Bicho::AsignaPosicion(PosicionNombrada& posicion) {
  LiberaPosicion();
  posicion.Asigna(*this);
}

void Bicho::LiberaPosicion() {
  if (PosicionNombrada* posicion = GetPosicionAsignada()) posicion->Libera(*this);
}
