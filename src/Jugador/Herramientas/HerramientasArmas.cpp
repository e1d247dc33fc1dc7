// The tools that shoot, throw and lay charges.
#include "Cosas/Armas/Blancos.h"
#include "Cosas/Armas/ComporExplosivos.h"
#include "Cosas/Armas/ComporTrampas.h"
#include "Cosas/Armas/CondicionesAccion.h"
#include "Cuerpo/Habitaculos/Habitaculo.h"
#include "Gente/Acciones/AccionesObjetos.h"
#include "Jugador/Herramientas/ConsultasEquipo.h"
#include "Jugador/Herramientas/Familias.h"
#include "Mundo/Bicho/EstadoPersonaje.h"
#include "Mundo/Suelo/Escenario.h"

namespace {

using enum VerboOrden;

bool CableLibre(const Bicho& objetivo, const Bicho& actor) {
  const auto* cable = objetivo.Datos<DatosTrampaCable>();
  return cable && cable->Admite(actor);
}

Orden AtaAlCable(const EventoEnVisor& e, const Bicho& actor, TipoBicho explosivo) {
  return {CARGA_EXPLOSIVO_EN_TRAMPA_CABLE, e.EsDoble(), 0,
          operandos::DosBichosPunto{actor.BuscaObjetoDeTipo(explosivo), e.info.bicho, e.info.lugar}};
}

struct Arma {
  TipoArmaPersonaje tipo;
  VerboOrden aBicho, aDoble, aPunto;
  bool vigila = false;          // he can keep watch with it
  bool sueloTrasBicho = false;  // a shot that can't hit what is pointed at goes to the ground there
};

class HerramientaDispara : public HerramientaAccion {
 public:
  explicit constexpr HerramientaDispara(const Arma& a) : arma(a) {}

  bool EsObjetivoValido(Bicho& objetivo, Bicho& actor) const override {
    return EsBlanco(objetivo) && !SonCompaneros(objetivo, actor);
  }
  Cursor GetCursor(const InfoPuntero& info, Bicho& actor) const override {
    return Tiro(info, actor) != NULO ? Cursor::Dispara : Cursor::NoDispara;
  }
  Orden ApuntaAPunto(const EventoEnVisor& e, Bicho& actor) const override {
    const bool siempre =
        arma.tipo == TipoArmaPersonaje::RifleMira || arma.tipo == TipoArmaPersonaje::Tirachinas;
    const bool sigue = actor.personaje->accion & EstadoPersonaje::kApuntando && e.info.lugar.sector &&
                       arma.tipo != TipoArmaPersonaje::Bazooka &&
                       (siempre ? EnSuEscenario(e.info, actor) : Tiro(e.info, actor) != NULO);
    return sigue ? e.AlPunto(APUNTA_A_DIRECCION) : Orden();
  }
  bool PuedeUsarse(const Bicho& actor) const override {
    return !(actor.personaje->accion & EstadoPersonaje::kDesenfundando);
  }
  bool SirveDondeEsta(const Bicho& actor) const override {
    if (actor.estadoFisico == EstadoFisico::Buceando) return arma.tipo == TipoArmaPersonaje::Arpon;
    if (actor.estadoFisico == EstadoFisico::Trepando) return arma.tipo == TipoArmaPersonaje::RifleMira;
    return AsomadoAVentana(actor) && arma.tipo != TipoArmaPersonaje::Tirachinas;
  }

 protected:
  VerboOrden Tiro(const InfoPuntero& info, Bicho& actor) const {
    if (info.bicho && PuedeAccionarSobreBicho(*info.bicho, actor, arma.tipo)) return arma.aBicho;
    const DummyBicho* const doble = DobleALaVista(info.doble);
    if (doble && PuedeAccionarSobreDummy(*doble, actor, arma.tipo)) return arma.aDoble;
    return ((!info.bicho && !doble) || arma.sueloTrasBicho) &&
                   PuedeAccionarSobrePunto(info.lugar, actor, arma.tipo)
               ? arma.aPunto
               : NULO;
  }
  Orden Clic(const EventoEnVisor& e, Bicho& actor) const override {
    const VerboOrden verbo = Tiro(e.info, actor);
    return verbo == arma.aBicho   ? e.AlBicho(verbo)
           : verbo == arma.aDoble ? e.AlDoble(verbo)
                                  : e.AlPunto(verbo);
  }
  Orden ClicDerecho(const EventoEnVisor& e, Bicho& actor) const override {
    return arma.vigila && e.SoloConControl() ? VigilaZonaSenalada(e, actor) : Orden();
  }

