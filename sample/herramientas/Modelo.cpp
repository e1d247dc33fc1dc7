// Skeletal models from a list of parts, the slices each one is built of, colours and key frames.
//
//   [ .COLORES ( ( PIEL 226 178 140 ) )
//     .PARTES ( [ .NOMBRE CUERPO .PIVOTE ( 0 0 20 ) ]
//               [ .NOMBRE "PIERNA L" .PADRE CUERPO .PIVOTE ( 0 2 20 )
//                 .FORMAS ( [ .COLOR PIEL .CANTO 0.3 .CORTES ( ( 0 -2 2 1 4 ) ( 20 -3 3 0 5 ) ) ] ) ]
//               [ .NOMBRE "PIERNA R" .PADRE CUERPO .ESPEJO "PIERNA L" ] )
//     .ANIMACIONES ( [ .NOMBRE ANDAR .FRAMES 16 .PISA 1
//                      .GIROS ( [ .PARTE "PIERNA L" .EJE Y .GRADOS ( 25 0 -25 0 ) ] ) ] ) ]
//
// The model stands on z = 0 and looks along x; y is to its left. A slice is ( height back front right left );
// CANTO cuts off that share of its corners; from 0.4 on the shape is shaded as a round one. An ESPEJO is the
// part named seen in a mirror, and moves like it half a cycle later. Angles are spread evenly over the
// frames, after which the first one comes again; about Y, above 0 swings forward what hangs down. ALTURAS
// lift the whole model in the same way, and with PISA its lowest point is set on the ground first.
//
// An animation may also go from pose to pose, standing on its lowest point unless it FLOTA. With FRAMES it is
// a cycle; else it ends on its last key.
//
//     .POSES ( [ .NOMBRE PASO .COMO OTRA .PIERNA_I ( 25 0 -10 ) .BRAZO 40 .SITIO ( 0 0 1 ) ]
//              [ .NOMBRE PASO2 .REFLEJO PASO ] )
//     .ANIMACIONES ( [ .NOMBRE MARCHA .FRAMES 16 .CLAVES ( 0 PASO 8 PASO2 ) ] )
//
// A pose calls parts by their CORTO; that turns a part and its ESPEJO alike, and with _I or _D only one of
// them. Its angles are about Y, then X, then Z; SITIO moves the whole model. Each of GEOMETRIAS is the model
// once more, with further FORMAS on one PARTE.
//
// A part may also be painted, on a plate that faces x at the depth LAMINA and is cut out along the paint. The
// model's TAMANO is that of all paintings, and ORIGEN the pixel in which it stands. Each lies over those of
// the parts before it, so that the edges fit; their CAPAS may name colours (see Estampas.cpp).
//
//     .TAMANO ( 125 136 ) .ORIGEN ( 62.5 132 )
//     .PARTES ( [ .NOMBRE CABEZA .PIVOTE ( 0 0 37 ) .LAMINA 4
//                 .CAPAS ( [ .COLOR PIEL .TRAZOS ( ( 62 60 30 62 70 26 ) ) ] ) ] )
//
// [ .BASE OTRO .COLORES ( ... ) ] is the model OTRO with other colours; shapes in the colour NADA are left
// out. With TALLA ( width height ) it is that much broader, and taller above the hips. Each of MUDAS,
// [ .NOMBRE N .COLORES ( ... ) ], is a further material, for a look to change into. CAPAS [ .PART ( ... ) ]
// are painted over those parts' own.
#include <algorithm>
#include <array>
#include <bit>
#include <cmath>
#include <deque>
#include <fstream>
#include <map>
#include <stdexcept>

#include "Base/utils/ElementoNotacion.h"
#include "Base/utils/GestorNotacion.h"
#include "Base/utils/Matematica.h"
#include "EscritorABI.h"
#include "Estampas.h"
#include "Generadores.h"
#include "Paleta.h"

