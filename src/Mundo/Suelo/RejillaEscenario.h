// Who stands in each cell of a scenario, so that nobody has to ask everybody who is near.
#pragma once

#include <cstdint>
#include <ranges>
#include <vector>

#include "Mundo/Suelo/Cuadricula.h"

class Bicho;

class RejillaEscenario {
 public:
  explicit RejillaEscenario(const Cuadricula& c) : cuadricula(c), sitios(c.NumCeldas()) {}
  const Cuadricula& GetCuadricula() const { return cuadricula; }

  // --- By position: the world empties and refills these lists every tick ---
  void Vacia();
  void InsertaBicho(Bicho& bicho);  // one outside the scenario is left out
  // The last one to come in first, as in everything that is decided by who is found first.
  auto Bichos(Celda celda) const { return std::views::reverse(Sitio(celda).bichos); }
  bool HayAliados() const { return hayAliados; }
  bool HayAliados(Celda celda) const { return Sitio(celda).hayAliados; }

  // --- Things with a body that stay until they are taken out, wherever they have gone meanwhile ---
  void RegistraPorRadio(Bicho& bicho);  // in all cells within its radius
  void QuitaPorRadio(Bicho& bicho);
  void RegistraEnCelda(Bicho& bicho);  // in the one where it stands
  void QuitaDeCelda(Bicho& bicho);
  const std::vector<Bicho*>& PorRadio(Celda celda) const { return Sitio(celda).porRadio; }
  const std::vector<Bicho*>& EnCelda(Celda celda) const { return Sitio(celda).enCelda; }

  // Nobody who has been here so far has a wider body, in any of the lists.
  float RadioMayor() const { return radioMayor; }

  void Olvida(Bicho& bicho);  // one that is about to be deleted

 private:
  struct SitioCelda {
    std::vector<Bicho*> bichos, porRadio, enCelda;
    bool hayAliados = false;
    bool HayCosas() const { return !porRadio.empty() || !enCelda.empty(); }
  };
  using Lista = std::vector<Bicho*> SitioCelda::*;
  const SitioCelda& Sitio(Celda celda) const { return sitios[cuadricula.Indice(celda)]; }
  void Registra(Bicho& bicho, Celda celda, Lista lista);
  void Quita(Bicho& bicho, Lista lista);

  Cuadricula cuadricula;
  std::vector<SitioCelda> sitios;
  std::vector<uint32_t> tocados;   // with someone by position
  std::vector<uint32_t> conCosas;  // with things that stay
  bool hayAliados = false;
  float radioMayor = 0;
};
