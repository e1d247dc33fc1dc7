// The running mission: its world, its texts and its clock.
#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <string_view>

#include "Base/utils/NombreMision.h"
#include "Base/utils/TablaCadenas.h"
#include "Cuerpo/Escena/InicioVisor.h"
#include "Jugador/Partida/CuentaAtras.h"
#include "Jugador/Partida/ResumenPartida.h"
#include "Mision/Intendencia/Coleccionario.h"
#include "Mundo/Mundo.h"
#include "Mundo/Ordenes/DespachadorOrdenes.h"
#include "Mundo/Perfiles/Dificultad.h"

class ArbolNotacion;
class ElementoNotacion;
class FlujoLectura;
class GestorMusica;
class SonidoPartida;
class VentanasPartida;

class Partida {
 public:
  static constexpr int32_t kTicksPorSegundo = 25;

  // A mission from its beginning, or a saved game. It takes the place of the running one when it is complete;
  // before that anything that fails is reported, answers false, and leaves the running one as it is.
  static bool Arranca(const NombreMision& mision);
  static bool Carga(std::string_view fichero);
  // A saved game from memory; fichero is its name in reports.
  static bool Carga(std::string_view fichero, FlujoLectura& datos);
  static std::string PorQueNoCarga(std::string_view fichero);  // for the player, once that has failed
  static void Termina();                                       // ends the running mission, if there is one

  // False, and reported, when it wasn't saved: the mission goes on, and an earlier game of that name stays.
  bool Graba(std::string_view fichero);
  // What Graba writes there; empty, and reported, on failure.
  std::string Contenido(std::string_view fichero);
  // The same into a stream of the caller's, which tells of a failure.
  void Guarda(FlujoMemoria& flujo);

  // Once a frame; without avanza the world stands still.
  void Actualiza(bool avanza);

  // The windows that show the mission and take its input. Null without a display: a mission runs as well
  // unseen.
  VentanasPartida* GetVentanas() const { return ventanas.get(); }

  Mundo& GetMundo() { return suMundo; }
  GestorMusica& Musica();
  SonidoPartida& Sonido() { return *sonido; }
  const NombreMision& GetMision() const { return mision; }
  int32_t GetTick() const { return suMundo.Tick(); }
  int32_t GetTicksPorSegundo() const { return ticksPorSegundo; }
  // The lowest difficulty since the mission's start: it is the one that counts.
  Dificultad GetDificultadJugada() const { return dificultadJugada; }
  // A checksum of everything that a saved game holds: equal for equal games, on every machine.
  uint32_t GetSuma();

  const InicioVisor& GetInicioVisores() const { return inicioVisores; }
  const TablaCadenas& GetTextos() const { return textos; }  // the mission's own

  CuentaAtras cuentaAtras;
  Coleccionario coleccionario;
  DespachadorOrdenes ordenes;  // every order to an entity is given here
  ResumenPartida::Mandos mandos;

 private:
  Partida();
  ~Partida();

  static bool Sustituye(const std::function<bool(Partida&)>& construye);
  static void PonEnCurso(Partida* p);
  static void Borra(Partida* p);

  // Reports why a game couldn't be started or loaded; always false.
  static bool Falla(std::string_view fichero, std::string_view motivo);

  bool ArrancaMision(const NombreMision& cual);
  // The data that this mission is based on; null when it names none.
  std::unique_ptr<ArbolNotacion> CargaBase(const ElementoNotacion& raiz) const;
  bool LeeTextos();
  bool LeeVisor(const ElementoNotacion& raiz, std::string_view clave, InicioVisor& visor);
  void LeeCuadernos(const ElementoNotacion& raiz, const ArbolNotacion* base);  // notebook and album
  void Empieza(const ElementoNotacion& raiz);
  void RecuerdaRecogidos();  // what the player has ever had, also since the game was saved

  std::string ContenidoSencillo(std::string_view fichero);
  static bool CargaSencillo(std::string_view fichero);

  void Serializa(FlujoMemoria& flujo);
  void SerializaMision(FlujoMemoria& flujo);
  // The last thing in a saved game: a machine without a window leaves the viewers out.
  void SerializaVisores(FlujoMemoria& flujo);
  void CargaMundo(FlujoMemoria& flujo);

  std::string Ruta(std::string_view fichero) const;  // the logical name of a file of the mission
  std::string FicheroMision() const { return Ruta(mision.nombre + ".MIS"); }

  NombreMision mision;
  std::string ficheroTextos;
  TablaCadenas textos;
  int32_t ticksPorSegundo = kTicksPorSegundo;
  // The mission's file says other things at other difficulties, so a load reads it at the one of the
  // mission's start.
  Dificultad dificultadInicial = DificultadActual(), dificultadJugada = dificultadInicial;
  InicioVisor inicioVisores;
  Mundo suMundo;
  std::unique_ptr<SonidoPartida> sonido;
  std::unique_ptr<VentanasPartida> ventanas;
};

// Null while no mission runs; `mundo` is its world.
extern Partida* partida;
