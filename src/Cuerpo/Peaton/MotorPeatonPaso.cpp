// A walker's step: proposed, tested against ground and obstacles, and taken.
#include "Cuerpo/Peaton/Calculos.h"
#include "Cuerpo/Peaton/FiltrosSector.h"
#include "Mundo/Caminos/CaminosMundo.h"
#include "Mundo/Mundo.h"
#include "Mundo/Suelo/FormaSimple.h"
#include "Mundo/Suelo/VolumenEspecial.h"

namespace {

// The walker is a point on the ground, as high as its body.
bool SolapaForma(const Bicho& peaton, const Vector3& punto, const FormaSimple* forma, const Sector* sector,
                 const Colocacion& donde) {
  // Both must stand in sectors of the same escenario. Without this test, bodies in different
  // escenarios would be compared by coordinates alone.
  if (!forma || !sector || !peaton.GetSector() || sector->escenario != peaton.GetSector()->escenario)
    return false;
  // A walker without a form counts as zero height, so only the point at its feet is tested.
  const float suyo = donde.posicion.z, alto = peaton.forma ? peaton.forma->altura : 0;
  // The height ranges are inclusive: with feet at 100 and height 50, a shape based at 150 still
  // overlaps, one based at 151 doesn't. The cheap height test runs before the plan test.
  return suyo + forma->altura >= punto.z && suyo <= punto.z + alto &&
         PuntoDentroDeForma(EnPlanta(punto), *forma, donde);
}

}  // namespace

Punto2 MotorPeaton::Aqui() const { return EnPlanta(dueno->GetPosicion()); }

// --- Proposing ---

void MotorPeaton::ProponQuedarse() { propuesta.lugar = dueno->GetLugar(); }

void MotorPeaton::ProponEnSuelo(Punto2 punto, Sector& sector) {
  propuesta.lugar = {sector.EnSuelo(punto), &sector};
}

void MotorPeaton::PasoDeGiro(Angulo porTick) {
  const Angulo rumbo = dueno->GetAngulo();
  // Within one tick's reach the advance is the exact remainder, so the turn ends on the goal
  // instead of swinging past it: 5 left with a limit of 10 advances 5.
  propuesta.anguloAvance =
      ErrorRumbo(rumbo, angulo) <= porTick ? angulo - rumbo : GiroHacia(rumbo, angulo, porTick);
  propuesta.angulo = rumbo + propuesta.anguloAvance;
}

void MotorPeaton::PasoRecto(Punto2 desplazamiento) {
  const Vector3& desde = dueno->GetPosicion();
  const Vector3 hasta = desde + AAltura(desplazamiento, 0);
  propuesta.velocidad = desplazamiento;
  // The sector stays null until the trace succeeds, and PoseValida rejects a null sector. A
  // blocked step thus remains a proposal that fails its test.
  propuesta.lugar = {hasta, nullptr};
  if (!dueno->GetSector()) return;
  if (const auto paso = Escenario::PasoRectoPosible(desde, hasta, dueno->GetSector(), kEscalonesPeaton))
    ProponEnSuelo(EnPlanta(hasta), *paso.sector);
}

PosicionMundo MotorPeaton::HastaDondeLlega(const PosicionMundo& desde, Punto2 hasta) {
  if (!desde.sector) return desde;
  const auto paso =
      Escenario::PasoRectoPosible(desde.punto, AAltura(hasta, desde.punto.z), desde.sector, kEscalonesPeaton);
  // Unlike PasoRecto, this accepts a shortened step: it gives the point where the trace stopped,
  // set on that sector's floor, or the start if the trace yields no sector.
  return paso.sector ? PosicionMundo{paso.sector->EnSuelo(EnPlanta(paso.parada)), paso.sector} : desde;
}

// --- Testing ---

bool MotorPeaton::PuedeEntrar(const Sector& sector) const {
  return !sector.Es(Sector::kSoloCanijos) || (dueno->estado & Bicho::kCanijo);
}

bool MotorPeaton::PoseValida(const PoseMotor& pose) const {
  const Sector* sector = pose.lugar.sector;
  if (!sector || !PuedeEntrar(*sector)) return false;
  if (modo == MODO_LIBRE || modo == MODO_BUCEO || modo == MODO_CABLE_GARFIO)
    return FiltroDe(tipoMovilidad)(*sector);
  // Only a falling transition still needs walkable ground here; the remaining modes pass once
  // PuedeEntrar has agreed.
  return modo != MODO_TRANSICION || tipoTransicion != TipoTransicion::Caida || SectorTransitable(*sector);
}

