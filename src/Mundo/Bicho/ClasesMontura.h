// What can be driven, ridden or sat in: the bits of Bicho::clasesMontura (by its free places) and
// Bicho::conducibles (what somebody knows how to use).
#pragma once

#include <cstdint>

// A cabin that takes anybody of a side bears one more: Habitaculo::kMonta and kMontaAleman.
enum ClaseMontura : uint32_t {
  kMonturaWillis = 0x1,
  kMonturaTanque = 0x2,
  kMonturaZodiac = 0x4,
  kMonturaCamion = 0x8,
  kMonturaCanon = 0x10,
  kMonturaAscensor = 0x20,
  kMonturaPatrullera = 0x40,
  kMonturaLanchaMotora = 0x80,
  kMonturaNidoAmetralladoras = 0x100,
  kMonturaSilla = 0x200,
  kMonturaSillaAliada = 0x400,
  kMonturaMesa = 0x800,
  kMonturaCama = 0x1000,
  kMonturaGlobo = 0x2000,
  kMonturaBarcaza = 0x4000,
  kMonturaElefante = 0x8000,
  kMonturaCaballo = 0x10000,
  kMonturaAvioneta = 0x20000,
};
