#include "Mundo/Geometria/VolumenesPlanos.h"

#include <algorithm>

#include "Base/utils/Distancia.h"
#include "Base/utils/ElementoNotacion.h"
#include "Base/utils/FlujoMemoria.h"
#include "Base/utils/Matematica.h"
#include "Base/utils/Poligono.h"
#include "Medios/EngineGrafico/ProyeccionVista.h"
#include "Mundo/Suelo/Geometria.h"

static Vector3 Llano(Punto2 v) { return {v.x, v.y, 0}; }

VolumenPanel::Esquinas VolumenPanel::Levanta(const Vector3& a, const Vector3& b, float alto) {
  return {a, b, b + Vector3{0, 0, alto}, a + Vector3{0, 0, alto}};
}

std::vector<Punto2> VolumenPanel::ContornoSimpleEnVista(const ProyeccionVista& vista) const {
  return Proyecta(vista, GetEsquinas());
}

std::vector<Vector3> VolumenPanel::PuntosMuestra(const ProyeccionVista& vista) const {
  std::vector<Vector3> puntos;
  for (const Vector3& esquina : GetEsquinas()) puntos.push_back(Muestra(vista, esquina));
  return puntos;
}

// --- LinExtru ---

void LinExtru::Inicia(const Medidas& m, Angulo a) {
  medidas = m;
  angulo = a;
  Volumen::Inicia(Longitud(Vector3{m.alto, m.atras, std::max(m.derecha, m.izquierda)}));
}

bool LinExtru::Lee(const ElementoNotacion* d) {
  valido = false;
  if (!d || !d->Tiene("ALTURA")) return false;
  Medidas m{d->GetReal("ALTURA"), d->GetReal("ANCHDER"),    d->GetReal("ANCHIZQ"),
            d->GetReal("DESP_Z"), d->GetReal("DESP_ATRAS"), d->GetBool("OCULTAR_INVERTIDO")};
  // By the format it is as wide as that to each side.
  if (m.derecha == 0 && m.izquierda == 0) m.derecha = m.izquierda = d->GetReal("ANCHURA");
  if (m.derecha == 0 && m.izquierda == 0) return false;
  Inicia(m, 0);
  return true;
}

void LinExtru::Serializa(FlujoMemoria& flujo) {
  Volumen::Serializa(flujo);
  if (!valido) return;
  flujo.Campos(medidas.ocultarInvertido, medidas.derecha, medidas.izquierda, medidas.alto, medidas.subida,
               medidas.atras, angulo);
}

VolumenPanel::Esquinas LinExtru::GetEsquinas() const {
  const Punto2 frente = geometria::Direccion(angulo);
  const Vector3 izquierda{-frente.y, frente.x, 0}, arriba{0, 0, medidas.alto};
  const Vector3 base = posicion - Llano(frente) * medidas.atras + Vector3{0, 0, medidas.subida};
  const Vector3 a = base - izquierda * medidas.derecha, b = base + izquierda * medidas.izquierda;
  return {a, a + arriba, b + arriba, b};
}

bool LinExtru::ContienePuntoEnVista(const ProyeccionVista& vista, PuntoEntero2 punto, PuntoEntero2) const {
  const std::vector<Punto2> contorno = ContornoSimpleEnVista(vista);
  return !(medidas.ocultarInvertido && contorno[0].x > contorno[2].x) &&
         poligono::Contiene(contorno, EnReales(punto));
}

// --- Mampara ---

void Mampara::Inicia(const Vector3& a, const Vector3& b, float h, bool ambas) {
  desde = a;
  hasta = b;
  alto = h;
  dosCaras = ambas;
  const Vector3 centro = (a + b + Vector3{0, 0, h}) * 0.5f;
  Volumen::Inicia(Distancia(a, centro));
  PonPosicion(centro, 0);
}

void Mampara::Serializa(FlujoMemoria& flujo) {
  Volumen::Serializa(flujo);
  if (valido) flujo.Campos(desde, hasta, alto, dosCaras);
}

bool Mampara::ContienePuntoEnVista(const ProyeccionVista& vista, PuntoEntero2 punto, PuntoEntero2) const {
  const std::vector<Punto2> contorno = ContornoSimpleEnVista(vista);
  return (dosCaras || contorno[0].x <= contorno[1].x) && poligono::Contiene(contorno, EnReales(punto));
}

std::vector<Punto2> Mampara::ContornoEnVista(const ProyeccionVista& vista) const {
  std::vector<Punto2> contorno = ContornoSimpleEnVista(vista);
  if (!dosCaras && contorno[0].x >= contorno[1].x) contorno.clear();
  return contorno;
}

// --- Puertas ---

bool Puertas::Lee(const ElementoNotacion* d) {
  valido = false;
  if (!d || !d->Tiene("ALTURA") || !d->Tiene("P1") || !d->Tiene("P2")) return false;
  alto = d->GetReal("ALTURA");
  goznes = {d->GetVector3("P1"), d->GetVector3("P2")};
  doble = d->GetBool("DOBLE");
  angulos = {};
  const Vector3 vano = goznes[1] - goznes[0], abierta = goznes[0] + Vector3{-vano.y, vano.x, vano.z};
  ancho = Longitud(vano);
  if (ancho == 0) return false;
  // The middle of the box around the first leaf, shut and wide open.
  const auto medio = [&](float Vector3::*eje) {
    const auto [menor, mayor] = std::minmax({goznes[0].*eje, goznes[1].*eje, abierta.*eje});
    return (menor + mayor) / 2;
  };
  centro = {medio(&Vector3::x), medio(&Vector3::y), medio(&Vector3::z) + alto / 2};
  Inicia(Distancia(goznes[0], centro));
  return true;
}

void Puertas::Serializa(FlujoMemoria& flujo) {
  Volumen::Serializa(flujo);
  if (valido) flujo.Campos(doble, goznes[0], goznes[1], centro, angulos[0], angulos[1], ancho, alto);
}

std::vector<Punto2> Puertas::Hoja(const ProyeccionVista& vista, size_t cual) const {
  const Vector3 a = goznes[cual], b = a + Llano(geometria::Direccion(angulos[cual])) * ancho,
                arriba{0, 0, alto};
  return Proyecta(vista, std::array{a, b, b + arriba, a + arriba});
}

bool Puertas::ContienePuntoEnVista(const ProyeccionVista& vista, PuntoEntero2 punto, PuntoEntero2) const {
  return poligono::Contiene(Hoja(vista, 0), EnReales(punto)) ||
         (doble && poligono::Contiene(Hoja(vista, 1), EnReales(punto)));
}

bool Puertas::SolapaRectanguloEnVista(const ProyeccionVista& vista, const Rect& r, PuntoEntero2) const {
  return Solapa(r, Hoja(vista, 0)) || (doble && Solapa(r, Hoja(vista, 1)));
}

PuntoEntero2 Puertas::PuntoReferenciaEnVista(const ProyeccionVista& vista) const {
  const Punto2 p = vista.Proyecta(centro);
  return {mates::AEntero(p.x), mates::AEntero(p.y)};
}
