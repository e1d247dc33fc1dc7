// The weapons of soldiers and of everybody else whom no player commands: one table of all that they differ
// in.
#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "Base/utils/IdTexto.h"
#include "Mundo/Bicho/CodigosBicho.h"
#include "Mundo/Bicho/TipoBicho.h"

// The numbers are fixed; EstadoLogico::arma holds one.
enum class TipoArma : int32_t {
  Ninguna,
  AlemanZ,
  AlemanPistola,
  BrevanePistolas,
  AliadoPistola,
  AliadoFusil,
  AliadoScriptPistola,
  AlemanFusil,
  AlemanRifleFranco,
  AliadoScriptFusil,
  AliadoBazooka,
  AlemanArpon,
  AliadoArpon,
  AlemanGranada,
  AliadoGranada,
  ChusmaPistola,
  ChusmaFusil,
  ChusmaMetralleta,
  ChusmaRifleFranco,
  ChusmaArpon,
  ChusmaBazooka,
  ChusmaGranada,
};

// The class of the weapon decides how long a shot takes and what it does.
enum class FamiliaArma { Ninguna, Pistola, Fusil, RifleFranco, Metralleta, Arpon, Bazooka, Granadero };

struct FilaTipoArma {
  std::string_view nombre;
  IdTexto idTexto;
  FamiliaArma familia;
  int32_t prioridad = 0;
  bool lineaDeTiro = false;  // a free line is enough: the target needn't be in the cone of sight
};
const FilaTipoArma& GetFilaTipoArma(TipoArma tipo);

inline std::string_view NombreTipoArma(TipoArma tipo) { return GetFilaTipoArma(tipo).nombre; }
std::string TextoTipoArma(TipoArma tipo);  // for the player
// The node that shows the weapon on the model of whoever holds it; may be empty.
std::string_view NodoTipoArma(TipoArma tipo);
TipoArma TipoArmaDeEntidad(TipoBicho objeto, Bando portador);
