// The script groups of the running mission, and the variables that all their scripts share.
#pragma once

#include <deque>
#include <vector>

#include "Mision/Guiones/GrupoScript.h"

class SeccionMundo;

// Groups stay as they are read; only their members change. Finders answer null when there is none.
class ListaGruposScript {
 public:
  // Once, when the entities and the named positions are there; also before a saved game's record. False when
  // the mission can't be played. A script that doesn't compile only leaves it without groups. All is
  // reported.
  bool Lee(const SeccionMundo& seccion, bool trasCarga);
  bool LeeGrupos(const ElementoNotacion& definicion, bool trasCarga);
  void Serializa(FlujoMemoria& flujo);

  void Actualiza();  // once a tick
  void AlEvento(EventoMision evento);

  GrupoScript* GetGrupo(int32_t indice) { return FilaEn(grupos, indice); }
  GrupoScript* BuscaGrupo(std::string_view nombre);       // in any letter case
  GrupoScript* GrupoDeMiembro(const EntidadBase* quien);  // the first that has him

  void CambiaDeGrupo(Bicho& bicho, std::string_view nombre);
  void TrasladaMiembros(std::string_view destino, std::string_view origen);  // those who are in play

  TablaVariablesScript variables;

 private:
  struct EventoLigado {
    EventoMision evento;
    int32_t variable;  // that becomes true
  };

  bool Declara(const ElementoNotacion& definicion, ErrorScript& error);

  std::deque<GrupoScript> grupos;
  std::vector<EventoLigado> eventos;
};
