// The faces of the player's characters, in a row at the top of the screen.
#pragma once

#include <functional>
#include <map>
#include <string>

#include "Jugador/Interfaz/RetratosAnimados.h"
#include "Medios/Ventanas/V_Ventana.h"

class InterfazJuego;

class VentanaCaras final : public V_Ventana {
 public:
  explicit VentanaCaras(InterfazJuego& interfaz);

  void Recoloca();
  void Pinta(const AreaDibujo& areaPadre) override;
  void ProcesaRaton(const EventoInput& evento) override;
  std::string GetTextoAyuda(int x, int y) const override;
  Cosa ConviertePunto(int x, int y) const override;

  // The size of a face with its bar of life.
  static constexpr int kAncho = 44, kAlto = 56, kPaso = kAncho + 3;
  static constexpr int kMargen = 6, kBajo = kMargen + kAlto;  // where the row ends

 private:
  void PintaCara(const AreaDibujo& area, const Bicho& bicho, size_t numero);
  void PintaAnimada(const AreaDibujo& area, const Bicho& bicho, int cara);

  InterfazJuego& interfaz;
  int paso = kPaso;
  std::map<std::string, RetratoAnimado, std::less<>> animadas;  // by token
};
