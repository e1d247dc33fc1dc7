// What is heard and seen when a body comes down on the ground or in the water.
#include "Cuerpo/Escena/EfectoEscena.h"
#include "Cuerpo/Peaton/Calculos.h"
#include "Cuerpo/Ruidos/Ruidos.h"
#include "Mundo/Mundo.h"

namespace {

constexpr float kVolumen = 0.75f;

}  // namespace

void MotorPeaton::PrecargaSonidos() {
  for (const TipoSonido tipo : {TipoSonido::ZAMB, TipoSonido::SAHI, TipoSonido::NDR4})
    PrecargaSonidoFisico(tipo);
}

void MotorPeaton::SuenaGolpe() {
  const bool vadea = dueno->GetSector()->suelo == TipoSuelo::Orilla;
  LanzaSonidoFisico(vadea ? TipoSonido::NDR4 : TipoSonido::SAHI, *dueno, kVolumen, CategoriaSonidoDe(*dueno));
}

// Soldiers don't turn round for each other's.
void MotorPeaton::Salpica() {
  LanzaSonidoFisico(TipoSonido::ZAMB, *dueno, kVolumen, CategoriaSonidoDe(*dueno));
  if (dueno->GetBando() != Bando::Aleman) EmiteRuido(TipoRuido::CHP2, dueno->GetLugar(), dueno);
  PintaSalpicadura();
}

void MotorPeaton::PintaSalpicadura() { CreaSalpicadura(dueno->GetEscenario(), dueno->GetPosicion()); }
