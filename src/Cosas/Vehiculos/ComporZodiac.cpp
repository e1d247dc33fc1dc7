#include "Cosas/Vehiculos/ComporZodiac.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "Base/utils/ElementoNotacion.h"
#include "Base/utils/SerializaIndice.h"
#include "Mundo/Bicho/Marcas.h"
#include "Mundo/Bicho/Motor.h"

namespace {

constexpr CodigoMensaje kBoteCerrado{109};  // nobody may get in any more

}  // namespace

bool ComporZodiac::LeerDefinicion(const ElementoNotacion& d) {
  ritmoRapido = d.GetReal("AVANCE_ANIM_A_TODA_PASTILLA", 1.5f);
  subidaAgua = d.GetReal("VEL_ALTURA_AGUA_HUNDIENDOSE", 0.4f);
  subidaAncla = d.GetReal("VEL_Z_POR_REF_HUNDIENDOSE", 0.4f);
  cogible = !d.GetBool("NO_COGIBLE");
  return ComporBarca::LeerDefinicion(d);
}

bool ComporZodiac::AsignarDueno(Bicho& bicho) {
  if (!ComporBarca::AsignarDueno(bicho)) return false;
  PublicaSiVacia();
  return true;
}

void ComporZodiac::Serializa(FlujoMemoria& flujo) {
  ComporBarca::Serializa(flujo);
  if (!Inicializado()) return;
  for (Boga* boga : {&pedida, &mostrada}) SerializaIndice(flujo, *boga, Boga::Ninguna, "a way of rowing");
  flujo.Campos(ritmoRapido, cogible, nivelAgua, subidaAgua, subidaAncla, ancla);
}

void ComporZodiac::PublicaSiVacia() const {
  dueno->clasesRecogida &= ~kRecogidaBote;
  if (vivo && cogible && dueno->habitaculo->NumPasajeros() == 0) dueno->clasesRecogida |= kRecogidaBote;
}

// --- The tick ---

void ComporZodiac::Actualizar() {
  ComporBarca::Actualizar();
  if (dueno->motor && std::abs(EnGrados(dueno->motor->GetAngulo())) > 0.5f) descriptor.enMovimiento = true;
  PublicaSiVacia();
}

// On the spot it goes by the side that it turns to.
ComporZodiac::Boga ComporZodiac::BogaDelMotor() const {
  const float factor = dueno->motor->GetFactorVelocidad();
  const auto timon = static_cast<int32_t>(dueno->motor->GetVelocidadGiro());
  if (factor == 0 && timon == 0) return Boga::Ninguna;
  return (factor != 0 ? factor < 0 : timon < 0) ? Boga::Atras : Boga::Avante;
}

void ComporZodiac::Rema(bool atras) {
  marchaAtras = atras;
  AnimaConductor(atras, estados.EnMarcha() && estados.GetEstado() != ST_MOVIENDOSE ? ritmoRapido : 1);
}

void ComporZodiac::Descansa() {
  mostrada = Boga::Ninguna;
  const PasajeroHabitaculo* remero = dueno->habitaculo->GetConductor();
  if (!remero) return;
  estados.SetEstado(ST_RALENTI);
  peticion.pendiente = false;
  if (remero->bicho && remero->plaza->pintable) remero->bicho->PideAnimLibre(remero->plaza->animDentro);
}

void ComporZodiac::SigueAlMotor() {
  if (Parado()) {
    if (estados.EnMarcha()) Descansa();
  } else if (!estados.EnMarcha()) {
    if (std::exchange(mostrada, pedida) != pedida) Rema(false);
  } else if (const Boga boga = BogaDelMotor(); pedida != Boga::RecienOrdenada && boga != mostrada) {
    mostrada = boga;
    Rema(boga == Boga::Atras);
  }
  pedida = pedida == Boga::RecienOrdenada ? Boga::TrasOrden : Boga::Ninguna;
}

void ComporZodiac::ActualizaRestos() {
  ComporBarca::ActualizaRestos();
  if (!hundiendose) return;
  dueno->SetModoRecorte(mates::AEntero(nivelAgua + 0.5f));
  dueno->FijaPuntoInicioAnim(ancla);
  nivelAgua += subidaAgua;
  ancla.z += subidaAncla;
}

// --- Messages ---

void ComporZodiac::ProcesarMensaje(CodigoMensaje codigo, ParametroMensaje parametro) {
  using enum CodigoMensaje;
  if (codigo == CONDUCTOR_ASIGNADO || codigo == CONDUCTOR_BAJA) return;  // it has no engine to start
  ComporBarca::ProcesarMensaje(codigo, parametro);
  PublicaSiVacia();
  if (!vivo) return;
  if (codigo == SACADO_DE_CONTENEDOR) {
    estados.SetEstado(ST_INFLANDO);
    dueno->habitaculo->SetAdmite(true);
  } else if (codigo == METIDO_EN_CONTENEDOR || codigo == kBoteCerrado) {
    if (codigo != kBoteCerrado && estados.GetEstado() != ST_INACTIVO) estados.SetEstado(ST_DESINFLANDO);
    dueno->habitaculo->SetAdmite(false);
  }
}

void ComporZodiac::Destruye() {
  ComporBarca::Destruye();
  nivelAgua = subidaAgua;
  ancla = dueno->GetPosicion() + Vector3{0, 0, subidaAncla};
}

void ComporZodiac::ConduceAPunto(const DestinoVehiculo& destino) {
  ComporBarca::ConduceAPunto(destino);
  pedida = Boga::RecienOrdenada;
}

void ComporZodiac::DejaDeConducir() {
  nivel = 0;
  Descansa();
}

void ComporZodiac::SigueRuta(MarchaRuta marcha) {
  ComporBarca::SigueRuta(marcha);
  if (marcha == MarchaRuta::Pausa) atrasEnPausa = BogaDelMotor() == Boga::Atras;
  if (marcha == MarchaRuta::Reanuda) Rema(atrasEnPausa);
}

// It has two speeds, and a turning key alone sets it going.
void ComporZodiac::ConduceSegunTeclado(const TeclasVehiculo& teclas) {
  nivel = teclas.rapido ? 1 : teclas.muyRapido ? 2 : 0;
  const bool avanza = teclas.avanza != teclas.retrocede;
  if (avanza || teclas.izquierda != teclas.derecha) {
    pedida = (avanza ? teclas.avanza : teclas.izquierda) ? Boga::Avante : Boga::Atras;
    PideMarcha(teclas);
  }
  dueno->motor->AplicaControles(Controles(teclas) | (nivel > 0 ? uint32_t{Motor::kCorrer} : 0));
}
