// The tools of a character with empty hands: they take it where the player points, on land, in the water and
// up a ladder.
#include "Cosas/Transportes/ComporAscensor.h"
#include "Cuerpo/Habitaculos/Habitaculo.h"
#include "Jugador/Herramientas/ConsultasEquipo.h"
#include "Jugador/Herramientas/Familias.h"
#include "Jugador/Herramientas/HerramientasVehiculos.h"
#include "Jugador/Herramientas/UsoObjetos.h"
#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Bicho/EstadoPersonaje.h"
#include "Mundo/Bicho/Marcas.h"
#include "Mundo/Caminos/Orillas.h"
#include "Mundo/Geometria/Areas.h"
#include "Mundo/Geometria/DatosFachada.h"
#include "Mundo/Suelo/Escenario.h"
#include "Mundo/Suelo/Sector.h"

namespace {

using enum VerboOrden;

bool Escondido(const Bicho& actor) { return actor.personaje->accion & EstadoPersonaje::kEscondido; }

// What a panel falls back to is never put away.
class HerramientaFija : public HerramientaAccion {
 public:
  bool PuedeUsarse(const Bicho&) const override { return false; }
};

class HerramientaPegateAPared final : public HerramientaFija {
 public:
  Cursor GetCursor(const InfoPuntero& info, Bicho& actor) const override {
    if (Escondido(actor)) return Cursor::SalDelEscondite;
    if (SobreAutotransfer(info)) return Cursor::Paso;
    if (SobreZonaDeHuida(info)) return Cursor::Huida;
    return VaAlAgua(info, actor) ? Cursor::Nada : Cursor::Flecha;
  }

 private:
  static bool VaAlAgua(const InfoPuntero& info, const Bicho& actor) {
    return Nadaria(info, actor) && actor.estadoFisico != EstadoFisico::LlevandoAlgo;
  }
  static bool Atiende(const Bicho& actor) {
    const EstadoFisico fisico = actor.estadoFisico;
    return !actor.GetObjetoUsado() && (EnElSuelo(actor) || fisico == EstadoFisico::PasandoCanalon ||
                                       fisico == EstadoFisico::SujetandoGancho);
  }
  static bool Pegado(const Bicho& actor) { return actor.estadoFisico == EstadoFisico::PegadoPared; }

  // From a hiding place the pointer counts at the place's own height.
  static PosicionMundo Hacia(const InfoPuntero& info, const Bicho& actor) {
    const Bicho* const escondite = actor.personaje->escondite;
    if (!escondite || escondite->GetEscenario() != info.escenario) return {};
    return {info.proyeccion.DesproyectaAltura(info.enImagen, escondite->GetPosicion().z),
            escondite->GetSector()};
  }

  static bool VaALaPared(const InfoPuntero& info, const Bicho& actor) {
    return info.lugar.sector && info.borde && info.borde->opciones & BordeSector::kTramoPared &&
           !info.borde->sector->Es(Sector::kAutotransferPeatones) &&
           (actor.estadoFisico == EstadoFisico::Andando || Pegado(actor)) &&
           RosterAliados::IndiceDeBicho(actor) != Rol::Robles && SabeHacer(actor, PEGATE_A_PARED);
  }

  Orden Clic(const EventoEnVisor& e, Bicho& actor) const override {
    if (!Atiende(actor)) return {};
    // The first click of the two may have hidden him.
    if (Escondido(actor)) return e.EsDoble() ? Orden() : SalDelEscondite(actor, Hacia(e.info, actor));
    if (VaALaPared(e.info, actor)) {
      if (!Pegado(actor)) return e.AlBorde(PEGATE_A_PARED);
      const BordeSector* const suya = actor.personaje->paredActual;
      return e.AlBorde(suya && suya->grupoPared == e.info.borde->grupoPared ? VES_SOBRE_PARED
                                                                            : CAMBIA_DE_PARED);
    }
    if (VaAlAgua(e.info, actor)) return e.AlPunto(NADA_A_PUNTO);
    return Pegado(actor) && e.info.lugar.sector ? e.AlPunto(DESPEGATE_DE_PARED) : e.Anda();
  }

