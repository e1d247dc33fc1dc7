// The legs of every person and walking animal.
#pragma once

#include <cstdint>
#include <memory>
#include <string_view>

#include "Cuerpo/Peaton/EstadosPeaton.h"
#include "Cuerpo/Peaton/PeticionAnimacion.h"
#include "Mundo/Bicho/CodigosBicho.h"
#include "Mundo/Bicho/Motor.h"

class Cable;
class DatosFachada;
class ObstaculoSector;
enum class MotivoAndar : int32_t;
struct Autotransfer;

// Where this tick would leave the walker: anguloAvance is its turn, and without a sector there is no step.
using PropuestaPaso = PoseMotor;

// The animations of somebody posted at a corner. The displacement of asomado is how far round the corner he
// leans.
struct AnimacionesBorde {
  bool giroPositivo = false;  // which way round the half turn on the way out goes
  IdAnimacion salida = kSinAnimacion, vuelta = kSinAnimacion, asomado = kSinAnimacion, espera = kSinAnimacion;
};

enum class TipoCarga : int32_t { Cuerpo = 0, Caja = 2, Bidon = 4 };  // rows of TablaCarga

// A state machine. A request enters a state; each tick that state's routine proposes a step, tests it and
// takes it. The routines live in units, one for each way of moving, with what only they need to remember.
//
// Every request is answered through GetEstado: under way, done (send the next point) or failed. While the
// motor is locked (Inmoviliza) requests are ignored. Speeds are units per tick.
class MotorPeaton final : public Motor {
 public:
  MotorPeaton();
  ~MotorPeaton() override;
  MotorPeaton* Peaton() override { return this; }

  bool LeerDefinicion(const ElementoNotacion& definicion, Bicho& dueno) override;
  void IniciaEnMundo() override;
  void Actualiza() override;
  void Serializa(FlujoMemoria& flujo) override;
  void RestauraTrasCarga() override;

  // --- Going to a point of the sector, or over one of its edges into the next ---
  enum OpcionMarcha : uint32_t {
    kCorriendo = 0x1,
    kSinFrenada = 0x2,   // no slide at the end, and no turn on the spot of up to 91 degrees at the start
    kGiraAntes = 0x4,    // a runner who starts from rest turns on the spot too
    kSinEsquivar = 0x8,  // doesn't step around other creatures
  };
  // siguiente: the point after this one, if it is known.
  void AndaAPunto(const Vector3& punto, float velocidad, uint32_t opciones);
  void AndaPorRuta(const Vector3& punto, BordeSector& tramo, float velocidad, const Vector3* siguiente,
                   uint32_t opciones);
  // As AndaAPunto and AndaPorRuta, but around the sector's obstacles. indice: which of the edge's free
  // stretches to cross; -1 for the whole edge.
  void VeAPunto(const Vector3& punto, float velocidad, uint32_t opciones);
  void VePorRuta(const Vector3& punto, BordeSector& tramo, float velocidad, const Vector3* siguiente,
                 uint32_t opciones, int32_t indice);
  void AndaDeLado(const Vector3& punto, float velocidad);
  void AndaConControl(Angulo rumbo, float velocidad, bool corre);  // every tick that the player steers
  void Gira(Angulo rumbo, bool despacio);
  void GiraHaciaAngulo(Angulo rumbo) override { Gira(rumbo, false); }
  void GiraEnHabitaculo(Angulo rumbo, bool despacio);  // in the open hatch of a tank; fails in other seats

  // --- Getting past what can't be walked ---
  // Up or down the edge's step, from pie on this side to destino on the other.
  void Encaramate(const BordeSector& borde, const Vector3& pie, const Vector3& destino);
  void SaltaValla(const Bicho& valla);
  void SaltaVallaEnRuta(const Bicho& valla, const Vector3& despegue, const Vector3& llegada);
  void SaltaPrecipicio(BordeSector& borde);
  void Zambullete(const PosicionMundo& desde, Angulo rumbo);
  void EntraAlAgua(const PosicionMundo& desde, Angulo rumbo, const Vector3& hasta, Angulo rumboEntrada,
                   bool deCabeza);
  void TiraDeCabeza(const PosicionMundo& desde, Angulo rumbo);
  void SaltaConTrampolin(const Bicho& trampolin);
  void ColocaSobrePunto(const PosicionMundo& lugar);  // high above the place, to come down on it by parachute
  void DerribaPuerta();  // the run that is under way ends by bursting through the owner's door
  bool DerribandoPuerta() const;

