#include "Cuerpo/Peaton/Esquiva.h"

#include "Base/utils/ParametrosGlobales.h"
#include "Cuerpo/Peaton/CesionPaso.h"
#include "Mundo/Bicho/Referencias.h"
#include "Mundo/Geometria/RodeoObstaculos.h"
#include "Mundo/Suelo/Geometria.h"
#include "Mundo/Suelo/RejillaEscenario.h"

using geometria::CorteCirculo;

namespace {

constexpr int32_t kTicksEntreMiradas = 3;
constexpr float kRadioSinPiernas = 12, kAlturaSinPiernas = 50;  // of what has no walker's motor

float RadioDe(const Bicho& bicho) { return bicho.forma ? bicho.forma->RadioEnvolvente() : 0; }

// The least and the greatest y within the margin of what lies, of the way from a to b, within the margin of
// the column.
std::pair<float, float> AlturasJuntoA(const Limites& columna, Punto2 a, Punto2 b, float margen) {
  const Punto2 d = b - a;
  const auto alturaEn = [&](float x) { return a.y + d.y * std::clamp((x - a.x) / d.x, 0.f, 1.f); };
  const float una = d.x == 0 ? a.y : alturaEn(columna.minX - margen),
              otra = d.x == 0 ? b.y : alturaEn(columna.maxX + margen);
  return {std::min(una, otra) - margen, std::max(una, otra) + margen};
}

}  // namespace

bool MotorPeaton::Esquiva::Activa() const {
  return esquivaBichos && parametrosGlobales && parametrosGlobales->esquivarPeatones;
}

void MotorPeaton::Esquiva::Empieza(const Vector3& meta, const Vector3* siguiente) {
  puntosEsquiva = {{}, meta};
  puntoFinalTramo = meta;
  puntoTrasTramo = siguiente ? std::optional(*siguiente) : std::nullopt;
}

// --- Who is in the way ---

auto MotorPeaton::Esquiva::CirculoDe(const Bicho& bicho) -> Circulo {
  const Punto2 aqui = EnPlanta(bicho.GetPosicion());
  const MotorPeaton* piernas = PeatonDe(bicho);
  if (!piernas) return {aqui, kRadioSinPiernas};
  const float adelanto = piernas->esquiva->adelantoCentro;
  return {adelanto == 0 ? aqui : aqui + VectorDe(bicho.GetAngulo()) * adelanto,
          piernas->esquiva->distanciaEsquiva};
}

std::pair<Punto2, float> MotorPeaton::CirculoDeEsquiva() const {
  const auto [centro, radio] = Esquiva::CirculoDe(*dueno);
  return {centro, radio};
}

// Whoever is being walked around needn't get out of the way.
void MotorPeaton::Esquiva::Avisa(Bicho* esquivado) {
  if (MotorPeaton* piernas = esquivado ? PeatonDe(*esquivado) : nullptr)
    piernas->cesionPaso->sinEvaluarContactos = true;
}

// Whoever can be in the way from a to b, cell by cell, until f answers true. Its second argument tells the
// things that stay in their cells from the creatures.
template <class F>
void MotorPeaton::Esquiva::CadaBichoCerca(Punto2 a, Punto2 b, F f) const {
  const RejillaEscenario& rejilla = Suelo().escenario->Rejilla();
  const Cuadricula& cuadricula = rejilla.GetCuadricula();
  const Celda una = cuadricula.GetCeldaAcotada(a), otra = cuadricula.GetCeldaAcotada(b);
  const auto [arriba, abajo] = std::minmax(una.fila, otra.fila);
  // A cell's width more than the widest body: for its circle, and for how far it has gone since the lists
  // were filled.
  const float margen = rejilla.RadioMayor() + Cuadricula::kLado;
  for (int x = std::min(una.columna, otra.columna) - 1; x <= std::max(una.columna, otra.columna) + 1; ++x) {
    // Only as far up and down as the way goes beside this column. In a crowd that all runs to one place, the
    // box from a to b holds most of it.
    const auto [desde, hasta] = AlturasJuntoA(cuadricula.CajaDe({x, 0}), a, b, margen);
    const int primera = std::max(arriba - 1, cuadricula.GetCelda({a.x, desde}).fila);
    const int ultima = std::min(abajo + 1, cuadricula.GetCelda({a.x, hasta}).fila);
    for (int y = primera; y <= ultima; ++y) {
      if (!cuadricula.Tiene({x, y})) continue;
      for (Bicho* bicho : rejilla.Bichos({x, y}))
        if (f(*bicho, false)) return;
      for (Bicho* cosa : rejilla.EnCelda({x, y}))
        if (f(*cosa, true)) return;
    }
  }
}

