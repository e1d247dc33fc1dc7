// What a script forbids a viewer's camera for a while, beyond what its scenario does.
#pragma once

#include <cstdint>
#include <optional>

#include "Base/utils/Tipos.h"

class FlujoMemoria;

struct RangoZoom {
  float minimo = 0, maximo = 0;
  bool Contiene(float zoom) const { return zoom >= minimo && zoom <= maximo; }
};

struct LimitesProgramados {
  // The middle of the view stays in a rectangle around where it was, and it zooms out no further.
  struct Lados {
    Rect rect;  // relative to the centre
    Punto2 centro;
    Vector3 pivote;  // the ground at the centre
    float zoomSuelo = 0;
  };
  // What holds once a zoom has come to its end. Until then the camera does nothing else.
  struct Pendientes {
    std::optional<Rect> lados{};
    std::optional<RangoZoom> zoom{};
    int32_t camarasVedadas = 0;  // as PonMascaraCamaras takes them
  };

  Punto2 Recorta(Punto2 centro, Punto2 d) const;  // how much of a move is allowed
  bool AdmiteZoom(float z) const { return (!lados || z >= lados->zoomSuelo) && (!zoom || zoom->Contiene(z)); }
  bool AdmiteCamara(int i) const { return i >= 8 || !(camarasVedadas >> i & 1); }
  void Serializa(FlujoMemoria& flujo);

  std::optional<Lados> lados;
  std::optional<RangoZoom> zoom;
  uint8_t camarasVedadas = 0;  // a bit for each
  std::optional<Pendientes> pendientes;
};
