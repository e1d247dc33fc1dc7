// What the screens of the menus share: one menu at a time, the way back through those before it, and
// questions.
#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "Jugador/Aplicacion/Pantalla.h"
#include "Jugador/Menus/CuadroMenu.h"
#include "Jugador/Menus/MenuConfTeclado.h"
#include "Jugador/Menus/VentanaMenu.h"
#include "Medios/Sonido/Musica.h"
#include "Medios/Ventanas/PantallaVentanas.h"

class PantallaConMenu : public Pantalla {
 public:
  // Opens a menu, from which the way back leads to the present one: with recuerda to the row that was left,
  // else to its first choice.
  void Abre(const TablaMenu& tabla, bool recuerda = true);
  void AbreTeclas();
  void Vuelve();  // goes back to the menu before
  void Refresca() { ventana.Refresca(); }

  void Nota(std::string texto) { ventana.Di(std::move(texto)); }  // tells the player something below the rows
  void Di(std::string_view texto) {
    Pregunta(texto, {Traduce("Q023", "OK")}, [](int) {});
  }
  // The last answer is the one that changes nothing.
  void Pregunta(std::string_view texto, std::vector<std::string> respuestas, std::function<void(int)> luego);
  // Luego is told the key's code, if the player presses one.
  void PideTecla(std::string_view texto, std::function<void(int)> luego);

  // Behind the menus is a mission, whose ground is as bright as their letters: all texts need a plate.
  virtual bool SobreMision() const { return false; }

  void Entra() override;
  void Sale() override;
  void Actualiza() override;
  int GetCursor() const override { return ventanas.GetCursor(); }
  bool TomaTexto() const override {
    return !ventanas.Manejador() && ventanas.Raiz() == &ventana && ventana.TomaTexto();
  }
  void RecibeEvento(const EventoInput& evento) override;
  void PunteroFuera() override { ventanas.PunteroFuera(); }
  bool PerdidaCaptura() override { return ventanas.AvisaPerdidaCaptura(); }

 protected:
  virtual const TablaMenu& Primero() const = 0;  // the menu with which the screen opens
  virtual void Fuera() = 0;                      // the player goes back from the first menu
  virtual bool ConMusica() const { return true; }
  bool EnElPrimero() const { return abiertos.size() == 1; }

  PantallaVentanas ventanas;

 private:
  struct Abierto {
    const TablaMenu* tabla;
    int foco;
  };
  std::vector<Abierto> abiertos;
  VentanaMenu ventana{*this};
  MenuConfTeclado teclas{*this};
  std::unique_ptr<CuadroMenu> cuadro;
  bool reciente = false;  // nobody has clicked since something else was opened
  Musica musica;
};
