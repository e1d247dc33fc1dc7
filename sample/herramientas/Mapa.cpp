// Scenarios drawn and walked on from one text. Lengths are the world's; a person is 40 high.
//
//   [ .NOMBRE EXTERIOR .ZONAS ( SALIDA )
//     .PIEZAS ( [ .DE HIERBA .CAJAS ( ( 0 0 400 300 ) ) ]                        from corner to corner
//               [ .DE MURO .ALTURA 60 .CAJAS ( ( 0 290 400 300 ) ) ]
//               [ .DE BARRIL .ALTURA 20 .CIRCULOS ( ( 50 50 8 ) ( 70 52 8 ) ) ]  place and radius
//               [ .DE ARBOL .ALTURA 90 .COPA 40 .CIRCULOS ( ( 200 200 6 ) ) ] )
//     .CAMARAS ( [ .IMAGEN ( 640 480 ) .CENTRO ( 200 150 ) .GIRO 45 .INCLINACION 40 ] ) ]
//
// Of pieces that share a place the last one counts. A piece may also have
//   ZONA       to which its ground belongs
//   CABALLETE  its top is a roof that rises so much to its ridge
//   DECORADO   1: it is drawn, but it is no ground
//   BASE       the height at which it hangs over the ground; it is no ground either
//   CORTADA    1: a near wall, cut off low so that one sees into the room; nobody there sees over it
//   GRUPO      pieces that come and go together: a block of the mesh, an element of the pictures
// An ARROYO winds along x inside its box.
//
// LUCES ( DIA NOCHE LLUVIA ) names the lights in which it is painted; by day if it is left out.
//
// It gives the ground (.SEC) and, with MALLA 1, a mesh for 3D scenarios (.IBM), whose rim fades into
// COLOR_FONDO. Its cameras give whole pictures
// (.CAM), streamed ones (.TES) with a camera file of their own (.CA2), and for both the water (.H2O) and the
// elements (.DES). By night and in the rain there are only whole pictures (_N.CAM, _L.CAM).
#include "Mapa.h"

#include <algorithm>
#include <fstream>
#include <span>
#include <stdexcept>

#include "AguaMapa.h"
#include "Base/utils/ElementoNotacion.h"
#include "CamarasMapa.h"
#include "EscritorSEC.h"
#include "Generadores.h"
#include "MallaMapa.h"
#include "TeselasMapa.h"

