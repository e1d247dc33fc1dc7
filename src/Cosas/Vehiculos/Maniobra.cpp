#include "Cosas/Vehiculos/Maniobra.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <functional>
#include <optional>
#include <queue>
#include <set>
#include <utility>

#include "Base/utils/Distancia.h"
#include "Cuerpo/Motores/MotorLanchaMotora.h"
#include "Cuerpo/Motores/MotorOrugas.h"
#include "Cuerpo/Motores/MotorRuedas.h"
#include "Cuerpo/Motores/Rumbos.h"
#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Caminos/Rincones.h"
#include "Mundo/Mundo.h"
#include "Mundo/Suelo/Escenario.h"

namespace {

constexpr float kPaso = 8;  // of a drive in thought
// It may think of so many, as a click mustn't take long, and then of so many to straighten what it has found.
constexpr int kPasos = 8000, kPasosAlFinal = 2000;
using mates::kMediaVuelta;

struct Parada {
  PosicionMundo lugar;
  Angulo angulo = 0;
};
using Ruta = std::vector<PosicionMundo>;

class Tanteo {
 public:
  Tanteo(const Bicho& v, float velocidad) : vehiculo(v), motor(*v.motor) {
    if (const auto* ruedas = dynamic_cast<const MotorRuedas*>(&motor))
      giroPorPaso = mates::DeGrados(ruedas->GetManiobrabilidad() * kPaso);
    else
      giroPorPaso = mates::DeUnidades(geometria::Separacion(motor.GetVelocidadGiro(), 0) * kPaso /
                                      std::max(velocidad, 1.0f));  // the keys leave it turned to either side
    orugas = dynamic_cast<const MotorOrugas*>(&motor);
    lancha = dynamic_cast<const MotorLanchaMotora*>(&motor);
    for (const Bicho* otro : mundo->Conjunto(CHOC))
      if (otro != &vehiculo && otro->motor && otro->motor->Solido() &&
          otro->tipoColision <= TipoColision::Vehiculo)  // people leap aside or are run over
        otros.push_back(otro);
  }

  Ruta Hasta(const PosicionMundo& meta) const {
    const Parada aqui{vehiculo.GetLugar(), vehiculo.GetAngulo()};
    if (Parada p = aqui; Conduce(p, meta)) return {meta};
    Ruta ruta = Busca(aqui, DondeCabe(meta));
    return ruta.empty() ? Ruta{meta} : SinRodeos(aqui, std::move(ruta));
  }

  // A boat goes straight at its point, and its bow comes round as it goes. If a bank stops it before it is
  // there, it first gets to the nearest place to the point that it can go straight to. One that is far from
  // it would only take the boat out into the open, where it is seen. A point on land, or in water that it
  // can't get to, stands for the nearest that it can; a motor boat needs room to lie there, or it would drive
  // its bow into the bank. There it doesn't stop short of it as elsewhere: people want to get out.
  Ruta Navegando(PosicionMundo meta) const {
    constexpr float kMasLejos = 80, kTierraAdentro = 1000;
    const auto esDeAqui = [&](const PosicionMundo& p) {
      return p.sector->EsMojado() && !SinPasoAPie(*vehiculo.GetSector(), *p.sector, Movilidad::AliadoNadando);
    };
    const auto hayHueco = [&](const PosicionMundo& p) {
      return esDeAqui(p) && std::ranges::any_of(std::array{0, 45, 90, 135}, [&](int grados) {
               return Cabe({p, mates::DeGrados(grados)});
             });
    };
    PosicionMundo fin = meta;
    if (const auto hueco = lancha ? Cerca(meta, kTierraAdentro, hayHueco) : std::nullopt) {
      const Punto2 orilla = EnPlanta(meta.punto - hueco->punto);
      fin = meta = *hueco;
      if (orilla != Punto2())
        fin = Junto({meta, geometria::Rumbo(orilla)}, MotorLanchaMotora::kYaEsta, 0).value_or(meta);
    }
    if (Rema(meta, lancha ? MotorLanchaMotora::kYaEsta : 24)) return {fin};
    const auto agua = Cerca(meta, kTierraAdentro, esDeAqui);
    const auto via = Cerca(agua.value_or(meta), kMasLejos, [&](const PosicionMundo& p) { return Rema(p); });
    return via ? Ruta{*via, fin} : Ruta{fin};
  }

