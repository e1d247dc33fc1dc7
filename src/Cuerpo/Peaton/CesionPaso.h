// What a walker at rest does unasked: it gets out of the way of its own side's vehicles and, lying, finds
// room for its legs.
#pragma once

#include "Cuerpo/Peaton/Calculos.h"

class MotorPeaton::CesionPaso : Unidad {
 public:
  using Unidad::Unidad;

  void Vigila();  // every tick
  void CompruebaRetroceso();
  void ActualizaSepararse();
  void ActualizaBuscarEspacio();

  void Serializa(FlujoMemoria& flujo) {
    flujo.Campos(sinEvaluarContactos, contadorEsquiva, retrocesoProbado, factorRetroceso);
    flujo.Campos(sinSitio, ticksQuieto, ultimoSitio);
  }

  bool sinEvaluarContactos = false;  // somebody walks around it this tick

 private:
  bool Ocioso() const { return !m.TieneRutina() && m.puedeAndar && m.aviso; }
  bool LeCedePaso(const Bicho* otro) const;
  void Empieza(EstadoPeaton estado);
  void PasoEsquivaVehiculo();
  ::PasoRecto HaciaAtras() const;
  float ParteLibre(const ::PasoRecto& paso) const;

  int32_t contadorEsquiva = 0;  // ticks since the last warning
  bool sinSitio = false;        // it can't get away from those who touch it now
  int32_t ticksQuieto = 0;      // for so long its steps have brought it nowhere
  Punto2 ultimoSitio;
  bool retrocesoProbado = false;
  float factorRetroceso = 0;  // the best part of its length that it has had room for
};
