#include "Jugador/Menus/CuadroMenu.h"

#include <algorithm>
#include <utility>

#include "Jugador/Aplicacion/GestorAplicacion.h"
#include "Jugador/Menus/EstiloMenu.h"
#include "Medios/Input/TeclaDeMando.h"
#include "Medios/LibreriaGrafica/TextoPartido.h"

namespace {

constexpr int kAncho = 380, kMargen = 24, kAltoLinea = 20, kAltoBoton = 26;

const Fuente& Letra() { return *gestorAplicacion->Fuentes().fuente14; }

}  // namespace

CuadroMenu::CuadroMenu(const Rect& pantalla, std::string_view texto, std::vector<std::string> r,
                       std::function<void(int)> f)
    : lineas(PartirParejo(texto, Letra(), kAncho - 2 * kMargen)),
      respuestas(std::move(r)),
      luego(std::move(f)),
      foco(static_cast<int>(respuestas.size()) - 1) {
  const int alto = 3 * kMargen + static_cast<int>(lineas.size()) * kAltoLinea + kAltoBoton;
  rect = {pantalla.x + (pantalla.ancho - kAncho) / 2, pantalla.y + (pantalla.alto - alto) / 2, kAncho, alto};
}

Rect CuadroMenu::Boton(int i) const {
  const int n = static_cast<int>(respuestas.size()), ancho = (kAncho - 2 * kMargen) / std::max(n, 2);
  return {rect.x + (kAncho - n * ancho) / 2 + i * ancho, rect.y + rect.alto - kMargen - kAltoBoton, ancho,
          kAltoBoton};
}

int CuadroMenu::BotonEn(int x, int y) const {
  for (int i = 0; i < static_cast<int>(respuestas.size()); ++i)
    if (estilo::Dentro(Boton(i), {x, y})) return i;
  return -1;
}

void CuadroMenu::Responde(int i) {
  const auto f = std::exchange(luego, {});  // ends the box
  f(i);
}

void CuadroMenu::ProcesaRaton(V_Ventana*, const EventoInput& evento) {
  if (EsVolver(evento)) return Responde(static_cast<int>(respuestas.size()) - 1);
  const int boton = BotonEn(evento.x, evento.y);
  if (boton < 0) return;
  foco = boton;
  if (evento.tipo == TipoInput::IzquierdoPulsado || evento.tipo == TipoInput::IzquierdoDoble) Responde(boton);
}

bool CuadroMenu::ProcesaTecla(const EventoInput& evento) {
  if (evento.tipo != TipoInput::TeclaPulsada || evento.repetida) return true;
  const int n = static_cast<int>(respuestas.size());
  switch (evento.codigo) {
    case tecla::kIzquierda:
    case tecla::kArriba: foco = (foco + n - 1) % n; break;
    case tecla::kDerecha:
    case tecla::kAbajo: foco = (foco + 1) % n; break;
    case tecla::kEnter: Responde(foco); break;
    case tecla::kEsc: Responde(n - 1); break;
    case 0:  // a button of the pad that stands for no key
    case tecla::kShift: break;
    default:
      if (aceptaTeclas) Responde(evento.codigo);
  }
  return true;
}

void CuadroMenu::Pinta(const AreaDibujo& area) {
  area.RellenaRect({0, 0, area.Ancho(), area.Alto()}, estilo::kSombra, kMitad);
  area.RellenaRect(rect, estilo::kSombra);  // nothing of the menu shows through
  estilo::Placa(area, rect);
  int y = rect.y + kMargen;
  for (const std::string& linea : lineas) {
    estilo::Escribe(area, Letra(), {rect.x, y, rect.ancho, kAltoLinea}, estilo::kTexto, linea,
                    estilo::Lado::Centro);
    y += kAltoLinea;
  }
  for (int i = 0; i < static_cast<int>(respuestas.size()); ++i) {
    const Rect b = Boton(i);
    if (i == foco) estilo::Ilumina(area, b);
    estilo::Escribe(area, Letra(), b, i == foco ? estilo::kFoco : estilo::kTexto, respuestas[i],
                    estilo::Lado::Centro);
  }
}
