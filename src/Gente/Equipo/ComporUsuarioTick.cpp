// One tick of a player's character: its life, its action, what wears it out, and what it tells of itself.
#include <algorithm>

#include "Base/utils/Matematica.h"
#include "Cuerpo/Escena/GestorEscenarios.h"
#include "Cuerpo/Peaton/MotorPeaton.h"
#include "Gente/Equipo/ComporTraje.h"
#include "Gente/Equipo/ComporUsuario.h"
#include "Gente/Fauna/AccionesAnimales.h"
#include "Mision/Guiones/EjecutorOrdenesMovimiento.h"
#include "Mundo/Bicho/Avisos/Voz.h"
#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Bicho/EventosMision.h"
#include "Mundo/Bicho/MarcasIndefenso.h"
#include "Mundo/Bicho/Transfer.h"
#include "Mundo/Bicho/Vista.h"
#include "Mundo/Mundo.h"
#include "Mundo/Trucos.h"

namespace {

using Cara = EstadoPersonaje::Cara;

bool Invulnerable() { return trucos.HayProtasInvulnerables(); }

bool HaceFrio(const Bicho& bicho) {
  const EscenarioGrafico* escenario = mundo->Graficos().GetEscenarioGrafico(bicho.GetEscenario());
  return escenario && escenario->frio;
}

bool EstaColgado(const Bicho& bicho) {
  using enum EstadoFisico;
  switch (bicho.estadoFisico) {
    case Escalando:
    case PasandoCable:
    case Trepando:
    case PasandoCanalon:
    case EscalandoMuro:
    case CambiandoDeFachada:
    case EnFachada:
    case EnGancho: return true;
    case SujetandoGancho: return bicho.personaje->accion2 & EstadoPersonaje::kColgadoDeGancho;
    default: return false;
  }
}

uint32_t BitDeObjetoUsado(const Bicho& bicho) {
  constexpr std::array<std::pair<Bicho::Uso, uint32_t>, 5> kBits{{
      {Bicho::Uso::Ventana, EstadoPersonaje::kEnVentana},
      {Bicho::Uso::Puerta, EstadoPersonaje::kEnPuerta},
      {Bicho::Uso::Escala, EstadoPersonaje::kEnEscala},
      {Bicho::Uso::AccesoEscala, EstadoPersonaje::kEnAccesoEscala},
      {Bicho::Uso::Otro, EstadoPersonaje::kEnOtroObjeto},
  }};
  for (const auto& [uso, bit] : kBits)
    if (bicho.GetObjetoUsado(uso)) return bit;
  return 0;
}

}  // namespace

void ComporUsuario::Actualizar() {
  AtiendeVida();
  ActualizaIndicadores();
  movimiento.Actualizar();
  if (!FueraDeJuego()) {
    AtiendeCompania();
    ActualizaModo();
  }
  if (EsElPerro()) Olfatea();
  if (paracaidas.Abierto()) ActualizaParacaidas();
  golpeado = false;
}

void ComporUsuario::ActualizaModo() {
  if (modo == Modo::Inicio) return Empieza();
  RefrescaEstado();
  if (modo == Modo::EnVehiculo) return;

  const bool enScript = modo == Modo::EnScript;
  if (!enScript) ropa.Actualiza();
  const bool jugador = modo == Modo::Jugador;
  if (jugador) {
    ActualizaAire();
    ActualizaAgarre();
  }
  if (!enScript) ActualizaCalor();
  const PasoMovimiento paso = movimiento.PasoActual();
  if (!movimiento.EnMarcha() ||
      (paso != PasoMovimiento::EsperaPostura && paso != PasoMovimiento::EsperaPosturaSF))
    cambiandoPostura = false;
  // Whoever is throwing something, or on the telephone, does that first.
  if (modo == Modo::EnScript && (!GetAccionEnCurso() || actual->EsInterrumpible())) ejecutor->Actualiza();
  if (modo == Modo::EnScript && !ejecutor->script.EnMarcha()) modo = Modo::Jugador;
  ActualizaAccion();
  animacion.Actualizar();
  if (inquieto && !animacion.EnMarcha()) PararAnimacion();
  armas.Actualiza();
  if (!jugador) return;

  ActualizaInquietud();
  if ((dueno->estado & Bicho::kSobrecargado) && dueno->estadoFisico == EstadoFisico::Nadando && !actual)
    IniciaAccionPorMensaje(IdAccion::Bucear, CodigoMensaje::HUNDETE);
  if ((dueno->marcas & kMarcaDetenido) && dueno->enAccion) {
    dueno->marcas &= ~kMarcaDetenido;
    HazReconocible();
  }
}

