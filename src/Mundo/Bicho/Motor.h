// What moves an entity: the base of all motors, from the soldier's legs to the train's engine.
#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "Base/utils/ListaCircular.h"
#include "Mundo/Suelo/PosicionMundo.h"

class Bicho;
class ElementoNotacion;
class FlujoMemoria;
class FormaSimple;
class MotorPeaton;
class FormaPoligono;
class ZonaAvisoAtropello;
struct BordeSector;

// Callers never wait: they ask for something and look at the state every tick until it is done or has failed.
enum class EstadoMotor : int32_t { Parado, EnMarcha, Hecho, Fallo };

// Where the next step of a movement would put the entity.
struct PoseMotor {
  Angulo angulo = 0;        // heading of the body
  Angulo anguloAvance = 0;  // heading of the movement; for vehicles the turn of this step
  PosicionMundo lugar;
  Punto2 velocidad;  // units per tick
};

// A push that one mover gives another.
struct RegistroEmpuje {
  Bicho* bicho = nullptr;  // who pushes
  Vector3 posicion;
  Punto2 velocidad;
};

// An explosion that reached the owner this tick.
struct ExplosionSentida {
  float radio = 0;
  float semialtura = 0;
  PosicionMundo lugar;
  bool enDummy = false;  // it reached the owner's double, not the owner itself
};

// A motor implements what its kind of mover can do; the rest answers no, nothing or zero.
class Motor {
 public:
  Motor();
  virtual ~Motor();

  // The owner's legs, or null. What only they can do (ladders, walls, windows, cables, water, postures) is
  // asked there.
  virtual MotorPeaton* Peaton() { return nullptr; }

  // --- Life. The entity reads its motor, starts it with the world and then ticks it. ---
  virtual bool LeerDefinicion(const ElementoNotacion& definicion, Bicho& dueno);
  void AsignaBicho(Bicho& dueno);  // for motors made by code; once
  virtual void IniciaEnMundo() {}
  virtual void RestauraTrasCarga() {}
  virtual void Actualiza();
  virtual void Serializa(FlujoMemoria& flujo);
  void RecuperaDueno(Bicho& bicho) { dueno = &bicho; }  // from a saved game

  EstadoMotor GetEstado() const { return estado; }
  Bicho* Dueno() const { return dueno; }
  bool AtropellaSiempre() const { return atropellaSiempre; }
  bool Solido() const { return solido; }  // takes part in collisions between movers
  bool AtraviesaAlambradas() const { return atraviesaAlambradas; }
  const ZonaAvisoAtropello* ZonaAviso() const { return zonaAviso.get(); }  // null: it warns nobody

  // --- Going somewhere ---
  virtual void IrAPuntoDirecto(const PosicionMundo&) {}
  virtual void IrConVelocidad(const PosicionMundo&, float /*velocidad*/) {}
  virtual void IrAPuntoConVelocidad(const PosicionMundo&, float /*velocidad*/) {}
  virtual void VeAPunto3D(const PosicionMundo&, int /*marcha*/, uint32_t /*opciones*/) {}
  virtual void VeAPunto3DPorTransfer(const PosicionMundo&, Bicho& /*transfer*/, int /*marcha*/,
                                     uint32_t /*opciones*/) {}
  virtual void Para() {}
  virtual void Pausa() {}
  virtual void Reanuda() {}
  virtual bool EnPausa() const { return false; }
  virtual bool EnMovimientoLibre() const { return false; }
  virtual void Anula() {}      // drops what it was asked for
  virtual void Desactiva() {}  // moves no more
  virtual void PonAviso(int /*aviso*/) {}

  // --- Turning ---
  virtual void GiraHaciaAngulo(Angulo) {}
  virtual void SetVelocidadGiro(Angulo /*porTick*/) {}
  void SetVelocidadGiroGrados(float grados);
  virtual Angulo GetVelocidadGiro() const { return 0; }
  virtual Angulo GetAngulo() const { return 0; }           // no heading: how far the last step turned it
  virtual Angulo GetAnguloObjetivo() const { return 0; }   // the heading that it turns to
  virtual Angulo GetAnguloEnAsiento() const { return 0; }  // from the way its seat faces

