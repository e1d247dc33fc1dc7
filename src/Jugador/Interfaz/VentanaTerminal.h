// The bar at the foot of the screen: who is selected, what he can do, the buttons for looking around, and a
// line of advice above it all.
#pragma once

#include <optional>
#include <string>
#include <vector>

#include "Medios/Input/OrdenesJuego.h"
#include "Medios/LibreriaGrafica/BancoGRL.h"
#include "Medios/Ventanas/V_Ventana.h"

class InterfazJuego;
class SubInterfaz;
struct ObjetoInventarioTipo;

class VentanaTerminal final : public V_Ventana {
 public:
  explicit VentanaTerminal(InterfazJuego& interfaz);

  void Recoloca();
  void RevisaFila();  // once a frame
  void Pinta(const AreaDibujo& areaPadre) override;
  void ProcesaRaton(const EventoInput& evento) override;
  std::string GetTexto() const override;  // for the button under the pointer

  static constexpr int kAlto = 52;

  struct Boton {
    Rect rect;
    std::string_view elemento;                   // its name in INTERFAZ.MSB
    const ObjetoInventarioTipo* tipo = nullptr;  // null for buttons that aren't items
    std::optional<OrdenJuego> orden;
    bool encendido = false;
    bool conTecla = true;  // false while its key presses another button
  };
  std::vector<Boton> Botones() const;
  std::optional<Boton> BotonBajoPuntero() const;
  std::string Rotulo(const Boton& boton) const;  // "Pistol"

 private:
  struct Aspecto {
    std::string elemento;
    const Grafico* grafico = nullptr;
    std::string idAyuda;
    std::string orden = {};
  };

  std::vector<Boton> BotonesObjetos() const;  // without a place yet
  std::vector<std::string_view> Puestos(const std::vector<Boton>& botones) const;
  void LeeAspectos();
  const Grafico* Carga(const std::string& libreria, std::string_view grafico);
  const Aspecto* AspectoDe(const Boton& boton) const;
  std::optional<PuntoEntero2> Raton() const;
  std::optional<Boton> BotonEn(PuntoEntero2 p) const;
  std::string Explica(const Boton& boton) const;
  void PintaSeleccion(const AreaDibujo& area) const;
  void PintaBoton(const AreaDibujo& area, const Boton& boton) const;
  void PintaConsejo(const AreaDibujo& areaPadre) const;

  InterfazJuego& interfaz;
  BancoGRL banco;
  const Grafico* fondo = nullptr;
  std::vector<Aspecto> aspectos;
  const SubInterfaz* mostrado = nullptr;  // in the last frame; only to be compared
};
