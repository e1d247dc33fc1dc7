#include "Cuerpo/Escena/ControladorLimites3D.h"

#include <algorithm>

#include "Base/utils/ElementoNotacion.h"
#include "Medios/EngineGrafico/NivelesZoom.h"
#include "Medios/EngineGrafico/ProyeccionVista.h"
#include "Mundo/Suelo/Geometria.h"

namespace {

using Clase = EncierroCamara::Clase;

std::optional<CajaLimiteCamara> LeeCaja(const ElementoNotacion* e) {
  const std::vector<Vector3> puntos = e ? e->ComoPuntos3() : std::vector<Vector3>();
  if (puntos.size() == 2) return CajaLimiteCamara::Entre(puntos[0], puntos[1]);
  CajaLimiteCamara caja;
  if (puntos.size() != caja.esquinas.size()) return std::nullopt;
  std::ranges::copy(puntos, caja.esquinas.begin());
  return caja;
}

}  // namespace

bool ControladorLimites3D::Lee(const ElementoNotacion& escenario) {
  const ElementoNotacion* const e = escenario.GetHijo("CONTROLADOR_LIMITES_3D");
  if (!e) return true;
  estandar = e->GetBool("USA_STANDARD");
  if (const ElementoNotacion* const pivote = e->GetHijo("PIVOTADO3D")) {
    const std::string tipo = pivote->GetCadena("TIPO");
    clase = Clase::Caja;
    if (IgualSinCaja(tipo, "TIENDE_A_POSGIRO")) {
      clase = Clase::TiendeAGiro;
      parametro = kZoomMenor;
    } else if (IgualSinCaja(tipo, "LIMITE_CIRCULAR")) {
      clase = Clase::Circulo;
      parametro = pivote->GetReal("RADIO", 1);
    } else if (IgualSinCaja(tipo, "POLILINEA")) {
      if (const ElementoNotacion* const puntos = pivote->GetHijo("PUNTOS")) polilinea = puntos->ComoPuntos3();
      if (polilinea.size() > 1) clase = Clase::Polilinea;
    }
  } else if (!estandar) {
    return false;
  }
  if (!e->Tiene("CAJA_LIMITE_3D") && !estandar && clase != Clase::Polilinea) return false;
  caja = LeeCaja(e->GetHijo("CAJA_LIMITE_3D"));
  cajaZoomMaximo = LeeCaja(e->GetHijo("CAJA_ZOOM_MAXIMO_3D"));
  return true;
}

std::optional<Vector3> ControladorLimites3D::Pivote(const ProyeccionVista& vista, Punto2 centro,
                                                    const std::optional<Vector3>& giro) const {
  if (clase == Clase::TiendeAGiro && giro) return vista.DesproyectaAltura(centro, giro->z);
  std::optional<Vector3> mejor;
  float distancia = 0;
  for (size_t i = 1; clase == Clase::Polilinea && i < polilinea.size(); ++i) {
    const Vector3 &a = polilinea[i - 1], &b = polilinea[i];
    const auto cercano = geometria::MasCercanoDeSegmento(vista.Proyecta(a), vista.Proyecta(b), centro);
    if (mejor && cercano.distancia >= distancia) continue;
    distancia = cercano.distancia;
    mejor = vista.DesproyectaAltura(cercano.punto, (a.z + b.z) / 2);
  }
  return mejor;
}

EncierroCamara ControladorLimites3D::EnVista(const ProyeccionVista& vista, const CajaLimiteCamara& suelo,
                                             const std::optional<Vector3>& giro) const {
  const CajaLimiteCamara& alrededor = caja ? *caja : suelo;
  EncierroCamara encierro;
  encierro.caja = alrededor.EnVista(vista);
  encierro.clase = clase;
  encierro.parametro = parametro;
  if (giro) {
    encierro.giro = vista.Proyecta(*giro);
    encierro.enteroHasta = (cajaZoomMaximo ? *cajaZoomMaximo : alrededor).EnVistaQueGira(vista, *giro);
  }
  for (const Vector3& p : polilinea) encierro.polilinea.push_back(vista.Proyecta(p));
  return encierro;
}
