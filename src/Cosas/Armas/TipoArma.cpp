#include "Cosas/Armas/TipoArma.h"

#include <array>

#include "Base/utils/TablaCadenas.h"

namespace {

constexpr auto TablaTiposArma = std::to_array<FilaTipoArma>({
    {"", IdTextoDe("ANUL"), FamiliaArma::Ninguna},
    {"ALEMAN_Z", IdTextoDe("ARMZ"), FamiliaArma::Metralleta, 30},
    {"ALEMAN_PISTOLA", IdTextoDe("APIS"), FamiliaArma::Pistola, 10},
    {"BREVANE_PISTOLAS", IdTextoDe("A2PI"), FamiliaArma::Pistola, 10},
    {"ALIADO_PISTOLA", IdTextoDe("APIS"), FamiliaArma::Pistola, 10},
    {"ALIADO_FUSIL", IdTextoDe("AFUS"), FamiliaArma::RifleFranco, 40, true},
    {"ALIADOSCRIPT_PISTOLA", IdTextoDe("APIS"), FamiliaArma::Pistola, 10},
    {"ALEMAN_FUSIL", IdTextoDe("AFUS"), FamiliaArma::Fusil, 20},
    {"ARMA_ALEMAN_RIFLEF", IdTextoDe("ARIF"), FamiliaArma::RifleFranco, 40, true},
    {"ALIADOSCRIPT_FUSIL", IdTextoDe("AFUS"), FamiliaArma::Fusil, 20},
    {"ALIADO_BAZOOKA", IdTextoDe("ABAZ"), FamiliaArma::Bazooka, 30},
    {"ALEMAN_ARPON", IdTextoDe("AARP"), FamiliaArma::Arpon, 5},
    {"ALIADO_ARPON", IdTextoDe("AARP"), FamiliaArma::Arpon, 5},
    {"ALEMAN_GRANADA_GRANADERO", IdTextoDe("AGRA"), FamiliaArma::Granadero, 30, true},
    {"ALIADO_GRANADA_GRANADERO", IdTextoDe("AGRA"), FamiliaArma::Granadero, 30, true},
    {"CHUSMA_PISTOLA", IdTextoDe("APIS"), FamiliaArma::Pistola},
    {"CHUSMA_FUSIL", IdTextoDe("AFUS"), FamiliaArma::Fusil},
    {"CHUSMA_METRALLETA", IdTextoDe("ARMZ"), FamiliaArma::Metralleta},
    {"CHUSMA_RIFLEFRANCO", IdTextoDe("ARIF"), FamiliaArma::RifleFranco},
    {"CHUSMA_ARPON", IdTextoDe("AARP"), FamiliaArma::Arpon},
    {"CHUSMA_BAZOOKA", IdTextoDe("ABAZ"), FamiliaArma::Bazooka},
    {"CHUSMA_GRANADA_GRANADERO", IdTextoDe("AGRA"), FamiliaArma::Granadero},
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
