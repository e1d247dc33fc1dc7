// The weapons of the player's characters, a row for each: all that the parts of the game know of one.
#pragma once

#include <cstdint>
#include <span>
#include <string_view>

#include "Cosas/Armas/CondicionesAccion.h"
#include "Mundo/Bicho/DatosObjeto.h"
#include "Mundo/Bicho/EstadoPersonaje.h"
#include "Mundo/Bicho/NombresAnimacion.h"
#include "Mundo/Ordenes/TablaAcciones.h"

struct GestosArma {
  IdAnimacion enfundar = kSinAnimacion, desenfundar = kSinAnimacion, disparar = kSinAnimacion;
};

struct FilaArma {
  TipoArmaPersonaje arma;
  TipoBicho objeto;

  // --- The item. Its counter is laid out for the width of its picture. ---
  std::string_view cargador = {};      // the macro of its magazines; empty where there are none
  std::string_view balasDeSerie = {};  // a global parameter
  bool sinFinSiEsAliada = false, puedeSerJaponesa = false;
  bool unidadesDelante = false;
  size_t blancosEnMedio = 0, blancosAlFinal = 0;

  // --- In the hands of one of the player's characters ---
  IdAccion accion;  // the action that draws and fires the weapon
  VerboOrden enfunda = VerboOrden::ENFUNDA_ARMA;
  Habilidad habilidad = Habilidad::Ninguna;
  bool soloQuienSabe = false;                 // only those who have the ability can fire it
  int32_t EstadoPersonaje::*balas = nullptr;  // where his record counts them; null: it needs none
  uint32_t enMano = 0;                        // the weapon's bit of EstadoPersonaje::accion

  // --- A shot. The flame-thrower has none of this: it burns fuel. ---
  Ataque aBicho = {}, aPunto = {};
  std::string_view recarga = {};  // a global parameter, without the difficulty
  GestosArma dePie = {}, agachado = {}, asomado = {}, buceando = {}, enPoste = {};
  bool Dispara() const { return !recarga.empty(); }
};

std::span<const FilaArma> TablaArmas();
const FilaArma* BuscaArma(TipoArmaPersonaje arma);  // null for Ninguna
const FilaArma* BuscaArma(TipoBicho objeto);        // null for any other kind

TipoArmaPersonaje TipoMunicionDeArma(TipoBicho arma);  // Ninguna for any other kind
TipoBicho ArmaDeTipoMunicion(TipoArmaPersonaje municion);
