// What a window publishes: all that is needed to look, sneak, jump or climb through it.
#pragma once

#include <cstdint>
#include <optional>
#include <vector>

#include "Base/utils/Matematica.h"
#include "Mundo/Bicho/Bicho.h"

class Cable;
class DatosFachada;

// Each face of an opening is a window of its own, and the two are brothers: they are taken and given back
// together. The entity stands on its own side, with its back to the wall; `lugar` is on the other.
struct Transfer : DatosTipo {
  enum Capacidad : uint16_t {
    kMira = 0x1,
    kSalta = 0x2,
    kPasa = 0x4,
    kSueloExterior = 0x8,  // was found
    kTieneSuelo = 0x20,
    kNoDibujaDummys = 0x40,
  };
  bool Puede(Capacidad cual) const { return capacidades & cual; }

  // --- One at a time. While it is taken neither brother can be selected. ---
  bool EstaOcupado() const;
  void Ocupa();  // nothing when it is
  // By whoever leaves it; another who is posted there keeps it.
  void Libera(const Bicho* quien = nullptr);
  void Condena();  // takes it for good

  // --- Ladders and hooks: is there ground to hang one over, and is it near enough to throw a hook up from?
  // ---
  bool PuedeDesenrollarEscala() const;
  bool PuedeColgarGancho() const;
  bool AccesoValido() const;

  // --- Where the actor stands before it, facing AnguloDeUso ---
  Angulo AnguloDeUso() const;
  const PosicionMundo& GetPosicionFrente() const { return bicho->GetLugar(); }
  // For a leap to the cable before it or at it; nowhere if the window has no such place.
  PosicionMundo GetPosicionCanalon(const Bicho& actor) const;
  PosicionMundo GetPosicionCable() const;

  void EnlazaFachada(const DatosFachada& fachada);
  DatosFachada* GetEnlaceMundo() const;  // null when no facade claimed it

  Transfer* Hermano() const;  // the brother's record; null without one
  void Serializa(FlujoMemoria& flujo);

  Bicho* bicho = nullptr;  // the window, which owns this
  Ref<Bicho> hermano;
  bool definido = false;    // it has a place on the other side
  bool esPrincipal = true;  // not the clone made for the other face
  uint16_t capacidades = 0;
  bool ocupado = false, bloqueado = false, condenado = false;
  bool colarse = false, conDummy = true, soloCanijos = false;

  PosicionMundo lugar;
  int32_t escenario = 0;
  Angulo angulo = 0;                  // the heading of whoever stands there
  std::optional<Angulo> mejorAngulo;  // for the camera
  bool mejorAnguloForzado = false;

  bool tieneMarco = false;
  Vector3 marcoP1, marcoP2;  // its lower corners
  float alturaMarco = 0;
  std::optional<Vector3> refAsomado;
  int32_t nivel = 0;  // which of its scenario's heights that lies under

  // Jumps out of it.
  std::optional<Vector3> inicioSalto;
  PosicionMundo destinoSalto, sueloExterior, posCanalon;
  Cable *cable = nullptr, *canalon = nullptr;  // cable: starts at the window. canalon: passes before it.

  // A ladder or a rope that hangs from it.
  struct Colgadura {
    Ref<Bicho> colgado;
    PosicionMundo pie;     // on the ground below the middle of the frame
    Angulo angulo = 0;     // away from the wall
    PosicionMundo salida;  // where a climber hangs just below it
    Angulo AnguloSalida() const { return angulo + mates::kMediaVuelta; }
  };
  Colgadura escala, gancho;
  bool puedeDesenrollar = false, puedeColgarGancho = false;
  PosicionMundo piePropio;    // where one stands inside to get onto the ladder
  PosicionMundo puntoGancho;  // where one stands below the window to throw the hook

  int32_t fachada = -1;
  Vector3 puntoFachadaAlto, puntoFachadaBajo;

  std::vector<Ref<Bicho>> usuarios;  // who has used the window in the last two seconds
};

// Null for no entity, one that is no window, and one that is out of play.
Transfer* GetTransferDeBicho(const Bicho* bicho);
