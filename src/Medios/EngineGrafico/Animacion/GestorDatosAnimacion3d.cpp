#include "Medios/EngineGrafico/Animacion/GestorDatosAnimacion3d.h"

#include <algorithm>

#include "Base/utils/Tipos.h"

GestorDatosAnimacion3d::GestorDatosAnimacion3d(std::string_view c, bool reduce)
    : carpeta(c), reduceClaves(reduce) {
  if (!carpeta.empty() && carpeta.back() != '\\') carpeta += '\\';
}

std::shared_ptr<GEDatosAnimacion3d> GestorDatosAnimacion3d::BuscaOCarga(std::string_view fichero,
                                                                        bool conNormales) {
  std::string clave(fichero);
  std::ranges::transform(clave, clave.begin(), Mayuscula);
  auto& d = datos[clave];
  if (!d) {
    d = std::make_shared<GEDatosAnimacion3d>();
    d->Carga(carpeta + clave, reduceClaves);
  }
  if (conNormales && !d->modelo.malla.TieneNormales()) d->modelo.malla.CalculaNormales();
  return d;
}

std::unique_ptr<GEAnimador3d> GestorDatosAnimacion3d::CreaAnimador(std::string_view fichero) {
  return std::make_unique<GEAnimador3d>(BuscaOCarga(fichero));
}
