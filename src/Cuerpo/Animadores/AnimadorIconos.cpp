// The ring at an animator's feet and the sign over its head.
#include "Base/utils/Configuracion.h"
#include "Cuerpo/Animadores/Animador.h"
#include "Cuerpo/Animadores/RecursosAnimacion.h"
#include "Cuerpo/Animadores/RepresentacionAnimacion.h"
#include "Medios/EngineGrafico/GEItemDibujo.h"
#include "Mundo/Mundo.h"

namespace {

constexpr size_t kParteMarca = 0, kParteIcono = 4;
constexpr float kSobreLaCabeza = 15;

}  // namespace

void Animador::PonMarcaSeleccion(MarcaSeleccion cual) {
  marcaSeleccion = !configuracion || configuracion->circulosSeleccion ? cual : MarcaSeleccion::Ninguna;
  PonIcono(GetItem(), kParteMarca, mundo->Animaciones().iconos.GetSpriteActual(marcaSeleccion), hastaSuLugar);
}

void Animador::PonIconoExpresion(IconoExpresion cual) {
  iconoExpresion = cual;
  PonIcono(GetItem(), kParteIcono, mundo->Animaciones().iconos.GetSpriteActual(cual),
           PosicionNodo(representacion->nodoCabeza).value_or(Vector3()) + Vector3{0, 0, kSobreLaCabeza});
}

void Animador::RefrescaIconos() {
  if (marcaSeleccion != MarcaSeleccion::Ninguna) PonMarcaSeleccion(marcaSeleccion);
  if (iconoExpresion != IconoExpresion::Ninguno) PonIconoExpresion(iconoExpresion);
}
