#include "Medios/EngineGrafico/LectorCamaras.h"

#include <algorithm>
#include <array>

#include "Base/utils/Informe.h"
#include "Base/utils/LectorBytes.h"
#include "Base/utils/Matematica.h"
#include "Medios/LibreriaGrafica/GraficoPixelsPlanos.h"

namespace {

constexpr size_t kBytesObjeto = 28, kBytesPieza = 32;
constexpr size_t kCabeceraPieza = 16;  // before its rows, and of no use
constexpr size_t kBytesPaleta = 768;

Plano LeePlano(LectorBytes& lector) {
  Plano p;
  for (float* v : {&p.a, &p.b, &p.c, &p.d}) *v = lector.F32();
  return p;
}

// The picture in the screen's colours, so that drawing it is copying it. Where only water is to be seen it is
// black.
GraficoPixels Revelada(const GraficoFondo& g, const std::array<uint16_t, 256>& colores) {
  GraficoPixels salida;
  salida.Crea(g.Ancho(), g.Alto(), 16);
  for (int y = 0; y < g.Alto(); ++y)
    for (const GraficoFondo::Tramo& t : g.Fila(y)) {
      if (t.clase != 1 && t.clase != 2) continue;
      const uint8_t* const indices = g.Pixeles(t);
      std::transform(indices, indices + (t.fin - t.desde), salida.Fila<uint16_t>(y) + t.desde,
                     [&](uint8_t i) { return colores[i]; });
    }
  return salida;
}

// Where water lies over the picture, as a layer of its own: 1 covers it, 2 lets it shine through.
GraficoPlanos CapaAgua(const GraficoFondo& g) {
  std::vector<uint8_t> tabla, filas;
  for (int y = 0; y < g.Alto(); ++y) {
    for (int i = 0; i < 4; ++i) tabla.push_back(static_cast<uint8_t>(filas.size() >> 8 * i));
    for (const GraficoFondo::Tramo& t : g.Fila(y))
      for (int x = t.desde; x < t.fin; x += 255)
        filas.insert(filas.end(), {static_cast<uint8_t>(t.clase == 130 ? 1
                                                        : t.clase == 2 ? 2
                                                                       : 0),
                                   static_cast<uint8_t>(std::min(t.fin - x, 255))});
  }
  GraficoPlanos capa;
  capa.Carga(g.Ancho(), g.Alto(), tabla, filas);
  return capa;
}

}  // namespace

std::optional<LectorCamaras> LectorCamaras::Abre(std::span<const uint8_t> bytes, std::string_view fichero) {
  LectorCamaras lector;
  lector.bytes = bytes;
  lector.fichero = fichero;
  if (lector.LeeCabecera()) return lector;
  Informa(Gravedad::Error, "%s: not a camera file, or cut short", lector.fichero.c_str());
  return std::nullopt;
}

bool LectorCamaras::LeeCabecera() {
  LectorBytes l(bytes);
  version = l.U32();
  if (version > 3) return false;
  if (version >= 1) l.Toma(24);
  if (version >= 2) ultimaEspecial = l.U8() != 0;
  const uint32_t numCamaras = l.U32();
  numObjetos = l.U32();
  l.Toma(16);
  objetos = l.U32();
  const uint64_t tablasPiezas = l.U32();
  const uint64_t imagenes = version == 0 ? l.U32() : 0;
  const uint64_t datosPiezas = l.U32();
  l.U32();
  datosObjetos = l.U32();

  for (uint32_t i = 0; i < numCamaras && !l.Fallo(); ++i) {
    Registro r;
    r.origen.x = l.F32();
    r.origen.y = l.F32();
    r.giro = l.F32();
    r.inclinacion = l.F32();
    r.numPiezas = l.U32();
    r.tablaPiezas = tablasPiezas + l.U32();
    l.U32();
    if (version == 0) {
      r.imagen = imagenes + l.U32();
      r.bytesImagen = l.U32();
    } else {
      r.agua = l.U32();
    }
    r.piezas = datosPiezas + l.U32();
    r.bytesPiezas = l.U32();
    l.Toma(8);
    if (version == 3) r.aguaSustituta = l.U32();
    registros.push_back(r);
  }
  // Old files have the special camera first.
  if (version <= 1 && !registros.empty()) std::ranges::rotate(registros, registros.begin() + 1);
  return !l.Fallo() && !registros.empty() &&
         (numObjetos == 0 || !Trozo(objetos, uint64_t{numObjetos} * kBytesObjeto).empty());
}

