#include "Cosas/Armas/TipoArma.h"

#include <array>

#include "Base/utils/TablaCadenas.h"
#include "Base/utils/Tipos.h"

namespace {

constexpr auto TablaTiposArma = std::to_array<FilaTipoArma>({
    {"", Id4("ANUL"), FamiliaArma::Ninguna},
    {"ALEMAN_Z", Id4("ARMZ"), FamiliaArma::Metralleta, 30},
    {"ALEMAN_PISTOLA", Id4("APIS"), FamiliaArma::Pistola, 10},
    {"BREVANE_PISTOLAS", Id4("A2PI"), FamiliaArma::Pistola, 10},
    {"ALIADO_PISTOLA", Id4("APIS"), FamiliaArma::Pistola, 10},
    {"ALIADO_FUSIL", Id4("AFUS"), FamiliaArma::RifleFranco, 40, true},
    {"ALIADOSCRIPT_PISTOLA", Id4("APIS"), FamiliaArma::Pistola, 10},
    {"ALEMAN_FUSIL", Id4("AFUS"), FamiliaArma::Fusil, 20},
    {"ARMA_ALEMAN_RIFLEF", Id4("ARIF"), FamiliaArma::RifleFranco, 40, true},
    {"ALIADOSCRIPT_FUSIL", Id4("AFUS"), FamiliaArma::Fusil, 20},
    {"ALIADO_BAZOOKA", Id4("ABAZ"), FamiliaArma::Bazooka, 30},
    {"ALEMAN_ARPON", Id4("AARP"), FamiliaArma::Arpon, 5},
    {"ALIADO_ARPON", Id4("AARP"), FamiliaArma::Arpon, 5},
    {"ALEMAN_GRANADA_GRANADERO", Id4("AGRA"), FamiliaArma::Granadero, 30, true},
    {"ALIADO_GRANADA_GRANADERO", Id4("AGRA"), FamiliaArma::Granadero, 30, true},
    {"CHUSMA_PISTOLA", Id4("APIS"), FamiliaArma::Pistola},
    {"CHUSMA_FUSIL", Id4("AFUS"), FamiliaArma::Fusil},
    {"CHUSMA_METRALLETA", Id4("ARMZ"), FamiliaArma::Metralleta},
    {"CHUSMA_RIFLEFRANCO", Id4("ARIF"), FamiliaArma::RifleFranco},
    {"CHUSMA_ARPON", Id4("AARP"), FamiliaArma::Arpon},
    {"CHUSMA_BAZOOKA", Id4("ABAZ"), FamiliaArma::Bazooka},
    {"CHUSMA_GRANADA_GRANADERO", Id4("AGRA"), FamiliaArma::Granadero},
});
static_assert(TablaTiposArma.size() == static_cast<size_t>(TipoArma::ChusmaGranada) + 1);

}  // namespace

const FilaTipoArma& GetFilaTipoArma(TipoArma tipo) { return TablaTiposArma.at(static_cast<size_t>(tipo)); }

std::string TextoTipoArma(TipoArma tipo) { return tablaCadenas->GetTexto(GetFilaTipoArma(tipo).idTexto); }

std::string_view NodoTipoArma(TipoArma tipo) {
  constexpr std::array kNodos{"",         "pistola", "fusil",   "fusil",
                              "subfusil", "arpon",   "bazooka", ""};  // by family
  return kNodos[static_cast<size_t>(GetFilaTipoArma(tipo).familia)];
}

TipoArma TipoArmaDeEntidad(TipoBicho objeto, Bando portador) {
  struct Fila {
    TipoBicho objeto;
    TipoArma aliado, aleman;
  };
  constexpr auto kFilas = std::to_array<Fila>({
      {TipoBicho::PISTOLA, TipoArma::AliadoScriptPistola, TipoArma::AlemanPistola},
      {TipoBicho::RIFLE, TipoArma::AliadoScriptFusil, TipoArma::AlemanFusil},
      {TipoBicho::RIFLE_FRANCO, TipoArma::AliadoFusil, TipoArma::AlemanRifleFranco},
      {TipoBicho::BAZOOKA, TipoArma::AliadoBazooka, TipoArma::Ninguna},
      {TipoBicho::METRALLETA, TipoArma::AlemanZ, TipoArma::AlemanZ},
      {TipoBicho::ARPON, TipoArma::AliadoArpon, TipoArma::AlemanArpon},
      {TipoBicho::GRANADA_GRANADERO, TipoArma::AliadoGranada, TipoArma::AlemanGranada},
  });
  for (const Fila& fila : kFilas)
    if (fila.objeto == objeto && portador != Bando::Neutral)
      return portador == Bando::Aliado ? fila.aliado : fila.aleman;
  return TipoArma::Ninguna;
}
