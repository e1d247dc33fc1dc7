// The subtitles of a speech, drawn into the game's frames.
#pragma once

#include <cstdint>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace kit {

class Subtitulos {
 public:
  // The glyphs of the double-byte characters, and of the others; they outlive it.
  Subtitulos(std::span<const uint8_t> dobles, std::span<const uint8_t> simples)
      : fuenteDoble(dobles), fuenteSimple(simples) {}

  // The dictionary has a section for each speech, with times in hundredths of a second:
  //   NAME,2
  //   =>150,420,text
  // False, and none are shown, when it has no lines for this one. Times given here are milliseconds.
  bool Start(std::string_view diccionario, std::string_view pelicula, int64_t ahora);
  void Stop() { inicio.reset(); }

  void SetEscala(float nueva);  // how far down the frame they begin; only a value between 0 and 1 counts
  void Draw(std::span<uint16_t> frame, int ancho, int64_t ahora);

 private:
  struct Linea {
    int32_t desde, hasta;
    std::string texto;
  };

  void Compone(std::string_view texto, int ancho);
  void Escribe(std::string_view texto, int y);
  void PintaGlifo(std::span<const uint8_t> fuente, size_t posicion, int bytesFila, int filas, int x, int y);

  std::span<const uint8_t> fuenteDoble, fuenteSimple;
  std::vector<Linea> lineas;
  std::optional<int64_t> inicio;
  float escala = 0.8125f;

  std::string compuesto;  // the text that the strip shows
  int anchoTira = 0;
  std::vector<uint16_t> tira;
};

}  // namespace kit
