// How an enemy soldier answers what he notices, and what he is sent.
#include <algorithm>
#include <array>

#include "Cuerpo/Ruidos/Ruidos.h"
#include "Cuerpo/Sentidos/PercepcionMundo.h"
#include "Gente/Soldados/ComporAlemanScript.h"
#include "Gente/Soldados/GuionSoldado.h"
#include "Gente/Soldados/VentanasGranada.h"
#include "Mision/Intendencia/ReglasMision.h"
#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Mundo.h"

namespace {

// In whatever scenario; the earlier of two that are as near.
Bicho* SoldadoMasCercano(const Vector3& punto, bool (*vale)(const ComporAlemanScript&)) {
  Bicho* mejor = nullptr;
  for (Bicho* bicho : mundo->Bichos()) {
    const auto* soldado = dynamic_cast<const ComporAlemanScript*>(bicho->GetComportamiento());
    if (soldado && !(bicho->estado & Bicho::kFueraDeJuego) && vale(*soldado) &&
        (!mejor ||
         LongitudCuadrada(bicho->GetPosicion() - punto) < LongitudCuadrada(mejor->GetPosicion() - punto)))
      mejor = bicho;
  }
  return mejor;
}

void PideGranada(CodigoMensaje codigo, const PosicionMundo& lugar) {
  if (Bicho* granadero = SoldadoMasCercano(
          lugar.punto, [](const ComporAlemanScript& s) { return s.sentidos.LlevaGranadas(); }))
    granadero->Mensaje(codigo, lugar);
}

// What some stimuli make him do, unless a condition forbids it. The others depend on more: see Reacciona.
enum Condicion : uint32_t {
  kSoloSiSale = 0x1,       // he may leave his place
  kSoloConGranadas = 0x2,  // he has some
  kSoloEnCalma = 0x4,      // neither alarmed nor held on watch, nor at it already
};
struct Respuesta {
  TipoEstimulo estimulo;
  IdActividad actividad;
  uint32_t si = 0;
};
constexpr auto kRespuestas = std::to_array<Respuesta>({
    {TipoEstimulo::Pandilla, IdActividad::LanzarGranada, kSoloConGranadas},
    {TipoEstimulo::PidenGranada, IdActividad::LanzarGranada, kSoloConGranadas},
    {TipoEstimulo::VentanaMarcada, IdActividad::GranadaVentana, kSoloConGranadas},
    {TipoEstimulo::PidenGranadaVentana, IdActividad::GranadaVentana, kSoloConGranadas},
    {TipoEstimulo::PidenGranadaDesdeFuera, IdActividad::GranadaDesdeFuera, kSoloConGranadas},
    {TipoEstimulo::Disparos, IdActividad::Investigar},
    {TipoEstimulo::Alarma, IdActividad::Investigar},
    {TipoEstimulo::Ruido, IdActividad::MirarPosicion},
    {TipoEstimulo::Rumor, IdActividad::MirarPosicion},
    {TipoEstimulo::Pisada, IdActividad::SeguirRastro, kSoloSiSale},
    {TipoEstimulo::Foso, IdActividad::InspeccionarFoso, kSoloEnCalma},
    {TipoEstimulo::PasosPerro, IdActividad::Acercarse, kSoloEnCalma},
    {TipoEstimulo::Chivatazo, IdActividad::Escuchar},
    {TipoEstimulo::PorRegistrar, IdActividad::BuscarEnObjeto},
    {TipoEstimulo::Timbre, IdActividad::ContestarTelefono},
    {TipoEstimulo::Senuelo, IdActividad::Patear},
    {TipoEstimulo::Nino, IdActividad::CharlarConNino, kSoloSiSale},
});

}  // namespace

// --- Stimuli ---

