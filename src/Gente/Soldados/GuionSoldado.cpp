#include "Gente/Soldados/GuionSoldado.h"

#include <algorithm>
#include <utility>

#include "Base/utils/Informe.h"
#include "Cosas/Armas/ComporObjetosMision.h"
#include "Cuerpo/Habitaculos/UsaHabitaculo.h"
#include "Gente/Soldados/Actividades.h"
#include "Mundo/Bicho/DatosValla.h"
#include "Mundo/Geometria/PosicionNombrada.h"

namespace {

// On his way to a point a soldier may leave the map; on his way to anybody or anything else he may not.
Marcha MarchaDe(const Bicho& bicho, const ScriptEnCurso::Movimiento& m, OrdenScript orden) {
  Marcha marcha = MarchaSoldado(m.corriendo  ? 5.5f
                                : m.despacio ? 1.5f
                                             : 3,
                                m.corriendo, m.postura.value_or(bicho.estadoLogico.Actual()));
  if (orden == OrdenScript::IRAPOS) marcha.camino.flags |= FL_USA_SECTORES_FUERA_MAPA;
  return marcha;
}

IdActividad ActividadDe(OrdenScript orden) {
  using enum OrdenScript;
  switch (orden) {
    case DISPARA_POS:
    case DISPARA_MATA: return IdActividad::TareaConArma;
    case CORTA_ALAMBRADA: return IdActividad::CortarAlambrada;
    case PONTE_EN_HABITACULO: return IdActividad::Sentarse;
    case ENTRA_EN_HABITACULO: return IdActividad::Montar;
    default: return TareaScript::Conoce(orden) ? IdActividad::Tarea : IdActividad::Ninguna;
  }
}

}  // namespace

ActorScript GuionSoldado::Actor() const {
  Bicho& bicho = *soldado.Dueno();
  return {bicho,
          soldado.movimiento,
          soldado.animacion,
          [&bicho, this](const auto& m) { return MarchaDe(bicho, m, script.GetTipoOrden()); },
          &soldado.vigilador,
          &soldado.disparador,
          &soldado.azar};
}

uint64_t GuionSoldado::EstimulosIgnorados() const {
  using enum TipoEstimulo;
  const auto sin = [this](Reactividad flag, uint64_t estimulos) {
    return script.GetReactividad() & flag ? 0 : estimulos;
  };
  return sin(kReactivoVerEnemigos,
             kEnemigosALaVista | Estimulos(VentanaMarcada, Sospechoso, Senalado, CompaneroCae, Pisada)) |
         sin(kReactivoOirSonidos,
             Estimulos(Denunciado, Pasos, Disparos, Ruido, Alarma, Golpecitos, Rumor, PasosPerro)) |
         sin(kAtenderCadaveres, kCadaveres | Estimulos(Prisionero, Desnudo, Foso)) |
         sin(kAtenderDistracciones, Estimulos(Botella, Tabaco, Senuelo, Interlocutor, Nino, PorRegistrar));
}

// One who is busy starts on a new script when he has done, unless it is to be run at any cost.
void GuionSoldado::ProcesarMensaje(CodigoMensaje codigo, ParametroMensaje parametro) {
  const IdActividad hace = soldado.GetActividad();
  const bool libre = enGuion || hace == IdActividad::Guardia || hace == IdActividad::Ninguna ||
                     hace == IdActividad::Oculto || hace == IdActividad::Invadir;
  const bool atontado = hace == IdActividad::Sentarse && !soldado.Dueno()->mascaraInterfaz;  // for good
  if (codigo == CodigoMensaje::ESTADO_SCRIPT) {
    script.estado.activo = libre && !atontado;
    script.estado.actitud = ActitudDe(Actor());
    return script.Contesta(parametro);
  }
  if (hace == IdActividad::Muerto || atontado) return;
  const bool otroScript = codigo == CodigoMensaje::FINALIZA_SCRIPT || codigo == CodigoMensaje::LANZA_SCRIPT;
  if (otroScript && hace == IdActividad::CortarAlambrada) {
    const Bicho* valla = script.GetArg(0).GetBicho();
    const auto* datos = valla ? valla->Datos<DatosAlambrada>() : nullptr;
    if (datos && std::ranges::count(datos->posicionesEspera, soldado.Dueno()->GetPosicionAsignada()) > 0)
      soldado.Dueno()->LiberaPosicion();  // or where he waits at the wire might become his post
  }
  if (codigo == CodigoMensaje::FINALIZA_SCRIPT && script.GetScript()) {
    script.Detiene();
    if (enGuion) EjecutarScript();
  } else if (auto* peticion = parametro.Como<PeticionScript>();
             peticion && codigo == CodigoMensaje::LANZA_SCRIPT) {
    script.Lanza(*peticion);
    interrumpido = false;
    if (hace == IdActividad::Sentarse) Levantate();
    const bool puede = EsRutina(hace) && hace != IdActividad::Envenenado &&
                       hace != IdActividad::Dormir;  // a sleeper gets up for it
    if (libre || (peticion->aTodaCosta && puede)) soldado.Empezar(IdActividad::Guion);
  }
}

