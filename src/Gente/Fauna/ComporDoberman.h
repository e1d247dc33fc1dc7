// The enemy's guard dog: it chases and bites the squad, barks at what it can't reach, and falls for meat.
#pragma once

#include "Gente/Fauna/ComporAnimal.h"

enum class IconoExpresion : int32_t;

// Each tick it takes the most urgent thing that it sees or hears, if that is urgent enough for its state.
class ComporDoberman final : public ComporAnimal {
 public:
  enum class Estado : int32_t {
    Inicio,
    Patrulla,
    Persigue,
    VaAPosicion,
    Otea,
    Ataca,
    VaAComida,
    Come,
    MiraRuido,
    EscuchaRuido,
    Muerto,
    Narcotizado,  // drugged: for good, unless it is hit
    LadraEnemigo,
    LadraDoble,
    Alerta,
    Duerme,
    Aparta,  // gets out of a vehicle's way
    Herido,
  };
  Estado GetEstado() const { return estado; }

  ComporDoberman() : ComporAnimal(Movilidad::Aleman) {}

  bool LeerDefinicion(const ElementoNotacion& definicion) override;
  bool AsignarDueno(Bicho& bicho) override;
  void Actualizar() override;
  // PIDE_POSICION_OBJETIVO comes with a PosicionMundo, which it fills in while it is after something.
  void ProcesarMensaje(CodigoMensaje codigo, ParametroMensaje parametro) override;

 private:
  // What the dog notices, from the most urgent down.
  enum class Clase { Enemigo, Doble, Vehiculo, OtroPerro, Comida, RuidoSospechoso, Ruido, Ninguno };
  struct Percibido {
    Clase clase = Clase::Ninguno;
    Bicho* bicho = nullptr;
    PosicionMundo lugar = {};
  };

  void SerializaCampos(FlujoMemoria& flujo) override;

  static Clase Umbral(Estado estado);  // it heeds only what is more urgent than that
  Percibido Percibe();
  bool Reacciona(const Percibido& percibido);
  bool VaAPorComida(Bicho* cual);
  void AtiendeRuido(Estado nuevo, const PosicionMundo& donde);
  void IntentaPerseguir();
  bool SigueLadrando(const Percibido& percibido);

  void Entra(Estado nuevo);
  void Descansa() { Entra(durmiente ? Estado::Duerme : Estado::Patrulla); }
  void DejaEstado(bool cortaAnimacion);

  void Paso();
  void SiguePersiguiendo();
  void SigueOteando();
  void SigueAtacando();
  void SigueComiendo();

  void Acosa();
  void Muerde();
  void Ladra();
  void Gira(double grados);
  void Anima(IdAnimacion id);
  void PonIcono(IconoExpresion icono);

  Estado estado = Estado::Inicio;
  bool durmiente = false;
  int32_t ticksComiendo = 0;
  float alcanceMordisco2 = 0;

  int32_t cuentaAtras = 0, vueltas = 0;
  bool porTumbarse = false, enemigoALaVista = false, comidaNarcotizada = false, mordido = false;
  Ref<Bicho> objetivo, comida;
  PosicionMundo meta;
  PosicionMundo lugarVisto;  // of its target, or of the double that it barks at
};
