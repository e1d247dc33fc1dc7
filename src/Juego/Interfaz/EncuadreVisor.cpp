/*
 * Brings a character into a viewer and finds an angle from which nothing hides him.
 * CentraVisorEnBicho takes what really shows of him, then travels there if the present view
 * already serves, or else jumps and lets BuscaAnguloVisor try other angles. Stages with a parent
 * are shown through that parent.
 */
#include "Juego/Interfaz/EncuadreVisor.h"

#include <algorithm>

#include "EngineGrafico/EscenarioGrafico.h"
#include "EngineGrafico/GestorEscenarios.h"
#include "Juego/Bicho.h"
#include "Juego/Escenario.h"
#include "Juego/Visores/VentanaVisor.h"

namespace {

const Bicho& LoQueSeVeDe(const Bicho& bicho) {
  // The first that exists wins, transport before tower before carrier. It goes one step only: the
  // carrier's own transport isn't followed.
  for (const Bicho* const otro : {bicho.GetTransporte(), bicho.GetRemolcador(), bicho.GetPortador()})
    if (otro) return *otro;
  return bicho;
}

bool CamaraVePunto(const PosicionMundo& p, AngulosCamara a) {
  return p.sector->escenario->LineaHaciaCamara(p.punto, a.giro, a.inclinacion, p.sector).libre;
}

// Of a mesh the first side that shows the place, or else its first one; of pictures the last, or else the
// present one.
void BuscaAnguloVisor(CamaraVisor& camara, const PosicionMundo& p) {
  if (CamaraVePunto(p, camara.GetAngulos())) return;
  if (camara.Es3D()) {
    const std::vector<AngulosCamara> lados = camara.AngulosPredefinidos();
    const auto lado = std::ranges::find_if(lados, [&](AngulosCamara a) { return CamaraVePunto(p, a); });
    // The list of sides must not be empty, since front() is the fallback.
    return camara.PonAngulos(lado != lados.end() ? *lado : lados.front());
  }
  const int antes = camara.GetEstado().camara;
  // With four cameras it tries 3, 2, 1, 0. Each has to be set before its angles can be read, so
  // the former one is put back if none sees the place.
  for (int i = camara.GetEscenarioGrafico()->fondo->NumCamaras() - 1; i >= 0; --i) {
    camara.PonCamara(i);
    if (CamaraVePunto(p, camara.GetAngulos())) return;
  }
  camara.PonCamara(antes);
}

}  // namespace

int IndiceEscenarioRedirigido(int escenario) {
  const EscenarioGrafico* const grafico = gestorEscenarios->GetEscenarioGrafico(escenario);
  return grafico && grafico->escenarioPadre >= 0 ? grafico->escenarioPadre : escenario;
}

void CentraVisorEnBicho(VentanaVisor& visor, const Bicho& bicho) {
  const Bicho& visto = LoQueSeVeDe(bicho);
  if (!visto.GetSector()) return;
  CamaraVisor& camara = visor.camara;
  const PosicionMundo p{CamaraVisor::PuntoDeMira(visto), visto.GetSector()};
  const int escenario = IndiceEscenarioRedirigido(visto.GetEscenario());
  if (camara.GetEscenario() == escenario && visor.EsVisible(p.punto) && CamaraVePunto(p, camara.GetAngulos()))
    return camara.VeA(p.punto);
  // The stage has to change before the search, which tries the angles of the stage now shown.
  camara.CentraEn(p.punto, escenario);
  if (camara.GetEscenario() != escenario) return;  // it can't be shown
  BuscaAnguloVisor(camara, p);
  camara.CentraEn(p.punto);
}
