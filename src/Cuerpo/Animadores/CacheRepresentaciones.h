// The ".ANI" files of the running mission with their models: each is read once, and shared by all who name
// it.
#pragma once

#include <memory>
#include <string_view>
#include <vector>

#include "Base/utils/AlmacenMacros.h"
#include "Cuerpo/Animadores/GestorDefinicionesAnimacion.h"
#include "Cuerpo/Animadores/RepresentacionAnimacion.h"
#include "Medios/EngineGrafico/Animacion/GestorDatosAnimacion3d.h"

class CacheRepresentaciones {
 public:
  CacheRepresentaciones();

  // By the file's name within DATA\ANIMS, in any letter case. Null, and reported, when it doesn't load.
  const RepresentacionAnimacion* Obtiene(std::string_view fichero);
  const RepresentacionAnimacion* Busca(std::string_view fichero) const;  // only among those that are loaded

  // The file that is served in place of this one: one army's uniforms may be set to stand in for the other's.
  std::string_view Sustituye(std::string_view fichero) const;

  GestorDatosAnimacion3d& Modelos() { return modelos; }  // also for those who need no ".ANI" file

 private:
  const RepresentacionAnimacion* Carga(std::string_view fichero);

  const bool sustituirUniformes;
  AlmacenMacros macros;
  GestorDatosAnimacion3d modelos{"DATA\\ANIMS\\ABI\\"};
  GestorDefinicionesAnimacion definiciones;
  std::vector<std::unique_ptr<RepresentacionAnimacion>> representaciones;
};
