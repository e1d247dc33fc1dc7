#include "Cosas/Decorado/ComporTrampolin.h"

#include "Base/utils/Distancia.h"
#include "Base/utils/ElementoNotacion.h"
#include "Base/utils/FlujoMemoria.h"
#include "Base/utils/Matematica.h"
#include "Mundo/Geometria/MedidasSalto.h"
#include "Mundo/Mundo.h"
#include "Mundo/Suelo/Escenario.h"
#include "Mundo/Suelo/Geometria.h"

bool ComporTrampolin::Lee(const ElementoNotacion& definicion) {
  datos.posA = definicion.GetVector3("POS_A");
  datos.posB = definicion.GetVector3("POS_B");
  return true;
}

void ComporTrampolin::IniciarEnMundo() {
  const Escenario* escenario = mundo->GetEscenario(dueno->GetEscenario());
  if (!escenario || datos.posA == datos.posB) return;
  const Vector3 largo = datos.posB - datos.posA, medio = (datos.posA + datos.posB) * 0.5f;
  Vector3 lado = Vector3{-largo.y, largo.x, 0} * (medidas::kCarrerilla / Longitud(largo));
  const Sector* izquierda = escenario->GetSectorBajoPunto(medio + lado);
  const Sector* derecha = escenario->GetSectorBajoPunto(medio - lado);
  for (const Sector* sector : {izquierda, derecha})
    if (!sector || !sector->Es(Sector::kTransitable)) return;
  if (izquierda->suelo != TipoSuelo::Agua) {
    if (derecha->suelo != TipoSuelo::Agua) return;
    std::swap(datos.posA, datos.posB);
    lado = lado * -1.f;
  }
  datos.angulo = geometria::Rumbo(EnPlanta(lado));
}

void ComporTrampolin::SerializaCampos(FlujoMemoria& flujo) {
  flujo.Campos(datos.angulo, datos.posA, datos.posB);
}
