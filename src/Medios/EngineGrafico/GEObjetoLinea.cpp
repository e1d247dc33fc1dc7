#include "Medios/EngineGrafico/GEObjetoLinea.h"

#include <algorithm>
#include <cstdlib>
#include <vector>

#include "Medios/LibreriaGrafica/AreaDibujo.h"

namespace {

constexpr std::array<Rgb, 8> kCuerda{{{25, 20, 15},
                                      {94, 64, 25},
                                      {40, 30, 20},
                                      {110, 70, 30},
                                      {30, 25, 20},
                                      {89, 60, 20},
                                      {22, 16, 12},
                                      {94, 64, 25}}};
constexpr int kMargen = 2, kLargoMaximo = 4096;

// The line in palette indexes, which go round along it.
class Trazo {
 public:
  static constexpr uint8_t kNada = 255;

  explicit Trazo(PuntoEntero2 d)
      : ancho(std::abs(d.x) + 2 * kMargen + 1),
        alto(std::abs(d.y) + 2 * kMargen + 1),
        indices(static_cast<size_t>(ancho * alto), kNada) {
    const int pasos = std::max(std::abs(d.x), std::abs(d.y));
    for (int i = 0; i < pasos; ++i) {
      const int x = kMargen + std::max(-d.x, 0) + d.x * i / pasos,
                y = kMargen + std::max(-d.y, 0) + d.y * i / pasos;
      // Its neighbours on the side that it comes from make it thick.
      En(x, y) = En(d.x > 0 ? x - 1 : x + 1, y) = En(x, d.y > 0 ? y - 1 : y + 1) =
          static_cast<uint8_t>(static_cast<size_t>(i) % kCuerda.size());
    }
  }

  // A pixel with just half of its neighbours drawn softens the line, be it drawn itself or not.
  std::pair<ClaseTramo, uint8_t> Pixel(int x, int y) {
    const uint8_t suyo = En(x, y);
    int vecinos = 0, suma = 0;
    if (x > 0 && y > 0 && x < ancho - 1 && y < alto - 1)
      for (int j = -1; j <= 1; ++j)
        for (int i = -1; i <= 1; ++i)
          if (const uint8_t otro = En(x + i, y + j); (i != 0 || j != 0) && otro != kNada)
            ++vecinos, suma += otro;
    if (vecinos == 4) return {ClaseTramo::Borde, suyo != kNada ? suyo : static_cast<uint8_t>(suma / 4)};
    return suyo != kNada ? std::pair(ClaseTramo::Lleno, suyo)
                         : std::pair(ClaseTramo::Transparente, uint8_t{0});
  }

  const int ancho, alto;

 private:
  uint8_t& En(int x, int y) { return indices[static_cast<size_t>(y * ancho + x)]; }

  std::vector<uint8_t> indices;
};

}  // namespace

GEObjetoLinea::GEObjetoLinea(const Vector3& a, const Vector3& b, std::optional<Rgb> color,
                             const TransformacionColor* luz, bool t)
    : desde(a), hasta(b), translucida(t) {
  paleta.Reserva(kCuerda.size(), 1);
  paleta.PonFiltro(nullptr);
  std::ranges::transform(kCuerda, paleta.Colores().begin(), [&](Rgb c) { return color.value_or(c); });
  if (luz)
    paleta.CalculaFilaTransformada(0, 1, *luz);
  else
    paleta.CalculaFilaRGB(0, 1, 1, 1);
}

void GEObjetoLinea::Dibuja(BufferRaster& grafico, PuntoEntero2 tramo) {
  Trazo trazo(tramo);
  const uint16_t* const tonos = paleta.Fila(0);
  std::vector<uint16_t> colores(static_cast<size_t>(trazo.ancho));
  std::vector<ClaseTramo> clases(colores.size());
  grafico.Empieza(trazo.ancho);
  for (int y = 0; y < trazo.alto; ++y) {
    for (size_t x = 0; x < colores.size(); ++x) {
      const auto [clase, indice] = trazo.Pixel(static_cast<int>(x), y);
      clases[x] = translucida && clase == ClaseTramo::Lleno ? ClaseTramo::Borde : clase;
      colores[x] = tonos[indice];
    }
    grafico.AnadeFila(colores.data(), clases.data());
  }
}

bool GEObjetoLinea::PreparaVista(size_t vista, const CamaraVista& camara, const Vector3&, Angulo,
                                 const EscalaVista& escala, int) {
  enPantalla[vista] = enMascara[vista] = {};
  const PuntoEntero2 a = camara.proyeccion.ProyectaEntero(desde), b = camara.proyeccion.ProyectaEntero(hasta);
  if (std::max(std::abs(int64_t{b.x} - a.x), std::abs(int64_t{b.y} - a.y)) > kLargoMaximo) return false;
  EnVista& v = vistas[vista];
  const PuntoEntero2 tramo{b.x - a.x, b.y - a.y};
  if (v.grafico.Vacio() || tramo != v.tramo) Dibuja(v.grafico, tramo);
  v.tramo = tramo;
  v.zoom = escala.zoom;
  enPantalla[vista] = {std::min(a.x, b.x) - kMargen, std::min(a.y, b.y) - kMargen, v.grafico.Ancho(),
                       v.grafico.Alto()};
  enMascara[vista] = Escalado(enPantalla[vista], v.zoom);
  return true;
}

void GEObjetoLinea::PintaConMascara(const AreaDibujo& area, size_t vista, const CamaraVista&,
                                    const DesplazamientoVista& d, MascaraGrafica* mascara) {
  const EnVista& v = vistas[vista];
  const Rect& r = enPantalla[vista];
  const Punto2 p = d.En({static_cast<float>(r.x), static_cast<float>(r.y)});
  area.PintaGraficoF(p.x, p.y, d.escala, &v.grafico,
                     {.mascara = mascara, .escalaMascara = mascara ? v.zoom : 1});
}
