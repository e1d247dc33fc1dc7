// Shows the passengers of a seat, a mount, a lift or a balloon getting in and out, and carries them along.
#pragma once

#include <vector>

#include "Cuerpo/Habitaculos/Habitaculo.h"

// A member of the carrier's behaviour, which hands it the cabin's messages and ticks it.
class PasajerosVehiculo {
 public:
  void LeerDefinicion(const ElementoNotacion& definicion);
  bool AsignarDueno(Bicho& bicho);  // false for one without a cabin
  void QuitarDueno() { dueno = nullptr; }
  void Serializa(FlujoMemoria& flujo, Bicho* dueno);

  // The four PASAJERO_ messages, each by the next two; false for any other.
  bool ProcesarMensaje(CodigoMensaje codigo, ParametroMensaje parametro);
  void ProcesarPeticion(const EntradaPasajero& entrada, bool mismaPostura);
  void ProcesarPeticionPasajero(const SalidaPasajero& salida);

  void ColocarPasajeros();                                                 // once a tick
  bool EstaVacio() const { return entrando.empty() && saliendo.empty(); }  // nobody is on his way in or out
  bool VanTumbados() const { return tumbados; }

 private:
  struct Transito {
    Ref<Bicho> bicho;
    int32_t plaza = 0, ticks = 0;  // ticks: how many are left
    Vector3 punto = {};            // where an exit ends
    Angulo angulo = 0;
  };

  static std::vector<Transito> Acabados(std::vector<Transito>& lista);
  void Anima(Bicho& bicho, IdAnimacion animacion);
  void PonEnElCentro(Bicho& bicho);
  void Eleva(Bicho& bicho);
  void Sienta(PasajeroHabitaculo& pasajero, bool mismaPostura);
  void Baja(const Transito& salida);
  void AcabaSalida(const Bicho& bicho);
  void Suelta(Bicho& bicho, int32_t plaza);

  Bicho* dueno = nullptr;
  std::vector<Transito> entrando, saliendo;
  bool posDiferenciada = false, tumbados = false, ordenadosPorArriba = false;
  bool enMarcha = false;  // before its first tick everybody is seated at once
};
