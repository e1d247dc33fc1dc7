// A vehicle's engine as it is heard: its states, their sounds, and the noise by which soldiers notice it.
#pragma once

#include <array>
#include <cstdint>
#include <optional>
#include <string_view>

#include "Cuerpo/Ruidos/EventoRuido.h"
#include "Cuerpo/Ruidos/TipoSonido.h"

class ElementoNotacion;

// The numbers are fixed. CamionJapo and CamionRoto differ from Camion only in how they are posed.
enum class TipoVehiculo : int32_t {
  Willis,
  Kubel,
  Scout,
  Camion,
  CamionJapo,
  CamionRoto,
  Tanque,
  Zodiac,
  CanionEstatico,
  CanionLigero,
  CanionAntiaereo,
  CanionMetralleta,
  Patrullera,
  Barcaza,
  LanchaMotora,
  CanionAntisubmarino,
};
std::optional<TipoVehiculo> TipoVehiculoPorNombre(std::string_view nombre);  // "WILLIS", "CAMION_JAPO"

enum EstadoVehiculo : int32_t {
  ST_INACTIVO,
  ST_ARRANCANDO,
  ST_RALENTI,
  ST_MOVIENDOSE,
  ST_MOVIENDOSE_RAPIDO,
  ST_MOVIENDOSE_SUPER_RAPIDO,
  ST_APAGANDO,
  ST_INFLANDO,
  ST_DESINFLANDO,
  ST_PINCHADO,
};
enum ExtraVehiculo : uint32_t { STX_GIRATORRETA, STX_INCLINACANION, STX_DERRAPANDO };

// Its states decide whether the vehicle obeys, so none waits for a loudspeaker: sounds that end by themselves
// count as lasting a fixed number of ticks.
class GestorEstadosVehiculo {
 public:
  bool LeerDefinicion(const ElementoNotacion& definicion);  // false, and reported, for a wrong kind or sound
  void AsignaDueno(Bicho& bicho) { dueno = &bicho; }        // also after it was loaded
  void QuitaDueno();                                        // falls silent
  void Serializa(FlujoMemoria& flujo);
  void Actualiza();  // once a tick

  void SetEstado(EstadoVehiculo pedido);  // an engine that is off starts on the way
  EstadoVehiculo GetEstado() const { return estado; }
  bool EnMarcha() const { return estado >= ST_MOVIENDOSE && estado <= ST_MOVIENDOSE_SUPER_RAPIDO; }
  bool EstaParadoORalenti() const { return estado == ST_INACTIVO || estado == ST_RALENTI; }
  TipoVehiculo GetTipo() const { return tipo; }
  float GetFrecuencia() const { return frecuencia; }

  void IniciaSonidoExtra(ExtraVehiculo cual);
  void ParaSonidoExtra(ExtraVehiculo cual);
  bool TieneExtra(ExtraVehiculo cual) const { return extras[cual].activo; }

 private:
  enum Sonido {
    kArrancar,
    kRalenti,
    kMoviendose,  // moving, at the first of three levels of speed
    kApagando = kMoviendose + 3,
    kInflar,
    kDesinflar,
    kPinchar,
    kExtras,  // as ExtraVehiculo
    kLogico = kExtras + 3,
    kNumSonidos,
  };
  // The pitch at which a glide ends, and by how much it changes each tick.
  struct Rampa {
    float final = 0, paso = 0;
  };
  struct Nivel {
    float frecuencia = 0;
    Rampa desdeRalenti, aRalenti, aApagando;
  };
  struct Extra {
    bool activo = false;
    uint32_t manejador = 0;
  };

  bool LeeSonidos(const ElementoNotacion& definicion);
  void Reproduce(int sonido);
  void ParaSonidoPrincipal();
  void IniciaRuido();
  void Silencia();

  void Apaga();
  void DesdeRalenti(size_t hasta);
  void CambiaMarcha(EstadoVehiculo pedido);
  void Desliza(float final, float paso);
  void DeslizaHacia(float final, float paso) { Desliza(final, final >= frecuencia ? paso : -paso); }
  bool ConRampas() const { return conSonido && !soloSueltos; }
  float PasoEntre(size_t a, size_t b) const { return pasosEntreNiveles[a + b - 1]; }
  size_t NivelActual() const { return static_cast<size_t>(estado - ST_MOVIENDOSE); }
  void AvanzaRampa();
  void SuenaComoAnda();  // the sound of the state that it is in
  void SigueALaVelocidad();

  Bicho* dueno = nullptr;  // owns the behaviour that owns this
  TipoVehiculo tipo = TipoVehiculo::Willis;
  std::array<TipoSonido, kNumSonidos> sonidos{};
  std::array<Nivel, 3> niveles;
  std::array<float, 3> pasosEntreNiveles{};
  bool conSonido = false, soloSueltos = false, dinamico = false;
  float factorDinamico = 1;

  EstadoVehiculo estado = ST_INACTIVO;
  float frecuencia = 1, frecuenciaDinamica = 1;
  bool deslizando = false;
  Rampa rampa;
  EstadoVehiculo origenRampa = ST_INACTIVO;  // the fastest level counts as the second
  bool sonando = false;                      // the main sound, heard or not
  uint32_t bucle = 0;
  int32_t ticksSuelto = 0;
  uint32_t suelto = 0;  // this machine's business: it isn't saved
  std::array<Extra, 3> extras;
  Ref<EventoRuido> ruido;
};
