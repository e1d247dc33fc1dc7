#include "Jugador/Interfaz/SubInterfazBicho.h"

#include <algorithm>
#include <utility>

#include "Base/utils/Distancia.h"
#include "Base/utils/FlujoMemoria.h"
#include "Base/utils/TablaCadenas.h"
#include "Cosas/Armas/ComporExplosivos.h"
#include "Cosas/Armas/SitioJunto.h"
#include "Cosas/Transportes/ComporAscensor.h"
#include "Cosas/Transportes/ComporGloboAerostatico.h"
#include "Cuerpo/Habitaculos/Habitaculo.h"
#include "Cuerpo/Peaton/MotorPeaton.h"
#include "Gente/Equipo/AccionesEngano.h"
#include "Gente/Equipo/ComporUsuario.h"
#include "Jugador/Aplicacion/GestorAplicacion.h"
#include "Jugador/Herramientas/ConsultasEquipo.h"
#include "Jugador/Herramientas/Familias.h"
#include "Jugador/Herramientas/HerramientasVehiculos.h"
#include "Jugador/Herramientas/UsoObjetos.h"
#include "Jugador/Interfaz/EstiloPanel.h"
#include "Jugador/Partida/Partida.h"
#include "Jugador/Partida/VentanasPartida.h"
#include "Medios/Input/MapeadorInput.h"
#include "Mundo/Bicho/Avisos/Voz.h"
#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Bicho/Referencias.h"
#include "Mundo/Geometria/Cable.h"
#include "Mundo/Suelo/Sector.h"

