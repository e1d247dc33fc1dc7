#include "Cosas/Vehiculos/ComporTanque.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "Base/utils/Distancia.h"
#include "Base/utils/ElementoNotacion.h"
#include "Base/utils/FlujoMemoria.h"
#include "Cosas/Armas/EfectoAccion.h"
#include "Cuerpo/Animadores/Animador.h"
#include "Cuerpo/Habitaculos/MarcoLocal.h"
#include "Mundo/Bicho/Motor.h"
#include "Mundo/Mundo.h"
#include "Mundo/Suelo/Sector.h"

namespace {

constexpr int32_t kTicksOcio = 125;
constexpr Ataque kAtaque = Ataque::ALIADO_DISPARA_TANQUE_POS;

float Alcance(const Bicho& artillero) {
  return GetAlcance(TipoAlcance::Tanque, RosterAliados::IndiceDeBicho(artillero));
}

}  // namespace

ComporTanque::ComporTanque() {
  descriptor.tipo = TipoVehiculo::Tanque;
  descriptor.torreta = &torreta;
  descriptor.canon = &canon;
}

bool ComporTanque::LeerDefinicion(const ElementoNotacion& d) {
  recarga = d.GetEntero("TICKS_NUEVO_DISPARO");
  estela.Lee(d);
  const ElementoNotacion* torre = d.GetHijo("TORRETA");
  const auto numero = [torre](const char* clave, float defecto = 0) {
    return torre ? torre->GetReal(clave, defecto) : defecto;
  };
  torreta.LeeDeTorreta(torre);
  canon.LeeDeCanon(torre);
  pivote = torre ? torre->GetVector3("XYZ") : Vector3();
  elevacionMaxima = numero("MAX_ANG_INCLINACION_CANION", 8);
  distanciaMinima = numero("MIN_DIST_DISPARO_CANION", 70);
  return ComporVehiculo::LeerDefinicion(d);
}

bool ComporTanque::AsignarDueno(Bicho& bicho) {
  if (!ComporVehiculo::AsignarDueno(bicho)) return false;
  descriptor.pivote = animaciones.GetPivoteTorreta();
  return true;
}

void ComporTanque::QuitarDueno() {
  estela.Quita();
  ComporVehiculo::QuitarDueno();
}

// Or it couldn't turn towards a point before the keys had once been used.
void ComporTanque::IniciarEnMundo() {
  ComporVehiculo::IniciarEnMundo();
  if (dueno->motor) dueno->motor->SetVelocidadGiro(giroTeclado);
}

void ComporTanque::Serializa(FlujoMemoria& flujo) {
  ComporVehiculo::Serializa(flujo);
  if (!Inicializado()) return;
  torreta.Serializa(flujo);
  canon.Serializa(flujo);
  estela.Serializa(flujo);
  flujo.Campos(pivote, blanco, elevacionMaxima, distanciaMinima, recarga, ticksRecarga, ticksOcio, hundido,
               alturaEnSeco);
}

// --- The tick ---

void ComporTanque::Actualizar() {
  estela.Actualiza(*dueno);
  ComporVehiculo::Actualizar();
  if (dueno->motor && std::abs(EnGrados(dueno->motor->GetAngulo())) > 0.5f) descriptor.enMovimiento = true;
  if (!vivo) return;
  if (!estela.EnCalma()) dibujo.Actualiza(*dueno, false);
  if (ticksRecarga > 0) --ticksRecarga;
  if (ticksOcio > 0 && --ticksOcio == 0 && !descriptor.estropeado) {
    const PasajeroHabitaculo* conductor = dueno->habitaculo->GetConductor();
    if (!conductor || !conductor->bicho || conductor->bicho->GetBandoInicial() == Bando::Aliado)
      CentraTorreta();
  }
}

void ComporTanque::ActualizaPropio() {
  if (animaciones.EsAnfibio()) Vadea();
  if (descriptor.apuntando) return SigueApuntando();
  torreta.Avanza();
  canon.Avanza();
  SuenaTorreta();
}

