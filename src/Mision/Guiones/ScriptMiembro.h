// A program that a script group has its members run, compiled once and shared by all who run it.
#pragma once

#include <optional>
#include <vector>

#include "Mision/Guiones/CriterioSeleccion.h"
#include "Mision/Guiones/OperandoCompilado.h"
#include "Mision/Guiones/OrdenesScript.h"

class GrupoScript;

struct OrdenCompilada {
  OrdenScript orden = OrdenScript::COMENTARIO;
  std::vector<OperandoCompilado> argumentos;
};

// Where an IF has what follows its condition.
struct ArgumentoSi {
  enum : size_t { kSalto = 1, kDestino, kResto, kSino };
};

// Without variables only literals are taken. The last order that it makes is a closing comment.
bool CompilarOrdenes(const ElementoNotacion& lista, const TablaVariablesScript* variables,
                     std::vector<OrdenCompilada>& ordenes, ErrorScript& error);

// After its last order it starts over; only FIN ends it.
class ScriptMiembro {
 public:
  // The variables that every script but a SIMPLE one has behind its parameters.
  enum class Propia { Yo, EsteScript, MiGrupo, PosRecontinuar, EtiqRecontinuar };

  ScriptMiembro(GrupoScript& g, int32_t n) : grupo(g), numero(n) {}
  bool Inicia(const ElementoNotacion& definicion, ErrorScript& error);
  bool ResuelveReferencias(ErrorScript& error);

  int32_t NumOrdenes() const { return static_cast<int32_t>(ordenes.size()); }
  const OrdenCompilada& GetOrden(int32_t i) const { return ordenes[static_cast<size_t>(i)]; }
  int32_t EnRango(int32_t i) const { return i >= 0 && i < NumOrdenes() ? i : 0; }
  ContenedorDato Argumento(int32_t orden, size_t cual, const TablaVariablesScript& variables) const;
  int32_t EvaluaFlujo(int32_t i, TablaVariablesScript& variables) const;  // where that order leads
  int32_t IndiceDe(Propia cual) const { return simple ? -1 : numParametros + static_cast<int32_t>(cual); }

  GrupoScript& grupo;
  const int32_t numero;  // in its group
  Nombre32 nombre = " ";
  int32_t numParametros = 0;
  uint32_t reactividad = 0;
  uint32_t flagsAlMorir = 0;  // that its group gains when a member dies in it
  std::optional<CriterioSeleccion> criterio;
  TablaVariablesScript declaradas;  // each run starts with a copy

 private:
  bool DeclaraVariables(const ElementoNotacion& definicion, ErrorScript& error);

  bool simple = false;
  std::vector<OrdenCompilada> ordenes;
};

// By its group's name and its number; null when the mission has it no more.
void SerializaRefScriptMiembro(FlujoMemoria& flujo, const ScriptMiembro*& script);
