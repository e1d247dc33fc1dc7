/*
 * Decides what a character may fire at: a creature, a soldier's double, a point or a facing
 * window. Each PuedeAccionar function first gets the weapon's row from SuTiro, then tests the
 * target and its scenario, and leaves the conditions of the attack itself for last.
 * VentanaEnfrentada builds on the test for points, always with the RifleMira row, and adds which
 * way the windows face.
 */
#include "Juego/Armas/Blancos.h"

#include <algorithm>
#include <array>

#include "Juego/Armas/ComporExplosivos.h"
#include "Juego/Armas/CondicionesAccion.h"
#include "Juego/Armas/Explosion.h"
#include "Juego/Bicho/Bicho.h"
#include "Juego/Bicho/DummyBicho.h"
#include "Juego/Bicho/EstadoPersonaje.h"
#include "Juego/Bicho/Rasgos.h"
#include "Juego/Bicho/RosterAliados.h"
#include "Juego/Bicho/Transfer.h"
#include "Juego/Escena/LugarDePaso.h"
#include "Juego/Herramientas/Familias.h"
#include "Juego/Suelo/Escenario.h"
#include "Juego/Suelo/Geometria.h"

namespace {

// What firing one kind of weapon takes. Doubles are checked with aBicho too; aPunto is for bare
// points.
struct Tiro {
  TipoArmaPersonaje tipo;
  Ataque aBicho, aPunto;
  int32_t EstadoPersonaje::*municion;  // null: it needs none
  // Negative when no skill is needed, so 0 is still a skill that must be known.
  int habilidad = -1;
};

using enum Ataque;
// Tirachinas borrows the pistol's attacks but has no ammunition field, so it is never refused for
// lack of it.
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
  // The character's state must be tested before the ammunition is read through it; creatures
  // without one can't fire.
  if (tiro == kTiros.end() || !estado || (tiro->municion && !(estado->*tiro->municion))) return nullptr;
  return tiro->habilidad < 0 || estado->Sabe(tiro->habilidad) ? &*tiro : nullptr;
}

bool EsExplosivoDetonable(const Bicho& bicho) {
  using enum TipoBicho;
  // A barrel always counts, a box only while it holds at least one of these.
  constexpr std::array kEstallan{PISTOLA, RIFLE, RIFLE_FRANCO,    CARGADOR, LANZALLAMAS,      BAZOOKA,
                                 GRANADA, MINA,  MINACONTRACARRO, MOLOTOV,  GRANADA_GRANADERO};
  return bicho.tipo == BARRIL || (bicho.tipo == CAJA && std::ranges::any_of(kEstallan, [&](TipoBicho tipo) {
                                    return bicho.TieneObjetoDeTipo(tipo);
                                  }));
}

bool AlcanzariaAUnNino(const Bicho& blanco) {
  constexpr float kMargen = 100;
  // The margin widens the grenade's greatest radius, which is used whatever the target holds: a
  // radius of 200 looks for children within 300.
  return EsExplosivoDetonable(blanco) &&
         HayNinoCerca(blanco, GetParametrosExplosion(TipoExplosion::Granada).radioMaximo + kMargen);
}

bool MiraHacia(const Vector3& desde, Angulo rumbo, const Vector3& hacia) {
  // A twelfth of a full 32-bit turn. It is allowed to either side, so the whole view spans 60
  // degrees; height plays no part.
  constexpr Angulo kTreintaGrados = 0x15555555;
  return geometria::Separacion(geometria::Rumbo(EnPlanta(hacia - desde)), rumbo) < kTreintaGrados;
}

}  // namespace

// The creature keeps ownership of the double, so the pointer lasts no longer than that. A null
// creature gives null.
const DummyBicho* DobleALaVista(const Bicho* bicho) {
  return bicho && EsSoldado(*bicho) && bicho->dummy && bicho->dummy->Activo() ? bicho->dummy.get() : nullptr;
}

