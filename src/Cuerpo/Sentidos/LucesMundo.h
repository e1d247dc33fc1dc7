// The lights of a mission that is played by night, and what they light.
#pragma once

#include <memory>
#include <string_view>
#include <vector>

#include "Cuerpo/Sentidos/FuenteLuz.h"

class Animador;
class SpriteEscena;

struct InfoLuz {
  void Viste(Animador* animador, SpriteEscena* sprite) const;  // has them drawn in this light

  bool iluminado = false;
  SombraLuz sombra;
  FuenteLuz* luz = nullptr;  // the light that lights the point, or else has it in its penumbra
};

class LucesMundo {
 public:
  // They are saved before the entities, who find theirs again by its name.
  FuenteLuz& CreaLuz(std::string_view nombre, bool seDibuja);
  void QuitaLuz(const FuenteLuz& luz);
  FuenteLuz* BuscaLuz(std::string_view nombre) const;
  const std::vector<std::unique_ptr<FuenteLuz>>& Luces() const { return luces; }

  static bool EsNocturno();
  bool PuntoIluminado(const Vector3& punto, int escenario) const {
    return ZonaLuz(punto, escenario).iluminado;
  }
  InfoLuz ZonaLuz(const Vector3& punto, int escenario) const;

  void VaciaListas();  // once a tick
  void Serializa(FlujoMemoria& flujo);

 private:
  std::vector<std::unique_ptr<FuenteLuz>> luces;
};
