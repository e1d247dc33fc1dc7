#include "Cuerpo/Peaton/Caidas.h"

#include "Base/utils/ParametrosGlobales.h"
#include "Cuerpo/Escena/GestorEscenarios.h"
#include "Cuerpo/Peaton/Andares.h"
#include "Cuerpo/Peaton/Buceo.h"
#include "Cuerpo/Peaton/Cuerpo.h"
#include "Cuerpo/Peaton/FiltrosSector.h"
#include "Cuerpo/Peaton/Posturas.h"
#include "Cuerpo/Ruidos/Ruidos.h"
#include "Mundo/Bicho/DatosAliado.h"
#include "Mundo/Bicho/Impacto.h"
#include "Mundo/Bicho/Referencias.h"
#include "Mundo/Caminos/SitiosLibres.h"
#include "Mundo/Geometria/MedidasSalto.h"
#include "Mundo/Mundo.h"
#include "Mundo/Perfiles/Dificultad.h"
#include "Mundo/Suelo/FormaSimple.h"

namespace {

constexpr float kPasoDeriva = 0.05f, kMaxHundimiento = 1.5f;

// From EP_ESCALA_CAE_HERIDO_1 on.
constexpr std::array kCaidasHerido{
    ANIM_ESCALA_CAERSE_HERIDO_T1, ANIM_ESCALA_CAERSE_HERIDO_T2, ANIM_ESCALA_CAERSE_HERIDO_T3,
    ANIM_POSTE_CAERSE_HERIDO_T1,  ANIM_POSTE_CAERSE_HERIDO_T2,  ANIM_POSTE_CAERSE_HERIDO_T3,
    ANIM_POSTE_CAERSE_HERIDO_T1,  ANIM_POSTE_CAERSE_HERIDO_T2,  ANIM_POSTE_CAERSE_HERIDO_T3,
    ANIM_CABLE_CAERSE_HERIDO_T1,  ANIM_CABLE_CAERSE_HERIDO_T2,  ANIM_CABLE_CAERSE_HERIDO_T3};
static_assert(EP_ESCALA_CAE_HERIDO_1 + kCaidasHerido.size() == EP_CABLE_CAE_HERIDO_3 + 1);

float AlturaCaidaSegura(const Bicho& bicho) {
  return bicho.EsAliadoOMarcado() ? GetFilaDatosAliado(RosterAliados::IndiceDeBicho(bicho)).caida : -1;
}

}  // namespace

// --- Falling ---

void MotorPeaton::Caidas::EmpiezaCaida(EstadoPeaton estado, Sector* destino) {
  sectorDestinoCaida = destino;
  m.EntraEnEstado(estado);
  m.tipoTransicion = TipoTransicion::Caida;
  m.peticion.PonAvance(AnimAvance::Ninguno);
  Dueno().estadoFisico = EstadoFisico::Cayendo;
  alturaInicioCaida = Dueno().GetPosicion().z;
  aterrizajeIniciado = llegadaCorrecta = false;
}

void MotorPeaton::Caidas::SeDejaCaer(float velocidad) {
  m.velocidad = {};
  m.velocidadActual = velocidad;
  m.PonAnimacion(ANIM_SALTO_BARANDA_T3);
  EmpiezaCaida(EP_CAIDA);
  llegadaCorrecta = true;
}

void MotorPeaton::Caidas::SigueSaltando() {
  SeDejaCaer(m.velocidadActual);
  alturaInicioCaida = Suelo().GetAltura(m.Aqui());  // so it counts as a fall of no height
}

// It drifts on only over ground that can be walked.
void MotorPeaton::Caidas::PasoDeCaida() {
  m.propuesta.velocidad = m.velocidad * medidas::kFrenoCaida;
  const Vector3 hasta = Dueno().GetPosicion() + AAltura(m.propuesta.velocidad, m.velocidadActual);
  Sector* debajo = Suelo().escenario->GetSectorBajoPunto(hasta);
  if (debajo && SectorTransitable(*debajo) &&
      (sectorDestinoCaida ? debajo == sectorDestinoCaida : !aterrizajeIniciado))
    m.propuesta.lugar = {hasta, debajo};
  else
    m.propuesta.lugar = {AAltura(m.Aqui(), hasta.z), &Suelo()};
  m.velocidadActual -= kGravedad;
}

