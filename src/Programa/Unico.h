// Owns one of the program's single objects and keeps the global pointer by which everybody reaches it.
#pragma once

#include <memory>
#include <utility>

template <class T, T*& global>
class Unico {
 public:
  Unico() = default;
  Unico(const Unico&) = delete;
  Unico& operator=(const Unico&) = delete;
  ~Unico() { Termina(); }

  template <class... Argumentos>
  T& Crea(Argumentos&&... argumentos) {
    return Toma(std::make_unique<T>(std::forward<Argumentos>(argumentos)...));
  }
  T& Toma(std::unique_ptr<T> hecho) {
    objeto = std::move(hecho);
    global = objeto.get();
    return *objeto;
  }
  void Termina() {
    objeto.reset();  // its end may still use the pointer
    global = nullptr;
  }

 private:
  std::unique_ptr<T> objeto;
};
