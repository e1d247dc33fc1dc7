// How a scripted ally answers the player's orders, his script group, and what is done to him.
#include <algorithm>
#include <utility>

#include "Base/utils/Informe.h"
#include "Cuerpo/Sentidos/PercepcionMundo.h"
#include "Gente/Aliados/AccionesScript.h"
#include "Gente/Aliados/ComporAliadoScript.h"
#include "Gente/Soldados/Blanco.h"
#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Bicho/EventosMision.h"
#include "Mundo/Caminos/Transitabilidad.h"
#include "Mundo/Mundo.h"
#include "Mundo/Suelo/Escenario.h"
#include "Mundo/Trucos.h"

namespace {

using Id = IdActividadAliado;

bool EsDeApostarse(VerboOrden verbo) {
  using enum VerboOrden;
  return verbo == SET_AP_DEPIE || verbo == SET_AP_ARRODILLADO || verbo == SET_AP_TUMBADO ||
         verbo == VIGILA_ZONA || verbo == VIGILA_EN_VENTANA;
}

}  // namespace

void ComporAliadoScript::ProcesarMensaje(CodigoMensaje codigo, ParametroMensaje parametro) {
  using enum CodigoMensaje;
  if (!dueno) return;
  if (codigo == ESTADO_SCRIPT) {
    script.estado.actitud = ActitudDe(Actor());
    return script.Contesta(parametro);
  }
  if (codigo == RECOGIDO || codigo == RECOGIDO_B || codigo == SOLTADO || codigo == SOLTADO_B)
    return EsCargado(codigo, parametro);
  if (Hace(Id::Muerto)) return;
  if (!actividad && (codigo == ORDEN || codigo == LANZA_SCRIPT || codigo == IMPACTO)) Coloca();

  Bicho* otro = parametro.Como<Bicho>();
  switch (codigo) {
    case ORDEN:
      if (const Orden* orden = parametro.Como<const Orden>()) RecibeOrden(*orden);
      break;
    case IMPACTO:
      if (const Golpe* golpe = parametro.Como<const Golpe>()) RecibeGolpe(*golpe);
      break;
    case LANZA_SCRIPT:
      if (auto* peticion = parametro.Como<PeticionScript>()) LanzaScript(*peticion);
      break;
    case CONSULTA_EN_SCRIPT:
      if (auto* consulta = parametro.Como<ConsultaEnScript>())
        consulta->libre = Hace(Id::Script) || Hace(Id::Guardia);
      break;
    case ATACA_BICHO:
      if (otro && armado) Empezar(Id::DisparoOrdenado, {.objetivo = {.lugar = otro->GetLugar()}});
      break;
    case NO_CONTROLABLE: Pon(FA_NO_CONTROLABLE | FA_REVISAR_ARMA, true); break;
    case CONSULTA_OBJETIVO:
      if (auto* respuesta = parametro.Como<Blanco>();
          respuesta && elector.GetObjetivo().EsEnemigo() &&
          (Hace(Id::Apostado) || Hace(Id::EnVentana) || Hace(Id::Combate)))
        *respuesta = Blanco::De(*elector.GetObjetivo().quien.GetBicho());
      break;
    case ATROPELLADO:
      if (otro && otro != agarrador) elector.Atropellado(*otro);
      break;
    case AVISO_ATROPELLO:
      if (const auto* refugio = parametro.Como<PosicionMundo>()) AvisoAtropello(*refugio);
      break;
    case AGARRADO: agarrador = otro; break;
    case LIBERADO: agarrador = nullptr; break;
    case EMPIEZA_CURACION:
      LanzaEvento(eventoCuracion);
      Postra(Id::Curandose);
      break;
    case CURADO: muerte.ProcesarMensaje(codigo, parametro); break;
    case ATONTAR:
    case EMPUJAR:
      if (Es(FA_ATADO)) break;
      if (!Hace(Id::Atontado)) Postra(Id::Atontado);
      actividad->ProcesarMensaje(codigo);
      break;
    case DESATAR:
      if (actividad) actividad->ProcesarMensaje(codigo);
      break;
    case OBJETO_SALE:
    case OBJETO_ENTRA:
    case OBJETO_ENTREGADO: RecibeObjeto(codigo, parametro); break;
    case INTERACTUAR:
      interactuable = false;
      interactuado = interactuado || Es(FA_NO_MANEJABLE_HASTA_INTERACTUAR);
      Pon(FA_NO_MANEJABLE_HASTA_INTERACTUAR, false);
      AplicarTipo();
      LanzaEvento(eventoInteractuar);
      break;
    default: break;
  }
}

