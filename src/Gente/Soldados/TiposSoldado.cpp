#include "Gente/Soldados/TiposSoldado.h"

#include <array>
#include <span>

#include "Mundo/Bicho/Bicho.h"

namespace {

using enum Graduacion;
enum Rasgo : uint8_t { kNieve = 0x1, kJapones = 0x2, kSS = 0x4, kIgnifugo = 0x8 };

struct FilaModelo {
  std::string_view modelo;
  int32_t arma, tipo;
  uint8_t rasgos;
  Graduacion graduacion;
  std::string_view texto;
};

constexpr auto kEnemigos = std::to_array<FilaModelo>({
    {"alecabo.ani", 2, 3, 0, Cabo, "RCAB"},
    {"torturador.ani", 2, 3, 0, Cabo, "RCAB"},
    {"AleFusDelgado.ani", 7, 0, 0, Soldado, "RSOL"},
    {"AlePistDelgado.ani", 2, 0, 0, Soldado, "RSOL"},
    {"AleFusGordo2.ani", 7, 1, 0, Soldado, "RSOL"},
    {"AlePistGordo2.ani", 2, 1, 0, Soldado, "RSOL"},
    {"AleFusGordo3.ani", 7, 0, 0, Soldado, "RSOL"},
    {"AlePistGordo3.ani", 2, 0, 0, Soldado, "RSOL"},
    {"AleFusGordo1.ani", 7, 1, 0, Soldado, "RSOL"},
    {"AlePistGordo1.ani", 2, 1, 0, Soldado, "RSOL"},
    {"alemet.ani", 1, 0, 0, Soldado, "RSOL"},
    {"AleFus.ani", 7, 1, 0, Soldado, "RSOL"},
    {"AleFrancot.ani", 8, 2, 0, Soldado, "RFRA"},
    {"FrancotHielo.ani", 8, 27, kNieve, Soldado, "RFRA"},
    {"AlePistFranco.ani", 2, 2, 0, Soldado, "RSOL"},
    {"AleIceF.ani", 7, 26, kNieve, Soldado, "RSOL"},
    {"AleIceP.ani", 2, 28, kNieve, Cabo, "RCAB"},
    {"AleIceZ.ani", 1, 25, kNieve, Soldado, "RSOL"},
    {"aleofi.ani", 2, 4, 0, Oficial, "ROFI"},
    {"JapoMochfus.ani", 7, 9, kJapones, Soldado, "RSOL"},
    {"japomoch.ani", 2, 9, kJapones, Soldado, "RSOL"},
    {"japofus.ani", 7, 9, kJapones, Soldado, "RSOL"},
    {"japo.ani", 2, 9, kJapones, Soldado, "RSOL"},
    {"OfiJapo.ani", 2, 8, kJapones, Oficial, "ROFI"},
    {"AleMecanico.ani", 0, 30, 0, Soldado, "RSOL"},
    {"AlePorvuno.ani", 0, 30, 0, Soldado, "RSOL"},
    {"AleMarinero.ani", 0, 33, 0, Soldado, "RSOL"},
    {"AleAlmirante.ani", 2, 35, 0, Oficial, "ROFI"},
    {"JapoPiloto.ani", 2, 13, kJapones, Soldado, "RSOL"},
    {"JapoMarinero.ani", 2, 11, kJapones, Soldado, "RSOL"},
    {"JapoInfMar.ani", 2, 10, kJapones, Soldado, "RSOL"},
    {"AleCaboNoche.ani", 2, 3, 0, Cabo, "RCAB"},
    {"JapoAlmirante.ani", 2, 19, kJapones, Oficial, "ROFI"},
    {"AlePistLinternero.ani", 2, 0, 0, Soldado, "RSOL"},
    {"JapoBuzo.ani", 11, kSinUniforme, kJapones, Ninguna, "RSOL"},
    {"JapoCanionero.ani", 2, 15, kJapones, Soldado, "RSOL"},
    {"JapoVigia.ani", 2, 14, kJapones, Soldado, "RSOL"},
    {"CarceleroSelva.ani", 2, 16, kJapones, Soldado, "RSOL"},
    {"CarceleroAle.ani", 2, 1, 0, Soldado, "RSOL"},
    {"JapoIgnifugo.ani", 0, 17, kJapones | kIgnifugo, Soldado, "RSOL"},
    {"JapoCasco.ani", 2, 20, kJapones, Soldado, "RSOL"},
    {"AleGra.ani", 2, 24, 0, Soldado, "RSOL"},
    {"AliAleGra.ani", 2, 0, 0, Soldado, "RGRA"},
    {"AleMetSanitario.ani", 1, 32, 0, Soldado, "RSOL"},
    {"AlePisSanitario.ani", 2, 32, 0, Soldado, "RSOL"},
    {"AleFusSanitario.ani", 7, 32, 0, Soldado, "RSOL"},
    {"Desnudo.ani", 0, kSinUniforme, 0, Ninguna, "RSOL"},
    {"DesnudoJapo.ani", 0, kSinUniforme, kJapones, Ninguna, "RSOL"},
    {"EnBolas.ani", 0, kSinUniforme, 0, Ninguna, "RSOL"},
    {"EnBolasJapo.ani", 0, kSinUniforme, kJapones, Ninguna, "RSOL"},
    {"OficialSS.ani", 2, 23, kSS, Oficial, "ROFI"},
    {"PatrulleroSS.ani", 1, 22, kSS, Soldado, "RSOL"},
    {"CarceleroJapo.ani", 0, 15, kJapones, Soldado, "RSOL"},
    {"MecanicoJapo.ani", 0, 12, kJapones, Soldado, "RSOL"},
    {"JapoFranco.ani", 8, 21, kJapones, Soldado, "RSOL"},
    {"JapoTorturador.ani", 2, kSinUniforme, kJapones, Ninguna, "JATO"},
    {"ofihielo.ani", 2, 29, kNieve, Oficial, "ROFI"},
    {"JapoGranadero.ani", 2, 9, kJapones, Soldado, "RGRA"},
    {"MandatarioJapo.ani", 2, kSinUniforme, kJapones, Oficial, "MATI"},
    {"CoronelCachas.ani", 2, 31, 0, Oficial, "ROFI"},
    {"Coronel.ani", 2, 31, 0, Oficial, "ROFI"},
    {"CoronelDelgado.ani", 2, 31, 0, Oficial, "ROFI"},
    {"CurritoJapo.ani", 0, 18, kJapones, Soldado, "RSOL"},
    {"Oficinista.ani", 0, 36, 0, Soldado, "RSOL"},
});

constexpr auto kAliados = std::to_array<FilaModelo>({
    {"AliFus3.ani", 9, 1, 0, Soldado, "CCHU"},
    {"ali3.ani", 6, 0, 0, Soldado, "CCHU"},
    {"AliFus1.ani", 9, 1, 0, Soldado, "CCHU"},
    {"AliBazokero.ani", 10, 0, 0, Soldado, "CCHB"},
    {"ali1.ani", 6, 0, 0, Soldado, "CCHU"},
    {"AliFus2.ani", 9, 1, 0, Soldado, "CCHU"},
    {"ali2.ani", 6, 0, 0, Soldado, "CCHU"},
    {"Queb.ani", 6, kSinUniforme, 0, Ninguna, "QUEB"},
    {"Cantora_Chungo.ani", 8, kSinUniforme, 0, Ninguna, "CCHU"},
    {"Misionero.ani", 6, kSinUniforme, 0, Ninguna, "CCHU"},
    {"AmSub1.ani", 0, kSinUniforme, 0, Ninguna, "CMAR"},
    {"AmSub2.ani", 0, kSinUniforme, 0, Ninguna, "CMAR"},
    {"AmSub3.ani", 0, kSinUniforme, 0, Ninguna, "CMAR"},
    {"AmSubOfi.ani", 0, kSinUniforme, 0, Ninguna, "CMAO"},
    {"AmSubCap.ani", 0, kSinUniforme, 0, Ninguna, "CMAC"},
    {"PresoTormeda.ani", 0, kSinUniforme, 0, Ninguna, "TMDA"},
    {"PresoRaso.ani", 0, kSinUniforme, 0, Ninguna, "PDIS"},
    {"PresoHerido1.ani", 0, kSinUniforme, 0, Ninguna, "PDIS"},
    {"PresoHerido2.ani", 0, kSinUniforme, 0, Ninguna, "PDIS"},
    {"PresoDescamisado.ani", 0, kSinUniforme, 0, Ninguna, "PDIS"},
    {"AliGra.ani", 14, 0, 0, Soldado, "CCHU"},
    {"PilotoAli.ani", 6, kSinUniforme, 0, Ninguna, "CPIL"},
    {"Gurka.ani", 6, kSinUniforme, kJapones, Ninguna, "GRKA"},
    {"GurkaBolsa.ani", 6, kSinUniforme, kJapones, Ninguna, "GRKA"},
    {"GurkaGorro.ani", 6, kSinUniforme, kJapones, Ninguna, "GRKA"},
    {"GurkaGorroBolsa.ani", 6, kSinUniforme, kJapones, Ninguna, "GRKA"},
    {"GurkaHerido.ani", 6, kSinUniforme, kJapones, Ninguna, "GRKA"},
    {"GurkaF.ani", 9, kSinUniforme, kJapones, Ninguna, "GRKA"},
    {"GurkaBolsaF.ani", 9, kSinUniforme, kJapones, Ninguna, "GRKA"},
    {"GurkaGorroF.ani", 9, kSinUniforme, kJapones, Ninguna, "GRKA"},
    {"GurkaGorroBolsaF.ani", 9, kSinUniforme, kJapones, Ninguna, "GRKA"},
    {"GurkaHeridoF.ani", 9, kSinUniforme, kJapones, Ninguna, "GRKA"},
    {"GurkaSinMangasF.ani", 9, kSinUniforme, kJapones, Ninguna, "GRKA"},
    {"Lama.ani", 0, kSinUniforme, kJapones, Ninguna, "LAMA"},
    {"JapoDelantal.ani", 0, kSinUniforme, kJapones, Ninguna, "COAL"},
    {"PresoAme.ani", 0, kSinUniforme, 0, Ninguna, "PRAL"},
    {"PresoIngles.ani", 0, kSinUniforme, 0, Ninguna, "PRAL"},
    {"PresoFrances.ani", 0, kSinUniforme, 0, Ninguna, "PRAL"},
    {"PresoHolandes.ani", 0, kSinUniforme, 0, Ninguna, "PRAL"},
    {"MecanicoAzul.ani", 0, kSinUniforme, 0, Ninguna, "CCHU"},
});

// Models that the player is told of by another name than their row's, or that have no row.
struct FilaTexto {
  std::string_view modelo, texto;
};
constexpr auto kOtrosTextos = std::to_array<FilaTexto>({{"Misionero.ani", "RSOL"},
                                                        {"Torturador.ani", "RSOL"},
                                                        {"Sacerdote.ani", "MISI"},
                                                        {"LamaDelgado.ani", "CIVI"}});

constexpr auto kUniformes = std::to_array<std::string_view>({"UNIFORME_METRALLERO",
                                                             "UNIFORME_FUSILERO",
                                                             "UNIFORME_FRANCOTIRADOR",
                                                             "UNIFORME_CABO",
                                                             "UNIFORME_OFICIAL",
                                                             "UNIFORME_METRALLERO_JAPO",
                                                             "UNIFORME_FUSILERO_JAPO",
                                                             "UNIFORME_CABO_JAPO",
                                                             "UNIFORME_OFICIAL_JAPO",
                                                             "UNIFORME_JAPO_RASO",
                                                             "UNIFORME_JAPO_INFANTE",
                                                             "UNIFORME_JAPO_MARINERO",
                                                             "UNIFORME_JAPO_MECANICO",
                                                             "UNIFORME_PILOTO_JAPO",
                                                             "UNIFORME_VIGIA_JAPO",
                                                             "UNIFORME_CANIONERO_JAPO",
                                                             "UNIFORME_CARCELERO_JAPO",
                                                             "UNIFORME_JAPO_IGNIFUGO",
                                                             "UNIFORME_JAPO_CURRITO",
                                                             "UNIFORME_JAPO_ALMIRANTE",
                                                             "UNIFORME_JAPO_CASCO",
                                                             "UNIFORME_JAPO_FRANCO",
                                                             "UNIFORME_SOLDADO_SS",
                                                             "UNIFORME_OFICIAL_SS",
                                                             "UNIFORME_GRANADERO",
                                                             "UNIFORME_METRALLERO_NIEVE",
                                                             "UNIFORME_FUSILERO_NIEVE",
                                                             "UNIFORME_FRANCOTIRADOR_NIEVE",
                                                             "UNIFORME_CABO_NIEVE",
                                                             "UNIFORME_OFICIAL_NIEVE",
                                                             "UNIFORME_MECANICO",
                                                             "UNIFORME_CORONEL",
                                                             "UNIFORME_SANITARIO",
                                                             "UNIFORME_MARINERO",
                                                             "UNIFORME_SS",
                                                             "UNIFORME_ALMIRANTE",
                                                             "UNIFORME_OFICINISTA",
                                                             ""});
static_assert(kUniformes.size() == kSinUniforme + 1);

// The classes that a weapon has in the hands of each kind of carrier; 0 where he has no such weapon.
struct FilaArma {
  TipoBicho tipo;
  int32_t deAliado, deChusma, deEnemigo, deChusmaEnemiga;
  std::string_view macroAliada, macroAlemana, macroJaponesa;
};
constexpr auto kArmas = std::to_array<FilaArma>({
    {TipoBicho::PISTOLA, 4, 6, 2, 6, "PISTOLA", "PISTOLAALEMANA", "PISTOLAJAPO"},
    {TipoBicho::RIFLE, 5, 9, 7, 7, "RIFLE", "RIFLEALEMAN", "RIFLEJAPO"},
    {TipoBicho::METRALLETA, 1, 1, 1, 1, "METRALLETAALEMANA", "METRALLETAALEMANA", "METRALLETAALEMANA"},
    {TipoBicho::RIFLE_FRANCO, 8, 8, 8, 8, "RIFLEFRANCOAL", "RIFLEFRANCOAL", "RIFLEFRANCOJA"},
    {TipoBicho::ARPON, 12, 12, 11, 11, "ARPON", "ARPONALEMAN", "ARPONALEMAN"},
    {TipoBicho::BAZOOKA, 10, 10, 10, 10, "BAZOOKA", "BAZOOKA", "BAZOOKA"},
    {TipoBicho::GRANADA_GRANADERO, 14, 14, 13, 13, "GRANADAGRANADERO", "GRANADAGRANADERO",
     "GRANADAGRANADERO"},
});

template <class Fila, size_t kFilas>
const Fila* Busca(const std::array<Fila, kFilas>& tabla, std::string_view modelo) {
  for (const Fila& fila : tabla)
    if (IgualSinCaja(fila.modelo, modelo)) return &fila;
  return nullptr;
}

}  // namespace

