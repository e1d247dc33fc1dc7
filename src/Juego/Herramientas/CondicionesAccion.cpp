#include "Juego/Herramientas/CondicionesAccion.h"

#include <algorithm>
#include <array>

#include "Juego/Bicho.h"
#include "Juego/Comportamientos/Transfer.h"
#include "Juego/Geometria.h"
#include "Juego/Dificultad.h"
#include "Juego/Escenario.h"
#include "Juego/FormaSimple.h"
#include "Juego/Sentidos/LineasVision.h"
#include "utils/Matematica.h"

namespace {

using enum CondicionAccion::Opcion;

constexpr auto TablaCondicionesAccion = std::to_array<CondicionAccion>({
#define ACCION(nombre, alcance, impacto, ...) \
  {.tipoAlcance = TipoAlcance::alcance, .tipoImpacto = TipoImpacto::impacto, .opciones = __VA_ARGS__},
#include "Juego/Herramientas/CondicionesAccion.inc"
#undef ACCION
});
static_assert(TablaCondicionesAccion.size() == 83);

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

const Transfer* VentanaDeTiro(const CondicionAccion& fila, const Bicho& actor) {
  return fila.Es(kDesdeVentana) ? GetTransferDeBicho(actor.GetObjetoUsado(Bicho::Uso::Ventana)) : nullptr;
}

// Nobody shoots back past the wall that he leans out of.
bool DaAlBlanco(const SituacionAccion& s) {
  constexpr Angulo kCuarto = 0x40000000;
  const Transfer* ventana = VentanaDeTiro(s.fila, *s.actor);
  return ventana && geometria::Separacion(geometria::Rumbo(EnPlanta(s.destino.punto - s.origen.punto)),
                                          ventana->angulo) <= kCuarto;
}

SituacionAccion DesdeActor(Ataque ataque, Bicho& actor) {
  if (const Transfer* ventana = VentanaDeTiro(GetCondicionAccion(ataque), actor))
    return {.fila = GetCondicionAccion(ataque),
            .actor = &actor,
            .origen = {ventana->lugar.punto + Vector3{0, 0, actor.forma ? actor.forma->altura : 0},
                       ventana->lugar.sector}};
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
  const auto dificultad = static_cast<size_t>(DificultadActual());
  switch (rol) {
    case Rol::Chusma: return 0;
    case Rol::Ratero: return fila.ratero[dificultad];
    case Rol::Ninguno:
    case Rol::Brevane:
    case Rol::Canelo:
    case Rol::Robles: return fila.brevane[dificultad];
    default: return fila.todos[dificultad];
  }
}

static Ataque AtaqueDesdeDondeEsta(Ataque ataque, const Bicho& actor) {
#define POR_VENTANA(arma)                                                                                    \
  std::pair{Ataque::ALIADO_DISPARA_##arma##_BICHO, Ataque::ALIADO_DISPARA_##arma##_BICHO_DE_OTRO_ESCENARIO}, \
      std::pair {                                                                                            \
    Ataque::ALIADO_DISPARA_##arma##_POS, Ataque::ALIADO_DISPARA_##arma##_POS_DE_OTRO_ESCENARIO               \
  }
  constexpr std::array kPorVentana{POR_VENTANA(PISTOLA),    POR_VENTANA(RIFLE), POR_VENTANA(RIFLE_MIRILLA),
                                   POR_VENTANA(METRALLETA), POR_VENTANA(ARPON), POR_VENTANA(BAZOOKA)};
#undef POR_VENTANA
  if (actor.GetObjetoUsado(Bicho::Uso::Ventana))
    for (const auto& [comun, asomado] : kPorVentana)
      if (comun == ataque) return asomado;
  return ataque;
}

SituacionAccion RellenaCondicion(Ataque ataque, Bicho& actor, Bicho& objetivo) {
  SituacionAccion s = DesdeActor(AtaqueDesdeDondeEsta(ataque, actor), actor);
  s.objetivo = &objetivo;
  s.destino = {PuntoReferencia(objetivo), objetivo.GetSector()};
  return s;
}

SituacionAccion RellenaCondicion(Ataque ataque, Bicho& actor, const Vector3& punto) {
  SituacionAccion s = DesdeActor(AtaqueDesdeDondeEsta(ataque, actor), actor);
  s.destino = {punto, s.origen.sector ? s.origen.sector->escenario->GetSectorBajoPunto(punto) : nullptr};
  if (s.fila.Es(kBuscaBichoEnPunto) && s.destino.sector)
    if (const ObstaculoSector* obstaculo = s.destino.sector->GetObstaculoEnPunto(EnPlanta(punto)))
      s.objetivo = obstaculo->GetBicho();
  return s;
}

bool PruebaCondicion(const SituacionAccion& s, Prueba prueba, float factorAlcance) {
  if (s.fila.Es(kSinPruebas) || !s.actor) return true;
  if (s.fila.Es(kDesdeVentana) && !DaAlBlanco(s)) return false;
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
