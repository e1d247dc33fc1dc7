// The rings under whoever is selected, and the signs over people's heads.
#pragma once

#include <array>
#include <cstdint>
#include <string>
#include <vector>

#include "Base/utils/Tipos.h"
#include "Medios/LibreriaGrafica/LibreriaGrafica.h"
#include "Medios/LibreriaGrafica/ModoMezcla.h"

class GEItemDibujo;

enum class MarcaSeleccion : int32_t { Ninguna, Solo, EnGrupo };

// The values 1 to 20 are a countdown, each with the picture that is named after it.
enum class IconoExpresion : int32_t { Ninguno, Admiracion = 21, Interrogacion, Sorpresa, Atontado, Dormido };
inline constexpr int kNumIconosExpresion = 26;

// The library of DATA\INTERFAZ that holds them and the panel. There may be another for a pad alone.
std::string FicheroTerminal();

// Everybody's sign of one kind shows the same picture at a time.
class IconosExpresion {
 public:
  struct Imagen {
    const Grafico* grafico = nullptr;  // null for none, and where the library lacks it
    ModoMezcla modo = kSolido;
  };
  Imagen GetSpriteActual(MarcaSeleccion marca);
  Imagen GetSpriteActual(IconoExpresion icono);
  const Grafico* ContornoLupa();  // of a sniper's sight; null where the game has none

  void Avanza() { ++ticks; }

 private:
  static constexpr size_t kFilas = 27;

  void Inicia();
  Imagen DeFila(size_t fila);

  LibreriaGrafica libreria;
  std::array<std::vector<const Grafico*>, kFilas> filas;  // empty until somebody asks
  size_t ticks = 0;
};

// Makes it that part of an item, at a place in the item's own frame; without a picture the part goes.
void PonIcono(GEItemDibujo& item, size_t parte, const IconosExpresion::Imagen& imagen, const Vector3& sitio);
