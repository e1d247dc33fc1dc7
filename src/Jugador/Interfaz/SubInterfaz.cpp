#include "Jugador/Interfaz/SubInterfaz.h"

#include <algorithm>
#include <utility>

#include "Base/utils/FlujoMemoria.h"
#include "Cuerpo/Habitaculos/Habitaculo.h"
#include "Jugador/Herramientas/ConsultasEquipo.h"
#include "Jugador/Partida/Partida.h"
#include "Mundo/Bicho/Avisos/Voz.h"
#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Bicho/Marcas.h"
#include "Mundo/Ordenes/ControlPersonajes.h"

bool EsSeleccionable(const Bicho& bicho) {
  const bool chusma = bicho.tipo == TipoBicho::CHUSMA && bicho.GetBando() != Bando::Aleman;
  return bicho.personaje && bicho.mascaraInterfaz & (chusma ? kRasgoChusmaManejable : kRasgoSeleccionable) &&
         !(bicho.estado & (Bicho::kFueraDeJuego | Bicho::kCongelado)) &&
         (!controlPersonajes || controlPersonajes->EsMio(bicho));
}

Bicho* ASeleccionar(Bicho* bicho) {
  if (!bicho || EsSeleccionable(*bicho)) return bicho;
  if (bicho->habitaculo)
    for (const PlazaHabitaculo& plaza : bicho->habitaculo->Plazas())
      if (plaza.pasajero && plaza.pasajero->bicho && EsSeleccionable(*plaza.pasajero->bicho))
        return plaza.pasajero->bicho;
  return nullptr;
}

bool EsDeMarcha(Cursor cursor) {
  using enum Cursor;
  return cursor == Flecha || cursor == Suelo || cursor == Nada || cursor == Carga || cursor == Huida ||
         cursor == Neutro || cursor == SalDelEscondite || cursor == SoloTeclas;
}

bool SubInterfaz::ContieneBicho(const Bicho& bicho) const {
  return std::ranges::count(GetMiembros(), &bicho) > 0;
}

bool SubInterfaz::SoloAndan() const {
  return !ConHerramienta() && std::ranges::all_of(GetMiembros(), [](const Bicho* b) {
    return b->GetSector() && !b->GetTransporte() &&
           (b->estadoFisico == EstadoFisico::Andando || b->estadoFisico == EstadoFisico::Agachado ||
            b->estadoFisico == EstadoFisico::LlevandoAlgo);
  });
}

// Nobody runs lying down.
std::string_view SubInterfaz::Consejo(Cursor cursor, Bicho* senalado) const {
  if (cursor == Cursor::Puerta && senalado && senalado->tipo == TipoBicho::PUERTASECTOR) return "PPUI";
  const std::string_view suyo = GetDatosCursor(cursor).idTexto;
  const std::string_view consejo = !suyo.empty() ? suyo : ConHerramienta() ? "PHEA" : "PAND";
  const auto yace = [](const Bicho* b) { return b->estadoFisico == EstadoFisico::Agachado; };
  if (!std::ranges::all_of(GetMiembros(), yace)) return consejo;
  return consejo == "PAND" ? "PGAT" : consejo == "PACU" ? "PACG" : consejo == "PATO" ? "PATG" : consejo;
}

void SubInterfaz::Actualiza() {
  if (seleccionado && !Ofrece(*seleccionado)) Deselecciona();
}

void SubInterfaz::Serializa(FlujoMemoria& flujo) {
  if (flujo.Guarda()) filaGuardada = fila;
  int32_t numero = seleccionado ? seleccionado->numero : 0;
  flujo.Campo(numero);
  const auto tipo = std::ranges::find(Tipos(), numero, &ObjetoInventarioTipo::numero);
  seleccionado = tipo != Tipos().end() && GetHerramienta(tipo->herramienta) ? &*tipo : nullptr;
}

bool SubInterfaz::Ofrece(const ObjetoInventarioTipo& tipo) const {
  return std::ranges::any_of(GetMiembros(), [&](const Bicho* b) { return tipo.LoTiene(*b); });
}

void SubInterfaz::Selecciona(const ObjetoInventarioTipo& tipo) {
  if (!PuedeCoger()) return;
  Deselecciona();
  if (tipo.herramienta != Herramienta::Ninguna) seleccionado = &tipo;
  RecibeOrden({tipo.verboAlSeleccionar, false, 0, Con(tipo.verboAlSeleccionar)});
}

void SubInterfaz::Deselecciona() {
  if (const auto* const tipo = std::exchange(seleccionado, nullptr); tipo && PuedeGuardar())
    RecibeOrden(Simple(tipo->verboAlDeseleccionar));
}

void SubInterfaz::Hereda(SubInterfaz& otro) {
  const auto* const suyo = std::exchange(otro.seleccionado, nullptr);
  const auto tipo =
      suyo ? std::ranges::find(Tipos(), suyo->numero, &ObjetoInventarioTipo::numero) : Tipos().end();
  seleccionado = tipo != Tipos().end() ? &*tipo : nullptr;
}

// Of the items that share a command it takes one after the other, and then none.
bool SubInterfaz::PulsaBoton(OrdenJuego orden) {
  const bool enMano = seleccionado && seleccionado->orden == orden;
  for (const ObjetoInventarioTipo& tipo : Tipos())
    if (tipo.orden == orden && (!enMano || &tipo > seleccionado) && Ofrece(tipo)) {
      Selecciona(tipo);
      return true;
    }
  if (enMano) Deselecciona();
  return enMano;
}

bool SubInterfaz::Cogeria(OrdenJuego orden) const {
  return PuedeCoger() && std::ranges::any_of(Tipos(), [&](const ObjetoInventarioTipo& tipo) {
           return tipo.orden == orden && tipo.herramienta != Herramienta::Ninguna && Ofrece(tipo);
         });
}

const ObjetoInventarioTipo* SubInterfaz::Agotado(OrdenJuego orden) const {
  for (const ObjetoInventarioTipo& tipo : Tipos())
    if (tipo.orden == orden &&
        std::ranges::any_of(GetMiembros(), [&](const Bicho* b) { return tipo.LeFalta(*b); }))
      return &tipo;
  return nullptr;
}

void SubInterfaz::RecibeOrden(const Orden& orden) {
  for (Bicho* const miembro : GetMiembros()) RecibeOrdenMiembro(orden, *miembro);
}

void SubInterfaz::RecibeOrdenMiembro(Orden orden, Bicho& miembro) {
  if (orden.verbo == VerboOrden::NULO || !EsSeleccionable(miembro) || !EstaEnDistanciaDeControl(miembro))
    return;
  if (orden.verbo == VerboOrden::EMPIEZA_CONTROL_POR_TECLADO ||
      orden.verbo == VerboOrden::TERMINA_CONTROL_POR_TECLADO)
    orden.operandos = operandos::Objetivo{miembro.GetTransporte()};
  orden.jugador = controlPersonajes ? controlPersonajes->IdJugadorLocal() : 0;
  partida->ordenes.Emite(miembro, orden);
}
