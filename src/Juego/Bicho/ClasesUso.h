// The bits of Bicho::clasesUso that scenery sets, and that actions answer in EstadoPersonaje::clasesUsables.
#pragma once

#include <cstdint>

enum ClaseUso : uint32_t {
  kUsoInteriorVehiculo = 0x2,
  kUsoPuerta = 0x4,
  kUsoMirarPorVentana = 0x8,
  kUsoVentana = 0x10,
  kUsoSaltarPorVentana = 0x20,
  kUsoEscala = 0x40,
  kUsoValla = 0x100,
  kUsoCache = 0x400,
  kUsoCajaFuerte = 0x800,
  kUsoAsientoConductor = 0x2000,
  kUsoAsientoArtillero = 0x4000,
  kUsoEscotilla = 0x8000,
  kUsoFachada = 0x40000,
  kUsoAccesoEscala = 0x200000,
  kUsoPuertaSector = 0x400000,
  kUsoPoste = 0x1000000,
  kUsoInterruptor = 0x4000000,
  kUsoCerradura = 0x8000000,
  kUsoAlambrada = 0x10000000,
  kUsoVallaElectrificable = 0x20000000,
  kUsoGancho = 0x40000000,
};

// And those of Bicho::mascaraInterfaz.
enum RasgoDecorado : uint32_t {
  kRasgoBlanco = 0x2,  // can be shot at
  kRasgoConCamara = 0x20,
  kRasgoAbertura = 0x40,  // a door or a window
  kRasgoCortable = 0x4000,
};