std::optional<DatosTipoSoldado> BuscaTipoSoldado(std::string_view modelo) {
  const FilaModelo* enemigo = Busca(kEnemigos, modelo);
  const FilaModelo* fila = enemigo ? enemigo : Busca(kAliados, modelo);
  if (!fila) return {};
  return DatosTipoSoldado{.arma = fila->arma,
                          .bando = enemigo ? Bando::Aleman : Bando::Aliado,
                          .tipo = fila->tipo,
                          .nieve = (fila->rasgos & kNieve) != 0,
                          .japones = (fila->rasgos & kJapones) != 0,
                          .ss = (fila->rasgos & kSS) != 0,
                          .ignifugo = (fila->rasgos & kIgnifugo) != 0,
                          .graduacion = fila->graduacion,
                          .codigoTexto = IdTextoDe(fila->texto)};
}

std::optional<int32_t> CodigoUniforme(std::string_view nombre) {
  for (int32_t i = 0; i < kSinUniforme; ++i)
    if (NombreUniforme(i) == nombre) return i;
  return {};
}

std::string_view NombreUniforme(int32_t codigo) {
  return codigo >= 0 && codigo < kSinUniforme ? kUniformes[static_cast<size_t>(codigo)] : std::string_view();
}

std::string_view NombreUniformeSoldado(std::string_view modelo) {
  return kUniformes[static_cast<size_t>(BuscaTipoSoldado(modelo).value_or(DatosTipoSoldado{}).tipo)];
}

