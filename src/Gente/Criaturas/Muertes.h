// The kinds of death: how each looks and sounds. Who is to die, and when, is up to GestorMuerte.
#pragma once

#include <cstdint>

#include "Mundo/Bicho/NombresAnimacion.h"
#include "Mundo/Suelo/Sector.h"

class Bicho;

// By what killed the creature, or else by what it was doing. The numbers are fixed.
enum class TipoMuerte : int32_t {
  Normal,
  Degollado,
  EnFachada,
  EnPoste,
  EnEscala,
  EnCable,
  EnCanalon,
  Cayendo,
  SaltandoValla,
  EnHabitaculo,
  Nadando,
  Buceando,
  Explosion,
  Quemado,
  Tiburon = 17,
  Atontado,
  Atado,
  Congelado,
  EnParacaidas,
  Electrocutado,
  Ahogado,
};

// Whoever leans out of a window is seen by his double: what is shown here is shown on both.
namespace muertes {

// What tells that the dying is over.
enum class Final { Animacion, Motor, YaMismo, Explosion, Paracaidas };
Final FinalDe(TipoMuerte tipo);
bool DetieneAlHerido(TipoMuerte tipo);  // an enemy who is only wounded stops for it

// In what condition the creature caught fire, which tells how it burns to death.
enum class Condicion : int32_t { Libre, Atado, Atontado };

// The animations; kSinAnimacion where nothing is to be played.
IdAnimacion AnimHerido(const Bicho& bicho, TipoMuerte tipo);
IdAnimacion AnimMuriendo(const Bicho& bicho, TipoMuerte tipo, Condicion condicion);
// muriendo: the one that it died by.
IdAnimacion AnimMuerto(const Bicho& bicho, TipoMuerte tipo, Condicion condicion, IdAnimacion muriendo);
bool LaPoneElMotor(TipoMuerte tipo);  // the animation of the dying, which is a fall

void Anima(Bicho& bicho, IdAnimacion id);
void EmpiezaHerido(Bicho& bicho, IdAnimacion id);
void TerminaHerido(Bicho& bicho);
void Enciende(Bicho& bicho);  // it is charred from now on
void Apaga(Bicho& bicho);
void PonSaco(Bicho& bicho, bool quemado);  // in place of the body, in games that show none

void PrecargaGritos();
// japones: the creature cries out as the Japanese do.
void Grita(Bicho& bicho, TipoMuerte tipo, bool muriendo, bool japones);
void GritaArdiendo(const Bicho& bicho, bool japones);

bool PisaSuelo(const Bicho& bicho, TipoSuelo suelo);  // by itself, or in its vehicle

}  // namespace muertes
