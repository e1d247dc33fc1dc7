#include "Cosas/Vehiculos/Sacudida.h"

#include <algorithm>
#include <cmath>
#include <string>

#include "Base/utils/Distancia.h"
#include "Base/utils/ElementoNotacion.h"
#include "Base/utils/FlujoMemoria.h"
#include "Base/utils/Matematica.h"
#include "Cosas/Vehiculos/Carroceria.h"
#include "Mundo/Bicho/Bicho.h"

namespace {

// How far from one tick to the other, 0 to 1.
double Avance(int32_t tick, int32_t desde, int32_t hasta) {
  return (static_cast<double>(tick) - desde) / (static_cast<double>(hasta) - desde);
}

// Rises from 0, ever more slowly, to reach parte at t = 1. The power is made of square roots, which unlike
// std::pow are the same on every machine.
float Subida(float parte, double t) {
  double raiz = std::max(1.0 - parte, 0.0), potencia = 1;
  for (int bit = 0; bit < 20; ++bit, t *= 2, raiz = std::sqrt(raiz))
    if (t >= 1) potencia *= raiz, t -= 1;
  return static_cast<float>(1 - potencia);
}

}  // namespace

Punto2 Sacudida::DireccionDeExplosion(const Bicho& casco, const Vector3& punto) {
  const Vector3 empuje = casco.GetPosicion() - punto;
  const float fuerza = std::clamp(1 - (Longitud(empuje) - 100) * 0.005f, 0.0f, 1.0f);
  const Punto2 hacia = geometria::Direccion(geometria::Rumbo(EnPlanta(empuje)) - casco.GetAngulo());
  return Punto2{-hacia.x, hacia.y} * fuerza;
}

void Sacudida::Lee(const ElementoNotacion& d) {
  const auto eje = [&d](const std::string& cual) {
    return Eje{d.GetReal("MAX_ANG_" + cual + "_DISPARO"), d.GetReal("TANTO_X_UNO_MAX_" + cual),
               d.GetReal("T_ETAPA2_AMP_INI_" + cual), d.GetReal("T_ETAPA2_AMP_FIN_" + cual)};
  };
  finales = {d.GetEntero("T_ETAPA0_DISPARO"), d.GetEntero("T_ETAPA1_DISPARO"),
             d.GetEntero("T_ETAPA2_DISPARO")};
  cabeceo = eje("LONG");
  alabeo = eje("TRAN");
  bordeAlSubir = {d.GetReal("VEHICULO_LARGURA_DETRAS"), d.GetReal("VEHICULO_ANCHURA_IZ")};
  bordeAlBajar = {d.GetReal("VEHICULO_LARGURA_DELANTE"), d.GetReal("VEHICULO_ANCHURA_DER")};
  pasoVaiven = d.GetReal("T_2_ANG");
  finalesRetroceso = {d.GetEntero("T_ETAPA0_RETROCESO_CANION"), d.GetEntero("T_ETAPA1_RETROCESO_CANION")};
  retrocesoMaximo = d.GetReal("MAX_RETROCESO");
  parteRetroceso = d.GetReal("RETROCESO_TANTO_X_UNO_MAX");
}

void Sacudida::Serializa(FlujoMemoria& flujo) {
  flujo.Campos(finales[0], finales[1], finales[2], pasoVaiven, bordeAlSubir, bordeAlBajar);
  for (Eje* e : {&cabeceo, &alabeo}) flujo.Campos(e->maximo, e->parte, e->vaivenInicial, e->vaivenFinal);
  flujo.Campos(finalesRetroceso[0], finalesRetroceso[1], retrocesoMaximo, parteRetroceso);
}

Sacudida::Etapa Sacudida::EtapaEn(int32_t tick) const {
  return tick < finales[0]   ? Etapa::SeVuelca
         : tick < finales[1] ? Etapa::Vuelve
         : tick < finales[2] ? Etapa::Oscila
                             : Etapa::Acabada;
}

float Sacudida::Inclinacion(const Eje& eje, int32_t tick) const {
  switch (EtapaEn(tick)) {
    case Etapa::SeVuelca: return eje.maximo * Subida(eje.parte, Avance(tick, 0, finales[0]));
    case Etapa::Vuelve: return eje.maximo * Subida(eje.parte, Avance(tick, finales[1], finales[0]));
    case Etapa::Oscila: {
      const double amplitud =
          eje.vaivenInicial + (eje.vaivenFinal - eje.vaivenInicial) * Avance(tick, finales[1], finales[2]);
      return static_cast<float>(
          -mates::SenoDe(mates::DeRadianes((static_cast<double>(tick) - finales[1]) * pasoVaiven)) *
          amplitud);
    }
    case Etapa::Acabada: break;
  }
  return 0;
}

Punto2 Sacudida::Inclinacion(int32_t tick, Punto2 direccion) const {
  return {Inclinacion(cabeceo, tick) * direccion.x, Inclinacion(alabeo, tick) * direccion.y};
}

float Sacudida::Alzada(Punto2 inclinacion) const {
  const auto [x, y] = inclinacion;
  return TangenteDeGrados(std::abs(x)) * (x >= 0 ? bordeAlSubir : bordeAlBajar).x +
         TangenteDeGrados(std::abs(y)) * (y >= 0 ? bordeAlSubir : bordeAlBajar).y;
}

float Sacudida::Retroceso(int32_t tick) const {
  const auto [atras, delante] = finalesRetroceso;
  if (tick < atras) return retrocesoMaximo * Subida(parteRetroceso, Avance(tick, 0, atras));
  return tick < delante ? retrocesoMaximo * parteRetroceso * static_cast<float>(Avance(tick, delante, atras))
                        : 0;
}