bool ComporAlemanScript::AtenderEstimulo(bool cuentaDeteccion) {
  if (!dueno->EsVisible() && !dueno->GetTransporte()) return false;
  const std::optional<Estimulo> estimulo = sentidos.TomaEstimulo();
  if (!estimulo) return SeAburre();
  const bool enRutina = EsRutina(idActividad);
  const Estimulo suyo{enRutina ? motivo : TipoEstimulo::Ninguno, actividad->blanco};
  if (!Reacciona(*estimulo)) {
    if (enRutina && !MismaPosicionAprox(estimulo->blanco.lugar, suyo.blanco.lugar))
      sentidos.Aplaza(*estimulo);
    return SeAburre();
  }
  if (estimulo->tipo < suyo.tipo) sentidos.Aplaza(suyo);
  motivo = estimulo->tipo;
  if (cuentaDeteccion && estimulo->EsDe(kEnemigosALaVista)) mundo->Reglas().puntuacion.CuentaVisto();
  return true;
}

bool ComporAlemanScript::Reacciona(const Estimulo& estimulo) {
  using enum TipoEstimulo;
  if (ArmaOcupada() && !estimulo.EsDe(Estimulos(Desnudo, Timbre)) &&
      !(estimulo.tipo == VehiculoTomado && sentidos.LlevaGranadas()))
    return false;
  const Blanco& blanco = estimulo.blanco;
  const auto empieza = [&](IdActividad id) {
    Empezar(id, blanco);
    return true;
  };
  const auto ataca = [&] {
    AtacarA(blanco);
    return true;
  };
  const auto seNiega = [&] {
    SeNiega(Estimulos(estimulo.tipo), blanco.bicho);
    return true;
  };
  if (estimulo.EsDe(Estimulos(Senalado, Denunciado, Disparos, Alarma))) Alertarse();
  if (estimulo.EsDe(kCadaveres | Estimulos(CompaneroCae)) && blanco.bicho &&
      (blanco.bicho->agresion.manera == Agresion::Manera::Tumbado ||
       blanco.bicho->agresion.manera == Agresion::Manera::DesdeVentana) &&
      TumbarseEnInvasion()) {
    constexpr int32_t kTicksDelGrito = 25;
    sentidos.MarcaVisto(*blanco.bicho);
    sentidos.IgnorarEstimulos(Estimulos(Ruido), kTicksDelGrito);
    return true;
  }
  if (const auto* const fila = std::ranges::find(kRespuestas, estimulo.tipo, &Respuesta::estimulo);
      fila != kRespuestas.end())
    return Permite(fila->si, fila->actividad) && empieza(fila->actividad);
  switch (estimulo.tipo) {
    case Sospechoso:
      if (blanco.EnJuego() && !Alertado() && !vigia && !francotirador && !vigilanciaDetenida)
        return empieza(IdActividad::VigilarSospechoso);
      [[fallthrough]];
    case Intruso:
    case Atacante:
    case Senalado:
    case Denunciado: return blanco.EnJuego() && ataca();
    case Asomado: return ReaccionaAAsomado(blanco);
    case VehiculoTomado: {
      const bool armado = disparador.SeleccionarArmaDisponible();
      if (sentidos.LlevaGranadas()) return empieza(IdActividad::LanzarGranada);
      if (armado) return ataca();
      return !Hace(IdActividad::GritarAviso) && empieza(IdActividad::GritarAviso);
    }
    case RuidoSenalado:
      return disparador.TieneArma(TipoArma::AlemanRifleFranco) && empieza(IdActividad::IrAPuestoDeTiro);
    case CompaneroCae:
      if (blanco.bicho) sentidos.MarcaNotado(*blanco.bicho);
      return !Hace(IdActividad::GritarAlarma) && empieza(IdActividad::GritarAlarma);
    case Pasos: return ReaccionaAPasos(blanco);
    case CadaverEmboscado:
    case Cadaver:
    case CadaverEmboscadoNotado:
    case CadaverNotado: return blanco.bicho && ReaccionaACadaver(blanco);
    case Desnudo: return blanco.bicho && PuedeDejarSuSitio() && ReaccionaADesnudo(*blanco.bicho);
    case Prisionero: return PuedeDejarSuSitio() ? empieza(IdActividad::Liberar) : seNiega();
    case Golpecitos:  // a knock is heard for as long as it goes on: only one elsewhere is news
      if (Hace(IdActividad::RegistrarPunto) && MismaPosicionAprox(blanco.lugar, actividad->blanco.lugar))
        return false;
      return empieza(IdActividad::RegistrarPunto);
    case Interlocutor:
      return blanco.bicho && !(blanco.bicho->estado & Bicho::kAcompanado) &&
             (PuedeDejarSuSitio() || MasCercaQue(*dueno, blanco.lugar, kAlcanceVoz)) &&
             empieza(IdActividad::CharlarConPaisano);
    case Tabaco:  // doesn't lure him twice running
      if (!(Hace(IdActividad::Guardia) || guion->enGuion) || ultimaRutina == IdActividad::Fumar) return false;
      [[fallthrough]];
    case Botella:
      if (alarmado) return false;
      if (!PuedeDejarSuSitio() || !PuedeCogerObjeto(blanco.bicho)) return seNiega();
      return empieza(estimulo.tipo == Tabaco ? IdActividad::Fumar : IdActividad::Beber);
    default: return false;
  }
}

