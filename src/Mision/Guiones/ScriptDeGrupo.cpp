#include "Mision/Guiones/ScriptDeGrupo.h"

#include "Base/utils/FicheroAPrueba.h"
#include "Base/utils/Informe.h"
#include "Base/utils/SerializaIndice.h"
#include "Mision/Guiones/ListaGruposScript.h"
#include "Mision/Intendencia/ReglasMision.h"
#include "Mundo/Bicho/Avisos/Vista.h"
#include "Mundo/Mundo.h"

namespace {

struct FilaOrdenGrupo {
  std::string_view nombre;
  size_t argumentos;  // that it can't do without
};
// In the order of their codes.
constexpr auto kOrdenes = std::to_array<FilaOrdenGrupo>({
    {"GOTO", 1},
    {"GOSUB", 1},
    {":", 1},
    {"//", 0},
    {"RETURN", 0},
    {"ESPERAR_TIEMPO", 1},
    {"ESPERAR_INFINITO", 0},
    {"ESPERAR_CONDICION", 1},
    {"LANZAR_SCRIPT", 1},
    {"FINALIZAR_SCRIPT", 1},
    {"LANZAR_EVENTO", 1},
    {"ON_GOTO", 1},
    {"ON_GOSUB", 1},
    {"FIN", 0},
    {"BREAKPOINT", 0},
    {"GLOG", 1},
    {"ACTIVA_FLAGS", 1},
    {"DESACTIVA_FLAGS", 1},
    {"ENGANCHA_VISOR_EN_BICHO", 2},
    {"CENTRA_VISOR_EN_POS", 2},
    {"DESENGANCHA_VISOR", 1},
    {"SET_FORMATO_VISORES", 1},
    {"SET_ZOOM_VISOR", 2},
    {"SET_NEXT_CAMARA_VISOR", 1},
    {"SET_PREV_CAMARA_VISOR", 1},
    {"SET_FLAG_INTENDENCIA", 1},
    {"NOTIFICA_APLICACION", 1},
    {"ELIMINA_ON_GOTOGOSUB", 1},
});
static_assert(kOrdenes.size() == OrdenGrupo::ELIMINA_ON_GOTOGOSUB + 1);

bool CompilaOrden(const OrdenEscrita& escrita, const GrupoScript& grupo, bool trasCarga, OrdenGrupo& o,
                  ErrorScript& error) {
  const int32_t codigo = IndiceSinCaja(kOrdenes, escrita.nombre, &FilaOrdenGrupo::nombre);
  if (codigo < 0) return error.Falla("there is no such order" + LineasDe(escrita.nombre));
  const auto& a = escrita.argumentos;
  if (a.size() < FilaEn(kOrdenes, codigo)->argumentos) return error.Falla("there are too few arguments");
  for (const ElementoNotacion* argumento : a)
    if (IndiceSinCaja(kOrdenes, argumento->ComoTexto(), &FilaOrdenGrupo::nombre) >= 0)
      AvisaSiFalta(false, escrita.nombre, "! before", argumento->ComoTexto());
  o.codigo = static_cast<OrdenGrupo::Codigo>(codigo);
  if (!a.empty()) o.texto = a[0]->ComoTexto();
  if (!a.empty() && (o.codigo == OrdenGrupo::ESPERAR_TIEMPO || o.EsDeVisor())) o.numero = a[0]->ComoEntero();

  const auto condicion = [&](size_t i) {
    return i >= a.size() || (!a[i]->EsTexto() && !a[i]->NumHijos()) ||
           o.condicion.emplace().Lee(*a[i], error);
  };
  if (o.EsSalto()) return condicion(1);
  switch (o.codigo) {
    case OrdenGrupo::ESPERAR_CONDICION: return condicion(0);
    case OrdenGrupo::FINALIZAR_SCRIPT: return o.criterio.emplace().Lee(*a[0], error);
    case OrdenGrupo::LANZAR_SCRIPT:
      o.numero = grupo.IndiceScript(o.texto);
      if (o.numero < 0) return error.Falla("the group has no script", o.texto);
      o.siNoElDelScript = a.size() > 2 && a[2]->GetBool("USAR_CRISELBI_SCRIPT_SINO");
      o.aTodaCosta = a.size() > 2 && a[2]->GetBool("EJECUTAR_SCRIPT_A_TODA_COSTA");
      return a.size() < 2 || o.criterio.emplace().Lee(*a[1], error);
    case OrdenGrupo::ACTIVA_FLAGS:
    case OrdenGrupo::DESACTIVA_FLAGS: return grupo.LeeMascaraFlagsPublicos(a[0], o.mascara, error);
    case OrdenGrupo::ENGANCHA_VISOR_EN_BICHO:
      o.bicho = ReferenciaBicho(a[1]->ComoTexto());
      return o.bicho.Resuelve() || trasCarga || error.Falla("nobody is called", o.bicho.Token());
    case OrdenGrupo::CENTRA_VISOR_EN_POS:
      o.punto = PuntoAlPrincipio(*a[1]);
      return ContenedorDato().CompilarLiteral(*a[1], {TipoScript::PosXyzEsc}, error);
    case OrdenGrupo::SET_ZOOM_VISOR: o.zoom = a[1]->ComoReal(); return true;
    case OrdenGrupo::SET_FLAG_INTENDENCIA:
      mundo->Reglas().flags.Indice(o.texto, "script group " + std::string(grupo.Nombre()));
      return true;
    default: return true;
  }
}

void MueveVisor(const OrdenGrupo& o) {
  switch (o.codigo) {
    case OrdenGrupo::SET_FORMATO_VISORES: return ReparteVisores(o.numero);
    case OrdenGrupo::ENGANCHA_VISOR_EN_BICHO: return VisorSigue(o.numero, o.bicho.Get());
    case OrdenGrupo::CENTRA_VISOR_EN_POS: return VisorVeA(o.numero, o.punto);
    case OrdenGrupo::DESENGANCHA_VISOR: return VisorPara(o.numero);
    case OrdenGrupo::SET_ZOOM_VISOR: return VisorPonZoom(o.numero, o.zoom);
    case OrdenGrupo::SET_NEXT_CAMARA_VISOR: return VisorPasaCamara(o.numero, 1);
    case OrdenGrupo::SET_PREV_CAMARA_VISOR: return VisorPasaCamara(o.numero, -1);
    default: return;
  }
}

}  // namespace

