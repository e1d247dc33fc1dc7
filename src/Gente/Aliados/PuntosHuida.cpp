#include "Gente/Aliados/PuntosHuida.h"

#include "Base/utils/Informe.h"
#include "Mision/Intendencia/LecturaReglas.h"
#include "Mundo/Geometria/GeometriaMundo.h"
#include "Mundo/Geometria/PosicionNombrada.h"
#include "Mundo/Mundo.h"
#include "Mundo/Suelo/Escenario.h"

bool PuntosHuida::Lee(const ElementoNotacion& seccion) {
  for (const ElementoNotacion& e : Elementos(seccion.GetHijo("PUNTOS_HUIDA_DISIMULO"))) {
    const Escenario* escenario = mundo->BuscaEscenarioPorNombre(e.GetCadena("ESC"));
    const Vector3 punto = e.GetVector3("XYZ");
    disimulo.push_back({punto, escenario ? escenario->GetSectorBajoPunto(punto) : nullptr});
  }
  const ElementoNotacion* gestor = seccion.GetHijo("GESTOR_PUNTOS_HUIDA_DENTRO_DEL_MAPA");
  if (!gestor) return true;
  for (const ElementoNotacion& nombre : Elementos(gestor->GetHijo("POSICIONES")))
    if (PosicionNombrada* posicion = mundo->Geometria().posiciones.BuscaPosicion(nombre.ComoTexto()))
      dentroDelMapa.push_back(posicion);
    else
      AvisaSiFalta(false, "GESTOR_PUNTOS_HUIDA_DENTRO_DEL_MAPA", "position", nombre.ComoTexto());
  return gestor->Tiene("POSICIONES");
}
