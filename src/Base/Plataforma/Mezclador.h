// Mixes all that the game plays into one stereo stream of 16-bit samples. Its buffers may be used from one
// thread while another one mixes, and may outlive it.
#pragma once

#include <cstddef>
#include <cstdint>
#include <memory>
#include <span>

namespace plataforma {

struct FormatoPcm {
  int hz = 22050, bits = 16, canales = 2;                                    // 8 bits are unsigned
  size_t Bloque() const { return static_cast<size_t>(bits / 8 * canales); }  // bytes of one instant
};

// Volume and pan are in hundredths of a decibel: kSilencio to 0, and -10000 (left) to 10000 (right).
constexpr int kSilencio = -10000;

struct MesaMezcla;

// A sound in memory, or two halves of one that are filled in turn. Positions are bytes.
class BufferPcm {
 public:
  ~BufferPcm();

  void Escribe(size_t en, std::span<const std::byte> bytes);  // cut at the buffer's end

  // Goes on from the cursor. A loop returns to inicioBucle, to the sample; anything else ends with the cursor
  // at 0.
  void Toca(bool bucle, size_t inicioBucle = 0);
  void Para();
  bool Suena() const;
  size_t Cursor() const;
  void PonCursor(size_t en);

  void PonVolumen(int volumen);
  int Volumen() const;
  void PonPan(int pan);
  void PonHz(int hz);  // ignored unless between 100 and 100000

 private:
  friend class Mezclador;
  struct Voz;
  BufferPcm(std::shared_ptr<MesaMezcla> m, std::unique_ptr<Voz> v);
  std::shared_ptr<MesaMezcla> mesa;
  std::unique_ptr<Voz> voz;
};

// Sound that is made while it plays: stereo, 16 bits, at the mixer's own rate. When it runs dry there is
// silence, which doesn't count as played.
class ColaPcm {
 public:
  ~ColaPcm();

  void Anade(std::span<const int16_t> muestras);
  void AnadeSilencio(size_t instantes);
  void Vacia();
  void Pausa(bool si);
  uint64_t Tocado() const;  // instants since its creation
  uint64_t Final() const;   // what Tocado will be when all that is here has been played

 private:
  friend class Mezclador;
  struct Voz;
  ColaPcm(std::shared_ptr<MesaMezcla> m, std::unique_ptr<Voz> v);
  std::shared_ptr<MesaMezcla> mesa;
  std::unique_ptr<Voz> voz;
};

class Mezclador {
 public:
  explicit Mezclador(int hz);

  int Hz() const;
  std::unique_ptr<BufferPcm> CreaBuffer(const FormatoPcm& formato, size_t bytes);  // null: no such format
  std::unique_ptr<ColaPcm> CreaCola();

  void PonVolumen(int volumen);  // of everything
  int Volumen() const;

  void Mezcla(std::span<int16_t> salida);  // the next samples, left and right in turn

 private:
  std::shared_ptr<MesaMezcla> mesa;
};

}  // namespace plataforma
