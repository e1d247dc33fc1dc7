// How an enemy soldier answers what he notices, and what he is sent.
#include "Juego/Bicho.h"
#include "Juego/Dificultad.h"
#include "Juego/Intendencia/ReglasMision.h"
#include "Juego/Mundo.h"
#include "Juego/Ruidos/Ruidos.h"
#include "Juego/Sentidos/PercepcionMundo.h"
#include "Juego/Soldados/ComporAlemanScript.h"
#include "Juego/Soldados/GuionSoldado.h"

namespace {

bool Gatea(const Bicho* bicho) {
  return bicho && (bicho->estadoLogico.Actual() == Postura::Tumbado ||
                   bicho->estadoLogico.Actual() == Postura::Agachado);
}

}  // namespace

// --- Stimuli ---

bool ComporAlemanScript::AtenderEstimulo(bool cuentaDeteccion) {
  // Left before a stimulus is taken, so being on a ladder doesn't use one up.
  if (EnLaEscala(*dueno)) return false;
  const std::optional<Estimulo> estimulo = sentidos.TomaEstimulo();
  if (!estimulo || !Reacciona(*estimulo)) return false;
  // A sighting counts only if he really answered it, so one that Reacciona turns down adds nothing
  // to the score.
  if (cuentaDeteccion && estimulo->tipo == TipoEstimulo::Intruso) mundo->Reglas().puntuacion.CuentaVisto();
  return true;
}

// True means that the stimulus has settled what he does, usually by starting another activity;
// false leaves him at what he was doing. Perseguir reads the result the other way round, as
// whether its tick may go on.
bool ComporAlemanScript::Reacciona(const Estimulo& estimulo) {
  using enum TipoEstimulo;
  if (ArmaOcupada()) return false;
  const Blanco& blanco = estimulo.blanco;
  const auto empieza = [&](IdActividad id) { return Empezar(id, blanco), true; };
  // Done before the choice below, because that may start Perseguir, which asks Alertado() when it
  // decides between shooting and calling a halt.
  if (estimulo.EsDe(Estimulos(Senalado, Denunciado, Disparos, Alarma))) Alertarse();
  // TumbarseEnInvasion has the first say here; if it declines, the usual answer for the stimulus
  // follows.
  if (estimulo.EsDe(kCadaveres | Estimulos(CompaneroCae)) && blanco.bicho &&
      blanco.bicho->agresion.manera == Agresion::Manera::Tumbado && TumbarseEnInvasion())
    return true;
  switch (estimulo.tipo) {
    case Sospechoso:
      // Only a calm soldier who isn't a vigia stops at watching a suspect. Any other treats him as
      // an intruder, by falling through.
      if (blanco.EnJuego() && !Alertado() && !vigia) return empieza(IdActividad::VigilarSospechoso);
      [[fallthrough]];
    case Intruso:
    case Atacante:
    case Senalado:
    case Denunciado: return blanco.EnJuego() && (AtacarA(blanco), true);
    case CompaneroCae:
      // Noted even if he is already shouting and the line below turns the stimulus down.
      if (blanco.bicho) sentidos.MarcaNotado(*blanco.bicho);
      return !Hace(IdActividad::GritarAlarma) && empieza(IdActividad::GritarAlarma);
    case Pasos:
      if (alarmado && Gatea(blanco.bicho)) return empieza(IdActividad::AcecharYacente);
      return !Hace(IdActividad::InvestigarPasos) && empieza(IdActividad::InvestigarPasos);
    case Disparos:
    case Alarma: return empieza(IdActividad::Investigar);
    case Ruido:
    case Rumor: return empieza(IdActividad::MirarPosicion);
    case CadaverEmboscado:
    case Cadaver:
    case CadaverEmboscadoNotado:
    case CadaverNotado: return blanco.bicho && empieza(IdActividad::ExaminarCadaver);
    case Prisionero:
      if (PuedeDejarSuSitio()) return empieza(IdActividad::Liberar);
      // Refusing counts as an answer too, hence true: the shrug has taken the place of what he was
      // doing.
      return SeNiega(Estimulos(Prisionero), blanco.bicho), true;
    case Golpecitos:  // a knock is heard for as long as it goes on: only one elsewhere is news
      if (Hace(IdActividad::RegistrarPunto) && MismaPosicionAprox(blanco.lugar, actividad->blanco.lugar))
        return false;
      return empieza(IdActividad::RegistrarPunto);
    case Pisada: return empieza(IdActividad::SeguirRastro);
    case Tabaco:  // doesn't lure him twice running
      // Tobacco has this test of its own and then falls through to the one it shares with bottles.
      if (!(Hace(IdActividad::Guardia) || guion->enGuion) || ultimaRutina == IdActividad::Fumar) return false;
      [[fallthrough]];
    case Botella:
      if (alarmado) return false;
      if (PuedeDejarSuSitio() && PuedeCogerObjeto(blanco.bicho))
        return empieza(estimulo.tipo == Tabaco ? IdActividad::Fumar : IdActividad::Beber);
      return SeNiega(Estimulos(estimulo.tipo), blanco.bicho), true;
    case Ninguno: break;
  }
  return false;
}