  // A motor boat would turn to a far point in a wide bend, for which a river has no room. To a near one on
  // the way there it turns almost on the spot.
  Ruta Virando(Ruta ruta) const {
    constexpr float kCerca = MotorLanchaMotora::kLejos - kPaso;
    const Punto2 falta = EnPlanta(ruta.front().punto - vehiculo.GetPosicion());
    if (lancha && lancha->DeTraves(ruta.front().punto) && Longitud(falta) > kCerca)
      if (const auto via = Junto({vehiculo.GetLugar(), geometria::Rumbo(falta)}, kCerca, 0))
        ruta.insert(ruta.begin(), *via);
    return ruta;
  }

 private:
  // The nearest place to the point that will do, but none as far from it as the vehicle.
  template <class F>
  std::optional<PosicionMundo> Cerca(const PosicionMundo& punto, float hasta, const F& vale) const {
    constexpr float kPasoLejos = 8;
    const Punto2 deVuelta = EnPlanta(vehiculo.GetPosicion() - punto.punto);
    hasta = std::min(hasta, Longitud(deVuelta) - kPasoLejos);
    for (float lejos = 0; lejos <= hasta; lejos += kPasoLejos)
      for (int i = 1; i <= (lejos > 0 ? 16 : 1); ++i) {
        const int trozo = i % 2 ? i / 2 : -i / 2;  // first where it comes from, then to both sides in turn
        const auto p = Junto({punto, geometria::Rumbo(deVuelta) + mates::DeGrados(22.5 * trozo)}, lejos, 0);
        if (p && vale(*p)) return p;
      }
    return std::nullopt;
  }
  // So far before it, and to its left.
  static std::optional<PosicionMundo> Junto(const Parada& p, float delante, float izquierda) {
    const Punto2 u = geometria::Direccion(p.angulo);
    const Punto2 donde = EnPlanta(p.lugar.punto) + u * delante + Punto2{-u.y, u.x} * izquierda;
    Sector* const sector = p.lugar.sector ? p.lugar.sector->escenario->GetSectorEnPunto(donde) : nullptr;
    if (!sector) return std::nullopt;
    return PosicionMundo{sector->EnSuelo(donde), sector};
  }

  struct Tramo {
    Parada fin;
    PosicionMundo via;  // the point that it aims at
    float coste;        // from the start
    size_t anterior;
  };

