#include "Medios/EngineGrafico/ZonaVistaAdicional.h"

#include "Base/utils/ElementoNotacion.h"
#include "Base/utils/FicheroAPrueba.h"
#include "Base/utils/Informe.h"
#include "Base/utils/Matematica.h"
#include "Base/utils/Poligono.h"
#include "Medios/EngineGrafico/ProyeccionVista.h"

ZonaVistaAdicional ZonaVistaAdicional::Lee(const ElementoNotacion& e) {
  ZonaVistaAdicional z;
  if (e.Tiene("ANGULOS_VISIBLE")) {
    const Punto2 grados = e.GetPunto2("ANGULOS_VISIBLE");
    z.giros = {mates::DeGrados(grados.x), mates::DeGrados(grados.y)};
  }
  if (const auto* recta = e.GetHijo("RECTA_SEPARADORA"); recta && recta->NumHijos() == 2)
    z.separador = {recta->GetHijoPorIndice(0)->ComoPunto2(), recta->GetHijoPorIndice(1)->ComoPunto2()};
  if (e.Tiene("RANGO_ZETAS")) {
    const Punto2 rango = e.GetPunto2("RANGO_ZETAS");
    z.alturas = {rango.x, rango.y};
  }
  bool alguno = false;
  const auto* zonas = e.GetHijo("ZONASELECCION");
  for (int i = 0; zonas && i < zonas->NumHijos(); ++i) {
    const auto& zona = *zonas->GetHijoPorIndice(i);
    const auto camara = static_cast<size_t>(zona.GetEntero("VISTA", -1));
    const auto* poligono = zona.GetHijo("POLY");
    if (camara >= kCamaras || !poligono) continue;
    z.poligonos[camara] = poligono->ComoPuntos2();
    alguno |= !z.poligonos[camara].empty();
  }
  z.decidePoligono = alguno && e.GetBool("ZONA_SELECCION_DETERMINA_VISIBILIDAD");
  if (!z.decidePoligono && z.separador.has_value() != z.alturas.has_value())
    Informa(Gravedad::Aviso, "ADICIONALES: RECTA_SEPARADORA and RANGO_ZETAS only count together%s",
            LineasDe(z.separador ? "RECTA_SEPARADORA" : "RANGO_ZETAS").c_str());
  return z;
}

bool ZonaVistaAdicional::SeVeDesde(Angulo giro) const {
  return !giros || mates::EnArco(giro, giros->first, giros->second);
}

bool ZonaVistaAdicional::SeVe(const Vector3& p, const ProyeccionVista& proyeccion, int camara) const {
  if (!decidePoligono) {
    if (!separador || !alturas) return true;
    if (p.z < alturas->first || p.z > alturas->second) return false;
  } else if (const auto i = static_cast<size_t>(camara); i < kCamaras && !poligonos[i].empty()) {
    return poligono::Contiene(poligonos[i], proyeccion.Proyecta(p));
  }
  if (!separador) return true;
  const auto [a, b] = *separador;
  return (a.x - b.x) * (p.y - a.y) + (b.y - a.y) * (p.x - a.x) >= 0;
}
