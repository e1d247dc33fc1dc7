#include "Cuerpo/Sentidos/AreaConoVision.h"

#include <algorithm>
#include <cmath>
#include <numeric>
#include <utility>

#include "Cuerpo/Sentidos/VistaTriangular.h"
#include "Mundo/Geometria/GeometriaMundo.h"
#include "Mundo/Mundo.h"
#include "Mundo/Suelo/Escenario.h"
#include "Mundo/Suelo/FormaSimple.h"
#include "Mundo/Suelo/Geometria.h"
#include "Mundo/Suelo/VolumenEspecial.h"

namespace {

constexpr float kEstatura = 50;
constexpr float kEscalonQueTapa = 25;  // anything higher

// --- Everything here, the cone, its zones and the shadows, is what lies within a few half-spaces ---

struct Semiespacio {
  Vector3 punto, fuera;  // of its plane, and which way the outside is
  float En(const Vector3& p) const {
    const Vector3 d = p - punto;
    return d.x * fuera.x + d.y * fuera.y + d.z * fuera.z;
  }
  Semiespacio Opuesto() const { return {punto, fuera * -1}; }
};
using Region = std::vector<Semiespacio>;
using Contorno = std::vector<Vector3>;

Contorno ContornoDe(const Sector& sector) {
  Contorno contorno;
  for (const BordeSector& borde : sector.bordes) contorno.push_back(sector.EnSuelo(*borde.inicio));
  return contorno;
}

Semiespacio ALaDerecha(Punto2 desde, Punto2 direccion) {
  return {{desde.x, desde.y, 0}, {-direccion.y, direccion.x, 0}};
}

// Leaves what is within, and answers the rest. Either may be empty.
Contorno Parte(Contorno& contorno, const Semiespacio& s) {
  if (std::ranges::all_of(contorno, [&](const Vector3& p) { return s.En(p) <= 0; })) return {};
  if (std::ranges::all_of(contorno, [&](const Vector3& p) { return s.En(p) >= 0; }))
    return std::exchange(contorno, {});
  Contorno dentro, fuera;
  for (Vector3 a = contorno.back(); const Vector3& b : contorno) {
    const float enA = s.En(a), enB = s.En(b);
    if ((enA < 0 && enB > 0) || (enA > 0 && enB < 0))
      fuera.push_back(dentro.emplace_back(a + (b - a) * (enA / (enA - enB))));
    if (enB <= 0) dentro.push_back(b);
    if (enB >= 0) fuera.push_back(b);
    a = b;
  }
  contorno = std::move(dentro);
  return fuera;
}

// The same with a region, whose outside takes several pieces.
std::vector<Contorno> Parte(Contorno& contorno, const Region& region) {
  std::vector<Contorno> trozos;
  for (const Semiespacio& s : region)
    if (Contorno fuera = Parte(contorno, s); !fuera.empty()) trozos.push_back(std::move(fuera));
  return trozos;
}

bool QuedaFuera(std::span<const Vector3> puntos, const Region& region) {
  return std::ranges::any_of(region, [&](const Semiespacio& s) {
    return std::ranges::all_of(puntos, [&](const Vector3& p) { return s.En(p) > 0; });
  });
}

bool EsAstilla(const Contorno& contorno) {
  constexpr float kLadoMinimo = 1.5f;
  int lados = 0;
  for (Vector3 a = contorno.back(); const Vector3& b : contorno) {
    lados += std::abs(b.x - a.x) > kLadoMinimo || std::abs(b.y - a.y) > kLadoMinimo;
    a = b;
  }
  return lados <= 2;
}

// --- The cone ---

// A cone with sides has its apex behind the eye, where its two edges meet.
class Abanico {
 public:
  Abanico(const Cono& c, Angulo amplitud) : cono(c), vertice(c.Ojo()), mitad(amplitud / 2) {
    if (cono.modo == ModoVista::Circulo) {
      mitad = mates::kMediaVuelta;
      cuerdas = 16;
    } else if (const auto corte = geometria::CortaRayoConRecta(
                   cono.Ojo(), cono.eje * -1, cono.izquierdo.desde, cono.izquierdo.direccion)) {
      vertice = corte->punto;
      retraso = corte->t;
    }
  }

