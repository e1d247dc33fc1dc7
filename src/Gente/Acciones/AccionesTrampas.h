// The actions that set traps and decoys.
#pragma once

#include "Gente/Acciones/AccionesObjetos.h"
#include "Mundo/Bicho/Bicho.h"

class MotorPeaton;

struct FilaPoner {
  IdAccion id;
  TipoBicho objeto;  // the character needs such a thing
  Habilidad habilidad = Habilidad::Ninguna;
  IdAnimacion dePie = ANIM_SOLTAR, agachado = ANIM_SOLTAR_EN_TIERRA;
};

// Walks until a point is at arm's length, and does its work there in the course of a gesture.
class AccionPoner : public AccionDejar {
 public:
  void Actualizar() override;
  void ActualizaEstadoDueno(EstadoPersonaje& estado) const override;

 protected:
  explicit AccionPoner(const FilaPoner& f) : AccionDejar({f.id}), fila(f) {}

  void Empieza() override;
  virtual const PosicionMundo* Destino() const { return Punto(); }
  virtual Bicho* Objeto() const { return Actor().BuscaObjetoDeTipo(fila.objeto); }
  void VeADestino();
  Bicho* PonObjeto() const;  // one unit of it; null when he has lost it on the way

 private:
  const FilaPoner fila;
};

class AUPonerCepo final : public AccionPoner {
 public:
  AUPonerCepo() : AccionPoner({IdAccion::PonerCepo, TipoBicho::CEPO, Habilidad::Cepo}) {}

 private:
  void Deja() override;
};

class AUExcavarTrampaFoso final : public AccionPoner {
 public:
  AUExcavarTrampaFoso()
      : AccionPoner({IdAccion::ExcavarTrampaFoso, TipoBicho::PALA, Habilidad::Pala, ANIM_EXCAVAR_TRAMPA_FOSO,
                     ANIM_EXCAVAR_TRAMPA_FOSO}) {}

 private:
  Bicho* Objeto() const override;
  void Empieza() override;
  void Deja() override;
};

// The first order only marks where the wire is to begin. Broken off, he has the wire back.
class AUTenderTrampaCable final : public AccionPoner {
 public:
  AUTenderTrampaCable()
      : AccionPoner({IdAccion::TenderTrampaCable, TipoBicho::TRAMPACABLE, Habilidad::Ninguna, ANIM_ATAR_CABLE,
                     ANIM_ATAR_CABLE_EN_TIERRA}) {}

  void Actualizar() override;
  bool RecibeMensaje(CodigoMensaje codigo, ParametroMensaje parametro) override;
  void ActualizaEstadoDueno(EstadoPersonaje& estado) const override;
  void Serializa(FlujoMemoria& flujo) override;

 private:
  const PosicionMundo* Destino() const override { return trampa ? Punto() : &inicio; }
  void Empieza() override;
  void Deja() override;
  void Deshace() override;
  void Tensa(const PosicionMundo& hasta) const;
  void Retrocede();
  MotorPeaton* Retrocediendo() const;  // his legs, while they take him backwards along the wire

  // marcado: where the next wire is to begin. inicio: where the one at hand begins.
  PosicionMundo marcado, inicio;
  Ref<Bicho> trampa;  // the wire, while he unrolls it
};

class AUAsociarBombaATrampa final : public AccionPoner {
 public:
  AUAsociarBombaATrampa()
      : AccionPoner({IdAccion::AsociarBombaATrampa, TipoBicho::NULO, Habilidad::Ninguna, ANIM_ATAR_CABLE,
                     ANIM_ATAR_CABLE_EN_TIERRA}) {}
  bool RecibeMensaje(CodigoMensaje codigo, ParametroMensaje parametro) override;
  bool HaceEsperar(VerboOrden verbo) const override { return fase <= Fase::Actuando && SeSenala(verbo); }

 private:
  Bicho* Trampa() const;
  const PosicionMundo* Destino() const override;  // the order's point, moved onto the wire
  Bicho* Objeto() const override;
  void Empieza() override;
  void Deja() override;
  void Deshace() override;
};

class AUPonerSenuelo final : public AccionPoner {
 public:
  // The decoy that a character can switch: that of his activator, or else the one that he has put down.
  static Bicho* SenueloDe(const Bicho& personaje);

  AUPonerSenuelo() : AccionPoner({IdAccion::PonerSenuelo, TipoBicho::SENUELO, Habilidad::Senuelo}) {}
  void Serializa(FlujoMemoria& flujo) override;

 private:
  void Deja() override { puesto = PonObjeto(); }

  Ref<Bicho> puesto;
};

class AUManejarSenuelo final : public AccionFases {
 public:
  AUManejarSenuelo() : AccionFases({.id = IdAccion::ManejarSenuelo, .persistente = true}) {}
  void Actualizar() override { Acaba(); }

 private:
  void Empieza() override;
};

// Sends the puppet out. The character stays where he is until it is back.
class AUUsarMuneco final : public AccionDejar {
 public:
  AUUsarMuneco() : AccionDejar({IdAccion::UsarMuneco}) {}

  void Actualizar() override;
  bool EsInterrumpible() const override { return !EstaEnCurso(); }
  void Serializa(FlujoMemoria& flujo) override;

 private:
  void Empieza() override;
  void Deja() override;

  Ref<Bicho> muneco;
};
