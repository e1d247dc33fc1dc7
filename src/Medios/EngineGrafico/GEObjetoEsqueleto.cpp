#include "Medios/EngineGrafico/GEObjetoEsqueleto.h"

#include <algorithm>
#include <utility>

#include "Base/utils/Matematica.h"
#include "Medios/EngineGrafico/GEItemDibujo.h"
#include "Medios/EngineGrafico/LienzoModelo.h"
#include "Medios/EngineGrafico/RecorteVolumen.h"
#include "Medios/LibreriaGrafica/AreaDibujo.h"

// One of the models of a picture, in its pose and on the canvas.
struct GEObjetoEsqueleto::Posado {
  const GEObjetoEsqueleto* quien;
  ParametrosDibujo3d parametros;
  PosePartes3d pose;
  VerticesVista3d vertices, sombra;
  bool conSombra;
};

// Where a thread makes its pictures, one after the other, so that its memory is taken once.
class GEObjetoEsqueleto::Taller {
 public:
  void Empieza() { usados = 0; }
  Posado& Siguiente() {
    if (usados == posados.size()) posados.emplace_back();
    return posados[usados++];
  }
  std::span<Posado> Todos() { return {posados.data(), usados}; }

  LienzoModelo lienzo;

 private:
  std::vector<Posado> posados;
  size_t usados = 0;
};

// --- What it is ---

GEObjetoEsqueleto::~GEObjetoEsqueleto() {
  if (padre) padre->QuitaHijo(*this);
  for (const Hijo& h : hijos) h.objeto->padre = nullptr;
}

void GEObjetoEsqueleto::PonModelo(const GEModelo3d* m, const ParametrosDibujo3d& p,
                                  const ModificadorPose* mod) {
  modelo = m;
  parametros = p;
  modificador = mod;
}

bool GEObjetoEsqueleto::AnadeHijo(GEItemDibujo& item, GEObjetoEsqueleto& objeto) {
  for (const GEObjetoEsqueleto* p = this; p; p = p->padre)
    if (p == &objeto) return false;
  if (hijos.size() == kMaxHijos && objeto.padre != this) return false;
  if (objeto.padre) objeto.padre->QuitaHijo(objeto);
  objeto.padre = this;
  hijos.push_back({&item, &objeto});
  return true;
}

bool GEObjetoEsqueleto::QuitaHijo(GEObjetoEsqueleto& objeto) {
  if (objeto.padre != this) return false;
  objeto.padre = nullptr;
  std::erase_if(hijos, [&](const Hijo& h) { return h.objeto == &objeto; });
  return true;
}

void GEObjetoEsqueleto::ReservaCapturas() {
  if (!estela) estela = std::make_unique<std::array<Captura, kVistas>>();
}

// --- Its picture ---

bool GEObjetoEsqueleto::PreparaVista(size_t vista, const CamaraVista& camara, const Vector3& p, Angulo angulo,
                                     const EscalaVista& e, int sello) {
  for (const Hijo& h : hijos)
    if (h.item->SeVe()) h.item->PreparaVista(vista, camara, e, sello);
  posicion = p;
  rumbo = angulo;
  EnVista& v = vistas[vista];
  v.cambia = e.invalida;
  v.suave = e.carga < 1 || !e.invalida || cache.Compartida();  // a picture that is kept is worth its time
  v.sinProfundidad = e.carga >= 2;
  v.zoom = e.zoom;
  v.sello = sello;
  v.adelantado.reset();
  return true;
}

bool GEObjetoEsqueleto::Adelanta(size_t vista, const CamaraVista& camara, int detalle) {
  return *(vistas[vista].adelantado = PreparaCuadro(vista, camara, detalle));
}

bool GEObjetoEsqueleto::PintaSinMascara(const AreaDibujo&, size_t vista, const CamaraVista& camara,
                                        const DesplazamientoVista&, int detalle) {
  const auto adelantado = std::exchange(vistas[vista].adelantado, std::nullopt);
  return adelantado ? *adelantado : PreparaCuadro(vista, camara, detalle);
}

// True when a picture from before serves again. Riders have none of their own.
bool GEObjetoEsqueleto::PreparaCuadro(size_t vista, const CamaraVista& camara, int detalle) {
  enPantalla[vista] = enMascara[vista] = {};
  EnVista& v = vistas[vista];
  v.cuadro = nullptr;
  if (padre || !modelo || (parametros.fila < 0 && parametros.filaSombra < 0)) return true;

  // A smaller picture's pixels lie on a grid of as many of the screen's, or it would tremble as it moves.
  const Vector3 sitio = camara.proyeccion.ProyectaConFondo(posicion);
  const int x = mates::Suelo(sitio.x) >> detalle << detalle, y = mates::Suelo(sitio.y) >> detalle << detalle;
  v.esquina = {static_cast<float>(x), static_cast<float>(y)};
  const Punto2 fraccion = Punto2{sitio.x, sitio.y} - v.esquina;

  // Riders and cuts need the depth of every pixel.
  const bool porOrden = v.sinProfundidad && !siempreConProfundidad && hijos.empty() &&
                        parametros.alturaRecorte == 0 &&
                        std::holds_alternative<std::monostate>(parametros.recorte);
  GEAnimCache::Cuadro& c =
      cache.Busca({modelo, parametros, perspectiva, desplazamientoRaiz, rumbo, camara.giro,
                   camara.inclinacion, fraccion, v.zoom, detalle, modo, v.suave, porOrden},
                  vista, v.sello);
  // The key doesn't know what a modifier does, nor who rides along.
  const bool sirve = c.valido && hijos.empty() && (!v.cambia || !Modificador());
  if (!sirve) {
    Dibuja(c.grafico, camara, {v.esquina.x, v.esquina.y, sitio.z}, v.zoom / static_cast<float>(1 << detalle),
           {static_cast<unsigned>(modo), v.suave, nullptr, porOrden});
    c.valido = true;
  }
  v.cuadro = &c;

  const BufferRaster& g = c.grafico;
  const auto rect = [&](float zoom) {
    const auto mide = [&](int lado) { return mates::Techo(static_cast<float>(lado << detalle) * zoom); };
    return Rect{mates::Suelo((v.esquina.x * v.zoom - static_cast<float>(g.puntoX << detalle)) * zoom),
                mates::Suelo((v.esquina.y * v.zoom - static_cast<float>(g.puntoY << detalle)) * zoom),
                mide(g.Ancho()), mide(g.Alto())};
  };
  if (!g.Vacio()) {
    enPantalla[vista] = rect(1 / v.zoom);
    enMascara[vista] = rect(1);
  }
  return sirve;
}

