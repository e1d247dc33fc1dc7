// The small fixed vocabularies of an entity: its side, how it collides, how it moves, who walks over it.
#pragma once

#include <cstdint>

enum class Bando : int32_t { Aliado, Aleman, Neutral };

// A smaller number is the stronger class: it pushes and runs over the ones behind it.
enum class TipoColision : int32_t {
  Construccion,
  Explosion,
  VehiculoPesado,
  Vehiculo,
  Peaton,
  Otro,
  SinDefinir,
  Atravesable,
};

// What it is to a developer who looks at them all.
enum class TipoTraza : uint8_t { NoDefinido, Muerto, Vehiculo, Aleman, Aliado, Chusma };

// The sets of the world that an entity can belong to, one bit each, by the words of the data key LISTAS.
enum Categoria : uint16_t {
  SELE = 0x1,    // can be selected and aimed at
  SELP = 0x2,    // the same, asked first
  VISI = 0x4,    // is seen by those who watch
  CHOC = 0x8,    // can be bumped into and hit
  OCLU = 0x10,   // blocks the line of sight
  ESQU = 0x20,   // walkers go around it
  EJEC = 0x40,   // is ticked
  FLAS = 0x80,   // outlined in the first pass
  FLAE = 0x100,  // outlined in the second pass; never in both
};
inline constexpr int kNumCategorias = 9;

// What a creature's body is doing, written by its motor.
enum class EstadoFisico : int32_t {
  Ninguno,
  Andando,
  Escalando,
  PasandoCable,
  Volando,
  Nadando,
  Buceando,
  EnHabitaculo,
  Cayendo,
  SaltandoValla,
  Encaramandose,
  Agachado,
  Encorvado,
  PegadoPared,
  CogiendoEscala,
  SoltandoEscala,
  Arrodillado,
  Tumbado,
  VentanaAbajo,
  VentanaLateral,
  Trepando,
  SaltandoTransfer,
  PasandoCanalon,
  Saltando,
  AndandoDeLado,
  ParapetadoLateral,
  ParapetadoAbajo,
  LlevandoAlgo,
  ApostadoEsquina,
  ParapetadoAlto,
  EscalandoMuro,
  CogiendoMuro,
  SoltandoMuro,
  EntrandoHabitaculo,
  SaliendoHabitaculo,
  PegandoseAFachada,
  CambiandoDeFachada,
  EnFachada,
  VigilandoVentana,
  EnExteriorHabitaculo,
  BuscandoEnVentana,
  EnGancho,
  EnParacaidas,
  SujetandoGancho,
};
