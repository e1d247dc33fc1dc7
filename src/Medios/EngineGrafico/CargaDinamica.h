// Reads the tiles of streamed pictures while the game goes on.
#pragma once

#include <array>
#include <condition_variable>
#include <cstdint>
#include <deque>
#include <memory>
#include <mutex>
#include <thread>
#include <unordered_map>
#include <vector>

#include "Medios/EngineGrafico/ImagenDinamica.h"

// A place for a tile that is on its way or has arrived.
struct RanuraTesela {
  enum class Prioridad { SeVe, Cerca };

  bool Espera() const { return peticion != 0; }

  size_t celda = 0;  // of the level, and its tile; kSinTesela while the place is free
  uint16_t tesela = NivelImagen::kSinTesela;
  uint64_t peticion = 0;
  Prioridad prioridad = Prioridad::Cerca;
  bool fallida = false;  // it can't be read
  std::unique_ptr<TeselaCodificada> bytes;
  std::array<const uint16_t*, 2> pixeles{};  // plain and lit, where its owner has unpacked them
};

// Everything but the reading itself belongs to the main thread, which waits but a moment for what is to be
// seen.
class CargaDinamica {
 public:
  // Without a thread of its own, or where there is none to be had, it reads in ActualizaFrame.
  explicit CargaDinamica(bool conHilo);
  ~CargaDinamica();
  CargaDinamica(const CargaDinamica&) = delete;
  CargaDinamica& operator=(const CargaDinamica&) = delete;

  // The tile at this place of the file. What the slot holds stays until then. A slot that waits must not move
  // or die.
  void Pide(RanuraTesela& ranura, std::shared_ptr<const ImagenDinamica> imagen, uint64_t lugar);
  void Cancela(RanuraTesela& ranura);

  // Once a frame: hands over what has arrived, and sends for what was asked for, most urgent first.
  void ActualizaFrame();

 private:
  struct Lectura {
    uint64_t numero;
    std::shared_ptr<const ImagenDinamica> imagen;
    uint64_t lugar;
    bool repetida = false;
    std::unique_ptr<TeselaCodificada> tesela;  // null when it couldn't be read
  };

  void Trabaja(const std::stop_token& para);
  void LeeSiguiente(std::unique_lock<std::mutex>& cerrado);
  bool SeVe(const Lectura& lectura) const;
  std::vector<Lectura> EsperaLasQueSeVen();
  void Entrega(Lectura& lectura);

  // The main thread's own.
  uint64_t ultimoNumero = 0;
  std::unordered_map<uint64_t, RanuraTesela*> esperadas;
  std::vector<Lectura> nuevas;
  const ImagenDinamica* ultimaFallida = nullptr;

  std::mutex candado;  // for the two queues
  std::deque<Lectura> cola;
  std::vector<Lectura> leidas;
  std::condition_variable_any hayTrabajo;
  std::condition_variable hayLecturas;
  std::jthread hilo;  // the last member: it ends before the others
};
