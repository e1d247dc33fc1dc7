#include "Medios/EngineGrafico/VistaFondo.h"

#include <algorithm>
#include <chrono>

#include "Base/utils/Matematica.h"
#include "Medios/EngineGrafico/CacheImagenDinamica.h"
#include "Medios/EngineGrafico/ControlClima.h"
#include "Medios/EngineGrafico/Cuadrilla.h"
#include "Medios/EngineGrafico/GEFondo3D.h"
#include "Medios/EngineGrafico/GEItemDibujo.h"
#include "Medios/EngineGrafico/NivelesZoom.h"
#include "Medios/EngineGrafico/OrdenProfundidad.h"
#include "Medios/EngineGrafico/ZonaVistaAdicional.h"
#include "Medios/LibreriaGrafica/AreaDibujo.h"

namespace {

// The smallest rectangle of whole pixels around it.
Rect Alrededor(Punto2 esquina, float ancho, float alto) {
  const int x = mates::Suelo(esquina.x), y = mates::Suelo(esquina.y);
  return {x, y, mates::Techo(esquina.x + ancho) - x, mates::Techo(esquina.y + alto) - y};
}

// Half and a quarter of the model are enough in a picture that is shown as small.
int Detalle(float escala) { return escala < 0.33f ? 2 : escala < 0.66f ? 1 : 0; }

}  // namespace

VistaFondo::VistaFondo(GEFondo3D& f) : fondo(f) {}
VistaFondo::~VistaFondo() = default;

// --- Where it looks from ---

void VistaFondo::PonCamara(int i) {
  camara = fondo.GetCamara(i);
  const CamaraVista* const suya = fondo.GetVista(i);
  vista = suya ? *suya : CamaraVista(0, mates::DeGrados(90));
}

void VistaFondo::PonAngulos(Angulo giro, Angulo inclinacion, Punto2 origen) {
  camara = nullptr;
  vista = {giro, inclinacion, {origen.x, origen.y, 0}};
}

int VistaFondo::GetCamara() const { return camara ? camara->indice : -1; }

void VistaFondo::PonTamano(int anchoPixeles, int altoPixeles) {
  ancho = anchoPixeles;
  alto = altoPixeles;
}

void VistaFondo::PonPosicion(Punto2 esquina, float escala) { mapa = {esquina, escala}; }

void VistaFondo::CentraEnPunto(const Vector3& p) {
  mapa.desde = GetProyeccion().Proyecta(p) - Punto2{ancho / mapa.escala, alto / mapa.escala} * 0.5f;
}

Vector3 VistaFondo::PuntoCentral() const {
  return PantallaAMundo({static_cast<float>(ancho) / 2, static_cast<float>(alto) / 2}, 0);
}

Rect VistaFondo::GetRectVisible() const {
  return Alrededor(mapa.desde, ancho / mapa.escala, alto / mapa.escala);
}

Rect VistaFondo::GetRectImagen() const {
  if (fondo.malla) return bloque.Sitio();
  if (!camara) return {};
  if (fondo.imagenDinamica)
    if (const NivelImagen* const nivel = fondo.imagenDinamica->EligeNivel(camara->indice, 1))
      return {0, 0, nivel->ancho, nivel->alto};
  return {0, 0, camara->imagen.Ancho(), camara->imagen.Alto()};
}

bool VistaFondo::TieneNivel(int nivelZoom) const {
  return nivelZoom < kNivelNormal || !camara || !fondo.imagenDinamica ||
         fondo.imagenDinamica->TieneNivel(camara->indice, nivelZoom - kNivelNormal);
}

// --- Painting ---

void VistaFondo::Actualiza(size_t numero) {
  ranura = numero;
  if (!camara || !fondo.imagenDinamica) {
    teselas.reset();
    return;
  }
  if (!teselas) teselas = std::make_unique<CacheImagenDinamica>(*fondo.cargaDinamica, fondo.imagenDinamica);
  if (teselas->Actualiza(camara->indice, ancho, alto, mapa.desde, mapa.escala)) esperaImagen = true;
}

