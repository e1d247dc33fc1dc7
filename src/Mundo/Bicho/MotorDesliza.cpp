// Steps that a wall blocks, turned into steps along it.
#include <algorithm>
#include <cmath>

#include "Base/utils/Distancia.h"
#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Bicho/Motor.h"
#include "Mundo/Suelo/Escenario.h"
#include "Mundo/Suelo/FormaSimple.h"
#include "Mundo/Suelo/Geometria.h"
#include "Mundo/Suelo/HuellaForma.h"
#include "Mundo/Suelo/LineaRoce.h"
#include "Mundo/Suelo/RejillaSectores.h"

using geometria::Rumbo;
using geometria::Separacion;

namespace {

constexpr Angulo kGrado = mates::DeGrados(1);

bool Negativo(Angulo giro) { return static_cast<int32_t>(giro) < 0; }
Angulo UnGradoHacia(Angulo giro) { return Negativo(giro) ? -kGrado : kGrado; }

// The turn around the centre that takes one point to the other.
Angulo Giro(Punto2 centro, Punto2 desde, Punto2 hasta) {
  return Rumbo(hasta - centro) - Rumbo(desde - centro);
}

// Where the circle around the centre through a point meets the segment from a to b, the farther from a first.
std::vector<Punto2> CortesCirculo(Punto2 centro, Punto2 porDonde, Punto2 a, Punto2 b) {
  const auto cuerda = geometria::SegmentoCirculo(centro, Distancia(centro, porDonde), a, b - a);
  std::vector<Punto2> puntos;
  if (cuerda.corte == geometria::CorteCirculo::Ninguno || a == b) return puntos;
  for (const float t : {cuerda.sale, cuerda.entra})
    if (t >= 0 && t <= 1) puntos.push_back(a + (b - a) * t);
  return puntos;
}

// anda(destino) walks from the owner. Without a sector to keep to, it is the one before the wall, and the
// pose comes to lie on its floor.
template <class Anda>
bool DeslizaUnPunto(const Bicho& dueno, PoseMotor& pose, const Sector* dentroDe, Anda anda) {
  Vector3& punto = pose.lugar.punto;
  const PasoRecto directo = anda(punto);
  if (directo || !directo.borde) return directo.libre;
  Punto2 q = geometria::MasCercanoDeRecta(*directo.borde->inicio, *directo.borde->fin, EnPlanta(punto)).punto;
  (dentroDe ? dentroDe : directo.sector)->AcercaPuntoAlCentro(q);
  punto = dentroDe ? Vector3{q.x, q.y, punto.z} : directo.sector->EnSuelo(q);
  const PasoRecto rozando = anda(punto);
  pose.lugar.sector = rozando.sector;
  if (rozando) pose.angulo += UnGradoHacia(Rumbo(q - EnPlanta(dueno.GetPosicion())) - dueno.GetAngulo());
  return rozando.libre;
}

// Looks for a pose near a blocked one in which a polygon fits.
class Roce {
 public:
  struct Salida {
    PosicionMundo lugar;
    Angulo angulo;
  };

  Roce(const Motor& m, const FormaPoligono& f, const PoseMotor& pose, const Escalones& e,
       const FiltroSector& acepta)
      : motor(m),
        forma(f),
        escalones(e),
        filtro(acepta),
        lugar(pose.lugar),
        centro(EnPlanta(lugar.punto)),
        angulo(pose.angulo) {
    const auto colocado = forma.EnMundo({lugar.punto, angulo});
    contorno.assign(colocado.begin(), colocado.end());
  }

  std::optional<Salida> Busca() const {
    std::optional<size_t> atascado;
    for (size_t i = 0; i < contorno.size(); ++i) {
      if (Anda(contorno[i])) continue;
      if (atascado) return std::nullopt;
      atascado = i;
    }
    const auto salida = atascado ? ApartaEsquina(*atascado) : SiCabe({lugar, motor.Dueno()->GetAngulo()});
    return salida ? salida : LibraLado(atascado ? 2 : 1);
  }

