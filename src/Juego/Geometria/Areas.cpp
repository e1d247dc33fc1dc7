#include "Juego/Geometria/Areas.h"

#include "EngineGrafico/ProyeccionVista.h"
#include "Juego/Bicho.h"
#include "Juego/Escenario.h"
#include "Juego/Geometria.h"
#include "Juego/Geometria/VolumenesLigados.h"

// So far from the foot of a wall, or as far as the sector reaches.
static PosicionMundo JuntoAlMuro(Sector& sector, Punto2 pie, Punto2 paso) {
  sector.AcercaPuntoAlCentro(pie);
  Punto2 p = pie + paso;
  if (!sector.ContienePunto(p)) {
    p = pie + paso * sector.SalidaRayo(pie, paso).t;
    sector.AcercaPuntoAlCentro(p);
  }
  return {sector.EnSuelo(p), &sector};
}

bool Muro::Inicia(BordeSector& borde) {
  Libera();
  auto pared = std::make_unique<Pared>();
  if (!pared->Inicia(borde)) return false;
  Area::Inicia(borde.sector->escenario->indice, std::move(pared));
  return true;
}

std::optional<Muro::Lados> Muro::PuntosAmbosLados(Punto2 pantalla, const ProyeccionVista& vista) const {
  const auto* pared = dynamic_cast<const Pared*>(volumen.get());
  const BordeSector* borde = pared ? pared->GetBorde() : nullptr;
  if (!borde || !borde->gemelo) return std::nullopt;
  if (borde->opciones & BordeSector::kBajada) borde = borde->gemelo;
  // The wall is upright, so from above the line of sight meets it where it meets its edge.
  const auto corte =
      geometria::CortaRectas(*borde->inicio, *borde->fin, EnPlanta(vista.DesproyectaAltura(pantalla, 100)),
                             EnPlanta(vista.DesproyectaAltura(pantalla, -100)));
  const Punto2 pie = *borde->inicio + borde->direccion * (corte ? std::clamp(corte->t, 0.0f, 1.0f) : 0.5f);
  return Lados{JuntoAlMuro(*borde->sector, pie, borde->Normal() * 12),
               JuntoAlMuro(*borde->vecino, pie, borde->Normal() * -10)};
}

bool Valla::Inicia(Bicho& valla) {
  Libera();
  auto caja = std::make_unique<VolumenValla>();
  if (!caja->Inicia(valla)) return false;
  Area::Inicia(valla.GetEscenario(), std::move(caja));
  return true;
}

Bicho* Valla::GetValla() const {
  const auto* caja = dynamic_cast<const VolumenValla*>(volumen.get());
  return caja ? caja->GetValla() : nullptr;
}
