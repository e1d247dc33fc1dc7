// One entity's model: the player of its animations, what poses it on top of them, and which of its nodes,
// geometries, materials and shadows are drawn.
#pragma once

#include <cstdint>
#include <memory>
#include <span>
#include <vector>

#include "Cuerpo/Animadores/DefinicionAnimacion.h"
#include "Medios/EngineGrafico/Animacion/GEAnimador3d.h"

class EscenarioGrafico;
class FlujoMemoria;
class ModeloArticulado;

class ObjetoGrafico {
 public:
  ObjetoGrafico(const RepresentacionAnimacion& representacion, bool conSombra);
  ~ObjetoGrafico();

  ModeloArticulado* GetModelo() const { return modelo.get(); }  // may be null
  ParametrosDibujo3d Parametros() const;                        // as it is to be drawn now

  // --- Nodes. The entity's own choices outlast changes of animation. ---
  void ReponMascara(const DefinicionAnimacion* definicion);
  void CambiaNodos(const DefinicionAnimacion::CambioNodos& cambio);
  void EligeNodo(int nodo, bool seVe);  // counts from the next ReponMascara on

  // --- Looks ---
  void PonGeometria(int indice);  // nothing for one that the model lacks
  // The second list goes over the first. True when that changes anything.
  bool PonMateriales(std::span<const CambioMaterial> deAspecto, std::span<const CambioMaterial> deAnimacion);
  void PonLuzSombra(float grados, float elongacion);
  void PonSombraEscenario(const EscenarioGrafico& escenario, bool alternativa);
  void PonColorSombra(const EscenarioGrafico& escenario, bool alternativa);

  void Serializa(FlujoMemoria& flujo);  // but for the materials, whose numbers differ from run to run

  GEAnimador3d jugador;
  bool sombraEncendida = true;  // its animation allows one
  bool sombraApagada = false;   // it stands where there is none

 private:
  void SerializaRecorte(FlujoMemoria& flujo);

  const RepresentacionAnimacion& representacion;
  const bool conSombra;
  int filaSombraSimple = -1;  // stands in for every geometry's shadow, if the game is set to that
  std::unique_ptr<ModeloArticulado> modelo;
  uint64_t ocultos = 0, mostrados = 0;
  std::vector<int> materiales;  // by material, the one that is drawn; beyond its end, itself
};
