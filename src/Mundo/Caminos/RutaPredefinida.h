// A route that the mission writes out for patrols and scripted creatures: its stops, and what follows the
// last.
#pragma once

#include <cstdint>
#include <optional>
#include <vector>

#include "Mundo/Caminos/PuntoRuta.h"

class RutaPredefinida;

// Where a walker is on a route. A new one stands before the first stop.
struct CursorRuta {
  RutaPredefinida* ruta = nullptr;
  int32_t indice = -1;
  int32_t sentido = 1;  // or -1
  int32_t vueltas = 0;
  bool operator==(const CursorRuta&) const = default;
};

enum class AvanceRuta : int32_t { Sigue, SaltaAlInicio, Sale, Parada, IteracionesHechas };

class RutaPredefinida {
 public:
  // A route that goes there and back is read as a loop over the stops of both ways.
  enum class Tipo : int32_t { PingPong, Loop, Jump, Exit, Stopped, TotalStopped };

  // False, and reported, for a route without any command.
  bool Lee(const ElementoNotacion& elemento);
  void Serializa(FlujoMemoria& flujo);

  AvanceRuta Avanza(CursorRuta& cursor) const;
  void Invierte(CursorRuta& cursor) const;
  PuntoRuta* GetPunto(const CursorRuta& cursor);  // null before the first stop and after the last

  const std::vector<PuntoRuta>& Puntos() const { return puntos; }
  bool TienePasos() const;
  std::optional<uint32_t> Id() const;  // the route's name as a code, when that has four letters

  Nombre32 nombre, rutaAlFinal;
  Tipo tipo = Tipo::Loop;
  float velocidad = 0;
  int32_t iteraciones = 0;

 private:
  int32_t Cuenta() const { return static_cast<int32_t>(puntos.size()); }
  void AnadeLaVuelta();

  std::vector<PuntoRuta> puntos;
};
