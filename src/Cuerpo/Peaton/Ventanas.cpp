#include "Cuerpo/Peaton/Ventanas.h"

#include "Cuerpo/Animadores/Animador.h"
#include "Cuerpo/Peaton/Andares.h"
#include "Cuerpo/Peaton/Cables.h"
#include "Cuerpo/Peaton/Caidas.h"
#include "Cuerpo/Peaton/Escalas.h"
#include "Cuerpo/Peaton/Fachadas.h"
#include "Mundo/Bicho/Referencias.h"
#include "Mundo/Bicho/Transfer.h"

namespace {

// The leap's own measures.
constexpr float kBajoElMarco = 20, kAlcanceDelSalto = 38.5f, kTicksDeMas = 3 - 0.3f;
constexpr float kGravedadDelSalto = 0.17f, kBajoElSuelo = 5;
constexpr float kAvanceLargo = 0.2f, kFramesLentos = 0.3f;  // a long leap begins slowly

const Transfer* DatosDe(const Bicho* ventana) {
  const Transfer* datos = ventana ? ventana->Datos<Transfer>() : nullptr;
  return datos && datos->lugar.sector ? datos : nullptr;
}

bool TieneSueloFuera(const Transfer& datos) {
  return datos.Puede(Transfer::kSueloExterior) && datos.sueloExterior.sector;
}

// A hook is hung on the outer face, a ladder on the inner.
const Transfer::Colgadura& ColgaduraDe(const Transfer& datos, bool gancho) {
  return !gancho                                          ? datos.escala
         : datos.Hermano() && !datos.gancho.salida.sector ? datos.Hermano()->gancho
                                                          : datos.gancho;
}

// Only one of the two faces knows its facade.
const Transfer& CaraConFachada(const Transfer& datos) {
  return datos.GetEnlaceMundo() || !datos.Hermano() ? datos : *datos.Hermano();
}

}  // namespace

// --- Requests ---

void MotorPeaton::ColarsePorVentana(Bicho& ventana) {
  if (Atiende()) ventanas->Cuela(ventana);
}

void MotorPeaton::SalDeVentanaASuelo(Bicho& ventana) {
  if (Atiende()) ventanas->SaleASuelo(ventana);
}

void MotorPeaton::SaltaDeVentana(Bicho& ventana) {
  if (Atiende()) ventanas->Salta(ventana);
}

void MotorPeaton::SalDeVentanaAEscala(Bicho& ventana) {
  if (Atiende()) ventanas->SaleAEscala(ventana, false);
}

void MotorPeaton::SalDeVentanaAGancho(Bicho& ventana) {
  if (Atiende()) ventanas->SaleAEscala(ventana, true);
}

void MotorPeaton::SalDeVentanaACable(Bicho& ventana) {
  if (Atiende()) ventanas->SaleACable(ventana);
}

void MotorPeaton::SaltaDeVentanaACable(Bicho& ventana) {
  if (Atiende()) ventanas->SaltaACanalon(ventana);
}

void MotorPeaton::PasaDeVentanaAFachada(Bicho& ventana) {
  if (Atiende()) ventanas->SaleAFachada(ventana);
}

void MotorPeaton::EntraPorVentanaDesdeCable(Bicho& ventana) {
  if (Atiende()) ventanas->EntraDesdeCable(ventana);
}

void MotorPeaton::EntraPorVentanaDesdeFachada(Bicho& ventana) {
  if (Atiende()) ventanas->EntraDesdeFachada(ventana);
}

void MotorPeaton::ArrojaPorVentana(Bicho& ventana) { ventanas->Arroja(ventana); }

const Transfer* MotorPeaton::Ventanas::Admite(Bicho& ventana) const {
  return m.modo == MODO_LIBRE && Dueno().GetSector() && ventana.GetSector() ? DatosDe(&ventana) : nullptr;
}

