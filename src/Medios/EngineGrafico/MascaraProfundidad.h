// Hides what stands behind a 3D scenario's mesh: pixels that the mesh has nearer than the thing itself.
#pragma once

#include "Medios/LibreriaGrafica/MascaraGrafica.h"

class BloqueProfundidad;

class MascaraProfundidad final : public MascaraGrafica {
 public:
  // Where the thing stands and how far away it is there, as the block has it. It is upright: each row higher
  // is that much nearer. What lies lower lies on the ground before it. A flat thing is also that much farther
  // away with each column to the right.
  struct Pie {
    int fila = 0;
    float fondo = 0, subiendo = 0, bajando = 0;
    int columna = 0;
    float alLado = 0;
  };

  // The block must outlive it.
  MascaraProfundidad(const BloqueProfundidad& b, const Pie& p) : bloque(b), pie(p) {}

  void Posiciona(const Rect& r) override { sitio = r; }
  bool FilaMascara(int fila, int x, int cuenta, FilaDeMascara& bytes, int nivelPedido) override;
  bool FilaMascaraEscala(int fila, int x, int cuenta, FilaDeMascara& bytes, float escala) override;
  Clase Tipo() const override { return Clase::Profundidad; }
  // A threshold other than 0 takes the place of the distance.
  std::unique_ptr<MascaraGrafica> TomaRecorte(const Rect& r, int umbral) override;

 private:
  void Llena(int y, int64_t x, int64_t paso, int cuenta, FilaDeMascara& bytes) const;

  const BloqueProfundidad& bloque;
  Pie pie;
  Rect sitio;
};
