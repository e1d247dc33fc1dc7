// The tools of those who dive, hang from a cable or a facade, handle the hook or follow at somebody's back.
#include "Cuerpo/Peaton/MotorPeaton.h"
#include "Gente/Acciones/AccionesAcrobacias.h"
#include "Gente/Acciones/AccionesSigilo.h"
#include "Gente/Equipo/ComporUsuario.h"
#include "Jugador/Herramientas/ConsultasEquipo.h"
#include "Jugador/Herramientas/Familias.h"
#include "Mundo/Bicho/EstadoPersonaje.h"
#include "Mundo/Bicho/Transfer.h"
#include "Mundo/Geometria/Areas.h"
#include "Mundo/Geometria/Cable.h"
#include "Mundo/Geometria/DatosFachada.h"
#include "Mundo/Suelo/Geometria.h"
#include "Mundo/Suelo/Sector.h"

namespace {

using enum VerboOrden;

// Null unless he could climb in by it.
const Transfer* VentanaAbierta(const Bicho& ventana, const Bicho& actor) {
  const Transfer* const d = GetTransferDeBicho(&ventana);
  const bool pasa = d && !d->bloqueado && !d->EstaOcupado() && d->Puede(Transfer::kPasa) &&
                    (!d->soloCanijos || actor.estado & Bicho::kCanijo);
  return pasa && ventana.GetEscenario() == actor.GetEscenario() ? d : nullptr;
}

class HerramientaBuceaAPunto final : public HerramientaAccion {
 public:
  Cursor GetCursor(const InfoPuntero& info, Bicho&) const override {
    return SobreAutotransfer(info) ? Cursor::Paso : Cursor::Suelo;
  }
  bool PuedeUsarse(const Bicho&) const override { return true; }

 private:
  Orden Clic(const EventoEnVisor& e, Bicho&) const override {
    return e.info.lugar.sector && e.info.lugar.sector->EsAgua() ? e.AlPunto(BUCEA_A_PUNTO) : Orden();
  }
  Orden ClicDerecho(const EventoEnVisor&, Bicho&) const override { return Simple(PARA_BUCEAR); }
};

// Also for one who hangs from the cable that passes before a window.
class HerramientaGotoInicioCable final : public HerramientaAccion {
 public:
  bool EsObjetivoValido(Bicho& objetivo, Bicho& actor) const override {
    const Transfer* const ventana = VentanaAbierta(objetivo, actor);
    const Cable* const cable = CableDe(actor);
    if (!cable) return ventana && (ventana->canalon || (ventana->Hermano() && ventana->Hermano()->canalon));
    return cable->LlegaA(objetivo) && (ventana || objetivo.tipo == TipoBicho::POSTE);
  }
  Cursor GetCursor(const InfoPuntero& info, Bicho& actor) const override {
    if (!SenalaObjetivo(info, actor)) return Cursor::Cable;
    return info.bicho->tipo == TipoBicho::POSTE ? Cursor::Poste : Cursor::PorVentana;
  }
  bool PuedeUsarse(const Bicho&) const override { return false; }

 private:
  static const Cable* CableDe(const Bicho& actor) {
    return PeatonDe(actor) ? PeatonDe(actor)->GetCable() : nullptr;
  }
  Orden Clic(const EventoEnVisor& e, Bicho& actor) const override {
    const Cable* const cable = CableDe(actor);
    if (SenalaObjetivo(e.info, actor))
      return e.AlBicho(!cable                                   ? CUELATE_POR_TRANSFER_DESDE_CANALON
                       : e.info.bicho->tipo == TipoBicho::POSTE ? USA_POSTE_CON_CABLE
                                                                : CUELATE_POR_TRANSFER_DESDE_CABLE);
    if (!cable || e.info.escenario != actor.GetEscenario()) return {};
    const ProyeccionVista& vista = e.info.proyeccion;
    const Punto2 hacia = e.info.enImagen - vista.Proyecta(actor.GetPosicion());
    const Punto2 tendido = vista.Proyecta(cable->NodoDe(Cable::kFin).Cima()) -
                           vista.Proyecta(cable->NodoDe(Cable::kInicio).Cima());
    const bool alFin = hacia.x != 0 && tendido.x != 0 ? hacia.x * tendido.x > 0 : hacia.y * tendido.y > 0;
    return {alFin ? GOTO_FIN_CABLE : GOTO_INICIO_CABLE, e.EsDoble(), 0, {}};
  }
  Orden ClicDerecho(const EventoEnVisor&, Bicho& actor) const override {
    return Simple(CableDe(actor) ? DEJA_CABLE : DEJA_CANALON);
  }
};

class HerramientaMuevetePorPared final : public HerramientaAccion {
 public:
  bool EsObjetivoValido(Bicho& objetivo, Bicho& actor) const override {
    const Transfer* const d = VentanaAbierta(objetivo, actor);
    return d && actor.personaje->capacidades & EstadoPersonaje::kSeCuela && d->fachada >= 0 &&
           Alcanza(d->GetEnlaceMundo(), actor);
  }
  bool EsPuntoValido(const Area& zona, Bicho& actor) const override {
    return PuedeCruzarFachada(zona, actor) &&
           Alcanza(static_cast<const Fachada&>(zona).GetDatosFachada(), actor);
  }
  Cursor GetCursor(const InfoPuntero& info, Bicho& actor) const override {
    if (SenalaObjetivo(info, actor)) return Cursor::PorVentana;
    if (info.zona && EsPuntoValido(*info.zona, actor)) return Cursor::Trepa;
    return info.lugar.sector ? Cursor::SalDeFachada : Cursor::Flecha;
  }
  bool PuedeUsarse(const Bicho& actor) const override { return !SeMueve(actor); }

