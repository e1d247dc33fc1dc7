#include "Mision/Guiones/GrupoScript.h"

#include "Base/utils/Informe.h"
#include "Mision/Guiones/ListaGruposScript.h"
#include "Mision/Intendencia/ReglasMision.h"
#include "Mundo/Bicho/Avisos/Pantalla.h"
#include "Mundo/Bicho/EventosMision.h"
#include "Mundo/Mundo.h"

namespace {

constexpr std::array<std::string_view, 2> kFlagsDelSistema{"TODOS_MIEMBROS_MUERTOS", "DESCONOCIDO"};
constexpr int kPrimerBitConfigurable = 12;
constexpr size_t kMaxConfigurables = 19, kMaxManejadores = 10;
constexpr int kMaxPasosDeGrupo = 100000;  // in one tick

bool LanzaScriptEnMiembro(const ReferenciaMiembro& miembro, PeticionScript peticion) {
  if (miembro.GetObjeto()) miembro.GetObjeto()->Mensaje(CodigoMensaje::LANZA_SCRIPT, peticion);
  return peticion.aceptada;
}

}  // namespace

// --- Reading ---

bool GrupoScript::Lee(const ElementoNotacion& e, ErrorScript& error) {
  if (!e.Tiene("NOMBRE")) return error.Falla("NOMBRE is missing");
  nombre = e.GetNombre32("NOMBRE");
  for (const ElementoNotacion& flag : Elementos(e.GetHijo("FLAGS_CONFIGURABLES_EP")))
    flagsConfigurables.emplace_back(flag.ComoTexto());
  if (flagsConfigurables.size() > kMaxConfigurables)
    return error.Falla("FLAGS_CONFIGURABLES_EP holds more than 19");
  return variables.Declara(e.GetHijo("VARIABLES"), error);
}

bool GrupoScript::LeeEnlaces(const ElementoNotacion& e, bool trasCarga, ErrorScript& error) {
  grupoAsesino = mundo->Grupos().BuscaGrupo(e.GetCadena("GRUPO_ASESINO", " "));
  if (!trasCarga) miembros.Lee(e.GetHijo("MIEMBROS"));
  for (const ElementoNotacion& definicion : Elementos(e.GetHijo("SCRIPTS")))
    if (!scripts.emplace_back(*this, static_cast<int32_t>(scripts.size())).Inicia(definicion, error))
      return error.En("script", scripts.back().nombre);

  const ElementoNotacion* definicion = e.GetHijo("SCRIPT_DE_GRUPO");
  if (!definicion) return error.Falla("No Encontrado Tag: SCRIPT_DE_GRUPO");
  if (!script.Inicia(*this, *definicion, trasCarga, error)) return error.En("its own", "script");
  return LeeMascaraFlagsPublicos(e.GetHijo("FLAGS_ESTADO_PUBLICO"), flagsDelSistema, error) &&
         (flagsDelSistema >> kPrimerBitConfigurable == 0 ||
          error.Falla("FLAGS_ESTADO_PUBLICO takes none of the group's own flags"));
}

void GrupoScript::ResuelveReferencias(bool trasCarga) {
  ErrorScript error;
  bool todos = script.ResuelveCriterios(*this, error);
  for (ScriptMiembro& suyo : scripts) todos = suyo.ResuelveReferencias(error) && todos;
  if (todos || trasCarga) return;
  fallido = true;
  Informa(Gravedad::Error, "script group %s: %s; the group does nothing", nombre.c_str(), error.Texto());
}

int32_t GrupoScript::IndiceScript(std::string_view cual) const {
  return IndiceSinCaja(scripts, cual, &ScriptMiembro::nombre);
}

uint32_t GrupoScript::MascaraFlagConfigurable(std::string_view flag) const {
  const int32_t i = IndiceSinCaja(flagsConfigurables, Nombre32(flag));
  return i < 0 ? 0 : 1u << (kPrimerBitConfigurable + i);
}

