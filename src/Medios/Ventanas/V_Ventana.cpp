#include "Medios/Ventanas/V_Ventana.h"

#include <algorithm>

#include "Medios/LibreriaGrafica/AreaDibujo.h"

V_Ventana::~V_Ventana() {
  if (padre) padre->QuitaHija(*this);
  for (V_Ventana* hija : hijas) hija->padre = nullptr;
}

void V_Ventana::AnadeHija(V_Ventana& hija) {
  if (hija.padre) hija.padre->QuitaHija(hija);
  hijas.insert(std::upper_bound(hijas.begin(), hijas.end(), &hija,
                                [](const V_Ventana* a, const V_Ventana* b) { return a->nivel < b->nivel; }),
               &hija);
  hija.padre = this;
}

void V_Ventana::QuitaHija(V_Ventana& hija) {
  if (hija.padre != this) return;
  std::erase(hijas, &hija);
  hija.padre = nullptr;
}

PuntoEntero2 V_Ventana::Origen() const {
  PuntoEntero2 o{rect.x, rect.y};
  for (const V_Ventana* v = padre; v; v = v->padre) {
    o.x += v->rect.x;
    o.y += v->rect.y;
  }
  return o;
}

AreaDibujo V_Ventana::SuParte(const AreaDibujo& areaPadre) const { return areaPadre.Parte(rect); }

void V_Ventana::Pinta(const AreaDibujo& areaPadre) {
  const AreaDibujo area = SuParte(areaPadre);
  // By index: a child may open or close another one while it draws.
  for (size_t i = 0; i < hijas.size(); ++i)
    if (hijas[i]->visible) hijas[i]->Pinta(area);
}

void V_Ventana::Actualiza() {
  const std::vector<V_Ventana*> ahora = hijas;
  for (V_Ventana* hija : ahora)
    if (std::find(hijas.begin(), hijas.end(), hija) != hijas.end()) hija->Actualiza();
}

V_Ventana* V_Ventana::HijaEnPunto(int x, int y) const {
  for (auto it = hijas.rbegin(); it != hijas.rend(); ++it) {
    const V_Ventana& h = **it;
    const int hx = x - h.rect.x, hy = y - h.rect.y;
    if (h.visible && hx >= 0 && hy >= 0 && hx < h.rect.ancho && hy < h.rect.alto && h.ContienePunto(hx, hy))
      return *it;
  }
  return nullptr;
}

void V_Ventana::ProcesaRaton(const EventoInput& evento) {
  V_Ventana* hija = HijaEnPunto(evento.x, evento.y);
  if (!hija) return;
  EventoInput suyo = evento;
  suyo.x -= hija->rect.x;
  suyo.y -= hija->rect.y;
  hija->ProcesaRaton(suyo);
}

int V_Ventana::GetCursor(int x, int y) const {
  const V_Ventana* hija = HijaEnPunto(x, y);
  return hija ? hija->GetCursor(x - hija->rect.x, y - hija->rect.y) : 0;
}

std::string V_Ventana::GetTextoAyuda(int x, int y) const {
  const V_Ventana* hija = HijaEnPunto(x, y);
  return hija ? hija->GetTextoAyuda(x - hija->rect.x, y - hija->rect.y) : std::string();
}

V_Ventana::Cosa V_Ventana::ConviertePunto(int x, int y) const {
  const V_Ventana* hija = HijaEnPunto(x, y);
  return hija ? hija->ConviertePunto(x - hija->rect.x, y - hija->rect.y) : Cosa();
}
