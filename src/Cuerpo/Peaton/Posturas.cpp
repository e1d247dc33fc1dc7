#include "Cuerpo/Peaton/Posturas.h"

#include <algorithm>

#include "Cuerpo/Peaton/Andares.h"
#include "Cuerpo/Peaton/Buceo.h"
#include "Cuerpo/Peaton/Cuerpo.h"
#include "Cuerpo/Peaton/Esquiva.h"
#include "Cuerpo/Peaton/FiltrosSector.h"
#include "Mundo/Bicho/DummyBicho.h"
#include "Mundo/Mundo.h"
#include "Mundo/Suelo/FormaSimple.h"

using TablaTransicionesPostura::FilaDeIndice;
using TablaTransicionesPostura::FilaDePostura;

namespace {

using enum EstadoFisico;

// What the motor becomes in a posture.
struct EfectoPostura {
  EstadoFisico postura;
  ModoPeaton modo;
  ClasePaso clase = ClasePaso::Ninguna;     // in MODO_LIBRE
  AnimQuieto quieto = AnimQuieto::Ninguno;  // in MODO_POSTURA_ESTATICA
};

constexpr EfectoPostura kEfectos[] = {
    {Andando, MODO_LIBRE, ClasePaso::DePie},
    {Nadando, MODO_LIBRE, ClasePaso::Nadando},
    {Agachado, MODO_LIBRE, ClasePaso::EnTierra},
    {Encorvado, MODO_LIBRE, ClasePaso::Agazapado},
    {LlevandoAlgo, MODO_LIBRE, ClasePaso::Llevando},
    {Buceando, MODO_BUCEO},
    {AndandoDeLado, MODO_PASO_LATERAL},
    {Arrodillado, MODO_POSTURA_ESTATICA, {}, AnimQuieto::Arrodillado},
    {Tumbado, MODO_POSTURA_ESTATICA, {}, AnimQuieto::Tumbado},
    {VentanaAbajo, MODO_POSTURA_ESTATICA, {}, AnimQuieto::VentanaAbajo},
    {VentanaLateral, MODO_POSTURA_ESTATICA, {}, AnimQuieto::VentanaLateral},
    {VigilandoVentana, MODO_POSTURA_ESTATICA, {}, AnimQuieto::VigilarVentana},
    {ParapetadoAbajo, MODO_POSTURA_ESTATICA, {}, AnimQuieto::ParapetadoAbajo},
    {ParapetadoLateral, MODO_POSTURA_ESTATICA, {}, AnimQuieto::ParapetadoLateral},
    {ParapetadoAlto, MODO_POSTURA_ESTATICA, {}, AnimQuieto::ApostadoAlto},
    {BuscandoEnVentana, MODO_POSTURA_ESTATICA},
    {EnHabitaculo, MODO_TRANSPORTADO},
    {EntrandoHabitaculo, MODO_TRANSPORTADO},
    {SaliendoHabitaculo, MODO_TRANSPORTADO},
    {EnExteriorHabitaculo, MODO_TRANSPORTADO},
};

constexpr bool EsEnTierra(EstadoFisico postura) { return postura == Agachado || postura == Tumbado; }
constexpr bool EsDeViajero(EstadoFisico postura) {
  return VaDentro(postura) || postura == EnExteriorHabitaculo;
}

}  // namespace

// --- What may be taken ---

bool MotorPeaton::PuedeCambiarAPostura(EstadoFisico postura) const {
  return EsDeViajero(postura) || (postura != Buceando && PuedeCambiarAPosturaEn(postura, dueno->GetSector()));
}

bool MotorPeaton::PuedeCambiarAPosturaEn(EstadoFisico postura, const Sector* sector) const {
  return sector && posturas->ModoAdmite(postura) && posturas->SueloAdmite(postura, *sector);
}

bool MotorPeaton::Posturas::SueloAdmite(EstadoFisico postura, const Sector& sector) const {
  if (!m.PuedeEntrar(sector)) return false;
  if (postura == Nadando || postura == Buceando) return SectorNadable(sector);
  if (!EsEnTierra(postura)) return SectorPisable(sector);
  return m.atraviesaAlambradas ? SectorSeco(sector) : SectorSecoSinAlambrada(sector);
}

