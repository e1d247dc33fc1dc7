// The steps by which the movement manager takes its creature through a door or a window.
#include <utility>

#include "Gente/Criaturas/GestorMovimiento.h"
#include "Mundo/Bicho/Avisos/Seguimiento.h"
#include "Mundo/Bicho/DatosPuerta.h"
#include "Mundo/Bicho/Motor.h"
#include "Mundo/Bicho/NombresAnimacion.h"
#include "Mundo/Bicho/Transfer.h"
#include "Mundo/Caminos/SitiosLibres.h"

bool GestorMovimiento::UsarTransfer(Bicho& transfer, const Marcha& como) {
  objetivo = &transfer;
  modoAproximacion = ModoAproximacion::General;
  marcha = como;
  return Pide(ProgramaMovimiento::UsarTransfer);
}

// So that the door opens in time. Each new path ends the association, and so it is made again.
GestorMovimiento::Resultado GestorMovimiento::EsperaLlegaATr() {
  const Resultado resultado = objetivo ? EsperaPuntoManejo() : Resultado::Fallido;
  if (resultado == Resultado::Fallido)
    bicho->DesasociaPuerta();
  else if (!bicho->GetPuertaAsociada())
    bicho->AsociaPuerta(*objetivo, kParaPasar);
  return resultado;
}

GestorMovimiento::Resultado GestorMovimiento::LanzaSecTr() {
  const DatosPuerta* puerta = objetivo ? objetivo->Datos<DatosPuerta>() : nullptr;
  animando = puerta && puerta->animAntesEntrar == DatosPuerta::AnimAntes::TirarsePorTrampilla &&
             bicho->TieneAnimacion(ANIM_SALTAR_POR_TRAMPILLA);
  cuentaAtras = animando ? bicho->NumFramesAnim(ANIM_SALTAR_POR_TRAMPILLA) - 1 : 0;
  if (animando) bicho->PideAnimLibre(ANIM_SALTAR_POR_TRAMPILLA);
  return Resultado::Siguiente;
}

void GestorMovimiento::QuitaSecLibre() {
  if (std::exchange(animando, false)) bicho->QuitaAnimLibre();
}

GestorMovimiento::Resultado GestorMovimiento::AtraviesaTr() {
  QuitaSecLibre();
  PosicionMundo salida;
  Angulo rumbo = 0;
  if (const DatosPuerta* puerta = objetivo ? objetivo->Datos<DatosPuerta>() : nullptr;
      puerta && !puerta->inutilizada) {
    rumbo = puerta->anguloAcceso;
    salida = SitioDePieJuntoA(puerta->acceso, rumbo, *bicho);
  } else if (const Transfer* ventana = GetTransferDeBicho(objetivo); ventana && !ventana->EstaOcupado()) {
    rumbo = ventana->angulo;
    salida = ventana->lugar;
  }

  const bool pasa = salida.sector && bicho->motor && bicho->motor->AtraviesaTransfer(salida, rumbo, true, 0);
  bicho->DesasociaPuerta();
  if (!pasa) return Resultado::Fallido;
  bicho->SetObjetoSituado(objetivo);
  if (objetivo) VisorSigueABichoConObjeto(*bicho, *objetivo);
  return Resultado::Siguiente;
}

void GestorMovimiento::EncuadraDueno() const { CentraVisorEnBichoSiSeguido(*bicho); }

GestorMovimiento::Resultado GestorMovimiento::NotificaTr() {
  if (objetivo && bicho->GetBando() == Bando::Aliado) objetivo->Mensaje(CodigoMensaje::SITUADO_EN, *bicho);
  return Resultado::Siguiente;
}