void ComporTanque::Vadea() {
  constexpr float kCalado = 55, kAlturaEnAgua = 40;
  const bool enAgua = dueno->GetSector() && dueno->GetSector()->suelo == TipoSuelo::Agua;
  if (enAgua) dueno->FijaPosicionAnim(dueno->GetPosicion() - Vector3{0, 0, kCalado});
  if (enAgua) animaciones.Flota();
  if (std::exchange(hundido, enAgua) == enAgua) return;
  animaciones.PonEnAgua(enAgua);
  if (!enAgua) dueno->LiberaPosicionAnim();
  if (dueno->animador) dueno->animador->PonSombra(!enAgua);
  if (dueno->forma) alturaEnSeco = std::exchange(dueno->forma->altura, enAgua ? kAlturaEnAgua : alturaEnSeco);
}

// Its wreck is scenery: it stands in nobody's way.
void ComporTanque::ActualizaRestos() {
  if (!animaciones.Explotando() && !(dueno->estado & Bicho::kMuerto)) return;  // only taken out of play
  if (animaciones.Explotando()) animaciones.Actualiza(nivel);
  if (animaciones.Explotando() || !estela.EnCalma() || !pasajeros.SinMovimientos()) return;
  estela.Quita();
  dueno->SetAlturaRecorte(1);
  mundo->DesregistraBicho(*dueno, EJEC);
}

// --- Messages ---

void ComporTanque::ProcesarMensaje(CodigoMensaje codigo, ParametroMensaje parametro) {
  using enum CodigoMensaje;
  // Even out of play it seats whoever its cabin lets in, or he would stay half-way for good.
  if (const auto* entrada = parametro.Como<const EntradaPasajero>();
      entrada && !vivo && codigo != PASAJERO_RESTAURADO)
    return pasajeros.AlEntrarPasajero(*entrada);
  ComporVehiculo::ProcesarMensaje(codigo, parametro);
  if (!vivo) return;
  switch (codigo) {
    case RETIRADO_DEL_JUEGO:
      estados.SetEstado(ST_INACTIVO);
      if (dueno->motor) dueno->motor->Para();
      vivo = false;
      break;
    case TRIPULANTE_A_TORRETA: SacaTripulante(); break;
    case TRIPULANTE_DE_TORRETA: animaciones.DesmontaTripulanteExterior(); break;
    default:
      if (!animaciones.EsAnfibio() && (!descriptor.estropeado || codigo == DEJA_DE_APUNTAR))
        MandaTorreta(codigo, parametro);
  }
}

void ComporTanque::SacaTripulante() {
  for (PasajeroHabitaculo* pasajero : dueno->habitaculo->Pasajeros())
    if (pasajero->plaza->tieneExterior && !pasajero->plaza->conductor && !pasajero->entrando)
      return animaciones.MontaTripulanteExterior(*pasajero);
}

void ComporTanque::RecibeImpacto(const Golpe& golpe) {
  ComporVehiculo::RecibeImpacto(golpe);
  if (golpe.impacto.tipo == TipoImpacto::Explosion) animaciones.RecibeImpacto(golpe.lugar.punto);
}

void ComporTanque::Destruye() {
  ComporVehiculo::Destruye();
  dueno->colorLibreta = 0;
  mundo->DesregistraBicho(*dueno, static_cast<uint16_t>(dueno->categorias & ~EJEC));
  dueno->SetBando(Bando::Neutral);
}

// It has two gears, and a turning key alone sets it going.
void ComporTanque::ConduceSegunTeclado(const TeclasVehiculo& teclas) {
  nivel = teclas.rapido || teclas.muyRapido;
  if (teclas.torreta && (teclas.izquierda || teclas.derecha)) {
    if (teclas.derecha)
      torreta.GiraNegativo();
    else
      torreta.GiraPositivo();
    descriptor.apuntando = false;
    SuenaTorreta();
  } else if (teclas.avanza != teclas.retrocede || teclas.izquierda != teclas.derecha) {
    PideMarcha(teclas);
    AplicaTeclas(teclas);
  }
}

// --- Its gun ---

void ComporTanque::MandaTorreta(CodigoMensaje codigo, ParametroMensaje parametro) {
  using enum CodigoMensaje;
  switch (codigo) {
    case VEHICULO_DISPARA_BICHO:
      if (const Bicho* victima = parametro.Como<Bicho>()) ApuntaA(victima->GetPosicion());
      return;
    case VEHICULO_DISPARA_POSICION:
      if (const auto* lugar = parametro.Como<const PosicionMundo>()) ApuntaA(lugar->punto);
      return;
    case CENTRA_TORRETA: return CentraTorreta();
    case DEJA_DE_APUNTAR: DejaDeApuntar(); break;
    case PARA_TORRETA: torreta.Para(); break;
    case ENCARA_TORRETA:
      if (estados.GetEstado() == ST_APAGANDO) return;
      torreta.PonObjetivo(parametro.Numero());
      break;
    default: return;
  }
  SuenaTorreta();
  ticksOcio = kTicksOcio;
}