bool CondicionGrupo::Lee(const ElementoNotacion& lista, ErrorScript& error) {
  if (ElementoEsNombre(lista, 0, "EVENTO") && lista.NumHijos() >= 2) {
    evento = EventoDe(TextoEn(lista, 1));
    return true;
  }
  if (!ElementoEsNombre(lista, 0, "FLAGS_GRUPO") || lista.NumHijos() < 3)
    return error.Falla("a condition is ( EVENTO name ) or ( FLAGS_GRUPO group ( flags ) )");
  grupo = mundo->Grupos().BuscaGrupo(TextoEn(lista, 1));
  if (!grupo) return error.Falla("there is no group", TextoEn(lista, 1));
  return grupo->LeeMascaraFlagsPublicos(lista.GetHijoPorIndice(2), mascara, error);
}

bool CondicionGrupo::Evalua() const {
  return grupo ? (grupo->flagsPublicos & mascara) == mascara : disparado;
}

bool ScriptDeGrupo::Inicia(const GrupoScript& grupo, const ElementoNotacion& definicion, bool trasCarga,
                           ErrorScript& error) {
  const ElementoNotacion* lista = definicion.GetHijo("ORDENES");
  if (!lista) return error.Falla("ORDENES is missing");
  for (const OrdenEscrita& escrita : SeparaOrdenes(*lista))
    if (!CompilaOrden(escrita, grupo, trasCarga, ordenes.emplace_back(), error))
      return error.En("order", std::to_string(ordenes.size()).append(", ").append(escrita.nombre));
  ordenes.emplace_back();
  contadorDisparosMata = definicion.GetEntero("CONTADOR_DISPAROS_MATA");
  return ResuelveSaltos(error);
}

bool ScriptDeGrupo::ResuelveSaltos(ErrorScript& error) {
  for (OrdenGrupo& o : ordenes) {
    if (!o.EsSalto() && o.codigo != OrdenGrupo::ETIQUETA) continue;
    const auto etiqueta = std::ranges::find_if(ordenes, [&o](const OrdenGrupo& e) {
      return e.codigo == OrdenGrupo::ETIQUETA && IgualSinCaja(e.texto, o.texto);
    });
    if (etiqueta == ordenes.end()) return error.Falla("there is no label", o.texto);
    if (o.codigo == OrdenGrupo::ETIQUETA && &*etiqueta != &o)
      return error.Falla("two labels are called", o.texto);
    o.numero = static_cast<int32_t>(etiqueta - ordenes.begin()) + 1;
  }
  return true;
}

bool ScriptDeGrupo::ResuelveCriterios(const GrupoScript& grupo, ErrorScript& error) {
  bool todos = true;
  for (OrdenGrupo& o : ordenes) todos = (!o.criterio || o.criterio->Resuelve(grupo, error)) && todos;
  return todos;
}

void ScriptDeGrupo::SerializaIndiceOrden(FlujoMemoria& flujo, int32_t& i) const {
  SerializaIndice(flujo, i, static_cast<int32_t>(ordenes.size()) - 1, "an order");
}

void ScriptDeGrupo::Serializa(FlujoMemoria& flujo) {
  SerializaIndice(flujo, profundidad, static_cast<uint32_t>(llamadas.size()), "a depth of calls");
  for (int32_t& llamada : llamadas) SerializaIndiceOrden(flujo, llamada);
  SerializaFilas(
      flujo, ordenes,
      [&flujo](OrdenGrupo& o) {
        bool disparado = o.condicion && o.condicion->disparado;
        flujo.Campo(disparado);
        if (o.condicion) o.condicion->disparado = disparado;
      },
      true);
}

std::optional<int32_t> ScriptDeGrupo::Ejecuta(int32_t i) {
  const OrdenGrupo& o = GetOrden(i);
  if (o.codigo == OrdenGrupo::GOTO || o.codigo == OrdenGrupo::GOSUB) {
    if (o.condicion && !o.condicion->Evalua()) return i + 1;
    if (o.codigo == OrdenGrupo::GOSUB) Apila(i);
    return o.numero;
  }
  if (o.codigo == OrdenGrupo::RETURN) {
    if (profundidad > 0) --profundidad;
    const int32_t desde = llamadas[profundidad];
    return GetOrden(desde).EsEspera() || GetOrden(desde).codigo == OrdenGrupo::FIN ? desde : desde + 1;
  }
  if (o.EsDeVisor())
    MueveVisor(o);
  else if (o.codigo != OrdenGrupo::ETIQUETA && o.codigo != OrdenGrupo::COMENTARIO)
    return std::nullopt;
  return i + 1;
}

int32_t ScriptDeGrupo::SaltoOn(int32_t manejador, int32_t interrumpida) {
  if (GetOrden(manejador).codigo == OrdenGrupo::ON_GOSUB) Apila(interrumpida);
  return GetOrden(manejador).numero;
}

void ScriptDeGrupo::Apila(int32_t i) {
  if (profundidad < llamadas.size()) llamadas[profundidad++] = i;
}
