// The layers in which a background paints its things, one after the other.
#pragma once

// From the bottom up: kCapaLuces, kCapaFondo, the marks on the ground, kCapaEfimeros, kCapaSuelo, kCapaComun,
// kCapaUltimaTapable, kCapaUltima. Saved games hold the numbers below kCapas.
enum CapaEscena : int {
  kCapaComun,          // what stands in the world: the nearer hides the further
  kCapaSuelo,          // what lies under all of that: shadows, rings of noise, a cut fence
  kCapaFondo,          // what has become a part of the ground, such as wreckage; in no order
  kCapaUltima,         // over everything, even drawn scenery before it: outlines, a balloon high up
  kCapaUltimaTapable,  // over everything but the scenery before it: a sniper's sight
  kCapas,              // in those above a thing stays until it is destroyed

  kCapaLuces = kCapas,  // the beams of lamps, at night
  kCapaEfimeros,        // what is drawn anew each tick: cones of view, lines
  kCapasEnTotal
};
