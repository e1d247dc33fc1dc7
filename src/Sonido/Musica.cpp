#include "Sonido/Musica.h"

#include "Sonido/FachadaSonido.h"
#include "utils/Configuracion.h"

void Musica::Pausa(bool si) { PausaSonidoStream(stream, si); }

void Musica::Toca(std::string_view fichero) {
  if (!configuracion || !configuracion->musicaJuego) fichero = {};
  if (fichero != sonando) {
    ParaSonidoStream(stream);
    sonando = fichero;
    stream = sonando.empty() ? 0 : LanzaStreamEnBucle(sonando, configuracion->volMusicaJuego);
  } else if (stream) {
    SetVolumenSonidoStream(stream, configuracion->volMusicaJuego);
  }
}