  // Around all that is so near, with few sides.
  Region Envolvente(float alcance) const {
    const Punto2 eje = cono.eje, ojo = cono.Ojo(), derecha{eje.y, -eje.x};
    const auto hasta = [&](Punto2 v) { return ALaDerecha(ojo + v * alcance, {v.y, -v.x}); };
    if (cono.modo == ModoVista::Circulo)
      return {hasta(eje), hasta(eje * -1), hasta(derecha), hasta(derecha * -1)};
    return {ALaDerecha(cono.izquierdo.desde, cono.izquierdo.direccion),
            ALaDerecha(cono.derecho.desde, cono.derecho.direccion).Opuesto(), hasta(eje)};
  }

  Region Anillo(float alcance) const {
    const Angulo rumbo = geometria::Rumbo(cono.eje), paso = mitad / cuerdas * 2;
    const auto punto = [&](uint32_t i) {
      return geometria::PuntoADistancia(vertice, alcance + retraso, rumbo + mitad - paso * i);
    };
    Region anillo;
    for (uint32_t i = 0; i < cuerdas; ++i) anillo.push_back(ALaDerecha(punto(i), punto(i + 1) - punto(i)));
    return anillo;
  }

  // What else bounds it near the eye: its sides, and the sill of a high window.
  Region Recortes() const {
    Region region;
    if (cono.modo == ModoVista::ConoConLados)
      region = {ALaDerecha(cono.Ojo(), cono.izquierdo.lateral),
                ALaDerecha(cono.Ojo(), cono.derecho.lateral).Opuesto()};
    if (cono.altura > 0) {
      const auto deFrente =
          static_cast<float>(ProductoEscalar(cono.eje, geometria::Direccion(cono.origen.angulo)));
      region.push_back({cono.origen.lugar.punto - Vector3{0, 0, kEstatura},
                        {-2 * cono.eje.x, -2 * cono.eje.y, -std::abs(deFrente)}});
    }
    return region;
  }

 private:
  const Cono& cono;
  Punto2 vertice;
  float retraso = 0;
  Angulo mitad;
  uint32_t cuerdas = 4;
};

// --- Which sectors are seen, and what casts a shadow on them ---

struct Sombra {
  Region region;                    // begins with the far side of what casts it
  const Sector* delante = nullptr;  // of a step: the sector before it, which it spares,
  const Sector* detras = nullptr;   // and the one behind, of which nothing on the near side is seen
};

class Exploracion {
 public:
  Exploracion(const PosicionMundo& desde, const Region& limite)
      : ojo(desde.punto), escenario(*desde.sector->escenario), envolvente(limite) {
    for (Sector* s = escenario.GetSectorBajoPunto({ojo.x, ojo.y, 1e8f}); s && Anota(*s);)
      s = escenario.GetSectorBajoPunto(s->EnSuelo(EnPlanta(ojo)) - Vector3{0, 0, 1});
    for (Sector& doble : escenario.SectoresDobles())
      if (std::ranges::any_of(doble.bordes, [this](const BordeSector& b) { return Toca(b); })) Anota(doble);
    for (size_t i = 0; i < sectores.size(); ++i) {
      const SectorVisto este = sectores[i];  // the list grows
      for (const BordeSector& borde : este.sector->bordes)
        if (Toca(borde)) Cruza(borde, este.visto);
    }
    for (const VolumenEspecial* volumen : mundo->Geometria().VolumenesEspeciales())
      if (volumen->opciones & VolumenEspecial::kOclusor) SombraDeVolumen(*volumen);
  }

  struct SectorVisto {
    Sector* sector;
    bool visto;
  };
  std::vector<SectorVisto> sectores;
  std::vector<Sombra> sombras;