 private:
  Arma arma;
};

// Its sight can also be put into a window that faces him. The right button first takes it out again.
class HerramientaDisparaRifle final : public HerramientaDispara {
 public:
  constexpr HerramientaDisparaRifle(VerboOrden aBicho, VerboOrden aDoble, VerboOrden aPunto, VerboOrden g)
      : HerramientaDispara({TipoArmaPersonaje::RifleMira, aBicho, aDoble, aPunto}), guarda(g) {}

  Cursor GetCursor(const InfoPuntero& info, Bicho& actor) const override {
    if (SenalaVentana(info, actor)) return Cursor::Apunta;
    return Tiro(info, actor) != NULO ? Cursor::Rifle : Cursor::NoRifle;
  }
  bool PuedeUsarse(const Bicho& actor) const override { return !actor.personaje->ventanaMira; }

 private:
  static bool SenalaVentana(const InfoPuntero& info, Bicho& actor) {
    return info.bicho && !actor.personaje->ventanaMira && VentanaEnfrentada(*info.bicho, actor);
  }
  Orden Clic(const EventoEnVisor& e, Bicho& actor) const override {
    return SenalaVentana(e.info, actor) ? e.AlBicho(METE_MIRA_EN_VENTANA)
                                        : HerramientaDispara::Clic(e, actor);
  }
  Orden ClicDerecho(const EventoEnVisor&, Bicho& actor) const override {
    return Simple(actor.personaje->ventanaMira ? SACA_MIRA_DE_VENTANA : guarda);
  }

  VerboOrden guarda;
};

struct Arrojadizo {
  TipoBicho objeto;  // he carries one
  VerboOrden verbo;
  Cursor si, no;
  // Of what bursts; anything else has to land where somebody can pick it up.
  VerboOrden porPaso = NULO;
  Cursor siPorPaso = {};
  bool vaEnCable = false;
};

class HerramientaLanza final : public HerramientaAccion {
 public:
  explicit constexpr HerramientaLanza(const Arrojadizo& a) : que(a) {}

  bool EsObjetivoValido(Bicho& objetivo, Bicho& actor) const override {
    return (que.porPaso != NULO && LugarTrasPaso(objetivo).sector) ||
           (que.vaEnCable && CableLibre(objetivo, actor));
  }
  Cursor GetCursor(const InfoPuntero& info, Bicho& actor) const override {
    if (SenalaObjetivo(info, actor) && !AsomadoAVentana(actor)) {
      if (CableLibre(*info.bicho, actor)) return Cursor::CargaCable;
      if (CompruebaAccionPos(Ataque::ALIADO_LANZA_OBJETO, actor, info.bicho->GetPosicion()))
        return que.siPorPaso;
    }
    return Llega(info, actor) ? que.si : que.no;
  }
  bool SirveDondeEsta(const Bicho& actor) const override {
    return AsomadoAVentana(actor) || (que.porPaso == NULO && actor.personaje->transferAsomado &&
                                      actor.GetObjetoUsado(Bicho::Uso::Puerta));
  }

 private:
  bool Llega(const InfoPuntero& info, Bicho& actor) const {
    if (!actor.TieneObjetoDeTipo(que.objeto) || !info.lugar.sector) return false;
    const SituacionAccion tiro = RellenaCondicion(
        que.porPaso != NULO ? Ataque::ALIADO_DISPARA_GRANADA_POS : AtaqueAlTirar(actor, que.objeto), actor,
        info.lugar.punto);
    if (!tiro.origen.sector || tiro.origen.sector->escenario != info.lugar.sector->escenario ||
        !PruebaCondicion(tiro))
      return false;
    if (que.porPaso != NULO) return true;
    const bool carne =
        que.objeto == TipoBicho::COMIDA_PERRO || que.objeto == TipoBicho::COMIDA_PERRO_NARCOTIZADA;
    if (carne &&
        (info.lugar.sector->suelo == TipoSuelo::Submarino || info.lugar.sector->Es(Sector::kFueraMapa)))
      return false;  // no dog gets there
    return info.lugar.sector->Es(Sector::kTransitable) && info.lugar.sector->suelo != TipoSuelo::Agua;
  }
  Orden Clic(const EventoEnVisor& e, Bicho& actor) const override {
    if (e.EsDoble() && que.porPaso == NULO) return {};  // its first click has tossed one already
    const Cursor cursor = GetCursor(e.info, actor);
    if (cursor == Cursor::CargaCable) return AtaAlCable(e, actor, que.objeto);
    return cursor == que.no ? Orden() : cursor == que.si ? e.AlPunto(que.verbo) : e.AlBicho(que.porPaso);
  }

