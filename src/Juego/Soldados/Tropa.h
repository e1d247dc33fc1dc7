// What enemy soldiers do alike, whether they are on their own or in a patrol.
#pragma once

#include <cstdint>
#include <string_view>

#include "Juego/Animadores/NombresAnimacion.h"
#include "Juego/EntidadBase.h"

class Bicho;
class Disparador;

enum class VozSoldado { Alto = 1, Alarma = 2, Despierta = 3, Cadaver = 8, Atado = 9, Borracho = 15 };

int32_t ParametroJuego(std::string_view nombre);  // 0 when the game has none of that name

// With the weapon and the uniform of his model.
void EquipaSoldado(Bicho& soldado, Disparador& disparador, std::string_view modelo);
void DesnudaSoldado(Bicho& soldado, bool japones);

void HablaSoldado(const Bicho& soldado, bool japones, VozSoldado voz, float volumen);
bool DaAlarmaSoldado(Bicho& soldado, bool japones);  // false where it has been raised already

// He leaves those sets of the world, unseen, blind and deaf; and comes back.
void EscondeSoldado(Bicho& soldado, uint16_t categorias);
void MuestraSoldado(Bicho& soldado, uint16_t categorias);

// Moves one count of RegistroAtencion from whom he has attended to so far to the other; either may be null.
void CambiaAtencion(Ref<Bicho>& atendido, size_t cuenta, Bicho* otro);

bool ArmaOcupada(const Disparador& disparador);  // being fired, drawn or holstered
bool EnLaEscala(const Bicho& bicho);
IdAnimacion SegunPostura(const Bicho& bicho, IdAnimacion dePie, IdAnimacion arrodillado, IdAnimacion tumbado);
