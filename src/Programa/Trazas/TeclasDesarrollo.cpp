#include "Programa/Trazas/TeclasDesarrollo.h"

#include <algorithm>
#include <array>
#include <numeric>
#include <sstream>
#include <string>
#include <tuple>

#include "Jugador/Aplicacion/GestorAplicacion.h"
#include "Jugador/Interfaz/InterfazJuego.h"
#include "Jugador/Partida/Partida.h"
#include "Jugador/Partida/VentanasPartida.h"
#include "Jugador/Red/PartidaRed.h"
#include "Medios/LibreriaGrafica/AreaDibujo.h"
#include "Mision/Intendencia/ReglasMision.h"
#include "Programa/Trazas/DialogoDesarrollo.h"
#include "Programa/Trazas/DialogoVariables.h"
#include "Programa/Trazas/LineasInfo.h"
#include "Programa/Trazas/VistasTraza.h"

namespace {

void Teletransporta(int) {
  VentanasPartida& ventanas = *partida->GetVentanas();
  const PosicionMundo& lugar = ventanas.Visores().GetPunto().lugar;
  const std::vector<Bicho*> elegidos = ventanas.Interfaz().GetSeleccion();
  if (lugar.sector && !elegidos.empty())
    partida->ordenes.Emite(*elegidos.front(),
                           {VerboOrden::TELETRANSPORTATE_A_PUNTO, false, 0, operandos::Punto{lugar}});
}

void PasaEscenario(int cuantos) {
  GestorVisores& visores = partida->GetVentanas()->Visores();
  if (visores.conTeclas && visores.Activo()) visores.Activo()->camara.PasaEscenario(cuantos);
}

void CompletaMision(int) {
  if (HayPartidaRed()) return;
  ReglasMision& reglas = mundo->Reglas();
  reglas.chichinabos.MarcaTodos(reglas.flags);
  if (reglas.eventoFinTrampa)
    reglas.LanzaEvento(*reglas.eventoFinTrampa);
  else
    reglas.finMision.PideFin(Desenlace::Cumplida);
}

struct Tecla {
  uint8_t modificadores;  // exactly these
  int codigo;
  const char* nombre;
  void (*accion)(int);
  int argumento = 0;
  bool repite = false;  // while it is held
};

constexpr uint8_t kDeDesarrollo = kConShift | kConAlt;
constexpr int kMenos = 0xBD;
constexpr auto kTeclas = std::to_array<Tecla>({
    {kConShift, 'X', "Teletransportacion", Teletransporta, 0, true},
    {0, tecla::kFin, "Escenario Next", PasaEscenario, 1},
    {0, tecla::kInicio, "Escenario Prev", PasaEscenario, -1},
    {kConControl, 'V', "Invisible Por Alemanes", [](int) { gestorAplicacion->Modo().ConmutaInvisible(); }},
    {kConControl, kMenos, "Traza Fps", [](int linea) { partida->GetVentanas()->lineasTraza.Conmuta(linea); },
     kLineaFps},
    {kConShift | kConControl, 'N', "Mision Completa", CompletaMision},
    {kConAlt, 'V', "Ventana Lista Variables", [](int) { AbreDialogoVariables(); }},
    {kDeDesarrollo, 'D', "Ventana Developer", [](int) { AbreDialogoDesarrollo(); }},
    {kDeDesarrollo, '1', "Opcion 1 de la Traza", [](int bit) { pintorTrazas->ConmutaOpcion(bit); }, 0},
    {kDeDesarrollo, '2', "Opcion 2 de la Traza", [](int bit) { pintorTrazas->ConmutaOpcion(bit); }, 1},
    {kDeDesarrollo, '3', "Opcion 3 de la Traza", [](int bit) { pintorTrazas->ConmutaOpcion(bit); }, 2},
    {kDeDesarrollo, '4', "Opcion 4 de la Traza", [](int bit) { pintorTrazas->ConmutaOpcion(bit); }, 3},
    {kDeDesarrollo, '5', "Opcion 5 de la Traza", [](int bit) { pintorTrazas->ConmutaOpcion(bit); }, 4},
    {kDeDesarrollo, '6', "Opcion 6 de la Traza", [](int bit) { pintorTrazas->ConmutaOpcion(bit); }, 5},
});

std::string NombreTecla(int codigo) {
  constexpr std::array<std::pair<int, const char*>, 18> kNombres{{{0x0C, "CLEAR"},
                                                                  {0x0D, "ENTER"},
                                                                  {0x13, "PAUSE"},
                                                                  {0x1B, "ESC"},
                                                                  {0x20, "SPACE"},
                                                                  {0x21, "PGUP"},
                                                                  {0x22, "PGDOWN"},
                                                                  {0x23, "END"},
                                                                  {0x24, "HOME"},
                                                                  {0x25, "LEFT"},
                                                                  {0x26, "UP"},
                                                                  {0x27, "RIGHT"},
                                                                  {0x28, "DOWN"},
                                                                  {0x2C, "SNAPSHOT"},
                                                                  {0x2D, "INSERT"},
                                                                  {0x2E, "DEL"},
                                                                  {0x91, "SCROLLLOC"},
                                                                  {kMenos, "-"}}};
  for (const auto& [suyo, nombre] : kNombres)
    if (suyo == codigo) return nombre;
  if (codigo >= 0x70 && codigo <= 0x7B) return "F" + std::to_string(codigo - 0x6F);
  if (codigo >= 0x60 && codigo <= 0x69) return "NUMPAD" + std::to_string(codigo - 0x60);
  if (codigo > 0x20 && codigo < 0x60) return std::string(1, static_cast<char>(codigo));
  return "<DESCONOCIDA>";
}

std::string TextoTecla(const Tecla& t) {
  return std::string(t.modificadores & kConAlt ? "ALT+" : "") +
         (t.modificadores & kConControl ? "CTRL+" : "") + (t.modificadores & kConShift ? "SHIFT+" : "") +
         NombreTecla(t.codigo);
}

// A view's title ends with its key, such as "(Shift + Ctrl F7)".
bool NombraTecla(const char* titulo, const EventoInput& evento) {
  const std::string_view todo = titulo ? titulo : "";
  const size_t abre = todo.find('('), cierra = todo.find(')');
  if (abre == todo.npos || cierra == todo.npos) return false;
  std::istringstream palabras(std::string(todo.substr(abre + 1, cierra - abre - 1)));
  uint8_t modificadores = 0;
  for (std::string palabra; palabras >> palabra;) {
    if (palabra.starts_with("Sh")) modificadores |= kConShift;
    if (palabra == "Ctrl") modificadores |= kConControl;
    if (palabra == "Alt") modificadores |= kConAlt;
    if (palabra == NombreTecla(evento.codigo)) return modificadores == evento.modificadores;
  }
  return false;
}

// Two views may share a key.
template <class Filas>
bool ConmutaLasDeTecla(const Filas& filas, TrazasActivas& trazas, const EventoInput& evento) {
  bool alguna = false;
  for (size_t i = 0; i < filas.size(); ++i) {
    if (!NombraTecla(filas[i].titulo, evento)) continue;
    trazas.Conmuta(static_cast<int>(i));
    alguna = true;
  }
  return alguna;
}

}  // namespace

