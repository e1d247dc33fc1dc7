// What tests of the game need: a world with one scenario, YARD, whose ground is a square from (0, 0) to
// (1000, 1000).
#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Mundo.h"
#include "comun/Entorno.h"
#include "comun/Suelos.h"

class EntornoMundo : public Entorno {
 protected:
  EntornoMundo() {
    mundo = new Mundo;
    patio = &mundo->AnadeEscenario(HazEscenario("YARD", {Losa(0, 0, 1000, 1000, 10)}));
  }
  ~EntornoMundo() override {
    delete mundo;
    mundo = nullptr;
  }

  // Reads notation that must be right.
  const ElementoNotacion& Lee(std::string_view texto) {
    arboles.push_back(notacion.LeeTexto(texto));
    if (!arboles.back())
      throw std::invalid_argument("the test's notation doesn't read: " + std::string(texto));
    return arboles.back()->Raiz();
  }

  // An entity at (x, 200), with these further keys, or null when it doesn't load.
  std::unique_ptr<Bicho> Carga(std::string_view claves, std::string_view token = "IT", int x = 100) {
    auto bicho = std::make_unique<Bicho>();
    const std::string texto = "[ .TOKEN " + std::string(token) + " .POS [ .ESC YARD .XYZ ( " +
                              std::to_string(x) + " 200 50 ) ] " + std::string(claves) + " ]";
    return bicho->Carga(Lee(texto)) ? std::move(bicho) : nullptr;
  }
  Bicho& Pon(std::string_view token, std::string_view claves = "", int x = 100) {
    auto bicho = Carga(claves, token, x);
    if (!bicho) throw std::invalid_argument("the test's entity doesn't load");
    return mundo->AnadeBicho(std::move(bicho));
  }

  Escenario* patio;

 private:
  std::vector<std::unique_ptr<ArbolNotacion>> arboles;
};
