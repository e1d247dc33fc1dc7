// The ring at an animator's feet and the sign over its head.
#include "EngineGrafico/GEItemDibujo.h"
#include "EngineGrafico/GEObjetoSprite.h"
#include "Juego/Animadores/Animador.h"
#include "Juego/Animadores/RecursosAnimacion.h"
#include "Juego/Animadores/RepresentacionAnimacion.h"
#include "Juego/Mundo/Mundo.h"
#include "utils/Configuracion.h"

namespace {

constexpr size_t kParteMarca = 0, kParteIcono = 4;
constexpr float kSobreLaCabeza = 15;

void Muestra(GEItemDibujo& item, size_t parte, const IconosExpresion::Imagen& imagen, float altura) {
  if (!imagen.grafico) return item.PonParte(parte, nullptr);
  if (!item.GetParte(parte)) item.PonParte(parte, std::make_unique<GEObjetoSprite>());
  auto& sprite = static_cast<GEObjetoSprite&>(*item.GetParte(parte));
  sprite.PonGrafico(imagen.grafico);
  sprite.modoDibujo = imagen.modo;
  sprite.sitio = {0, 0, altura};
}

}  // namespace

void Animador::PonMarcaSeleccion(MarcaSeleccion cual) {
  marcaSeleccion = !configuracion || configuracion->circulosSeleccion ? cual : MarcaSeleccion::Ninguna;
  Muestra(GetItem(), kParteMarca, mundo->Animaciones().iconos.GetSpriteActual(marcaSeleccion), 0);
}

void Animador::PonIconoExpresion(IconoExpresion cual) {
  iconoExpresion = cual;
  Muestra(GetItem(), kParteIcono, mundo->Animaciones().iconos.GetSpriteActual(cual),
          PosicionNodoIndiceMundo(representacion->nodoCabeza).z + kSobreLaCabeza);
}

void Animador::RefrescaIconos() {
  if (marcaSeleccion != MarcaSeleccion::Ninguna) PonMarcaSeleccion(marcaSeleccion);
  if (iconoExpresion != IconoExpresion::Ninguno) PonIconoExpresion(iconoExpresion);
}