std::span<const uint8_t> LectorCamaras::Trozo(uint64_t desde, uint64_t cuantos) const {
  if (desde > bytes.size() || cuantos > bytes.size() - desde) return {};
  return bytes.subspan(desde, cuantos);
}

bool LectorCamaras::Falla(const CamaraFondo& camara, const char* que) const {
  Informa(Gravedad::Error, "%s: the %s of camera %d is damaged", fichero.c_str(), que, camara.indice);
  return false;
}

std::vector<ObjetoProfundidad> LectorCamaras::LeeObjetos() const {
  std::vector<ObjetoProfundidad> salida(numObjetos);
  LectorBytes l(Trozo(objetos, uint64_t{numObjetos} * kBytesObjeto));
  for (ObjetoProfundidad& o : salida) {
    const uint32_t numPuntos = l.U32();
    for (float* v : {&o.posicion.x, &o.posicion.y, &o.posicion.z}) *v = l.F32();
    LectorBytes datos(bytes);
    datos.Ve(datosObjetos + size_t{l.U32()});
    l.Toma(8);
    if (numPuntos == 0) {
      const float radio = datos.F32(), altura = datos.F32();
      if (!datos.Fallo()) o.plano.PonCilindro(radio, altura);
    } else {
      datos.Toma(4);
      const Plano techo = LeePlano(datos);
      if (datos.Restan() / sizeof(Punto2) < numPuntos) continue;
      std::vector<Punto2> puntos(numPuntos);
      for (Punto2& p : puntos) p = {datos.F32(), datos.F32()};
      o.plano.PonPuntos(std::move(puntos));
      o.plano.PonTechoDeFichero(techo);
    }
  }
  return salida;
}

std::vector<CamaraFondo> LectorCamaras::LeeCamaras() const {
  std::vector<CamaraFondo> salida(registros.size());
  for (size_t i = 0; i < salida.size(); ++i) {
    const Registro& r = registros[i];
    salida[i].indice = static_cast<int>(i);
    salida[i].especial = ultimaEspecial && i + 1 == salida.size();
    salida[i].vista = {mates::DeGrados(r.giro), mates::DeGrados(r.inclinacion), {r.origen.x, r.origen.y, 0}};
  }
  return salida;
}

bool LectorCamaras::Carga(CamaraFondo& camara, size_t cuantosObjetos, bool aguaSustituta) const {
  const Registro& r = registros[static_cast<size_t>(camara.indice)];
  camara.cargada = true;
  CargaPiezas(camara, r, cuantosObjetos);
  return version == 0 ? CargaImagen(camara, r) : CargaAgua(camara, aguaSustituta);
}

bool LectorCamaras::CargaImagen(CamaraFondo& camara, const Registro& r) const {
  LectorBytes l(Trozo(r.imagen, r.bytesImagen));
  const int ancho = l.I32(), alto = l.I32();
  l.Toma(4);
  const uint32_t cuantos = l.U32();
  const auto paleta = l.Toma(kBytesPaleta);
  if (l.Fallo() || ancho < 0 || alto < 0 || l.Restan() != uint64_t{cuantos} + 4 * static_cast<uint64_t>(alto))
    return Falla(camara, "picture");
  GraficoPixelsPlanos g;
  const auto tabla = l.Toma(4 * static_cast<size_t>(alto));
  if (!g.Carga(ancho, alto, tabla, l.Toma(cuantos))) return Falla(camara, "picture");

  std::array<uint16_t, 256> colores;
  for (size_t i = 0; i < colores.size(); ++i)
    colores[i] = Color565(paleta[3 * i], paleta[3 * i + 1], paleta[3 * i + 2]);
  camara.imagen = Revelada(g, colores);
  camara.agua = CapaAgua(g);
  return true;
}