namespace {

constexpr struct {
  OrdenJuego orden;
  Herramienta herramienta;
  VerboOrden verbo;  // he has the action for it
} kSueltas[] = {
    {OrdenJuego::BOTON_MANO, Herramienta::CogeBichoYCadaver, VerboOrden::COGE_BICHO},
    {OrdenJuego::BOTON_ROMPER_CUELLO, Herramienta::RompeCuello, VerboOrden::ROMPE_CUELLO},
    {OrdenJuego::BOTON_AMORDAZAR, Herramienta::Amordaza, VerboOrden::AMORDAZA},
    {OrdenJuego::BOTON_ASOMAR, Herramienta::AsomateATransfer, VerboOrden::ASOMATE_A_TRANSFER},
    {OrdenJuego::BOTON_APUNTARVENTANA, Herramienta::ApuntaPorTransfer, VerboOrden::APUNTA_POR_TRANSFER},
    {OrdenJuego::BOTON_TIRACHINAS, Herramienta::DisparaTirachinas, VerboOrden::DISPARA_TIRACHINAS_A_BICHO},
    {OrdenJuego::BOTON_SIGUEME, Herramienta::MandaQueTeSiga, VerboOrden::MANDA_QUE_TE_SIGA},
    {OrdenJuego::BOTON_QUEDATE, Herramienta::MandaQueEspere, VerboOrden::MANDA_QUE_ESPERE},
    {OrdenJuego::BOTON_LLAVE, Herramienta::AbreConLlave, VerboOrden::ABRE_CON_LLAVE}};

// Where he is leaves him no hand for the tool that is chosen; but to look needs none, and for a weapon he
// puts down what he carries. Null on free ground.
const HerramientaAccion* Obligada(const Bicho& bicho, Herramienta elegida, bool desenfunda = false) {
  using enum EstadoFisico;
  if (const HerramientaAccion* const aBordo = HerramientaABordo(bicho)) return aBordo;
  if (bicho.personaje->ventanaDisparo) return GetHerramienta(Herramienta::DispventanaABicho);
  if (bicho.personaje->transferAsomado) return GetHerramienta(Herramienta::CuelatePorTransferAsomado);
  if ((elegida == Herramienta::ExaminaBicho || elegida == Herramienta::AsomateATransfer) &&
      CuelgaAnteVentanas(bicho))
    return nullptr;
  if ((!bicho.GetSector() || bicho.GetSector()->Es(Sector::kFueraMapa)) && !bicho.GetTransporte() &&
      SabeHacer(bicho, VerboOrden::VE_A_PUNTO_EN_PARACAIDAS))
    return GetHerramienta(Herramienta::VeAPuntoEnParacaidas);
  switch (bicho.estadoFisico) {
    case Nadando: return GetHerramienta(Herramienta::NadaAPunto);
    case Escalando:
    case Trepando:
    case EscalandoMuro:
    case EnGancho: return GetHerramienta(Herramienta::SubeEscala);
    case Buceando:  // whoever comes up after a leap can be told already where to swim
      return GetHerramienta(PeatonDe(bicho) && PeatonDe(bicho)->VuelveAFlote()
                                ? Herramienta::NadaAPunto
                                : Herramienta::UsaTransferSumergido);
    case PasandoCable:
    case PasandoCanalon: return GetHerramienta(Herramienta::GotoInicioCable);
    case PegandoseAFachada:
    case CambiandoDeFachada:
    case EnFachada: return GetHerramienta(Herramienta::MuevetePorPared);
    case LlevandoAlgo:
      return bicho.personaje->bichoCargado && !desenfunda ? GetHerramienta(Herramienta::TiraMuerto) : nullptr;
    default: return nullptr;
  }
}

// What he has with empty hands, and nothing to use under the pointer.
Herramienta DeAndar(const Bicho& bicho) {
  if (bicho.personaje->dueno) return Herramienta::VeteAPuntoConDueno;
  if (bicho.tipo != TipoBicho::CHUSMA) return Herramienta::PegateAPared;
  if (gestorAplicacion->Mapeador().OrdenActiva(OrdenJuego::CURSOR_ARMAS) &&
      SabeHacer(bicho, VerboOrden::VIGILA_ZONA))
    return Herramienta::VigilaZona;
  return EstaApostado(bicho) ? Herramienta::Desapostate : Herramienta::VeteAPunto;
}

// What he holds is put away before these, since doing that after them would call them off.
bool OcupaLasManos(VerboOrden verbo) {
  using enum VerboOrden;
  return verbo == COGE_CADAVER || verbo == TRANSPORTA_OBJETO || verbo == MONTA_VEHICULO ||
         verbo == NADA_A_PUNTO || verbo == VIGILA_ZONA;
}

bool EsCarga(Herramienta cual) {
  return cual >= Herramienta::PonBombaAct && cual <= Herramienta::PonMinaContracarro;
}

// Where the order has him lay a charge.
Vector3 SitioDe(const Orden& orden) {
  const auto* const sitio = std::get_if<operandos::Punto>(&orden.operandos);
  return sitio ? sitio->punto.punto : Vector3();
}

FaseCarga FaseDe(const Bicho& bicho) {
  const ComporUsuario* const compor = UsuarioDe(bicho);
  const AccionUsuario* const accion = compor ? compor->GetAccionEnCurso() : nullptr;
  if (accion &&
      (accion->GetIdAccion() == IdAccion::ManejarExplosivos ||
       accion->GetIdAccion() == IdAccion::AsociarBombaATrampa) &&
      accion->HaceEsperar(VerboOrden::VETE_A_PUNTO))
    return accion->EsInterrumpible() ? FaseCarga::DeCamino : FaseCarga::Poniendo;
  return BombaQueCorreJuntoA(bicho) ? FaseCarga::JuntoAUnaQueCorre : FaseCarga::Libre;
}

// Whoever drives him, if that is the player's to lead.
Bicho* ConductorPropio(const Bicho& pasajero) {
  Bicho* const conductor = ConductorDe(pasajero);
  return conductor && EsSeleccionable(*conductor) ? conductor : nullptr;
}

bool Entretiene(const Bicho& bicho) {
  const auto* const compor = UsuarioDe(bicho);
  return compor && compor->GetModo() == ComporUsuario::Modo::Distrayendo;
}

}  // namespace

SubInterfazBicho::SubInterfazBicho(Bicho* personaje) : bicho(personaje) {}

Bicho* SubInterfazBicho::GetBicho() const { return bicho && bicho->personaje ? bicho.Get() : nullptr; }

std::vector<Bicho*> SubInterfazBicho::GetMiembros() const {
  return GetBicho() ? std::vector{GetBicho()} : std::vector<Bicho*>();
}

