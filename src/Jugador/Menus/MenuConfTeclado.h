// The menu in which the player gives the panel's buttons their letters.
#pragma once

#include <string>
#include <vector>

#include "Medios/Input/ConfiguracionTeclas.h"
#include "Medios/Ventanas/V_Ventana.h"

class PantallaConMenu;

// At the left a row for each group of buttons that share a letter; at the right the buttons of each of the
// squad.
class MenuConfTeclado final : public V_Ventana {
 public:
  explicit MenuConfTeclado(PantallaConMenu& p) : pantalla(p) {}

  void Abre();
  void Guarda();  // called on leaving, if a key was changed; the new keys count at once
  void Restablece();
  void AsignaTecla(int codigo);  // to the row with the focus

  void Pinta(const AreaDibujo& areaPadre) override;
  void ProcesaRaton(const EventoInput& evento) override;
  bool ProcesaTecla(const EventoInput& evento) override;
  void RatonSale() override { arrastrada = nullptr; }

 private:
  // A part of the screen whose rows scroll.
  struct Lista {
    Rect sitio;
    int altoFila = 1, filas = 0, primera = 0;

    int Caben() const;
    void Desplaza(int a);
    void Ensena(int fila);
    Rect Fila(int fila) const;  // empty when the row is scrolled away
    Rect Barra() const;
  };
  struct Celda {
    const BotonConfigurable* boton;
    const Lista* lista;
    int fila, x;
  };
  struct Rotulo {
    size_t personaje;
    int fila;
  };

  void Coloca();
  void ColocaPanel();
  Rect Sitio(const Celda& celda) const;
  const Celda* CeldaEn(PuntoEntero2 p) const;
  int FocoEn(PuntoEntero2 p) const;  // -1: none
  void PonFoco(int nuevo);
  void Pulsa(PuntoEntero2 p);
  void Arrastra(int y);
  void Elige();

  void PintaLista(const AreaDibujo& area) const;
  void PintaPanel(const AreaDibujo& area) const;
  void PintaBarra(const AreaDibujo& area, const Lista& l) const;
  std::string ParaQue() const;
  void PintaPie(const AreaDibujo& area) const;

  PantallaConMenu& pantalla;
  ConfiguracionTeclas teclas;
  LibreriaGrafica contenedor;  // the buttons' pictures; a text stands in for a missing one
  bool cambiada = false;

  std::vector<int> grupos;
  Lista lista{{21, 100, 295, 320}}, panel{{330, 100, 290, 320}};
  PuntoEntero2 mayor;  // the width and height of the largest button's picture
  std::vector<Celda> celdas;
  std::vector<Rotulo> rotulos;

  int foco = 0;  // a row of the list, or one of the two buttons behind them
  PuntoEntero2 puntero;
  Lista* arrastrada = nullptr;  // the list whose scroll bar is being dragged
};
