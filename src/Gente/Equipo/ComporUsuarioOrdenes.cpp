// How a player's character turns orders and messages into its actions.
#include <algorithm>
#include <type_traits>
#include <utility>

#include "Base/utils/Informe.h"
#include "Cuerpo/Habitaculos/UsaHabitaculo.h"
#include "Cuerpo/Peaton/MotorPeaton.h"
#include "Cuerpo/Sentidos/PercepcionMundo.h"
#include "Gente/Acciones/AccionesArmas.h"
#include "Gente/Equipo/ComporUsuario.h"
#include "Mision/Guiones/EjecutorOrdenesMovimiento.h"
#include "Mision/Intendencia/ReglasMision.h"
#include "Mundo/Bicho/Avisos/Drama.h"
#include "Mundo/Bicho/Avisos/Voz.h"
#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Bicho/EventosMision.h"
#include "Mundo/Mundo.h"
#include "Mundo/Ordenes/ControlPersonajes.h"
#include "Mundo/Suelo/Escenario.h"
#include "Mundo/Suelo/Geometria.h"
#include "Mundo/Trucos.h"

namespace {

// In a network game, whoever commands the one now commands the other.
void PasaMando(const Bicho* de, const Bicho& a) {
  if (!controlPersonajes) return;
  controlPersonajes->PonDueno(a.token,
                              de ? controlPersonajes->GetDueno(de->token) : ControlPersonajes::kNadie);
}

// The action that lets go of what it holds on to.
IdAccion AccionQueCuelga(EstadoFisico fisico) {
  using enum EstadoFisico;
  switch (fisico) {
    case Escalando: return IdAccion::UsarEscala;
    case PasandoCable:
    case Trepando:
    case PasandoCanalon: return IdAccion::TreparCable;
    case EnGancho:
    case SujetandoGancho: return IdAccion::UsarGarfio;
    case EscalandoMuro: return IdAccion::Escalar;
    case CambiandoDeFachada:
    case EnFachada: return IdAccion::TreparPared;
    default: return IdAccion::Ninguna;
  }
}

// The flame-thrower and the sling are fired only by their own orders.
IdAccion AccionDeTiro(TipoArmaPersonaje arma) {
  const IdAccion accion = AccionArma::DeArma(arma);
  return accion == IdAccion::Lanzallamas || accion == IdAccion::DispararTirachinas ? IdAccion::Ninguna
                                                                                   : accion;
}

// He answers to whatever sends him to something or somewhere, and to the order to draw. The rest is done in a
// moment, often without any action, or comes every tick.
bool SeContesta(const Orden& orden) {
  using enum VerboOrden;
  switch (orden.verbo) {
    case DESENFUNDA_PISTOLA:
    case DESENFUNDA_PISTOLAS:
    case DESENFUNDA_RIFLE:
    case DESENFUNDA_RIFLECORTO:
    case DESENFUNDA_METRALLETA:
    case DESENFUNDA_ARPON:
    case DESENFUNDA_BAZOOKA:
    case DESENFUNDA_LANZALLAMAS:
    case DESENFUNDA_TIRACHINAS: return true;
    case APUNTA_A_DIRECCION:
    case GIRA_HACIA_POSICION:
    case RECUERDA_PUNTO_TRAMPA_CABLE:
    case GUARDA_PRIMERA_POSICION_CABLE_GARFIO:
    case COGE_CHICHINABO_DE_INVENTARIO: return false;
    default: break;
  }
  return std::visit(
      []<class T>(const T&) {
        using namespace operandos;
        return !(std::is_same_v<T, Ninguno> || std::is_same_v<T, Entero> || std::is_same_v<T, DosValores> ||
                 std::is_same_v<T, Teclas> || std::is_same_v<T, Valor> ||
                 std::is_same_v<T, DosBichosInventario>);
      },
      orden.operandos);
}

// What disturbs nothing that he is doing: a press on a detonator or a switch, and pills between two
// backpacks.
bool SeHaceAlMomento(VerboOrden verbo) {
  using enum VerboOrden;
  return (verbo >= ACTIVA_BOMBA_1 && verbo <= ACTIVA_BOMBA_5) || verbo == ACTIVA_SENUELO ||
         verbo == DESACTIVA_SENUELO || verbo == NARCOTIZA_DESDE_INVENTARIO ||
         verbo == COGE_CHICHINABO_DE_INVENTARIO;
}

bool EstaOculto(const Bicho& bicho) {
  return bicho.personaje->accion & (EstadoPersonaje::kEscondido | EstadoPersonaje::kEnHoyo);
}

// Where a wire or a rope is to begin. The click that forgets it also stops whoever is on his way, but brings
// nobody out of hiding.
bool SoloMarca(VerboOrden verbo, const Bicho& bicho) {
  using enum VerboOrden;
  return verbo == RECUERDA_PUNTO_TRAMPA_CABLE || verbo == GUARDA_PRIMERA_POSICION_CABLE_GARFIO ||
         ((verbo == ANULA_TENDER_TRAMPA_CABLE || verbo == ANULA_TENDER_CABLE_GARFIO) && EstaOculto(bicho));
}

// Ends what it belongs to, and is nothing to somebody who does something else.
bool SoloTermina(VerboOrden verbo) {
  using enum VerboOrden;
  return verbo == GUARDA_PRISMATICOS || verbo == GUARDA_DETECTOR || verbo == DEJA_DE_DISTRAER;
}

// He has leapt into the water, and comes up by himself. Whoever can't dive does so whenever he is under it.
bool SaleAFlote(const ComporUsuario& compor) {
  const Bicho& bicho = *compor.Dueno();
  const MotorPeaton* const peaton = PeatonDe(bicho);
  return bicho.estadoFisico == EstadoFisico::Buceando &&
         (!compor.BuscaAccion(IdAccion::Bucear) || (peaton && peaton->VuelveAFlote()));
}

// Meanwhile he can only be told to stop, or to stay below.
bool CabeSaliendoAFlote(VerboOrden verbo) {
  return verbo == VerboOrden::DEJA_DE_IR || verbo == VerboOrden::PARA_NADAR ||
         TablaVerboAccion(verbo) == IdAccion::Bucear;
}

// The nearest ground that a vehicle fits on.
bool PonCercaDe(const PosicionMundo& lugar, Bicho& vehiculo) {
  constexpr float kPaso = 10, kHasta = 200;
  for (float distancia = kPaso; distancia <= kHasta; distancia += kPaso)
    for (int grados = 0; grados < 360; grados += 15) {
      const Punto2 p = geometria::PuntoADistancia(EnPlanta(lugar.punto), distancia, mates::DeGrados(grados));
      Sector* const sector = lugar.sector->escenario->GetSectorEnPunto(p);
      if (sector && vehiculo.MueveA({sector->EnSuelo(p), sector}, vehiculo.GetAngulo())) return true;
    }
  return false;
}

bool EsDeArma(IdAccion accion) {
  for (int32_t arma = 1; arma <= static_cast<int32_t>(TipoArmaPersonaje::Tirachinas); ++arma)
    if (accion == AccionArma::DeArma(static_cast<TipoArmaPersonaje>(arma))) return true;
  return false;
}

// Whoever is hidden stays so until he is sent somewhere, and whoever clings to a wall has no knees to bend.
bool NoPuedeAhora(const Bicho& bicho, IdAccion accion, const Orden& orden) {
  const bool oculto = EstaOculto(bicho);
  const bool enFachada =
      bicho.estadoFisico == EstadoFisico::EnFachada || bicho.estadoFisico == EstadoFisico::CambiandoDeFachada;
  const bool suya =
      accion == IdAccion::GoTo || accion == IdAccion::Esconderse || accion == IdAccion::Enterrarse;
  const bool enElSitio = std::holds_alternative<operandos::Ninguno>(orden.operandos) && !suya;
  return (oculto && (enElSitio || EsDeArma(accion))) || (enFachada && accion == IdAccion::CambiarPostura);
}

}  // namespace