void SubInterfazBicho::Actualiza() {
  SubInterfaz::Actualiza();
  if (ConHerramienta() && (!EsSeleccionable(*bicho) || !EnMano())) Deselecciona();
  const FaseCarga antes = std::exchange(fase, FaseDe(*bicho));
  // Each charge is taken in hand anew, or a click to get away from one would lay the next. Its blanco stays
  // for the second half of a double click.
  if (fase == FaseCarga::Poniendo && antes != fase && EsCarga(Elegida())) SubInterfaz::Deselecciona();
  if (!aplazado || !PuedeCoger()) return;
  Deselecciona();  // it was no click with what he has taken in hand since
  const auto clic = std::exchange(aplazado, std::nullopt);
  RatonEnMundo({clic->tipo, clic->modificadores, clic->info});
}

void SubInterfazBicho::Serializa(FlujoMemoria& flujo) {
  SerializaRef(flujo, bicho);
  flujo.Campo(suelta);
  if (!GetHerramienta(suelta)) suelta = Herramienta::Ninguna;
  SubInterfaz::Serializa(flujo);
  if (!flujo.Guarda() && EsCarga(Elegida())) blanco.emplace();  // he may be on his way with it
}

// --- The tool ---

Herramienta SubInterfazBicho::Elegida() const {
  return GetSeleccionado() ? GetSeleccionado()->herramienta : suelta;
}

const HerramientaAccion* SubInterfazBicho::EnMano() const {
  const HerramientaAccion* const elegida = GetHerramienta(Elegida());
  const bool desenfunda = GetSeleccionado() && GetSeleccionado()->verboAlSeleccionar != VerboOrden::NULO;
  const bool libre = !Obligada(*bicho, Elegida(), desenfunda) && suelta != Herramienta::CogeBicho;
  return elegida && (libre || elegida->SirveDondeEsta(*bicho)) ? elegida : nullptr;
}

// Fists are empty hands for what they can't hit: with the next click he ties whoever they have stunned, and
// then lifts him. So is talk, once nobody listens any more, and the magnifier where there is nothing to find.
// But whoever won't listen isn't dazzled instead.
bool SubInterfazBicho::AbreLasManos(const InfoPuntero& info) const {
  const Herramienta elegida = Elegida();
  if (EsCarga(elegida)) return DejaLaCarga(info);
  const bool punos = elegida == Herramienta::Atonta, lupa = elegida == Herramienta::ExaminaBicho;
  if (!info.bicho || info.bicho->mascaraInterfaz & kRasgoDeslumbrable ||
      (!punos && !lupa && (elegida != Herramienta::DistraePorGrado || Entretiene(*bicho))))
    return false;
  if (punos && (info.bicho->marcas & kMarcaAmordazado ||
                (EsAmordazable(*info.bicho) && bicho->personaje->capacidades & EstadoPersonaje::kAmordaza)))
    return true;
  const Cursor nada = punos ? Cursor::NoAtonta : lupa ? Cursor::NoExamina : Cursor::NoDistrae;
  return GetHerramienta(elegida)->GetCursor(info, *bicho) == nada &&
         GetHerramienta(Herramienta::ActuarSobre)->EsObjetivoValido(*info.bicho, *bicho);
}

// By the table of FaseCarga. On his way a further click on what he is to blow up isn't to use it, nor is one
// beside the place to leave it.
bool SubInterfazBicho::DejaLaCarga(const InfoPuntero& info) const {
  constexpr float kUnosPasos = 30;
  if (fase == FaseCarga::Poniendo) return true;
  if (fase == FaseCarga::Libre) return false;
  if (fase == FaseCarga::DeCamino && blanco) {
    if (info.bicho && blanco->cosa == info.bicho) return false;
    const Orden otra = GetHerramienta(Elegida())->GeneraOrden({TipoInput::IzquierdoPulsado, 0, info}, *bicho);
    if (Longitud(SitioDe(otra) - blanco->sitio) > kUnosPasos) return true;
  }
  if (!info.bicho) return false;
  const Orden uso =
      GetHerramienta(Herramienta::ActuarSobre)->GeneraOrden({TipoInput::IzquierdoPulsado, 0, info}, *bicho);
  return uso.verbo != VerboOrden::VETE_A_PUNTO && SabeHacer(*bicho, uso.verbo);
}

