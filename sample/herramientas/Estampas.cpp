// Pictures painted in layers, from the back to the front, for the menus.
//
//   [ .TAMANO ( 640 480 )
//     .CAPAS ( [ .COLOR ( 8 12 30 ) .HASTA ( 30 44 70 ) .ENTRE ( 0 0 0 300 ) ]
//              [ .COLOR ( 255 190 90 ) .MODO LUZ .POLIGONOS ( ( 300 0 500 300 100 300 ) ) .SUAVE 12 ] ) ]
//
// A layer's shapes are POLIGONOS ( ( x y ... ) ... ); LINEAS, the same but not closed, and GROSOR thick;
// TRAZOS ( ( x y radius ... ) ... ), a brush that has its own radius at each point; and FOCOS ( ( x y width
// height ) ... ), soft spots. Without any the layer covers all. Of the rest only COLOR must be there:
//   EN        ( x y scale ): where the shapes' own zero lies, and how large they are
//   HASTA, ENTRE ( x y x y )  the colour goes over into that one, from point to point
//   SUAVE     pixels by which the shapes' edges are blurred
//   FUERZA    from 0 to 1
//   MODO      SUMA adds the colour, LUZ brightens what is there with it, SOMBRA darkens it down to that
//   colour GRANO     ( strength width height ): uneven, in spots of that size PIEDRA    ( width height ):
//   laid of blocks of that size CANTO     ( x y red green blue ): a rim of light on the edges that look that
//   way CAIDA     ( x y ): the layer throws a shadow there PULSO     ( strength ... ): one a frame; the layer
//   becomes an element that the game animates ESPERA    frames for which it keeps its last strength before it
//   begins again
#include <algorithm>
#include <cmath>
#include <cstring>
#include <fstream>
#include <optional>
#include <stdexcept>
#include <string>

#include "Generadores.h"
#include "LibreriaGrafica/Pixel565.h"
#include "Lienzo.h"
#include "utils/ElementoNotacion.h"

namespace {

std::vector<float> Numeros(const ElementoNotacion* lista) {
  std::vector<float> v;
  for (int i = 0; lista && i < lista->NumHijos(); ++i) v.push_back(lista->GetHijoPorIndice(i)->ComoReal());
  return v;
}

std::vector<float> Numeros(const ElementoNotacion& e, const char* clave, size_t cuantos) {
  std::vector<float> v = Numeros(e.GetHijo(clave));
  if (!v.empty() && v.size() != cuantos)
    throw std::runtime_error(std::string("has a layer with a wrong ") + clave);
  return v;
}

Tono LeeTono(const ElementoNotacion& e, const char* clave) {
  const std::vector<float> v = Numeros(e, clave, 3);
  if (v.empty()) throw std::runtime_error(std::string("has a layer without ") + clave);
  return {v[0], v[1], v[2]};
}

enum class Modo { Cubre, Suma, Luz, Sombra };

Modo LeeModo(const ElementoNotacion& capa) {
  const std::string modo = capa.GetCadena("MODO");
  if (modo.empty()) return Modo::Cubre;
  if (modo == "SUMA") return Modo::Suma;
  if (modo == "LUZ") return Modo::Luz;
  if (modo == "SOMBRA") return Modo::Sombra;
  throw std::runtime_error("has a layer with an unknown MODO " + modo);
}

// The colour of a layer at any place.
class Pintura {
 public:
  Pintura(const ElementoNotacion& capa, uint32_t numero) : desde(LeeTono(capa, "COLOR")), semilla(numero) {
    entre = Numeros(capa, "ENTRE", 4);
    hasta = entre.empty() ? desde : LeeTono(capa, "HASTA");
    grano = Numeros(capa, "GRANO", 3);
    piedra = Numeros(capa, "PIEDRA", 2);
  }

