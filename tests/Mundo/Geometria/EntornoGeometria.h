// A world with a scenario that a test lays out, and things to put on it.
#pragma once

#include <gmock/gmock.h>

#include "Mundo/EntornoMundo.h"
#include "Mundo/Geometria/GeometriaMundo.h"
#include "Mundo/Suelo/FormaSimple.h"

MATCHER_P3(CercaDe, x, y, z, "") {
  return LongitudCuadrada(arg - Vector3{float(x), float(y), float(z)}) < 0.0004f;
}

class EntornoGeometria : public EntornoMundo {
 protected:
  void Pavimenta(std::vector<EscritorSEC::Suelo> suelos, std::vector<std::string> zonas = {}) {
    calle = &mundo->AnadeEscenario(HazEscenario("STREET", std::move(suelos), std::move(zonas)));
  }
  // Squares of 100 in a row along x, at these heights.
  void Fila(std::initializer_list<float> alturas) {
    std::vector<EscritorSEC::Suelo> suelos;
    for (float x = 0; const float z : alturas) suelos.push_back(Losa(x, 0, x + 100, 100, z)), x += 100;
    Pavimenta(std::move(suelos));
  }
  Sector* S(int i) const { return calle->GetSector(i); }
  PosicionMundo En(float x, float y) const {
    Sector* sector = calle->GetSectorEnPunto({x, y});
    return {sector->EnSuelo({x, y}), sector};
  }

  static std::string Cilindro(int radio) {
    return ".VOLCOLISION ( Cilindro [ .ALTURA 50 .RADIO " + std::to_string(radio) + " ] )";
  }
  static std::string Caja(int medioX, int medioY) {
    const std::string x = std::to_string(medioX), y = std::to_string(medioY);
    return ".VOLCOLISION ( Poligono [ .ALTURA 50 .VERTICES ( ( -" + x + " -" + y + " ) ( " + x + " -" + y +
           " ) ( " + x + " " + y + " ) ( -" + x + " " + y + " ) ) ] )";
  }
  Bicho& Planta(const std::string& claves, float x, float y, uint16_t categorias = ESQU) {
    Bicho& bicho = Pon("THING" + std::to_string(++puestos), claves);
    bicho.PonPosicion(En(x, y), 0);
    mundo->RegistraBicho(bicho, categorias);
    mundo->AplicaCambios();
    mundo->Geometria().ActualizaObstaculos();
    return bicho;
  }

  Escenario* calle = nullptr;

 private:
  int puestos = 0;
};
