// Poses a person: tilts the body, bends it to the ground it lies on, and turns the torso to where it looks.
#pragma once

#include <array>
#include <cstdint>

#include "Cuerpo/Animadores/ModeloArticulado.h"
#include "Medios/EngineGrafico/ParametrosDibujo3d.h"

// It goes by the numbers that bones have in every human skeleton, not by their names.
class ArticulacionSoldado final : public ModificadorPose {
 public:
  enum Hueso { kRaiz = 0, kPelvis = 1, kCintura = 3, kTorso = 5, kNumHuesos };

  struct Giro {
    bool activo = false;
    bool relativo = false;  // added to the animation's; else it is the bone's rotation in the model
    Vector3 radianes;       // about each axis
  };

  bool QuiereParte(int parte) const override;
  void ColocaParte(int parte, PoseParte& pose, const PoseParte* padre, const ParteMalla& malla,
                   const ParteMalla* mallaPadre) const override;

  std::array<Giro, kNumHuesos> giros;
  std::optional<Vector3> pivoteAsiento;  // of the vehicle that he sits in, about which its body tilts
  float alturaAsiento = 0;               // how far the vehicle's body is raised
  VaivenOculto oculto;                   // of that body
  std::optional<Punto2> pivoteDerrape;   // of the car that he sits in, while that skids
  Angulo derrape = 0;
};

class ModeloSoldado final : public ModeloArticulado {
 public:
  const ModificadorPose* GetArticulacion() const override;
  void Serializa(FlujoMemoria& flujo) override;

  void BloqueaGiroTorso(bool bloquea) override;
  void SetPuntoMirada(bool mira) override;
  void SetGiroTorso(bool gira, Angulo giro) override;
  void SetInclinacionModelo(float cabeceo) override;
  void SetInclinacionesModelo(float cabeceo, float alabeo) override;
  void SetInclinacionesSuelo(float piernas, float tronco) override;
  void SetAsiento(const Vector3& pivote, float altura, float cabeceo, float alabeo) override;
  void OcultaVaiven(const VaivenOculto& vaiven) override { articulacion.oculto = vaiven; }
  void SetPivoteDerrape(Punto2 pivote) override { articulacion.pivoteDerrape = pivote; }
  void SetAnguloDerrape(Angulo a) override { articulacion.derrape = a; }
  void QuitaDerrape() override { articulacion.pivoteDerrape.reset(); }

 private:
  ArticulacionSoldado articulacion;
  bool giroBloqueado = false;
};
