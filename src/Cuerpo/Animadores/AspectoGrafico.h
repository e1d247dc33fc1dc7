// The glowing line around something in the scene, as it lights up, pulses and fades.
#pragma once

#include <cstddef>
#include <functional>
#include <vector>

#include "Base/utils/Tipos.h"
#include "Medios/LibreriaGrafica/Pixel565.h"

class GEItemDibujo;
class GEObjetoSilueta;
enum class LineaTapada;
struct ProyeccionVista;

// It shows what one player points at, so it is no part of the simulation, nor of saved games.
class AspectoGrafico {
 public:
  enum class Modo {
    Ninguno,
    Barrido,   // a bright row climbs up once
    Parpadeo,  // these three last until they are told to end
    Fundido,
    Fijo,
  };
  using Contorno = std::function<std::vector<Punto2>(const ProyeccionVista&)>;

  // While it is lit it is a part of the item, around an earlier part or around a polygon.
  AspectoGrafico(GEItemDibujo& i, size_t suya, size_t figura) : item(i), parte(suya), parteFigura(figura) {}
  AspectoGrafico(GEItemDibujo& i, Contorno c) : item(i), contorno(std::move(c)) {}

  void CambiaModo(Modo nuevo);  // does nothing when it is in that mode already
  void PonColor(Rgb c) { color = c; }
  void PonTapada(LineaTapada como) { tapada = como; }
  void Termina() { terminar = true; }  // ends the glow in the way of its mode

  bool Actualiza();  // once a tick; false when it is out
  int GetNivel() const;

 private:
  void CreaObjeto();
  bool Avanza();

  GEItemDibujo& item;
  size_t parte = 0, parteFigura = 0;
  Contorno contorno;
  GEObjetoSilueta* objeto = nullptr;  // the item's
  Modo modo = Modo::Ninguno;
  Rgb color;
  LineaTapada tapada{};
  bool terminar = false;
  int nivel = 0;  // below 0 while a pulse is fading
};
