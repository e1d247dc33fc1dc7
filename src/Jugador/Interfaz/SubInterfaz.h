// A panel: whoever gets the player's orders at a time, and what they have in hand.
#pragma once

#include <span>
#include <string_view>
#include <vector>

#include "Jugador/Interfaz/ObjetoInventarioTipo.h"

class FlujoMemoria;

// Alive, free to act, and this player's.
bool EsSeleccionable(const Bicho& bicho);
// Whom a click on it selects: himself, or of a vehicle its driver, or else any of those in it.
Bicho* ASeleccionar(Bicho* bicho);
// A pointer that says no more than that a click takes them there.
bool EsDeMarcha(Cursor cursor);

// The row of its buttons as the player knows it. Some of its places may be free.
struct FilaBotones {
  std::vector<std::string_view> puestos;
  std::vector<std::string_view> orden;  // in which they were offered when no place was free
  int framesHueco = 0;
};

class SubInterfaz {
 public:
  virtual ~SubInterfaz() = default;

  virtual std::vector<Bicho*> GetMiembros() const = 0;
  virtual Bicho* GetBicho() const { return nullptr; }  // the character of a panel for one; null for a group's
  bool ContieneBicho(const Bicho& bicho) const;

  virtual void Actualiza();  // once a frame
  virtual void Serializa(FlujoMemoria& flujo);

  // --- The mouse ---
  virtual bool AceptaZona(const Area&) const { return false; }
  virtual bool EsObjetivo(Bicho& cosa) const = 0;  // of the tool that the player chose
  virtual Cursor GetCursor(const InfoPuntero& info) const = 0;
  // The same where a click would only take them there: whether they get there, too.
  virtual Cursor GetCursorDeMarcha(const InfoPuntero& info, Cursor suyo) const = 0;
  // Those of them who can't come along; none when all do what the pointer says.
  virtual std::vector<Bicho*> Impedidos(const InfoPuntero&) const { return {}; }
  // The id of the text that goes with it.
  virtual std::string_view Consejo(Cursor cursor, Bicho* senalado) const;
  virtual void RatonEnMundo(const EventoEnVisor& e) = 0;

  // --- Its items ---
  virtual std::span<const ObjetoInventarioTipo> Tipos() const = 0;
  bool Ofrece(const ObjetoInventarioTipo& tipo) const;
  void Selecciona(const ObjetoInventarioTipo& tipo);  // one of Tipos(), in place of the one in hand
  virtual void Deselecciona();
  // Takes over what the other panel has in hand; nobody draws it a second time.
  void Hereda(SubInterfaz& otro);
  const ObjetoInventarioTipo* GetSeleccionado() const { return seleccionado; }
  virtual bool ConHerramienta() const { return seleccionado; }  // whether the player chose a tool
  virtual bool PulsaBoton(OrdenJuego orden);  // false when it offers nothing for that command
  bool Cogeria(OrdenJuego orden) const;       // whether it would take something in hand for it now
  const ObjetoInventarioTipo* Agotado(OrdenJuego orden) const;  // what it would offer, had anybody one left
  FilaBotones fila, filaGuardada;  // kept by VentanaTerminal; and as it was when the game was saved last

  virtual void RecibeOrden(const Orden& orden);  // for all who can take orders now
  bool SoloAndan() const;  // all are on foot, with nothing in hand that a click would use
  // Whether a click there would send him on foot, though he has a tool in hand.
  virtual bool SoloAndaria(const InfoPuntero&) const { return false; }
  // Whether a click would use his hands, not an item in them, on whoever or whatever is pointed at.
  virtual bool ActuaSobre(const InfoPuntero&) const { return false; }

 protected:
  static void RecibeOrdenMiembro(Orden orden, Bicho& miembro);
  virtual bool PuedeGuardar() const { return true; }      // whether what is in hand may be put away
  virtual bool PuedeCoger() const { return true; }        // whether an item may be taken in hand now
  virtual Operandos Con(VerboOrden) const { return {}; }  // what goes with the order that an item gives

 private:
  const ObjetoInventarioTipo* seleccionado = nullptr;
};