namespace {

std::vector<const ElementoNotacion*> Hijos(const ElementoNotacion* lista) {
  std::vector<const ElementoNotacion*> hijos;
  for (int i = 0; lista && i < lista->NumHijos(); ++i) hijos.push_back(lista->GetHijoPorIndice(i));
  return hijos;
}

std::vector<float> Numeros(const ElementoNotacion* lista) {
  std::vector<float> numeros;
  for (const ElementoNotacion* e : Hijos(lista)) numeros.push_back(e->ComoReal());
  return numeros;
}

// There is no light in the game: a surface's brightness is painted on. Colours stand in rows of the texture,
// from the darkest to the brightest; beyond what is used there are a few more, for pixels at the rim of a
// face reach past its corners.
constexpr int kTonos = 16;
constexpr float kMasOscuro = 0.25f, kMasClaro = 1.45f;

float Brillo(const Vector3& n) {
  const float x = n.x > 0 ? 1 : 0.78f, y = n.y > 0 ? 0.92f : 0.7f, z = n.z > 0 ? 1.15f : 0.6f;
  return n.x * n.x * x + n.y * n.y * y + n.z * n.z * z;
}

Vector3 Reflejo(const Vector3& grados) { return {-grados.x, grados.y, -grados.z}; }

Cuaternion Rotacion(const Vector3& grados) {
  const Vector3 r = grados * static_cast<float>(mates::kPi / 180);
  return Cuaternion::DeEje({0, 1, 0}, r.y) * Cuaternion::DeEje({1, 0, 0}, r.x) *
         Cuaternion::DeEje({0, 0, 1}, r.z);
}

class Constructor {
 public:
  explicit Constructor(const ElementoNotacion& fuente) {
    const ElementoNotacion* forma = &fuente;
    if (fuente.Tiene("BASE")) {
      base = gestorNotacion->CargaFichero("DATA\\ANIMS\\ABI\\" + fuente.GetCadena("BASE") + ".MODELO");
      if (!base) throw std::runtime_error("its BASE can't be read");
      forma = &base->Raiz();
      LeeColores(forma->GetHijo("COLORES"));
    }
    LeeColores(fuente.GetHijo("COLORES"));
    if (fuente.Tiene("TALLA")) talla = fuente.GetPunto2("TALLA");
    modelo.materiales = std::make_shared<GestorMateriales>();
    PonMaterial(forma->GetCadena("NOMBRE", "MODELO"));
    tamano = forma->GetPuntoEntero2("TAMANO");
    origen = forma->GetPunto2("ORIGEN");
    debajo.resize(static_cast<size_t>(tamano.x) * tamano.y);
    for (const auto& [nombre, c] : colores)
      tonos[nombre] = {static_cast<float>(c.rgb.r), static_cast<float>(c.rgb.g), static_cast<float>(c.rgb.b)};
    propias = fuente.GetHijo("CAPAS");

    modelo.malla.filas.resize(forma->Tiene("SOMBRA") ? 2 : 1);
    for (const ElementoNotacion* p : Hijos(forma->GetHijo("PARTES"))) AnadeParte(*p);
    if (forma->Tiene("SOMBRA")) AnadeSombra(*forma->GetHijo("SOMBRA"));
    for (const ElementoNotacion* g : Hijos(forma->GetHijo("GEOMETRIAS"))) AnadeGeometria(*g);
    for (const ElementoNotacion* p : Hijos(forma->GetHijo("POSES"))) AnadePose(*p);
    for (const ElementoNotacion* a : Hijos(forma->GetHijo("ANIMACIONES")))
      a->Tiene("CLAVES") ? AnadeEntrePoses(*a) : AnadeAnimacion(*a);

    const auto propios = colores;
    for (const ElementoNotacion* muda : Hijos(fuente.GetHijo("MUDAS"))) {
      LeeColores(muda->GetHijo("COLORES"));
      PonMaterial(muda->GetCadena("NOMBRE"));
      colores = propios;
    }
  }

  std::string Bytes() const { return EscritorABI(modelo, animaciones, kVersionesModelo[4]).Bytes(); }

 private:
  struct Pose {
    std::vector<Vector3> grados;  // by part: about x, y and z
    Vector3 sitio;
  };

  void LeeColores(const ElementoNotacion* lista) {
    for (const ElementoNotacion* c : Hijos(lista)) {
      const auto canal = [&](int i) { return static_cast<uint8_t>(c->GetHijoPorIndice(i)->ComoEntero()); };
      if (c->NumHijos() != 2 && c->NumHijos() != 4)
        throw std::runtime_error("has a colour that isn't ( name red green blue )");
      const std::string nombre(c->GetHijoPorIndice(0)->ComoTexto());
      const auto [sitio, nuevo] =
          colores.try_emplace(nombre, Color{static_cast<int>(colores.size()), {}, false});
      sitio->second.nada = c->NumHijos() == 2;
      if (c->NumHijos() == 4) sitio->second.rgb = {canal(1), canal(2), canal(3)};
    }
    if (colores.size() > 256 / kTonos) throw std::runtime_error("has more than 16 colours");
  }

