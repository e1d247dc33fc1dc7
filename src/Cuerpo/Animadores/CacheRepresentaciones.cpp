#include "Cuerpo/Animadores/CacheRepresentaciones.h"

#include <array>
#include <string>
#include <utility>

#include "Base/utils/FicheroAPrueba.h"
#include "Base/utils/GestorNotacion.h"
#include "Base/utils/Informe.h"
#include "Base/utils/ParametrosGlobales.h"

namespace {

constexpr std::array<std::pair<std::string_view, std::string_view>, 6> kUniformes{{
    {"JAPOFUS.ANI", "ALEFUS.ANI"},
    {"JAPOMOCH.ANI", "ALECABO.ANI"},
    {"OFIJAPO.ANI", "ALEOFI.ANI"},
    {"JAPO.ANI", "ALEMET.ANI"},
    {"JAPOVIGIA.ANI", "ALECABO.ANI"},
    {"JAPOMOCHFUS.ANI", "ALEFUS.ANI"},
}};

}  // namespace

CacheRepresentaciones::CacheRepresentaciones()
    : sustituirUniformes(parametrosGlobales &&
                         parametrosGlobales->Dato("QUE_NO_APAREZCAN_BICHOS_JAPONESES").ComoBool()) {}

std::string_view CacheRepresentaciones::Sustituye(std::string_view fichero) const {
  for (const auto& [pedido, servido] : kUniformes)
    if (sustituirUniformes && IgualSinCaja(pedido, fichero)) return servido;
  return fichero;
}

const RepresentacionAnimacion* CacheRepresentaciones::Obtiene(std::string_view fichero) {
  fichero = Sustituye(fichero);
  const RepresentacionAnimacion* cargada = Busca(fichero);
  return cargada ? cargada : Carga(fichero);
}

const RepresentacionAnimacion* CacheRepresentaciones::Busca(std::string_view fichero) const {
  for (const auto& representacion : representaciones)
    if (IgualSinCaja(representacion->nombre, fichero)) return representacion.get();
  return nullptr;
}

const RepresentacionAnimacion* CacheRepresentaciones::Carga(std::string_view fichero) {
  const std::string ruta = "DATA\\ANIMS\\" + std::string(fichero);
  const auto arbol = gestorNotacion->CargaFichero(ruta, &macros);
  if (!arbol) {
    Informa(Gravedad::Error, "%s is missing or can't be read%s", ruta.c_str(), LineasDe(ruta).c_str());
    return nullptr;
  }
  auto nueva = std::make_unique<RepresentacionAnimacion>(fichero);
  if (!nueva->Lee(arbol->Raiz(), modelos, definiciones)) return nullptr;
  return representaciones.emplace_back(std::move(nueva)).get();
}
