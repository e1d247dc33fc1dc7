// What the player sees while a mission starts and while a game is loaded or saved.
#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "Base/utils/AvanceCarga.h"
#include "Medios/LibreriaGrafica/LibreriaGrafica.h"

class AreaDibujo;
struct FichaMision;

enum class TablaCarga { Mision, Carga, Guardado };

// The work doesn't return to the frame loop, so the bar shows its own frames and keeps the window alive.
class BarraCarga {
 public:
  void Abre(TablaCarga tabla);
  // With the mission's title, and with the pictures that its FICHERO_PROGRESO names, which are shown in turn:
  //   [ .LIBRERIA NAME.GRL .IMAGENES ( FIRST SECOND ... ) ]
  void AbreMision(const FichaMision* ficha);
  void SetProgreso(EtapaCarga etapa, int porcentaje);
  void EfectoCierre();  // the picture fades to black
  void Cierra();

  float Parte() const { return parte; }  // the part of the work that is done, 0 to 1; it never goes back

  bool visible = true;

 private:
  void Empieza(TablaCarga nueva, std::string suTitulo);
  void LeeImagenes(const FichaMision& ficha);
  bool SeVe() const;
  void Muestra();
  void Pinta(const AreaDibujo& area) const;

  std::optional<TablaCarga> tabla;  // none while closed
  float parte = 0;
  int64_t mostrada = 0;  // when the bar last showed a frame
  std::string titulo;
  LibreriaGrafica libreria;
  std::vector<const Grafico*> imagenes;
};

extern BarraCarga* barraCarga;
