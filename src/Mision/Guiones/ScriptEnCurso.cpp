#include "Mision/Guiones/ScriptEnCurso.h"

#include <algorithm>
#include <array>
#include <utility>

#include "Base/utils/Configuracion.h"
#include "Base/utils/Informe.h"
#include "Base/utils/SerializaIndice.h"
#include "Cuerpo/Ruidos/Ruidos.h"
#include "Medios/Sonido/FachadaSonido.h"
#include "Mision/Guiones/FuncionesScript.h"
#include "Mision/Guiones/ListaGruposScript.h"
#include "Mundo/Bicho/Avisos/Pantalla.h"
#include "Mundo/Bicho/EventosMision.h"
#include "Mundo/Bicho/Referencias.h"
#include "Mundo/Bicho/RosterAliados.h"
#include "Mundo/Geometria/PosicionNombrada.h"
#include "Mundo/Mundo.h"
#include "Mundo/Suelo/Escenario.h"
#include "Mundo/Suelo/Geometria.h"

namespace {

using enum OrdenScript;
using Propia = ScriptMiembro::Propia;

constexpr size_t kMaxSuspendidos = 10;
constexpr int kMaxPasos = 100000;  // without an order for the creature
constexpr float kVolumen = 0.75f;

}  // namespace

void ScriptEnCurso::Contesta(ParametroMensaje parametro) const {
  if (auto* consulta = parametro.Como<ConsultaEstadoScript>()) consulta->estado = &estado;
}

// --- Starting and stopping ---

void ScriptEnCurso::Lanza(PeticionScript& peticion) {
  if (marco.script && !peticion.mantener) {
    Detiene();
  } else if (CategoriaDe(GetTipoOrden()) >= CategoriaOrden::Criatura &&
             suspendidos.size() < kMaxSuspendidos) {
    suspendidos.push_back(std::move(marco));
  }

  const ScriptMiembro& script = peticion.script;
  peticion.aceptada = true;
  marco = MarcoScript();
  marco.script = &script;
  marco.reactividad = script.reactividad;
  marco.variables = script.declaradas;
  DeclararVariablesPropias();
  for (int32_t i = 0; i < script.numParametros && i < std::ssize(peticion.argumentos); ++i)
    marco.variables.Asigna(i, peticion.argumentos[static_cast<size_t>(i)]);

  siguePosicion = sigueOrden = ordenAutomatica = true;
  PonPosRecontinuar(miembro.GetPosicionAsignada());
  PonOrdenRecontinuar(0);
  estado.actual = &script;
  estado.ordenActual = peticion.orden;
  estado.actitud = Actitud::Ninguna;
  estado.lanzado = mundo->Tick();
  CorreHastaEspera();
}

void ScriptEnCurso::DeclararVariablesPropias() {
  const ScriptMiembro& script = *marco.script;
  marco.variables.Asigna(script.IndiceDe(Propia::Yo), ContenedorDato::De(miembro));
  marco.variables.Asigna(script.IndiceDe(Propia::EsteScript), ContenedorDato::De(script.numero));
  marco.variables.Asigna(script.IndiceDe(Propia::MiGrupo), ContenedorDato::De(script.grupo.Numero()));
}

void ScriptEnCurso::Detiene() {
  suspendidos.clear();
  if (!marco.script) return;
  estado.actual = nullptr;
  estado.recordado = marco.script;
  estado.ordenRecordada = estado.ordenActual;
  estado.actitud = Actitud::Ninguna;
  if (miembro.EstaFueraDeJuego()) marco.script->grupo.flagsPublicos |= marco.script->flagsAlMorir;
  marco.script = nullptr;
  marco.terminado = true;
  marco.variables = TablaVariablesScript();
}

void ScriptEnCurso::Interrumpe() {
  interrupcion.lugar = miembro.GetLugar();
  interrupcion.angulo = miembro.GetAngulo();
  interrupcion.vehiculo = miembro.GetBicho() ? miembro.GetBicho()->GetTransporte() : nullptr;
  LanzaEvento(marco.eventoInterrupcion);
}

// --- Running ---

void ScriptEnCurso::Continua() {
  while (EnMarcha()) {
    if (GetTipoOrden() != FIN) {
      marco.orden = marco.script->EnRango(marco.orden + 1);
      CorreHastaEspera();
      if (GetTipoOrden() != FIN) return;
    }
    if (suspendidos.empty()) {
      marco.terminado = true;
      return;
    }
    marco = std::move(suspendidos.back());
    suspendidos.pop_back();
    estado.actual = marco.script;
    if (CategoriaDe(GetTipoOrden()) == CategoriaOrden::Criatura) return;
  }
}

bool ScriptEnCurso::SaltaA(OrdenScript orden) {
  for (int32_t i = marco.orden + 1; EnMarcha() && i < marco.script->NumOrdenes(); ++i)
    if (marco.script->GetOrden(i).orden == orden) {
      marco.orden = i;
      return true;
    }
  return false;
}

