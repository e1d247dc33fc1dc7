#include "Medios/EngineGrafico/ConjuntoOndas.h"

#include <algorithm>
#include <cmath>

#include "Base/utils/Matematica.h"
#include "Medios/LibreriaGrafica/AreaDibujo.h"
#include "Medios/LibreriaGrafica/BufferRaster.h"
#include "Medios/LibreriaGrafica/GraficoRLE.h"
#include "Medios/LibreriaGrafica/LibreriaGrafica.h"
#include "Medios/LibreriaGrafica/Superficie.h"

std::string ConjuntoOndas::Nombre(int fase) {
  return (fase < 10 ? "ONDA_0" : "ONDA_") + std::to_string(fase) + "D";
}

bool ConjuntoOndas::Carga(const LibreriaGrafica& libreria) {
  *this = {};
  ConjuntoOndas nuevo;
  for (size_t fase = 0; fase < kFases; ++fase) {
    const auto* g = dynamic_cast<const GraficoRLE*>(libreria.BuscaGrafico(Nombre(static_cast<int>(fase))));
    if (fase == 0 && g) {
      nuevo.ancho = g->Ancho();
      nuevo.alto = g->Alto();
    }
    if (!g || g->Vacio() || g->Ancho() != nuevo.ancho || g->Alto() != nuevo.alto) return false;

    // How far out: the more the farther the pixel lies from the middle, which is the lower right corner.
    const auto fuera = [](int fuerza, int i, int lado) {
      return std::clamp(i + mates::Suelo(fuerza * (i - (lado - 1)) / (9.0 * lado)), 0, lado - 1);
    };
    std::vector<Visto>& vistos = nuevo.fases[fase];
    vistos.resize(static_cast<size_t>(g->Ancho()) * static_cast<size_t>(g->Alto()));
    for (int y = 0; y < g->Alto(); ++y)
      for (const TramoFila& t : g->Fila(y))
        for (int x = static_cast<int>(t.desde); x < static_cast<int>(t.fin); ++x)
          if (const int fuerza = g->Pixeles(t)[x - static_cast<int>(t.desde)])
            vistos[static_cast<size_t>(y * g->Ancho() + x)] = {
                static_cast<uint16_t>(fuera(fuerza, x, g->Ancho())),
                static_cast<uint16_t>(fuera(fuerza, y, g->Alto()))};
  }
  *this = std::move(nuevo);
  return true;
}

ConjuntoOndas::Tamano ConjuntoOndas::TamanoAnillo(float radio) const {
  if (Vacio() || !(radio > 0)) return {};
  const float k = radio / static_cast<float>(ancho);
  const auto par = [k](int lado) {
    return 2 * (static_cast<int>(std::lround(2 * static_cast<float>(lado) * k)) / 2);
  };
  return {par(ancho), par(alto)};
}

void ConjuntoOndas::Pinta(BufferRaster& salida, const AreaDibujo& area, int x, int y, float escala,
                          float radio, int fase) const {
  const Tamano t = TamanoAnillo(radio);
  salida.Empieza(t.ancho);
  salida.puntoX = t.ancho / 2;
  salida.puntoY = t.alto / 2;
  if (t.ancho == 0) return;
  const float k = radio / static_cast<float>(ancho), pixeles = escala * k;
  const std::vector<Visto>& vistos = fases[static_cast<size_t>(fase % kFases)];

  // Both halves of a row, and of the ring, mirror each other: from the side to the middle and back.
  const auto cuarto = [k](int i, int lado, int deCuarto) {
    return std::min(static_cast<int>(static_cast<float>(i < lado / 2 ? i : lado - 1 - i) / k), deCuarto - 1);
  };
  const auto enPantalla = [pixeles](int centro, int i, int lado, int visto, int deCuarto) {
    const float desde = (static_cast<float>(visto - deCuarto) + 0.5f) * pixeles;
    return centro + mates::Suelo(i < lado / 2 ? desde : -desde);
  };
  std::vector<uint16_t> colores(static_cast<size_t>(t.ancho));
  std::vector<ClaseTramo> clases(colores.size());
  for (int j = 0; j < t.alto; ++j) {
    for (int i = 0; i < t.ancho; ++i) {
      const Visto v =
          vistos[static_cast<size_t>(cuarto(j, t.alto, alto) * ancho + cuarto(i, t.ancho, ancho))];
      const int px = enPantalla(x, i, t.ancho, v.columna, ancho), py = enPantalla(y, j, t.alto, v.fila, alto);
      const bool seVe = v && px >= 0 && py >= 0 && px < area.Ancho() && py < area.Alto();
      clases[static_cast<size_t>(i)] = seVe ? ClaseTramo::Lleno : ClaseTramo::Transparente;
      if (seVe)
        colores[static_cast<size_t>(i)] =
            area.GetSuperficie()->Fila(area.Sitio().y + py)[area.Sitio().x + px];
    }
    salida.AnadeFila(colores.data(), clases.data());
  }
}
