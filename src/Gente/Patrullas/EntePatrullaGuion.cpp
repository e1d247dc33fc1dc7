// A patrol under a member script.
#include <utility>

#include "Gente/Patrullas/EntePatrulla.h"
#include "Mision/Intendencia/ReglasMision.h"
#include "Mundo/Caminos/CaminosMundo.h"
#include "Mundo/Geometria/Lugares.h"
#include "Mundo/Mundo.h"

// Not in the middle of a fight.
void EntePatrulla::LanzaScript(PeticionScript& peticion) {
  if (!(BuscaEstado(estado)->opciones & FilaEstadoPatrulla::kAtiende) && estado < Estado::RutaAndando) return;
  script.Lanza(peticion);
  scriptInterrumpido = false;
  grupo.SetNivel(0);
  SetModoMarcha(ModoMarcha::Guion);
  DaOrdenATodos({TipoOrden::Alto});
  EjecutaOrdenScript();
}

void EntePatrulla::InterrumpeScript() {
  if (script.EnMarcha() && !std::exchange(scriptInterrumpido, true)) script.Interrumpe();
}

// The order at hand, or where the script is to be taken up after an interruption. A walk whose place it would
// be taken up at has yet to lead there.
void EntePatrulla::EjecutaOrdenScript() {
  using enum OrdenScript;
  const auto todos = [this](TipoOrden clase, Estado nuevo) {
    DaOrdenATodos({clase});
    SetModo(nuevo);
  };
  const auto espera = [this](int32_t ticks, Estado nuevo) {
    DetieneColumna(false);
    Pasa(nuevo, {.tipo = TipoOrden::Espera, .espera = ticks});
  };

  script.estado.activo = true;
  if (std::exchange(scriptInterrumpido, false) && !script.ReanudaTrasLaOrden()) script.ReanudaEnEtiqueta();
  if (!script.EnMarcha()) {
    script.Detiene();
    SetModoMarcha(ModoMarcha::Ruta);
    return VuelveAPatrullar();
  }

  switch (script.GetTipoOrden()) {
    case ESPERAR_TIEMPO: espera(script.GetArg(0).Entero(), Estado::GuionEsperando); break;
    case ESPERAR_INFINITO: espera(-1, Estado::GuionParado); break;
    case IRAPOS:
    case IRAPOSP: {
      ScriptEnCurso::Movimiento a = script.GetArgsMovimiento();
      if (const Bicho* lider = GetLider()) a.lugar = lugares::DondePisa(*lider, a.lugar);
      Pasa(Estado::GuionAndando, {.tipo = TipoOrden::VeAPunto, .lugar = a.lugar, .corre = a.corriendo});
      break;
    }
    case DISPARA_POS:
      Pasa(Estado::GuionDisparando, {TipoOrden::DisparaAPunto, script.GetArg(0).Lugar()});
      break;
    case USA_RUTA: UsaRuta(script.GetArg(0).Cadena()); break;
    case SE_FANTASMA: todos(TipoOrden::Desaparece, Estado::GuionDesapareciendo); break;
    case NOSEAS_FANTASMA: todos(TipoOrden::Reaparece, Estado::GuionReapareciendo); break;
    case SEGUIR_MAPA_INVASION:
      if (!mundo->Caminos().mapaInvasion.Nodos().empty()) SetModoMarcha(ModoMarcha::Invasion);
      seguidorInvasion.Inicia(script.GetArg(1).Cadena());
      SetModo(Estado::GuionBuscandoInvasion);
      script.Continua();  // that march has no end to wait for
      break;
    case SET_INVISIBLE:
      todos(script.GetArg(0).Bool() ? TipoOrden::HazteInvisible : TipoOrden::HazteVisible,
            Estado::GuionInvisible);
      break;
    case PONTE_A_ESCANEAR: todos(TipoOrden::Escanea, Estado::GuionOtraOrden); break;
    case DEJA_DE_ESCANEAR: todos(TipoOrden::DejaDeEscanear, Estado::GuionOtraOrden); break;
    default: SetModo(Estado::GuionOtraOrden);
  }
}

// One that the mission lacks, or that has no stop for a patrol, is passed over.
void EntePatrulla::UsaRuta(std::string_view nombre) {
  if (RutaPredefinida* ruta = mundo->Reglas().BuscaRutaPorNombre(nombre)) {
    rutas.PonRutaExterna(*ruta, cursorRuta);
    rutaParada = false;
    if (AvanzaRuta()) return EjecutaPasoRuta(true);
  }
  SetModo(Estado::GuionOtraOrden);
}

void EntePatrulla::SerializaCursor(FlujoMemoria& flujo) {
  ReglasMision& reglas = mundo->Reglas();
  CursorRuta cursor = cursorRuta;
  bool deLaMision = cursor.ruta && cursor.ruta == reglas.BuscaRutaPorNombre(cursor.ruta->nombre);
  Nombre32 nombre;
  if (deLaMision) nombre = std::exchange(cursor.ruta, nullptr)->nombre;
  flujo.Campo(deLaMision);
  flujo.Nombre(nombre);
  rutas.SerializaCursor(flujo, cursor, nullptr);
  if (deLaMision) cursor.ruta = reglas.BuscaRutaPorNombre(nombre);
  cursorRuta = cursor;
}
