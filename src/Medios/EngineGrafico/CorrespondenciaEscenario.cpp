#include "Medios/EngineGrafico/CorrespondenciaEscenario.h"

#include "Base/utils/ElementoNotacion.h"
#include "Base/utils/Matematica.h"

CorrespondenciaEscenario CorrespondenciaEscenario::Lee(const ElementoNotacion& escenario) {
  CorrespondenciaEscenario c;
  const ElementoNotacion* const e = escenario.GetHijo("CORRESPONDENCIA");
  if (!e) return c;
  const std::string tipo = e->GetCadena("TIPO");
  c.clase = tipo == "SINCRONA" ? Clase::Sincrona : tipo == "PUNTUAL" ? Clase::Puntual : Clase::General;
  c.interior0 = e->GetVector3("PUNTO_0_INTERIOR");
  c.interior1 = e->GetVector3("PUNTO_1_INTERIOR");
  c.direccion = e->GetVector3("VECTOR_DIRECCION");
  c.dimension = e->GetVector3("VECTOR_DIMENSION");
  c.exterior = e->GetVector3(c.clase == Clase::Puntual ? "PUNTO" : "PUNTO_EXTERIOR");
  return c;
}

Vector3 CorrespondenciaEscenario::MapeaPunto(const Vector3& p) const {
  if (clase == Clase::Puntual) return exterior;
  if (clase == Clase::Sincrona) return p;
  if (clase == Clase::Ninguna) return {};
  const Vector3 lado = interior1 - interior0, q = p - interior0;
  const auto estira = [](float v, float de, float a) { return de != 0 ? a / de * v : 0; };
  const float x = estira(q.x, lado.x, dimension.x), y = estira(q.y, lado.y, dimension.y);
  const Angulo a = mates::AnguloDe(direccion.x, direccion.y);
  const float c = static_cast<float>(mates::CosenoDe(a)), s = static_cast<float>(mates::SenoDe(a));
  return exterior + Vector3{x * c - y * s, y * c + x * s, estira(q.z, lado.z, dimension.z)};
}

Vector3 CorrespondenciaEscenario::PuntoCentral(const Vector3& puntoGiro) const {
  if (clase == Clase::Sincrona) return puntoGiro;
  return MapeaPunto((interior0 + interior1) * 0.5f);
}
