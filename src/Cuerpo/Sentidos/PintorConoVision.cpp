#include "Cuerpo/Sentidos/PintorConoVision.h"

#include <algorithm>
#include <array>

#include "Base/utils/Poligono.h"
#include "Cuerpo/Escena/GestorEscenarios.h"
#include "Cuerpo/Sentidos/VistaTriangular.h"
#include "Medios/EngineGrafico/GEItemDibujo.h"
#include "Medios/EngineGrafico/GEObjetoPoligono.h"
#include "Medios/LibreriaGrafica/ModoMezcla.h"
#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Mundo.h"
#include "Mundo/Suelo/Escenario.h"

namespace {

// In the order of ZonaVision.
std::array<uint16_t, 3> Colores(const Bicho& bicho, int escenario) {
  using enum Mundo::ColorVista;
  if (bicho.GetBando() == Bando::Neutral) return {0x084B, 0x18ED, 0x4231};
  if (bicho.vista->enAlerta) return {0x5841, 0x68E3, 0x8A28};
  if (bicho.vista->conSospecha) return {0x0008, 0x000C, 0x0010};
  const auto color = [&](Mundo::ColorVista aleman, Mundo::ColorVista aliado) {
    return mundo->GetColorVista(bicho.GetBando() == Bando::Aleman ? aleman : aliado, escenario);
  };
  return {color(AlemanFoco, AliadoFoco), color(AlemanLejos, AliadoLejos), color(AlemanCerca, AliadoCerca)};
}

// Its outline is a little smaller than it is: ground that touches the wall which hides it would else count as
// neither behind nor before that, and show through.
void Pinta(GEFondo3D& fondo, const PoligonoVision& poligono, uint16_t color) {
  constexpr float kEncoge = 0.99f;
  const Vector3 base = std::ranges::min(poligono.vertices, {}, &Vector3::z);
  std::vector<Vector3> puntos;
  PlanoProfundidad::Puntos planta;
  for (const Vector3& v : poligono.vertices) planta.push_back(EnPlanta(puntos.emplace_back(v - base)));
  const Punto2 medio = poligono::Centroide(planta);
  for (Punto2& p : planta) p = medio + (p - medio) * kEncoge;

  GEItemDibujo& item = fondo.CreaItem(kCapaEfimeros);
  item.Coloca(base);
  item.plano.PonPuntos(std::move(planta));
  if (const Sector& suelo = *poligono.sector; !suelo.Es(Sector::kPlano))
    item.plano.PonTecho({suelo.a, suelo.b, -1, 0});
  item.PonParte(0, std::make_unique<GEObjetoPoligono>(std::move(puntos), color, kSuma));
}

}  // namespace

GEFondo3D* FondoEnPantalla(const Sector* sector) {
  const EscenarioGrafico* grafico =
      sector ? mundo->Graficos().GetEscenarioGrafico(sector->escenario->indice) : nullptr;
  GEFondo3D* fondo = grafico ? grafico->fondo.get() : nullptr;
  return fondo && (fondo->HayVistasActivas() || mundo->Graficos().SeVe(grafico->indice)) ? fondo : nullptr;
}

void PintorConoVision::Actualiza(Bicho* vigilado) {
  const auto* vista = dynamic_cast<const VistaTriangular*>(vigilado ? vigilado->GetVistaActiva() : nullptr);
  const Sector* sector = vista ? vista->GetOrigenVision().lugar.sector : nullptr;
  GEFondo3D* fondo = FondoEnPantalla(sector);
  if (!fondo) return;
  const auto colores = Colores(*vigilado, sector->escenario->indice);
  for (const PoligonoVision& poligono : area.Reconstruye(*vista))
    Pinta(*fondo, poligono, colores[static_cast<size_t>(poligono.zona)]);
}
