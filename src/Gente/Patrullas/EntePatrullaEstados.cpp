// A patrol's tick, and how it goes from one state to the next.
#include <algorithm>
#include <utility>

#include "Base/utils/Informe.h"
#include "Cuerpo/Sentidos/PercepcionMundo.h"
#include "Gente/Patrullas/ComporPatrullero.h"
#include "Gente/Patrullas/EntePatrulla.h"
#include "Gente/Soldados/Marchas.h"
#include "Mision/Intendencia/ReglasMision.h"
#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Bicho/EventosMision.h"
#include "Mundo/Bicho/Motor.h"
#include "Mundo/Caminos/Transitabilidad.h"
#include "Mundo/Mundo.h"

void EntePatrulla::Actualiza() {
  using Fila = FilaEstadoPatrulla;
  RepasaMiembros();
  const Fila& fila = *BuscaEstado(estado);
  if (fila.opciones & Fila::kAlerta)
    SetAlerta(true);
  else if (cuentaCalma == 0 || (cuentaCalma > 0 && --cuentaCalma == 0))
    SetAlerta(false);

  grupo.Procesa();
  if (fila.opciones & Fila::kEnColumna) MantieneFormacion();
  if (!(fila.opciones & Fila::kAtiende) || !AtiendeEstimulos()) {
    if (fila.espera == Fila::Espera::Nada || (fila.espera == Fila::Espera::Lider && LiderTermino()) ||
        (fila.espera == Fila::Espera::Todos && TodosTerminaron()))
      Prosigue();
  } else if (fila.estado == Estado::Distraida && bichoRetenido) {  // a fight has let go of him already
    SueltaSiNadieLoVe();
  }
  grupo.Reinicia();
}

// What its state has been waiting for has come about.
void EntePatrulla::Prosigue() {
  using enum EstadoPatrulla;
  switch (estado) {
    case Inicio: return Arranca();
    case DandoElAlto:
    case Combatiendo:
    case Apresando: return SigueEnCombate();
    case Sospechando: return EsperaVista();
    case Distraida: return SigueDistraida();
    case Reagrupandose: return VuelveAPatrullar();
    case Formando: return SiguienteActividad();

    case YendoACarcel: return LlegaACarcel();
    case EnCarcel:
      if (NumPrisioneros() == 0) SiguienteActividad();
      break;
    case Invadiendo:
    case InvadiendoTrasTransfer:
    case GuionBuscandoInvasion: return SigueMapaInvasion();
    case InvadiendoPorTransfer:
      for (ComporPatrullero* soldado : Soldados())
        if (soldado->Dueno() != GetLider())
          soldado->RecibeOrden(
              {.tipo = TipoOrden::UsaTransfer, .objeto = destinoInvasion.bicho, .corre = true});
      return Pasa(InvadiendoTrasTransfer,
                  {.tipo = TipoOrden::VeAPunto, .lugar = destinoInvasion.lugar, .corre = true});
    case YendoAPosar: return EmpiezaAPosar();
    case Regresando: OrdenAFormacion(); return SetModo(FormandoAlRegresar);
    case FormandoAlRegresar:
      DaOrdenASoldados({TipoOrden::Alto});
      DaOrdenASoldados({TipoOrden::Descansa});
      return SetModo(Descansando);
    default:
      if (estado >= RutaAndando && estado <= RutaTrasBucle) return ContinuaTrasPaso(false);
      if (estado >= GuionAndando && estado <= GuionInvisible) {
        script.Continua();
        return EjecutaOrdenScript();
      }
      if (estado >= GuionRutaAndando && estado <= GuionRutaEnlazando) return ContinuaTrasPaso(true);
      ProsigueReaccion();
  }
}

void EntePatrulla::Arranca() {
  seguidorInvasion.Inicia(nodoInvasion);
  AvisaSiFalta(mundo->Reglas().zonas.IndicePorNombre(zonaDeLlamada) >= 0, "patrol " + std::string(token),
               "zone", zonaDeLlamada);
  SeApuntaEnSuZona();
  for (const EventoMision evento : eventosRuta) SuscribeBichoAEvento(evento, *this);
  SetModoMarcha(ModoMarcha::Ruta);

  const Bicho& lider = *GetLider();
  if (comienzo == Comienzo::Fantasma ||
      !PuedePisarSector(lider.GetSector(), lider, Movilidad::Aleman, kAlPaso.camino.flags)) {
    DaOrdenATodos({TipoOrden::Desaparece});
    SetModo(Estado::EnReserva);
  } else if (comienzo == Comienzo::EnCasa) {
    SetModo(Estado::EnCasa);
  } else if (AvanzaRuta()) {
    EjecutaPasoRuta(false);
  } else {
    VuelveAPatrullar();
  }
}

// --- Entering a state, once its orders have been given ---