bool MotorPeaton::Posturas::Cambiando(EstadoFisico de, EstadoFisico a) const {
  return m.modo == MODO_CAMBIO_POSTURA && Dueno().estadoFisico == de && posturaPendiente == a;
}

bool MotorPeaton::Posturas::ModoAdmite(EstadoFisico postura) const {
  const bool libre = m.modo == MODO_LIBRE, estatica = m.modo == MODO_POSTURA_ESTATICA;
  const auto va = [&](auto... clases) { return libre && ((m.clasePaso == clases) || ...); };
  const auto esta = [&](auto... cuales) { return estatica && ((Dueno().estadoFisico == cuales) || ...); };
  const auto entre = [&](EstadoFisico a, EstadoFisico b) { return Cambiando(a, b) || Cambiando(b, a); };

  const bool dePie = va(ClasePaso::DePie), nada = va(ClasePaso::Nadando), repta = va(ClasePaso::EnTierra);
  const bool enSeco = dePie || repta || va(ClasePaso::Agazapado);
  const bool apostado = estatica && !esta(VigilandoVentana, BuscandoEnVentana);
  const bool agachandose = entre(Andando, Agachado);
  const bool bucea = m.modo == MODO_BUCEO;
  const bool sentado = m.modo == MODO_HABITACULO, llevado = m.modo == MODO_TRANSPORTADO;

  switch (postura) {
    case Andando:
      return libre || bucea || estatica || sentado || llevado || m.modo == MODO_HERIDO || agachandose ||
             Cambiando(Nadando, Andando);
    case Nadando: return nada || bucea || dePie || repta || llevado;
    case Buceando: return nada || bucea || dePie || repta || llevado || sentado;
    case Agachado:
      return nada || enSeco || sentado || llevado || apostado || agachandose || entre(Nadando, Agachado) ||
             entre(Encorvado, Agachado);
    case Encorvado: return dePie || repta || agachandose || apostado;
    case Arrodillado: return enSeco || agachandose || apostado || esta(VigilandoVentana);
    case Tumbado: return enSeco || agachandose || apostado;
    case VentanaAbajo:
    case VentanaLateral: return libre || apostado;
    case ParapetadoAbajo: return dePie || repta;
    case ParapetadoAlto: return enSeco || (apostado && !esta(VentanaAbajo, VentanaLateral));
    case ParapetadoLateral:
    case LlevandoAlgo:
    case VigilandoVentana:
    case BuscandoEnVentana: return dePie;
    default: return false;
  }
}

// --- Requests ---

void MotorPeaton::CambiaPostura(EstadoFisico postura, Bicho* objeto) {
  if (animacionBloqueada) return;
  if (VuelveAFlote()) return;
  TerminaEstadoEspecial();
  if (!PuedeCambiarAPostura(postura)) {
    FallaMovimiento();
  } else if (EsDeViajero(postura)) {
    dueno->LiberaPosicionAnim();
    dueno->estadoFisico = postura;
    EntraEnReposo();
    estado = EstadoMotor::Hecho;
  } else if (postura != Nadando || dueno->GetSector()->suelo != TipoSuelo::Submarino) {
    dueno->LiberaPosicionAnim();
    posturas->TerminaCambio();  // which may take away the double of the last one
    if (objeto && FilaDePostura(postura).usaDoble) ActivaDummyBicho(*dueno, *objeto);
    posturas->EmpiezaCambioPostura(postura);
  }
  peticion.Aplica(*dueno);
}

void MotorPeaton::CambiaPosicionASaco(EstadoFisico postura, Bicho* objeto) {
  if (animacionBloqueada) return;
  if (PuedeCambiarAPostura(postura)) {
    posturas->Adopta(postura);
    if (objeto && FilaDePostura(postura).usaDoble) ActivaDummyBicho(*dueno, *objeto);
  } else {
    FallaMovimiento();
  }
  peticion.Aplica(*dueno);
}

