// Shows developers what holds a viewer's camera.

#include "Base/utils/Matematica.h"
#include "Cuerpo/Escena/EscenarioGrafico.h"
#include "Jugador/Visores/ControlCamara.h"
#include "Medios/EngineGrafico/TrazaContorno.h"
#include "Medios/EngineGrafico/VistaFondo.h"
#include "Medios/LibreriaGrafica/AreaDibujo.h"
#include "Mundo/Mundo.h"
#include "Mundo/Suelo/Escenario.h"

namespace {

constexpr uint16_t kRojo = Color565(255, 0, 0), kOliva = Color565(128, 128, 0);

Punto2 Real(int x, int y) { return {static_cast<float>(x), static_cast<float>(y)}; }

// Points are those of the picture.
struct Lapiz : TrazaContorno {
  void Lineas(const std::vector<Punto2>& p, bool cerradas, uint16_t color) const {
    for (size_t i = cerradas ? 0 : 1; i < p.size(); ++i)
      Linea(d.En(p[(i + p.size() - 1) % p.size()]), d.En(p[i]), color);
  }
  void Marco(const Rect& r, uint16_t color) const {
    const int x = r.x + r.ancho, y = r.y + r.alto;
    Lineas({Real(r.x, r.y), Real(x, r.y), Real(x, y), Real(r.x, y)}, true, color);
  }
  void Cruces(const std::vector<Punto2>& puntos, uint16_t color) const {
    for (const Punto2 p : puntos)
      for (const Punto2 brazo : {Punto2{5, 5}, Punto2{5, -5}}) Linea(d.En(p) - brazo, d.En(p) + brazo, color);
  }
  void Caja(const CajaLimiteCamara& caja, const std::optional<Rect>& rect, Rgb claro, int fila,
            const char* origen) const {
    const uint16_t color = Color565(claro), oscuro = Color565((claro.r + 1) / 2, (claro.g + 1) / 2, 0);
    const std::vector<Punto2> contorno = caja.Contorno(camara.proyeccion);
    Lineas(contorno, true, oscuro);
    if (rect) Marco(*rect, color);
    Cruces(contorno, oscuro);
    if (!rect)
      area.EscribeDepuracion(10, 300 + fila, color, 0, "NO ESTA CALCULADO EL RECTANGULO LIMITE");
    else if (origen)
      area.EscribeDepuracion(10, 300 + fila, oscuro, 0, origen);
  }
};

void PintaLimites3D(const Lapiz& lapiz, const EscenarioGrafico& escenario) {
  const Escenario* const e = mundo->GetEscenario(escenario.indice);
  if (!e) return;
  const ControladorLimites3D& l = escenario.limites3D;
  const auto suelo = CajaLimiteCamara::De(e->limites, e->alturaMinima, e->alturaMaxima);
  const EncierroCamara encierro = l.EnVista(lapiz.camara.proyeccion, suelo, escenario.posGiro);
  if (l.clase == EncierroCamara::Clase::Circulo && encierro.giro) {
    std::vector<Punto2> circulo;
    for (int i = 0; i < 40; ++i) {
      const double a = i * mates::kPi / 20;
      circulo.push_back(*encierro.giro +
                        Punto2{static_cast<float>(mates::Seno(a)), static_cast<float>(mates::Coseno(a))} *
                            (l.parametro * lapiz.d.escala));
    }
    lapiz.Lineas(circulo, true, kOliva);
  } else if (l.clase == EncierroCamara::Clase::Polilinea) {
    lapiz.Cruces(encierro.polilinea, kOliva);
    lapiz.Lineas(encierro.polilinea, false, kOliva);
  }
  const bool elegida = l.caja || l.estandar || l.clase == EncierroCamara::Clase::Polilinea;
  lapiz.Caja(l.caja.value_or(suelo), encierro.caja, {255, 0, 0}, 0,
             elegida ? nullptr : "LA CAJA LIMITE 3D ESTA INICIALIZADA A PARTIR DEL MAPA DE SECTORES");
  lapiz.Caja(l.cajaZoomMaximo.value_or(l.caja.value_or(suelo)), encierro.enteroHasta, {0, 255, 0}, 12,
             l.cajaZoomMaximo ? nullptr : "LA CAJA MAX ZOOM 3D ESTA INICIALIZADA A PARTIR DE LA CAJA LIMITE");
}

}  // namespace

void ControlCamara::DibujaDepuracion(const AreaDibujo& area) const {
  if (!vista || !escenario) return;
  const Lapiz lapiz{{area, vista->GetVista(), vista->GetEscala()}};
  if (std::holds_alternative<LimiteImagen>(limite)) {
    const Rect imagen = vista->GetRectImagen();
    lapiz.Marco({-1, -1, imagen.ancho + 2, imagen.alto + 2}, kRojo);
  } else if (std::holds_alternative<LimiteContorno>(limite)) {
    lapiz.Lineas(escenario->ContornoDeVista(vista->GetCamara()), true, kRojo);
  } else if (escenario->Es3D()) {
    PintaLimites3D(lapiz, *escenario);
  }
  lapiz.Cruces({lapiz.d.DesdePantalla(Real(tamano.x / 2, tamano.y / 2))}, Color565(255, 0, 255));
}
