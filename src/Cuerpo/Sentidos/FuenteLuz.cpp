#include "Cuerpo/Sentidos/FuenteLuz.h"

#include <algorithm>
#include <cmath>

#include "Base/utils/Distancia.h"
#include "Base/utils/FlujoMemoria.h"
#include "Cuerpo/Escena/GestorEscenarios.h"
#include "Medios/EngineGrafico/GELuz.h"
#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Bicho/ReferenciaPosicionBicho.h"
#include "Mundo/Mundo.h"
#include "Mundo/Suelo/Geometria.h"

namespace {

float Grados(Punto2 v) { return static_cast<float>(geometria::Rumbo(v) / mates::kUnidadesPorGrado); }
Punto2 Flecha(SombraLuz s) { return geometria::PuntoADistancia({}, s.elongacion, mates::DeGrados(s.angulo)); }

}  // namespace

FuenteLuz::FuenteLuz(std::string_view n, bool dibujada) : nombre(n), seDibuja(dibujada) {}
FuenteLuz::~FuenteLuz() = default;

void FuenteLuz::Coloca(int32_t en, const Vector3& desde, const Vector3& hasta, float ancho) {
  if (en != escenario) dibujo.reset();
  escenario = en;
  origen = desde;
  objetivo = hasta;
  radio = ancho;
  Recalcula();
}

void FuenteLuz::PonEncendida(bool si) {
  encendida = si;
  Recalcula();
}

// The flatter it falls, the further the ellipse reaches beyond its target.
void FuenteLuz::Recalcula() {
  const Punto2 rumbo = geometria::Direccion(geometria::Rumbo(EnPlanta(objetivo - origen)));
  semieje = radio + radio * GELuz::FactorLongitud(origen, objetivo) / 2;
  const Punto2 centro = EnPlanta(objetivo) + rumbo * (semieje - radio);
  const Punto2 alFoco = rumbo * std::sqrt(std::max(0.0f, semieje * semieje - radio * radio));
  focoCercano = centro - alFoco;
  focoLejano = centro + alFoco;

  const EscenarioGrafico* grafico = mundo->Graficos().GetEscenarioGrafico(escenario);
  if (!dibujo && seDibuja && encendida && grafico && grafico->fondo)
    dibujo = std::make_unique<GELuz>(*grafico->fondo, origen, objetivo, radio);
  if (!dibujo) return;
  dibujo->PonOrigen(origen);
  dibujo->PonDestino(objetivo);
  dibujo->PonSemiancho(radio);
  dibujo->PonEncendida(encendida);
}

std::vector<Vector3> FuenteLuz::Contorno(float semiejeMayor) const {
  constexpr int kPuntos = 20;
  const Punto2 centro = (focoCercano + focoLejano) * 0.5f, alFoco = focoLejano - centro;
  const float menor = std::sqrt(std::max(semiejeMayor * semiejeMayor - LongitudCuadrada(alFoco), 0.0f));
  const Punto2 u = geometria::Direccion(geometria::Rumbo(EnPlanta(objetivo - origen)));
  std::vector<Vector3> contorno;
  for (int i = 0; i < kPuntos; ++i) {
    const Punto2 p = geometria::Direccion(mates::DeGrados(360.0 * i / kPuntos));
    const Punto2 q = centro + u * (p.x * semiejeMayor) + Punto2{-u.y, u.x} * (p.y * menor);
    contorno.push_back({q.x, q.y, objetivo.z});
  }
  return contorno;
}

float FuenteLuz::SumaAFocos(const Vector3& p) const {
  return Longitud(EnPlanta(p) - focoCercano) + Longitud(EnPlanta(p) - focoLejano);
}

bool FuenteLuz::EnElipse(const Vector3& p, float semiejeMayor) const {
  return encendida && p.z <= origen.z && SumaAFocos(p) <= 2 * semiejeMayor;
}

SombraLuz FuenteLuz::Sombra(const Vector3& p, SombraLuz ambiente) const {
  constexpr float kMasLarga = 2;
  const Punto2 rayo = EnPlanta(p - origen);
  const float caida = origen.z - p.z;
  SombraLuz sombra{Grados(rayo), caida >= 0.001f ? std::min(Longitud(rayo), radio) / caida : kMasLarga};
  if (!EnZonaIluminada(p)) {
    const float t = (SumaAFocos(p) - 2 * semieje) / (2 * kPenumbra);
    const Punto2 mezcla = Flecha(ambiente) * t + Flecha(sombra) * (1 - t);
    sombra = {Grados(mezcla), Longitud(mezcla)};
  }
  sombra.elongacion = std::min(sombra.elongacion, kMasLarga);
  return sombra;
}

void FuenteLuz::VaciaListas() {
  bichos.clear();
  dummies.clear();
}

void FuenteLuz::Anota(Bicho& bicho, bool porDummy) { (porDummy ? dummies : bichos).emplace_back(&bicho); }

bool FuenteLuz::Contiene(const ReferenciaPosicionBicho& quien) const {
  const auto& lista = quien.GetContenedor() ? dummies : bichos;
  return quien.GetBicho() && std::count(lista.begin(), lista.end(), quien.GetBicho());
}

void FuenteLuz::Serializa(FlujoMemoria& flujo) {
  flujo.Nombre(nombre);
  flujo.Campos(seDibuja, encendida, escenario, radio, origen, objetivo);
  if (!flujo.Guarda()) Recalcula();
}
