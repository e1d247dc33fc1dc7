// What developers have switched on to see over the running mission. Programa/Trazas/ draws it.
#pragma once

#include <cstdint>
#include <span>
#include <vector>

class AreaDibujo;
class VentanaVisor;

// The views of one viewer, or the mission's lines of text, in the order in which they were switched on.
class TrazasActivas {
 public:
  struct Traza {
    int indice;
    uint32_t turno;  // the highest turno belongs to the view that was switched on last
  };

  void Anade(int indice);
  void Quita(int indice);
  bool Tiene(int indice) const;
  void Conmuta(int indice) {
    if (Tiene(indice))
      Quita(indice);
    else
      Anade(indice);
  }

  std::span<const Traza> Todas() const { return trazas; }
  bool Vacias() const { return trazas.empty(); }
  uint32_t UltimoTurno() const { return trazas.empty() ? 0 : trazas.back().turno; }

 private:
  std::vector<Traza> trazas;
};

inline constexpr int kLineaFps = 0;  // the number of the line that tells the program's pace

class PintorTrazas {
 public:
  virtual ~PintorTrazas() = default;

  // Drawing changes nothing in the world. Neither is called while no view is switched on.
  virtual void PintaVistas(const AreaDibujo& area, VentanaVisor& visor) = 0;
  virtual void PintaLineas(const AreaDibujo& area, const TrazasActivas& lineas) = 0;

  virtual void Rueda(int muescas) = 0;      // the mouse wheel over a viewer
  virtual void ConmutaOpcion(int bit) = 0;  // switches an option of the view that was switched on last
};

extern PintorTrazas* pintorTrazas;  // null in tests and tools without one
