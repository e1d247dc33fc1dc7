// What developers see of a view besides the scene itself.
#include "Base/utils/Matematica.h"
#include "Medios/EngineGrafico/GEFondo3D.h"
#include "Medios/EngineGrafico/GEItemDibujo.h"
#include "Medios/EngineGrafico/TrazaContorno.h"
#include "Medios/EngineGrafico/VistaFondo.h"
#include "Medios/LibreriaGrafica/AreaDibujo.h"

void VistaFondo::TrazaOrden(const AreaDibujo& todo) {
  const AreaDibujo area = todo.Parte({0, 0, ancho, alto});
  constexpr std::pair<CapaEscena, const char*> kLetras[]{{kCapaComun, ""},
                                                         {kCapaSuelo, " P"},
                                                         {kCapaFondo, " F"},
                                                         {kCapaUltimaTapable, " UM"},
                                                         {kCapaUltima, " U"}};
  for (const auto& [capa, letras] : kLetras) {
    int orden = 0;
    for (GEItemDibujo* item : ItemsVisibles(capa, true)) {
      item->PintaTraza(area, ranura, vista, mapa);
      const Punto2 p = MundoAPantalla(item->origen);
      area.TextoDepuracion(
          mates::Suelo(p.x), mates::Suelo(p.y) - 16,
          item->SigueIgual() ? AreaDibujo::ColorRGB(0, 255, 0) : AreaDibujo::ColorRGB(255, 0, 0), 0, "%d%s%s",
          orden++, letras, item->sinOrden ? " E" : "");
    }
  }
}

void VistaFondo::TrazaMascaras(const AreaDibujo& todo) {
  if (!camara) return;
  const AreaDibujo area = todo.Parte({0, 0, ancho, alto});
  constexpr uint16_t kBlanco = AreaDibujo::ColorRGB(255, 255, 255);
  const Rect visible = GetRectVisible();
  for (const GrupoPiezas& g : camara->grupos) {
    if (!SeSolapan(g.rect, visible)) continue;
    MascaraCompuesta grupo;
    grupo.AnadePiezas(camara->Piezas(g), g.rect);
    grupo.Posiciona(g.rect);
    const Punto2 p = mapa.En({static_cast<float>(g.rect.x), static_cast<float>(g.rect.y)});
    area.PintaColorMascaraF(p.x, p.y, mapa.escala, g.rect.ancho, g.rect.alto, kBlanco, &grupo, kMitad);
    area.Marco({mates::Suelo(p.x), mates::Suelo(p.y), mates::Techo(g.rect.ancho * mapa.escala),
                mates::Techo(g.rect.alto * mapa.escala)},
               kBlanco, kMitad);
  }
}

void VistaFondo::TrazaElementos(const AreaDibujo& todo) {
  for (const ObjetoProfundidad& o : fondo.objetos) TrazaElemento(todo, o);
}

void VistaFondo::TrazaElemento(const AreaDibujo& todo, const ObjetoProfundidad& o) {
  const AreaDibujo area = todo.Parte({0, 0, ancho, alto});
  const TrazaContorno traza{area, vista, mapa};
  ContornoVista contorno;
  if (!o.plano.Proyecta(contorno, o.posicion, 0, vista)) return;
  traza.Plomada(o.posicion);
  traza.Pinta(o.plano, contorno, o.posicion, 0);
}
