#include "Cuerpo/Animadores/IconosExpresion.h"

#include <string>

#include "Base/utils/ParametrosGlobales.h"
#include "Base/utils/SistemaFicheros.h"
#include "Medios/EngineGrafico/GEItemDibujo.h"
#include "Medios/EngineGrafico/GEObjetoSprite.h"
#include "Medios/LibreriaGrafica/AreaDibujo.h"

namespace {

enum Fila : size_t { kSolo, kEnGrupo, kAdmiracion, kInterrogacion, kSorpresa, kDormido, kAtontado, kUno };
constexpr int kNumeros = 20;
constexpr size_t kTicksPorGrafico = 2;

// For the icons behind the numbers.
constexpr std::array TablaIconosMarca{kAdmiracion, kInterrogacion, kSorpresa, kAtontado, kDormido};
static_assert(1 + kNumeros + TablaIconosMarca.size() == kNumIconosExpresion);

}  // namespace

std::string FicheroTerminal() {
  const bool deConsola = parametrosGlobales && parametrosGlobales->interfazConsolas &&
                         sistemaFicheros->Longitud("DATA\\INTERFAZ\\TERMINALCONSOLA.GRL") >= 0;
  return deConsola ? "TERMINALCONSOLA.GRL" : "TERMINAL.GRL";
}

void IconosExpresion::Inicia() {
  libreria.Carga("DATA\\INTERFAZ\\" + FicheroTerminal());
  libreria.CalculaPaletas();
  const auto anade = [this](size_t fila, const std::string& nombre) {
    filas[fila].push_back(libreria.BuscaGrafico(nombre));
  };
  const auto numerado = [](const char* nombre, int n) {
    return nombre + std::string(n < 10 ? "0" : "") + std::to_string(n);
  };
  for (const int n : {1, 2, 3, 4, 3, 2}) anade(kSolo, numerado("Seleccion", n));
  filas[kEnGrupo] = filas[kSolo];
  anade(kAdmiracion, "Admira");
  anade(kInterrogacion, "Expinterrog");
  anade(kSorpresa, "Sorpresa");
  for (int n = 0; n < 16; ++n) anade(kDormido, numerado("Durmiendo", n));
  for (int n = 0; n < 9; ++n) anade(kAtontado, numerado("atolondrao", n));
  for (int n = 0; n < kNumeros; ++n) anade(kUno + static_cast<size_t>(n), std::to_string(n + 1));
}

IconosExpresion::Imagen IconosExpresion::DeFila(size_t fila) {
  if (filas[fila].empty()) Inicia();
  return {filas[fila][ticks / kTicksPorGrafico % filas[fila].size()], fila == kAtontado ? kSuma : kSolido};
}

IconosExpresion::Imagen IconosExpresion::GetSpriteActual(MarcaSeleccion marca) {
  if (marca == MarcaSeleccion::Ninguna) return {};
  return DeFila(marca == MarcaSeleccion::Solo ? kSolo : kEnGrupo);
}

IconosExpresion::Imagen IconosExpresion::GetSpriteActual(IconoExpresion icono) {
  const auto codigo = static_cast<size_t>(icono);
  if (codigo == 0 || codigo >= kNumIconosExpresion) return {};
  return DeFila(codigo <= kNumeros ? kUno + codigo - 1 : TablaIconosMarca[codigo - kNumeros - 1]);
}

const Grafico* IconosExpresion::ContornoLupa() {
  if (filas[kSolo].empty()) Inicia();
  return libreria.BuscaGrafico("CONTORNOLUPA");
}

void PonIcono(GEItemDibujo& item, size_t parte, const IconosExpresion::Imagen& imagen, const Vector3& sitio) {
  if (!imagen.grafico) return item.PonParte(parte, nullptr);
  if (!item.GetParte(parte)) item.PonParte(parte, std::make_unique<GEObjetoSprite>());
  auto& sprite = static_cast<GEObjetoSprite&>(*item.GetParte(parte));
  sprite.PonGrafico(imagen.grafico);
  sprite.modoDibujo = imagen.modo;
  sprite.sitio = sitio;
}
