#include "Jugador/Aplicacion/ModoSolo.h"

#include <utility>

#include "Base/utils/TablaCadenas.h"
#include "Jugador/Aplicacion/Campana.h"
#include "Jugador/Aplicacion/GestorAplicacion.h"
#include "Jugador/Aplicacion/OrdenesTeclado.h"
#include "Jugador/Partida/Partida.h"
#include "Jugador/Partida/VentanasPartida.h"
#include "Medios/Input/DispositivoRaton.h"
#include "Medios/Input/MapeadorInput.h"
#include "Mundo/Perfiles/Perfil.h"
#include "Mundo/Trucos.h"

void ModoSolo::PidePausa() { gestor.PideCambioPantalla(TipoPantalla::Pausa); }

void ModoSolo::PideArrancaMision(const NombreMision& mision) {
  const FichaMision* const ficha = gestor.misiones.GetMision(gestor.misiones.IndiceDe(mision));
  if (ficha && !ficha->rolling.empty())
    return gestor.PideReproduccion({.fichero = ficha->rolling, .conCursor = true});
  gestor.ordenPendiente = [this, mision] {
    gestor.rolling.TerminaEntradaGrabada();
    gestor.ArrancaPartida(mision);
  };
}

void ModoSolo::PideCargaPartida(const std::string& fichero) {
  if (dispositivoRaton->Grabador())
    gestor.rolling.pideCargaRapida = true;
  else if (!dispositivoRaton->Reproductor())
    gestor.ordenPendiente = [this, fichero] { gestor.CargaPartida(fichero); };
}

void ModoSolo::PideGrabaPartida(const std::string& fichero, std::function<void(bool)> despues) {
  if (fichero == Perfil::FicheroRapida(perfil->id))
    for (const std::string& aviso : {AvisoDeCarga(), AvisoDeGuardado()}) gestor.RetiraAviso(aviso);
  if (dispositivoRaton->Grabador())
    gestor.rolling.pideGrabaRapida = true;
  else if (!dispositivoRaton->Reproductor())
    gestor.guardadosPendientes.push_back([this, fichero, despues = std::move(despues)] {
      // On the menu nothing moves that the disk could hold up, and the answer belongs to what was chosen.
      if (partida && !gestor.finalPendiente && gestor.tipoPantalla != TipoPantalla::MenuEnJuego)
        return gestor.GrabaAparte(fichero, despues);
      const bool guardada = !gestor.finalPendiente && gestor.GrabaPartida(fichero);
      if (despues) despues(guardada);
    });
}

// Whether the player asks again for what this notice warns of. The first time he is shown it.
bool ModoSolo::Insiste(const std::string& aviso) {
  const bool tapado = gestor.GetPantallaActual()->AplazaAvisos();  // by a notebook, which is shut for it
  if (tapado) gestor.PideVuelta();
  const bool insiste = !tapado && gestor.SeLee(aviso);
  if (insiste)
    gestor.RetiraAviso(aviso);
  else
    gestor.PreguntaEnMision(aviso);
  return insiste;
}

// What a quick save would cost. Empty if nothing.
std::string ModoSolo::AvisoDeGuardado() const {
  const std::string sePierde = campana::QueSePierde();
  return sePierde.empty() ? ""
                          : sePierde + " " + tablaCadenas->GetTextoO("GRSI", "Save again if you mean it.");
}

void ModoSolo::PideGrabaRapida() {
  if (const std::string aviso = AvisoDeGuardado(); aviso.empty() || Insiste(aviso))
    campana::GrabaRapida(CuentaGuardado);
}

// A quick save of another mission would end this one. Empty if it is of this one.
std::string ModoSolo::AvisoDeCarga() const {
  const auto otra = campana::OtraMisionEnRapida();
  return otra ? gestor.Mapeador().ConTeclas(tablaCadenas->GetTextoO(
                    "NOTR", "{QUICK_LOAD} once more leaves this for the quick save in")) +
                    " " + gestor.misiones.Titulo(*otra) + "."
              : "";
}

void ModoSolo::PideCargaRapida() {
  if (const std::string aviso = AvisoDeCarga(); !aviso.empty() && !Insiste(aviso)) return;
  if (!campana::CargaRapida()) gestor.Avisa(tablaCadenas->GetTextoO("NORA", "There is no quick save yet."));
}

void ModoSolo::ConmutaInvisible() { trucos.invisible = !trucos.invisible; }

void ModoSolo::ConmutaSinChequeoDistancia() { trucos.sinChequeoDistancia = !trucos.sinChequeoDistancia; }

bool ModoSolo::EnPausa() const { return gestor.GetTipoPantalla() == TipoPantalla::Pausa; }

void ModoSolo::PideBriefing() {
  gestor.PideSiJuega([this] {
    if (const auto nombre = partida->GetVentanas()->briefings.TomaBriefing()) gestor.MuestraBriefing(*nombre);
  });
}