bool ScriptEnCurso::ReanudaEnEtiqueta() {
  if (!EnMarcha() || marco.ordenRecontinuar == -1) return true;
  const int32_t dejada = std::exchange(marco.orden, marco.script->EnRango(marco.ordenRecontinuar));
  CorreHastaEspera();
  return marco.orden == dejada;
}

void ScriptEnCurso::CorreHastaEspera() {
  for (int pasos = 0; GetTipoOrden() != FIN; ++pasos) {
    const ScriptMiembro& script = *marco.script;
    if (pasos == kMaxPasos) {
      Informa(Gravedad::Error, "script group %s, script %s: it loops without ever waiting, and is ended",
              script.grupo.Nombre().c_str(), script.nombre.c_str());
      marco.terminado = true;
      return;
    }
    int32_t siguiente = marco.orden + 1;
    switch (CategoriaDe(GetTipoOrden())) {
      case CategoriaOrden::Marca: break;
      case CategoriaOrden::Flujo: siguiente = script.EvaluaFlujo(marco.orden, marco.variables); break;
      case CategoriaOrden::Inmediata: EjecutarOrden(); break;
      default: return NotaRecontinuar();
    }
    if (marco.script != &script) return;  // somebody who heard its event has stopped it
    marco.orden = script.EnRango(siguiente);
  }
}

// What follows a walk is noted as it is written: to find out where it leads would count a loop's turn twice.
void ScriptEnCurso::NotaRecontinuar() {
  if (GetTipoOrden() == IRAPOSP || GetTipoOrden() == ENGANCHA_POSICION) {
    ordenAutomatica = false;
    if (siguePosicion) PonPosRecontinuar(GetArg(0).Posicion());
    if (sigueOrden) PonOrdenRecontinuar(marco.orden + 1);
  } else if (ordenAutomatica) {
    PonOrdenRecontinuar(marco.orden);
  }
}

void ScriptEnCurso::PonOrdenRecontinuar(int32_t orden) {
  marco.ordenRecontinuar = orden;
  marco.variables.Asigna(marco.script->IndiceDe(Propia::EtiqRecontinuar),
                         ContenedorDato::De(EtiquetaScript{{}, orden}));
}

void ScriptEnCurso::PonPosRecontinuar(PosicionNombrada* posicion) {
  marco.posRecontinuar = posicion;
  marco.variables.Asigna(marco.script->IndiceDe(Propia::PosRecontinuar), ContenedorDato::De(posicion));
}

void ScriptEnCurso::EjecutarOrden() {
  const ContenedorDato primero = GetArg(0);
  const uint32_t id = Id4(primero.Cadena());
  GrupoScript& grupo = marco.script->grupo;
  const auto asigna = [this](const ContenedorDato& dato) {
    marco.script->GetOrden(marco.orden).argumentos[0].AsignaOperando(dato, marco.variables);
  };
  switch (GetTipoOrden()) {
    case SETVAR: return asigna(GetArg(1));
    case ADDVAR: {
      ContenedorDato suma = primero;
      suma.SumaEntero(GetArg(1).Entero());
      return asigna(suma);
    }
    case ACTIVA_FLAGS: marco.reactividad |= primero.Flags(); break;
    case DESACTIVA_FLAGS: marco.reactividad &= ~primero.Flags(); break;
    case ACTIVA_FLAGS_GRUPO: grupo.flagsPublicos |= grupo.MascaraFlagConfigurable(primero.Cadena()); break;
    case LANZAR_SCRIPT:
    case LANZAR_SCRIPT_NOMBRE: return EncolaLanzamiento();

    case SET_ETIQ_RECONTINUAR:
      sigueOrden = ordenAutomatica = false;
      return PonOrdenRecontinuar(primero.Destino());
    case SET_POS_RECONTINUAR:
      siguePosicion = ordenAutomatica = false;
      return PonPosRecontinuar(primero.Posicion());
    case QUITA_POS_RECONTINUAR: return PonPosRecontinuar(nullptr);
    case ACTUALIZAR_POS_RECONTINUAR: siguePosicion = primero.Bool(); break;
    case SET_EVENTO_INTERRUPCION: marco.eventoInterrupcion = EventoMision{id}; break;

    case LANZA_EVENTO:
      estado.eventoLanzado = EventoMision{id};
      LanzaEvento(estado.eventoLanzado);
      estado.eventoLanzado = EventoMision::Ninguno;
      break;
    case NOTIFICA_APLICACION: AvisaPantalla(primero.Cadena()); break;
    case SET_NO_CONTROLABLE_CHUSMA:
      if (Bicho* bicho = miembro.GetBicho()) bicho->Mensaje(CodigoMensaje::NO_CONTROLABLE);
      break;

    case LANZA_WAV_STREAM:
      if (configuracion)
        LanzaSonidoStream(std::string(CarpetaHablaDeRol(GetArg(2).Cadena())).append(primero.Cadena().Vista()),
                          configuracion->GetVolumen(GetArg(1).Cadena()));
      break;
    case LANZA_WAV: LanzaSonidoFisicoGlobal(TipoSonido{id}, kVolumen); break;
    case LANZA_WAV_POS:
      if (const PosicionMundo lugar = GetArg(1).Lugar(); lugar.sector)
        LanzaSonidoFisico(TipoSonido{id}, lugar.punto, lugar.sector->escenario->indice, kVolumen);
      break;
    case LANZA_WAV_BICHO:
      if (const Bicho* bicho = GetArg(1).GetBicho()) LanzaSonidoFisico(TipoSonido{id}, *bicho, kVolumen);
      break;
    default: break;  // GLOG, GLOGVAR and BREAKPOINT are for whoever reads the script
  }
}

