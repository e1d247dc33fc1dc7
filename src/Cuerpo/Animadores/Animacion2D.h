// An ".AN2" file in memory: named sequences of the pictures of one library, for flat things in the scene.
#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "Base/utils/Tipos.h"
#include "Medios/LibreriaGrafica/BancoGRL.h"
#include "Medios/LibreriaGrafica/ModoMezcla.h"

class ElementoNotacion;

struct SecuenciaSprite {
  using Fotograma = std::vector<const Grafico*>;  // one picture for each side that it can be seen from
  const Fotograma* GetFotograma(int i) const;     // null out of range
  int NumFotogramas() const { return static_cast<int>(fotogramas.size()); }

  Nombre32 nombre;
  bool ciclica = true;
  std::vector<Fotograma> fotogramas;
};

struct Animacion2D {
  static constexpr unsigned kAlFondo = 0x400;  // in its draw mode: it belongs to the background

  // False, and reported, when something is missing. The bank keeps its pictures.
  bool Lee(const ElementoNotacion& raiz, BancoGRL& librerias);

  std::string nombre;                       // the file's name within DATA\ANIMS
  std::vector<SecuenciaSprite> secuencias;  // at least one
  float velAvance = 1;                      // frames a tick
  float alturaPegotes = 0;                  // how high signs float above it
  unsigned modoDibujo = kSolido;
  bool conAmbiente = false;  // palette row 1 has its colours in the mission's mood
};

// The flat animations of the running mission: each file and each library is read once.
class CacheAnimaciones2D {
 public:
  // In any letter case; null, and reported, when it fails.
  const Animacion2D* Busca(std::string_view fichero);
  LibreriaGrafica* Libreria(const std::string& fichero) {  // likewise
    return librerias.CargaLibreria("DATA\\ANIMS\\GRL\\" + fichero);
  }

 private:
  BancoGRL librerias;
  std::vector<std::unique_ptr<Animacion2D>> animaciones;
};