 private:
  static const DatosFachada* Suya(const Bicho& actor) {
    return PeatonDe(actor) ? PeatonDe(actor)->GetFachada() : nullptr;
  }
  static bool Alcanza(const DatosFachada* otra, const Bicho& actor) {
    return otra && Suya(actor) && otra->grupo == Suya(actor)->grupo;
  }

  Orden Clic(const EventoEnVisor& e, Bicho& actor) const override {
    if (SenalaObjetivo(e.info, actor)) return e.AlBicho(CUELATE_POR_TRANSFER_EN_PARED);
    if (e.info.zona && EsPuntoValido(*e.info.zona, actor)) {
      const auto& zona = static_cast<const Fachada&>(*e.info.zona);
      const auto punto = zona.PuntoEnZona(e.info.enImagen, e.info.proyeccion);
      return punto ? Orden{MUEVETE_POR_PARED, e.EsDoble(), 0,
                           operandos::Fachada{zona.GetDatosFachada()->id, *punto}}
                   : Orden();
    }
    const DatosFachada* const suya = Suya(actor);
    if (!suya || !e.info.lugar.sector) return {};
    if (e.info.lugar.punto.z > actor.GetPosicion().z) return Simple(SUBE_POR_PARED);
    return {SAL_DE_FACHADA, e.EsDoble(), 0, operandos::PuntoFachada{suya->id, e.info.lugar.punto}};
  }
  Orden ClicDerecho(const EventoEnVisor&, Bicho&) const override { return Simple(DEJA_DE_TREPAR); }
};

class HerramientaCuelgaGarfio final : public HerramientaAccion {
 public:
  bool EsObjetivoValido(Bicho& objetivo, Bicho&) const override {
    const Transfer* const d = GetTransferDeBicho(&objetivo);
    return d && (d->AccesoValido() || (d->Hermano() && d->Hermano()->PuedeColgarGancho()));
  }
  Cursor GetCursor(const InfoPuntero& info, Bicho& actor) const override {
    switch (Verbo(info, actor)) {
      case NULO: return Cursor::NoGarfio;
      case GUARDA_PRIMERA_POSICION_CABLE_GARFIO: return Cursor::AmarraGarfio;
      case PON_GARFIO: return Cursor::TiendeGarfio;
      default: return Cursor::Garfio;
    }
  }

 private:
  VerboOrden Verbo(const InfoPuntero& info, Bicho& actor) const {
    constexpr float kArriba = 50;  // lower on the wall, the rope is tied to it
    if (SenalaObjetivo(info, actor))
      return GetTransferDeBicho(info.bicho)->AccesoValido() ? CUELGA_GARFIO_DE_VENTANA
                                                            : DESCUELGA_GARFIO_DE_VENTANA;
    if (!info.lugar.sector) return NULO;
    const Punto2 p = EnPlanta(info.lugar.punto);
    if (info.borde && info.borde->PuedeColgarGancho(p, true) &&
        std::abs(info.altura - info.borde->sector->GetAltura(p)) > kArriba)
      return CUELGA_GARFIO_DE_PARED;
    if (actor.personaje->accion & EstadoPersonaje::kSegundoPuntoGarfio) {
      const auto* const compor = UsuarioDe(actor);
      const auto* const garfio =
          compor ? dynamic_cast<const AUUsarGarfio*>(compor->BuscaAccion(IdAccion::UsarGarfio)) : nullptr;
      return garfio && garfio->AlcanzaDesdeAmarre(info.lugar.punto) ? PON_GARFIO : NULO;
    }
    return info.borde && info.borde->opciones & BordeSector::kSolida ? GUARDA_PRIMERA_POSICION_CABLE_GARFIO
                                                                     : NULO;
  }
  Orden Clic(const EventoEnVisor& e, Bicho& actor) const override {
    const VerboOrden verbo = Verbo(e.info, actor);
    if (verbo == NULO) return {};
    return SenalaObjetivo(e.info, actor)     ? e.AlBicho(verbo)
           : verbo == CUELGA_GARFIO_DE_PARED ? e.AlBorde(verbo)
                                             : e.AlPunto(verbo);
  }
  Orden ClicDerecho(const EventoEnVisor&, Bicho&) const override { return Simple(ANULA_TENDER_CABLE_GARFIO); }
};

class HerramientaPegateABicho final : public HerramientaAccion {
 public:
  bool EsObjetivoValido(Bicho& objetivo, Bicho& actor) const override {
    return EsSoldado(objetivo.tipo) && &objetivo != &actor && !(objetivo.estado & Bicho::kFueraDeJuego) &&
           !objetivo.GetPortador() && objetivo.GetEscenario() == actor.GetEscenario() &&
           EspaldaDe(objetivo).sector;
  }
  Cursor GetCursor(const InfoPuntero& info, Bicho& actor) const override {
    return !SenalaObjetivo(info, actor) ? Cursor::NoPegate
           : Roba(*info.bicho, actor)   ? Cursor::Roba
                                        : Cursor::Pegate;
  }

