// The window of every menu: a table's rows, one of which has the focus.
#pragma once

#include <optional>
#include <string>
#include <vector>

#include "Jugador/Menus/CampoTexto.h"
#include "Jugador/Menus/TablaMenu.h"
#include "Medios/Ventanas/V_Ventana.h"

// The pointer and the arrow keys move the same focus. Rows that don't fit scroll; the one that leads back
// always shows.
class VentanaMenu final : public V_Ventana {
 public:
  explicit VentanaMenu(PantallaConMenu& p) : pantalla(p) {}

  // conVuelta adds the row that leads back. Without a row to begin with, the first entry of a list or else
  // the first row that can be chosen has the focus.
  void Muestra(const TablaMenu& t, bool conVuelta, int conFoco = -1);
  void Refresca();                           // what the rows say may have changed
  void OlvidaPuntero() { puntero.reset(); }  // the menu comes up anew, under a pointer that nobody moves

  int Foco() const { return foco; }
  bool TomaTexto() const { return renglones[foco].fila->escribe != nullptr; }
  void Di(std::string texto) { dicho = std::move(texto); }  // below the rows, until the focus moves

  void Pinta(const AreaDibujo& areaPadre) override;
  void Actualiza() override;
  void ProcesaRaton(const EventoInput& evento) override;
  bool ProcesaTecla(const EventoInput& evento) override;
  void RatonSale() override { arrastra = false; }

 private:
  struct Renglon {
    const FilaMenu* fila = nullptr;
    int numero = 0;  // which entry of the row's list it shows
    EntradaMenu datos{};
  };

  int MejorFoco() const;
  void PonFoco(int renglon);
  void EnsenaFoco();  // scrolls to the row with the focus
  // Moves the focus to the first row that can be chosen, from this one on, by steps of 1 or -1 and around the
  // end.
  void Busca(int renglon, int paso);
  void Salta(int filas);  // so many rows at once, as far as the list goes
  void Desplaza(int filas);
  void Arrastra(int y);      // scrolls so that the bar's slider is there
  void Elige(int paso = 1);  // the row with the focus; a value goes so far on
  std::string Nota() const;

  int Alto() const { return tabla->grande ? 32 : 24; }
  int Caben() const;
  int Movibles() const { return static_cast<int>(renglones.size()) - vuelta; }
  Rect Columna() const;
  Rect Barra() const;                 // at the side of a list that scrolls; empty for any other
  Rect Sitio(int renglon) const;      // empty when it is scrolled away
  int RenglonEn(int x, int y) const;  // -1: none
  void PintaRenglon(const AreaDibujo& area, int renglon) const;

  PantallaConMenu& pantalla;
  const TablaMenu* tabla = nullptr;
  std::vector<Renglon> renglones;
  bool vuelta = false;
  int foco = -1, primero = 0;
  // The player has moved the focus. Until then it goes to the best row as soon as that is there.
  bool elegido = false;
  std::optional<PuntoEntero2> puntero;  // where the pointer was last
  bool arrastra = false;                // it holds the bar
  CampoTexto campo;                     // the text typed in the row with the focus
  std::string dicho;
  int frames = 0;
};
