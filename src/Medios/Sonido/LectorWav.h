// Reads the sound in a WAV file, piece by piece.
#pragma once

#include <cstddef>
#include <cstdint>
#include <memory>
#include <span>
#include <string_view>

#include "Base/Plataforma/Mezclador.h"
#include "Base/utils/Fichero.h"

// Lengths and positions are bytes of sound, from its beginning.
struct CabeceraWav {
  plataforma::FormatoPcm formato;
  size_t longitud = 0;  // up to the end of its loop, if it has one
  size_t inicioBucle = 0;
};

class LectorWav {
 public:
  // ".WAV" is added to a name without it. False when the file is missing or, which is reported, holds no
  // sound that can be played.
  bool Abre(std::string_view nombre);
  bool Abre(std::unique_ptr<Fichero> f);  // reports nothing

  const CabeceraWav& Cabecera() const { return cabecera; }
  void Lee(std::span<std::byte> destino);  // silence past the sound's end
  void Situa(size_t donde);
  size_t Posicion() const { return posicion; }

 private:
  bool LeeCabecera();
  void LeeBucle();

  struct Cierre {
    void operator()(Fichero* f) const;
  };
  std::unique_ptr<Fichero, Cierre> fichero;
  CabeceraWav cabecera;
  int64_t inicioDatos = 0;
  size_t posicion = 0;
};
