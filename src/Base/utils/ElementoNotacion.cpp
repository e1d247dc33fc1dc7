#include "Base/utils/ElementoNotacion.h"

#include "Base/utils/FicheroAPrueba.h"
#include "Base/utils/Informe.h"
#include "Base/utils/Matematica.h"

// Zeros put a thing into the corner of the map, so whoever has written another count is told.
static bool HayNumeros(const ElementoNotacion& punto, int cuantos) {
  if (punto.NumHijos() == cuantos) return true;
  std::string texto;
  punto.EscribeTexto(texto);
  texto = texto.substr(0, texto.find_last_not_of(' ') + 1);
  Informa(Gravedad::Aviso, "%s should be %d numbers%s", texto.c_str(), cuantos, LineasDe(texto).c_str());
  return false;
}

float ElementoNotacion::GetReal(std::string_view clave, float defecto) const {
  const auto* hijo = GetHijo(clave);
  return hijo ? hijo->ComoReal() : defecto;
}

int32_t ElementoNotacion::GetEntero(std::string_view clave, int32_t defecto) const {
  const auto* hijo = GetHijo(clave);
  return hijo ? hijo->ComoEntero() : defecto;
}

bool ElementoNotacion::GetBool(std::string_view clave, bool defecto) const {
  const auto* hijo = GetHijo(clave);
  return hijo ? hijo->ComoBool() : defecto;
}

std::string ElementoNotacion::GetCadena(std::string_view clave, std::string_view defecto) const {
  const auto* hijo = GetHijo(clave);
  return std::string(hijo ? hijo->ComoTexto() : defecto);
}

Nombre32 ElementoNotacion::GetNombre32(std::string_view clave, std::string_view defecto) const {
  const auto* hijo = GetHijo(clave);
  return hijo ? hijo->ComoNombre32() : Nombre32(defecto);
}

Vector3 ElementoNotacion::GetVector3(std::string_view clave, Vector3 defecto) const {
  const auto* hijo = GetHijo(clave);
  return hijo ? hijo->ComoVector3() : defecto;
}

Punto2 ElementoNotacion::GetPunto2(std::string_view clave, Punto2 defecto) const {
  const auto* hijo = GetHijo(clave);
  return hijo ? hijo->ComoPunto2() : defecto;
}

PuntoEntero2 ElementoNotacion::GetPuntoEntero2(std::string_view clave, PuntoEntero2 defecto) const {
  const auto* hijo = GetHijo(clave);
  return hijo ? hijo->ComoPuntoEntero2() : defecto;
}

Angulo ElementoNotacion::GetAngulo(std::string_view clave, Angulo defecto) const {
  const auto* hijo = GetHijo(clave);
  return hijo ? hijo->ComoAnguloBinario() : defecto;
}

std::vector<Punto2> ElementoNotacion::GetPoligono() const {
  std::vector<Punto2> vertices;
  if (const auto* lista = GetHijo("VERTICES"))
    for (int i = 0; i < lista->NumHijos(); ++i) vertices.push_back(lista->GetHijoPorIndice(i)->ComoPunto2());
  return vertices;
}

std::vector<Punto2> ElementoNotacion::ComoPuntos2() const {
  std::vector<Punto2> puntos;
  for (int i = 0; i < NumHijos(); ++i)
    if (const auto& p = *GetHijoPorIndice(i); HayNumeros(p, 2)) puntos.push_back(p.ComoPunto2());
  return puntos;
}

std::vector<Vector3> ElementoNotacion::ComoPuntos3() const {
  std::vector<Vector3> puntos;
  for (int i = 0; i < NumHijos(); ++i)
    if (const auto& p = *GetHijoPorIndice(i); HayNumeros(p, 3)) puntos.push_back(p.ComoVector3());
  return puntos;
}

Vector3 ElementoNotacion::ComoVector3() const {
  if (!HayNumeros(*this, 3)) return {};
  return {GetHijoPorIndice(0)->ComoReal(), GetHijoPorIndice(1)->ComoReal(), GetHijoPorIndice(2)->ComoReal()};
}

Punto2 ElementoNotacion::ComoPunto2() const {
  if (!HayNumeros(*this, 2)) return {};
  return {GetHijoPorIndice(0)->ComoReal(), GetHijoPorIndice(1)->ComoReal()};
}

PuntoEntero2 ElementoNotacion::ComoPuntoEntero2() const {
  if (!HayNumeros(*this, 2)) return {};
  return {GetHijoPorIndice(0)->ComoEntero(), GetHijoPorIndice(1)->ComoEntero()};
}

Angulo ElementoNotacion::ComoAnguloBinario() const { return mates::DeGrados(ComoReal()); }
