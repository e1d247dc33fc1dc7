#include "Cosas/Railes/ApuntadorTorreta.h"

#include <utility>

#include "Base/utils/FlujoMemoria.h"
#include "Cosas/Vehiculos/DescriptorVehiculo.h"
#include "Cosas/Vehiculos/GiroProgresivo.h"
#include "Mundo/Bicho/Referencias.h"
#include "Mundo/Suelo/Geometria.h"

const GiroProgresivo* ApuntadorTorreta::Torreta() const {
  const auto* descriptor = vehiculo ? vehiculo->Datos<DescriptorVehiculo>() : nullptr;
  return descriptor ? descriptor->torreta : nullptr;
}

Angulo ApuntadorTorreta::AnguloTorreta() const { return Torreta() ? Torreta()->GetAngulo() : 0; }

void ApuntadorTorreta::Actualiza() { girando = girando && Torreta() && !Torreta()->Quieto(); }

void ApuntadorTorreta::Serializa(FlujoMemoria& flujo) {
  SerializaRef(flujo, vehiculo);
  flujo.Campos(girando, recordado);
}

void ApuntadorTorreta::GiraAAnguloLocal(Angulo a) {
  if (vehiculo) vehiculo->Mensaje(CodigoMensaje::ENCARA_TORRETA, a);
  girando = true;
}

void ApuntadorTorreta::GiraAAnguloMundo(Angulo a) {
  if (vehiculo) GiraAAnguloLocal(a - vehiculo->GetAngulo());
}

void ApuntadorTorreta::ApuntaAPunto(const Vector3& punto) {
  if (vehiculo) GiraAAnguloMundo(geometria::Rumbo(EnPlanta(punto - vehiculo->GetPosicion())));
}

void ApuntadorTorreta::Para() {
  if (std::exchange(girando, false) && vehiculo) vehiculo->Mensaje(CodigoMensaje::PARA_TORRETA);
}

bool ApuntadorTorreta::EnLinea(const Bicho& blanco) const {
  return vehiculo &&
         geometria::Separacion(vehiculo->GetAngulo() + AnguloTorreta(),
                               geometria::Rumbo(EnPlanta(blanco.GetPosicion() - vehiculo->GetPosicion()))) <
             mates::DeGrados(7);
}
