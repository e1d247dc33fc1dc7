// What the running mission shows and where it takes input: its windows, from the views of the world to the
// panel.
#pragma once

#include <memory>

#include "Jugador/Briefing/BriefingsMision.h"
#include "Jugador/Interfaz/ManejadorLibreta.h"
#include "Jugador/Visores/GestorVisores.h"
#include "Medios/Input/EventoInput.h"
#include "Medios/Ventanas/PantallaVentanas.h"
#include "Medios/Ventanas/V_Ventana.h"

class AreaDibujo;
class FlujoMemoria;
class GestorDrama;
class InterfazJuego;
class Interludio;
class VentanaColeccionario;
class VentanaLibreta;
struct Leccion;

class VentanasPartida {
 public:
  explicit VentanasPartida(PuntoEntero2 resolucion);
  ~VentanasPartida();

  void Actualiza();  // once a frame, also while the world stands still
  void Pinta(const AreaDibujo& area);
  // For behind a menu, through which the interface's texts would show.
  void PintaSinInterfaz(const AreaDibujo& area);
  bool RecibeEvento(const EventoInput& evento);  // whether a key or pad button was taken
  void CambiaResolucion(PuntoEntero2 resolucion);
  void HeredaTrazas(VentanasPartida& anterior);  // a developer goes on seeing what he saw

  V_Ventana& Raiz() { return raiz; }
  PantallaVentanas& Arbol() { return arbol; }
  GestorVisores& Visores() { return visores; }
  InterfazJuego& Interfaz() { return *interfaz; }
  GestorDrama& Drama() { return *drama; }
  VentanaLibreta& Libreta() { return *libreta; }
  VentanaColeccionario& Album() { return *album; }
  ManejadorLibreta& Interrogacion() { return interrogacion; }

  bool EnLeccion() const;  // a lesson has begun and isn't over
  void SerializaLeccion(FlujoMemoria& flujo);

  BriefingsMision briefings;
  std::unique_ptr<Leccion> leccion;
  std::unique_ptr<Interludio> interludio;  // until it is over; behind another screen it waits
  bool pintar = true;                      // false: the last picture stays
  // The panel is seen while the player wants it and no playback hides it.
  bool interfazVisible = true, interfazOculta = false;
  TrazasActivas lineasTraza;  // for developers

 private:
  // A press soon after a double click, at the same place, belongs to the double click.
  struct Guarda {
    TipoInput pulsado, doble;
    int frames = 0;
  };
  bool EsDelDobleClic(TipoInput tipo);

  V_Ventana raiz;
  PantallaVentanas arbol;
  GestorVisores visores{arbol};
  std::unique_ptr<VentanaLibreta> libreta;
  std::unique_ptr<VentanaColeccionario> album;
  ManejadorLibreta interrogacion{arbol};
  std::unique_ptr<InterfazJuego> interfaz;
  std::unique_ptr<GestorDrama> drama;
  Guarda guardas[2] = {{TipoInput::IzquierdoPulsado, TipoInput::IzquierdoDoble},
                       {TipoInput::DerechoPulsado, TipoInput::DerechoDoble}};
  // What was seen before the picture's size changed, and what right after.
  struct {
    PuntoEntero2 tamano;
    CamaraVisor::Estado antes, despues;
  } vistaAnterior;
};