 private:
  struct Apoyo {
    Punto2 punto;
    const BordeSector* borde;
  };
  struct Cruce {
    const BordeSector* borde;
    Punto2 desde, hasta;  // the side of the polygon that crosses it
  };

  PasoRecto Anda(Punto2 p) const {
    return Escenario::PasoRectoPosible(lugar.punto, {p.x, p.y, lugar.punto.z}, lugar.sector, escalones);
  }
  Sector* SectorEn(Punto2 p) const {
    return lugar.sector->escenario->GetSectorAlFinalDeSegmento(centro, p, lugar.sector);
  }
  std::optional<Salida> SiCabe(const Salida& s) const {
    return motor.FormaCabe(forma, s.lugar, s.angulo) ? std::optional(s) : std::nullopt;
  }

  // The points of walls on which the corner would lie if the polygon were turned.
  std::vector<Apoyo> Apoyos(Punto2 esquina) const {
    constexpr float kHolgura = 0.16f, kAlturaPared = 30;
    const float cuadrado = LongitudCuadrada(esquina - centro);
    const PasoRecto parada = Anda(esquina);
    const bool sinSuelo = !parada.borde || !parada.borde->vecino;
    if (!sinSuelo)
      for (const BordeSector& b : parada.sector->bordes)
        if (b.vecino && motor.PuedeEntrarEnSector(b) &&
            std::abs(LongitudCuadrada(*b.inicio - centro) - cuadrado) < kHolgura && Anda(*b.inicio))
          return {{*b.inicio, &b}};

    std::vector<Apoyo> apoyos;
    const RejillaSectores& rejilla = lugar.sector->escenario->RejillaDeSectores();
    for (const Sector* sector : sinSuelo ? RecogeSectoresBajoPoligono(contorno, lugar.sector).sectores
                                         : rejilla.SectoresEnCuadrado(centro, std::sqrt(cuadrado))) {
      if (!filtro(*sector)) continue;
      for (const BordeSector& b : sector->bordes)
        if (sinSuelo ? !b.vecino : (b.alturaInicio + b.alturaFin) / 2 < lugar.punto.z + kAlturaPared)
          for (const Punto2 p : CortesCirculo(centro, esquina, *b.inicio, *b.fin)) apoyos.push_back({p, &b});
    }
    return apoyos;
  }

  // One corner is in a wall: the least turn that brings it back, and a little way off the wall.
  std::optional<Salida> ApartaEsquina(size_t vertice) const {
    const Punto2 esquina = contorno[vertice];
    std::vector<Apoyo> apoyos = Apoyos(esquina);
    std::ranges::stable_sort(apoyos, {},
                             [&](const Apoyo& a) { return Separacion(Giro(centro, esquina, a.punto), 0); });
    for (const auto& [punto, borde] : apoyos) {
      const Angulo giro = Giro(centro, esquina, punto);
      if (!(Negativo(giro) ? forma.PermiteArrascarAntihorario(vertice)
                           : forma.PermiteArrascarHorario(vertice)))
        continue;
      const Punto2 paso = borde->Normal() * (borde->vecino && !filtro(*borde->sector) ? -0.4f : 0.4f);
      const PosicionMundo nuevo{lugar.punto + Vector3{paso.x, paso.y, 0}, SectorEn(centro + paso)};
      if (Escenario::PasoRectoPosibleFiltro(nuevo.punto, borde->sector->EnSuelo(punto + paso), nuevo.sector,
                                            escalones, filtro))
        return SiCabe({nuevo, angulo + giro});
    }
    return std::nullopt;
  }

