#include "Medios/EngineGrafico/GestorMateriales.h"

#include <algorithm>
#include <bit>

std::shared_ptr<GestorMateriales> GestorMateriales::Compartido() {
  static std::weak_ptr<GestorMateriales> unico;
  auto gestor = unico.lock();
  if (!gestor) unico = gestor = std::make_shared<GestorMateriales>();
  return gestor;
}

bool GestorMateriales::TamanoValido(int ancho, int alto) {
  const auto vale = [](int n) { return n > 0 && n <= 256 && std::has_single_bit(static_cast<unsigned>(n)); };
  return vale(ancho) && vale(alto);
}

int GestorMateriales::Anade(std::string_view nombre, int ancho, int alto, std::span<const uint8_t> texeles,
                            std::span<const Rgb> colores) {
  if (!TamanoValido(ancho, alto) || texeles.size() != static_cast<size_t>(ancho * alto) ||
      colores.size() != 256)
    return -1;
  MaterialGE nuevo;
  nuevo.nombre = nombre;
  nuevo.ancho = ancho;
  nuevo.alto = alto;
  nuevo.enBandas = enBandas;
  nuevo.texeles.resize(static_cast<size_t>(256 * std::max(alto, 8)));
  for (int y = 0; y < alto; ++y)
    for (int x = 0; x < ancho; ++x)
      nuevo.texeles[static_cast<size_t>(Textura::Posicion(x, y, enBandas))] =
          texeles[static_cast<size_t>(y * ancho + x)];

  const auto igual = std::find_if(materiales.begin(), materiales.end(), [&](const MaterialGE& m) {
    return m.ancho == ancho && m.alto == alto && m.texeles == nuevo.texeles &&
           std::ranges::equal(m.paleta.Colores(), colores);
  });
  const int indice = static_cast<int>(igual - materiales.begin());
  if (igual != materiales.end()) {
    if (!(igual->nombre == nuevo.nombre)) alias.push_back({nuevo.nombre, indice});
    return indice;
  }
  nuevo.paleta.Reserva(256, 1);
  nuevo.paleta.PonFiltro(nullptr);
  std::ranges::copy(colores, nuevo.paleta.Colores().begin());
  nuevo.paleta.CalculaFilaRGB(0, 1, 1, 1);
  materiales.push_back(std::move(nuevo));
  return indice;
}

int GestorMateriales::Busca(std::string_view nombre) const {
  for (size_t i = 0; i < materiales.size(); ++i)
    if (IgualSinCaja(materiales[i].nombre, nombre)) return static_cast<int>(i);
  // The letters' case counts here, and the latest one wins.
  for (size_t i = alias.size(); i-- > 0;)
    if (alias[i].nombre == nombre) return alias[i].material;
  return -1;
}

void GestorMateriales::PonEnBandas(bool bandas) {
  if (bandas == enBandas) return;
  enBandas = bandas;
  for (MaterialGE& m : materiales) {
    std::vector<uint8_t> nuevos(m.texeles.size());
    for (int y = 0; y < m.alto; ++y)
      for (int x = 0; x < m.ancho; ++x)
        nuevos[static_cast<size_t>(Textura::Posicion(x, y, bandas))] =
            m.texeles[static_cast<size_t>(Textura::Posicion(x, y, m.enBandas))];
    m.texeles = std::move(nuevos);
    m.enBandas = bandas;
  }
}
