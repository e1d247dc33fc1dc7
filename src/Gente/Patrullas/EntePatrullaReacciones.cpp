// How a patrol answers each kind of event, step by step until it marches on.
#include <algorithm>
#include <utility>

#include "Gente/Patrullas/ComporPatrullero.h"
#include "Gente/Patrullas/EntePatrulla.h"
#include "Gente/Soldados/Tropa.h"
#include "Mision/Intendencia/ReglasMision.h"
#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Mundo.h"

namespace {

constexpr uint32_t kMaxSenuelos = 3;

OrdenPatrulla Espera(int32_t ticks) { return {.tipo = TipoOrden::Espera, .espera = ticks}; }

OrdenPatrulla VeA(const PosicionMundo& lugar, bool corre) {
  return {.tipo = TipoOrden::VeAPunto, .lugar = lugar, .corre = corre};
}

}  // namespace

// True when its state has nothing more to do in this tick. The same event again starts its answer anew, but
// lets the state's own count run on.
bool EntePatrulla::AtiendeEstimulos() {
  const EventoPatrulla anterior = estimulo;
  const Estado antes = estado;
  while (const std::optional<EventoPatrulla> evento = grupo.SacaEvento()) {
    if (evento->tipo == TipoEvento::DeMision) {
      CambiaDeRuta(evento->deMision);
      continue;
    }
    const EventoPatrulla actual = std::exchange(estimulo, *evento);
    if (Reacciona()) break;
    estimulo = actual;
  }
  return estado != antes || (estado != Estado::Sospechando && !estimulo.Igual(anterior));
}

bool EntePatrulla::Reacciona() {
  using enum TipoEvento;
  const int32_t nivel = estimulo.Nivel();
  if (estimulo.EsDeCombate()) {
    EntraEnCombate();
    return true;
  }
  if (EsVislumbre(estimulo.tipo)) {
    if (estado == Estado::Sospechando) return true;
    DejaLaMarcha(nivel);
    cuentaAtras = ticksEsperaVista;
    SetModo(Estado::Sospechando);
    return true;
  }
  switch (estimulo.tipo) {
    case FinDeGuion:
      SetModoMarcha(ModoMarcha::Ruta);
      VuelveAPatrullar();
      break;
    case CadaverPropio:
    case CadaverAliado:
    case CadaverPropioNotado:
    case CadaverAliadoNotado: EntraCadaver(); break;
    case Disparo:
    case Explosion:
    case Alarma: Encara(Estado::EncarandoEstruendo, nivel + 1); break;
    case CaidaCuerpo:
    case Pasos:
    case RuidoPared: Encara(Estado::EncarandoRuido, nivel); break;
    case TipoEvento::Golpe: Encara(Estado::EncarandoGolpe, nivel); break;
    case Atontado:
    case Atado:
      DejaLaMarcha(nivel + 1);
      Rodea(estimulo.tipo == Atado ? Estado::YendoAAtado : Estado::YendoAAtontado);
      break;
    case Desnudo: EntraDesnudo(); break;
    case Interlocutor:
      InterrumpeScript();
      DaOrdenATodos({TipoOrden::Alto});
      if (estimulo.bicho && GetLider()) estimulo.bicho->Mensaje(CodigoMensaje::TE_HAN_VISTO, *GetLider());
      Pasa(Estado::YendoACharlar, {.tipo = TipoOrden::VeABicho, .vigilado = estimulo.GetReferencia()});
      break;
    case Foso:
      DejaLaMarcha(nivel + 1);
      DaOrdenASoldados({TipoOrden::Alto});
      Pasa(Estado::YendoAFoso, VeA(estimulo.lugar, true));
      break;
    case Alarmante:
      DejaLaMarcha(nivel + 1);
      grupo.Recuerda(estimulo);
      DaOrdenAlLider({TipoOrden::DaLaAlarma});
      DaOrdenASoldados({TipoOrden::Extranate});
      SetModo(Estado::DandoLaAlarma);
      break;
    case Pisada:
      DejaLaMarcha(nivel);
      Pasa(Estado::SiguiendoPisada,
           {.tipo = TipoOrden::VeYGira, .lugar = estimulo.lugar, .angulo = estimulo.angulo, .corre = true});
      break;
    case Tabaco: EntraObjeto(Estado::YendoATabaco); break;
    case Botella: EntraObjeto(Estado::YendoABotella); break;
    case Senuelo: EntraSenuelo(); break;
    case Tropiezo:
      DejaLaMarcha(nivel + 1);
      DaOrdenASoldados({TipoOrden::Alto});
      Pasa(Estado::TrasTropiezo, {TipoOrden::Extranate});
      break;
    case Distraccion: {
      constexpr int32_t kTicksDeGracia = 5;
      DaOrdenATodos({.tipo = TipoOrden::Atiende, .vigilado = estimulo.GetReferencia()});
      bichoRetenido = estimulo.bicho;
      cuentaAtras = kTicksDeGracia;
      SetModo(Estado::Distraida);
      break;
    }
    default: return false;
  }
  return true;
}

