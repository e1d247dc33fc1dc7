// A blast that grows for some ticks and hits, once each, all whom it reaches.
#pragma once

#include <optional>
#include <vector>

#include "Base/utils/ListaCircular.h"
#include "Cuerpo/Ruidos/TipoSonido.h"
#include "Mundo/Suelo/PosicionMundo.h"

class Bicho;
class ElementoNotacion;
class FlujoMemoria;
class FormaSimple;
struct Impacto;

// The numbers are fixed: an explosion's impact carries one as its value.
enum class TipoExplosion : int32_t {
  MinaAntipersonal,
  MinaAnticarro,
  MinaSubmarina,
  Bomba,
  Granada,
  Canion,
  Tanque,
  Bazooka,
  Ninguna,
};

// What is seen of an explosion: each has its own debris, smoke and scorch mark.
enum class EfectoExplosion : int32_t {
  Sencillo,
  MinaPequena,
  Bomba,
  Granada,
  Bazooka,
  Canion,
  Obus,
  Vehiculo,
  Abertura,
  Molotov,
};

struct ParametrosExplosion {
  enum class Intensidad { Menor, Mediana, Mayor };
  float radioInicial, radioMaximo, semialtura, crecimiento;
  int32_t duracion;
  Intensidad intensidad;
};
const ParametrosExplosion& GetParametrosExplosion(TipoExplosion tipo);

// An explosion as it is in one tick.
struct OndaExpansiva {
  const PosicionMundo& lugar;  // has a sector
  float radio;
  const ParametrosExplosion& fila;
  Bicho* causante;
};

// The key INTENSIDAD_DETECCION; the least for a word that is none.
ParametrosExplosion::Intensidad LeeIntensidad(const ElementoNotacion& definicion);

class Explosion {
 public:
  Explosion() = default;  // to be loaded
  Explosion(const PosicionMundo& lugar, TipoExplosion tipo, Bicho* causante);

  bool Actualiza();  // once a tick, by the world; false when it is over
  void Serializa(FlujoMemoria& flujo);

  // The blast as it is in this tick.
  const PosicionMundo& GetLugar() const { return lugar; }
  float GetRadio() const { return radio; }
  float Semialtura() const { return GetParametrosExplosion(tipo).semialtura; }

 private:
  bool Alcanza(const PosicionMundo& donde, Angulo angulo, const FormaSimple* forma) const;
  bool Alcanza(const Bicho& bicho) const;
  bool AlcanzaVentana(const Bicho& ventana) const;
  bool AlcanzaDummy(const Bicho& bicho) const;
  void Golpea(Bicho& bicho, bool enDummy = false);

  PosicionMundo lugar;
  TipoExplosion tipo = TipoExplosion::Ninguna;
  Ref<Bicho> causante;  // who has caused the blast, and is spared
  float radio = 0, radioMaximo = 0;
  int32_t restan = 0;  // ticks
  std::vector<Ref<Bicho>> alcanzados;
};

// Whether the impact sets off an explosive: bullets, blasts and fire do.
bool ImpactoDetonaExplosivo(const Impacto& impacto);

inline constexpr float kVolumenArmas = 0.75f;

// An explosion with all that goes with it: what is seen, what the player hears, and what soldiers hear.
void Estalla(const PosicionMundo& lugar, TipoExplosion tipo, std::optional<EfectoExplosion> efecto,
             TipoSonido sonido, Bicho* causante);

// Only what is seen of it, by the ground that it stands on.
void EfectoExplosionSuelo(const PosicionMundo& lugar, EfectoExplosion efecto);
