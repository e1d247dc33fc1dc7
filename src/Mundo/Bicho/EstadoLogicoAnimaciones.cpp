// Which animations go with a posture: for a weapon, a wound and a death.
#include <array>
#include <string>

#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Bicho/EstadoLogico.h"
#include "Mundo/Bicho/NombresAnimacion.h"
#include "Mundo/Mundo.h"

namespace {

using enum Postura;
using Fila = EstadoLogico::AnimacionesArma;

// --- Weapons ---

enum class Familia {
  Z,
  Pistola,
  DosPistolas,
  PistolaDePie,
  FusilDePie,
  Fusil,
  Bazooka,
  ArponBuceo,
  Arpon,
  Granada
};

// By kind of weapon, from 1 on.
constexpr auto kFamilias = [] {
  using enum Familia;
  return std::to_array({Z,       Pistola, DosPistolas, PistolaDePie, FusilDePie, Pistola, Fusil,
                        Fusil,   Fusil,   Bazooka,     ArponBuceo,   Arpon,      Granada, Granada,
                        Pistola, Fusil,   Z,           Fusil,        Arpon,      Bazooka, Granada});
}();
constexpr int32_t kOtroBazooka = 20;  // fires upright even from its knees

// By posture; none for those that use the standing ones.
constexpr std::array<std::string_view, kNumPosturas> kPrefijos{
    "", "ARROD_", "TUMBADO_", "VA_", "VL_", "TUMBADO_", "PA_", "VL_", "APO_ALT_", "", "VV_", ""};

Fila Compone(std::string_view prefijo, std::string_view saca, std::string_view sufijo) {
  const auto id = [&](std::string_view verbo) {
    return IndiceAnimacion(std::string(prefijo).append(verbo).append(sufijo));
  };
  return {id(saca), id("DISPARAR"), id("ENFUNDAR")};
}

Fila DePie(std::string_view sufijo, std::string_view prefijo = "") {
  return Compone(prefijo, "DESENFUNDAR", sufijo);
}

Fila SegunPostura(Postura postura, std::string_view sufijo) {
  const std::string_view prefijo = kPrefijos[static_cast<size_t>(postura)];
  return prefijo.empty() ? DePie(sufijo) : Compone(prefijo, "APUNTAR", sufijo);
}

Fila ComponeFila(Postura postura, int32_t arma) {
  const bool enTierra = postura == Tumbado || postura == Agachado;
  const bool erguido = kPrefijos[static_cast<size_t>(postura)].empty();
  Fila fila;
  switch (kFamilias[static_cast<size_t>(arma - 1)]) {
    case Familia::Z:
      fila = SegunPostura(postura, "_Z");
      if (postura == ParapetadoDePie) fila.disparar = ANIM_DISPARAR_Z;
      return fila;
    case Familia::Pistola: return SegunPostura(postura, "_PISTOLA");
    case Familia::Fusil: return SegunPostura(postura, "_FUSIL");
    case Familia::DosPistolas: return DePie("_PISTOLAS");
    case Familia::PistolaDePie:
      fila = DePie("_PISTOLA");
      if (enTierra) fila.desenfundar = ANIM_TUMBADO_APUNTAR_PISTOLA;
      return fila;
    case Familia::FusilDePie: return SegunPostura(postura == ParapetadoDePie ? postura : Normal, "_FUSIL");
    case Familia::Bazooka:
      fila = DePie(enTierra ? "_BAZOOKA_EN_TIERRA" : "_BAZOOKA", postura == Arrodillado    ? "ARROD_"
                                                                 : postura == VentanaAbajo ? "VENTANA_"
                                                                                           : "");
      if (postura == Arrodillado && arma == kOtroBazooka) fila.disparar = ANIM_DISPARAR_BAZOOKA;
      return fila;
    case Familia::ArponBuceo: return erguido ? DePie("_ARPON", "BUCEANDO_") : fila;
    case Familia::Arpon: return erguido ? DePie("_ARPON") : fila;
    case Familia::Granada:
      fila.disparar = enTierra ? ANIM_LANZA_GRANADA_EN_TIERRA : ANIM_LANZA_GRANADA;
      break;
  }
  return fila;
}

Fila FilaDe(Postura postura, int32_t arma) {
  static const auto kFilas = [] {
    std::array<std::array<Fila, kFamilias.size()>, kNumPosturas> filas;
    for (size_t p = 0; p < filas.size(); ++p)
      for (size_t a = 0; a < kFamilias.size(); ++a)
        filas[p][a] = ComponeFila(static_cast<Postura>(p), static_cast<int32_t>(a + 1));
    return filas;
  }();
  const size_t indice = static_cast<size_t>(arma) - 1;
  return indice < kFamilias.size() ? kFilas[static_cast<size_t>(postura)][indice] : Fila{};
}

// --- Wounds and deaths ---

struct Caida {
  IdAnimacion herido, muerte;  // kVarias: one of kMuertesDePie
};
constexpr IdAnimacion kVarias = -2;
constexpr std::array<IdAnimacion, 3> kMuertesDePie{ANIM_MUERTO, ANIM_MUERTO2, ANIM_MUERTO3};

constexpr std::array<Caida, kNumPosturas> kCaidas{{
    {ANIM_HERIDO, kVarias},
    {ANIM_ARROD_HERIDO, ANIM_ARROD_MORIR},
    {ANIM_TUMBADO_HERIDO, ANIM_TUMBADO_MORIR},
    {ANIM_VA_HERIDO, ANIM_VA_MUERTO},
    {ANIM_HERIDO, ANIM_MUERTO},
    {ANIM_TUMBADO_HERIDO, ANIM_TUMBADO_MORIR},
    {ANIM_HERIDO, ANIM_PA_MUERTO},
    {ANIM_HERIDO, ANIM_MUERTO},
    {ANIM_APO_ALT_HERIDO, ANIM_APO_ALT_MUERTO},
    {ANIM_MA_HERIDO, ANIM_MA_MUERTO},
    {ANIM_HERIDO, ANIM_VV_MUERTO},
    {ANIM_HERIDO, kVarias},
}};

constexpr auto kQuietos = std::to_array<std::pair<IdAnimacion, IdAnimacion>>({
    {ANIM_ARROD_MORIR, ANIM_ARROD_MORIR_QUIETO},
    {ANIM_VA_MUERTO, ANIM_VA_MUERTO_QUIETO},
    {ANIM_TUMBADO_MORIR, ANIM_TUMBADO_MORIR_QUIETO},
    {ANIM_MA_MUERTO, ANIM_MA_MUERTO_QUIETO},
    {ANIM_APO_ALT_MUERTO, ANIM_APO_ALT_MUERTO_QUIETO},
    {ANIM_MUERTO, ANIM_MUERTO_QUIETO},
    {ANIM_MUERTO2, ANIM_MUERTO2_QUIETO},
    {ANIM_MUERTO3, ANIM_MUERTO3_QUIETO},
    {ANIM_MORIR_CUCHILLO_CUELLO, ANIM_MORIR_CUCHILLO_CUELLO_QUIETO},
    {ANIM_EXPLOSION_0, ANIM_EXPLOSION_0_QUIETO},
    {ANIM_EXPLOSION_1, ANIM_EXPLOSION_1_QUIETO},
    {ANIM_EXPLOSION_2, ANIM_EXPLOSION_2_QUIETO},
    {ANIM_EXPLOSION_3, ANIM_EXPLOSION_3_QUIETO},
    {ANIM_PA_MUERTO, ANIM_PA_MUERTO_QUIETO},
    {ANIM_VV_MUERTO, ANIM_VV_MUERTO_QUIETO},
});

}  // namespace

