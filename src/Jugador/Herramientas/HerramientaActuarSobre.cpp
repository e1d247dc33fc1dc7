// The tools that do the obvious thing with what is pointed at: use it, take it, look at it, or put a body
// there.
#include <algorithm>
#include <cmath>

#include "Base/utils/Matematica.h"
#include "Cosas/Armas/Blancos.h"
#include "Cosas/Armas/ComporBultos.h"
#include "Cosas/Armas/MinaSubmarina.h"
#include "Cosas/Armas/ObjetosLlevados.h"
#include "Cosas/Escondites/ComporEscondite.h"
#include "Gente/Criaturas/MetaManejo.h"
#include "Jugador/Herramientas/ConsultasEquipo.h"
#include "Jugador/Herramientas/Familias.h"
#include "Jugador/Herramientas/HerramientasVehiculos.h"
#include "Jugador/Herramientas/UsoObjetos.h"
#include "Mundo/Bicho/DatosEscala.h"
#include "Mundo/Bicho/DatosInterruptor.h"
#include "Mundo/Bicho/DatosObjeto.h"
#include "Mundo/Bicho/DatosPuertaSector.h"
#include "Mundo/Bicho/DatosValla.h"
#include "Mundo/Bicho/EstadoPersonaje.h"
#include "Mundo/Bicho/Transfer.h"
#include "Mundo/Caminos/Rincones.h"
#include "Mundo/Geometria/Areas.h"
#include "Mundo/Geometria/VolumenEscala.h"
#include "Mundo/Ordenes/ControlPersonajes.h"
#include "Mundo/Suelo/Area.h"
#include "Mundo/Suelo/Sector.h"