  // --- Climbing and diving: each unit takes its own requests; they are in the file of its name ---
  class Escalas;  // ladders, ropes and walls
  class Cables;
  class Fachadas;
  class Buceo;
  auto& Escalas() { return *escalas; }
  auto& Cables() { return *cables; }
  auto& Fachadas() { return *fachadas; }
  auto& Buceo() { return *buceo; }
  // What the walker hangs from; null when it hangs from nothing, or from something else.
  Bicho* GetEscala() const;
  Bicho* GetGancho() const;
  Cable* GetCable() const;
  DatosFachada* GetFachada() const;
  // The ground where the climb that is under way ends, or else that on which the walker is. Null where only
  // its end tells: on a facade, or with a window at the top.
  const Sector* SueloTrasTrepar() const;
  const Sector* SueloAlExtremo(bool arriba) const;  // of what is climbed
  bool EncaraEscala() const;                        // still stands, and only turns to what it is to climb
  bool SalDeModo();  // lets go of it, whatever it is; false when it hangs from nothing

  // --- A rope that is paid out along the ground ---
  void EmpiezaCableGarfio(const PosicionMundo& meta, const PosicionMundo& amarre);
  void TerminaCableGarfio();
  void TropiezaConCable();

  // --- Steering a diver by keys ---
  bool ActivaControlDirecto(const VelocidadesControl& velocidades) override;
  bool DesactivaControlDirecto() override;

  // --- Poles. Whoever has taken hold of a pole, or got to its top, holds still. ---
  void AgarraPalo(Bicho& poste);
  void SubePalo(bool conCable = false);  // and from its top goes on to the cable there, if there is one
  void PasaDeCableAPalo(Bicho& poste);
  void BajaPalo();
  void SaltaDePalo();
  void ApuntaEnPalo();  // aims from up there, and may turn to do so
  void DejaDeApuntarEnPalo();

  // --- Standing with the back to a wall, until SalDeEstadoFisico ---
  void PegateAPared(BordeSector& pared);
  void AndaPegadoAPared(const Vector3& punto);  // follows the wall round corners, too

  // --- Posted at a sector's edge, and swinging out over the edge and back ---
  void ColocaEnBorde(BordeSector& borde, const AnimacionesBorde& cuales);
  void SalvaBorde();
  void RetrocedeDeBorde();
  void DejaBorde();

  // --- Through a window, from the side that the entity stands on ---
  void ColarsePorVentana(Bicho& ventana);
  void SalDeVentanaASuelo(Bicho& ventana);   // leaps
  void SaltaDeVentana(Bicho& ventana);       // only lets himself drop
  void SalDeVentanaAEscala(Bicho& ventana);  // holds still on the ladder that hangs from the window
  void SalDeVentanaAGancho(Bicho& ventana);
  void SalDeVentanaACable(Bicho& ventana);    // the cable that starts at the window
  void SaltaDeVentanaACable(Bicho& ventana);  // the cable that passes before the window
  void PasaDeVentanaAFachada(Bicho& ventana);
  void EntraPorVentanaDesdeCable(Bicho& ventana);  // from either cable; ventana: the window's outer face
  void EntraPorVentanaDesdeFachada(Bicho& ventana);
  void ArrojaPorVentana(Bicho& ventana);  // the motor's owner, a body, is thrown

  // --- Being put somewhere. Put on a sector that transfers pedestrians, the walker ends where that
  // leads. ---
  bool TransfiereA(const PosicionMundo& lugar, Angulo rumbo, bool valida);
  bool SituaEn(const PosicionMundo& lugar, Angulo rumbo, bool valida) override {
    return TransfiereA(lugar, rumbo, valida);
  }
  // postura: the EstadoFisico to arrive in, upright or on the ground; with any other the walker may fall.
  bool AtraviesaTransfer(const PosicionMundo& lugar, Angulo rumbo, bool valida, int postura) override;
  void UsaAutotransfer() override;
  void ExpulsaASector(Sector& sector) override;  // just over its edge; what the walker was doing fails

