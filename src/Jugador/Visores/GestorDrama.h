// Keeps what waits to be shown in the dramatic viewer, and shows the first of it, but not over a briefing.
#pragma once

#include <deque>
#include <optional>

#include "Jugador/Visores/CamaraVisor.h"
#include "Jugador/Visores/VentanaInfoPrismaticos.h"
#include "Mundo/Bicho/Avisos/Drama.h"

class VentanasPartida;

class GestorDrama {
 public:
  explicit GestorDrama(VentanasPartida& v) : ventanas(v) {}

  // With ticks an event is an announcement, and ends by itself.
  void NotificaEvento(Bicho& personaje, TipoDrama tipo, Bicho* dato, std::optional<int32_t> ticks = {});
  void NotificaEventoPos(Bicho& personaje, const VistaDramatica& vista, int32_t ticks);
  void CancelaEvento(const Bicho& personaje);   // drops his events, but not an announcement
  void AdelantaEvento(const Bicho& personaje);  // shows first the passage that he looks through
  bool TieneAnuncio(const Bicho& personaje) const;

  void Actualiza();  // once a frame, after the viewers
  void Serializa(FlujoMemoria& flujo);

  // While the selected character looks through a passage the mouse belongs to the dramatic viewer.
  enum class Puntero { Libre, Mira, Apunta };
  Puntero GetPuntero() const;
  void Mira(int dx, int dy);  // turns the shot by the hand's motion

  TipoDrama Mostrado() const { return mostrado >= 0 ? tipoMostrado : TipoDrama::Ninguno; }

 private:
  struct Evento {
    bool DeObjeto() const { return tipo <= TipoDrama::Apuntando; }
    bool DeSoldado() const { return tipo > TipoDrama::Personaje && tipo < TipoDrama::Posicion; }
    bool HaAcabado() const;
    void Serializa(FlujoMemoria& flujo);

    TipoDrama tipo = TipoDrama::Ninguno;
    int32_t id = 0;
    Ref<Bicho> bicho, dato;
    std::optional<int32_t> hasta;  // a tick of the mission
    // How a place is seen. For an object the angles are how far the player has turned the shot; for a
    // soldier, those that the active viewer had.
    VistaDramatica vista;
  };

  Evento Nuevo(Bicho& personaje, TipoDrama tipo, std::optional<int32_t> ticks);
  bool EsDelPanelActivo(const Evento& e) const;
  static std::optional<VistaDramatica> Plano(const Evento& e);
  void Abre(Evento& e);
  void Cierra();
  void MuestraInfo(Bicho* soldado);

  VentanasPartida& ventanas;
  std::deque<Evento> cola;  // what is shown stays at its front
  int32_t siguienteId = 0, mostrado = -1;
  TipoDrama tipoMostrado = TipoDrama::Ninguno;
  VentanaInfoPrismaticos ventanaInfo;
};
