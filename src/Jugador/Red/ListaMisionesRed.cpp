#include "Jugador/Red/ListaMisionesRed.h"

#include <algorithm>

#include "Base/utils/GestorNotacion.h"
#include "Base/utils/SistemaFicheros.h"
#include "Base/utils/TablaCadenas.h"
#include "Mundo/Perfiles/GestorPerfiles.h"
#include "Mundo/Perfiles/ListaMisiones.h"
#include "Mundo/Perfiles/Perfil.h"

void ListaMisionesRed::Lee() {
  constexpr std::string_view kFichero = "DATA\\MISIONES\\MisionesRed.dat";
  misiones.clear();
  const auto arbol =
      sistemaFicheros->Longitud(kFichero) < 0 ? nullptr : gestorNotacion->CargaFichero(kFichero);
  for (int i = 0; arbol && i < arbol->Raiz().NumHijos(); ++i) {
    const ElementoNotacion& e = *arbol->Raiz().GetHijoPorIndice(i);
    MisionRed& m = misiones.emplace_back();
    m.mision = {e.GetCadena("MIS"), e.GetCadena(e.Tiene("DIR") ? "DIR" : "MIS")};
    m.campana = e.GetCadena("CAMPAIGN");
    m.titulo = tablaCadenas->GetTextoO(e.GetCadena("HTIT"), m.mision.nombre);
    m.siempre = e.GetEntero("SIEMPRE") != 0;
    if (IgualSinCaja(e.GetCadena("TIPO"), "COOPERATIVA")) m.tipo = TipoMisionRed::Cooperativa;
    if (IgualSinCaja(e.GetCadena("TIPO"), "VERSUS")) m.tipo = TipoMisionRed::Versus;
  }
}

void ListaMisionesRed::ActualizaDisponibles() {
  const ListaMisiones& campana = gestorPerfiles->Misiones();
  const ProgresoPerfil* const progreso = perfil->GetProgreso();
  for (MisionRed& m : misiones) {
    const FichaMision* const ficha = campana.GetMision(campana.IndiceDe(m.mision));
    const ProgresoMision* const suya = progreso ? progreso->BuscaMision(m.mision) : nullptr;
    m.disponible = m.siempre || !ficha || ficha->tipo == TipoMision::Tutorial ||
                   (suya && suya->estado.Actual() == EstadoMision::Alcanzada);
  }
}