namespace {

using enum VerboOrden;

// What a click on a thing would do. With a cursor but no verb it is what he would do if he could.
struct Gesto {
  explicit operator bool() const { return cursor != Cursor::Flecha; }
  Cursor cursor = Cursor::Flecha;
  VerboOrden verbo = NULO;
};

struct Clicado {
  bool deprisa = false;
  bool arriba = false;  // on the top end of a ladder or a rope
};

bool EnAguaHonda(const Sector* sector) { return sector && sector->suelo == TipoSuelo::Agua; }

// Whoever can't swim gets into a boat from the bank alone.
bool Alcanza(const Bicho& cosa, const Bicho& actor) {
  if (!EnAguaHonda(cosa.GetSector()) || SabeHacer(actor, NADA_A_PUNTO)) return true;
  const auto orilla = EmbarqueDesdeTierra(actor, cosa);
  return orilla && !SinPasoHasta(actor, *orilla->sector);
}

bool CuelgaDeSuVentana(const DatosEscala& escala, const Bicho& actor) {
  const Transfer* const suya = GetTransferDeBicho(actor.GetObjetoUsado(Bicho::Uso::Ventana));
  return suya && escala.ventana &&
         (escala.ventana == suya->bicho || escala.ventana.Get() == suya->hermano.Get());
}

Gesto AtraviesaPuerta(const Bicho& cosa, const Bicho& actor) {
  if (cosa.tipo == TipoBicho::PUERTA && actor.personaje->clasesUsables & kUsoPuerta)
    return {CursorPuerta(cosa, actor), VerboPuerta(cosa, actor)};
  if (cosa.tipo == TipoBicho::PUERTASECTOR && actor.personaje->clasesUsables & kUsoPuertaSector)
    return {CursorPuertaSector(cosa, actor), VerboPuertaSector(cosa, actor)};
  return {};
}

Gesto Usa(const Bicho& cosa, const Bicho& actor, Clicado como) {
  using enum TipoBicho;
  const EstadoPersonaje& estado = *actor.personaje;
  if (PuedeDerribarPuerta(cosa, actor)) return {CursorPuerta(cosa, actor), VerboPuerta(cosa, actor)};
  if (!(cosa.clasesUso & estado.clasesUsables)) return {};
  if (cosa.mascaraInterfaz & kRasgoCortable) {
    if (const auto* const alambrada = cosa.Datos<DatosAlambrada>();
        alambrada && (alambrada->rota || alambrada->marca))
      return {};
    return actor.TieneObjetoDeTipo(TENAZAS) ? Gesto{Cursor::Corta, CORTA_ALAMBRADA}
                                            : Gesto{Cursor::SinTenazas};
  }
  switch (cosa.tipo) {
    case PUERTA:
    case PUERTASECTOR: return AtraviesaPuerta(cosa, actor);
    case VENTANA:
      if (const VerboOrden verbo = VerboVentana(cosa, actor, como.deprisa); verbo != VerboOrden::NULO)
        return {Cursor::PorVentana, verbo};
      return {};
    case ESCALA_ENROLLABLE:
    case ESCALA_SABANA:
      if (const auto* const escala = cosa.Datos<DatosEscala>(); !escala || !escala->desplegada || como.arriba)
        return {};
      [[fallthrough]];
    case ESCALA: return {Cursor::Escala, USA_ESCALA};
    case GANCHO:
      if (const auto* const escala = cosa.Datos<DatosEscala>(); !escala || !escala->usable || como.arriba)
        return {};
      return {Cursor::Escala, USA_GARFIO};
    case ACCESOESCALA: return {Cursor::Escala, USA_ACCESO_A_ESCALA};
    case POSTE: return {Cursor::Poste, USA_POSTE_CON_CABLE};
    case TRAMPOLIN: return {Cursor::Trampolin, USA_TRAMPOLIN};
    case VEHICULO_INTERIOR: return {Cursor::Monta, MONTA_INTERIOR_VEHICULO};
    case ASIENTO_CONDUCTOR: return {Cursor::Monta, SIENTATE_EN_CONDUCTOR};
    case ASIENTO_ARTILLERO: return {Cursor::Monta, SIENTATE_EN_ARTILLERO};
    case ESCOTILLA: return {Cursor::Usa, SAL_POR_ESCOTILLA};
    case RADIO:
    case RADIO_SIMPLE: return {Cursor::Usa, USA_RADIO};
    case CAJAFUERTE:
    case CAJA:
      if (const VerboOrden verbo = VerboCaja(cosa);
          verbo != VerboOrden::NULO && estado.Sabe(Habilidad::Ganzua))
        return {Cursor::Fuerza, verbo};
      return {};
    case TELEFONO: return {Cursor::Telefonea, USA_TELEFONO};
    case ESCONDITE:
    case ESCONDITEFOSA:
    case ASIENTOESCONDITE:
      if (const auto* const d = cosa.Datos<Escondite>(); d && d->Admite(actor))
        return {Cursor::Esconde, ESCONDETE};
      return {Cursor::NoEsconde};
    case INTERRUPTOR:
      if (const auto* const d = cosa.Datos<DatosInterruptor>(); d && d->tipo & estado.interruptores)
        return SinPasoHasta(actor, cosa) ? Gesto{Cursor::NoLlega} : Gesto{Cursor::Usa, USA_INTERRUPTOR};
      return {};
    default: return {};
  }
}

Gesto Recoge(const Bicho& cosa, const Bicho& actor) {
  const uint32_t clases = cosa.clasesRecogida;
  if (!(clases & actor.personaje->clasesRecogibles) || EnAguaHonda(cosa.GetSector())) return {};
  if (clases & (kRecogidaCuerpo | kRecogidaBulto | kRecogidaPerro)) {
    if (!actor.remolque || actor.remolque->Cuenta() > 0 || cosa.estado & Bicho::kAtendido) return {};
    if (clases & kRecogidaCuerpo) return {Cursor::CogeCuerpo, COGE_CADAVER};
    return {Cursor::Coge, clases & kRecogidaBulto ? TRANSPORTA_OBJETO : COGE_A_CANELO};
  }
  if (clases & kRecogidaBote) return {};
  if (const auto* const mochila = cosa.Datos<DatosMochila>(); mochila && cosa.tipo == TipoBicho::MOCHILA)
    return mochila->propietario == RosterAliados::IndiceDeBicho(actor) ? Gesto{Cursor::Coge, COGE_BICHO}
                                                                       : Gesto();
  if (const auto* const escala = cosa.Datos<DatosEscala>(); escala && escala->EnUso()) return {};
  return !cosa.dimensiones || actor.CabeObjeto(cosa) ? Gesto{Cursor::Coge, COGE_BICHO}
                                                     : Gesto{Cursor::NoCabe};
}

Gesto Trata(const Bicho& cosa, const Bicho& actor) {
  const EstadoPersonaje& estado = *actor.personaje;
  const uint32_t rasgos = cosa.mascaraInterfaz;
  const bool mueble =
      cosa.tipo == TipoBicho::ARMARIO || cosa.tipo == TipoBicho::CAJA || cosa.tipo == TipoBicho::CAJAFUERTE;
  if (mueble && rasgos & kRasgoRegistrable && estado.capacidades & EstadoPersonaje::kExamina)
    return {Cursor::Registra, EXAMINA_BICHO};
  if (rasgos & kRasgoLiberable && estado.capacidades & EstadoPersonaje::kPelea)
    return {Cursor::Habla, LIBERACHUSMA};
  if (rasgos & kRasgoInteractuable && !(cosa.estado & Bicho::kAtendido) &&
      SabeHacer(actor, INTERACTUO_CONTIGO)) {
    const Sector *aqui = SueloDePartida(actor), *alli = cosa.GetSector();
    return aqui && alli && SinPasoAPie(*aqui, *alli) ? Gesto{Cursor::Encerrado}
                                                     : Gesto{Cursor::Habla, INTERACTUO_CONTIGO};
  }
  if (rasgos & kRasgoDetonador && estado.capacidades & EstadoPersonaje::kDesactivaDetonadores)
    return {Cursor::Desactiva, DESACTIVA_DETONADOR};
  if (rasgos & kRasgoDeslumbrable && cosa.GetEscenario() == actor.GetEscenario() &&
      actor.TieneObjetoDeTipo(TipoBicho::ESPEJO) && SabeHacer(actor, DESLUMBRA_BICHO))
    return {Cursor::Deslumbra, DESLUMBRA_BICHO};
  if (std::ranges::count(estado.actuables, &cosa, &Ref<Bicho>::Get) > 0) return {Cursor::Usa, ACTUAR_SOBRE};
  return {};
}

// A ladder is climbed from either end.
bool SinPasoAEscala(const Bicho& cosa, const Bicho& actor) {
  const auto* const escala = cosa.Datos<DatosEscala>();
  const Sector* const arriba = escala ? escala->arriba.sector : nullptr;
  return SinPasoHasta(actor, cosa) && (!arriba || SinPasoHasta(actor, *arriba));
}

bool SinPasoAPuerta(const DatosPuertaSector& puerta, const Bicho& actor) {
  const auto aislado = [&](const PosicionMundo& lado) {
    return lado.sector && SinPasoHasta(actor, *lado.sector);
  };
  return aislado(puerta.puntoLadoA) && aislado(puerta.puntoLadoB);
}

// Windows and wire stand between two places as well, and seats inside what they belong to.
bool SinPasoParaUsar(VerboOrden verbo, const Bicho& cosa, const Bicho& actor) {
  switch (verbo) {
    case ABRE_CIERRA_PUERTA_INTERIOR: return SinPasoAPuerta(*cosa.Datos<DatosPuertaSector>(), actor);
    case USA_ESCALA: return SinPasoAEscala(cosa, actor);
    case USA_TRANSFER:
    case USA_POSTE_CON_CABLE:
    case USA_TRAMPOLIN:
    case USA_RADIO:
    case USA_TELEFONO:
    case ABRE_CAJA_FUERTE:
    case FUERZA_CAJA:
    case ESCONDETE: return SinPasoHasta(actor, cosa);
    default: return false;
  }
}

// A rope that hangs is taken in from above, where it lies then: one on a window from within.
Gesto RecogeSiLlega(const Bicho& cosa, const Bicho& actor) {
  const Gesto recogida = Recoge(cosa, actor);
  if (recogida.verbo == NULO) return recogida;
  const auto* const escala = cosa.Datos<DatosEscala>();
  const Sector* const arriba = escala && escala->desplegada ? escala->posicionGuardada.sector : nullptr;
  const bool sinPaso = arriba ? SinPasoHasta(actor, *arriba) : SinPasoHasta(actor, cosa);
  return sinPaso ? Gesto{Cursor::NoLlega} : recogida;
}

// A tool that is a rule from things to gestures, and walks where there is none.
class HerramientaDeGestos : public HerramientaAccion {
 public:
  bool EsObjetivoValido(Bicho& objetivo, Bicho& actor) const override {
    return &objetivo != &actor && Decide(objetivo, actor, {});
  }
  Cursor GetCursor(const InfoPuntero& info, Bicho& actor) const override {
    const Gesto gesto = Sobre(info, actor, false);
    return gesto ? gesto.cursor : CursorSinGesto(info, actor);
  }

