// The rules of the running mission: all that decides how it goes and how it ends, and the mission events by
// which the parts of the game tell each other what has happened.
#pragma once

#include <memory>
#include <optional>
#include <vector>

#include "Mision/Intendencia/EstadisticasMision.h"
#include "Mision/Intendencia/EventoInterludio.h"
#include "Mision/Intendencia/EventosEspeciales.h"
#include "Mision/Intendencia/FinMision.h"
#include "Mision/Intendencia/FlagsMision.h"
#include "Mision/Intendencia/GestorChichinabos.h"
#include "Mision/Intendencia/GestorInfoJug.h"
#include "Mision/Intendencia/ListaBichosMision.h"
#include "Mision/Intendencia/ModoDemo.h"
#include "Mision/Intendencia/ReaccionesRuido.h"
#include "Mision/Intendencia/SecuenciaLuces.h"
#include "Mision/Intendencia/VariablesMision.h"
#include "Mundo/Geometria/ZonasMapa.h"
#include "Mundo/Suelo/PosicionMundo.h"

class ModoMision;
class ReglaDisparo;
class RutaPredefinida;

// Every world has them. They are active once their section INTENDENCIA has been read whole; until then they
// do nothing, and the mission runs without them.
class ReglasMision {
 public:
  ReglasMision();
  ~ReglasMision();

  // Once, when the scenarios are there; also before a saved game's record. What fails is reported.
  void Lee(const ElementoNotacion& seccion, bool partidaNueva);
  void Serializa(FlujoMemoria& flujo);
  void TrasCargar();
  void Actualiza();  // once a tick

  // --- Events, by their four characters ---
  bool LanzaEvento(EventoMision evento);  // whether it was delivered: the mission may hold it back
  // He gets the message EVENTO_MISION. From when the world is complete; saved games remember it.
  bool SuscribeBichoAEvento(EventoMision evento, Bicho& bicho);
  void SuscribeBichoAEvento(EventoMision evento, Ente& ente) { eventos.Suscribe(evento, ente); }
  std::optional<EventoMision> eventoFinTrampa;  // with which a developer completes the mission

  // --- What the world tells them ---
  void BichoFueraDeJuego(const Bicho& bicho);
  void ObjetoCogido(const Bicho& objeto);
  void RuidoOido(const EventoRuido& ruido);
  void PreguntaModoMision(const PosicionMundo& donde);  // somebody has lost an intruder there
  bool TraeSoldadosA(std::string_view grupo) const;     // the mode does, into that script group

  // --- By name, and then by index; -1 and null when there is none ---
  int32_t IndiceLista(std::string_view nombre) const;
  const ListaBichosMision* GetLista(int32_t indice) const;
  int32_t IndiceAlarma(std::string_view nombre) const;  // in any letter case
  SecuenciaLuces* GetAlarma(int32_t indice);
  const EventoInterludio* BuscaInterludio(EventoMision evento) const;
  RutaPredefinida* BuscaRutaPorNombre(std::string_view nombre);

  // Winning leads to the mission's side mission, unless pieces of the album were left behind.
  bool AbreSecundaria() const { return !chichinabos.Activo() || chichinabos.TodosConseguidos(); }

  bool darAlarmaAlVerAliado = false;
  FlagsMision flags;
  VariablesMision variables;
  ZonasMapa zonas;
  MarcasZonas marcasZona;
  GestorInfoJug infoJug;
  GestorChichinabos chichinabos;
  ModoDemo demo;
  FinMision finMision{*this};
  EstadisticasMision puntuacion{*this};
  // As it stood when the mission was won, which is what counts: its closing scene adds nothing. No part of
  // the simulation, and not saved.
  std::optional<EstadisticasMision> alGanar;

 private:
  std::string_view LeePartes(const ElementoNotacion& seccion, bool partidaNueva);  // the key that fails
  bool LeeModo(const ElementoNotacion* local);
  void Inicia();

  bool activa = false, primerTickHecho = false;
  int eventosEnCurso = 0;
  EventosEspeciales eventos;
  std::vector<ListaBichosMision> listas;
  std::vector<SecuenciaLuces> alarmas;
  ReaccionesRuido reaccionesRuido{*this};
  std::vector<ReglaDisparo> reglas;
  std::vector<RutaPredefinida> rutas;
  std::vector<EventoInterludio> interludios;
  std::unique_ptr<ModoMision> modo;
};