  void PonMaterial(std::string_view nombre) {
    std::vector<Rgb> paleta(256);
    std::vector<uint8_t> texeles(256);
    for (size_t i = 0; i < 256; ++i) texeles[i] = static_cast<uint8_t>(i);
    for (const auto& [quien, c] : colores)
      for (int tono = 0; tono < kTonos; ++tono) {
        const float k = kMasOscuro + (kMasClaro - kMasOscuro) * static_cast<float>(tono) / (kTonos - 1);
        const auto canal = [k](uint8_t v) { return static_cast<uint8_t>(std::min(255.0f, v * k)); };
        paleta[static_cast<size_t>(c.fila * kTonos + tono)] = {canal(c.rgb.r), canal(c.rgb.g),
                                                               canal(c.rgb.b)};
      }
    modelo.materiales->Anade(nombre, kTonos, 16, texeles, paleta);
  }

  size_t BuscaParte(std::string_view nombre) const {
    const int i = modelo.malla.BuscaParte(nombre);
    if (i < 0) throw std::runtime_error("names a part that isn't there yet: " + std::string(nombre));
    return static_cast<size_t>(i);
  }

  void AnadeParte(const ElementoNotacion& e) {
    ParteMalla p;
    p.nombre = e.GetNombre32("NOMBRE");
    if (e.Tiene("PADRE")) p.padre = static_cast<int>(BuscaParte(e.GetCadena("PADRE")));
    p.pivote = Talla(e.GetVector3("PIVOTE"));
    espejoDe.push_back(-1);
    const ElementoNotacion* formas = e.GetHijo("FORMAS");
    if (e.Tiene("ESPEJO")) {
      const size_t original = BuscaParte(e.GetCadena("ESPEJO"));
      p.pivote = modelo.malla.partes[original].pivote;
      p.pivote.y = -p.pivote.y;
      espejoDe.back() = static_cast<int>(original);
      formas = formasDe[original];
    }
    formasDe.push_back(formas);
    cortos.push_back(e.GetCadena("CORTO"));
    modelo.malla.partes.push_back(p);
    Viste(modelo.malla.filas[0]);
    if (e.Tiene("LAMINA")) AnadeLamina(modelo.malla.filas[0], e);
  }

