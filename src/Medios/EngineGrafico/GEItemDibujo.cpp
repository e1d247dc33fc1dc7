#include "Medios/EngineGrafico/GEItemDibujo.h"

#include <algorithm>
#include <utility>

#include "Base/utils/Matematica.h"
#include "Medios/EngineGrafico/TrazaContorno.h"
#include "Medios/LibreriaGrafica/AreaDibujo.h"
#include "Medios/LibreriaGrafica/MascaraGrafica.h"

void GEItemDibujo::PonParte(size_t i, std::unique_ptr<GEObjeto3D> parte) {
  if (i >= partes.size()) partes.resize(i + 1);
  partes[i] = std::move(parte);
}

std::unique_ptr<GEObjeto3D> GEItemDibujo::QuitaParte(size_t i) {
  return i < partes.size() ? std::move(partes[i]) : nullptr;
}

template <class F>
void GEItemDibujo::Todas(const F& f) {
  for (const auto& p : partes)
    if (p) f(*p);
}

void GEItemDibujo::AvisaCambio() {
  Todas([](GEObjeto3D& o) { o.AvisaCambio(); });
}

void GEItemDibujo::PonCacheModo0(int entradas) {
  conCache = true;
  Todas([=](GEObjeto3D& o) { o.PonCacheModo0(entradas); });
}

void GEItemDibujo::PonCacheDefecto() {
  conCache = false;
  Todas([](GEObjeto3D& o) { o.PonCacheDefecto(); });
}

void GEItemDibujo::ReservaCapturas() {
  Todas([](GEObjeto3D& o) { o.ReservaCapturas(); });
}

void GEItemDibujo::LiberaCapturas() {
  Todas([](GEObjeto3D& o) { o.LiberaCapturas(); });
}

bool GEItemDibujo::ProyectaContorno(size_t vista, const CamaraVista& camara, const Rect& parte) {
  return plano.Proyecta(contornos[vista], origen, angulo, camara, &parte);
}

void GEItemDibujo::PreparaVista(size_t vista, const CamaraVista& camara, const EscalaVista& escala,
                                int selloFrame) {
  if (std::exchange(sello, selloFrame) != selloFrame) preparadas = 0;
  const uint32_t bit = 1u << vista;
  if (preparadas & bit) return;
  preparadas |= bit;

  Estado& estado = estados[vista];
  EscalaVista suya = escala;
  suya.invalida |= estado != Estado::Igual;
  for (size_t i = 0; i < partes.size(); ++i) {
    if (!partes[i] || parteExcluida == i) continue;
    partes[i]->modo = Modo();
    partes[i]->PreparaVista(vista, camara, posicion, angulo, suya, selloFrame);
  }
  if (estado == Estado::Repinta) estado = Estado::Preparado;
}

std::optional<Rect> GEItemDibujo::GetRectVista(size_t vista) const {
  std::optional<Rect> todo;
  for (const auto& p : partes)
    if (const auto r = p ? p->GetRectVista(vista) : std::nullopt) todo = todo ? Union(*todo, *r) : *r;
  return todo;
}

bool GEItemDibujo::Adelanta(size_t vista, const CamaraVista& camara, int detalle) {
  bool siguen = true;
  Todas([&](GEObjeto3D& o) { siguen &= o.Adelanta(vista, camara, detalle); });
  return siguen;
}

void GEItemDibujo::PintaSinMascara(const AreaDibujo& area, size_t vista, const CamaraVista& camara,
                                   const DesplazamientoVista& d, int detalle) {
  igual = true;
  Todas([&](GEObjeto3D& o) { igual &= o.PintaSinMascara(area, vista, camara, d, detalle); });
}

void GEItemDibujo::PintaConMascara(const AreaDibujo& area, size_t vista, const CamaraVista& camara,
                                   const DesplazamientoVista& d, MascaraGrafica* mascara) {
  for (size_t i = 0; i < partes.size(); ++i) {
    if (!partes[i] || parteExcluida == i) continue;
    const auto r = partes[i]->GetRectPintado(vista);
    if (!r) continue;
    const auto recorte = mascara ? mascara->TomaRecorte(*r, 0) : nullptr;
    partes[i]->PintaConMascara(area, vista, camara, d, recorte.get());
  }
}

void GEItemDibujo::PintaTraza(const AreaDibujo& area, size_t vista, const CamaraVista& camara,
                              const DesplazamientoVista& d) const {
  const Estado estado = estados[vista];
  const uint16_t color = estado == Estado::Igual    ? AreaDibujo::ColorRGB(0, 255, 0)
                         : estado != Estado::Cambia ? AreaDibujo::ColorRGB(255, 0, 0)
                         : conCache                 ? AreaDibujo::ColorRGB(0, 0, 255)
                                                    : colorTraza;
  const TrazaContorno traza{area, camara, d};
  const Punto2 p = traza.En(posicion), q = traza.En(origen);
  const float brazo = 5 * d.escala, largo = 20 * d.escala;
  traza.Linea(p - Punto2{brazo, brazo}, p + Punto2{brazo, brazo}, colorTraza);
  traza.Linea(p + Punto2{-brazo, brazo}, p + Punto2{brazo, -brazo}, colorTraza);
  traza.Plomada(origen, color);
  const Angulo a = angulo - camara.giro;
  traza.Linea(q,
              q + Punto2{static_cast<float>(mates::CosenoDe(a)),
                         static_cast<float>(mates::SenoDe(a)) * camara.proyeccion.c[5]} *
                      largo,
              color);
  traza.Pinta(plano, contornos[vista], origen, angulo, color);
}

void GEItemDibujo::Repinta() {
  for (Estado& e : estados)
    if (e != Estado::Cambia) e = Estado::Repinta;
}

void GEItemDibujo::FinFrame(int selloFrame) {
  if (sello != selloFrame) return;
  for (Estado& e : estados)
    if (e == Estado::Preparado) e = Estado::Igual;
}
