#include "Jugador/Visores/CursorMundo.h"

#include <cstdio>
#include <memory>

#include "Medios/EngineGrafico/GEFondo3D.h"
#include "Medios/EngineGrafico/GEItemDibujo.h"
#include "Medios/EngineGrafico/GEObjetoSprite.h"

bool CursorMundo::Carga() {
  if (!libreria.Carga("DATA\\INTERFAZ\\CURMUNDO.GRL")) return false;
  for (size_t i = 0; i < kGraficos; ++i) {
    char nombre[16];
    std::snprintf(nombre, sizeof nombre, "CurMundo%02zu", i);
    graficos[i] = libreria.BuscaGrafico(nombre);
  }
  return true;
}

void CursorMundo::Quita() {
  if (item) fondo->DestruyeItem(*item);
  item = nullptr;
  sprite = nullptr;
  fondo = nullptr;
}

void CursorMundo::Coloca(GEFondo3D* en, const Vector3& donde) {
  if (en != fondo) {
    Quita();
    if (!(fondo = en)) return;
    item = &fondo->CreaItem(kCapaSuelo);
    item->plano.PonCilindro(20, 0);
    auto objeto = std::make_unique<GEObjetoSprite>();
    sprite = objeto.get();
    item->PonParte(0, std::move(objeto));
  }
  if (item) item->Coloca(donde);
}

void CursorMundo::Actualiza(bool tapado) {
  ++frames;
  if (!item) return;
  item->oculto = !visible || tapado;
  sprite->PonGrafico(graficos[frames / 2 % kGraficos]);
}