  void AnadeLamina(FilaMalla& fila, const ElementoNotacion& e) {
    const Capas comunes(e.GetHijo("CAPAS"), {0, 0, 1}, &tonos),
        suyas(propias ? propias->GetHijo(e.GetCadena("NOMBRE")) : nullptr, {0, 0, 1}, &tonos);
    const auto sobreNegro = PintaCapas(tamano, {comunes, suyas}),
               sobreBlanco = PintaCapas(tamano, {comunes, suyas}, Tono{255, 255, 255});
    debajo = PintaCapas(tamano, {comunes, suyas}, std::move(debajo));
    const auto pintado = [&](int x, int y) {
      const size_t i = static_cast<size_t>(y) * tamano.x + x;
      return sobreBlanco[i][0] - sobreNegro[i][0] < 150;
    };

    // Runs of painted pixels; one that is as long as that above it makes it higher.
    std::vector<Rect> trozos;
    Rect todo{tamano.x, tamano.y, 0, 0};
    for (int y = 0; y < tamano.y; ++y)
      for (int x = 0; x < tamano.x; ++x) {
        const int desde = x;
        while (x < tamano.x && pintado(x, y)) ++x;
        if (x == desde) continue;
        const auto encima = std::ranges::find_if(
            trozos, [&](const Rect& r) { return r.x == desde && r.ancho == x - desde && r.y + r.alto == y; });
        if (encima != trozos.end())
          ++encima->alto;
        else
          trozos.push_back({desde, y, x - desde, 1});
        todo.x = std::min(todo.x, desde);
        todo.y = std::min(todo.y, y);
        todo.ancho = std::max(todo.ancho, x);  // where it ends, for now
        todo.alto = y + 1;
      }
    if (trozos.empty()) return;

    // A texture has a pixel more on each side for what is smoothed. The game mixes a quarter of the pixels
    // around into each; that is taken out beforehand, and the painting stays sharp.
    const auto lado = [](int pixeles) {
      return static_cast<int>(std::bit_ceil(static_cast<unsigned>(pixeles + 2)));
    };
    const int ancho = lado(todo.ancho - todo.x), alto = lado(todo.alto - todo.y);
    const auto en = [&](int x, int y) -> const Tono& {
      return debajo[static_cast<size_t>(std::clamp(todo.y + y - 1, 0, tamano.y - 1)) * tamano.x +
                    std::clamp(todo.x + x - 1, 0, tamano.x - 1)];
    };
    std::vector<Tono> recorte;
    for (int y = 0; y < alto; ++y)
      for (int x = 0; x < ancho; ++x) {
        Tono& t = recorte.emplace_back(en(x, y));
        for (size_t k = 0; k < t.size(); ++k)
          t[k] = std::clamp(
              (t[k] - (en(x - 1, y)[k] + en(x + 1, y)[k] + en(x, y - 1)[k] + en(x, y + 1)[k]) / 16) / 0.75f,
              0.0f, 255.0f);
      }
    ImagenConPaleta imagen = ReduceColores(recorte, ancho);
    imagen.colores.resize(256);
    const int material = modelo.materiales->Anade(modelo.malla.partes.back().nombre, ancho, alto,
                                                  imagen.indices, imagen.colores);
    if (material < 0) throw std::runtime_error("has a painted part that is too large");

    const float x = e.GetReal("LAMINA");
    for (const Rect& r : trozos) {
      const auto v = static_cast<uint32_t>(fila.vertices.size());
      fila.caras.push_back({static_cast<uint32_t>(fila.esquinas.size()), 4, material});
      for (const auto& [derecha, arriba] : {std::pair{0, 0}, {1, 0}, {1, 1}, {0, 1}}) {
        const int px = r.x + derecha * r.ancho, py = r.y + (1 - arriba) * r.alto;
        fila.esquinas.push_back({v + static_cast<uint32_t>(derecha + 2 * arriba),
                                 static_cast<float>(px - todo.x + 1), static_cast<float>(py - todo.y + 1)});
      }
      for (const int arriba : {0, 1})
        for (const int derecha : {0, 1})
          fila.vertices.push_back({x, static_cast<float>(r.x + derecha * r.ancho) - origen.x,
                                   origen.y - static_cast<float>(r.y + (1 - arriba) * r.alto)});
    }
    fila.deParte.back().fin = static_cast<uint32_t>(fila.vertices.size());
  }

  // The legs keep their length, or the feet would slide.
  Vector3 Talla(const Vector3& p) const {
    constexpr float kCadera = 20;
    return {p.x * talla.x, p.y * talla.x, p.z <= kCadera ? p.z : kCadera + (p.z - kCadera) * talla.y};
  }

  // Gives the row's next part its shapes.
  void Viste(FilaMalla& fila, const ElementoNotacion* otras = nullptr) {
    const size_t parte = fila.deParte.size();
    const auto primero = static_cast<uint32_t>(fila.vertices.size());
    for (const ElementoNotacion* f : Hijos(formasDe[parte])) AnadeForma(fila, *f, espejoDe[parte] >= 0);
    for (const ElementoNotacion* f : Hijos(otras)) AnadeForma(fila, *f, false);
    fila.deParte.push_back({primero, static_cast<uint32_t>(fila.vertices.size())});
  }

  void AnadeGeometria(const ElementoNotacion& e) {
    FilaMalla& fila = modelo.malla.filas.emplace_back();
    fila.nombre = e.GetNombre32("NOMBRE");
    const size_t parte = BuscaParte(e.GetCadena("PARTE"));
    for (size_t i = 0; i < formasDe.size(); ++i) Viste(fila, i == parte ? e.GetHijo("FORMAS") : nullptr);
  }

