// What tests of the game need: a world with one scenario, YARD, whose ground is a square from (0, 0) to
// (1000, 1000).
#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "Juego/Bicho.h"
#include "Juego/Escenario.h"
#include "Juego/Mundo.h"
#include "comun/Entorno.h"

class EntornoMundo : public Entorno {
 protected:
  EntornoMundo() {
    mundo = new Mundo;
    auto escenario = std::make_unique<Escenario>();
    escenario->nombre = "YARD";
    escenario->Prepara(Cuadrado());
    patio = &mundo->AnadeEscenario(std::move(escenario));
  }
  ~EntornoMundo() override {
    delete mundo;
    mundo = nullptr;
  }

  static Escenario::Suelo Cuadrado() {
    Escenario::Suelo suelo;
    suelo.puntos = {{0, 0}, {1000, 0}, {1000, 1000}, {0, 1000}};
    suelo.bordes.resize(4);
    suelo.sectores.resize(1);
    suelo.normales = 1;
    Sector& sector = suelo.sectores[0];
    sector.bordes = suelo.bordes;
    sector.opciones = Sector::kTransitable | Sector::kPlano;
    sector.c = 10;
    sector.maxX = sector.maxY = 1000;
    sector.centro = {500, 500, 10};
    for (size_t i = 0; i < 4; ++i) {
      BordeSector& borde = suelo.bordes[i];
      borde.inicio = &suelo.puntos[i];
      borde.fin = &suelo.puntos[(i + 1) % 4];
      borde.direccion = {borde.fin->x - borde.inicio->x, borde.fin->y - borde.inicio->y};
      borde.alturaInicio = borde.alturaFin = 10;
      borde.sector = &sector;
    }
    return suelo;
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
