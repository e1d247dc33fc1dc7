// The kinds of effects whose particles are pictures, which light up and go out again: flames and smoke.
#pragma once

#include <vector>

#include "Medios/EngineGrafico/Efectos/GEEfecto.h"
#include "Medios/LibreriaGrafica/AreaDibujo.h"

// The pictures stay the caller's, and all take the first one's palette. Those that are null are left out;
// with none at all nothing is seen.
class EfectoConGraficos : public GEEfecto {
 public:
  using Graficos = std::vector<const Grafico*>;

 protected:
  // fuerza: the palette row that they reach in the middle of their life.
  EfectoConGraficos(const std::vector<ParametrosCanal>& parametros, Graficos graficos, int fuerza);

  ModoMezcla modo = kSuma;

 private:
  Rect RectParticula(const PlantillaParticula& plantilla, const Particula& p, Punto2 en) const override;
  void PintaParticula(const VistaEfecto& vista, const PlantillaParticula& plantilla, const Particula& p,
                      Punto2 en) const override;

  Graficos graficos;
  int fuerza;
};

class EfectoFuego final : public EfectoConGraficos {
 public:
  EfectoFuego(Graficos llamas, const Vector3& posicion, const Vector3& direccion, int radio, int maximo);
};

// Its owner lays the channels out along the jet.
class EfectoLanzallamas final : public EfectoConGraficos {
 public:
  EfectoLanzallamas(Graficos llamas, const Vector3& posicion, size_t numCanales);
  void PonPosicionCanal(size_t i, const Vector3& p) { canales.at(i).parametros.posicion = p; }
};

class EfectoColumnaHumo final : public EfectoConGraficos {
 public:
  // Without a picture it takes "Smoke" of the effects' library.
  EfectoColumnaHumo(const Vector3& posicion, int maximo, int pausa, int vida,
                    const Grafico* bocanada = nullptr);
  EfectoColumnaHumo(const Vector3& posicion, int maximo, int pausa, int vida, Graficos bocanadas);

  void PonOscura(bool si) { modo = si ? kResta : kSuma; }
  ParametrosCanal& Parametros() { return canales.front().parametros; }
  void Actualiza() override;

  Vector3 viento;  // added to the velocity of the puffs that are born
};