  // Slices joined by faces, and closed at both ends.
  void AnadeForma(FilaMalla& fila, const ElementoNotacion& forma, bool espejo) {
    const auto color = colores.find(forma.GetCadena("COLOR"));
    if (color == colores.end())
      throw std::runtime_error("uses a colour it doesn't have: " + forma.GetCadena("COLOR"));
    if (color->second.nada) return;
    const float canto = forma.GetReal("CANTO");
    const auto primero = static_cast<uint32_t>(fila.vertices.size());
    uint32_t cortes = 0;
    std::vector<Punto2> borde;
    for (const ElementoNotacion* c : Hijos(forma.GetHijo("CORTES"))) {
      const std::vector<float> n = Numeros(c);
      if (n.size() != 5) throw std::runtime_error("has a slice that isn't ( height back front right left )");
      borde = Borde(n[1], n[2], espejo ? -n[4] : n[3], espejo ? -n[3] : n[4], canto);
      for (const Punto2& p : borde) fila.vertices.push_back(Talla({p.x, p.y, n[0]}));
      ++cortes;
    }
    const auto lados = static_cast<uint32_t>(borde.size());
    std::vector<uint32_t> tapa(lados), fondo(lados);
    std::vector<std::vector<uint32_t>> caras;
    for (uint32_t i = 0; i < lados; ++i) {
      fondo[i] = primero + lados - 1 - i;
      tapa[i] = primero + (cortes - 1) * lados + i;
      const uint32_t j = (i + 1) % lados;
      for (uint32_t k = primero; k < primero + (cortes - 1) * lados; k += lados)
        caras.push_back({k + i, k + j, k + lados + j, k + lados + i});
    }
    caras.push_back(tapa);

    // What has its corners well cut off is round, but for its underside.
    std::vector<Vector3> normales(fila.vertices.size() - primero);
    for (const auto& cara : caras)
      for (const uint32_t v : cara) normales[v - primero] = normales[v - primero] + Normal(fila, cara);
    for (const auto& cara : caras)
      AnadeCara(fila, cara, color->second.fila, [&](uint32_t v) {
        return canto < 0.4f ? Normal(fila, cara) : mates::VectorUnitario(normales[v - primero]);
      });
    AnadeCara(fila, fondo, color->second.fila, [&](uint32_t) { return Normal(fila, fondo); });
  }

  // Counter-clockwise from above.
  static std::vector<Punto2> Borde(float x0, float x1, float y0, float y1, float canto) {
    const float c = canto * std::min(x1 - x0, y1 - y0) / 2;
    if (c <= 0) return {{x0, y0}, {x1, y0}, {x1, y1}, {x0, y1}};
    return {{x0 + c, y0}, {x1 - c, y0}, {x1, y0 + c}, {x1, y1 - c},
            {x1 - c, y1}, {x0 + c, y1}, {x0, y1 - c}, {x0, y0 + c}};
  }

  static Vector3 Normal(const FilaMalla& fila, const std::vector<uint32_t>& cara) {
    const Vector3 a = fila.vertices[cara[0]], b = fila.vertices[cara[1]] - a, c = fila.vertices[cara[2]] - a;
    return mates::VectorUnitario({b.y * c.z - b.z * c.y, b.z * c.x - b.x * c.z, b.x * c.y - b.y * c.x});
  }

  template <class NormalEn>
  static void AnadeCara(FilaMalla& fila, const std::vector<uint32_t>& vertices, int color,
                        NormalEn normalEn) {
    fila.caras.push_back({static_cast<uint32_t>(fila.esquinas.size()), static_cast<int>(vertices.size()), 0});
    for (const uint32_t v : vertices) {
      const float tono = (Brillo(normalEn(v)) - kMasOscuro) / (kMasClaro - kMasOscuro) * (kTonos - 1);
      fila.esquinas.push_back(
          {v, std::clamp(std::round(tono), 0.0f, kTonos - 1.0f) + 0.5f, static_cast<float>(color) + 0.5f});
    }
  }

  void AnadeSombra(const ElementoNotacion& e) {
    FilaMalla& fila = modelo.malla.filas[1];
    fila.nombre = std::string_view("SOMBRA");
    const size_t parte = BuscaParte(e.GetCadena("PARTE"));
    AnadeForma(fila, e, false);
    fila.deParte.resize(modelo.malla.partes.size());
    fila.deParte[parte] = {0, static_cast<uint32_t>(fila.vertices.size())};
  }

