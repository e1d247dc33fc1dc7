// The operations of the mission's trigger rules. Those about an entity that isn't there do nothing.
#pragma once

#include <optional>
#include <string>

#include "Mision/Intendencia/GestorInfoJug.h"
#include "Mision/Intendencia/Oper.h"

class OperCambiaFlagIntendencia final : public Oper {
  bool Lee(const ElementoNotacion& e) override;
  void Serializa(FlujoMemoria& flujo) override;
  void Ejecuta() override;

  int32_t flag = -1;
  bool valor = true;
};

class OperMataBicho final : public Oper {
  bool Lee(const ElementoNotacion& e) override;
  void Serializa(FlujoMemoria& flujo) override;
  void Inicia() override;
  void Ejecuta() override;

  Nombre32 token;
};

class OperLanzaEvento final : public Oper {
  bool Lee(const ElementoNotacion& e) override;
  void Serializa(FlujoMemoria& flujo) override;
  void Ejecuta() override;

  EventoMision evento{};
};

class OperScriptDestrucciones final : public Oper {
  bool Lee(const ElementoNotacion& e) override;
  void Serializa(FlujoMemoria& flujo) override;
  void Ejecuta() override;

  uint32_t script = Id4("----");
};

class OperActivaAlarma final : public Oper {
  bool Lee(const ElementoNotacion& e) override;
  void Serializa(FlujoMemoria& flujo) override;
  void Ejecuta() override;

  bool activar = true;
  int32_t tiempo = 0, alarma = -1;
};

class OperInfoJug final : public Oper {
  bool Lee(const ElementoNotacion& e) override;
  void Serializa(FlujoMemoria& flujo) override;
  void Ejecuta() override;

  AccionInfo accion = AccionInfo::Desconocida;
  int32_t info = -1;
};

class OperNotificaBriefing final : public Oper {
  bool Lee(const ElementoNotacion& e) override;
  void Serializa(FlujoMemoria& flujo) override;
  void Ejecuta() override;

  std::string mensaje;
};

class OperLanzaSonido final : public Oper {
  bool Lee(const ElementoNotacion& e) override;
  void Serializa(FlujoMemoria& flujo) override;
  void Ejecuta() override;

  Nombre32 fichero, volumen;  // the name of one of the player's settings
};

// What doesn't fit into the backpack lies at its owner's feet.
class OperInsEnInventario final : public Oper {
  bool Lee(const ElementoNotacion& e) override;
  void Serializa(FlujoMemoria& flujo) override;
  void Inicia() override;
  void Ejecuta() override;

  Nombre32 contenedor, objeto;
};

// The two change places; the one who goes is out of the game from then on.
class OperSustituyeBicho final : public Oper {
  bool Lee(const ElementoNotacion& e) override;
  void Serializa(FlujoMemoria& flujo) override;
  void Inicia() override;
  void Ejecuta() override;

  Nombre32 desaparece, aparece;
};

class OperHazNoPintablesBichosEnZona final : public Oper {
  bool Lee(const ElementoNotacion& e) override;
  void Serializa(FlujoMemoria& flujo) override;
  void Ejecuta() override;

  Nombre32 escenario, zona;
};

class OperTeletransporta final : public Oper {
  bool Lee(const ElementoNotacion& e) override;
  void Serializa(FlujoMemoria& flujo) override;
  void Inicia() override;
  void Ejecuta() override;

  Nombre32 token, escenario;  // none: his own
  Vector3 punto;
  std::optional<Angulo> angulo;
  bool hacerInvisible = false;
};
