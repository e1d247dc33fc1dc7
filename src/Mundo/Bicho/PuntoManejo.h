// How others come up to an entity to use it: from which side, at which height, to which seat.
#pragma once

#include <cstdint>
#include <string_view>
#include <vector>

#include "Base/utils/Tipos.h"

class ElementoNotacion;
class FlujoMemoria;

enum class TipoManejo : int32_t {
  Ninguno,
  SolidoSimple,
  SolidoSimpleConAltura,
  SolidoSimpleAseguraLlegada,
  SolidoSimpleAseguraLlegadaConAngulo,
  SolidoSimpleFlotanteAgua,
  AproximacionAPelo,
  Aproximacion,
  Zodiac,
  Preconfigurado,
  PreconfiguradoHabitaculo,
  Ascensor,
  Escondite,
  EscalaDesenrollable,
  Gancho,
  Ventana,
  EscalaAutomatica,
};

struct PuntoManejo {
  struct Punto {
    Vector3 posicion;
    int32_t asiento = 0;
  };

  bool Lee(const ElementoNotacion& definicion);
  // By the word of the data, such as "ESCONDITE"; everything else takes its default. False for an unknown
  // word.
  bool PonTipo(std::string_view nombre);
  void Serializa(FlujoMemoria& flujo);

  TipoManejo tipo = TipoManejo::Ninguno;
  std::vector<Punto> puntos;  // Zodiac and the preconfigured ones
  Angulo angulo = 0;          // on arrival
  float altura = 0;
  float distanciaRecalculo = 0;  // Escondite
  Vector3 abajo, arriba;         // the two stops of an Ascensor
};
