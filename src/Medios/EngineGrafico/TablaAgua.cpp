#include "Medios/EngineGrafico/TablaAgua.h"

#include <string>

#include "Base/utils/Informe.h"
#include "Base/utils/LectorBytes.h"
#include "Base/utils/SistemaFicheros.h"

std::optional<TablaAgua> TablaAgua::Carga(std::string_view fichero) {
  if (const auto bytes = sistemaFicheros->LeeFicheroEntero(fichero)) return LeeBytes(*bytes, fichero);
  Informa(Gravedad::Error, "%s: cannot be read", std::string(fichero).c_str());
  return std::nullopt;
}

std::optional<TablaAgua> TablaAgua::LeeBytes(std::span<const uint8_t> bytes, std::string_view fichero) {
  const std::string nombre(fichero);
  const auto falla = [&]() -> std::optional<TablaAgua> {
    Informa(Gravedad::Error, "%s: not a water file, or cut short", nombre.c_str());
    return std::nullopt;
  };
  LectorBytes l(bytes);
  const uint64_t numCamaras = l.U32(), numPaletas = l.U32();
  if (l.Fallo() || numCamaras > l.Restan() / 4 || numPaletas > l.Restan() / kTexeles) return falla();
  std::vector<uint32_t> listas(numCamaras);
  for (uint32_t& donde : listas) donde = l.U32();

  TablaAgua tabla;
  const auto texeles = l.Toma(numPaletas * kTexeles);
  tabla.texturas.assign(texeles.begin(), texeles.end());
  for (PaletaGrafica& p : tabla.paletas = std::vector<PaletaGrafica>(numPaletas)) {
    p.Reserva(256, 2);
    p.PonFiltro(nullptr);
    for (Rgb& color : p.Colores()) color = Rgb565(static_cast<uint16_t>(l.U32()));
    for (const unsigned fila : {0u, 1u}) p.CalculaFilaRGB(fila, 1, 1, 1);
  }
  if (l.Fallo()) return falla();

  // A camera without water may have anything for an offset.
  size_t danadas = 0;
  for (const uint32_t donde : listas) {
    std::vector<MallaAgua>& mallas = tabla.camaras.emplace_back();
    if (donde < l.Posicion() || donde >= bytes.size()) continue;
    LectorBytes lista(bytes);
    lista.Ve(donde);
    for (uint32_t quedan = lista.U32(); quedan > 0 && !lista.Fallo(); --quedan) {
      auto malla = MallaAgua::Lee(lista);
      if (malla && malla->paleta < numPaletas)
        mallas.push_back(std::move(*malla));
      else
        ++danadas;
    }
  }
  if (danadas)
    Informa(Gravedad::Aviso, "%s: %zu damaged stretches of water are left out", nombre.c_str(), danadas);
  return tabla;
}

std::span<MallaAgua> TablaAgua::Mallas(int camara) {
  const auto i = static_cast<size_t>(camara);
  return i < camaras.size() ? std::span(camaras[i]) : std::span<MallaAgua>();
}

void TablaAgua::PonVelocidad(int camara, std::string_view nombre, Punto2 velocidad) {
  for (MallaAgua& m : Mallas(camara))
    if (m.nombre == nombre.substr(0, 8)) m.velocidad = velocidad;
}

void TablaAgua::PonLuz(const TransformacionColor& luz) {
  for (PaletaGrafica& p : paletas) p.CalculaFilaTransformada(1, 1, luz);
}

void TablaAgua::Prepara(int camara, uint32_t momento, bool conLuz, const uint16_t* colores) {
  for (MallaAgua& m : Mallas(camara)) {
    m.Mueve(momento);
    m.plano.texeles = texturas.data() + m.paleta * kTexeles;
    m.plano.colores = conLuz && colores ? colores : paletas[m.paleta].Fila(conLuz);
  }
}
