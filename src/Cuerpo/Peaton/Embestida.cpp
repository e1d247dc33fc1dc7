#include "Cuerpo/Peaton/Embestida.h"

#include "Cuerpo/Peaton/Frenada.h"
#include "Cuerpo/Ruidos/Ruidos.h"
#include "Mundo/Bicho/DatosPuerta.h"

namespace {

constexpr float kVelocidadAlEntrar = 4.27f, kVelocidadQueQueda = 0.875f;

}  // namespace

void MotorPeaton::DerribaPuerta() {
  if (std::exchange(embestida->derribandoPuerta, true)) return;
  PonAnimacion(ANIM_DERRIBAR_PUERTA_T1);
  dueno->PideAnimAvance(AnimAvance::CorrerInclinado);
}

bool MotorPeaton::DerribandoPuerta() const { return embestida->derribandoPuerta; }

Bicho* MotorPeaton::Embestida::Puerta() const {
  return Dueno().GetValorPuertaAsociada() == kParaDerribar ? Dueno().GetPuertaAsociada() : nullptr;
}

bool MotorPeaton::Embestida::Atraviesa() {
  Bicho* puerta = derribandoPuerta ? Puerta() : nullptr;
  const DatosPuerta* datos = puerta ? puerta->Datos<DatosPuerta>() : nullptr;
  if (!datos || !datos->acceso.sector) return false;
  EmiteRuido(TipoRuido::DPDE, Dueno().GetLugar(), &Dueno());
  puerta->Mensaje(CodigoMensaje::DERRIBA_PUERTA);
  Dueno().PonPosicion(m.propuesta.lugar = datos->acceso, datos->anguloAcceso);
  m.propuesta.velocidad = VectorDe(datos->anguloAcceso) * kVelocidadAlEntrar;
  m.EntraEnEstado(EP_DERRIBAR_PUERTA);
  m.PonAnimacionTemporizada(ANIM_DERRIBAR_PUERTA_T2);
  m.peticion.Aplica(Dueno());
  m.peticion.Limpia();
  return true;
}

void MotorPeaton::Embestida::Actualiza() {
  m.propuesta.velocidad = m.velocidad * kVelocidadQueQueda;
  const auto paso = m.frenada->Resbala();
  if (paso.sector == &Suelo())
    m.ProponEnSuelo(EnPlanta(paso.parada), Suelo());
  else
    m.ProponQuedarse();
  if (!m.PropuestaAceptable()) return m.FallaMovimiento();
  m.AplicaPropuesta();
  if (--m.ticksAnimacion <= 0) m.frenada->Termina();
}