bool ComporAlemanScript::Permite(uint32_t condiciones, IdActividad nueva) const {
  return !((condiciones & kSoloSiSale && !PuedeDejarSuSitio()) ||
           (condiciones & kSoloConGranadas && !sentidos.LlevaGranadas()) ||
           (condiciones & kSoloEnCalma && (alarmado || vigilanciaDetenida || Hace(nueva))));
}

// Whoever may not go after a crawler shrugs once, and then looks for him from where he is.
bool ComporAlemanScript::ReaccionaAPasos(const Blanco& blanco) {
  const bool yaSeHaNegado = !PuedeDejarSuSitio() && sentidos.Ignora(TipoEstimulo::Cadaver);
  const bool acecha = alarmado && blanco.bicho && Gatea(*blanco.bicho) && !yaSeHaNegado;
  if (yaSeHaNegado && Hace(IdActividad::EncogerHombros)) return false;
  if (!acecha && Hace(IdActividad::InvestigarPasos)) return false;
  Blanco quien = blanco;
  if (quien.bicho && (PuedeDejarSuSitio() || EnMiEscenario(*dueno, quien.bicho->GetLugar())))
    quien.Refresca();
  Empezar(acecha ? IdActividad::AcecharYacente : IdActividad::InvestigarPasos, quien);
  return true;
}

// Throws one of his own, and answers true; without any he asks the nearest who has some.
bool ComporAlemanScript::GranadaA(const PosicionMundo& lugar, bool porVentana) {
  if (!lugar.sector) return false;
  if (sentidos.LlevaGranadas()) {
    Empezar(porVentana ? IdActividad::GranadaVentana : IdActividad::LanzarGranada, Blanco::En(lugar));
    return true;
  }
  PideGranada(porVentana ? CodigoMensaje::GRANADA_VENTANA : CodigoMensaje::GRANADA_POSICION, lugar);
  return false;
}

bool ComporAlemanScript::ReaccionaAAsomado(const Blanco& blanco) {
  if (!blanco.EnJuego()) return false;
  const Bicho* fuera = ClonVentana(blanco.bicho->GetObjetoUsado(Bicho::Uso::Ventana));
  if (!sentidos.LlevaGranadas())
    PideGranada(CodigoMensaje::GRANADA_VENTANA, blanco.lugar);
  else if (fuera && blanco.bicho->TieneCompanerosCerca() && GranadaA(PuntoDelanteDe(*fuera), true))
    return true;
  AtacarA(blanco);
  return true;
}

