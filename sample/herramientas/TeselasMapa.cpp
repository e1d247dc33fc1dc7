#include "TeselasMapa.h"

#include "EscritorTeselas.h"
#include "Medios/EngineGrafico/NivelesZoom.h"

std::string TeselasDeMapa(const Mapa& mapa, const PintorMapa& pintor,
                          const std::vector<ImagenMapa>& imagenes) {
  EscritorTeselas escritor;
  const auto nivel = [](int zoom, const ImagenMapa& imagen) {
    return EscritorTeselas::Nivel{
        static_cast<uint32_t>(zoom), imagen.ancho, imagen.alto, imagen.tonos, {}, {}};
  };
  for (size_t i = 0; i < imagenes.size(); ++i) {
    auto& niveles = escritor.camaras.emplace_back();
    niveles.push_back(nivel(0, imagenes[i]));
    for (int zoom = 1; kNivelNormal + zoom < NumNivelesZoom(); ++zoom)
      niveles.push_back(nivel(zoom, pintor.Pinta(mapa.camaras[i], NivelZoom(kNivelNormal + zoom))));
  }
  escritor.camaras.emplace_back();
  return escritor.Bytes();
}
