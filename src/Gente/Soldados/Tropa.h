// What enemy soldiers do alike, whether they are on their own or in a patrol.
#pragma once

#include <array>
#include <cstdint>
#include <optional>
#include <string_view>
#include <vector>

#include "Mundo/Bicho/EntidadBase.h"
#include "Mundo/Bicho/NombresAnimacion.h"
#include "Mundo/Suelo/PosicionMundo.h"

class Bicho;
class Disparador;
class FlujoMemoria;

enum class VozSoldado {
  Alto = 1,
  Alarma = 2,
  Despierta = 3,
  Senuelo = 4,
  Granada = 7,
  Cadaver = 8,
  Atado = 9,
  Borracho = 15
};

int32_t ParametroJuego(std::string_view nombre);  // 0 when the game has none of that name

// At the current difficulty.
int32_t TicksEsperaVista();   // how long an intruder has to get out of sight
int32_t TicksHastaLaCalma();  // -1: one who has been alerted stays so
int32_t TicksAtontado();

// Gives a soldier the weapon and the uniform of his model.
void EquipaSoldado(Bicho& soldado, Disparador& disparador, std::string_view modelo);
void DesnudaSoldado(Bicho& soldado, bool japones);

struct ConsultaSoldadoDesnudo {
  Bicho* quien = nullptr;
  bool desnudo = false;
  std::optional<PosicionMundo> lugar = {};
};

// A soldier without his uniform tells the first three who ask where he lost it.
class RoboDeUniforme {
 public:
  void Anota(const PosicionMundo& donde);
  bool Entera(Bicho& otro);  // tells him, so that nobody else has to; false if he knew already
  void Contesta(const Bicho& soldado, ConsultaSoldadoDesnudo& consulta);
  void Serializa(FlujoMemoria& flujo);

 private:
  PosicionMundo lugar;
  std::vector<Ref<Bicho>> enterados;
  int32_t vecesContado = 0;
};

void HablaSoldado(const Bicho& soldado, bool japones, VozSoldado voz, float volumen);
bool DaAlarmaSoldado(Bicho& soldado, bool japones);  // false where it has been raised already

// The soldier leaves these sets of the world, unseen, blind and deaf; and comes back.
void EscondeSoldado(Bicho& soldado, uint16_t categorias);
void MuestraSoldado(Bicho& soldado, uint16_t categorias);

// What a soldier does about somebody whom he has for his target, each with a count in that one's
// RegistroAtencion; and to whom he does it.
enum class Atencion { Dispara, DaElAlto, Persigue };
using Atendidos = std::array<Ref<Bicho>, 3>;
void CambiaAtencion(Atendidos& atendidos, Atencion cual, Bicho* otro);  // null: to nobody any more

bool ArmaOcupada(const Disparador& disparador);  // being fired, drawn or holstered
bool EnLaEscala(const Bicho& bicho);             // until he has got off it
bool PuedeTropezar(const Bicho& bicho);          // over a rope, if he is on the move
bool Gatea(const Bicho& bicho);                  // or lies
// One who lies there and has been moved gets up by that, unless he is carried: true when he has to lie down
// anew.
bool HaDejadoDeYacer(const Bicho& bicho, IdAnimacion yaciendo);
// He leaves no body to be found; his death takes some ticks yet.
void DesapareceEnFoso(Bicho& soldado);
// He drops an armed grenade where he stands.
void SueltaBombaArmada(Bicho& soldado, Bicho& bomba);
IdAnimacion SegunPostura(const Bicho& bicho, IdAnimacion dePie, IdAnimacion arrodillado, IdAnimacion tumbado);