 protected:
  virtual Gesto Decide(const Bicho& cosa, const Bicho& actor, Clicado como) const = 0;
  virtual Cursor CursorSinGesto(const InfoPuntero& info, Bicho& actor) const = 0;
  virtual Orden ClicSinGesto(const EventoEnVisor& e, Bicho&) const { return e.Anda(); }

 private:
  Gesto Sobre(const InfoPuntero& info, const Bicho& actor, bool deprisa) const {
    if (!info.bicho || info.bicho == &actor) return {};
    const auto* const escala = dynamic_cast<const Escala*>(info.bicho->zonaSeleccion.get());
    const PuntoEntero2 p{mates::Suelo(info.enImagen.x), mates::Suelo(info.enImagen.y)};
    return Decide(*info.bicho, actor, {deprisa, escala && escala->EnExtremoSuperior(info.proyeccion, p)});
  }
  Orden Clic(const EventoEnVisor& e, Bicho& actor) const final {
    const Gesto gesto = Sobre(e.info, actor, e.EsDoble());
    return gesto ? e.AlBicho(gesto.verbo) : ClicSinGesto(e, actor);
  }
};

// The panel takes it only for a thing or a wall that it accepts.
class HerramientaActuarSobre final : public HerramientaDeGestos {
 public:
  bool EsPuntoValido(const Area& zona, Bicho& actor) const override {
    return APie(actor) && (PuedeCruzarFachada(zona, actor) ||
                           (zona.tipo == Area::kMuroEscalable && SabeHacer(actor, ESCALA_MURO)));
  }