// Takes the first that fits: with no ammunition he strikes; a vigia only follows with his eyes a
// target beyond kAlcanceVigia; the rest chase, or shoot from where they stand if they may not
// leave. The weapon is selected first because the question about ammunition depends on it.
void ComporAlemanScript::AtacarA(const Blanco& blanco) {
  disparador.SeleccionarArmaDisponible();
  if (!disparador.TieneMunicion()) return Empezar(IdActividad::Golpear, blanco);
  if (vigia && !MasCercaQue(*dueno, blanco.lugar, kAlcanceVigia))
    return Empezar(IdActividad::SeguirConLaVista, blanco);
  Empezar(PuedeDejarSuSitio() ? IdActividad::Perseguir : IdActividad::DispararDesdeElSitio, blanco);
}

// The stimuli are shut out for 3000 ticks, so the same thing doesn't make him shrug over and over.
// The thing itself stays claimed for 25 ticks, even though an activity starts right after, since
// only unlimited claims end with the old one. A null thing just drops the claim he had.
void ComporAlemanScript::SeNiega(uint64_t estimulos, Bicho* cosa) {
  constexpr int32_t kTicksIgnorado = 3000, kTicksReservado = 25;
  sentidos.IgnorarEstimulos(estimulos, kTicksIgnorado);
  ReservarObjeto(cosa, kTicksReservado);
  if (!Hace(IdActividad::EncogerHombros)) Empezar(IdActividad::EncogerHombros);
}

void ComporAlemanScript::ReiniciaOcio() {
  constexpr int32_t kOcioMinimo = 1300, kOcioAlAzar = 401;
  // With a draw that isn't negative this gives 1300 to 1700 ticks: a draw of 1000 leaves 198 over
  // 401, so 1498.
  ticksOcio = kOcioMinimo + azar.Siguiente() % kOcioAlAzar;
}

bool ComporAlemanScript::SeAburre() {
  // The count stands still during an alarm. From 1300, the first 1299 calls return here and the
  // next goes on to look for something; a count already at zero goes on at once.
  if (alarmado || (ticksOcio > 0 && --ticksOcio > 0)) return false;
  // Restarted before the search, so that finding nothing means another full wait and not a search
  // on every call.
  ReiniciaOcio();
  // The order is a preference: a drugged bottle is taken ahead of a plain one, and tobacco comes
  // last.
  for (const TipoBicho tipo : {TipoBicho::BOTELLA_NARCOTIZADA, TipoBicho::BOTELLA, TipoBicho::TABACO})
    if (Bicho* objeto = dueno->BuscaObjetoDeTipo(tipo)) {
      Empezar(tipo == TipoBicho::TABACO ? IdActividad::Fumar : IdActividad::Beber, Blanco::De(*objeto));
      return true;
    }
  return false;
}

// --- Alert and alarm ---

void ComporAlemanScript::Alertarse() {
  const int32_t calma = Parametro("TIEMPO_PARA_LA_CALMA");
  sentidos.alertado = true;
  // With a calm of 500, the alert lasts 500 ticks on easy, 1000 on normal and without end on any
  // other level. Each new call starts the count afresh.
  ticksAlerta = DificultadActual() == kDificultadFacil    ? calma
                : DificultadActual() == kDificultadNormal ? 2 * calma
                                                          : kSinLimite;
}

void ComporAlemanScript::Calmarse() {
  // The unlimited case is ruled out before the count is looked at, so that an endless alert isn't
  // taken for one that has run out. While alarmado is set, the count doesn't move either.
  if (!alarmado && ticksAlerta != kSinLimite && (ticksAlerta <= 0 || --ticksAlerta == 0))
    sentidos.alertado = false;
}

void ComporAlemanScript::ActivarModoAlarma() {
  alarmado = true;
  Alertarse();
  sentidos.PreparaVista(true);
}

void ComporAlemanScript::DarAlarmaPorAliado() {
  if (mundo->Reglas().darAlarmaAlVerAliado) DarAlarma();
}

