// The bits of Bicho::estado, how an entity is, and for each bit who sets it and who reads it. Where nobody is
// named, its behaviour sets it. The numbers are fixed: saved games hold them.
#pragma once

#include <cstdint>

// Members of Bicho, so that one writes Bicho::kMuerto.
struct EstadoBicho {
  enum Bit : uint32_t {
    kMuerto = 0x1,         // set by whatever kills or destroys it, read by all
    kVistoEsteTick = 0x2,  // by an enemy's eyes (VistaTriangular); becomes kVisto at the end of the tick
    kVisto = 0x4,          // read by disguises, cabins and the faces
    kEnScript = 0x10,  // what it does is its script's doing: allies and, with TEATRILLO, patrols let it be
    kRetirado = 0x20,  // out of play, but not yet dead: GestorMuerte
    kFueraDeJuego = kMuerto | kRetirado,
    kCauteloso = 0x40,       // a member of the squad who takes a wary stance near the enemy (MotorPeaton)
    kTumbado = 0x80,         // lies or crawls: set with the posture, read by routes, tools and panels
    kPocoVisible = 0x100,    // a child: by day eyes see it from near only
    kAcompanado = 0x200,     // a child that somebody has in hand already: soldiers send it home all the same
    kCanijo = 0x400,         // fits where others don't: read by the ground, routes and passages
    kIluminado = 0x800,      // in a light, at night: set each tick, read by eyes
    kVistaApagada = 0x1000,  // a shoal: its cone finds prey, but isn't one to be shown
    kInofensivo = 0x2000,    // to the enemy: well disguised, or a prisoner. Leaves no footprints, either
    kMovido = 0x4000,        // since the last look at who is run over (GestorAtropellos)
    kPresoReservado = 0x8000,  // a prisoner whom an ally is going to free: the other allies leave him to it
    kSinUniforme = 0x20000,    // a soldier robbed of it: scripts and patrols do without him
    kDesarmado = 0x40000,      // a soldier robbed of his weapon: likewise
    kApostado = 0x80000,       // waits for the enemy with his weapon raised: read by the squad's tools
    kSobrecargado = 0x100000,  // carries too much to run or swim
    kCamuflado = 0x400000,     // by a uniform or a snow suit: only the SS see him from afar
    kDesvalido = 0x800000,     // captive, down or not yet met: the mission doesn't count on him
    kHuido = kDesvalido,       // a soldier who has fled: the mission doesn't count him, either
    kAtendido = 0x2000000,     // the squad searches, frees or talks to it; others have to wait
    kCongelado = 0x4000000,    // only its behaviour is ticked
    kSiendoLiberado = 0x8000000,          // a soldier whom a comrade unties; the others leave him to it
    kVelocidadesPrefijadas = 0x10000000,  // its motor goes by the entity's speeds, not by the order's
    kQuemado = 0x20000000,                // a dead soldier of whom nothing can be taken
    kInmuneABalas = 0x40000000,
    kPasaBajoAlambradas = 0x80000000,  // the squad's dog: barbed wire stops neither its motor nor its routes
  };
};