  Tono En(float x, float y) const {
    float t = 0, fuerza = 1;
    if (!entre.empty()) {
      const float dx = entre[2] - entre[0], dy = entre[3] - entre[1];
      t = std::clamp(((x - entre[0]) * dx + (y - entre[1]) * dy) / (dx * dx + dy * dy), 0.0f, 1.0f);
    }
    if (!grano.empty()) {
      const float gy = y * grano[1] / grano[2];
      fuerza += grano[0] * (Grano(x, gy, grano[1], semilla) + Grano(x, gy, grano[1] / 3, semilla + 1) - 1);
    }
    if (!piedra.empty()) fuerza *= Piedra(x, y);
    Tono c;
    for (size_t k = 0; k < 3; ++k) c[k] = std::lerp(desde[k], hasta[k], t) * fuerza;
    return c;
  }

 private:
  // Each block has a shade of its own, its joints are dark and its upper edge catches some light.
  float Piedra(float x, float y) const {
    const float fila = std::floor(y / piedra[1]);
    const float corrida = x + (static_cast<int>(fila) % 2 ? piedra[0] / 2 : 0);
    const float columna = std::floor(corrida / piedra[0]);
    const float enX = corrida - columna * piedra[0], enY = y - fila * piedra[1];
    if (enX < 1 || enY < 1) return 0.62f;
    return 0.86f + 0.28f * Grano(columna * 7, fila * 13, 1, semilla) + (enY < 2 ? 0.10f : 0.0f);
  }

  Tono desde, hasta;
  std::vector<float> entre, grano, piedra;
  uint32_t semilla;
};

Cobertura LeeFormas(const ElementoNotacion& capa, int ancho, int alto) {
  Cobertura formas(ancho, alto);
  bool hay = false;
  std::vector<float> en = Numeros(capa, "EN", 3);
  if (en.empty()) en = {0, 0, 1};
  const auto x = [&](float v) { return en[0] + v * en[2]; };
  const auto y = [&](float v) { return en[1] + v * en[2]; };
  const auto cada = [&](const char* clave, size_t porPunto, const auto& pinta) {
    const ElementoNotacion* const lista = capa.GetHijo(clave);
    for (int i = 0; lista && i < lista->NumHijos(); ++i) {
      const std::vector<float> v = Numeros(lista->GetHijoPorIndice(i));
      if (v.empty() || v.size() % porPunto)
        throw std::runtime_error(std::string("has a damaged shape in ") + clave);
      pinta(v);
      hay = true;
    }
  };
  cada("POLIGONOS", 2, [&](const std::vector<float>& v) {
    std::vector<Punto2> puntos;
    for (size_t k = 0; k < v.size(); k += 2) puntos.push_back({x(v[k]), y(v[k + 1])});
    formas.Poligono(puntos);
  });
  cada("LINEAS", 2, [&](const std::vector<float>& v) {
    std::vector<Vector3> puntos;
    for (size_t k = 0; k < v.size(); k += 2)
      puntos.push_back({x(v[k]), y(v[k + 1]), capa.GetReal("GROSOR") / 2 * en[2]});
    formas.Trazo(puntos);
  });
  cada("TRAZOS", 3, [&](const std::vector<float>& v) {
    std::vector<Vector3> puntos;
    for (size_t k = 0; k < v.size(); k += 3) puntos.push_back({x(v[k]), y(v[k + 1]), v[k + 2] * en[2]});
    formas.Trazo(puntos);
  });
  cada("FOCOS", 4, [&](const std::vector<float>& v) {
    formas.Foco({x(v[0]), y(v[1])}, {v[2] * en[2], v[3] * en[2]});
  });
  if (!hay) formas.Todo();
  if (const float radio = capa.GetReal("SUAVE"); radio > 0) formas.Suaviza(radio);
  return formas;
}

struct Cuadro {
  Cuadro(int w, int h) : ancho(w), alto(h), tonos(static_cast<size_t>(w) * h) {}
  Tono& En(int x, int y) { return tonos[static_cast<size_t>(y) * ancho + x]; }