const HerramientaAccion& SubInterfazBicho::Actual(const InfoPuntero& info) const {
  if (const HerramientaAccion* const elegida = EnMano(); elegida && !AbreLasManos(info)) return *elegida;
  if (DejaElAscensor(info, *bicho)) return *GetHerramienta(Herramienta::VeteAPunto);
  if (const HerramientaAccion* const obligada = Obligada(*bicho, Elegida())) return *obligada;
  const Herramienta deAndar = DeAndar(*bicho);
  const HerramientaAccion& actuar = *GetHerramienta(Herramienta::ActuarSobre);
  const bool hayQueHacer = (deAndar == Herramienta::PegateAPared || deAndar == Herramienta::VeteAPunto) &&
                           ((info.bicho && actuar.EsObjetivoValido(*info.bicho, *bicho)) ||
                            (info.zona && actuar.EsPuntoValido(*info.zona, *bicho)));
  return hayQueHacer ? actuar : *GetHerramienta(deAndar);
}

bool SubInterfazBicho::AceptaZona(const Area& zona) const {
  const HerramientaAccion* herramienta = EnMano();
  if (!herramienta) herramienta = Obligada(*bicho, Elegida());
  return (herramienta ? herramienta : GetHerramienta(Herramienta::ActuarSobre))->EsPuntoValido(zona, *bicho);
}

bool SubInterfazBicho::EsObjetivo(Bicho& cosa) const {
  return GetBicho() && EnMano() && EnMano()->EsObjetivoValido(cosa, *bicho);
}

bool SubInterfazBicho::PideRumbo(const InfoPuntero& info) const {
  const Bicho* const vehiculo = bicho->GetTransporte();
  const uint32_t tipo = vehiculo && vehiculo->habitaculo ? vehiculo->habitaculo->flagsTipo : 0;
  const bool deBrazosCruzados =
      tipo & Habitaculo::kSeMueve && !HerramientaABordo(*bicho) && !ConHerramienta();
  return deBrazosCruzados && !info.bicho && !info.doble && info.lugar.sector &&
         (ConductorPropio(*bicho) || (tipo & Habitaculo::kFlota && info.lugar.sector->EsMojado()));
}

bool SubInterfazBicho::Responde(const InfoPuntero& info) const {
  const DatosAscensor* const ascensor = AscensorDe(*bicho);
  if (bicho->marcas & kMarcaDetenido || (ascensor && ascensor->enMovimiento) || PuedeDespegar(*bicho))
    return false;
  return PideRumbo(info) || (info.bicho && !PuedeCoger()) || OrdenAlClic(info).verbo != VerboOrden::NULO;
}

Orden SubInterfazBicho::OrdenAlClic(const InfoPuntero& info) const {
  return Actual(info).GeneraOrden({TipoInput::IzquierdoPulsado, 0, info}, *bicho);
}

Cursor SubInterfazBicho::GetCursor(const InfoPuntero& info) const {
  if (!EstaEnDistanciaDeControl(*bicho) || bicho->marcas & kMarcaDetenido) return Cursor::Flecha;
  if (PideRumbo(info)) {
    Bicho* const conductor = ConductorPropio(*bicho);
    return conductor ? HerramientaABordo(*conductor)->GetCursor(info, *conductor) : Cursor::NoGobierna;
  }
  const Cursor suyo = Actual(info).GetCursor(info, *bicho);
  return suyo == Cursor::Navega && PuedeDespegar(*bicho) ? Cursor::Flecha : suyo;  // first it takes off
}