bool TeclasDesarrollo::Recibe(const EventoInput& evento) {
  // Capitals may be typed with Shift.
  if (evento.tipo == TipoInput::TeclaSoltada && evento.codigo != tecla::kShift &&
      secuencia.Tecla(static_cast<char>(evento.codigo)))
    gestorAplicacion->teclasDesarrollo = true;
  if (evento.tipo != TipoInput::TeclaPulsada || !gestorAplicacion->teclasDesarrollo) return false;
  for (const Tecla& t : kTeclas) {
    if (t.codigo != evento.codigo || t.modificadores != evento.modificadores) continue;
    if (!evento.repetida || t.repite) t.accion(t.argumento);
    return true;
  }
  VentanasPartida& ventanas = *partida->GetVentanas();
  VentanaVisor* const visor = ventanas.Visores().Activo();
  return !evento.repetida && (ConmutaLasDeTecla(kLineasInfo, ventanas.lineasTraza, evento) ||
                              (visor && ConmutaLasDeTecla(kVistasTraza, visor->trazas, evento)));
}

int TeclasDesarrollo::Cuantas() { return static_cast<int>(kTeclas.size()); }

void TeclasDesarrollo::PintaPagina(const PaginaTraza& p) {
  constexpr int kNombres = 210;
  std::array<Tecla, kTeclas.size()> orden = kTeclas;
  if (p.Opcion(0))
    std::ranges::sort(orden, {}, [](const Tecla& t) { return std::tuple(t.modificadores, t.codigo); });
  else
    std::ranges::sort(orden, {}, [](const Tecla& t) { return std::string_view(t.nombre); });
  const int caben = p.area.Alto() / kAltoLineaTeclas - 1, ultima = Cuantas() + 1;
  for (int i = 0; i < caben && i + p.memoria.filaTeclas <= ultima; ++i) {
    const int n = i + p.memoria.filaTeclas, y = i * kAltoLineaTeclas;
    if (n == 0 || n == ultima) {
      p.area.EscribeDepuracion(kNombres, y, 0xF800, 0,
                               n == 0 ? "-----------principio---------" : "-------------final-----------");
      continue;
    }
    const Tecla& t = orden[static_cast<size_t>(n - 1)];
    p.area.EscribeDepuracion(10, y, 0xFFFF, 0, TextoTecla(t));
    p.area.EscribeDepuracion(kNombres, y, 0x07FF, 0, t.nombre);
  }
}
