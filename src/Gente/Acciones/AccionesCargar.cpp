#include "Gente/Acciones/AccionesCargar.h"

#include "Base/utils/SerializaIndice.h"
#include "Cosas/Armas/ObjetosLlevados.h"
#include "Cosas/Armas/SitioJunto.h"
#include "Cosas/Escondites/ComporEscondite.h"
#include "Cuerpo/Habitaculos/UsaHabitaculo.h"
#include "Cuerpo/Peaton/MotorPeaton.h"
#include "Gente/Acciones/AccionesAndar.h"
#include "Gente/Acciones/AccionesDecorado.h"
#include "Gente/Acciones/AccionesObjetos.h"
#include "Gente/Equipo/ComporUsuario.h"
#include "Mundo/Bicho/DatosEscala.h"
#include "Mundo/Bicho/DatosObjeto.h"
#include "Mundo/Caminos/Transitabilidad.h"
#include "Mundo/Mundo.h"

namespace {

using enum VerboOrden;

constexpr FilaActuar kLlevarMuerto{
    .accion = {.id = IdAccion::LlevarMuerto, .clasesRecogibles = kRecogidaCuerpo, .persistente = true},
    .gestos = FilaActuar::De(ANIM_COGER)};
constexpr FilaActuar kTransportar{
    .accion = {.id = IdAccion::TransportaObjeto, .clasesRecogibles = kRecogidaBulto, .persistente = true},
    .gestos = FilaActuar::De(ANIM_COGER_CAJA)};

bool SeTira(VerboOrden verbo) {
  return verbo == TIRA_MUERTO || verbo == TIRA_MUERTO_A_POS || verbo == ENTIERRA_MUERTO;
}

// What he does with the load on his back. For anything else he puts it down first.
bool VaConCarga(VerboOrden verbo) {
  return SeTira(verbo) || verbo == VETE_A_PUNTO || verbo == DEJA_DE_IR || verbo == USA_TRANSFER ||
         verbo == ABRE_CIERRA_PUERTA_INTERIOR || verbo == AVANZA_SEGUN_PAD;
}

bool RecibeCuerpos(const Bicho& sitio) {
  return sitio.tipo == TipoBicho::VENTANA || sitio.tipo == TipoBicho::ACCESOESCALA ||
         (sitio.clasesUso & kUsoAdmiteCuerpo);
}

TipoCarga TipoDe(const Bicho& carga) {
  using enum TipoCarga;
  return carga.tipo == TipoBicho::BARRIL ? Bidon : carga.clasesRecogida & kRecogidaBulto ? Caja : Cuerpo;
}

}  // namespace

AULlevarMuerto::AULlevarMuerto() : AccionCargar(kLlevarMuerto, ANIM_SOLTAR) {}

AUTransportaObjeto::AUTransportaObjeto() : AccionCargar(kTransportar, ANIM_DEJAR_CAJA) {}

Bicho* AccionCargar::Carga() const { return Actor().remolque ? Actor().remolque->Primero() : nullptr; }

bool AccionCargar::PuedeCargar(const Bicho* objetivo) const {
  return objetivo && (objetivo->clasesRecogida & clases) && !objetivo->GetRemolcador() && Actor().remolque &&
         !Carga() && PeatonDe(Actor());
}

void AccionCargar::Empieza() {
  if (!PuedeCargar(Objetivo())) return;
  paso = compor->GetAgachado() == Postura::Agachado ? Paso::Levantandose : Paso::Cogiendo;
  if (paso == Paso::Cogiendo) return AccionActuar::Empieza();
  EntraSi(compor->CambiarPostura(Postura::Normal), Fase::Esperando);
}

void AccionCargar::HazEfecto(Bicho& objetivo) {
  if (!PuedeCargar(&objetivo)) return;
  if (objetivo.GetTransporte() && objetivo.usaHabitaculo)
    objetivo.usaHabitaculo->HacerAccionPredefinida(SalidaPredefinida::Andando, false);
  if (!Actor().remolque->Coge(objetivo)) return;
  paso = Paso::Alzando;
  orden = compor->SacaPendiente();
  objetivo.Mensaje(CodigoMensaje::RECOGIDO, Actor());
  if (clases & kRecogidaCuerpo) objetivo.PideAnimLibre(ANIM_LLEV_POR_BREVANE_QUIETO);
}