bool MotorPeaton::Esquiva::EsBichoObstaculo(Bicho& otro) {
  if (&otro == bichoEsquivado || &otro == &Dueno() || !otro.forma) return false;
  const MotorPeaton* piernas = PeatonDe(otro);
  const float encima = Dueno().GetPosicion().z - otro.GetPosicion().z;
  const bool aSuAltura = encima > -(Dueno().forma ? Dueno().forma->altura : 0) &&
                         encima < (piernas ? otro.forma->altura : kAlturaSinPiernas);
  if (!piernas) return aSuAltura;
  return (aSuAltura || otro.GetSector() == &Suelo()) && Estorba(otro, *piernas);
}

bool MotorPeaton::Esquiva::EsBichoEnFranja(Bicho& otro, const BordeSector& tramo) {
  if (&otro == &Dueno() || !otro.forma) return false;
  const MotorPeaton* piernas = PeatonDe(otro);
  const float z = otro.GetPosicion().z, margen = piernas ? otro.forma->altura : kAlturaSinPiernas;
  const auto [bajo, alto] = std::minmax(tramo.alturaInicio, tramo.alturaFin);
  return z > bajo - margen && z < alto + margen && (!piernas || Estorba(otro, *piernas));
}

// Of two who are on their way only a runner steps around a walker, and not around one whom it is passing.
bool MotorPeaton::Esquiva::Estorba(Bicho& otro, const MotorPeaton& suMotor) {
  if (suMotor.estado != EstadoMotor::EnMarcha) return true;
  if (m.LlegoCorriendo() && !suMotor.LlegoCorriendo())
    return ErrorRumbo(geometria::Rumbo(EnPlanta(otro.GetPosicion()) - m.Aqui()), m.angulo) < Grados(45) ||
           ErrorRumbo(suMotor.angulo, m.angulo) > Grados(30);
  const Circulo suyo = CirculoDe(otro);
  if (!bichoDelante && Distancia2(m.Aqui(), suyo.centro) < Cuadrado(suyo.radio + RadioDe(Dueno())))
    bichoDelante = &otro;
  return false;
}

// --- Across the way ---

void MotorPeaton::Esquiva::EsquivaBichos(const PosicionMundo& desde) {
  if (!Activa()) return;
  const Punto2 origen = EnPlanta(desde.punto), meta = EnPlanta(Meta());
  Circulo mejor{};
  float mejorEntrada = 1e8f;
  bichoCruzado = nullptr;
  CadaBichoCerca(origen, meta, [&](Bicho& otro, bool esCosa) {
    if ((esCosa && bichoEsquivado) || !EsBichoObstaculo(otro)) return false;
    Circulo circulo = CirculoDe(otro);
    circulo.radio += RadioDe(otro) + 1;
    const auto cuerda = geometria::SegmentoCirculo(circulo.centro, circulo.radio, origen, meta - origen);
    if ((cuerda.corte == CorteCirculo::Uno || cuerda.corte == CorteCirculo::Dos) &&
        cuerda.entra < mejorEntrada - distanciaEsquiva / 16) {
      mejor = circulo;
      mejorEntrada = cuerda.entra;
      bichoCruzado = &otro;
    }
    return false;
  });
  puntosEsquiva.desvio = bichoCruzado ? AjustaRodeoASector(mejor, desde) : std::nullopt;
  // Whoever is there already would only turn to it and back.
  if (puntosEsquiva.desvio &&
      Distancia2(EnPlanta(*puntosEsquiva.desvio), origen) < Cuadrado(std::max(kLlegada, m.factorVelocidad)))
    puntosEsquiva.desvio.reset();
  Avisa(bichoCruzado);
  m.puntoDestino = puntosEsquiva.Primero();
}

std::optional<Vector3> MotorPeaton::Esquiva::AjustaRodeoASector(const Circulo& circulo,
                                                                const PosicionMundo& desde) const {
  const Sector& sector = *desde.sector;
  const Punto2 origen = EnPlanta(desde.punto), meta = EnPlanta(Meta());
  if (sector.ContienePunto(circulo.centro))
    return RodeaPorLado(sector, sector.EnSuelo(circulo.centro), circulo.radio, origen, meta - origen, meta);
  if (const auto lados = geometria::PuntosLaterales(circulo.centro, circulo.radio, origen, meta - origen))
    for (const Punto2 lado : *lados)
      if (sector.ContienePunto(lado)) return sector.EnSuelo(lado);
  return {};
}

