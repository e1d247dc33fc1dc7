// A question to the player in the middle of a menu, or something to tell him.
#pragma once

#include <functional>
#include <string>
#include <vector>

#include "Medios/Ventanas/PantallaVentanas.h"

// The last answer is the one that changes nothing: Esc and the right button give it, and the focus is on it
// at first.
class CuadroMenu final : public ManejadorEventos {
 public:
  CuadroMenu(const Rect& pantalla, std::string_view texto, std::vector<std::string> respuestas,
             std::function<void(int)> luego);

  void ProcesaRaton(V_Ventana* bajoPuntero, const EventoInput& evento) override;
  bool ProcesaTecla(const EventoInput& evento) override;
  void Pinta(const AreaDibujo& area) override;

  bool aceptaTeclas = false;  // a key that doesn't work the box answers with its own code

 private:
  Rect Boton(int i) const;
  int BotonEn(int x, int y) const;  // -1: none
  void Responde(int i);

  std::vector<std::string> lineas, respuestas;
  std::function<void(int)> luego;
  Rect rect;
  int foco;
};
