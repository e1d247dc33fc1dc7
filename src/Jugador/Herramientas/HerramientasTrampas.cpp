// The tools of traps and decoys, and of the specialists' gear.
#include "Cosas/Armas/Blancos.h"
#include "Cosas/Armas/ComporExplosivos.h"
#include "Cosas/Armas/CondicionesAccion.h"
#include "Gente/Acciones/AccionesPertrechos.h"
#include "Jugador/Herramientas/ConsultasEquipo.h"
#include "Jugador/Herramientas/Familias.h"
#include "Mundo/Bicho/DatosPuerta.h"
#include "Mundo/Bicho/Transfer.h"
#include "Mundo/Suelo/Escenario.h"

namespace {

using enum VerboOrden;

bool SueloSeco(const Sector& sector) { return !sector.EsAgua() && !sector.Es(Sector::kFueraMapa); }
bool SueloPisable(const Sector& sector) { return SueloSeco(sector) && sector.Es(Sector::kTransitable); }
bool SueloBlando(const Sector& sector) { return sector.Es(Sector::kEnterrable); }

struct FilaSuelo {
  bool (*vale)(const Sector&);
  VerboOrden verbo;
  Cursor si, no;
  bool oAnda = false;
  bool vaSolo = false;  // he doesn't carry it there
};

class HerramientaPonEnSuelo final : public HerramientaAccion {
 public:
  explicit constexpr HerramientaPonEnSuelo(const FilaSuelo& f) : fila(f) {}

  Cursor GetCursor(const InfoPuntero& info, Bicho& actor) const override {
    return Vale(SitioALaVista(info), actor) ? fila.si : fila.no;
  }

 private:
  bool Vale(const PosicionMundo& sitio, const Bicho& actor) const {
    return sitio.sector && fila.vale(*sitio.sector) && (fila.vaSolo || !SinPasoHasta(actor, *sitio.sector));
  }
  Orden Clic(const EventoEnVisor& e, Bicho& actor) const override {
    if (e.EsDoble() && fila.verbo == USA_MUNECO) return {};  // its first click has sent it off
    const PosicionMundo sitio = SitioALaVista(e.info);
    return Vale(sitio, actor) ? e.A(sitio, fila.verbo) : fila.oAnda ? e.Anda() : Orden();
  }

  FilaSuelo fila;
};

// A click for each end.
class HerramientaTiendeTrampaCable final : public HerramientaAccion {
 public:
  Cursor GetCursor(const InfoPuntero& info, Bicho& actor) const override {
    constexpr float kMinimo = 20, kMaximo = 300;
    if (!EnSuEscenario(info, actor) || !SueloPisable(*info.lugar.sector) ||
        SinPasoHasta(actor, *info.lugar.sector))
      return Cursor::NoCable;
    if (!(actor.personaje->accion & EstadoPersonaje::kPuntoTrampaCable)) return Cursor::EmpiezaCable;
    const PosicionMundo& inicio = actor.personaje->puntoTrampaCable;
    const float d2 = LongitudCuadrada(info.lugar.punto - inicio.punto);
    const bool llega = d2 >= kMinimo * kMinimo && d2 <= kMaximo * kMaximo && inicio.sector &&
                       Escenario::PasoRectoPosible(inicio.punto, info.lugar.punto, inicio.sector, {});
    return llega ? Cursor::TiendeCable : Cursor::NoCable;
  }
  bool PuedeUsarse(const Bicho&) const override { return true; }

 private:
  Orden Clic(const EventoEnVisor& e, Bicho& actor) const override {
    const Cursor cursor = GetCursor(e.info, actor);
    if (cursor == Cursor::NoCable) return {};
    return e.AlPunto(cursor == Cursor::EmpiezaCable ? RECUERDA_PUNTO_TRAMPA_CABLE : TIENDE_TRAMPA_CABLE);
  }
  Orden ClicDerecho(const EventoEnVisor&, Bicho&) const override { return Simple(ANULA_TENDER_TRAMPA_CABLE); }
};

class HerramientaUsaBombaHumo final : public HerramientaAccion {
 public:
  bool EsObjetivoValido(Bicho& objetivo, Bicho&) const override {
    const auto* ventana = objetivo.Datos<Transfer>();
    return ventana && ventana->Puede(Transfer::kTieneSuelo);
  }
  Cursor GetCursor(const InfoPuntero& info, Bicho& actor) const override {
    if (SenalaObjetivo(info, actor)) return Cursor::HumoPorVentana;
    return EnSuEscenario(info, actor) ? Cursor::Humo : Cursor::NoHumo;
  }