  // The walls that the outline crosses, side by side, until there are so many.
  std::vector<Cruce> Cruces(size_t cuantos) const {
    std::vector<Cruce> cruces;
    for (size_t i = 0; i < contorno.size() && cruces.size() < cuantos; ++i) {
      const Punto2 u = contorno[(i + contorno.size() - 1) % contorno.size()], w = contorno[i];
      if (!SectorEn(u)) break;
      const bool libreU = Anda(u).libre, libreW = Anda(w).libre;
      const auto busca = [&](Punto2 desde, Punto2 hasta) {
        const BordeSector* borde =
            libreU ? Escenario::PrimerBordeBloqueante(desde, hasta, SectorEn(desde), escalones).borde
                   : Escenario::PrimerBordeCruzado(desde, hasta, SectorEn(desde)).borde;
        if (borde) cruces.push_back({borde, u, w});
        return borde != nullptr;
      };
      if (busca(u, w) && libreU == libreW && cruces.size() < cuantos) busca(w, u);
    }
    return cruces;
  }

  // The corner of a wall sticks into one side: turns that side off it.
  std::optional<Salida> LibraLado(size_t cuantosCruces) const {
    const std::vector<Cruce> cruces = Cruces(cuantosCruces);
    if (cruces.size() != cuantosCruces) return std::nullopt;
    for (const Cruce& cruce : cruces) {
      const Punto2 punta = *cruce.borde->inicio;
      const std::vector<Punto2> cortes = CortesCirculo(centro, punta, cruce.desde, cruce.hasta);
      if (cortes.empty()) continue;
      const Punto2 q = std::ranges::min(cortes, {}, [&](Punto2 p) { return LongitudCuadrada(p - punta); });
      const Angulo giro = Giro(centro, q, punta);
      if (const auto salida = SiCabe({lugar, angulo + giro + UnGradoHacia(giro)})) return salida;
    }
    return std::nullopt;
  }

  const Motor& motor;
  const FormaPoligono& forma;
  const Escalones escalones;
  const FiltroSector filtro;
  const PosicionMundo lugar;
  const Punto2 centro;
  const Angulo angulo;
  std::vector<Punto2> contorno;
};

// The one corner that lies to the right of the line, if both its sides cross it.
std::optional<size_t> EsquinaQueAsoma(std::span<const Punto2> contorno, Punto2 a, Punto2 b) {
  const auto asoma = [&](Punto2 v) { return ProductoCruz(b - a, v - a) < 0; };
  if (std::ranges::count_if(contorno, asoma) != 1) return std::nullopt;
  const size_t n = contorno.size(),
               i = static_cast<size_t>(std::ranges::find_if(contorno, asoma) - contorno.begin());
  for (const size_t vecino : {(i + 1) % n, (i + n - 1) % n})
    if (!geometria::CortaSegmentos(contorno[i], contorno[vecino], a, b)) return std::nullopt;
  return i;
}

}  // namespace

bool Motor::ResuelveMovimiento(PoseMotor& pose) const {
  if (!pose.lugar.sector || !dueno->forma) return false;
  switch (dueno->forma->Tipo()) {
    case TipoForma::Cilindro: return DeslizaCilindro(pose, *dueno->forma);
    case TipoForma::Poligono: return DeslizaPoligono(pose, static_cast<const FormaPoligono&>(*dueno->forma));
    case TipoForma::Punto: return DeslizaPunto(pose, filtroSector);
    case TipoForma::Ninguna: break;
  }
  return false;
}

bool Motor::DeslizaPunto(PoseMotor& pose, Filtro filtro) const {
  return DeslizaUnPunto(*dueno, pose, nullptr, [&](const Vector3& destino) {
    return Escenario::PasoRectoPosibleFiltro(dueno->GetPosicion(), destino, dueno->GetSector(),
                                             {escalonMaximo, bajadaMaxima}, filtro);
  });
}

bool Motor::DeslizaPuntoLibre(PoseMotor& pose) const {
  return DeslizaUnPunto(*dueno, pose, dueno->GetSector(), [&](const Vector3& destino) {
    return Escenario::PasoRectoPosible(dueno->GetPosicion(), destino, dueno->GetSector(),
                                       {escalonMaximo, bajadaMaxima});
  });
}

