// The catalogue of the game's short sounds: which files each id stands for, read when they are first needed.
#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "Base/utils/GeneradorAleatorio.h"
#include "Medios/Sonido/MuestraSonido.h"

class AreaDibujo;

class GestorDatosSonido {
 public:
  static constexpr std::string_view kLista = "SONIDOS.LIS";

  // False when the first folder has no list.
  bool Inicia(std::string_view carpetaMuestras, std::string_view carpetaStreams);
  // An entry is an asterisk, four letters or digits, and names of files up to the end of the line.
  void LeeLista(std::string_view texto);

  // One of its variants, never the same one twice in a row if there are others. Null for an unknown id, and
  // when none of its files can be read.
  std::shared_ptr<const MuestraSonido> DaMuestra(uint32_t id);
  void Precarga(uint32_t id);
  void DescargaTodo();  // what is being played lasts until it ends

  const std::vector<std::string>& Nombres(uint32_t id) const;
  const std::string& CarpetaStreams() const { return carpetaStreams; }

  void PintaTraza(const AreaDibujo& area, int x, int y) const;  // for developers

 private:
  struct EntradaSonido {
    std::vector<std::string> nombres;
    std::vector<std::shared_ptr<const MuestraSonido>> variantes;  // those that could be read, or a null one
    int ultimaVariante = -1;
  };

  std::map<uint32_t, EntradaSonido> entradas;
  std::string carpetaMuestras, carpetaStreams;
  GeneradorAleatorio aleatorio;
};

extern GestorDatosSonido* gestorDatosSonido;
