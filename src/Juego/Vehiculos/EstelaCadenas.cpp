#include "Juego/Vehiculos/EstelaCadenas.h"

#include <algorithm>
#include <cmath>
#include <string>

#include "Juego/Bicho.h"
#include "Juego/Habitaculos/MarcoLocal.h"
#include "Juego/Motor.h"
#include "Juego/Sector.h"
#include "Juego/Vehiculos/Carroceria.h"
#include "utils/ElementoNotacion.h"
#include "utils/FlujoMemoria.h"

void EstelaCadenas::Lee(const ElementoNotacion& tanque) {
  fuentes.clear();
  for (const bool izquierda : {true, false}) {
    const auto puntos = [&](const char* sentido) {
      const ElementoNotacion* lista = tanque.GetHijo(
          std::string(izquierda ? "POSICIONES_PARTICULAS_L_" : "POSICIONES_PARTICULAS_R_") + sentido);
      return lista ? lista->ComoPuntos3() : std::vector<Vector3>();
    };
    const std::vector<Vector3> delante = puntos("AVANZAR"), detras = puntos("RETROCEDER");
    for (size_t i = 0; delante.size() == detras.size() && i < delante.size(); ++i)
      fuentes.push_back({delante[i], detras[i], izquierda});
  }
}

void EstelaCadenas::Serializa(FlujoMemoria& flujo) {
  fuentes.resize(flujo.Cuenta(fuentes.size(), 25));
  for (Fuente& f : fuentes) flujo.Campos(f.avanzando, f.retrocediendo, f.izquierda);
}

void EstelaCadenas::Actualiza(const Bicho& tanque) {
  constexpr float kRadio = 200;
  if (fuentes.empty() || !tanque.motor) return;
  if (escenario != tanque.GetEscenario()) Quita();
  escenario = tanque.GetEscenario();
  const Motor& motor = *tanque.motor;
  const Angulo rumbo = tanque.GetAngulo();
  const bool bate = tanque.GetSector() && tanque.GetSector()->EsAgua() &&
                    (motor.GetVelocidad() > 1.2f || std::abs(EnGrados(motor.GetAngulo())) > 2);
  if (bate) {
    atras = motor.GetVelocidad() > 0 &&
            geometria::Separacion(geometria::Rumbo(motor.GetVectorVelocidad()), rumbo) > mates::DeGrados(60);
    if (!efecto) {
      efecto = std::make_unique<EfectoParticulas>(escenario, fuentes.size(), kRadio, 1);
      for (size_t i = 0; i < fuentes.size(); ++i)
        efecto->PonEmisor(i, {.tipo = TipoEmisor::EstelaEmbarcacion});
    }
  }
  if (!efecto) return;
  bate ? efecto->EnciendeEmisores() : efecto->ApagaEmisores();
  const float fuerza = std::min(0.2f * motor.GetVelocidad(), 1.5f);
  for (size_t i = 0; i < fuentes.size(); ++i) {
    const Fuente& f = fuentes[i];
    const Punto2 chorro = Girado({0, f.izquierda ? fuerza : -fuerza}, rumbo);
    efecto->PonPosicionEmisor(i, PuntoLocalAMundoDeBicho(atras ? f.retrocediendo : f.avanzando, tanque));
    if (EfectoParticulas::Emisor* emisor = efecto->GetEmisor(i)) emisor->velocidad = {chorro.x, chorro.y, 0};
  }
  efecto->Coloca(tanque.GetPosicion(), rumbo + (atras ? mates::DeGrados(180) : 0));
  efecto->Actualiza();
}
