// A window through which the player sees the world.
#pragma once

#include <array>
#include <optional>
#include <vector>

#include "Jugador/Visores/BotonVisor.h"
#include "Jugador/Visores/CamaraVisor.h"
#include "Jugador/Visores/InfoPuntoVisor.h"
#include "Jugador/Visores/MiraVisor.h"
#include "Jugador/Visores/TrazasActivas.h"
#include "Medios/EngineGrafico/VistaFondo.h"
#include "Medios/Ventanas/V_Ventana.h"

class FlujoMemoria;
class GestorVisores;
class Volumen;

class VentanaVisor final : public V_Ventana {
 public:
  // The dramatic viewer lies above the others and shows what happens elsewhere.
  VentanaVisor(GestorVisores& gestor, bool esDrama);

  void Coloca(const Rect& r, int anchoBorde);        // the camera keeps looking at the same ground
  const Rect& Interior() const { return interior; }  // without its border, relative to the window

  // The buttons by which the player closes a dramatic viewer, or goes where it looks.
  void PonBotones(bool si);
  void ColocaBotones();
  void Serializa(FlujoMemoria& flujo);

  void Actualiza() override;
  void Pinta(const AreaDibujo& areaPadre) override;

  void RatonEntra() override { ratonDentro = true; }
  void RatonSale() override;
  void ProcesaRaton(const EventoInput& evento) override;
  bool PierdeCaptura() override;
  // teclas: Ctrl, Shift and the like. A drag ends when others are held than as it began.
  void NotaModificadores(uint8_t teclas);
  void CancelaArrastre();
  int GetCursor(int x, int y) const override;
  std::string GetTextoAyuda(int x, int y) const override;
  Cosa ConviertePunto(int x, int y) const override;

  // --- What it shows. Points are pixels of the window. ---
  bool EsVisible(const Vector3& p, int margen = 0) const;  // margen: also so far outside of it
  // Where a point of its scenario is on the screen, seen or not; none while it shows nothing.
  std::optional<PuntoEntero2> EnPantalla(const Vector3& p) const;
  Punto2 EnImagen(PuntoEntero2 pixel) const;
  InfoPuntoVisor PuntoEn(PuntoEntero2 pixel) const;
  bool TienePuntero() const { return Padre() && Raton(); }
  std::optional<InfoPuntoVisor> BajoPuntero() const;  // none while the pointer is elsewhere
  // Everybody whom a rectangle of the window catches, each once.
  std::vector<Bicho*> BichosEn(const Rect& r, bool todos) const;

  int32_t id;  // no other viewer of the mission ever has it
  const bool esDrama;
  int32_t prioridad = 0;    // 0: the one that the player used last
  bool pideCerrar = false;  // this viewer is to be closed: its own button can't do that at once
  CamaraVisor camara;
  MiraVisor mira;

  // For developers.
  bool dibujar = true;  // false: the viewer stays black
  OpcionesPintura opcionesDibujo;
  TrazasActivas trazas;

 private:
  struct Arrastre {
    Punto2 desde, hasta;  // in the picture, so that the view may move meanwhile
    bool todos = false;
  };

  void PintaEscena(const AreaDibujo& area);
  std::optional<PuntoEntero2> Raton() const;  // in the window; none elsewhere
  Rect RectArrastre() const;
  void AcabaArrastre(const EventoInput& evento);
  bool EnVolumen(const Volumen& v, Punto2 p, const ProyeccionVista& proyeccion) const;
  // What PuntoEn tells, in the scenario that lies there; null for nothing.
  void PonSuelo(InfoPuntoVisor& info, int escenario) const;
  Area* ZonaEn(const InfoPuntoVisor& info, int escenario) const;
  // Once info names somebody: what is meant under him.
  Bicho* BichoEn(const InfoPuntoVisor& info, int escenario) const;
  Bicho* DobleEn(const InfoPuntoVisor& info, int escenario) const;

  GestorVisores& gestor;
  int borde = 0;
  Rect interior;
  bool ratonDentro = false;
  std::optional<Arrastre> arrastre;
  // Left and right button: its press has made this viewer the active one, and no more.
  std::array<bool, 2> soloActiva{};
  BotonVisor botonSuelta, botonCierra, botonVe;
};
