#include "EscritorFuente.h"

#include <algorithm>
#include <fstream>
#include <stdexcept>

#include "Base/utils/ElementoNotacion.h"
#include "EscritorGRL.h"
#include "Medios/LibreriaGrafica/GraficoRLE.h"
#include "Medios/LibreriaGrafica/LetrasCompuestas.h"

namespace {

void Numero(std::string& s, size_t v) {
  for (int i = 0; i < 4; ++i) s.push_back(static_cast<char>(v >> (8 * i)));
}

// The rows and columns that have ink: first and one past the last.
struct Caja {
  int izquierda, arriba, derecha, abajo;
};

Caja CajaDe(const GlifoDibujado& g) {
  Caja c{g.ancho, g.alto, 0, 0};
  for (int y = 0; y < g.alto; ++y) {
    for (int x = 0; x < g.ancho; ++x) {
      if (!g.Mira(x, y)) continue;
      c = {std::min(c.izquierda, x), std::min(c.arriba, y), std::max(c.derecha, x + 1),
           std::max(c.abajo, y + 1)};
    }
  }
  return c;
}

Rgb Entre(Rgb a, Rgb b, float parte) {
  const auto canal = [parte](int x, int y) {
    return static_cast<uint8_t>(static_cast<float>(x) + static_cast<float>(y - x) * parte);
  };
  return {canal(a.r, b.r), canal(a.g, b.g), canal(a.b, b.b)};
}

Rgb Color(const ElementoNotacion& e) {
  const Vector3 v = e.ComoVector3();
  return {static_cast<uint8_t>(v.x), static_cast<uint8_t>(v.y), static_cast<uint8_t>(v.z)};
}

}  // namespace

void GlifoDibujado::Pega(const GlifoDibujado& otro, int dx, int dy) {
  for (int y = std::max(0, dy); y < std::min(alto, dy + otro.alto); ++y)
    for (int x = std::max(0, dx); x < std::min(ancho, dx + otro.ancho); ++x)
      En(x, y) = std::max(En(x, y), otro.Mira(x - dx, y - dy));
}

uint8_t CodigoLetra(const ElementoNotacion& nombre) {
  const std::string_view letra = nombre.ComoTexto();
  if (letra.empty()) throw std::runtime_error("has a letter without a name");
  return static_cast<uint8_t>(letra.size() == 1 ? letra[0] : nombre.ComoEntero());
}

void FuenteDibujada::Escribe(const ElementoNotacion& datos, const std::filesystem::path& carpeta) {
  Acentua(datos.GetEntero("AIRE", 1));
  if (!glifos.contains('a')) PonMinusculasDeFuera();
  espaciado = datos.GetEntero("ESPACIADO", 1);
  altoLinea = datos.GetEntero("LINEA");
  const ElementoNotacion* const colores = datos.GetHijo("COLORES");
  const bool deColor = colores && colores->NumHijos() == 2;
  const std::string bytes =
      deColor ? FNC(Color(*colores->GetHijoPorIndice(0)), Color(*colores->GetHijoPorIndice(1))) : FNM();
  std::ofstream fichero(carpeta / (datos.GetCadena("NOMBRE") + (deColor ? ".FNC" : ".FNM")),
                        std::ios::binary);
  if (!(fichero << bytes << std::flush)) throw std::runtime_error("a font can't be written");
}

// A font of capitals shows the letters a to z in capitals, but no others.
void FuenteDibujada::PonMinusculasDeFuera() {
  const auto copia = [this](int minuscula, int mayuscula) {
    const auto g = glifos.find(static_cast<uint8_t>(mayuscula));
    if (g != glifos.end()) glifos.emplace(static_cast<uint8_t>(minuscula), g->second);
  };
  for (const int c : {0x9A, 0x9C, 0x9E}) copia(c, c - 0x10);
  for (int c = 0xE0; c < 0xFF; ++c)
    if (c != 0xF7) copia(c, c - 0x20);
  copia(0xFF, 0x9F);
}

template <class F>
std::string FuenteDibujada::Fichero(const std::string& cabeza, const F& imagen) const {
  std::string juego, registros, sitios, datos = cabeza;
  for (const auto& [letra, g] : glifos) {
    const bool blanco = CajaDe(g).derecha == 0;
    juego += static_cast<char>(letra);
    for (const int v : {g.ancho, g.alto, 0, blanco ? 0 : 1}) Numero(registros, static_cast<size_t>(v));
    Numero(sitios, datos.size());
    if (!blanco) datos += imagen(g);
  }
  juego.resize(260);
  std::string fichero;
  Numero(fichero, datos.size());
  fichero += juego;
  Numero(fichero, static_cast<size_t>(espaciado));
  Numero(fichero, static_cast<size_t>(altoLinea));
  return fichero + registros + sitios + datos;
}

