#include "Jugador/Aplicacion/GestorRolling.h"

#include <utility>

#include "Base/Plataforma/Cuadros.h"
#include "Base/Plataforma/Ficheros.h"
#include "Base/Plataforma/Texto.h"
#include "Base/utils/Configuracion.h"
#include "Base/utils/ParametrosGlobales.h"
#include "Base/utils/SistemaFicheros.h"
#include "Base/utils/TablaCadenas.h"
#include "Jugador/Aplicacion/BucleFrames.h"
#include "Jugador/Aplicacion/GestorAplicacion.h"
#include "Jugador/Aplicacion/OrdenesTeclado.h"
#include "Jugador/Menus/BarraCarga.h"
#include "Jugador/Partida/Partida.h"
#include "Jugador/Partida/VentanasPartida.h"
#include "Medios/Input/DispositivoRaton.h"
#include "Medios/Input/GrabadorInput.h"
#include "Medios/Input/ReproductorInput.h"
#include "Medios/Ventanas/VentanaPrincipal.h"
#include "Mundo/Ordenes/ControlPersonajes.h"
#include "Mundo/Perfiles/GestorPerfiles.h"
#include "Mundo/Perfiles/Perfil.h"

namespace {

constexpr const char* kPartidaDelPunto = "OUTPUT\\QLOADROL.SAV";
constexpr int kFramesPorDibujo = 25;  // of a fast playback

void PonPantalla() {
  if (!configuracion->rollingEnVentana) gestorAplicacion->SetPantallaCompleta(true);
}

// The screen's edge only scrolls where the pointer can't get past it.
AjustesRolling AjustesDeAhora() {
  VentanasPartida& ventanas = *partida->GetVentanas();
  return {partida->GetMision(), gestorAplicacion->GetOpciones(),
          ventanas.Visores().scrollEnMargenes && ventanaPrincipal->dispositivo.Modo().completa,
          ventanas.interfazVisible};
}

void Aplica(const AjustesRolling& ajustes) {
  gestorAplicacion->SetOpciones(ajustes.opciones);
  partida->GetVentanas()->interfazVisible = ajustes.terminal;
  partida->GetVentanas()->Visores().scrollEnMargenes = ajustes.scrollEnMargenes;
}

bool PuedeSobreescribir(const std::string& ruta) {
  return !plataforma::Mira(ruta).existe ||
         plataforma::Cuadro(" \xBF El fichero ya existe sobreescribirlo ?", plataforma::DeUtf8(ruta),
                            plataforma::Botones::SiNo,
                            plataforma::Icono::Pregunta) == plataforma::Respuesta::Si;
}

void AvisaSinGrabar() {
  gestorAplicacion->Avisa(tablaCadenas->GetTextoO("NORG", "The recording can't be written."));
}

void Graba(std::unique_ptr<GrabadorInput> grabador) {
  if (!grabador) AvisaSinGrabar();
  dispositivoRaton->PonGrabador(std::move(grabador));
}

// A loaded game begins in play with its view at rest and without the question mark: only what is saved like
// that goes on alike when the recording, which loads nothing, is played back.
bool SeVuelveIgual() {
  return gestorAplicacion->GetTipoPantalla() == TipoPantalla::Juego &&
         !partida->GetVentanas()->Arbol().Manejador() &&
         partida->GetVentanas()->Visores().Activo()->camara.Reposa();
}

// Whoever leaves his mission alone for a while doesn't lose it to a demonstration. On a page of its
// end it is over, or the page keeps demonstrations away.
bool HayMisionSuya() {
  return (controlPersonajes && controlPersonajes->enRed) ||
         (partida && gestorAplicacion->GetTipoPantalla() != TipoPantalla::Resultado);
}

}  // namespace

GestorRolling::GestorRolling() : indiceDemo(configuracion->GetRollingInicial()) {}

void GestorRolling::ArrancaGrabando(const PeticionGrabacion& p) {
  PonPantalla();
  if (!PuedeSobreescribir(p.ruta)) return;
  TerminaEntradaGrabada();
  SetDificultadActual(Dificultad::Normal);
  if (!gestorAplicacion->ArrancaPartida(p.mision)) return;
  partida->GetVentanas()->interfazVisible = p.terminal;
  Graba(GrabadorInput::Empieza(p.ruta, AjustesDeAhora(), p.conTraza));
}

bool GestorRolling::ArrancaReproduccion(const PeticionReproduccion& p) {
  auto reproductor = ReproductorInput::Abre(p.fichero, p.conTraza);
  if (!reproductor) {
    gestorAplicacion->Avisa(tablaCadenas->GetTextoO("NORO", "This recording can't be shown."));
    return false;
  }
  TerminaEntradaGrabada();
  const AjustesRolling ajustes = reproductor->Ajustes();
  dispositivoRaton->PonReproductor(std::move(reproductor));
  propias = gestorAplicacion->GetOpciones();
  carpetaCapturas =
      p.carpetaCapturas.empty() ? sistemaFicheros->RutaCompleta("OUTPUT\\CAPTURAS") + "/" : p.carpetaCapturas;
  barraCarga->visible = p.conBarra;
  demostracion = p.demostracion;
  gestorPerfiles->ImponeDificultad(Dificultad::Normal);
  PonPantalla();
  gestorAplicacion->SetOpciones(ajustes.opciones);
  const auto alArrancar = [&] {
    Aplica(ajustes);  // a mission sets some of the switches as it starts
    partida->GetVentanas()->interfazOculta = p.sinTerminal;
    partida->GetVentanas()->Visores().cursor.visible = p.conCursor;
    gestorAplicacion->MuestraCursor(p.conCursor);
  };
  if (!gestorAplicacion->ArrancaPartida(ajustes.mision, alArrancar)) {
    TerminaEntradaGrabada();
    return false;
  }
  perfil->mision = ajustes.mision;
  if (TrazasActivas& lineas = partida->GetVentanas()->lineasTraza;
      configuracion->infoVueltaProgramaEnRolling && !lineas.Tiene(kLineaFps))
    lineas.Anade(kLineaFps);
  return true;
}