void Responde(const Bicho& actor, const Orden& orden, TipoVoz tipo) {
  if (SeContesta(orden) && (!controlPersonajes || controlPersonajes->IdJugadorLocal() == orden.jugador))
    LanzaVozBicho(actor, tipo);
}

void ComporUsuario::SeNiega(const Orden& orden) {
  Responde(*dueno, orden, TipoVoz::Negacion);
  const bool agachado = dueno->estadoFisico == EstadoFisico::Agachado;
  if (!SeContesta(orden) || GetAccionEnCurso() || FueraDeJuego() || dueno->GetTransporte() ||
      (dueno->estadoFisico != EstadoFisico::Andando && !agachado))
    return;
  animacion.Lanzar(agachado ? ANIM_ENCOGER_HOMBROS_TUMB : ANIM_ENCOGER_HOMBROS);
  inquieto = true;
}

AccionUsuario* ComporUsuario::BuscaAccion(IdAccion id) const {
  const auto accion = std::ranges::find(acciones, id, &AccionUsuario::GetIdAccion);
  return accion != acciones.end() ? accion->get() : nullptr;
}

std::string_view ComporUsuario::TextoAccion() const {
  return GetAccionEnCurso() ? TablaIdsAccion(actual->GetIdAccion()) : "Ninguna";
}

