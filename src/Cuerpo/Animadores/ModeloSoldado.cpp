#include "Cuerpo/Animadores/ModeloSoldado.h"

#include <algorithm>
#include <cmath>

#include "Base/utils/FlujoMemoria.h"
#include "Base/utils/Matematica.h"
#include "Cuerpo/Habitaculos/MarcoLocal.h"
#include "Medios/EngineGrafico/GEModelo3d.h"

namespace {

using enum ArticulacionSoldado::Hueso;

constexpr float kVuelta = 6.2831855f, kGiroMaximo = 2.3561945f;

float Limita(float radianes, float maximo) { return std::clamp(radianes, -maximo, maximo); }

Vector3 Limita(int hueso, const Vector3& r) {
  if (hueso == kTorso) return {0, 0, Limita(r.z, kGiroMaximo)};
  if (hueso != kRaiz) return {0, Limita(r.y, kVuelta), 0};
  // The more the body pitches, the less it may roll.
  const float cabeceo = Limita(r.y, kGiroMaximo);
  return {Limita(r.x, kVuelta * (1 - 0.3f * std::abs(cabeceo) / kGiroMaximo)), cabeceo, 0};
}

}  // namespace

bool ArticulacionSoldado::QuiereParte(int parte) const {
  return (parte == kRaiz && (pivoteDerrape || pivoteAsiento)) ||
         (parte < kNumHuesos && giros[static_cast<size_t>(parte)].activo);
}

void ArticulacionSoldado::ColocaParte(int parte, PoseParte& pose, const PoseParte* padre,
                                      const ParteMalla& malla, const ParteMalla* mallaPadre) const {
  const Giro& giro = giros[static_cast<size_t>(parte)];
  const bool sentado = parte == kRaiz && pivoteAsiento;
  const Vector3 vaiven = sentado ? Vector3{oculto.alabeo, oculto.cabeceo, 0} : Vector3{};
  const Vector3 r = Limita(parte, giro.radianes - vaiven);
  const Cuaternion q = Cuaternion::DeEje({0, 0, 1}, r.z) *
                       (Cuaternion::DeEje({1, 0, 0}, r.x) * Cuaternion::DeEje({0, 1, 0}, r.y));
  if (sentado) {
    const Vector3 brazo = malla.pivote + pose.traslacion - *pivoteAsiento;
    pose.traslacion =
        *pivoteAsiento + Vector3{0, 0, alturaAsiento - oculto.altura} + Matriz3(q) * brazo - malla.pivote;
    pose.rotacionLocal = pose.rotacionLocal * q;
  } else if (giro.activo) {
    pose.rotacionLocal = giro.relativo ? q * pose.rotacionLocal : padre ? q * padre->rotacion.Conjugado() : q;
  }
  if (parte == kRaiz && pivoteDerrape) {
    const Punto2 brazo = EnPlanta(malla.pivote + pose.traslacion) - *pivoteDerrape;
    const Punto2 corrido = Girado(brazo, 0 - derrape) - brazo;
    pose.traslacion = pose.traslacion + Vector3{corrido.x, corrido.y, 0};
    pose.rotacionLocal = pose.rotacionLocal * Cuaternion::DeEje({0, 0, 1}, mates::ARadianes(derrape));
  }
  ModificadorPose::ColocaParte(parte, pose, padre, malla, mallaPadre);
}

// Without one, the picture of somebody who stands still can be kept.
const ModificadorPose* ModeloSoldado::GetArticulacion() const {
  return articulacion.pivoteDerrape || articulacion.pivoteAsiento ||
                 std::ranges::any_of(articulacion.giros, &ArticulacionSoldado::Giro::activo)
             ? &articulacion
             : nullptr;
}

void ModeloSoldado::BloqueaGiroTorso(bool bloquea) {
  giroBloqueado = bloquea;
  if (bloquea) SetPuntoMirada(false);
}

void ModeloSoldado::SetPuntoMirada(bool mira) { articulacion.giros[kTorso].activo = mira && !giroBloqueado; }

void ModeloSoldado::SetGiroTorso(bool gira, Angulo giro) {
  SetPuntoMirada(gira);
  auto& torso = articulacion.giros[kTorso];
  if (torso.activo) torso.radianes.z = static_cast<float>(-mates::ARadianes(giro));
}

void ModeloSoldado::SetInclinacionModelo(float cabeceo) {
  SetInclinacionesModelo(cabeceo, 0);
  articulacion.giros[kRaiz].relativo |= cabeceo != 0;
}

void ModeloSoldado::SetInclinacionesModelo(float cabeceo, float alabeo) {
  auto& giros = articulacion.giros;
  articulacion.pivoteAsiento.reset();
  giros[kPelvis].activo = giros[kCintura].activo = false;
  giros[kRaiz].activo = cabeceo != 0 || alabeo != 0;
  giros[kRaiz].radianes = {alabeo, cabeceo, 0};
}

void ModeloSoldado::SetInclinacionesSuelo(float piernas, float tronco) {
  auto& giros = articulacion.giros;
  articulacion.pivoteAsiento.reset();
  giros[kRaiz].activo = false;
  giros[kPelvis] = {piernas != 0, true, {0, piernas, 0}};
  giros[kCintura] = {tronco != piernas, true, {0, tronco - piernas, 0}};
}

void ModeloSoldado::SetAsiento(const Vector3& pivote, float altura, float cabeceo, float alabeo) {
  SetInclinacionesModelo(cabeceo, alabeo);
  articulacion.pivoteAsiento = pivote;
  articulacion.alturaAsiento = altura;
}

void ModeloSoldado::Serializa(FlujoMemoria& flujo) {
  flujo.Campos(articulacion.pivoteAsiento, articulacion.alturaAsiento);
  flujo.Campos(giroBloqueado, articulacion.pivoteDerrape, articulacion.derrape);
  for (const auto hueso : {kRaiz, kPelvis, kCintura, kTorso}) {
    auto& giro = articulacion.giros[hueso];
    flujo.Campos(giro.activo, giro.relativo, giro.radianes);
  }
}
