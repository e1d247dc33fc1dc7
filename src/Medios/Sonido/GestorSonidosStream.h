// Plays long sounds, music and speech, straight from their files: eight at a time.
#pragma once

#include <cstdint>
#include <memory>
#include <string_view>
#include <vector>

#include "Medios/Sonido/ContadorManejadores.h"
#include "Medios/Sonido/DispositivoSonido.h"
#include "Medios/Sonido/LectorWav.h"

class AreaDibujo;
class GestorDatosSonido;

// An id that names no stream any more, or 0, may be given to any operation: nothing happens.
class GestorSonidosStream {
 public:
  GestorSonidosStream(DispositivoSonido& d, const GestorDatosSonido& g) : dispositivo(d), datos(g) {}

  // Its id; 0 when the file can't be played, no channel is left, or one that is no loop would start past its
  // end.
  uint32_t Abre(std::string_view nombre, bool bucle, float volumen, size_t inicio = 0);
  void Para(uint32_t id);
  void Pausa(uint32_t id);
  void Reanuda(uint32_t id);
  void SetVolumen(uint32_t id, float volumen);
  bool Existe(uint32_t id) { return Busca(id); }
  // Of a file, in microseconds; 0 for one that can't be played.
  int64_t Duracion(std::string_view nombre) const;

  void Actualiza();  // at least once a second, or what was just heard is heard again

  // Everything falls silent and is put aside; then what was put aside last takes the place of what sounds.
  void GuardaEstado();
  void RestauraEstado();
  void ParaTodo() { canales.clear(); }
  void ParaYDescartaTodo();  // also what was put aside

  void PintaTraza(const AreaDibujo& area, int x, int y) const;  // for developers

 private:
  static constexpr size_t kCanales = 8;

  // Its buffer has two halves of about a second: while one is played, the other one is read.
  struct CanalStream {
    uint32_t id = 0;
    bool bucle = false, pausado = false;
    LectorWav lector;
    std::unique_ptr<BufferSonido> buffer;
    size_t mitad = 0;
    size_t mitadesTocadas = 0;
    size_t porTocar = 0;  // all that there was at its start
  };

  CanalStream* Busca(uint32_t id);
  void Rellena(CanalStream& canal, size_t cualMitad);
  bool Sigue(CanalStream& canal);

  DispositivoSonido& dispositivo;
  const GestorDatosSonido& datos;
  std::vector<CanalStream> canales;
  std::vector<std::vector<CanalStream>> pilaEstados;
  std::vector<std::byte> bloque;
  ContadorManejadores ids;
};

extern GestorSonidosStream* gestorSonidosStream;