bool Motor::DeslizaCilindro(PoseMotor& pose, const FormaSimple& forma) const {
  const BordeSector* pared = BordeBloqueanteMasCercano(forma, pose.lugar, filtroSector, escalonMaximo);
  if (!pared || pared->direccion == Punto2()) return false;
  const Punto2 desde = EnPlanta(dueno->GetPosicion()), pedido = EnPlanta(pose.lugar.punto);
  const geometria::Cercano contacto = geometria::MasCercanoDeSegmento(*pared->inicio, *pared->fin, pedido);
  // Back to the side of the wall on which it is, or around its end.
  const Punto2 fuera = mates::Unitario(pedido - contacto.punto);
  const bool deLado = contacto.t > 0 && contacto.t < 1;
  const bool detras = ProductoCruz(pared->direccion, desde - *pared->inicio) < 0;
  const Punto2 hacia = deLado ? pared->Normal() * (detras ? -1.0f : 1.0f) : fuera;
  const Punto2 nuevo = contacto.punto + hacia * (forma.RadioEnvolvente() + 0.1f);
  if (const Angulo desvio = Rumbo(nuevo - desde) - dueno->GetAngulo();
      deLado && Separacion(desvio, 0) > 2 * kGrado)
    pose.angulo += UnGradoHacia(desvio);
  pose.lugar = {{nuevo.x, nuevo.y, pose.lugar.punto.z},
                pared->sector->escenario->GetSectorAlFinalDeSegmento(desde, nuevo, dueno->GetSector())};
  return pose.lugar.sector && PoseValida(pose);
}

bool Motor::DeslizaPoligono(PoseMotor& pose, const FormaPoligono& forma) const {
  if (!pose.lugar.sector) return false;
  const auto salida = Roce(*this, forma, pose, {escalonMaximo, bajadaMaxima}, filtroSector).Busca();
  if (!salida || Separacion(salida->angulo, dueno->GetAngulo()) > mates::DeGrados(10)) return false;
  pose.angulo = salida->angulo;
  pose.lugar = {salida->lugar.sector->EnSuelo(EnPlanta(salida->lugar.punto)), salida->lugar.sector};
  return true;
}

void Motor::CorrigeContraParedes(PoseMotor& pose, Angulo avance, Angulo& objetivo) const {
  constexpr float kAlcance = 200;
  constexpr Angulo kAbanico = mates::DeGrados(75), kMayorGiro = mates::DeGrados(30);
  const auto* forma = dynamic_cast<const FormaPoligono*>(dueno->forma.get());
  if (!forma || !pose.lugar.sector) return;
  const Punto2 centro = EnPlanta(pose.lugar.punto);
  const std::span<const Punto2> contorno = forma->EnMundo({pose.lugar.punto, pose.angulo});
  for (const LineaRoce* linea :
       pose.lugar.sector->escenario->RejillaDeSectores().LineasEnCuadrado(centro, kAlcance)) {
    if (std::max(linea->desde.z, linea->hasta.z) < pose.lugar.punto.z) continue;
    const Punto2 a = EnPlanta(linea->desde), b = EnPlanta(linea->hasta);
    const auto vertice = EsquinaQueAsoma(contorno, a, b);
    if (!vertice) continue;
    const Angulo desde = forma->PermiteArrascarAntihorario(*vertice) ? Rumbo(a - b) : Rumbo(b - a) - kAbanico;
    if (!mates::EnArco(avance, desde, desde + kAbanico)) continue;

    std::optional<Angulo> menor;
    for (const Punto2 p : CortesCirculo(centro, contorno[*vertice], a, b))
      if (const Angulo giro = Giro(centro, contorno[*vertice], p);
          !menor || Separacion(giro, 0) < Separacion(*menor, 0))
        menor = giro;
    if (!menor || Separacion(*menor, 0) > kMayorGiro) continue;
    objetivo = pose.angulo += *menor + UnGradoHacia(*menor);
    return;
  }
}
