// How a mission changes the doors and fences that it shares with others. They ask as they start.
#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

class ElementoNotacion;

// Tokens and words count in any letter case.
class ModificacionesPostInicio {
 public:
  enum FlagPuerta : uint32_t {
    kCandada = 0x1,
    kCerradaConLlave = 0x2,
    kElectrificable = 0x4,
    kElectrificada = 0x8,
    kBloqueada = 0x10,
    kEmpiezaAbierta = 0x20,
    kInutilizada = 0x40,
  };

  void Lee(const ElementoNotacion& definicion);
  void AvisaDeAusentes() const;  // once all entities are there

  uint32_t FlagsPuerta(std::string_view token) const;  // of its first entry; 0 without one
  bool EsVallaElectrificada(std::string_view token) const;

 private:
  struct Puerta {
    std::string token;
    uint32_t flags = 0;
  };
  std::vector<Puerta> puertas;
  std::vector<std::string> vallas;
};
