#include "Mundo/Suelo/FormaSimple.h"

#include <algorithm>
#include <cmath>

#include "Base/utils/ElementoNotacion.h"
#include "Base/utils/FlujoMemoria.h"
#include "Base/utils/Informe.h"
#include "Base/utils/Matematica.h"
#include "Base/utils/Poligono.h"

bool FormaSimple::Lee(const ElementoNotacion& definicion) {
  altura = definicion.GetReal("ALTURA");
  return valida = definicion.Tiene("ALTURA");
}

void FormaSimple::Serializa(FlujoMemoria& flujo) {
  flujo.Campo(valida);
  if (valida) flujo.Campo(altura);
}

void FormaCilindro::Inicia(float a, float r) {
  altura = a;
  radio = r;
  valida = true;
}

bool FormaCilindro::Lee(const ElementoNotacion& definicion) {
  radio = definicion.GetReal("RADIO");
  return valida = FormaSimple::Lee(definicion) && definicion.Tiene("RADIO");
}

void FormaCilindro::Serializa(FlujoMemoria& flujo) {
  FormaSimple::Serializa(flujo);
  if (valida) flujo.Campo(radio);
}

void FormaPunto::Inicia(float a) {
  altura = a;
  valida = true;
}

void FormaPoligono::Inicia(float a, std::span<const Punto2> v) {
  altura = a;
  vertices.assign(v.begin(), v.end());
  topes.clear();
  CambiaContorno();
  valida = true;
}

void FormaPoligono::PonVertice(size_t i, Punto2 p) {
  vertices[i] = p;
  CambiaContorno();
}

void FormaPoligono::CambiaContorno() {
  float cuadrado = 0;
  for (const Punto2 v : vertices) cuadrado = std::max(cuadrado, LongitudCuadrada(v));
  radio = std::sqrt(cuadrado);
  mundoValido = false;
}

bool FormaPoligono::Lee(const ElementoNotacion& definicion) {
  if (!FormaSimple::Lee(definicion)) return false;
  valida = false;
  vertices.clear();
  const ElementoNotacion* lista = definicion.GetHijo("VERTICES");
  const int n = lista ? lista->NumHijos() : 0;
  for (int i = 0; i < n; ++i) {
    const ElementoNotacion& punto = *lista->GetHijoPorIndice(i);
    if (punto.NumHijos() != 2) return false;
    vertices.push_back(punto.ComoPunto2());
  }
  const Punto2 primero = n ? vertices.front() : Punto2();
  if (n && !poligono::OrientaNegativo(vertices)) return false;

  topes.assign(vertices.size(), 0);
  const bool alReves = n && vertices.front() != primero;
  for (const auto& [clave, tope] : {std::pair("VERTICES_CLOCKWISE_NOARRASCAR", kTopeHorario),
                                    std::pair("VERTICES_ANTICLOCKWISE_NOARRASCAR", kTopeAntihorario)}) {
    const ElementoNotacion* indices = definicion.GetHijo(clave);
    for (int k = 0; indices && k < indices->NumHijos(); ++k) {
      const int i = indices->GetHijoPorIndice(k)->ComoEntero();
      if (i < 0 || i >= n)
        Informa(Gravedad::Aviso, "%s names vertex %d of an outline of %d", clave, i, n);
      else
        topes[static_cast<size_t>(alReves ? n - 1 - i : i)] |= tope;
    }
  }
  CambiaContorno();
  return valida = true;
}

void FormaPoligono::Serializa(FlujoMemoria& flujo) {
  FormaSimple::Serializa(flujo);
  if (!valida) return;
  flujo.Puntos(vertices);
  bool conTopes = !topes.empty();
  flujo.Campo(conTopes);
  if (!flujo.Guarda()) topes.resize(conTopes ? vertices.size() : 0);
  for (uint8_t& tope : topes) flujo.Campo(tope);
  if (!flujo.Guarda()) CambiaContorno();
}

bool FormaPoligono::Permite(size_t i, uint8_t tope) const {
  return i < vertices.size() && (i >= topes.size() || !(topes[i] & tope));
}

std::span<const Punto2> FormaPoligono::EnMundo(const Colocacion& donde) const {
  if (mundoValido && donde == lugarMundo) return mundo;
  const auto c = static_cast<float>(mates::CosenoDe(donde.angulo)),
             s = static_cast<float>(mates::SenoDe(donde.angulo));
  mundo.clear();
  for (const Punto2 v : vertices)
    mundo.push_back({donde.posicion.x + c * v.x - s * v.y, donde.posicion.y + s * v.x + c * v.y});
  poligono::QuitaRepetidos(mundo);
  lugarMundo = donde;
  mundoValido = true;
  return mundo;
}