  // --- Stopping ---
  void Para() override;  // at once
  void Detente();        // with a slide, after a run
  void ParaEnSeco();     // at once, and forgets that it was asked for anything
  void Anula() override { ParaEnSeco(); }
  void Pausa() override;
  void Reanuda() override;
  void SalDeEstadoFisico();  // leaves the wall that the walker is flattened against
  void TerminaEstadoEspecial();
  void PuntoDeFrenada(PosicionMundo& lugar) const;  // in: where a slide begins; out: where it ends

  // --- Being taken over by a vehicle, a mount or death ---
  void Inmoviliza();
  void Desactiva() override { Inmoviliza(); }
  void InmovilizaDerribado();
  // For somebody struck while getting off at the top of a climb: hangs there again. False for everybody else.
  bool SigueColgado();
  void Libera();
  void Hunde();
  void MarcaPorDificultad();  // lets the body sink into the scenario below, but not in an easy game
  bool EstaInmovilizado() const { return inmovilizado; }
  bool TomadoDesdeFuera() const { return tomadoDesdeFuera; }

  // --- Postures ---
  // objeto: the window behind which the walker then has its double.
  void CambiaPostura(EstadoFisico postura, Bicho* objeto = nullptr);        // with its animation
  void CambiaPosicionASaco(EstadoFisico postura, Bicho* objeto = nullptr);  // at once
  void PasaADePie();
  void EmpiezaANadar();  // at the place proposed
  void SalDelAgua();     // goes down to the ground, wherever it is
  void PasaALlevarObjeto(TipoCarga carga);
  void ColocaDePie(const Vector3& punto, int32_t escenario);
  void ColocaEnTierra(const Vector3& punto, int32_t escenario);
  bool PuedeCambiarAPostura(EstadoFisico postura) const;
  bool PuedeCambiarAPosturaEn(EstadoFisico postura, const Sector* sector) const;
  bool PuedeQuedarseDePie() const { return PuedeCambiarAPostura(EstadoFisico::Andando); }
  bool PuedeQuedarseEnTierra() const { return PuedeCambiarAPostura(EstadoFisico::Agachado); }
  static constexpr int32_t kFormaTumbada = 4;
  void PonFormaPorIndice(int32_t indice);
  void PonFormaPorPostura();
  void SetVariacionAndar(int32_t variacion, MotivoAndar motivo);  // 0 takes back what that reason gave him
  int32_t GetVariacionAndar(MotivoAndar motivo) const;            // whether it shows or not

  // --- Giving way ---
  void PonAviso(int valor) override { aviso = valor != 0; }  // whether to dodge and look for room
  bool GetAviso() const { return aviso; }
  void CompruebaRetroceso();  // whoever lies with the legs in a wall turns until they are free

  // --- Speed and heading ---
  void SetFactorVelocidad(float factor) override { factorVelocidad = factor; }
  float GetFactorVelocidad() const override { return factorVelocidad; }
  float GetVelocidad() const override;
  Punto2 GetVectorVelocidad() const override { return velocidad; }
  float GetVelocidadMaxima() const override { return velocidadMaxima; }
  float GetAceleracion() const override { return aceleracion; }
  void SetVelocidadGiro(Angulo porTick) override { velocidadGiro = porTick; }
  Angulo GetVelocidadGiro() const override { return velocidadGiro; }
  Angulo GetAngulo() const override { return velocidadAngular; }  // the turn of the last tick
  Angulo GetAnguloObjetivo() const override { return angulo; }
  Angulo GetAnguloEnAsiento() const override;
  bool MiraHaciaObjetivo() const;
  void SetBichoObjetivo(Bicho* bicho);
  Bicho* GetBichoObjetivo() const override;

