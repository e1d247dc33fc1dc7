// The tools that shoot, throw and lay charges.
#include "Juego/Armas/ComporExplosivos.h"
#include "Juego/Escenario.h"
#include "Juego/EstadoPersonaje.h"
#include "Juego/Herramientas/Blancos.h"
#include "Juego/Herramientas/CondicionesAccion.h"
#include "Juego/Herramientas/Familias.h"

namespace {

using enum VerboOrden;

// The sector is tested before its stage is read, so a pointer outside any sector answers false.
// Llega counts on this: once the check has passed, it reads info.lugar.sector with no null test of
// its own.
bool EnSuEscenario(const InfoPuntero& info, const Bicho& actor) {
  return info.lugar.sector && info.lugar.sector->escenario->indice == actor.GetEscenario();
}

// The two verbs of a weapon must differ from each other and from NULO, because Clic tells a shot
// at a target from one at the ground by comparing the verb with aBicho.
struct Arma {
  TipoArmaPersonaje tipo;
  VerboOrden aBicho, aPunto;
  bool sueloTrasBicho = false;  // a shot that can't hit what is pointed at goes to the ground there
};

// One class serves every firearm, and the differences lie in its Arma. The cursor and the click
// both ask Tiro, so what the cursor promises and what the click orders can't drift apart. A new
// condition for shooting belongs in Tiro.
class HerramientaDispara final : public HerramientaAccion {
 public:
  explicit constexpr HerramientaDispara(const Arma& a) : arma(a) {}

  bool EsObjetivoValido(Bicho& objetivo, Bicho&) const override { return EsBlanco(objetivo); }
  Cursor GetCursor(const InfoPuntero& info, Bicho& actor) const override {
    return Tiro(info, actor) != NULO ? Cursor::Dispara : Cursor::NoDispara;
  }
  // The aim follows the pointer while the kApuntando bit is set and the pointer stays in the
  // actor's own stage. RifleMira skips the test of Tiro, so its aim also moves over places where
  // no shot would be allowed; with the other weapons such a place gives an empty order.
  Orden ApuntaAPunto(const EventoEnVisor& e, Bicho& actor) const override {
    const bool sigue = actor.personaje->accion & EstadoPersonaje::kApuntando &&
                       EnSuEscenario(e.info, actor) &&
                       (arma.tipo == TipoArmaPersonaje::RifleMira || Tiro(e.info, actor) != NULO);
    return sigue ? e.AlPunto(APUNTA_A_DIRECCION) : Orden();
  }
  bool PuedeUsarse(const Bicho& actor) const override {
    return !(actor.personaje->accion & EstadoPersonaje::kDesenfundando);
  }

 private:
  // The target is tried first, then the ground. With the pistol, an entity that fails
  // PuedeAccionarSobreBicho ends in NULO, since info.bicho is set and sueloTrasBicho is false.
  // With the harpoon the same pointer goes on to PuedeAccionarSobrePunto and can give
  // DISPARA_ARPON_A_POSICION.
  VerboOrden Tiro(const InfoPuntero& info, Bicho& actor) const {
    if (info.bicho && PuedeAccionarSobreBicho(*info.bicho, actor, arma.tipo)) return arma.aBicho;
    return (!info.bicho || arma.sueloTrasBicho) && PuedeAccionarSobrePunto(info.lugar, actor, arma.tipo)
               ? arma.aPunto
               : NULO;
  }
  Orden Clic(const EventoEnVisor& e, Bicho& actor) const override {
    const VerboOrden verbo = Tiro(e.info, actor);
    // NULO differs from aBicho as well, so a refused shot takes the AlPunto branch and carries
    // NULO as its verb.
    return verbo == arma.aBicho ? e.AlBicho(verbo) : e.AlPunto(verbo);
  }
  Orden ClicDerecho(const EventoEnVisor&, Bicho&) const override { return {}; }

