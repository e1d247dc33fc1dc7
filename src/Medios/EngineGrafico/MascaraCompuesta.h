// What the pieces of scenery in front of a drawn thing hide of it, put together.
#pragma once

#include <vector>

#include "Medios/EngineGrafico/PiezaMascara.h"
#include "Medios/LibreriaGrafica/MascaraGrafica.h"

// Pieces are not owned.
class MascaraCompuesta final : public MascaraGrafica {
 public:
  void AnadePieza(const PiezaMascara& pieza) {
    if (pieza.activa) piezas.push_back(&pieza);
  }
  // Those that meet the rectangle.
  void AnadePiezas(std::span<const PiezaMascara> otras, const Rect& r);
  void VaciaPiezas() { piezas.clear(); }

  void Vacia() override;
  void Posiciona(const Rect& r) override { sitio = r; }
  // Without pieces every other pixel is an edge.
  bool FilaMascara(int fila, int x, int cuenta, FilaDeMascara& bytes, int nivelPedido) override;
  bool FilaMascaraEscala(int fila, int x, int cuenta, FilaDeMascara& bytes, float) override {
    return FilaMascara(fila, x, cuenta, bytes, 0);
  }
  bool TienePiezas() const override { return !piezas.empty(); }
  Clase Tipo() const override { return Clase::Piezas; }
  std::unique_ptr<MascaraGrafica> TomaRecorte(const Rect& r, int) override;

 private:
  std::vector<const PiezaMascara*> piezas;
  Rect sitio;
};
