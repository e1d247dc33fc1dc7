// Writes a WAV file: what LectorWav reads.
#pragma once

#include <span>

#include "EscritorBytes.h"

struct EscritorWAV {
  static std::string Trozo(std::string_view id, std::string_view datos) {
    EscritorBytes e;
    e.Texto(id, 4);
    e.Entero(datos.size());
    e.Texto(datos, datos.size() + datos.size() % 2);
    return e.bytes;
  }

  // Mono, 16 bits. Other chunks may stand before and after the sound.
  std::string Bytes(std::span<const int16_t> muestras) const {
    EscritorBytes formato;
    formato.Pon<uint16_t>(1);  // plain samples
    formato.Pon<uint16_t>(1);
    formato.Entero(hz);
    formato.Entero(2 * hz);
    formato.Pon<uint16_t>(2);
    formato.Pon<uint16_t>(16);
    const std::string_view datos(reinterpret_cast<const char*>(muestras.data()), muestras.size_bytes());
    return Trozo("RIFF", "WAVE" + Trozo("fmt ", formato.bytes) + antes + Trozo("data", datos) + despues);
  }

  int hz = 22050;
  std::string antes{}, despues{};
};
