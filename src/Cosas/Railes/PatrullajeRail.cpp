#include "Cosas/Railes/PatrullajeRail.h"

#include <utility>

#include "Base/utils/ElementoNotacion.h"
#include "Base/utils/SerializaIndice.h"
#include "Cosas/Railes/MotorRailes.h"
#include "Cosas/Railes/RedRailes.h"
#include "Cosas/Railes/Tripulacion.h"
#include "Cosas/Vehiculos/DescriptorVehiculo.h"
#include "Cuerpo/Habitaculos/Habitaculo.h"
#include "Mundo/Bicho/EventosMision.h"
#include "Mundo/Mundo.h"

void PatrullajeRail::Lee(const ElementoNotacion* definicion) {
  const ElementoNotacion* recorrido = definicion ? definicion->GetHijo("RECPATRULLA_RAIL") : nullptr;
  estado = recorrido && guiones.Lee(*recorrido) ? Estado::Listo : Estado::Acabado;
  marchaAtras = !recorrido || !recorrido->GetBool("NO_MARCHA_ATRAS");
}

void PatrullajeRail::Serializa(FlujoMemoria& flujo) {
  SerializaIndice(flujo, estado, Estado::EnEvento, "a state of a route script");
  guiones.Serializa(flujo);
  flujo.Campos(conTorreta, pausado, marchaAtras, esperaTorreta, eventoLlegado, cuentaAtras);
  apuntador.Serializa(flujo);
  seguidor.Serializa(flujo);
  if (estado > Estado::Acabado && !guiones.Orden()) flujo.Falla("a route script at work on no order");
}

void PatrullajeRail::AsignaConductor(Bicho& conductor) {
  Bicho* vehiculo = conductor.GetTransporte();
  seguidor.AsignaVehiculo(vehiculo);
  apuntador.Inicia(vehiculo);
  apuntador.RecuerdaAngulo();
  if (vehiculo) PonEnRailes(*vehiculo);
  for (const GuionRutaVehiculo& guion : guiones.Todos())
    for (const OrdenGuionRuta& orden : guion.ordenes)
      if (orden.tipo == OrdenGuionRuta::Tipo::EsperaEvento) SuscribeBichoAEvento(orden.evento, conductor);
}

void PatrullajeRail::NotificaMensaje(CodigoMensaje codigo, ParametroMensaje parametro) {
  if (codigo == CodigoMensaje::EVENTO_MISION && estado == Estado::EnEvento && guiones.Orden() &&
      parametro.Evento() == guiones.Orden()->evento)
    eventoLlegado = true;
}

// --- Orders ---

void PatrullajeRail::EjecutaGuion(std::string_view nombre) {
  if (!guiones.SeleccionaPorNombre(nombre)) return;
  otroGuion = true;
  Ejecuta();
}

void PatrullajeRail::Sigue() {
  guiones.Avanza();
  Ejecuta();
}

// A script that goes round without ever taking time is made to after a round.
void PatrullajeRail::Ejecuta() {
  if (std::exchange(ejecutando, true)) return;
  for (size_t hechas = 1; guiones.Orden(); ++hechas) {
    otroGuion = false;
    if (Empieza(*guiones.Orden())) break;
    if (hechas > guiones.Actual().ordenes.size() && guiones.Orden()) {
      Aguarda(0);
      break;
    }
    if (!otroGuion) guiones.Avanza();
  }
  ejecutando = false;
  if (guiones.Orden()) return;
  estado = Estado::Acabado;
  seguidor.Anuncia(MarchaRuta::Parada);
}