void ComporAliadoScript::LanzaScript(PeticionScript& peticion) {
  if (Es(FA_ATADO) || Hace(Id::Atontado) || Hace(Id::Moribundo)) return;
  script.Lanza(peticion);
  reanudar = controladoPorJugador = invisible = false;
  Empezar(Id::Script);
}

// --- The player's orders ---

AccionScript* ComporAliadoScript::BuscaAccion(VerboOrden verbo) const {
  const auto accion = std::ranges::find(acciones, AccionScriptDeVerbo(verbo), &AccionScript::GetIdAccion);
  return accion == acciones.end() ? nullptr : accion->get();
}

bool ComporAliadoScript::Entiende(VerboOrden verbo) const {
  if (verbo == VerboOrden::PONTE_EN_MODO_ATAQUE || verbo == VerboOrden::PONTE_EN_MODO_NO_ATAQUE)
    return Es(FA_ARMA_FUERA) && Es(FA_MODO_ATAQUE) == (verbo == VerboOrden::PONTE_EN_MODO_NO_ATAQUE);
  return EsDeApostarse(verbo) ? Es(FA_ARMA_FUERA) : BuscaAccion(verbo) != nullptr;
}

void ComporAliadoScript::RecibeOrden(const Orden& orden) {
  const DatosVerbo* verbo = BuscaVerbo(orden.verbo);
  if (!verbo || orden.operandos.index() != static_cast<size_t>(verbo->operandos))
    return Informa(Gravedad::Error, "entity %s: an order whose operands don't fit its verb",
                   dueno->token.c_str());
  if (orden.verbo == VerboOrden::TELETRANSPORTATE_A_PUNTO)
    return Teletransportar(std::get<operandos::Punto>(orden.operandos).punto);
  const bool oculto = Hace(Id::Script) && !dueno->EsVisible();  // only the script can show him again
  if (Es(FA_ATADO | FA_NO_CONTROLABLE) || escapado || oculto || Postrado()) return;
  AtenderOrden(orden);
  Pon(FA_ESTADO_INICIAL | FA_EMPIEZA_INVISIBLE, false);
  AplicarTipo();
}

void ComporAliadoScript::AtenderOrden(const Orden& orden) {
  using enum VerboOrden;
  if (orden.verbo == PONTE_EN_MODO_ATAQUE || orden.verbo == PONTE_EN_MODO_NO_ATAQUE) {
    Pon(FA_MODO_ATAQUE, orden.verbo == PONTE_EN_MODO_ATAQUE);
  } else if (EsDeApostarse(orden.verbo)) {
    if (Es(FA_ARMA_FUERA) && !actividad->ProcesarOrden(orden))
      Empezar(orden.verbo == VIGILA_EN_VENTANA ? Id::EnVentana : Id::Apostado, {orden});
  } else if (orden.verbo == DESAPOSTATE || orden.verbo == DEJA_DE_VIGILAR_EN_VENTANA) {
    if (!Hace(Id::Apostado) && !Hace(Id::EnVentana)) return;
    DecidirPropio();
    movimiento.CambiarPostura(GetAgachado());
  } else if (!Es(FA_HERIDO) && !actividad->ProcesarOrden(orden) && BuscaAccion(orden.verbo)) {
    Empezar(Id::Obedecer, {orden});
  }
}

void ComporAliadoScript::Teletransportar(const PosicionMundo& destino) {
  if (Bicho* vehiculo = dueno->GetTransporte()) {
    if (destino.sector && vehiculo->motor && vehiculo->MueveA(destino, vehiculo->GetAngulo()))
      vehiculo->Mensaje(CodigoMensaje::TRANSPORTE_TELETRANSPORTADO);
    return;
  }
  const AccionScript* accion = Hace(Id::Obedecer) ? BuscaAccion(actividad->encargo.orden.verbo) : nullptr;
  if (!accion || !accion->EstaEnCurso() || !accion->EsPersistente()) {
    if (accion && !accion->EsInterrumpible()) return;
    if (Hace(Id::Moribundo)) LanzaEvento(eventoCuracion);
    controladoPorJugador = true;
    if (!Es(FA_ATADO)) DecidirPropio();
    movimiento.Parar();
  }
  if (dueno->estadoLogico.EnVentana()) movimiento.CambiarPosturaASaco(GetAgachado());
  const PeticionCamino como = MarchaDe(false).camino;
  if (const auto lugar = destino.sector
                             ? CorrigePosicionEnSectorPisable(destino, *dueno, como.movilidad, como.flags)
                             : std::nullopt)
    dueno->MueveA(*lugar, dueno->GetAngulo());
}

