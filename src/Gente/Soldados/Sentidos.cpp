#include "Gente/Soldados/Sentidos.h"

#include <algorithm>
#include <utility>

#include "Base/utils/SerializaIndice.h"
#include "Cosas/Armas/ComporTrampas.h"
#include "Cosas/Armas/Explosion.h"
#include "Cosas/Decorado/ComporVentana.h"
#include "Cosas/Escondites/ComporEscondite.h"
#include "Cuerpo/Ruidos/EventoRuido.h"
#include "Cuerpo/Sentidos/ComporPisada.h"
#include "Cuerpo/Sentidos/PercepcionMundo.h"
#include "Gente/Soldados/TiposSoldado.h"
#include "Gente/Soldados/Tropa.h"
#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Bicho/MarcasIndefenso.h"
#include "Mundo/Bicho/Motor.h"
#include "Mundo/Bicho/Oido.h"
#include "Mundo/Bicho/Referencias.h"
#include "Mundo/Bicho/Vista.h"
#include "Mundo/Geometria/LineasVision.h"
#include "Mundo/Mundo.h"

namespace {

using enum TipoEstimulo;

constexpr uint64_t kOidos =
    Estimulos(Denunciado, Pasos, Disparos, Ruido, Alarma, Golpecitos, Rumor, PasosPerro, RuidoSenalado,
              PidenGranadaVentana, PidenGranada, PidenGranadaDesdeFuera, Chivatazo, Timbre);
constexpr float kInconfundible = 200;  // nearer than this nobody is a mere suspect

float DistanciaCuadrada(const Bicho& bicho, const Estimulo& estimulo) {
  return LongitudCuadrada(estimulo.blanco.lugar.punto - bicho.GetPosicion());
}

void SerializaEstimulo(FlujoMemoria& flujo, Estimulo& estimulo) {
  SerializaIndice(flujo, estimulo.tipo, PasosPerro, "a stimulus");
  estimulo.blanco.Serializa(flujo);
}

}  // namespace

void Sentidos::ConoceRango(const DatosTipoSoldado& tipo) {
  ss = tipo.ss;
  oficial = tipo.graduacion == Graduacion::Oficial;
}

// In an alarm he has no eyes for the dead.
void Sentidos::PreparaVista(bool enAlarma) {
  if (!dueno->vista) return;
  dueno->vista->categorias = kMarcaIntruso | kMarcaCombatienteAliado | kMarcasDisfraz | kMarcaPisada |
                             kMarcaMuriendo | kMarcasIndefenso | kMarcaApuntando | kMarcaTabaco |
                             kMarcaLlevaIntruso | kMarcaDesnudo | kMarcaFoso | kMarcaPorRegistrar |
                             kMarcaNino | kMarcaInterlocutor | kMarcaEscondite |
                             (LlevaGranadas() ? kMarcaVentanaInteresante : uint64_t{0}) | kMarcaBotella |
                             (enAlarma ? 0 : uint64_t{kMarcaCadaver});
  dueno->vista->veCamuflados = ss;
}

void Sentidos::SetActivos(bool si) {
  activos = si;
  if (activos) return;
  RecogeTurno();
  actual = {};
  aplazados.clear();
}

void Sentidos::Actualizar() {
  for (int32_t& ticks : ticksIgnorado) ticks -= ticks > 0;
  if (!actual.EsDe(kOidos)) actual = {};
  RecogeTurno();
  if (!activos || dueno->PorLlegar()) return;
  if (dueno->vista) {
    for (const Avistamiento& visto : dueno->vista->BichosVistos())
      if (visto.bicho && !(visto.bicho->marcas & kMarcaReservado)) Ve(*visto.bicho, visto.cerca);
    for (const Avistamiento& visto : dueno->vista->DummiesVistos())
      if (visto.bicho && ReconoceIntruso(*visto.bicho, visto.cerca))
        VeIntruso({visto.bicho, visto.lugar, true});
    NotaCompaneroAlPaso();
  }
  if (dueno->oido && escuchaSonidos) Oye();
}

