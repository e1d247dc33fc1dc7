#include "Cosas/Armas/ComporBultos.h"

#include "Base/utils/ElementoNotacion.h"
#include "Base/utils/SerializaIndice.h"
#include "Cosas/Armas/Explosion.h"
#include "Cosas/Armas/ObjetosLlevados.h"
#include "Mundo/Bicho/EventosMision.h"
#include "Mundo/Bicho/Impacto.h"
#include "Mundo/Bicho/NombresAnimacion.h"
#include "Mundo/Mundo.h"
#include "Mundo/Suelo/Escenario.h"
#include "Mundo/Suelo/RejillaEscenario.h"

bool ComporBulto::AsignarDueno(Bicho& bicho) {
  if (!ComporObjeto::AsignarDueno(bicho)) return false;
  bicho.SetVisibleEnVisoresSinRegistro(true);
  return true;
}

void ComporBulto::ProcesarMensaje(CodigoMensaje codigo, ParametroMensaje) {
  if (codigo != (transportado ? CodigoMensaje::SOLTADO : CodigoMensaje::RECOGIDO)) return;
  transportado = !transportado;
  if (!transportado) dueno->PideAnimLibre(ANIM_BASE);
  dueno->SetVisibleEnVisoresSinRegistro(!transportado);
}

void ComporBulto::SerializaCampos(FlujoMemoria& flujo) { flujo.Campo(transportado); }

// --- The box ---

void ComporCaja::LeeClaves(const ElementoNotacion& definicion) {
  datos.cerrada = definicion.GetBool("CERRADA", true);
  eventoSeleccionable = EventoDe(definicion.GetCadena("EVENTO_SELECCIONABLE"));
}

bool ComporCaja::AsignarDueno(Bicho& bicho) {
  if (!ComporBulto::AsignarDueno(bicho)) return false;
  if (!datos.cerrada) bicho.mascaraInterfaz |= kRasgoRegistrable;
  return true;
}

void ComporCaja::IniciarEnMundo() {
  if (eventoSeleccionable == EventoMision::Ninguno) return;
  SuscribeBichoAEvento(eventoSeleccionable, *dueno);
  mundo->DesregistraBicho(*dueno, SELE);
}

void ComporCaja::ProcesarMensaje(CodigoMensaje codigo, ParametroMensaje parametro) {
  ComporBulto::ProcesarMensaje(codigo, parametro);
  if (codigo == CodigoMensaje::FUERZA_CAJA) {
    datos.cerrada = false;
    dueno->mascaraInterfaz |= kRasgoRegistrable;
  }
  if (codigo == CodigoMensaje::EVENTO_MISION && eventoSeleccionable != EventoMision::Ninguno &&
      parametro.Evento() == eventoSeleccionable)
    mundo->RegistraBicho(*dueno, SELE);
}

void ComporCaja::SerializaCampos(FlujoMemoria& flujo) {
  ComporBulto::SerializaCampos(flujo);
  flujo.Campos(datos.cerrada, eventoSeleccionable);
}

// --- The barrel ---

void ComporBarril::RestaurarTrasCarga() {
  if (!estallado && !Transportado()) Planta();
}

void ComporBarril::Teletransportado() {
  if (estallado || Transportado()) return;
  Levanta();
  Planta();
}

void ComporBarril::Planta() const {
  if (const Sector* sector = dueno->GetSector()) sector->escenario->Rejilla().RegistraEnCelda(*dueno);
}

void ComporBarril::Levanta() const {
  // It may have been moved.
  for (int i = 0; i < mundo->NumeroEscenarios(); ++i) mundo->GetEscenario(i)->Rejilla().QuitaDeCelda(*dueno);
}

void ComporBarril::ProcesarMensaje(CodigoMensaje codigo, ParametroMensaje parametro) {
  if (estallado) return;
  const bool iba = Transportado();
  ComporBulto::ProcesarMensaje(codigo, parametro);
  if (Transportado() && !iba) {
    dueno->PideAnimLibre(ANIM_LLEV_POR_BREVANE_QUIETO, 0);
    Levanta();
  }
  if (iba && !Transportado()) Planta();

  const Golpe* golpe = codigo == CodigoMensaje::IMPACTO ? parametro.Como<const Golpe>() : nullptr;
  const Bicho* otro = codigo == CodigoMensaje::ATROPELLADO ? parametro.Como<Bicho>() : nullptr;
  if ((golpe && ImpactoDetonaExplosivo(golpe->impacto)) ||
      (otro && otro->motor &&
       (otro->tipoColision == TipoColision::Vehiculo || otro->tipoColision == TipoColision::VehiculoPesado)))
    Estalla();
}

void ComporBarril::Estalla() {
  estallado = true;
  if (Bicho* portador = dueno->GetRemolcador(); portador && portador->remolque)
    portador->remolque->Quita(*dueno);
  Levanta();
  ::Estalla(dueno->GetLugar(), TipoExplosion::Granada, EfectoExplosion::Sencillo, TipoSonido::EXB1, dueno);
  mundo->DesregistraBicho(*dueno, dueno->categorias);
  dueno->estado |= Bicho::kInmuneABalas;
  dueno->clasesRecogida = 0;  // somebody may be on his way to it
  dueno->SetVisible(false);
}

void ComporBarril::SerializaCampos(FlujoMemoria& flujo) {
  ComporBulto::SerializaCampos(flujo);
  flujo.Campo(estallado);
}

// --- The backpack ---

void ComporMochila::LeeClaves(const ElementoNotacion& definicion) {
  datos.propietario = RosterAliados::IndicePorNombre(definicion.GetCadena("PROPIETARIO"));
}

void ComporMochila::SerializaCampos(FlujoMemoria& flujo) {
  SerializaIndice(flujo, datos.propietario, Rol::Chusma, "a role");
}