float MotorPeaton::Caidas::SueloPropuesto() const {
  return m.propuesta.lugar.sector->GetAltura(EnPlanta(m.propuesta.lugar.punto));
}

void MotorPeaton::Caidas::ActualizaCaida() {
  PasoDeCaida();
  if (!m.PropuestaAceptable()) {
    if (CaeAlLado()) TerminaAnimacionTemporizada();
    return;
  }
  const float suelo = SueloPropuesto();
  Baja(suelo, {AAltura(EnPlanta(m.propuesta.lugar.punto), suelo), m.propuesta.lugar.sector});
}

void MotorPeaton::Caidas::ActualizaCaidaADestino() {
  if (!sectorDestinoCaida) return EmpiezaCaida(EP_CAIDA);
  const Vector3 hasta = Dueno().GetPosicion() + AAltura(m.velocidad, m.velocidadActual);
  Sector* debajo = Suelo().escenario->GetSectorBajoPunto(hasta);
  const bool avanza = debajo && debajo != sectorDestinoCaida;
  m.propuesta.velocidad = m.velocidad;
  m.propuesta.lugar =
      avanza ? PosicionMundo{hasta, debajo} : PosicionMundo{AAltura(m.Aqui(), hasta.z), &Suelo()};
  m.velocidadActual -= kGravedad;
  if (!m.HayObstaculoEn(m.propuesta.lugar)) Baja(SueloPropuesto(), {m.puntoDestino, sectorDestinoCaida});
}

// Takes the step proposed or, if that goes through the floor, ends at llegada. The landing is seen to begin a
// tick before.
void MotorPeaton::Caidas::Baja(float suelo, const PosicionMundo& llegada) {
  const float z = m.propuesta.lugar.punto.z, altura = std::abs(alturaInicioCaida - suelo);
  const bool alAgua = llegada.sector->EsAgua() || m.estadoPeaton == EP_CAIDA_AL_AGUA;
  if (suelo > z) {
    m.propuesta.lugar = llegada;
    m.AplicaPropuesta();
    return alAgua ? CaeAlAgua() : Aterriza(altura);
  }
  m.AplicaPropuesta();
  if (!alAgua && suelo >= z + m.velocidadActual && !CaidaHiere(altura)) {
    m.PonAnimacionTemporizada(ANIM_SALTO_BARANDA_T4);
    aterrizajeIniciado = true;
  }
}

// Whoever comes down on a creature ends beside it. False when there is no room, and the faller is crushed.
bool MotorPeaton::Caidas::CaeAlLado() {
  if (SeAparta()) return true;
  EnviaImpacto(Dueno(), {.impacto = Impacto(TipoImpacto::Mortal), .lugar = Dueno().GetLugar()});
  return false;
}

bool MotorPeaton::Caidas::SeAparta() {
  const Bicho* debajo = m.PropuestaValida() ? m.bichoQueEstorba : nullptr;
  if (!debajo) {
    m.ColocaEn({Suelo().EnSuelo(m.Aqui()), &Suelo()});
    return true;
  }
  const auto sitio = BuscaSitioJuntoABicho(
      Suelo().EsMojado() ? PatronSitio::Transitable : PatronSitio::Orilla, *debajo, {&Dueno()},
      debajo->forma->RadioEnvolvente() + Dueno().forma->RadioEnvolvente() + 0.5f,
      geometria::Rumbo(m.Aqui() - EnPlanta(debajo->GetPosicion())));
  if (sitio) m.ColocaEn(*sitio);
  return sitio.has_value();
}

void MotorPeaton::Caidas::Desiste(const PosicionMundo& despegue) {
  m.ColocaEn(despegue);
  TerminaAnimacionTemporizada();
  m.FallaMovimiento();
}

// --- Landing ---

bool MotorPeaton::Caidas::CaidaHiere(float altura) const {
  return altura > 0 && Dueno().GetBando() == Bando::Aliado && AlturaCaidaSegura(Dueno()) <= altura;
}

