#include "Mundo/Suelo/AjustesSuelo.h"

#include <algorithm>
#include <vector>

#include "Base/utils/Informe.h"
#include "Base/utils/ListasNotacion.h"
#include "Base/utils/Matematica.h"
#include "Mundo/Suelo/Escenario.h"
#include "Mundo/Suelo/Geometria.h"
#include "Mundo/Suelo/LineaRoce.h"
#include "Mundo/Suelo/RejillaSectores.h"

namespace {

using Elemento = const ElementoNotacion&;

// The first two numbers of a point.
Punto2 EnSuelo(Elemento e, std::string_view clave) {
  const ElementoNotacion* const p = e.GetHijo(clave);
  if (!p || p->NumHijos() < 2) return {};
  return {p->GetHijoPorIndice(0)->ComoReal(), p->GetHijoPorIndice(1)->ComoReal()};
}

// Water flows away from a point, or as the nearest of some lines goes.
void LeeCorrientes(Elemento e, Escenario& escenario) {
  const ElementoNotacion* const corrientes = e.GetHijo("CORRIENTES");
  if (!corrientes) return;
  const auto fluye = [](const Sector& s) {
    return s.suelo == TipoSuelo::Agua || s.suelo == TipoSuelo::Orilla || s.suelo == TipoSuelo::Submarino;
  };
  const auto pon = [](Sector& s, float fuerza, Punto2 hacia) {
    s.SetCorriente(std::clamp(mates::AEntero(fuerza), 0, 3), geometria::Rumbo(hacia));
  };

  for (Elemento z : Elementos(corrientes->GetHijo("ZONAS"))) {
    const ElementoNotacion* const c = z.GetHijo("CORRIENTE");
    if (!c || c->NumHijos() < 2 || c->GetHijoPorIndice(0)->ComoTexto() != "DESDE_PUNTO") continue;
    const ElementoNotacion& desde = *c->GetHijoPorIndice(1);
    const Punto2 p = EnSuelo(desde, "XYZ");
    const std::string nombre = z.GetCadena("ZONA");
    const int zona = escenario.IndiceZona(nombre);
    AvisaSiFalta(zona >= 0, "CORRIENTES", "zone", nombre);
    for (Sector& s : escenario.Sectores())
      if (fluye(s) && s.EnZona(zona)) pon(s, desde.GetReal("VEL"), {s.centro.x - p.x, s.centro.y - p.y});
  }

  struct Linea {
    Punto2 a, b;
    float fuerza;
  };
  std::vector<Linea> lineas;
  for (Elemento l : Elementos(corrientes->GetHijo("LINEAS")))
    lineas.push_back({EnSuelo(l, "P0"), EnSuelo(l, "P1"), l.GetReal("VEL")});
  if (lineas.empty()) return;
  for (Sector& s : escenario.Sectores()) {
    if (!fluye(s) || s.corriente >> 6 != 0) continue;
    const Punto2 centro{s.centro.x, s.centro.y};
    const Linea& l = *std::ranges::min_element(lineas, {}, [&](const Linea& x) {
      return geometria::MasCercanoDeSegmento(x.a, x.b, centro).distancia;
    });
    pon(s, l.fuerza, l.b - l.a);
  }
}

void LeeLineasRoce(Elemento e, RejillaSectores& rejilla) {
  using enum LineaRoce::Giro;
  for (Elemento l : Elementos(e.GetHijo("LINEAS_DE_ROCE"))) {
    const std::string giro = l.GetCadena("GIRO_PERMITIDO");
    rejilla.AnadeLinea({l.GetVector3("POS0"), l.GetVector3("POS1"),
                        giro == "CLOCK"       ? Horario
                        : giro == "ANTICLOCK" ? Antihorario
                                              : Ambos});
  }
}

}  // namespace

void LeeAjustesSuelo(Elemento entrada, Escenario& escenario) {
  LeeCorrientes(entrada, escenario);
  LeeLineasRoce(entrada, escenario.RejillaDeSectores());
}
