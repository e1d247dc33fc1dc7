#include "Mundo/Bicho/Motor.h"

#include <utility>

#include "Base/utils/ElementoNotacion.h"
#include "Base/utils/FlujoMemoria.h"
#include "Base/utils/Matematica.h"
#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Bicho/Referencias.h"
#include "Mundo/Geometria/ZonaAvisoAtropello.h"
#include "Mundo/Mundo.h"
#include "Mundo/Suelo/Sector.h"

static uint32_t TickActual() { return mundo ? static_cast<uint32_t>(mundo->Tick()) : 0; }

Motor::Motor() : filtroSector([](const Sector& sector) { return sector.Es(Sector::kTransitable); }) {}
Motor::~Motor() = default;

bool Motor::LeerDefinicion(const ElementoNotacion& definicion, Bicho& bicho) {
  AsignaBicho(bicho);
  zonaAviso = std::make_unique<ZonaAvisoAtropello>();
  if (!zonaAviso->Lee(definicion)) zonaAviso.reset();
  destruye = definicion.GetEntero("DESTRUYE_POR_COLISION") == 1;
  destruible = definicion.GetEntero("DESTRUIBLE_POR_COLISION") == 1;
  return true;
}

void Motor::AsignaBicho(Bicho& bicho) {
  dueno = &bicho;
  if (bicho.Cargado()) posicionAnterior = posicionActual = bicho.GetPosicion();
}

void Motor::Actualiza() {
  if (dueno && dueno->Cargado()) posicionAnterior = std::exchange(posicionActual, dueno->GetPosicion());
  if (cuentaAtras > 0) --cuentaAtras;
  OlvidaContactos();
  if (controlDirecto && cuentaPestillo > 0 && --cuentaPestillo == 0) pestilloGiro = false;
}

MotorPeaton* PeatonDe(const Bicho& bicho) { return bicho.motor ? bicho.motor->Peaton() : nullptr; }

void Motor::SetVelocidadGiroGrados(float grados) { SetVelocidadGiro(mates::DeGrados(grados)); }

bool Motor::EnSombra() const {
  const Sector* sector = dueno ? dueno->GetSector() : nullptr;
  return sector && sector->Es(Sector::kSombra | Sector::kFueraMapa);
}

// --- Direct control ---

bool Motor::IniciaControlDirecto() {
  if (controlDirecto) return false;
  controlDirecto = true;
  controles = controlesAnteriores = 0;
  tickControles = TickActual();
  pestilloGiro = false;
  cuentaPestillo = 0;
  return true;
}

bool Motor::DesactivaControlDirecto() { return std::exchange(controlDirecto, false); }

void Motor::AplicaControles(uint32_t nuevos) {
  controlesAnteriores = std::exchange(controles, nuevos);
  const uint32_t ticksDesdeAntes = TickActual() - std::exchange(tickControles, TickActual());
  // Opposite keys cancel each other.
  const auto solo = [nuevos](Control uno, Control otro) { return (nuevos & (uno | otro)) == uno; };

  if (nuevos & kCorrer) ControlCorrer();
  if (nuevos & kExtra) ControlExtra();
  if (solo(kAvanza, kRetrocede)) ControlAvanza();
  if (solo(kRetrocede, kAvanza)) ControlRetrocede();

  const bool izquierda = solo(kIzquierda, kDerecha), derecha = solo(kDerecha, kIzquierda);
  if (izquierda || derecha) {
    if (RetrocediaAntes() && !RetrocedeAhora() && ticksDesdeAntes <= 1) pestilloGiro = true;
    cuentaPestillo = 2;
  }
  if (izquierda) ControlGiraIzquierda();
  if (derecha) ControlGiraDerecha();

  if (solo(kAccion1, kAccion2)) ControlAccion1();
  if (solo(kAccion2, kAccion1)) ControlAccion2();
  if (!izquierda && !derecha) pestilloGiro = false;
}

// --- Contacts ---

void Motor::OlvidaContactos() {
  contactos.clear();
  contactosSolidos.clear();
  explosiones.clear();
}

void Motor::AnotaContacto(Bicho& otro) {
  if (dueno && dueno->tipoColision >= otro.tipoColision) contactos.emplace_back(&otro);
}

void Motor::AnotaContactoSolido(Bicho& otro) { contactosSolidos.emplace_back(&otro); }

void Motor::AnotaExplosion(const ExplosionSentida& explosion) { explosiones.push_back(explosion); }

// --- Saved games ---

void Motor::Serializa(FlujoMemoria& flujo) {
  flujo.Campos(estado, escalonMaximo, bajadaMaxima, cuentaAtras, posicionAnterior, posicionActual);
  flujo.Campos(destruible, destruye, atropellaSiempre, atraviesaAlambradas);
  bool avisa = zonaAviso != nullptr;
  flujo.Campo(avisa);
  if (!flujo.Guarda()) zonaAviso = avisa ? std::make_unique<ZonaAvisoAtropello>() : nullptr;
  if (avisa) zonaAviso->Serializa(flujo);
  for (auto* lista : {&contactos, &contactosSolidos}) {
    lista->resize(flujo.Cuenta(lista->size(), 4));
    for (Ref<Bicho>& otro : *lista) SerializaRef(flujo, otro);
  }
  explosiones.resize(flujo.Cuenta(explosiones.size(), 29));
  for (ExplosionSentida& explosion : explosiones) {
    flujo.Campos(explosion.radio, explosion.semialtura, explosion.enDummy);
    ::Serializa(flujo, explosion.lugar);
  }
  flujo.Campos(controlDirecto, pestilloGiro, cuentaPestillo);
  flujo.Campos(controlesAnteriores, controles, tickControles);
}
