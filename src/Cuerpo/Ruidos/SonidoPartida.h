// What the player hears of a mission besides the world's own sounds, and sees of its noises. It all follows
// the viewers; a saved game holds only which music the mission has asked for.
#pragma once

#include "Cuerpo/Ruidos/AnillosRuido.h"
#include "Cuerpo/Ruidos/GestorMusica.h"
#include "Cuerpo/Ruidos/SonidosAmbiente.h"
#include "Cuerpo/Ruidos/SonidosClima.h"

class GestorVisores;

class SonidoPartida {
 public:
  // From the root of the mission's file, once its world is there. False when MUSICA can't be used.
  bool Lee(const ElementoNotacion& mision);

  // Once a frame, after the viewers have moved; conTick when the world has, too, which ends a pause of its
  // sounds.
  void Actualiza(GestorVisores& visores, bool conTick);

  // What is there all the time: under a picture of another place it isn't heard.
  void Silencia(bool si) {
    ambiente.Silencia(si);
    clima.Silencia(si);
  }

  GestorMusica musica;
  SonidosAmbiente ambiente;

 private:
  SonidosClima clima;
  AnillosRuido anillos;
};
