/*
 * Collects what a walker wants from its animator and hands it to the creature in one go. Requests
 * and withdrawals pile up in the fields, Aplica sends them in a fixed order, and Limpia drops
 * those that are still waiting. The last gait and the last way of standing that were sent are
 * remembered apart from the wanted ones, so that an unchanged wish isn't sent again.
 */
#include "Juego/Peaton/PeticionAnimacion.h"

#include <utility>

#include "Juego/Bicho/Bicho.h"
#include "Juego/Peaton/Unidad.h"

// New requests come before withdrawals, so that the animator never falls back to a weaker level in between.
void PeticionAnimacion::Aplica(Bicho& bicho) {
  // The old turn is withdrawn first: done any later, this would cancel the new turn requested
  // below in the same pass.
  if (quitarGiro) bicho.PideAnimGiro(AnimGiro::Ninguno, 0);
  // Taken out as it is sent, so a free animation is requested once and not started again by the
  // next Aplica. A turn stays in giro and is sent at every Aplica until it is changed or cleared.
  if (libre != kSinAnimacion) bicho.PideAnimLibre(std::exchange(libre, kSinAnimacion));
  if (giro != AnimGiro::Ninguno) bicho.PideAnimGiro(giro, parametroGiro);
  // avancePuesto follows what was sent. With the same gait wanted on ten calls in a row, only the
  // first one reaches the creature.
  if (PideAvance() && avance != avancePuesto) bicho.PideAnimAvance(avancePuesto = avance);
  // quitarQuieto forces the request even if nothing changed, and sends whatever quieto holds by
  // now, which may be Ninguno. Without it, Ninguno is never sent.
  if (quitarQuieto || (quieto != AnimQuieto::Ninguno && quieto != quietoPuesto))
    bicho.PideAnimQuieto(quietoPuesto = quieto);
  // Recording Ninguno lets the same gait be requested again later; otherwise the comparison above
  // would hold it back.
  if (quitarAvance) bicho.PideAnimAvance(avancePuesto = AnimAvance::Ninguno);
  if (quitarLibre) bicho.QuitaAnimLibre();
  quitarLibre = quitarGiro = quitarAvance = quitarQuieto = false;
}

// Leaves quietoPuesto and avancePuesto alone, since they tell what the creature was last asked for
// and not what is wanted.
void PeticionAnimacion::Limpia() {
  libre = kSinAnimacion;
  quieto = {}, avance = {}, giro = {};
  quitarLibre = quitarGiro = quitarAvance = quitarQuieto = false;
}

// The values already sent are stored with the wanted ones, so that Aplica goes on comparing
// against the right ones after a load.
void PeticionAnimacion::Serializa(FlujoMemoria& flujo) {
  for (AnimQuieto* cual : {&quieto, &quietoPuesto})
    SerializaIndice(flujo, *cual, AnimQuieto::Preso, "a way of standing");
  for (AnimAvance* cual : {&avance, &avancePuesto})
    SerializaIndice(flujo, *cual, AnimAvance::AndarPreso, "a gait");
  SerializaIndice(flujo, giro, AnimGiro::Marcial180, "a way of turning");
  flujo.Campos(parametroGiro, libre, quitarLibre, quitarGiro, quitarAvance, quitarQuieto);
  // kSinAnimacion is the one value outside the known animations that is accepted.
  if (libre != kSinAnimacion && !EsAnimacion(libre)) flujo.Falla("a walker asks for no known animation");
}
