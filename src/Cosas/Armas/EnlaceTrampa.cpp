#include "Cosas/Armas/EnlaceTrampa.h"

#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Bicho/Referencias.h"

void EnlaceTrampa::Atiende(Bicho& explosivo, CodigoMensaje codigo, ParametroMensaje parametro) {
  using enum CodigoMensaje;
  if (codigo == DESENGANCHADO_DE_TRAMPA) trampa = nullptr;
  if (codigo != ENGANCHADO_A_TRAMPA && codigo != METIDO_EN_CONTENEDOR) return;
  if (trampa) trampa->Mensaje(SUELTA_EXPLOSIVO, explosivo);
  trampa = codigo == ENGANCHADO_A_TRAMPA ? parametro.Como<Bicho>() : nullptr;
}

void EnlaceTrampa::Gastado() const {
  if (trampa) trampa->Mensaje(CodigoMensaje::EXPLOSIVO_GASTADO);
}

void EnlaceTrampa::Serializa(FlujoMemoria& flujo) { SerializaRef(flujo, trampa); }