IdActividad GuionSoldado::AntesDe(IdActividad id) {
  if (id == IdActividad::Guardia && script.EnMarcha())
    id = interrumpido ? IdActividad::VolverAlGuion : IdActividad::Guion;
  const bool estaba = std::exchange(enGuion, id >= IdActividad::Guion);
  uint32_t& estado = soldado.Dueno()->estado;
  estado = enGuion && script.EnMarcha() ? estado | Bicho::kEnScript : estado & ~Bicho::kEnScript;
  if (enGuion) return id;
  if (estaba) PonVariacionAndar(*soldado.Dueno(), 0);
  if ((estaba || soldado.Hace(IdActividad::Guardia)) && id != IdActividad::Guardia &&
      id != IdActividad::Muerto)
    DejaPose();
  if (estaba && script.EnMarcha() && !std::exchange(interrumpido, true)) script.Interrumpe();
  if (id == IdActividad::Muerto) script.Detiene();
  if (EsRutina(id) || id == IdActividad::Guardia || id == IdActividad::Invadir) Levantate();
  return id;
}

void GuionSoldado::PonFantasma(bool ahora) { fantasma.Pon(*soldado.Dueno(), ahora); }
void GuionSoldado::Trasladado() { fantasma.Trasladado(*soldado.Dueno()); }

void GuionSoldado::DejaPose() const {
  if (!soldado.disparador.EnMano()) soldado.animacion.Suelta();
}

// Where there is no ground for him he gets up another time.
void GuionSoldado::Levantate() {
  UsaHabitaculo* uso = soldado.Dueno()->usaHabitaculo.get();
  sentado = sentado && uso && uso->Dentro() && !uso->HacerAccionPredefinida(SalidaPredefinida::Andando);
}

// A named position where the script leaves him is his post from then on.
void GuionSoldado::Acaba() {
  script.Detiene();
  interrumpido = false;
  if (PosicionNombrada* posicion = soldado.Dueno()->GetPosicionAsignada()) {
    soldado.puesto.lugar = posicion->lugar;
    soldado.puesto.angulo = soldado.Dueno()->GetAngulo();
    soldado.puesto.posicion = posicion;
    soldado.puesto.asiento = nullptr;
  }
  soldado.FinDeRutina();
}

void GuionSoldado::ContinuarScript() {
  script.Continua();
  EjecutarScript();
}

void GuionSoldado::EjecutarScript() {
  constexpr int kMaxSeguidas = 32;  // a script may go round in orders that take no time
  const UsaHabitaculo* uso = soldado.Dueno()->usaHabitaculo.get();
  for (int i = 0; i < kMaxSeguidas; ++i) {
    if (!script.EnMarcha()) Levantate();
    if (uso && uso->Saliendo()) break;  // until he stands he can't do anything else
    if (!script.EnMarcha()) return Acaba();
    if (script.SabeHacerla(kSoldado)) {
      if (const IdActividad id = ActividadDe(script.GetTipoOrden()); id != IdActividad::Ninguna)
        return soldado.Empezar(id);
      if (!EjecutaInstantanea()) return;
    }
    script.Continua();
  }
  soldado.Empezar(IdActividad::Guion);
}

// False when it has set him to something else.
bool GuionSoldado::EjecutaInstantanea() {
  using enum OrdenScript;
  if (EjecutaOrdenInstantanea(script, Actor(), fantasma)) return true;
  const ContenedorDato argumento = script.GetArg(0);
  switch (script.GetTipoOrden()) {
    case PONTE_A_ESCANEAR: escaneando = true; break;
    case DEJA_DE_ESCANEAR: escaneando = false; break;
    case ESCANEA_POR_DEFECTO: soldado.puesto.escanea = argumento.Bool(); break;
    case SET_PERCEPCION_INVASION: soldado.ActivarModoAlarma(); break;
    case SET_MODO_HUIDA: soldado.DetenerVigilancia(); break;
    case SAL_DEL_HABITACULO: sentado = true, Levantate(); break;
    case TESTEA_SI_CAJABOTELLAS_ESTA_NARCOTIZADA: {
      const auto* caja = argumento.GetBicho() ? argumento.GetBicho()->Datos<DatosCajaDeBotellas>() : nullptr;
      botellaMala = botellaMala || (caja && caja->narcotizada);
      break;
    }
    case BEBE_LOGICO:
      if (!botellaMala) break;
      if (soldado.Dueno()->GetTransporte()) {  // in a seat it takes him there
        soldado.Empezar(IdActividad::Sentarse);
        return false;
      }
      botellaMala = false;
      script.Continua();
      soldado.ProcesarMensaje(CodigoMensaje::NARCOTIZA, {});
      return false;
    case SEGUIR_MAPA_INVASION: soldado.SeguirMapaInvasion(script.GetArg(1).Cadena()); return false;
    case PONTE_EN_MODO_ESPECIAL:
      switch (script.GetArgModoEspecial()) {
        using enum ScriptEnCurso::ModoEspecial;
        case Vigia:
          soldado.vigia = true;
          soldado.Empezar(IdActividad::MirarConPrismaticos);
          return false;
        case Francotirador:
          soldado.francotirador = true;
          soldado.ElegirArmaFrancotirador();
          return true;
        case Dormilon:
          soldado.cama = soldado.Dueno()->GetTransporte();
          sentado = false;
          return true;
        case Artillero:
        case ConductorArma:
          soldado.artillero.rol = script.GetArgModoEspecial() == Artillero
                                      ? PuestoArtillero::Rol::Artillero
                                      : PuestoArtillero::Rol::ConductorArma;
          soldado.artillero.Ocupa(*soldado.Dueno());
          if (soldado.artillero.arma) sentado = false;
          return true;
        case Torturador:
        case Ninguno: break;
      }
      break;
    default: break;
  }
  return true;
}

void GuionSoldado::Serializa(FlujoMemoria& flujo) {
  script.Serializa(flujo);
  fantasma.Serializa(flujo);
  flujo.Campos(enGuion, interrumpido, escaneando, sentado, botellaMala);
}