  // --- Speed ---
  virtual void SetFactorVelocidad(float) {}  // no factor: the speed asked for, in units per tick
  virtual float GetFactorVelocidad() const { return 0; }
  virtual float GetVelocidad() const { return 0; }
  virtual float GetVelocidadMaxima() const { return 0; }
  virtual float GetAceleracion() const { return 0; }
  virtual Punto2 GetVectorVelocidad() const { return {}; }
  virtual Punto2 GetVectorAvance() const { return {}; }  // the speed asked for, along the heading

  // --- Being put somewhere. False: refused; some refuse only when asked to make sure of the place. ---
  virtual bool SituaEn(const PosicionMundo&, Angulo, bool /*valida*/) { return false; }
  virtual bool AtraviesaTransfer(const PosicionMundo&, Angulo, bool /*valida*/, int /*tipoTransfer*/) {
    return false;
  }
  virtual void UsaAutotransfer() {}
  virtual void SetSectorAutotransfer(Sector*) {}

  // --- Direct control, by keyboard or pad: one word of keys each tick ---
  enum Control : uint32_t {
    kAvanza = 0x1,
    kRetrocede = 0x2,
    kIzquierda = 0x4,
    kDerecha = 0x8,
    kAccion1 = 0x10,
    kAccion2 = 0x20,
    kCorrer = 0x40,
    kExtra = 0x80,
  };
  struct VelocidadesControl {
    Angulo giro = 0;
    float avance = 0, carrera = 0, extra = 0, retroceso = 0;
  };
  virtual bool ActivaControlDirecto(const VelocidadesControl&) { return false; }
  virtual bool DesactivaControlDirecto();  // false when it wasn't on
  void AplicaControles(uint32_t controles);

  // --- Lifts, by stop ---
  virtual void SubeAPiso(int) {}
  virtual int GetNumeroPisos() const { return 0; }
  virtual float GetAlturaPiso() const { return 0; }

  // --- Contacts of the current tick; the next Actualiza forgets them. Null: it has died since. ---
  void AnotaContacto(Bicho& otro);  // only of a class as strong as the owner's, or stronger
  void AnotaContactoSolido(Bicho& otro);
  void AnotaExplosion(const ExplosionSentida& explosion);
  const std::vector<Ref<Bicho>>& Contactos() const { return contactos; }
  const std::vector<Ref<Bicho>>& ContactosSolidos() const { return contactosSolidos; }
  const std::vector<ExplosionSentida>& Explosiones() const { return explosiones; }

  // --- Collisions: would the next step do, and who gives way? ---
  virtual const PoseMotor* GetPose() const { return nullptr; }
  virtual bool PoseValida(const PoseMotor&) const { return false; }
  virtual bool PuedeOcupar(PoseMotor&) { return false; }  // moves the pose to where its pushes take it
  virtual bool ChocaConBicho(const PoseMotor&, const Bicho&) const { return false; }
  virtual bool ChocaConForma(const PoseMotor&, const Bicho&, const Vector3&, Angulo) const { return false; }
  virtual bool FormaCabe(const FormaSimple&, const PosicionMundo&, Angulo) const { return false; }
  virtual bool PuedeEntrarEnSector(const BordeSector&) const { return false; }
  virtual void AplicaPosicion(const PoseMotor&) {}
  virtual void AplicaOrientacion(const PoseMotor&) {}
  virtual void RecibeEmpuje(const RegistroEmpuje&) {}
  virtual void AnulaEmpuje() {}
  virtual bool EnSombra() const;
  virtual Bicho* GetBichoObjetivo() const { return nullptr; }  // whom it goes up to, and doesn't bump into
  virtual void ExpulsaASector(Sector&) {}                      // the one it stands in is about to close

