#include "Mundo/Caminos/FlagsCamino.h"

#include <array>
#include <string_view>

std::string TextoFlagsBusqueda(uint32_t flags, bool porLineas) {
  static constexpr auto kNombres = std::to_array<std::string_view>(
      {"FL_USA_TRANSFERS", "FL_USA_ESCALAS", "FL_USA_BARRAS", "FL_USA_ENCARAMARSE", "FL_USA_VALLAS",
       "FL_USA_VALLAS_ESPECIALES", "FL_USA_PUERTAS_INTERIORES", "FL_USA_SECTORES_FUERA_MAPA",
       "FL_USA_BUSQUEDA_ALTERNATIVA_SECTORES_SOLOAGACHADOS", "FL_USA_SALTO_DE_ACANTILADOS",
       "FL_USA_SALTO_DE_ACANTILADOS_A_AGUA", "FL_NO_USA_AUTOTRANSFERS",
       "FL_USA_TRANSFERS_O_AUTOTRANSFERS_SOLO_SI_NECESARIO", "FL_USA_MODO_3D",
       "FL_USA_PUERTAS_INTERIORES_ABIERTAS_A_TODOS"});
  static_assert(1u << (kNombres.size() - 1) == FL_USA_PUERTAS_INTERIORES_ABIERTAS_A_TODOS);
  std::string texto;
  for (size_t i = 0; i < kNombres.size(); ++i)
    if (flags >> i & 1) texto.append(kNombres[i]).push_back(porLineas ? '\n' : ' ');
  return texto;
}
