// Grounds drawn as text, one square sector for each letter, and somebody to walk them.
#pragma once

#include <string>
#include <vector>

#include "Cuerpo/Motores/PathTool.h"
#include "Mundo/Caminos/CaminosMundo.h"
#include "Mundo/Caminos/ConstructorCamino.h"
#include "Mundo/Caminos/Planificador.h"
#include "Mundo/EntornoMundo.h"

class EntornoCaminos : public EntornoMundo {
 protected:
  static constexpr float kLado = 50;

  // '.' floor, '#' wall, '^' a ledge 60 high, 'c' for crawlers, 'w' wire, 'o' shore, '~' water, ' ' nothing.
  // The first row is y = 0. It becomes the ground that En and Andarin mean.
  void Dibuja(const std::vector<std::string>& filas) {
    std::vector<EscritorSEC::Suelo> suelos;
    for (size_t y = 0; y < filas.size(); ++y)
      for (size_t x = 0; x < filas[y].size(); ++x) {
        const char letra = filas[y][x];
        if (letra == ' ') continue;
        const float x0 = static_cast<float>(x) * kLado, y0 = static_cast<float>(y) * kLado;
        auto& s = suelos.emplace_back(Losa(x0, y0, x0 + kLado, y0 + kLado, letra == '^' ? 60 : 0));
        if (letra == '#') s.opciones &= ~Sector::kTransitable;
        if (letra == 'c') s.opciones |= Sector::kSoloAgachado;
        if (letra == 'w') s.opciones |= Sector::kAlambrada;
        s.suelo = letra == '~' ? TipoSuelo::Agua : letra == 'o' ? TipoSuelo::Orilla : TipoSuelo::Tierra;
      }
    plano = &mundo->AnadeEscenario(HazEscenario("PLAN" + std::to_string(mundo->NumeroEscenarios()), suelos));
  }

  PosicionMundo EnPunto(float x, float y) const {
    Sector* sector = plano->GetSectorEnPunto({x, y});
    return {sector->EnSuelo({x, y}), sector};
  }
  // Near the middle of a square, but off its diagonals.
  PosicionMundo En(int x, int y) const {
    return EnPunto(static_cast<float>(x) * kLado + 24, static_cast<float>(y) * kLado + 27);
  }

  Bicho& PonEn(const PosicionMundo& lugar, const std::string& claves = "") {
    Bicho& bicho = Pon("B" + std::to_string(++bichos), claves);
    bicho.PonPosicion(lugar, 0);
    mundo->AplicaCambios();
    return bicho;
  }
  Bicho& Andarin(const PosicionMundo& lugar) {
    Bicho& bicho = PonEn(lugar,
                         ".BANDO ALIADO .MOTOR ( MotorPeaton [ ] ) .TIPOCOLISION PEATON "
                         ".VOLCOLISION ( Cilindro [ .RADIO 8 .ALTURA 40 ] )");
    mundo->RegistraBicho(bicho, EJEC);
    mundo->AplicaCambios();
    bicho.IniciaEnMundo();
    return bicho;
  }
  // A box of that half width and half depth.
  Bicho& Caja(const PosicionMundo& lugar, int x, int y) {
    const auto v = [](int a, int b) { return "( " + std::to_string(a) + " " + std::to_string(b) + " ) "; };
    return Obstaculo(
        lugar, "Poligono [ .ALTURA 40 .VERTICES ( " + v(-x, -y) + v(-x, y) + v(x, y) + v(x, -y) + ") ]");
  }
  Bicho& Obstaculo(const PosicionMundo& lugar, const std::string& forma) {
    Bicho& bicho = PonEn(lugar, ".TIPOCOLISION CONSTRUCCION .VOLCOLISION ( " + forma + " )");
    mundo->RegistraBicho(bicho, ESQU);
    mundo->AplicaCambios();
    mundo->Actualiza();
    return bicho;
  }

  // The kinds of the route's steps, one digit each; "straight", or "none".
  std::string Plan(Bicho& bicho, const PosicionMundo& fin, uint32_t flags = 0,
                   Movilidad clase = Movilidad::Aliado) {
    if (!PlanificarRuta(bicho, {bicho.GetLugar(), fin, clase, flags}, trayecto)) return "none";
    std::string tipos;
    for (const PasoTrayecto& paso : trayecto.pasos) tipos += std::to_string(static_cast<int>(paso.tipo));
    return trayecto.directo ? "straight" : tipos;
  }

  Escenario* plano = nullptr;
  Trayecto trayecto;

 private:
  int bichos = 0;
};
