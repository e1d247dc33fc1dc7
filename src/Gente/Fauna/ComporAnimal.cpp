#include "Gente/Fauna/ComporAnimal.h"

#include <utility>

#include "Base/utils/ElementoNotacion.h"
#include "Base/utils/FlujoMemoria.h"
#include "Gente/Fauna/Instinto.h"

bool ComporAnimal::LeerDefinicion(const ElementoNotacion& definicion) {
  if (!Comportamiento::LeerDefinicion(definicion)) return false;
  muerte.LeerDefinicion(false);
  const ElementoNotacion* gestor = definicion.GetHijo("GESTOR_MOVIMIENTO");
  recorrido.Lee(gestor ? gestor->GetHijo("PATRULLAJE") : nullptr);
  return true;
}

bool ComporAnimal::AsignarDueno(Bicho& bicho) {
  if (!Comportamiento::AsignarDueno(bicho)) return false;
  movimiento.AsignarDueno(bicho);
  recorrido.SetBicho(bicho);
  animacion.AsignarDueno(bicho);
  muerte.AsignarDueno(bicho, &movimiento);
  bicho.mascaraInterfaz |= kRasgoBlanco;
  return true;
}

void ComporAnimal::QuitarDueno() {
  movimiento.QuitarDueno();
  Comportamiento::QuitarDueno();
}

void ComporAnimal::Serializa(FlujoMemoria& flujo) {
  Comportamiento::Serializa(flujo);
  if (!inicializado) return;
  if (!dueno) return flujo.Falla("an animal's behaviour without its entity");
  if (!flujo.Guarda()) {
    recorrido.SetBicho(*dueno);
    animacion.AsignarDueno(*dueno);
    muerte.RecuperaDueno(*dueno, &movimiento);
  }
  flujo.Campo(patrullando);
  movimiento.Serializa(flujo, *dueno);
  recorrido.Serializa(flujo);
  animacion.Serializa(flujo);
  muerte.Serializa(flujo);
  SerializaCampos(flujo);
}

void ComporAnimal::SeguirPatrulla() {
  if (!recorrido.TieneRuta()) return movimiento.Parar();
  if (!std::exchange(patrullando, true)) recorrido.Reanuda();
}

void ComporAnimal::DejaPatrulla() {
  if (std::exchange(patrullando, false)) recorrido.Pausa();
}

void ComporAnimal::Para() {
  DejaPatrulla();
  movimiento.Parar();
}

void ComporAnimal::ActualizaMovimiento() {
  movimiento.Actualizar();
  recorrido.Actualiza();
}

// The route would take the halt that a wound brings for the end of a leg, and go on with the next.
const Golpe* ComporAnimal::Encaja(CodigoMensaje codigo, ParametroMensaje parametro) {
  const Golpe* golpe = codigo == CodigoMensaje::IMPACTO ? parametro.Como<const Golpe>() : nullptr;
  if (!golpe) return nullptr;
  DejaPatrulla();
  muerte.RecibirImpacto(*golpe);
  return golpe;
}
