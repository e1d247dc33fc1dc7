#include "Cosas/Railes/ComporConductorPatrullera.h"

#include "Base/utils/ElementoNotacion.h"
#include "Base/utils/ParametrosGlobales.h"
#include "Base/utils/SerializaIndice.h"
#include "Cosas/Railes/Tripulacion.h"
#include "Cosas/Vehiculos/DescriptorVehiculo.h"
#include "Mundo/Bicho/EventosMision.h"
#include "Mundo/Bicho/Referencias.h"
#include "Mundo/Bicho/Vista.h"

namespace {

constexpr int32_t kRecargaPatrullera = 100;
constexpr int32_t kTicksOteando = 73;  // a full turn and a step, five degrees at a time
constexpr float kVelocidadSinParametro = 3;

}  // namespace

bool ComporConductorPatrullera::LeerDefinicion(const ElementoNotacion& d) {
  Comportamiento::LeerDefinicion(d);
  patrullaje.Lee(d.GetHijo("PATRULLAJE_RAIL"));
  recarga = d.GetEntero("TIEMPO_RECARGA", kRecargaPatrullera);
  pidePatrulla = !d.GetBool("EMPIEZA_PARADA", true);
  eventoInicio = EventoDe(d.GetCadena("EV_INICIO_PATRULLA_RAIL"));
  const int dato = parametrosGlobales ? parametrosGlobales->IndiceDato("VELOCIDAD_PATRULLERA_RAILES") : -1;
  velocidad = dato >= 0 ? parametrosGlobales->Dato(dato).ComoReal() : kVelocidadSinParametro;
  return true;
}

void ComporConductorPatrullera::IniciarEnMundo() {
  if (dueno->vista) dueno->vista->categorias |= kMarcasBlancoTripulacion;
  dueno->SetVistaActiva(true);
  if (const Bicho* barco = dueno->GetTransporte()) amarre = barco->GetLugar();
  patrullaje.AsignaConductor(*dueno);
  SuscribeBichoAEvento(eventoInicio, *dueno);
}

void ComporConductorPatrullera::Serializa(FlujoMemoria& flujo) {
  Comportamiento::Serializa(flujo);
  if (!inicializado) return;
  SerializaIndice(flujo, estado, Estado::Atacando, "a state of a pilot");
  flujo.Campos(pidePatrulla, pideAlerta, patrullaEmpezada, enAlerta, eventoInicio, recarga, velocidad,
               ticksOteando);
  SerializaRef(flujo, blanco);
  ::Serializa(flujo, alerta);
  ::Serializa(flujo, amarre);
  patrullaje.Serializa(flujo);
}

void ComporConductorPatrullera::ProcesarMensaje(CodigoMensaje codigo, ParametroMensaje parametro) {
  using enum Estado;
  if (dueno->estado & Bicho::kFueraDeJuego) return;
  if (codigo == CodigoMensaje::IMPACTO && ImpactoMataTripulante(*dueno, parametro)) {
    patrullaje.Pausa();
    patrullaje.seguidor.Detiene();
    return MuereTripulante(*dueno, dueno->GetTransporte());
  }
  patrullaje.NotificaMensaje(codigo, parametro);
  if (codigo == CodigoMensaje::EVENTO_MISION && parametro.Evento() == eventoInicio && !patrullaEmpezada)
    pidePatrulla |= estado == Reposando || estado == AAlerta || estado == Volviendo;
  const auto* lugar = parametro.Como<const PosicionMundo>();
  if (codigo == CodigoMensaje::ALERTA_EN_PUNTO && lugar && !enAlerta && estado != Atacando) {
    alerta = *lugar;
    pideAlerta = true;
  }
}

void ComporConductorPatrullera::Actualizar() {
  if (dueno->estado & Bicho::kFueraDeJuego) return;
  EligeBlanco();
  Paso();
  patrullaje.Actualiza();
  if (recarga > 0) --recarga;
}

