// A torch, a bulb or a searchlight: the ellipse that it lights on the ground, and the shadows that it casts.
#pragma once

#include <cstdint>
#include <memory>
#include <string_view>
#include <vector>

#include "Base/utils/ListaCircular.h"
#include "Base/utils/Tipos.h"

class Bicho;
class FlujoMemoria;
class GELuz;
class ReferenciaPosicionBicho;

struct SombraLuz {
  float angulo = 0;      // in degrees
  float elongacion = 0;  // its length for each unit of height
};

class FuenteLuz : public Referible {
 public:
  FuenteLuz(std::string_view nombre, bool seDibuja);  // switched off, and nowhere
  ~FuenteLuz();

  void Coloca(int32_t escenario, const Vector3& desde, const Vector3& hasta, float radio);  // across the beam
  void PonPosicion(const Vector3& desde) { Coloca(escenario, desde, objetivo, radio); }
  void PonObjetivo(const Vector3& hasta) { Coloca(escenario, origen, hasta, radio); }
  void PonEncendida(bool si);

  const Nombre32& GetNombre() const { return nombre; }
  int32_t GetEscenario() const { return escenario; }
  bool Encendida() const { return encendida; }
  const Vector3& GetOrigen() const { return origen; }
  const Vector3& GetObjetivo() const { return objetivo; }
  std::vector<Vector3> ContornoZona() const { return Contorno(semieje); }  // at the height of its target
  std::vector<Vector3> ContornoPenumbra() const { return Contorno(semieje + kPenumbra); }

  // Nothing above the light is; the penumbra includes the lit zone.
  bool EnZonaIluminada(const Vector3& p) const { return EnElipse(p, semieje); }
  bool EnPenumbra(const Vector3& p) const { return EnElipse(p, semieje + kPenumbra); }
  // Across the penumbra it turns into the scenario's own shadow.
  SombraLuz Sombra(const Vector3& p, SombraLuz ambiente) const;

  // --- Who stands in it, himself or with his dummy: found anew in every tick ---
  void VaciaListas();
  void Anota(Bicho& bicho, bool porDummy);
  bool Contiene(const ReferenciaPosicionBicho& quien) const;

  void Serializa(FlujoMemoria& flujo);

 private:
  static constexpr float kPenumbra = 40;

  void Recalcula();
  std::vector<Vector3> Contorno(float semiejeMayor) const;
  float SumaAFocos(const Vector3& p) const;
  bool EnElipse(const Vector3& p, float semiejeMayor) const;

  Nombre32 nombre;
  bool seDibuja, encendida = false;
  int32_t escenario = -1;
  Vector3 origen, objetivo;
  float radio = 0;

  float semieje = 0;
  Punto2 focoCercano, focoLejano;
  std::unique_ptr<GELuz> dibujo;
  std::vector<Ref<Bicho>> bichos, dummies;
};
