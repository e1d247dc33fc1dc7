// Keeps a viewer near the box that encloses a 3D scenario, and near the point around which its views turn.
#pragma once

#include <optional>
#include <vector>

#include "Cuerpo/Escena/LimiteCamara.h"

// How a view sees what holds its camera: all in points of its flat picture.
struct EncierroCamara {
  enum class Clase {
    Caja,         // nothing but the box
    TiendeAGiro,  // the smaller the zoom, the nearer to the turning point; at the least one it stays there
    Circulo,      // around the turning point
    Polilinea     // the middle of the view runs on a line
  };

  Rect caja;
  std::optional<Punto2> giro{};       // the turning point
  std::optional<Rect> enteroHasta{};  // larger than life, the view must hold all of this
  Clase clase = Clase::Caja;
  float parametro = 0;              // the least zoom, or the circle's radius at zoom 1
  std::vector<Punto2> polilinea{};  // two points or more
};

class LimiteCaja final : public LimiteCamara {
 public:
  LimiteCaja(PuntoEntero2 pixels, EncierroCamara e) : LimiteCamara(pixels), encierro(std::move(e)) {}

  Encuadre Desplaza(const Encuadre& ahora, Punto2& d) const override;
  Encuadre PonZoom(const Encuadre& ahora, Punto2 centro, float zoom) const override;
  Encuadre Centra(const Encuadre& ahora, Punto2 centro, float zoom) const override;

  // After the view was turned. A camera that looked at the turning point goes on doing so.
  Encuadre CentraTrasGirar(Punto2 centro, float zoom, bool enGiro) const;
  bool EstaEnGiro(const Encuadre& ahora) const;

 private:
  Punto2 Medio() const;  // the turning point, else the box's middle
  float Acota(float zoom) const;
  float AcotaAcercandose(float ahora, float zoom, Punto2 centro) const;
  Punto2 EnCirculo(Punto2 esquina, float zoom) const;
  Punto2 Avanza(Punto2 esquina, Punto2 d, float zoom) const;

  EncierroCamara encierro;
};
