#include "Jugador/Aplicacion/PantallaImagen.h"

#include "Base/utils/Configuracion.h"
#include "Jugador/Aplicacion/GestorAplicacion.h"
#include "Jugador/Aplicacion/OrdenesTeclado.h"
#include "Medios/Input/TeclaDeMando.h"
#include "Medios/Input/TraductorMando.h"
#include "Medios/LibreriaGrafica/AreaDibujo.h"

namespace {

constexpr std::string_view kGrafico = "JPG";

}  // namespace

void PantallaImagen::Entra() {
  gestorAplicacion->CambiaModoVideo(Configuracion::kAnchoBase, Configuracion::kAltoBase);
  const std::string& cual = SoloMando() && !delMando.empty() ? delMando : fichero;
  if (!contenedor.CargaImagen(cual, kGrafico)) gestorAplicacion->Avisa(cual + " is missing. Esc goes back.");
}

void PantallaImagen::Pinta(const AreaDibujo& area) {
  area.RellenaRect({0, 0, area.Ancho(), area.Alto()}, 0);
  if (const Grafico* g = contenedor.BuscaGrafico(kGrafico)) area.PintaGrafico(0, 0, g);
}

// Without its picture there is only the notice that says so.
bool PantallaImagen::AplazaAvisos() const { return contenedor.BuscaGrafico(kGrafico); }

void PantallaImagen::RecibeEvento(const EventoInput& evento) {
  if (EsVolver(evento) || (!evento.repetida && SuTecla(OrdenJuego::AYUDA, evento)))
    gestorAplicacion->PideVuelta();
}
