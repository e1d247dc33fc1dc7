// Keeps a viewer inside an outline that was drawn around the good part of a scenario's picture.
#pragma once

#include <array>
#include <optional>
#include <vector>

#include "Cuerpo/Escena/LimiteCamara.h"

// A view that runs into the outline slides along it. One that doesn't fit goes to the next larger zoom level
// in which it does, or stays where it was.
class LimiteContorno final : public LimiteCamara {
 public:
  LimiteContorno(PuntoEntero2 pixels, std::vector<Punto2> contorno);  // listed in either direction
  bool Vacio() const { return contorno.empty(); }                     // no use as a limit

  Encuadre Desplaza(const Encuadre& ahora, Punto2& d) const override;
  Encuadre PonZoom(const Encuadre& ahora, Punto2 centro, float zoom) const override {
    return Centra(ahora, centro, zoom);
  }
  Encuadre Centra(const Encuadre& ahora, Punto2 centro, float zoom) const override;
  bool AdmiteZoom(Punto2 centro, float zoom) const override { return Coloca(centro, zoom).has_value(); }

 private:
  // The corners of a view, clockwise from the top left one.
  struct Vista {
    Vista(Punto2 e, Punto2 lados) : esquina(e), opuesta(e + lados) {}
    std::array<Punto2, 4> Esquinas() const {
      return {esquina, Punto2{opuesta.x, esquina.y}, opuesta, Punto2{esquina.x, opuesta.y}};
    }
    bool Tapa(Punto2 p) const {
      return p.x > esquina.x && p.x < opuesta.x && p.y > esquina.y && p.y < opuesta.y;
    }
    Vista Movida(Punto2 d) const { return {esquina + d, opuesta - esquina}; }

    Punto2 esquina, opuesta;
  };

  Punto2 Vertice(size_t i) const { return contorno[i % contorno.size()]; }
  std::vector<Punto2> Fuera(const Vista& v) const;  // the corners of the view that lie outside
  bool Cabe(const Vista& v) const;
  // The nearest place to the asked one, coming from the outline's middle if there is a way from there.
  std::optional<Punto2> Coloca(Punto2 centro, float zoom) const;
  std::optional<Punto2> DesdeElMedio(Punto2 esquina, Punto2 lados, const std::vector<Punto2>& fuera) const;

  std::optional<Punto2> PorPartes(Punto2 esquina, Punto2 lados) const;

  // Each answers how far to move a view.
  Punto2 HaciaDentro(Punto2 p) const;   // the shortest way for a corner that is outside
  Punto2 Aparta(const Vista& v) const;  // moves the view off the outline's points that it covers
  // For a corner that went out on its way from one point to another: brings it in again.
  Punto2 Desliza(Punto2 desde, Punto2 hasta) const;
  std::optional<Punto2> DeslizaDesdeArista(size_t arista, Punto2 p) const;
  std::optional<Punto2> Devuelve(const Vista& v, const std::vector<Punto2>& fuera, Punto2 d) const;

  std::vector<Punto2> contorno;  // clockwise on the screen
};
