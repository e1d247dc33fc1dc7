// The mission's music: that of the scenario which the player looks at, or one that the mission asks for.
#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "Medios/Sonido/Musica.h"

class ElementoNotacion;
class FlujoMemoria;

class GestorMusica {
 public:
  // The section MUSICA, which may be missing. False when its default names no music.
  bool Lee(const ElementoNotacion* seccion);

  void Actualiza(int escenario);             // once a frame; -1 while none is seen
  void TocaMusica(std::string_view nombre);  // plays in place of the scenarios' music from now on
  void Para();                               // while the menus have the screen
  void Rearranca();                          // starts the music whose turn it is from its beginning
  void Pausa(bool si) { musica.Pausa(si); }
  void Serializa(FlujoMemoria& flujo);  // saves which music was asked for

  std::string_view Fichero() const;  // the file of the music whose turn it is, heard or not; may be empty

 private:
  enum class Estado { Parada, PorEscenario, Pedida };
  struct EntradaMusica {
    std::string fichero, nombre;
  };

  int Indice(std::string_view nombre) const;  // -1 when unknown

  std::vector<EntradaMusica> musicas;
  std::vector<int> porEscenario;
  Estado estado = Estado::Parada;
  int actual = -1;  // while it is stopped, only one that the mission has asked for
  Musica musica;
};