// --- First steps ---

void EntePatrulla::DejaLaMarcha(int32_t nivel) {
  InterrumpeScript();
  grupo.SetNivel(nivel);
  ordenCumplida = true;
}

void EntePatrulla::EntraEnCombate() {
  constexpr int32_t kTicksDandoElAlto = 100;
  mundo->Reglas().puntuacion.CuentaVisto();
  DejaLaMarcha(NivelDeTipoEvento(TipoEvento::Intruso));  // also when it was a mere glimpse
  if (Bicho* retenido = std::exchange(bichoRetenido, nullptr))
    retenido->Mensaje(CodigoMensaje::SUELTA_RETENIDO);
  for (Bicho* miembro : Miembros())
    if (!ComporPatrullero::De(miembro)) DaOrdenAMiembro(*miembro, {TipoOrden::AlCombate});
  DaOrdenASoldados({TipoOrden::Alto});  // whoever gets no target has nothing else to finish
  RepartoDisparo();
  cuentaAtras = kTicksDandoElAlto;
  SetModo(Estado::DandoElAlto);
}

void EntePatrulla::Encara(Estado nuevo, int32_t nivel) {
  DejaLaMarcha(nivel);
  DaOrdenATodos({.tipo = TipoOrden::EncaraPunto, .lugar = estimulo.lugar});
  SetModo(nuevo);
}

// The leader runs up to it, and the others gather round.
void EntePatrulla::Rodea(Estado nuevo) {
  DaOrdenAlLider({.tipo = TipoOrden::VeABicho, .vigilado = estimulo.GetReferencia(), .corre = true});
  OrdenEnAbanico(estimulo.lugar, true);
  SetModoAtendiendo(nuevo);
}

// At a dead comrade they look to where the blow came from.
void EntePatrulla::EntraCadaver() {
  const bool reciente = EsCadaverNuevo(estimulo.tipo);
  DejaLaMarcha(reciente ? NivelDeTipoEvento(TipoEvento::CadaverAliadoNotado) - 1 : estimulo.Nivel() + 1);
  posEstimulo = estimulo.lugar;
  if (const Bicho* cuerpo = estimulo.bicho; cuerpo && cuerpo->GetBando() != Bando::Aliado)
    for (const PosicionMundo& lugar : {cuerpo->agresion.lugar, cuerpo->agresion.lugarDoble})
      if (lugar.sector) posEstimulo = lugar;
  DaOrdenAlLider({TipoOrden::DaLaAlarma});
  Rodea(Estado::YendoACadaver);
}

// The third decoy is the last that it falls for.
void EntePatrulla::EntraSenuelo() {
  DejaLaMarcha(estimulo.Nivel());
  grupo.Recuerda(estimulo);
  grupo.SetIgnorado(TipoEvento::Senuelo, ++contadorRuidos >= kMaxSenuelos);
  Rodea(Estado::YendoASenuelo);
}

void EntePatrulla::EntraDesnudo() {
  DejaLaMarcha(estimulo.Nivel() + 1);
  ConsultaSoldadoDesnudo consulta{GetLider()};
  if (estimulo.bicho) estimulo.bicho->Mensaje(CodigoMensaje::CONSULTA_DESNUDO, consulta);
  if (consulta.lugar) {
    DaOrdenAlLider(VeA(*consulta.lugar, true));
    OrdenEnAbanico(*consulta.lugar, true);
  }
  SetModo(Estado::YendoADesnudo);
}

void EntePatrulla::EntraObjeto(Estado nuevo) {
  DejaLaMarcha(estimulo.Nivel() + 1);
  DaOrdenASoldados({TipoOrden::Alto});
  if (estimulo.bicho) DaOrdenAlLider(VeA(estimulo.bicho->GetLugar(), false));
  SetModoAtendiendo(nuevo);
}