Cursor SubInterfazBicho::GetCursorDeMarcha(const InfoPuntero& info, Cursor suyo) const {
  using enum EstadoFisico;
  if (!EstaEnDistanciaDeControl(*bicho)) return suyo;
  // Nobody's feet take him anywhere while he sits in a lorry, or hangs on his parachute over the trees.
  const bool pies = suyo == Cursor::Flecha || suyo == Cursor::Suelo;
  if (pies && info.lugar.sector) suyo = Responde(info) ? Cursor::Suelo : Cursor::Flecha;
  if (suyo == Cursor::Nada && bicho->GetTransporte()) return Cursor::Flecha;  // he gets out first
  const EstadoFisico fisico = bicho->estadoFisico;
  if (suyo == Cursor::Suelo && !info.lugar.sector && fisico == Buceando) return Cursor::SinSuelo;
  if (suyo == Cursor::Suelo && info.fin.sector) return Cursor::SinPaso;
  if (suyo == Cursor::Carga && info.fin.sector && !info.fin.sector->EsAgua()) return Cursor::SinPaso;
  if ((suyo == Cursor::Flecha || suyo == Cursor::Carga) && !info.lugar.sector && SoloAndan())
    return Cursor::SinSuelo;
  const bool andaONada =
      (suyo == Cursor::Suelo || suyo == Cursor::Carga || suyo == Cursor::Nada) && bicho->GetSector() &&
      info.lugar.sector &&
      (fisico == Andando || fisico == Agachado || fisico == LlevandoAlgo || fisico == Nadando);
  if (andaONada && SinPasoHasta(*bicho, *info.lugar.sector)) return Cursor::SinPaso;
  return andaONada && SinPasoHasta(*bicho, *info.lugar.sector, false) ? Cursor::SoloCorriendo : suyo;
}

bool SubInterfazBicho::SoloAndaria(const InfoPuntero& info) const {
  InfoPuntero con = info;
  if (!con.lugar.sector) con.lugar = bicho->GetLugar();  // somebody may stand before the end of the ground
  return EnMano() && OrdenAlClic(con).verbo == VerboOrden::VETE_A_PUNTO;
}

// Whoever an item is for comes first right under the pointer anyhow; nobody shoots by a click on himself.
bool SubInterfazBicho::ActuaSobre(const InfoPuntero& info) const {
  const HerramientaAccion& suya = Actual(info);
  if ((GetSeleccionado() || suelta == Herramienta::DisparaTirachinas) && &suya == EnMano()) return false;
  const Orden orden = suya.GeneraOrden({TipoInput::IzquierdoPulsado, 0, info}, *bicho);
  const auto* const objetivo = std::get_if<operandos::Objetivo>(&orden.operandos);
  return orden.verbo != VerboOrden::NULO && objetivo && objetivo->bicho == info.bicho &&
         EstaEnDistanciaDeControl(*bicho);
}

static bool AlTelefono(const Bicho& bicho) {
  const auto* const compor = UsuarioDe(bicho);
  return compor && dynamic_cast<const AUUsarTelefono*>(compor->GetAccionEnCurso()) && !SeMueve(bicho);
}

// A click beyond it moves him no farther.
static bool AlFinalDelCable(const Bicho& bicho) {
  constexpr float kJunto = 10;
  const Cable* const cable = PeatonDe(bicho) ? PeatonDe(bicho)->GetCable() : nullptr;
  const auto junto = [&](auto extremo) {
    return LongitudCuadrada(cable->Punta(extremo) - EnPlanta(bicho.GetPosicion())) < kJunto * kJunto;
  };
  return cable && (junto(Cable::kInicio) || junto(Cable::kFin));
}

static bool EstaAbierta(const Bicho& puerta, const Bicho& bicho) {
  return VerboPuertaSector(puerta, bicho) == VerboOrden::ABRE_CIERRA_PUERTA_INTERIOR ||
         VerboPuerta(puerta, bicho) == VerboOrden::USA_TRANSFER;
}

// Whoever can't swim gets out of a boat ashore only.
static std::string_view ConsejoABordo(const Bicho& bicho) {
  if (!PuedeApearse(bicho)) return "";
  const Sector* const sector = bicho.GetTransporte()->GetSector();
  return sector && sector->EsAgua() && !SabeHacer(bicho, VerboOrden::NADA_A_PUNTO) ? "PBOO" : "PBOR";
}

