// The animated faces: those of the squad in the panel, and of whoever speaks in a briefing.
#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "Medios/EngineGrafico/GestorSecuencias3d.h"
#include "Medios/LibreriaGrafica/BancoGRL.h"

class AreaDibujo;

// One face on the screen. Not every frame brings a new picture, so it keeps the last.
struct RetratoAnimado {
  PasoCara ahora, antes;
  std::shared_ptr<const Grafico> grafico;
};

class RetratosAnimados {
 public:
  RetratosAnimados();
  void Serializa(FlujoMemoria& flujo) { secuencias.Serializa(flujo); }

  int Cara(std::string_view nombre) const;  // in any letter case; -1 for somebody who has none
  int BuscaAnimacion(int cara, std::string_view nombre) const {
    return secuencias.BuscaAnimacion(cara, nombre);
  }
  bool EnRelieve(int cara) const { return secuencias.EnRelieve(cara); }

  // The animation that the face shows from now on; one fades into the next. A face that lacks it shows its
  // first.
  void Pon(RetratoAnimado& retrato, int cara, int animacion) const;
  void Pinta(const AreaDibujo& area, PuntoEntero2 donde, RetratoAnimado& retrato);  // once a drawn frame

 private:
  BancoGRL planas;
  std::vector<std::string> nombres;  // a face's number is its place
  GestorSecuencias3d secuencias;
};