  // An A* over short legs, ahead and back, straight and to both sides. If none leads to the goal, the route
  // ends as near to it as is worth the drive; it is empty when that is here.
  Ruta Busca(const Parada& aqui, const PosicionMundo& meta) const {
    constexpr float kCosteAtras = 2, kCosteDesvio = 0.25f;
    // A tank turns on the spot, but takes what is close by for reached. A lorry has to be out of the bend
    // before the leg ends.
    const float largo = orugas ? 2 * MotorOrugas::kYaEsta : 8 * kPaso;
    const Angulo desvio = orugas ? mates::DeGrados(60) : std::min(giroPorPaso, mates::DeGrados(20)) / 2 * 5;

    std::vector<Tramo> tramos{{aqui, aqui.lugar, 0, 0}};
    const auto falta = [&](size_t i) { return Longitud(EnPlanta(meta.punto - tramos[i].fin.lugar.punto)); };
    using Candidato = std::pair<float, size_t>;  // the least that the way by this leg costs
    std::priority_queue<Candidato, std::vector<Candidato>, std::greater<>> candidatos;
    candidatos.emplace(falta(0), 0);
    std::set<std::array<int, 3>> vistos;
    size_t mejor = 0;
    Ruta ruta;
    while (!candidatos.empty() && pasos > 0) {
      const size_t i = candidatos.top().second;
      candidatos.pop();
      const Tramo este = tramos[i];
      if (Parada p = este.fin; Conduce(p, meta)) {
        ruta = {meta};
        mejor = i;
        break;
      }
      if (falta(i) + este.coste * kCosteDesvio < falta(mejor) + tramos[mejor].coste * kCosteDesvio) mejor = i;
      for (const float delante : {largo, -largo})
        for (const Angulo lado : {Angulo{0}, desvio, 0 - desvio}) {
          const Punto2 hacia = geometria::Direccion(lado) * delante;
          const auto via = Junto(este.fin, hacia.x, hacia.y);
          if (!via) continue;
          const std::array visto = Casilla({*via, este.fin.angulo + (orugas ? lado : 2 * lado)});
          Parada p = este.fin;
          if (vistos.contains(visto) || !Conduce(p, *via)) continue;
          vistos.insert(visto);
          tramos.push_back({p, *via, este.coste + (delante > 0 ? largo : largo * kCosteAtras), i});
          candidatos.emplace(tramos.back().coste + falta(tramos.size() - 1), tramos.size() - 1);
        }
    }
    for (size_t i = mejor; i != 0; i = tramos[i].anterior) ruta.insert(ruta.begin(), tramos[i].via);
    return ruta;
  }

  // Of the legs that end in the same one, the first will do.
  static std::array<int, 3> Casilla(const Parada& p) {
    constexpr float kLado = 24;
    return {static_cast<int>(p.lugar.punto.x / kLado), static_cast<int>(p.lugar.punto.y / kLado),
            static_cast<int>(p.angulo >> 28)};
  }

  // Without the points that it doesn't need.
  Ruta SinRodeos(const Parada& aqui, Ruta ruta) const {
    pasos = kPasosAlFinal;
    for (size_t i = 0; i + 1 < ruta.size();) {
      Ruta corta = ruta;
      corta.erase(corta.begin() + static_cast<std::ptrdiff_t>(i));
      Parada p = aqui;
      if (std::ranges::all_of(corta, [&](const PosicionMundo& via) { return Conduce(p, via); }))
        ruta = std::move(corta);
      else
        ++i;
    }
    return ruta;
  }

  // At the goal, or as near to it as there is room.
  PosicionMundo DondeCabe(const PosicionMundo& meta) const {
    const Angulo rumbo = geometria::Rumbo(EnPlanta(meta.punto - vehiculo.GetPosicion()));
    for (const Angulo angulo : {rumbo, rumbo + mates::DeGrados(90)}) {
      if (Cabe({meta, angulo})) return meta;
      for (float lejos = 8; lejos <= 48; lejos += 8)
        for (int octavo = 0; octavo < 8; ++octavo)
          if (const auto p = Junto({meta, mates::DeGrados(45 * octavo)}, lejos, 0); p && Cabe({*p, angulo}))
            return *p;
    }
    return meta;
  }

  // Whether it gets straight to the point, or so near to it, and touches nothing. Most ways fail at their
  // end, which is why that comes first. From beside a wall it slides along before it turns.
  bool Rema(const PosicionMundo& p, float cerca = 0) const {
    constexpr float kDesliza = 64;
    const Punto2 falta = EnPlanta(p.punto - vehiculo.GetPosicion());
    const Angulo proa = vehiculo.GetAngulo(), hacia = geometria::Rumbo(falta);
    const bool atras = geometria::Separacion(proa, hacia) > mates::DeGrados(90);
    const Angulo rumbo = atras ? hacia + kMediaVuelta : hacia;
    const float sinVirar = geometria::Separacion(proa, rumbo) < mates::DeGrados(30) ? kDesliza : 0;
    for (float hecho = Longitud(falta) - cerca; hecho > 0; hecho -= kPaso) {
      const auto alli = Junto({vehiculo.GetLugar(), hacia}, hecho, 0);
      const Angulo girado = mates::DeUnidades(std::min<double>(giroPorPaso * (hecho / kPaso), kMediaVuelta));
      if (!alli) return false;
      if (!Cabe({*alli, geometria::Acerca(proa, rumbo, girado)}) &&
          (hecho > sinVirar || !Cabe({*alli, proa})))
        return false;
    }
    return true;
  }

