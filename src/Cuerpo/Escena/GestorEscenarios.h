// The looks of all scenarios of the running mission, in the order of the world's scenarios.
#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "Cuerpo/Escena/EscenarioGrafico.h"
#include "Medios/EngineGrafico/CargaDinamica.h"
#include "Medios/EngineGrafico/ColoresMision.h"
#include "Medios/EngineGrafico/Cuadrilla.h"

class GestorEscenarios {
 public:
  GestorEscenarios();
  GestorEscenarios(const GestorEscenarios&) = delete;
  GestorEscenarios& operator=(const GestorEscenarios&) = delete;

  struct Fuente {
    std::vector<const ElementoNotacion*> listas;   // lists of scenarios, one after the other
    const ElementoNotacion* especiales = nullptr;  // what this mission changes in the scenarios of the lists
    // The folder of the mission's files, with a final backslash.
    std::string carpeta;
    ModoLuz modo = ModoLuz::Normal;
    Rgb tinte = {};
    std::optional<Rgb> noche = {};  // what this mission's night leaves of white; none: deep blue
    // Entries without make no scenario; none: all do.
    std::function<bool(const ElementoNotacion&)> tieneSuelo = {};
  };
  // Once, after the world has its ground. False without scenarios. One that can't be shown has no background,
  // which is reported.
  bool Carga(const Fuente& fuente);
  void Serializa(FlujoMemoria& flujo);  // what changes in play

  int NumeroEscenarios() const { return static_cast<int>(escenarios.size()); }
  EscenarioGrafico* GetEscenarioGrafico(int i) const;  // null out of range
  int IndiceEscenario(std::string_view nombre) const;  // in any letter case; -1 when unknown
  int IndiceMostrado(int escenario) const;             // the scenario that is shown in place of this one
  ModoLuz GetModoLuz() const { return modo; }
  ColoresMision& Colores() { return colores; }
  CargaDinamica& GetCargaDinamica() { return cargaDinamica; }
  Cuadrilla& GetCuadrilla() { return cuadrilla; }

  // Moves the load bar on by the scenario's part.
  void AvanzaCarga(int escenario, size_t hechos, size_t total) const;
  // Some scenarios have weather that waits until a briefing is over.
  void DetieneClima(bool enBriefing);

  void ActualizaTick();

  // A frame: which scenarios are to be seen, then, once things have taken their places, the views, and after
  // painting its end. The frame's number is the one given to VistaFondo::Pinta.
  void PreparaFrame();
  bool SeVe(int escenario) const;  // in some viewer, or through another scenario
  void ActualizaFrame();
  void TerminaFrame(int selloFrame);

 private:
  void PreparaColores(Rgb tinte, const std::optional<Rgb>& noche);

  CargaDinamica cargaDinamica;  // these two serve the views, and so outlive them
  Cuadrilla cuadrilla;
  std::vector<std::unique_ptr<EscenarioGrafico>> escenarios;
  std::vector<bool> visibles;
  ModoLuz modo = ModoLuz::Normal;
  ColoresMision colores;
  bool primerFrame = true;
};

extern GestorEscenarios* gestorEscenarios;  // null while no mission runs