void MotorPeaton::Ventanas::Cuela(Bicho& ventana) {
  const Transfer* datos = Admite(ventana);
  if (!datos || !datos->colarse) return m.FallaMovimiento();
  Dueno().PonPosicion({ventana.GetSector()->EnSuelo(EnPlanta(ventana.GetPosicion())), ventana.GetSector()},
                      datos->AnguloDeUso());
  Empieza(ventana, EP_COLARSE_VENTANA_1, ANIM_COLARSE_VENTANA_T1);
}

void MotorPeaton::Ventanas::SaleASuelo(Bicho& ventana) {
  const Transfer* datos = Admite(ventana);
  if (!datos || !TieneSueloFuera(*datos)) return m.FallaMovimiento();
  Empieza(ventana, EP_VENTANA_IMPULSO_1, ANIM_SALTO_VENTANA_T1);
  const int32_t impulso = Dueno().GetDatoRepresentacion(ANIM_SALTO_VENTANA_T1, "FRAME_SALTO_IMPULSO");
  if (impulso > 0) m.ticksAnimacion = std::min(m.ticksAnimacion, impulso);
}

void MotorPeaton::Ventanas::Salta(Bicho& ventana) {
  const Transfer* datos = Admite(ventana);
  if (!datos || !datos->destinoSalto.sector) return m.FallaMovimiento();
  Dueno().PonPosicion(ventana.GetLugar(), datos->AnguloDeUso());
  Empieza(ventana, EP_VENTANA_SALTO_1, kSinAnimacion);
}

void MotorPeaton::Ventanas::SaleAEscala(Bicho& ventana, bool gancho) {
  const Transfer* datos = Admite(ventana);
  if (!datos || !ColgaduraDe(*datos, gancho).colgado || !ColgaduraDe(*datos, gancho).salida.sector)
    return m.FallaMovimiento();
  Dueno().PonPosicion(ventana.GetLugar(), datos->AnguloDeUso());
  Empieza(ventana, gancho ? EP_VENTANA_A_GANCHO_1 : EP_VENTANA_A_ESCALA_1, ANIM_SALIR_VENTANA_A_ESCALA_T1);
}

void MotorPeaton::Ventanas::SaleACable(Bicho& ventana) {
  const Transfer* datos = Admite(ventana);
  const PosicionMundo lugar = datos && datos->cable ? datos->GetPosicionCable() : PosicionMundo();
  if (!lugar.sector) return m.FallaMovimiento();
  Dueno().PonPosicion(lugar, datos->AnguloDeUso());
  Empieza(ventana, EP_VENTANA_A_CABLE_1, kSinAnimacion);
}

void MotorPeaton::Ventanas::SaltaACanalon(Bicho& ventana) {
  const Transfer* datos = Admite(ventana);
  const PosicionMundo lugar = datos && datos->canalon ? datos->GetPosicionCanalon(Dueno()) : PosicionMundo();
  if (!lugar.sector) return m.FallaMovimiento();
  Dueno().PonPosicion(lugar, datos->AnguloDeUso());
  Empieza(ventana, EP_VENTANA_SALTO_1, ANIM_SALTO_VENTANA_T1);
  aCanalon = true;
}

void MotorPeaton::Ventanas::SaleAFachada(Bicho& ventana) {
  const Transfer* datos = Admite(ventana);
  if (!datos || !CaraConFachada(*datos).GetEnlaceMundo()) return m.FallaMovimiento();
  Dueno().PonPosicion({ventana.GetSector()->EnSuelo(EnPlanta(ventana.GetPosicion())), ventana.GetSector()},
                      datos->AnguloDeUso());
  Empieza(ventana, EP_VENTANA_A_FACHADA_1, ANIM_PASAR_VENTANA_A_FACHADA_T1);
}