 private:
  Orden Clic(const EventoEnVisor& e, Bicho& actor) const override {
    if (SenalaObjetivo(e.info, actor)) return e.AlBicho(USA_BOMBA_HUMO_EN_VENTANA);
    return EnSuEscenario(e.info, actor) ? e.AlPunto(USA_BOMBA_HUMO) : Orden();
  }
};

class HerramientaDesactivaExplosivo final : public HerramientaAccion {
 public:
  bool EsObjetivoValido(Bicho& objetivo, Bicho&) const override { return MinaDesactivable(objetivo); }
  Cursor GetCursor(const InfoPuntero& info, Bicho& actor) const override {
    return SenalaObjetivo(info, actor) ? Cursor::Desactiva : Cursor::Detecta;
  }

 private:
  Orden Clic(const EventoEnVisor& e, Bicho& actor) const override {
    if (e.EsDoble()) return {};
    return SenalaObjetivo(e.info, actor) ? e.AlBicho(DESACTIVA_EXPLOSIVO)
                                         : e.AlPunto(VETE_A_PUNTO_DETECTANDO);
  }
};

class HerramientaAbreConSoplete final : public HerramientaAccion {
 public:
  bool EsObjetivoValido(Bicho& objetivo, Bicho& actor) const override {
    if (const auto* ventana = objetivo.Datos<Transfer>()) return ventana->bloqueado;
    if (const auto* puerta = objetivo.Datos<DatosPuerta>()) return puerta->soldada;
    return EsSoldado(objetivo.tipo) && !(objetivo.estado & Bicho::kFueraDeJuego) && SopleteQuema(actor);
  }
  Cursor GetCursor(const InfoPuntero& info, Bicho& actor) const override {
    return SenalaObjetivo(info, actor) ? Cursor::Soplete : Cursor::NoSoplete;
  }

 private:
  Orden Clic(const EventoEnVisor& e, Bicho& actor) const override {
    if (!SenalaObjetivo(e.info, actor)) return e.Anda();
    return e.AlBicho(EsSoldado(e.info.bicho->tipo) ? SOPLETEA_BICHO : ABRE_CON_SOPLETE);
  }
};

// It burns while the button is held.
class HerramientaDisparaLanzallamas final : public HerramientaAccion {
 public:
  Cursor GetCursor(const InfoPuntero&, Bicho&) const override { return Cursor::Lanzallamas; }
  Orden ApuntaAPunto(const EventoEnVisor& e, Bicho& actor) const override {
    const bool sigue =
        actor.personaje->accion & EstadoPersonaje::kApuntando && EnSuEscenarioDeTiro(e.info, actor);
    return sigue ? e.AlPunto(APUNTA_A_DIRECCION) : Orden();
  }
  bool PuedeUsarse(const Bicho&) const override { return true; }
  bool SirveDondeEsta(const Bicho& actor) const override { return AsomadoAVentana(actor); }

 private:
  Orden Clic(const EventoEnVisor& e, Bicho& actor) const override {
    return EnSuEscenarioDeTiro(e.info, actor) ? e.AlPunto(DISPARA_LANZALLAMAS) : Orden();
  }
  Orden FinDeClic() const override { return Simple(DEJA_DISPARAR_LANZALLAMAS); }
};

class HerramientaLanzaCuchilloABicho final : public HerramientaAccion {
 public:
  bool EsObjetivoValido(Bicho& objetivo, Bicho& actor) const override {
    return objetivo.mascaraInterfaz & kRasgoAcuchillable && !SonCompaneros(objetivo, actor);
  }
  Cursor GetCursor(const InfoPuntero& info, Bicho& actor) const override {
    if (!EnSuEscenarioDeTiro(info, actor) || info.lugar.sector->suelo == TipoSuelo::Agua)
      return Cursor::NoLanzaCuchillo;
    if (Acierta(info, actor) || AciertaAlDoble(info, actor)) return Cursor::LanzaCuchillo;
    return CompruebaAccionPos(Ataque::ALIADO_LANZA_CUCHILLO_POS, actor, info.lugar.punto)
               ? Cursor::CuchilloLlega
               : Cursor::NoLanzaCuchillo;
  }
  bool PuedeUsarse(const Bicho&) const override { return true; }
  bool SirveDondeEsta(const Bicho& actor) const override { return AsomadoAVentana(actor); }

