// The camera file of a scenario: from where it is seen, what that looks like, and which things hide others.
#pragma once

#include <cstdint>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "Medios/EngineGrafico/CamaraFondo.h"

// Reads from a block of memory that must outlive it.
class LectorCamaras {
 public:
  // None, and reported, when the file's tables don't fit into it. The name serves the reports.
  static std::optional<LectorCamaras> Abre(std::span<const uint8_t> bytes, std::string_view fichero);

  std::vector<ObjetoProfundidad> LeeObjetos() const;
  std::vector<CamaraFondo> LeeCamaras() const;  // their points of view only

  // The rest of a camera: its picture, water and pieces. False, and reported, when the picture or the water
  // is damaged; a damaged piece hides nothing.
  bool Carga(CamaraFondo& camara, size_t numObjetos, bool aguaSustituta) const;
  // Its water layer alone, which files without streamed pictures have in the picture.
  bool CargaAgua(CamaraFondo& camara, bool sustituta) const;

 private:
  // What the file tells of a camera; places are counted from the file's beginning.
  struct Registro {
    Punto2 origen;
    float giro = 0, inclinacion = 0;
    uint32_t numPiezas = 0;
    uint64_t tablaPiezas = 0, piezas = 0, imagen = 0;
    uint32_t bytesPiezas = 0, bytesImagen = 0;
    uint32_t agua = 0, aguaSustituta = 0;
  };

  bool LeeCabecera();
  bool CargaImagen(CamaraFondo& camara, const Registro& r) const;
  void CargaPiezas(CamaraFondo& camara, const Registro& r, size_t numObjetos) const;
  std::span<const uint8_t> Trozo(uint64_t desde, uint64_t cuantos) const;  // empty when it leaves the file
  bool Falla(const CamaraFondo& camara, const char* que) const;

  std::span<const uint8_t> bytes;
  std::string fichero;
  uint32_t version = 0;
  bool ultimaEspecial = true;
  uint32_t numObjetos = 0, objetos = 0, datosObjetos = 0;
  std::vector<Registro> registros;  // in the order in which cameras are numbered
};