 private:
  static bool APie(const Bicho& actor) {
    using enum EstadoFisico;
    const EstadoFisico fisico = actor.estadoFisico;
    return (fisico == Andando || fisico == Agachado || fisico == PegadoPared) && !actor.GetObjetoUsado() &&
           !(actor.cautiverio & Bicho::kTorturado) &&
           !(actor.personaje->accion & EstadoPersonaje::kEscondido);
  }

  Gesto Decide(const Bicho& cosa, const Bicho& actor, Clicado como) const override {
    if (!APie(actor)) return {};
    if (EsAmordazable(cosa) && actor.personaje->capacidades & EstadoPersonaje::kAmordaza)
      return SinPasoHasta(actor, cosa) ? Gesto{Cursor::NoLlega} : Gesto{Cursor::Amordaza, AMORDAZA};
    if (PuedeMontar(cosa, actor)) {
      if (!Alcanza(cosa, actor)) return {Cursor::NoMonta};
      return SinPasoHasta(actor, cosa) ? Gesto{Cursor::NoLlega} : Gesto{Cursor::Monta, VerboParaMontar(cosa)};
    }
    if (PuedeServirArma(cosa, actor))
      return SinPasoHasta(actor, cosa) ? Gesto{Cursor::NoLlega} : Gesto{Cursor::Monta, USA_ARMA_ESTATICA};
    if (const Gesto uso = Usa(cosa, actor, como))
      return SinPasoParaUsar(uso.verbo, cosa, actor) ? Gesto{Cursor::NoLlega} : uso;
    if (como.arriba && cosa.tipo != TipoBicho::GANCHO) return {};
    if (const Gesto recogida = RecogeSiLlega(cosa, actor)) return recogida;
    const Gesto trato = Trata(cosa, actor);
    const bool deLejos = trato.verbo == NULO || trato.verbo == DESLUMBRA_BICHO;
    return !deLejos && SinPasoHasta(actor, cosa) ? Gesto{Cursor::NoLlega} : trato;
  }
  Cursor CursorSinGesto(const InfoPuntero& info, Bicho& actor) const override {
    return info.zona && EsPuntoValido(*info.zona, actor) ? Cursor::Trepa : Cursor::Suelo;
  }
  Orden ClicSinGesto(const EventoEnVisor& e, Bicho& actor) const override {
    if (e.info.zona && e.info.zona->tipo == Area::kFachada && EsPuntoValido(*e.info.zona, actor))
      return TrepaFachada(e);
    const auto* const muro = dynamic_cast<const Muro*>(e.info.zona);
    const auto lados = muro && EsPuntoValido(*muro, actor)
                           ? muro->PuntosAmbosLados(e.info.enImagen, e.info.proyeccion)
                           : std::nullopt;
    return lados ? Orden{ESCALA_MURO, e.EsDoble(), 0, DesdeSuLado(*lados, actor)} : e.Anda();
  }
  // He climbs up from its foot, and down from its top.
  static operandos::DosPuntos DesdeSuLado(const Muro::Lados& lados, const Bicho& actor) {
    const auto desnivel = [&](const PosicionMundo& lado) {
      return std::fabs(lado.punto.z - actor.GetPosicion().z);
    };
    return desnivel(lados.lejos) < desnivel(lados.cerca) ? operandos::DosPuntos{lados.lejos, lados.cerca}
                                                         : operandos::DosPuntos{lados.cerca, lados.lejos};
  }
  Orden ClicDerecho(const EventoEnVisor&, Bicho& actor) const override {
    const Orden orden = DejaPuesto(actor, {});
    return orden.verbo != NULO ? orden : Simple(DEJA_DE_IR);
  }
};

class HerramientaCogeBichoYCadaver final : public HerramientaDeGestos {
  Gesto Decide(const Bicho& cosa, const Bicho& actor, Clicado) const override {
    // A ladder that hangs from a window is pulled in from there.
    const auto* const escala =
        cosa.tipo == TipoBicho::ESCALA_ENROLLABLE ? cosa.Datos<DatosEscala>() : nullptr;
    const bool fuera = escala && escala->desplegada && escala->colgadaDeVentana;
    return fuera && !CuelgaDeSuVentana(*escala, actor) ? Gesto() : RecogeSiLlega(cosa, actor);
  }
  Cursor CursorSinGesto(const InfoPuntero&, Bicho&) const override { return Cursor::NoCoge; }
};

// Of a diver.
class HerramientaUsaTransferSumergido final : public HerramientaDeGestos {
 public:
  bool PuedeUsarse(const Bicho&) const override { return true; }

