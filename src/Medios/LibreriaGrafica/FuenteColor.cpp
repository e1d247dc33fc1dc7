#include "Medios/LibreriaGrafica/FuenteColor.h"

#include "Base/utils/Enganches.h"
#include "Base/utils/LectorBytes.h"
#include "Medios/LibreriaGrafica/AreaDibujo.h"

// The number of colours and the colours; at each glyph's place the size of its runs, a row table and the
// runs.
bool FuenteColor::LeeDatos(std::span<const uint8_t> bloque) {
  LectorBytes lector(bloque);
  const uint32_t numColores = lector.U32();
  LectorBytes colores(lector.Toma(size_t{numColores} * 3));
  if (lector.Fallo() || !paleta.Reserva(numColores, 2)) return false;
  paleta.PonFiltro(nullptr);
  for (Rgb& c : paleta.Colores()) c = {colores.U8(), colores.U8(), colores.U8()};
  paleta.CalculaFilaRGB(0, 1, 1, 1);
  paleta.CalculaFilaRGB(1, 1.4f, 1.4f, 1.4f);

  graficos.resize(glifos.size());
  for (size_t i = 0; i < glifos.size(); ++i) {
    Registro& glifo = glifos[i];
    if (!glifo.presente) continue;
    LectorBytes imagen(bloque);
    imagen.Ve(glifo.sitio);
    const uint32_t tamTramos = imagen.U32();
    const auto filas = imagen.Toma(glifo.alto * sizeof(uint32_t)), tramos = imagen.Toma(tamTramos);
    glifo.presente = !imagen.Fallo() && graficos[i].Carga(glifo.ancho, glifo.alto, filas, tramos);
    graficos[i].puntoY = glifo.arriba;
    graficos[i].paleta = &paleta;
  }
  return true;
}

void FuenteColor::CuelgaDeY() {
  FuenteSimple::CuelgaDeY();
  for (size_t i = 0; i < graficos.size(); ++i) graficos[i].puntoY = glifos[i].arriba;
}

void FuenteColor::PintaCaracter(const AreaDibujo& area, int x, int y, unsigned codigo, uint16_t,
                                unsigned modo) const {
  const int indice = IndiceVisible(codigo);
  if (indice >= 0) enganche::PintaLetra(area, x, y, graficos[indice], modo);
}

ENGANCHE void enganche::PintaLetra(const AreaDibujo& area, int x, int y, const GraficoRLE& letra,
                                   unsigned modo) {
  area.PintaGrafico(x, y, &letra, {.fila = modo >> 4 & 1, .modo = modo});
}