namespace {

constexpr ClasePieza kClases[] = {
    {"HIERBA", Material::Hierba, Material::Hierba, true, 1},
    {"TIERRA", Material::Tierra, Material::Tierra, true, 0},
    {"GRAVA", Material::Grava, Material::Grava, true, 15},
    {"ADOQUINES", Material::Adoquines, Material::Adoquines, true, 3},
    {"BALDOSAS", Material::Baldosas, Material::Baldosas, true, 4},
    {"TABLAS", Material::Tablas, Material::Tablas, true, 5},
    {"MURO", Material::Piedra, Material::Losas, false, 3},
    {"CASA", Material::Revoco, Material::Losas, false, 3},
    {"TEJADO", Material::Revoco, Material::Teja, false, 3},
    {"CAJON", Material::Madera, Material::Madera, true, 5},
    {"PUERTA", Material::Madera, Material::Madera, false, 5},
    {"BARRIL", Material::Madera, Material::Madera, false, 5},
    {"POZO", Material::Piedra, Material::Pozo, false, 3},
    {"SETO", Material::Hojas, Material::Hojas, false, 10},
    {"TRIGO", Material::Trigo, Material::Trigo, true, 1},
    {"ARROYO", Material::Arroyo, Material::Arroyo, false, 0},
    // As the shore: in deep water a blast would show no more than a diver does.
    {"ESTANQUE", Material::Arroyo, Material::Arroyo, true, 13, TipoSuelo::Agua},
    {"ORILLA", Material::Tierra, Material::Tierra, true, 13, TipoSuelo::Orilla},
    {"FONDO", Material::Grava, Material::Grava, true, 0, TipoSuelo::Submarino},
    {"AZOTEA", Material::Revoco, Material::Losas, true, 3},
    {"ARBOL", Material::Corteza, Material::Corteza, false, 10},
};

// Warm and bluish by day; at night the moon hardly throws a shadow; clouds hide the sun; under water all is
// blue.
constexpr LuzMapa kLuces[] = {
    {"DIA", "", {0.86f, 0.80f, 0.66f}, {0.37f, 0.42f, 0.50f}},
    {"NOCHE", "_N", {0.07f, 0.10f, 0.16f}, {0.17f, 0.23f, 0.36f}},
    {"LLUVIA", "_L", {0.03f, 0.03f, 0.03f}, {0.60f, 0.65f, 0.70f}},
    {"BUCEO", "", {0.05f, 0.22f, 0.27f}, {0.13f, 0.36f, 0.46f}},
};

template <class T, size_t N>
const T& Entre(const T (&tabla)[N], std::string_view nombre) {
  for (const T& fila : tabla)
    if (nombre == fila.nombre) return fila;
  throw std::runtime_error("names something unknown: " + std::string(nombre));
}

std::vector<const ElementoNotacion*> Hijos(const ElementoNotacion* lista) {
  std::vector<const ElementoNotacion*> hijos;
  for (int i = 0; lista && i < lista->NumHijos(); ++i) hijos.push_back(lista->GetHijoPorIndice(i));
  return hijos;
}

std::vector<float> Numeros(const ElementoNotacion* lista, size_t cuantos) {
  std::vector<float> numeros;
  for (const ElementoNotacion* e : Hijos(lista)) numeros.push_back(e->ComoReal());
  if (numeros.size() != cuantos) throw std::runtime_error("has a list of the wrong length");
  return numeros;
}

// The lines at which the ground changes, along one axis.
std::vector<float> Cortes(const Mapa& mapa, float Limites::*desde, float Limites::*hasta) {
  std::vector<float> cortes;
  for (const PiezaMapa& pieza : mapa.piezas)
    if (!pieza.decorado) cortes.insert(cortes.end(), {pieza.caja.*desde, pieza.caja.*hasta});
  std::ranges::sort(cortes);
  cortes.erase(std::ranges::unique(cortes).begin(), cortes.end());
  return cortes;
}

EscritorSEC::Suelo SectorDe(const PiezaMapa& pieza, const Limites& r) {
  EscritorSEC::Suelo suelo{
      .puntos = {{r.minX, r.minY}, {r.maxX, r.minY}, {r.maxX, r.maxY}, {r.minX, r.maxY}},
      .opciones = Sector::kPlano | (pieza.clase->pisable ? Sector::kTransitable : Sector::kNoDibuVista),
      .c = pieza.altura,
      .suelo = pieza.clase->suelo,
      .terreno = pieza.clase->terreno};
  if (pieza.clase->material == Material::Tierra)
    suelo.opciones |= Sector::kDejanHuellas | Sector::kEnterrable;
  if (pieza.cortada) suelo.opciones |= Sector::kOclusor | Sector::kOclusorExplosiones | Sector::kHastaTecho;
  if (pieza.zona != PiezaMapa::kSinZona) suelo.zonas = {pieza.zona};
  return suelo;
}

void Escribe(const std::filesystem::path& ruta, const std::string& bytes) {
  std::ofstream fichero(ruta, std::ios::binary);
  if (!(fichero << bytes << std::flush)) throw std::runtime_error("its files can't be written");
}

}  // namespace

Mapa::Mapa(const ElementoNotacion& fuente)
    : nombre(fuente.GetCadena("NOMBRE")),
      conMalla(fuente.GetBool("MALLA")),
      colorFondo(fuente.GetVector3("COLOR_FONDO")) {
  for (const ElementoNotacion* zona : Hijos(fuente.GetHijo("ZONAS"))) zonas.emplace_back(zona->ComoTexto());
  for (const ElementoNotacion* luz : Hijos(fuente.GetHijo("LUCES")))
    luces.push_back(&Entre(kLuces, luz->ComoTexto()));
  if (luces.empty()) luces.push_back(kLuces);
  for (const ElementoNotacion* e : Hijos(fuente.GetHijo("PIEZAS"))) {
    PiezaMapa pieza{.clase = &Entre(kClases, e->GetCadena("DE")),
                    .caja = {},
                    .altura = e->GetReal("ALTURA"),
                    .base = e->GetReal("BASE"),
                    .caballete = e->GetReal("CABALLETE"),
                    .copa = e->GetReal("COPA"),
                    .decorado = e->GetBool("DECORADO") || e->Tiene("BASE"),
                    .cortada = e->GetBool("CORTADA"),
                    .grupo = e->GetCadena("GRUPO")};
    if (e->Tiene("ZONA")) {
      pieza.zona = static_cast<size_t>(std::ranges::find(zonas, e->GetCadena("ZONA")) - zonas.begin());
      if (pieza.zona == zonas.size()) throw std::runtime_error("has a piece in an unknown zone");
    }
    for (const ElementoNotacion* caja : Hijos(e->GetHijo("CAJAS"))) {
      const std::vector<float> v = Numeros(caja, 4);
      pieza.caja = {std::min(v[0], v[2]), std::min(v[1], v[3]), std::max(v[0], v[2]), std::max(v[1], v[3])};
      piezas.push_back(pieza);
    }
    pieza.redonda = true;
    for (const ElementoNotacion* circulo : Hijos(e->GetHijo("CIRCULOS"))) {
      const std::vector<float> v = Numeros(circulo, 3);
      pieza.caja = Limites::Alrededor({v[0], v[1]}, v[2]);
      piezas.push_back(pieza);
    }
  }
  for (const ElementoNotacion* e : Hijos(fuente.GetHijo("CAMARAS"))) {
    const PuntoEntero2 imagen = e->GetPuntoEntero2("IMAGEN");
    camaras.push_back(
        {imagen.x, imagen.y, e->GetPunto2("CENTRO"), e->GetReal("GIRO"), e->GetReal("INCLINACION")});
  }
}