  Orden ClicDerecho(const EventoEnVisor& e, Bicho& actor) const override {
    if (!Atiende(actor) && !actor.personaje->transferPuesto) return {};
    if (Orden orden = DejaPuesto(actor, Hacia(e.info, actor)); orden.verbo != NULO) return orden;
    if (Pegado(actor) && SeMueve(actor)) return {DESPEGATE_DE_PARED, false, 0, operandos::Punto{}};
    return Simple(DEJA_DE_IR);
  }
};

class HerramientaVeteAPuntoConDueno final : public HerramientaFija {
 public:
  Cursor GetCursor(const InfoPuntero& info, Bicho& actor) const override {
    if (!ConSuDueno(actor.GetLugar(), actor)) return Cursor::VuelveConDueno;
    if (Escondido(actor)) return Cursor::SalDelEscondite;
    if (SobreAutotransfer(info)) return Cursor::Paso;
    if (SobreZonaDeHuida(info)) return Cursor::Huida;
    if (!ConSuDueno(info.lugar, actor)) return Cursor::LejosDelDueno;
    return Nadaria(info, actor) && info.lugar.sector->suelo == TipoSuelo::Agua ? Cursor::Nada
                                                                               : Cursor::Flecha;
  }

 private:
  static bool ConSuDueno(const PosicionMundo& lugar, const Bicho& actor) {
    constexpr float kCorrea = 300;
    const Bicho* const dueno = actor.personaje->dueno;
    return dueno && dueno->GetSector() && lugar.sector &&
           dueno->GetSector()->escenario == lugar.sector->escenario &&
           LongitudCuadrada(lugar.punto - dueno->GetPosicion()) <= kCorrea * kCorrea;
  }
  static bool Nadando(const Bicho& actor) { return actor.estadoFisico == EstadoFisico::Nadando; }
  static bool Atiende(const Bicho& actor) {
    return EnElSuelo(actor) || Nadando(actor) || actor.estadoFisico == EstadoFisico::PasandoCanalon;
  }

  Orden Clic(const EventoEnVisor& e, Bicho& actor) const override {
    if (!Atiende(actor)) return {};
    if (Escondido(actor)) return e.EsDoble() ? Orden() : SalDelEscondite(actor, e.info.lugar);
    if (Bicho* const dueno = actor.personaje->dueno; dueno && !ConSuDueno(actor.GetLugar(), actor))
      return {VUELVE_CON_DUENO, true, 0, operandos::Objetivo{dueno}};
    if (!ConSuDueno(e.info.lugar, actor)) return {};
    if (Nadaria(e.info, actor)) return e.AlPunto(NADA_A_PUNTO);
    if (!e.info.lugar.sector->Es(Sector::kTransitable)) return {};
    return e.AlPunto(Nadando(actor) ? SAL_DEL_AGUA_EN_PUNTO : VETE_A_PUNTO);
  }

  Orden ClicDerecho(const EventoEnVisor& e, Bicho& actor) const override {
    if (!Atiende(actor)) return {};
    if (Escondido(actor)) return SalDelEscondite(actor, e.info.lugar);
    return Simple(Nadando(actor) ? PARA_NADAR : DEJA_DE_IR);
  }
};

class HerramientaNadaAPunto final : public HerramientaFija {
 public:
  bool EsObjetivoValido(Bicho& objetivo, Bicho& actor) const override {
    return objetivo.tipo == TipoBicho::ESCALA || objetivo.tipo == TipoBicho::ESCALA_SABANA ||
           Aborda(objetivo, actor);
  }
  bool EsPuntoValido(const Area& zona, Bicho& actor) const override {
    return PuedeCruzarFachada(zona, actor);
  }
  Cursor GetCursor(const InfoPuntero& info, Bicho& actor) const override {
    if (SenalaObjetivo(info, actor)) return info.bicho->habitaculo ? Cursor::Monta : Cursor::Escala;
    if (SenalaPuerta(info, actor)) return Cursor::Agujero;
    if (TrepaDesdeElAgua(info, actor)) return Cursor::Trepa;
    return SobreAgua(info) ? Cursor::Nada : Cursor::Flecha;
  }