bool GrupoScript::LeeMascaraFlagsPublicos(const ElementoNotacion* lista, uint32_t& mascara,
                                          ErrorScript& error) const {
  for (const ElementoNotacion& flag : Elementos(lista)) {
    const int32_t bit = IndiceSinCaja(kFlagsDelSistema, flag.ComoTexto());
    const uint32_t suya = bit < 0 ? MascaraFlagConfigurable(flag.ComoTexto()) : 1u << bit;
    if (!suya) return error.Falla("there is no group flag", flag.ComoTexto());
    mascara |= suya;
  }
  return true;
}

void GrupoScript::Serializa(FlujoMemoria& flujo) {
  flujo.Elemento("script group", nombre);
  flujo.Campos(fallido, empezado, terminado, esperando, hecha, ticksEspera, contadorDisparos, flagsPublicos);
  script.SerializaIndiceOrden(flujo, actual);
  peticiones.resize(flujo.Cuenta(peticiones.size(), 3 * sizeof(int32_t)));
  for (PeticionLanzamiento& peticion : peticiones) {
    flujo.Campos(peticion.script, peticion.mantener);
    peticion.miembro.Serializa(flujo);
  }
  manejadores.resize(flujo.Cuenta(manejadores.size(), sizeof(int32_t)));
  for (ManejadorOn& manejador : manejadores) {
    script.SerializaIndiceOrden(flujo, manejador.orden);
    flujo.Campo(manejador.cancelado);
    if (!script.GetOrden(manejador.orden).EsManejador()) flujo.Falla("has a handler that no order has set");
  }
  variables.Serializa(flujo);
  miembros.Serializa(flujo);
  script.Serializa(flujo);
}

// --- Running ---

void GrupoScript::EncolaLanzamiento(const PeticionLanzamiento& peticion) {
  if (!fallido && !lanzando) peticiones.push_back(peticion);
}

void GrupoScript::Actualiza() {
  lanzando = true;
  for (const PeticionLanzamiento& peticion : peticiones)
    if (const ScriptMiembro* suyo = GetScript(peticion.script))
      LanzaScriptEnMiembro(peticion.miembro, {.script = *suyo, .mantener = peticion.mantener});
  peticiones.clear();
  lanzando = false;

  if (!fallido) {
    if (!empezado) contadorDisparos = script.contadorDisparosMata;
    empezado = true;
    if (!esperando)
      CorreScript();
    else if (script.GetOrden(actual).codigo == OrdenGrupo::ESPERAR_TIEMPO)
      esperando = ticksEspera > 0 && --ticksEspera > 0;
    else
      esperando = !SeCumple(actual);
  }
  if (flagsDelSistema & kTodosMiembrosMuertos)
    flagsPublicos = (flagsPublicos & ~kTodosMiembrosMuertos) |
                    (miembros.TodosFueraDeCombate() ? kTodosMiembrosMuertos : 0);
  RevisaManejadoresOn();
}

void GrupoScript::CorreScript() {
  for (int pasos = 0; !terminado && !esperando; ++pasos) {
    if (pasos == kMaxPasosDeGrupo) {
      Informa(Gravedad::Error, "script group %s: its script loops without ever waiting, and is ended",
              nombre.c_str());
      terminado = true;
      return;
    }
    if (hecha && script.GetOrden(actual).codigo != OrdenGrupo::FIN) ++actual;
    const std::optional<int32_t> siguiente = script.Ejecuta(actual);
    hecha = !siguiente;
    if (siguiente)
      actual = *siguiente;
    else
      EjecutaOrden(script.GetOrden(actual));
  }
}