bool VistaFondo::EstaLista() const { return !teselas || !esperaImagen || teselas->CeldasVisiblesListas(); }

struct VistaFondo::Pasada {
  int capa;
  bool ordenada, conMascaras;
};

std::optional<double> VistaFondo::Pinta(const AreaDibujo& todo, int selloFrame, const OpcionesPintura& o) {
  // The last picture stays on the screen meanwhile; before the first one there is only black.
  constexpr int kPaciencia = 50;
  for (int i = 0; sello == 0 && !EstaLista() && i < kPaciencia; ++i) fondo.cargaDinamica->ActualizaFrame();
  if (!EstaLista()) return std::nullopt;
  esperaImagen = false;
  const AreaDibujo area = todo.Parte({0, 0, ancho, alto});
  sello = selloFrame;
  carga = o.carga;
  if (fondo.malla) {
    if (o.sinImagen)
      area.RellenaRect({0, 0, ancho, alto}, fondo.colorFondo);
    else
      PintaMalla(area);
  } else if (camara && !o.sinImagen)
    PintaImagen(area, *camara);
  else
    area.RellenaRect({0, 0, ancho, alto}, 0);
  if (o.sinObjetos) return std::nullopt;

  if (camara) PintaSprites(area, *camara);
  // A mesh that isn't drawn hides nothing.
  const bool conMalla = fondo.malla != nullptr, hayProfundidad = conMalla && !o.sinImagen;
  const bool ordena = !o.sinOrden, mascaras = !o.sinMascaras && (hayProfundidad || !conMalla);
  if (fondo.GetModoLuz() == 1) PintaLuces(area, mascaras);
  PintaLista(area, {kCapaFondo, false, mascaras && !conMalla});
  if (camara) fondo.marcas.Pinta(area, *camara, mapa);
  PintaLista(area, {kCapaEfimeros, false, mascaras});
  PintaLista(area, {kCapaSuelo, ordena, mascaras});
  const auto inicio = std::chrono::steady_clock::now();
  PintaLista(area, {kCapaComun, ordena, mascaras});
  PintaLista(area, {kCapaUltimaTapable, true, mascaras && !conMalla});
  PintaLista(area, {kCapaUltima, true, hayProfundidad});
  const std::chrono::duration<double, std::milli> tarda = std::chrono::steady_clock::now() - inicio;
  if (camara) PintaClima(area, *camara);
  return conMalla ? std::nullopt : std::optional(tarda.count());
}

void VistaFondo::PintaImagen(const AreaDibujo& area, const CamaraFondo& c) {
  const Punto2 esquina = mapa.En({0, 0});
  const bool conLuz = fondo.luz != nullptr;
  if (teselas) {
    PintaTeselas(area, esquina, conLuz, mezclada);
    area.RellenaExterior(teselas->Sitio(esquina), fondo.colorFondo);
    return;
  }
  PintaEntera(area, esquina, mapa.escala, c.imagen);
  if (PreparaAgua(conLuz)) PintaEntera(area, esquina, mapa.escala, c.agua);
  area.RellenaExterior(AreaDibujo::RectGraficoF(esquina.x, esquina.y, mapa.escala, &c.imagen),
                       fondo.colorFondo);
}

void VistaFondo::PintaEntera(const AreaDibujo& area, Punto2 esquina, float escala, const Grafico& g) const {
  const OpcionesGrafico o{.modo = mezclada ? kMitadJusta : kSolido};
  if (fondo.ondulado)
    area.PintaGraficoOndaF(esquina.x, esquina.y, escala, fondo.faseOnda, fondo.colorFondo, &g, o);
  else
    area.PintaGraficoF(esquina.x, esquina.y, escala, &g, o);
}

