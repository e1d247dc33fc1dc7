#include "Programa/Trazas/DialogoDesarrollo.h"

#include <array>

#include "Jugador/Aplicacion/GestorAplicacion.h"
#include "Jugador/Partida/Partida.h"
#include "Jugador/Partida/VentanasPartida.h"
#include "Jugador/Red/PartidaRed.h"
#include "Medios/Input/DispositivoRaton.h"
#include "Mundo/Trucos.h"
#include "Programa/Trazas/AbreDialogo.h"
#include "Programa/Trazas/DialogoVariables.h"
#include "Programa/Trazas/DialogosListas.h"
#include "Programa/Trazas/DialogosRolling.h"
#include "Programa/Trazas/LineasInfo.h"
#include "Programa/Trazas/VistasTraza.h"

using plataforma::Control;
using enum plataforma::ClaseControl;

namespace {

VentanasPartida* Ventanas() { return partida ? partida->GetVentanas() : nullptr; }
VentanaVisor* Visor() { return Ventanas() ? Ventanas()->Visores().Activo() : nullptr; }

// What a dialog does is in no recording, so it must not change what comes out of one.
bool EnGrabacion() { return dispositivoRaton->EntradaGrabada(); }

struct Interruptor {
  const char* titulo;
  enum { kSoloSeVe, kCambiaJuego } clase;
  bool (*lee)();
  void (*pon)(bool si);  // null: it only shows
  bool deVisor = false;  // there has to be one
};

bool EsDeCamara(bool ControlCamara::*cual) { return Visor()->camara.control.*cual; }

constexpr auto kInterruptoresDesarrollo = std::to_array<Interruptor>({
    {"Lock Margenes Visor (Shift L)", Interruptor::kCambiaJuego,
     [] { return EsDeCamara(&ControlCamara::conLimites); },
     [](bool si) { Visor()->camara.control.conLimites = si; }, true},
    {"Visualizar Visor (F11)", Interruptor::kSoloSeVe, [] { return Visor()->dibujar; },
     [](bool si) { Visor()->dibujar = si; }, true},
    {"Visor Libre (Alt L)", Interruptor::kCambiaJuego, [] { return EsDeCamara(&ControlCamara::libre); },
     [](bool si) { Visor()->camara.control.libre = si; }, true},
    {"Scroll Enteros (Shift S)", Interruptor::kCambiaJuego,
     [] { return EsDeCamara(&ControlCamara::pixelesEnteros); },
     [](bool si) { Visor()->camara.control.pixelesEnteros = si; }, true},
    {"Dinamicos(Shift F11)", Interruptor::kSoloSeVe, [] { return !Visor()->opcionesDibujo.sinObjetos; },
     [](bool si) { Visor()->opcionesDibujo.sinObjetos = !si; }, true},
    {"Fondo(Alt F11)", Interruptor::kSoloSeVe, [] { return !Visor()->opcionesDibujo.sinImagen; },
     [](bool si) { Visor()->opcionesDibujo.sinImagen = !si; }, true},
    {"Draw Terminal (Shift T)", Interruptor::kCambiaJuego, [] { return Ventanas()->interfazVisible; },
     [](bool si) { Ventanas()->interfazVisible = si; }, true},
    {"Paso a Paso (Ctrl 0, Ctrl Space)", Interruptor::kCambiaJuego,
     [] { return gestorAplicacion->pasoAPaso; },
     [](bool si) {
       if (si && HayPartidaRed()) return;  // the others would have to wait
       gestorAplicacion->pasoAPaso = si;
       gestorAplicacion->pasosPermitidos = 0;
     }},
    {"Limited Fps (Ctrl F )", Interruptor::kSoloSeVe, [] { return gestorAplicacion->Ritmo().limitado; },
     [](bool si) { gestorAplicacion->Ritmo().limitado = si; }},
    {"Invisible (Ctrl V)", Interruptor::kCambiaJuego, [] { return trucos.invisible; },
     [](bool) { gestorAplicacion->Modo().ConmutaInvisible(); }},
    {"Ctrl. Sin Chequeo Dist.  (Ctrl C)", Interruptor::kCambiaJuego,
     [] { return trucos.sinChequeoDistancia; },
     [](bool) { gestorAplicacion->Modo().ConmutaSinChequeoDistancia(); }},
    {"A Cubierto (Ctrl A)", Interruptor::kCambiaJuego, [] { return gestorAplicacion->aCubierto; },
     [](bool si) { gestorAplicacion->aCubierto = si; }},
    {"Invulnerable (Ctrl I)", Interruptor::kSoloSeVe, [] { return trucos.HayInvulnerables(); }, nullptr},
    {"Invulnerable Protas (Ctrl K)", Interruptor::kSoloSeVe, [] { return trucos.invulnerableProtas; },
     nullptr},
});

constexpr std::array kCargas{"HIGH (Ctlr F9)", "MED (Ctlr F10)", "LOW (Ctlr F11)", "VERY LOW (Ctlr F12)"};

struct BotonDialogo {
  const char* titulo;
  void (*abre)();
};
constexpr auto kBotonesDesarrollo = std::to_array<BotonDialogo>({
    {"Ventana Lista Bichos (Ctrl B)", AbreDialogoBichos},
    {"Ventana Lista Entes (Ctrl N)", AbreDialogoEntes},
    {"Ventana Lista Variables (Alt V)", AbreDialogoVariables},
    {"Ventana Lista Misiones (Ctrl M)", AbreDialogoMisiones},
    {"Play Roll (Alt P)", AbreDialogoRolling},
    {"Rec Roll (Alt R)", AbreDialogoRollingRec},
});

int TicksPorSegundo() {
  const int suyo = gestorAplicacion->ritmoDesarrollo;
  return suyo > 0 ? suyo : partida->GetTicksPorSegundo();
}

// Places controls one below the other, and goes on in the next column.
class Columnas {
 public:
  explicit Columnas(std::vector<Control>& c) : controles(c) {}
  Control& Anade(int id, plataforma::ClaseControl clase, const char* texto, int alto = kFila) {
    if (y + alto > kAlto) Pasa();
    Control& c = controles.emplace_back(Control{id, clase, x, y, kAncho, alto - 2, texto});
    y += alto;
    return c;
  }
  void Pasa() { x += kAncho + 10, y = kMargen; }
  void Hueco() { y += kFila / 2; }

