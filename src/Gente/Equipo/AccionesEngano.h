// The actions that get the better of a soldier without a fight: a disguise, a chat, a call.
#pragma once

#include "Gente/Acciones/AccionesObjetos.h"

// At once.
class AUPonerseTraje final : public AccionFases {
 public:
  AUPonerseTraje() : AccionFases({.id = IdAccion::PonerseTraje, .persistente = true}) {}
  void Actualizar() override { Acaba(); }

  static Bicho* TrajePara(VerboOrden verbo, const Bicho& personaje);  // null: he carries none for it

 private:
  void Empieza() override;
};

// Goes up to an entity, and stays busy with it until he is told otherwise or it is done with him.
class AccionTrato : public AccionFases {
 public:
  void Actualizar() override;

 protected:
  using AccionFases::AccionFases;
  void Empieza() override;
  // The character has got there and faces the entity, in the phase Mantenida.
  virtual void Llega(Bicho& otro) = 0;
  virtual void Sigue(Bicho& otro) = 0;  // each tick from then on
};

class AUDistraerAleman final : public AccionTrato {
 public:
  AUDistraerAleman() : AccionTrato({IdAccion::DistraerAleman}) {}
  bool ProcesarOrden(const Orden& orden) override;
  void ActualizaEstadoDueno(EstadoPersonaje& estado) const override;

 private:
  void Empieza() override;
  void Llega(Bicho& soldado) override;
  void Sigue(Bicho& soldado) override;
  void Deshace() override;
};

// Holds a soldier at the point of his pistol.
class AUInterrogar final : public AccionTrato {
 public:
  AUInterrogar() : AccionTrato({IdAccion::Interrogar}) {}
  bool ProcesarOrden(const Orden& orden) override;
  void ActualizaEstadoDueno(EstadoPersonaje& estado) const override;

 private:
  void Llega(Bicho& soldado) override;
  void Sigue(Bicho& soldado) override;
  void Deshace() override;
};

// A hasty order makes the right call.
class AUUsarTelefono final : public AccionTrato {
 public:
  AUUsarTelefono();
  bool ProcesarOrden(const Orden& orden) override;
  bool RecibeMensaje(CodigoMensaje codigo, ParametroMensaje parametro) override;

 private:
  void Empieza() override;
  void Llega(Bicho& telefono) override;
  void Sigue(Bicho& telefono) override;
  void Deshace() override;
  void Cuelga();
};