// Only what he can do where he is.
std::string_view SubInterfazBicho::Consejo(Cursor cursor, Bicho* senalado) const {
  if (bicho->marcas & kMarcaDetenido) return "PARR";
  if (AlTelefono(*bicho)) return "PCOL";
  if (cursor != Cursor::Selecciona && cursor != Cursor::VeSuVista && !EstaEnDistanciaDeControl(*bicho))
    return "PDIS";
  const bool libre = cursor == Cursor::Suelo || cursor == Cursor::Flecha || cursor == Cursor::Coge;
  if (libre && BombaQueCorreJuntoA(*bicho)) return "PTIC";
  const bool deMano = cursor != Cursor::Flecha && cursor != Cursor::Suelo && cursor != Cursor::Selecciona &&
                      cursor != Cursor::VeSuVista;
  InfoPuntero info;
  info.bicho = senalado;
  const bool pone = GetDatosCursor(cursor).idTexto == "PPON";
  if (deMano && ConHerramienta() && SeMueve(*bicho) && (pone || !AbreLasManos(info))) return "PMOV";
  switch (cursor) {
    case Cursor::Conduce:
    case Cursor::Navega:
      if (PuedeAterrizar(*bicho)) return "PVUE";
      if (PuedeDespegar(*bicho)) return "PDSP";
      if (EnGloboVolando(*bicho)) return PuedeVolarAOtroSitio(*bicho) ? "PVUN" : "PVUS";
      if (ConsejoABordo(*bicho) == "PBOO") return "PCNO";
      return ConduceArmado(*bicho) ? "PCNA" : "PCND";
    case Cursor::NoDispara:
    case Cursor::NoRifle:
    case Cursor::NoCanon:
    case Cursor::NoLanzaCuchillo: {
      const HerramientaAccion* const arma = EnMano() ? EnMano() : Obligada(*bicho, Elegida());
      if (senalado && arma && !arma->EsObjetivoValido(*senalado, *bicho)) return "PHER";
      break;
    }
    case Cursor::CuchilloLlega:  // to the ground there
      if (senalado && EsObjetivo(*senalado)) return "PLEJ";
      break;
    case Cursor::Atonta:
      if (!senalado || !EsObjetivo(*senalado)) return "PGPA";  // a wall
      break;
    case Cursor::Selecciona:
      if (ASeleccionar(senalado) != bicho.Get()) break;
      if (bicho->GetTransporte()) return ConsejoABordo(*bicho);
      return "PSEY";
    case Cursor::NoCoge:
      if (senalado && EsAmordazable(*senalado) && bicho->personaje->capacidades & EstadoPersonaje::kAmordaza)
        return "PSIN";
      break;
    case Cursor::Puerta:
    case Cursor::NoPuerta:
    case Cursor::NoAgujero:
      if (senalado && EsDemasiadoBaja(*senalado, *bicho)) return "PAGA";
      break;
    case Cursor::NoFuerza:
      if (senalado && EstaAbierta(*senalado, *bicho)) return "PYAB";
      break;
    case Cursor::NoDistrae:
      if (Entretiene(*bicho)) return "PDTS";
      break;
    case Cursor::Habla:
      if (senalado && (senalado->mascaraInterfaz & kRasgoLiberable || senalado->marcas & kMarcaDetenido ||
                       senalado->cautiverio & Bicho::kAtado))
        return "PLIB";
      break;
    case Cursor::Cable:
      if (AlFinalDelCable(*bicho)) return "PCBF";
      break;
    case Cursor::Sube:
    case Cursor::Baja:
      if (bicho->GetTransporte()) return "PASC";
      break;
    case Cursor::Flecha:
    case Cursor::Suelo:
      if (fase == FaseCarga::DeCamino) return "PLUE";
      if (ConHerramienta()) break;
      if (Entretiene(*bicho)) return "PDTF";
      if (PuedeDespegar(*bicho)) return "PDSP";
      if (Obligada(*bicho, Elegida()) == GetHerramienta(Herramienta::VeAPuntoEnParacaidas)) return "PPAC";
      if (AscensorDe(*bicho) && cursor == Cursor::Flecha) return "";
      if (bicho->GetTransporte() && !AscensorDe(*bicho)) return ConsejoABordo(*bicho);
      if (bicho->estadoFisico == EstadoFisico::Buceando) return "PNAD";
      if (bicho->estadoFisico == EstadoFisico::Nadando) return cursor == Cursor::Suelo ? "PORI" : "PNAD";
      break;
    case Cursor::SinPaso:
      if (bicho->estadoFisico == EstadoFisico::Buceando || bicho->estadoFisico == EstadoFisico::Nadando)
        return "PNCE";
      break;
    default: break;
  }
  const std::string_view consejo = SubInterfaz::Consejo(cursor, senalado);
  return consejo == "PHEA" && Elegida() == Herramienta::Narcotiza ? "PNAR" : consejo;
}

