// The game-wide tuning values of DATA\PARGLOBAL.DAT. They don't change while the program runs.
#pragma once

#include <array>
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

enum class TipoDato { Ninguno, Entero, Real, Texto, Bool };

// A value that any part of the game looks up by name. Numbers answer as every kind of number, texts as 0.
struct DatoPorNombre {
  std::string nombre;
  TipoDato tipo = TipoDato::Ninguno;
  double numero = 0;
  std::string texto;

  int32_t ComoEntero() const;
  float ComoReal() const { return static_cast<float>(numero); }
  bool ComoBool() const { return numero != 0; }
};

struct InfoRadio {
  uint32_t id = 0;
  int32_t valor = 0;
};

struct TicksArma {
  int32_t recarga = 0;
  std::array<int32_t, 3> apuntar{};  // at short, medium and long range
};

class ParametrosGlobales {
 public:
  // What the file doesn't hold is 0, false or empty; a missing file is only reported.
  void Carga();

  // The place of a named value, without case: -1 when there is none. Callers look it up once and keep it.
  int IndiceDato(std::string_view nombre) const;
  // At any other index a value that is 0 and empty.
  const DatoPorNombre& Dato(int indice) const;
  // Whoever can do without it asks for its place first: here one that is missing is reported, once.
  const DatoPorNombre& Dato(std::string_view nombre) const;

  // What all machines of a network game need alike: everything but one's own screen, input and line.
  std::string Reglas() const;

  int32_t ticksColchonRedLocal = 0, ticksColchonRedRemota = 0;
  bool esquivarPeatones = false;
  bool teatrillo = false, alemanesEscanean = false, armaVirtual = false, uniformeVirtual = false,
       acubierto = false;
  int32_t timerLanzarRollingDemo = 0;
  bool interfazConsolas = false;
  TicksArma pistola, rifle;
  bool scrollEnMargenes = false;
  std::vector<InfoRadio> infoRadio;

 private:
  std::vector<DatoPorNombre> datos;
  mutable std::vector<std::string> echados;  // in vain
};

extern ParametrosGlobales* parametrosGlobales;
