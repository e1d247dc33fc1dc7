// Volumes that take their shape from something else in the world. Without it they have no outline.
#pragma once

#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Suelo/Volumen.h"

class DatosFachada;
struct BordeSector;

// The face of the step along an edge; from behind, a strip along its top. Nothing hides it.
class Pared final : public VolumenContorno {
 public:
  bool Inicia(BordeSector& borde);  // false where the two floors cross
  BordeSector* GetBorde() const { return borde; }

  void Serializa(FlujoMemoria& flujo) override;
  int32_t Tipo() const override { return 8; }
  bool SolapaRectanguloEnVista(const ProyeccionVista&, const Rect&, PuntoEntero2) const override {
    return true;
  }
  std::vector<Punto2> ContornoSimpleEnVista(const ProyeccionVista& vista) const override;
  std::vector<Vector3> PuntosMuestra(const ProyeccionVista&) const override { return {}; }

 private:
  BordeSector* borde = nullptr;
};

// A thin box around a fence.
class VolumenValla final : public VolumenContorno {
 public:
  bool Inicia(Bicho& valla);  // false for an entity that is none

  void Serializa(FlujoMemoria& flujo) override;
  int32_t Tipo() const override { return 9; }
  bool SolapaRectanguloEnVista(const ProyeccionVista&, const Rect&, PuntoEntero2) const override {
    return true;
  }
  std::vector<Punto2> ContornoSimpleEnVista(const ProyeccionVista& vista) const override;

 private:
  Ref<Bicho> valla;
};

// A band from an entity to a point. It has no radius to be found by until its end is set again.
class VolumenLinea final : public VolumenContorno {
 public:
  void Inicia(Bicho& bicho, const Vector3& extremo);
  void PonExtremo(const Vector3& p);

  void Serializa(FlujoMemoria& flujo) override;
  int32_t Tipo() const override { return 10; }
  bool SolapaRectanguloEnVista(const ProyeccionVista&, const Rect&, PuntoEntero2) const override {
    return true;
  }
  std::vector<Punto2> ContornoSimpleEnVista(const ProyeccionVista& vista) const override;

 private:
  Ref<Bicho> bicho;
  Vector3 extremo;
};

// A facade from its front, where it is free to be climbed. Nothing hides it.
class VolumenFachada final : public Volumen {
 public:
  void Inicia(DatosFachada& fachada);
  DatosFachada* GetFachada() const { return fachada; }

  void Serializa(FlujoMemoria& flujo) override;
  int32_t Tipo() const override { return 14; }
  bool ContienePuntoEnVista(const ProyeccionVista& vista, PuntoEntero2 punto, PuntoEntero2) const override;
  bool SolapaRectanguloEnVista(const ProyeccionVista& vista, const Rect& r, PuntoEntero2) const override;
  std::vector<Punto2> ContornoSimpleEnVista(const ProyeccionVista& vista) const override;
  std::vector<Punto2> ContornoEnVista(const ProyeccionVista& vista) const override;
  std::vector<Vector3> PuntosMuestra(const ProyeccionVista&) const override { return {}; }

 private:
  DatosFachada* fachada = nullptr;
};
