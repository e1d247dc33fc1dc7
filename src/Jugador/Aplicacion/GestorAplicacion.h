// The application manager: which screen is current, what the player asked for, and the running mission's
// start and end.
#pragma once

#include <array>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "Base/utils/NombreMision.h"
#include "Jugador/Aplicacion/ConjuntoCursores.h"
#include "Jugador/Aplicacion/CursorSoftware.h"
#include "Jugador/Aplicacion/FuentesAplicacion.h"
#include "Jugador/Aplicacion/GestorRolling.h"
#include "Jugador/Aplicacion/ModoSolo.h"
#include "Jugador/Aplicacion/Pantalla.h"
#include "Jugador/Aplicacion/PruebaVelocidad.h"
#include "Jugador/Aplicacion/RitmoFrames.h"
#include "Jugador/Aplicacion/TablonAvisos.h"
#include "Jugador/Interfaz/CarasEquipo.h"
#include "Mision/Intendencia/FinalMision.h"
#include "Mundo/Bicho/EventosMision.h"
#include "Mundo/Perfiles/ListaMisiones.h"

class AreaDibujo;
class MapeadorInput;

class GestorAplicacion {
 public:
  GestorAplicacion();
  ~GestorAplicacion();

  bool Inicia();  // false, and reported, when something needed is missing
  void AnadePantalla(TipoPantalla tipo, std::unique_ptr<Pantalla> pantalla);
  // One that others ask for by its class.
  template <class P>
  void AnadePantalla(std::unique_ptr<P> pantalla) {
    AnadePantalla(P::kTipo, std::move(pantalla));
  }
  void PrimeraPantalla();  // the menus; on a machine never measured, the speed test before them

  // --- Once a frame ---
  void Actualiza();                    // what was asked for, then one step of the current screen
  bool Pinta(const AreaDibujo& area);  // false: the frame goes undrawn, the last one stays on the screen
  // Tells how long drawing and showing took; the answer is the time at which the next one begins.
  int64_t AcabaFrame(int64_t dibujo);
  void RecibeEvento(const EventoInput& evento);

  // --- Requests. They replace the screen or the mission, so they run at the next frame's start, when none of
  // their objects is at work. Of several requests in one frame the last one counts; saves always do. In a
  // network game they lead to that game's own screens, and a pause, a save, a load or a new start is asked of
  // it. ---
  void PideCambioPantalla(TipoPantalla tipo);
  void PideMenus() { PideCambioPantalla(TipoPantalla::Menus); }
  void PideMenuEnJuego() { PideCambioPantalla(TipoPantalla::MenuEnJuego); }
  void PideJuego() { PideCambioPantalla(TipoPantalla::Juego); }  // back to the running mission
  void PidePausa() { Modo().PidePausa(); }
  // The player is away. Others play on, and what is told, recorded or measured goes on, too.
  void PausaSiJuega();
  void PideAyuda() { PideCambioPantalla(TipoPantalla::Ayuda); }
  void PideLibreta() { PideCambioPantalla(TipoPantalla::Libreta); }
  void PideColeccionario() { PideCambioPantalla(TipoPantalla::Coleccionario); }
  void PideImagen(std::string fichero);
  // From one of those four: to the inventory or the pause if it was opened there, else to play.
  void PideVuelta();
  // Or its recording, if the list names one.
  void PideArrancaMision(const NombreMision& mision) { Modo().PideArrancaMision(mision); }
  // The briefing alone, and then back to the screen on which it was chosen.
  void PideSoloBriefing(const NombreMision& mision);
  void PideArrancaGrabando(const PeticionGrabacion& peticion);
  void PideReproduccion(const PeticionReproduccion& peticion);
  void PideCargaPartida(const std::string& fichero) { Modo().PideCargaPartida(fichero); }
  // despues is told whether the game was saved: in play, where nobody waits for the disk, some frames later.
  // Recordings and playbacks write no such file, and tell nobody.
  void PideGrabaPartida(const std::string& fichero, std::function<void(bool)> despues = {}) {
    Modo().PideGrabaPartida(fichero, std::move(despues));
  }
  void PideTerminaPartida();
  // The next briefing that waits in BriefingsMision. It is taken from there as it comes up, so whoever asks
  // for something else in this frame only puts it off. Nothing happens unless the mission is being played and
  // nothing else is asked for.
  void PideBriefing() { Modo().PideBriefing(); }
  void PideInterludio();
  // The rules tell a result only once, so no change of screen takes its place: only the end of its mission
  // does.
  void PideResultado(FinalMision final) { finalPendiente = std::move(final); }
  // The mission is won. That is recorded at once, and only the first time: its closing scene may be left.
  void AnotaVictoria();

  // To the current screen.
  void EventoScript(std::string_view mensaje);
  void EventoScriptNumero(EventoMision evento);

  Pantalla* GetPantallaActual() const { return pantallas[static_cast<size_t>(tipoPantalla)].get(); }
  TipoPantalla GetTipoPantalla() const { return tipoPantalla; }
  TipoPantalla GetTipoPantallaAnterior() const { return tipoPantallaAnterior; }
  bool HayPantalla(TipoPantalla tipo) const { return pantallas[static_cast<size_t>(tipo)] != nullptr; }

  // --- The window ---
  bool CambiaModoVideo(int ancho, int alto);  // the picture's size; each screen asks for its own on Entra
  // The player has closed the window. True: he is in the middle of a mission, and is asked whether he means
  // it; a briefing with others ends first. When he closes the window again, he isn't.
  bool PreguntaSalida();
  void SetPantallaCompleta(bool si);
  void ConmutaPantallaCompleta();