// --- Orders ---

void ComporUsuario::RecibeOrden(const Orden& orden) {
  const DatosVerbo* verbo = BuscaVerbo(orden.verbo);
  if (!verbo || orden.operandos.index() != static_cast<size_t>(verbo->operandos))
    return Informa(Gravedad::Error, "entity %s: an order whose operands don't fit its verb",
                   dueno->token.c_str());
  if (modo == Modo::Inicio) Empieza();
  if (modo == Modo::EnScript) ejecutor->Abandona();
  if (modo != Modo::Distrayendo) modo = Modo::Jugador;

  if (orden.verbo == VerboOrden::TELETRANSPORTATE_A_PUNTO)
    Teletransporta(std::get<operandos::Punto>(orden.operandos).punto);
  else if (orden.verbo == VerboOrden::LANZA_EVENTO)
    LanzaEvento(static_cast<EventoMision>(std::get<operandos::Evento>(orden.operandos).valor));
  else if (!Cautivo() && !OrdenDeInventario(orden) && !FueraDeJuego())
    OfreceOrden(orden);
}

void ComporUsuario::OfreceOrden(const Orden& orden) {
  // These fire whichever weapon it had in its hand last.
  const bool tiro =
      orden.verbo == VerboOrden::DISPARA_A_BICHO_RAW || orden.verbo == VerboOrden::DISPARA_A_POSICION_RAW;
  AccionUsuario* pedida = BuscaAccion(tiro && !GetAccionEnCurso() ? AccionDeTiro(armas.GetTipoPedido())
                                                                  : TablaVerboAccion(orden.verbo));
  const bool suya = pedida && pedida == GetAccionEnCurso();
  if (SeHaceAlMomento(orden.verbo) || (!suya && SoloMarca(orden.verbo, *dueno))) {
    if (auto* accion = dynamic_cast<AccionFases*>(pedida)) accion->HazAlMomento(orden);
    return;
  }
  if (pedida && NoPuedeAhora(*dueno, pedida->GetIdAccion(), orden))
    return Responde(*dueno, orden, TipoVoz::Negacion);
  if (SaleAFlote(*this) && !CabeSaliendoAFlote(orden.verbo)) {
    if (!pedida || !SeContesta(orden)) return Responde(*dueno, orden, TipoVoz::Negacion);
    // He is no longer on his way to where he was sent before.
    if (GetAccionEnCurso()) actual->ProcesarOrden({VerboOrden::DEJA_DE_IR, false, 0, {}});
    pendiente = orden;
    return;
  }
  if (GetAccionEnCurso()) {
    if (actual->ProcesarOrden(orden)) {
      // The player has changed his mind since; but a weapon follows the pointer all the time, and a double
      // click on what he does already only hurries him.
      if (orden.verbo != VerboOrden::APUNTA_A_DIRECCION && !orden.modificador) pendiente = {};
      if (!actual->EstaEnCurso()) FinAccion();
      return;
    }
    if (!DejaPaso(orden, pedida)) return;
  }
  pendiente = {};
  IniciaAccion(pedida, orden);
}

// Ends the running action for the order. Where that takes time the order waits; where it can't be, only what
// the action lets wait does.
bool ComporUsuario::DejaPaso(const Orden& orden, const AccionUsuario* pedida) {
  if (!pedida || pedida == actual || SoloTermina(orden.verbo)) return false;
  const bool anda = orden.verbo == VerboOrden::VETE_A_PUNTO;
  const bool espera = actual->HaceEsperar(orden.verbo);
  if ((actual->EsInterrumpible() && !espera) || (anda && orden.modificador && actual->CedeAMovimiento()))
    actual->Terminar(orden.modificador ? MotivoFin::OtraOrdenRapida : MotivoFin::OtraOrden);
  else if (!espera)
    return false;
  if (actual->EstaEnCurso()) {
    pendiente = orden;
    return false;
  }
  if (actual->GetIdAccion() == IdAccion::CambiarPostura) cambiandoPostura = false;
  return true;
}