// Itself and whoever rides on it. origen is the point of the screen around which the canvas lies.
void GEObjetoEsqueleto::Posa(Taller& taller, const CamaraVista& camara, const Vector3& origen,
                             float zoom) const {
  if (modelo) {
    Posado& p = taller.Siguiente();
    p.quien = this;
    p.parametros = parametros;
    p.parametros.escala *= zoom;
    const Vector3 sitio = (camara.proyeccion.ProyectaConFondo(posicion) - origen) * zoom;
    const ProyeccionVista vista(camara.giro - rumbo, camara.inclinacion, sitio);
    p.vertices.caja = p.sombra.caja = {};
    p.conSombra = false;
    if (modelo->Posa(p.parametros, p.pose, Modificador(), parametros.fila, desplazamientoRaiz)) {
      modelo->Transforma(p.pose, p.vertices, parametros.fila, vista, perspectiva);
      p.conSombra = modelo->TransformaSombra(p.parametros, p.pose, p.sombra, rumbo, vista, perspectiva);
    }
  }
  for (const Hijo& h : hijos)
    if (h.item->SeVe()) h.objeto->Posa(taller, camara, origen, zoom);
}

void GEObjetoEsqueleto::Dibuja(BufferRaster& grafico, const CamaraVista& camara, const Vector3& origen,
                               float zoom, const OpcionesDibujo3d& opciones) const {
  static thread_local Taller taller;
  taller.Empieza();
  grafico.Empieza(0);
  const Vector3 sitio = (camara.proyeccion.ProyectaConFondo(posicion) - origen) * zoom;
  const RecorteVolumen recorte(parametros, {camara.giro, camara.inclinacion, sitio}, zoom);
  if (!recorte.DejaVer()) return;

  Posa(taller, camara, origen, zoom);
  Caja3d caja = recorte.GetCaja();
  for (const Posado& p : taller.Todos()) {
    caja.Incluye(p.vertices.caja);
    caja.Incluye(p.sombra.caja);
  }
  LienzoModelo& lienzo = taller.lienzo;
  if (!lienzo.AjustaACaja(caja)) return;
  for (const Posado& p : taller.Todos())
    p.quien->modelo->Dibuja(p.parametros, p.vertices, p.conSombra ? &p.sombra : nullptr, lienzo,
                            {opciones.filaPaleta, opciones.suave, p.quien->Modificador(), opciones.porOrden});
  recorte.Recorta(lienzo);
  const int altura = parametros.alturaRecorte;
  lienzo.Codifica(grafico,
                  altura < 2 ? 1 : std::min(static_cast<int>(static_cast<float>(altura) * zoom), 127));
}

FiguraVista GEObjetoEsqueleto::GetFigura(size_t vista) {
  const EnVista& v = vistas[vista];
  if (!v.cuadro || v.cuadro->grafico.Vacio()) return {};
  const int detalle = v.cuadro->clave.detalle;
  return {&v.cuadro->grafico, v.esquina, static_cast<float>(1 << detalle) / v.zoom * escala, detalle};
}

void GEObjetoEsqueleto::PintaConMascara(const AreaDibujo& area, size_t vista, const CamaraVista&,
                                        const DesplazamientoVista& d, MascaraGrafica* mascara) {
  const FiguraVista f = GetFigura(vista);
  if (!f.grafico) return;
  const Grafico& g = *f.grafico;
  const Punto2 p = d.En(f.punto);
  const float tamano = f.escala * d.escala;
  const OpcionesGrafico o{.modo = marca ? kANivel : kSolido,
                          .nivel = marca.value_or(32),
                          .mascara = mascara,
                          .nivelMascara = f.nivelMascara};
  if (!estela) {
    area.PintaGraficoF(p.x, p.y, tamano, &g, o);
    return;
  }

  // The view before this one shows through, unless it was another one.
  Captura& antes = (*estela)[vista];
  const int sello = vistas[vista].sello;
  const bool quieta = antes.desplazamiento == d && antes.sello == sello - 1;
  antes.desplazamiento = d;
  antes.sello = sello;
  if (quieta) area.PintaGrafico(antes.sitio.x, antes.sitio.y, &antes.grafico, {.modo = kMitadJusta});
  area.PintaGraficoF(p.x, p.y, tamano, &g, o);
  antes.sitio = quieta ? AreaDibujo::RectGraficoF(p.x, p.y, tamano, &g) : Rect{};
  antes.grafico.Crea(antes.sitio.ancho, antes.sitio.alto, 16);
  area.CapturaGrafico(antes.grafico, antes.sitio.x, antes.sitio.y);
}
