#include "Gente/Patrullas/OrdenPatrulla.h"

#include <algorithm>
#include <tuple>

#include "Base/utils/SerializaIndice.h"
#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Bicho/Referencias.h"

bool OrdenPatrulla::EsDeVigilancia() const {
  using enum TipoOrden;
  return tipo == Encanona || tipo == DaElAlto || tipo == Abate || tipo == Apresa || tipo == Observa;
}

float OrdenPatrulla::Velocidad() const {
  return velocidad != kVelocidadNormal ? velocidad : corre ? kCorriendo : kAndando;
}

float OrdenPatrulla::PasoAcotado(float paso) const {
  constexpr float kMargen = 1.18f;
  return paso > (corre ? 2.0f : 0.5f) ? std::min(paso, kMargen * (corre ? kCorriendo : kAndando)) : 0;
}

bool OrdenPatrulla::operator==(const OrdenPatrulla& otra) const {
  const auto campos = [](const OrdenPatrulla& o) {
    return std::tie(o.tipo, o.lugar, o.vigilado, o.vigilado.GetPosicion(), o.angulo, o.espera, o.velocidad,
                    o.corre, o.postura, o.pose.lugar, o.pose.angulo, o.pose.animacion1, o.pose.animacion2,
                    o.pose.porcentajeAnim2, o.carcel);
  };
  return objeto.Get() == otra.objeto.Get() && campos(*this) == campos(otra);
}

void OrdenPatrulla::Serializa(FlujoMemoria& flujo) {
  SerializaIndice(flujo, tipo, TipoOrden::AlCombate, "an order of a patrol");
  SerializaIndice(flujo, postura, Postura::BuscandoEnVentana, "a posture");
  ::Serializa(flujo, lugar);
  SerializaRef(flujo, objeto);
  vigilado.Serializa(flujo);
  flujo.Campos(angulo, espera, velocidad, corre, carcel);
  ::Serializa(flujo, pose.lugar);
  flujo.Campos(pose.angulo, pose.animacion1, pose.animacion2, pose.porcentajeAnim2);
}
