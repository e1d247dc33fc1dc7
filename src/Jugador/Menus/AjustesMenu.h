// The settings that the player changes in the menus.
#pragma once

#include "Base/utils/Configuracion.h"
#include "Jugador/Menus/TablaMenu.h"
#include "Mundo/Perfiles/Dificultad.h"

namespace ajustes {

extern const AjusteMenu kTamano, kDetalle, kPantallaCompleta, kDificultad, kSonidos;

std::string SiNo(int valor);

// The on and off of a setting that is kept as it is.
template <bool Configuracion::*campo>
inline constexpr AjusteMenu kInterruptor = {2, [] { return static_cast<int>(configuracion->*campo); },
                                            [](int valor) {
                                              configuracion->*campo = valor != 0;
                                              configuracion->Escribe();
                                            },
                                            SiNo};

constexpr int kPasosVolumen = 10;
int PasoVolumen(float volumen);
void PonVolumen(float& volumen, int paso);
std::string TextoVolumen(int paso);

template <float Configuracion::*campo>
inline constexpr AjusteMenu kVolumen = {kPasosVolumen + 1, [] { return PasoVolumen(configuracion->*campo); },
                                        [](int paso) { PonVolumen(configuracion->*campo, paso); },
                                        TextoVolumen, true};

}  // namespace ajustes