bool EsBlanco(const Bicho& bicho) {
  return bicho.mascaraInterfaz & rasgo::kBlanco && !(bicho.estado & Bicho::kFueraDeJuego);
}

// Compares the sides they started with, and a creature without character state is nobody's
// companion.
bool SonCompaneros(const Bicho& uno, const Bicho& otro) {
  return uno.personaje && otro.personaje && uno.GetBandoInicial() == otro.GetBandoInicial();
}

bool EsRivalEnPie(const Bicho& otro, const Bicho& suyo) {
  return EsMiembroEquipo(otro) && EsMiembroEquipo(suyo) && otro.GetBandoInicial() != suyo.GetBandoInicial() &&
         !(otro.estado & Bicho::kFueraDeJuego);
}

// The target must be in the scenario that EscenarioDeTiro gives for the shooter. Companions are
// refused, and so are explosives with a child near.
bool PuedeAccionarSobreBicho(Bicho& objetivo, Bicho& personaje, TipoArmaPersonaje tipo) {
  const Tiro* const tiro = SuTiro(personaje, tipo);
  return tiro && EsBlanco(objetivo) && !SonCompaneros(objetivo, personaje) &&
         objetivo.GetEscenario() == EscenarioDeTiro(personaje) && !AlcanzariaAUnNino(objetivo) &&
         CompruebaAccion(tiro->aBicho, personaje, objetivo);
}

bool PuedeAccionarSobreDummy(const DummyBicho& doble, Bicho& personaje, TipoArmaPersonaje tipo) {
  const Tiro* const tiro = SuTiro(personaje, tipo);
  // Being in play is asked of the creature behind the double, but the scenario is the double's
  // own.
  return tiro && !(doble.GetBicho().estado & Bicho::kFueraDeJuego) &&
         doble.GetEscenario() == EscenarioDeTiro(personaje) &&
         CompruebaAccionDestino(tiro->aBicho, personaje, doble);
}

bool PuedeAccionarSobrePunto(const PosicionMundo& punto, Bicho& personaje, TipoArmaPersonaje tipo) {
  const Tiro* const tiro = SuTiro(personaje, tipo);
  // The sector is tested first because the scenario is reached through it.
  return tiro && punto.sector && punto.sector->escenario->indice == EscenarioDeTiro(personaje) &&
         CompruebaAccionPos(tiro->aPunto, personaje, punto.punto);
}

// The character must have his state, since it is read here before any test.
bool VentanaEnfrentada(const Bicho& ventana, Bicho& personaje) {
  const Transfer* const datos = GetTransferDeBicho(&ventana);
  const uint32_t accion = personaje.personaje->accion;
  // A locked or occupied window is refused, as is one outside any sector. kApuntaPorTransfer lifts
  // the subjective camera refusal, but not the others.
  if (!datos || datos->bloqueado || datos->EstaOcupado() || !ventana.GetSector() ||
      accion & EstadoPersonaje::kSinMiraEnVentana ||
      (!(accion & EstadoPersonaje::kApuntaPorTransfer) && ConCamaraSubjetiva(ventana.GetLugar())) ||
      !PuedeAccionarSobrePunto(ventana.GetLugar(), personaje, TipoArmaPersonaje::RifleMira))
    return false;
  // If he is at a window himself, sight starts there and both windows must face each other.
  // Otherwise it starts at his position and only the target's facing counts: 20 degrees off
  // passes, 35 doesn't.
  const Transfer* const suya = GetTransferDeBicho(personaje.GetObjetoUsado(Bicho::Uso::Ventana));
  const Vector3& ojo = suya ? suya->lugar.punto : personaje.GetPosicion();
  return MiraHacia(ventana.GetPosicion(), ventana.GetAngulo(), ojo) &&
         (!suya || MiraHacia(ojo, suya->angulo, ventana.GetPosicion()));
}
