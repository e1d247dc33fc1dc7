#include "Cosas/Vehiculos/Carroceria.h"

#include <algorithm>
#include <cmath>
#include <string>
#include <utility>

#include "Base/utils/Configuracion.h"
#include "Base/utils/ElementoNotacion.h"
#include "Base/utils/FlujoMemoria.h"
#include "Cuerpo/Animadores/ModeloArticulado.h"
#include "Cuerpo/Habitaculos/MarcoLocal.h"
#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Bicho/Motor.h"
#include "Mundo/Suelo/Escenario.h"

namespace {

float Limita(float valor, float tope) { return std::max(-tope, std::min(valor, tope)); }

// -1 to 1; a lock of 0 is reached by any turn.
float ParteDe(float valor, float tope) {
  return tope > 0 ? Limita(valor / tope, 1) : valor > 0 ? 1.0f : valor < 0 ? -1.0f : 0;
}

float Acerca(float valor, float meta, float paso) {
  return std::abs(meta - valor) > paso ? valor + std::copysign(paso, meta - valor) : meta;
}

float ArcoTangente(double y, double x) {
  return static_cast<float>(mates::ArcoTangente2(y, x) * 180 / mates::kPi);
}

}  // namespace

float TangenteDeGrados(float grados) {
  const Angulo a = mates::DeGrados(Limita(grados, 89));
  return static_cast<float>(mates::SenoDe(a) / mates::CosenoDe(a));
}

void LecturaMotor::Toma(const Bicho& vehiculo) {
  const Motor* motor = vehiculo.motor.get();
  if (!motor) return;
  const Punto2 antes = std::exchange(velocidad, motor->GetVectorVelocidad());
  propia = Girado(velocidad, 0 - vehiculo.GetAngulo());
  aceleracion = Girado(velocidad - antes, 0 - vehiculo.GetAngulo());
  rapidez = motor->GetVelocidad();
  factor = motor->GetFactorVelocidad();
  giro = EnGrados(motor->GetAngulo());
  deriva = EnGrados(geometria::Rumbo(propia));
}

void LecturaMotor::Serializa(FlujoMemoria& flujo) { flujo.Campo(velocidad); }  // the rest is taken anew

// --- Steering ---

void Volante::Lee(const ElementoNotacion& d) {
  giroDeTope = d.GetReal("VEL_ANG_REF_PORCENTAGE_GIRO_VOLANTE");
  paso = d.GetReal("VOLANTE_ACELERACION");
  derivaDeTope = {d.GetReal("VOLANTE_ANGULO_A_VEL_MAX"), d.GetReal("VOLANTE_ANGULO_A_VEL_MIN")};
  topeRuedas = {d.GetReal("RUEDAS_MAX_ANGULO_A_VEL_MIN"), d.GetReal("RUEDAS_MAX_ANGULO_A_VEL_MAX")};
}

void Volante::Serializa(FlujoMemoria& flujo) {
  flujo.Campos(posicion, giroDeTope, paso, derivaDeTope[0], derivaDeTope[1], topeRuedas[0], topeRuedas[1]);
}

void Volante::Actualiza(const LecturaMotor& motor, bool railes, bool deprisa) {
  float meta = posicion;
  if (motor.factor == 0) {
    meta = 0.5f;
  } else if (railes) {
    meta = (1 - ParteDe(motor.rapidez < 0 ? -motor.giro : motor.giro, giroDeTope)) / 2;
  } else if (std::abs(motor.rapidez) >= 0.5f) {
    const float deriva =
        std::abs(motor.deriva) <= 90 ? motor.deriva : std::copysign(180.0f, motor.deriva) - motor.deriva;
    meta = (1 + ParteDe(deriva, derivaDeTope[deprisa])) / 2;
  }
  posicion = Acerca(posicion, meta, paso);
}

float Volante::AnguloRuedas(bool deprisa) const { return (1 - 2 * posicion) * topeRuedas[deprisa]; }
float Volante::Rodadura(bool deprisa) const {
  return 1 - (deprisa ? 0.34f : 0.8f) * std::abs(2 * posicion - 1);
}

// --- Leaning ---

void Inercia::Lee(const ElementoNotacion& d, std::string_view eje) {
  maximo = d.GetReal("MAX_ANGULO_" + std::string(eje));
  paso = d.GetReal("ACELERACION_" + std::string(eje));
  factor = d.GetReal("FACTOR_" + std::string(eje));
}

void Inercia::Serializa(FlujoMemoria& flujo) { flujo.Campos(maximo, paso, factor, angulo, moviendose); }

void Inercia::Sigue(float aceleracion) {
  const float meta = Limita(factor * aceleracion, maximo);
  angulo = Acerca(angulo, meta, paso);
  moviendose = angulo != meta;
}

void Inercia::Salta(float aceleracion) {
  const float meta = Limita(factor * aceleracion, maximo), siguiente = angulo + std::copysign(paso, meta);
  moviendose = std::abs(meta) > paso && (meta > 0 ? siguiente <= meta : siguiente >= meta);
  angulo = moviendose ? siguiente : meta;
}

// --- Bobbing ---