void VistaFondo::PintaTeselas(const AreaDibujo& area, Punto2 esquina, bool conLuz, bool mezcla) {
  if (!PreparaAgua(conLuz)) return teselas->Pinta(area, esquina, conLuz, false);
  // The water is of the full size only. A pixel of a smaller level shows the middle of what it covers.
  const float nivel = teselas->Factor();
  const float corre = nivel >= 1 ? 0 : nivel * 0.5f / mapa.escala + (nivel == mapa.escala ? 0.5f : -0.5f);
  const auto agua = [&](ModoMezcla modo) {
    area.PintaGraficoF(esquina.x + corre, esquina.y + corre, mapa.escala, &camara->agua, {.modo = modo});
  };
  if (mezcla) agua(kResta);  // the clear water first, which then shines through
  teselas->Pinta(area, esquina, conLuz, mezcla);
  agua(mezcla ? kSuma : kSolido);
}

bool VistaFondo::PreparaAgua(bool conLuz) {
  if (!camara || camara->agua.planos.empty()) return false;
  fondo.agua->Prepara(camara->indice, fondo.relojAgua, conLuz,
                      fondo.coloresNocheAgua.empty() ? nullptr : fondo.coloresNocheAgua.data());
  return true;
}

void VistaFondo::PintaSprites(const AreaDibujo& area, const CamaraFondo& c) {
  for (const SpriteFondo& s : c.sprites) {
    const Punto2 p = MundoAPantalla({s.posicion.x, s.posicion.y, 0});
    area.PintaGraficoF(p.x, p.y, mapa.escala, s.grafico);
  }
}

std::vector<GEItemDibujo*> VistaFondo::ItemsVisibles(int capa, bool ordenados) const {
  // Shadows, rifles, barrels and whoever sits reach beyond the room that they take up.
  constexpr int kAlrededor = 100;
  Rect visible = GetRectVisible();
  visible = {visible.x - kAlrededor, visible.y - kAlrededor, visible.ancho + 2 * kAlrededor,
             visible.alto + 2 * kAlrededor};
  std::vector<GEItemDibujo*> items;
  const auto reune = [&](const GEFondo3D& de, const auto& seVeDesdeAqui) {
    for (const auto& item : de.GetItems(capa))
      if (item->SeVe() && seVeDesdeAqui(*item) && item->ProyectaContorno(ranura, vista, visible))
        items.push_back(item.get());
  };
  reune(fondo, [](const GEItemDibujo&) { return true; });
  for (const GEFondo3D::Enlace& e : fondo.enlaces)
    reune(*e.fondo, [&](const GEItemDibujo& item) {
      return std::ranges::any_of(e.zonas, [&](const ZonaVistaAdicional* zona) {
        return zona->SeVeDesde(vista.giro) && (capa >= kCapas || SeVePor(*zona, item));
      });
    });
  if (ordenados) OrdenaPorProfundidad(items, ranura);
  return items;
}

void VistaFondo::PintaLista(const AreaDibujo& area, const Pasada& pasada) {
  const std::vector<GEItemDibujo*> items = ItemsVisibles(pasada.capa, pasada.ordenada);
  if (fondo.cuadrilla && !fondo.cuadrilla->Sola()) AdelantaItems(items);
  for (GEItemDibujo* item : items) PintaItem(area, *item, pasada.conMascaras);
}

// All are prepared first, as a mount's picture shows its riders. Nobody is called for things that look as
// before, which cost less than the call.
void VistaFondo::AdelantaItems(std::span<GEItemDibujo* const> items) {
  for (GEItemDibujo* item : items) PreparaItem(*item);
  const auto adelanta = [&](size_t i) { return items[i]->Adelanta(ranura, vista, Detalle(mapa.escala)); };
  size_t hechos = 0;
  for (bool igual = true; igual && hechos < items.size(); ++hechos) igual = adelanta(hechos);
  if (hechos < items.size())
    fondo.cuadrilla->Reparte(items.size() - hechos, [&](size_t i) { adelanta(hechos + i); });
}

