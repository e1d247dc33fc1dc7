// A character's backpack, and beside it the backpack of somebody whom he searches or who stands next to him.
#pragma once

#include <optional>
#include <vector>

#include "Cosas/Armas/CuadriculaMochila.h"
#include "Medios/LibreriaGrafica/BancoGRL.h"
#include "Medios/Ventanas/V_Ventana.h"
#include "Mundo/Ordenes/Orden.h"

// The window changes no backpack itself: it orders the character to.
class VentanaInventario final : public V_Ventana {
 public:
  // Without examinado it offers the companions within reach, one at a time.
  VentanaInventario(Bicho& dueno, Bicho* examinado, const std::vector<Bicho*>& equipo);

  void PonOtros(const std::vector<Bicho*>& equipo);  // keeps those of the squad who are within reach
  void Cierra();
  bool Cerrada() const { return cerrada; }

  void Pinta(const AreaDibujo& areaPadre) override;
  void ProcesaRaton(const EventoInput& evento) override;
  bool ProcesaTecla(const EventoInput& evento) override;

  enum Lado { kPropio, kAjeno };
  Rect Cuadricula(Lado lado) const;  // on the screen; empty when nobody is there
  static constexpr int kCelda = 38;

 private:
  struct Asido {
    Ref<Bicho> objeto;
    bool girado = false;
    PuntoEntero2 desde;  // where the pointer holds the thing, from the thing's corner
  };

  Bicho* Portador(Lado lado) const;
  Rect Tablero() const;
  Rect Area(Lado lado, const CuadriculaMochila::Registro& registro) const;
  Bicho* ObjetoEn(PuntoEntero2 p) const;
  Rect AreaAsido() const;
  struct Destino {
    Bicho* portador;
    CeldaMochila celda;
  };
  std::optional<Destino> DestinoAsido() const;
  Bicho* LoQueDroga() const;  // whom the dragged thing would drug, if it were let go here
  bool ValeSoltar() const;    // whether the dragged thing finds a place where the pointer is

  void Coge();
  void Suelta(bool unaParte);
  void Lleva(Bicho& objeto, const Destino& destino, bool unaParte);
  void PasaAlOtro(Bicho& objeto, bool unaParte);
  void Usa(Bicho& objeto);
  VerboOrden UsoAqui(const Bicho& objeto) const;  // of a thing of the owner's; NULO: none in this window
  void Ordena(VerboOrden verbo, Operandos operandos = {});

  void PintaLado(const AreaDibujo& area, Lado lado) const;
  void PintaObjeto(const AreaDibujo& area, const Bicho& objeto) const;
  void PintaAyuda(const AreaDibujo& area) const;
  std::string QueHacerCon(const Bicho& objeto) const;

  void OlvidaPerdido();

  Ref<Bicho> dueno, examinado;
  std::vector<Ref<Bicho>> otros;  // the first is shown
  std::optional<Asido> asido;
  PuntoEntero2 raton;
  bool cerrada = false;
  BancoGRL banco;
};
