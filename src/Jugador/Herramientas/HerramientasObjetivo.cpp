// The tools that a character takes up to somebody or something, and walks with anywhere else.
#include <algorithm>
#include <utility>

#include "Cosas/Armas/Blancos.h"
#include "Cuerpo/Escena/LugarDePaso.h"
#include "Gente/Acciones/AccionesPertrechos.h"
#include "Jugador/Herramientas/ConsultasEquipo.h"
#include "Jugador/Herramientas/Familias.h"
#include "Jugador/Herramientas/UsoObjetos.h"
#include "Mundo/Bicho/DatosPuertaSector.h"
#include "Mundo/Bicho/DatosValla.h"
#include "Mundo/Bicho/EstadoPersonaje.h"
#include "Mundo/Bicho/MarcasIndefenso.h"
#include "Mundo/Bicho/Transfer.h"
#include "Mundo/Geometria/Areas.h"
#include "Mundo/Mundo.h"
#include "Mundo/Suelo/Escenario.h"
#include "Mundo/Suelo/Geometria.h"
#include "Mundo/Suelo/Sector.h"

namespace {

using enum VerboOrden;

bool EnPie(const Bicho& bicho) { return !(bicho.estado & Bicho::kFueraDeJuego); }

bool Acuchillable(const Bicho& objetivo, const Bicho& actor) {
  return objetivo.mascaraInterfaz & kRasgoAcuchillable && !SonCompaneros(objetivo, actor);
}
bool SoldadoEnPie(const Bicho& objetivo, const Bicho&) { return EsSoldado(objetivo.tipo) && EnPie(objetivo); }
bool Amordazable(const Bicho& objetivo, const Bicho&) { return EsAmordazable(objetivo); }

bool EnemigoEnPie(const Bicho& objetivo, const Bicho&) {
  return EnPie(objetivo) && (EsSoldado(objetivo.tipo) ||
                             (objetivo.tipo == TipoBicho::CHUSMA && objetivo.GetBando() == Bando::Aleman));
}

bool Atontable(const Bicho& objetivo, const Bicho& actor) {
  return EnemigoEnPie(objetivo, actor) && AtontaConLosPunos(actor);
}

bool Guiable(const Bicho& objetivo, const Bicho& actor) {
  constexpr float kDistanciaCuadrada = 100000;
  return objetivo.marcas & kMarcaNino && objetivo.GetEscenario() == actor.GetEscenario() &&
         LongitudCuadrada(objetivo.GetPosicion() - actor.GetPosicion()) < kDistanciaCuadrada;
}

bool Curable(const Bicho& objetivo, const Bicho& actor) {
  if (objetivo.cautiverio & Bicho::kMalherido)
    return objetivo.personaje && objetivo.personaje->estado == EstadoPersonaje::Estado::Caido;
  const bool suyo = objetivo.GetBandoInicial() == actor.GetBandoInicial() || actor.marcas & kMarcaEspia;
  if (!suyo || objetivo.vida == objetivo.vidaMaxima || objetivo.tipo == TipoBicho::CHUSMA) return false;
  return EnPie(objetivo) || PuedeRevivir(objetivo);
}

bool Cortable(const Bicho& objetivo, const Bicho&) {
  const auto* const alambrada = objetivo.Datos<DatosAlambrada>();
  return objetivo.mascaraInterfaz & kRasgoCortable && !(alambrada && (alambrada->rota || alambrada->marca));
}

bool Forzable(const Bicho& objetivo, const Bicho&) {
  if (const auto* const puerta = objetivo.Datos<DatosPuerta>())
    return puerta->cerradaConLlave && puerta->forzable;
  if (VerboCaja(objetivo) != NULO) return true;
  const auto* const interior = objetivo.Datos<DatosPuertaSector>();
  return interior && (interior->retenida || interior->bloqueada);
}

bool Candado(const Bicho& objetivo, const Bicho&) {
  const auto* const puerta = objetivo.Datos<DatosPuerta>();
  return puerta && puerta->candada;
}

bool Narcotizable(const Bicho& objetivo, const Bicho& actor) {
  const Bicho* const pastillas = actor.BuscaObjetoDeTipo(TipoBicho::NARCOTICOS);
  return pastillas && objetivo.mascaraInterfaz & kRasgoNarcotizable &&
         NarcoticoAplicable(*pastillas, objetivo);
}

bool Interrogable(const Bicho& objetivo, const Bicho&) {
  return objetivo.mascaraInterfaz & kRasgoInterrogable;
}

bool VentanaLibre(const Bicho& objetivo, const Bicho& actor) {
  return objetivo.tipo == TipoBicho::VENTANA && PuedeAsomarse(objetivo, actor);
}

// The sight is put into it from inside.
bool VentanaParaApuntar(const Bicho& objetivo, const Bicho&) {
  const Transfer* const ventana = GetTransferDeBicho(&objetivo);
  return ventana && !ventana->EstaOcupado() && !ventana->bloqueado && objetivo.GetSector() &&
         ConCamaraSubjetiva(objetivo.GetLugar());
}

bool ConBote(const Bicho& objetivo, const Bicho&) { return objetivo.clasesRecogida & kRecogidaBote; }

// Where one stands to knock on a wall that the mission lists: on the ground before it, by its nearest edge
// that runs along the wall. One between two pieces of ground may be as near.
std::optional<operandos::Borde> PieDePared(const InfoPuntero& info) {
  constexpr float kDelante = 12;
  const auto* const pared = dynamic_cast<const ParedGolpeable*>(info.zona);
  const auto centro = pared ? pared->PuntoEnZona(info.enImagen, info.proyeccion) : std::nullopt;
  const Escenario* const escenario = centro ? mundo->GetEscenario(pared->escenario) : nullptr;
  if (!escenario) return std::nullopt;
  const Punto2 haciaElla = geometria::Direccion(pared->angulo);
  const Punto2 p = EnPlanta(centro->punto), delante = p - haciaElla * kDelante;
  Sector* const suelo = escenario->GetSectorBajoPunto({delante.x, delante.y, centro->punto.z});
  if (!suelo || suelo->bordes.empty()) return std::nullopt;
  BordeSector& borde = *std::ranges::min_element(suelo->bordes, {}, [&](const BordeSector& b) {
    const bool deLado = ProductoEscalar(b.Normal(), haciaElla) > -0.7f;
    return std::pair(deLado, LongitudCuadrada(b.PuntoMasCercano(p) - p));
  });
  return operandos::Borde{{suelo->EnSuelo(delante), suelo}, &borde};
}

class HerramientaDeObjetivo : public HerramientaAccion {
 public:
  using Prueba = bool (*)(const Bicho& objetivo, const Bicho& actor);
  constexpr HerramientaDeObjetivo(Prueba p, VerboOrden v, Cursor s, Cursor n, VerboOrden d = NULO)
      : vale(p), verbo(v), deja(d), si(s), no(n) {}

