// The player's side of a mission: who is selected, what the pointer does to the world, and the windows that
// show both. It changes the world by orders alone.
#pragma once

#include <array>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <vector>

#include "Jugador/Interfaz/AvisoAturdido.h"
#include "Jugador/Interfaz/AvisosReserva.h"
#include "Jugador/Interfaz/ConduccionTeclas.h"
#include "Jugador/Interfaz/MandoMision.h"
#include "Jugador/Interfaz/RetratosAnimados.h"
#include "Jugador/Interfaz/SubInterfazBicho.h"
#include "Jugador/Interfaz/SubInterfazGrupo.h"
#include "Jugador/Interfaz/VentanaCaras.h"
#include "Jugador/Interfaz/VentanaTerminal.h"
#include "Jugador/Interfaz/Voces.h"

class VentanasPartida;

class InterfazJuego final : public ReceptorVisores {
 public:
  explicit InterfazJuego(VentanasPartida& ventanas);
  ~InterfazJuego() override;

  void Actualiza();          // once a frame, also while the world stands still
  void SenalaBajoPuntero();  // the part of it that goes on in a pause: it gives nobody an order
  void Recoloca();           // lays its windows out anew, for the screen's present size
  void Serializa(FlujoMemoria& flujo);
  // Everybody's buttons stand as the player has known them there; a saved game doesn't say where they stood.
  void HeredaFilas(const InterfazJuego& anterior);

  // --- Commands. Of the buttons that share a key only the first that is offered counts. ---
  void ProcesaOrdenes(std::span<const OrdenJuego> ordenes);
  void ProcesaOrden(OrdenJuego orden) { ProcesaOrdenes({&orden, 1}); }
  void ProcesaPad(const EventoInput& evento) { mando.Recibe(evento); }  // where the player has nothing else

  // --- Who gets the orders ---
  // The characters whose faces are shown, in the order of their keys.
  std::vector<Bicho*> GetOfrecidos() const;
  SubInterfaz* GetPanelActual() const { return actual; }  // null while nobody is selected
  SubInterfazBicho* BuscaPanelDeBicho(const Bicho& bicho) const;
  std::vector<Bicho*> GetSeleccion() const;
  void SeleccionaLista(std::vector<Bicho*> bichos);  // leaves out whoever can't be selected
  void ConmutaEnSeleccion(Bicho& bicho);
  // As a click on the character's face or his key does: selects him. The view goes to him if he is well out
  // of it, or when he is called twice quickly.
  void Llama(Bicho& bicho);
  // The view goes along with whoever is selected; of a group, with the first for whom this is asked.
  bool EsBichoSeguido(Bicho& bicho);
  // It has followed him through a door: the second press of a double click there is no order.
  void VistaTrasPuerta() {
    if (pulsado) pulsado->escenario = -1;
  }

  // --- The backpack. Its screen comes up when one of the player's characters has it open. ---
  void AbreInventario();  // the selected character's
  struct Inventario {
    Bicho *dueno = nullptr, *examinado = nullptr;
  };
  Inventario InventarioAbierto() const;

  // What the next click in the world does instead of giving an order.
  enum class Modo { Ordenes, Ojo, Camara };
  Modo GetModo() const { return modo; }
  // The pointer gives orders again, after it has explained things or chosen a view; false: it did already.
  bool DejaPuntero();

  const VentanaTerminal& Terminal() const { return terminal; }
  const VentanaCaras& Caras() const { return caras; }
  std::string Consejo() const;  // a line that tells the player what he can do now

  // --- The viewers ---
  bool Acepta(const Bicho& bicho) const override;
  bool Acepta(const Area& zona) const override;
  bool EsObjetivo(Bicho& bicho) const override;
  bool SenalaDebajo(const InfoPuntoVisor& donde, Bicho& debajo) const override;
  int GetCursor() const override { return static_cast<int>(cursor); }
  bool ExplicaElMundo() const override;
  void RatonEnMundo(const EventoInput& evento, const InfoPuntoVisor& bajoPuntero) override;
  void RatonFueraDelMundo() override {
    Senala(nullptr);
    eligio = false;
    pulsado.reset();
  }
  // While the mission stands still: what changes nothing in it. False for a key that isn't heeded then.
  bool RecibeEnPausa(const EventoInput& evento);
  void Selecciona(const std::vector<Bicho*>& bichos, bool todos) override;

  Voces voces;
  RetratosAnimados retratos;
  AvisosReserva reservas;
  AvisoAturdido aturdido;

 private:
  static constexpr size_t kGrupos = 9;
  static constexpr std::array kOrdenesEnPausa{OrdenJuego::OJO, OrdenJuego::MAPA, OrdenJuego::AYUDA};

  void PonSeleccion(std::vector<Bicho*> bichos);  // the characters don't answer with a word
  void RevisaPaneles();
  void PonMarcas();
  void SigueSeleccion();
  void AtiendeCaidos();
  void AtiendeTeclasMantenidas();
  void SiguePaseante(const InfoPuntero* info);
  bool SigueConEl(const InfoPuntero& info) const;
  InfoPuntero ConPaseante(const InfoPuntero& info) const;
  InfoPuntero ConSuelo(const InfoPuntero& info) const;
  void Senala(const InfoPuntero* info);
  Cursor CursorSobre(const InfoPuntero& info) const;
  void Centra(const Bicho& bicho);

  void RatonEnPausa(const EventoInput& evento);  // of all clicks those count that show who sees what
  void SueltaBoton();
  Bicho* ElDeMasCerca(OrdenJuego orden) const;
  bool OrdenDeSeleccion(OrdenJuego orden);
  bool OrdenDeTerminal(OrdenJuego orden);
  void PasaChusma(int sentido);
  void ConmutaModo(Modo cual) { modo = modo == cual ? Modo::Ordenes : cual; }

  VentanasPartida& ventanas;
  std::vector<std::unique_ptr<SubInterfazBicho>> paneles;
  SubInterfazGrupo grupo{paneles};
  SubInterfaz* actual = nullptr;  // one of paneles, or grupo
  std::array<std::vector<Ref<Bicho>>, kGrupos> grupos;
  bool empezada = false;  // the mission's first selection has been made
  bool eligio = false;    // the last press of the button chose somebody

  Modo modo = Modo::Ordenes;
  Cursor cursor = Cursor::Flecha;
  Ref<Bicho> senalado, enfocado;
  std::vector<Ref<Bicho>> impedidos;  // who can't do what the pointer says
  struct Paseante {
    Ref<Bicho> bicho;
    int frames = 0;
  } paseante;  // the soldier on whom the pointer was last; for so long if he walked
  struct {
    Ref<Bicho> bicho, por;  // por: null for several
    Vector3 donde;
  } clicado;              // what the last click in the world was for
  Ref<Bicho> llamado;     // whom the player called last, by his face or his key
  int framesLlamado = 0;  // for so long a second call makes a double one
  Ref<Bicho> conBoton;    // the left button was pressed with his tool, and isn't up yet
  struct Pulsacion {
    int32_t escenario;
    std::vector<Bicho*> de;  // who have had the orders since; only to be compared
  };
  std::optional<Pulsacion> pulsado;  // its last press, unless the pointer has left the world since
  Ref<Bicho> seguido;                // the first character of the selection
  int32_t escenarioSeguido = -1;     // the scenario in which seguido was a frame ago
  std::vector<const Bicho*> caidos;  // the characters who were down a frame ago; only to be compared

  ConduccionTeclas conduccion;
  MandoMision mando{*this};
  VentanaCaras caras{*this};
  VentanaTerminal terminal{*this};
};
