#include "Jugador/Menus/PantallaMenus.h"

#include <utility>

#include "Base/utils/ParametrosGlobales.h"
#include "Jugador/Aplicacion/BucleFrames.h"
#include "Jugador/Aplicacion/GestorAplicacion.h"
#include "Jugador/Menus/EstiloMenu.h"
#include "Jugador/Menus/Menus.h"
#include "Jugador/Red/PartidaRed.h"
#include "Medios/LibreriaGrafica/AreaDibujo.h"
#include "Mundo/Perfiles/Perfil.h"
#include "Programa/Trazas/DialogosRolling.h"

namespace {

constexpr size_t kLargoColor = 4;  // the version begins with a colour code, too loud for the menus

}  // namespace

void PantallaMenus::Entra() {
  PantallaConMenu::Entra();
  if (partidaRed->TomaVuelta())  // they may want to go on, or play another one
    Abre(kMenuConexion);
  else if (EnElPrimero() && gestorAplicacion->Misiones().EsLeccion(gestorAplicacion->UltimaMision()))
    Abre(kMenuTutoriales);
  if (partidaRed->PorLineaOrdenes() && std::exchange(primeraVez, false)) AbreMenusRed(*this);
  if (!perfil->GetProgreso()) {
    Abre(kMenuJugadores, false);  // missions come first once somebody plays
    if (partidaRed->PorLineaOrdenes())
      Nota(Traduce("Q041", "Choose who plays, for nobody here is called") + " " +
           partidaRed->NombreJugador() + ".");
  }
  fondo.CargaPorNombre("DATA\\WOFIP\\TST.ARLC");
  for (ElementoArlc& e : fondo.Elementos()) e.modo = ModoFotograma::Bucle;
  // Whoever is to be told something gets no film first.
  if (std::exchange(primeraVez, false) && gestorAplicacion->dibujar && !ventanas.Manejador()) intro.Empieza();
}

void PantallaMenus::Sale() {
  intro.Termina();
  fondo.Libera();
  PantallaConMenu::Sale();
}

const TablaMenu& PantallaMenus::Primero() const { return kMenuPrincipal; }

void PantallaMenus::Fuera() {
  Pregunta(Traduce("Q024", "Leave the game?"), {Traduce("F013", "Leave"), Traduce("Q025", "Stay")},
           [](int respuesta) {
             if (respuesta == 0) PideSalir();
           });
}

void PantallaMenus::Actualiza() {
  if (partidaRed->Acabada() && !ventanas.Manejador()) PideSalir();
  PantallaConMenu::Actualiza();
  for (size_t i = 0; i < fondo.Elementos().size(); ++i)
    fondo.Elementos()[i].fotograma += i % 2 == 0 ? 0.6f : 0.5f;
}

void PantallaMenus::RecibeEvento(const EventoInput& e) {
  if (gestorAplicacion->modoDesarrollo && e.tipo == TipoInput::TeclaPulsada && e.modificadores == kConAlt) {
    if (e.codigo == 'P') return AbreDialogoRolling();
    if (e.codigo == 'R') return AbreDialogoRollingRec();
  }
  PantallaConMenu::RecibeEvento(e);
}

void PantallaMenus::Pinta(const AreaDibujo& area) {
  area.RellenaRect({0, 0, area.Ancho(), area.Alto()}, AreaDibujo::ColorRGB(64, 64, 64));
  fondo.Pinta(area, {0, 0});
  if (EnElPrimero()) {
    const std::string version = gestorAplicacion->GetTextoVersion().substr(kLargoColor) + " data " +
                                std::to_string(parametrosGlobales->Dato("VERSION_DATOS").ComoEntero()) + ".0";
    estilo::Escribe(area, *gestorAplicacion->Fuentes().fuente6, {44, area.Alto() - 14, area.Ancho(), 12},
                    estilo::kGris, version);
  }
  ventanas.Pinta(area);
}