bool MotorPeaton::ChocaConBicho(const PoseMotor& pose, const Bicho& otro) const {
  return ChocaConForma(pose, otro, otro.GetPosicion(), otro.GetAngulo());
}

// Only what is heavier stops a walker, so two of them can't lock each other.
bool MotorPeaton::ChocaConForma(const PoseMotor& pose, const Bicho& otro, const Vector3& posicion,
                                Angulo giro) const {
  // A lower tipoColision is the heavier one. For a walker of 3, a 2 blocks but a 3 or 4 doesn't;
  // being strict, the test also keeps a walker from blocking itself.
  return otro.tipoColision < dueno->tipoColision &&
         SolapaForma(*dueno, pose.lugar.punto, otro.forma.get(), otro.GetSector(), {posicion, giro});
}

ObstaculoSector MotorPeaton::ObstaculoEn(const PosicionMundo& lugar) const {
  if (!dueno->forma || !lugar.sector || modo == MODO_HABITACULO || modo == MODO_TRANSPORTADO) return {};
  for (const ObstaculoSector& obstaculo : lugar.sector->obstaculos) {
    const Bicho* otro = obstaculo.GetBicho();
    // The transport is left out so that its own passenger isn't stopped by it. Entries without a
    // Bicho are objects, which count only if they push.
    const bool estorba = otro ? otro != dueno->GetTransporte() && otro->tipoColision < dueno->tipoColision
                              : obstaculo.GetObjeto()->opciones & VolumenEspecial::kEmpuja;
    if (estorba && SolapaForma(*dueno, lugar.punto, obstaculo.GetVolumen(), obstaculo.GetSector(),
                               obstaculo.GetColocacion()))
      return obstaculo;
  }
  return {};
}

bool MotorPeaton::ChocaConBichos(const PoseMotor& pose) const { return ObstaculoEn(pose.lugar).EsValido(); }

bool MotorPeaton::HayObstaculoEn(const PosicionMundo& lugar) {
  const ObstaculoSector obstaculo = ObstaculoEn(lugar);
  // Overwritten on every call. When the obstacle is an object this is null although the result is
  // true, so callers can't use it to tell whether the way is clear.
  bichoQueEstorba = obstaculo.GetBicho();
  return obstaculo.EsValido();
}

// --- Taking ---

void MotorPeaton::AplicaPropuesta() {
  velocidad = propuesta.velocidad;
  // Must be read before ColocaEn moves the walker, or the previous height would be lost.
  alturaAnterior = dueno->GetPosicion().z;
  ColocaEn(propuesta.lugar);
}

void MotorPeaton::AplicaGiroPropuesta() {
  velocidadAngular = propuesta.anguloAvance;
  dueno->SetAnguloMarcado(propuesta.angulo);
}

void MotorPeaton::ColocaEn(const PosicionMundo& lugar) {
  // A place without a sector can't name its escenario, so the walker keeps its current one.
  dueno->Coloca(lugar.sector ? lugar.sector->escenario->indice : dueno->GetEscenario(), lugar);
}

// --- Sectors that lead elsewhere ---

const Autotransfer* MotorPeaton::AutotransferDe(const Sector* sector) {
  if (!sector || !sector->Es(Sector::kAutotransferPeatones)) return nullptr;
  const Autotransfer* salto = mundo->Caminos().autotransfers.BuscaPorClave(sector);
  // An entry with no destination sector counts as no transfer, so callers can rely on a usable
  // destination.
  return salto && salto->destino.sector ? salto : nullptr;
}

bool MotorPeaton::ProponAutotransfer(const Sector* sector) {
  const Autotransfer* salto = AutotransferDe(sector);
  if (!salto) return false;
  propuesta.lugar = salto->destino;
  propuesta.angulo = salto->anguloDestino;
  return true;
}

void MotorPeaton::UsaAutotransfer() {
  // While the animation is locked nothing changes, estado included, so the transfer can be tried
  // again on a later call.
  if (animacionBloqueada) return;
  if (!ProponAutotransfer(dueno->GetSector())) return FallaMovimiento();
  SaltaPorAutotransfer(*dueno, propuesta.lugar, propuesta.angulo);
  DetieneEnModo();
  estado = EstadoMotor::Hecho;
}
