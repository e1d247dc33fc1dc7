// What all actions of the player's characters have in common: an order, a phase, and a row of facts.
#pragma once

#include <cstdint>

#include "Cuerpo/Ruidos/TablaVoces.h"
#include "Gente/Equipo/AccionUsuario.h"
#include "Mundo/Ordenes/Orden.h"

// What an action says of its character every tick, running or not, in the words of EstadoPersonaje.
struct FilaAccion {
  IdAccion id;
  uint32_t clasesUsables = 0, clasesRecogibles = 0, capacidades = 0, accion2 = 0;
  bool persistente = false;  // goes nowhere, and so survives a teleport
};

// The character's answer to an order, for the player who gave it.
void Responde(const Bicho& actor, const Orden& orden, TipoVoz tipo);

// A subclass says how its course begins (Empieza), goes on (Actualizar) and is broken off (Deshace). The rest
// is the same for all: a further order of its own starts it afresh, DEJA_DE_IR ends it while it is still on
// its way, and a hit goes on to the character's life.
class AccionFases : public AccionUsuario {
 public:
  bool Preparar(const ElementoNotacion& definicion) override;
  void Serializa(FlujoMemoria& flujo) override;

  void Inicia(const Orden& orden) final;
  // Carries out an order that takes no time, even in the middle of another one.
  void HazAlMomento(const Orden& orden);
  bool ProcesarOrden(const Orden& orden) override;
  bool RecibeMensaje(CodigoMensaje codigo, ParametroMensaje parametro) override;
  void Terminar(MotivoFin motivo) override;
  void DaParte(bool sinCamino) const final;
  void ActualizaEstadoDueno(EstadoPersonaje& estado) const override;

  bool EstaEnCurso() const final { return fase != Fase::Ninguna; }
  bool EsInterrumpible() const override { return fase != Fase::Actuando; }
  bool EsPersistente() const final { return fila.persistente; }
  bool EnSuSitio() const override { return fase >= Fase::Girando && fase <= Fase::Mantenida; }
  IdAccion GetIdAccion() const final { return fila.id; }

 protected:
  enum class Fase : int32_t {
    Ninguna,
    Yendo,
    Girando,
    Actuando,   // until its effect
    Esperando,  // waits for an answer
    Mantenida,  // lasts until something ends it
    Saliendo,   // after its effect
  };

  explicit AccionFases(const FilaAccion& f) : fila(f) {}

  virtual void Empieza() = 0;  // begins the order, or refuses it by entering no phase
  // The action ends before its time: takes back what it has begun, but for the movement.
  virtual void Deshace() {}

  void Arranca(const Orden& orden);  // as Inicia does, but without a word
  void Entra(Fase nueva);
  void EntraSi(bool aceptada, Fase nueva) { Entra(aceptada ? nueva : Fase::Ninguna); }
  void Acaba() { Entra(Fase::Ninguna); }
  void OlvidaLoSiguiente();                // it was for when this is done, and that can't be
  static bool SeSenala(VerboOrden verbo);  // it sends him to a thing or a place that is clicked on
  bool TocaEfecto() const;  // the gesture has come to its first mark, or by ticks to its middle

  Bicho& Actor() const;
  // The order's entity; null when it has none, or the entity has gone.
  Bicho* Objetivo() const;
  const PosicionMundo* Punto() const;
  Bicho* DuenoDelDoble() const;
  const PosicionMundo* LugarApuntado() const;  // the place that the order names, in whichever way it does

  Orden orden;
  Fase fase = Fase::Ninguna;
  int32_t ticks = 0;                          // for the subclass to count; 0 when a phase begins
  bool PrimeraVez() { return ticks++ == 0; }  // in a phase that counts nothing else

 private:
  const FilaAccion fila;
  bool preparada = false;
  // The last phase before the action ended; only for what the character says of it.
  Fase ultima = Fase::Ninguna;
};
