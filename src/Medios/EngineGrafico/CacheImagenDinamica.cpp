#include "Medios/EngineGrafico/CacheImagenDinamica.h"

#include <algorithm>
#include <cmath>

#include "Medios/LibreriaGrafica/AreaDibujo.h"

CacheImagenDinamica::~CacheImagenDinamica() {
  for (RanuraTesela& r : ranuras) carga.Cancela(r);
}

void CacheImagenDinamica::Reinicia(const NivelImagen* nuevo, int nuevasColumnas, int nuevasFilas) {
  for (RanuraTesela& r : ranuras) carga.Cancela(r);
  nivel = nuevo;
  columnas = nuevasColumnas;
  filas = nuevasFilas;
  ranuras.clear();
  ranuras.resize(static_cast<size_t>(columnas) * static_cast<size_t>(filas));
  celdas.assign(nivel ? nivel->teselas.size() : 0, kSinRanura);
}

// The cells that are seen, and those around them for which there are slots.
CacheImagenDinamica::Eje CacheImagenDinamica::CalculaEje(float desde, float largo, int ranuras, int celdas) {
  const auto celda = [=](float c) {
    return static_cast<int>(std::clamp(c, 0.0f, static_cast<float>(celdas)));
  };
  Eje eje;
  eje.vista = {celda(std::floor(desde / kLadoTesela)), celda(std::ceil((desde + largo) / kLadoTesela))};
  const int sobran = ranuras - (eje.vista.hasta - eje.vista.desde);
  const int primera = std::max(eje.vista.desde - sobran / 2, 0);
  eje.ventana = {primera, std::min(primera + ranuras, celdas)};
  return eje;
}

bool CacheImagenDinamica::Actualiza(int camara, int ancho, int alto, Punto2 desde, float nuevaEscala) {
  constexpr int kAlrededor = 3;  // one cell that is cut by the view's edge, and one on each side
  const int c = (ancho + kLadoTesela - 1) / kLadoTesela + kAlrededor,
            f = (alto + kLadoTesela - 1) / kLadoTesela + kAlrededor;
  const NivelImagen* const elegido = imagen->EligeNivel(camara, nuevaEscala);
  const bool otro = elegido != nivel || c != columnas || f != filas;
  if (otro) Reinicia(elegido, c, f);
  const Punto2 movida = (desde - esquina) * nuevaEscala;
  const bool salta = std::max(std::abs(movida.x), std::abs(movida.y)) > kLadoTesela;
  esquina = desde;
  escala = nuevaEscala;
  ejeX = ejeY = {};
  if (Muestra()) {
    const float g = nivel->factor, porPixel = g / escala;
    ejeX = CalculaEje(desde.x * g, static_cast<float>(ancho) * porPixel, columnas, nivel->columnas);
    ejeY = CalculaEje(desde.y * g, static_cast<float>(alto) * porPixel, filas, nivel->filas);
  }
  SueltaRanuras();
  PideCeldas();
  return otro || salta;
}

void CacheImagenDinamica::Libera(RanuraTesela& r) {
  carga.Cancela(r);
  celdas[r.celda] = r.fallida ? kIlegible : kSinRanura;
  r = {};
}

void CacheImagenDinamica::SueltaRanuras() {
  for (RanuraTesela& r : ranuras) {
    if (r.tesela == NivelImagen::kSinTesela) continue;
    const int columna = static_cast<int>(r.celda) % nivel->columnas,
              fila = static_cast<int>(r.celda) / nivel->columnas;
    const uint16_t tesela = nivel->teselas[r.celda];
    if (r.fallida || tesela == NivelImagen::kSinTesela || !ejeX.ventana.Contiene(columna) ||
        !ejeY.ventana.Contiene(fila)) {
      Libera(r);
      continue;
    }
    r.prioridad = ejeX.vista.Contiene(columna) && ejeY.vista.Contiene(fila) ? RanuraTesela::Prioridad::SeVe
                                                                            : RanuraTesela::Prioridad::Cerca;
    // The scenery has changed here: the old look stays until the new one has arrived.
    if (r.tesela != tesela) {
      r.tesela = tesela;
      carga.Pide(r, imagen, nivel->LugarTesela(r.celda));
    }
  }
}

void CacheImagenDinamica::PideCeldas() {
  for (int y = ejeY.ventana.desde; y < ejeY.ventana.hasta; ++y)
    for (int x = ejeX.ventana.desde; x < ejeX.ventana.hasta; ++x) {
      const size_t celda = nivel->Celda(x, y);
      if (nivel->teselas[celda] == NivelImagen::kSinTesela || celdas[celda] != kSinRanura) continue;
      // No other cell of the window has this one.
      celdas[celda] = static_cast<uint16_t>(y % filas * columnas + x % columnas);
      RanuraTesela* const libre = &ranuras[celdas[celda]];
      libre->celda = celda;
      libre->tesela = nivel->teselas[celda];
      libre->prioridad = ejeX.vista.Contiene(x) && ejeY.vista.Contiene(y) ? RanuraTesela::Prioridad::SeVe
                                                                          : RanuraTesela::Prioridad::Cerca;
      carga.Pide(*libre, imagen, nivel->LugarTesela(celda));
    }
}

bool CacheImagenDinamica::CeldasVisiblesListas() const {
  for (int y = ejeY.vista.desde; y < ejeY.vista.hasta; ++y)
    for (int x = ejeX.vista.desde; x < ejeX.vista.hasta; ++x)
      if (const uint16_t r = celdas[nivel->Celda(x, y)]; r < kIlegible && !ranuras[r].bytes) return false;
  return true;
}

void CacheImagenDinamica::PintaMapaCeldas(const AreaDibujo& area, int x, int y) const {
  constexpr uint16_t kNada = 0xFA1F, kRota = 0xFFFF, kCargada = 0x07E0, kPedida = 0x001F, kPedidaYa = 0xFFE0;
  for (int fila = 0; nivel && fila < nivel->filas; ++fila)
    for (int columna = 0; columna < nivel->columnas; ++columna) {
      const uint16_t i = celdas[nivel->Celda(columna, fila)];
      const auto color = [&](const RanuraTesela& r) {
        return r.fallida                                       ? kRota
               : r.bytes                                       ? kCargada
               : r.prioridad == RanuraTesela::Prioridad::Cerca ? kPedida
                                                               : kPedidaYa;
      };
      area.Marco({x + 1 + 4 * columna, y + 1 + 4 * fila, 3, 3}, i == kSinRanura  ? kNada
                                                                : i == kIlegible ? kRota
                                                                                 : color(ranuras[i]));
    }
}