// True when that hurt.
bool MotorPeaton::Caidas::AterrizaTrasCaida(float altura) {
  if (parametrosGlobales && altura >= parametrosGlobales->Dato("DISTANCIA_CAIDA_CON_RUIDO").ComoReal()) {
    m.SuenaGolpe();
    EmiteRuido(Suelo().suelo == TipoSuelo::Orilla ? TipoRuido::CAAG : TipoRuido::CAAL, Dueno().GetLugar(),
               &Dueno());
  }
  if ((Dueno().estado & Bicho::kFueraDeJuego) || Suelo().Es(Sector::kColchoneta) || !CaidaHiere(altura))
    return false;
  EnviaImpacto(
      Dueno(),
      {.impacto = Impacto(TipoImpacto::Aplastado), .atacante = &Dueno(), .lugar = Dueno().GetLugar()});
  return true;
}

void MotorPeaton::Caidas::Aterriza(float altura) {
  if (AterrizaTrasCaida(altura)) {
    m.PonAnimacionTemporizada(ANIM_CAIDA_GRANDE);
    --m.ticksAnimacion;
  } else if (aterrizajeIniciado) {
    m.ticksAnimacion = Dueno().NumFramesAnim(ANIM_SALTO_BARANDA_T4);
  } else {
    m.PonAnimacionTemporizada(ANIM_SALTO_BARANDA_T4);
  }
  TocaTierra();
}

void MotorPeaton::Caidas::Amortigua() {
  m.PonAnimacionTemporizada(ANIM_SALTO_BARANDA_T4);
  TocaTierra();
}

void MotorPeaton::Caidas::TocaTierra() {
  sectorDestinoCaida = nullptr;
  aterrizajeIniciado = false;
  m.EntraEnEstado(EP_ANIMACION_TEMPORIZADA);
  m.modo = MODO_LIBRE;
  Dueno().estadoFisico = EstadoFisico::Andando;
  m.andares->PonQuietoDePie();
  m.velocidadActual = 0;
}

void MotorPeaton::Caidas::CaeAlAgua() {
  m.Salpica();
  Dueno().LiberaAnguloAnim();
  if (Dueno().estado & Bicho::kRetirado) {  // killed on the way down
    QuedaEnElAgua();
    m.estado = EstadoMotor::Hecho;
    return;
  }
  const float altura = alturaInicioCaida - Dueno().GetPosicion().z;
  if (!m.buceo->SumergeTrasCaida(altura, m.estadoPeaton == EP_CAIDA_AL_AGUA, llegadaCorrecta))
    TerminaAnimacionTemporizada();
}

// Whoever was taken over on the way down stays down.
void MotorPeaton::Caidas::TerminaAnimacionTemporizada() {
  m.SueltaAnimacion();
  m.TerminaEnReposo();
  m.modo = MODO_LIBRE;
  m.posturas->AdaptaPosturaAlSuelo();
  m.andares->PonQuietoModo();
  if (m.animacionBloqueada) m.InmovilizaSegunModo();
}

// --- Collapsing ---

void MotorPeaton::Caidas::EntraDerribado() {
  m.EntraEnEstado(EP_TENDIDO);
  m.puedeAndar = false;
  m.inmovilizado = true;
}

void MotorPeaton::Caidas::Yace() {
  EntraDerribado();
  m.estado = EstadoMotor::Hecho;
}

void MotorPeaton::Caidas::CaeDerribado() {
  m.EntraEnEstado(EP_DERRIBADO_CAYENDO);
  m.Bloquea();
  m.velocidad = {};
  m.velocidadActual = 0;
  sectorDestinoCaida = nullptr;
  Dueno().estadoFisico = EstadoFisico::Cayendo;
  Dueno().LiberaPosicionAnim();
}

void MotorPeaton::Caidas::ActualizaDerribadoCayendo() {
  PasoDeCaida();
  const float suelo = Suelo().GetAltura(EnPlanta(m.propuesta.lugar.punto));
  if (suelo > m.propuesta.lugar.punto.z) {
    m.ProponEnSuelo(m.Aqui(), Suelo());
    // Whoever died swimming lies where he is.
    Suelo().EsAgua() && Dueno().estadoFisico == EstadoFisico::Cayendo ? CaeLanzadoAlAgua() : Yace();
  } else if (!m.PropuestaAceptable()) {
    return;
  }
  m.AplicaPropuesta();
}

// --- Struck down while climbing: it loses its hold, falls, and hits the ground ---

