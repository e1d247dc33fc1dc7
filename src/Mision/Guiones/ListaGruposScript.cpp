#include "Mision/Guiones/ListaGruposScript.h"

#include "Base/utils/GestorNotacion.h"
#include "Base/utils/Informe.h"
#include "Mundo/Bicho/Bicho.h"
#include "Mundo/SeccionMundo.h"

bool ListaGruposScript::Lee(const SeccionMundo& seccion, bool trasCarga) {
  if (const std::string nombre = seccion.Mision().GetCadena("FILE_GRUPOS_SCRIPT"); !nombre.empty()) {
    const std::string fichero = std::string(seccion.Carpeta()) + nombre;
    if (const auto arbol = gestorNotacion->CargaFichero(fichero)) {
      const ElementoNotacion* definicion = arbol->Raiz().GetHijo("GRUPOS_SCRIPT");
      return LeeGrupos(definicion ? *definicion : arbol->Raiz(), trasCarga);
    }
    Informa(Gravedad::Error,
            "%s: the file of the script groups is missing or damaged; the mission's own are taken",
            fichero.c_str());
  }
  const ElementoNotacion* definicion = seccion.Mision().GetHijo("GRUPOS_SCRIPT");
  return !definicion || LeeGrupos(*definicion, trasCarga);
}

bool ListaGruposScript::LeeGrupos(const ElementoNotacion& definicion, bool trasCarga) {
  const ElementoNotacion* lista = definicion.GetHijo("LISTA_GRUPOS");
  if (!lista || definicion.Tiene("DESACTIVAR_GRUPOS")) return true;
  ErrorScript error;
  if (!Declara(definicion, error)) {
    Informa(Gravedad::Error, "script groups: %s", error.Texto());
    grupos.clear();
    return false;
  }
  for (GrupoScript& grupo : grupos)
    if (!grupo.LeeEnlaces(*lista->GetHijoPorIndice(grupo.Numero()), trasCarga, error)) {
      Informa(Gravedad::Error, "script group %s: %s; the mission goes on without any group",
              grupo.Nombre().c_str(), error.Texto());
      grupos.clear();
      return true;
    }
  for (GrupoScript& grupo : grupos) grupo.ResuelveReferencias(trasCarga);
  return true;
}

// Everything that scripts may name.
bool ListaGruposScript::Declara(const ElementoNotacion& definicion, ErrorScript& error) {
  if (!variables.Declara(definicion.GetHijo("VARIABLES"), error)) return false;
  for (const ElementoNotacion& e : Elementos(definicion.GetHijo("LISTA_GRUPOS"))) {
    GrupoScript& grupo = grupos.emplace_back(static_cast<int32_t>(grupos.size()), variables);
    if (!grupo.Lee(e, error)) return error.En("group", std::to_string(grupos.size()));
    if (BuscaGrupo(grupo.Nombre()) != &grupo) return error.Falla("two groups are called", grupo.Nombre());
  }
  for (const ElementoNotacion& par : Elementos(definicion.GetHijo("VAR_EVENTOS"))) {
    if (variables.GetTipoPorNombre(TextoEn(par, 1)) != TipoScript::Bool)
      return error.Falla("VAR_EVENTOS: there is no TDS_BOOL variable", TextoEn(par, 1));
    eventos.push_back({EventoDe(TextoEn(par, 0)), variables.BuscaIndice(TextoEn(par, 1))});
  }
  return true;
}

void ListaGruposScript::Serializa(FlujoMemoria& flujo) {
  flujo.Elemento("script groups");
  variables.Serializa(flujo);
  // A load passes over somebody who isn't there, for whose sake the mission had to start without any group.
  bool ninguno = grupos.empty();
  flujo.Campo(ninguno);
  if (ninguno) grupos.clear();
  SerializaFilas(flujo, grupos, [&flujo](GrupoScript& grupo) { grupo.Serializa(flujo); });
}

void ListaGruposScript::Actualiza() {
  for (GrupoScript& grupo : grupos) grupo.Actualiza();
}

void ListaGruposScript::AlEvento(EventoMision evento) {
  for (GrupoScript& grupo : grupos) grupo.AlEvento(evento);
  for (const EventoLigado& ligado : eventos)
    if (ligado.evento == evento) variables.Asigna(ligado.variable, ContenedorDato::De(true));
}

GrupoScript* ListaGruposScript::BuscaGrupo(std::string_view nombre) {
  return GetGrupo(IndiceSinCaja(grupos, Nombre32(nombre), &GrupoScript::Nombre));
}

GrupoScript* ListaGruposScript::GrupoDeMiembro(const EntidadBase* quien) {
  for (GrupoScript& grupo : grupos)
    if (grupo.miembros.EsMiembro(quien)) return &grupo;
  return nullptr;
}

void ListaGruposScript::CambiaDeGrupo(Bicho& bicho, std::string_view nombre) {
  if (GrupoScript* suyo = GrupoDeMiembro(&bicho)) suyo->miembros.Quita(&bicho);
  if (GrupoScript* nuevo = BuscaGrupo(nombre)) nuevo->miembros.AnadeBicho(bicho);
}

void ListaGruposScript::TrasladaMiembros(std::string_view destino, std::string_view origen) {
  GrupoScript *a = BuscaGrupo(destino), *de = BuscaGrupo(origen);
  if (!a || !de) return;
  const auto todos = de->miembros.Todos();
  for (const ReferenciaMiembro& miembro : std::vector(todos.rbegin(), todos.rend()))
    if (miembro.EstaDisponible()) {
      de->miembros.Quita(miembro.GetObjeto());
      a->miembros.Anade(miembro);
    }
}