IdTexto CodigoTextoTipoSoldado(std::string_view modelo) {
  const FilaTexto* otro = Busca(kOtrosTextos, modelo);
  return otro ? IdTextoDe(otro->texto) : BuscaTipoSoldado(modelo).value_or(DatosTipoSoldado{}).codigoTexto;
}

std::string_view MacroArma(const Bicho& criatura, std::string_view modelo, TipoBicho arma) {
  const auto fila = std::ranges::find(kArmas, arma, &FilaArma::tipo);
  if (fila == kArmas.end()) return {};
  if (criatura.GetBando() == Bando::Aliado) return fila->macroAliada;
  return BuscaTipoSoldado(modelo).value_or(DatosTipoSoldado{}).japones ? fila->macroJaponesa
                                                                       : fila->macroAlemana;
}

std::optional<ArmaSoldado> GetArmaSoldadoSegunTipo(const Bicho& criatura, std::string_view modelo) {
  const std::optional<DatosTipoSoldado> datos = BuscaTipoSoldado(modelo);
  if (!datos || criatura.GetBando() == Bando::Neutral) return {};
  const bool aliado = criatura.GetBando() == Bando::Aliado, chusma = criatura.tipo == TipoBicho::CHUSMA;
  for (const FilaArma& fila : kArmas) {
    const int32_t clase =
        aliado ? (chusma ? fila.deChusma : fila.deAliado) : (chusma ? fila.deChusmaEnemiga : fila.deEnemigo);
    if (clase == datos->arma) return ArmaSoldado{fila.tipo, MacroArma(criatura, modelo, fila.tipo)};
  }
  return {};
}