// The body tells where its killer was. It earns him one grenade: the next time it is only a body.
bool ComporAlemanScript::ReaccionaACadaver(const Blanco& blanco) {
  using enum Agresion::Manera;
  Bicho& cuerpo = *blanco.bicho;
  const Agresion& agresion = cuerpo.agresion;
  const bool nuevo = sentidos.PrimeraRespuesta(cuerpo);
  if (nuevo && agresion.manera == DesdeVentana && agresion.ventana) {
    MarcarVentanasInteresantes(*agresion.ventana);
    if (const Bicho* fuera = ClonVentana(agresion.ventana); fuera && GranadaA(PuntoDelanteDe(*fuera), true))
      return true;
  } else if (nuevo && agresion.manera == Acompanado && cuerpo.GetBando() == dueno->GetBando() &&
             GranadaA(agresion.Lugar(), false)) {
    return true;
  }
  if (nuevo && francotirador &&
      (agresion.manera == DesdeVentana || (alarmado && agresion.manera == Tumbado))) {
    const bool seVe = EnMiEscenario(*dueno, agresion.Lugar());
    Empezar(IdActividad::IrAPuestoDeTiro,
            seVe ? Blanco{&cuerpo, agresion.Lugar()} : Blanco::En(blanco.lugar));
    return true;
  }
  Empezar(IdActividad::ExaminarCadaver, blanco);
  return true;
}

// One who has nothing more to tell him would keep his mind off all else.
bool ComporAlemanScript::ReaccionaADesnudo(Bicho& companero) {
  constexpr int32_t kTicksSinPreguntar = 250;
  ConsultaSoldadoDesnudo consulta{dueno};
  companero.Mensaje(CodigoMensaje::CONSULTA_DESNUDO, consulta);
  sentidos.IgnorarEstimulos(Estimulos(TipoEstimulo::Desnudo), kTicksSinPreguntar);
  if (!consulta.lugar || !consulta.lugar->sector) return false;
  Empezar(IdActividad::Inspeccionar, Blanco::En(*consulta.lugar));
  return true;
}

void ComporAlemanScript::AvisaAlFrancotirador(const PosicionMundo& lugar) {
  if (Bicho* quien =
          SoldadoMasCercano(lugar.punto, [](const ComporAlemanScript& s) { return s.francotirador; }))
    quien->Mensaje(CodigoMensaje::RUIDO_AQUI, lugar);
}

void ComporAlemanScript::AvisaAlArtillero(const Blanco& blanco) const {
  const ZonasMapa& zonas = mundo->Reglas().zonas;
  Bicho* receptor = tokenArtillero == "" ? nullptr : mundo->BuscaBichoPorToken(tokenArtillero);
  if (receptor && zonas.BichoEnZona(blanco.bicho, zonas.IndicePorNombre(zonaCanon)))
    receptor->Mensaje(CodigoMensaje::ARMA_ESTATICA_DISPARA_POSICION, blanco.lugar);
}

void ComporAlemanScript::AtacarA(const Blanco& blanco) {
  disparador.SeleccionarArmaDisponible();
  if (!disparador.TieneMunicion()) return Empezar(IdActividad::Golpear, blanco);
  if (apuntando) return Empezar(IdActividad::ApuntarYDisparar, blanco);
  if (vigia && !MasCercaQue(*dueno, blanco.lugar, kAlcanceVigia))
    return Empezar(IdActividad::SeguirConLaVista, blanco);
  const bool persigue = PuedeDejarSuSitio() && !EstaAnteSuVentana(*dueno, blanco.lugar);
  Empezar(persigue ? IdActividad::Perseguir : IdActividad::DispararDesdeElSitio, blanco);
}

void ComporAlemanScript::SeNiega(uint64_t estimulos, Bicho* cosa) {
  constexpr int32_t kTicksIgnorado = 3000, kTicksReservado = 25;
  sentidos.IgnorarEstimulos(estimulos, kTicksIgnorado);
  ReservarObjeto(cosa, kTicksReservado);
  if (!Hace(IdActividad::EncogerHombros)) Empezar(IdActividad::EncogerHombros);
}

