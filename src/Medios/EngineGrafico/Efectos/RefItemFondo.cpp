#include "Medios/EngineGrafico/Efectos/RefItemFondo.h"

#include <algorithm>

#include "Base/utils/Matematica.h"
#include "Medios/EngineGrafico/GEFondo3D.h"
#include "Medios/EngineGrafico/GEItemDibujo.h"
#include "Medios/EngineGrafico/GEObjetoSprite.h"
#include "Medios/LibreriaGrafica/LibreriaGrafica.h"

ItemEfecto::ItemEfecto(GEFondo3D& f, const Vector3& donde, float radio, int capa)
    : item(f.CreaItem(capa)), fondo(f) {
  item.Coloca(donde);
  item.plano.PonCilindro(radio, radio);
}

ItemEfecto::~ItemEfecto() { fondo.DestruyeItem(item); }

GEObjetoSprite& ItemEfecto::AnadeSprite(ModoMezcla modo) {
  auto nuevo = std::make_unique<GEObjetoSprite>();
  GEObjetoSprite& sprite = *nuevo;
  sprite.modoDibujo = modo;
  item.PonParte(partes++, std::move(nuevo));
  return sprite;
}

void ItemEfecto::Mueve(const Vector3& cuanto) { item.Coloca(item.posicion + cuanto); }

bool RefItemFondo::Crea(GEFondo3D& fondo, const Vector3& donde, float radio, const LibreriaGrafica& l,
                        int desde, int cuantos, ModoMezcla modo, float porTick) {
  Quita();
  if (!l.GraficoSiHay(desde)) return false;
  libreria = &l;
  primero = desde;
  fotogramas = std::max(cuantos, 1);
  velocidad = porTick;
  resta = static_cast<float>(cuantos);
  sprite = &puesto.emplace(fondo, donde, radio).AnadeSprite(modo);
  sprite->PonGrafico(l.GraficoSiHay(desde));
  return true;
}

bool RefItemFondo::Actualiza() {
  if (puesto && (resta -= velocidad) <= 0) Quita();
  if (!puesto) return false;
  const int cual = std::clamp(fotogramas - mates::AEntero(resta) - 1, 0, fotogramas - 1);
  sprite->PonGrafico(libreria->GraficoSiHay(primero + cual));
  return true;
}
