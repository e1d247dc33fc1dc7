#include "Cosas/Armas/Blancos.h"

#include <algorithm>
#include <array>

#include "Base/utils/Matematica.h"
#include "Cosas/Armas/ComporExplosivos.h"
#include "Cosas/Armas/CondicionesAccion.h"
#include "Cosas/Armas/Explosion.h"
#include "Cosas/Armas/TablaArmas.h"
#include "Cuerpo/Escena/LugarDePaso.h"
#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Bicho/DummyBicho.h"
#include "Mundo/Bicho/EstadoPersonaje.h"
#include "Mundo/Bicho/RosterAliados.h"
#include "Mundo/Bicho/Transfer.h"
#include "Mundo/Suelo/Escenario.h"
#include "Mundo/Suelo/Geometria.h"

namespace {

// Null when he can't fire that weapon. Whoever hides fires none.
const FilaArma* SuArma(const Bicho& personaje, TipoArmaPersonaje tipo) {
  const FilaArma* const fila = BuscaArma(tipo);
  const EstadoPersonaje* const estado = personaje.personaje;
  if (!fila || !fila->Dispara() || !estado || (fila->balas && !(estado->*fila->balas)) ||
      estado->accion & (EstadoPersonaje::kEscondido | EstadoPersonaje::kEnHoyo))
    return nullptr;
  return !fila->soloQuienSabe || estado->Sabe(fila->habilidad) ? fila : nullptr;
}

bool EsExplosivoDetonable(const Bicho& bicho) {
  using enum TipoBicho;
  constexpr std::array kEstallan{PISTOLA, RIFLE, RIFLE_FRANCO,    CARGADOR, LANZALLAMAS,      BAZOOKA,
                                 GRANADA, MINA,  MINACONTRACARRO, MOLOTOV,  GRANADA_GRANADERO};
  return bicho.tipo == BARRIL || (bicho.tipo == CAJA && std::ranges::any_of(kEstallan, [&](TipoBicho tipo) {
                                    return bicho.TieneObjetoDeTipo(tipo);
                                  }));
}

bool AlcanzariaAUnNino(const Bicho& blanco) {
  constexpr float kMargen = 100;
  return EsExplosivoDetonable(blanco) &&
         HayNinoCerca(blanco, GetParametrosExplosion(TipoExplosion::Granada).radioMaximo + kMargen);
}

bool MiraHacia(const Vector3& desde, Angulo rumbo, const Vector3& hacia) {
  return geometria::Separacion(geometria::Rumbo(EnPlanta(hacia - desde)), rumbo) < mates::DeGrados(30);
}

}  // namespace

const DummyBicho* DobleALaVista(const Bicho* bicho) {
  return bicho && EsSoldado(bicho->tipo) && bicho->dummy && bicho->dummy->Activo() ? bicho->dummy.get()
                                                                                   : nullptr;
}

bool EsBlanco(const Bicho& bicho) {
  return bicho.mascaraInterfaz & kRasgoBlanco && !(bicho.estado & Bicho::kFueraDeJuego);
}

bool SonCompaneros(const Bicho& uno, const Bicho& otro) {
  return uno.personaje && otro.personaje && uno.GetBandoInicial() == otro.GetBandoInicial();
}

bool EsRivalEnPie(const Bicho& otro, const Bicho& suyo) {
  return EsMiembroEquipo(otro) && EsMiembroEquipo(suyo) && otro.GetBandoInicial() != suyo.GetBandoInicial() &&
         !(otro.estado & Bicho::kFueraDeJuego);
}

bool PuedeAccionarSobreBicho(Bicho& objetivo, Bicho& personaje, TipoArmaPersonaje tipo) {
  const FilaArma* const arma = SuArma(personaje, tipo);
  return arma && EsBlanco(objetivo) && !SonCompaneros(objetivo, personaje) &&
         objetivo.GetEscenario() == EscenarioDeTiro(personaje) && !AlcanzariaAUnNino(objetivo) &&
         CompruebaAccion(arma->aBicho, personaje, objetivo);
}

bool PuedeAccionarSobreDummy(const DummyBicho& doble, Bicho& personaje, TipoArmaPersonaje tipo) {
  const FilaArma* const arma = SuArma(personaje, tipo);
  return arma && !(doble.GetBicho().estado & Bicho::kFueraDeJuego) &&
         doble.GetEscenario() == EscenarioDeTiro(personaje) &&
         CompruebaAccionDestino(arma->aBicho, personaje, doble);
}

bool PuedeAccionarSobrePunto(const PosicionMundo& punto, Bicho& personaje, TipoArmaPersonaje tipo) {
  const FilaArma* const arma = SuArma(personaje, tipo);
  return arma && punto.sector && punto.sector->escenario->indice == EscenarioDeTiro(personaje) &&
         CompruebaAccionPos(arma->aPunto, personaje, punto.punto);
}

bool VentanaEnfrentada(const Bicho& ventana, Bicho& personaje) {
  const Transfer* const datos = GetTransferDeBicho(&ventana);
  const uint32_t accion = personaje.personaje->accion;
  if (!datos || datos->bloqueado || datos->EstaOcupado() || !ventana.GetSector() ||
      accion & EstadoPersonaje::kSinMiraEnVentana ||
      (!(accion & EstadoPersonaje::kApuntaPorTransfer) && ConCamaraSubjetiva(ventana.GetLugar())) ||
      !PuedeAccionarSobrePunto(ventana.GetLugar(), personaje, TipoArmaPersonaje::RifleMira))
    return false;
  const Transfer* const suya = GetTransferDeBicho(personaje.GetObjetoUsado(Bicho::Uso::Ventana));
  const Vector3& ojo = suya ? suya->lugar.punto : personaje.GetPosicion();
  return MiraHacia(ventana.GetPosicion(), ventana.GetAngulo(), ojo) &&
         (!suya || MiraHacia(ojo, suya->angulo, ventana.GetPosicion()));
}
