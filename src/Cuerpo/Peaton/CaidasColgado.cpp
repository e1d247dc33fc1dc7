// The falls of whoever hung from a cable or a facade, and the way down by parachute.
#include "Cuerpo/Peaton/Caidas.h"
#include "Cuerpo/Peaton/FiltrosSector.h"
#include "Mundo/Suelo/RecorridoSegmento.h"

bool MotorPeaton::Caidas::SePuedeCaerEn(const Sector& sector) const {
  return SectorTransitable(sector) && !sector.Es(Sector::kAlambrada) && m.PuedeEntrar(sector);
}

// Its hands were where its feet are now drawn.
void MotorPeaton::Caidas::SeDescuelga(IdAnimacion animacion) {
  constexpr float kEstirado = 40;
  const float z = std::max(Dueno().GetPosicion().z - kEstirado, Suelo().GetAltura(m.Aqui()));
  SeDejaCaer(-1);
  m.ColocaEn({AAltura(m.Aqui(), z), &Suelo()});
  m.PonAnimacion(animacion);
  m.estado = EstadoMotor::EnMarcha;
}

// --- With a drift towards ground that can be landed on ---

bool MotorPeaton::Caidas::CaeHaciaUnLado(std::initializer_list<Punto2> sondas) {
  const Vector3 aqui = Dueno().GetPosicion();
  for (const Punto2 sonda : sondas) {
    RecorridoSegmento recorrido;
    recorrido.Inicia3D(aqui, aqui + AAltura(sonda, 0), &Suelo());
    Punto2 punto = m.Aqui();
    while (sonda != Punto2{} && recorrido.Avanza3D()) punto = recorrido.PuntoActual();
    Sector& sector = *recorrido.Actual();
    if (!SePuedeCaerEn(sector) || (&sector != &Suelo() && sector.GetAltura(punto) > aqui.z)) continue;
    if (&sector != &Suelo()) sector.AcercaPuntoAlCentro(punto);

    m.puntoDestino = sector.EnSuelo(punto);
    m.velocidadActual = -1;
    // The ticks of a fall that begins at that speed.
    const float altura = std::max(aqui.z - m.puntoDestino.z, 0.f);
    const float ticks =
        std::max(std::ceil((0.5f + std::sqrt(0.25f + 2 * kGravedad * altura)) / kGravedad), 1.f);
    m.velocidad = (punto - m.Aqui()) * (1 / ticks);
    m.peticion.PonGiro(AnimGiro::Ninguno, 0);
    m.PonAnimacion(ANIM_SALTO_BARANDA_T3);
    EmpiezaCaida(EP_CAER_DE_CABLE, &sector);
    llegadaCorrecta = true;
    m.estado = EstadoMotor::EnMarcha;
    return true;
  }
  return false;
}

void MotorPeaton::Caidas::ActualizaCaidaDeCable() {
  if (!sectorDestinoCaida) return EmpiezaCaida(EP_CAIDA);
  const Vector3 hasta = Dueno().GetPosicion() + AAltura(m.velocidad, m.velocidadActual);
  Sector* debajo = Suelo().escenario->GetSectorDestino3D(m.Aqui(), hasta, &Suelo());
  m.propuesta.velocidad = m.velocidad;
  m.propuesta.lugar = {hasta, debajo ? debajo : &Suelo()};
  m.velocidadActual -= kGravedad;
  if (!m.HayObstaculoEn(m.propuesta.lugar))
    return Baja(m.puntoDestino.z, {m.puntoDestino, sectorDestinoCaida});
  if (!SeAparta()) m.ColocaEn({Suelo().EnSuelo(m.Aqui()), &Suelo()});
  TerminaAnimacionTemporizada();
}

// --- Straight down from a facade, in three phases: letting go, falling, landing ---

void MotorPeaton::Caidas::SaltaDeFachada() {
  m.velocidad = {};
  EmpiezaCaida(EP_FACHADA_SALTO_ABAJO);
  m.PonAnimacionTemporizada(ANIM_FACHADA_SALTAR_T1);
  fase = Fase::Soltandose;
  m.estado = EstadoMotor::EnMarcha;
}