void MotorPeaton::Ventanas::EntraDesdeCable(Bicho& ventana) {
  if ((m.modo != MODO_VENTANA && m.modo != MODO_CABLE) || !DatosDe(&ventana) ||
      DatosDe(&ventana)->EstaOcupado())
    return m.FallaMovimiento();
  Empieza(ventana, m.modo == MODO_VENTANA ? EP_ENTRAR_POR_VENTANA_DE_CABLE : EP_VENTANA_A_INTERIOR,
          kSinAnimacion);
}

void MotorPeaton::Ventanas::EntraDesdeFachada(Bicho& ventana) {
  const Transfer* datos = m.GetFachada() && Dueno().GetSector() ? DatosDe(&ventana) : nullptr;
  if (!datos || !datos->colarse || datos->condenado || !CaraConFachada(*datos).GetEnlaceMundo())
    return m.FallaMovimiento();
  const Vector3& punto = CaraConFachada(*datos).puntoFachadaAlto;
  Sector* sector = Suelo().escenario->GetSectorDestino3D(m.Aqui(), punto, &Suelo());
  Dueno().PonPosicion({punto, sector ? sector : &Suelo()}, m.GetFachada()->Rumbo());
  Empieza(ventana, EP_FACHADA_A_VENTANA_1, ANIM_COLARSE_VENTANA_DESDE_FCHD_T1);
  origen.punto.z = Suelo().GetAltura(m.Aqui());
}

bool MotorPeaton::Ventanas::EntraDesdeFuera(Bicho* ventana, bool gancho) {
  if (!DatosDe(ventana) || DatosDe(ventana)->condenado || !ventana->GetSector()) return false;
  Empieza(*ventana, gancho ? EP_GANCHO_A_VENTANA_1 : EP_ESCALA_A_VENTANA_1, ANIM_COLARSE_VENTANA_T1);
  origen.punto.z = Suelo().GetAltura(m.Aqui());
  return true;
}

// Out of a house it flies to the ground below; into one it only drops.
void MotorPeaton::Ventanas::Arroja(Bicho& ventana) {
  const Transfer* datos = DatosDe(&ventana);
  if (!datos || (datos->esPrincipal && !TieneSueloFuera(*datos))) {
    m.estado = EstadoMotor::Fallo;
    return;
  }
  ventanaObjetivo = &ventana;
  const Bicho* otraCara = datos->hermano && datos->hermano->GetSector() ? datos->hermano : nullptr;
  if (otraCara)
    PasaA(otraCara->GetLugar(), otraCara->GetAngulo());
  else
    PasaA(datos->lugar, datos->angulo);
  m.EntraEnEstado(datos->esPrincipal ? EP_ARROJADO_VENTANA_ARCO : EP_ARROJADO_VENTANA_CAIDA);
  m.estado = EstadoMotor::EnMarcha;
  m.peticion.PonAvance(AnimAvance::Ninguno);
  Dueno().estadoFisico = EstadoFisico::Cayendo;
  m.velocidad = {};
  m.velocidadActual = -kGravedad;
  const float desnivel = std::abs(datos->lugar.punto.z - datos->sueloExterior.punto.z);
  m.ticksAnimacion = desnivel >= 55 ? 8 : desnivel >= 35 ? 5 : 1;
  Despega(*datos);
}

// --- The two halves ---

void MotorPeaton::Ventanas::Empieza(Bicho& ventana, EstadoPeaton estado, IdAnimacion animacion) {
  ventanaObjetivo = &ventana;
  origen = Dueno().GetLugar();
  aCanalon = false;
  Anima(estado, animacion);
  m.tipoTransicion = TipoTransicion::Ventana;
  m.estado = EstadoMotor::EnMarcha;
  m.puedeAndar = m.corriendo = false;
  m.velocidad = m.propuesta.velocidad = {};
  m.andares->QuitaGiro();
  m.peticion.PonAvance(AnimAvance::Ninguno);
  Dueno().estadoFisico = EstadoFisico::SaltandoTransfer;
}

