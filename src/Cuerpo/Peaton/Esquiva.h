// Has a walker step around the creatures in its way, and keep behind those who walk ahead of it.
#pragma once

#include "Cuerpo/Peaton/Calculos.h"

class MotorPeaton::Esquiva : Unidad {
 public:
  using Unidad::Unidad;

  // The circle that others keep out of: its radius, and how far ahead of the walker its centre lies.
  void SetHolgura(float radio, float adelanto) { distanciaEsquiva = radio, adelantoCentro = adelanto; }

  void Empieza(const Vector3& meta, const Vector3* siguiente);
  bool Desviado() const { return puntosEsquiva.desvio.has_value(); }
  const Vector3& Meta() const { return puntosEsquiva.meta; }

  // Aim the motor beside whoever stands across the way; the second only every third time.
  void EsquivaBichos(const PosicionMundo& desde);
  void ActualizaEsquiva(const PosicionMundo& desde);

  // Whoever stands on the goal itself isn't walked around. On an edge, the goal moves aside along it.
  void BuscaBichoEnDestino();
  void BuscaBichoBloqueante(const BordeSector& tramo);

  Punto2 FrenaTrasCompanero(Punto2 paso) const;
  void OlvidaAlDeDelante() { bichoDelante = nullptr; }

  void Serializa(FlujoMemoria& flujo);

  bool esquivaBichos = true;

  struct Circulo {
    Punto2 centro;
    float radio;
  };
  static Circulo CirculoDe(const Bicho& bicho);

 private:
  static void Avisa(Bicho* esquivado);
  template <class F>
  void CadaBichoCerca(Punto2 a, Punto2 b, F f) const;

  bool Activa() const;
  bool EsBichoObstaculo(Bicho& otro);
  bool EsBichoEnFranja(Bicho& otro, const BordeSector& tramo);
  bool Estorba(Bicho& otro, const MotorPeaton& suMotor);
  std::optional<Vector3> AjustaRodeoASector(const Circulo& circulo, const PosicionMundo& desde) const;
  std::optional<Punto2> PuntoDeApartarse(const Bicho& otro, const BordeSector& tramo) const;

  PuntosPorAndar puntosEsquiva;
  Vector3 puntoFinalTramo;
  std::optional<Vector3> puntoTrasTramo;
  int32_t ticksEsquiva = 3;
  float distanciaEsquiva = 12, adelantoCentro = 0;
  Ref<Bicho> bichoEsquivado;  // who stands on the goal
  Ref<Bicho> bichoCruzado;    // who stands across the way
  Ref<Bicho> bichoDelante;
};
