#include "Cosas/Armas/GestorDisparo.h"

#include "Base/utils/ParametrosGlobales.h"
#include "Base/utils/SerializaIndice.h"

namespace {

TicksArma Tiempos(TipoArma arma) {
  switch (GetFilaTipoArma(arma).familia) {
    case FamiliaArma::Pistola: return parametrosGlobales->pistola;
    case FamiliaArma::Fusil: return parametrosGlobales->rifle;
    case FamiliaArma::Metralleta: return {3, {5, 20, 35}};
    case FamiliaArma::Arpon: return {30, {20, 20, 20}};
    case FamiliaArma::Bazooka:
    case FamiliaArma::Granadero: return {30, {35, 35, 35}};
    default: return {};
  }
}

int32_t TicksApuntando(TipoArma arma, TiempoApuntado tiempo) {
  return Tiempos(arma).apuntar[static_cast<size_t>(tiempo)];
}

int32_t TicksDisparando(TipoArma arma) {
  return arma == TipoArma::Ninguna ? 0 : arma == TipoArma::AlemanZ ? 8 : 4;
}

}  // namespace

void GestorDisparo::Apunta(TipoArma nueva) {
  arma = nueva;
  if (const int32_t apuntando = TicksApuntando(arma, tiempo); recarga > apuntando)
    Entra(Estado::Esperando, recarga - apuntando);
  else
    EmpiezaAApuntar();
}

void GestorDisparo::EmpiezaAApuntar() {
  if (const int32_t apuntando = TicksApuntando(arma, tiempo); apuntando > 0)
    Entra(Estado::Apuntando, apuntando);
  else
    Entra(Estado::Disparando, TicksDisparando(arma));
}

void GestorDisparo::Actualiza() {
  if (recarga > 0) --recarga;
  if (restan > 0) {
    --restan;
    return;
  }
  switch (estado) {
    case Estado::Listo: break;
    case Estado::Esperando: EmpiezaAApuntar(); break;
    case Estado::Apuntando: Entra(Estado::Disparando, TicksDisparando(arma)); break;
    case Estado::Disparando:
      estado = Estado::Listo;
      recarga = ticksRecarga.value_or(Tiempos(arma).recarga);
      break;
  }
}

void GestorDisparo::Serializa(FlujoMemoria& flujo) {
  SerializaIndice(flujo, estado, Estado::Disparando, "a phase of a shot");
  SerializaIndice(flujo, arma, TipoArma::ChusmaGranada, "a weapon");
  SerializaIndice(flujo, tiempo, TiempoApuntado::Largo, "a time to aim");
  flujo.Campos(restan, recarga);
}
