/*
 * Loads a model with its animations and, from a notation file, up to five tables that swap its
 * materials. Each Renderiza moves the animator on, poses and transforms the model, and encodes
 * what the canvas holds as a new picture. PonAspecto only stores which table the next Renderiza
 * takes.
 */
#include "Medios/EngineGrafico/CaraAnimada3d.h"

#include <numeric>
#include <string>

#include "Base/utils/GestorNotacion.h"
#include "Base/utils/Matematica.h"
#include "Medios/EngineGrafico/LienzoModelo.h"
#include "Medios/EngineGrafico/ProyeccionVista.h"
#include "Medios/LibreriaGrafica/BufferRaster.h"

namespace {

std::shared_ptr<GEDatosAnimacion3d> CargaModelo(std::string_view nombre) {
  auto datos = std::make_shared<GEDatosAnimacion3d>();
  datos->Carga("DATA\\ANIMS\\ABI\\" + std::string(nombre) + ".ABI");
  return datos;
}

}  // namespace

CaraAnimada3d::CaraAnimada3d(std::string_view modelo) : animador(CargaModelo(modelo)) {
  if (animador.Datos().Cargado()) LeeAspectos("DATA\\ANIMS\\" + std::string(modelo) + ".FAC");
}

void CaraAnimada3d::LeeAspectos(std::string_view fichero) {
  const auto arbol = gestorNotacion->CargaFichero(fichero);
  const ElementoNotacion* const lista = arbol ? arbol->Raiz().GetHijo("ASPECTOS") : nullptr;
  const GEModelo3d& modelo = animador.Datos().modelo;
  for (int i = 0; lista && i < lista->NumHijos() && aspectos.size() < kMaxAspectos; ++i) {
    // Starts as the identity, so a material that no pair names stays itself: with 4 materials and
    // a pair from 1 to 3, the table ends as 0, 3, 2, 3.
    std::vector<int>& tabla = aspectos.emplace_back(static_cast<size_t>(modelo.materiales->NumMateriales()));
    std::iota(tabla.begin(), tabla.end(), 0);
    const ElementoNotacion* const pares = lista->GetHijoPorIndice(i)->GetHijo("TRADUCCIONES");
    for (int k = 0; pares && k < pares->NumHijos(); ++k) {
      const ElementoNotacion& par = *pares->GetHijoPorIndice(k);
      if (par.NumHijos() < 2) continue;
      const int de = modelo.BuscaMaterial(par.GetHijoPorIndice(0)->ComoTexto()),
                a = modelo.BuscaMaterial(par.GetHijoPorIndice(1)->ComoTexto());
      if (de >= 0 && a >= 0) tabla[static_cast<size_t>(de)] = a;
    }
  }
}

bool CaraAnimada3d::PonAspecto(int i) {
  // A negative number becomes a huge size_t, so one comparison rejects both ends.
  if (static_cast<size_t>(i) >= kMaxAspectos) return false;
  aspecto = static_cast<size_t>(i);
  return true;
}

std::shared_ptr<const Grafico> CaraAnimada3d::Renderiza(float escala) {
  animador.Avanza(1);
  animador.AvanzaFundido();
  // A copy, so the scale and the table set here don't stay with the animator.
  ParametrosDibujo3d p = animador.parametros;
  p.escala = escala;
  p.otrosMateriales = aspecto < aspectos.size() ? &aspectos[aspecto] : nullptr;

  const GEModelo3d& modelo = animador.Datos().modelo;
  const ProyeccionVista deFrente(mates::DeGrados(90), 0);
  PosePartes3d pose;
  VerticesVista3d vertices;
  LienzoModelo lienzo;
  // The order matters: each step fills what the next one reads. A failure gives null, though the
  // animation has already moved on.
  if (!modelo.Posa(p, pose, nullptr, p.fila) || !modelo.Transforma(pose, vertices, p.fila, deFrente) ||
      !lienzo.AjustaACaja(vertices.caja))
    return nullptr;
  modelo.Dibuja(p, vertices, nullptr, lienzo);
  auto grafico = std::make_shared<BufferRaster>();
  lienzo.Codifica(*grafico, 0);
  return grafico;
}