// --- The stimulus ---

bool Sentidos::Admite(TipoEstimulo tipo) const {
  return activos && tipo != Ninguno && (umbral == Ninguno || tipo <= umbral) &&
         !(ignorados & Estimulos(tipo)) && ticksIgnorado[static_cast<size_t>(tipo)] <= 0;
}

// Of two that are as urgent, the nearer.
void Sentidos::Recibe(const Estimulo& estimulo) {
  // An informer whom he doesn't get to hear is let go.
  const auto despide = [](const Estimulo& e) {
    if (e.blanco.informador) e.blanco.informador->Mensaje(CodigoMensaje::A_TU_SITIO);
  };
  if (!Admite(estimulo.tipo)) return despide(estimulo);
  Estimulo otro = estimulo;
  if (actual.tipo == Ninguno || estimulo.tipo < actual.tipo ||
      (estimulo.tipo == actual.tipo &&
       DistanciaCuadrada(*dueno, estimulo) < DistanciaCuadrada(*dueno, actual)))
    std::swap(actual, otro);
  despide(otro);
  if (otro.tipo != actual.tipo) Aplaza(otro);
}

void Sentidos::Aplaza(const Estimulo& estimulo) {
  if (!estimulo.EsDe(kOidos & ~Estimulos(Chivatazo))) return;
  const auto mismo = std::ranges::find(aplazados, estimulo.tipo, &Estimulo::tipo);
  (mismo == aplazados.end() ? aplazados.emplace_back() : *mismo) = estimulo;
}

void Sentidos::RepasaAplazados() {
  for (const Estimulo& estimulo : std::exchange(aplazados, {})) Recibe(estimulo);
}

const Estimulo* Sentidos::PrimerEstimulo() const {
  return actual.tipo == Ninguno || EnLaEscala(*dueno) ? nullptr : &actual;
}

// A comrade goes on aiming for long: news of it every tick would never let him get going.
std::optional<Estimulo> Sentidos::TomaEstimulo() {
  constexpr int32_t kTicksEntreAvisos = 50;
  constexpr uint64_t kAvisos = Estimulos(Senalado, Denunciado);
  if (!PrimerEstimulo()) return {};
  const Estimulo estimulo = std::exchange(actual, {});
  if (estimulo.EsDe(kAvisos)) IgnorarEstimulos(kAvisos, kTicksEntreAvisos);
  return estimulo;
}

std::optional<PosicionMundo> Sentidos::TomaSobresalto() {
  const Estimulo estimulo = TomaEstimulo().value_or(Estimulo{});
  if (estimulo.EsDe(Estimulos(Pandilla, Intruso, Denunciado, Pasos, Disparos, Ruido, Alarma, Golpecitos)) ||
      (estimulo.tipo == Senuelo && !MismaPosicionAprox(estimulo.blanco.lugar, senuelos.ultimo)))
    return estimulo.blanco.lugar;
  return {};
}

void Sentidos::Filtra(TipoEstimulo nuevoUmbral, uint64_t nuevosIgnorados) {
  umbral = nuevoUmbral;
  ignorados = nuevosIgnorados;
  if (!Admite(actual.tipo)) actual = {};
}

void Sentidos::IgnorarEstimulos(uint64_t tipos, int32_t ticks) {
  for (size_t i = 0; i < ticksIgnorado.size(); ++i)
    if (tipos >> i & 1) ticksIgnorado[i] = ticks;
  if (actual.EsDe(tipos)) actual = {};
  std::erase_if(aplazados, [tipos](const Estimulo& e) { return e.EsDe(tipos); });
}

// --- Sight ---

bool Sentidos::ReconoceIntruso(const Bicho& otro, bool cerca) const {
  if (otro.estado & Bicho::kFueraDeJuego) return false;
  if (otro.marcas & (kMarcaIntruso | kMarcaCombatienteAliado)) return true;
  return (otro.marcas & kMarcasDisfraz) && !otro.cautiverio && (ss || (oficial && cerca));
}