  // Before a mover tries a step: within one such query it pushes one other at most.
  static void NuevaConsultaColision();
  // Whether the step runs into another solid mover that can't be pushed aside. One of the two may destroy the
  // other.
  virtual bool ChocaConAlguien(const PoseMotor& pose);
  virtual bool ChocaConBichos(const PoseMotor& pose) const;  // runs into anything that can be bumped into

 protected:
  using Filtro = bool (*)(const Sector&);

  // --- A step that a wall blocks becomes one along the wall. False, and the pose is no good, if there is
  // none. ---
  bool ResuelveMovimiento(PoseMotor& pose) const;  // by the owner's shape
  bool DeslizaPunto(PoseMotor& pose, Filtro filtro) const;
  // Over any ground that can be walked, at the pose's own height.
  bool DeslizaPuntoLibre(PoseMotor& pose) const;
  bool DeslizaCilindro(PoseMotor& pose, const FormaSimple& forma) const;
  bool DeslizaPoligono(PoseMotor& pose, const FormaPoligono& forma) const;
  // Turns the pose, and the heading aimed at with it, so that a corner doesn't poke through a sliding line.
  void CorrigeContraParedes(PoseMotor& pose, Angulo avance, Angulo& objetivo) const;
  bool YaHaEmpujado() const;  // in this query

  // What AplicaControles makes of the keys.
  virtual void ControlAvanza() {}
  virtual void ControlRetrocede() {}
  virtual void ControlGiraIzquierda() {}
  virtual void ControlGiraDerecha() {}
  virtual void ControlAccion1() {}
  virtual void ControlAccion2() {}
  virtual void ControlCorrer() {}
  virtual void ControlExtra() {}

  void OlvidaContactos();
  bool IniciaControlDirecto();  // false when it is already on
  bool RetrocedeAhora() const { return Retrocede(controles); }
  bool RetrocediaAntes() const { return Retrocede(controlesAnteriores); }

  Bicho* dueno = nullptr;  // owns this motor
  EstadoMotor estado = EstadoMotor::Parado;
  bool solido = false;                       // fixed by the class; else it lets others through
  float escalonMaximo = 0.000001f;           // the highest step that it walks up
  float bajadaMaxima = 0.000001f;            // the highest step that it walks down
  int32_t cuentaAtras = 0;                   // ticks left of whatever the class waits for
  Vector3 posicionAnterior, posicionActual;  // the owner's, at the last two ticks
  bool controlDirecto = false;
  bool pestilloGiro = false;  // a turn that began as reversing ended goes on as if reversing
  bool destruible = false;    // a collision can destroy the owner
  bool destruye = false;      // the owner destroys what it collides with
  bool atropellaSiempre = false;
  bool atraviesaAlambradas = false;  // the owner lies down, and fits under wire
  Filtro filtroSector;               // the sectors that it may enter; at first, all that can be walked

 private:
  static bool Retrocede(uint32_t controles) { return (controles & (kAvanza | kRetrocede)) == kRetrocede; }

  void Atropella(const PoseMotor& pose, Bicho& otro);
  bool Aparta(const PoseMotor& pose, Bicho& otro);

  std::unique_ptr<ZonaAvisoAtropello> zonaAviso;
  uint64_t ultimoEmpuje = 0;  // the query in which it last pushed
  bool cediendo = false;      // in this very moment it is being pushed, and may push on
  std::vector<Ref<Bicho>> contactos, contactosSolidos;
  std::vector<ExplosionSentida> explosiones;
  uint32_t controles = 0, controlesAnteriores = 0;
  uint32_t tickControles = 0;   // of the last AplicaControles
  uint32_t cuentaPestillo = 0;  // ticks until pestilloGiro ends by itself
};

// His legs; null of an entity that has none, or no motor.
MotorPeaton* PeatonDe(const Bicho& bicho);
