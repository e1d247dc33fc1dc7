#include "Cuerpo/Sentidos/ZonasAlarma.h"

#include <algorithm>

#include "Base/utils/FlujoMemoria.h"
#include "Base/utils/ParametrosGlobales.h"

bool ZonasAlarma::Contiene(const Vector3& punto, int32_t escenario) const {
  return std::ranges::any_of(zonas, [&](const Zona& zona) {
    return zona.escenario == escenario && LongitudCuadrada(punto - zona.centro) <= zona.radio * zona.radio;
  });
}

void ZonasAlarma::Actualiza() {
  if (zonas.empty()) return;
  const int32_t duracion =
      parametrosGlobales ? parametrosGlobales->Dato("TICKS_DURACION_ZONA_ALARMA").ComoEntero() : 0;
  std::erase_if(zonas, [duracion](const Zona& zona) { return zona.edad >= duracion; });
  for (Zona& zona : zonas) ++zona.edad;
}

void ZonasAlarma::Serializa(FlujoMemoria& flujo) {
  zonas.resize(flujo.Cuenta(zonas.size(), sizeof(Zona)));
  for (Zona& zona : zonas) flujo.Campos(zona.centro, zona.escenario, zona.radio, zona.edad);
}
