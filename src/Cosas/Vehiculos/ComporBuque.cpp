#include "Cosas/Vehiculos/ComporBuque.h"

#include <algorithm>

#include "Base/utils/ElementoNotacion.h"
#include "Base/utils/SerializaIndice.h"
#include "Cosas/Armas/EfectoAccion.h"
#include "Cosas/Railes/MotorRailes.h"
#include "Cuerpo/Animadores/Animador.h"
#include "Cuerpo/Habitaculos/MarcoLocal.h"
#include "Mundo/Bicho/Motor.h"
#include "Mundo/Mundo.h"
#include "Mundo/Suelo/Sector.h"

ComporBuque::ComporBuque(TipoVehiculo tipo, Estela::De clase) : estela(clase) {
  descriptor.tipo = tipo;
  descriptor.admiteTeclado = false;
}

bool ComporBuque::LeerDefinicion(const ElementoNotacion& definicion) {
  estela.Lee(definicion);
  return ComporVehiculo::LeerDefinicion(definicion);
}

void ComporBuque::QuitarDueno() {
  estela.Quita();
  ComporVehiculo::QuitarDueno();
}

void ComporBuque::Serializa(FlujoMemoria& flujo) {
  ComporVehiculo::Serializa(flujo);
  if (!Inicializado()) return;
  estela.Serializa(flujo);
  seguidor.Serializa(flujo);
}

void ComporBuque::IniciarEnMundo() {
  ComporVehiculo::IniciarEnMundo();
  seguidor.AsignaVehiculo(dueno);
  if (railes) PonEnRailes(*dueno);
}

void ComporBuque::Actualizar() {
  estela.Actualiza(*dueno);
  if (vivo) seguidor.Actualiza();
  ComporVehiculo::Actualizar();
}

void ComporBuque::ActualizaRestos() {
  estados.Actualiza();
  if (Animaciones().Explotando()) Animaciones().Actualiza(nivel);
  if (dueno->motor && dueno->motor->GetEstado() == EstadoMotor::EnMarcha) return;
  mundo->DesregistraBicho(*dueno, static_cast<uint16_t>(dueno->categorias & ~EJEC));
  dueno->SetBando(Bando::Neutral);
  if (Animaciones().Explotando() || estados.GetEstado() != ST_INACTIVO || !estela.EnCalma() ||
      !pasajeros.SinMovimientos())
    return;
  estela.Quita();
  if (dueno->animador) dueno->animador->PonVolumenRectangulo(1, -142, 114, -93, 117);
  dueno->SetVisibleEnVisoresSinRegistro(true);
  mundo->DesregistraBicho(*dueno, EJEC);
}

void ComporBuque::ProcesarMensaje(CodigoMensaje codigo, ParametroMensaje parametro) {
  using enum CodigoMensaje;
  if (railes && codigo == DEJA_DE_CONDUCIR)
    return vivo && !descriptor.estropeado ? seguidor.Detiene() : void();
  if ((codigo < EMPIEZA_CONTROL_TECLADO || codigo > TERMINA_CONTROL_TECLADO) && codigo != REPARADO)
    ComporVehiculo::ProcesarMensaje(codigo, parametro);
}

void ComporBuque::RecibeImpacto(const Golpe& golpe) {
  ComporVehiculo::RecibeImpacto(golpe);
  if (golpe.impacto.tipo == TipoImpacto::Explosion) Animaciones().Sacude(golpe.lugar.punto);
}

EstadoVehiculo ComporBuque::EstadoDeRestos() const {
  return estados.GetEstado() == ST_INACTIVO ? ST_INACTIVO : ST_APAGANDO;
}

void ComporBuque::ConduceAPunto(const DestinoVehiculo& destino) {
  if (!railes) return ComporVehiculo::ConduceAPunto(destino);
  seguidor.IrAPunto(destino.lugar, velocidades[static_cast<size_t>(std::clamp(destino.nivel, 0, 2))], false);
}

void ComporBarcaza::IniciarEnMundo() {
  ComporBuque::IniciarEnMundo();
  animaciones.Situa();
}

// --- The patrol boat ---

ComporPatrullera::ComporPatrullera() : ComporBuque(TipoVehiculo::Patrullera, Estela::De::Patrullera) {
  descriptor.torreta = &torreta;
}

