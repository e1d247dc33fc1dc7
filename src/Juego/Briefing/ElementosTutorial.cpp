/*
 * Draws a tutorial's text and target marks and plays its sounds. Both drawings are worked out
 * again at each Pinta, so a mark follows its target and the camera. A sound lasts at most as long
 * as its object.
 */
#include "Juego/Briefing/ElementosTutorial.h"

#include "Aplicacion/GestorAplicacion.h"
#include "Juego/Partida/Partida.h"
#include "Juego/Partida/VentanasPartida.h"
#include "Juego/Suelo/Escenario.h"
#include "LibreriaGrafica/AreaDibujo.h"
#include "Sonido/FachadaSonido.h"
#include "utils/Configuracion.h"
#include "utils/Matematica.h"

namespace {

constexpr uint16_t kRojo = 0xF800;

}  // namespace

void TextoTutorial::Pinta(const AreaDibujo& area) const {
  if (!gestorAplicacion) return;
  const Fuente& fuente = *gestorAplicacion->Fuentes().fuente14;
  const Rect letras = fuente.MideTexto(40, 40, texto);
  // The black box leaves 4 pixels at each side and 2 above and below: letters measuring 100 by 14
  // at 40,40 get a box of 108 by 18 at 36,38.
  area.RellenaRect({letras.x - 4, letras.y - 2, letras.ancho + 8, letras.alto + 4},
                   0);  // red is lost on bricks
  area.TextoFuente(fuente, 40, 40, kRojo, texto);
}

// Draws nothing unless the active viewer shows the target's own escenario and the point is visible
// there.
void MarcaTutorial::Pinta(const AreaDibujo& area) const {
  constexpr int kBrazo = 16;
  const VentanaVisor* const visor =
      partida->GetVentanas() ? partida->GetVentanas()->Visores().Activo() : nullptr;
  const PosicionMundo lugar = objetivo.Lugar();
  if (!visor || !lugar.sector || visor->camara.GetEscenario() != lugar.sector->escenario->indice ||
      !visor->EsVisible(lugar.punto))
    return;
  // The camera gives coordinates inside the viewer, so the area is narrowed to its interior before
  // drawing.
  const AreaDibujo dentro = area.Parte(visor->GetRect()).Parte(visor->Interior());
  const Punto2 p = visor->camara.GetVista()->MundoAPantalla(lugar.punto);
  const int x = mates::AEntero(p.x), y = mates::AEntero(p.y);
  dentro.Linea(x - kBrazo, y - kBrazo, x + kBrazo, y + kBrazo, kRojo);
  dentro.Linea(x + kBrazo, y - kBrazo, x - kBrazo, y + kBrazo, kRojo);
}

// A loop plays at the game music's volume, a single sound at the briefing's; without a
// configuration nothing is started.
SonidoTutorial::SonidoTutorial(std::string_view fichero, bool enBucle) {
  if (configuracion)
    sonido = enBucle ? LanzaStreamEnBucle(fichero, configuracion->volMusicaJuego)
                     : LanzaSonidoStream(fichero, configuracion->volBriefing);
}

SonidoTutorial::~SonidoTutorial() { ParaSonidoStream(sonido); }

bool SonidoTutorial::HaTerminado() const { return !StreamSonando(sonido); }
