#include "Mundo/Suelo/HuellaForma.h"

#include <algorithm>
#include <cmath>

#include "Base/utils/Poligono.h"
#include "Mundo/Suelo/FormaSimple.h"
#include "Mundo/Suelo/Geometria.h"

namespace {

constexpr float kSinEscalon = 0.2f;

bool CirculoCortaBorde(const BordeSector& borde, Punto2 centro, float radio) {
  return geometria::SegmentoCirculo(centro, radio, *borde.inicio, borde.direccion).corte !=
         geometria::CorteCirculo::Ninguno;
}

// A placed cylinder or polygon, seen from above.
class Planta {
 public:
  Planta(Punto2 c, float r) : centro(c), radio(r) {}
  explicit Planta(std::span<const Punto2> p) : poligono(p), redonda(false) {}
  static std::optional<Planta> De(const FormaSimple& forma, const Vector3& p, Angulo angulo) {
    if (forma.Tipo() == TipoForma::Cilindro) return Planta(EnPlanta(p), forma.RadioEnvolvente());
    if (forma.Tipo() != TipoForma::Poligono) return std::nullopt;
    return Planta(static_cast<const FormaPoligono&>(forma).EnMundo({p, angulo}));
  }

  bool Toca(const BordeSector& borde) const {
    if (!redonda) return BordeCruzaPoligono(borde, poligono);
    return CirculoCortaBorde(borde, centro, radio) ||
           LongitudCuadrada(*borde.inicio - centro) <= radio * radio;
  }

  bool Toca(const Sector& sector) const {
    if (std::ranges::any_of(sector.bordes, [this](const BordeSector& b) { return Toca(b); })) return true;
    if (redonda) return sector.ContienePunto({centro.x + radio, centro.y});
    return std::ranges::any_of(poligono, [&](Punto2 v) { return sector.ContienePunto(v); }) ||
           std::ranges::any_of(sector.bordes, [this](const BordeSector& b) {
             return poligono::Contiene(poligono, *b.inicio);
           });
  }

  bool Tropieza(const Sector& sector, float escalon, bool conBordes) const {
    return std::ranges::any_of(sector.bordes, [&](const BordeSector& b) {
      return ((b.gemelo && b.escalon > escalon) || (!conBordes && !b.vecino)) && Toca(b);
    });
  }

  // The sectors that it overlaps, the nearest first; none as soon as admite refuses the edge that leads to
  // one.
  template <class Admite>
  std::optional<std::vector<Sector*>> Inunda(Sector& inicio, Admite admite) const {
    const MarcaBusqueda marca = NuevaMarcaBusqueda();
    inicio.marca = marca;
    std::vector<Sector*> sectores{&inicio};
    for (size_t i = 0; i < sectores.size(); ++i)
      for (const BordeSector& borde : sectores[i]->bordes) {
        if (!borde.vecino || !borde.vecino->Visita(marca) || !Toca(*borde.vecino)) continue;
        if (!admite(borde)) return std::nullopt;
        sectores.push_back(borde.vecino);
      }
    return sectores;
  }

  HuellaForma Huella(Sector* inicio) const {
    if (!inicio) return {};
    HuellaForma huella{*Inunda(*inicio, [](const BordeSector&) { return true; })};
    for (const Sector* sector : huella.sectores)
      for (const BordeSector& borde : sector->bordes) huella.tocaBorde |= !borde.vecino && Toca(borde);
    return huella;
  }

 private:
  Punto2 centro;
  float radio = 0;
  std::span<const Punto2> poligono;
  bool redonda = true;
};

}  // namespace

bool SectoresBajoForma(const FormaSimple& forma, const PosicionMundo& lugar, Angulo angulo,
                       const FiltroSector& filtro, float escalon, bool conBordes) {
  if (!lugar.sector || !forma.Valida() || !filtro(*lugar.sector)) return false;
  const auto planta = Planta::De(forma, lugar.punto, angulo);
  if (!planta) return true;
  return !planta->Tropieza(*lugar.sector, escalon, conBordes) &&
         planta->Inunda(*lugar.sector, [&](const BordeSector& borde) {
           return !planta->Tropieza(*borde.vecino, escalon, conBordes) && filtro(*borde.vecino);
         });
}

bool FormaCabeEnSectores(const FormaSimple& forma, const PosicionMundo& lugar, Angulo angulo,
                         uint32_t exigidas, uint32_t prohibidas) {
  const auto vale = [=](const Sector& s) { return (s.opciones & exigidas) == exigidas && !s.Es(prohibidas); };
  if (!lugar.sector || !vale(*lugar.sector)) return false;
  const auto planta = Planta::De(forma, lugar.punto, angulo);
  return !planta || planta->Inunda(*lugar.sector, [&](const BordeSector& borde) {
    return vale(*borde.vecino) && !(borde.gemelo && borde.escalon > kSinEscalon);
  });
}