void ComporUsuario::IniciaAccion(AccionUsuario* accion, const Orden& orden) {
  actual = accion;
  if (accion) {
    if (inquieto) PararAnimacion();
    MotorPeaton* peaton = PeatonDe(*dueno);
    if (peaton && BuscaVerbo(orden.verbo)->saleDeEstadoFisico) peaton->SalDeEstadoFisico();
    accion->Inicia(orden);
  }
  actual = GetAccionEnCurso();
  SetOcioso(!actual);
}

void ComporUsuario::IniciaAccionPorMensaje(IdAccion id, CodigoMensaje codigo, ParametroMensaje parametro) {
  AccionUsuario* accion = BuscaAccion(id);
  if (!accion || cambiandoPostura) return;
  if (inquieto) PararAnimacion();
  if (GetAccionEnCurso() && actual->EsInterrumpible()) actual->Terminar(MotivoFin::OtroMensaje);
  if (GetAccionEnCurso()) return;
  pendiente = {};  // or whoever is arrested would carry it out once he is free
  actual = accion;
  accion->IniciaPorMensaje(codigo, parametro);
  actual = GetAccionEnCurso();
  SetOcioso(!actual);
}

void ComporUsuario::FinAccion() {
  const Orden orden = SaleAFlote(*this) ? Orden() : std::exchange(pendiente, {});
  IniciaAccion(BuscaAccion(TablaVerboAccion(orden.verbo)), orden);
}

void ComporUsuario::Teletransporta(const PosicionMundo& destino) {
  if (!destino.sector) return;
  if (Bicho* vehiculo = dueno->GetTransporte()) {
    if (!vehiculo->habitaculo || !(vehiculo->habitaculo->flagsTipo & Habitaculo::kSeMueve)) return;
    if (vehiculo->MueveA(destino, vehiculo->GetAngulo()) || PonCercaDe(destino, *vehiculo))
      vehiculo->Mensaje(CodigoMensaje::TRANSPORTE_TELETRANSPORTADO);
    return;
  }
  if (GetAccionEnCurso() && !actual->EsPersistente()) {
    if (!actual->EsInterrumpible()) return;
    actual->Terminar(MotivoFin::Teletransporte);
    actual = nullptr;
    pendiente = {};
  }
  if (!actual && movimiento.EnMarcha()) movimiento.Parar();
  QuitaCautiverio();
  dueno->MueveA(destino, dueno->GetAngulo());
  SetOcioso(false);
  if (actual) actual->Teletransportado();
}

void ComporUsuario::Trasladado() {
  if (actual) actual->Terminar(MotivoFin::Teletransporte);
  actual = nullptr;
  pendiente = {};
  movimiento.Parar();
  ejecutor->Trasladado();
}

void ComporUsuario::SetDistraido(Bicho* soldado) {
  distraido = soldado;
  modo = soldado ? Modo::Distrayendo : Modo::Jugador;
}

void ComporUsuario::SetInterrogado(Bicho* soldado) {
  interrogado = soldado;
  modo = soldado ? Modo::Interrogando : Modo::Jugador;
}

// Whoever has nothing to do shows the same few pictures over and over, which are then worth keeping.
void ComporUsuario::SetOcioso(bool ahora) {
  if (std::exchange(ocioso, ahora) == ahora) return;
  if (ahora)
    dueno->ActivaCacheAnimacion();
  else
    dueno->QuitaCacheAnimacion();
}

// --- Messages ---

