#include "Mundo/Geometria/ZonaAvisoAtropello.h"

#include <algorithm>

#include "Base/utils/ElementoNotacion.h"
#include "Base/utils/FlujoMemoria.h"
#include "Base/utils/Poligono.h"
#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Suelo/Escenario.h"
#include "Mundo/Suelo/Geometria.h"

bool ZonaAvisoAtropello::Cuadrilatero::Valido() const {
  return std::ranges::all_of(salidas,
                             [](PuntoEntero2 s) { return s.x >= 0 && s.x < 4 && s.y >= 0 && s.y < 4; });
}

bool ZonaAvisoAtropello::Lee(const ElementoNotacion& motor) {
  const auto lee = [&](Cuadrilatero& lado, std::string_view claveVertices, std::string_view claveSalidas) {
    const ElementoNotacion *vertices = motor.GetHijo(claveVertices), *salidas = motor.GetHijo(claveSalidas);
    if (!vertices || vertices->NumHijos() != 4 || !salidas || salidas->NumHijos() != 2) return false;
    for (int i = 0; Punto2 & v : lado.vertices) v = vertices->GetHijoPorIndice(i++)->ComoPunto2();
    for (int i = 0; PuntoEntero2 & s : lado.salidas) s = salidas->GetHijoPorIndice(i++)->ComoPuntoEntero2();
    return lado.Valido();
  };
  return lee(lados[kDelante], "ZONA_AVISO_ATROPELLO_DELANTE", "ARISTAS_ESCAPE_DELANTE") &&
         lee(lados[kDetras], "ZONA_AVISO_ATROPELLO_DETRAS", "ARISTAS_ESCAPE_DETRAS");
}

void ZonaAvisoAtropello::Serializa(FlujoMemoria& flujo) {
  for (Cuadrilatero& lado : lados) {
    for (Punto2& v : lado.vertices) flujo.Campo(v);
    for (PuntoEntero2& s : lado.salidas) flujo.Campo(s);
    if (!lado.Valido()) flujo.Falla("a warning zone with a side that it hasn't");
  }
}

std::vector<Punto2> ZonaAvisoAtropello::Coloca(Lado lado, Punto2 posicion, Angulo angulo) const {
  return poligono::Coloca(lados[lado].vertices, posicion, angulo);
}

Vector3 ZonaAvisoAtropello::PuntoEscape(Lado lado, std::span<const Punto2> colocada,
                                        const Bicho& bicho) const {
  const Vector3& p = bicho.GetPosicion();
  std::optional<geometria::Cercano> mejor;
  for (const PuntoEntero2 salida : lados[lado].salidas) {
    const Punto2 a = colocada[static_cast<size_t>(salida.x)], b = colocada[static_cast<size_t>(salida.y)];
    geometria::Cercano cercano = geometria::MasCercanoDeRecta(a, b, EnPlanta(p));
    cercano.punto = a + (b - a) * std::clamp(cercano.t, 0.1f, 0.9f);
    if (!mejor || cercano.distancia < mejor->distancia) mejor = cercano;
  }
  const Vector3 meta{mejor->punto.x, mejor->punto.y, 0};
  const PasoRecto paso = Escenario::PasoRectoPosible(p, meta, bicho.GetSector(), {});
  return paso ? paso.sector->EnSuelo(mejor->punto) : meta;
}