 private:
  static bool EnElAgua(const Bicho& cosa) {
    const Sector* const sector = cosa.GetSector();
    return sector && sector->EsMojado();
  }
  // What lies low enough to climb into.
  static bool Aborda(const Bicho& cosa, const Bicho& actor) {
    if (!PuedeMontar(cosa, actor) || !EnElAgua(cosa) || cosa.habitaculo->LlevaEnemigosDe(actor)) return false;
    const TipoHabitaculo tipo = cosa.habitaculo->tipo;
    return tipo == TipoHabitaculo::Zodiac || tipo == TipoHabitaculo::LanchaMotora ||
           tipo == TipoHabitaculo::Elefante;
  }
  static bool SenalaPuerta(const InfoPuntero& info, const Bicho& actor) {
    return info.bicho && EnElAgua(*info.bicho) && actor.personaje->clasesUsables & kUsoPuerta &&
           VerboPuerta(*info.bicho, actor) == USA_TRANSFER;
  }
  // A wall that stands on land is climbed from there: for a swimmer what counts is the ground behind it.
  bool TrepaDesdeElAgua(const InfoPuntero& info, Bicho& actor) const {
    const bool fachada = info.zona && EsPuntoValido(*info.zona, actor);
    const Sector* const pie = fachada ? PieDeFachada(info).sector : nullptr;
    return pie && pie->suelo == TipoSuelo::Agua;
  }
  static bool SeLlega(const Sector& sector) { return sector.EsAgua() || sector.Es(Sector::kTransitable); }

  Orden Clic(const EventoEnVisor& e, Bicho& actor) const override {
    if (SenalaObjetivo(e.info, actor))
      return e.AlBicho(e.info.bicho->habitaculo ? MONTA_VEHICULO : USA_ESCALA);
    if (SenalaPuerta(e.info, actor)) return e.AlBicho(USA_TRANSFER_ACUATICO);
    if (TrepaDesdeElAgua(e.info, actor)) {
      const int32_t id = static_cast<const Fachada&>(*e.info.zona).GetDatosFachada()->id;
      return {TREPA_PARED_DESDE_AGUA, e.EsDoble(), 0, operandos::Trepa{{}, PieDeFachada(e.info), id}};
    }
    if (!e.info.lugar.sector) return {};
    const std::optional<PosicionMundo> meta =
        SeLlega(*e.info.lugar.sector) ? e.info.lugar : PuntoTrasBordeMasCercano(e.info.lugar, SeLlega);
    if (!meta) return {};
    return {meta->sector->EsAgua() ? NADA_A_PUNTO : SAL_DEL_AGUA_EN_PUNTO, e.EsDoble(), 0,
            operandos::Punto{*meta}};
  }
  Orden ClicDerecho(const EventoEnVisor&, Bicho&) const override { return Simple(PARA_NADAR); }
};

class HerramientaSubeEscala final : public HerramientaFija {
 public:
  Cursor GetCursor(const InfoPuntero& info, Bicho& actor) const override {
    const DatosAscensor* const ascensor = AscensorDe(actor);
    if (ascensor ? ascensor->enMovimiento : !info.lugar.sector) return Cursor::Flecha;
    return HaciaArriba(info, actor) ? Cursor::Sube : Cursor::Baja;
  }

 private:
  static bool HaciaArriba(const InfoPuntero& info, const Bicho& actor) {
    if (const DatosAscensor* const ascensor = AscensorDe(actor);
        ascensor && ascensor->puedeSubir != ascensor->puedeBajar)
      return ascensor->puedeSubir;
    return info.enImagen.y <= info.proyeccion.Proyecta(actor.GetPosicion()).y;
  }

  Orden Clic(const EventoEnVisor& e, Bicho& actor) const override {
    const auto trepa = [&](VerboOrden sube, VerboOrden baja) {
      return Orden{HaciaArriba(e.info, actor) ? sube : baja, e.EsDoble(), 0, {}};
    };
    if (AscensorDe(actor)) return trepa(SUBE_ASCENSOR, BAJA_ASCENSOR);
    switch (actor.estadoFisico) {
      case EstadoFisico::Escalando: return trepa(SUBE_ESCALA, BAJA_ESCALA);
      case EstadoFisico::Trepando: return trepa(SUBE_POSTE, BAJA_POSTE);
      case EstadoFisico::EscalandoMuro: return trepa(SUBE_MURO, BAJA_MURO);
      case EstadoFisico::EnGancho: return trepa(SUBE_GARFIO, BAJA_GARFIO);
      default: return {};
    }
  }
  Orden ClicDerecho(const EventoEnVisor&, Bicho& actor) const override {
    if (AscensorDe(actor)) return {};
    if (actor.estadoFisico == EstadoFisico::Escalando) return Simple(PAUSA_ESCALADA);
    return Simple(actor.estadoFisico == EstadoFisico::EnGancho ? PAUSA_ESCALADA_GARFIO
                                                               : PAUSA_ESCALADA_POSTE);
  }
};

// Of the allies, who neither swim nor hug walls.
class HerramientaVeteAPunto final : public HerramientaAccion {
 public:
  Cursor GetCursor(const InfoPuntero& info, Bicho&) const override {
    return SobreZonaDeHuida(info) ? Cursor::Huida : Cursor::Flecha;
  }
  bool PuedeUsarse(const Bicho&) const override { return true; }