bool LectorCamaras::CargaAgua(CamaraFondo& camara, bool sustituta) const {
  if (version == 0) return true;
  const Registro& r = registros[static_cast<size_t>(camara.indice)];
  const uint32_t donde = sustituta && r.aguaSustituta ? r.aguaSustituta : r.agua;
  camara.agua = {};
  if (donde == 0) return true;

  LectorBytes l(bytes);
  l.Ve(donde);
  const int ancho = l.I32(), alto = l.I32();
  if (alto < 0 || l.Restan() / 4 < static_cast<size_t>(alto)) return Falla(camara, "water");
  // The file has the sizes of the rows; the picture wants to know where they begin.
  std::vector<uint8_t> tabla;
  uint32_t suma = 0;
  for (int y = 0; y < alto; ++y) {
    for (int i = 0; i < 4; ++i) tabla.push_back(static_cast<uint8_t>(suma >> 8 * i));
    const uint32_t fila = l.U32();
    if (fila > bytes.size() - suma) return Falla(camara, "water");
    suma += fila;
  }
  const auto filas = l.Toma(suma);
  return (!l.Fallo() && camara.agua.Carga(ancho, alto, tabla, filas)) || Falla(camara, "water");
}

void LectorCamaras::CargaPiezas(CamaraFondo& camara, const Registro& r, size_t cuantosObjetos) const {
  const auto tabla = Trozo(r.tablaPiezas, uint64_t{r.numPiezas} * kBytesPieza);
  const auto datos = Trozo(r.piezas, r.bytesPiezas);
  LectorBytes l(tabla);
  size_t danadas = tabla.empty() && r.numPiezas ? r.numPiezas : 0;
  while (l.Restan() >= kBytesPieza) {
    const uint32_t objeto = l.U32();
    l.Toma(4);
    Rect rect;
    for (int* v : {&rect.x, &rect.y, &rect.ancho, &rect.alto}) *v = l.I32();
    const uint64_t desde = l.U32(), cuantos = l.U32();

    std::optional<PiezaMascara> pieza;
    if (objeto < cuantosObjetos && cuantos >= kCabeceraPieza && desde + cuantos <= datos.size()) {
      const auto filas = datos.subspan(desde + kCabeceraPieza, cuantos - kCabeceraPieza);
      pieza = version <= 1 ? PiezaMascara::DeTramos(rect, filas) : PiezaMascara::DeDelta(rect, filas);
    }
    danadas += !pieza;
    camara.piezas.push_back(pieza ? std::move(*pieza) : PiezaMascara());
    if (!pieza) continue;

    // Neighbours in the table that belong to the same thing are a group.
    const size_t i = camara.piezas.size() - 1;
    if (!camara.grupos.empty() && camara.grupos.back().objeto == objeto && camara.grupos.back().fin == i) {
      camara.grupos.back().fin = i + 1;
      camara.grupos.back().rect = Union(camara.grupos.back().rect, rect);
    } else {
      camara.grupos.push_back({objeto, i, i + 1, rect});
    }
  }
  std::vector<Rect> sitios;
  for (const GrupoPiezas& g : camara.grupos) sitios.push_back(g.rect);
  camara.sitiosGrupos = RejillaRects(sitios);
  if (danadas)
    Informa(Gravedad::Aviso, "%s: %zu pieces of scenery of camera %d are damaged and hide nothing",
            fichero.c_str(), danadas, camara.indice);
}
