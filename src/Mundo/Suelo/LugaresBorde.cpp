#include "Mundo/Suelo/LugaresBorde.h"

#include <algorithm>

#include "Base/utils/Distancia.h"
#include "Base/utils/Matematica.h"
#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Suelo/Geometria.h"
#include "Mundo/Suelo/Sector.h"

namespace {

// The point of the edge nearest to p that keeps this distance from both ends; the middle of a short edge.
Punto2 PuntoConMargen(const BordeSector& borde, Punto2 p, float margen) {
  const float largo = Longitud(borde.direccion);
  if (largo <= 2 * margen) return *borde.inicio + borde.direccion * 0.5f;
  const float t = Distancia(*borde.inicio, borde.PuntoMasCercano(p)) / largo;
  return *borde.inicio + borde.direccion * std::clamp(t, margen / largo, 1 - margen / largo);
}

LugarBorde LugarDentro(const BordeSector& borde, Punto2 p, float profundidad) {
  const Punto2 dentro = borde.PuntoInterior(p, profundidad), normal = borde.Normal();
  return {{borde.sector->EnSuelo(dentro), borde.sector}, geometria::Rumbo(normal)};
}

PuntoEnBorde PuntoJuntoA(const BordeSector& borde, const Bicho& quien) {
  const BordeSector& gemelo = *borde.gemelo;
  const Punto2 p = gemelo.PuntoMasCercano({quien.GetPosicion().x, quien.GetPosicion().y});
  const float largo = Longitud(gemelo.direccion);
  const float t = largo > 0 ? Distancia(*gemelo.inicio, p) / largo : 0;
  return {borde.gemelo, {p.x, p.y, gemelo.alturaInicio + (gemelo.alturaFin - gemelo.alturaInicio) * t}};
}

}  // namespace

std::optional<LugarBorde> PuntoDesplegarEscala(const BordeSector& borde, Punto2 p) {
  constexpr float kMargen = 10, kProfundidad = 10;
  if (!borde.gemelo || !borde.PuedeDesplegarEscala(p, true)) return std::nullopt;
  const BordeSector* usado = borde.gemelo;
  Punto2 sitio = PuntoConMargen(*usado, p, kMargen);
  if (usado->sector->Es(Sector::kValla)) {  // too narrow to stand in: on its other side
    const Punto2 normal = usado->Normal();
    const Sector::Salida salida = usado->sector->SalidaRayo(sitio, normal);
    if (!salida.borde || !salida.borde->gemelo) return std::nullopt;
    sitio = sitio + normal * salida.t;
    usado = salida.borde->gemelo;
  }
  return LugarDentro(*usado, sitio, kProfundidad);
}

std::optional<LugarBorde> PuntoColgarGancho(const BordeSector& borde, Punto2 p) {
  constexpr float kMargen = 6, kProfundidad = 12;
  if (!borde.gemelo || !borde.PuedeColgarGancho(p, true)) return std::nullopt;
  return LugarDentro(borde, PuntoConMargen(borde, p, kMargen), kProfundidad);
}

bool DespliegaEscala(const BordeSector& borde, Bicho& quien, Bicho& escala, Punto2 p) {
  const bool esEscala = escala.tipo == TipoBicho::ESCALA || escala.tipo == TipoBicho::ESCALA_ENROLLABLE ||
                        escala.tipo == TipoBicho::ESCALA_SABANA;
  if (!esEscala || !borde.gemelo || !borde.PuedeDesplegarEscala(p, true)) return false;
  PuntoEnBorde punto = PuntoJuntoA(borde, quien);
  escala.Mensaje(CodigoMensaje::ESCALA_EN_BORDE, punto);
  escala.Mensaje(CodigoMensaje::DESPLIEGA_ESCALA, quien);
  return true;
}

static bool MandaGancho(const BordeSector& borde, Bicho& quien, Bicho& gancho, CodigoMensaje accion) {
  if (gancho.tipo != TipoBicho::GANCHO || !borde.gemelo) return false;
  PuntoEnBorde punto = PuntoJuntoA(borde, quien);
  gancho.Mensaje(CodigoMensaje::GANCHO_A_BORDE, punto);
  gancho.Mensaje(accion, quien);
  return true;
}

bool CuelgaGancho(const BordeSector& borde, Bicho& quien, Bicho& gancho) {
  const Vector3& p = quien.GetPosicion();
  return borde.PuedeColgarGancho({p.x, p.y}, true) &&
         MandaGancho(borde, quien, gancho, CodigoMensaje::LANZA_GANCHO);
}

bool CuelgaGanchoSinPrueba(const BordeSector& borde, Bicho& quien, Bicho& gancho) {
  return MandaGancho(borde, quien, gancho, CodigoMensaje::DESCUELGA_CUERDA);
}
