// What one object of each class saves, kept for every version of saved games in guardadas/VERSION.gz, since
// players' games have to load for ever.
#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <string>
#include <vector>

#include "Base/utils/FlujoMemoria.h"
#include "Montaje/OrdenCampos.h"

struct ClaseGuardada {
  std::vector<uint8_t> datos;
  std::vector<Sitio> orden;
};

// Saves one object. It has to be a local variable of whoever does.
class FlujoClase final : public FlujoMemoria {
 public:
  bool Guarda() const override { return true; }
  size_t Restan() const override { return 0; }
  void Bytes(void* datos, size_t n) override;

  ClaseGuardada clase;

 private:
  OrdenCampos orden;
};

class ClasesGuardadas {
 public:
  using Guarda = std::function<ClaseGuardada(int32_t version)>;
  using Relee = std::function<ClaseGuardada(FlujoLectura& flujo)>;

  ClasesGuardadas();
  int32_t Ultima() const { return ultima; }  // the newest version kept, or that GUARDA_PARTIDA=N wants kept

  // A family is called by its first row, which stays. guarda saves a new object of the class; relee loads
  // one, and saves that again as flujo.version.
  void Prueba(const std::string& familia, const std::string& clase, const Guarda& guarda, const Relee& relee);
  // After all classes. Fails the test for those whose games don't load; if none does, keeps what is wanted.
  void Termina();

 private:
  using Clases = std::map<std::string, ClaseGuardada>;  // by family and name, for some names stand in two
  enum class Falta { Campos, Orden, Clase, Nueva, Version };

  static std::string Explica(Falta falta, const std::string& version);

  std::map<int32_t, Clases> versiones;
  bool guarda;
  int32_t ultima, comparada;
  Clases ahora;
  std::map<std::pair<int32_t, Falta>, std::vector<std::string>> faltas;  // the classes that have each
};
