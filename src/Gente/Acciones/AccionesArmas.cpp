#include "Gente/Acciones/AccionesArmas.h"

#include <algorithm>

#include "Cosas/Armas/Blancos.h"
#include "Cosas/Armas/TablaArmas.h"
#include "Cuerpo/Peaton/MotorPeaton.h"
#include "Gente/Equipo/ComporUsuario.h"
#include "Mundo/Bicho/Avisos/Drama.h"
#include "Mundo/Bicho/Referencias.h"
#include "Mundo/Suelo/Geometria.h"

namespace {

using enum VerboOrden;

bool PideEnfundar(VerboOrden verbo) { return std::ranges::count(TablaArmas(), verbo, &FilaArma::enfunda); }

}  // namespace

bool MiraEnVentana::ProcesarOrden(const Orden& orden, Bicho& tirador) {
  if (orden.verbo == SACA_MIRA_DE_VENTANA) Saca(tirador);
  if (orden.verbo != METE_MIRA_EN_VENTANA) return orden.verbo == SACA_MIRA_DE_VENTANA;
  const auto* objetivo = std::get_if<operandos::Objetivo>(&orden.operandos);
  if (objetivo && objetivo->bicho && VentanaEnfrentada(*objetivo->bicho, tirador)) {
    ventana = objetivo->bicho;
    MuestraDrama(tirador, TipoDrama::Apuntando, *ventana);
  }
  return true;
}

void MiraEnVentana::Saca(const Bicho& tirador) {
  if (ventana) CancelaDrama(tirador);
  ventana = nullptr;
}

void MiraEnVentana::Serializa(FlujoMemoria& flujo) { SerializaRef(flujo, ventana); }

IdAccion AccionArma::DeArma(TipoArmaPersonaje arma) {
  const FilaArma* const fila = BuscaArma(arma);
  return fila ? fila->accion : IdAccion::Ninguna;
}

// Esperando: it is drawn. Girando: to the order's target, and then waiting to fire. Saliendo: it is put away.
void AccionArma::Empieza() {
  if (PideEnfundar(orden.verbo) || !compor->Armas().SeleccionaArma(arma)) return;
  compor->PararMovimiento();
  if (MotorPeaton* peaton = EnPoste()) {
    peaton->ApuntaEnPalo();
    if (peaton->GetEstado() == EstadoMotor::Fallo) return;
  }
  compor->SetEnAccion(true);
  compor->Armas().Desenfunda();
  Entra(Fase::Esperando);
}

MotorPeaton* AccionArma::EnPoste() const {
  return Actor().estadoFisico == EstadoFisico::Trepando ? PeatonDe(Actor()) : nullptr;
}

bool AccionArma::SeEstaGirando() const {
  const MotorPeaton* poste = EnPoste();
  return poste ? poste->GetEstado() == EstadoMotor::EnMarcha
               : compor->GetEstadoMovimiento() == EstadoMovimiento::EnMarcha;
}

bool AccionArma::EsTiro() const { return LugarApuntado() && orden.verbo != APUNTA_A_DIRECCION; }

bool AccionArma::ProcesarOrden(const Orden& nueva) {
  const VerboOrden verbo = nueva.verbo;
  // The pointer that moves on takes no shot back that is still to come.
  if (verbo == APUNTA_A_DIRECCION &&
      (fase == Fase::Saliendo || fase == Fase::Girando || (fase == Fase::Esperando && EsTiro())))
    return true;
  if (verbo == DEJA_DE_IR) {
    orden = {};
  } else if (verbo == ENFUNDA_ARMA || verbo == BuscaArma(arma)->enfunda) {
    Enfunda();
  } else if (TablaVerboAccion(verbo) == GetIdAccion() || verbo == DISPARA_A_BICHO_RAW ||
             verbo == DISPARA_A_POSICION_RAW) {
    orden = nueva;
    if (fase == Fase::Saliendo)
      Empieza();
    else if (fase != Fase::Esperando)
      Encara();
  } else {
    return PideEnfundar(verbo) || verbo == APUNTA_A_DIRECCION;  // of a weapon that isn't in his hand
  }
  return true;
}

void AccionArma::Encara() {
  const bool conLaMira = mira.ProcesarOrden(orden, Actor());
  const Bicho* ventana = mira.GetVentana();
  const PosicionMundo* lugar = ventana ? &ventana->GetLugar() : LugarApuntado();
  if (MotorPeaton* poste = lugar ? EnPoste() : nullptr)
    poste->Gira(geometria::Rumbo(EnPlanta(lugar->punto - Actor().GetPosicion())), false);
  else if (lugar)
    compor->GirarHaciaPos(lugar->punto);
  Entra(!conLaMira && EsTiro() ? Fase::Girando : Fase::Mantenida);
}

void AccionArma::IntentaDisparo() {
  constexpr int32_t kPaciencia = 50;  // ticks
  if (SeEstaGirando()) return;
  EstadoArmas& armas = compor->Armas();
  const bool hecho = DuenoDelDoble() ? armas.DisparaADoble(*DuenoDelDoble())
                     : Objetivo()    ? armas.DisparaABicho(*Objetivo())
                                     : !Punto() || armas.DisparaAPunto(Punto()->punto);
  // The bullet may have brought about his own end, and that of this action.
  if (EstaEnCurso() && (hecho || ++ticks >= kPaciencia)) Entra(Fase::Mantenida);
}

void AccionArma::Actualizar() {
  EstadoArmas& armas = compor->Armas();
  const bool ocupada = armas.GetFase() == EstadoArmas::Fase::EnMarcha;
  if (fase == Fase::Saliendo) {
    if (!ocupada) AccionFases::Terminar(MotivoFin::OtraOrden);
  } else if (armas.GetFase() == EstadoArmas::Fase::Interrumpida) {
    armas.Desenfunda();
  } else if (!ocupada && !armas.TieneMunicion()) {
    Enfunda();
  } else if (fase == Fase::Girando) {
    IntentaDisparo();
  } else if (fase == Fase::Esperando && !ocupada) {
    Encara();
  }
}

void AccionArma::Enfunda() {
  mira.Saca(Actor());
  compor->Armas().Enfunda();
  Entra(Fase::Saliendo);
}

void AccionArma::Terminar(MotivoFin motivo) {
  if (EstaEnCurso() && motivo == MotivoFin::OtraOrden)
    Enfunda();
  else
    AccionFases::Terminar(motivo);
}

void AccionArma::Deshace() {
  mira.Saca(Actor());
  compor->Armas().QuitaArma();
  compor->PararAnimacion();
  compor->SetEnAccion(false);
  if (MotorPeaton* poste = EnPoste(); poste && !(Actor().estado & Bicho::kFueraDeJuego))
    poste->DejaDeApuntarEnPalo();
}

void AccionArma::ActualizaEstadoDueno(EstadoPersonaje& estado) const {
  AccionFases::ActualizaEstadoDueno(estado);
  if (const FilaArma* const fila = BuscaArma(arma); fila && Actor().TieneObjetoDeTipo(fila->objeto))
    estado.Aprende(fila->habilidad);
  if (fase == Fase::Mantenida || fase == Fase::Girando) estado.accion |= EstadoPersonaje::kApuntando;
  if (mira.GetVentana()) estado.ventanaMira = mira.GetVentana();
}

void AccionArma::Serializa(FlujoMemoria& flujo) {
  AccionFases::Serializa(flujo);
  mira.Serializa(flujo);
}
