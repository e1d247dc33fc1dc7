// The animated faces of the portraits. Each frame of a face is drawn once and then kept; where faces aren't
// 3D, each is a single picture.
#pragma once

#include <functional>
#include <memory>
#include <string_view>
#include <vector>

#include "Base/utils/Tipos.h"

class BancoGRL;
class CaraAnimada3d;
class FlujoMemoria;
class Grafico;

// Where a portrait is in one of a face's animations.
struct PasoCara {
  int cara = -1;  // -1: none
  int paso = 0, frame = 0;
  int fundido = 0;  // frames in which the step before still shows through; 5 as it begins
};

class GestorSecuencias3d {
 public:
  GestorSecuencias3d();
  ~GestorSecuencias3d();

  // Without DATA\ANIMS\SECUENCIAS3D.MSB there are none. The flat pictures are the bank's, which has to live
  // longer.
  void Carga(const std::function<int(std::string_view)>& idDeCara, const BancoGRL& banco);
  void Serializa(FlujoMemoria& flujo);  // how they are dressed

  // Once a drawn frame; both move on. Null: the portrait keeps the picture that it has.
  std::shared_ptr<const Grafico> GetGrafico(PasoCara& ahora, PasoCara& antes, float escala);

  // -1 for a face or a step that there isn't.
  int GetNumFotogramas(int cara, int paso) const;
  int BuscaAnimacion(int cara, std::string_view nombre) const;
  bool EnRelieve(int cara) const;                  // not one of the flat pictures
  PuntoEntero2 GetDesplazamiento(int cara) const;  // of its pictures in the portrait
  void PonAspecto(int cara, int aspecto);

 private:
  struct Secuencia;

  Secuencia* Busca(int cara) const;
  std::shared_ptr<const Grafico> Funde(Secuencia& s, PasoCara& ahora, PasoCara& antes);

  std::vector<std::unique_ptr<Secuencia>> secuencias;
  bool aMedias = false;  // only every other frame gets a new picture
};
