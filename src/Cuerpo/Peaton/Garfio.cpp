#include "Cuerpo/Peaton/Garfio.h"

#include "Cuerpo/Peaton/Andares.h"
#include "Cuerpo/Peaton/FiltrosSector.h"
#include "Cuerpo/Peaton/Posturas.h"
#include "Mundo/Bicho/Referencias.h"

namespace {

constexpr float kPasoGarfio = 3, kAlturaCuerda = 15, kEscalon = 20;

}  // namespace

void MotorPeaton::EmpiezaCableGarfio(const PosicionMundo& meta, const PosicionMundo& amarre) {
  if (!Atiende()) return;
  if (modo != MODO_LIBRE || !meta.sector || !amarre.sector) return FallaMovimiento();
  garfio->Empieza(meta, amarre);
}

void MotorPeaton::TerminaCableGarfio() {
  if (!Atiende()) return;
  if (dueno->estadoFisico != EstadoFisico::SujetandoGancho) return FallaMovimiento();
  modo = MODO_LIBRE;
  posturas->AdaptaPosturaAlSuelo();
  estado = EstadoMotor::Hecho;
}

void MotorPeaton::Garfio::Empieza(const PosicionMundo& meta, const PosicionMundo& amarre) {
  Dueno().estadoFisico = EstadoFisico::SujetandoGancho;
  m.puntoDestino = meta.punto;
  puntoGarfio = amarre;
  m.factorVelocidad = kPasoGarfio;
  m.puedeAndar = false;
  Anda(EP_IR_CON_CABLE_GARFIO, AnimAvance::RetrocederConCable);
  m.estado = EstadoMotor::EnMarcha;
}

void MotorPeaton::Garfio::Anda(EstadoPeaton estado, AnimAvance como) {
  m.EntraEnEstado(estado);
  m.SueltaAnimacion();
  m.peticion.PonAvance(como);
  m.peticion.Aplica(Dueno());
}

void MotorPeaton::Garfio::Sujeta() {
  m.SueltaAnimacion();
  m.TerminaEnReposo();
  m.velocidad = {};
  m.clasePaso = ClasePaso::DePie;
  m.peticion.PonAvance(AnimAvance::Ninguno);
  m.peticion.PonQuieto(AnimQuieto::ConCable);
}

// The rope may not go round a corner. Its last stretch doesn't count: it is made fast to a wall.
bool MotorPeaton::Garfio::CuerdaLibre() const {
  const Vector3 mano = Dueno().GetPosicion() + Vector3{0, 0, kAlturaCuerda},
                cuerda = mano - puntoGarfio.punto;
  return Escenario::PasoRectoPosibleEsquivando(Dueno().GetPosicion(), puntoGarfio.punto, &Suelo(),
                                               kEscalonesPeaton, FiltroDe(m.tipoMovilidad), &Dueno()) &&
         Suelo().escenario->SegmentoLibre(mano,
                                          puntoGarfio.punto + mates::VectorUnitario(cuerda) * kAlturaCuerda);
}

MotorPeaton::Garfio::Paso MotorPeaton::Garfio::PasoHacia(const Vector3& meta) {
  const Punto2 camino = EnPlanta(meta) - m.Aqui();
  if (LongitudCuadrada(camino) < Cuadrado(kPasoGarfio)) return Paso::Llega;
  m.propuesta.velocidad = EnPlanta(mates::VectorUnitario(meta - Dueno().GetPosicion())) * kPasoGarfio;
  const Punto2 hasta = m.Aqui() + m.propuesta.velocidad;
  Sector* sector = Suelo().escenario->GetSectorBajoPunto(AAltura(hasta, Dueno().GetPosicion().z + kEscalon));
  if (!sector) return Paso::Impedido;
  m.ProponEnSuelo(hasta, *sector);
  if (!CuerdaLibre() || !m.PropuestaAceptable()) return Paso::Impedido;
  m.AplicaPropuesta();
  return Distancia2(hasta, EnPlanta(meta)) < Cuadrado(kLlegada) ? Paso::Llega : Paso::Sigue;
}

void MotorPeaton::Garfio::ActualizaIr() {
  const Paso paso = PasoHacia(puntoGarfio.punto);
  if (paso == Paso::Impedido) Sujeta();
  if (paso == Paso::Llega) Anda(EP_RETROCEDER_CON_CABLE_GARFIO, AnimAvance::AvanzarConCable);
}

void MotorPeaton::Garfio::ActualizaRetroceder() {
  Dueno().SetAnguloMarcado(geometria::Rumbo(EnPlanta(puntoGarfio.punto - m.puntoDestino)));
  if (PasoHacia(m.puntoDestino) != Paso::Sigue) Sujeta();
}

// --- Tripping ---

void MotorPeaton::TropiezaConCable() {
  if (!Atiende()) return;
  if (FueraDelSuelo()) return FallaMovimiento();
  EntraEnEstado(EP_TROPEZAR_CON_CABLE);
  peticion.PonAvance(AnimAvance::Ninguno);
  peticion.PonQuieto(AnimQuieto::Ninguno);
  PonAnimacionTemporizada(ANIM_CAER_TROPEZADO_CABLE);
  estado = EstadoMotor::EnMarcha;
}

void MotorPeaton::Garfio::ActualizaTropezar() {
  constexpr float kResbala = 1.5f;
  if (--m.ticksAnimacion <= 0) {
    m.EntraEnReposo();
    m.estado = EstadoMotor::Hecho;
    return;
  }
  m.velocidad = VectorDe(Dueno().GetAngulo()) * kResbala;
  m.propuesta.lugar = HastaDondeLlega(Dueno().GetLugar(), m.Aqui() + m.velocidad);
  if (m.PropuestaValida()) m.ColocaEn(m.propuesta.lugar);
}

void MotorPeaton::Garfio::Serializa(FlujoMemoria& flujo) { ::Serializa(flujo, puntoGarfio); }