void MotorPeaton::PasaADePie() { posturas->Pide(Andando); }
void MotorPeaton::SalDelAgua() { posturas->Pide(Agachado); }

void MotorPeaton::EmpiezaANadar() {
  if (!propuesta.lugar.sector) return FallaMovimiento();
  ProponEnSuelo(EnPlanta(propuesta.lugar.punto), *propuesta.lugar.sector);
  ColocaEn(propuesta.lugar);
  posturas->Adopta(Nadando);
  TerminaEnReposo();
}

void MotorPeaton::PasaALlevarObjeto(TipoCarga carga) {
  if (animacionBloqueada) return;
  if (PuedeCambiarAPostura(LlevandoAlgo)) andares->tipoObjetoLlevado = static_cast<int32_t>(carga);
  posturas->Pide(LlevandoAlgo);
}

void MotorPeaton::Posturas::Pide(EstadoFisico postura) {
  if (m.animacionBloqueada) return;
  if (m.PuedeCambiarAPostura(postura)) {
    Dueno().LiberaPosicionAnim();
    EmpiezaCambioPostura(postura);
  } else {
    m.FallaMovimiento();
  }
  m.peticion.Aplica(Dueno());
}

void MotorPeaton::ColocaDePie(const Vector3& punto, int32_t escenario) {
  posturas->Coloca(Andando, punto, escenario);
}

void MotorPeaton::ColocaEnTierra(const Vector3& punto, int32_t escenario) {
  posturas->Coloca(Agachado, punto, escenario);
}

void MotorPeaton::Posturas::Coloca(EstadoFisico postura, const Vector3& punto, int32_t indice) {
  if (m.animacionBloqueada) return;
  const Escenario* escenario = mundo->GetEscenario(indice);
  Sector* sector = escenario ? escenario->GetSectorBajoPunto(punto) : nullptr;
  if (sector && SueloAdmite(postura, *sector) && !sector->Es(Sector::kAlambrada)) {
    m.propuesta.lugar = {punto, sector};
    m.AplicaPropuesta();
    Adopta(postura);
    m.estado = EstadoMotor::Hecho;
  } else {
    m.FallaMovimiento();
  }
  m.peticion.Aplica(Dueno());
}

void MotorPeaton::PonFormaPorIndice(int32_t indice) { cuerpo->AjustaCuerpo(FilaDeIndice(indice)); }
void MotorPeaton::PonFormaPorPostura() { cuerpo->AjustaCuerpo(FilaDePostura(dueno->estadoFisico)); }

// --- The change ---

void MotorPeaton::Posturas::TomaLaInicial() {
  // Only the first time: whoever is freed lying down has a flat body.
  if (alturaCuerpo == 0 && Dueno().forma) alturaCuerpo = Dueno().forma->altura;
  if (!m.comienzaAgachado) return AdaptaPosturaAlSuelo();
  Adopta(Agachado);
  m.esquiva->SetHolgura(15, -2);
}

void MotorPeaton::Posturas::AdaptaPosturaAlSuelo() {
  if (!Dueno().GetSector()) return;
  const EstadoFisico actual = Dueno().estadoFisico;
  if (m.modo == MODO_BUCEO && Suelo().suelo == TipoSuelo::Submarino)
    Adopta(Buceando);
  else if (Suelo().EsAgua())
    Adopta(Nadando);
  else if (actual == Agachado || (Dueno().estado & Bicho::kTumbado) ||
           Suelo().Es(Sector::kAlambrada | Sector::kSoloAgachado))
    Adopta(Agachado);
  else if (actual != LlevandoAlgo && m.modo != MODO_PASO_LATERAL && m.modo != MODO_POSTURA_ESTATICA)
    Adopta(Andando);
}

void MotorPeaton::Posturas::Adopta(EstadoFisico postura) {
  PreparaPosturaPendiente(postura);
  AplicaPosturaPendiente();
}