bool PatrullajeRail::Empieza(const OrdenGuionRuta& orden) {
  using enum OrdenGuionRuta::Tipo;
  switch (orden.tipo) {
    case SigueArista:
      if (!seguidor.IrAArista(AristaDeEscenario(guiones.Actual().escenario, orden.arista), orden.lambda,
                              guiones.Actual().velocidades[orden.marcha], marchaAtras))
        return false;
      seguidor.Anuncia(static_cast<MarchaRuta>(orden.marcha));
      esperaTorreta = conTorreta && orden.torreta != OrdenGuionRuta::Torreta::Quieta;
      if (esperaTorreta) Encara(orden);
      estado = Estado::EnArista;
      return true;
    case Espera:
      seguidor.Anuncia(MarchaRuta::Parada);
      Aguarda(orden.ticks);
      return true;
    case EncaraTorreta:
    case Dispara:
      if (!conTorreta) return false;
      Encara(orden);
      estado = orden.tipo == Dispara ? Estado::Apuntando : Estado::Encarando;
      return true;
    case EsperaEvento:
      eventoLlegado = false;
      estado = Estado::EnEvento;
      return true;
    case LanzaEvento:
      Aguarda(0);  // should the event halt its own driver, he goes on from here
      ::LanzaEvento(orden.evento);
      return pausado && !otroGuion;
    default: return false;
  }
}

void PatrullajeRail::Encara(const OrdenGuionRuta& orden) {
  if (orden.torreta == OrdenGuionRuta::Torreta::Punto) return apuntador.ApuntaAPunto(orden.punto);
  if (orden.torreta == OrdenGuionRuta::Torreta::AnguloMundo) return apuntador.GiraAAnguloMundo(orden.angulo);
  apuntador.GiraAAnguloLocal(orden.angulo);
}

void PatrullajeRail::Aguarda(int32_t ticks) {
  cuentaAtras = ticks;
  estado = Estado::Esperando;
}

// --- The tick ---

void PatrullajeRail::Actualiza() {
  seguidor.Actualiza();
  if (!pausado) Paso();
  apuntador.Actualiza();
}

void PatrullajeRail::Paso() {
  switch (estado) {
    case Estado::EnArista:
      esperaTorreta = esperaTorreta && apuntador.Girando();
      if (seguidor.HaAcabado() && !esperaTorreta) Sigue();
      break;
    case Estado::Esperando:
      if (cuentaAtras <= 0) Sigue();
      if (cuentaAtras > 0) --cuentaAtras;
      break;
    case Estado::Encarando:
      if (!apuntador.Girando()) Sigue();
      break;
    case Estado::Apuntando:
      if (!apuntador.Girando()) {
        const PosicionMundo blanco{guiones.Orden()->punto, nullptr};
        estado = Estado::Disparando;
        seguidor.Manda(CodigoMensaje::VEHICULO_DISPARA_POSICION, blanco);
      }
      break;
    case Estado::Disparando:
      if (!VehiculoApuntando(seguidor.GetVehiculo())) Sigue();
      break;
    case Estado::EnEvento:
      if (eventoLlegado) Sigue();
      break;
    default: break;
  }
}

void PatrullajeRail::Pausa() {
  if (std::exchange(pausado, true)) return;
  if (estado == Estado::EnArista) seguidor.Detiene();
  if (estado == Estado::Esperando) cuentaAtras = 0;
  if (estado == Estado::Encarando || estado == Estado::Apuntando || std::exchange(esperaTorreta, false))
    apuntador.Para();
  if (estado == Estado::Disparando && VehiculoApuntando(seguidor.GetVehiculo()))
    seguidor.Manda(CodigoMensaje::DEJA_DE_APUNTAR);
}

void PatrullajeRail::Reanuda() {
  if (!std::exchange(pausado, false) || estado == Estado::Acabado || estado == Estado::EnEvento) return;
  const Bicho* vehiculo = seguidor.GetVehiculo();
  if (estado == Estado::Listo && vehiculo && !vehiculo->fantasma && vehiculo->habitaculo)
    if (const auto pasajeros = vehiculo->habitaculo->Pasajeros(); !pasajeros.empty() && pasajeros[0]->bicho)
      seguidor.Manda(CodigoMensaje::CONDUCTOR_ASIGNADO, *pasajeros[0]->bicho);
  if (ejecutando) return;
  if (estado == Estado::Esperando && cuentaAtras > 0) return;  // of a script that was chosen meanwhile
  if (estado == Estado::Listo || estado == Estado::Esperando)
    Sigue();
  else
    Ejecuta();
}
