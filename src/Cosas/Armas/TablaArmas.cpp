#include "Cosas/Armas/TablaArmas.h"

#include <algorithm>
#include <array>

namespace {

using enum TipoBicho;

using Arma = TipoArmaPersonaje;

#define GESTOS(resto) \
  GestosArma { ANIM_ENFUNDAR_##resto, ANIM_DESENFUNDAR_##resto, ANIM_DISPARAR_##resto }
#define EN_VENTANA(resto)                                                                          \
  GestosArma {                                                                                     \
    ANIM_VENTANA_ENFUNDAR_##resto, ANIM_VENTANA_DESENFUNDAR_##resto, ANIM_VENTANA_DISPARAR_##resto \
  }
#define ATAQUES(arma) \
  .aBicho = Ataque::ALIADO_DISPARA_##arma##_BICHO, .aPunto = Ataque::ALIADO_DISPARA_##arma##_POS
// clang-format off
constexpr auto kArmas = std::to_array<FilaArma>({
    {.arma = Arma::Pistola, .objeto = PISTOLA,
     .cargador = "CARGADOR_PISTOLA", .balasDeSerie = "NUMBALASPISTOLAALEMANA", .sinFinSiEsAliada = true,
     .puedeSerJaponesa = true, .blancosEnMedio = 1,
     .accion = IdAccion::DispararArma, .habilidad = Habilidad::Pistola,
     .balas = &EstadoPersonaje::tienePistola, .enMano = EstadoPersonaje::kConPistola,
     ATAQUES(PISTOLA), .recarga = "TRECARGAPISTOLA",
     .dePie = GESTOS(PISTOLA), .agachado = GESTOS(PISTOLA_EN_TIERRA), .asomado = EN_VENTANA(PISTOLA)},

    {.arma = Arma::RifleMira, .objeto = RIFLE_FRANCO,
     .cargador = "CARGADOR_RIFLE", .balasDeSerie = "NUMBALASRIFLEFRANCOALEMAN", .puedeSerJaponesa = true,
     .blancosEnMedio = 8,
     .accion = IdAccion::DispararRifle, .habilidad = Habilidad::RifleMira, .soloQuienSabe = true,
     .balas = &EstadoPersonaje::tieneRifleMira,
     ATAQUES(RIFLE_MIRILLA), .recarga = "TRECARGARIFLECORTO",
     .dePie = GESTOS(FUSIL), .agachado = GESTOS(FUSIL_EN_TIERRA), .asomado = EN_VENTANA(FUSIL),
     .enPoste = GESTOS(FUSIL_EN_POSTE)},

    {.arma = Arma::RifleCorto, .objeto = RIFLE,
     .cargador = "CARGADOR_RIFLECORTO", .balasDeSerie = "NUMBALASRIFLEALEMAN", .sinFinSiEsAliada = true,
     .puedeSerJaponesa = true, .blancosEnMedio = 8,
     .accion = IdAccion::DispararRifleCorto, .enfunda = VerboOrden::ENFUNDA_RIFLECORTO,
     .habilidad = Habilidad::RifleCorto, .soloQuienSabe = true,
     .balas = &EstadoPersonaje::tieneRifle, .enMano = EstadoPersonaje::kConRifleCorto,
     ATAQUES(RIFLE), .recarga = "TRECARGARIFLECORTO",
     .dePie = GESTOS(RIFLE_CORTO),
     .agachado = {ANIM_ENF_RIFLE_CORTO_EN_TIERRA, ANIM_DESENF_RIFLE_CORTO_EN_TIERRA,
                  ANIM_DISP_RIFLE_CORTO_EN_TIERRA},
     .asomado = {ANIM_VENTANA_ENF_RIFLE_CORTO, ANIM_VENTANA_DESENF_RIFLE_CORTO,
                 ANIM_VENTANA_DISP_RIFLE_CORTO}},

    {.arma = Arma::Metralleta, .objeto = METRALLETA,
     .cargador = "CARGADOR_ZETA", .balasDeSerie = "NUMBALASMETRALLETAALEMANA", .sinFinSiEsAliada = true,
     .blancosEnMedio = 5,
     .accion = IdAccion::DispararMetralleta, .enfunda = VerboOrden::ENFUNDA_METRALLETA, .habilidad = Habilidad::Metralleta,
     .balas = &EstadoPersonaje::tieneMetralleta, .enMano = EstadoPersonaje::kConMetralleta,
     ATAQUES(METRALLETA), .recarga = "TRECARGAMETRALLETA",
     .dePie = GESTOS(Z), .agachado = GESTOS(Z_EN_TIERRA), .asomado = EN_VENTANA(Z)},

    {.arma = Arma::Arpon, .objeto = ARPON,
     .cargador = "CARGADOR_ARPON", .balasDeSerie = "NUMBALASARPONALEMAN", .sinFinSiEsAliada = true,
     .unidadesDelante = true, .blancosEnMedio = 5,
     .accion = IdAccion::DispararArpon, .enfunda = VerboOrden::ENFUNDA_ARPON,
     .balas = &EstadoPersonaje::tieneArpon, .enMano = EstadoPersonaje::kConArpon,
     ATAQUES(ARPON), .recarga = "TRECARGAARPON",
     .dePie = GESTOS(ARPON), .agachado = GESTOS(ARPON_EN_TIERRA), .asomado = EN_VENTANA(ARPON),
     .buceando = {ANIM_BUCEANDO_ENFUNDAR_ARPON, ANIM_BUCEANDO_DESENFUNDAR_ARPON,
                  ANIM_BUCEANDO_DISPARAR_ARPON}},

    {.arma = Arma::Lanzallamas, .objeto = LANZALLAMAS,
     .accion = IdAccion::Lanzallamas, .enfunda = VerboOrden::ENFUNDA_LANZALLAMAS, .habilidad = Habilidad::Lanzallamas},

    {.arma = Arma::Bazooka, .objeto = BAZOOKA,
     .cargador = "CARGADOR_BAZOOKA", .balasDeSerie = "NUMBALASBAZOOKAALEMAN", .unidadesDelante = true,
     .blancosEnMedio = 5, .blancosAlFinal = 6,
     .accion = IdAccion::Bazooka, .enfunda = VerboOrden::ENFUNDA_BAZOOKA, .habilidad = Habilidad::Bazooka,
     .balas = &EstadoPersonaje::tieneBazooka,
     ATAQUES(BAZOOKA), .recarga = "TRECARGABAZOOKA",
     .dePie = GESTOS(BAZOOKA), .agachado = GESTOS(BAZOOKA_EN_TIERRA), .asomado = EN_VENTANA(BAZOOKA)},

    {.arma = Arma::Tirachinas, .objeto = TIRACHINAS,
     .accion = IdAccion::DispararTirachinas, .enfunda = VerboOrden::ENFUNDA_TIRACHINAS,
     ATAQUES(PISTOLA), .recarga = "TRECARGATIRACHINAS", .dePie = GESTOS(TIRACHINAS)},
});
// clang-format on
#undef GESTOS
#undef EN_VENTANA
#undef ATAQUES

template <class T>
const FilaArma* Busca(T FilaArma::*campo, T valor) {
  const auto* const fila = std::ranges::find(kArmas, valor, campo);
  return fila == kArmas.end() ? nullptr : fila;
}

}  // namespace

std::span<const FilaArma> TablaArmas() { return kArmas; }
const FilaArma* BuscaArma(TipoArmaPersonaje arma) { return Busca(&FilaArma::arma, arma); }
const FilaArma* BuscaArma(TipoBicho objeto) { return Busca(&FilaArma::objeto, objeto); }

TipoArmaPersonaje TipoMunicionDeArma(TipoBicho arma) {
  const FilaArma* const fila = BuscaArma(arma);
  return fila ? fila->arma : Arma::Ninguna;
}

TipoBicho ArmaDeTipoMunicion(TipoArmaPersonaje municion) {
  const FilaArma* const fila = BuscaArma(municion);
  return fila ? fila->objeto : NULO;
}