void VistaFondo::PreparaItem(GEItemDibujo& item) {
  const float z = fondo.malla ? zoom : 1;
  item.PreparaVista(ranura, vista, {.zoom = z, .zoomMascara = 1 / z, .carga = carga}, sello);
}

// A thing of another scenario: its foot or its top must show.
bool VistaFondo::SeVePor(const ZonaVistaAdicional& zona, const GEItemDibujo& item) const {
  const auto seVe = [&](float altura) {
    return zona.SeVe(item.posicion + Vector3{0, 0, altura}, GetProyeccion(), std::max(GetCamara(), 0));
  };
  const auto* const cilindro = item.plano.GetCilindro();
  return seVe(0) || (cilindro                 ? seVe(cilindro->altura)
                     : item.plano.GetPuntos() ? seVe(item.plano.GetTecho().Altura({}))
                                              : false);
}

// Where the picture is darkened for the night, lamps show it as it is by day.
void VistaFondo::PintaLuces(const AreaDibujo& area, bool conMascaras) {
  const CopiaEscena deDia = [this](Superficie& s, Punto2 desde, float) {
    if (fondo.malla)
      PintaMallaDeDia(AreaDibujo(s), desde);
    else
      PintaTeselas(AreaDibujo(s), desde * -mapa.escala, false, false);
  };
  if ((teselas || fondo.malla) && fondo.luz) mapa.escenaDeDia = &deDia;
  PintaLista(area, {kCapaLuces, false, conMascaras});
  mapa.escenaDeDia = nullptr;
}

void VistaFondo::PintaItem(const AreaDibujo& area, GEItemDibujo& item, bool conMascaras) {
  PreparaItem(item);
  item.PintaSinMascara(area, ranura, vista, mapa, Detalle(mapa.escala));
  if (fondo.malla) {
    const auto delante = conMascaras ? MascaraMalla(item) : nullptr;
    item.PintaConMascara(area, ranura, vista, mapa, delante.get());
    return;
  }
  mascara.VaciaPiezas();
  if (conMascaras)
    if (const auto r = item.GetRectVista(ranura)) PonPiezasDelante(item.GetContorno(ranura), *r);
  item.PintaConMascara(area, ranura, vista, mapa, mascara.TienePiezas() ? &mascara : nullptr);
}

// --- Weather ---

void VistaFondo::ActualizaClima() {
  const ControlClima* const clima = fondo.clima;
  if (!camara || !clima || !clima->SeVe()) return;
  if (clima->Tipo() == TipoClima::Lluvia)
    lluvia.Actualiza(camara->indice, clima->Intensidad(), clima->Viento());
  else
    nieve.Actualiza(camara->indice);
}

void VistaFondo::Salpica(const std::function<bool(Punto2)>& haySuelo) {
  if (retenida || !camara || !fondo.clima || !fondo.clima->SeVe()) return;
  lluvia.Salpica([&](PuntoEntero2 p) {
    return haySuelo(mapa.DesdePantalla({static_cast<float>(p.x), static_cast<float>(p.y)}));
  });
}

void VistaFondo::PintaClima(const AreaDibujo& area, const CamaraFondo& c) {
  const ControlClima* const clima = fondo.clima;
  if (!clima || !clima->SeVe()) return;
  if (clima->Tipo() == TipoClima::Lluvia)
    lluvia.Pinta(area, c.indice, mapa);
  else
    nieve.Pinta(area, mapa);
}

// --- What stands in front ---

void VistaFondo::PonPiezasDelante(const ContornoVista& contorno, const Rect& r) {
  if (!camara || camara->contornos.empty()) return;
  camara->sitiosGrupos.Busca(r, [&](size_t i) {
    const GrupoPiezas& grupo = camara->grupos[i];
    const ContornoVista& objeto = camara->contornos[grupo.objeto];
    // r also holds his shadow, which lies beside his outline.
    if (SeSolapan(objeto.rect, r) && contorno.Compara(objeto) == -1)
      mascara.AnadePiezas(camara->Piezas(grupo), r);
  });
  mascara.Posiciona(r);
}
