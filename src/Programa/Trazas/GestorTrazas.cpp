#include "Programa/Trazas/GestorTrazas.h"

#include <algorithm>

#include "Jugador/Partida/Partida.h"
#include "Jugador/Partida/VentanasPartida.h"
#include "Medios/Input/DispositivoRaton.h"
#include "Mundo/Mundo.h"
#include "Programa/Trazas/LineasInfo.h"
#include "Programa/Trazas/PincelTraza.h"
#include "Programa/Trazas/TeclasDesarrollo.h"
#include "Programa/Trazas/VistasTraza.h"

namespace {

bool Pulsada(int cual) { return dispositivoRaton && dispositivoRaton->Estado().Tecla(cual); }

// The view or line that was switched on last, in whatever viewer; indice is -1 while nothing is on.
struct Foco {
  int indice = -1;
  bool esVista = true;
  uint32_t turno = 0;

  void Prueba(const TrazasActivas& trazas, bool vista) {
    if (trazas.UltimoTurno() > turno) *this = {trazas.Todas().back().indice, vista, trazas.UltimoTurno()};
  }
};

Foco BuscaFoco() {
  Foco foco;
  VentanasPartida* const ventanas = partida ? partida->GetVentanas() : nullptr;
  if (!ventanas) return foco;
  GestorVisores& visores = ventanas->Visores();
  for (int i = 0; i < visores.NumVisores(); ++i) foco.Prueba(visores.Visor(i).trazas, true);
  if (const VentanaVisor* const drama = visores.GetDrama()) foco.Prueba(drama->trazas, true);
  foco.Prueba(ventanas->lineasTraza, false);
  return foco;
}

void PintaAyuda(const AreaDibujo& area, int x, const char* texto) {
  if (texto) area.EscribeDepuracion(x, area.Alto() - 20, color::kBlanco, 0, texto);
}

}  // namespace

void GestorTrazas::PintaVistas(const AreaDibujo& area, VentanaVisor& visor) {
  Escenario* const escenario = mundo->GetEscenario(visor.camara.GetEscenario());
  if (!escenario) return;
  PincelTraza pincel(area, visor, *escenario, memoria, solidos);
  for (const auto& traza : visor.trazas.Todas()) {
    pincel.vista = traza.indice;
    if (const auto pinta = kVistasTraza[static_cast<size_t>(traza.indice)].pinta) pinta(pincel);
  }
  solidos.Pinta(pincel);
  if (Pulsada(tecla::kAlt) && Pulsada(tecla::kShift) && visor.trazas.UltimoTurno() == BuscaFoco().turno)
    PintaAyuda(area, 50, kVistasTraza[static_cast<size_t>(pincel.vista)].opciones);
}

void GestorTrazas::PintaLineas(const AreaDibujo& area, const TrazasActivas& lineas) {
  for (const auto& traza : lineas.Todas())
    if (const auto pinta = kLineasInfo[static_cast<size_t>(traza.indice)].pinta)
      pinta({area, memoria, memoria.opcionesLinea[static_cast<size_t>(traza.indice)]});
  if (const Foco foco = BuscaFoco(); !foco.esVista && Pulsada(tecla::kAlt))
    PintaAyuda(area, 130, kLineasInfo[static_cast<size_t>(foco.indice)].opciones);
}

void GestorTrazas::Rueda(int muescas) {
  VentanasPartida* const ventanas = partida ? partida->GetVentanas() : nullptr;
  if (!ventanas) return;
  if (ventanas->lineasTraza.Tiene(kLineaTeclas)) {
    const int porPagina = ventanas->Raiz().GetRect().alto / kAltoLineaTeclas - 2;
    memoria.filaTeclas =
        std::clamp(memoria.filaTeclas - muescas * porPagina, 0, TeclasDesarrollo::Cuantas() - 1);
  }
  if (ventanas->lineasTraza.Tiene(kLineaSonidos) && Pulsada(tecla::kAlt))
    memoria.columnaSonidos -= muescas * (Pulsada(tecla::kShift) ? 16 : 4);
}

void GestorTrazas::ConmutaOpcion(int bit) {
  const Foco foco = BuscaFoco();
  if (foco.indice < 0) return;
  const auto i = static_cast<size_t>(foco.indice);
  (foco.esVista ? memoria.opcionesVista[i] : memoria.opcionesLinea[i]) ^= 1u << bit;
}