void ComporAlemanScript::ReiniciaOcio() {
  constexpr int32_t kOcioMinimo = 1300, kOcioAlAzar = 401;
  ticksOcio = kOcioMinimo + azar.Hasta(kOcioAlAzar);
}

// Only what he has picked up himself he drinks: a bottle of the mission's stays in his backpack.
bool ComporAlemanScript::SeAburre() {
  if (ticksOcio > 0 || !(Hace(IdActividad::Guardia) || guion->enGuion)) return false;
  if (alarmado || vigilanciaDetenida || ArmaOcupada() || EnLaEscala(*dueno)) return false;
  ReiniciaOcio();
  for (const TipoBicho tipo : {TipoBicho::BOTELLA_NARCOTIZADA, TipoBicho::BOTELLA, TipoBicho::TABACO})
    if (Bicho* objeto = dueno->BuscaObjetoDeTipo(tipo);
        objeto && (botellaHallada || tipo == TipoBicho::TABACO)) {
      Empezar(tipo == TipoBicho::TABACO ? IdActividad::Fumar : IdActividad::Beber, Blanco::De(*objeto));
      return true;
    }
  return false;
}

// --- Alert and alarm ---

void ComporAlemanScript::Alertarse() {
  sentidos.alertado = true;
  ticksAlerta = TicksHastaLaCalma();
}

void ComporAlemanScript::Calmarse() {
  if (!alarmado && ticksAlerta != kSinLimite && (ticksAlerta <= 0 || --ticksAlerta == 0))
    sentidos.alertado = false;
}

void ComporAlemanScript::DetenerVigilancia() {
  DejaElRifle();
  vigilanciaDetenida = true;
  vigilador.Parar();
}

void ComporAlemanScript::ActivarModoAlarma() {
  DejaElRifle();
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
  Bicho* objeto = parametro.Como<Bicho>();
  if (codigo == IMPACTO) {
    if (const Golpe* golpe = parametro.Como<const Golpe>()) RecibeGolpe(*golpe);
    return;
  }
  if (codigo == CAE_EN_FOSO) {
    RecibeGolpe({.impacto = Impacto(TipoImpacto::Mortal)});
    return DesapareceEnFoso(*dueno);
  }
  if (codigo == OBJETO_SALE && objeto && objeto->tipo == TipoBicho::TRAJEGENERICO) {
    DesnudaSoldado(*dueno, japones);
    robo.Anota(dueno->GetLugar());
  }
  if (codigo == BOMBA_ARMADA_EN_MANO && objeto) SueltaBombaArmada(*dueno, *objeto);
  if (codigo == EMPIEZA_EMPUJE) disparador.soloRecto = true;
  if (codigo == EMPUJAR || codigo == TERMINA_EMPUJE) disparador.soloRecto = false;
  if (auto* consulta = parametro.Como<ConsultaSoldadoDesnudo>(); consulta && codigo == CONSULTA_DESNUDO)
    return robo.Contesta(*dueno, *consulta);
  RecibeAviso(codigo, parametro);
  guion->ProcesarMensaje(codigo, parametro);
  disparador.ProcesarMensaje(codigo, parametro);
  if (!Hace(IdActividad::Muerto) && !Indefenso()) RecibeEstandoEnPie(codigo, parametro);
  if (actividad) actividad->ProcesarMensaje(codigo == GASEADO ? ATONTAR : codigo, parametro);
}