void MotorPeaton::Ventanas::Anima(EstadoPeaton estado, IdAnimacion animacion) {
  m.EntraEnEstado(estado);
  m.ticksAnimacion = 1;
  if (animacion != kSinAnimacion) m.PonAnimacionTemporizada(animacion);
}

void MotorPeaton::Ventanas::PasaA(const PosicionMundo& lugar, Angulo rumbo) {
  Dueno().PonPosicion(lugar, rumbo);
  Dueno().SetObjetoSituado(ventanaObjetivo);
}

void MotorPeaton::Ventanas::Actualiza() {
  const Transfer* datos = DatosDe(ventanaObjetivo);
  const bool vuela = m.estadoPeaton == EP_VENTANA_IMPULSO_2 || m.estadoPeaton == EP_ARROJADO_VENTANA_ARCO;
  if (!datos || (vuela && !TieneSueloFuera(*datos))) return m.caidas->SeDejaCaer(0);

  if (m.estadoPeaton == EP_VENTANA_IMPULSO_2) {
    if (Vuela(*datos, ANIM_SALTA_VENTANA_IMPULSO)) return;
    const bool llega = SobreElSuelo();
    if (llega) m.ProponEnSuelo(EnPlanta(m.propuesta.lugar.punto), *m.propuesta.lugar.sector);
    m.AplicaPropuesta();
    if (llega)
      m.caidas->Amortigua();
    else
      m.caidas->SigueSaltando();
  } else if (vuela) {
    if (Vuela(*datos, ANIM_EXPLOSION_0)) return;
    if (SobreElSuelo()) return m.caidas->AterrizaCuerpo();
    m.AplicaPropuesta();
    m.EntraEnEstado(EP_ARROJADO_VENTANA_CAIDA);
  } else if (--m.ticksAnimacion <= 0) {
    CambiaDeLado(*datos);
  }
}

