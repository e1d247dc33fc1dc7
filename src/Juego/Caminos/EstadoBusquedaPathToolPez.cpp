// A fish's way along its path, which has no doors, ladders or postures in it.
#include <algorithm>

#include "Juego/Bicho.h"
#include "Juego/Caminos/EstadoBusquedaPathTool.h"
#include "Juego/Caminos/Medidas.h"
#include "Juego/Motores/MotorTiburon.h"

MotorTiburon* EstadoBusquedaPathTool::Aletas() const {
  return bicho && !Piernas() ? dynamic_cast<MotorTiburon*>(bicho->motor.get()) : nullptr;
}

void EstadoBusquedaPathTool::SigueNadando() {
  const EstadoMotor motor = Aletas()->GetEstado();
  if (motor == EstadoMotor::EnMarcha) return;
  if (motor != EstadoMotor::Hecho || !bicho->GetSector()) return Termina(EstadoCamino::Fallo);
  ultimoTramo || !enMarcha ? Termina(EstadoCamino::Llegado) : NadaAlSiguiente();
}

void EstadoBusquedaPathTool::NadaAlSiguiente() {
  actual = siguiente;
  ultimoTramo = actual + 1 == camino.elementos.size();
  if (ultimoTramo) return Aletas()->NadaAPunto(camino.fin.punto, marcha.velocidad);
  const ElementoCamino& destino = camino.elementos[++siguiente];
  if (destino.paso.tipo == TipoPaso::Autotransfer) return Aletas()->UsaAutotransfer();

  // On an even slope to the end of the way, but not under the floor.
  const Vector3 &aqui = bicho->GetPosicion(), &fin = camino.fin.punto;
  Vector3 punto = destino.punto;
  const float hasta = caminos::DistanciaEnPlanta(aqui, punto),
              todo = hasta + caminos::DistanciaEnPlanta(punto, fin);
  punto.z = std::max(todo > 0 ? aqui.z + (fin.z - aqui.z) * hasta / todo : fin.z, punto.z + 0.3f);
  if (destino.borde && destino.paso.sector != bicho->GetSector())
    Aletas()->NadaPorBorde(punto, *destino.borde, marcha.velocidad);
  else
    Aletas()->NadaAPunto(punto, marcha.velocidad);
}
