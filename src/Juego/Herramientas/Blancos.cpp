#include "Juego/Herramientas/Blancos.h"

#include <algorithm>
#include <array>

#include "Juego/Bicho.h"
#include "Juego/Comportamientos/Transfer.h"
#include "Juego/Escenario.h"
#include "Juego/EstadoPersonaje.h"
#include "Juego/Herramientas/CondicionesAccion.h"
#include "Juego/Herramientas/Rasgos.h"

namespace {

struct Tiro {
  TipoArmaPersonaje tipo;
  Ataque aBicho, aPunto;
  int32_t EstadoPersonaje::*municion;  // null: it needs none
  int habilidad = -1;
};

using enum Ataque;
constexpr std::array kTiros{
    Tiro{TipoArmaPersonaje::Pistola, ALIADO_DISPARA_PISTOLA_BICHO, ALIADO_DISPARA_PISTOLA_POS,
         &EstadoPersonaje::tienePistola},
    Tiro{TipoArmaPersonaje::RifleMira, ALIADO_DISPARA_RIFLE_MIRILLA_BICHO, ALIADO_DISPARA_RIFLE_MIRILLA_POS,
         &EstadoPersonaje::tieneRifleMira, rasgo::kSabeRifleMira},
    Tiro{TipoArmaPersonaje::RifleCorto, ALIADO_DISPARA_RIFLE_BICHO, ALIADO_DISPARA_RIFLE_POS,
         &EstadoPersonaje::tieneRifle, rasgo::kSabeRifle},
    Tiro{TipoArmaPersonaje::Metralleta, ALIADO_DISPARA_METRALLETA_BICHO, ALIADO_DISPARA_METRALLETA_POS,
         &EstadoPersonaje::tieneMetralleta},
    Tiro{TipoArmaPersonaje::Arpon, ALIADO_DISPARA_ARPON_BICHO, ALIADO_DISPARA_ARPON_POS,
         &EstadoPersonaje::tieneArpon},
    Tiro{TipoArmaPersonaje::Bazooka, ALIADO_DISPARA_BAZOOKA_BICHO, ALIADO_DISPARA_BAZOOKA_POS,
         &EstadoPersonaje::tieneBazooka},
    Tiro{TipoArmaPersonaje::Tirachinas, ALIADO_DISPARA_PISTOLA_BICHO, ALIADO_DISPARA_PISTOLA_POS, nullptr},
};

// Null when he can't fire that weapon.
const Tiro* SuTiro(const Bicho& personaje, TipoArmaPersonaje tipo) {
  const auto tiro = std::ranges::find(kTiros, tipo, &Tiro::tipo);
  const EstadoPersonaje* const estado = personaje.personaje;
  if (tiro == kTiros.end() || !estado || (tiro->municion && !(estado->*tiro->municion))) return nullptr;
  return tiro->habilidad < 0 || estado->Sabe(tiro->habilidad) ? &*tiro : nullptr;
}

}  // namespace

bool EsBlanco(const Bicho& bicho) {
  return bicho.mascaraInterfaz & rasgo::kBlanco && !(bicho.estado & Bicho::kFueraDeJuego);
}

bool PuedeAccionarSobreBicho(Bicho& objetivo, Bicho& personaje, TipoArmaPersonaje tipo) {
  const Tiro* const tiro = SuTiro(personaje, tipo);
  return tiro && EsBlanco(objetivo) && CompruebaAccion(tiro->aBicho, personaje, objetivo);
}

bool PuedeAccionarSobrePunto(const PosicionMundo& punto, Bicho& personaje, TipoArmaPersonaje tipo) {
  const Tiro* const tiro = SuTiro(personaje, tipo);
  const Transfer* const ventana = GetTransferDeBicho(personaje.GetObjetoUsado(Bicho::Uso::Ventana));
  return tiro && punto.sector &&
         punto.sector->escenario->indice == (ventana ? ventana->escenario : personaje.GetEscenario()) &&
         CompruebaAccionPos(tiro->aPunto, personaje, punto.punto);
}
