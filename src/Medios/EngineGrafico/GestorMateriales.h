// The materials of 3D meshes: 8-bit textures with their colours, each kept once however many models share it.
#pragma once

#include <cstdint>
#include <memory>
#include <span>
#include <string_view>
#include <vector>

#include "Base/utils/Tipos.h"
#include "Medios/LibreriaGrafica/PaletaGrafica.h"
#include "Medios/LibreriaGrafica/Tramo.h"

struct MaterialGE {
  Nombre32 nombre;
  int ancho = 0, alto = 0;
  bool enBandas = false;
  std::vector<uint8_t> texeles;  // laid out as Textura asks
  PaletaGrafica paleta;          // 256 colours; row 0 has them as they are

  Textura GetTextura(unsigned filaPaleta) {
    return {texeles.data(), paleta.Fila(filaPaleta), ancho, alto, enBandas};
  }
};

class GestorMateriales {
 public:
  // The one that all models share; it lives as long as one of them.
  static std::shared_ptr<GestorMateriales> Compartido();

  static bool TamanoValido(int ancho, int alto);  // powers of two up to 256

  // The index of an equal material, which then also goes by this name, or of a new one. -1 when the size
  // isn't valid or the texels and colours don't fill it. Indexes stay as they are.
  int Anade(std::string_view nombre, int ancho, int alto, std::span<const uint8_t> texeles,
            std::span<const Rgb> colores);

  int NumMateriales() const { return static_cast<int>(materiales.size()); }
  MaterialGE& operator[](int i) { return materiales[static_cast<size_t>(i)]; }

  // By the name it was first added with, else by one of its others; -1 when there is none.
  int Busca(std::string_view nombre) const;

  // Lays all textures out in bands, or in rows again.
  void PonEnBandas(bool bandas);

 private:
  struct Alias {
    Nombre32 nombre;
    int material;
  };
  std::vector<MaterialGE> materiales;
  std::vector<Alias> alias;
  bool enBandas = false;
};
