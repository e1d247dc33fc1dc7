// A fish's way along its path, which has no doors, ladders or postures in it.
#include "Cuerpo/Motores/EstadoBusquedaPathTool.h"
#include "Cuerpo/Motores/MotorTiburon.h"
#include "Mundo/Bicho/Bicho.h"

MotorTiburon* EstadoBusquedaPathTool::Aletas() const {
  return bicho && !Piernas() ? dynamic_cast<MotorTiburon*>(bicho->motor.get()) : nullptr;
}

void EstadoBusquedaPathTool::SigueNadando() {
  const EstadoMotor motor = Aletas()->GetEstado();
  if (motor == EstadoMotor::EnMarcha) return;
  if (motor != EstadoMotor::Hecho || !bicho->GetSector()) return Termina(EstadoCamino::Fallo);
  if (ultimoTramo || !enMarcha)
    Termina(EstadoCamino::Llegado);
  else
    NadaAlSiguiente();
}

void EstadoBusquedaPathTool::NadaAlSiguiente() {
  actual = siguiente;
  ultimoTramo = actual + 1 == camino.elementos.size();
  if (ultimoTramo) return Aletas()->NadaAPunto(camino.fin.punto, marcha.velocidad);
  const ElementoCamino& destino = camino.elementos[++siguiente];
  if (destino.paso.tipo == TipoPaso::Autotransfer) return Aletas()->UsaAutotransfer();

  const Vector3 punto = ACotaDeBuceo(destino.punto);
  if (destino.borde && destino.paso.sector != bicho->GetSector())
    Aletas()->NadaPorBorde(punto, *destino.borde, marcha.velocidad);
  else
    Aletas()->NadaAPunto(punto, marcha.velocidad);
}