 private:
  bool Toca(const BordeSector& b) const {
    return !QuedaFuera(std::array{Vector3{b.inicio->x, b.inicio->y, 0}, Vector3{b.fin->x, b.fin->y, 0}},
                       envolvente);
  }
  bool OjoDentro(const BordeSector& b) const {
    return ProductoCruz(b.direccion, EnPlanta(ojo) - *b.inicio) >= 0;
  }

  // The lines of sight use the sectors' other mark.
  bool EsNuevo(Sector& sector) const { return std::exchange(sector.marcaB, marca) != marca; }
  bool Anota(Sector& sector) {
    if (!EsNuevo(sector)) return false;
    sectores.push_back({&sector, SeVe(sector)});
    return true;
  }

  bool SeVe(const Sector& sector) const;
  void Cruza(const BordeSector& borde, bool visto);
  void RecorreBordeDoble(const BordeSector& borde);
  Region Tras(Punto2 a, Punto2 b) const;
  void SombraDeObstaculo(const Sector& sector);
  void SombraDeEscalon(const BordeSector& borde, const Sector& delante, const Sector& detras);
  void SombraDeVolumen(const VolumenEspecial& volumen);

  const Vector3 ojo;
  Escenario& escenario;
  const Region& envolvente;
  const MarcaBusqueda marca = NuevaMarcaBusqueda();
};

// By its middle or by one of its corners; of a large one, between two walls, maybe only amid what the cone
// covers. The corners count from a hair inside, or a line to them would graze the neighbours.
bool Exploracion::SeVe(const Sector& sector) const {
  constexpr float kMismoSitio = 15;
  Punto2 ultimo;
  const auto libre = [&](Punto2 p) {
    ultimo = p;
    sector.AcercaPuntoAlCentro(p);
    return escenario.SegmentoLibre(ojo, sector.EnSuelo(p) + Vector3{0, 0, kEstatura});
  };
  if (libre(EnPlanta(sector.centro))) return true;
  for (const size_t primero : {0, 1})
    for (size_t i = primero; i < sector.bordes.size(); i += 2)
      if (const Punto2 p = *sector.bordes[i].inicio;
          std::max(std::abs(p.x - ultimo.x), std::abs(p.y - ultimo.y)) > kMismoSitio && libre(p))
        return true;

  Contorno cubierto = ContornoDe(sector);
  Parte(cubierto, envolvente);
  if (cubierto.empty()) return false;
  const Vector3 medio = std::accumulate(cubierto.begin(), cubierto.end(), Vector3{}) *
                        (1 / static_cast<float>(cubierto.size()));
  return libre(EnPlanta(medio)) || std::ranges::any_of(cubierto, [&](const Vector3& esquina) {
           return libre(EnPlanta((medio + esquina) * 0.5f));
         });
}

void Exploracion::Cruza(const BordeSector& borde, bool visto) {
  const Sector& sector = *borde.sector;
  if (!borde.vecino) {
    if (visto && sector.Es(Sector::kDoble | Sector::kCubierto)) RecorreBordeDoble(borde);
    if ((borde.opciones & BordeSector::kSolida) && !sector.Es(Sector::kCubierto) && !OjoDentro(borde))
      sombras.push_back({Tras(*borde.inicio, *borde.fin)});
  } else if (borde.vecino->Es(Sector::kOclusor)) {
    if (EsNuevo(*borde.vecino)) SombraDeObstaculo(*borde.vecino);
  } else {
    Anota(*borde.vecino);
    if (visto && OjoDentro(borde))
      SombraDeEscalon(borde, sector, *borde.vecino);
    else if (visto && borde.gemelo && borde.gemelo->gemelo != &borde)
      SombraDeEscalon(borde, *borde.vecino, sector);
  }
}

// Where an upper floor ends, the sight goes on to whatever lies below its edge.
void Exploracion::RecorreBordeDoble(const BordeSector& borde) {
  constexpr float kPelo = 0.01f;
  const Sector& arriba = *borde.sector;
  const Punto2 inicio = *borde.inicio + borde.Normal() * 0.1f;
  const Sector* anterior = nullptr;
  for (float t = kPelo; t < 1; t += kPelo) {
    const Vector3 p = arriba.EnSuelo(inicio + borde.direccion * t);
    Sector* abajo = escenario.GetSectorBajoPunto(p - Vector3{0, 0, 1});
    if (!abajo || abajo == &arriba || std::exchange(anterior, abajo) == abajo) continue;
    Anota(*abajo);
    if (OjoDentro(borde) && ojo.z >= p.z) SombraDeEscalon(borde, arriba, *abajo);
    t += std::max(abajo->SalidaRayo(EnPlanta(p), borde.direccion).t, 0.0f);
  }
}

// Beyond a segment, between the rays from the eye through its ends.
Region Exploracion::Tras(Punto2 a, Punto2 b) const {
  const Punto2 o = EnPlanta(ojo);
  if (ProductoCruz(b - a, o - a) < 0) std::swap(a, b);
  return {ALaDerecha(a, b - a), ALaDerecha(o, b - o), ALaDerecha(o, a - o).Opuesto()};
}

void Exploracion::SombraDeObstaculo(const Sector& sector) {
  const Punto2 *primero = nullptr, *ultimo = nullptr;  // of the side that faces the eye
  for (bool antes = !OjoDentro(sector.bordes.back()); const BordeSector& borde : sector.bordes) {
    const bool deCara = !OjoDentro(borde);
    if (deCara != std::exchange(antes, deCara)) (deCara ? primero : ultimo) = borde.inicio;
  }
  if (primero && ultimo) sombras.push_back({Tras(*primero, *ultimo)});
}

void Exploracion::SombraDeEscalon(const BordeSector& borde, const Sector& delante, const Sector& detras) {
  if (delante.Es(Sector::kOclusor) || detras.Es(Sector::kOclusor)) return;
  const auto desnivel = [&](Punto2 p) { return std::abs(delante.GetAltura(p) - detras.GetAltura(p)); };
  if (std::max(desnivel(*borde.inicio), desnivel(*borde.fin)) <= kEscalonQueTapa) return;
  const auto cima = [&](Punto2 p) {
    return Vector3{p.x, p.y, std::max(delante.GetAltura(p), detras.GetAltura(p))};
  };
  const auto rasante = geometria::PlanoPorTresPuntos(ojo, cima(*borde.inicio), cima(*borde.fin));
  if (!rasante) return;
  Sombra& sombra = sombras.emplace_back(Sombra{Tras(*borde.inicio, *borde.fin), &delante, &detras});
  sombra.region.push_back({ojo - Vector3{0, 0, kEstatura}, {-rasante->a, -rasante->b, 1}});
}

// Whatever is looked at through smoke or the leaf of a door is hidden, but not what is looked at over it or
// under it. The faces that the eye sees bound the shadow, and planes through the eye and the outline of those
// faces. From within the eye sees none, and everything is hidden.
void Exploracion::SombraDeVolumen(const VolumenEspecial& volumen) {
  const auto* forma = dynamic_cast<const FormaPoligono*>(volumen.forma.get());
  const Sector* const suelo = volumen.lugar.sector ? volumen.lugar.sector : volumen.referencia.sector;
  if (!forma || !suelo || suelo->escenario != &escenario) return;
  const Punto2 o = EnPlanta(ojo);
  const float pie = volumen.lugar.punto.z, cima = pie + forma->altura;
  const bool desdeArriba = ojo.z > cima, desdeAbajo = ojo.z < pie;
  Region region;
  if (desdeArriba) region.push_back({{0, 0, cima - kEstatura}, {0, 0, 1}});
  if (desdeAbajo) region.push_back({{0, 0, pie - kEstatura}, {0, 0, -1}});

  const std::span<const Punto2> planta = forma->EnMundo({volumen.lugar.punto, volumen.angulo});
  const auto deCara = [o](Punto2 a, Punto2 b) { return ProductoCruz(b - a, o - a) > 0; };
  for (size_t i = 0, n = planta.size(); i < n; ++i) {
    const Punto2 antes = planta[(i + n - 1) % n], a = planta[i], b = planta[(i + 1) % n];
    const bool seVe = deCara(a, b);
    if (seVe) region.push_back(ALaDerecha(a, b - a));
    if (seVe != deCara(antes, a)) {
      const Semiespacio rayo = ALaDerecha(o, a - o);
      region.push_back(seVe ? rayo.Opuesto() : rayo);
    }
    for (const bool alto : {true, false}) {
      const float z = alto ? cima : pie;
      const auto rasante = geometria::PlanoPorTresPuntos(ojo, {a.x, a.y, z}, {b.x, b.y, z});
      if (!rasante || seVe == (alto ? desdeArriba : desdeAbajo)) continue;
      const Semiespacio debajo{ojo - Vector3{0, 0, kEstatura}, {-rasante->a, -rasante->b, 1}};
      region.push_back(alto ? debajo : debajo.Opuesto());
    }
  }
  sombras.push_back({std::move(region)});
}

// --- Cutting the polygons ---

void Resta(std::vector<PoligonoVision>& poligonos, const Sombra& sombra) {
  for (size_t i = 0, n = poligonos.size(); i < n; ++i) {
    const Sector* sector = poligonos[i].sector;
    Contorno& contorno = poligonos[i].vertices;
    if (sector == sombra.detras) Parte(contorno, sombra.region.front());
    if (sector == sombra.delante || QuedaFuera(contorno, sombra.region)) continue;
    Contorno oculto = contorno;
    std::vector<Contorno> trozos = Parte(oculto, sombra.region);
    if (oculto.empty()) continue;
    contorno.clear();
    for (Contorno& trozo : trozos)
      if (!EsAstilla(trozo)) poligonos.push_back({std::move(trozo), sector});
  }
  std::erase_if(poligonos, [](const PoligonoVision& p) { return p.vertices.empty(); });
}

// Of the near zone, what lies outside the ring goes to the other one.
void Separa(std::vector<PoligonoVision>& poligonos, const Region& anillo, ZonaVision fuera) {
  for (size_t i = 0, n = poligonos.size(); i < n; ++i)
    if (poligonos[i].zona == ZonaVision::Cerca)
      for (Contorno& trozo : Parte(poligonos[i].vertices, anillo))
        poligonos.push_back({std::move(trozo), poligonos[i].sector, fuera});
  std::erase_if(poligonos, [](const PoligonoVision& p) { return p.vertices.empty(); });
}

}  // namespace