  Arma arma;
};

// The carried type, the order and the cursor pair belong together. The flag estalla picks which
// landing rules Llega applies.
struct Arrojadizo {
  TipoBicho objeto;  // he carries one
  VerboOrden verbo;
  Cursor si, no;
  bool estalla = false;  // else it has to land where somebody can pick it up
};

class HerramientaLanza final : public HerramientaAccion {
 public:
  explicit constexpr HerramientaLanza(const Arrojadizo& a) : que(a) {}

  Cursor GetCursor(const InfoPuntero& info, Bicho& actor) const override {
    return Llega(info, actor) ? que.si : que.no;
  }

 private:
  // Both the cursor and the click depend on this answer, so a throw that shows the "no" cursor
  // also gives an empty order.
  bool Llega(const InfoPuntero& info, Bicho& actor) const {
    if (!actor.TieneObjetoDeTipo(que.objeto) || !EnSuEscenario(info, actor)) return false;
    // A thing that explodes is judged by the grenade check alone, so the tests for walkable ground
    // and water below don't apply to it.
    if (que.estalla) return CompruebaAccionPos(Ataque::ALIADO_DISPARA_GRANADA_POS, actor, info.lugar.punto);
    // Something to be picked up needs a walkable sector that isn't water. The bottle goes through
    // the same tobacco check as the tobacco, as both are thrown with estalla false.
    return info.lugar.sector->Es(Sector::kTransitable) && info.lugar.sector->suelo != TipoSuelo::Agua &&
           CompruebaAccionPos(Ataque::ALIADO_LANZA_TABACO_POS, actor, info.lugar.punto);
  }
  Orden Clic(const EventoEnVisor& e, Bicho& actor) const override {
    return Llega(e.info, actor) ? e.AlPunto(que.verbo) : Orden();
  }

  Arrojadizo que;
};

// Lays a charge that the actor carries. The cursor and the click share Cabe, as the throwing tools
// share Llega.
class HerramientaPonExplosivoEnPosicion final : public HerramientaAccion {
 public:
  constexpr HerramientaPonExplosivoEnPosicion(TipoBicho t, VerboOrden v, Cursor s, Cursor n)
      : tipo(t), verbo(v), si(s), no(n) {}

  Cursor GetCursor(const InfoPuntero& info, Bicho& actor) const override {
    return Cabe(info.lugar, actor) ? si : no;
  }

 private:
  // Refuses when he carries no such charge, when the place has no sector, and in water or outside
  // the map. The null test of the sector must stay ahead of the calls on it, and the last line
  // needs it too, to reach the stage.
  bool Cabe(const PosicionMundo& lugar, const Bicho& actor) const {
    const Bicho* const carga = actor.BuscaObjetoDeTipo(tipo);
    if (!carga || !lugar.sector || lugar.sector->EsAgua() || lugar.sector->Es(Sector::kFueraMapa))
      return false;
    // The data of the charge are read for the two bomb types only. A mine leaves bomba null, and
    // so does a bomb without DatosCarga; either then passes without the proximity test below.
    const auto* const bomba =
        tipo == TipoBicho::BOMBA || tipo == TipoBicho::BOMBA_ACT ? carga->Datos<DatosCarga>() : nullptr;
    // The radius comes from the very charge he carries, so two bombs with different radioFinal can
    // get different answers at the same place.
    return !bomba || !HayNinoCercaDePunto(lugar.punto, lugar.sector->escenario->indice, bomba->radioFinal);
  }
  Orden Clic(const EventoEnVisor& e, Bicho& actor) const override {
    return Cabe(e.info.lugar, actor) ? e.AlPunto(verbo) : Orden();
  }