void Sentidos::Ve(Bicho& otro, bool cerca) {
  if (otro.marcas & (kMarcaMuriendo | kMarcaCadaver)) return VeCuerpo(otro);
  if (otro.marcas & kMarcaPisada) return VePisada(otro);
  if (otro.marcas & (kMarcaTabaco | kMarcaBotella))
    return Recibe({otro.marcas & kMarcaTabaco ? Tabaco : Botella, Blanco::De(otro)});
  if (ReconoceIntruso(otro, cerca)) return VeIntruso(Blanco::De(otro));
  if (VeCosa(otro) || otro.GetBando() != dueno->GetBando()) return;
  if (otro.marcas & kMarcasIndefenso)
    VePrisionero(otro);
  else if (otro.marcas & kMarcaApuntando)
    PreguntaObjetivo(otro, Senalado);
  else if ((otro.marcas & kMarcaDesnudo) && puedeMoverse)
    Recibe({Desnudo, Blanco::De(otro)});
}

// One who is thrown out of a window can't be reached before he has come down.
void Sentidos::VePrisionero(Bicho& companero) {
  if (companero.estadoFisico != EstadoFisico::Cayendo) Recibe({Prisionero, Blanco::De(companero)});
}

// A group is one for a grenade only where he can reach it, and the blast can't reach him.
void Sentidos::VeIntruso(const Blanco& intruso) {
  // If he was found dead, he has been revived.
  std::erase_if(recuerdos, [&intruso](const Recuerdo& r) { return r.cuerpo == intruso.bicho; });
  if (!alertado && !enCombate && (sospechando || !MasCercaQue(*dueno, intruso.lugar, kInconfundible)))
    return Recibe({Sospechoso, intruso});
  if (intruso.porDummy) return Recibe({Asomado, intruso});
  Recibe({Intruso, intruso});
  if (LlevaGranadas() && intruso.bicho->TieneCompanerosCerca() &&
      MasCercaQue(*dueno, intruso.lugar, static_cast<float>(ParametroJuego("DISTANCIA_LANZAMIENTO_GRUPO"))) &&
      !MasCercaQue(*dueno, intruso.lugar, GetParametrosExplosion(TipoExplosion::Granada).radioMaximo))
    Recibe({Pandilla, intruso});
}

// What he can't do anything about is left out, or it would keep all that is less urgent from him.
bool Sentidos::VeCosa(Bicho& cosa) {
  const auto es = [&](uint64_t marca, TipoEstimulo tipo, bool importa = true) {
    if ((cosa.marcas & marca) && importa) Recibe({tipo, Blanco::De(cosa)});
    return (cosa.marcas & marca) != 0;
  };
  return es(kMarcaLlevaIntruso, VehiculoTomado) ||
         es(kMarcaVentanaInteresante, VentanaMarcada, LlevaGranadas() && cosa.tipo == TipoBicho::VENTANA) ||
         ((cosa.marcas & kMarcaFoso) && (VeFoso(cosa), true)) ||
         es(kMarcaPorRegistrar, PorRegistrar, !BuscaRecuerdo(cosa)) || es(kMarcaInterlocutor, Interlocutor) ||
         es(kMarcaNino, Nino, puedeMoverse);
}

// Covered it doesn't show. Once he has noticed it, it stays open for him to see to it.
void Sentidos::VeFoso(Bicho& foso) {
  const DatosFoso* datos = foso.Datos<DatosFoso>();
  if (!Admite(Foso) || (datos && !datos->temblando)) return;
  foso.Mensaje(CodigoMensaje::FOSO_DESCUBIERTO);
  Recibe({Foso, Blanco::De(foso)});
}

void Sentidos::VeCuerpo(Bicho& cuerpo) {
  const Recuerdo* recuerdo = BuscaRecuerdo(cuerpo);
  if (cuerpo.marcas & kMarcaMuriendo) {
    if (!recuerdo && cuerpo.GetBando() == dueno->GetBando()) Recibe({CompaneroCae, Blanco::De(cuerpo)});
  } else if (!recuerdo || !recuerdo->visto) {
    const bool emboscado = cuerpo.agresion.manera == Agresion::Manera::Tumbado;
    const TipoEstimulo nuevo = emboscado ? CadaverEmboscado : Cadaver;
    Recibe({!recuerdo ? nuevo : emboscado ? CadaverEmboscadoNotado : CadaverNotado, Blanco::De(cuerpo)});
  }
}

