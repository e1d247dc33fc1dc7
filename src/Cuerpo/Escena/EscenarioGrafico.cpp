#include "Cuerpo/Escena/EscenarioGrafico.h"

#include <algorithm>
#include <cmath>

#include "Base/utils/Distancia.h"
#include "Base/utils/FlujoMemoria.h"
#include "Base/utils/Informe.h"
#include "Base/utils/Matematica.h"
#include "Mundo/Mundo.h"
#include "Mundo/Suelo/Escenario.h"

namespace {

// None for a name that the mesh doesn't have, which is reported.
uint64_t BitDeGrupo(const MallaFondo& malla, const std::string& escenario, std::string_view grupo) {
  const int i = malla.BuscaGrupo(grupo);
  AvisaSiFalta(i >= 0, "scenario " + escenario, "group", grupo);
  return i >= 0 ? uint64_t{1} << i : 0;
}

}  // namespace

int EscenarioGrafico::VistaMasCercana(float grados) const {
  int mejor = -1;
  int64_t menos = int64_t{1} << 32;
  for (int i = 0; fondo && !es3D && i < fondo->NumCamaras() - fondo->UltimaEspecial(); ++i) {
    const int64_t lejos =
        std::abs(int64_t{static_cast<int32_t>(fondo->GetVista(i)->giro - mates::DeGrados(grados))});
    if (lejos >= menos) continue;
    menos = lejos;
    mejor = i;
  }
  return mejor;
}

const std::vector<Punto2>& EscenarioGrafico::ContornoDeVista(int camara) const {
  static const std::vector<Punto2> ninguno;
  const auto it =
      std::find_if(contornos.rbegin(), contornos.rend(), [=](const auto& c) { return c.first == camara; });
  return it == contornos.rend() ? ninguno : it->second;
}

const EscenarioGrafico::ZonaCamara* EscenarioGrafico::BuscaZonaCamaraAutomatica(const Sector& sector) const {
  const auto it =
      std::ranges::find_if(zonasCamara, [&](const ZonaCamara& z) { return sector.EnZona(z.zona); });
  return it == zonasCamara.end() ? nullptr : &*it;
}

float EscenarioGrafico::AlturaSuelo(const Sector* sector, Punto2 p) const {
  if (!sobreSector) return alturaBase;
  return sector ? alturaBase + sector->GetAltura(p) : 1e8f;
}

EscenarioGrafico::PuntoDeRio EscenarioGrafico::DistanciaARio(const Vector3& p) const {
  PuntoDeRio mejor;
  for (const std::vector<Vector3>& rio : rios)
    for (size_t i = 0; i + 1 < rio.size(); ++i) {
      const Vector3 a = rio[i], b = rio[i + 1], d = b - a, q = p - a;
      const float largo = d.x * d.x + d.y * d.y, t = largo > 0 ? (d.x * q.x + d.y * q.y) / largo : 0;
      // Off the ends the height counts too.
      PuntoDeRio este;
      if (t < 0 || largo == 0) {
        este = {Longitud(q), a};
      } else if (t > 1) {
        este = {Distancia(b, p), b};
      } else {
        este = {std::abs(d.x * q.y - d.y * q.x) / std::sqrt(largo), a + d * t};
      }
      if (este.distancia < mejor.distancia) mejor = este;
    }
  return mejor;
}

void EscenarioGrafico::CambiaImagen(int cambio) {
  if (!fondo) return;
  cambiosImagen.push_back(cambio);
  fondo->CambiaImagen(static_cast<uint32_t>(cambio));
  if (std::ranges::count(cambiosSinAgua, cambio) == 0) fondo->PonAguaSustituta();
}

void EscenarioGrafico::PonBloque(std::string_view bloque, bool si) {
  MallaFondo* const malla = fondo ? fondo->GetMalla() : nullptr;
  if (!malla) return;
  const uint64_t bit = BitDeGrupo(*malla, nombre, bloque);
  malla->visibles = si ? malla->visibles | bit : malla->visibles & ~bit;
}

void EscenarioGrafico::PonBloqueAlFondo(std::string_view bloque) {
  if (MallaFondo* const malla = fondo ? fondo->GetMalla() : nullptr)
    malla->alFondo |= BitDeGrupo(*malla, nombre, bloque);
}

void EscenarioGrafico::Serializa(FlujoMemoria& flujo) {
  if (clima) clima->Serializa(flujo);
  // What is switched on, in this order.
  std::vector<int> activos = fondo ? fondo->ElementosActivos() : std::vector<int>();
  const std::vector<int> deFabrica = activos;
  activos.resize(flujo.Cuenta(activos.size(), sizeof(int32_t)));
  for (int& i : activos) flujo.Campo(i);
  if (!flujo.Guarda()) {
    for (const int i : deFabrica) PonDestrozo(i, false);
    for (const int i : activos) PonDestrozo(i, true);
  }
  std::vector<int> cambios = cambiosImagen;
  cambios.resize(flujo.Cuenta(cambios.size(), sizeof(int32_t)));
  for (int& i : cambios) flujo.Campo(i);
  if (!flujo.Guarda())
    for (const int i : cambios) CambiaImagen(i);

  if (fondo) fondo->marcas.Serializa(flujo);
  if (MallaFondo* const malla = fondo ? fondo->GetMalla() : nullptr)
    flujo.Campos(malla->visibles, malla->alFondo);

  if (Escenario* const suelo = mundo ? mundo->GetEscenario(indice) : nullptr)
    for (Sector& s : suelo->Sectores())
      if (s.suelo >= TipoSuelo::Agua) flujo.Campo(s.corriente);
}