// Nothing on the panel shows a tool without an item, so it doesn't outlast its use. Until the pointer leaves
// the target, a second click may still make a double one of the first.
void SubInterfazBicho::RatonEnMundo(const EventoEnVisor& e) {
  if (e.EsDoble() && blanco && !EsCarga(Elegida())) return;  // by its first half he lays one already
  const bool deCamino = fase == FaseCarga::DeCamino && EsCarga(Elegida()) && EnMano();
  if (deCamino && e.EsClic()) {
    if (DejaLaCarga(e.info)) return RecibeOrden(Actual(e.info).GeneraOrden(e, *bicho));
    if (blanco && !e.EsDoble()) return;  // he is to lay it there already
  }
  if (e.EsClic() || e.EsClicDerecho()) aplazado.reset();
  if (e.EsClic() && !EnMano() && e.info.bicho && !PuedeCoger()) {
    aplazado = {e.tipo, e.modificadores, e.info};
    return;
  }
  const bool enObjetivo = suelta != Herramienta::Ninguna && e.info.bicho && EnMano() &&
                          EnMano()->EsObjetivoValido(*e.info.bicho, *bicho);
  if (yaUsada && !enObjetivo) Deselecciona();
  if (PideRumbo(e.info)) {
    blanco.reset();
    if (Bicho* const conductor = ConductorPropio(*bicho))
      RecibeOrdenMiembro(HerramientaABordo(*conductor)->GeneraOrden(e, *conductor), *conductor);
    return;
  }
  const HerramientaAccion& herramienta = deCamino && e.EsClicDerecho() ? *EnMano() : Actual(e.info);
  if (e.tipo == TipoInput::PunteroMovido) return RecibeOrden(herramienta.ApuntaAPunto(e, *bicho));
  const Orden orden = herramienta.GeneraOrden(e, *bicho);
  const bool laGuarda = e.EsClicDerecho() && herramienta.PuedeUsarse(*bicho);
  if (e.EsClic() && herramienta.GetCursor(e.info, *bicho) == Cursor::NoCabe)
    LanzaVozBicho(*bicho, TipoVoz::NoMasPeso);
  const bool manda = e.EsClic() && orden.verbo != VerboOrden::NULO, conCarga = EsCarga(Elegida());
  const bool pone = conCarga && &herramienta == EnMano() && orden.verbo != VerboOrden::VETE_A_PUNTO;
  // With anything else in hand he does that instead.
  if (manda && !blanco && fase == FaseCarga::DeCamino && &herramienta == EnMano())
    RecibeOrden(Simple(VerboOrden::DEJA_DE_IR));
  if (manda) blanco = pone ? std::optional(Blanco{e.info.bicho, SitioDe(orden)}) : std::nullopt;
  // The magnifier would take the next clicks of whoever climbs or hides.
  const bool sinLupa = Elegida() == Herramienta::ExaminaBicho && &herramienta != EnMano() &&
                       orden.verbo != VerboOrden::COGE_BICHO;
  // Whoever leaves a bomb has no other one in hand: his next clicks would lay it where he runs.
  if (OcupaLasManos(orden.verbo) || (manda && (sinLupa || (conCarga && !pone)))) Deselecciona();
  RecibeOrden(orden);
  const bool deUnUso = suelta != Herramienta::Ninguna && suelta != Herramienta::DisparaTirachinas;
  if (deUnUso && enObjetivo && e.EsClic()) yaUsada = true;
  if (laGuarda) Deselecciona();
}

// --- Items ---

void SubInterfazBicho::Deselecciona() {
  yaUsada = false;
  blanco.reset();
  if (std::exchange(suelta, Herramienta::Ninguna) == Herramienta::DisparaTirachinas && PuedeGuardar())
    RecibeOrden(Simple(VerboOrden::ENFUNDA_TIRACHINAS));
  SubInterfaz::Deselecciona();
}