// An animation has ended.
void MotorPeaton::Ventanas::CambiaDeLado(const Transfer& datos) {
  PosicionMundo lugar = datos.lugar;
  const bool gancho = m.estadoPeaton >= EP_VENTANA_A_GANCHO_1 && m.estadoPeaton <= EP_GANCHO_A_VENTANA_2;
  const Transfer::Colgadura& colgadura = ColgaduraDe(datos, gancho);
  switch (m.estadoPeaton) {
    case EP_COLARSE_VENTANA_1:
      if (datos.esPrincipal) lugar.punto.z = lugar.sector->GetAltura(EnPlanta(lugar.punto));
      PasaA(lugar, datos.angulo);
      return Anima(EP_COLARSE_VENTANA_2, ANIM_COLARSE_VENTANA_T2);
    case EP_FACHADA_A_VENTANA_1:
      if (datos.condenado && CaraConFachada(datos).GetEnlaceMundo())
        return m.fachadas->QuedaEn(*CaraConFachada(datos).GetEnlaceMundo());
      PasaA(lugar, datos.angulo);
      return Anima(EP_FACHADA_A_VENTANA_2, ANIM_COLARSE_VENTANA_T2);
    case EP_ENTRAR_POR_VENTANA_DE_CABLE:
    case EP_VENTANA_A_INTERIOR:
      PasaA({lugar.sector->EnSuelo(EnPlanta(lugar.punto)), lugar.sector}, datos.angulo);
      return m.caidas->TerminaAnimacionTemporizada();
    case EP_VENTANA_A_CABLE_1: PasaA(lugar, datos.angulo); return Anima(EP_VENTANA_A_CABLE_2, kSinAnimacion);
    case EP_VENTANA_A_FACHADA_1: {
      const Transfer& cara = CaraConFachada(datos);
      const DatosFachada* fachada = cara.GetEnlaceMundo();
      Sector* debajo = fachada ? fachada->SueloBajo(cara.puntoFachadaBajo, 15).sector : nullptr;
      if (!debajo) return m.caidas->Desiste(origen);
      PasaA({cara.puntoFachadaBajo, debajo}, fachada->Rumbo());
      return Anima(EP_VENTANA_A_FACHADA_2, ANIM_PASAR_VENTANA_A_FACHADA_T2);
    }
    case EP_GANCHO_A_VENTANA_1:
    case EP_ESCALA_A_VENTANA_1: {
      const Transfer* otraCara = DatosDe(datos.hermano);
      if (otraCara)
        PasaA(otraCara->lugar, otraCara->angulo);
      else
        PasaA(ventanaObjetivo->GetLugar(), ventanaObjetivo->GetAngulo());
      return Anima(gancho ? EP_GANCHO_A_VENTANA_2 : EP_ESCALA_A_VENTANA_2, ANIM_COLARSE_VENTANA_T2);
    }
    case EP_VENTANA_SALTO_1:
      PasaA(aCanalon && datos.posCanalon.sector ? datos.posCanalon
            : aCanalon                          ? lugar
                                                : datos.destinoSalto,
            datos.angulo);
      return aCanalon ? Anima(EP_VENTANA_SALTO_2, ANIM_SALTO_VENTANA_T2)
                      : Anima(EP_VENTANA_SALTO_CAIDA, kSinAnimacion);
    case EP_VENTANA_IMPULSO_1: {
      const Punto2 vuelo = EnPlanta(datos.sueloExterior.punto - lugar.punto);
      lugar.punto.z -= kBajoElMarco;
      PasaA(lugar, vuelo == Punto2{} ? datos.angulo : geometria::Rumbo(vuelo));
      Anima(EP_VENTANA_IMPULSO_2, ANIM_SALTA_VENTANA_IMPULSO);
      m.velocidadActual = -2;
      return Despega(datos);
    }
    case EP_VENTANA_A_GANCHO_1:
    case EP_VENTANA_A_ESCALA_1:
      if (!colgadura.salida.sector) return m.caidas->Desiste(origen);
      PasaA(colgadura.salida, colgadura.AnguloSalida());
      Dueno().estadoFisico = EstadoFisico::Escalando;
      Dueno().FijaPosicionAnim(
          Dueno().GetPosicion() +
          Vector3{0, 0, Dueno().GetDesplazamientoAnim(ANIM_SALIR_VENTANA_A_ESCALA_T2).altura});
      return Anima(gancho ? EP_VENTANA_A_GANCHO_2 : EP_VENTANA_A_ESCALA_2, ANIM_SALIR_VENTANA_A_ESCALA_T2);
    case EP_VENTANA_SALTO_2:
    case EP_VENTANA_A_CABLE_2:
    case EP_VENTANA_A_FACHADA_2: return AgarraFuera(datos);
    case EP_VENTANA_A_GANCHO_2:
    case EP_VENTANA_A_ESCALA_2: {
      Bicho* escala = colgadura.colgado;
      Dueno().LiberaPosicionAnim();
      if (!escala || !escala->Datos<DatosEscala>()) return m.caidas->SeDejaCaer(0);
      m.SueltaAnimacion();
      m.escalas->CuelgaBajoVentana(*escala);
      if (m.animacionBloqueada) m.InmovilizaSegunModo();
      return;
    }
    default: return Posa();
  }
}

void MotorPeaton::Ventanas::AgarraFuera(const Transfer& datos) {
  DatosFachada* fachada = CaraConFachada(datos).GetEnlaceMundo();
  if (m.estadoPeaton == EP_VENTANA_SALTO_2 && datos.canalon)
    m.cables->CuelgaEnVentana(*datos.canalon);
  else if (m.estadoPeaton == EP_VENTANA_A_CABLE_2 && datos.cable)
    m.cables->CuelgaDePunta(*datos.cable);
  else if (m.estadoPeaton == EP_VENTANA_A_FACHADA_2 && fachada)
    m.fachadas->QuedaEn(*fachada);
  else
    return m.caidas->SeDejaCaer(0);
  if (m.animacionBloqueada && m.modo != MODO_HERIDO) m.InmovilizaSegunModo();
}

