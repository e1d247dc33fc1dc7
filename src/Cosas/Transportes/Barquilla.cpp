#include "Cosas/Transportes/Barquilla.h"

#include "Base/utils/ElementoNotacion.h"
#include "Base/utils/FlujoMemoria.h"
#include "Base/utils/Informe.h"
#include "Cuerpo/Animadores/Animador.h"
#include "Mundo/Bicho/Motor.h"
#include "Mundo/Mundo.h"
#include "Mundo/Trucos.h"

bool Barquilla::Falta(const char* clave) {
  Informa(Gravedad::Error, "the %s of a lift or a balloon is missing or doesn't read", clave);
  Desactivar();
  return activa = false;
}

bool Barquilla::LeerDefinicion(const ElementoNotacion& d) {
  Comportamiento::LeerDefinicion(d);
  for (const char* clave : {"VEL", "GESTOR_PASAJEROS"})
    if (!d.Tiene(clave)) return Falta(clave);
  receptor = ReceptorImpactos::Crea(d.GetCadena("TIPO_RECEPCION_IMPACTO"));
  if (!receptor) return Falta("TIPO_RECEPCION_IMPACTO");
  if (const ElementoNotacion* impactos = d.GetHijo("RECEPTOR_IMPACTOS")) receptor->LeerDefinicion(*impactos);
  pasajeros.LeerDefinicion(*d.GetHijo("GESTOR_PASAJEROS"));
  return activa = true;
}

bool Barquilla::AsignarDueno(Bicho& bicho) {
  if (!bicho.habitaculo) {
    Informa(Gravedad::Error, "entity %s: it needs a HABITACULO", bicho.token.c_str());
    return false;
  }
  if (!receptor || !Comportamiento::AsignarDueno(bicho)) return false;
  receptor->AsignarDueno(bicho);
  return pasajeros.AsignarDueno(bicho);
}

void Barquilla::QuitarDueno() {
  if (!dueno) return;
  pasajeros.QuitarDueno();
  dueno->tipo = TipoBicho::NULO;
  dueno->datosTipo = nullptr;
  Comportamiento::QuitarDueno();
}

void Barquilla::Serializa(FlujoMemoria& flujo) {
  Comportamiento::Serializa(flujo);
  if (!inicializado) return;
  if (!dueno || !dueno->habitaculo) return flujo.Falla("a lift or a balloon without a cabin");
  flujo.Campo(activa);
  pasajeros.Serializa(flujo, dueno);
  ReceptorImpactos::Serializa(flujo, receptor, *dueno);
  if (!receptor) flujo.Falla("a lift or a balloon that takes no hits");
  if (flujo.Desde(7)) dibujo.Serializa(flujo);
}

void Barquilla::LlevaPasajeros() {
  pasajeros.ColocarPasajeros();
  for (const PasajeroHabitaculo* pasajero : dueno->habitaculo->Pasajeros())
    if (const Animador* animador = pasajero->bicho->animador.get();
        animador && animador->GetAnimacionActual() == ANIM_HERIDO && animador->EstaTerminada())
      pasajero->bicho->QuitaAnimLibre();  // whoever has winced at a hit takes up his pose again
  dibujo.Actualiza(*dueno, pasajeros.EstaVacio());
}

// Those who died in a wreck still have to leave it.
void Barquilla::ProcesarMensaje(CodigoMensaje codigo, ParametroMensaje parametro) {
  if (!activa && codigo != CodigoMensaje::PASAJERO_SALE) return;
  if (pasajeros.ProcesarMensaje(codigo, parametro)) return;
  if (const auto* golpe = parametro.Como<const Golpe>(); golpe && codigo == CodigoMensaje::IMPACTO)
    return RecibeImpacto(*golpe);
  Obedece(codigo, parametro);
}

void Barquilla::RecibeImpacto(const Golpe& golpe) {
  if (trucos.HayInvulnerables() && dueno->GetBando() == Bando::Aliado &&
      dueno->habitaculo->NumPasajerosAliados() > 0)
    return;
  receptor->RecibirImpacto(golpe);
  if (activa && receptor->EstaDestruido()) Destruye();
}

void Barquilla::Destruye() {
  activa = false;
  dueno->habitaculo->MarcaEnUso();
  dueno->habitaculo->SetAdmite(false);
  if (dueno->motor) dueno->motor->Desactiva();
  mundo->DesregistraBicho(*dueno, SELE | VISI);
  dueno->SetBando(Bando::Neutral);
}
