#include "Cuerpo/Sentidos/GestorRastros.h"

#include <algorithm>
#include <iterator>

#include "Base/utils/FlujoMemoria.h"
#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Bicho/Motor.h"
#include "Mundo/Bicho/Referencias.h"
#include "Mundo/Mundo.h"

void GestorRastros::DejaRastro(Bicho& bicho, const PosicionMundo& donde, Punto2 velocidad, int32_t vida) {
  Rastro& rastro = *pendientes.emplace_back(std::make_unique<Rastro>());
  rastro.nombre = mundo->generadorTokens.NuevoToken("RASTRO");
  rastro.vida = vida;
  rastro.velocidad = velocidad;
  rastro.lugar = donde;
  rastro.bicho = &bicho;
}

bool GestorRastros::DejaRastroDeBicho(Bicho& bicho, int32_t vida) {
  if (!bicho.motor) return false;
  DejaRastro(bicho, bicho.GetLugar(), bicho.motor->GetVectorVelocidad(), vida);
  return true;
}

const Rastro* GestorRastros::BuscaRastro(std::string_view nombre) const {
  for (const auto& rastro : activos)
    if (IgualSinCaja(rastro->nombre, nombre)) return rastro.get();
  return nullptr;
}

void GestorRastros::Actualiza() {
  std::ranges::move(pendientes, std::back_inserter(activos));
  pendientes.clear();
  std::erase_if(activos, [](const auto& rastro) { return rastro->vida == 0; });
  for (const auto& rastro : activos)
    if (rastro->vida > 0) --rastro->vida;
}

void GestorRastros::Serializa(FlujoMemoria& flujo) {
  for (auto* lista : {&activos, &pendientes}) {
    lista->resize(flujo.Cuenta(lista->size(), sizeof(Vector3)));
    for (auto& rastro : *lista) {
      if (!rastro) rastro = std::make_unique<Rastro>();
      flujo.Nombre(rastro->nombre);
      flujo.Campos(rastro->vida, rastro->velocidad);
      ::Serializa(flujo, rastro->lugar);
      SerializaRef(flujo, rastro->bicho);
    }
  }
}