  Arrojadizo que;
};

class HerramientaPonExplosivoEnPosicion final : public HerramientaAccion {
 public:
  constexpr HerramientaPonExplosivoEnPosicion(TipoBicho t, VerboOrden v, Cursor s, Cursor n)
      : tipo(t), verbo(v), si(s), no(n) {}

  bool EsObjetivoValido(Bicho& objetivo, Bicho& actor) const override { return CableLibre(objetivo, actor); }
  Cursor GetCursor(const InfoPuntero& info, Bicho& actor) const override {
    const PosicionMundo sitio = Sitio(info, actor);
    if (SoloSeVa(sitio, actor)) return Cursor::Flecha;
    if (SenalaObjetivo(info, actor)) return Cursor::CargaCable;
    return Cabe(sitio, actor) ? si : no;
  }

 private:
  // Nowhere, over what his own people sit in, or a boat for them: a click there is to get in.
  static PosicionMundo Sitio(const InfoPuntero& info, const Bicho& actor) {
    const Bicho* const vehiculo =
        info.bicho && info.bicho->GetTransporte() ? info.bicho->GetTransporte() : info.bicho.Get();
    if (!vehiculo || !vehiculo->habitaculo) return SitioALaVista(info);
    const bool flota = vehiculo->GetSector() && vehiculo->GetSector()->EsAgua();
    const auto esAmigo = [&](const PasajeroHabitaculo* p) {
      return p->bicho->GetBandoInicial() == actor.GetBandoInicial();
    };
    const bool paraSubir = (flota && vehiculo->habitaculo->PuedeEntrar(actor)) ||
                           std::ranges::any_of(vehiculo->habitaculo->Pasajeros(), esAmigo);
    return paraSubir ? PosicionMundo() : SitioALaVista(info);
  }
  bool Cabe(const PosicionMundo& lugar, const Bicho& actor) const {
    const Bicho* const carga = actor.BuscaObjetoDeTipo(tipo);
    if (!carga || !lugar.sector || lugar.sector->EsAgua() || lugar.sector->Es(Sector::kFueraMapa) ||
        (lugar.sector->Es(Sector::kTransitable) && SinPasoHasta(actor, *lugar.sector)))
      return false;
    const auto* const bomba =
        tipo == TipoBicho::BOMBA || tipo == TipoBicho::BOMBA_ACT ? carga->Datos<DatosCarga>() : nullptr;
    return !bomba || !HayNinoCercaDePunto(lugar.punto, lugar.sector->escenario->indice, bomba->radioFinal);
  }
  // Beside a bomb that ticks he lays the next one beyond its reach. Any other click says where to run.
  bool SoloSeVa(const PosicionMundo& sitio, const Bicho& actor) const {
    return BombaQueCorreJuntoA(actor) &&
           (!Cabe(sitio, actor) || BombaQueCorreJuntoAPunto(sitio.punto, sitio.sector->escenario->indice));
  }
  // As far as the ground does, as with nothing in hand.
  static Orden Vete(const EventoEnVisor& e, PosicionMundo sitio) {
    if (!sitio.sector && e.info.fin.sector && !e.info.fin.sector->EsAgua()) sitio = e.info.fin;
    return sitio.sector ? e.A(sitio, VETE_A_PUNTO) : Orden();
  }
  Orden Clic(const EventoEnVisor& e, Bicho& actor) const override {
    const PosicionMundo sitio = Sitio(e.info, actor);
    if (SoloSeVa(sitio, actor)) return Vete(e, SitioALaVista(e.info));
    if (SenalaObjetivo(e.info, actor)) return AtaAlCable(e, actor, tipo);
    return Cabe(sitio, actor) ? e.A(sitio, verbo) : Orden();
  }