void ComporUsuario::Empieza() {
  constexpr uint64_t kMarcasQueBusca = kMarcaSoldado | kMarcaPatrullero | kMarcaMorsa;
  if (dueno->GetTransporte() && !(dueno->cautiverio & Bicho::kAtado)) {
    modo = Modo::EnVehiculo;
    IniciaAccionPorMensaje(
        BuscaAccion(IdAccion::UsarVehiculo) ? IdAccion::UsarVehiculo : IdAccion::UsarArmaEstatica,
        CodigoMensaje::EMPIEZA_EN_VEHICULO);
  } else {
    modo = Modo::Jugador;
    if (Bicho* escondite = mundo->BuscaBichoPorToken(inicio.escondite)) {
      dueno->MueveA(escondite->GetLugar(), escondite->GetAngulo(), false);
      IniciaAccionPorMensaje(IdAccion::Esconderse, CodigoMensaje::EMPIEZA_ESCONDIDO, *escondite);
    }
  }
  if (Bicho* vestido = BuscaTrajeLlevado(*dueno, {TipoTraje::VestidoCantora});
      vestido && inicio.vestido && GetRol() == Rol::Cantora)
    ropa.PonerTraje(*vestido);
  const bool enDuelo = dueno->GetBandoInicial() == Bando::Aleman;  // against others of the squad
  if (dueno->vista) dueno->vista->categorias |= kMarcasQueBusca | (enDuelo ? kMarcaIntruso : uint64_t{0});
  SuscribeBichoAEvento(eventoManejable, *dueno);
  if (eventoRata != EventoMision::Ninguno)
    SuscribeBichoAEvento(eventoRata, *dueno);
  else
    rataActiva = true;
}

void ComporUsuario::ActualizaAccion() {
  if (const AccionUsuario* accion = GetAccionEnCurso()) {
    const bool sinCamino = movimiento.GetEstado() == EstadoMovimiento::Fallido;
    actual->Actualizar();
    if (actual == accion && !accion->EstaEnCurso() && pendiente.verbo == VerboOrden::NULO)
      accion->DaParte(sinCamino);
  }
  if (!GetAccionEnCurso()) FinAccion();
  // Whatever he did on his knees is over when he is up and about.
  if ((!actual || actual->GetIdAccion() == IdAccion::GoTo) && dueno->estadoFisico != EstadoFisico::Agachado)
    dueno->enAccion = false;
  // A walk and a script see to that themselves.
  if (dueno->motor && modo != Modo::EnScript && !movimiento.EnMarcha())
    dueno->motor->PonAviso(!actual || !actual->EnSuSitio());
}

// --- Life and death ---

void ComporUsuario::AtiendeVida() {
  muerte.Actualizar();
  if (!herido || muerte.LeerMarca() == GestorMuerte::Marca::Herido) return;
  herido = false;
  if (muerte.GetEstadoVida() == GestorMuerte::Vida::Ninguna) Muere();
}

// Its record isn't refreshed any more, so it is told here.
void ComporUsuario::Muere() {
  SueltaACanelo(*dueno);
  if (PuedeRevivir(*dueno))
    estado.estado = EstadoPersonaje::Estado::Caido;
  else
    dueno->clasesRecogida &= ~kRecogidaCuerpo;
  estado.accion &= ~EstadoPersonaje::kMoviendose;
  RecibeDeGrupo(CodigoMensaje::FINALIZA_SCRIPT, {});
  AcabaPorMuerte();
  if (Transfer* ventana =
          GetTransferDeBicho(estado.transferAsomado ? estado.transferAsomado : estado.ventanaMira))
    ventana->Libera(dueno);
}

