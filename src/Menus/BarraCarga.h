// What the player sees while a mission starts and while a game is loaded or saved.
#pragma once

#include <cstddef>
#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "LibreriaGrafica/LibreriaGrafica.h"

class AreaDibujo;
struct FichaMision;

enum class TablaCarga { Mision, Carga, Guardado };

// Each table has some of these, in an order and with weights of its own.
enum class EtapaCarga {
  Fichero,
  Varios,
  Sectores,
  Escenarios,
  Bichos,
  ListasBichos,
  Entes,
  ListaEntes,
  Intendencia,
  Interfaz,
  Ventanas,
  Visores,
  Disco
};

// For long work: so many of the stage's steps are done. Nothing happens while no bar is open, or when its
// table has no such stage, so one routine can report for both saving and loading.
void AvanceCarga(EtapaCarga etapa, size_t hechos = 1, size_t total = 1);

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

  float Parte() const { return parte; }  // of the whole work, 0 to 1; it never goes back

  bool visible = true;

 private:
  void Empieza(TablaCarga nueva, std::string suTitulo);
  void LeeImagenes(const FichaMision& ficha);
  bool SeVe() const;
  void Muestra();
  void Pinta(const AreaDibujo& area) const;

  std::optional<TablaCarga> tabla;  // none while closed
  float parte = 0;
  int64_t mostrada = 0;  // when the last frame was
  std::string titulo;
  LibreriaGrafica libreria;
  std::vector<const Grafico*> imagenes;
};

extern BarraCarga* barraCarga;
