// A lamp that lights the ground of a background at night, for as long as it lives.
#pragma once

#include "Base/utils/Tipos.h"

class GEFondo3D;
class GEItemDibujo;
class GEObjetoConoLuz;

class GELuz {
 public:
  // From a point to another one on the ground. The background has to live longer.
  GELuz(GEFondo3D& f, const Vector3& desde, const Vector3& hasta, float ancho);
  ~GELuz();
  GELuz(const GELuz&) = delete;
  GELuz& operator=(const GELuz&) = delete;

  void PonOrigen(const Vector3& p);
  void PonDestino(const Vector3& p);
  void PonSemiancho(float w);

  void PonEncendida(bool si);
  bool EstaEncendida() const;

  // How much longer than wide the light is: the flatter it falls, the more.
  static float FactorLongitud(const Vector3& origen, const Vector3& destino);

 private:
  void Actualiza();

  GEFondo3D& fondo;
  GEItemDibujo& item;
  GEObjetoConoLuz* cono;
  Vector3 origen, destino;
  float semiancho;
};