// Of a trail, the newest print that he can see.
void Sentidos::VePisada(Bicho& pisada) {
  const DatosPisada* datos = pisada.Datos<DatosPisada>();
  if (!puedeMoverse || !datos || !datos->dueno || datos->dueno->GetBando() == dueno->GetBando()) return;
  if (Admite(Pisada) && (actual.tipo == Ninguno || actual.tipo >= Pisada) && rastro.Observa(pisada))
    actual = {Pisada, Blanco::En(rastro.Toma().lugar)};
}

// On his way he looks ahead, and would pass a comrade who lies tied beside the path.
void Sentidos::NotaCompaneroAlPaso() {
  constexpr float kJunto = 40;
  constexpr int32_t kCadaTicks = 4;
  if (!dueno->vista->Activa() || !dueno->motor || dueno->motor->GetEstado() != EstadoMotor::EnMarcha ||
      mundo->Tick() % kCadaTicks != 0 || !Admite(Prisionero))
    return;
  const PosicionMundo ojos = PuntoVisionBichoConSector(*dueno);
  for (Bicho* otro : mundo->Alemanes())
    if (otro != dueno && (otro->categorias & VISI) && (otro->marcas & kMarcasIndefenso) &&
        !(otro->marcas & kMarcaReservado) && MasCercaQue(*dueno, otro->GetLugar(), kJunto) &&
        LineaDeVisionLibre(ojos, otro->GetPosicion() + Vector3{0, 0, 10}, dueno, otro))
      VePrisionero(*otro);
}

bool Sentidos::PreguntaObjetivo(Bicho& companero, TipoEstimulo tipo) {
  Blanco suyo;
  companero.Mensaje(CodigoMensaje::CONSULTA_OBJETIVO, suyo);
  if (suyo.EnJuego()) Recibe({tipo, suyo});
  return suyo.EnJuego();
}

// --- Hearing ---

Estimulo Sentidos::Clasifica(const EventoRuido& ruido) {
  Bicho* emisor = ruido.emisor;
  const bool companero = emisor && emisor->GetBando() == dueno->GetBando();
  const bool disfrazado = emisor && (emisor->marcas & kMarcasDisfraz) && !(emisor->marcas & kMarcaIntruso);
  const Blanco blanco{emisor, ruido.lugar};
  switch (ruido.categoria) {
    case CategoriaRuido::Disparo:
    case CategoriaRuido::ArmaPesada:
    case CategoriaRuido::Fogueo:
    case CategoriaRuido::Alarma:
      if (companero && PreguntaObjetivo(*emisor, Denunciado)) return {};
      return {ruido.categoria == CategoriaRuido::Alarma ? Alarma : Disparos, blanco};
    case CategoriaRuido::Explosion: return {Disparos, blanco};
    case CategoriaRuido::Sospechoso: return {companero || disfrazado ? Ninguno : Pasos, blanco};
    case CategoriaRuido::VozMuerte:
    case CategoriaRuido::CaidaCuerpo: return {Ruido, blanco};
    case CategoriaRuido::Senuelo:
      return {emisor && !(emisor->marcas & kMarcaReservado) && !senuelos.Harto() ? Senuelo : Ninguno, blanco};
    case CategoriaRuido::GolpesPared: return {Golpecitos, blanco};
    case CategoriaRuido::PasosPerro: return {PasosPerro, blanco};
    case CategoriaRuido::Rebote:
    case CategoriaRuido::Alto: return {Rumor, blanco};
    case CategoriaRuido::Ladrido: {  // what matters is whom the dog barks at
      PosicionMundo ladrado;
      if (emisor) emisor->Mensaje(CodigoMensaje::PIDE_POSICION_OBJETIVO, ladrado);
      return {Rumor, ladrado.sector ? Blanco::En(ladrado) : blanco};
    }
    default: return {};
  }
}

