#include "Jugador/Menus/PantallaConMenu.h"

#include <algorithm>
#include <utility>

#include "Base/utils/Configuracion.h"
#include "Cuerpo/Ruidos/GestorMusica.h"
#include "Jugador/Aplicacion/GestorAplicacion.h"
#include "Jugador/Menus/EstiloMenu.h"
#include "Jugador/Partida/Partida.h"
#include "Medios/Input/TeclaDeMando.h"

void PantallaConMenu::Entra() {
  gestorAplicacion->CambiaModoVideo(Configuracion::kAnchoBase, Configuracion::kAltoBase);
  if (partida) partida->Musica().Para();
  ventana.SetRect(estilo::EnMedio());
  ventana.OlvidaPuntero();
  ventanas.SetRaiz(&ventana);
  // What failed leads back to the menu where it was asked for, and so does a briefing.
  const bool trasBriefing = std::exchange(gestorAplicacion->soloBriefing, false);
  const std::string aviso = std::exchange(gestorAplicacion->avisoMenu, {});
  const auto vivo = [](const Abierto& a) { return a.tabla->cadaFrame != nullptr; };  // what it showed is gone
  if ((aviso.empty() && !trasBriefing) || std::ranges::any_of(abiertos, vivo)) abiertos.clear();
  if (abiertos.empty())
    Abre(Primero());
  else
    ventana.Refresca();
  if (!aviso.empty()) Di(aviso);
}

void PantallaConMenu::Actualiza() {
  if (const auto paso = abiertos.back().tabla->cadaFrame) paso(*this);
  ventanas.Actualiza();
  musica.Toca(ConMusica() ? "M_Menu" : "");
}

void PantallaConMenu::Sale() {
  musica.Para();
  ventanas.SetManejador(nullptr);
  cuadro.reset();
  teclas.Guarda();
  ventanas.SetRaiz(nullptr);
}

void PantallaConMenu::Abre(const TablaMenu& tabla, bool recuerda) {
  reciente = true;
  if (!abiertos.empty() && abiertos.back().tabla == &tabla) return ventana.Refresca();
  if (!abiertos.empty()) abiertos.back().foco = recuerda ? ventana.Foco() : -1;
  abiertos.push_back({&tabla, -1});
  ventana.Muestra(tabla, abiertos.size() > 1);
}

void PantallaConMenu::AbreTeclas() {
  reciente = true;
  teclas.SetRect(ventana.GetRect());
  teclas.Abre();
  ventanas.SetRaiz(&teclas);
}

void PantallaConMenu::Vuelve() {
  reciente = true;
  if (ventanas.Raiz() == &teclas) {
    teclas.Guarda();
    return ventanas.SetRaiz(&ventana);
  }
  if (abiertos.size() == 1) return Fuera();
  if (const auto sale = abiertos.back().tabla->alVolver) sale();
  abiertos.pop_back();
  ventana.Muestra(*abiertos.back().tabla, abiertos.size() > 1, abiertos.back().foco);
}

void PantallaConMenu::Pregunta(std::string_view texto, std::vector<std::string> respuestas,
                               std::function<void(int)> luego) {
  reciente = true;
  cuadro = std::make_unique<CuadroMenu>(ventana.GetRect(), texto, std::move(respuestas),
                                        [this, luego = std::move(luego)](int respuesta) {
                                          reciente = true;
                                          ventanas.SetManejador(nullptr);
                                          cuadro.reset();
                                          luego(respuesta);
                                        });
  ventanas.SetManejador(cuadro.get());
}

void PantallaConMenu::PideTecla(std::string_view texto, std::function<void(int)> luego) {
  Pregunta(texto, {Traduce("Q022", "Cancel")}, [luego = std::move(luego)](int codigo) {
    if (codigo != 0) luego(codigo);
  });
  cuadro->aceptaTeclas = true;
}

// The second half of a double click isn't meant for what the first one has opened.
void PantallaConMenu::RecibeEvento(const EventoInput& evento) {
  if (evento.tipo == TipoInput::IzquierdoPulsado) reciente = false;
  if (evento.tipo == TipoInput::IzquierdoDoble && reciente) return;
  if (EsDeRaton(evento.tipo)) return ventanas.ProcesaRaton(evento);
  if (const EventoInput e = ComoTecla(evento); EsDeTeclado(e.tipo)) ventanas.ProcesaTecla(e);
  reciente = false;
}