void MotorPeaton::Esquiva::ActualizaEsquiva(const PosicionMundo& desde) {
  if (!Activa()) return;
  if (--ticksEsquiva <= 0) {
    ticksEsquiva = kTicksEntreMiradas;
    EsquivaBichos(desde);
  }
  Avisa(bichoCruzado);
}

// --- At its end ---

void MotorPeaton::Esquiva::BuscaBichoEnDestino() {
  bichoEsquivado = nullptr;
  if (!Activa()) return;
  const Punto2 meta = EnPlanta(Meta());
  CadaBichoCerca(meta, meta, [&](Bicho& otro, bool) {
    const Circulo suyo = CirculoDe(otro);
    if (EsBichoObstaculo(otro) && Distancia2(meta, suyo.centro) < Cuadrado(suyo.radio + distanciaEsquiva))
      bichoEsquivado = &otro;
    return bichoEsquivado != nullptr;
  });
  Avisa(bichoEsquivado);
}

void MotorPeaton::Esquiva::BuscaBichoBloqueante(const BordeSector& tramo) {
  bichoEsquivado = nullptr;
  if (!Activa()) return;
  CadaBichoCerca(EnPlanta(puntoFinalTramo), EnPlanta(puntoFinalTramo), [&](Bicho& otro, bool) {
    const auto aparte = EsBichoEnFranja(otro, tramo) ? PuntoDeApartarse(otro, tramo) : std::nullopt;
    if (!aparte) return false;
    puntosEsquiva.meta = AAltura(*aparte, puntoFinalTramo.z);
    bichoEsquivado = &otro;
    return true;
  });
  Avisa(bichoEsquivado);
}

std::optional<Punto2> MotorPeaton::Esquiva::PuntoDeApartarse(const Bicho& otro,
                                                             const BordeSector& tramo) const {
  Circulo suyo = CirculoDe(otro);
  suyo.radio += RadioDe(Dueno());
  if (Distancia2(suyo.centro, EnPlanta(puntoFinalTramo)) >= Cuadrado(suyo.radio)) return {};

  const auto en = [&](float t) { return *tramo.inicio + tramo.direccion * t; };
  const auto masLejos = [](Punto2 a, Punto2 b, Punto2 de) {
    return Distancia2(a, de) > Distancia2(b, de) ? a : b;
  };
  const auto cuerda =
      geometria::SegmentoCirculo(suyo.centro, suyo.radio * 1.15f, *tramo.inicio, tramo.direccion);
  switch (cuerda.corte) {
    case CorteCirculo::Uno:
      for (const float t : {cuerda.sale, cuerda.entra})
        if (t > 0 && t < 1) return en(t);
      break;
    case CorteCirculo::Dos:
      return masLejos(en(cuerda.entra), en(cuerda.sale), EnPlanta(puntoTrasTramo.value_or(puntoFinalTramo)));
    case CorteCirculo::Dentro: return masLejos(en(0.05f), en(0.95f), suyo.centro);
    case CorteCirculo::Ninguno: break;
  }
  return {};
}

// --- Ahead ---

Punto2 MotorPeaton::Esquiva::FrenaTrasCompanero(Punto2 paso) const {
  if (!m.EnMarcha()) return paso;
  const auto vaDelante = [this](const Bicho* otro) {
    const Angulo rumbo = Dueno().GetAngulo();
    return otro &&
           ErrorRumbo(geometria::Rumbo(EnPlanta(otro->GetPosicion()) - m.Aqui()), rumbo) < Grados(60) &&
           ErrorRumbo(otro->GetAngulo(), rumbo) < Grados(30);
  };
  const auto vaIgual = [&](const Bicho* otro) {
    const MotorPeaton* piernas = vaDelante(otro) ? PeatonDe(*otro) : nullptr;
    return piernas && piernas->EnMarcha() && std::abs(piernas->factorVelocidad - m.factorVelocidad) <= 1.5f;
  };
  const bool frena =
      m.Contactos().empty() ? vaDelante(bichoDelante) : std::ranges::any_of(m.Contactos(), vaIgual);
  return frena ? paso * 0.92f : paso;
}

void MotorPeaton::Esquiva::Serializa(FlujoMemoria& flujo) {
  flujo.Campos(puntosEsquiva.desvio, puntosEsquiva.meta, puntoFinalTramo, puntoTrasTramo);
  flujo.Campos(esquivaBichos, ticksEsquiva, distanciaEsquiva, adelantoCentro);
  for (Ref<Bicho>* bicho : {&bichoEsquivado, &bichoCruzado, &bichoDelante}) SerializaRef(flujo, *bicho);
}