void MotorPeaton::Posturas::EmpiezaCambioPostura(EstadoFisico postura) {
  TerminaCambio();
  const IdAnimacion transicion = TablaTransicionesPostura::Transicion(Dueno().estadoFisico, postura);
  PreparaPosturaPendiente(postura);
  if (transicion == kSinAnimacion) {
    AplicaPosturaPendiente();
    m.estado = EstadoMotor::Hecho;
  } else {
    m.PonAnimacionTemporizada(transicion);
    m.EntraEnEstado(EP_CAMBIAR_POSTURA);
    m.puedeAndar = false;
    m.estado = EstadoMotor::EnMarcha;
  }
  m.cuerpo->EnderezaModelo();
}

void MotorPeaton::Posturas::ActualizaCambiarPostura() {
  if (--m.ticksAnimacion > 0) return;
  AplicaPosturaPendiente();
  m.estado = EstadoMotor::Hecho;
}

void MotorPeaton::Posturas::TerminaCambio() {
  if (m.modo == MODO_CAMBIO_POSTURA) AplicaPosturaPendiente();
}

void MotorPeaton::Posturas::PonCuerpoEntero() {
  m.cuerpo->AjustaCuerpo({.alturaForma = alturaCuerpo, .alturaRecorte = alturaCuerpo});
  m.cuerpo->EnderezaModelo();
}

bool MotorPeaton::Posturas::CambioTerminable() const {
  return FilaDePostura(posturaPendiente).codigoEspecial == 0;
}

void MotorPeaton::Posturas::PreparaPosturaPendiente(EstadoFisico postura) {
  posturaPendiente = postura;
  m.modo = MODO_CAMBIO_POSTURA;
  if (EsEnTierra(postura))
    m.tipoMovilidad = m.atraviesaAlambradas ? TipoMovilidad::Seco : TipoMovilidad::SecoSinAlambrada;
  const FilaPostura& fila = FilaDePostura(postura);
  m.esquiva->SetHolgura(fila.distanciaAvance, fila.ajusteAltura);
  if (fila.formaAlEmpezar) m.cuerpo->AjustaCuerpo(fila);
}

void MotorPeaton::Posturas::AplicaPosturaPendiente() {
  Bicho& bicho = Dueno();
  m.SueltaAnimacion();
  bicho.LiberaAnguloAnim();
  bicho.LiberaPuntoInicioAnim();
  bicho.LiberaPosicionAnim();
  const bool teniaDoble = FilaDePostura(bicho.estadoFisico).usaDoble;
  const EstadoFisico postura = bicho.estadoFisico = posturaPendiente;
  if (teniaDoble && !FilaDePostura(postura).usaDoble) DesactivaDummyBicho(bicho);

  if (const auto efecto = std::ranges::find(kEfectos, postura, &EfectoPostura::postura);
      efecto != std::end(kEfectos)) {
    m.modo = efecto->modo;
    if (m.modo == MODO_LIBRE) m.clasePaso = efecto->clase;
    m.andares->quietoEstatico = efecto->quieto;
    if (postura == Nadando)
      m.tipoMovilidad = TipoMovilidad::Nadable;
    else if (postura == Buceando)
      m.tipoMovilidad = TipoMovilidad::Buceable;
    else if (postura == Andando && m.atraviesaAlambradas && (bicho.estado & Bicho::kPasaBajoAlambradas))
      m.tipoMovilidad = TipoMovilidad::SecoSinAgachar;
    else if (!EsEnTierra(postura) && !VaDentro(postura))
      m.tipoMovilidad = TipoMovilidad::Pisable;
    m.puedeAndar = false;  // until its rest says otherwise
    m.EntraEnReposo();
    if (postura == Buceando) m.buceo->Flota();
  }

  FilaPostura fila = FilaDePostura(postura);
  if (fila.alturaForma == FilaPostura::kDePie) fila.alturaForma = alturaCuerpo;
  if (!fila.formaAlEmpezar) m.cuerpo->AjustaCuerpo(fila);
}

void MotorPeaton::Posturas::Serializa(FlujoMemoria& flujo) {
  SerializaIndice(flujo, posturaPendiente, SujetandoGancho, "a posture");
  flujo.Campo(alturaCuerpo);
}
