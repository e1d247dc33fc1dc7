#include "Mundo/Geometria/ModificacionesPostInicio.h"

#include <algorithm>
#include <array>

#include "Base/utils/ElementoNotacion.h"
#include "Base/utils/Informe.h"
#include "Mundo/Mundo.h"

static constexpr std::string_view kDonde = "MODIF_DAT_POST_INIT";

static uint32_t LeeFlags(const ElementoNotacion* palabras) {
  constexpr std::array<std::string_view, 7> kNombres{"CANDADA",       "CERRADA_CON_LLAVE", "ELECTRIFICABLE",
                                                     "ELECTRIFICADA", "BLOQUEADA",         "EMPIEZA_ABIERTA",
                                                     "INUTILIZADA"};
  uint32_t flags = 0;
  for (int i = 0; palabras && i < palabras->NumHijos(); ++i) {
    const std::string_view palabra = palabras->GetHijoPorIndice(i)->ComoTexto();
    const auto nombre = std::ranges::find_if(kNombres, [=](auto n) { return IgualSinCaja(n, palabra); });
    if (nombre != kNombres.end()) flags |= 1u << (nombre - kNombres.begin());
    AvisaSiFalta(nombre != kNombres.end(), kDonde, "flag", palabra);
  }
  return flags;
}

void ModificacionesPostInicio::Lee(const ElementoNotacion& definicion) {
  *this = {};
  const ElementoNotacion* lista = definicion.GetHijo("PUERTAS");
  for (int i = 0; lista && i < lista->NumHijos(); ++i)
    if (const ElementoNotacion& puerta = *lista->GetHijoPorIndice(i); puerta.Tiene("TOKEN"))
      puertas.push_back({puerta.GetCadena("TOKEN"), LeeFlags(puerta.GetHijo("FLAGS"))});
  lista = definicion.GetHijo("VALLAS_ELECTRIFICADAS");
  for (int i = 0; lista && i < lista->NumHijos(); ++i)
    vallas.emplace_back(lista->GetHijoPorIndice(i)->ComoTexto());
}

void ModificacionesPostInicio::AvisaDeAusentes() const {
  for (const Puerta& puerta : puertas) mundo->AvisaSiFaltaBicho(kDonde, puerta.token);
  for (const std::string& valla : vallas) mundo->AvisaSiFaltaBicho(kDonde, valla);
}

uint32_t ModificacionesPostInicio::FlagsPuerta(std::string_view token) const {
  const auto cual =
      std::ranges::find_if(puertas, [&](const Puerta& p) { return IgualSinCaja(p.token, token); });
  return cual == puertas.end() ? 0 : cual->flags;
}

bool ModificacionesPostInicio::EsVallaElectrificada(std::string_view token) const {
  return std::ranges::any_of(vallas, [&](const std::string& valla) { return IgualSinCaja(valla, token); });
}
