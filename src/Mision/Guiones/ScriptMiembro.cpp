#include "Mision/Guiones/ScriptMiembro.h"

#include "Base/utils/Informe.h"
#include "Cuerpo/Peaton/TablaVariacionAndar.h"
#include "Cuerpo/Ruidos/TablaSonidosFisicos.h"
#include "Mision/Guiones/ListaGruposScript.h"
#include "Mision/Guiones/ScriptEnCurso.h"
#include "Mision/Intendencia/ReglasMision.h"
#include "Mundo/Bicho/NombresAnimacion.h"
#include "Mundo/Caminos/RutaPredefinida.h"
#include "Mundo/Mundo.h"

static void AvisaDeGrupo(const OrdenCompilada& orden, const GrupoScript& suyo) {
  const auto nombre = [&orden](size_t i) { return orden.argumentos.at(i).literal.Cadena(); };
  if (orden.orden == OrdenScript::ACTIVA_FLAGS_GRUPO)
    AvisaSiFalta(suyo.MascaraFlagConfigurable(nombre(0)) != 0, "ACTIVA_FLAGS_GRUPO", "group flag", nombre(0));
  if (orden.orden != OrdenScript::LANZAR_SCRIPT_NOMBRE) return;
  const GrupoScript* otro = mundo->Grupos().BuscaGrupo(nombre(0));
  AvisaSiFalta(otro, "LANZAR_SCRIPT_NOMBRE", "script group", nombre(0));
  AvisaSiFalta(!otro || otro->BuscaScript(nombre(1)), "LANZAR_SCRIPT_NOMBRE", "script", nombre(1));
}

// What its first argument names. A name that a variable holds can't be known yet.
static void AvisaDeNombre(const OrdenCompilada& orden) {
  using enum OrdenScript;
  if (orden.argumentos.empty() || orden.argumentos[0].literal.GetTipo() != TipoScript::Cadena) return;
  const Nombre32 nombre = orden.argumentos[0].literal.Cadena();
  const auto avisa = [&](bool hay, std::string_view que) {
    AvisaSiFalta(hay, NombreOrdenScript(orden.orden), que, nombre);
  };
  switch (orden.orden) {
    case USA_RUTA: return avisa(mundo->Reglas().BuscaRutaPorNombre(nombre), "route");
    case PON_ANIMSECUENCIA: return avisa(IndiceAnimacion(nombre) != kSinAnimacion, "animation");
    case PON_VARIACION_ANDAR:
      return avisa(IndiceVariacionAndar(nombre) || IgualSinCaja(nombre, TablaVariacionAndar[0].nombre),
                   "way of walking");
    case LANZA_WAV:
    case LANZA_WAV_POS:
    case LANZA_WAV_BICHO: return avisa(BuscaTipoSonido(TipoSonido{Id4(nombre)}), "sound");
    case PONTE_EN_MODO_ESPECIAL:
      return avisa(ScriptEnCurso::ModoPorNombre(nombre) != ScriptEnCurso::ModoEspecial::Ninguno, "mode");
    case ENGANCHA_POSTE: return mundo->AvisaSiFaltaBicho("ENGANCHA_POSTE", nombre);
    default: return;
  }
}

bool ScriptMiembro::Inicia(const ElementoNotacion& e, ErrorScript& error) {
  nombre = e.GetNombre32("NOMBRE", " ");
  simple = e.Tiene("NOMBRE") && e.GetEntero("SIMPLE", 1) != 0;
  if (const ElementoNotacion* lista = e.GetHijo("CRISELBI"); lista && !criterio.emplace().Lee(*lista, error))
    return false;

  reactividad = kReactivoVerEnemigos | kReactivoOirSonidos;
  // A word that names no flag adds nothing here, and is no error.
  if (const ElementoNotacion* lista = e.GetHijo("FLAGS_REACTIVIDAD"))
    LeeFlagsReactividad(*lista, reactividad);
  reactividad |= kAtenderDistracciones;

  if (!simple && !DeclaraVariables(e, error)) return false;
  if (!grupo.LeeMascaraFlagsPublicos(e.GetHijo("FLAGS_GRUPO_CUANDO_MIEMBRO_MUERE"), flagsAlMorir, error))
    return false;
  const ElementoNotacion* lista = e.GetHijo("ORDENES");
  if (!lista) return error.Falla("ORDENES is missing");
  return CompilarOrdenes(*lista, simple ? nullptr : &declaradas, ordenes, error);
}

