/*
 * Compresses data through a sliding window and puts their checksum in front. Escribe updates the
 * CRC and fills the window; when it is full, Comprime turns the new bytes into literals and
 * repetitions for EscritorDeflate, and Desliza keeps the last stretch as history. Termina
 * compresses the rest, ends the stream and goes back to write the final CRC. The outer class holds
 * an Interior while a file is open.
 */
#include "Base/utils/CompresorDeflate.h"

#include <algorithm>
#include <bit>
#include <cstring>
#include <span>
#include <vector>

#include "Base/utils/BuscadorRepeticiones.h"
#include "Base/utils/Crc32.h"
#include "Base/utils/EscritorDeflate.h"

class CompresorDeflate::Interior {
 public:
  explicit Interior(Fichero& f) : fichero(f), escritor(f), ventana(kLlena + BuscadorRepeticiones::kMargen) {
    EscribeCrc();  // keeps the place of the final one
  }

  void Escribe(std::span<const uint8_t> datos) {
    crc = ActualizaCrc(crc, datos);
    while (!datos.empty()) {
      if (fin == kLlena) {
        Comprime();
        Desliza();
      }
      const size_t n = std::min(datos.size(), kLlena - fin);
      std::memcpy(ventana.data() + fin, datos.data(), n);
      fin += n;
      datos = datos.subspan(n);
    }
  }

  bool Termina() {
    Comprime();
    const bool escrito = escritor.Termina();
    // The CRC goes to place 0, so the file must stand at its start when it is handed over. It is
    // written even if the stream failed, which still makes the result false.
    return fichero.Busca(0, Desde::Principio) && EscribeCrc() && escrito;
  }

 private:
  // The window is compressed whenever it is full: in what amounts the data come makes no difference.
  static constexpr size_t kLlena = BuscadorRepeticiones::kHistoria + 262'144;
  static constexpr int kIntentos = 64;

  bool EscribeCrc() { return fichero.Escribe(&crc, sizeof crc) == sizeof crc; }

  Repeticion Busca(size_t donde, uint32_t minima, int intentos) {
    const size_t quedan = std::min<size_t>(fin - donde, deflate::kMaxRepeticion);
    return buscador.Busca(ventana.data() + donde, origen + static_cast<uint32_t>(donde),
                          static_cast<uint32_t>(quedan), minima, intentos);
  }

  // One byte more is worth sixteen times the distance.
  static bool Mejor(Repeticion luego, Repeticion ahora) {
    // Five bytes at distance 100 score 20 - 7 = 13. Five at distance 4 score 20 - 3 = 17, more
    // than 13 + 2, and are preferred; at distance 30 they score 15 and aren't.
    const auto valor = [](Repeticion r) {
      return 4 * static_cast<int>(r.longitud) - static_cast<int>(std::bit_width(r.distancia));
    };
    return luego.longitud > 0 && valor(luego) > valor(ahora) + 2;
  }

  void Comprime() {
    if (hecho == fin) return;
    Repeticion ahora = Busca(hecho, 0, kIntentos);
    while (hecho < fin) {
      // Before a repetition is taken, the next byte may start a better one.
      size_t sabidos = hecho + 1;
      Repeticion luego;
      if (ahora.longitud < deflate::kMaxRepeticion) {
        // The longer the repetition at hand, the fewer places are tried for a better one: 64
        // without one, 32 below 8 bytes, 16 from there on.
        luego = ahora.longitud == 0
                    ? Busca(sabidos, 0, kIntentos)
                    : Busca(sabidos, ahora.longitud - 1, ahora.longitud < 8 ? kIntentos / 2 : kIntentos / 4);
        ++sabidos;
      }
      if (ahora.longitud == 0 || Mejor(luego, ahora)) {
        escritor.Pon(ventana[hecho++]);
        ahora = luego;
        continue;
      }
      escritor.Pon(ahora);
      hecho += ahora.longitud;
      // Busca has already noted the places before sabidos. Noting one twice would give it a
      // distance of 0 to itself and cut its chain.
      for (; sabidos < hecho; ++sabidos)
        buscador.Recuerda(ventana.data() + sabidos, origen + static_cast<uint32_t>(sabidos));
      ahora = Busca(hecho, 0, kIntentos);
    }
  }

  void Desliza() {
    const size_t paso = fin - BuscadorRepeticiones::kHistoria;
    std::memmove(ventana.data(), ventana.data() + paso, BuscadorRepeticiones::kHistoria);
    // Keeps origen + hecho the same across the move: 0 + 294,912 becomes 262,144 + 32,768, so
    // distances to places noted earlier stay right.
    origen += static_cast<uint32_t>(paso);
    hecho = fin = BuscadorRepeticiones::kHistoria;
  }

  Fichero& fichero;
  EscritorDeflate escritor;
  BuscadorRepeticiones buscador;
  std::vector<uint8_t> ventana;
  size_t hecho = 0, fin = 0;  // where the bytes still to be compressed begin and end
  uint32_t origen = 0;        // the window's place in the data
  uint32_t crc = 0;
};

CompresorDeflate::CompresorDeflate() = default;
// The result is lost here; a caller who needs it has to call Cierra first.
CompresorDeflate::~CompresorDeflate() { Cierra(); }

void CompresorDeflate::Abre(Fichero& fichero) {
  Cierra();
  yo = std::make_unique<Interior>(fichero);
}

void CompresorDeflate::Escribe(const void* datos, size_t n) {
  if (yo) yo->Escribe({static_cast<const uint8_t*>(datos), n});
}

bool CompresorDeflate::Cierra() {
  // Also false when nothing was open.
  const bool escrito = yo && yo->Termina();
  yo.reset();
  return escrito;
}