// The nearest three go after shots, the nearest one after a small noise, and everybody answers an alarm.
void Sentidos::Oye() {
  Estimulo mejor;
  for (const EventoRuido* ruido : dueno->oido->Oidos()) {
    const Estimulo oido = ruido ? Clasifica(*ruido) : Estimulo{};
    if (Admite(oido.tipo) && (mejor.tipo == Ninguno || oido.tipo < mejor.tipo)) mejor = oido;
  }
  if (!puedeMoverse || !mejor.EsDe(Estimulos(Disparos, Pasos, Golpecitos))) return Recibe(mejor);
  const bool fuerte = mejor.tipo == Disparos;
  enTurno = mejor;
  plaza = mundo->Percepcion().reacciones.Registra(*dueno,
                                                  {.tipo = fuerte ? 1 : 2,
                                                   .lugar = mejor.blanco.lugar,
                                                   .tick = mundo->Tick(),
                                                   .objetivo = mejor.blanco.Referencia()},
                                                  fuerte ? 3 : 1);
}

// Whoever isn't to go only looks.
void Sentidos::RecogeTurno() {
  if (enTurno.tipo == Ninguno) return;
  RepartoReacciones& reacciones = mundo->Percepcion().reacciones;
  Estimulo estimulo = std::exchange(enTurno, {});
  if (reacciones.Consulta(plaza) != Veredicto::Reacciona) estimulo.tipo = Ruido;
  reacciones.Baja(std::exchange(plaza, {}));
  Recibe(estimulo);
}

// --- Memory ---

const Sentidos::Recuerdo* Sentidos::BuscaRecuerdo(const Bicho& cuerpo) const {
  const auto cual =
      std::ranges::find_if(recuerdos, [&cuerpo](const Recuerdo& r) { return r.cuerpo == &cuerpo; });
  return cual == recuerdos.end() ? nullptr : &*cual;
}

Sentidos::Recuerdo& Sentidos::Recuerda(Bicho& cuerpo) {
  for (Recuerdo& recuerdo : recuerdos)
    if (recuerdo.cuerpo == &cuerpo) return recuerdo;
  return recuerdos.emplace_back(Recuerdo{&cuerpo});
}

void Sentidos::MarcarCadaveresCercanos(const Bicho& cadaver) {
  constexpr float kJunto = 40;
  constexpr uint32_t kTicksHastaRetirarlo = 50;
  for (Bicho* otro : mundo->Bichos())
    if ((otro->estado & Bicho::kFueraDeJuego) && MasCercaQue(cadaver, otro->GetLugar(), kJunto)) {
      otro->Mensaje(CodigoMensaje::CADAVER_DESCUBIERTO, kTicksHastaRetirarlo);
      MarcaVisto(*otro);
    }
}

void Sentidos::Serializa(FlujoMemoria& flujo) {
  flujo.Campos(activos, ss, oficial, alertado, enCombate, sospechando, escuchaSonidos, puedeMoverse);
  flujo.Campos(granadas, senuelos.veces);
  ::Serializa(flujo, senuelos.ultimo);
  SerializaEstimulo(flujo, actual);
  SerializaEstimulo(flujo, enTurno);
  aplazados.resize(flujo.Cuenta(aplazados.size(), sizeof(Vector3)));
  for (Estimulo& estimulo : aplazados) SerializaEstimulo(flujo, estimulo);
  flujo.Campos(plaza.turno, plaza.entrada, umbral, ignorados);
  for (int32_t& ticks : ticksIgnorado) flujo.Campo(ticks);
  recuerdos.resize(flujo.Cuenta(recuerdos.size(), sizeof(uint32_t)));
  for (Recuerdo& recuerdo : recuerdos) {
    SerializaRef(flujo, recuerdo.cuerpo);
    flujo.Campos(recuerdo.visto, recuerdo.respondido);
  }
  rastro.Serializa(flujo);
}