  TipoBicho tipo;
  VerboOrden verbo;
  Cursor si, no;
};

#define TIROS(arma) DISPARA_##arma##_A_BICHO, DISPARA_##arma##_A_DUMMY, DISPARA_##arma##_A_POSICION
const HerramientaDispara pistola({TipoArmaPersonaje::Pistola, TIROS(PISTOLA), true});
const HerramientaDispara riflecorto({TipoArmaPersonaje::RifleCorto, TIROS(RIFLECORTO), true});
const HerramientaDispara metralleta({TipoArmaPersonaje::Metralleta, TIROS(METRALLETA), true});
const HerramientaDispara tirachinas({TipoArmaPersonaje::Tirachinas, TIROS(TIRACHINAS)});
const HerramientaDispara arpon({TipoArmaPersonaje::Arpon, TIROS(ARPON), false, true});
const HerramientaDispara bazooka({TipoArmaPersonaje::Bazooka, TIROS(BAZOOKA), true, true});
const HerramientaDisparaRifle rifle(TIROS(RIFLE), ENFUNDA_ARMA);
#undef TIROS
const HerramientaDisparaRifle rifleAsomado(DISPVENTANA_A_BICHO, DISPVENTANA_A_DUMMY, DISPVENTANA_A_POSICION,
                                           DEJA_DE_APUNTAR_POR_TRANSFER);
const HerramientaLanza granada({TipoBicho::GRANADA, LANZA_GRANADA, Cursor::Granada, Cursor::NoGranada,
                                LANZA_GRANADA_POR_TRANSFER, Cursor::GranadaPorPaso, true});
const HerramientaLanza molotov({TipoBicho::MOLOTOV, LANZA_MOLOTOV, Cursor::Molotov, Cursor::NoMolotov,
                                LANZA_MOLOTOV_POR_TRANSFER, Cursor::MolotovPorPaso});
const HerramientaLanza gas({TipoBicho::BOMBA_GAS, LANZA_BOMBA_GAS, Cursor::Gas, Cursor::NoGas,
                            LANZA_BOMBA_GAS_POR_TRANSFER, Cursor::GasPorPaso, true});
const HerramientaLanza botellaNarcotizada({TipoBicho::BOTELLA_NARCOTIZADA,
                                           PON_BOTELLA_NARCOTIZADA_EN_POSICION, Cursor::BotellaNarcotizada,
                                           Cursor::NoBotellaNarcotizada});
const HerramientaLanza botella({TipoBicho::BOTELLA, PON_BOTELLA_EN_POSICION, Cursor::Botella,
                                Cursor::NoBotella});
const HerramientaLanza carne({TipoBicho::COMIDA_PERRO, LANZARCOMIDAPERRO, Cursor::ComidaPerro,
                              Cursor::NoComidaPerro});
const HerramientaLanza carneNarcotizada({TipoBicho::COMIDA_PERRO_NARCOTIZADA, LANZARCOMIDAPERRO_NARCOTIZADA,
                                         Cursor::ComidaPerroNarcotizada, Cursor::NoComidaPerroNarcotizada});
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

const HerramientaAccion* HerramientaDeArmas(Herramienta cual) {
  switch (cual) {
    case Herramienta::DisparaPistola: return &pistola;
    case Herramienta::DisparaRifle: return &rifle;
    case Herramienta::DispventanaABicho: return &rifleAsomado;
    case Herramienta::DisparaTirachinas: return &tirachinas;
    case Herramienta::DisparaRiflecorto: return &riflecorto;
    case Herramienta::DisparaMetralleta: return &metralleta;
    case Herramienta::DisparaArpon: return &arpon;
    case Herramienta::DisparaBazooka: return &bazooka;
    case Herramienta::LanzaGranada: return &granada;
    case Herramienta::LanzaMolotov: return &molotov;
    case Herramienta::LanzaBombaGas: return &gas;
    case Herramienta::PonBotellaNarcotizada: return &botellaNarcotizada;
    case Herramienta::PonBotella: return &botella;
    case Herramienta::LanzaComidaPerro: return &carne;
    case Herramienta::LanzaComidaPerroNarcotizada: return &carneNarcotizada;
    case Herramienta::LanzaTabaco: return &tabaco;
    case Herramienta::PonBombaAct: return &bombaAct;
    case Herramienta::PonBombaTiempo: return &bombaTiempo;
    case Herramienta::PonMina: return &mina;
    case Herramienta::PonMinaContracarro: return &minaContracarro;
    default: return nullptr;
  }
}
