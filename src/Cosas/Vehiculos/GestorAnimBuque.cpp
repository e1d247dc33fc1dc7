#include "Cosas/Vehiculos/GestorAnimBuque.h"

#include <algorithm>
#include <array>
#include <utility>

#include "Base/utils/ElementoNotacion.h"
#include "Base/utils/SerializaIndice.h"
#include "Cuerpo/Animadores/Animador.h"
#include "Cuerpo/Animadores/ModeloArticulado.h"
#include "Cuerpo/Animadores/RepresentacionAnimacion.h"
#include "Cuerpo/Escena/EfectoEscena.h"
#include "Cuerpo/Habitaculos/MarcoLocal.h"
#include "Cuerpo/Ruidos/Ruidos.h"
#include "Mundo/Bicho/Motor.h"

bool GestorAnimBuque::LeerDefinicion(const ElementoNotacion& d) {
  if (!AnimacionesVehiculo::LeerDefinicion(d)) return false;
  mamboleo.LeeDeBuque(d);
  sacudida.Lee(d);
  alturaAgua = d.GetEntero("ALTURA_AGUA");
  PrecargaSonidoFisico(kEstallido);
  return true;
}

void GestorAnimBuque::Serializa(FlujoMemoria& flujo) {
  AnimacionesVehiculo::Serializa(flujo);
  sacudida.Serializa(flujo);
  flujo.Campos(alturaAgua, sacudido, direccionSacudida);
  SerializaIndice(flujo, tickSacudida, kTopeTicks + 2, "a moment of a ship's rocking");
}

bool GestorAnimBuque::EstaEnReposo() const {
  return !explotando && !sacudido && !mamboleo.Sostenido() && !cabeceo.moviendose && !alabeo.moviendose;
}

void GestorAnimBuque::Sacude(const Vector3& explosion) {
  if (explotando) return;
  direccionSacudida = Sacudida::DireccionDeExplosion(*dueno, explosion);
  sacudido = true;
  tickSacudida = 0;
}

void GestorAnimBuque::Actualiza(int32_t) {
  Punto2 vaiven;
  if (sacudido) {
    const Sacudida::Etapa etapa =
        tickSacudida < kTopeTicks ? sacudida.EtapaEn(tickSacudida) : Sacudida::Etapa::Acabada;
    vaiven = sacudida.Inclinacion(tickSacudida, direccionSacudida);
    sacudido = etapa != Sacudida::Etapa::Acabada;
    if (sacudido) tickSacudida += etapa == Sacudida::Etapa::SeVuelca ? 2 : 1;
  }
  for (const PasajeroHabitaculo* pasajero : dueno->habitaculo->Pasajeros())
    if (!pasajero->entrando) LlevaPasajero(*pasajero->bicho, *pasajero->plaza);

  dueno->SetModoRecorte(alturaAgua);
  if (ModeloArticulado* modelo = dueno->GetModelo()) {
    const Punto2 grados = inclinacionFija + vaiven +
                          Punto2{mamboleo.Cabeceo() + cabeceo.angulo, mamboleo.Alabeo() - alabeo.angulo};
    modelo->SetInclinacionCarroceria(mates::DeGrados(grados.x), mates::DeGrados(grados.y));
    modelo->SetAlturaCarroceria(sacudida.Alzada(vaiven) + mamboleo.Altura());
  }
  mamboleo.Avanza();

  if (!explotando) return;
  if (FinalEnSuInicio()) {
    if (dueno->motor && dueno->motor->GetEstado() == EstadoMotor::EnMarcha) return;
    Estalla(kEstallido);
  }
  AvanzaHundimiento();
}

// --- The barge ---

void GestorAnimBarcaza::Serializa(FlujoMemoria& flujo) {
  GestorAnimBuque::Serializa(flujo);
  flujo.Campos(posicion, velocidad);
}

void GestorAnimBarcaza::Actualiza(int32_t nivel) {
  const Punto2 recorrido = EnPlanta(dueno->GetPosicion() - std::exchange(posicion, dueno->GetPosicion()));
  const Punto2 ahora = modo == Modo::Libre && dueno->motor ? dueno->motor->GetVectorVelocidad() : recorrido;
  const Punto2 aceleracion = Girado(ahora - std::exchange(velocidad, ahora), 0 - dueno->GetAngulo());
  cabeceo.Salta(aceleracion.x);
  alabeo.Salta(-aceleracion.y);
  GestorAnimBuque::Actualiza(nivel);
}

