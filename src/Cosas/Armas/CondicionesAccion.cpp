#include "Cosas/Armas/CondicionesAccion.h"

#include <algorithm>
#include <array>

#include "Base/utils/Matematica.h"
#include "Cosas/Armas/Explosion.h"
#include "Cosas/Vehiculos/DescriptorVehiculo.h"
#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Bicho/DatosPuerta.h"
#include "Mundo/Bicho/DummyBicho.h"
#include "Mundo/Bicho/EstadoPersonaje.h"
#include "Mundo/Bicho/Transfer.h"
#include "Mundo/Geometria/LineasVision.h"
#include "Mundo/Perfiles/Dificultad.h"
#include "Mundo/Suelo/Escenario.h"
#include "Mundo/Suelo/FormaSimple.h"
#include "Mundo/Suelo/Geometria.h"

namespace {

using enum CondicionAccion::Opcion;

constexpr auto TablaCondicionesAccion = std::to_array<CondicionAccion>({
#define ACCION(nombre, alcance, impacto, ...) \
  {.tipoAlcance = TipoAlcance::alcance, .tipoImpacto = TipoImpacto::impacto, .opciones = __VA_ARGS__},
#include "Cosas/Armas/CondicionesAccion.inc"
#undef ACCION
});

// Two of the squad are worse shots than the others.
struct Alcance {
  PorDificultad<float> todos, brevane = todos, ratero = todos;
};
constexpr PorDificultad<float> Fijo(float alcance) { return {alcance, alcance, alcance}; }
constexpr Alcance kDeMano{Fijo(250), Fijo(200), Fijo(125)}, kDeBrazo{{510, 331.5f, 255}};
constexpr auto TablaAlcances = std::to_array<Alcance>({
    {Fijo(250)},
    kDeMano,
    kDeMano,
    {Fijo(800)},
    {Fijo(1035)},
    {{517, 414, 345}, {413, 331.2f, 276}, {285.5f, 207, 172.5f}},
    kDeBrazo,
    {{400, 300, 200}},
    {Fijo(600)},
    {Fijo(1200)},
    {Fijo(600)},
    {Fijo(1200)},
    {Fijo(400)},
    {Fijo(400)},
    {Fijo(400)},
    kDeMano,
    kDeBrazo,
});
static_assert(TablaAlcances.size() == static_cast<size_t>(TipoAlcance::Objeto) + 1);

constexpr float kGananciaAltura = -0.7f, kElevacionDestino = 15;

Vector3 PuntoReferencia(const Bicho& bicho) {
  const Bicho* const transporte = bicho.GetTransporte();
  if (!transporte) return bicho.GetPosicion() + Vector3{0, 0, bicho.forma ? bicho.forma->altura : 0};
  const bool conFormas = bicho.forma && transporte->forma;
  return transporte->GetPosicion() +
         Vector3{0, 0, conFormas ? std::max(bicho.forma->altura, transporte->forma->altura) : 0};
}

const Transfer* VentanaUsada(const Bicho& actor) {
  return GetTransferDeBicho(actor.GetObjetoUsado(Bicho::Uso::Ventana));
}

const Transfer* VentanaConMira(const Bicho& actor) {
  return actor.personaje ? GetTransferDeBicho(actor.personaje->ventanaMira) : nullptr;
}

const DatosPuerta* PuertaUsada(const Bicho& actor) {
  const Bicho* const puerta = actor.GetObjetoUsado(Bicho::Uso::Puerta);
  return puerta ? puerta->Datos<DatosPuerta>() : nullptr;
}

// Where somebody who leans out stands on the other side, and looks out there.
struct LadoDeFuera {
  PosicionMundo lugar;
  Angulo angulo;
};
std::optional<LadoDeFuera> LadoDeTiro(const CondicionAccion& fila, const Bicho& actor) {
  if (!fila.Es(kDesdeVentana)) return std::nullopt;
  if (const Transfer* const ventana = VentanaUsada(actor))
    return LadoDeFuera{ventana->lugar, ventana->angulo};
  const DatosPuerta* const puerta = PuertaUsada(actor);
  return puerta ? std::optional(LadoDeFuera{puerta->acceso, puerta->anguloAcceso}) : std::nullopt;
}

struct Variantes {
  Ataque comun, asomado;
  std::optional<Ataque> conMira = {}, aDoble = {};
};

// clang-format off
#define VARIANTES(arma, resto, ...) \
  {Ataque::ALIADO_##arma##_##resto, Ataque::ALIADO_##arma##_##resto##_DE_OTRO_ESCENARIO, __VA_ARGS__}
#define ARMA(arma) \
  VARIANTES(arma, BICHO, {}, Ataque::ALIADO_##arma##_DUMMY), VARIANTES(arma, DUMMY, {}), VARIANTES(arma, POS, {})
#define CON_MIRA(resto) Ataque::ALIADO_DISPARA_RIFLE_MIRILLA_##resto##_DE_OTRO_ESCENARIO_A_DISTANCIA
constexpr auto kVariantes = std::to_array<Variantes>({
    ARMA(DISPARA_PISTOLA), ARMA(DISPARA_RIFLE), ARMA(DISPARA_METRALLETA),
    ARMA(DISPARA_ARPON), ARMA(DISPARA_BAZOOKA), ARMA(LANZA_CUCHILLO),
    VARIANTES(DISPARA_RIFLE_MIRILLA, BICHO, CON_MIRA(BICHO), Ataque::ALIADO_DISPARA_RIFLE_MIRILLA_DUMMY),
    VARIANTES(DISPARA_RIFLE_MIRILLA, DUMMY, CON_MIRA(DUMMY)),
    VARIANTES(DISPARA_RIFLE_MIRILLA, POS, CON_MIRA(POS)),
    VARIANTES(DISPARA_GRANADA, POS, {}),
    VARIANTES(LANZA_TABACO, POS, {}),
});
#undef CON_MIRA
#undef ARMA
#undef VARIANTES
// clang-format on

Ataque Variante(Ataque ataque, const Bicho& actor, int32_t escenarioBlanco) {
  const auto fila = std::ranges::find(kVariantes, ataque, &Variantes::comun);
  if (fila == kVariantes.end()) return ataque;
  const Transfer* const mira = VentanaConMira(actor);
  if (fila->conMira && mira && mira->escenario == escenarioBlanco) return *fila->conMira;
  return VentanaUsada(actor) ? fila->asomado : ataque;
}

// The wall shields whoever stands at a window from shots that come from too far aside.
bool EnArcoDeSuVentana(const SituacionAccion& s) {
  constexpr double kMedioArco = 55;
  const Transfer* const ventana = s.objetivo ? VentanaUsada(*s.objetivo) : nullptr;
  const Angulo alTirador = geometria::Rumbo(EnPlanta(s.origen.punto - s.destino.punto));
  return !ventana || geometria::Separacion(ventana->angulo, alTirador) <= mates::DeGrados(kMedioArco);
}

// Nobody shoots back past the wall that he leans out of.
bool DaAlBlanco(const SituacionAccion& s) {
  const auto fuera = LadoDeTiro(s.fila, *s.actor);
  return fuera && geometria::Separacion(geometria::Rumbo(EnPlanta(s.destino.punto - s.origen.punto)),
                                        fuera->angulo) <= mates::DeGrados(90);
}

SituacionAccion DesdeActor(Ataque ataque, Bicho& actor) {
  if (const auto fuera = LadoDeTiro(GetCondicionAccion(ataque), actor))
    return {.fila = GetCondicionAccion(ataque),
            .actor = &actor,
            .origen = {fuera->lugar.punto + Vector3{0, 0, actor.forma ? actor.forma->altura : 0},
                       fuera->lugar.sector}};
  const Bicho& suelo = actor.GetTransporte() ? *actor.GetTransporte() : actor;
  return {.fila = GetCondicionAccion(ataque),
          .actor = &actor,
          .origen = {PuntoReferencia(actor), suelo.GetSector()}};
}

Vector3 Boca(const SituacionAccion& s) {
  if (s.fila.avanceOrigen == 0) return s.origen.punto;
  const Punto2 avance = mates::Unitario(EnPlanta(s.destino.punto - s.origen.punto)) * s.fila.avanceOrigen;
  return s.origen.punto + Vector3{avance.x, avance.y, 0};
}

bool PruebaDistanciaPlana(const SituacionAccion& s, float alcance) {
  const float canon = s.fila.avanceOrigen, minima = s.fila.distanciaMinima;
  if (LongitudCuadrada(EnPlanta(s.destino.punto - s.origen.punto)) < canon * canon) return false;
  const float d2 = LongitudCuadrada(EnPlanta(s.destino.punto - Boca(s)));
  return d2 <= alcance * alcance && d2 >= minima * minima;
}

bool PruebaDistancia3D(const SituacionAccion& s, float alcance) {
  const Vector3 d = s.destino.punto - s.origen.punto;
  alcance += d.z * kGananciaAltura;
  return alcance > 0 && LongitudCuadrada(d) <= alcance * alcance;
}

bool PruebaRecorridoSectores(const PosicionMundo& a, const PosicionMundo& b) {
  PosicionMundo ida, vuelta;
  if (Escenario::RecorridoHastaSector(a.punto, b.punto, a.sector, b.sector, &ida) ||
      Escenario::RecorridoHastaSector(b.punto, a.punto, b.sector, a.sector, &vuelta))
    return true;
  return ida.sector && vuelta.sector && ida.punto.z <= b.punto.z && vuelta.punto.z <= a.punto.z;
}

bool PruebaLinea(const SituacionAccion& s) {
  if (s.fila.Es(kPorSectores)) return PruebaRecorridoSectores({Boca(s), s.origen.sector}, s.destino);
  const Vector3 blanco = s.destino.punto + Vector3{0, 0, s.fila.Es(kElevaDestino) ? kElevacionDestino : 0};
  return LineaDeVisionLibre({Boca(s), s.origen.sector}, blanco, s.actor, s.objetivo);
}

}  // namespace

const CondicionAccion& GetCondicionAccion(Ataque ataque) {
  return TablaCondicionesAccion[static_cast<size_t>(ataque)];
}

// Whoever has no range of his own, such as a vehicle, has Brevane's.
float GetAlcance(TipoAlcance tipo, Rol rol) {
  const Alcance& fila = TablaAlcances[static_cast<size_t>(tipo)];
  switch (rol) {
    case Rol::Chusma: return 0;
    case Rol::Ratero: return fila.ratero.Actual();
    case Rol::Ninguno:
    case Rol::Brevane:
    case Rol::Canelo:
    case Rol::Robles: return fila.brevane.Actual();
    default: return fila.todos.Actual();
  }
}

int32_t EscenarioDeTiro(const Bicho& actor) {
  const Transfer* ventana = VentanaConMira(actor);
  if (!ventana) ventana = VentanaUsada(actor);
  return ventana ? ventana->escenario : actor.GetEscenario();
}

Ataque AtaqueAlTirar(const Bicho& actor, TipoBicho objeto) {
  return PuertaUsada(actor) && objeto != TipoBicho::TABACO ? Ataque::ALIADO_LANZA_TABACO_POS_DE_OTRO_ESCENARIO
                                                           : Ataque::ALIADO_LANZA_TABACO_POS;
}

SituacionAccion RellenaCondicion(Ataque ataque, Bicho& actor, Bicho& objetivo) {
  SituacionAccion s = DesdeActor(Variante(ataque, actor, objetivo.GetEscenario()), actor);
  s.objetivo = &objetivo;
  s.destino = {PuntoReferencia(objetivo), objetivo.GetSector()};
  return s;
}

SituacionAccion RellenaCondicion(Ataque aBicho, Bicho& actor, const DummyBicho& doble) {
  const auto arma = std::ranges::find(kVariantes, aBicho, &Variantes::comun);
  const Ataque aDoble = arma != kVariantes.end() ? arma->aDoble.value_or(aBicho) : aBicho;
  SituacionAccion s = DesdeActor(Variante(aDoble, actor, doble.GetEscenario()), actor);
  s.objetivo = &doble.GetBicho();
  s.destino = doble.GetLugar();
  return s;
}

SituacionAccion RellenaCondicion(Ataque ataque, Bicho& actor, const Vector3& punto) {
  SituacionAccion s = DesdeActor(Variante(ataque, actor, EscenarioDeTiro(actor)), actor);
  const Transfer* const mira = s.fila.Es(kSinPruebas) ? VentanaConMira(actor) : nullptr;
  const Sector* const desde = mira ? mira->lugar.sector : s.origen.sector;
  s.destino = {punto, desde ? desde->escenario->GetSectorBajoPunto(punto) : nullptr};
  if (s.fila.Es(kBuscaBichoEnPunto) && s.destino.sector)
    if (const ObstaculoSector* obstaculo = s.destino.sector->GetObstaculoEnPunto(EnPlanta(punto)))
      s.objetivo = obstaculo->GetBicho();
  return s;
}

bool PruebaCondicion(const SituacionAccion& s, Prueba prueba, float factorAlcance) {
  if (s.fila.Es(kSinPruebas) || !s.actor) return true;
  if (s.fila.Es(kDesdeVentana) && !DaAlBlanco(s)) return false;
  if (s.fila.Es(kArcoVentana) && !EnArcoDeSuVentana(s)) return false;
  if (const Bicho* arma = s.fila.Es(kArcoVehiculo) ? s.actor->GetTransporte() : nullptr)
    if (const auto* d = arma->Datos<DescriptorVehiculo>(); d && !d->Alcanza(*arma, s.destino.punto))
      return false;
  const bool conDistancia = (prueba == Prueba::AlComprobar && s.fila.Es(kDistanciaAlComprobar)) ||
                            (prueba == Prueba::AlEjecutar && s.fila.Es(kDistanciaAlEjecutar));
  const bool conLinea = s.fila.Es(kALaVista | kPorSectores);
  if (!conDistancia && !conLinea) return true;
  if (!s.origen.sector || !s.destino.sector || s.origen.sector->escenario != s.destino.sector->escenario)
    return false;
  if (conDistancia) {
    const float alcance = GetAlcance(s.fila.tipoAlcance, RosterAliados::IndiceDeBicho(*s.actor));
    if (!(s.fila.Es(kDistancia3D) ? PruebaDistancia3D(s, alcance)
                                  : PruebaDistanciaPlana(s, alcance * factorAlcance)))
      return false;
  }
  return !conLinea || PruebaLinea(s);
}
