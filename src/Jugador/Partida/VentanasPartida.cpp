#include "Jugador/Partida/VentanasPartida.h"

#include <utility>

#include "Base/utils/Configuracion.h"
#include "Base/utils/ParametrosGlobales.h"
#include "Jugador/Aplicacion/GestorAplicacion.h"
#include "Jugador/Briefing/Interludio.h"
#include "Jugador/Briefing/Leccion.h"
#include "Jugador/Interfaz/InterfazJuego.h"
#include "Jugador/Menus/VentanaColeccionario.h"
#include "Jugador/Menus/VentanaLibreta.h"
#include "Jugador/Partida/Partida.h"
#include "Jugador/Visores/GestorDrama.h"
#include "Medios/Input/DispositivoRaton.h"
#include "Medios/Input/TraductorMando.h"
#include "Medios/LibreriaGrafica/AreaDibujo.h"
#include "Mundo/Trucos.h"

namespace {

constexpr int kFramesDobleClic = 5;

// A letter for each of the developer's switches that is on.
void PintaConmutadores(const AreaDibujo& area) {
  struct Letra {
    bool encendida;
    int x, alto;  // from the left and the lower edge
    const char* texto;
  };
  for (const Letra& letra : {Letra{trucos.HayInvulnerables(), 20, 35, "I"},
                             {trucos.invulnerableProtas, 30, 50, "K"},
                             {trucos.invisible, 20, 50, "V"},
                             {trucos.sinChequeoDistancia, 20, 65, "C"},
                             {gestorAplicacion->aCubierto, 20, 80, "A"}})
    if (letra.encendida)
      area.EscribeDepuracion(letra.x, area.Alto() - letra.alto, AreaDibujo::ColorRGB(255, 0, 0), 0,
                             letra.texto);
}

}  // namespace

VentanasPartida::VentanasPartida(PuntoEntero2 resolucion)
    : libreta(std::make_unique<VentanaLibreta>()), album(std::make_unique<VentanaColeccionario>()) {
  CambiaResolucion(resolucion);
  arbol.SetRaiz(&raiz);
  interfaz = std::make_unique<InterfazJuego>(*this);
  drama = std::make_unique<GestorDrama>(*this);
}

VentanasPartida::~VentanasPartida() { leccion.reset(); }  // what it has begun in the viewers ends with it

// Back at a size, as after a menu, the view is exactly where it was: its limits would move it.
void VentanasPartida::CambiaResolucion(PuntoEntero2 r) {
  const PuntoEntero2 tamano{raiz.GetRect().ancho, raiz.GetRect().alto};
  VentanaVisor* const activo = visores.Activo();
  const auto antes = activo ? activo->camara.GetEstado() : CamaraVisor::Estado();
  raiz.SetRect({0, 0, r.x, r.y});
  visores.CambiaPantalla(raiz.GetRect());
  if (activo && r != tamano) {
    if (r == vistaAnterior.tamano && antes == vistaAnterior.despues)
      activo->camara.control.PonEncuadre(vistaAnterior.antes.encuadre);
    vistaAnterior = {tamano, antes, activo->camara.GetEstado()};
  }
  if (interfaz) interfaz->Recoloca();
}

void VentanasPartida::HeredaTrazas(VentanasPartida& anterior) {
  lineasTraza = anterior.lineasTraza;
  visores.Visor(0).trazas = anterior.visores.Visor(0).trazas;
}

void VentanasPartida::Actualiza() {
  for (Guarda& guarda : guardas)
    if (guarda.frames > 0) --guarda.frames;
  arbol.Actualiza();
  interfaz->Actualiza();
  visores.Actualiza();
  drama->Actualiza();
  briefings.Actualiza();
  libreta->CuentaNovedades();
}

void VentanasPartida::Pinta(const AreaDibujo& area) {
  if (!pintar) return;
  visores.PreparaFrame();
  arbol.Pinta(area);
  visores.TerminaFrame();
  if (!lineasTraza.Vacias() && pintorTrazas) pintorTrazas->PintaLineas(area, lineasTraza);
  if (configuracion->invulnerableInvisible && !dispositivoRaton->Reproductor() &&
      gestorAplicacion->GetTipoPantalla() != TipoPantalla::Briefing)
    PintaConmutadores(area);
}

void VentanasPartida::PintaSinInterfaz(const AreaDibujo& area) {
  const bool oculta = std::exchange(interfazOculta, true);
  interfaz->Recoloca();
  Pinta(area);
  interfazOculta = oculta;
  interfaz->Recoloca();
}

bool VentanasPartida::EnLeccion() const { return leccion && !leccion->tutorial->Terminado(); }

// Games of earlier versions don't say how far it had come: there it begins anew.
void VentanasPartida::SerializaLeccion(FlujoMemoria& flujo) {
  bool enCurso = flujo.Guarda() ? EnLeccion() : !briefings.tutorial.empty();
  GuionTutorial::Lugar paso;
  GuionBriefing::Lugar linea;
  if (flujo.Guarda() && enCurso) {
    paso = leccion->tutorial->GetLugar();
    linea = leccion->briefing.GetLugar();
  }
  if (flujo.Desde(7)) flujo.Campos(enCurso, paso.hechos, paso.contador);
  if (flujo.Desde(8)) linea.Serializa(flujo);
  if (flujo.Guarda() || flujo.Fallo() || !enCurso) return;
  leccion = Leccion::Carga(briefings.tutorial);
  if (!leccion) return;
  leccion->tutorial->Sigue(paso);
  leccion->briefing.Sigue(linea);
}

bool VentanasPartida::EsDelDobleClic(TipoInput tipo) {
  for (Guarda& guarda : guardas) {
    if (tipo == TipoInput::PunteroMovido) guarda.frames = 0;
    if (tipo == guarda.doble) guarda.frames = kFramesDobleClic;
    if (tipo == guarda.pulsado && guarda.frames > 0) return true;
  }
  return false;
}

bool VentanasPartida::RecibeEvento(const EventoInput& evento) {
  if (EsDeRaton(evento.tipo) && !EsDelDobleClic(evento.tipo)) arbol.ProcesaRaton(evento);
  if (EsDeTeclado(evento.tipo)) {
    if (VentanaVisor* const activo = visores.Activo()) activo->NotaModificadores(evento.modificadores);
    return arbol.ProcesaTecla(evento);
  }
  if (EsDeMando(evento.tipo)) {
    if (arbol.ProcesaMando(evento)) return true;
    if (evento.tipo == TipoInput::MandoPulsado && evento.codigo == EstadoMando::kMenu) {
      gestorAplicacion->PideMenuEnJuego();
      return true;
    }
    if (parametrosGlobales->interfazConsolas) interfaz->ProcesaPad(evento);
  }
  return false;
}