bool ScriptMiembro::DeclaraVariables(const ElementoNotacion& e, ErrorScript& error) {
  declaradas = TablaVariablesScript(&grupo.variables);
  if (!declaradas.Declara(e.GetHijo("PARAMETROS"), error)) return false;
  numParametros = declaradas.Cuenta();
  declaradas.Declara(TipoScript::Miembro, "Yo");
  declaradas.Declara(TipoScript::Numero, "EsteScript");
  declaradas.Declara(TipoScript::Numero, "MiGrupo");
  declaradas.Declara(TipoScript::PosPredef, "PosRecontinuar");
  declaradas.Declara(TipoScript::Etiqueta, "EtiqRecontinuar");
  return declaradas.Declara(e.GetHijo("VARIABLES"), error);
}

bool ScriptMiembro::ResuelveReferencias(ErrorScript& error) {
  bool todos = !criterio || criterio->Resuelve(grupo, error);
  for (OrdenCompilada& orden : ordenes) {
    AvisaDeGrupo(orden, grupo);
    AvisaDeNombre(orden);
    if (orden.orden == OrdenScript::PON_ANIM_COSTUMBRISTA)
      for (const OperandoCompilado& o : orden.argumentos)
        if (const Nombre32 nombre = o.literal.Cadena(); nombre != "*")
          AvisaSiFalta(IndiceAnimacion(nombre) != kSinAnimacion, "script", "animation", nombre);
    for (OperandoCompilado& operando : orden.argumentos) todos = operando.ResuelveReferencias(error) && todos;
  }
  return todos;
}

ContenedorDato ScriptMiembro::Argumento(int32_t orden, size_t cual,
                                        const TablaVariablesScript& variables) const {
  const auto& argumentos = GetOrden(orden).argumentos;
  return cual < argumentos.size() ? argumentos[cual].EvaluaOperando(variables) : ContenedorDato();
}

int32_t ScriptMiembro::EvaluaFlujo(int32_t i, TablaVariablesScript& variables) const {
  using enum OrdenScript;
  const auto argumento = [&](size_t cual) { return Argumento(i, cual, variables); };
  const auto sigue = [&](int32_t bucle) {
    return Argumento(bucle, 3, variables).Entero() >= Argumento(bucle, 0, variables).Entero();
  };
  switch (GetOrden(i).orden) {
    case GOTO:
    case ELSE:
    case END_WHILE_DO: return argumento(0).Destino();
    case IF: return argumento(argumento(0).EsCierto() ? ArgumentoSi::kDestino : ArgumentoSi::kSino).Destino();
    case WHILE_DO: return argumento(0).EsCierto() ? i + 1 : argumento(1).Destino();
    case WHILE: return argumento(0).EsCierto() ? argumento(1).Destino() : i + 1;
    case FOR:
      GetOrden(i).argumentos[0].AsignaOperando(argumento(1), variables);
      return sigue(i) ? i + 1 : argumento(4).Destino();
    case NEXT: {
      const int32_t bucle = EnRango(argumento(0).Destino());
      if (GetOrden(bucle).orden != FOR) return i + 1;  // it was given a label of its own
      ContenedorDato contador = Argumento(bucle, 0, variables);
      contador.SumaEntero(1);
      GetOrden(bucle).argumentos[0].AsignaOperando(contador, variables);
      return (sigue(bucle) ? bucle : i) + 1;
    }
    default: return i;
  }
}

void SerializaRefScriptMiembro(FlujoMemoria& flujo, const ScriptMiembro*& script) {
  Nombre32 nombreGrupo;
  int32_t numero = -1;
  if (script) nombreGrupo = script->grupo.Nombre(), numero = script->numero;
  flujo.Nombre(nombreGrupo);
  flujo.Campo(numero);
  if (flujo.Guarda()) return;
  const GrupoScript* grupo = numero < 0 ? nullptr : mundo->Grupos().BuscaGrupo(nombreGrupo);
  script = grupo ? grupo->GetScript(numero) : nullptr;
}