void GrupoScript::EjecutaOrden(const OrdenGrupo& o) {
  switch (o.codigo) {
    case OrdenGrupo::ESPERAR_TIEMPO: ticksEspera = o.numero; [[fallthrough]];
    case OrdenGrupo::ESPERAR_INFINITO:
    case OrdenGrupo::ESPERAR_CONDICION: esperando = true; break;
    case OrdenGrupo::FIN: terminado = true; break;
    case OrdenGrupo::LANZAR_SCRIPT: return LanzaScript(o);
    case OrdenGrupo::FINALIZAR_SCRIPT:
      for (const ReferenciaMiembro& miembro : miembros.Selecciona(*o.criterio))
        if (miembro.GetObjeto()) miembro.GetObjeto()->Mensaje(CodigoMensaje::FINALIZA_SCRIPT);
      break;
    case OrdenGrupo::ON_GOTO:
    case OrdenGrupo::ON_GOSUB:
      if (manejadores.size() < kMaxManejadores)
        manejadores.push_back({actual, false});
      else
        Informa(Gravedad::Aviso, "script group %s: ten handlers are set; that for %s is left out",
                nombre.c_str(), o.texto.c_str());
      break;
    case OrdenGrupo::ELIMINA_ON_GOTOGOSUB: return EliminaManejadorOn(o.texto);
    case OrdenGrupo::ACTIVA_FLAGS: flagsPublicos |= o.mascara; break;
    case OrdenGrupo::DESACTIVA_FLAGS: flagsPublicos &= ~o.mascara; break;
    case OrdenGrupo::LANZAR_EVENTO: LanzaEvento(EventoDe(o.texto)); break;
    case OrdenGrupo::SET_FLAG_INTENDENCIA: mundo->Reglas().flags.Pon(o.texto, true); break;
    case OrdenGrupo::NOTIFICA_APLICACION: AvisaPantalla(o.texto); break;
    default: break;  // GLOG and BREAKPOINT are for whoever reads the script
  }
}

void GrupoScript::LanzaScript(const OrdenGrupo& o) {
  if (o.criterio && (LanzaScriptEnSeleccion(o, *o.criterio) || !o.siNoElDelScript)) return;
  LanzaScriptEnSeleccion(o, GetScript(o.numero)->criterio.value_or(CriterioSeleccion()));
}

bool GrupoScript::LanzaScriptEnSeleccion(const OrdenGrupo& o, const CriterioSeleccion& criterio) {
  bool alguno = false;
  for (const ReferenciaMiembro& miembro : miembros.Selecciona(criterio))
    if (LanzaScriptEnMiembro(miembro,
                             {.script = *GetScript(o.numero), .orden = actual, .aTodaCosta = o.aTodaCosta}))
      alguno = true;
  return alguno;
}

// --- Handlers and events ---

bool GrupoScript::SeCumple(int32_t orden) {
  const auto& condicion = script.GetOrden(orden).condicion;
  return condicion && condicion->Evalua();
}

void GrupoScript::EliminaManejadorOn(std::string_view etiqueta) {
  const auto ordenes = script.Ordenes();
  const auto orden = std::ranges::find_if(
      ordenes, [=](const OrdenGrupo& o) { return o.EsManejador() && IgualSinCaja(o.texto, etiqueta); });
  const auto manejador = std::ranges::find(manejadores, orden - ordenes.begin(), &ManejadorOn::orden);
  if (manejador != manejadores.end()) manejador->cancelado = true;
}

void GrupoScript::RevisaManejadoresOn() {
  for (size_t i = 0; i < manejadores.size();) {
    const ManejadorOn manejador = manejadores[i];
    if (!manejador.cancelado && !SeCumple(manejador.orden)) {
      ++i;
      continue;
    }
    manejadores[i] = manejadores.back();
    manejadores.pop_back();
    if (manejador.cancelado) continue;
    actual = script.SaltoOn(manejador.orden, actual);
    hecha = esperando = false;
  }
}

void GrupoScript::AlEvento(EventoMision evento) {
  const auto espera = [&](int32_t orden) {
    const auto& condicion = script.GetOrden(orden).condicion;
    return condicion && condicion->EsEvento(evento);
  };
  if (esperando && espera(actual)) esperando = false;
  for (const ManejadorOn& manejador : manejadores)
    if (espera(manejador.orden)) script.GetOrden(manejador.orden).condicion->disparado = true;
}