void GestorRolling::TerminaEntradaGrabada() {
  if (GrabadorInput* const grabador = dispositivoRaton->Grabador(); grabador && !grabador->Cierra())
    AvisaSinGrabar();
  dispositivoRaton->PonGrabador(nullptr);
  if (!propias) return;
  dispositivoRaton->PonReproductor(nullptr);
  ParaGrabacionFrames();
  gestorAplicacion->SetOpciones(*std::exchange(propias, std::nullopt));
  configuracion->cambiada = true;  // the recording may have had its own size written
  gestorPerfiles->ImponeDificultad(std::nullopt);
  gestorAplicacion->MuestraCursor(true);
  barraCarga->visible = true;
  rapida = interrumpida = demostracion = false;
}

void GestorRolling::TrasFrame() {
  if (!dispositivoRaton->Grabador()) pideGrabaRapida = false;  // the recording has ended meanwhile
  if (pideGrabaRapida && SeVuelveIgual()) {
    pideGrabaRapida = false;
    GrabaPunto();
  }
  if (!pideGrabaRapida && std::exchange(pideCargaRapida, false)) VuelveAlPunto();
  const int espera = parametrosGlobales->timerLanzarRollingDemo;
  if (const ReproductorInput* reproductor = dispositivoRaton->Reproductor()) {
    if (!reproductor->Acabado()) return;
    // One demonstration follows the other until somebody has had enough.
    dispositivoRaton->ReiniciaInactividad(interrumpida ? 0 : espera);
    gestorAplicacion->TerminaPartida();
  } else if (!HayMisionSuya() && !dispositivoRaton->Grabador() && indiceDemo >= 0 && espera > 0 &&
             dispositivoRaton->FramesInactivo() >= espera) {
    Demuestra();
  }
}

// As a request, for a recording counts on the mission's first tick in the frame in which it starts.
void GestorRolling::Demuestra() {
  const auto& demos = *configuracion->rollingDemo;
  const EntradaRollingDemo& demo = demos[static_cast<size_t>(indiceDemo)];
  indiceDemo = (indiceDemo + 1) % static_cast<int>(demos.size());
  dispositivoRaton->ReiniciaInactividad();
  gestorAplicacion->PideReproduccion({.fichero = demo.fichero,
                                      .sinTerminal = demo.sinTerminal,
                                      .conCursor = demo.conCursor,
                                      .demostracion = true});
}

void GestorRolling::GrabaPunto() {
  GrabadorInput* const grabador = dispositivoRaton->Grabador();
  CuentaGuardado(
      grabador && gestorAplicacion->GrabaPartida(kPartidaDelPunto) &&
      grabador->GuardaPunto(AjustesDeAhora(), dispositivoRaton->Puntero().value_or(PuntoEntero2{})));
}

// The recording is only cut once its game has loaded.
void GestorRolling::VuelveAlPunto() {
  auto punto = GrabadorInput::LeePunto();
  if (!punto) return gestorAplicacion->Avisa(tablaCadenas->GetTextoO("NORA", "There is no quick save yet."));
  if (const GrabadorInput* const grabador = dispositivoRaton->Grabador()) punto->ruta = grabador->Ruta();
  if (propias) TerminaEntradaGrabada();
  PonPantalla();
  if (!gestorAplicacion->CargaPartida(kPartidaDelPunto)) return;
  dispositivoRaton->PonGrabador(nullptr);
  Aplica(punto->ajustes);
  plataforma::PonPuntero(punto->puntero.x, punto->puntero.y);
  Graba(GrabadorInput::Reanuda(*punto));
}

void GestorRolling::RecibeTecla(const EventoInput& e) {
  if (dispositivoRaton->Grabador()) return TerminaEntradaGrabada();  // by Esc: no other key comes here then
  if (e.codigo == tecla::kEsc) {
    interrumpida = true;
    return dispositivoRaton->Reproductor()->Termina();
  }
  if (!propias || !propias->teclasDesarrollo || e.repetida) return;
  switch (e.codigo) {
    case tecla::kInicio: return IniciaGrabacionFrames(carpetaCapturas);
    case tecla::kFin: return ParaGrabacionFrames();
    case tecla::kIzquierda: rapida = false; break;
    case tecla::kDerecha: rapida = true; break;
    default: break;
  }
}

bool GestorRolling::SaltaFrame() const {
  return rapida && dispositivoRaton->Reproductor()->Frames() % kFramesPorDibujo != 0;
}
