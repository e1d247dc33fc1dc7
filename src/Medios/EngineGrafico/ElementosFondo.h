// What can change in a scenario's pictures: small pictures pasted over them, and pieces of scenery that come
// and go. Doors that open, bridges that fall, lamps that go out.
#pragma once

#include <array>
#include <cstdint>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "Base/utils/LectorBytes.h"
#include "Base/utils/Tipos.h"
#include "Medios/LibreriaGrafica/LibreriaGrafica.h"

struct CamaraFondo;

struct SpriteFondo {
  Vector3 posicion;
  const Grafico* grafico = nullptr;
};

// The changes are elements with a name. What a camera shows is what the file begins with, and then what the
// enabled elements make of it, in the order in which they were enabled.
class ElementosFondo {
 public:
  // From a description file. False, reported and empty, when it is damaged. Numbers out of range are left
  // out.
  bool Lee(std::span<const uint8_t> bytes, std::string_view fichero);

  int BuscaPorNombre(std::string_view nombre) const;  // in any letter case, on 32 characters; -1 when unknown

  // False when nothing changes.
  bool Activa(int elemento);
  bool Desactiva(int elemento);
  const std::vector<int>& Activos() const { return activos; }

  // Special cameras show no changes.
  void Aplica(CamaraFondo& camara) const;

 private:
  using Lista = std::vector<uint32_t>;
  // In one camera: sprites by their number, pieces by their place in the camera file.
  struct Cambios {
    Lista quitaSprites, poneSprites, quitaPiezas, ponePiezas;
  };
  struct Elemento {
    std::string nombre;
    std::vector<Cambios> camaras;
  };

  bool LeeTodo(std::span<const uint8_t> bytes);

  LibreriaGrafica libreria;
  std::vector<SpriteFondo> sprites;
  std::vector<Cambios> alPrincipio;  // of each camera
  std::vector<Elemento> elementos;
  std::vector<int> activos;
};