void ScriptEnCurso::EncolaLanzamiento() const {
  const bool porNombre = GetTipoOrden() == LANZAR_SCRIPT_NOMBRE;
  ListaGruposScript& grupos = mundo->Grupos();
  if (GrupoScript* grupo =
          porNombre ? grupos.BuscaGrupo(GetArg(0).Cadena()) : grupos.GetGrupo(GetArg(0).Entero()))
    grupo->EncolaLanzamiento({porNombre ? grupo->IndiceScript(GetArg(1).Cadena()) : GetArg(1).Entero(),
                              GetArg(2).Miembro(), GetArg(3).Bool()});
}

// --- The order at hand ---

OrdenScript ScriptEnCurso::GetTipoOrden() const {
  return EnMarcha() ? marco.script->GetOrden(marco.orden).orden : FIN;
}

bool ScriptEnCurso::SabeHacerla(QuienScript quien) {
  const OrdenScript orden = GetTipoOrden();
  if (SabeHacer(quien, orden)) return true;
  if (std::ranges::count(avisadas, orden)) return false;
  avisadas.push_back(orden);
  Informa(Gravedad::Aviso, "script group %s, script %s: %s can't do %s, which is passed over",
          marco.script->grupo.Nombre().c_str(), marco.script->nombre.c_str(),
          quien == kEquipo   ? "the squad's people"
          : quien == kAliado ? "allies"
                             : "soldiers",
          std::string(NombreOrdenScript(orden)).c_str());
  return false;
}

ContenedorDato ScriptEnCurso::GetArg(size_t cual) const {
  return EnMarcha() ? marco.script->Argumento(marco.orden, cual, marco.variables) : ContenedorDato();
}

ScriptEnCurso::Movimiento ScriptEnCurso::GetArgsMovimiento() const {
  const ContenedorDato meta = GetArg(0);
  return {meta.Posicion() ? meta.Posicion()->lugar : meta.Lugar(), meta.Posicion(), GetArg(1).GetPostura(),
          GetArg(2).Bool(), GetArg(3).Bool()};
}

Angulo ScriptEnCurso::GetArgAngulo() const {
  const Bicho* otro = GetArg(1).GetBicho();
  return otro ? geometria::Rumbo(miembro.GetLugar().punto, otro->GetPosicion()) : GetArg(0).GetAngulo();
}

ScriptEnCurso::ModoEspecial ScriptEnCurso::ModoPorNombre(std::string_view nombre) {
  constexpr std::array<std::string_view, 6> kModos{
      "MODO_VIGIA",     "MODO_FRANCOTIRADOR",           "MODO_TORTURADOR",
      "MODO_ARTILLERO", "MODO_CONDUCTOR_ARMA_ESTATICA", "MODO_DORMILON"};
  return ModoEspecial{IndiceSinCaja(kModos, nombre)};
}

ScriptEnCurso::ModoEspecial ScriptEnCurso::GetArgModoEspecial() const {
  return ModoPorNombre(GetArg(0).Cadena());
}

// --- Saved games ---

void ScriptEnCurso::MarcoScript::Serializa(FlujoMemoria& flujo) {
  SerializaRefScriptMiembro(flujo, script);
  flujo.Campos(terminado, orden, ordenRecontinuar, eventoInterrupcion, reactividad);
  SerializaRef(flujo, posRecontinuar);
  if (!flujo.Guarda()) variables = script ? script->declaradas : TablaVariablesScript();
  variables.Serializa(flujo);
  if (script && script->EnRango(orden) != orden) {
    flujo.Falla("stands at an order that its script hasn't");
    orden = 0;
  }
}

void ScriptEnCurso::Serializa(FlujoMemoria& flujo) {
  miembro.Serializa(flujo);
  flujo.Campos(siguePosicion, sigueOrden, ordenAutomatica, interrupcion.angulo);
  ::Serializa(flujo, interrupcion.lugar);
  SerializaRef(flujo, interrupcion.vehiculo);
  auto actitud = Actitud::Ninguna;  // it is told anew to whoever asks
  flujo.Campos(estado.activo, actitud, estado.ordenActual, estado.ordenRecordada);
  SerializaRefScriptMiembro(flujo, estado.actual);
  SerializaRefScriptMiembro(flujo, estado.recordado);

  auto cuantos = static_cast<uint32_t>(suspendidos.size());
  SerializaIndice(flujo, cuantos, kMaxSuspendidos, "a depth of scripts");
  suspendidos.resize(cuantos);
  for (MarcoScript& suspendido : suspendidos) suspendido.Serializa(flujo);
  std::erase_if(suspendidos, [](const MarcoScript& m) { return !m.script; });
  marco.Serializa(flujo);
}
