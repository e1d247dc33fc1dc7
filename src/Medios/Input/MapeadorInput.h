// The key map: which commands a pressed key, button or pad code gives, and which are being held.
#pragma once

#include <array>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "Medios/Input/EstadoBotones.h"
#include "Medios/Input/OrdenesJuego.h"

class ElementoNotacion;

constexpr std::string_view kMapaUsuario = "OUTPUT\\MAPEADOINPUT.MSB";
constexpr std::string_view kMapaJuego = "DATA\\INTERFAZ\\MAPEADOINPUT.MSB";

// A command has any number of combinations of up to three codes, of which the last one starts it. A
// combination gives way while a longer one that contains it could be meant: with KEY_A and KEY_CONTROL KEY_A
// bound, Control and A give only the second.
class MapeadorInput {
 public:
  // The user's map, or the game's own when there is none; null, and reported, when neither serves. A user's
  // map that doesn't read is kept under another name.
  static std::unique_ptr<MapeadorInput> Carga();

  // The value of MAPEADO_JVKEYS. Bindings that name something unknown are reported and left out.
  explicit MapeadorInput(const ElementoNotacion& mapeado);

  // The commands that an event starts, each once; none for most events. Valid until the next call. While the
  // player has the pad alone there are none.
  std::span<const OrdenJuego> Traduce(const EventoInput& evento);

  // True while all keys of one of the command's combinations are held.
  bool OrdenActiva(OrdenJuego orden) const;

  // What is held counts as of the last time a screen that takes commands said so. It clears it when it is
  // left.
  void PonEstado(const EstadoBotones& e) { estado = e; }

  // The keys of the command's first combination, for its tooltip: "CONTROL A"; empty without one.
  std::string TextoTeclas(OrdenJuego orden, bool entreComillas = false) const;

  std::string TextoLegible(OrdenJuego orden) const;  // the same for the player's eyes: "Ctrl+A"

  // A text in which {BOTON_SUMERGIR} has become the keys of that command. One without a key goes with its
  // brackets, or else with its sentence.
  std::string ConTeclas(std::string texto) const;

  // Whether those same keys start the other command, too, and come to this one first.
  bool VaAntes(OrdenJuego orden, OrdenJuego otra) const;

 private:
  struct Combinacion {
    std::vector<int> codigos;
    std::vector<int> bloqueos;  // held, they mean that a longer combination is meant
  };

  void Anade(const ElementoNotacion& enlace);
  void CalculaBloqueos();
  static bool Pulsado(int codigo, const EstadoBotones& estado);
  static bool Bloqueada(const Combinacion& combinacion, const EstadoBotones& estado);

  std::array<std::vector<Combinacion>, kNombresOrdenes.size()> combinaciones;
  std::vector<std::vector<OrdenJuego>> ordenesDeCodigo;
  std::vector<OrdenJuego> dadas;
  EstadoBotones estado;
};
