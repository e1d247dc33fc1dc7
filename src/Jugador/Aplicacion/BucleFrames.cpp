#include "Jugador/Aplicacion/BucleFrames.h"

#include <algorithm>
#include <cstdio>
#include <utility>

#include "Base/Plataforma/Ficheros.h"
#include "Base/Plataforma/Reloj.h"
#include "Base/Plataforma/Sistema.h"
#include "Base/utils/GestorVentanasDepuracion.h"
#include "Base/utils/SistemaFicheros.h"
#include "Base/utils/TablaCadenas.h"
#include "Jugador/Aplicacion/GestorAplicacion.h"
#include "Jugador/Partida/Partida.h"
#include "Medios/Input/DispositivoRaton.h"
#include "Medios/Input/TraductorMando.h"
#include "Medios/LibreriaGrafica/AreaDibujo.h"
#include "Medios/LibreriaGrafica/Captura.h"
#include "Medios/Sonido/FachadaSonido.h"
#include "Medios/Ventanas/VentanaPrincipal.h"

namespace {

// Between two frames the pointer is drawn anew at most this often.
constexpr int64_t kPasoPuntero = plataforma::kFrecuencia / 100;
constexpr int kFramesDeGracia = 12;  // a notice of the desktop may take the focus for a moment

bool saliendo = false, capturaPedida = false, esUltimo = false;

struct Grabacion {
  std::string prefijo;
  int serie = 0, frame = 0;  // no series: nothing is being kept

  std::string Fichero(int s, int f) const {
    char numeros[32];
    std::snprintf(numeros, sizeof numeros, "RD%02d%04d.BMP", s, f);
    return prefijo + numeros;
  }
};
Grabacion grabacion;

void GuardaPedidos(const Superficie& frame) {
  if (std::exchange(capturaPedida, false) && !EscribeCaptura(frame))
    gestorAplicacion->Avisa(tablaCadenas->GetTextoO("NOCP", "The picture can't be saved: is the disk full?"));
  if (esUltimo) EscribeBMP(sistemaFicheros->RutaCompleta("OUTPUT\\CAPTURAS\\ULTIMO.BMP"), frame);
  if (grabacion.serie > 0) {
    const std::string fichero = grabacion.Fichero(grabacion.serie, grabacion.frame++);
    plataforma::QuitaSoloLectura(fichero);
    EscribeBMP(fichero, frame);
  }
}

// What drawing and showing it took.
int64_t PintaFrame(bool logicaSuspendida) {
  DispositivoGrafico& pantalla = ventanaPrincipal->dispositivo;
  if (!pantalla.Activo()) return 0;
  const int64_t principio = plataforma::Cuenta();
  const bool pintado = logicaSuspendida || gestorAplicacion->Pinta(AreaDibujo(pantalla.Trasera()));
  GuardaPedidos(pantalla.Trasera());
  if (pintado) pantalla.Presenta();
  return plataforma::Cuenta() - principio;
}

// The pointer follows the mouse at once, not only with the next frame.
void EsperaFrame(int64_t hasta) {
  for (int64_t ahora = plataforma::Cuenta(); ahora < hasta; ahora = plataforma::Cuenta()) {
    if (!plataforma::EsperaSuceso(hasta)) return;
    BombeaMensajes();
    const int64_t principio = plataforma::Cuenta();
    gestorAplicacion->RepintaPuntero();
    const int64_t coste = plataforma::Cuenta() - principio;
    plataforma::EsperaHasta(std::min(hasta, principio + std::max(kPasoPuntero, 4 * coste)));
  }
}

}  // namespace

void PideSalir() { saliendo = true; }
void PideCaptura() { capturaPedida = true; }

void IniciaGrabacionFrames(std::string_view prefijo) {
  grabacion = {std::string(prefijo), 1, 0};
  while (plataforma::Mira(grabacion.Fichero(grabacion.serie, 0)).existe) ++grabacion.serie;
}

void ParaGrabacionFrames() { grabacion = {}; }

void BombeaMensajes() {
  for (plataforma::Aviso aviso; plataforma::Siguiente(aviso);) {
    if (ventanaPrincipal->Atiende(aviso) && (aviso.a || !gestorAplicacion->PreguntaSalida())) PideSalir();
    dispositivoRaton->Recibe(aviso);
  }
  if (plataforma::MePidenActivar()) plataforma::AlFrente();
  ActualizaSonido();
}

BucleFrames::BucleFrames(const Opciones& o) : opciones(o), dormido(plataforma::Dormido()) {
  saliendo = capturaPedida = false;
  ParaGrabacionFrames();
}

// Whether the player has just gone, or been cut off, and would lose people meanwhile.
bool BucleFrames::SeHaIdo() {
  const bool teniaMando = std::exchange(hayMando, traductorMando->Estado() != nullptr);
  if (teniaMando && !hayMando) return true;
  if (opciones.frames != 0) return false;  // nobody plays
  ausente = ventanaPrincipal->Ausente() ? ausente + 1 : 0;
  // Whoever opens the lid again finds the desktop's lock before the mission.
  const int64_t antes = std::exchange(dormido, plataforma::Dormido());
  return ausente > kFramesDeGracia || dormido - antes > plataforma::kFrecuencia;
}

bool BucleFrames::Frame() {
  const bool contado = ++frame == opciones.frames, ultimo = saliendo || contado;
  esUltimo = contado;
  BombeaMensajes();
  if (!opciones.logicaSuspendida) {
    traductorMando->Actualiza();
    dispositivoRaton->Sondea(partida ? std::optional(partida->GetTick()) : std::nullopt);
    if (SeHaIdo()) gestorAplicacion->PausaSiJuega();
    gestorAplicacion->Actualiza();
    gestorVentanasDepuracion->Actualiza();
  }
  const int64_t dibujo = PintaFrame(opciones.logicaSuspendida);
  const int64_t siguiente = gestorAplicacion->AcabaFrame(dibujo);
  if (!ultimo) EsperaFrame(siguiente);
  return !ultimo;
}