void ComporUsuario::ProcesarMensaje(CodigoMensaje codigo, ParametroMensaje parametro) {
  using enum CodigoMensaje;
  if (codigo == ORDEN) {
    if (const Orden* orden = parametro.Como<const Orden>()) RecibeOrden(*orden);
    return;
  }
  if (dueno->estado & Bicho::kMuerto) {
    if (codigo == CURADO || !EsElPerro()) muerte.ProcesarMensaje(codigo, parametro);
    if (!FueraDeJuego()) SeRecupera();
    return;
  }

  Bicho* otro = parametro.Como<Bicho>();
  switch (codigo) {
    case IMPACTO:
      if (const Golpe* golpe = parametro.Como<const Golpe>()) RecibeGolpe(*golpe);
      break;
    case CURADO:
      if (!FueraDeJuego()) break;
      muerte.ProcesarMensaje(codigo, parametro);
      if (!FueraDeJuego()) SeRecupera();
      break;
    case EVENTO_MISION: RecibeEvento(parametro.Evento()); break;
    // Whoever has nothing to do steps out of a grenade's or a vehicle's way; a walker, out of a vehicle's.
    case AVISO_ATROPELLO:
      if (modo != Modo::Jugador || Cautivo() || FueraDeJuego()) break;
      if (const auto* refugio = parametro.Como<PosicionMundo>(); refugio && !actual && !movimiento.EnMarcha())
        Apartarse(*refugio);
      else if (actual)
        actual->RecibeMensaje(codigo, parametro);
      break;
    case PATRULLA_NUEVO_MIEMBRO:
      if (!herido) IniciaAccionPorMensaje(IdAccion::Detenido, codigo, parametro);
      break;
    case ESTADO_SCRIPT:
    case LANZA_SCRIPT:
    case FINALIZA_SCRIPT: RecibeDeGrupo(codigo, parametro); break;
    case TORTURA:
      if (!(dueno->cautiverio & Bicho::kTorturado) || herido) break;
      animacion.Lanzar(parametro.Numero() ? ANIM_TORTURADO_2 : ANIM_TORTURADO_1);
      LanzaFraseBicho(*dueno, 0);
      inquieto = true;
      break;
    case HAZTE_IRRECONOCIBLE: HazIrreconocible(); break;
    case HAZTE_RECONOCIBLE: HazReconocible(); break;
    case SIN_FUERZAS:
      if (!actual || !actual->RecibeMensaje(codigo, parametro))
        IniciaAccionPorMensaje(AccionQueCuelga(dueno->estadoFisico), codigo);
      break;
    case DESCUBIERTO:
      if (actual) actual->RecibeMensaje(codigo, parametro);
      ropa.Delata();
      break;
    case SAL_DE_HABITACULO:
      if (dueno->usaHabitaculo) dueno->usaHabitaculo->HacerAccionPredefinida(SalidaPredefinida::Andando);
      modo = Modo::Jugador;
      break;
    case INTERACTUAR: EsLiberado(otro); break;
    case SILBIDO:
    case NUEVO_DUENO:
    case RECOGIDO:
    case SOLTADO: AtiendeAmo(codigo, otro); break;
    case EMPIEZA_CURACION:
      if (!otro || otro == dueno || GetAccionEnCurso() || FueraDeJuego()) break;
      animacion.Lanzar(ANIM_SIENDO_CURADO);
      inquieto = true;
      break;
    case OBJETO_ENTRA:
    case DISTRAIDO: break;
    default:
      if (actual) actual->RecibeMensaje(codigo, parametro);
  }
}

bool ComporUsuario::Apartarse(const PosicionMundo& refugio) {
  const PosicionMundo lugar =
      Escenario::PasoRectoPosible(dueno->GetPosicion(), refugio.punto, dueno->GetSector(), {}).Lugar();
  const PeticionCamino como = MarchaHacia(lugar.sector, true).camino;
  if (movimiento.LongitudCamino(lugar, como.movilidad, como.flags) >= GestorMovimiento::kSinCamino)
    return false;
  if (inquieto) PararAnimacion();
  return IrAPos(lugar, true);
}

void ComporUsuario::AtiendeAmo(CodigoMensaje codigo, Bicho* otro) {
  if (codigo == CodigoMensaje::SOLTADO && EsElPerro()) {
    if (amo && !(amo->estado & Bicho::kFueraDeJuego)) HazManejable(true);
    dueno->SetVisible(true);
  }
  if (!otro) return;
  if (codigo == CodigoMensaje::RECOGIDO && EsElPerro()) {
    PonAmo(otro);
    HazManejable(false);
    dueno->SetVisible(false);
  }
  const bool acude =
      codigo == CodigoMensaje::SILBIDO && !dueno->GetRemolcador() && !(dueno->estado & Bicho::kAtendido);
  if (codigo == CodigoMensaje::NUEVO_DUENO || (acude && !amo)) {
    HazManejable(true);
    dueno->clasesRecogida |= kRecogidaPerro;
  }
  if (codigo == CodigoMensaje::NUEVO_DUENO || acude) PonAmo(otro);
  if (acude) IniciaAccionPorMensaje(IdAccion::VolverDueno, codigo, *otro);
}

// Before a load the players have those again whom they chose.
void ComporUsuario::RestaurarTrasCarga() {
  if (const Bicho* const de = amo ? amo : libertador) PasaMando(de, *dueno);
  for (auto& accion : acciones) accion->RestaurarTrasCarga();
}