void GestorAnimBarcaza::LlevaPasajero(Bicho& bicho, const PlazaHabitaculo& plaza) const {
  const Punto2 grados =
      inclinacionFija + Punto2{cabeceo.angulo + mamboleo.Cabeceo(), mamboleo.Alabeo() - alabeo.angulo};
  const Vector3 sitio = Inclinado(plaza.posDentro, grados);
  const Punto2 planta = Girado(EnPlanta(sitio), dueno->GetAngulo());
  LlevaA(bicho, *dueno, dueno->GetPosicion() + Vector3{planta.x, planta.y, sitio.z},
         dueno->GetAngulo() + plaza.angDentro);
  bicho.SetInclinacionesModelo(grados.x * kRadianesPorGrado, grados.y * kRadianesPorGrado);
}

// --- The patrol boat ---

bool GestorAnimPatrullera::LeerDefinicion(const ElementoNotacion& d) {
  rafaga.Lee(d);
  return GestorAnimBuque::LeerDefinicion(d);
}

bool GestorAnimPatrullera::BuscaNodos() {
  return !dueno->animador || dueno->animador->GetRepresentacion().IndiceNodo("torreta") < 0 ||
         BuscaNodo("torreta", pivote);
}

void GestorAnimPatrullera::Serializa(FlujoMemoria& flujo) {
  GestorAnimBuque::Serializa(flujo);
  rafaga.Serializa(flujo);
  flujo.Campos(pivote, blanco, ticksTiro);
  SerializaIndice(flujo, tiro, Tiro::EnCurso, "a state of a burst");
}

bool GestorAnimPatrullera::EstaEnReposo() const {
  return GestorAnimBuque::EstaEnReposo() && !Disparando() && torreta.Quieto();
}

void GestorAnimPatrullera::Actualiza(int32_t nivel) {
  if (ModeloArticulado* modelo = dueno->GetModelo()) {
    modelo->SetGiroTorreta(static_cast<float>(mates::ARadianes(torreta.GetAngulo())));
    mamboleo.OcultaEn(*modelo);
  }
  if (Disparando()) AvanzaTiro();
  GestorAnimBuque::Actualiza(nivel);
}

void GestorAnimPatrullera::LlevaPasajero(Bicho& bicho, const PlazaHabitaculo& plaza) const {
  LlevaA(bicho, *dueno, PuntoLocalAMundoDeBicho(plaza.posDentro, *dueno),
         dueno->GetAngulo() + plaza.angDentro);
}

Vector3 GestorAnimPatrullera::Boca() const {
  const Punto2 planta = Girado(EnPlanta(pivote), dueno->GetAngulo());
  return dueno->GetPosicion() + Vector3{planta.x, planta.y, pivote.z};
}

void GestorAnimPatrullera::PideRafaga(const Vector3& punto) {
  dueno->PideAnimLibre(ANIM_PATRULLERA_DISPARANDO);
  ticksTiro = dueno->NumFramesAnim(ANIM_PATRULLERA_DISPARANDO);
  blanco = punto;
  tiro = Tiro::Pedido;
}

void GestorAnimPatrullera::AvanzaTiro() {
  if (std::exchange(tiro, Tiro::EnCurso) == Tiro::Pedido) return rafaga.Empieza(Boca(), blanco);
  ticksTiro = std::max(ticksTiro, 1) - 1;
  if (!rafaga.Acabada())
    rafaga.Avanza(*dueno, Boca());
  else if (ticksTiro == 0)
    tiro = Tiro::Ninguno;
}

void GestorAnimPatrullera::AvanzaHundimiento() {
  constexpr auto kSalpicaduras = std::to_array<Vector3>({{-109.899f, -26.298f, 0},
                                                         {28.513f, 30.174f, 0},
                                                         {120.972f, 12.180f, 0},
                                                         {-3.876f, -15.502f, 0},
                                                         {65.331f, -44.015f, 0}});
  if (TocanRestos()) {
    for (const Vector3& punto : kSalpicaduras)
      CreaSalpicadura(dueno->GetEscenario(), PuntoLocalAMundoDeBicho(punto, *dueno));
    alturaAgua = -10;
  }
  if (AvanzaFinal()) dueno->SetVisible(false);
}