  void AnadeAnimacion(const ElementoNotacion& e) {
    Animacion3d a;
    a.nombre = e.GetNombre32("NOMBRE");
    a.frames = std::max(e.GetEntero("FRAMES", 1), 1);
    const size_t partes = modelo.malla.partes.size();
    std::vector<CanalAnimacion3d*> canal(partes);
    for (const ElementoNotacion* giro : Hijos(e.GetHijo("GIROS"))) {
      const size_t parte = BuscaParte(giro->GetCadena("PARTE"));
      const std::string eje = giro->GetCadena("EJE", "Y");
      const std::vector<float> grados = Numeros(giro->GetHijo("GRADOS"));
      for (size_t i = 0; i < partes; ++i) {
        const bool espejo = espejoDe[i] == static_cast<int>(parte);
        if (i != parte && !espejo) continue;
        if (!canal[i]) canal[i] = &canales.emplace_back();
        Gira(*canal[i], eje, grados, a.frames, espejo);
      }
    }
    a.canales.dePartes.assign(canal.begin(), canal.end());
    Levanta(a, Numeros(e.GetHijo("ALTURAS")), e.GetBool("PISA"));
    animaciones.Anade(a);
  }

  const Pose& BuscaPose(std::string_view nombre) const {
    const auto pose = poses.find(std::string(nombre));
    if (pose == poses.end())
      throw std::runtime_error("names a pose that isn't there yet: " + std::string(nombre));
    return pose->second;
  }

  Pose Refleja(Pose pose) const {
    for (size_t i = 0; i < espejoDe.size(); ++i) {
      pose.grados[i] = Reflejo(pose.grados[i]);
      if (espejoDe[i] >= 0) std::swap(pose.grados[i], pose.grados[static_cast<size_t>(espejoDe[i])]);
    }
    pose.sitio.y = -pose.sitio.y;
    return pose;
  }

  void AnadePose(const ElementoNotacion& e) {
    Pose pose{std::vector<Vector3>(cortos.size()), {}};
    if (e.Tiene("COMO")) pose = BuscaPose(e.GetCadena("COMO"));
    if (e.Tiene("REFLEJO")) pose = Refleja(BuscaPose(e.GetCadena("REFLEJO")));
    pose.sitio = e.GetVector3("SITIO", pose.sitio);
    for (size_t i = 0; i < cortos.size(); ++i) {
      const bool espejo = espejoDe[i] >= 0;
      const std::string& corto = cortos[espejo ? static_cast<size_t>(espejoDe[i]) : i];
      for (const std::string& clave : {corto, corto + (espejo ? "_D" : "_I")})
        if (const ElementoNotacion* giro = e.GetHijo(clave)) {
          const Vector3 v = giro->NumHijos() ? giro->ComoVector3() : Vector3{giro->ComoReal(), 0, 0};
          pose.grados[i] = espejo ? Reflejo({v.y, v.x, v.z}) : Vector3{v.y, v.x, v.z};
        }
    }
    poses[e.GetCadena("NOMBRE")] = pose;
  }

  void AnadeEntrePoses(const ElementoNotacion& e) {
    const auto lista = Hijos(e.GetHijo("CLAVES"));
    if (lista.empty() || lista.size() % 2)
      throw std::runtime_error("has keys that aren't ( frame pose ... )");
    std::vector<Clave<Pose>> claves;
    for (size_t i = 0; i < lista.size(); i += 2)
      claves.push_back({lista[i]->ComoReal(), BuscaPose(lista[i + 1]->ComoTexto())});
    Animacion3d a;
    a.nombre = e.GetNombre32("NOMBRE");
    a.frames = e.GetEntero("FRAMES", static_cast<int>(claves.back().frame) + 1);
    claves.push_back(
        {static_cast<float>(a.frames), (e.Tiene("FRAMES") ? claves.front() : claves.back()).valor});

    for (size_t i = 0; i < cortos.size(); ++i) {
      CanalAnimacion3d& canal = canales.emplace_back();
      for (const auto& [frame, pose] : claves) {
        canal.rotaciones.push_back({frame, Rotacion(pose.grados[i])});
        if (i == 0) canal.posiciones.push_back({frame, pose.sitio});
      }
      a.canales.dePartes.push_back(&canal);
    }
    if (!e.GetBool("FLOTA")) Apoya(a);
    animaciones.Anade(a);
  }

