// Putting a walker at once where walking doesn't lead: behind a door, down a hatch, out of a vehicle.
#include "Cuerpo/Peaton/Buceo.h"
#include "Cuerpo/Peaton/Caidas.h"
#include "Cuerpo/Peaton/Cuerpo.h"
#include "Cuerpo/Peaton/FiltrosSector.h"
#include "Cuerpo/Peaton/Marcha.h"
#include "Cuerpo/Peaton/Posturas.h"

void MotorPeaton::ProponDestino(const PosicionMundo& lugar, Angulo rumbo) {
  if (ProponAutotransfer(lugar.sector)) return;
  propuesta.lugar = lugar;
  propuesta.angulo = rumbo;
}

bool MotorPeaton::SectorAccesible(const Sector& sector) const {
  return (sector.Es(Sector::kAlambrada) ? atraviesaAlambradas : SectorTransitable(sector)) &&
         PuedeEntrar(sector);
}

void MotorPeaton::OlvidaImpulso() {
  marcha->suavizaPaso = false;
  velocidad = propuesta.velocidad = {};
  SueltaAnimacionDelEstado();
}

bool MotorPeaton::AtraviesaTransfer(const PosicionMundo& lugar, Angulo rumbo, bool valida, int cual) {
  if (animacionBloqueada) return false;
  const auto postura = static_cast<EstadoFisico>(cual);
  ProponDestino(lugar, rumbo);
  const PosicionMundo destino = propuesta.lugar;
  if (!destino.sector || (valida && HayObstaculoEn(destino))) {
    FallaMovimiento();
    return false;
  }
  const bool sigueBuceando = modo == MODO_BUCEO && destino.sector->suelo == TipoSuelo::Submarino;
  if (postura == EstadoFisico::Buceando || sigueBuceando) {
    if (valida && !buceo->Admite(destino.sector)) return false;
    OlvidaImpulso();
    buceo->SumergeEn(destino, propuesta.angulo, 0);
    estado = EstadoMotor::Hecho;
    return true;
  }
  const bool dePie = postura == EstadoFisico::Andando, enTierra = postura == EstadoFisico::Agachado;
  if (valida && !(dePie      ? SectorPisable(*destino.sector)
                  : enTierra ? SectorSecoSinAlambrada(*destino.sector)
                             : PropuestaValida()))
    return false;

  OlvidaImpulso();
  const Vector3 suelo = destino.sector->EnSuelo(EnPlanta(destino.punto));
  const bool cae = !dePie && !enTierra && suelo.z + kAlturaSinCaida < destino.punto.z;
  dueno->PonPosicion({dePie || enTierra || cae ? destino.punto : suelo, destino.sector}, propuesta.angulo);
  if (dePie || enTierra) posturas->Adopta(postura);
  if (cae) caidas->SeDejaCaer(-1);
  caidas->llegadaCorrecta = false;
  dueno->LiberaPuntoInicioAnim();
  dueno->LiberaPosicionAnim();
  estado = EstadoMotor::Hecho;
  return true;
}

void MotorPeaton::ExpulsaASector(Sector& sector) {
  if (animacionBloqueada) return;
  const bool apoyado = modo != MODO_CABLE && modo != MODO_VENTANA && modo != MODO_BUCEO;
  if (const BordeSector* borde =
          apoyado && dueno->GetSector() ? dueno->GetSector()->BordeHacia(sector) : nullptr) {
    Punto2 punto = borde->PuntoMasCercano(Aqui());
    sector.AcercaPuntoAlCentro(punto);
    dueno->MueveA({sector.EnSuelo(punto), &sector}, dueno->GetAngulo());
  }
  FallaMovimiento();
}

// Bodies and passengers are moved too, but stay as they are.
bool MotorPeaton::TransfiereA(const PosicionMundo& lugar, Angulo rumbo, bool valida) {
  ProponDestino(lugar, rumbo);
  PosicionMundo destino = propuesta.lugar;
  if (valida && (!destino.sector || !SectorAccesible(*destino.sector) || HayObstaculoEn(destino))) {
    if (!animacionBloqueada) FallaMovimiento();
    return false;
  }
  if (!destino.sector) destino.sector = dueno->GetSector();
  const bool seVa = destino.punto != dueno->GetPosicion();
  OlvidaImpulso();
  dueno->PonPosicion(destino, propuesta.angulo);
  if (!animacionBloqueada) {
    posturas->TerminaCambio();
    if (seVa && TablaTransicionesPostura::FilaDePostura(dueno->estadoFisico).usaDoble)
      posturas->Adopta(EstadoFisico::Andando);  // that was for the window there
    if (!dueno->GetTransporte()) posturas->AdaptaPosturaAlSuelo();
    if (modo == MODO_LIBRE) EntraEnReposo();
  }
  estado = EstadoMotor::Hecho;
  peticion.Aplica(*dueno);
  dueno->LiberaPuntoInicioAnim();
  dueno->LiberaPosicionAnim();
  return true;
}