// One who is lost in a fight ends that fight; the next is chosen afterwards.
void ComporConductorPatrullera::EligeBlanco() {
  Bicho* elegido = nullptr;
  for (const Avistamiento& visto :
       dueno->vista ? dueno->vista->BichosVistos() : std::span<const Avistamiento>()) {
    Bicho* otro = visto.bicho;
    if (!otro || !(otro->marcas & kMarcasBlancoTripulacion) || otro->estado & Bicho::kFueraDeJuego) continue;
    if (otro == blanco) return;
    if (!elegido || blanco) elegido = otro;
  }
  blanco = estado != Estado::Atacando ? elegido : nullptr;
}

std::optional<ComporConductorPatrullera::Estado> ComporConductorPatrullera::Pedido() const {
  if (blanco) return Estado::Atacando;
  if (pideAlerta) return Estado::AAlerta;
  if (pidePatrulla) return Estado::Patrullando;
  return {};
}

ComporConductorPatrullera::Estado ComporConductorPatrullera::Pendiente() const {
  return enAlerta ? Estado::AAlerta : patrullaEmpezada ? Estado::Patrullando : Estado::Volviendo;
}

bool ComporConductorPatrullera::Navega(const PosicionMundo& destino) {
  if (!patrullaje.seguidor.IrAPunto(destino, velocidad, false)) return false;
  patrullaje.seguidor.Anuncia(MarchaRuta::Normal);
  return true;
}

void ComporConductorPatrullera::Entra(Estado nuevo) {
  switch (estado = nuevo) {
    case Estado::Reposando: break;
    case Estado::Patrullando:
      pidePatrulla = false;
      patrullaEmpezada = true;
      return patrullaje.Reanuda();
    case Estado::AAlerta:
      pideAlerta = false;
      enAlerta = true;
      patrullaje.Pausa();
      Navega(alerta);
      break;
    case Estado::Oteando: ticksOteando = kTicksOteando; break;
    case Estado::Volviendo: Navega(amarre); break;
    case Estado::Atacando:
      patrullaje.seguidor.Pausa();
      patrullaje.seguidor.Anuncia(MarchaRuta::Pausa);
      patrullaje.Pausa();
      return patrullaje.apuntador.ApuntaAPunto(blanco->GetPosicion());
  }
}

void ComporConductorPatrullera::Paso() {
  SeguidorRuta& seguidor = patrullaje.seguidor;
  const bool navegando = seguidor.GetEstado() == SeguidorRuta::Estado::EnMarcha;
  const std::optional<Estado> pedido = Pedido();
  switch (estado) {
    case Estado::Reposando:
    case Estado::Patrullando:
      if (pedido && pedido != estado) Entra(*pedido);
      break;
    case Estado::AAlerta:  // where he can't get through he looks about from where he is
      if (blanco) return Entra(Estado::Atacando);
      if (navegando) break;
      seguidor.Anuncia(MarchaRuta::Parada);
      enAlerta = false;
      return Entra(Estado::Oteando);
    case Estado::Oteando:
      if (blanco) return Entra(Estado::Atacando);
      return ticksOteando > 1 ? void(--ticksOteando) : Entra(Pendiente());
    case Estado::Volviendo:
      if (!pedido && (navegando || (seguidor.GetEstado() == SeguidorRuta::Estado::Fallido && Navega(amarre))))
        break;
      seguidor.Detiene();
      seguidor.Anuncia(MarchaRuta::Parada);
      return Entra(pedido.value_or(Estado::Reposando));
    case Estado::Atacando: return Ataca();
  }
}

void ComporConductorPatrullera::Ataca() {
  ApuntadorTorreta& apuntador = patrullaje.apuntador;
  if (!blanco) {
    apuntador.GiraAAnguloLocal(0);
    Entra(Pendiente());
  } else if (!apuntador.EnLinea(*blanco)) {
    if (!apuntador.Girando()) apuntador.ApuntaAPunto(blanco->GetPosicion());
  } else if (recarga <= 0 && !VehiculoApuntando(patrullaje.seguidor.GetVehiculo())) {
    patrullaje.seguidor.Manda(CodigoMensaje::VEHICULO_DISPARA_POSICION, blanco->GetLugar());
    recarga = kRecargaPatrullera;  // TIEMPO_RECARGA only delays the first shot
  }
}