 private:
  Gesto Decide(const Bicho& cosa, const Bicho& actor, Clicado) const override {
    if (cosa.tipo == TipoBicho::PUERTA)
      return {CursorPuerta(cosa, actor), PuedeAbrirPuerta(cosa, actor) ? USA_TRANSFER_SUMERGIDO : NULO};
    if (cosa.tipo == TipoBicho::VENTANA) return {Cursor::PorVentana, USA_TRANSFER_SUMERGIDO};
    if (std::ranges::count(actor.personaje->actuables, &cosa, &Ref<Bicho>::Get) > 0)
      return {Cursor::Usa, ACTUAR_SOBRE};
    if (MinaSubmarinaIntacta(cosa) && RosterAliados::IndiceDeBicho(actor) == Rol::Lanchero)
      return {Cursor::Usa, DESACTIVA_MINA_MARINA};
    return cosa.clasesRecogida & kRecogidaBulto || cosa.estado & Bicho::kFueraDeJuego ? Gesto()
                                                                                      : Recoge(cosa, actor);
  }
  Cursor CursorSinGesto(const InfoPuntero& info, Bicho& actor) const override {
    return EnSuEscenario(info, actor) && SobreAutotransfer(info) ? Cursor::Paso : Cursor::Suelo;
  }
  Orden ClicSinGesto(const EventoEnVisor& e, Bicho& actor) const override {
    return EnSuEscenario(e.info, actor) ? e.Anda() : Orden();
  }
  Orden ClicDerecho(const EventoEnVisor&, Bicho&) const override { return Simple(DEJA_DE_IR); }
};

// He leans out of a window, and pulls in the ladder or the rope that hangs from it.
class HerramientaCogeBicho final : public HerramientaDeGestos {
 public:
  bool PuedeUsarse(const Bicho&) const override { return false; }
  bool SirveDondeEsta(const Bicho& actor) const override { return AsomadoAVentana(actor); }

