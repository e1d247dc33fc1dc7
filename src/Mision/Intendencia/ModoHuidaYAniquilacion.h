// The mission in which the enemy flees to two places, comes back in waves, and is hunted down to the last
// few.
#pragma once

#include <vector>

#include "Mision/Intendencia/ListaBichosMision.h"
#include "Mision/Intendencia/ModoMision.h"
#include "Mundo/Bicho/EventosMision.h"

class GrupoScript;

class ModoHuidaYAniquilacion final : public ModoMision {
 public:
  bool Lee(const ElementoNotacion& local) override;
  void Serializa(FlujoMemoria& flujo) override;
  void Inicia() override;
  void TrasCargar() override;
  void Actualiza() override;
  void AlEvento(EventoMision evento) override;
  bool TraeSoldadosA(std::string_view grupo) const override;

 private:
  enum class Estado : int32_t { Ocupada, Huyendo, Preparada, Oleadas, Restantes, Conseguida, Cumplida };

  // A name that no group bears stands for a group without members.
  struct Grupo {
    void Busca();
    const GrupoScript* Get() const;

    Nombre32 nombre;
    int32_t numero = -1;
  };
  struct Tanque {
    bool EnJuego() const;

    ReferenciaBicho cual;
    EventoMision evento{};
    int32_t retardo = 0;
  };
  struct Oleada {
    bool Lee(const ElementoNotacion& definicion);

    Grupo grupo;
    int32_t porcentajeMuertos = 0, tiempo = -1;  // in ticks; -1 for one that only losses end
    EventoMision evento{};
    std::vector<Tanque> tanques;
  };

  std::vector<Grupo*> Grupos();
  void EmpiezaHuida();
  void EmpiezaInvasion();
  void EmpiezaOleada(size_t cual);
  void SigueOleada();
  void ReuneRestantes();
  void Consigue();

  // Its definition.
  int flagBajas = -1, flagCumplida = -1;
  int zonaNorte = -1, zonaHuidaNorte = -1, zonaHuidaSur = -1, zonaReserva = -1;
  int32_t escenarioQuieto = -1, escenarioNorte = -1;
  EventoMision eventoHuida{}, eventoRadio{}, eventoRadioAliado{};
  int32_t porcentajeChusma = 0, maximoRestantes = 0;
  Nombre32 rescatado;
  Grupo norte, sur;
  std::vector<Oleada> oleadas;
  bool huidaInmediata = false, huidaConEvento = false;  // for whoever tries the mission out

  Estado estado = Estado::Ocupada;
  bool invasionPedida = false, cocoOido = false, curyOido = false;
  uint32_t oleada = 0;
  int32_t ticksOleada = 0, supervivientes = 0;  // that may be left of it
  ListaBichosMision chusma, restantes;
};
