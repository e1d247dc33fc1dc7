#include "Jugador/Briefing/ElementosTutorial.h"

#include <algorithm>

#include "Base/utils/Configuracion.h"
#include "Base/utils/Matematica.h"
#include "Jugador/Aplicacion/GestorAplicacion.h"
#include "Jugador/Interfaz/EstiloPanel.h"
#include "Jugador/Partida/Partida.h"
#include "Jugador/Partida/VentanasPartida.h"
#include "Medios/LibreriaGrafica/AreaDibujo.h"
#include "Medios/LibreriaGrafica/Fuente.h"
#include "Medios/LibreriaGrafica/TextoPartido.h"
#include "Medios/Sonido/FachadaSonido.h"
#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Suelo/Escenario.h"

namespace {

constexpr uint16_t kRojo = 0xF800;
constexpr int kMargen = 40, kAltoPanel = 80;

}  // namespace

PosicionMundo ObjetivoTutorial::Lugar() const { return bicho ? bicho->GetLugar() : fijo; }

// Above the panel and its line of advice, as it often speaks of a face or the small viewer.
void TextoTutorial::Pinta(const AreaDibujo& area) const {
  if (!gestorAplicacion) return;
  const Fuente& letra = panel::Letra();
  const std::vector<std::string> lineas = PartirTexto(texto, letra, area.Ancho() - 2 * kMargen);
  const int alto = static_cast<int>(lineas.size()) * letra.AltoLinea();
  int y = area.Alto() - kAltoPanel - alto, ancho = 0;
  for (const std::string& linea : lineas) ancho = std::max(ancho, letra.AnchoTexto(linea));
  area.RellenaRect({(area.Ancho() - ancho) / 2 - 8, y - 4, ancho + 16, alto + 8}, 0, kMitad);
  for (const std::string& linea : lineas) {
    panel::Rotula(area, letra, (area.Ancho() - letra.AnchoTexto(linea)) / 2, y, panel::kElegido, linea);
    y += letra.AltoLinea();
  }
}

void MarcaTutorial::Pinta(const AreaDibujo& area) const {
  constexpr int kBrazo = 16;
  const VentanaVisor* const visor =
      partida->GetVentanas() ? partida->GetVentanas()->Visores().Activo() : nullptr;
  const PosicionMundo lugar = objetivo.Lugar();
  if (!visor || !lugar.sector || visor->camara.GetEscenario() != lugar.sector->escenario->indice ||
      !visor->EsVisible(lugar.punto))
    return;
  const AreaDibujo dentro = area.Parte(visor->GetRect()).Parte(visor->Interior());
  const Punto2 p = visor->camara.GetVista()->MundoAPantalla(lugar.punto);
  const int x = mates::AEntero(p.x), y = mates::AEntero(p.y);
  dentro.Linea(x - kBrazo, y - kBrazo, x + kBrazo, y + kBrazo, kRojo);
  dentro.Linea(x + kBrazo, y - kBrazo, x - kBrazo, y + kBrazo, kRojo);
}

SonidoTutorial::SonidoTutorial(std::string_view fichero, bool enBucle) {
  if (configuracion)
    sonido = enBucle ? LanzaStreamEnBucle(fichero, configuracion->volMusicaJuego)
                     : LanzaSonidoStream(fichero, configuracion->volBriefing);
  if (!enBucle) compas.Empieza(DuracionStream(fichero));
}

SonidoTutorial::~SonidoTutorial() { ParaSonidoStream(sonido); }

void SonidoTutorial::Actualiza() { acabado = acabado || !compas.Sigue(StreamSonando(sonido)); }