 private:
  Gesto Decide(const Bicho& cosa, const Bicho& actor, Clicado) const override {
    const auto* const escala = cosa.Datos<DatosEscala>();
    if (!escala || !escala->SeRecoge() || !CuelgaDeSuVentana(*escala, actor)) return {};
    return {Cursor::Coge, escala->EnUso() ? NULO : COGE_BICHO};
  }
  Cursor CursorSinGesto(const InfoPuntero&, Bicho&) const override { return Cursor::Suelo; }
  Orden ClicSinGesto(const EventoEnVisor&, Bicho&) const override { return {}; }
  Orden ClicDerecho(const EventoEnVisor&, Bicho&) const override { return Simple(DEJA_DE_ASOMARTE); }
};

class HerramientaTiraMuerto final : public HerramientaDeGestos {
 public:
  bool PuedeUsarse(const Bicho&) const override { return false; }

 private:
  static bool SePuedeTirar(const Bicho& actor) {
    const Bicho* const cuerpo = actor.personaje->bichoCargado;
    return cuerpo && (cuerpo->estado & Bicho::kMuerto || cuerpo->marcas & kMarcaAmordazado);
  }

  Gesto Decide(const Bicho& cosa, const Bicho& actor, Clicado) const override {
    if (Gesto puerta = AtraviesaPuerta(cosa, actor)) {
      // No hand is free.
      if (puerta.verbo != USA_TRANSFER && puerta.verbo != ABRE_CIERRA_PUERTA_INTERIOR) puerta.verbo = NULO;
      return puerta;
    }
    const bool hueco = cosa.tipo == TipoBicho::VENTANA || cosa.tipo == TipoBicho::ACCESOESCALA ||
                       cosa.clasesUso & kUsoAdmiteCuerpo;
    return hueco && SePuedeTirar(actor) ? Gesto{Cursor::DejaCuerpo, TIRA_MUERTO} : Gesto();
  }
  Cursor CursorSinGesto(const InfoPuntero& info, Bicho& actor) const override {
    if (EnAguaHonda(info.lugar.sector) && SePuedeTirar(actor)) return Cursor::DejaCuerpo;
    return SobreAutotransfer(info) ? Cursor::Paso : Cursor::Carga;
  }
  Orden ClicSinGesto(const EventoEnVisor& e, Bicho& actor) const override {
    return SobreAgua(e.info) && SePuedeTirar(actor) ? e.AlPunto(TIRA_MUERTO_A_POS) : e.Anda();
  }
  // It stops him; once he stands, he puts the body down.
  Orden ClicDerecho(const EventoEnVisor&, Bicho& actor) const override {
    return SeMueve(actor) ? Simple(DEJA_DE_IR) : Orden{TIRA_MUERTO, false, 0, operandos::Objetivo{}};
  }
};

class HerramientaExaminaBicho final : public HerramientaDeGestos {
  Gesto Decide(const Bicho& cosa, const Bicho& actor, Clicado) const override {
    const Gesto examen = Examina(cosa, actor);
    const bool alPie = examen.verbo == EXAMINA_BICHO || examen.verbo == EXAMINA_INTERRUPTOR;
    return alPie && SinPasoHasta(actor, cosa) ? Gesto{Cursor::NoLlega} : examen;
  }
  static Gesto Examina(const Bicho& cosa, const Bicho& actor) {
    const bool persona = cosa.personaje || EsSoldado(cosa.tipo), atendido = cosa.estado & Bicho::kAtendido;
    const bool enRed = controlPersonajes && controlPersonajes->enRed;
    if (cosa.mascaraInterfaz & kRasgoRegistrable) {
      if (EsRivalEnPie(cosa, actor)) return {};
      if (enRed && (cosa.GetPortador() || cosa.GetRemolcador())) return {};
      if (!cosa.cuadriculaMochila || !actor.cuadriculaMochila || atendido) return {};
      return {persona ? Cursor::Cachea : Cursor::Registra, EXAMINA_BICHO};
    }
    if (cosa.mascaraInterfaz & kRasgoExaminable)
      return {Cursor::Examina, cosa.tipo == TipoBicho::INTERRUPTOR ? EXAMINA_INTERRUPTOR
                               : atendido                          ? NULO
                                                                   : EXAMINA_BICHO};
    const VerboOrden asomo = VerboAsomo(cosa, actor);
    return PuedeAsomarse(cosa, actor) && SabeHacer(actor, asomo) ? Gesto{Cursor::Asoma, asomo} : Gesto();
  }
  Cursor CursorSinGesto(const InfoPuntero&, Bicho&) const override { return Cursor::NoExamina; }
  Orden ClicSinGesto(const EventoEnVisor& e, Bicho& actor) const override {
    return CuelgaAnteVentanas(actor) ? Orden() : e.Anda();
  }
  Orden ClicDerecho(const EventoEnVisor&, Bicho& actor) const override {
    return Simple(SeMueve(actor) ? DEJA_DE_IR : DEJA_DE_EXAMINAR);
  }
};

// He looks through a window, a door or a hatch: a click goes on through it, the right button comes back.
class HerramientaCuelatePorTransferAsomado final : public HerramientaAccion {
 public:
  bool EsPuntoValido(const Area& zona, Bicho& actor) const override {
    return MiraAfuera(actor) && PuedeCruzarFachada(zona, actor);
  }
  Cursor GetCursor(const InfoPuntero& info, Bicho& actor) const override {
    switch (Salida(info, actor)) {
      case NULO: return Cursor::NoPuerta;
      case SAL_DE_VENTANA_A_ESCALA:
      case SAL_DE_VENTANA_A_GANCHO: return Cursor::Escala;
      case SAL_DE_VENTANA_A_CABLE: return Cursor::Cable;
      case SAL_DE_VENTANA_A_FACHADA: return Cursor::Trepa;
      default: return Cursor::PorVentana;
    }
  }
  bool PuedeUsarse(const Bicho&) const override { return true; }