  bool Cabe(const Parada& p) const {
    if (--pasos < 0) return false;
    const PoseMotor pose{p.angulo, 0, p.lugar, {}};
    return motor.FormaCabe(*vehiculo.forma, p.lugar, p.angulo) &&
           std::ranges::none_of(otros, [&](const Bicho* otro) { return motor.ChocaConBicho(pose, *otro); });
  }

  // From p on, as its motor drives, but in longer steps. Whether it gets there; p is then where it stands.
  bool Conduce(Parada& p, const PosicionMundo& fin) const {
    constexpr float kCerca = 2;
    const auto falta = [&] { return EnPlanta(fin.punto - p.lugar.punto); };
    if (Longitud(falta()) <= (orugas ? MotorOrugas::kYaEsta : kCerca)) return true;
    const bool atras = geometria::Separacion(p.angulo, geometria::Rumbo(falta())) > mates::DeGrados(90);
    const auto rumbo = [&] { return geometria::Rumbo(falta()) + (atras ? kMediaVuelta : 0); };
    bool acercandose = false, alineado = orugas;
    for (float antes = Longitud(falta()); antes > kCerca;) {
      Parada q = p;
      float largo = std::min(kPaso, antes);
      q.angulo = geometria::Acerca(p.angulo, rumbo(), mates::DeUnidades(giroPorPaso * (largo / kPaso)));
      alineado |= q.angulo == rumbo();
      if (orugas) largo *= static_cast<float>(std::abs(mates::CosenoDe(rumbo() - p.angulo)));
      const Punto2 desde = EnPlanta(p.lugar.punto),
                   hasta = desde + geometria::Direccion(p.angulo) * (atras ? -largo : largo);
      Sector* const sector =
          p.lugar.sector->escenario->GetSectorAlFinalDeSegmento(desde, hasta, p.lugar.sector);
      if (!sector) return false;
      q.lugar = {sector->EnSuelo(hasta), sector};
      if (!Cabe(q)) return false;
      p = q;
      const float queda = Longitud(falta());
      if (acercandose && queda > antes) return false;  // it circles round the point
      acercandose |= queda < antes;
      antes = queda;
    }
    return alineado;  // its motor gives up a point that it reaches in the bend
  }

  const Bicho& vehiculo;
  const Motor& motor;
  Angulo giroPorPaso = 0;
  bool orugas = false;
  const MotorLanchaMotora* lancha = nullptr;
  mutable int pasos = kPasos;
  std::vector<const Bicho*> otros;
};

}  // namespace

std::vector<PosicionMundo> PlaneaManiobra(const Bicho& vehiculo, const PosicionMundo& meta, float velocidad) {
  const Motor* const motor = vehiculo.motor.get();
  const bool flota = dynamic_cast<const MotorBarca*>(motor);
  const bool rueda = dynamic_cast<const MotorRuedas*>(motor) || dynamic_cast<const MotorOrugas*>(motor);
  if ((!rueda && !flota) || !vehiculo.forma || !vehiculo.GetSector() || !meta.sector) return {meta};
  const Tanteo tanteo(vehiculo, velocidad);
  return flota ? tanteo.Virando(tanteo.Navegando(meta)) : tanteo.Hasta(meta);
}
