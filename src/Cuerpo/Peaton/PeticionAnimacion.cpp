#include "Cuerpo/Peaton/PeticionAnimacion.h"

#include <utility>

#include "Cuerpo/Animadores/Animador.h"
#include "Cuerpo/Peaton/Calculos.h"
#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Bicho/DummyBicho.h"

// New requests come before withdrawals, so that the animator never falls back to a weaker level in between.
void PeticionAnimacion::Aplica(Bicho& bicho) {
  const DummyBicho* doble = bicho.dummy && bicho.dummy->Activo() ? bicho.dummy.get() : nullptr;
  const auto pide = [&](auto peticion) {
    for (Animador* animador : {bicho.animador.get(), doble ? doble->animador.get() : nullptr})
      if (animador) peticion(*animador);
  };
  const auto pideAvance = [&] { pide([this](Animador& a) { a.PideAnimAvance(avancePuesto); }); };

  if (quitarGiro) pide([](Animador& a) { a.PideAnimGiro(AnimGiro::Ninguno, 0); });
  if (const IdAnimacion nueva = std::exchange(libre, kSinAnimacion); nueva != kSinAnimacion)
    pide([nueva](Animador& a) { a.PideAnimLibre(nueva, -1, 1); });
  if (giro != AnimGiro::Ninguno) pide([this](Animador& a) { a.PideAnimGiro(giro, parametroGiro); });
  if (PideAvance() && avance != avancePuesto) avancePuesto = avance, pideAvance();
  if (quitarQuieto || (quieto != AnimQuieto::Ninguno && quieto != quietoPuesto)) {
    quietoPuesto = quieto;
    pide([this](Animador& a) { a.PideAnimQuieto(quietoPuesto); });
  }
  if (quitarAvance) avancePuesto = AnimAvance::Ninguno, pideAvance();
  if (quitarLibre) pide([](Animador& a) { a.QuitaAnimLibre(); });
  quitarLibre = quitarGiro = quitarAvance = quitarQuieto = false;
}

void PeticionAnimacion::Limpia() {
  libre = kSinAnimacion;
  quieto = {}, avance = {}, giro = {};
  quitarLibre = quitarGiro = quitarAvance = quitarQuieto = false;
}

void PeticionAnimacion::Serializa(FlujoMemoria& flujo) {
  for (AnimQuieto* cual : {&quieto, &quietoPuesto})
    SerializaIndice(flujo, *cual, AnimQuieto::Preso, "a way of standing");
  for (AnimAvance* cual : {&avance, &avancePuesto})
    SerializaIndice(flujo, *cual, AnimAvance::AndarPreso, "a gait");
  SerializaIndice(flujo, giro, AnimGiro::Marcial180, "a way of turning");
  flujo.Campos(parametroGiro, libre, quitarLibre, quitarGiro, quitarAvance, quitarQuieto);
  if (libre != kSinAnimacion && !EsAnimacion(libre)) flujo.Falla("a walker asks for no known animation");
}