void AccionCargar::EchaAAndar() {
  compor->PararAnimacion();
  PeatonDe(Actor())->PasaALlevarObjeto(TipoDe(*Carga()));
  Entra(Fase::Mantenida);
  Obedece();
}

void AccionCargar::Actualizar() {
  const bool seMueve = compor->GetEstadoMovimiento() == EstadoMovimiento::EnMarcha;
  if (paso == Paso::Cogiendo) return AccionActuar::Actualizar();
  if (paso == Paso::Dejando) return SigueDejando();
  if (paso == Paso::Levantandose) {
    if (seMueve) return;
    Acaba();
    if (compor->GetAgachado() == Postura::Normal) Empieza();
  } else if (!Carga() || !PeatonDe(Actor())) {
    AccionFases::Terminar(MotivoFin::OtraOrden);
  } else if (!(Carga()->clasesRecogida & clases)) {  // he has come round
    orden = {};
    EmpiezaADejar();
  } else if (paso == Paso::Alzando && !compor->GetAnimacion().EnMarcha()) {
    EchaAAndar();
  } else if (paso == Paso::YendoADejar && !seMueve) {
    if (compor->GetEstadoMovimiento() == EstadoMovimiento::Completado)
      EmpiezaADejar();
    else if (PrimeraVez())
      VeADejar();
    else
      paso = Paso::Llevando;
  } else if (paso == Paso::YendoAPuerta && !seMueve) {
    if (compor->GetEstadoMovimiento() == EstadoMovimiento::Completado && Objetivo())
      AbreOCierraPuerta(*Objetivo(), Actor());
    paso = Paso::Llevando;
  } else if (paso == Paso::Llevando && !seMueve && PrimeraVez()) {  // as without a load
    if (compor->GetEstadoMovimiento() == EstadoMovimiento::Fallido && orden.verbo == VETE_A_PUNTO && Punto())
      VeHacia(*compor, *Punto(), false);
  }
}

bool AccionCargar::ProcesarOrden(const Orden& nueva) {
  if (paso < Paso::Alzando) return AccionActuar::ProcesarOrden(nueva);
  if (paso == Paso::Dejando || !VaConCarga(nueva.verbo) || !Carga() || !PeatonDe(Actor()))
    return nueva.verbo == DEJA_DE_IR;
  // The second half of a double click would shut the door that the first has opened.
  if (paso == Paso::Llevando && nueva.modificador && nueva.verbo != AVANZA_SEGUN_PAD &&
      MismoEncargo(orden, nueva))
    return true;
  orden = nueva;
  if (paso != Paso::Alzando) Obedece();  // else as soon as the load is up
  return true;
}

bool AccionCargar::HaceEsperar(VerboOrden verbo) const { return !EsInterrumpible() && VaConCarga(verbo); }

void AccionCargar::Obedece() {
  paso = Paso::Llevando;
  ticks = 0;
  if (SeTira(orden.verbo)) return VeADejar();
  if (SigueLaPalanca(*compor, orden)) return;
  if (orden.verbo == DEJA_DE_IR) {
    compor->DetenerMovimiento();
    return;
  }
  if (Punto()) {
    if (!VeHacia(*compor, *Punto(), false)) compor->SeNiega(orden);
    return;
  }
  if (!Objetivo()) return;
  if (orden.verbo == USA_TRANSFER)
    compor->UsarTransfer(*Objetivo(), false);
  else if (orden.verbo == ABRE_CIERRA_PUERTA_INTERIOR && compor->IrAPuntoManejo(*Objetivo(), false))
    paso = Paso::YendoAPuerta;
}

// Without a place to take it to he puts it down where he is, and so he does beside the water if no way leads
// to where it was pointed at.
void AccionCargar::VeADejar() {
  bool va = false;
  if (Objetivo() && RecibeCuerpos(*Objetivo())) {
    va = compor->IrAPuntoManejo(*Objetivo(), false);
  } else if (Punto() && Punto()->sector) {
    const auto orilla =
        CorrigePosicionEnSectorPisable(*Punto(), Actor(), Movilidad::Aliado, compor->Camina(false).flags);
    va = compor->IrAPos(orilla.value_or(*Punto()), false);
  } else {
    return EmpiezaADejar();
  }
  if (va)
    paso = Paso::YendoADejar;
  else if (orden.verbo == TIRA_MUERTO_A_POS && BuscaPosLibreJuntoABicho(Actor(), *Carga(), true))
    EmpiezaADejar();
  else
    compor->SeNiega(orden);
}

