#include "Mundo/Suelo/ObstaculoSector.h"

#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Suelo/Escenario.h"
#include "Mundo/Suelo/VolumenEspecial.h"

const FormaSimple* ObstaculoSector::GetVolumen() const {
  return bicho ? bicho->forma.get() : objeto ? objeto->forma.get() : nullptr;
}

Sector* ObstaculoSector::GetSector() const {
  return bicho ? bicho->GetSector() : objeto ? objeto->lugar.sector : nullptr;
}

Sector* ObstaculoSector::GetSectorAlguno() const {
  return objeto && !objeto->lugar.sector ? objeto->referencia.sector : GetSector();
}

int32_t ObstaculoSector::GetIndiceEscenario() const {
  if (bicho) return bicho->GetEscenario();
  const Sector* sector = GetSectorAlguno();
  return sector ? sector->escenario->indice : -1;
}

const Vector3& ObstaculoSector::GetPosicion() const {
  return bicho ? bicho->GetPosicion() : objeto->lugar.punto;
}

const Vector3& ObstaculoSector::GetPosicionActual() const {
  return objeto && !objeto->lugar.sector ? objeto->referencia.punto : GetPosicion();
}

Angulo ObstaculoSector::GetAngulo() const { return bicho ? bicho->GetAngulo() : objeto->angulo; }

Colocacion ObstaculoSector::GetColocacion() const { return {GetPosicion(), GetAngulo()}; }