void ComporUsuario::PonAmo(Bicho* nuevo) {
  amo = nuevo;
  PasaMando(nuevo, *dueno);
}

void ComporUsuario::RecibeDeGrupo(CodigoMensaje codigo, ParametroMensaje parametro) {
  if (!ejecutor) return;
  if (codigo == CodigoMensaje::ESTADO_SCRIPT) return ejecutor->Contesta(parametro);
  if (codigo == CodigoMensaje::FINALIZA_SCRIPT) {
    ejecutor->Para();
    ejecutor->script.Detiene();
    if (modo != Modo::Inicio) modo = Modo::Jugador;
  } else if (auto* peticion = parametro.Como<PeticionScript>(); peticion && !FueraDeJuego()) {
    if (modo == Modo::Inicio) Empieza();
    pendiente = {};
    if (GetAccionEnCurso() && actual->EsInterrumpible()) actual->Terminar(MotivoFin::OtroMensaje);
    if (inquieto) PararAnimacion();
    modo = Modo::EnScript;
    ejecutor->Lanza(*peticion, !GetAccionEnCurso() || actual->EsInterrumpible());
  }
}

void ComporUsuario::RecibeEvento(EventoMision evento) {
  if (evento == EventoMision::Ninguno) return;
  if (evento == eventoManejable && !(dueno->mascaraInterfaz & kRasgoSeleccionable)) {
    if (!EsElPerro() || amo) {
      HazManejable(true);
      if (!Cautivo() && !(dueno->marcas & kMarcaDetenido) && !FueraDeJuego())
        dueno->estado &= ~Bicho::kDesvalido;  // the mission counts on him now
    }
    if (EsElPerro()) dueno->clasesRecogida |= kRecogidaPerro;
  } else if (evento == eventoRata) {
    rataActiva = true;
  }
}

// A running action has its say first; most hand the hit straight on to AplicarImpacto.
void ComporUsuario::RecibeGolpe(const Golpe& golpe) {
  if (golpe.atacante && golpe.atacante != dueno && golpe.atacante->vista)
    mundo->Percepcion().VigilaPorSuceso(*golpe.atacante);
  if (trucos.HayProtasInvulnerables()) return;
  if (EsElPerro() && golpe.impacto.tipo != TipoImpacto::Explosion) return;
  if (paracaidas.Abierto() && golpe.impacto.tipo == TipoImpacto::Explosion) CierraParacaidas(false);
  golpeado = true;
  AnunciaImpacto(*dueno);
  if (GetAccionEnCurso()) {
    actual->RecibeMensaje(CodigoMensaje::IMPACTO, golpe);
  } else if (!FueraDeJuego()) {
    if (inquieto) PararAnimacion();
    AplicarImpacto(golpe);
  }
}

void ComporUsuario::AplicarImpacto(const Golpe& golpe) {
  if (mundo->Reglas().demo.Corre()) return;  // nobody falls who is seen to get away
  muerte.RecibirImpacto(golpe);
  golpeado = herido = true;
}

void ComporUsuario::EsLiberado(Bicho* otro) {
  PararAnimacion();
  if (dueno->marcas & kMarcaDetenido)
    IniciaAccionPorMensaje(IdAccion::Detenido, CodigoMensaje::INTERACTUAR,
                           otro ? ParametroMensaje(*otro) : ParametroMensaje());
  dueno->estado &= ~Bicho::kDesvalido;
  HazManejable(true);
  LanzaEvento(eventoAlInteractuar);
  const bool robles = GetRol() == Rol::Robles;
  if (robles && otro) PasaMando(libertador = otro, *dueno);
  if (!robles || !controlPersonajes || !controlPersonajes->enRed)
    dueno->mascaraInterfaz &= ~kRasgoInteractuable;
  QuitaCautiverio();
}

void ComporUsuario::QuitaCautiverio() {
  if (!Cautivo()) return;
  if ((dueno->cautiverio & Bicho::kAtado) && dueno->usaHabitaculo)
    dueno->usaHabitaculo->HacerAccionPredefinida(SalidaPredefinida::Andando);
  dueno->cautiverio &= ~(dueno->cautiverio & Bicho::kAtado ? Bicho::kAtado : Bicho::kTorturado);
  dueno->estado &= ~Bicho::kInofensivo;
  HazReconocible();
}
