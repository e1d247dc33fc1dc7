// The makers of a soldier's activities, and all that their sources need. Only the table knows them apart.
#pragma once

#include "Base/utils/FlujoMemoria.h"
#include "Gente/Soldados/ComporAlemanScript.h"
#include "Gente/Soldados/Marchas.h"
#include "Mundo/Bicho/Bicho.h"

// Defined, for each id, beside the class that it makes.
template <IdActividad>
std::unique_ptr<Actividad> CreaActividad(ComporAlemanScript& soldado);

#define ACTIVIDAD(id, ...)                                                                  \
  template <>                                                                               \
  std::unique_ptr<Actividad> CreaActividad<IdActividad::id>(ComporAlemanScript & soldado) { \
    return std::make_unique<__VA_ARGS__>(soldado);                                          \
  }