// Those that need nothing in hand.
bool SubInterfazBicho::OrdenSinObjeto(OrdenJuego orden) {
  if (orden == OrdenJuego::BOTON_SALTAR_ZODIAK) {
    const Bicho* const bote = bicho->GetTransporte();
    if (!bote || !bote->habitaculo || bote->habitaculo->tipo != TipoHabitaculo::Zodiac) return false;
    RecibeOrden(Simple(VerboOrden::SALTA_ZODIAK));
    return true;
  }
  if (orden != OrdenJuego::BOTON_EMPUJAR || !SabeHacer(*bicho, VerboOrden::EMPUJA)) return false;
  const VentanaVisor* const visor = partida->GetVentanas()->Visores().BajoPuntero();
  const std::optional<InfoPuntero> info = visor ? visor->BajoPuntero() : std::nullopt;
  if (info && info->bicho && info->bicho != bicho && (info->bicho->personaje || EsSoldado(info->bicho->tipo)))
    RecibeOrden({VerboOrden::EMPUJA, false, 0, operandos::Objetivo{info->bicho}});
  return true;
}

bool SubInterfazBicho::PulsaBoton(OrdenJuego orden) {
  if (OrdenSinObjeto(orden)) return true;
  if (!PuedeCoger()) return false;
  const Bicho* const bote =
      orden == OrdenJuego::BOTON_ZODIAK ? bicho->BuscaObjetoDeTipo(TipoBicho::VEHICULO) : nullptr;
  if (bote && !BuscaPosLibreJuntoABicho(*bicho, *bote)) {
    gestorAplicacion->Avisa(
        EnLaOrilla(*bicho, *bote)
            ? tablaCadenas->GetTextoO("BOTA", "There is no room for the boat in the water here.")
            : tablaCadenas->GetTextoO("BOTL", "Too far from the water. Go to its edge first."));
    return true;
  }
  if (orden == OrdenJuego::BOTON_GOLPEAR_PARED) orden = OrdenJuego::BOTON_ATONTAR;  // with the same fists
  if (orden == OrdenJuego::BOTON_MANO && AsomadoAVentana(*bicho) &&
      SabeHacer(*bicho, VerboOrden::COGE_BICHO)) {
    Deselecciona();
    suelta = Herramienta::CogeBicho;
    return true;
  }
  if (orden == OrdenJuego::BOTON_TIRACHINAS && !bicho->TieneObjetoDeTipo(TipoBicho::TIRACHINAS)) return false;
  for (const auto& fila : kSueltas)
    if (fila.orden == orden && !Obligada(*bicho, fila.herramienta) && SabeHacer(*bicho, fila.verbo)) {
      Deselecciona();
      suelta = fila.herramienta;
      if (suelta == Herramienta::DisparaTirachinas) RecibeOrden(Simple(VerboOrden::DESENFUNDA_TIRACHINAS));
      return true;
    }
  return SubInterfaz::PulsaBoton(orden);
}

// In the middle of a jump it would end his way, and the jump.
bool SubInterfazBicho::PuedeCoger() const {
  const MotorPeaton* const piernas = PeatonDe(*bicho);
  return !piernas || bicho->GetTransporte() || piernas->FueraDeTransicion();
}

Operandos SubInterfazBicho::Con(VerboOrden verbo) const {
  if (verbo != VerboOrden::SUELTA_BICHO_DESDE_JUEGO) return {};
  return operandos::DosBichos{bicho, bicho->BuscaObjetoDeTipo(TipoBicho::VEHICULO)};
}

// In these his motor has emptied his hands already.
bool SubInterfazBicho::PuedeGuardar() const {
  using enum EstadoFisico;
  constexpr EstadoFisico kOcupado[] = {Escalando,
                                       PasandoCable,
                                       Nadando,
                                       Buceando,
                                       EnHabitaculo,
                                       Cayendo,
                                       SaltandoValla,
                                       Encaramandose,
                                       CogiendoEscala,
                                       SoltandoEscala,
                                       SaltandoTransfer,
                                       PasandoCanalon,
                                       Saltando,
                                       EscalandoMuro,
                                       CogiendoMuro,
                                       SoltandoMuro,
                                       EntrandoHabitaculo,
                                       SaliendoHabitaculo,
                                       EnExteriorHabitaculo,
                                       EnGancho,
                                       EnParacaidas,
                                       SujetandoGancho};
  return std::ranges::count(kOcupado, bicho->estadoFisico) == 0;
}