  // --- The pointer ---
  bool MuestraCursor(bool si) { return std::exchange(cursorVisible, si); }  // answers how it was
  void SiguePuntero();                                                      // to where the mouse is now
  void RepintaPuntero();                                                    // between two frames

  // What the menus tell the player as they come up: why a mission didn't start.
  std::string avisoMenu;
  bool soloBriefing = false;  // the mission runs for its briefing alone; the menus clear it as they come up
  // Tells the player something at once and for a few seconds, over any screen. What AvisaDeMision tells ends
  // with the mission.
  void Avisa(std::string texto) { avisos.Pon(std::move(texto), false); }
  void AvisaDeMision(std::string texto, bool urge = false) { avisos.Pon(std::move(texto), true, urge); }
  void PreguntaEnMision(std::string texto) { avisos.Pregunta(std::move(texto)); }  // a second press answers
  void OlvidaAvisosDeMision(bool conPregunta = true) { avisos.OlvidaLosDeMision(conPregunta); }
  void RetiraAviso(std::string_view texto) { avisos.Quita(texto); }  // it no longer holds
  // On a plate, in the middle.
  void PintaCartel(const AreaDibujo& area, int y, std::string_view texto, bool aLaDerecha = false) const;
  bool HayAviso() const { return avisos.Hay(); }
  bool CabeAviso() const { return avisos.Cabe(); }
  bool SeLee(std::string_view aviso) const { return avisos.Tiene(aviso); }

  ModoPartida& Modo();  // who carries out what is asked of the running mission

  bool PuedeAvanzar();  // asked before each tick of the world
  std::string GetTextoVersion() const;

  ListaMisiones& Misiones() { return misiones; }
  const NombreMision& UltimaMision() const { return cargadas.mision; }  // that was left; empty at first
  MapeadorInput& Mapeador() { return *mapeador; }
  void RecargaMapeoInput();  // the old map stays if no new one reads
  GestorRolling& Rolling() { return rolling; }
  const FuentesAplicacion& Fuentes() const { return fuentes; }
  const ConjuntoCursores& Cursores() const { return cursores; }
  const CarasEquipo& Caras() const { return caras; }
  RitmoFrames& Ritmo() { return ritmo; }

  // --- For development ---
  bool dibujar = true;            // false: the current screen isn't drawn
  bool modoDesarrollo = false;    // results aren't recorded
  bool teclasDesarrollo = false;  // the developer's keys work
  bool aCubierto = false;
  bool pasoAPaso = false;  // the world only ticks as often as pasosPermitidos says
  int pasosPermitidos = 0;
  int ritmoDesarrollo = 0;  // ticks a second in place of the mission's; 0: none. Not in a network game.
  OpcionesAplicacion GetOpciones() const;
  void SetOpciones(const OpcionesAplicacion& opciones);

 private:
  friend class GestorRolling;
  friend class ModoSolo;
  friend class PartidaRed;

  // At once. When they fail the running mission stays, and the player is told. alArrancar comes before the
  // mission's briefing or lesson.
  bool ArrancaPartida(const NombreMision& mision, const std::function<void()>& alArrancar = {});
  bool CargaPartida(const std::string& fichero);
  void RecuerdaCargas();
  bool GrabaPartida(const std::string& fichero);
  // The same without waiting for the disk.
  void GrabaAparte(const std::string& fichero, std::function<void(bool)> despues);
  void ConTodoParado(const std::function<void()>& graba);  // sound, input and pointer
  void SetEntradaActiva(bool si);

  template <class P>
  P& La() {
    return static_cast<P&>(*pantallas[static_cast<size_t>(P::kTipo)]);
  }
  void EjecutaPendientes();
  void SalDePantalla();
  void CambiaPantalla(TipoPantalla tipo);
  bool AcabaCambio(bool hecho, std::string fallo);
  void TerminaPartida();
  void PideSiJuega(std::function<void()> orden);
  bool MuestraBriefing(std::string_view nombre);  // false: there is none to watch, and he came for that alone
  bool MuestraTutorial(std::string_view nombre);
  void MuestraResultado(const FinalMision& final);
  void AcabaPrueba(int claseCpu);

  std::array<std::unique_ptr<Pantalla>, kNumPantallas> pantallas;
  TipoPantalla tipoPantalla = TipoPantalla::Ninguna, tipoPantallaAnterior = TipoPantalla::Ninguna;
  std::function<void()> ordenPendiente;
  std::optional<FinalMision> finalPendiente;
  std::vector<std::function<void()>> guardadosPendientes;
  struct {
    NombreMision mision;
    uint32_t veces = 0;
    int quien = -1;
  } cargadas;  // how often games of the mission played last have been loaded, and by which profile

  ModoSolo solo{*this};
  ListaMisiones misiones;
  std::unique_ptr<MapeadorInput> mapeador;
  FuentesAplicacion fuentes;
  CarasEquipo caras;
  RitmoFrames ritmo;
  GestorRolling rolling;
  bool tocaPintar = true;
  bool preguntaSalida = false;            // the player is being asked whether to leave
  std::optional<PruebaVelocidad> prueba;  // while it runs nobody else gets any input

  TablonAvisos avisos;
  ConjuntoCursores cursores;
  CursorSoftware cursor;
  bool cursorVisible = true;
};

extern GestorAplicacion* gestorAplicacion;
