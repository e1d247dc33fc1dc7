#include "Mundo/Geometria/VolumenesPantalla.h"

#include <cmath>

#include "Base/utils/ElementoNotacion.h"
#include "Base/utils/FlujoMemoria.h"
#include "Base/utils/Matematica.h"
#include "Base/utils/Poligono.h"

static std::vector<Punto2> Cuadrado(Punto2 centro, float medioLado) {
  const auto [x, y] = centro;
  return {{x - medioLado, y - medioLado},
          {x + medioLado, y - medioLado},
          {x + medioLado, y + medioLado},
          {x - medioLado, y + medioLado}};
}

bool PolySapelo::Lee(const ElementoNotacion* definicion) {
  absoluto = !definicion || definicion->GetEntero("ABSOLUTO", 1) == 1;
  const ElementoNotacion* lista = definicion ? definicion->GetHijo("POLIGONOS") : nullptr;
  std::vector<std::vector<Punto2>> poligonos;
  for (int i = 0; lista && i < lista->NumHijos(); ++i)
    poligonos.push_back(LeeVertices(*lista->GetHijoPorIndice(i)));
  const Punto2 medio = absoluto && !poligonos.empty() ? poligono::Centroide(poligonos.back()) : Punto2();
  float mayor = 0;
  for (const auto& vertices : poligonos)
    for (const Punto2 v : vertices) mayor = std::max(mayor, LongitudCuadrada(v - medio));
  centro = {mates::AEntero(medio.x), mates::AEntero(medio.y)};
  contorno = poligonos.empty() ? std::vector<Punto2>() : poligonos.front();
  Inicia(std::sqrt(mayor));
  return true;
}

void PolySapelo::Serializa(FlujoMemoria& flujo) {
  Volumen::Serializa(flujo);
  if (!valido) return;
  flujo.Campos(absoluto, centro);
  flujo.Puntos(contorno);
}

void PolySapelo::PonPosicion(const Vector3& p, float alturaDueno) {
  if (!absoluto) Volumen::PonPosicion(p, alturaDueno);
}

PuntoEntero2 PolySapelo::PuntoReferenciaEnVista(const ProyeccionVista& vista) const {
  return absoluto ? centro : Volumen::PuntoReferenciaEnVista(vista);
}

std::vector<Punto2> PolySapelo::ContornoSimpleEnVista(const ProyeccionVista& vista) const {
  std::vector<Punto2> puntos = contorno;
  if (!absoluto)
    for (Punto2& p : puntos) p = p + EnReales(PuntoReferenciaEnVista(vista));
  return puntos;
}

std::vector<Punto2> Bitmap::ContornoSimpleEnVista(const ProyeccionVista& vista) const {
  return Cuadrado(EnReales(PuntoReferenciaEnVista(vista)), 0);
}

std::vector<Punto2> Poliedro::ContornoSimpleEnVista(const ProyeccionVista& vista) const {
  return Cuadrado(EnReales(PuntoReferenciaEnVista(vista)), 10);
}
