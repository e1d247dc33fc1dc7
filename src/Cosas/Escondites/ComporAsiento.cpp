#include "Cosas/Escondites/ComporAsiento.h"

#include "Base/utils/ElementoNotacion.h"
#include "Base/utils/Informe.h"
#include "Cuerpo/Habitaculos/MarcoLocal.h"
#include "Cuerpo/Habitaculos/UsaHabitaculo.h"
#include "Mundo/Mundo.h"
#include "Mundo/Suelo/Volumen.h"
#include "Mundo/Trucos.h"

bool Asiento::Lee(const ElementoNotacion& definicion) {
  const ElementoNotacion* animaciones = definicion.GetHijo("GESTOR_ANIMACIONES");
  const ElementoNotacion* gestor = definicion.GetHijo("GESTOR_PASAJEROS");
  if (!animaciones || !gestor) {
    Informa(Gravedad::Error, "a seat needs GESTOR_ANIMACIONES and GESTOR_PASAJEROS");
    return false;
  }
  flotante = animaciones->GetBool("FLOTANTE");
  pasajeros.LeerDefinicion(*gestor);
  soloUnaVez = definicion.GetBool("SOLO_USABLE_UNA_VEZ");
  receptor = ReceptorImpactos::Crea(definicion.GetCadena("TIPO_RECEPCION_IMPACTO"));
  if (const ElementoNotacion* suya = definicion.GetHijo("RECEPTOR_IMPACTOS"); suya && receptor)
    receptor->LeerDefinicion(*suya);
  return true;
}

void Asiento::Vincula(Bicho& bicho) {
  dueno = &bicho;
  if (receptor) receptor->AsignarDueno(bicho);
  if (!pasajeros.AsignarDueno(bicho))
    Informa(Gravedad::Error, "entity %s: nobody can sit on a seat without HABITACULO", bicho.token.c_str());
  bicho.SetVisibleEnVisoresSinRegistro(true);
}

void Asiento::Coloca(const PasajeroHabitaculo& pasajero) const {
  const PlazaHabitaculo& plaza = *pasajero.plaza;
  Vector3 punto = PuntoLocalAMundoDeBicho(plaza.posDentro, *dueno);
  if (flotante) punto.z = dueno->GetPosicion().z;
  pasajero.bicho->Coloca(dueno->GetEscenario(), LugarAlcanzado(*dueno, punto));
  pasajero.bicho->SetAnguloMarcado(dueno->GetAngulo() + plaza.angDentro);
}

void Asiento::Actualizar() {
  if (!dueno || !dueno->habitaculo) return;
  pasajeros.ColocarPasajeros();
  for (const PasajeroHabitaculo* pasajero : dueno->habitaculo->Pasajeros()) {
    if (pasajero->entrando) continue;
    Coloca(*pasajero);
    // A passenger's posture leaves him no height, but one who sits in plain view must be clickable.
    constexpr float kRadioSentado = 10, kAlturaSentado = 40;
    Bicho& sentado = *pasajero->bicho;
    if (!pasajero->plaza->pintable || pasajeros.VanTumbados() || !sentado.forma) continue;
    sentado.forma->altura = kAlturaSentado;
    sentado.SetZonaSeleccionCilindro(kRadioSentado, kAlturaSentado);
  }
}

bool Asiento::Invulnerable() const {
  return trucos.HayProtasInvulnerables() && dueno->GetBando() == Bando::Aliado &&
         (!dueno->habitaculo || dueno->habitaculo->NumPasajerosAliados() > 0);
}

void Asiento::ProcesarMensaje(CodigoMensaje codigo, ParametroMensaje parametro) {
  if (!dueno) return;
  if (const auto* golpe = parametro.Como<const Golpe>(); golpe && codigo == CodigoMensaje::IMPACTO) {
    if (receptor && !Invulnerable()) receptor->RecibirImpacto(*golpe);
    return;
  }
  const auto* entrada = parametro.Como<const EntradaPasajero>();
  if (entrada && codigo != CodigoMensaje::PASAJERO_RESTAURADO) {
    Coloca(entrada->pasajero);
    Bicho& quien = *entrada->pasajero.bicho;
    quien.SetVistaActiva(true);
    quien.SetOidoActivo(true);
    if (UsaHabitaculo* uso = quien.usaHabitaculo.get())
      uso->RestaurarEnMundo(noChocableDentro ? uint16_t{CHOC} : uint16_t{0});
    if (soloUnaVez) dueno->habitaculo->SetAdmite(false);
  }
  pasajeros.ProcesarMensaje(codigo, parametro);
}

void Asiento::Serializa(FlujoMemoria& flujo, Bicho* bicho) {
  if (!bicho) return flujo.Falla("a seat without its entity");
  dueno = bicho;
  flujo.Campos(soloUnaVez, noChocableDentro, flotante);
  pasajeros.Serializa(flujo, bicho);
  ReceptorImpactos::Serializa(flujo, receptor, *bicho);
}

// --- The plain one ---

bool ComporAsiento::Lee(const ElementoNotacion& definicion) {
  asiento.noChocableDentro = definicion.GetBool("NO_CHOCABLE_DENTRO");
  datos.acercamientoPorLaEspalda = definicion.GetBool("ACERCAMIENTO_POR_LA_ESPALDA");
  return asiento.Lee(definicion);
}

void ComporAsiento::IniciarEnMundo() {
  if (dueno->habitaculo && !dueno->habitaculo->permiteAliados) mundo->DesregistraBicho(*dueno, SELE);
}

void ComporAsiento::SerializaCampos(FlujoMemoria& flujo) {
  flujo.Campo(datos.acercamientoPorLaEspalda);
  asiento.Serializa(flujo, dueno);
}

// --- The one to hide under ---

bool ComporAsientoEscondite::Lee(const ElementoNotacion& definicion) {
  datos.Lee(definicion);
  return asiento.Lee(definicion);
}

void ComporAsientoEscondite::Vincula() {
  datos.Vincula();
  asiento.Vincula(*dueno);
}

void ComporAsientoEscondite::IniciarEnMundo() {
  if (dueno->zonaSeleccion)
    dueno->zonaSeleccion->PonPosicion(dueno->GetPosicion(), dueno->forma ? dueno->forma->altura : 0);
}

void ComporAsientoEscondite::Actualizar() {
  datos.Actualizar();
  asiento.Actualizar();
}

void ComporAsientoEscondite::ProcesarMensaje(CodigoMensaje codigo, ParametroMensaje parametro) {
  datos.ProcesarMensaje(codigo, parametro);
  asiento.ProcesarMensaje(codigo, parametro);
}

void ComporAsientoEscondite::SerializaCampos(FlujoMemoria& flujo) {
  datos.Serializa(flujo);
  asiento.Serializa(flujo, dueno);
}
