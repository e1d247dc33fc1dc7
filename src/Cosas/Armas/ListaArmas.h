// The weapons that a creature can fire: those among the things it carries, and one that is part of it.
#pragma once

#include <memory>
#include <vector>

#include "Cosas/Armas/Disparo.h"

struct EntradaArma {
  // Only an ally's rifle with a sight counts its cartridges, unless it is a part of him.
  bool CuentaBalas() const { return tipo == TipoArma::AliadoFusil && objeto; }

  TipoArma tipo = TipoArma::Ninguna;
  Ref<Bicho> objeto;  // null for the built-in one
  std::unique_ptr<Disparo> disparo;
};

// An entry stays where it is for as long as it is in the list.
class ListaArmas {
 public:
  void AsignarDueno(Bicho& bicho);
  void SetArmaPropia(TipoBicho tipo);  // NULO for none
  void Refresca();                     // after what it carries may have changed
  void Serializa(FlujoMemoria& flujo, Bicho& bicho);

  EntradaArma* BuscaPorTipo(TipoArma tipo) const;
  EntradaArma* Mejor() const;  // of the usable ones by priority, the earlier of two alike
  // A weapon whose cartridges count needs some in it, unless that is left to whoever fires it.
  bool Utilizable(const EntradaArma& arma) const;
  int32_t Indice(const EntradaArma* arma) const;  // -1 when it isn't in the list
  EntradaArma* PorIndice(int32_t i) const;

  bool sinContar = false;  // not saved

 private:
  std::unique_ptr<EntradaArma> CreaEntrada(TipoArma tipo, Bicho* objeto) const;

  Bicho* dueno = nullptr;
  std::vector<std::unique_ptr<EntradaArma>> armas;  // the built-in one last
  bool hayPropia = false;
};
