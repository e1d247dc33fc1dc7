#include "Medios/Sonido/Musica.h"

#include "Base/utils/Configuracion.h"
#include "Medios/Sonido/FachadaSonido.h"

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
