// The actions that pick things up, put them down, throw them, search others, and use an item on somebody.
#pragma once

#include "Gente/Acciones/AccionActuar.h"
#include "Mundo/Bicho/TipoBicho.h"

class AUCoger final : public AccionActuar {
 public:
  AUCoger();
  void Actualizar() override;

 private:
  void Empieza() override;
  IdAnimacion Gesto(const Bicho& objetivo) const override;
  void HazEfecto(Bicho& objetivo) override;
};

// Opens the inventory with another's backpack beside his own, and lasts until that is closed.
class AUExaminar final : public AccionActuar {
 public:
  AUExaminar();
  void Actualizar() override;

 private:
  void Empieza() override;
  void HazEfecto(Bicho& objetivo) override;
  void Deshace() override;
};

// Needs an item of a kind, and tells of the skill only while he has one.
class AccionConObjeto : public AccionActuar {
 public:
  void ActualizaEstadoDueno(EstadoPersonaje& estado) const override;

 protected:
  AccionConObjeto(const FilaActuar& f, TipoBicho t, Habilidad h) : AccionActuar(f), tipo(t), habilidad(h) {}
  void Empieza() override;
  Bicho* Herramienta() const;

 private:
  const TipoBicho tipo;
  const Habilidad habilidad;
};

class AUAcuchillar final : public AccionConObjeto {
 public:
  AUAcuchillar();

 private:
  IdAnimacion Gesto(const Bicho& objetivo) const override;
};

class AUUsarJeringuilla final : public AccionConObjeto {
 public:
  AUUsarJeringuilla();

 private:
  void HazEfecto(Bicho& objetivo) override;
};

class AUUsarBotiquin final : public AccionConObjeto {
 public:
  AUUsarBotiquin();

 private:
  void Empieza() override;
  IdAnimacion Gesto(const Bicho& objetivo) const override;
  void HazEfecto(Bicho& objetivo) override;
};

// Takes something out of the backpack in the course of a gesture.
class AccionDejar : public AccionFases {
 public:
  void Actualizar() override;

 protected:
  using AccionFases::AccionFases;
  void EmpiezaGesto(IdAnimacion dePie, IdAnimacion agachado);
  void Deshace() override;
  virtual void Deja() = 0;
};

class AUSoltarBicho final : public AccionDejar {
 public:
  AUSoltarBicho() : AccionDejar({.id = IdAccion::SoltarBicho, .persistente = true}) {}

 private:
  Bicho* Objeto() const;
  void Empieza() override;
  void Deja() override;
};

// Where something lands that is thrown through a window, a door or a hatch; nowhere for anything else.
PosicionMundo LugarTrasPaso(const Bicho& paso);

// Throws one of a stack at a point, walking towards that until it is within reach; or through a passage, from
// beside it.
class AccionLanzar : public AccionDejar {
 public:
  void Actualizar() override;
  void ActualizaEstadoDueno(EstadoPersonaje& estado) const override;

 protected:
  using AccionDejar::AccionDejar;

 private:
  bool AlAlcance() const;
  bool TrasSuPuerta() const;  // the throw goes out of the door through which he looks already
  PosicionMundo Destino() const;
  void Empieza() override;
  void Deja() override;
};

template <IdAccion Id>
struct AccionLanzarDe final : AccionLanzar {
  AccionLanzarDe() : AccionLanzar({Id}) {}
};
using AULanzarTabaco = AccionLanzarDe<IdAccion::LanzarTabaco>;
using AULanzarGranada = AccionLanzarDe<IdAccion::LanzarGranada>;
using AULanzarMolotov = AccionLanzarDe<IdAccion::LanzarMolotov>;
using AUComidaPerro = AccionLanzarDe<IdAccion::ComidaPerro>;
using AUUsarBotella = AccionLanzarDe<IdAccion::UsarBotella>;