  // --- What it is doing ---
  ModoPeaton GetModo() const { return modo; }
  EstadoPeaton GetEstadoPeaton() const { return estadoPeaton; }
  bool EnMovimiento() const { return !Es(EF_REPOSO); }
  bool EnMovimientoLibre() const override { return EnMovimiento(); }
  bool EnMarcha() const { return Es(EF_EN_MARCHA); }
  bool EstaEnPausa() const { return estadoPeaton == EP_PAUSA; }
  EstadoPeaton EstadoSinPausa() const { return EstaEnPausa() ? estadoPausado : estadoPeaton; }
  bool EnPausa() const override { return EstaEnPausa(); }
  bool EsPausable() const;
  bool AnimacionInterrumpible() const { return !Es(EF_ANIMACION_FIJA); }
  bool EstadoEspecialTerminable() const;
  bool EstadoFachadaTerminable() const { return Es(EF_FACHADA_TERMINABLE); }
  bool FueraDelSuelo() const { return Es(EF_FUERA_DEL_SUELO); }
  bool FueraDeTransicion() const { return modo != MODO_TRANSICION; }
  // It is on its way up, after a leap or a fall into the water or because it was told to.
  bool VuelveAFlote() const {
    return estadoPeaton == EP_SUMERGIDO_TRAS_CAIDA || estadoPeaton == EP_BUCEAR_A_COTA;
  }
  bool LlegoCorriendo() const { return VaDeprisa(ClasePaso::DePie); }
  bool LlegoNadandoDeprisa() const { return VaDeprisa(ClasePaso::Nadando); }
  bool EnSigilo() const;
  bool EnAlerta() const;  // sneaks, because an enemy could see the walker
  bool EnSombra() const override;
  bool EstaSobrecargado() const;
  int32_t GetAnimacionLibreActual() const { return animacionLibreActual; }
  std::string_view NombreAnimacionActual() const { return NombreAnimacion(animacionLibreActual); }
  std::pair<Punto2, float> CirculoDeEsquiva() const;  // the circle's centre and radius: others keep out of it

  // --- Would a step do? ---
  const PoseMotor* GetPose() const override { return &propuesta; }
  bool PoseValida(const PoseMotor& pose) const override;
  bool ChocaConBichos(const PoseMotor& pose) const override;  // with any obstacle of its sector
  bool ChocaConBicho(const PoseMotor& pose, const Bicho& otro) const override;
  bool ChocaConForma(const PoseMotor& pose, const Bicho& otro, const Vector3& posicion,
                     Angulo giro) const override;

 private:
  // --- The units, each in the files of its name ---
  class Unidad;
  class Andares;
  class Posturas;
  class Marcha;
  class Esquiva;
  class Rodeo;
  class Frenada;
  class Giros;
  class Gobierno;
  class CesionPaso;
  class Empujes;
  class Saltos;
  class Embestida;
  class Ventanas;
  class Paredes;
  class Zambullidas;
  class Palos;
  class Caidas;
  class Cuerpo;
  class Garfio;
  const std::unique_ptr<Andares> andares;
  const std::unique_ptr<Posturas> posturas;
  const std::unique_ptr<Marcha> marcha;
  const std::unique_ptr<Esquiva> esquiva;
  const std::unique_ptr<Rodeo> rodeo;
  const std::unique_ptr<Frenada> frenada;
  const std::unique_ptr<Giros> giros;
  const std::unique_ptr<Gobierno> gobierno;
  const std::unique_ptr<CesionPaso> cesionPaso;
  const std::unique_ptr<Empujes> empujes;
  const std::unique_ptr<Saltos> saltos;
  const std::unique_ptr<Embestida> embestida;
  const std::unique_ptr<class Escalas> escalas;
  const std::unique_ptr<Ventanas> ventanas;
  const std::unique_ptr<Paredes> paredes;
  const std::unique_ptr<Zambullidas> zambullidas;
  const std::unique_ptr<Palos> palos;
  const std::unique_ptr<Caidas> caidas;
  const std::unique_ptr<Cuerpo> cuerpo;
  const std::unique_ptr<class Buceo> buceo;
  const std::unique_ptr<class Cables> cables;
  const std::unique_ptr<Garfio> garfio;
  const std::unique_ptr<class Fachadas> fachadas;

  // --- What each key does to a diver (BuceoPaso.cpp) ---
  void ControlAvanza() override;
  void ControlGiraIzquierda() override;
  void ControlGiraDerecha() override;
  void ControlAccion1() override;
  void ControlAccion2() override;
  void ControlCorrer() override;