void MotorPeaton::Caidas::CaeHeridoDeFachada() {
  Dueno().PideAnimHerido(false);
  m.inmovilizado = true;
  m.velocidad = {};
  EmpiezaCaida(EP_FACHADA_CAE_HERIDO);
  AnimaFase(ANIM_FACHADA_CAERSE_HERIDO_T1);
  fase = Fase::Soltandose;
}

// Also for a motor that is locked.
void MotorPeaton::Caidas::AnimaFase(IdAnimacion animacion) {
  m.peticion.PonLibre(animacion);
  m.ticksAnimacion = Dueno().NumFramesAnim(animacion);
}

void MotorPeaton::Caidas::ActualizaCaidaDeFachada() {
  constexpr float kImpulso = 9.45f, kBajadaImpulso = 12.73f;  // as its first animation ends
  const bool herido = m.estadoPeaton == EP_FACHADA_CAE_HERIDO;
  if (fase != Fase::Cayendo && --m.ticksAnimacion > 0) return;
  if (fase == Fase::Aterrizando) return herido ? Yace() : TerminaAnimacionTemporizada();

  m.ProponQuedarse();
  m.propuesta.velocidad = {};
  float& z = m.propuesta.lugar.punto.z;
  if (fase == Fase::Soltandose) {
    fase = Fase::Cayendo;
    AnimaFase(herido ? ANIM_FACHADA_CAERSE_HERIDO_T2 : ANIM_FACHADA_SALTAR_T2);
    m.velocidadActual = herido ? -kGravedad : -kImpulso;
    if (!herido) z -= kBajadaImpulso;
  } else {
    z += m.velocidadActual;
    m.velocidadActual -= kGravedad;
  }
  if (!herido && !m.PropuestaAceptable()) return CaeAlLado() ? TerminaAnimacionTemporizada() : void();

  const float suelo = SueloPropuesto(), altura = std::abs(alturaInicioCaida - suelo);
  const bool toca = suelo > z, vaATocar = suelo >= z + m.velocidadActual;
  z = std::max(z, suelo);
  m.AplicaPropuesta();
  const IdAnimacion aterrizaje = herido ? ANIM_FACHADA_CAERSE_HERIDO_T3 : ANIM_FACHADA_SALTAR_T3;
  if ((toca || vaATocar) && !aterrizajeIniciado && (toca || herido || !CaidaHiere(altura))) {
    AnimaFase(aterrizaje);
    aterrizajeIniciado = true;
  }
  if (!toca) return;
  fase = Fase::Aterrizando;
  if (!herido) Dueno().estadoFisico = EstadoFisico::Andando;
  if (!AterrizaTrasCaida(altura) || herido) return;
  m.PonAnimacionTemporizada(ANIM_CAIDA_GRANDE);
  --m.ticksAnimacion;
}

// --- By parachute ---

void MotorPeaton::ColocaSobrePunto(const PosicionMundo& lugar) {
  constexpr float kAltura = 500;
  if (!Atiende()) return;
  const Vector3 arriba = lugar.punto + Vector3{0, 0, kAltura};
  Sector* sector = lugar.sector ? lugar.sector->escenario->GetSectorBajoPunto(arriba) : nullptr;
  if (!sector || !SectorTransitable(*sector) || !SectorTransitable(*lugar.sector)) return FallaMovimiento();
  OlvidaImpulso();
  dueno->PonPosicion({arriba, sector}, dueno->GetAngulo());
  caidas->EmpiezaCaida(EP_DESCENSO_VERTICAL);
  dueno->estadoFisico = EstadoFisico::EnParacaidas;
  estado = EstadoMotor::EnMarcha;
}

void MotorPeaton::Caidas::ActualizaDescenso() {
  constexpr float kDescenso = 5.5f;
  const float suelo = Suelo().GetAltura(m.Aqui()), z = Dueno().GetPosicion().z - kDescenso;
  m.propuesta.lugar = {AAltura(m.Aqui(), std::max(z, suelo)), &Suelo()};
  m.AplicaPropuesta();
  if (z <= suelo) Amortigua();
}
