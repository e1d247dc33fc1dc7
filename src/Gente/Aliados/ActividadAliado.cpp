#include "Gente/Aliados/ActividadAliado.h"

#include "Base/utils/FlujoMemoria.h"
#include "Gente/Aliados/ComporAliadoScript.h"
#include "Mundo/Bicho/Bicho.h"

ActividadAliado::ActividadAliado(ComporAliadoScript& a)
    : aliado(a),
      dueno(*a.Dueno()),
      movimiento(a.movimiento),
      vigilador(a.vigilador),
      disparador(a.disparador) {}

void ActividadAliado::Serializa(FlujoMemoria& flujo) {
  ::Serializa(flujo, encargo.orden);
  encargo.objetivo.Serializa(flujo);
  flujo.Campos(paso, cuenta);
}

ObjetivoAliado ActividadAliado::Amenaza() const {
  const ObjetivoAliado& objetivo = aliado.elector.GetObjetivo();
  return aliado.PuedeAtacar() && (objetivo.EsEnemigo() || objetivo.EsLugar()) ? objetivo : ObjetivoAliado{};
}

bool ActividadAliado::Responde() {
  using enum IdActividadAliado;
  if (aliado.elector.soloCadaveres && aliado.elector.GetObjetivo().tipo == ObjetivoAliado::Tipo::Criatura) {
    aliado.Empezar(Huida);
    return true;
  }
  const ObjetivoAliado amenaza = Amenaza();
  if (amenaza.tipo == ObjetivoAliado::Tipo::Ninguno) return false;
  aliado.Empezar(amenaza.EsLugar() ? HaciaAtacante : Combate, {.objetivo = amenaza});
  return true;
}

void ActividadAliado::Reproduce(int32_t nuevo, IdAnimacion id, int32_t ticksDeMas) {
  aliado.animacion.Lanzar(id);
  Entra(nuevo, dueno.NumFramesAnim(id) + ticksDeMas);
}