 private:
  static bool MiraAfuera(const Bicho& actor) {
    return actor.GetObjetoUsado(Bicho::Uso::Ventana) && !CuelgaAnteVentanas(actor);
  }
  VerboOrden Salida(const InfoPuntero& info, Bicho& actor) const {
    const EstadoPersonaje& estado = *actor.personaje;
    const Transfer* const ventana = GetTransferDeBicho(actor.GetObjetoUsado(Bicho::Uso::Ventana));
    if (actor.estadoFisico == EstadoFisico::PasandoCable) return CUELATE_POR_TRANSFER_ASOMADO_EN_CABLE;
    if (actor.estadoFisico == EstadoFisico::EnFachada)
      return PuedeColarsePorVentana(*estado.transferAsomado, actor) ? CUELATE_POR_TRANSFER_ASOMADO_EN_PARED
                                                                    : NULO;
    if (const auto* const escala = info.bicho ? info.bicho->Datos<DatosEscala>() : nullptr;
        escala && MiraAfuera(actor) && CuelgaDeSuVentana(*escala, actor))
      return info.bicho->tipo == TipoBicho::GANCHO ? SAL_DE_VENTANA_A_GANCHO : SAL_DE_VENTANA_A_ESCALA;
    if (ventana && ventana->cable && !CuelgaAnteVentanas(actor) &&
        estado.accion2 & EstadoPersonaje::kACable && PuntoPantallaSobreCable(info, *ventana->cable))
      return SAL_DE_VENTANA_A_CABLE;
    if (info.zona && EsPuntoValido(*info.zona, actor)) return SAL_DE_VENTANA_A_FACHADA;
    if (!ventana || CuelgaAnteVentanas(actor) || PuedeColarsePorVentana(*estado.transferAsomado, actor))
      return CUELATE_POR_TRANSFER_ASOMADO;
    const Sector *const suelo = info.lugar.sector, *const otroLado = ventana->lugar.sector;
    const bool fuera = suelo && otroLado && suelo->escenario == otroLado->escenario;
    return fuera && estado.accion2 & EstadoPersonaje::kAlSuelo ? SAL_DE_VENTANA_A_SUELO : NULO;
  }
  Orden Clic(const EventoEnVisor& e, Bicho& actor) const override {
    return {Salida(e.info, actor), false, 0, operandos::Objetivo{actor.personaje->transferAsomado}};
  }
  Orden ClicDerecho(const EventoEnVisor&, Bicho& actor) const override {
    return Simple(actor.estadoFisico == EstadoFisico::EnFachada      ? DEJA_DE_ASOMARTE_A_TRANSFER_EN_PARED
                  : actor.estadoFisico == EstadoFisico::PasandoCable ? DEJA_DE_ASOMARTE_A_TRANSFER_EN_CABLE
                                                                     : DEJA_DE_ASOMARTE);
  }
};

const HerramientaActuarSobre actuarSobre;
const HerramientaCogeBichoYCadaver cogeBichoYCadaver;
const HerramientaUsaTransferSumergido sumergido;
const HerramientaCogeBicho cogeAsomado;
const HerramientaTiraMuerto tiraMuerto;
const HerramientaExaminaBicho examinaBicho;
const HerramientaCuelatePorTransferAsomado cuelateAsomado;

}  // namespace

const HerramientaAccion* HerramientaDeActuar(Herramienta cual) {
  switch (cual) {
    case Herramienta::ActuarSobre: return &actuarSobre;
    case Herramienta::CogeBichoYCadaver: return &cogeBichoYCadaver;
    case Herramienta::UsaTransferSumergido: return &sumergido;
    case Herramienta::CogeBicho: return &cogeAsomado;
    case Herramienta::TiraMuerto: return &tiraMuerto;
    case Herramienta::ExaminaBicho: return &examinaBicho;
    case Herramienta::CuelatePorTransferAsomado: return &cuelateAsomado;
    default: return nullptr;
  }
}
