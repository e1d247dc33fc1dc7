#include "Mundo/Suelo/Volumen.h"

#include <algorithm>

#include "Base/utils/ElementoNotacion.h"
#include "Base/utils/FlujoMemoria.h"
#include "Base/utils/Matematica.h"
#include "Base/utils/Poligono.h"
#include "Medios/EngineGrafico/ProyeccionVista.h"
#include "Mundo/Mundo.h"
#include "Mundo/Suelo/Escenario.h"
#include "Mundo/Suelo/Geometria.h"

bool Volumen::Lee(const ElementoNotacion* definicion) {
  Inicia(definicion ? definicion->GetEntero("RADIO", 20) : 20);
  return true;
}

void Volumen::Inicia(double radioEnVista) {
  escenario = 0;
  posicionFija = false;
  posicion = {};
  altura = 0;
  radio = mates::AEntero(radioEnVista);
  valido = true;
}

void Volumen::LeePosicionFija(const ElementoNotacion* definicion) {
  const ElementoNotacion* fija = definicion ? definicion->GetHijo("POSFIJA") : nullptr;
  if (!fija) return;
  posicion = fija->GetVector3("XYZ");
  escenario = mundo->IndiceEscenario(fija->GetNombre32("ESC"));
  posicionFija = true;
}

std::vector<Punto2> Volumen::LeeVertices(const ElementoNotacion& definicion) {
  std::vector<Punto2> vertices;
  const ElementoNotacion* lista = definicion.GetHijo("VERTICES");
  for (int i = 0; lista && i < lista->NumHijos(); ++i)
    vertices.push_back(lista->GetHijoPorIndice(i)->ComoPunto2());
  return vertices;
}

void Volumen::Serializa(FlujoMemoria& flujo) {
  flujo.Campo(valido);
  if (valido) flujo.Campos(radio, escenario, posicionFija, posicion, altura);
}

void Volumen::PonPosicion(const Vector3& p, float alturaDueno) {
  if (!posicionFija) posicion = p;
  altura = alturaDueno;
}

std::vector<Punto2> Volumen::ContornoSimpleEnVista(const ProyeccionVista& vista) const {
  constexpr int kPuntos = 20;
  const PuntoEntero2 centro = PuntoReferenciaEnVista(vista);
  std::vector<Punto2> contorno(kPuntos);
  for (int i = 0; i < kPuntos; ++i) {
    const Angulo a = mates::DeGrados(360.0 / kPuntos * i);
    contorno[static_cast<size_t>(i)] = {static_cast<float>(centro.x + radio * mates::CosenoDe(a)),
                                        static_cast<float>(centro.y + radio * mates::SenoDe(a))};
  }
  return contorno;
}

std::vector<Vector3> Volumen::PuntosMuestra(const ProyeccionVista& vista) const {
  const PuntoEntero2 centro = PuntoReferenciaEnVista(vista);
  const auto x = static_cast<float>(centro.x), y = static_cast<float>(centro.y),
             r = static_cast<float>(radio);
  const float z = posicion.z + AlturaCentro();
  return {{x, y - r, z}, {x, y + r, z}, {x - r, y, z}, {x + r, y, z}};
}

// Hidden is what lies behind higher ground or a wall.
bool Volumen::TapadoEnVista(const ProyeccionVista& vista) const {
  auto* const donde = mundo->GetEscenario(escenario);
  const std::vector<Vector3> puntos = PuntosMuestra(vista);
  return donde && !puntos.empty() && std::ranges::all_of(puntos, [&](const Vector3& p) {
           const auto suelo = donde->SueloBajoPantalla(EnPlanta(p), vista);
           return suelo && (suelo->borde ? suelo->altura - AlturaReferencia() : suelo->lugar.punto.z) > p.z;
         });
}

PuntoEntero2 Volumen::PuntoReferenciaEnVista(const ProyeccionVista& vista) const {
  return vista.ProyectaEntero({posicion.x, posicion.y, posicion.z + AlturaCentro()});
}

Vector3 Volumen::Muestra(const ProyeccionVista& vista, const Vector3& p, float masAlto) {
  const Punto2 visto = vista.Proyecta({p.x, p.y, p.z + masAlto});
  return {visto.x, visto.y, p.z + masAlto};
}

std::vector<Punto2> Volumen::Proyecta(const ProyeccionVista& vista, std::span<const Vector3> puntos) {
  std::vector<Punto2> vistos(puntos.size());
  std::ranges::transform(puntos, vistos.begin(), [&](const Vector3& p) { return vista.Proyecta(p); });
  return vistos;
}

// Of an upright body over a convex base: the near side of the base from left to right, then the far side of
// the top back again.
std::vector<Punto2> Volumen::Silueta(const ProyeccionVista& vista, std::span<const Vector3> base,
                                     float alto) {
  const size_t n = base.size();
  if (n == 0) return {};
  size_t izquierdo = 0, derecho = 0;
  for (size_t i = 1; i < n; ++i) {
    const Punto2 p = vista.Proyecta(base[i]), l = vista.Proyecta(base[izquierdo]),
                 m = vista.Proyecta(base[derecho]);
    if (p.x < l.x || (p.x == l.x && p.y > l.y)) izquierdo = i;
    if (p.x > m.x || (p.x == m.x && p.y > m.y)) derecho = i;
  }
  std::vector<Punto2> contorno;
  const auto arco = [&](size_t desde, size_t hasta, float z) {
    for (size_t i = desde;; i = (i + 1) % n) {
      contorno.push_back(vista.Proyecta(base[i] + Vector3{0, 0, z}));
      if (i == hasta) return;
    }
  };
  arco(izquierdo, derecho, 0);
  arco(derecho, izquierdo, alto);
  return contorno;
}

bool Volumen::Solapa(const Rect& r, std::span<const Punto2> contorno) {
  const Punto2 desde = EnReales({r.x, r.y}), hasta = desde + EnReales({r.ancho, r.alto});
  return geometria::PoligonoSolapaRectangulo({desde.x, desde.y, hasta.x, hasta.y}, contorno);
}

bool VolumenContorno::ContienePuntoEnVista(const ProyeccionVista& vista, PuntoEntero2 punto,
                                           PuntoEntero2) const {
  return poligono::Contiene(ContornoSimpleEnVista(vista), EnReales(punto));
}

bool VolumenContorno::SolapaRectanguloEnVista(const ProyeccionVista& vista, const Rect& r,
                                              PuntoEntero2) const {
  return Solapa(r, ContornoSimpleEnVista(vista));
}
