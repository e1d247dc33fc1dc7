// The ring at an animator's feet and the sign over its head.
#include "EngineGrafico/GEItemDibujo.h"
#include "Juego/Animadores/Animador.h"
#include "Juego/Animadores/RecursosAnimacion.h"
#include "Juego/Animadores/RepresentacionAnimacion.h"
#include "Juego/Mundo/Mundo.h"
#include "utils/Configuracion.h"

namespace {

// Ring and sign are separate parts of one item, so changing either leaves the other.
constexpr size_t kParteMarca = 0, kParteIcono = 4;
constexpr float kSobreLaCabeza = 15;

}  // namespace

// Keeps the mark after the setting is applied, not the one asked for. Without a configuration the
// ring is shown.
void Animador::PonMarcaSeleccion(MarcaSeleccion cual) {
  marcaSeleccion = !configuracion || configuracion->circulosSeleccion ? cual : MarcaSeleccion::Ninguna;
  PonIcono(GetItem(), kParteMarca, mundo->Animaciones().iconos.GetSpriteActual(marcaSeleccion), {});
}

// The sign goes 15 above the head node, or above the model's origin if that node gives no
// position.
void Animador::PonIconoExpresion(IconoExpresion cual) {
  iconoExpresion = cual;
  PonIcono(GetItem(), kParteIcono, mundo->Animaciones().iconos.GetSpriteActual(cual),
           PosicionNodo(representacion->nodoCabeza).value_or(Vector3()) + Vector3{0, 0, kSobreLaCabeza});
}

void Animador::RefrescaIconos() {
  if (marcaSeleccion != MarcaSeleccion::Ninguna) PonMarcaSeleccion(marcaSeleccion);
  if (iconoExpresion != IconoExpresion::Ninguno) PonIconoExpresion(iconoExpresion);
}