// --- Messages ---

void ComporAlemanScript::ProcesarMensaje(CodigoMensaje codigo, ParametroMensaje parametro) {
  using enum CodigoMensaje;
  if (!dueno) return;
  const Bicho* objeto = parametro.Como<Bicho>();
  if (codigo == IMPACTO) {
    if (const Golpe* golpe = parametro.Como<const Golpe>()) RecibeGolpe(*golpe);
    return;
  }
  if (codigo == CAE_EN_FOSO) {  // he leaves no body to be found
    // The fatal blow comes first, so he goes through the ordinary death while still registered,
    // and only then leaves the world. If he was dead already, the blow does nothing and he is
    // still removed.
    RecibeGolpe({.impacto = Impacto(TipoImpacto::Mortal)});
    dueno->SetVisible(false);
    return mundo->DesregistraBicho(*dueno, dueno->categorias);
  }
  if (codigo == OBJETO_SALE && objeto && objeto->tipo == TipoBicho::TRAJEGENERICO)
    DesnudaSoldado(*dueno, japones);
  guion->ProcesarMensaje(codigo, parametro);
  disparador.ProcesarMensaje(codigo, parametro);
  // This may change the activity, and the line below passes the message to whichever is current by
  // then. That is how a newly started Aturdido gets the length of its stun. Gas reaches the
  // activity as an ordinary stun.
  if (!Hace(IdActividad::Muerto) && !Indefenso()) RecibeEstandoEnPie(codigo, parametro);
  if (actividad) actividad->ProcesarMensaje(codigo == GASEADO ? ATONTAR : codigo, parametro);
}

void ComporAlemanScript::RecibeEstandoEnPie(CodigoMensaje codigo, ParametroMensaje parametro) {
  using enum IdActividad;
  Bicho* otro = parametro.Como<Bicho>();
  const bool enCombate = sentidos.enCombate || Hace(GritarAviso);
  // Lesser distractions need him free: a pebble, a decoy or a telephone call doesn't pull him out
  // of a fight, a wound or a holstering. Stuns, injections, grabs and dazzling don't ask.
  const bool libre = !enCombate && !Hace(Herido) && !Hace(Sujeto) && !Hace(Envenenado) && !Hace(Borracho) &&
                     !Hace(Enfundar) && !EnLaEscala(*dueno);
  switch (codigo) {
    case CodigoMensaje::ATONTAR:
    case CodigoMensaje::EMPUJAR:
    case CodigoMensaje::NARCOTIZA:
    case CodigoMensaje::GASEADO: return Empezar(Aturdido);
    case CodigoMensaje::INYECCION: return Empezar(Envenenado);
    case CodigoMensaje::AGARRADO:
      if (otro) Empezar(Sujeto, Blanco::De(*otro));
      break;
    case CodigoMensaje::DISTRAIDO:
      if (otro && libre && !Hace(Distraido)) Empezar(Distraido, Blanco::De(*otro));
      break;
    case CodigoMensaje::DESLUMBRADO: Empezar(Deslumbrado); break;
    case CodigoMensaje::PEDRADA:
      if (otro && libre) Empezar(MirarFijamente, Blanco::De(*otro));
      break;
    case CodigoMensaje::TELEFONO_MANDA_A:
      if (const auto* lugar = parametro.Como<PosicionMundo>(); lugar && libre)
        Empezar(Acercarse, Blanco::En(*lugar));
      break;
    case CodigoMensaje::CONSULTA_OBJETIVO:
      // The parameter is the asker's own variable, to be filled in. Outside a fight it is left
      // untouched, so the asker keeps whatever was there.
      if (Blanco* respuesta = parametro.Como<Blanco>(); respuesta && enCombate && actividad)
        *respuesta = actividad->blanco;
      break;
    default: break;
  }
}

// What he was doing ends first: that stops his legs, which his death may need. One who lies helpless keeps
// his marks until then, for they tell how he dies.
void ComporAlemanScript::RecibeGolpe(const Golpe& golpe) {
  if (Hace(IdActividad::Muerto)) return;
  // With neither an attacker nor a duenoDoble, the wound starts with an empty target.
  Bicho* atacante = golpe.atacante ? golpe.atacante : golpe.duenoDoble;
  if (!Indefenso()) Empezar(IdActividad::Herido, atacante ? Blanco::De(*atacante) : Blanco{});
  muerte.RecibirImpacto(golpe);
  // The blow itself decides whether he is out of play; if he isn't, he stays in Herido.
  if (dueno->estado & Bicho::kFueraDeJuego) Empezar(IdActividad::Muerto);
}
