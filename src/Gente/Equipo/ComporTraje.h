// A suit that can be carried and worn: against snow, for diving, a prisoner's, a dress, or the enemy's
// uniform.
#pragma once

#include <vector>

#include "Cosas/Armas/ComporObjeto.h"
#include "Mundo/Bicho/DatosAliado.h"
#include "Mundo/Bicho/Impacto.h"

struct DatosTraje : DatosCantidad {
  static constexpr int32_t kNoSeGasta = -1, kNingunUniforme = 38;
  static constexpr size_t kMaxUniformes = 10;
  bool SeGasta() const { return retales != kNoSeGasta; }
  // Lies in one stack with the uniforms of its rank.
  bool SeAmontona() const { return tipo == TipoTraje::Uniforme && SeGasta(); }

  TipoTraje tipo = TipoTraje::Ninguno;
  Rango rango = Rango::Ninguno;
  bool nieve = false, japones = false;
  int32_t zonaPreso = -1;        // the region of the map in which a prisoner's suit passes
  int32_t retales = kNoSeGasta;  // the ticks of wear that are left in the whole stack
  int32_t retalesPorUnidad = 0;
  int32_t aspecto = 0;
  std::vector<int32_t> uniformes;  // the kind of each unit; the first gives it its look
};

class ComporTraje final : public ComporObjeto {
 public:
  ComporTraje() : ComporObjeto({TipoBicho::TRAJEGENERICO}, &datos) {}
  void IniciarEnMundo() override;
  std::optional<std::string> TextoContador() const override;

 private:
  void LeeClaves(const ElementoNotacion& definicion) override;
  void SerializaCampos(FlujoMemoria& flujo) override;

  DatosTraje datos;
  std::string zonaPreso;
};

// What is asked of a suit; Rango::Ninguno takes any rank.
struct ClaseTraje {
  TipoTraje tipo;
  Rango rango = Rango::Ninguno;
  std::optional<bool> nieve = {}, japones = {};
};
Bicho* BuscaTrajeLlevado(const Bicho& portador, const ClaseTraje& clase, const Bicho* excluido = nullptr);

// --- Stacks of uniforms. Anything else is left alone. ---
// Joins what two stacks know of their uniforms, but not their counts.
void JuntaUniformes(Bicho& monton, const Bicho& otro);
// Parte, a copy of the stack, becomes its first unit; counts stay as they are.
void ReparteUniformes(Bicho& monton, Bicho& parte);
void RotaUniformes(Bicho& monton);  // the next other kind comes to the front
void SacaPrimerUniforme(Bicho& monton);

// Spoils the uniform that the dead man carries.
void EstropeaUniforme(const Bicho& muerto, TipoImpacto causa);