  // Frame by frame, the lowest point goes to the height that the root was moved to.
  void Apoya(Animacion3d& a) {
    CanalAnimacion3d& raiz = canales.emplace_back(*a.canales.dePartes[0]);
    raiz.posiciones.clear();
    for (int i = 0; i <= a.frames; ++i) {
      const auto frame = static_cast<float>(i);
      Vector3 sitio = a.canales.GetPosicion(0, {frame});
      sitio.z += sitio.z - MasBajo(a, frame, false);
      raiz.posiciones.push_back({frame, sitio});
    }
    a.canales.dePartes[0] = &raiz;
  }

  // Adds a turn to the keys that are there, or makes the first ones.
  static void Gira(CanalAnimacion3d& canal, const std::string& eje, const std::vector<float>& grados,
                   int frames, bool espejo) {
    const size_t n = grados.size();
    if (n == 0 || (!canal.rotaciones.empty() && canal.rotaciones.size() != n + 1))
      throw std::runtime_error("turns a part about several axes with different numbers of keys");
    if (canal.rotaciones.empty())
      for (size_t i = 0; i <= n; ++i)
        canal.rotaciones.push_back(
            {std::round(static_cast<float>(frames) * static_cast<float>(i) / static_cast<float>(n)), {}});
    for (size_t i = 0; i <= n; ++i) {
      const double r = grados[(i + (espejo ? n / 2 : 0)) % n] * mates::kPi / 180;
      const Vector3 sobre = eje == "X" ? Vector3{1, 0, 0} : eje == "Y" ? Vector3{0, 1, 0} : Vector3{0, 0, 1};
      Cuaternion& q = canal.rotaciones[i].valor;
      q = q * Cuaternion::DeEje(sobre, espejo && eje != "Y" ? -r : r);
    }
  }

  void Levanta(Animacion3d& a, const std::vector<float>& alturas, bool pisa) {
    if (alturas.empty() && !pisa) return;
    CanalAnimacion3d& raiz = canales.emplace_back();
    if (a.canales.dePartes[0]) raiz = *a.canales.dePartes[0];
    const int claves = std::min(a.frames, 16);
    for (int i = 0; i <= claves; ++i) {
      const float frame = std::round(static_cast<float>(a.frames * i) / static_cast<float>(claves));
      float z = pisa ? -MasBajo(a, frame) : 0;
      if (!alturas.empty())
        z += alturas[static_cast<size_t>(i % claves) * alturas.size() / static_cast<size_t>(claves)];
      raiz.posiciones.push_back({frame, {0, 0, z}});
    }
    a.canales.dePartes[0] = &raiz;
  }

  float MasBajo(const Animacion3d& a, float frame, bool bucle = true) const {
    ParametrosDibujo3d p;
    p.pistas[0] = {&a.canales, {frame, static_cast<float>(a.frames), bucle}};
    PosePartes3d pose;
    modelo.Posa(p, pose);
    float z = 1e9f;
    const FilaMalla& fila = modelo.malla.filas[0];
    for (size_t i = 0; i < pose.partes.size(); ++i)
      for (size_t v = fila.deParte[i].primero; v < fila.deParte[i].fin; ++v)
        z = std::min(z, (pose.partes[i].posicion +
                         pose.partes[i].matriz * (fila.vertices[v] - modelo.malla.partes[i].pivote))
                            .z);
    return z;
  }

  struct Color {
    int fila;
    Rgb rgb;
    bool nada;
  };
  std::unique_ptr<ArbolNotacion> base;
  std::map<std::string, Color> colores;
  std::map<std::string, Pose> poses;
  PuntoEntero2 tamano;
  Punto2 origen;
  NombresTono tonos;
  std::vector<Tono> debajo;  // what has been painted so far
  const ElementoNotacion* propias = nullptr;
  Punto2 talla{1, 1};
  std::vector<std::string> cortos;
  std::vector<int> espejoDe;
  std::vector<const ElementoNotacion*> formasDe;
  GEModelo3d modelo;
  std::deque<CanalAnimacion3d> canales;
  TablaAnimaciones3d animaciones;
};

}  // namespace

void GeneraModelo(const ElementoNotacion& fuente, const std::filesystem::path& carpeta,
                  const std::string& nombre) {
  std::ofstream fichero(carpeta / (nombre + ".ABI"), std::ios::binary);
  if (!(fichero << Constructor(fuente).Bytes() << std::flush))
    throw std::runtime_error("its model can't be written");
}