HuellaForma RecogeSectoresBajoForma(const FormaSimple& forma, const PosicionMundo& lugar, Angulo angulo) {
  const auto planta = Planta::De(forma, lugar.punto, angulo);
  return planta ? planta->Huella(lugar.sector) : HuellaForma();
}

HuellaForma RecogeSectoresBajoPoligono(std::span<const Punto2> poligono, Sector* sector) {
  return Planta(poligono).Huella(sector);
}

std::optional<std::vector<Sector*>> SectoresLibresBajoForma(const FormaSimple& forma,
                                                            const PosicionMundo& lugar, Angulo angulo) {
  const auto planta = Planta::De(forma, lugar.punto, angulo);
  if (!lugar.sector || !planta || !planta->Toca(*lugar.sector)) return std::vector<Sector*>();
  if (planta->Tropieza(*lugar.sector, kSinEscalon, false)) return std::nullopt;
  return planta->Inunda(*lugar.sector, [&](const BordeSector& borde) {
    return !planta->Tropieza(*borde.vecino, kSinEscalon, false);
  });
}

BordeSector* BordeBloqueanteMasCercano(const FormaSimple& forma, const PosicionMundo& lugar,
                                       const FiltroSector& filtro, float escalon) {
  const Punto2 centro = EnPlanta(lugar.punto);
  BordeSector* mejor = nullptr;
  float menor = 1e8f;
  for (Sector* sector : RecogeSectoresBajoForma(forma, lugar, 0).sectores) {
    const bool admitido = filtro(*sector);
    for (BordeSector& borde : sector->bordes) {
      const bool frontera = admitido != (borde.vecino && filtro(*borde.vecino));
      const bool baja = borde.escalon >= escalon && borde.vecino && sector->centro.z > borde.vecino->centro.z;
      if (!(frontera || baja) || !CirculoCortaBorde(borde, centro, forma.RadioEnvolvente())) continue;
      // The same edge from its other side is no nearer, however it is rounded.
      if (mejor && mejor == borde.gemelo) continue;
      const float distancia = geometria::MasCercanoDeSegmento(*borde.inicio, *borde.fin, centro).distancia;
      if (distancia < menor) {
        menor = distancia;
        mejor = &borde;
      }
    }
  }
  return mejor;
}

bool CirculoTocaSector(const Sector& sector, Punto2 centro, float radio) {
  return Planta(centro, radio).Toca(sector);
}

bool PoligonoTocaSector(const Sector& sector, std::span<const Punto2> poligono) {
  return Planta(poligono).Toca(sector);
}

bool BordeCruzaPoligono(const BordeSector& borde, std::span<const Punto2> poligono) {
  const auto separa = [](Punto2 a, Punto2 b, Punto2 p, Punto2 q) {
    return ProductoCruz(b - a, p - a) * ProductoCruz(b - a, q - a) < 0;
  };
  for (size_t i = 0; i < poligono.size(); ++i) {
    const Punto2 a = poligono[i], b = poligono[(i + 1) % poligono.size()];
    if (separa(a, b, *borde.inicio, *borde.fin) && separa(*borde.inicio, *borde.fin, a, b)) return true;
  }
  return false;
}

std::optional<CorteSuelo> InterseccionRectaPlanoSector(const Vector3& p, const Vector3& d,
                                                       const Sector& sector) {
  const float subida = sector.Es(Sector::kPlano) ? d.z : d.z - sector.a * d.x - sector.b * d.y;
  if (std::abs(subida) <= 0.000001f) return std::nullopt;
  const float t = (sector.GetAltura(EnPlanta(p)) - p.z) / subida;
  return CorteSuelo{t, sector.EnSuelo(EnPlanta(p + d * t))};
}

std::optional<CorteSuelo> InterseccionRectaSector(const Vector3& p, const Vector3& d, const Sector& sector) {
  const auto corte = InterseccionRectaPlanoSector(p, d, sector);
  return corte && sector.ContienePunto(EnPlanta(corte->punto)) ? corte : std::nullopt;
}

Sector::Salida EntradaSegmentoSector(const Vector3& inicio, const Vector3& direccion, const Sector& sector) {
  const Sector::Salida entrada = sector.EntradaRayo(EnPlanta(inicio), EnPlanta(direccion));
  const Vector3 p = inicio + direccion * entrada.t;
  return entrada.borde && p.z >= sector.GetAltura(EnPlanta(p)) ? entrada : Sector::Salida();
}
