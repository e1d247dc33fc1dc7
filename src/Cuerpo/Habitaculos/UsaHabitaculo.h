// What lets a creature ride in another entity's cabin, and finds it a place to get out at.
#pragma once

#include <cstdint>
#include <optional>

#include "Cuerpo/Habitaculos/Habitaculo.h"
#include "Mundo/Caminos/Movilidad.h"

enum class SalidaPredefinida : int32_t { Agachado, Andando, Nadando, Buceando, NadandoAlAzar };

class UsaHabitaculo {
 public:
  explicit UsaHabitaculo(Bicho& d) : dueno(d), azar(d.token) {}

  void SetHabitaculoPendiente(Bicho& contenedor) { pendiente = &contenedor; }  // it starts the mission there
  void IniciarEnMundo();
  void RestaurarTrasCarga() { Anuncia(CodigoMensaje::PASAJERO_RESTAURADO); }
  void Serializa(FlujoMemoria& flujo);

  // --- In. directa: it is put there, and hasn't come up to it. ---
  bool EntrarEn(Bicho& contenedor, bool directa = false);
  PasajeroHabitaculo* FinEntrada(bool mismaPostura = false);  // by the container, once it sits

  // --- Out. True when it has left or is leaving; else it sits as before. ---
  bool HacerAccionPredefinida(SalidaPredefinida cual, bool animar = true);
  bool HacerAccionPredefinidaConAngulo(SalidaPredefinida cual, Angulo rumbo, bool animar = true);
  void FinSalida();  // by the container, once it stands where the animation ends
  // In any case, and at once: beside the container, or where that is. The container is to be deleted, or the
  // creature to be taken elsewhere.
  void Desalojar();
  std::optional<PosicionMundo> PuntoSalidaParaRuta() const;

  // --- Out of a hatch and back: it is in the world's sets again, except those of sin ---
  void RestaurarEnMundo(uint16_t sin);
  void OcultarDelMundo();

  PasajeroHabitaculo* GetPasajero() const;  // null once it has begun to leave
  bool Dentro() const { return dentro; }    // true until the creature has left the cabin
  bool Saliendo() const { return salidaPendiente; }
  bool SentadoDentro() const;  // and not shown outside

 private:
  struct Manera {
    EstadoFisico estado;
    Movilidad clase;
  };
  using Sitio = PasajeroHabitaculo::Sitio;
  using Metodo = std::optional<Sitio> (UsaHabitaculo::*)(Manera) const;

  static Manera ManeraDe(SalidaPredefinida cual);
  Habitaculo& Cabina() const { return *dueno.GetTransporte()->habitaculo; }
  void Anuncia(CodigoMensaje codigo);
  void PonPostura(EstadoFisico postura);
  void AnotaSalida(PasajeroHabitaculo& pasajero, const Sitio& antes, bool directa);

  bool SalirConAnimacion(Manera manera, bool animar);
  bool SalirPorPunto(std::span<const Manera> maneras);
  std::optional<Sitio> SalidaPorPosDefecto(Manera manera) const;
  std::optional<Sitio> SalidaPorPuntoFueraHab(Manera manera) const;
  std::optional<Sitio> SalidaPorPuntoEntrada(Manera manera) const;
  std::optional<Sitio> SalidaEnParada(Manera manera) const;
  std::optional<Sitio> BuscarPuntoSalida(Manera manera) const;
  std::optional<Sitio> AhiOAlLado(const Vector3& local, Angulo giro, Manera manera) const;
  std::optional<PosicionMundo> CompruebaPuntoSalida(Punto2 punto, Manera manera) const;
  bool PuedeBajarA(const PosicionMundo& lugar, Manera manera) const;
  bool MotorAdmite(EstadoFisico postura, const Sector* sector) const;
  void Colocar(const PosicionMundo& lugar, Angulo rumbo, EstadoFisico postura);

  Bicho& dueno;
  GeneradorAleatorio azar;
  Ref<Bicho> pendiente;
  uint16_t quitadas = 0, retenidas = 0;  // the sets that it left on entering; those it stays out of outside
  bool dentro = false, salidaPendiente = false, enExterior = false;
  EstadoFisico estadoAlEntrar = EstadoFisico::Andando, estadoAlSalir = EstadoFisico::Andando;
  SalidaPredefinida salida = SalidaPredefinida::Andando;
  std::optional<Angulo> rumboSalida;
};

// Whether what the creature sits or hides in takes the hits: then nothing strikes the creature itself.
bool Resguardado(const Bicho& bicho);