void FuenteDibujada::Acentua(int aire) {
  constexpr uint8_t kCedilla = 0xB8;
  const int techoMinusculas = glifos.contains('o') ? CajaDe(glifos['o']).arriba : 0;
  for (const Acento& acento : kAcentos) {
    if (!glifos.contains(acento.marca)) continue;
    GlifoDibujado marca = glifos[acento.marca];
    if (acento.volteada)
      for (int y = 0; y < marca.alto / 2; ++y)
        std::swap_ranges(&marca.En(0, y), &marca.En(0, y) + marca.ancho, &marca.En(0, marca.alto - 1 - y));
    const Caja m = CajaDe(marca);
    const int anchoMarca = m.derecha - m.izquierda;
    for (size_t i = 0; i < acento.letras.size(); ++i) {
      const auto base = glifos.find(static_cast<uint8_t>(acento.bases[i]));
      if (base == glifos.end()) continue;
      GlifoDibujado letra = base->second;
      if (acento.bases[i] == 'i')
        std::fill_n(letra.tinta.begin(), letra.ancho * techoMinusculas, 0);  // its dot
      const Caja b = CajaDe(letra);

      GlifoDibujado g(std::max(letra.ancho, anchoMarca), letra.alto);
      const int dx = (g.ancho - letra.ancho) / 2;
      g.Pega(letra, dx, 0);
      const int izquierda = std::max(0, dx + (b.izquierda + b.derecha - anchoMarca) / 2);
      const int sube = acento.marca == kCedilla ? 0 : std::min(m.arriba, m.abajo + aire - b.arriba);
      g.Pega(marca, izquierda - m.izquierda, -sube);
      glifos[static_cast<uint8_t>(acento.letras[i])] = std::move(g);
    }
  }
}

std::string FuenteDibujada::FNM() const {
  return Fichero("", [](const GlifoDibujado& g) {
    std::string imagen;
    for (const uint8_t t : g.tinta) imagen += static_cast<char>(t >= 170 ? 2 : t >= 70 ? 1 : 0);
    return imagen;
  });
}

std::string FuenteDibujada::FNC(Rgb arriba, Rgb abajo) const {
  // The letters' colours from top to bottom, the same for edges that lie on the shadow, and the shadow.
  constexpr int kTonos = 16, kSombra = 2 * kTonos;
  std::string colores;
  Numero(colores, kSombra + 1);
  const auto pon = [&colores](Rgb c) {
    colores.append({static_cast<char>(c.r), static_cast<char>(c.g), static_cast<char>(c.b)});
  };
  for (const float luz : {1.0f, 0.55f})
    for (int i = 0; i < kTonos; ++i)
      pon(Entre({}, Entre(arriba, abajo, static_cast<float>(i) / (kTonos - 1)), luz));
  pon({});

  const Caja mayuscula = CajaDe(glifos.at('H'));
  FuenteDibujada conSombra = *this;  // which needs a column more
  for (auto& [letra, g] : conSombra.glifos) {
    GlifoDibujado ancho(g.ancho + 1, g.alto);
    ancho.Pega(g, 0, 0);
    g = std::move(ancho);
  }
  return conSombra.Fichero(colores, [&](const GlifoDibujado& g) {
    GraficoRLE grafico;
    grafico.Empieza(g.ancho);
    for (int y = 0; y < g.alto; ++y) {
      const int tono =
          std::clamp((y - mayuscula.arriba) * kTonos / (mayuscula.abajo - mayuscula.arriba), 0, kTonos - 1);
      std::vector<uint8_t> indices(g.ancho);
      std::vector<ClaseTramo> clases(g.ancho);
      for (int x = 0; x < g.ancho; ++x) {
        const uint8_t tinta = g.Mira(x, y);
        const bool sombra = g.Mira(x - 1, y - 1) >= 100;
        indices[x] = static_cast<uint8_t>(tinta >= 180  ? tono
                                          : tinta >= 70 ? (sombra ? tono + kTonos : tono)
                                                        : kSombra);
        clases[x] = tinta >= 180 || (tinta >= 70 && sombra) ? ClaseTramo::Lleno
                    : tinta >= 70 || sombra                 ? ClaseTramo::Borde
                                                            : ClaseTramo::Transparente;
      }
      grafico.AnadeFila(indices.data(), clases.data());
    }
    return EscritorGRL::Imagen(grafico);
  });
}