// --- The steps that follow, each when the one before is done ---

void EntePatrulla::ProsigueReaccion() {
  using enum EstadoPatrulla;
  constexpr int32_t kTicksSobresalto = 4, kTicksMirando = 50;
  Bicho* cosa = estimulo.bicho;
  const auto atiende = [this](Estado nuevo, const OrdenPatrulla& alLider) {
    DaOrdenAlLider(alLider);
    SetModoAtendiendo(nuevo);
  };
  const auto llega = [&](Estado nuevo, std::string_view tiempo) {
    if (ordenCumplida)
      atiende(nuevo, Espera(ParametroJuego(tiempo)));
    else
      Desiste();
  };
  const auto acude = [this](Estado nuevo, bool corre) {
    OrdenEnAbanico(estimulo.lugar, corre);
    Pasa(nuevo, VeA(estimulo.lugar, corre));
  };

  switch (estado) {
    case YendoACadaver: return llega(AnteCadaver, "TPAT_CADAVER");
    case AnteCadaver:
      if (cosa) grupo.AnadeBicho(*cosa);
      grupo.SetNivel(NivelDeTipoEvento(TipoEvento::Alarma) + 1);  // it is about to raise one itself
      return atiende(MirandoCadaver, {TipoOrden::MiraMuerto});

    case SiguiendoPisada:
      if (!ordenCumplida) grupo.Recuerda(estimulo);
      DaOrdenASoldados({TipoOrden::Alto});
      return Pasa(AntePisada, {TipoOrden::Extranate});

    case EncarandoEstruendo: return Pasa(AnteEstruendo, Espera(kTicksSobresalto));
    case AnteEstruendo: return acude(YendoAEstruendo, true);
    case YendoAEstruendo: return Pasa(TrasEstruendo, {TipoOrden::Extranate});

    case EncarandoGolpe:
      if (ordenCumplida) return acude(YendoAGolpe, false);
      [[fallthrough]];
    case YendoAGolpe:
      if (!ordenCumplida) grupo.Recuerda(estimulo);
      return Pasa(AnteGolpe, Espera(ParametroJuego("TPAT_GOLPE_PARED")));
    case AnteGolpe: return Pasa(TrasGolpe, {TipoOrden::Extranate});

    case EncarandoRuido: return Pasa(AnteRuido, Espera(kTicksMirando));

    case YendoASenuelo: return llega(AnteSenuelo, "TPAT_SENUELO");
    case AnteSenuelo: return atiende(BuscandoSenuelo, {TipoOrden::Busca});
    case BuscandoSenuelo:
      if (!cosa || !MismaPosicionAprox(cosa->GetLugar(), estimulo.lugar)) break;
      return atiende(TrasSenuelo, {.tipo = contadorRuidos < kMaxSenuelos ? TipoOrden::Alto : TipoOrden::Patea,
                                   .objeto = cosa});

    case YendoACharlar:
      if (!ordenCumplida) break;
      DaOrdenASoldados({TipoOrden::Alto});
      return Pasa(Charlando, {.tipo = TipoOrden::Charla, .vigilado = estimulo.GetReferencia()});

    case YendoAAtontado:
    case YendoAAtado:
      if (!ordenCumplida) return Desiste();
      if (cosa) cosa->Mensaje(CodigoMensaje::LIBERA);
      return atiende(estado == YendoAAtado ? AnteAtado : AnteAtontado, Espera(kTicksMirando));

    case YendoATabaco: return llega(AnteTabaco, "TPAT_TABACO");
    case YendoABotella: return llega(AnteBotella, "TPAT_BOTELLA");
    case AnteTabaco:
    case AnteBotella:
      return Pasa(estado == AnteTabaco ? CogiendoTabaco : CogiendoBotella,
                  {.tipo = TipoOrden::Coge, .objeto = cosa});

    case YendoADesnudo: return Desiste();
    case YendoAFoso: return Pasa(AnteFoso, {TipoOrden::Extranate});
    case AnteFoso:
      if (!cosa) break;
      cosa->Mensaje(CodigoMensaje::FOSO_QUIETO);
      grupo.AnadeBicho(*cosa);  // somebody may still have it in his eyes
      break;
    default: break;
  }
  VuelveAPatrullar();
}