void Mamboleo::Lee(const ElementoNotacion& d) {
  ondas = {{{d.GetReal("LONG_MAMBOLEO_ALFA", 134), d.GetReal("ALTURA_MAXIMA_MAMBOLEO_ALFA", 3.05f),
             mates::DeGrados(d.GetReal("VEL_MAMBOLEO_ALFA", 11.05f))},
            {d.GetReal("LONG_MAMBOLEO_BETA", 45), d.GetReal("ALTURA_MAXIMA_MAMBOLEO_BETA", 2.28f),
             mates::DeGrados(d.GetReal("VEL_MAMBOLEO_BETA", 8.59f))},
            {0, d.GetReal("ALTURA_MAXIMA_PLATAFORMA_MAMBOLEO", 2.28f),
             mates::DeGrados(d.GetReal("VEL_MAMBOLEO_VERTICAL", 11.48f))}}};
}

void Mamboleo::LeeDeBuque(const ElementoNotacion& d) {
  const auto onda = [&d](const std::string& cual) {
    return Onda{d.GetReal("LONG_MAMBOLEO_" + cual), d.GetReal("ALTURA_MAXIMA_BAMBOLEO_" + cual),
                mates::DeGrados(d.GetReal("VEL_MAMBOLEO_" + cual))};
  };
  ondas = {onda("ALFA"), onda("BETA"), onda("VERTICAL")};
  ondas[2].altura = d.GetReal("ALTURA_MAXIMA_PLATAFORMA");
}

void Mamboleo::Serializa(FlujoMemoria& flujo) {
  flujo.Campo(sostenido);
  for (Onda& onda : ondas) flujo.Campos(onda.brazo, onda.altura, onda.paso, onda.fase, onda.corre);
}

void Mamboleo::Empieza() {
  sostenido = true;
  for (Onda& onda : ondas)
    if (!std::exchange(onda.corre, true)) onda.fase = 0;
}

void Mamboleo::Avanza() {
  for (Onda& onda : ondas) {
    if (!onda.corre) continue;
    const Angulo antes = std::exchange(onda.fase, onda.fase + onda.paso);
    if (!sostenido && (antes ^ onda.fase) >> 31) onda.corre = false;
  }
}

void Mamboleo::OcultaEn(ModeloArticulado& modelo) const {
  const bool seVe = !configuracion || configuracion->nivel == 2;
  modelo.OcultaVaiven(
      seVe ? VaivenOculto{}
           : VaivenOculto{Cabeceo() * kRadianesPorGrado, Alabeo() * kRadianesPorGrado, Altura()});
}

float Mamboleo::Elevacion(const Onda& onda) {
  return onda.corre ? static_cast<float>(mates::SenoDe(onda.fase)) * onda.altura : 0;
}

float Mamboleo::Inclinacion(const Onda& onda) { return ArcoTangente(Elevacion(onda), onda.brazo); }

Vector3 Inclinado(const Vector3& p, Punto2 grados) {
  const Punto2 yz = Girado({p.y, p.z}, mates::DeGrados(-grados.y));
  const Punto2 xz = Girado({p.x, yz.y}, mates::DeGrados(grados.x));
  return {xz.x, yz.x, xz.y};
}

// --- The ground ---

Vector3 SueloBajoRueda(const Bicho& vehiculo, Punto2 rueda, float radio) {
  const auto [origen, propio] = vehiculo.GetLugar();
  float suma = 0;
  for (const float corrimiento : {-radio / 2, radio / 2}) {
    const Punto2 p = EnPlanta(origen) + Girado({rueda.x + corrimiento, rueda.y}, vehiculo.GetAngulo());
    if (const Sector* sector =
            propio ? propio->escenario->GetSectorDestino3D(EnPlanta(origen), {p.x, p.y, origen.z}, propio)
                   : nullptr)
      suma += sector->GetAltura(p) - origen.z;
  }
  return {rueda.x, rueda.y, suma / 2};
}

geometria::Plano Suma(const geometria::Plano& p, float pesoP, const geometria::Plano& q, float pesoQ) {
  return {p.a * pesoP + q.a * pesoQ, p.b * pesoP + q.b * pesoQ, p.c * pesoP + q.c * pesoQ};
}

geometria::Plano PlanoMedio(const Vector3& a, const Vector3& b, const Vector3& c, const Vector3& d) {
  using geometria::PlanoPorTresPuntos;
  geometria::Plano medio;
  for (const auto& plano : {PlanoPorTresPuntos(a, b, c), PlanoPorTresPuntos(a, b, d),
                            PlanoPorTresPuntos(c, d, a), PlanoPorTresPuntos(c, d, b)})
    if (plano) medio = Suma(medio, 1, *plano, 0.25f);
  return medio;
}

Punto2 CabeceoYAlabeo(const geometria::Plano& p) {
  return {ArcoTangente(p.a, std::sqrt(1 + p.b * p.b)), -ArcoTangente(p.b, std::sqrt(1 + p.a * p.a))};
}

void DibujoQuieto::Serializa(FlujoMemoria& flujo) { flujo.Campos(posicion, rumbo, ticks); }

void DibujoQuieto::Actualiza(Bicho& vehiculo, bool enReposo) {
  constexpr int32_t kTicks = 8;
  const bool quieto = enReposo && posicion == vehiculo.GetPosicion() && rumbo == vehiculo.GetAngulo();
  posicion = vehiculo.GetPosicion();
  rumbo = vehiculo.GetAngulo();
  ticks = quieto ? std::min(ticks, kTicks - 1) + 1 : 0;
  vehiculo.SetVisibleEnVisoresSinRegistro(ticks == kTicks);
}