 private:
  static constexpr int kMargen = 10, kFila = 20, kAncho = 250, kAlto = 540;
  std::vector<Control>& controles;
  int x = kMargen, y = kMargen;
};

template <class Fila>
void Refresca(DialogoDepuracion& d, const Fila& filas, const TrazasActivas& trazas, int (*id)(int)) {
  for (int i = 0; i < static_cast<int>(filas.size()); ++i)
    if (Control* const c = d.Item(id(i))) c->marcado = trazas.Tiene(i);
}

void Pon(TrazasActivas& trazas, int indice, bool si) {
  if (si)
    trazas.Anade(indice);
  else
    trazas.Quita(indice);
}

}  // namespace

void AbreDialogoDesarrollo() { AbreDialogo<DialogoDesarrollo>(); }

DialogoDesarrollo::DialogoDesarrollo() : DialogoDepuracion(kNombre, "Developer") {
  Columnas columnas(GetHoja().controles);
  for (int i = 0; i < kNumVistasTraza; ++i)
    if (const VistaTraza& v = kVistasTraza[static_cast<size_t>(i)]; v.titulo && v.pinta)
      columnas.Anade(IdVista(i), Casilla, v.titulo).color = v.color.b << 16 | v.color.g << 8 | v.color.r;
  columnas.Hueco();
  for (int i = 0; i < kNumLineasTraza; ++i)
    if (const LineaInfo& l = kLineasInfo[static_cast<size_t>(i)]; l.titulo && l.pinta)
      columnas.Anade(IdLinea(i), Casilla, l.titulo);
  columnas.Pasa();
  int id = kInterruptores;
  for (const Interruptor& i : kInterruptoresDesarrollo) columnas.Anade(id++, Casilla, i.titulo);
  columnas.Hueco();
  columnas.Anade(0, Rotulo, "Visual Draw");
  id = kCarga;
  for (const char* const carga : kCargas) columnas.Anade(id++, Opcion, carga);
  columnas.Hueco();
  columnas.Anade(kTextoRitmo, Rotulo, "Max Fps");
  Control& ritmo = columnas.Anade(kRitmo, Barra, "");
  ritmo.minimo = 1;
  ritmo.maximo = 50;
  columnas.Pasa();
  id = kBotones;
  for (const BotonDialogo& b : kBotonesDesarrollo) columnas.Anade(id++, Boton, b.titulo, 28);
  Actualiza();
}

void DialogoDesarrollo::Actualiza() {
  if (const VentanaVisor* const visor = Visor()) {
    Refresca(*this, kVistasTraza, visor->trazas, IdVista);
    Refresca(*this, kLineasInfo, Ventanas()->lineasTraza, IdLinea);
    MarcaOpcion(kCarga + Ventanas()->Visores().NivelCargaDibujo(), kCarga,
                kCarga + static_cast<int>(kCargas.size()) - 1);
    Item(kRitmo)->posicion = TicksPorSegundo();
    Item(kTextoRitmo)->texto = "Max Fps " + std::to_string(TicksPorSegundo());
  }
  int id = kInterruptores;
  for (const Interruptor& i : kInterruptoresDesarrollo) {
    if (!i.deVisor || Visor()) Item(id)->marcado = i.lee();
    ++id;
  }
}

void DialogoDesarrollo::Mandato(Control& control, bool) {
  const int id = control.id;
  if (id >= kBotones) return kBotonesDesarrollo[static_cast<size_t>(id - kBotones)].abre();
  VentanaVisor* const visor = Visor();
  if (id >= kInterruptores && id < kCarga) {
    const Interruptor& i = kInterruptoresDesarrollo[static_cast<size_t>(id - kInterruptores)];
    const bool puede =
        i.pon && (visor || !i.deVisor) && (i.clase == Interruptor::kSoloSeVe || !EnGrabacion());
    if (puede && control.marcado != i.lee()) i.pon(control.marcado);
    return;
  }
  if (!visor) return;
  if (id == kRitmo) {
    gestorAplicacion->ritmoDesarrollo = control.posicion;
  } else if (id >= kCarga) {
    Ventanas()->Visores().cargaDesarrollo = id - kCarga;
  } else if (id >= IdLinea(0)) {
    Pon(Ventanas()->lineasTraza, id - IdLinea(0), control.marcado);
  } else {
    Pon(visor->trazas, id - IdVista(0), control.marcado);
  }
}
