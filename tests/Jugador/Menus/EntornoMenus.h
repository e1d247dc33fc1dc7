// The whole program, played as a person does: with keys and the mouse.
#pragma once

#include <fstream>

#include "Base/Plataforma/Ventana.h"
#include "Programa/EntornoPrograma.h"

class EntornoMenus : public EntornoPrograma {
 protected:
  void Pulsa(int codigo, int veces = 1) {
    for (int i = 0; i < veces; ++i) {
      plataforma::Inyecta({plataforma::Suceso::Tecla, codigo});
      plataforma::Inyecta({plataforma::Suceso::SueltaTecla, codigo});
      Frames(2);
    }
  }
  void Escribe(std::string_view texto) {
    for (const char c : texto) plataforma::Inyecta({plataforma::Suceso::Caracter, c});
    Frames(1);
  }
  void Apunta(PuntoEntero2 p) {
    plataforma::Inyecta({plataforma::Suceso::Mueve, p.x, p.y});
    Frames(1);
  }
  void Clic(PuntoEntero2 p, int boton = 0) {
    Apunta(p);
    plataforma::Inyecta({plataforma::Suceso::Boton, p.x, p.y, boton});
    plataforma::Inyecta({plataforma::Suceso::SueltaBoton, p.x, p.y, boton});
    Frames(2);
  }
};
