// An ".ANI" file in memory: which model one kind of character or object has, and how each state is played.
#pragma once

#include <array>
#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "Cuerpo/Animadores/Aspectos.h"
#include "Cuerpo/Animadores/DefinicionAnimacion.h"
#include "Medios/EngineGrafico/Animacion/GEDatosAnimacion3d.h"

class GestorDatosAnimacion3d;
class GestorDefinicionesAnimacion;

class RepresentacionAnimacion {
 public:
  explicit RepresentacionAnimacion(std::string_view fichero) : nombre(fichero) {}

  // Once. False, and reported, when it defines its states wrongly; without a model it still serves, unseen.
  bool Lee(const ElementoNotacion& raiz, GestorDatosAnimacion3d& modelos,
           GestorDefinicionesAnimacion& gestor);

  const DefinicionAnimacion* GetDefinicion(IdAnimacion id) const;  // null for a state that it doesn't have
  IdAnimacion PrimerEstadoDefinido() const;
  int32_t FrameMarcaEstado(IdAnimacion id, std::string_view marca) const;  // -1 for none

  // In its model, by names in any letter case; -1 or null for what isn't there.
  int IndiceAnimacion3D(std::string_view animacion) const {
    return datos3D->animaciones.BuscaIndice(animacion);
  }
  const Animacion3d* GetAnimacion3D(int indice) const { return datos3D->animaciones.Get(indice); }
  int IndiceNodo(std::string_view nodo) const { return datos3D->modelo.malla.BuscaParte(nodo); }
  int IndiceGeometria(std::string_view fila) const { return datos3D->modelo.malla.BuscaFila(fila); }
  int IndiceMaterial(std::string_view material) const { return datos3D->modelo.BuscaMaterial(material); }

  // Lists of names in the file; those that the model lacks are left out.
  uint64_t LeeMascaraNodos(const ElementoNotacion& e, std::string_view clave,
                           bool todosSiFalta = false) const;
  std::vector<CambioMaterial> LeeCambiosMateriales(const ElementoNotacion& e, std::string_view clave) const;

  struct Aspecto {
    int geometria = -1;
    bool traduce = false;
    std::vector<CambioMaterial> traducciones;
  };
  const Aspecto& GetAspecto(int32_t id) const;  // an empty one for any number that it doesn't define
  bool AspectoDefinido(int32_t id) const { return GetAspecto(id).traduce || GetAspecto(id).geometria >= 0; }

  const std::string nombre;  // of the file, within DATA\ANIMS
  std::string figura;        // its model's file
  std::string filtro;        // the class of ModeloArticulado that poses it
  std::shared_ptr<GEDatosAnimacion3d> datos3D = std::make_shared<GEDatosAnimacion3d>();  // never null
  int geometria = 0;
  uint64_t nodosPorDefecto = 0;
  float factorCorpulencia = -1;  // its scale; -1 for none
  bool bajoDetalle = false, siempreZBuffer = false;
  int nodoCabeza = -1, nodoPecho = -1, nodoPuntaSoplete = -1, nodoPuntaLanzallamas = -1,
      nodoPuntaBazooka = -1;
  int materialCadenaIzq = -1, materialCadenaDer = -1;

 private:
  void LeeModelo(const ElementoNotacion& e, GestorDatosAnimacion3d& modelos);
  void LeeNodos(const ElementoNotacion& e);
  bool LeeArticulaciones(const ElementoNotacion& e);
  void LeeAspectos(const ElementoNotacion& e);
  bool LeeSecuencias(const ElementoNotacion& e, GestorDefinicionesAnimacion& gestor);
  void RegistraAnimaciones();

  std::array<const DefinicionAnimacion*, kNumAnimaciones> definiciones{};  // their manager's
  std::array<Aspecto, kNumAspectos> aspectos;
};