bool ComporPatrullera::LeerDefinicion(const ElementoNotacion& d) {
  recarga = d.GetEntero("TICKS_NUEVO_DISPARO");
  const ElementoNotacion* torre = d.GetHijo("TORRETA");
  torreta.LeeDeTorreta(torre);
  distanciaMinima = torre ? torre->GetReal("MIN_DIST_DISPARO_CANION", 70) : 70;
  return ComporBuque::LeerDefinicion(d);
}

bool ComporPatrullera::AsignarDueno(Bicho& bicho) {
  if (!ComporBuque::AsignarDueno(bicho)) return false;
  descriptor.pivote = animaciones.GetPivoteTorreta();
  return true;
}

void ComporPatrullera::Serializa(FlujoMemoria& flujo) {
  ComporBuque::Serializa(flujo);
  if (!Inicializado()) return;
  torreta.Serializa(flujo);
  SerializaIndice(flujo, fase, Fase::Disparando, "a phase of a patrol boat's gun");
  flujo.Campos(distanciaMinima, recarga, ticksRecarga, blanco, posicionAlApuntar, rumboAlApuntar);
}

void ComporPatrullera::ActualizaPropio() {
  descriptor.apuntando = fase != Fase::Ninguna;
  animaciones.Mece(Parado());
  torreta.Avanza();
  SuenaTorreta();
  if (fase != Fase::Ninguna && !animaciones.Disparando()) {
    if (fase == Fase::Disparando)
      fase = Fase::Ninguna;
    else if (torreta.Quieto())
      IntentaDisparo();
  }
  if (ticksRecarga > 0) --ticksRecarga;
}

void ComporPatrullera::Destruye() {
  ComporBuque::Destruye();
  dueno->colorLibreta = 0;
}

void ComporPatrullera::ProcesarMensaje(CodigoMensaje codigo, ParametroMensaje parametro) {
  using enum CodigoMensaje;
  ComporBuque::ProcesarMensaje(codigo, parametro);
  if (!vivo || (descriptor.estropeado && codigo != DEJA_DE_APUNTAR)) return;
  switch (codigo) {
    case VEHICULO_DISPARA_POSICION:
      if (const auto* lugar = parametro.Como<const PosicionMundo>()) ApuntaA(lugar->punto);
      break;
    case DEJA_DE_APUNTAR:
    case PARA_TORRETA:
    case ENCARA_TORRETA:
      if (codigo != DEJA_DE_APUNTAR || fase == Fase::Apuntando) fase = Fase::Ninguna;
      if (codigo == ENCARA_TORRETA)
        torreta.PonObjetivo(parametro.Numero());
      else
        torreta.Para();
      break;
    default: return;
  }
  SuenaTorreta();
}

void ComporPatrullera::SuenaTorreta() {
  if (torreta.Quieto())
    estados.ParaSonidoExtra(STX_GIRATORRETA);
  else
    estados.IniciaSonidoExtra(STX_GIRATORRETA);
}

void ComporPatrullera::ApuntaA(const Vector3& punto) {
  if (fase != Fase::Ninguna || ticksRecarga > 0 || !descriptor.Alcanza(*dueno, punto)) return;
  ticksRecarga = recarga;
  const Vector3 hacia = punto - animaciones.Boca();
  if (CaeDentro(punto) || LongitudCuadrada(hacia) < distanciaMinima * distanciaMinima) return;
  torreta.PonObjetivo(geometria::Rumbo(EnPlanta(hacia)) - dueno->GetAngulo());
  fase = Fase::Apuntando;
  descriptor.apuntando = true;
  blanco = punto;
  posicionAlApuntar = dueno->GetPosicion();
  rumboAlApuntar = dueno->GetAngulo();
}

void ComporPatrullera::IntentaDisparo() {
  const Sector* suelo = LugarAlcanzado(*dueno, blanco).sector;
  fase = Fase::Ninguna;
  if (!suelo || dueno->GetPosicion() != posicionAlApuntar || dueno->GetAngulo() != rumboAlApuntar) return;
  blanco = suelo->EnSuelo(EnPlanta(blanco));
  animaciones.PideRafaga(blanco);
  fase = Fase::Disparando;
  IntentaAccion(RellenaCondicion(Ataque::ALIADO_DISPARA_METRALLETA_PATRULLERA_POS, *dueno, blanco));
}
