// A named set of creatures who act together: their scripts, the script that directs them, and the flags by
// which others can tell how they are doing.
#pragma once

#include <deque>
#include <vector>

#include "Mision/Guiones/ListaMiembrosGrupo.h"
#include "Mision/Guiones/ScriptDeGrupo.h"
#include "Mision/Guiones/ScriptMiembro.h"

// What a member's script asks of a group.
struct PeticionLanzamiento {
  int32_t script = -1;
  ReferenciaMiembro miembro;
  bool mantener = false;
};

class GrupoScript {
 public:
  static constexpr uint32_t kTodosMiembrosMuertos = 0x1;

  GrupoScript(int32_t n, TablaVariablesScript& deLaMision) : variables(&deLaMision), numero(n) {}
  GrupoScript(const GrupoScript&) = delete;
  GrupoScript& operator=(const GrupoScript&) = delete;

  // In two passes, so that a group may name a later one.
  bool Lee(const ElementoNotacion& definicion, ErrorScript& error);
  bool LeeEnlaces(const ElementoNotacion& definicion, bool trasCarga, ErrorScript& error);
  // In a new mission, a token that names nobody is reported, and the group does nothing from then on.
  void ResuelveReferencias(bool trasCarga);
  void Serializa(FlujoMemoria& flujo);

  void Actualiza();  // once a tick
  void AlEvento(EventoMision evento);
  // For its next tick; not while it works them off.
  void EncolaLanzamiento(const PeticionLanzamiento& peticion);

  const Nombre32& Nombre() const { return nombre; }
  int32_t Numero() const { return numero; }
  int32_t IndiceScript(std::string_view cual) const;  // in any letter case; -1 and null when there is none
  const ScriptMiembro* GetScript(int32_t indice) const { return FilaEn(scripts, indice); }
  const ScriptMiembro* BuscaScript(std::string_view cual) const { return GetScript(IndiceScript(cual)); }

  uint32_t MascaraFlagConfigurable(std::string_view flag) const;  // 0 when unknown
  bool LeeMascaraFlagsPublicos(const ElementoNotacion* lista, uint32_t& mascara, ErrorScript& error) const;

  ListaMiembrosGrupo miembros{*this};
  TablaVariablesScript variables;
  uint32_t flagsPublicos = 0;
  GrupoScript* grupoAsesino = nullptr;
  int32_t contadorDisparos = 0;

 private:
  struct ManejadorOn {
    int32_t orden = 0;
    bool cancelado = false;
  };

  void CorreScript();
  void EjecutaOrden(const OrdenGrupo& orden);
  void LanzaScript(const OrdenGrupo& orden);
  bool LanzaScriptEnSeleccion(const OrdenGrupo& orden, const CriterioSeleccion& criterio);
  void EliminaManejadorOn(std::string_view etiqueta);
  void RevisaManejadoresOn();
  bool SeCumple(int32_t orden);

  const int32_t numero;
  Nombre32 nombre = " ";
  std::vector<Nombre32> flagsConfigurables;
  uint32_t flagsDelSistema = 0;  // that it keeps up to date
  std::deque<ScriptMiembro> scripts;
  ScriptDeGrupo script;

  bool fallido = false, empezado = false, terminado = false;
  bool esperando = false;  // at the order at hand,
  bool hecha = false;      // or past it
  bool lanzando = false;
  int32_t actual = 0, ticksEspera = 0;
  std::vector<PeticionLanzamiento> peticiones;
  std::vector<ManejadorOn> manejadores;
};