void EntePatrulla::SetModo(Estado nuevo) {
  Bicho* quien = std::exchange(atencionQuien, nullptr);
  Bicho* que = std::exchange(atencionQue, nullptr);
  if (quien && que) mundo->Percepcion().lineasMirada.Quita(*quien, *que);

  estado = nuevo;
  const FilaEstadoPatrulla& fila = *BuscaEstado(estado);
  const std::vector<Bicho*> todos = Miembros();
  for (size_t i = todos.size(); i-- > 0;) {
    if (auto* soldado = ComporPatrullero::De(todos[i]))
      soldado->OrdenaMirada(i == 0 ? fila.lider : fila.tropa);
    if (todos[i]->motor) todos[i]->motor->PonAviso((fila.opciones & FilaEstadoPatrulla::kCede) != 0);
  }
}

// With a line of sight from the leader to what the patrol is seeing to.
void EntePatrulla::SetModoAtendiendo(Estado nuevo) {
  SetModo(nuevo);
  atencionQuien = GetLider();
  atencionQue = estimulo.bicho;
  if (atencionQuien && atencionQue) mundo->Percepcion().lineasMirada.Anade(*atencionQuien, *atencionQue);
}

void EntePatrulla::Pasa(Estado nuevo, const OrdenPatrulla& alLider) {
  DaOrdenAlLider(alLider);
  SetModo(nuevo);
}

void EntePatrulla::VuelveAPatrullar() {
  grupo.SetNivel(0);
  estimulo = {};
  ordenCumplida = true;
  OrdenAFormacion();
  SetModo(Estado::Formando);
}

// What it couldn't get to doesn't bother it again for a while.
void EntePatrulla::Desiste() {
  grupo.Recuerda(estimulo);
  VuelveAPatrullar();
}

void EntePatrulla::SetAlerta(bool alerta) {
  grupo.SetIgnorado(TipoEvento::PasoUsado, !alerta);
  cuentaCalma = alerta ? tiempoCalma : 0;
  if (std::exchange(enAlerta, alerta) == alerta) return;
  for (const ComporPatrullero* soldado : Soldados())
    if (Vista* vista = soldado->Dueno()->vista.get()) vista->enAlerta = alerta;
}

// --- The states that have work to do every tick ---

void EntePatrulla::SigueEnCombate() {
  constexpr int32_t kTicksApresando = 500;
  const auto reagrupa = [this] {
    DaOrdenATodos({TipoOrden::Enfunda});
    SetModo(Estado::Reagrupandose);
  };
  OrdenaObjetivosPorDistancia();
  if (estado == Estado::Combatiendo) return TodosTerminaron() ? reagrupa() : RepartoPersecucion();

  if (estado == Estado::Apresando) {
    // It shoots at whoever it can't get to by then, or it would aim at him for good.
    if (cuentaAtras > 0 && --cuentaAtras == 0) return SetModo(Estado::Combatiendo);
    Reparte(TipoOrden::Apresa, grupo.Objetivos().size());
  }
  RepartoDisparo();
  if (DebeCombatir()) {
    SetModo(Estado::Combatiendo);
  } else if (TodosTerminaron()) {
    reagrupa();
  } else if (estado == Estado::DandoElAlto && cuentaAtras > 0) {
    --cuentaAtras;
  } else if (estado == Estado::DandoElAlto) {
    cuentaAtras = kTicksApresando;
    SetModo(Estado::Apresando);
  }
}

// Its members are outlined meanwhile, and blink as the time runs out.
void EntePatrulla::EsperaVista() {
  constexpr int32_t kTicksParpadeo = 6, kTicksParpadeando = 5 * kTicksParpadeo;
  OrdenaObjetivosPorDistancia();
  Reparte(TipoOrden::Observa, miembros.size());
  if (TodosTerminaron()) return VuelveAPatrullar();
  if (cuentaAtras <= 1) return EntraEnCombate();
  --cuentaAtras;
  if (cuentaAtras > kTicksParpadeando || (cuentaAtras - 1) / kTicksParpadeo % 2 == 1)
    for (Bicho* miembro : Miembros()) miembro->ResaltaAviso();
}

// For as long as he keeps it up, and somebody watches him or is turning to him.
void EntePatrulla::SigueDistraida() {
  if (cuentaAtras <= 0) return VuelveAPatrullar();
  --cuentaAtras;
  SueltaSiNadieLoVe();
}

void EntePatrulla::SueltaSiNadieLoVe() {
  ReferenciaPosicionBicho quien;
  quien.SetBicho(bichoRetenido);
  if (std::ranges::any_of(Soldados(), [&](const ComporPatrullero* s) { return s->EstaAtentoA(quien); }))
    return;
  if (bichoRetenido) bichoRetenido->Mensaje(CodigoMensaje::SUELTA_RETENIDO);
  VuelveAPatrullar();
}
