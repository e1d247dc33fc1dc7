// The conditions of the mission's trigger rules.
#pragma once

#include <vector>

#include "Mision/Intendencia/Cond.h"
#include "Mision/Intendencia/ReferenciaBicho.h"
#include "Mundo/Bicho/TipoBicho.h"
#include "Mundo/Suelo/PosicionMundo.h"

// Whom a condition is about: one entity, or one of the mission's lists.
class SujetoCondicion {
 public:
  bool Lee(const ElementoNotacion& e, std::string_view claveLista, std::string_view claveBicho);
  void Serializa(FlujoMemoria& flujo);
  void Inicia() { bicho.Busca("REGLAS"); }
  bool Cumplen(bool todos, auto cumple) const;
  bool Nadie() const { return lista < 0 && bicho.Token().Vacio(); }

 private:
  int32_t lista = -1;
  ReferenciaBicho bicho;
};

class CondBichoMuerto final : public Cond {
  bool LeeClaves(const ElementoNotacion& e) override;
  void SerializaClaves(FlujoMemoria& flujo) override;
  void Inicia() override { bicho.Busca("REGLAS"); }
  bool Evalua() override;

  ReferenciaBicho bicho;
  bool amordazadoEsMuerto = false;
};

// So many of a list, or such a share of it.
class CondBichosMuertos final : public Cond {
  bool LeeClaves(const ElementoNotacion& e) override;
  void SerializaClaves(FlujoMemoria& flujo) override;
  bool Evalua() override;

  int32_t lista = -1, cantidad = -1;
  float porcentaje = -1;
  bool incapacitadosSonMuertos = false;
};

class CondFlagIntendencia final : public Cond {
  bool LeeClaves(const ElementoNotacion& e) override;
  void SerializaClaves(FlujoMemoria& flujo) override;
  bool Evalua() override;

  int32_t flag = -1;
  bool valor = true;
};

class CondZonaConSoldados final : public Cond {
  bool LeeClaves(const ElementoNotacion& e) override;
  void SerializaClaves(FlujoMemoria& flujo) override;
  bool Evalua() override;

  int32_t zona = -1;
  bool alemanes = false;
};

class CondBichoEnZona final : public Cond {
  bool LeeClaves(const ElementoNotacion& e) override;
  void SerializaClaves(FlujoMemoria& flujo) override;
  void Inicia() override { bicho.Busca("REGLAS"); }
  bool Evalua() override;

  ReferenciaBicho bicho;
  int32_t zona = -1;
};

class CondBichosEnZona final : public Cond {
  bool LeeClaves(const ElementoNotacion& e) override;
  void SerializaClaves(FlujoMemoria& flujo) override;
  bool Evalua() override;

  int32_t lista = -1, zona = -1;
  bool soloVivos = false, todos = true;
};

// It has come so many times. Unless it is checked SIEMPRE, that stays so.
class CondEvento final : public Cond {
  bool LeeClaves(const ElementoNotacion& e) override;
  void SerializaClaves(FlujoMemoria& flujo) override;
  void RecibeEvento(EventoMision cual) override;
  bool Evalua() override;

  EventoMision evento{};
  uint32_t minimo = 1, recibidos = 0;
  int32_t variable = -1;  // that is told the count
  bool visto = false;     // since the last check
};

// One of them has just come; with NECESARIOS_TODOS, and each of the others at some time.
class CondListaEventos final : public Cond {
  bool LeeClaves(const ElementoNotacion& e) override;
  void SerializaClaves(FlujoMemoria& flujo) override;
  void RecibeEvento(EventoMision cual) override;
  bool Evalua() override;

  struct Esperado {
    EventoMision evento{};
    bool llegado = false;
  };
  std::vector<Esperado> esperados;
  bool todos = false, visto = false;
};

class CondInfoJug final : public Cond {
  bool LeeClaves(const ElementoNotacion& e) override;
  void SerializaClaves(FlujoMemoria& flujo) override;
  bool Evalua() override;

  enum class Estado : int32_t { Conseguido, NoConseguido, Visible };
  int32_t info = -1;
  Estado estado = {};
};

class CondBichosEnBichos final : public Cond {
  bool LeeClaves(const ElementoNotacion& e) override;
  void SerializaClaves(FlujoMemoria& flujo) override;
  void Inicia() override {
    contenidos.Inicia();
    contenedores.Inicia();
  }
  bool Evalua() override;

  SujetoCondicion contenidos, contenedores;
  bool todos = false;
};

// They carry a thing of that kind. With DONDE_SEA: there is one, whoever has it and wherever it lies.
class CondTipoBichoEnBichos final : public Cond {
  bool LeeClaves(const ElementoNotacion& e) override;
  void SerializaClaves(FlujoMemoria& flujo) override;
  void Inicia() override { portadores.Inicia(); }
  bool Evalua() override;

  SujetoCondicion portadores;
  TipoBicho tipo = {};
  bool todos = false;
};

class CondMisionNoAbortada final : public Cond {
  bool Evalua() override;
};

// It carries nothing, and nobody rides in it.
class CondBichoVacio final : public Cond {
  bool LeeClaves(const ElementoNotacion& e) override;
  void SerializaClaves(FlujoMemoria& flujo) override;
  void Inicia() override { bicho.Busca("REGLAS"); }
  bool Evalua() override;

  ReferenciaBicho bicho;
};

// No more than so many members of a script group are left.
class CondBichosVivosGS final : public Cond {
  void Inicia() override;
  bool LeeClaves(const ElementoNotacion& e) override;
  void SerializaClaves(FlujoMemoria& flujo) override;
  bool Evalua() override;

  Nombre32 grupo;
  int32_t cantidad = 0;
  bool amordazadosSonMuertos = false;
};

// Nothing blocks the sight from one point to another.
class CondLineaVisibilidad final : public Cond {
  bool LeeClaves(const ElementoNotacion& e) override;
  void SerializaClaves(FlujoMemoria& flujo) override;
  bool Evalua() override;

  PosicionMundo desde, hasta;
};