void AccionCargar::EmpiezaADejar() {
  compor->PararMovimiento();
  compor->LanzarAnimacion(orden.verbo == ENTIERRA_MUERTO ? ANIM_ENTERRARSE : alDejar);
  paso = Paso::Dejando;
  Entra(Fase::Actuando);
}

void AccionCargar::SigueDejando() {
  if (fase == Fase::Saliendo) {
    if (!compor->GetAnimacion().EnMarcha()) AccionFases::Terminar(MotivoFin::OtraOrden);
  } else if (TocaEfecto()) {
    Entra(Fase::Saliendo);
    Suelta(true);
  } else {
    ++ticks;
  }
}

void AccionCargar::Suelta(bool comoDiceLaOrden) {
  Bicho& actor = Actor();
  if (MotorPeaton* peaton = PeatonDe(actor); peaton && !(actor.estado & Bicho::kFueraDeJuego))
    peaton->PasaADePie();
  Bicho* carga = Carga();
  if (!carga) return;
  const bool alAgua = comoDiceLaOrden && orden.verbo == TIRA_MUERTO_A_POS && Punto();
  auto sitio = BuscaPosLibreJuntoABicho(actor, *carga, alAgua);
  const auto* acceso = comoDiceLaOrden && Objetivo() ? Objetivo()->Datos<DatosAccesoEscala>() : nullptr;
  if (acceso && acceso->subida)  // nothing is thrown up a ladder
    if (const PosicionMundo abajo = LugarTrasPaso(*Objetivo()); abajo.sector) sitio = abajo;
  if (!actor.remolque->Suelta(*carga, sitio.value_or(actor.GetLugar()))) return;
  if (carga->motor) carga->MueveA(carga->GetLugar(), carga->GetAngulo(), false);
  carga->Mensaje(CodigoMensaje::SOLTADO, actor);
  if (!comoDiceLaOrden) return;
  if (orden.verbo == ENTIERRA_MUERTO) {
    mundo->DesregistraBicho(*carga, carga->categorias);
    carga->SetVisible(false);
  } else if (Bicho* hueco = Objetivo(); hueco && hueco->tipo == TipoBicho::VENTANA) {
    if (MotorPeaton* cuerpo = PeatonDe(*carga)) cuerpo->ArrojaPorVentana(*hueco);
  } else if (hueco && RecibeCuerpos(*hueco) && hueco->Datos<Escondite>()) {
    hueco->Mensaje(CodigoMensaje::ESCONDE_EN, *carga);  // full, it leaves the body lying beside it
  }
}

void AccionCargar::Terminar(MotivoFin motivo) {
  const bool conCalma = motivo == MotivoFin::OtraOrden && EstaEnCurso() && Carga();
  if (!conCalma) return AccionFases::Terminar(motivo);
  if (paso == Paso::Dejando) return;
  orden = {};
  EmpiezaADejar();
}

void AccionCargar::Deshace() {
  if (paso < Paso::Alzando) return AccionActuar::Deshace();
  if (paso != Paso::Dejando || fase != Fase::Saliendo) Suelta(false);
  compor->PararAnimacion();
  compor->SetEnAccion(false);
}

void AccionCargar::ActualizaEstadoDueno(EstadoPersonaje& estado) const {
  if (Actor().remolque) AccionActuar::ActualizaEstadoDueno(estado);
  if (!EstaEnCurso() || !Carga()) return;
  estado.bichoCargado = Carga();
  if (clases & kRecogidaCuerpo) estado.clasesUsables |= kUsoAdmiteCuerpo;
}

void AccionCargar::Serializa(FlujoMemoria& flujo) {
  AccionActuar::Serializa(flujo);
  SerializaIndice(flujo, paso, Paso::Dejando, "a step of carrying");
}