void ComporTanque::SuenaTorreta() {
  for (const auto& [giro, extra] :
       {std::pair(&torreta, STX_GIRATORRETA), std::pair(&canon, STX_INCLINACANION)}) {
    if (giro->Quieto())
      estados.ParaSonidoExtra(extra);
    else
      estados.IniciaSonidoExtra(extra);
  }
}

void ComporTanque::CentraTorreta() {
  if (torreta.Quieto() && std::abs(EnGrados(torreta.GetAngulo())) > 1) torreta.PonObjetivo(0);
  SuenaTorreta();
}

void ComporTanque::DejaDeApuntar() {
  descriptor.apuntando = false;
  torreta.Para();
  canon.Para();
  SuenaTorreta();
}

Bicho* ComporTanque::Artillero() const {
  const PasajeroHabitaculo* pasajero = dueno->habitaculo->GetConductor();
  if (!pasajero) pasajero = dueno->habitaculo->PasajeroAlAzar();
  return pasajero ? pasajero->bicho.Get() : nullptr;
}

bool ComporTanque::PuedeDisparar(const Bicho& artillero, const Vector3& punto) const {
  constexpr Vector3 kPorEncima{0, 0, 50};
  return artillero.GetBandoInicial() == Bando::Aleman ||
         PruebaCondicion(RellenaCondicion(kAtaque, *dueno, punto + kPorEncima), Prueba::SinDistancia);
}

void ComporTanque::ApuntaA(const Vector3& punto) {
  const Bicho* artillero = Artillero();
  if (!artillero || !PuedeDisparar(*artillero, punto)) return;
  ticksOcio = kTicksOcio;
  if (CaeDentro(punto)) return;
  blanco = punto;
  descriptor.apuntando = true;
  Apunta(*artillero);
  IntentaDisparo(*artillero, 0);
}

void ComporTanque::Apunta(const Bicho& artillero) {
  const Vector3 hacia = blanco - dueno->GetPosicion();
  canon.PonObjetivo(mates::DeGrados(Longitud(hacia) * elevacionMaxima /
                                    std::max(Alcance(artillero) - distanciaMinima, 1.0f)));
  const Angulo rumbo = dueno->GetAngulo();
  torreta.PonObjetivo(geometria::Rumbo(EnPlanta(hacia) - Girado(EnPlanta(pivote), rumbo)) - rumbo);
  SuenaTorreta();
}

void ComporTanque::SigueApuntando() {
  const Bicho* artillero = Artillero();
  if (!artillero || estados.GetEstado() == ST_APAGANDO) return DejaDeApuntar();
  torreta.Avanza();
  canon.Avanza();
  if (estados.EnMarcha())
    Apunta(*artillero);
  else
    SuenaTorreta();
  IntentaDisparo(*artillero, distanciaMinima);
}

// While its line of fire isn't free it goes on aiming.
void ComporTanque::IntentaDisparo(const Bicho& artillero, float minima) {
  if (!torreta.Quieto() || !canon.Quieto() || animaciones.Disparando() || ticksRecarga > 0) return;
  const float distancia = Distancia(dueno->GetPosicion(), blanco);
  if (dueno->GetBando() != Bando::Aleman && (distancia < minima || distancia > Alcance(artillero)))
    return DejaDeApuntar();
  PosicionMundo lugar = LugarAlcanzado(*dueno, blanco);
  if (!lugar.sector) return DejaDeApuntar();
  lugar.punto = lugar.sector->EnSuelo(EnPlanta(blanco));
  if (!PuedeDisparar(artillero, lugar.punto)) return;
  DejaDeApuntar();
  ticksRecarga = recarga;
  ticksOcio = kTicksOcio;
  animaciones.Dispara(lugar);
  AplicaEfectoAccion(RellenaCondicion(kAtaque, *dueno, lugar.punto));
}
