#include "Menus/PantallaMenus.h"

#include "Juego/GestorAplicacion.h"
#include "LibreriaGrafica/AreaDibujo.h"
#include "Main/BucleFrames.h"
#include "utils/Configuracion.h"
#include "utils/TablaCadenas.h"

void PantallaMenus::Entra() {
  gestorAplicacion->CambiaModoVideo(Configuracion::kAnchoBase, Configuracion::kAltoBase);
}

void PantallaMenus::Pinta(const AreaDibujo& area) {
  area.RellenaRect({0, 0, area.Ancho(), area.Alto()}, AreaDibujo::ColorRGB(64, 64, 64));
  const uint16_t blanco = AreaDibujo::ColorRGB(255, 255, 255);
  const FuentesAplicacion& fuentes = gestorAplicacion->Fuentes();
  area.TextoFuente(*fuentes.fuente26, 40, 60, blanco, tablaCadenas->GetTextoPorClave("MMAI"));
  area.TextoFuente(*fuentes.fuente8, 40, area.Alto() - 30, blanco, gestorAplicacion->GetTextoVersion());
}

void PantallaMenus::RecibeEvento(const EventoInput& evento) {
  if (evento.tipo == TipoInput::TeclaPulsada && evento.codigo == tecla::kEsc) PideSalir();
}
