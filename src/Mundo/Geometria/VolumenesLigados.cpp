#include "Mundo/Geometria/VolumenesLigados.h"

#include <algorithm>
#include <array>
#include <cmath>

#include "Base/utils/Distancia.h"
#include "Base/utils/FlujoMemoria.h"
#include "Base/utils/Poligono.h"
#include "Medios/EngineGrafico/ProyeccionVista.h"
#include "Mundo/Bicho/DatosValla.h"
#include "Mundo/Bicho/Referencias.h"
#include "Mundo/Geometria/DatosFachada.h"
#include "Mundo/Suelo/Sector.h"

// So far to the left of the way from a to b.
static Vector3 ALaIzquierda(const Vector3& a, const Vector3& b, float cuanto) {
  const Punto2 n = mates::Unitario(Punto2{a.y - b.y, b.x - a.x}) * cuanto;
  return {n.x, n.y, 0};
}

// --- Pared ---

static constexpr float kMediaFranja = 10;

// The start and the end of an edge on its own floor, and on its neighbour's.
static std::array<Vector3, 4> Extremos(const BordeSector& b) {
  return {b.sector->EnSuelo(*b.inicio), b.sector->EnSuelo(*b.fin), b.vecino->EnSuelo(*b.inicio),
          b.vecino->EnSuelo(*b.fin)};
}

bool Pared::Inicia(BordeSector& cual) {
  Volumen::Inicia(0);
  borde = &cual;
  if (!borde->vecino) return true;
  const auto esquinas = Extremos(*borde);
  const auto& [a0, a1, b0, b1] = esquinas;
  if ((a0.z - b0.z) * (a1.z - b1.z) < 0) return valido = false;
  const Vector3 centro = (a0 + a1 + b0 + b1) * 0.25f;
  float mayor = 0;
  for (const Vector3& p : esquinas) mayor = std::max(mayor, LongitudCuadrada(p - centro));
  Volumen::Inicia(std::sqrt(mayor + kMediaFranja * kMediaFranja));
  PonPosicion(centro, 0);
  return true;
}

void Pared::Serializa(FlujoMemoria& flujo) {
  Volumen::Serializa(flujo);
  if (valido) SerializaRef(flujo, borde);
}

std::vector<Punto2> Pared::ContornoSimpleEnVista(const ProyeccionVista& vista) const {
  if (!borde || !borde->vecino) return {};
  const auto [a0, a1, b0, b1] = Extremos(*borde);
  const double haciaLaDerecha = ProductoEscalar(mates::Unitario(borde->direccion), {vista.c[0], vista.c[1]});
  if ((haciaLaDerecha < -0.1 && a0.z < b0.z) || (haciaLaDerecha > 0.1 && a0.z > b0.z))
    return Proyecta(vista, std::array{a0, b0, b1, a1});
  const Vector3 n = ALaIzquierda(a0, a1, kMediaFranja);
  return Proyecta(vista, b0.z <= a0.z ? std::array{a0 - n, a0 + n, a1 + n, a1 - n}
                                      : std::array{b0 + n, b0 - n, b1 - n, b1 + n});
}

// --- VolumenValla ---

static constexpr float kMedioGrosor = 3;

bool VolumenValla::Inicia(Bicho& bicho) {
  const DatosValla* datos = bicho.tipo == TipoBicho::VALLA ? bicho.Datos<DatosValla>() : nullptr;
  if (!datos) return false;
  valla = &bicho;
  const Vector3 medio = (datos->posIni + datos->posFin) * 0.5f;
  const Punto2 mitad = EnPlanta(datos->posIni - medio);
  Volumen::Inicia(
      std::sqrt(LongitudCuadrada(mitad) + LongitudCuadrada(Punto2{kMedioGrosor, datos->altura / 2})));
  PonPosicion(medio + Vector3{0, 0, datos->altura / 2}, 0);
  return true;
}

void VolumenValla::Serializa(FlujoMemoria& flujo) {
  Volumen::Serializa(flujo);
  if (valido) SerializaRef(flujo, valla);
}

std::vector<Punto2> VolumenValla::ContornoSimpleEnVista(const ProyeccionVista& vista) const {
  const DatosValla* datos = valla ? valla->Datos<DatosValla>() : nullptr;
  if (!datos) return {};
  const Vector3 a = datos->posIni, b{datos->posFin.x, datos->posFin.y, a.z},
                n = ALaIzquierda(a, b, kMedioGrosor);
  return Silueta(vista, std::array{a + n, a - n, b - n, b + n}, datos->altura);
}

// --- VolumenLinea ---

void VolumenLinea::Inicia(Bicho& desde, const Vector3& hasta) {
  Volumen::Inicia(0);
  bicho = &desde;
  extremo = hasta;
  PonPosicion(desde.GetPosicion(), 0);
}

void VolumenLinea::PonExtremo(const Vector3& p) {
  extremo = p;
  if (!bicho) return;
  PonPosicion(bicho->GetPosicion(), 0);
  radio = mates::AEntero(Distancia(p, bicho->GetPosicion()));
}

void VolumenLinea::Serializa(FlujoMemoria& flujo) {
  Volumen::Serializa(flujo);
  if (!valido) return;
  SerializaRef(flujo, bicho);
  flujo.Campo(extremo);
  if (!flujo.Desde(8)) flujo.Relleno(4);
}

std::vector<Punto2> VolumenLinea::ContornoSimpleEnVista(const ProyeccionVista& vista) const {
  if (!bicho) return {};
  const Vector3 mano = bicho->GetPosicion() + Vector3{0, 0, 20}, n = ALaIzquierda(mano, extremo, 8);
  return Proyecta(vista, std::array{mano + n, mano - n, extremo - n, extremo + n});
}

// --- VolumenFachada ---

void VolumenFachada::Inicia(DatosFachada& cual) {
  fachada = &cual;
  const Vector3 centro = fachada->Centro();
  float mayor = 0;
  for (const Vector3& p : fachada->Puntos()) mayor = std::max(mayor, LongitudCuadrada(p - centro));
  Volumen::Inicia(std::sqrt(mayor));
  PonPosicion(centro, 0);
}

void VolumenFachada::Serializa(FlujoMemoria& flujo) {
  Volumen::Serializa(flujo);
  if (valido) SerializaRef(flujo, fachada);
}

std::vector<Punto2> VolumenFachada::ContornoSimpleEnVista(const ProyeccionVista& vista) const {
  constexpr float kCrece = 100;
  if (!fachada) return {};
  std::vector<Vector3> puntos(fachada->Puntos().begin(), fachada->Puntos().end());
  for (size_t i = 2; fachada->zonaCrece && i < puntos.size(); ++i) puntos[i].z += kCrece;
  return Proyecta(vista, puntos);
}

std::vector<Punto2> VolumenFachada::ContornoEnVista(const ProyeccionVista& vista) const {
  std::vector<Punto2> contorno = ContornoSimpleEnVista(vista);
  if (fachada && contorno[0].x >= contorno[1].x) contorno.clear();
  return contorno;
}

bool VolumenFachada::SolapaRectanguloEnVista(const ProyeccionVista& vista, const Rect& r,
                                             PuntoEntero2) const {
  return Solapa(r, ContornoEnVista(vista));
}

bool VolumenFachada::ContienePuntoEnVista(const ProyeccionVista& vista, PuntoEntero2 punto,
                                          PuntoEntero2) const {
  if (!poligono::Contiene(ContornoEnVista(vista), EnReales(punto))) return false;
  const auto visto = fachada->PuntoBajoCursor(EnReales(punto), vista);
  return visto && fachada->Mapa().PuntoLibre(visto->punto);
}