Fila EstadoLogico::FilaArma() const { return FilaDe(actual, arma); }

Fila EstadoLogico::FilaArmaVentana() const {
  constexpr int32_t kPistola = 2, kPistolaDePie = 4, kFusilDePie = 5, kFusil = 7;
  if (!EnVentana()) return {};
  if (actual == VentanaLateral && arma == kPistolaDePie) return FilaDe(actual, kPistola);
  if (actual == VentanaLateral && arma == kFusilDePie) return FilaDe(actual, kFusil);
  return FilaArma();
}

IdAnimacion EstadoLogico::AnimHerido() const { return kCaidas[static_cast<size_t>(actual)].herido; }

// The tick chooses, among those that the creature has.
IdAnimacion EstadoLogico::AnimMuerte() const {
  IdAnimacion id = kCaidas[static_cast<size_t>(actual)].muerte;
  if (id != kVarias) return id;
  const size_t tick = mundo ? static_cast<size_t>(mundo->Tick()) : 0;
  for (size_t k = kMuertesDePie.size(); k > 0; --k)
    if (id = kMuertesDePie[(tick + k) % kMuertesDePie.size()]; dueno.TieneAnimacion(id)) break;
  return id;
}

IdAnimacion EstadoLogico::AnimQuieto(IdAnimacion muerte) {
  for (const auto& [cayendo, quieto] : kQuietos)
    if (cayendo == muerte) return quieto;
  return kSinAnimacion;
}