void MotorPeaton::Caidas::CaeHerido(EstadoPeaton primero) {
  Dueno().PideAnimHerido(false);
  m.peticion.PonAvance(AnimAvance::Ninguno);
  m.inmovilizado = true;
  m.velocidad = {};
  m.velocidadActual = 0;
  sectorDestinoCaida = nullptr;
  aterrizajeIniciado = false;
  Dueno().estadoFisico = EstadoFisico::Cayendo;
  SigueHerido(primero);
}

// The motor is locked, but these animations are its own.
void MotorPeaton::Caidas::SigueHerido(int32_t estado) {
  const IdAnimacion animacion = kCaidasHerido[static_cast<size_t>(estado - EP_ESCALA_CAE_HERIDO_1)];
  m.EntraEnEstado(static_cast<EstadoPeaton>(estado));
  m.peticion.PonLibre(animacion);
  m.ticksAnimacion = Dueno().NumFramesAnim(animacion);
}

void MotorPeaton::Caidas::ActualizaCaeHerido() {
  const EstadoPeaton estado = m.estadoPeaton;
  if ((estado - EP_ESCALA_CAE_HERIDO_1) % 3 == 1) {
    PasoDeCaida();
    if (m.PropuestaAceptable()) {
      const float suelo = SueloPropuesto();
      float& z = m.propuesta.lugar.punto.z;
      const bool sigue = z >= suelo;
      z = std::max(z, suelo);
      m.AplicaPropuesta();
      if (sigue) return;
      if (estado == EP_CABLE_CAE_HERIDO_2 && Suelo().suelo == TipoSuelo::Agua) {
        m.Salpica();
        m.peticion.PonLibre(ANIM_CABLE_CAERSE_HERIDO_T3);
        return QuedaEnElAgua();
      }
    }
  } else if (m.ticksAnimacion > 0 && --m.ticksAnimacion > 0) {
    return;
  }
  if (estado == EP_ESCALA_CAE_HERIDO_3 || estado == EP_POSTE_CAE_HERIDO_3)
    m.estado = EstadoMotor::Hecho;
  else if (estado == EP_PALO_CAE_HERIDO_3 || estado == EP_CABLE_CAE_HERIDO_3)
    Yace();
  else
    SigueHerido(estado + 1);
}

// --- A body that has been thrown ---

void MotorPeaton::Caidas::ActualizaCuerpoArrojado() {
  sectorDestinoCaida = nullptr;
  PasoDeCaida();
  m.propuesta.lugar.sector = &Suelo();
  if (!m.PropuestaAceptable()) {
    if (!CaeAlLado()) return;
    m.ProponQuedarse();
  }
  if (SueloPropuesto() >= m.propuesta.lugar.punto.z)
    AterrizaCuerpo();
  else
    m.AplicaPropuesta();
}

void MotorPeaton::Caidas::AterrizaCuerpo() {
  m.propuesta.lugar.punto.z = SueloPropuesto();
  m.AplicaPropuesta();
  m.SuenaGolpe();
  if (Suelo().suelo == TipoSuelo::Orilla) m.Salpica();
  if (Suelo().EsAgua()) m.PintaSalpicadura();
  m.EntraEnReposo();
  m.estado = EstadoMotor::Hecho;
  if (!(Dueno().estado & Bicho::kFueraDeJuego)) Dueno().estadoFisico = EstadoFisico::Andando;  // only tied up
}

// --- A body in the water ---

void MotorPeaton::Hunde() {
  const bool enAgua = dueno->GetSector() && dueno->GetSector()->EsMojado();
  dueno->SetModoRecorte(enAgua ? Cuerpo::kRecorteOrilla : Cuerpo::kSinRecorte);
  if (enAgua) caidas->QuedaEnElAgua();
}

void MotorPeaton::MarcaPorDificultad() {
  if (!ClemenciaActual().noSeHunden) {
    caidas->hundido = true;
    return;
  }
  FallaMovimiento();
  const EscenarioGrafico* const grafico = mundo->Graficos().GetEscenarioGrafico(dueno->GetEscenario());
  if (!grafico || !dueno->GetSector() || dueno->GetSector()->suelo != TipoSuelo::Submarino) return;
  Vector3 arriba = dueno->GetPosicion();  // within reach of those who can't dive
  Sector* const sector = buceo->GetPuntoEmersion(arriba, grafico->destinoSalidaBuceo);
  if (!sector) return;
  dueno->PonPosicion({sector->EnSuelo(EnPlanta(arriba)), sector}, dueno->GetAngulo());
  posturas->Adopta(EstadoFisico::Nadando);
  dueno->SetModoRecorte(Cuerpo::kRecorteOrilla);
  caidas->QuedaEnElAgua();
}