std::string SueloDeMapa(const Mapa& mapa) {
  const std::vector<float> xs = Cortes(mapa, &Limites::minX, &Limites::maxX),
                           ys = Cortes(mapa, &Limites::minY, &Limites::maxY);
  if (xs.empty()) throw std::runtime_error("has no ground");
  const size_t columnas = xs.size() - 1, filas = ys.size() - 1;
  std::vector<const PiezaMapa*> celdas(columnas * filas);
  for (const PiezaMapa& pieza : mapa.piezas)
    for (size_t i = 0; i < celdas.size() && !pieza.decorado; ++i)
      if (pieza.caja.Contiene(
              {(xs[i % columnas] + xs[i % columnas + 1]) / 2, (ys[i / columnas] + ys[i / columnas + 1]) / 2}))
        celdas[i] = &pieza;

  // Each free cell grows to the right, then up, over all of the same piece.
  EscritorSEC escritor(mapa.nombre, mapa.zonas);
  for (size_t i = 0; i < celdas.size(); ++i) {
    const PiezaMapa* pieza = celdas[i];
    if (!pieza) continue;
    const size_t x = i % columnas, y = i / columnas;
    size_t ancho = 1, alto = 1;
    while (x + ancho < columnas && celdas[i + ancho] == pieza) ++ancho;
    const auto fila = [&](size_t k) { return std::span(celdas).subspan(i + k * columnas, ancho); };
    while (y + alto < filas && std::ranges::all_of(fila(alto), [&](auto* p) { return p == pieza; })) ++alto;
    for (size_t k = 0; k < alto; ++k) std::ranges::fill(fila(k), nullptr);
    escritor.Anade(SectorDe(*pieza, {xs[x], ys[y], xs[x + ancho], ys[y + alto]}));
  }
  return escritor.Bytes();
}

void GeneraMapa(const ElementoNotacion& fuente, const std::filesystem::path& carpeta,
                const std::string& nombre) {
  const Mapa mapa(fuente);
  Escribe(carpeta / (nombre + ".SEC"), SueloDeMapa(mapa));
  if (mapa.conMalla) Escribe(carpeta / (nombre + ".IBM"), MallaDeMapa(mapa));
  if (mapa.camaras.empty()) return;
  for (const LuzMapa* luz : mapa.luces) {
    const PintorMapa pintor(mapa, *luz);
    std::vector<ImagenMapa> imagenes;
    for (const CamaraMapa& camara : mapa.camaras) imagenes.push_back(pintor.Pinta(camara));
    const CamarasMapa camaras = CamarasDeMapa(mapa, pintor, imagenes);
    Escribe(carpeta / (nombre + luz->final + ".CAM"), camaras.enteras);
    if (luz == mapa.luces.front()) Escribe(carpeta / (nombre + ".H2O"), AguaDeMapa(mapa, imagenes));
    if (luz != kLuces) continue;
    Escribe(carpeta / (nombre + ".CA2"), camaras.sinImagenes);
    Escribe(carpeta / (nombre + ".DES"), camaras.elementos);
    Escribe(carpeta / (nombre + ".TES"), TeselasDeMapa(mapa, pintor, imagenes));
  }
}