// Lands on the other side, where there may be no floor, or no room.
void MotorPeaton::Ventanas::Posa() {
  m.ProponQuedarse();
  if (m.estadoPeaton == EP_VENTANA_SALTO_CAIDA) {
    const DesplazamientoAnim salto = Dueno().GetDesplazamientoAnim(ANIM_SALTO_VENTANA_T2);
    Vector3& punto = m.propuesta.lugar.punto;
    punto = punto + AAltura(VectorDe(Dueno().GetAngulo()) * salto.distancia, salto.altura);
    m.propuesta.lugar.sector = Suelo().escenario->GetSectorDestino3D(m.Aqui(), punto, &Suelo());
  }
  if (!m.PropuestaAceptable()) return m.caidas->Desiste(origen);
  const bool llega = SobreElSuelo();
  if (llega) m.ProponEnSuelo(EnPlanta(m.propuesta.lugar.punto), *m.propuesta.lugar.sector);
  m.AplicaPropuesta();
  if (llega)
    m.caidas->TerminaAnimacionTemporizada();
  else
    m.caidas->SeDejaCaer(-1);
}

bool MotorPeaton::Ventanas::SobreElSuelo() const {
  const auto& [punto, sector] = m.propuesta.lugar;
  return punto.z - sector->GetAltura(EnPlanta(punto)) <= kAlturaSinCaida;
}

// --- Flights ---

// The animation covers a part of the way itself.
void MotorPeaton::Ventanas::Despega(const Transfer& datos) {
  const float distancia = Longitud(EnPlanta(datos.sueloExterior.punto - datos.lugar.punto));
  saltoAvance = (distancia - kAlcanceDelSalto) / (static_cast<float>(m.ticksAnimacion) + kTicksDeMas);
  saltoFraccion = 0;
  if (Dueno().animador) Dueno().animador->SetFaseManual(0);
}

// False at its end, with the place over the landing point proposed.
bool MotorPeaton::Ventanas::Vuela(const Transfer& datos, IdAnimacion animacion) {
  const auto frames = static_cast<float>(std::max(Dueno().NumFramesAnim(animacion) - 1, 1));
  if (Dueno().animador) Dueno().animador->SetFaseManual(std::min(saltoFraccion / frames, 1.f));
  saltoFraccion += saltoAvance > kAvanceLargo && saltoFraccion < kFramesLentos ? 0.1f : 0.7f;

  const PosicionMundo& suelo = datos.sueloExterior;
  const float z = std::max(Dueno().GetPosicion().z + m.velocidadActual, suelo.punto.z - kBajoElSuelo);
  m.velocidadActual -= kGravedadDelSalto;
  if (static_cast<float>(m.ticksAnimacion) <= saltoFraccion) {
    m.propuesta.velocidad = {};
    m.propuesta.lugar = {AAltura(EnPlanta(suelo.punto), z), suelo.sector};
    return false;
  }
  m.propuesta.velocidad = VectorDe(Dueno().GetAngulo()) * saltoAvance;
  const Vector3 hasta = AAltura(m.Aqui() + m.propuesta.velocidad, z);
  Sector* sector = Suelo().escenario->GetSectorDestino3D(m.Aqui(), hasta, &Suelo());
  m.propuesta.lugar = {hasta, sector ? sector : &Suelo()};
  m.AplicaPropuesta();
  return true;
}

void MotorPeaton::Ventanas::Serializa(FlujoMemoria& flujo) {
  SerializaRef(flujo, ventanaObjetivo);
  ::Serializa(flujo, origen);
  flujo.Campos(saltoAvance, saltoFraccion, aCanalon);
}