  // --- The state table and what all states do (MotorPeatonEstados.cpp) ---
  struct FilaEstado;
  static const FilaEstado* BuscaFila(EstadoPeaton cual);  // null for a state that isn't written yet
  bool Es(RasgoEstado rasgo) const;
  bool TieneRutina() const;
  void EjecutaEstado();
  void EntraEnEstado(EstadoPeaton nuevo);
  void EntraEnReposo();
  void TerminaEnReposo();
  bool Atiende();  // begins every request for a move; false while the motor is locked
  bool AtiendeEnPalo();
  bool EnTransito() const;  // on a way that has to be gone to its end
  void FallaMovimiento();
  bool DetieneEnModo();  // false when this mode, or this state of it, can't be stopped
  void InmovilizaSegunModo();
  void Bloquea();
  void PonAnimacion(IdAnimacion animacion);             // leaves the countdown alone
  void PonAnimacionTemporizada(IdAnimacion animacion);  // sets the countdown to the animation's frames
  void SueltaAnimacion();
  void SueltaAnimacionDelEstado();  // if the state that is being left had put one on
  bool VaDeprisa(ClasePaso como) const;
  void SigueAlTransporte();

  // --- Steps (MotorPeatonPaso.cpp) ---
  Punto2 Aqui() const;
  void ProponQuedarse();
  void ProponEnSuelo(Punto2 punto, Sector& sector);
  void PasoDeGiro(Angulo porTick);  // towards angulo
  void PasoRecto(Punto2 desplazamiento);
  static PosicionMundo HastaDondeLlega(const PosicionMundo& desde, Punto2 hasta);
  bool PuedeEntrar(const Sector& sector) const;
  bool PropuestaValida() const { return PoseValida(propuesta); }
  ObstaculoSector ObstaculoEn(const PosicionMundo& lugar) const;
  bool HayObstaculoEn(const PosicionMundo& lugar);  // notes in bichoQueEstorba who is in the way
  bool PropuestaAceptable() { return PropuestaValida() && !HayObstaculoEn(propuesta.lugar); }
  void AplicaPropuesta();
  void AplicaGiroPropuesta();
  void ColocaEn(const PosicionMundo& lugar);
  static const Autotransfer* AutotransferDe(const Sector* sector);  // null when the sector leads nowhere
  bool ProponAutotransfer(const Sector* sector);

  // --- What is heard of the walker (MotorPeatonRuidos.cpp) ---
  static void PrecargaSonidos();
  void Salpica();
  void SuenaGolpe();  // of its body on the ground
  void PintaSalpicadura();

  // --- Transfers (MotorPeatonTransfer.cpp) ---
  void ProponDestino(const PosicionMundo& lugar, Angulo rumbo);
  bool SectorAccesible(const Sector& sector) const;
  void OlvidaImpulso();

  // --- What the units share ---
  EstadoPeaton estadoPeaton = EP_REPOSO, estadoPausado = EP_REPOSO;
  ModoPeaton modo = MODO_SIN_CAMBIO;
  ClasePaso clasePaso = ClasePaso::Ninguna;
  TipoMovilidad tipoMovilidad = TipoMovilidad::Pisable;
  TipoTransicion tipoTransicion = TipoTransicion::Ninguna;
  PropuestaPaso propuesta;
  PeticionAnimacion peticion;
  IdAnimacion animacionLibreActual = kSinAnimacion;
  int32_t ticksAnimacion = 0;

  Vector3 puntoDestino;         // the point that it is heading for
  Angulo angulo = 0;            // the heading that it steers to
  Angulo velocidadGiro;         // how far it may turn in a tick
  Angulo velocidadAngular = 0;  // how far it turned in the last tick
  Punto2 velocidad;             // the last step
  float factorVelocidad = 0;    // no factor: the length of a step
  float velocidadActual = 0;    // upwards, in jumps and falls
  float alturaAnterior = 0;     // before the last step
  bool corriendo = false;
  bool puedeAndar = true, puedeAndarPausado = false;
  bool aviso = true;
  bool enTransporte = false;
  bool animacionBloqueada = false;  // not just the animation: the motor takes no requests either
  bool tomadoDesdeFuera = false, inmovilizado = false;
  Ref<Bicho> bichoObjetivo, bichoQueEstorba;

  // From its definition.
  Angulo velAngularMaxima = 0, acelAngular = 0;
  float velocidadMaxima = 0, aceleracion = 0;
  bool comienzaAgachado = false, encaraEscalas = true;
};