std::span<const PoligonoVision> AreaConoVision::Reconstruye(const VistaTriangular& vista) {
  const Cono cono = vista.GetCono();
  const float alcance = vista.GetAlcance();
  poligonos.clear();
  const Sector* origen = cono.origen.lugar.sector;
  if (!origen || origen->Es(Sector::kOclusor) || cono.modo == ModoVista::Ciega || !(alcance > 0)) return {};

  const Abanico abanico(cono, vista.GetAmplitud());
  const Region envolvente = abanico.Envolvente(alcance), exterior = abanico.Anillo(alcance),
               recortes = abanico.Recortes();
  const Exploracion exploracion(cono.origen.lugar, envolvente);
  for (const auto [sector, visto] : exploracion.sectores) {
    if (!visto || sector->Es(Sector::kNoDibuVista)) continue;
    Contorno contorno = ContornoDe(*sector);
    for (const Region* region : {&envolvente, &exterior, &recortes}) Parte(contorno, *region);
    if (!contorno.empty()) poligonos.push_back({std::move(contorno), sector});
  }
  for (const Sombra& sombra : exploracion.sombras) Resta(poligonos, sombra);
  if (cono.nocturno) Separa(poligonos, abanico.Anillo(vista.GetAlcanceMedio()), ZonaVision::Foco);
  if (!vista.GetVisionPlena()) Separa(poligonos, abanico.Anillo(vista.GetAlcanceCerca()), ZonaVision::Lejos);
  return poligonos;
}
