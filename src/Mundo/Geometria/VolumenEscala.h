// The volume of a ladder: its face when it stands, a strip along its top from behind, a box while it lies.
#pragma once

#include <array>

#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Geometria/VolumenesSolidos.h"

struct DatosEscala;

// Without its ladder it has no outline.
class Escala : public VolumenContorno {
 public:
  // Whenever the ladder is put up or taken down. False for an entity that is none, and for one that stands
  // without its top being above its foot.
  bool AsignaEscala(Bicho& bicho);
  bool EnExtremoSuperior(const ProyeccionVista& vista, PuntoEntero2 punto) const;

  bool Lee(const ElementoNotacion* definicion) override;
  void Serializa(FlujoMemoria& flujo) override;
  int32_t Tipo() const override { return 11; }
  void PonAngulo(Angulo a) override { angulo = a; }

  bool ContienePuntoEnVista(const ProyeccionVista& vista, PuntoEntero2 punto,
                            PuntoEntero2 referencia) const override;
  bool SolapaRectanguloEnVista(const ProyeccionVista& vista, const Rect& r,
                               PuntoEntero2 referencia) const override;
  std::vector<Punto2> ContornoSimpleEnVista(const ProyeccionVista& vista) const override;
  std::vector<Vector3> PuntosMuestra(const ProyeccionVista& vista) const override;
  float AlturaCentro() const override { return alto * 0.5f; }

 private:
  const DatosEscala* Datos() const;
  VolumenCilindro Bulto() const;
  Angulo Frente() const;
  bool SeVeLaCara(const ProyeccionVista& vista) const;
  std::array<Vector3, 4> Esquinas(const ProyeccionVista& vista, bool sinDesplegar) const;

  Ref<Bicho> escala;
  float medioAncho = 0, alto = 0;
  Angulo angulo = 0;
  bool dosCaras = false;
};

// A hook's rope is pointed at as a ladder is.
class Gancho final : public Escala {};
