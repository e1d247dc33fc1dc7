#include "Mundo/Bicho/DatosObjeto.h"

#include <array>

#include "Base/utils/Informe.h"

Rango CodigoRango(std::string_view nombre) {
  constexpr std::array kNombres{"RANGO_NINGUNO", "RANGO_SOLDADO", "RANGO_CABO", "RANGO_OFICIAL"};
  for (size_t i = 0; i < kNombres.size(); ++i)
    if (IgualSinCaja(nombre, kNombres[i])) return static_cast<Rango>(i);
  AvisaSiFalta(false, "a uniform", "rank", nombre);
  return Rango::Ninguno;
}
