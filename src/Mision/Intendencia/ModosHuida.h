// Two missions that close with an aeroplane: it starts when all is done, and the briefing waits until it has
// gone.
#pragma once

#include "Mision/Intendencia/ModoMision.h"
#include "Mision/Intendencia/ReferenciaBicho.h"

class SecuenciaHuida;

class ModoHuida : public ModoMision {
 public:
  bool Lee(const ElementoNotacion& local) override;  // false without a scenario for the aeroplane
  void Serializa(FlujoMemoria& flujo) override;

 protected:
  void Pon(std::unique_ptr<SecuenciaHuida> avion);
  void Arranca() const;
  void HaSalido(std::string_view aviso);  // tells it once

 private:
  int32_t avion = -1;  // by its id; -1 once it has gone
};

class ModoAvionetaHielo final : public ModoHuida {
 public:
  void Inicia() override;
  void AlEvento(EventoMision evento) override;
};

// Soldiers and patrols who lose an intruder at the water's edge send a patrol boat after him.
class ModoHuidaHidroavion final : public ModoHuida {
 public:
  bool Lee(const ElementoNotacion& local) override;
  void Serializa(FlujoMemoria& flujo) override;
  void Inicia() override;
  void TrasCargar() override { piloto.Resuelve(); }
  void AlEvento(EventoMision evento) override;
  void Pregunta(const PosicionMundo& donde) override;

 private:
  ReferenciaBicho piloto;
  int zona = -1;
  int32_t ticksRetroceder = 0;
  bool conEvento = false;  // for whoever tries the mission out
  bool huyendo = false;
};
