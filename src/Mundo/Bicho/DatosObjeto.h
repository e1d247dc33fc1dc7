// What items publish of themselves: how many there are of them, and the cartridges of firearms and magazines.
#pragma once

#include <cstdint>

#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Bicho/Marcas.h"

// What goes into a backpack to stay there: no bodies, crates, boxes of grenades, backpacks or dogs.
inline bool EsParaGuardar(const Bicho& bicho) {
  constexpr uint32_t kOtros =
      kRecogidaCuerpo | kRecogidaBulto | kRecogidaCajaGranadas | kRecogidaMochila | kRecogidaPerro;
  return bicho.clasesRecogida && !(bicho.clasesRecogida & kOtros);
}

// The weapons of the player's characters, and so the classes of their ammunition. The numbers are fixed.
enum class TipoArmaPersonaje : int32_t {
  Ninguna,
  Pistola,
  RifleMira,
  RifleCorto,
  Metralleta,
  Arpon,
  Lanzallamas,
  Bazooka,
  Tirachinas,
};

// What every item publishes that is counted: a stack's units, or the doses, pills, charges or uses that are
// left.
struct DatosCantidad : DatosTipo {
  int32_t unidades = 1;
};

struct DatosMunicion : DatosCantidad {
  static constexpr int32_t kSinFin = 32000;
  bool Limitada() const { return balas != kSinFin; }

  int32_t balas = 0;
  TipoArmaPersonaje municion = TipoArmaPersonaje::Pistola;
};
struct DatosArma : DatosMunicion {
  bool japonesa = false;
};
struct DatosCargador : DatosMunicion {};

struct DatosAmpolla : DatosCantidad {
  static constexpr int32_t kDosisPorUnidad = 3;
  int32_t Dosis() const { return unidades * kDosisPorUnidad; }
};

struct DatosTabaco : DatosCantidad {
  int32_t cigarros = 0;
  Ref<Bicho> soldado;  // who has the thing, or is on his way to it
};

enum class Rango : int32_t { Ninguno, Soldado, Cabo, Oficial };
Rango CodigoRango(std::string_view nombre);  // "RANGO_CABO", in any letter case
struct DatosTrapo : DatosCantidad {
  Rango rango = Rango::Ninguno;  // the rank of the uniform that the rags were
};

// The blowtorch once it has opened something, the narcotics once they have gone into a box of bottles.
struct DatosConUso : DatosCantidad {
  bool usado = false;
};

// The message LANZADO carries a const one.
struct Lanzamiento {
  Bicho* lanzador = nullptr;
  Bicho* objetivo = nullptr;
  PosicionMundo destino;
};
