// The notices: what the player is told at once and for a few seconds, over any screen.
#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "Base/utils/Tipos.h"

class AreaDibujo;

class TablonAvisos {
 public:
  void Pon(std::string texto, bool deMision, bool urge = false);  // what urges stands above the others
  // Waits for a second press: above the others, and longer, since somebody may be in a fight. The next one
  // takes its place.
  void Pregunta(std::string texto);
  void OlvidaPregunta();
  void Quita(std::string_view texto);
  bool Tiene(std::string_view texto) const;
  void OlvidaLosDeMision(bool conPregunta);  // what was told about the running mission
  bool Hay() const;                          // beside a question alone there is room for more
  bool Cabe() const;                         // whether another one would leave those that are there

  // Shows them for one frame more; the answer is where the next line from the top could stand.
  int Pinta(const AreaDibujo& pantalla);

 private:
  Rect Sitio(const AreaDibujo& area, const std::vector<std::string>& lineas, bool alPie) const;

  struct Aviso {
    std::string texto;
    bool deMision, urge;
    bool enPausa;  // it came in a pause; the others stand still in one, as the game does
    int frames;    // for so many more it is shown
    bool pregunta = false;
  };
  std::vector<Aviso> avisos;
  bool abajo = false;     // above the panel, not below the faces
  int framesTapando = 0;  // for so long they have hidden whoever has the orders
};
