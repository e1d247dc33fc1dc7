// Brings files to the disk one after the other, in a thread, so that the game needn't wait for it.
#pragma once

#include <condition_variable>
#include <functional>
#include <list>
#include <mutex>
#include <set>
#include <string>
#include <string_view>
#include <thread>

// All functions are for one thread, the game's. Its own thread sees nothing but the bytes and the path.
class EscritorAparte {
 public:
  struct Encargo {
    std::string ruta, bytes;
    bool tambienSoloLectura = false;
    std::function<void(bool)> despues;  // may be empty
  };

  explicit EscritorAparte(bool (*e)(const Encargo&)) : escribe(e) {}

  // After all that was asked for before. What still waits for the same file is out of date: it is dropped,
  // and its despues never called.
  void Encarga(Encargo encargo);
  // What that file will hold, until it does or its despues hears that it can't; null when nothing is on its
  // way there. Good until the next call of another function.
  const std::string* EnCamino(std::string_view ruta);
  void Espera(std::string_view ruta);  // until nothing is

  void Entrega();  // calls despues for what is done
  // The same for all there is, also what despues asks for. Gives the paths of what this function has found
  // impossible to write, now or before.
  std::set<std::string> EntregaTodo();

 private:
  enum class Estado { Espera, Escribiendo, Escrito, Fallido };
  struct Puesto : Encargo {
    Estado estado = Estado::Espera;
    bool Falta() const { return estado <= Estado::Escribiendo; }
  };

  void Trabaja();
  bool EntregaUno(bool espera);

  bool (*const escribe)(const Encargo&);
  std::mutex cerrojo;
  std::condition_variable acabado;
  std::list<Puesto> cola;  // the done ones first
  std::set<std::string> perdidos;
  bool trabaja = false;
  std::jthread hilo;  // the last member: it writes all that waits before the others go
};