void ComporUsuario::AcabaPorMuerte() {
  CierraInventario();
  if (GetAccionEnCurso()) actual->Terminar(MotivoFin::Muerte);
  actual = nullptr;
  pendiente = {};
}

// It may be brought round before it has come to lie, with the action of before still there.
void ComporUsuario::SeRecupera() {
  AcabaPorMuerte();
  // He died with the marks of whatever hid him then, and that is over.
  dueno->marcas &= ~kMarcaDetenido;
  if (!(dueno->estado & Bicho::kInofensivo) && GetRol() != Rol::Robles) HazReconocible();
  dueno->mascaraInterfaz |= kRasgoMandoADistancia;
}

void ComporUsuario::AtiendeCompania() {
  if (distraido && !(distraido->estado & Bicho::kFueraDeJuego) && !(distraido->marcas & kMarcasIndefenso))
    distraido->Mensaje(CodigoMensaje::DISTRAIDO, *dueno);
  else if (distraido || modo == Modo::Distrayendo)
    SetDistraido(nullptr);

  if (amo && (amo->estado & Bicho::kFueraDeJuego)) {
    PonAmo(nullptr);
    HazManejable(false);
  }
}

// --- Air, grip and warmth ---

bool ComporUsuario::Reserva::Gasta() {
  if (!Limitada() || Invulnerable()) return false;
  valor = std::max(valor - 1, 0.0f);
  return valor == 0;
}

void ComporUsuario::Reserva::Repone() { valor = std::min(valor + 1, maximo); }

float ComporUsuario::Reserva::Porcentaje() const { return maximo != 0 ? valor / maximo * 100 : 0; }

void ComporUsuario::Padece(TipoImpacto tipo) {
  constexpr int32_t kTicksEntreDanos = 5;
  if (ticksHastaDano-- > 0) return;
  ticksHastaDano = kTicksEntreDanos;
  EnviaImpacto(*dueno, {Impacto(tipo)});
}

void ComporUsuario::ActualizaAire() {
  if (dueno->estadoFisico != EstadoFisico::Buceando)
    aire.Repone();
  else if (estado.traje != TipoTraje::Buzo && aire.Gasta())
    Padece(TipoImpacto::Asfixia);
}

void ComporUsuario::ActualizaAgarre() {
  constexpr int32_t kTicksEntreQuejas = 25;
  if (!EstaColgado(*dueno)) return agarre.Repone();
  if (agarre.valor > 0 && !Invulnerable()) {
    estado.cara = estado.caraForzada = Cara::Esfuerzo;
    if (ticksDeEsfuerzo++ >= kTicksEntreQuejas) {
      ticksDeEsfuerzo = 0;
      LanzaVozBicho(*dueno, TipoVoz::Esfuerzo);
    }
  }
  if (agarre.Gasta()) dueno->Mensaje(CodigoMensaje::SIN_FUERZAS);
}

void ComporUsuario::ActualizaCalor() {
  if (!HaceFrio(*dueno) || ropa.Abrigado())
    calor.Repone();
  else if (calor.Gasta())
    Padece(TipoImpacto::Frio);
}

// Each role has a period of its own, so that the squad doesn't fidget in step.
void ComporUsuario::ActualizaInquietud() {
  constexpr int32_t kPeriodo = 300, kPorRol = 27;
  if (++ticksQuieto <= kPeriodo + (kPeriodo - kPorRol * static_cast<int32_t>(GetRol())) % kPeriodo) return;
  ticksQuieto = 0;
  const bool anda = dueno->motor && dueno->motor->GetEstado() == EstadoMotor::EnMarcha;
  if (animacion.EnMarcha() || anda || herido || dueno->estadoFisico != EstadoFisico::Andando ||
      cambiandoPostura || dueno->GetObjetoUsado() || actual || Cautivo() || (dueno->marcas & kMarcaDetenido))
    return;
  animacion.Lanzar(GetRol() == Rol::Robles ? ANIM_INQUIETO_ROBLES
                   : HaceFrio(*dueno)      ? ANIM_INQUIETO_EN_EL_FRIO
                                           : ANIM_INQUIETO);
  inquieto = animacion.EnMarcha();
}

