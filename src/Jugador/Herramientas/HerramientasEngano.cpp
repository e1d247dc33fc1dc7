// The tools for hiding in the ground, talking to soldiers, and watching or shooting through openings.
#include "Cosas/Armas/LimitesInventario.h"
#include "Cuerpo/Escena/LugarDePaso.h"
#include "Jugador/Herramientas/Familias.h"
#include "Jugador/Herramientas/UsoObjetos.h"
#include "Mundo/Bicho/DummyBicho.h"
#include "Mundo/Bicho/EstadoPersonaje.h"
#include "Mundo/Bicho/Marcas.h"
#include "Mundo/Bicho/Transfer.h"
#include "Mundo/Caminos/Movilidad.h"
#include "Mundo/Suelo/Escenario.h"
#include "Mundo/Suelo/FormaSimple.h"

namespace {

using enum VerboOrden;

class HerramientaEntierrate final : public HerramientaAccion {
 public:
  Cursor GetCursor(const InfoPuntero& info, Bicho&) const override {
    return SeCava(info) ? Cursor::Entierra : Cursor::NoEntierra;
  }
  bool SirveDondeEsta(const Bicho& actor) const override {  // a body is buried, too
    return actor.estadoFisico == EstadoFisico::LlevandoAlgo;
  }

 private:
  static bool SeCava(const InfoPuntero& info) {
    return info.lugar.sector && info.lugar.sector->Es(Sector::kEnterrable);
  }
  Orden Clic(const EventoEnVisor& e, Bicho& actor) const override {
    if (!SeCava(e.info)) return e.Anda();
    return e.AlPunto(actor.estadoFisico == EstadoFisico::LlevandoAlgo ? ENTIERRA_MUERTO : ENTIERRATE);
  }
  Orden ClicDerecho(const EventoEnVisor& e, Bicho& actor) const override {
    const Orden orden = DejaPuesto(actor, {});
    return orden.verbo != NULO ? orden : HerramientaAccion::ClicDerecho(e, actor);
  }
};

class HerramientaDistraeABicho final : public HerramientaAccion {
 public:
  explicit constexpr HerramientaDistraeABicho(bool g) : porGrado(g) {}

  // One of a patrol heeds any rank above a private's; the others, their own or a higher one.
  bool EsObjetivoValido(Bicho& objetivo, Bicho& actor) const override {
    if (!(objetivo.mascaraInterfaz & kRasgoDistraible)) return false;
    if (!porGrado || objetivo.grado == 0) return true;
    return objetivo.tipo == TipoBicho::PATRULLERO ? actor.grado > 1 : actor.grado >= objetivo.grado;
  }
  Cursor GetCursor(const InfoPuntero& info, Bicho& actor) const override {
    return !porGrado ? Cursor::Seduce : SenalaObjetivo(info, actor) ? Cursor::Distrae : Cursor::NoDistrae;
  }

 private:
  Orden Clic(const EventoEnVisor& e, Bicho& actor) const override {
    return SenalaObjetivo(e.info, actor) ? e.AlBicho(DISTRAE_A_BICHO) : e.AlPunto(VETE_A_PUNTO_DISTRAYENDO);
  }
  Orden ClicDerecho(const EventoEnVisor& e, Bicho& actor) const override {
    return porGrado ? Simple(DEJA_DE_DISTRAER) : HerramientaAccion::ClicDerecho(e, actor);
  }

  bool porGrado;
};

// To the soldier whom he distracts.
class HerramientaOrdena final : public HerramientaAccion {
 public:
  explicit constexpr HerramientaOrdena(VerboOrden v) : verbo(v) {}

  Cursor GetCursor(const InfoPuntero& info, Bicho& actor) const override {
    return verbo == ORDENA_MIRAR            ? Cursor::OrdenaMirar
           : !EstaCerca(info, actor)        ? Cursor::OrdenaIrLejos
           : Llega(info, actor)             ? Cursor::OrdenaIr
           : TrasPuertaCerrada(info, actor) ? Cursor::OrdenaIrTrasPuerta
                                            : Cursor::NoOrdenaIr;
  }
  bool PuedeUsarse(const Bicho&) const override { return true; }

