// The panel of one character. It keeps what he has in hand while the player is busy with others.
#pragma once

#include <optional>

#include "Jugador/Interfaz/SubInterfaz.h"
#include "Jugador/Visores/CamaraVisor.h"

// How far he is with a charge, a bomb or a mine. With one in hand, a click says
//                       on what he can use           on the ground
//   Libre               where to lay it              where to lay it
//   DeCamino, Poniendo  to use that once it lies     where to go once it lies
//   JuntoAUnaQueCorre   to use that                  where to go; beyond its reach, where to lay the next
// On his way a further click on the place itself changes nothing, but a double one makes him run. Whoever
// takes a charge in hand anew there says with a click on the ground where to lay it instead.
enum class FaseCarga { Libre, DeCamino, Poniendo, JuntoAUnaQueCorre };

class SubInterfazBicho final : public SubInterfaz {
 public:
  explicit SubInterfazBicho(Bicho* personaje);

  std::vector<Bicho*> GetMiembros() const override;
  Bicho* GetBicho() const override;  // null once the character isn't a player's any more

  void Actualiza() override;
  void Serializa(FlujoMemoria& flujo) override;

  bool AceptaZona(const Area& zona) const override;
  bool EsObjetivo(Bicho& cosa) const override;
  Cursor GetCursor(const InfoPuntero& info) const override;
  Cursor GetCursorDeMarcha(const InfoPuntero& info, Cursor suyo) const override;
  std::string_view Consejo(Cursor cursor, Bicho* senalado) const override;
  void RatonEnMundo(const EventoEnVisor& e) override;

  std::span<const ObjetoInventarioTipo> Tipos() const override { return TiposObjeto(); }
  void Deselecciona() override;
  bool PulsaBoton(OrdenJuego orden) override;
  bool ConHerramienta() const override { return Elegida() != Herramienta::Ninguna; }
  bool SoloAndaria(const InfoPuntero& info) const override;
  bool ActuaSobre(const InfoPuntero& info) const override;
  Orden OrdenAlClic(const InfoPuntero& info) const;  // what a click there would tell him to do
  FaseCarga GetFaseCarga() const { return fase; }

  // The side from which the player has last looked at him. It says nothing of another scenario.
  struct {
    int escenario = -1;
    AngulosCamara angulos;
  } camara;

 private:
  bool PuedeGuardar() const override;
  bool PuedeCoger() const override;
  Operandos Con(VerboOrden verbo) const override;
  bool OrdenSinObjeto(OrdenJuego orden);  // false for the command of an item
  Herramienta Elegida() const;
  const HerramientaAccion* EnMano() const;  // the tool of Elegida, while the character can use it where he is
  bool AbreLasManos(const InfoPuntero& info) const;
  bool DejaLaCarga(const InfoPuntero& info) const;
  const HerramientaAccion& Actual(const InfoPuntero& info) const;
  // A passenger with empty hands points at where to go: a click is for whoever drives him. When that is
  // nobody, he is told so over the water only: ashore he gets out.
  bool PideRumbo(const InfoPuntero& info) const;
  bool Responde(const InfoPuntero& info) const;  // whether a click does anything there

  Ref<Bicho> bicho;
  Herramienta suelta = Herramienta::Ninguna;  // chosen by a key, without an item
  // Suelta has been used: it goes as soon as the pointer leaves its target.
  bool yaUsada = false;
  FaseCarga fase = FaseCarga::Libre;  // a frame ago
  // What his last click has him lay a charge at, until he takes another in hand. No thing: free ground.
  struct Blanco {
    Ref<Bicho> cosa;
    Vector3 sitio;
  };
  std::optional<Blanco> blanco;
  // A click made in the middle of a jump, when he heeds no order but to walk.
  struct Clic {
    TipoInput tipo;
    uint8_t modificadores;
    InfoPuntero info;
  };
  std::optional<Clic> aplazado;
};
