// Puts right a place where a creature may not stand.
#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Caminos/Medidas.h"
#include "Mundo/Caminos/Orillas.h"
#include "Mundo/Caminos/Transitabilidad.h"
#include "Mundo/Suelo/Escenario.h"
#include "Mundo/Suelo/FormaSimple.h"
#include "Mundo/Suelo/Geometria.h"

namespace {

// Where a ray from inside leaves the outline.
std::optional<Punto2> SalidaDeContorno(std::span<const Punto2> contorno, Punto2 desde, Punto2 direccion) {
  for (size_t i = 0; i < contorno.size(); ++i)
    if (const auto corte =
            geometria::CortaRayo(contorno[i], contorno[(i + 1) % contorno.size()], desde, direccion))
      return corte->punto;
  return std::nullopt;
}

}  // namespace

std::optional<PosicionMundo> CorrigePosicionEnSectorPisable(const PosicionMundo& pedida, const Bicho& bicho,
                                                            Movilidad clase, uint32_t flags) {
  if (!pedida.sector) return std::nullopt;
  const auto pisable = [&](const Sector& sector) { return PuedePisarSector(&sector, bicho, clase, flags); };
  std::optional<PosicionMundo> lugar;
  if (pisable(*pedida.sector))
    lugar = pedida;
  else if (bicho.estadoFisico != EstadoFisico::Nadando)
    lugar = PuntoTrasBordeMasCercano(pedida, pisable);
  if (!lugar && bicho.GetSector() && bicho.GetSector()->escenario == pedida.sector->escenario)
    lugar = PasoRectoHastaPisable(bicho.GetLugar(), pedida.punto, pisable);

  const ObstaculoSector* obstaculo =
      lugar ? lugar->sector->GetObstaculoEnPunto(EnPlanta(lugar->punto)) : nullptr;
  if (!obstaculo) return lugar;
  return SalidaDeObstaculo(*lugar, 1, *obstaculo->GetVolumen(), obstaculo->GetColocacion(), 1, clase);
}

// The shortest way out, else those that differ least from it, to one side and to the other.
std::optional<PosicionMundo> SalidaDeObstaculo(const PosicionMundo& desde, float radio,
                                               const FormaSimple& forma, const Colocacion& donde,
                                               float margen, Movilidad clase,
                                               const RequisitosSector* requisitos) {
  constexpr int kDirecciones = 181;
  constexpr Angulo kPaso = mates::DeGrados(2);
  if (!desde.sector) return std::nullopt;
  const Punto2 p = EnPlanta(desde.punto), empuje = VectorEmpujeForma(p, radio, forma, donde, margen);
  const auto prueba = [&](Punto2 q) -> std::optional<PosicionMundo> {
    Sector* sector = desde.sector->escenario->GetSectorDestino3D(p, {q.x, q.y, desde.punto.z}, desde.sector);
    if (!SectorValidoParaMovilidad(clase, sector, requisitos) || sector->GetObstaculoEnPunto(q) ||
        !EscalonAdmisible(sector->GetAltura(q) - desde.sector->GetAltura(p), clase))
      return std::nullopt;
    return PosicionMundo{sector->EnSuelo(q), sector};
  };
  std::optional<PosicionMundo> salida = prueba(p + empuje);
  if (forma.Tipo() != TipoForma::Poligono) return salida;
  for (int i = 1; !salida && i <= kDirecciones; ++i) {
    const Angulo giro = kPaso * static_cast<Angulo>((i + 1) / 2);
    const Punto2 rayo = geometria::PuntoADistancia({}, 1, geometria::Rumbo(empuje) + (i % 2 ? giro : -giro));
    if (const auto corte = SalidaDeContorno(static_cast<const FormaPoligono&>(forma).EnMundo(donde), p, rayo))
      salida = prueba(*corte + rayo * margen);
  }
  return salida;
}
