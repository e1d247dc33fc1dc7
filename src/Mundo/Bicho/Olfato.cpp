#include "Mundo/Bicho/Olfato.h"

#include "Base/utils/FlujoMemoria.h"
#include "Cuerpo/Sentidos/PercepcionMundo.h"
#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Mundo.h"
#include "Mundo/Suelo/Sector.h"

Olfato::Olfato() = default;
Olfato::~Olfato() = default;

void Olfato::Inicia(Bicho& bicho, float alcance) {
  dueno = &bicho;
  radio = alcance;
  activo = false;
  olidos.clear();
}

void Olfato::Actualizar() {
  if (!activo) return;
  olidos.clear();
  const Bicho* nariz = dueno->GetSector() ? dueno : dueno->GetTransporte();
  if (!nariz || !nariz->GetSector()) return;
  for (const auto& rastro : mundo->Percepcion().rastros.Activos())
    if (const Sector* sector = rastro->lugar.sector;
        rastro->bicho != dueno && sector && sector->escenario == nariz->GetSector()->escenario &&
        LongitudCuadrada(rastro->lugar.punto - nariz->GetPosicion()) <= radio * radio)
      olidos.emplace_back(rastro.get());
}

void Olfato::Serializa(FlujoMemoria& flujo) { flujo.Campos(activo, radio); }