  // 5-6-5 has few dark colours: an even pattern of neighbouring ones stands in for those between them.
  uint16_t Pixel(int x, int y) const {
    const float a = 0.06711056f * static_cast<float>(x) + 0.00583715f * static_cast<float>(y);
    const float b = 52.9829189f * (a - std::floor(a)), trama = b - std::floor(b);
    const Tono& c = tonos[static_cast<size_t>(y) * ancho + x];
    // Strong light nears white slowly, as on film.
    const auto canal = [&](size_t k, int maximo) {
      const float claro = 1 - std::exp(-c[k] / 255);
      return std::clamp(static_cast<int>(claro * static_cast<float>(maximo) + trama), 0, maximo);
    };
    return static_cast<uint16_t>(canal(0, 31) << 11 | canal(1, 63) << 5 | canal(2, 31));
  }

  int ancho, alto;
  std::vector<Tono> tonos;
};

void PintaCaida(Cuadro& cuadro, const ElementoNotacion& capa, const Cobertura& formas) {
  const std::vector<float> caida = Numeros(capa, "CAIDA", 2);
  if (caida.empty()) return;
  Cobertura sombra(cuadro.ancho, cuadro.alto);
  for (int y = 0; y < cuadro.alto; ++y)
    for (int x = 0; x < cuadro.ancho; ++x)
      sombra.En(x, y) = formas.Mira(x - static_cast<int>(caida[0]), y - static_cast<int>(caida[1]));
  sombra.Suaviza(std::hypot(caida[0], caida[1]));
  for (int y = 0; y < cuadro.alto; ++y)
    for (int x = 0; x < cuadro.ancho; ++x)
      for (float& canal : cuadro.En(x, y)) canal *= 1 - 0.8f * sombra.En(x, y);
}

void Pinta(Cuadro& cuadro, const ElementoNotacion& capa, const Cobertura& formas, uint32_t numero,
           float fuerza) {
  const Pintura pintura(capa, numero);
  const Modo modo = LeeModo(capa);
  const std::vector<float> canto = Numeros(capa, "CANTO", 5);
  for (int y = 0; y < cuadro.alto; ++y)
    for (int x = 0; x < cuadro.ancho; ++x) {
      const float cubre = formas.Mira(x, y), parte = cubre * fuerza;
      if (parte <= 0) continue;
      Tono color = pintura.En(static_cast<float>(x), static_cast<float>(y)), &p = cuadro.En(x, y);
      if (!canto.empty()) {
        const float libre = 1 - formas.Mira(x + static_cast<int>(canto[0]), y + static_cast<int>(canto[1]));
        for (size_t k = 0; k < 3; ++k) color[k] += canto[2 + k] * libre;
      }
      for (size_t k = 0; k < 3; ++k) switch (modo) {
          case Modo::Cubre: p[k] = std::lerp(p[k], color[k], parte); break;
          case Modo::Suma: p[k] += color[k] * parte; break;
          case Modo::Luz: p[k] += p[k] * color[k] / 32 * parte; break;
          case Modo::Sombra: p[k] = std::lerp(p[k], p[k] * color[k] / 255, parte); break;
        }
    }
}

void Numero(std::string& s, const auto v) { s.append(reinterpret_cast<const char*>(&v), sizeof v); }

void Nombre(std::string& s, std::string nombre) {
  nombre.resize(32);
  s += nombre;
}

// What of the picture an element changes.
Rect Cambiado(const Cuadro& antes, const Cuadro& ahora) {
  int x0 = antes.ancho, y0 = antes.alto, x1 = 0, y1 = 0;
  for (int y = 0; y < antes.alto; ++y)
    for (int x = 0; x < antes.ancho; ++x)
      if (antes.Pixel(x, y) != ahora.Pixel(x, y)) {
        x0 = std::min(x0, x);
        x1 = std::max(x1, x + 1);
        y0 = std::min(y0, y);
        y1 = std::max(y1, y + 1);
      }
  return {x0, y0, std::max(0, x1 - x0), std::max(0, y1 - y0)};
}

// Rows of runs, by turns of pixels that stay as they are and of new ones.
std::string Sprite(const Cuadro& antes, const Cuadro& ahora, const Rect& r) {
  std::string tabla, datos;
  for (int y = r.y; y < r.y + r.alto; ++y) {
    Numero(tabla, static_cast<uint32_t>(datos.size()));
    bool nuevo = false;
    for (int x = r.x, fin; x < r.x + r.ancho; x = fin, nuevo = !nuevo) {
      const auto cambia = [&](int i) { return antes.Pixel(i, y) != ahora.Pixel(i, y); };
      for (fin = x; fin < r.x + r.ancho && fin - x < 255 && cambia(fin) == nuevo;) ++fin;
      datos.push_back(static_cast<char>(fin - x));
      for (int i = x; nuevo && i < fin; ++i) Numero(datos, ahora.Pixel(i, y));
    }
  }
  std::string sprite = "rlc ";
  for (const size_t v :
       {static_cast<size_t>(r.ancho), static_cast<size_t>(r.alto), size_t{0}, tabla.size() + datos.size()})
    Numero(sprite, static_cast<uint32_t>(v));
  return sprite + tabla + datos;
}

std::string Elemento(const Cuadro& fondo, const ElementoNotacion& capa, const Cobertura& formas,
                     uint32_t numero) {
  const std::vector<float> pulso = Numeros(capa.GetHijo("PULSO"));
  if (pulso.empty()) throw std::runtime_error("has an empty PULSO");
  const auto con = [&](float fuerza) {
    Cuadro cuadro = fondo;
    Pinta(cuadro, capa, formas, numero, fuerza);
    return cuadro;
  };
  const Rect sitio = Cambiado(fondo, con(*std::max_element(pulso.begin(), pulso.end())));
  const auto espera = static_cast<size_t>(std::max(0, capa.GetEntero("ESPERA")));
  std::string elemento = "rlcS";
  Nombre(elemento, capa.GetCadena("NOMBRE"));
  Numero(elemento, static_cast<uint32_t>(pulso.size() + espera));
  Numero(elemento, static_cast<float>(sitio.x));
  Numero(elemento, static_cast<float>(sitio.y));
  std::string ultimo;
  for (const float fuerza : pulso) elemento += ultimo = Sprite(fondo, con(fuerza), sitio);
  for (size_t i = 0; i < espera; ++i) elemento += ultimo;
  return elemento;
}

}  // namespace

