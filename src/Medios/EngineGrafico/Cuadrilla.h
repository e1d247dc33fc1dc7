// Threads that help their owner with many small pieces of work.
#pragma once

#include <atomic>
#include <condition_variable>
#include <cstddef>
#include <functional>
#include <mutex>
#include <thread>
#include <vector>

class Cuadrilla {
 public:
  // For a machine with so many cores. The threads start with the first work for them, as many as there are.
  explicit Cuadrilla(unsigned nucleos);
  ~Cuadrilla();
  Cuadrilla(const Cuadrilla&) = delete;
  Cuadrilla& operator=(const Cuadrilla&) = delete;

  bool Sola() const { return ayudantes == 0; }  // then the caller does everything

  // Calls it with 0 to n - 1, on any thread and in any order, and comes back when all is done.
  void Reparte(size_t n, const std::function<void(size_t)>& trabajo);

 private:
  void Ayuda(const std::stop_token& para);
  void Trabaja();

  unsigned ayudantes;
  std::atomic<size_t> siguiente = 0;
  size_t total = 0;

  std::mutex candado;  // for the two below, and to join in
  const std::function<void(size_t)>* tarea = nullptr;
  unsigned dentro = 0;  // helpers at work
  std::condition_variable_any hayTrabajo;
  std::condition_variable acabado;
  std::vector<std::jthread> hilos;  // the last member: they end before the others
};