void ComporUsuario::Olfatea() {
  constexpr float kAlcance = 100;
  for (Bicho* mina : mundo->Bichos()) {
    if (mina->tipo != TipoBicho::MINA && mina->tipo != TipoBicho::MINACONTRACARRO) continue;
    const bool cerca = mina->GetEscenario() == dueno->GetEscenario() &&
                       LongitudCuadrada(mina->GetPosicion() - dueno->GetPosicion()) < kAlcance * kAlcance;
    mina->Mensaje(cerca ? CodigoMensaje::MINA_OLFATEADA : CodigoMensaje::MINA_NO_OLFATEADA);
  }
}

// --- The parachute ---

void ComporUsuario::AbreParacaidas() {
  constexpr double kRumbo = 221;  // that the canopy is drawn for
  dueno->PonPosicion(dueno->GetLugar(), mates::DeGrados(kRumbo));
  paracaidas.Inicia(*dueno);
}

void ComporUsuario::ActualizaParacaidas() {
  if (dueno->motor && dueno->motor->GetEstado() == EstadoMotor::EnMarcha)
    paracaidas.Actualiza(*dueno);
  else
    CierraParacaidas(true);
}

void ComporUsuario::CierraParacaidas(bool enTierra) {
  if (enTierra)
    paracaidas.Aterriza(*dueno);
  else
    paracaidas.Termina();
  if (FueraDeJuego()) return;
  dueno->estado &= ~Bicho::kDesvalido;
  HazManejable(true);
}

// --- Its record ---

void ComporUsuario::RefrescaEstado() {
  estado.Reinicia();
  estado.traje = ropa.GetTipo();
  if (cambiandoPostura) estado.accion |= EstadoPersonaje::kCambiandoPostura;
  if (movimiento.EnMarcha()) estado.accion |= EstadoPersonaje::kMoviendose;
  for (const auto& accion : acciones) accion->ActualizaEstadoDueno(estado);
  if (estado.bichoPegado) estado.accion &= ~EstadoPersonaje::kMoviendose;
  if (!(estado.accion & EstadoPersonaje::kApuntaPorTransfer)) estado.accion |= BitDeObjetoUsado(*dueno);

  estado.aire = aire.Porcentaje();
  estado.agarre = agarre.Porcentaje();
  estado.calor = calor.Porcentaje();
  armas.RellenaFicha(estado);
  estado.bichoOrdenado = distraido;
  if (distraido) estado.lugarOrdenado = distraido->GetLugar();

  const MotorPeaton* peaton = PeatonDe(*dueno);
  if ((peaton && peaton->FueraDelSuelo()) || estado.armaDesenfundada || estado.bichoCargado ||
      (estado.accion & EstadoPersonaje::kDesenfundando))
    estado.accion |= EstadoPersonaje::kLlamativo;
  if (rataActiva) estado.accion2 |= EstadoPersonaje::kRataActiva;
  ActualizaIndicadores();
}

void ComporUsuario::ActualizaIndicadores() {
  if (FueraDeJuego())
    estado.cara = estado.caraForzada = PuedeRevivir(*dueno) ? Cara::Normal : Cara::Muerto;
  else if (golpeado || (!Invulnerable() && (aire.valor == 0 || calor.valor == 0)))
    estado.caraForzada = Cara::Dolor;
  if (estado.cara == Cara::Normal && dueno->motor && dueno->motor->EnSombra()) estado.cara = Cara::EnSombra;
  estado.salud = EstadoSaludBicho(*dueno);
}
