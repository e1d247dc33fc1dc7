// The kinds of people that crowds are made of: how they look, see and shoot.
#pragma once

#include <cstdint>
#include <span>
#include <string_view>
#include <vector>

#include "Base/utils/Tipos.h"
#include "Mundo/Bicho/TipoBicho.h"

class ElementoNotacion;
class FlujoMemoria;

struct TipoVistaChusma {
  Nombre32 nombre;
  float rangoCorto, rangoNormal, rangoLargo;
  float amplitudCorta, amplitudNormal, amplitudLarga;  // in degrees
};

struct TipoArmaChusma {
  Nombre32 nombre;
  float alcanceMaximo;  // nobody farther away is shot at
  int32_t cadencia;     // the ticks that it takes to reload
  bool municionFinita;  // the next two count, unless the weapon is a part of him
  int32_t balasIniciales, balasPorDisparo;
  TipoBicho disparo;
};

struct TipoChusma {
  Nombre32 nombre, animacion;
  Nombre32 vista, arma;  // for BuscaVista and BuscaArma
};

class TiposChusma {
 public:
  bool Carga(std::string_view fichero);    // in DATA\PARAMETRICA; a mission without crowds needs none
  bool Lee(const ElementoNotacion& raiz);  // false, and no kind is found, when a table is missing or empty
  bool EsValido() const { return !vistas.empty() && !armas.empty() && !chusmas.empty(); }
  void Serializa(FlujoMemoria& flujo);

  // The first of that name, in any letter case; null when there is none.
  const TipoChusma* BuscaChusma(std::string_view nombre) const;
  const TipoVistaChusma* BuscaVista(std::string_view nombre) const;
  const TipoArmaChusma* BuscaArma(std::string_view nombre) const;
  static TipoBicho TipoDisparo(std::string_view nombre);  // NULO for an unknown one

 private:
  std::vector<TipoVistaChusma> vistas;
  std::vector<TipoArmaChusma> armas;
  std::vector<TipoChusma> chusmas;
};
