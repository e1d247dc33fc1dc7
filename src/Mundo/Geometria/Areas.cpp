#include "Mundo/Geometria/Areas.h"

#include "Base/utils/ElementoNotacion.h"
#include "Base/utils/FlujoMemoria.h"
#include "Base/utils/Poligono.h"
#include "Medios/EngineGrafico/ProyeccionVista.h"
#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Geometria/DatosFachada.h"
#include "Mundo/Geometria/VolumenesLigados.h"
#include "Mundo/Geometria/VolumenesPlanos.h"
#include "Mundo/Mundo.h"
#include "Mundo/Suelo/Escenario.h"
#include "Mundo/Suelo/Geometria.h"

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

bool ParedGolpeable::Lee(const ElementoNotacion& e) {
  const Vector3 izquierda = e.GetVector3("BASEIZ"), derecha = e.GetVector3("BASEDER");
  if (!(e.GetReal("ALTURA") > 0)) return false;
  auto panel = std::make_unique<Mampara>();
  panel->Inicia(izquierda, derecha, e.GetReal("ALTURA"), false);
  Inicia(std::max(mundo->IndiceEscenario(e.GetCadena("ESCENARIO")), 0), std::move(panel));
  nombre = e.GetNombre32("NOMBRE");
  angulo = geometria::Rumbo(EnPlanta(derecha - izquierda)) + mates::DeGrados(90);
  return true;
}

void ParedGolpeable::Serializa(FlujoMemoria& flujo) {
  Area::Serializa(flujo);
  if (valida) flujo.Campo(angulo);
}

bool LeeParedesGolpeables(const ElementoNotacion& lista) {
  for (int i = 0; i < lista.NumHijos(); ++i) {
    auto pared = std::make_unique<ParedGolpeable>();
    if (!pared->Lee(*lista.GetHijoPorIndice(i))) return false;
    mundo->AnadeArea(std::move(pared));
  }
  return true;
}

void Linea::Inicia(int32_t e, const Vector3& a, const Vector3& b) {
  Area::Inicia(e);
  tipo = kLinea;
  desde = a;
  hasta = b;
  activa = true;
}

bool Linea::ContienePuntoEnVista(const ProyeccionVista& vista, PuntoEntero2 punto) const {
  constexpr float kMediaFranja = 8;
  const Punto2 n = mates::Unitario(Punto2{desde.y - hasta.y, hasta.x - desde.x}) * kMediaFranja;
  const Vector3 lado{n.x, n.y, 0};
  const std::array contorno{vista.Proyecta(desde + lado), vista.Proyecta(desde - lado),
                            vista.Proyecta(hasta - lado), vista.Proyecta(hasta + lado)};
  return activa && poligono::Contiene(contorno, {static_cast<float>(punto.x), static_cast<float>(punto.y)});
}

void Linea::Serializa(FlujoMemoria& flujo) {
  Area::Serializa(flujo);
  if (valida) flujo.Campos(activa, desde, hasta);
}

// --- Fachada ---

static constexpr float kDesnivel = 9;  // of the ground next to a facade, above its edge

void Fachada::Inicia(DatosFachada& fachada) {
  auto cara = std::make_unique<VolumenFachada>();
  cara->Inicia(fachada);
  Area::Inicia(fachada.escenario, std::move(cara));
}

DatosFachada* Fachada::GetDatosFachada() const {
  const auto* cara = dynamic_cast<const VolumenFachada*>(volumen.get());
  return cara ? cara->GetFachada() : nullptr;
}

bool Fachada::ContienePuntoEnVista(const ProyeccionVista& vista, PuntoEntero2 punto) const {
  const DatosFachada* fachada = GetDatosFachada();
  return fachada && (fachada->opciones & DatosFachada::kEnJuego) && Area::ContienePuntoEnVista(vista, punto);
}

std::optional<PosicionMundo> Fachada::PuntoEnZona(Punto2 pantalla, const ProyeccionVista& vista) const {
  const DatosFachada* fachada = GetDatosFachada();
  const auto visto = fachada ? fachada->PuntoBajoCursor(pantalla, vista) : std::nullopt;
  if (!visto) return std::nullopt;
  const FachadaMap& mapa = fachada->Mapa();
  const Vector3 p =
      mapa.CorrigePunto(mapa.PuntoDelante(mapa.CoordenadasEnFachada(visto->punto)), false).punto;
  Sector* sector = fachada->SueloBajo(p, 0).sector;
  return sector ? std::optional(PosicionMundo{p, sector}) : std::nullopt;
}

std::optional<PosicionMundo> Fachada::PuntoEnFachada(Punto2 pantalla, const ProyeccionVista& vista) const {
  const DatosFachada* fachada = GetDatosFachada();
  const auto visto = fachada ? fachada->PuntoBajoCursor(pantalla, vista) : std::nullopt;
  if (!visto || (fachada->opciones & DatosFachada::kBaseInaccesible)) return std::nullopt;
  const Vector3 pie = fachada->Puntos()[0] + fachada->VectorBase() * std::clamp(visto->t, 0.0f, 1.0f);
  const PosicionMundo lugar = fachada->SueloBajo(fachada->EvitaTramosBloqueados(pie, true), kDesnivel);
  return lugar.sector ? std::optional(lugar) : std::nullopt;
}

std::optional<Fachada::Cima> Fachada::ElementoBajoPunto(Punto2 pantalla, const ProyeccionVista& vista) const {
  const DatosFachada* fachada = GetDatosFachada();
  const auto borde = fachada ? fachada->ElementoBajoCursor(pantalla, vista, true) : std::nullopt;
  if (!borde) return std::nullopt;
  const Punto2 paso = fachada->Frente() * (borde->elemento->tipo == ElementoFachada::kValla ? 22.15f : 4.71f);
  const PosicionMundo lugar = fachada->SueloBajo(borde->punto - Vector3{paso.x, paso.y, 0}, kDesnivel);
  return lugar.sector ? std::optional(Cima{lugar, borde->elemento}) : std::nullopt;
}