 private:
  static bool Roba(const Bicho& otro, const Bicho& actor) {
    return actor.personaje->bichoPegado == &otro && otro.cuadriculaMochila &&
           actor.personaje->capacidades & EstadoPersonaje::kExamina;
  }
  Orden Clic(const EventoEnVisor& e, Bicho& actor) const override {
    if (!SenalaObjetivo(e.info, actor)) return {};
    return Roba(*e.info.bicho, actor) ? Simple(ROBA) : e.AlBicho(PEGATE_A_BICHO);
  }
  Orden ClicDerecho(const EventoEnVisor&, Bicho&) const override { return Simple(DESPEGATE_DE_BICHO); }
};

const HerramientaBuceaAPunto buceaAPunto;
const HerramientaGotoInicioCable gotoInicioCable;
const HerramientaMuevetePorPared muevetePorPared;
const HerramientaCuelgaGarfio cuelgaGarfio;
const HerramientaPegateABicho pegateABicho;

}  // namespace

bool PuedeCruzarFachada(const Area& zona, const Bicho& actor) {
  const auto* const cara = dynamic_cast<const Fachada*>(&zona);
  const DatosFachada* const fachada = cara ? cara->GetDatosFachada() : nullptr;
  const EstadoPersonaje& estado = *actor.personaje;
  if (!fachada || !(estado.clasesUsables & kUsoFachada) ||
      (actor.estadoFisico == EstadoFisico::Nadando && fachada->opciones & DatosFachada::kBaseInaccesible))
    return false;
  return (fachada->opciones & DatosFachada::kCrampeable &&
          estado.capacidades & EstadoPersonaje::kTrepaConCrampones) ||
         (fachada->opciones & DatosFachada::kEscalable &&
          estado.capacidades & EstadoPersonaje::kTrepaFachadas);
}

bool PuntoPantallaSobreCable(const InfoPuntero& info, const Cable& cable) {
  constexpr float kHolgura = 3.5f;
  const auto nodos = cable.Nodos();
  for (size_t i = 0; info.escenario == cable.GetEscenario() && i + 1 < nodos.size(); ++i)
    if (geometria::MasCercanoDeSegmento(info.proyeccion.Proyecta(nodos[i].Cima()),
                                        info.proyeccion.Proyecta(nodos[i + 1].Cima()), info.enImagen)
            .distancia <= kHolgura)
      return true;
  return false;
}

PosicionMundo PieDeFachada(const InfoPuntero& info) {
  const auto& zona = static_cast<const Fachada&>(*info.zona);
  if (zona.GetDatosFachada()->opciones & DatosFachada::kBaseInaccesible) return {};
  return zona.PuntoEnFachada(info.enImagen, info.proyeccion).value_or(PosicionMundo());
}

Orden TrepaFachada(const EventoEnVisor& e) {
  const auto& zona = static_cast<const Fachada&>(*e.info.zona);
  const int32_t id = zona.GetDatosFachada()->id;
  const PosicionMundo pie = PieDeFachada(e.info);
  const auto cima = zona.ElementoBajoPunto(e.info.enImagen, e.info.proyeccion);
  if (!cima && !pie.sector) return {};
  if (cima && cima->elemento && cima->elemento->valla)
    return {TREPA_PARED_CON_VALLA, e.EsDoble(), 0,
            operandos::TrepaValla{cima->lugar, pie, id, cima->elemento->valla}};
  if (cima && cima->elemento && cima->elemento->canalon)
    return {TREPA_PARED_CON_CABLE, e.EsDoble(), 0,
            operandos::TrepaCable{cima->lugar, pie, id, cima->elemento->canalon->token}};
  return {TREPA_PARED, e.EsDoble(), 0, operandos::Trepa{cima ? cima->lugar : PosicionMundo(), pie, id}};
}

const HerramientaAccion* HerramientaDeAcrobacias(Herramienta cual) {
  switch (cual) {
    case Herramienta::BuceaAPunto: return &buceaAPunto;
    case Herramienta::GotoInicioCable: return &gotoInicioCable;
    case Herramienta::MuevetePorPared: return &muevetePorPared;
    case Herramienta::CuelgaGarfio: return &cuelgaGarfio;
    case Herramienta::PegateABicho: return &pegateABicho;
    default: return nullptr;
  }
}
