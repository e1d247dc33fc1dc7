#include "Cosas/Vehiculos/Maniobra.h"

#include <algorithm>
#include <cmath>
#include <optional>

#include "Cuerpo/Motores/MotorOrugas.h"
#include "Cuerpo/Motores/MotorRuedas.h"
#include "Cuerpo/Motores/Rumbos.h"
#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Mundo.h"
#include "Mundo/Suelo/Escenario.h"

namespace {

constexpr float kPaso = 8;  // of a drive in thought
using mates::kMediaVuelta;

struct Parada {
  PosicionMundo lugar;
  Angulo angulo = 0;
};
using Ruta = std::vector<PosicionMundo>;

class Tanteo {
 public:
  Tanteo(const Bicho& v, float velocidad) : vehiculo(v), motor(*v.motor) {
    if (const auto* ruedas = dynamic_cast<const MotorRuedas*>(&motor))
      giroPorPaso = mates::DeGrados(ruedas->GetManiobrabilidad() * kPaso);
    else
      giroPorPaso = mates::DeUnidades(motor.GetVelocidadGiro() * kPaso / std::max(velocidad, 1.0f));
    orugas = dynamic_cast<const MotorOrugas*>(&motor);
    for (const Bicho* otro : mundo->Conjunto(CHOC))
      if (otro != &vehiculo && otro->motor && otro->motor->Solido() &&
          otro->tipoColision <= TipoColision::Vehiculo)  // people leap aside or are run over
        otros.push_back(otro);
  }

  Ruta Hasta(const PosicionMundo& meta) const {
    const Parada aqui{vehiculo.GetLugar(), vehiculo.GetAngulo()};
    if (Parada p = aqui; Conduce(p, meta)) return {meta};
    const PosicionMundo fin = DondeCabe(meta);
    if (const Ruta ruta = Rodeando(aqui, fin); !ruta.empty()) return ruta;
    for (const float delante : {-60.0f, -120.0f, 60.0f}) {  // first it makes room for itself
      const auto sitio = Junto(aqui, delante, 0);
      Parada p = aqui;
      if (!sitio || !Conduce(p, *sitio)) continue;
      Ruta ruta = Rodeando(p, fin);
      if (ruta.empty()) continue;
      ruta.insert(ruta.begin(), *sitio);
      return ruta;
    }
    return {meta};
  }

 private:
  // So far before it, and to its left.
  static std::optional<PosicionMundo> Junto(const Parada& p, float delante, float izquierda) {
    const Punto2 u = geometria::Direccion(p.angulo);
    const Punto2 donde = EnPlanta(p.lugar.punto) + u * delante + Punto2{-u.y, u.x} * izquierda;
    Sector* const sector = p.lugar.sector ? p.lugar.sector->escenario->GetSectorEnPunto(donde) : nullptr;
    if (!sector) return std::nullopt;
    return PosicionMundo{sector->EnSuelo(donde), sector};
  }

  // Straight there, or by a point beside the place where it gets stuck, with the smallest detour. Empty:
  // neither.
  Ruta Rodeando(const Parada& desde, const PosicionMundo& fin) const {
    Parada atasco = desde;
    if (Conduce(atasco, fin)) return {fin};
    atasco.angulo = geometria::Rumbo(EnPlanta(fin.punto - desde.lugar.punto));
    for (float lado = 14; lado <= 112; lado += 14)
      for (const float izquierda : {lado, -lado})
        for (const float delante : {0.0f, -40.0f, -80.0f, 40.0f, 80.0f}) {
          const auto via = Junto(atasco, delante, izquierda);
          Parada p = desde;
          if (via && Cabe({*via, atasco.angulo}) && Conduce(p, *via) && Conduce(p, fin)) return {*via, fin};
        }
    return {};
  }

  // At the goal, or as near to it as there is room.
  PosicionMundo DondeCabe(const PosicionMundo& meta) const {
    const Angulo rumbo = geometria::Rumbo(EnPlanta(meta.punto - vehiculo.GetPosicion()));
    if (Cabe({meta, rumbo})) return meta;
    for (float lejos = 8; lejos <= 48; lejos += 8)
      for (int octavo = 0; octavo < 8; ++octavo)
        if (const auto p = Junto({meta, mates::DeGrados(45 * octavo)}, lejos, 0); p && Cabe({*p, rumbo}))
          return *p;
    return meta;
  }

  bool Cabe(const Parada& p) const {
    if (--pasos < 0) return false;
    const PoseMotor pose{p.angulo, 0, p.lugar, {}};
    return motor.FormaCabe(*vehiculo.forma, p.lugar, p.angulo) &&
           std::ranges::none_of(otros, [&](const Bicho* otro) { return motor.ChocaConBicho(pose, *otro); });
  }

  // As its motor drives, but in longer steps. If it gets stuck, p is where.
  bool Conduce(Parada& p, const PosicionMundo& fin) const {
    constexpr float kCerca = 10;
    const auto falta = [&] { return EnPlanta(fin.punto - p.lugar.punto); };
    if (orugas && LongitudCuadrada(falta()) <= MotorOrugas::kYaEsta * MotorOrugas::kYaEsta) return true;
    const bool atras = geometria::Separacion(p.angulo, geometria::Rumbo(falta())) > mates::DeGrados(90);
    const auto rumbo = [&] { return geometria::Rumbo(falta()) + (atras ? kMediaVuelta : 0); };
    bool acercandose = false;
    for (float antes = LongitudCuadrada(falta()); antes > kCerca * kCerca;) {
      Parada q = p;
      float largo = atras ? -kPaso : kPaso;
      if (orugas) largo *= static_cast<float>(std::abs(mates::CosenoDe(rumbo() - p.angulo)));
      const Punto2 desde = EnPlanta(p.lugar.punto), hasta = desde + geometria::Direccion(p.angulo) * largo;
      Sector* const sector =
          p.lugar.sector->escenario->GetSectorAlFinalDeSegmento(desde, hasta, p.lugar.sector);
      if (!sector) return false;
      q.lugar = {sector->EnSuelo(hasta), sector};
      q.angulo = geometria::Acerca(p.angulo, rumbo(), giroPorPaso);
      if (!Cabe(q)) return false;
      p = q;
      const float queda = LongitudCuadrada(falta());
      if (acercandose && queda > antes) return false;  // it circles round the point
      acercandose |= queda < antes;
      antes = queda;
    }
    return true;
  }

  const Bicho& vehiculo;
  const Motor& motor;
  Angulo giroPorPaso = 0;
  bool orugas = false;
  mutable int pasos = 1000;  // that it may still think of: a click mustn't take long
  std::vector<const Bicho*> otros;
};

}  // namespace

std::vector<PosicionMundo> PlaneaManiobra(const Bicho& vehiculo, const PosicionMundo& meta, float velocidad) {
  const Motor* const motor = vehiculo.motor.get();
  const bool rueda = dynamic_cast<const MotorRuedas*>(motor) || dynamic_cast<const MotorOrugas*>(motor);
  if (!rueda || !vehiculo.forma || !vehiculo.GetSector() || !meta.sector) return {meta};
  return Tanteo(vehiculo, velocidad).Hasta(meta);
}