void GeneraEstampa(const ElementoNotacion& fuente, const std::filesystem::path& carpeta,
                   const std::string& nombre) {
  const PuntoEntero2 tamano = fuente.GetPuntoEntero2("TAMANO");
  const ElementoNotacion* const capas = fuente.GetHijo("CAPAS");
  if (tamano.x <= 0 || tamano.y <= 0 || !capas) throw std::runtime_error("has no TAMANO or no CAPAS");
  Cuadro cuadro(tamano.x, tamano.y);
  uint32_t elementos = 0;
  std::string detras;
  for (int i = 0; i < capas->NumHijos(); ++i) {
    const ElementoNotacion& capa = *capas->GetHijoPorIndice(i);
    const Cobertura formas = LeeFormas(capa, tamano.x, tamano.y);
    const uint32_t numero = static_cast<uint32_t>(i) * 16;
    if (!capa.Tiene("PULSO")) {
      if (elementos) throw std::runtime_error("has a layer behind one with a PULSO");
      PintaCaida(cuadro, capa, formas);
      Pinta(cuadro, capa, formas, numero, capa.GetReal("FUERZA", 1));
      continue;
    }
    detras += Elemento(cuadro, capa, formas, numero);
    ++elementos;
  }
  std::string bytes = "rlcA";
  for (const uint32_t v : {static_cast<uint32_t>(tamano.x), static_cast<uint32_t>(tamano.y), elementos})
    Numero(bytes, v);
  for (int y = 0; y < tamano.y; ++y)
    for (int x = 0; x < tamano.x; ++x) Numero(bytes, cuadro.Pixel(x, y));
  std::ofstream fichero(carpeta / (nombre + ".ARLC"), std::ios::binary);
  if (!(fichero << bytes << detras << std::flush)) throw std::runtime_error("its picture can't be written");
}