 private:
  Orden Clic(const EventoEnVisor& e, Bicho&) const override { return e.Anda(); }
  Orden ClicDerecho(const EventoEnVisor& e, Bicho& actor) const override {
    if (e.SoloConControl()) return VigilaZonaSenalada(e, actor);
    return Simple(EstaApostado(actor) ? DESAPOSTATE : DEJA_DE_IR);
  }
};

// Of an ally at his post, whom no stray click is to move.
class HerramientaDesapostate final : public HerramientaAccion {
 public:
  Cursor GetCursor(const InfoPuntero&, Bicho&) const override { return Cursor::Neutro; }
  bool PuedeUsarse(const Bicho&) const override { return true; }

 private:
  Orden Clic(const EventoEnVisor&, Bicho&) const override { return {}; }
  Orden ClicDerecho(const EventoEnVisor& e, Bicho& actor) const override {
    return e.SoloConControl() && e.info.lugar.sector ? VigilaZonaSenalada(e, actor) : Simple(DESAPOSTATE);
  }
};

class HerramientaVigilaZona final : public HerramientaAccion {
 public:
  Cursor GetCursor(const InfoPuntero&, Bicho&) const override { return Cursor::Canon; }
  bool PuedeUsarse(const Bicho&) const override { return true; }

 private:
  Orden Clic(const EventoEnVisor& e, Bicho& actor) const override { return VigilaZonaSenalada(e, actor); }
  Orden ClicDerecho(const EventoEnVisor&, Bicho&) const override { return Simple(VIGILA_COMO_ESTES); }
};

class HerramientaVeAPuntoEnParacaidas final : public HerramientaAccion {
 public:
  Cursor GetCursor(const InfoPuntero& info, Bicho&) const override {
    return SeAterriza(info.lugar.sector) ? Cursor::Aterriza : Cursor::Suelo;
  }
  bool PuedeUsarse(const Bicho&) const override { return true; }

 private:
  static bool SeAterriza(const Sector* sector) {
    return sector && sector->Es(Sector::kTransitable) && sector->suelo != TipoSuelo::Agua &&
           sector->escenario->indice == 0;
  }
  Orden Clic(const EventoEnVisor& e, Bicho&) const override {
    return SeAterriza(e.info.lugar.sector) ? e.AlPunto(VE_A_PUNTO_EN_PARACAIDAS) : Orden();
  }
  Orden ClicDerecho(const EventoEnVisor&, Bicho&) const override { return {}; }
};

const HerramientaVeteAPunto andaAliado;
const HerramientaDesapostate desapostate;
const HerramientaVigilaZona vigilaZona;
const HerramientaVeAPuntoEnParacaidas paracaidas;
const HerramientaPegateAPared pegateAPared;
const HerramientaVeteAPuntoConDueno veteAPuntoConDueno;
const HerramientaNadaAPunto nadaAPunto;
const HerramientaSubeEscala subeEscala;

}  // namespace

bool EnElSuelo(const Bicho& actor) {
  using enum EstadoFisico;
  switch (actor.estadoFisico) {
    case Andando:
    case Agachado:
    case PegadoPared:
    case Arrodillado:
    case Tumbado:
    case VentanaAbajo:
    case VentanaLateral:
    case ParapetadoLateral:
    case ParapetadoAbajo:
    case LlevandoAlgo:
    case VigilandoVentana: return true;
    default: return false;
  }
}

const HerramientaAccion* HerramientaDeAndar(Herramienta cual) {
  switch (cual) {
    case Herramienta::PegateAPared: return &pegateAPared;
    case Herramienta::VeteAPuntoConDueno: return &veteAPuntoConDueno;
    case Herramienta::VeteAPunto: return &andaAliado;
    case Herramienta::Desapostate: return &desapostate;
    case Herramienta::VigilaZona: return &vigilaZona;
    case Herramienta::VeAPuntoEnParacaidas: return &paracaidas;
    case Herramienta::NadaAPunto: return &nadaAPunto;
    case Herramienta::SubeEscala: return &subeEscala;
    default: return nullptr;
  }
}