// These wait their turn among all that he notices.
void ComporAlemanScript::RecibeAviso(CodigoMensaje codigo, ParametroMensaje parametro) {
  using enum TipoEstimulo;
  if (Bicho* telefono = parametro.Como<Bicho>(); telefono && codigo == CodigoMensaje::TELEFONO_COGE)
    sentidos.Recibe({Timbre, Blanco::De(*telefono)});
  if (const Blanco* intruso = parametro.Como<const Blanco>(); intruso && codigo == CodigoMensaje::PIDE_CHARLA)
    sentidos.Recibe({Chivatazo, *intruso});
  const auto* lugar = parametro.Como<const PosicionMundo>();
  if (!lugar || !lugar->sector) return;
  if (codigo == CodigoMensaje::RUIDO_AQUI) sentidos.Recibe({RuidoSenalado, Blanco::En(*lugar)});
  if (codigo == CodigoMensaje::GRANADA_VENTANA) sentidos.Recibe({PidenGranadaVentana, Blanco::En(*lugar)});
  if (codigo == CodigoMensaje::GRANADA_POSICION) {
    Bicho* ventana = EnMiEscenario(*dueno, *lugar) ? nullptr : VentanaConSueloVisible(*lugar);
    sentidos.Recibe({ventana ? PidenGranadaDesdeFuera : PidenGranada, {ventana, *lugar}});
  }
}

void ComporAlemanScript::RecibeEstandoEnPie(CodigoMensaje codigo, ParametroMensaje parametro) {
  using enum IdActividad;
  Bicho* otro = parametro.Como<Bicho>();
  const bool enCombate = sentidos.enCombate || Hace(GritarAviso);
  const bool ileso =
      !Hace(Herido) && !Hace(Sujeto) && !Hace(Envenenado) && !Hace(Borracho) && !EnLaEscala(*dueno);
  const bool libre = ileso && !enCombate && !Hace(Enfundar);
  switch (codigo) {
    case CodigoMensaje::ATONTAR:
    case CodigoMensaje::EMPUJAR:
    case CodigoMensaje::NARCOTIZA:
    case CodigoMensaje::GASEADO: return Empezar(Aturdido);
    case CodigoMensaje::TROPIEZA:
      if (!PuedeTropezar(*dueno)) break;
      [[fallthrough]];
    case CodigoMensaje::DERRIBADO:
      if (!EnLaEscala(*dueno) && !dueno->GetTransporte()) Empezar(Aturdido);
      break;
    case CodigoMensaje::AVISO_ATROPELLO:
      if (const auto* lugar = parametro.Como<PosicionMundo>();
          lugar && lugar->sector && ileso && !Hace(Deslumbrado) && !Hace(Esquivar) && !dueno->GetTransporte())
        Empezar(Esquivar, Blanco::En(*lugar));
      break;
    case CodigoMensaje::INYECCION: return Empezar(Envenenado);
    case CodigoMensaje::AGARRADO:
      if (otro) Empezar(Sujeto, Blanco::De(*otro));
      break;
    case CodigoMensaje::DISTRAIDO:
      if (otro && libre && !Hace(Distraido) && !Hace(Investigar)) Empezar(Distraido, Blanco::De(*otro));
      break;
    case CodigoMensaje::DESLUMBRADO: Empezar(Deslumbrado); break;
    case CodigoMensaje::ARMA_ESTATICA_DISPARA_POSICION:  // from his lookout
      if (Hace(Artillero) && artillero.arma) artillero.arma->Mensaje(codigo, parametro);
      break;
    case CodigoMensaje::PEDRADA:
      if (otro && libre) Empezar(MirarFijamente, Blanco::De(*otro));
      break;
    case CodigoMensaje::CONSULTA_OBJETIVO:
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
  Bicho* atacante = golpe.atacante ? golpe.atacante : golpe.duenoDoble;
  muerte.SigueColgado();
  if (!Indefenso()) Empezar(IdActividad::Herido, atacante ? Blanco::De(*atacante) : Blanco{});
  muerte.RecibirImpacto(golpe);
  if (dueno->estado & Bicho::kFueraDeJuego) Empezar(IdActividad::Muerto);
}