 private:
  static bool EstaCerca(const InfoPuntero& info, const Bicho& actor) {
    return !info.lugar.sector || LongitudCuadrada(info.lugar.punto - actor.GetPosicion()) <
                                     static_cast<float>(EnteroGlobal("MAXDISTANCIAORDENAR_2"));
  }
  static bool Llega(const InfoPuntero& info, const Bicho& actor) {
    const Bicho* const soldado = actor.personaje->bichoOrdenado;
    return soldado && soldado->GetSector() && info.lugar.sector &&
           info.escenario == soldado->GetEscenario() && EstaCerca(info, actor) &&
           Escenario::PasoRectoPorMovilidad(soldado->GetPosicion(), info.lugar.punto, soldado->GetSector(),
                                            Movilidad::Aleman);
  }
  static bool TrasPuertaCerrada(const InfoPuntero& info, const Bicho& actor) {
    const Bicho* const soldado = actor.personaje->bichoOrdenado;
    if (!soldado || !soldado->GetSector() || !info.lugar.sector) return false;
    const BordeSector* const borde =
        Escenario::PasoRectoPosible(soldado->GetPosicion(), info.lugar.punto, soldado->GetSector(), {}).borde;
    return borde && borde->vecino && borde->vecino->Es(Sector::kPuertaInterior);
  }
  Orden Clic(const EventoEnVisor& e, Bicho& actor) const override {
    return verbo == ORDENA_MIRAR || Llega(e.info, actor) ? e.AlPunto(verbo) : Orden();
  }
  Orden ClicDerecho(const EventoEnVisor&, Bicho&) const override { return {}; }

  VerboOrden verbo;
};

class HerramientaMiraConPrismaticos final : public HerramientaAccion {
 public:
  bool EsObjetivoValido(Bicho& objetivo, Bicho& actor) const override {
    const Transfer* const ventana = GetTransferDeBicho(&objetivo);
    const bool enPaso = actor.personaje->transferAsomado || actor.personaje->transferPuesto;
    const bool vale = ventana ? !enPaso && !ventana->EstaOcupado() && !ventana->bloqueado &&
                                    ventana->lugar.sector && ConCamaraSubjetiva(ventana->lugar)
                              : EsSoldado(objetivo.tipo);
    const bool asomado =
        objetivo.GetObjetoUsado() && objetivo.dummy && objetivo.dummy->GetEscenario() == actor.GetEscenario();
    const PosicionMundo& donde = asomado ? objetivo.dummy->GetLugar() : objetivo.GetLugar();
    const auto alto = [](const Bicho& b) { return Vector3{0, 0, b.forma ? b.forma->altura : 0}; };
    return vale && donde.sector && donde.sector->escenario->indice == actor.GetEscenario() &&
           donde.sector->escenario->SegmentoLibre(actor.GetPosicion() + alto(actor),
                                                  donde.punto + alto(objetivo));
  }
  Cursor GetCursor(const InfoPuntero& info, Bicho& actor) const override {
    return Mirado(info, actor) ? Cursor::Prismaticos : Cursor::NoPrismaticos;
  }
  bool PuedeUsarse(const Bicho&) const override { return true; }

 private:
  Bicho* Mirado(const InfoPuntero& info, Bicho& actor) const {
    if (SenalaObjetivo(info, actor)) return info.bicho;
    return info.doble && EsObjetivoValido(*info.doble, actor) ? info.doble.Get() : nullptr;
  }
  Orden Clic(const EventoEnVisor& e, Bicho& actor) const override {
    Bicho* const mirado = e.EsDoble() ? nullptr : Mirado(e.info, actor);
    return mirado ? Orden{MIRA_CON_PRISMATICOS, false, 0, operandos::Objetivo{mirado}} : Orden();
  }
  // Putting it away says it all.
  Orden ClicDerecho(const EventoEnVisor&, Bicho&) const override { return {}; }
};

const HerramientaEntierrate entierrate;
const HerramientaDistraeABicho distrae(false), distraePorGrado(true);
const HerramientaOrdena ordenaMirar(ORDENA_MIRAR), ordenaIrAPunto(ORDENA_IR_A_PUNTO);
const HerramientaMiraConPrismaticos prismaticos;

}  // namespace

const HerramientaAccion* HerramientaDeEngano(Herramienta cual) {
  switch (cual) {
    case Herramienta::Entierrate: return &entierrate;
    case Herramienta::Distrae: return &distrae;
    case Herramienta::DistraePorGrado: return &distraePorGrado;
    case Herramienta::OrdenaMirar: return &ordenaMirar;
    case Herramienta::OrdenaIrAPunto: return &ordenaIrAPunto;
    case Herramienta::MiraConPrismaticos: return &prismaticos;
    default: return nullptr;
  }
}
