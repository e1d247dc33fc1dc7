#include "Mision/Guiones/ListaMiembrosGrupo.h"

#include <algorithm>

#include "Mision/Guiones/GrupoScript.h"
#include "Mision/Intendencia/ReglasMision.h"
#include "Mundo/Geometria/PosicionNombrada.h"
#include "Mundo/Mundo.h"

namespace {

bool Pasa(const ReferenciaMiembro* miembro, uint32_t filtro) {
  const EstadoScriptMiembro* estado = miembro ? miembro->GetEstado() : nullptr;
  return estado && (!(filtro & CriterioSeleccion::kDisponibles) || estado->activo) &&
         (!(filtro & CriterioSeleccion::kSinScript) || !estado->actual) &&
         (!(filtro & CriterioSeleccion::kEnJuego) || !miembro->EstaFueraDeJuego());
}

}  // namespace

void ListaMiembrosGrupo::Lee(const ElementoNotacion* tokens) {
  for (const ElementoNotacion& token : Elementos(tokens)) {
    mundo->AvisaSiFaltaBicho("GRUPOS_SCRIPT", token.ComoTexto());
    if (Bicho* bicho = mundo->BuscaBichoPorToken(token.ComoTexto())) AnadeBicho(*bicho);
  }
}

void ListaMiembrosGrupo::Serializa(FlujoMemoria& flujo) {
  miembros.resize(flujo.Cuenta(miembros.size(), 2 * sizeof(uint32_t)));
  for (ReferenciaMiembro& miembro : miembros) miembro.Serializa(flujo);
}

void ListaMiembrosGrupo::Anade(const ReferenciaMiembro& miembro) {
  if (!EsMiembro(miembro.GetObjeto())) miembros.push_back(miembro);
}

void ListaMiembrosGrupo::Quita(const EntidadBase* quien) {
  if (const ReferenciaMiembro* miembro = Busca(quien))
    miembros.erase(miembros.begin() + (miembro - miembros.data()));
}

const ReferenciaMiembro* ListaMiembrosGrupo::Busca(const EntidadBase* quien) const {
  const auto miembro = std::ranges::find(miembros, quien, &ReferenciaMiembro::GetObjeto);
  return quien && miembro != miembros.end() ? &*miembro : nullptr;
}

std::vector<ReferenciaMiembro> ListaMiembrosGrupo::PorDistancia(const Vector3& punto) const {
  std::vector<ReferenciaMiembro> orden = miembros;
  std::ranges::stable_sort(
      orden, {}, [&](const ReferenciaMiembro& m) { return LongitudCuadrada(m.GetLugar().punto - punto); });
  return orden;
}

std::vector<ReferenciaMiembro> ListaMiembrosGrupo::Selecciona(const CriterioSeleccion& c,
                                                              const Bicho* pregunta) const {
  const int64_t cuantos = c.cuantos == CriterioSeleccion::kTodos ? std::ssize(miembros) : c.cuantos;
  const bool invertir = c.filtro & CriterioSeleccion::kInvertir;
  std::vector<ReferenciaMiembro> elegidos;
  const auto elige = [&](const std::vector<ReferenciaMiembro>& candidatos, auto cumple) {
    for (const ReferenciaMiembro& m : candidatos)
      if (std::ssize(elegidos) < cuantos && (Pasa(&m, c.filtro) && cumple(*m.GetEstado())) != invertir)
        elegidos.push_back(m);
  };
  const auto todos = [](const EstadoScriptMiembro&) { return true; };

  using Clase = CriterioSeleccion::Clase;
  switch (c.clase) {
    case Clase::Cualquiera: elige(miembros, todos); break;
    case Clase::Bicho:
    case Clase::Miembro:
      if (Pasa(Busca(c.miembro.GetObjeto()), c.filtro)) elegidos.push_back(c.miembro);
      break;
    case Clase::ConActitud:
      // Whoever has just been given a script has only stopped for it.
      elige(miembros, [&](const auto& e) {
        return c.actitud == Actitud::Ninguna || (e.actitud == c.actitud && e.lanzado != mundo->Tick());
      });
      break;
    case Clase::ConScript:
      elige(miembros, [suyo = grupo.BuscaScript(c.script)](const auto& e) { return e.actual == suyo; });
      break;
    case Clase::MasCercanoAMi:
      if (pregunta) elige(PorDistancia(pregunta->GetPosicion()), todos);
      break;
    case Clase::MasCercanoAPos: elige(PorDistancia(c.punto), todos); break;
    case Clase::OcupaPosicion:
      for (const PosicionNombrada* posicion : c.posiciones)
        if (Bicho* ocupante = posicion->Ocupante();
            ocupante && elegidos.empty() && Pasa(Busca(ocupante), c.filtro) != invertir)
          elegidos.emplace_back(*ocupante);
      break;
  }

  if (c.filtro & CriterioSeleccion::kRellenar)
    for (const ReferenciaMiembro& m : miembros)
      if (std::ssize(elegidos) < cuantos &&
          Pasa(&m, CriterioSeleccion::kDisponibles | CriterioSeleccion::kSinScript) &&
          std::find(elegidos.begin(), elegidos.end(), m) == elegidos.end())
        elegidos.push_back(m);
  return elegidos;
}

int32_t ListaMiembrosGrupo::CuentaEnCombate() const {
  return static_cast<int32_t>(std::ranges::count(miembros, false, &ReferenciaMiembro::EstaFueraDeJuego));
}

int32_t ListaMiembrosGrupo::CuentaEnCombateNoAmordazados() const {
  return static_cast<int32_t>(std::ranges::count_if(
      miembros, [](const auto& m) { return !m.EstaFueraDeJuego() && !m.EstaAmordazado(); }));
}

bool ListaMiembrosGrupo::TodosEnZona(int fila) const {
  return std::ranges::all_of(miembros, [fila](const ReferenciaMiembro& m) {
    return !m.EstaDisponible() || (m.GetBicho() && mundo->Reglas().zonas.BichoEnZona(m.GetBicho(), fila));
  });
}

ReferenciaMiembro ListaMiembrosGrupo::MasCercano(const Vector3& punto) const {
  for (const ReferenciaMiembro& miembro : PorDistancia(punto))
    if (!miembro.EstaFueraDeJuego()) return miembro;
  return {};
}

bool ListaMiembrosGrupo::OcupaEnJuego(const EntidadBase* quien) const {
  const ReferenciaMiembro* miembro = Busca(quien);
  return Pasa(miembro, CriterioSeleccion::kDisponibles) && miembro->EstaDisponible();
}