 private:
  bool AciertaAlDoble(const InfoPuntero& info, Bicho& actor) const {
    const DummyBicho* const doble = DobleALaVista(info.doble);
    return doble && EsObjetivoValido(*info.doble, actor) &&
           CompruebaAccionDestino(Ataque::ALIADO_LANZA_CUCHILLO_BICHO, actor, *doble);
  }
  bool Acierta(const InfoPuntero& info, Bicho& actor) const {
    return SenalaObjetivo(info, actor) &&
           CompruebaAccion(Ataque::ALIADO_LANZA_CUCHILLO_BICHO, actor, *info.bicho);
  }
  Orden Clic(const EventoEnVisor& e, Bicho& actor) const override {
    if (Acierta(e.info, actor)) return e.AlBicho(LANZA_CUCHILLO_A_BICHO);
    return AciertaAlDoble(e.info, actor) ? e.AlDoble(LANZA_CUCHILLO_A_DUMMY) : Orden();
  }
  Orden ClicDerecho(const EventoEnVisor&, Bicho&) const override { return {}; }
};

// From a window, or over a ledge.
class HerramientaDejaEscala final : public HerramientaAccion {
 public:
  constexpr HerramientaDejaEscala(VerboOrden ventana, VerboOrden borde, Cursor s, Cursor n)
      : porVentana(ventana), porBorde(borde), si(s), no(n) {}

  // Sheets needn't reach the ground.
  bool EsObjetivoValido(Bicho& objetivo, Bicho&) const override {
    const Transfer* const ventana = GetTransferDeBicho(&objetivo);
    return ventana && (porBorde == DEJA_ESCALA_SABANA || ventana->PuedeDesenrollarEscala());
  }
  Cursor GetCursor(const InfoPuntero& info, Bicho& actor) const override {
    return SenalaObjetivo(info, actor) || SenalaBorde(info) ? si : no;
  }
  bool PuedeUsarse(const Bicho&) const override { return true; }

 private:
  static bool SenalaBorde(const InfoPuntero& info) {
    return info.borde && info.lugar.sector &&
           info.borde->PuedeDesplegarEscala(EnPlanta(info.lugar.punto), true);
  }
  Orden Clic(const EventoEnVisor& e, Bicho& actor) const override {
    if (SenalaObjetivo(e.info, actor)) return e.AlBicho(porVentana);
    return SenalaBorde(e.info) ? e.AlBorde(porBorde) : Orden();
  }

  VerboOrden porVentana, porBorde;
  Cursor si, no;
};

const HerramientaDejaEscala dejaEscala(SACA_ESCALA_POR_VENTANA, DEJA_ESCALA, Cursor::DejaEscala,
                                       Cursor::NoDejaEscala);
const HerramientaDejaEscala dejaSabana(SACA_ESCALA_SABANA_POR_VENTANA, DEJA_ESCALA_SABANA, Cursor::DejaSabana,
                                       Cursor::NoDejaSabana);
const HerramientaPonEnSuelo senuelo({SueloSeco, PON_SENUELO, Cursor::Senuelo, Cursor::NoSenuelo});
const HerramientaPonEnSuelo muneco({SueloPisable, USA_MUNECO, Cursor::Muneco, Cursor::NoMuneco, false, true});
const HerramientaPonEnSuelo cepo({SueloSeco, PON_CEPO, Cursor::Cepo, Cursor::NoCepo});
const HerramientaPonEnSuelo pala({SueloBlando, EXCAVA_TRAMPA_FOSO, Cursor::Excava, Cursor::NoExcava, true});
const HerramientaTiendeTrampaCable cable;
const HerramientaUsaBombaHumo humo;
const HerramientaDesactivaExplosivo detector;
const HerramientaAbreConSoplete soplete;
const HerramientaDisparaLanzallamas lanzallamas;
const HerramientaLanzaCuchilloABicho cuchillo;

}  // namespace

const HerramientaAccion* HerramientaDeTrampas(Herramienta cual) {
  switch (cual) {
    case Herramienta::DejaEscala: return &dejaEscala;
    case Herramienta::DejaEscalaSabana: return &dejaSabana;
    case Herramienta::PonSenuelo: return &senuelo;
    case Herramienta::UsaMuneco: return &muneco;
    case Herramienta::PonCepo: return &cepo;
    case Herramienta::ExcavaTrampaFoso: return &pala;
    case Herramienta::TiendeTrampaCable: return &cable;
    case Herramienta::UsaBombaHumo: return &humo;
    case Herramienta::DesactivaExplosivo: return &detector;
    case Herramienta::AbreConSoplete: return &soplete;
    case Herramienta::DisparaLanzallamas: return &lanzallamas;
    case Herramienta::LanzaCuchillo: return &cuchillo;
    default: return nullptr;
  }
}
