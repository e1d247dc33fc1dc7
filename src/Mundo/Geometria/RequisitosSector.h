// What a route asks of the options of the sectors that it may use.
#pragma once

#include <cstdint>

class Bicho;
class FlujoMemoria;
struct Sector;
enum class Movilidad : int32_t;

class RequisitosSector {
 public:
  enum Exigencia { kCon, kSin, kIndiferente };

  void Pon(uint32_t opciones, Exigencia exigencia);
  void PonSiFalta(uint32_t opciones, Exigencia exigencia) { Pon(opciones & ~nombradas, exigencia); }
  Exigencia Modo(uint32_t opcion) const { return con & opcion ? kCon : sin & opcion ? kSin : kIndiferente; }
  bool Nombra(uint32_t opcion) const { return (nombradas & opcion) != 0; }  // also as indifferent
  bool Cumple(uint32_t opciones) const { return (opciones & (con | sin)) == con; }

  bool operator==(const RequisitosSector&) const = default;
  void Serializa(FlujoMemoria& flujo);

 private:
  uint32_t nombradas = 0, con = 0, sin = 0;
};

// False for no sector; without requirements any other will do.
bool SectorCumpleRequisitos(const Sector* sector, const RequisitosSector* requisitos,
                            bool admiteIntransitable = false, bool admiteFueraMapa = false);

// What the class can't enter, for the options that aren't named yet.
void AnadeRequisitosPorMovilidad(Movilidad clase, RequisitosSector& requisitos);
// What this creature can't, on a route with these options (FlagCamino). Nothing for one without a motor.
void RequisitosSectorPorDefecto(const Bicho& bicho, RequisitosSector& requisitos, uint32_t flags);
