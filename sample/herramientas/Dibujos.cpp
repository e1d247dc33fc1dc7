// Pictures drawn as text: one character a pixel, "." transparent, the others as the palette names them.
//
//   [ .PALETA ( ( @ 40 30 20 ) ( + 0 0 0 SUAVE ) )
//     .DIBUJOS ( [ .NOMBRE FLECHA .PUNTO ( 0 0 ) .FILAS ( "@.." "@@." "+++" ) ] ) ]
//
// A soft colour lets half of what lies under the picture through.
#include <array>
#include <fstream>
#include <stdexcept>

#include "Base/utils/ElementoNotacion.h"
#include "EscritorGRL.h"
#include "Generadores.h"

namespace {

struct Tinta {
  ClaseTramo clase = ClaseTramo::Transparente;
  uint8_t indice = 0;
  bool definida = false;
};
using Tintas = std::array<Tinta, 256>;

const ElementoNotacion& Pide(const ElementoNotacion& e, const char* clave) {
  const ElementoNotacion* const hijo = e.GetHijo(clave);
  if (!hijo) throw std::runtime_error(std::string("has no ") + clave);
  return *hijo;
}

Tintas LeePaleta(const ElementoNotacion& lista, std::vector<Rgb>& colores) {
  Tintas tintas;
  tintas['.'].definida = true;
  for (int i = 0; i < lista.NumHijos(); ++i) {
    const ElementoNotacion& e = *lista.GetHijoPorIndice(i);
    const auto letra = e.NumHijos() >= 4 ? e.GetHijoPorIndice(0)->ComoTexto() : "";
    if (letra.size() != 1 || i > 255)
      throw std::runtime_error("has a colour that isn't ( letter red green blue )");
    const auto canal = [&](int k) { return static_cast<uint8_t>(e.GetHijoPorIndice(k)->ComoEntero()); };
    colores.push_back({canal(1), canal(2), canal(3)});
    tintas[static_cast<uint8_t>(letra[0])] = {e.NumHijos() > 4 ? ClaseTramo::Borde : ClaseTramo::Lleno,
                                              static_cast<uint8_t>(i), true};
  }
  return tintas;
}

GraficoRLE Dibuja(const ElementoNotacion& dibujo, const Tintas& tintas) {
  const ElementoNotacion& filas = Pide(dibujo, "FILAS");
  const std::string nombre = dibujo.GetCadena("NOMBRE");
  GraficoRLE g;
  for (int y = 0; y < filas.NumHijos(); ++y) {
    const std::string_view fila = filas.GetHijoPorIndice(y)->ComoTexto();
    if (y == 0) g.Empieza(static_cast<int>(fila.size()));
    if (static_cast<int>(fila.size()) != g.Ancho())
      throw std::runtime_error(nombre + " has rows of different lengths");
    std::vector<uint8_t> indices;
    std::vector<ClaseTramo> clases;
    for (const char c : fila) {
      const Tinta& tinta = tintas[static_cast<uint8_t>(c)];
      if (!tinta.definida) throw std::runtime_error(nombre + " uses a character without a colour: " + c);
      indices.push_back(tinta.indice);
      clases.push_back(tinta.clase);
    }
    g.AnadeFila(indices.data(), clases.data());
  }
  const PuntoEntero2 punto = dibujo.GetPuntoEntero2("PUNTO");
  g.puntoX = punto.x;
  g.puntoY = punto.y;
  return g;
}

}  // namespace

void GeneraDibujos(const ElementoNotacion& fuente, const std::filesystem::path& carpeta,
                   const std::string& nombre) {
  EscritorGRL libreria;
  std::vector<Rgb> colores;
  const Tintas tintas = LeePaleta(Pide(fuente, "PALETA"), colores);
  libreria.AnadePaleta(nombre, colores);
  const ElementoNotacion& dibujos = Pide(fuente, "DIBUJOS");
  for (int i = 0; i < dibujos.NumHijos(); ++i) {
    const ElementoNotacion& dibujo = *dibujos.GetHijoPorIndice(i);
    libreria.AnadeGrafico(dibujo.GetCadena("NOMBRE"), Dibuja(dibujo, tintas), 0);
  }
  std::ofstream fichero(carpeta / (nombre + ".GRL"), std::ios::binary);
  if (!(fichero << libreria.Bytes() << std::flush)) throw std::runtime_error("its library can't be written");
}