void MotorPeaton::Caidas::CaeLanzadoAlAgua() {
  m.Salpica();
  Dueno().SetModoRecorte(Cuerpo::kRecorteOrilla);
  // The other way to die begins upright, as if he stood on the water.
  m.peticion.PonLibre(Dueno().TieneAnimacion(ANIM_MORIR_NADANDO) ? ANIM_MORIR_NADANDO : ANIM_MUERTO);
  m.animacionLibreActual = kSinAnimacion;  // it falls to the end, and not into the pose of the blast
  QuedaEnElAgua();
}

void MotorPeaton::Caidas::QuedaEnElAgua() {
  m.EntraEnEstado(EP_CUERPO_EN_AGUA);
  m.Bloquea();
  Dueno().LiberaPosicionAnim();
  m.velocidadGiro = Grados(2);
  m.velocidadActual = 0;
  velocidadHundimiento = 1;
  hundiendose = Dueno().GetSector() && Suelo().suelo == TipoSuelo::Submarino;
}

void MotorPeaton::Caidas::BajaAlFondo() {
  const Escenario* fondo = mundo->GetEscenario(mundo->EscenarioBuceoDeSector(Suelo()));
  if (!fondo) return;
  const Vector3 arriba = AAltura(m.Aqui(), fondo->alturaMaxima);
  Sector* sector = fondo->GetSectorBajoPunto(arriba);
  if (!sector) return;
  m.ColocaEn({arriba, sector});
  Dueno().SetModoRecorte(Cuerpo::kSinRecorte);
  hundiendose = true;
}

void MotorPeaton::Caidas::DerivaCuerpo() {
  m.propuesta.velocidad = Suelo().GetVectorCorriente() * velocidadHundimiento;
  const Vector3 hasta = Dueno().GetPosicion() + AAltura(m.propuesta.velocidad, m.velocidadActual);
  Sector* sector = Suelo().escenario->GetSectorDestino3D(m.Aqui(), hasta, &Suelo());
  if (sector && SectorTransitable(*sector))
    m.propuesta.lugar = {hasta, sector->EsMojado() ? sector : nullptr};
  else
    m.propuesta.lugar = {AAltura(m.Aqui(), hasta.z), &Suelo()};
  if (hundiendose && m.velocidadActual > -kMaxHundimiento) m.velocidadActual -= kPasoDeriva;
}

// On the surface, or on the bottom, the current carries it less and less until it lies still.
void MotorPeaton::Caidas::ActualizaCuerpoEnAgua() {
  if (Suelo().suelo == TipoSuelo::Orilla) return Yace();
  if (hundido && !hundiendose && Suelo().suelo == TipoSuelo::Agua) BajaAlFondo();
  DerivaCuerpo();
  if (!m.PropuestaAceptable()) return Yace();

  float& z = m.propuesta.lugar.punto.z;
  if (const float suelo = SueloPropuesto(); suelo >= z) {
    z = suelo;
    if (velocidadHundimiento > kPasoDeriva)
      velocidadHundimiento -= kPasoDeriva;
    else
      Yace();
  } else if (!hundiendose && z - suelo > 3) {
    return Yace();
  } else if (velocidadHundimiento < 1) {
    velocidadHundimiento += kPasoDeriva;
  }
  if (hundiendose) Dueno().ColocaObjetoSecundario(Suelo().EnSuelo(m.Aqui()));
  m.AplicaPropuesta();
}

void MotorPeaton::Caidas::Serializa(FlujoMemoria& flujo) {
  SerializaRef(flujo, sectorDestinoCaida);
  flujo.Campos(alturaInicioCaida, aterrizajeIniciado, hundido, hundiendose, velocidadHundimiento,
               llegadaCorrecta);
  SerializaIndice(flujo, fase, Fase::Aterrizando, "a part of a fall");
}
