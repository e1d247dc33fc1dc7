#include "Cuerpo/Peaton/CesionPaso.h"

#include <algorithm>
#include <utility>

#include "Cuerpo/Peaton/Andares.h"
#include "Cuerpo/Peaton/FiltrosSector.h"

namespace {

constexpr float kLargoPiernas = 35;
constexpr float kPasoApartandose = 1.6f;
constexpr int32_t kTicksTrasAviso = 3;
constexpr Angulo kGiro = Grados(10);

}  // namespace

void MotorPeaton::CompruebaRetroceso() { cesionPaso->CompruebaRetroceso(); }

void MotorPeaton::CesionPaso::Vigila() {
  if (m.Contactos().empty()) sinSitio = false;
  if (!Ocioso() || sinEvaluarContactos || sinSitio || m.Contactos().empty()) return CompruebaRetroceso();
  if (std::ranges::none_of(m.Contactos(), [this](const Bicho* otro) { return LeCedePaso(otro); })) return;
  retrocesoProbado = false;
  ticksQuieto = 0;
  Empieza(EP_SEPARARSE);
}

void MotorPeaton::CesionPaso::Empieza(EstadoPeaton estado) {
  m.EntraEnEstado(estado);
  m.corriendo = false;
  contadorEsquiva = 0;
  m.andares->PonPasoMarcha();
}

// --- Out of the way ---

bool MotorPeaton::CesionPaso::LeCedePaso(const Bicho* otro) const {
  if (!otro || (otro->GetBando() != Bando::Neutral && otro->GetBando() != Dueno().GetBando())) return false;
  // One who has only run into its double, or it into his, is on the other side of a window.
  constexpr float kDosCuerpos = 25;
  return !otro->motor || !otro->motor->Peaton() ||
         (otro->GetEscenario() == Dueno().GetEscenario() &&
          Distancia2(EnPlanta(otro->GetPosicion()), m.Aqui()) < Cuadrado(kDosCuerpos));
}

// Away from each who warns, and a little to the side on which it isn't going.
void MotorPeaton::CesionPaso::PasoEsquivaVehiculo() {
  Punto2 paso, rumbos;
  for (const Bicho* otro : m.Contactos()) {
    if (!LeCedePaso(otro) || !otro->motor) continue;
    if (const MotorPeaton* piernas = otro->motor->Peaton(); piernas && piernas->bichoObjetivo == &Dueno())
      continue;
    const Punto2 haciaEl = EnPlanta(otro->GetPosicion()) - (m.Aqui() + paso);
    const bool encima = LongitudCuadrada(otro->GetPosicion() - Dueno().GetPosicion()) <= 1e-6f;
    const Angulo huida = (encima ? RumboPropio(Dueno().token) : geometria::Rumbo(haciaEl * -1)) +
                         (ProductoCruz(otro->motor->GetVectorVelocidad(), haciaEl) > 0 ? -kGiro : kGiro);
    paso = paso + VectorDe(huida) * kPasoApartandose;
    rumbos = rumbos + VectorDe(huida);
  }
  if (const float largo2 = LongitudCuadrada(paso); largo2 > 3) paso = paso * (1 - 3 / largo2);

  const Angulo rumbo = Dueno().GetAngulo(), media = rumbos == Punto2{} ? rumbo : geometria::Rumbo(rumbos);
  m.propuesta.anguloAvance = ErrorRumbo(media, rumbo) > kGiro ? GiroHacia(rumbo, media, kGiro) : 0;
  m.propuesta.angulo = rumbo + m.propuesta.anguloAvance;
  m.PasoRecto(paso);
}

void MotorPeaton::CesionPaso::ActualizaSepararse() {
  // What it gains in a step a vehicle beside it may take back.
  ticksQuieto =
      Distancia2(m.Aqui(), std::exchange(ultimoSitio, m.Aqui())) < Cuadrado(0.1f) ? ticksQuieto + 1 : 0;
  if ((sinSitio = ticksQuieto >= kTicksTrasAviso)) return m.EntraEnReposo();
  PasoEsquivaVehiculo();
  const bool puede = m.PropuestaAceptable() ||
                     (m.DeslizaPunto(m.propuesta, FiltroDe(m.tipoMovilidad)) && m.PropuestaAceptable());
  if (puede && !AutotransferDe(m.propuesta.lugar.sector)) {
    m.AplicaPropuesta();
    m.AplicaGiroPropuesta();
  }
  contadorEsquiva = m.Contactos().empty() ? contadorEsquiva + 1 : 0;
  if (!m.aviso || !m.puedeAndar || contadorEsquiva >= kTicksTrasAviso) m.EntraEnReposo();
}

// --- Room to lie in ---

PasoRecto MotorPeaton::CesionPaso::HaciaAtras() const {
  const Vector3& aqui = Dueno().GetPosicion();
  return Escenario::PasoRectoPosible(aqui, aqui - AAltura(VectorDe(Dueno().GetAngulo()) * kLargoPiernas, 0),
                                     &Suelo(), kEscalonesPeaton);
}

float MotorPeaton::CesionPaso::ParteLibre(const ::PasoRecto& paso) const {
  return Longitud(EnPlanta(paso.parada) - m.Aqui()) / kLargoPiernas;
}

void MotorPeaton::CesionPaso::CompruebaRetroceso() {
  if (!Ocioso() || Dueno().estadoFisico != EstadoFisico::Agachado || !Dueno().GetSector()) {
    if (m.estadoPeaton != EP_GIRAR_BUSCANDO_ESPACIO) retrocesoProbado = false;
    return;
  }
  if (retrocesoProbado) return;
  if (const auto paso = HaciaAtras(); !paso) {
    factorRetroceso = 0.99f * ParteLibre(paso);
    Empieza(EP_GIRAR_BUSCANDO_ESPACIO);
  }
}

// Towards lying along the wall, for as long as that gains room.
void MotorPeaton::CesionPaso::ActualizaBuscarEspacio() {
  const auto paso = HaciaAtras();
  const float libre = ParteLibre(paso);
  const bool mejora = !std::exchange(retrocesoProbado, true) || libre > factorRetroceso;
  if (paso || !paso.borde || !mejora) return m.EntraEnReposo();
  factorRetroceso = libre;
  const Angulo rumbo = Dueno().GetAngulo();
  Dueno().SetAnguloMarcado(
      rumbo + (ErrorRumbo(rumbo, geometria::Rumbo(paso.borde->direccion)) >= Grados(90) ? kGiro : -kGiro));
}