  TipoBicho tipo;
  VerboOrden verbo;
  Cursor si, no;
};

// These objects are constant and shared by everyone who uses the tool, which is why the actor
// comes in with each call and isn't kept in them. The pistol and the next three leave
// sueloTrasBicho at false.
const HerramientaDispara pistola({TipoArmaPersonaje::Pistola, DISPARA_PISTOLA_A_BICHO,
                                  DISPARA_PISTOLA_A_POSICION});
const HerramientaDispara rifle({TipoArmaPersonaje::RifleMira, DISPARA_RIFLE_A_BICHO,
                                DISPARA_RIFLE_A_POSICION});
const HerramientaDispara riflecorto({TipoArmaPersonaje::RifleCorto, DISPARA_RIFLECORTO_A_BICHO,
                                     DISPARA_RIFLECORTO_A_POSICION});
const HerramientaDispara metralleta({TipoArmaPersonaje::Metralleta, DISPARA_METRALLETA_A_BICHO,
                                     DISPARA_METRALLETA_A_POSICION});
// The harpoon and the bazooka turn on sueloTrasBicho, so an entity that can't be hit doesn't block
// a shot at the place behind the pointer.
const HerramientaDispara arpon({.tipo = TipoArmaPersonaje::Arpon,
                                .aBicho = DISPARA_ARPON_A_BICHO,
                                .aPunto = DISPARA_ARPON_A_POSICION,
                                .sueloTrasBicho = true});
const HerramientaDispara bazooka({.tipo = TipoArmaPersonaje::Bazooka,
                                  .aBicho = DISPARA_BAZOOKA_A_BICHO,
                                  .aPunto = DISPARA_BAZOOKA_A_POSICION,
                                  .sueloTrasBicho = true});
// The last argument sets estalla. The bottle and the tobacco leave it out and so need ground where
// they can be picked up.
const HerramientaLanza granada({TipoBicho::GRANADA, LANZA_GRANADA, Cursor::Granada, Cursor::NoGranada, true});
const HerramientaLanza botella({TipoBicho::BOTELLA, PON_BOTELLA_EN_POSICION, Cursor::Botella,
                                Cursor::NoBotella});
const HerramientaLanza tabaco({TipoBicho::TABACO, LANZARTABACO, Cursor::Tabaco, Cursor::NoTabaco});
const HerramientaPonExplosivoEnPosicion bombaAct(TipoBicho::BOMBA_ACT, PON_BOMBA_ACT_EN_POSICION,
                                                 Cursor::BombaAct, Cursor::NoBombaAct);
const HerramientaPonExplosivoEnPosicion bombaTiempo(TipoBicho::BOMBA, PON_BOMBA_TIEMPO_EN_POSICION,
                                                    Cursor::BombaTiempo, Cursor::NoBombaTiempo);
const HerramientaPonExplosivoEnPosicion mina(TipoBicho::MINA, PON_MINA_EN_POSICION, Cursor::Mina,
                                             Cursor::NoMina);
const HerramientaPonExplosivoEnPosicion minaContracarro(TipoBicho::MINACONTRACARRO,
                                                        PON_MINACONTRACARRO_EN_POSICION,
                                                        Cursor::MinaContracarro, Cursor::NoMinaContracarro);

}  // namespace

// The pointer leads to one of the constants above, so the caller must not delete it and may keep
// it. A tool that isn't of this family gives nullptr, which has to be tested before use.
const HerramientaAccion* HerramientaDeArmas(Herramienta cual) {
  switch (cual) {
    case Herramienta::DisparaPistola: return &pistola;
    case Herramienta::DisparaRifle: return &rifle;
    case Herramienta::DisparaRiflecorto: return &riflecorto;
    case Herramienta::DisparaMetralleta: return &metralleta;
    case Herramienta::DisparaArpon: return &arpon;
    case Herramienta::DisparaBazooka: return &bazooka;
    case Herramienta::LanzaGranada: return &granada;
    case Herramienta::PonBotella: return &botella;
    case Herramienta::LanzaTabaco: return &tabaco;
    case Herramienta::PonBombaAct: return &bombaAct;
    case Herramienta::PonBombaTiempo: return &bombaTiempo;
    case Herramienta::PonMina: return &mina;
    case Herramienta::PonMinaContracarro: return &minaContracarro;
    default: return nullptr;
  }
}
