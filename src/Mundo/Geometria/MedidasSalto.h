// How far a walker's animations carry him over a fence and up a wall. His motor plays them; the scenery and
// the routes count on where they end.
#pragma once

namespace medidas {

// Up to a fence, or to whatever else he gets over: so much ground has to be free there.
inline constexpr float kCarrerilla = 22.14f;
// The leap over it, and how much lower it ends.
inline constexpr float kLargoSalto = 42.7f, kBajadaSalto = 38.3671f;

// Where the ground lies deeper still he falls on, at first with so much a tick forwards and down.
inline constexpr float kAvanceTrasSalto = 2.0333f, kCaidaTrasSalto = 14.3671f;
inline constexpr float kFrenoCaida = 0.8f;  // of any fall, each tick, forwards

// On a facade: his first pull up from the ground, and how far he hangs below a fence on its top and below an
// exit there.
inline constexpr float kPrimerTiron = 21.32f, kBajoLaValla = 24.42f, kBajoLaSalida = 44.29f;

}  // namespace medidas
