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
#include <fstream>
#include <optional>
#include <stdexcept>
#include <string>

#include "Base/utils/ElementoNotacion.h"
#include "EscritorArlc.h"
#include "Estampas.h"
#include "Generadores.h"
#include "Lienzo.h"
#include "Medios/LibreriaGrafica/Pixel565.h"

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

Tono LeeTono(const ElementoNotacion& e, const char* clave, const NombresTono* nombres) {
  if (const ElementoNotacion* c = e.GetHijo(clave); nombres && c && !c->NumHijos()) {
    const auto tono = nombres->find(std::string(c->ComoTexto()));
    if (tono == nombres->end())
      throw std::runtime_error("has a layer in a colour it doesn't have: " + std::string(c->ComoTexto()));
    return tono->second;
  }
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
  Pintura(const ElementoNotacion& capa, uint32_t numero, const NombresTono* nombres)
      : desde(LeeTono(capa, "COLOR", nombres)), semilla(numero) {
    entre = Numeros(capa, "ENTRE", 4);
    hasta = entre.empty() ? desde : LeeTono(capa, "HASTA", nombres);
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

Cobertura LeeFormas(const ElementoNotacion& capa, int ancho, int alto, const Vector3& marco) {
  Cobertura formas(ancho, alto);
  bool hay = false;
  std::vector<float> en = Numeros(capa, "EN", 3);
  if (en.empty()) en = {0, 0, 1};
  en = {marco.x + en[0] * marco.z, marco.y + en[1] * marco.z, en[2] * marco.z};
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

  EscritorArlc::Pixeles Pixeles() const {
    EscritorArlc::Pixeles pixeles;
    for (int y = 0; y < alto; ++y)
      for (int x = 0; x < ancho; ++x) pixeles.push_back(Pixel(x, y));
    return pixeles;
  }

  int ancho, alto;
  std::vector<Tono> tonos;
};

class Capa {
 public:
  Capa(const ElementoNotacion& datos, PuntoEntero2 tamano, uint32_t semilla, const Vector3& marco = {0, 0, 1},
       const NombresTono* nombres = nullptr)
      : formas(LeeFormas(datos, tamano.x, tamano.y, marco)),
        pintura(datos, semilla, nombres),
        modo(LeeModo(datos)),
        canto(Numeros(datos, "CANTO", 5)),
        caida(Numeros(datos, "CAIDA", 2)) {}

  void PintaCaida(Cuadro& cuadro) const {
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

  void Pinta(Cuadro& cuadro, float fuerza) const {
    for (int y = 0; y < cuadro.alto; ++y)
      for (int x = 0; x < cuadro.ancho; ++x)
        if (const float parte = formas.Mira(x, y) * fuerza; parte > 0)
          Mezcla(cuadro.En(x, y), Color(x, y), parte);
  }

 private:
  Tono Color(int x, int y) const {
    Tono color = pintura.En(static_cast<float>(x), static_cast<float>(y));
    if (canto.empty()) return color;
    const float libre = 1 - formas.Mira(x + static_cast<int>(canto[0]), y + static_cast<int>(canto[1]));
    for (size_t k = 0; k < 3; ++k) color[k] += canto[2 + k] * libre;
    return color;
  }

  void Mezcla(Tono& p, const Tono& color, float parte) const {
    for (size_t k = 0; k < 3; ++k) switch (modo) {
        case Modo::Cubre: p[k] = std::lerp(p[k], color[k], parte); break;
        case Modo::Suma: p[k] += color[k] * parte; break;
        case Modo::Luz: p[k] += p[k] * color[k] / 32 * parte; break;
        case Modo::Sombra: p[k] = std::lerp(p[k], p[k] * color[k] / 255, parte); break;
      }
  }

  Cobertura formas;
  Pintura pintura;
  Modo modo;
  std::vector<float> canto, caida;
};

EscritorArlc::Pixeles Con(const Cuadro& fondo, const Capa& capa, float fuerza) {
  Cuadro cuadro = fondo;
  capa.Pinta(cuadro, fuerza);
  return cuadro.Pixeles();
}

}  // namespace

std::vector<Tono> PintaCapas(PuntoEntero2 tamano, std::initializer_list<Capas> listas, const Tono& papel) {
  if (tamano.x <= 0 || tamano.y <= 0) throw std::runtime_error("has a picture without a TAMANO");
  return PintaCapas(tamano, listas, std::vector(static_cast<size_t>(tamano.x) * tamano.y, papel));
}

std::vector<Tono> PintaCapas(PuntoEntero2 tamano, std::initializer_list<Capas> listas,
                             std::vector<Tono> debajo) {
  Cuadro cuadro(tamano.x, tamano.y);
  cuadro.tonos = std::move(debajo);
  for (const auto& [capas, en, nombres] : listas)
    for (int i = 0; capas && i < capas->NumHijos(); ++i) {
      const ElementoNotacion& datos = *capas->GetHijoPorIndice(i);
      const Capa capa(datos, tamano, static_cast<uint32_t>(i) * 16, en, nombres);
      capa.PintaCaida(cuadro);
      capa.Pinta(cuadro, datos.GetReal("FUERZA", 1));
    }
  return cuadro.tonos;
}

void GeneraEstampa(const ElementoNotacion& fuente, const std::filesystem::path& carpeta,
                   const std::string& nombre) {
  const PuntoEntero2 tamano = fuente.GetPuntoEntero2("TAMANO");
  const ElementoNotacion* const capas = fuente.GetHijo("CAPAS");
  if (tamano.x <= 0 || tamano.y <= 0 || !capas) throw std::runtime_error("has no TAMANO or no CAPAS");
  Cuadro cuadro(tamano.x, tamano.y);
  std::optional<EscritorArlc> imagen;  // once the background is whole
  for (int i = 0; i < capas->NumHijos(); ++i) {
    const ElementoNotacion& datos = *capas->GetHijoPorIndice(i);
    const Capa capa(datos, tamano, static_cast<uint32_t>(i) * 16);
    if (!datos.Tiene("PULSO")) {
      if (imagen) throw std::runtime_error("has a layer behind one with a PULSO");
      capa.PintaCaida(cuadro);
      capa.Pinta(cuadro, datos.GetReal("FUERZA", 1));
      continue;
    }
    if (!imagen) imagen.emplace(tamano.x, tamano.y, cuadro.Pixeles());
    std::vector<EscritorArlc::Pixeles> cuadros;
    for (const float fuerza : Numeros(datos.GetHijo("PULSO"))) cuadros.push_back(Con(cuadro, capa, fuerza));
    if (cuadros.empty()) throw std::runtime_error("has an empty PULSO");
    imagen->AnadeElemento(datos.GetCadena("NOMBRE"), cuadros, std::max(0, datos.GetEntero("ESPERA")));
  }
  if (!imagen) imagen.emplace(tamano.x, tamano.y, cuadro.Pixeles());
  std::ofstream fichero(carpeta / (nombre + ".ARLC"), std::ios::binary);
  if (!(fichero << imagen->Bytes() << std::flush)) throw std::runtime_error("its picture can't be written");
}