  bool EsObjetivoValido(Bicho& objetivo, Bicho& actor) const override { return vale(objetivo, actor); }
  Cursor GetCursor(const InfoPuntero& info, Bicho& actor) const override {
    if (!SenalaObjetivo(info, actor)) return no;
    const bool persona = EsSoldado(info.bicho->tipo) || info.bicho->personaje;
    return persona && SinPasoHasta(actor, *info.bicho) ? Cursor::NoLlega : si;
  }

 protected:
  Orden Clic(const EventoEnVisor& e, Bicho& actor) const override {
    return SenalaObjetivo(e.info, actor) ? e.AlBicho(verbo) : e.Anda();
  }
  Orden ClicDerecho(const EventoEnVisor& e, Bicho& actor) const override {
    return deja != NULO ? Simple(deja) : HerramientaAccion::ClicDerecho(e, actor);
  }

 private:
  Prueba vale;
  VerboOrden verbo, deja;  // the second is that of the right button, where it does more than stop him
  Cursor si, no;
};

// The fists also knock on walls; a double click is a hard knock.
const class HerramientaAtonta final : public HerramientaDeObjetivo {
 public:
  constexpr HerramientaAtonta()
      : HerramientaDeObjetivo(Atontable, ATONTA, Cursor::Atonta, Cursor::NoAtonta) {}
  bool EsPuntoValido(const Area& zona, Bicho& actor) const override {
    return zona.tipo == Area::kParedGolpeable && SabeHacer(actor, GOLPEA_PARED);
  }
  Cursor GetCursor(const InfoPuntero& info, Bicho& actor) const override {
    return Pared(info, actor) ? Cursor::Atonta : HerramientaDeObjetivo::GetCursor(info, actor);
  }

 private:
  std::optional<operandos::Borde> Pared(const InfoPuntero& info, Bicho& actor) const {
    if (SenalaObjetivo(info, actor) || !SabeHacer(actor, GOLPEA_PARED)) return std::nullopt;
    if (info.lugar.sector && info.borde && info.borde->opciones & BordeSector::kGolpeable)
      return operandos::Borde{info.lugar, info.borde};
    return PieDePared(info);
  }
  Orden Clic(const EventoEnVisor& e, Bicho& actor) const override {
    const std::optional<operandos::Borde> pared = Pared(e.info, actor);
    if (!pared) return HerramientaDeObjetivo::Clic(e, actor);
    const BordeSector* const suya = actor.personaje->paredActual;
    const bool desdeElla = suya && suya->grupoPared == pared->borde->grupoPared;
    const VerboOrden golpe = desdeElla ? GOLPEA_PARED_DESDE_PARED : GOLPEA_PARED,
                     fuerte = desdeElla ? GOLPEA_FUERTE_PARED_DESDE_PARED : GOLPEA_FUERTE_PARED;
    return {e.EsDoble() ? fuerte : golpe, e.EsDoble(), 0, *pared};
  }
} atonta;

const class HerramientaAsomateATransfer final : public HerramientaDeObjetivo {
 public:
  constexpr HerramientaAsomateATransfer()
      : HerramientaDeObjetivo(PuedeAsomarse, ASOMATE_A_TRANSFER, Cursor::Asoma, Cursor::NoAsoma) {}

 private:
  Orden Clic(const EventoEnVisor& e, Bicho& actor) const override {
    if (SenalaObjetivo(e.info, actor)) return e.AlBicho(VerboAsomo(*e.info.bicho, actor));
    return CuelgaAnteVentanas(actor) ? Orden() : e.Anda();
  }
} asomate;

const class HerramientaFuerzaCerradura final : public HerramientaDeObjetivo {
 public:
  constexpr HerramientaFuerzaCerradura()
      : HerramientaDeObjetivo(Forzable, FUERZA_CERRADURA, Cursor::Fuerza, Cursor::NoFuerza) {}

 private:
  Orden Clic(const EventoEnVisor& e, Bicho& actor) const override {
    const VerboOrden caja = e.info.bicho ? VerboCaja(*e.info.bicho) : NULO;
    return caja != NULO ? e.AlBicho(caja) : HerramientaDeObjetivo::Clic(e, actor);
  }
} ganzua;

// It acts when the button is let go.
const class HerramientaUsarcomidapeces final : public HerramientaAccion {
  bool EsObjetivoValido(Bicho& objetivo, Bicho&) const override {
    return objetivo.tipo == TipoBicho::ARPON_PECES;
  }
  bool SirveDondeEsta(const Bicho& actor) const override {
    return actor.estadoFisico == EstadoFisico::Nadando || actor.estadoFisico == EstadoFisico::Buceando;
  }
  Cursor GetCursor(const InfoPuntero& info, Bicho& actor) const override {
    return SenalaObjetivo(info, actor) ? Cursor::ComidaPeces : Cursor::NoComidaPeces;
  }
  Orden Clic(const EventoEnVisor&, Bicho&) const override { return {}; }
  Orden AlSoltar(const EventoEnVisor& e, Bicho& actor) const override {
    return SenalaObjetivo(e.info, actor) ? e.AlBicho(USARCOMIDAPECES) : e.Anda();
  }
} comidaPeces{};

const struct {
  Herramienta numero;
  HerramientaDeObjetivo herramienta;
} kHerramientas[] = {
    {Herramienta::Acuchilla, {Acuchillable, ACUCHILLA, Cursor::Acuchilla, Cursor::NoAcuchilla}},
    {Herramienta::RompeCuello, {SoldadoEnPie, ROMPE_CUELLO, Cursor::RompeCuello, Cursor::NoRompeCuello}},
    {Herramienta::UsaJeringuilla,
     {SoldadoEnPie, USA_JERINGUILLA, Cursor::Jeringuilla, Cursor::NoJeringuilla}},
    {Herramienta::Narcotiza, {Narcotizable, NARCOTIZA_A_BICHO, Cursor::Narcotiza, Cursor::NoNarcotiza}},
    {Herramienta::Amordaza, {Amordazable, AMORDAZA, Cursor::Amordaza, Cursor::NoAmordaza}},
    {Herramienta::CuraABicho, {Curable, CURA_A_BICHO, Cursor::Cura, Cursor::NoCura}},
    {Herramienta::CortaAlambrada, {Cortable, CORTA_ALAMBRADA, Cursor::Corta, Cursor::NoCorta}},
    {Herramienta::AtontaConBotella, {EnemigoEnPie, ATONTA, Cursor::Botellazo, Cursor::NoBotellazo}},
    {Herramienta::MandaQueTeSiga, {Guiable, MANDA_QUE_TE_SIGA, Cursor::Sigueme, Cursor::NoSigueme}},
    {Herramienta::MandaQueEspere, {Guiable, MANDA_QUE_ESPERE, Cursor::Quedate, Cursor::NoQuedate}},
    {Herramienta::Interroga, {Interrogable, INTERROGA_A_BICHO, Cursor::Interroga, Cursor::NoInterroga}},
    {Herramienta::ApuntaPorTransfer,
     {VentanaParaApuntar, APUNTA_POR_TRANSFER, Cursor::Apunta, Cursor::NoApunta,
      DEJA_DE_APUNTAR_POR_TRANSFER}},
    {Herramienta::VigilaEnVentana,
     {VentanaLibre, VIGILA_EN_VENTANA, Cursor::Vigila, Cursor::NoVigila, DEJA_DE_VIGILAR_EN_VENTANA}},
    {Herramienta::CogeZodiak, {ConBote, COGE_BICHO, Cursor::CogeBote, Cursor::NoCogeBote}},
    {Herramienta::AbreConLlave, {Candado, ABRE_CON_LLAVE, Cursor::Llave, Cursor::NoLlave}},
};

}  // namespace

bool EsAmordazable(const Bicho& bicho) {
  return bicho.marcas & kMarcasSinSentido &&
         !(bicho.tipo == TipoBicho::CHUSMA && bicho.GetBando() == Bando::Aleman);
}

const HerramientaAccion* HerramientaDeObjetivos(Herramienta cual) {
  if (cual == Herramienta::Atonta) return &atonta;
  if (cual == Herramienta::AsomateATransfer) return &asomate;
  if (cual == Herramienta::FuerzaCerradura) return &ganzua;
  if (cual == Herramienta::UsaComidaPeces) return &comidaPeces;
  for (const auto& fila : kHerramientas)
    if (fila.numero == cual) return &fila.herramienta;
  return nullptr;
}
