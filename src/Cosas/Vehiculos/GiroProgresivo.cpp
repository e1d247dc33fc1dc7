#include "Cosas/Vehiculos/GiroProgresivo.h"

#include <algorithm>
#include <utility>

#include "Base/utils/ElementoNotacion.h"
#include "Base/utils/FlujoMemoria.h"
#include "Base/utils/Matematica.h"
#include "Mundo/Suelo/Geometria.h"

void GiroProgresivo::Configura(Angulo inicial, float maxima, float acelera, float grados) {
  *this = {};
  angulo = inicial;
  velocidadMaxima = mates::DeGrados(maxima);
  aceleracion = mates::DeGrados(acelera);
  umbral = grados;
}

void GiroProgresivo::LeeDeTorreta(const ElementoNotacion* d) {
  if (!d) return Configura(0, 0, 0, 1);
  Configura(mates::DeGrados(d->GetReal("ANGULO")), d->GetReal("GIROVEL"), d->GetReal("GIROACEL"),
            d->GetReal("UMBRAL_DISPARO", 1));
}

void GiroProgresivo::LeeDeCanon(const ElementoNotacion* d) {
  if (!d) return Configura(0, 0, 0, 0.1f);
  Configura(mates::DeGrados(d->GetReal("CANIONANGULO")), d->GetReal("CANIONVEL"), d->GetReal("CANIONACEL"),
            d->GetReal("CANIONVEL") + 0.1f);
}

void GiroProgresivo::Serializa(FlujoMemoria& flujo) {
  flujo.Campos(estado, angulo, objetivo, velocidad, velocidadMaxima, aceleracion, umbral);
  flujo.Campos(positivo, frenando, segundoTick);
  if (estado < Estado::Quieto || estado > Estado::AMano) flujo.Falla("a turret in a state that there isn't");
}

bool GiroProgresivo::Cerca(Angulo a) const {
  return geometria::Separacion(a, angulo) / mates::kUnidadesPorGrado <= umbral;
}

void GiroProgresivo::PonObjetivo(Angulo nuevo, bool porLoCorto) {
  if (Cerca(nuevo)) return Para();
  objetivo = nuevo;
  Arranca(Estado::AlObjetivo, (static_cast<int32_t>(objetivo - angulo) >= 0) == porLoCorto);
}

void GiroProgresivo::Arranca(Estado nuevo, bool sentido) {
  if (Quieto()) {
    velocidad = aceleracion;
    frenando = false;
  } else if (sentido != positivo) {
    frenando = !frenando;  // told to turn back twice, it goes on as it was
  }
  positivo = sentido;
  segundoTick = false;
  estado = nuevo;
}

void GiroProgresivo::Avanza() {
  if (Quieto()) return;
  Angulo paso = velocidad;
  if (estado == Estado::AlObjetivo) {
    if (Cerca(objetivo)) {
      angulo = objetivo;
      return Para();
    }
    // A step wider than the threshold would jump over the target, and go round for ever.
    if (!frenando) paso = std::min(paso, positivo ? objetivo - angulo : angulo - objetivo);
  }
  angulo += positivo != frenando ? paso : 0 - paso;
  if (!frenando) {
    if (velocidad < velocidadMaxima) velocidad = std::min(velocidad + aceleracion, velocidadMaxima);
  } else if (static_cast<int32_t>(velocidad -= aceleracion) < 0) {
    frenando = false;
    velocidad = aceleracion;
  }
  if (estado == Estado::AMano && std::exchange(segundoTick, true)) Para();
}
