#include "Cosas/Vehiculos/AccionesTripulacion.h"

#include "Cosas/Vehiculos/PuestosTripulacion.h"
#include "Gente/Acciones/AUUsarVehiculo.h"
#include "Gente/Equipo/ComporUsuario.h"
#include "Mundo/Bicho/Marcas.h"

AUUsarInteriorVehiculo::AUUsarInteriorVehiculo()
    : AccionTripulante({IdAccion::UsarInteriorVehiculo, kUsoInteriorVehiculo}, CodigoMensaje::MONTA_INTERIOR,
                       CodigoMensaje::DENTRO_DE_INTERIOR, Fase::Ninguna) {}
AUUsarEscotilla::AUUsarEscotilla()
    : AccionTripulante({IdAccion::UsarEscotilla, kUsoEscotilla}, CodigoMensaje::SALE_POR_ESCOTILLA,
                       CodigoMensaje::FUERA_POR_ESCOTILLA, Fase::Ninguna) {}
AUUsarAsientoConductor::AUUsarAsientoConductor()
    : AccionAsiento({IdAccion::UsarAsientoConductor, kUsoAsientoConductor}) {}
AUUsarAsientoArtillero::AUUsarAsientoArtillero()
    : AccionAsiento({IdAccion::UsarAsientoArtillero, kUsoAsientoArtillero}) {}

void AccionTripulante::Empieza() {
  EntraSi(Objetivo() && compor->IrAPuntoManejo(*Objetivo(), orden.modificador), Fase::Yendo);
}

void AccionTripulante::Actualizar() {
  if (!Objetivo()) return Terminar(MotivoFin::OtraOrden);
  const EstadoMovimiento camino = compor->GetEstadoMovimiento();
  if (fase != Fase::Yendo || camino == EstadoMovimiento::EnMarcha) return;
  compor->PararMovimiento();
  PeticionTripulante pedido{Actor()};
  if (camino == EstadoMovimiento::Completado) Objetivo()->Mensaje(peticion, pedido);
  EntraSi(pedido.aceptada, Fase::Esperando);
}

bool AccionTripulante::RecibeMensaje(CodigoMensaje codigo, ParametroMensaje parametro) {
  if (codigo != respuesta || fase != Fase::Esperando) return AccionFases::RecibeMensaje(codigo, parametro);
  Entra(despues);
  return true;
}

// --- Seats ---

const PuestoTripulacion* AccionAsiento::AsientoDe(const Bicho& personaje) {
  const auto* usuario = UsuarioDe(personaje);
  const auto* accion = usuario ? dynamic_cast<const AccionAsiento*>(usuario->GetAccionEnCurso()) : nullptr;
  const Bicho* asiento = accion && accion->fase == Fase::Mantenida ? accion->Objetivo() : nullptr;
  return asiento ? dynamic_cast<const PuestoTripulacion*>(asiento->GetComportamiento()) : nullptr;
}

bool AccionAsiento::ProcesarOrden(const Orden& nueva) {
  const PuestoTripulacion* asiento = AsientoDe(Actor());
  if (!asiento) return AccionFases::ProcesarOrden(nueva);
  if (nueva.verbo == VerboOrden::SAL_DE_VEHICULO || nueva.verbo == VerboOrden::SAL_DE_ASIENTO_ARTILLERO) {
    Terminar(MotivoFin::OtraOrden);
    return true;
  }
  if (TablaVerboAccion(nueva.verbo) != IdAccion::UsarVehiculo) return AccionFases::ProcesarOrden(nueva);
  if (const Bicho* vehiculo = asiento->GetVehiculo()) {
    AUUsarVehiculo::PasaTiro(nueva, *Objetivo());
    AUUsarVehiculo::Pilota(nueva, *vehiculo, *Objetivo());
  }
  return true;
}

void AccionAsiento::Deshace() {
  if (fase != Fase::Yendo && Objetivo()) Objetivo()->Mensaje(CodigoMensaje::LEVANTA_DE_ASIENTO);
}
