// What binoculars tell of a soldier: his rank, his weapon and how much life he has left.
#pragma once

#include "Base/utils/ListaCircular.h"
#include "Medios/LibreriaGrafica/LibreriaGrafica.h"
#include "Medios/Ventanas/V_Ventana.h"

class Bicho;

class VentanaInfoPrismaticos final : public V_Ventana {
 public:
  VentanaInfoPrismaticos() : V_Ventana({}, kNivel) {}

  void PonBicho(Bicho* b);
  Bicho* GetBicho() const { return bicho; }
  void Coloca(PuntoEntero2 esquina);  // the window is as large as its background, which the first call loads
  void Pinta(const AreaDibujo& areaPadre) override;

 private:
  static constexpr int kNivel = 105;  // above all viewers

  void PintaBarraVida(const AreaDibujo& area) const;

  Ref<Bicho> bicho;
  LibreriaGrafica libreria;
  const Grafico *fondo = nullptr, *barra = nullptr;
  bool cargada = false;
};