// --- What is done to him ---

bool ComporAliadoScript::Postrado() const {
  return Hace(Id::Atontado) || Hace(Id::Moribundo) || Hace(Id::Curandose);
}

void ComporAliadoScript::Postra(Id id) {
  if (Hace(Id::Disfraz)) Pon(FA_DISFRAZADO, true);
  Empezar(id);
}

// What he was doing ends before he dies: that stops his legs, which his death may need. One who lies stunned
// keeps his marks until then, for they tell how he dies.
void ComporAliadoScript::RecibeGolpe(const Golpe& golpe) {
  if (golpe.atacante && golpe.atacante != dueno && golpe.atacante->vista)
    mundo->Percepcion().VigilaPorSuceso(*golpe.atacante);
  if (trucos.HayInvulnerables() || Es(FA_SOY_NINO) || (dueno->estado & Bicho::kFueraDeJuego) ||
      parapeto.Detiene(golpe, *dueno))
    return;
  if (disparador.GetEstado() == Disparador::Estado::Enfundando)
    disparador.EnfundarYa();  // or he would stand there as he does so
  else
    disparador.SetEnfundado();
  if (EsBala(golpe.impacto.tipo)) {
    Bicho* atacante = AtacanteDe(golpe);
    elector.AvisarAtacante(golpe.lugar.sector || !atacante ? golpe.lugar : atacante->GetLugar(), atacante);
  }
  vigilador.Pausa();
  if (!Hace(Id::Atontado) && muerte.CalcularEfectoImpacto(golpe).vida <= 0) {
    muerte.SigueColgado();
    Empezar(Id::Muerto);
  }
  muerte.RecibirImpacto(golpe);
  Pon(FA_HERIDO, true);
  if (!(dueno->estado & Bicho::kFueraDeJuego)) return;
  if (!Hace(Id::Muerto)) Empezar(Id::Muerto);
  script.Detiene();
}

void ComporAliadoScript::RecibeObjeto(CodigoMensaje codigo, ParametroMensaje parametro) {
  const Bicho* objeto = parametro.Como<Bicho>();
  if (objeto && objeto->tipo == TipoBicho::TRAJEGENERICO) {
    if (codigo == CodigoMensaje::OBJETO_ENTRA && Es(FA_PUEDO_DISFRAZARME)) Pon(FA_DISFRAZADO, true);
  } else if (objeto && armado) {
    disparador.ProcesarMensaje(codigo, parametro);
    Pon(FA_REVISAR_ARMA, true);
  }
}

void ComporAliadoScript::EsCargado(CodigoMensaje codigo, ParametroMensaje parametro) {
  if (dueno->estado & Bicho::kFueraDeJuego) return muerte.ProcesarMensaje(codigo, parametro);
  dueno->QuitaCacheAnimacion();
  if (codigo == CodigoMensaje::SOLTADO || codigo == CodigoMensaje::SOLTADO_B) {
    dueno->DesenganchaGrafico();
    animacion.Lanzar(ANIM_ESTAR_ATADO);
  } else if (Bicho* portador = parametro.Como<Bicho>()) {
    dueno->EnganchaGrafico(*portador);
  }
}

// A civilian heeds one warning in six.
void ComporAliadoScript::AvisoAtropello(const PosicionMundo& refugio) {
  using enum EstadoFisico;
  constexpr std::array kOcupado{Escalando, Encaramandose, CogiendoEscala, SoltandoEscala, Trepando};
  if (tipo != TipoAliado::Civil || std::ranges::count(kOcupado, dueno->estadoFisico) ||
      (!Hace(Id::Script) && !Hace(Id::HuidaVehiculo)))
    return;
  if (avisosAtropello <= 4) {
    ++avisosAtropello;
    return;
  }
  avisosAtropello = 0;
  const PosicionMundo destino =
      Escenario::PasoRectoPorMovilidad(dueno->GetPosicion(), refugio.punto, dueno->GetSector(),
                                       Movilidad::Aleman, nullptr, dueno)
          .Lugar();
  if (destino.sector) Empezar(Id::HuidaVehiculo, {.objetivo = {.lugar = destino}});
}
