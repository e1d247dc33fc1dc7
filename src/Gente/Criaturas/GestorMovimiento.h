// Carries out what a behaviour wants of its creature's legs: walking somewhere, turning, changing posture.
#pragma once

#include <cstdint>
#include <optional>
#include <span>

#include "Cuerpo/Motores/PathTool.h"
#include "Gente/Criaturas/AproximacionManejo.h"
#include "Gente/Criaturas/ProgramasMovimiento.h"
#include "Mundo/Bicho/EstadoLogico.h"
#include "Mundo/Bicho/TipoRuido.h"

class MotorPeaton;
class PosicionNombrada;
struct EventoRuido;

enum class EstadoMovimiento : int32_t {
  EnMarcha = 1,
  Completado,
  Inactivo,  // never asked for anything, or suspended
  Fallido,   // ended without getting there
};

// How to go somewhere. The path's clearance is the manager's own.
struct Marcha {
  PeticionCamino camino;
  Postura postura = Postura::Normal;  // taken before it sets off
};

// What a creature has to put away before it walks. Its behaviour stands for it.
class ArmaEnMano {
 public:
  virtual bool ArmaEnUso() const = 0;  // being drawn, fired or holstered
  virtual void GuardaArma() = 0;       // if it is drawn; takes time
  virtual void GuardaArmaYa() = 0;

 protected:
  ~ArmaEnMano() = default;
};

// A request takes the place of the one before, chooses a program of steps and runs them as far as they get at
// once; Actualizar goes on from there. Nobody waits: callers look at GetEstado every tick. Requests answer
// false when they have failed already.
class GestorMovimiento {
 public:
  static constexpr float kSinCamino = 1e8f;

  void AsignarDueno(Bicho& bicho);
  void SetArma(ArmaEnMano& suya) { arma = &suya; }
  void QuitarDueno();
  void Actualizar();                                  // once a tick
  void Serializa(FlujoMemoria& flujo, Bicho& bicho);  // loading binds it again

  // --- Going somewhere ---
  bool IrAPos(const PosicionMundo& destino, const Marcha& marcha);
  // When that has refused: as near to the place as there is a way. False if it is that near already.
  bool Acercarse(const PosicionMundo& destino, const Marcha& marcha);
  std::optional<PosicionMundo> LoMasCerca(const PosicionMundo& destino, const Marcha& marcha) const {
    return camino.LoMasCerca(destino, marcha.camino.movilidad, marcha.camino.flags);
  }
  bool IrAPosYMirar(const PosicionMundo& destino, const Marcha& marcha);  // only until it sees the place
  bool IrAPosYGirar(const PosicionMundo& destino, Angulo final, const Marcha& marcha);
  bool SalirDelAguaA(const PosicionMundo& destino, const Marcha& marcha);
  bool IrNadandoYBucear(const PosicionMundo& destino, const Marcha& marcha);  // from the land
  bool IrAPuntoManejo(Bicho& objetivo, ModoAproximacion modo, const Marcha& marcha);
  bool UsarTransfer(Bicho& transfer, const Marcha& marcha);  // up to a door or a window, and through it
  bool PegarseACulo(Bicho& objetivo, Movilidad movilidad, uint32_t flags);  // follows until it is stopped
  // These go to the nearest candidate, or the better of two, and answer which. None when there is no way to
  // any: then what the creature was doing goes on.
  std::optional<size_t> IrAPosPorCamino(std::span<const PosicionMundo> candidatos, const Marcha& marcha);
  std::optional<int> IrAPosConPeticion(const PosicionMundo& a, const PosicionMundo& b, const Marcha& marcha);

  // --- Taking a named position, with its heading and its posture. They fail when it is somebody else's. ---
  bool OcuparPosicion(PosicionNombrada& cual, const Marcha& marcha);
  bool OcuparPosicionSinAndar(PosicionNombrada& cual);    // turns, and is there
  bool TeletransportarAPosicion(PosicionNombrada& cual);  // at once

  // --- On the spot. At a window it turns no more than 35 degrees from looking straight out. ---
  bool Girar(Angulo angulo, bool despacio = false);
  bool GirarRelativo(Angulo giro, bool despacio = false);
  bool GirarHaciaPos(const Vector3& punto, bool despacio = false);
  bool SalirDeVentanaYGirar(Angulo giro, bool despacio = false);
  bool CambiarPostura(Postura postura, Bicho* objeto = nullptr);
  bool CambiarPosturaASaco(Postura postura, Bicho* objeto = nullptr);  // without its animation
  bool EsperarTiempo(int32_t ticks);
  bool Sumergirse() { return Pide(ProgramaMovimiento::Sumergirse); }
  bool Emerger() { return Pide(ProgramaMovimiento::Emerger); }

  // --- Breaking off ---
  void Parar();    // on the spot; counts as completed
  bool Detener();  // a walk comes to rest first
  void Suspender();
  void Reanudar();  // only after Suspender

  // --- Questions ---
  EstadoMovimiento GetEstado() const { return estado; }
  bool EnMarcha() const { return estado == EstadoMovimiento::EnMarcha; }
  bool HaTerminado() const { return !EnMarcha() && estado != EstadoMovimiento::Inactivo; }
  PasoMovimiento PasoActual() const { return PasosDe(programa)[posicion]; }
  // Whether a hit may show now.
  bool PermiteReaccion() const;
  float LongitudCamino(const PosicionMundo& destino, Movilidad movilidad, uint32_t flags);  // or kSinCamino
  std::optional<size_t> CaminoAlMasCercano(std::span<const PosicionMundo> candidatos, const Marcha& marcha);
  float LongitudCaminoActual() const { return camino.LongitudCamino(); }  // -1 unless it follows one

  void SetHolguraCamino(float h) { holgura = h; }
  void EncuadraDueno() const;  // in the view that follows it, when it has got somewhere without walking

  bool sinRuido = false;  // else a player's character who hurries is heard

 private:
  enum class Resultado { Espera, Cumplido, Fallido, Siguiente };

  void Prepara(ProgramaMovimiento nuevo);
  bool Pide(ProgramaMovimiento nuevo);
  bool PideMarcha(ProgramaMovimiento nuevo, const PosicionMundo& donde, const Marcha& como);
  bool PidePosicion(ProgramaMovimiento nuevo, PosicionNombrada& cual, const Marcha& como);
  bool PideGiro(ProgramaMovimiento nuevo, Angulo hacia, bool lento);
  bool CorrePasos();
  PeticionCamino ConHolgura(PeticionCamino peticion) const;
  MotorPeaton* Peaton() const;
  TipoRuido RuidoDeMarcha() const;
  void ActualizaRuido();
  void SueltaEscala();

  // --- The steps (PasosMovimiento.cpp) ---
  Resultado Ejecuta(PasoMovimiento paso);
  Resultado EstableceEstadoLogico(Postura postura, Bicho* objeto);
  Resultado CambiaPosASaco();
  Resultado SalDeFSTChungo();
  Resultado VeA(const PosicionMundo& donde);
  Resultado VeAAndar();
  Resultado VeANadar();
  Resultado SalDelAgua();
  Resultado Sumerge();
  Resultado Emerge();
  Resultado Gira(Angulo hacia);
  Resultado PegateACulo();
  Resultado EsperaMotor() const;
  Resultado EsperaFSTChungo();
  Resultado EsperaPostura(Resultado siFalla);
  Resultado EsperaDisparador() const;
  Resultado EsperaPathTool();
  Resultado EsperaHastaVerDestino();
  Resultado EsperaPuntoManejo() const;
  void ConfirmaPostura();
  void AjustaPostura();

  // --- Those through a door or a window (PasosTransfer.cpp) ---
  Resultado EsperaLlegaATr();
  Resultado LanzaSecTr();
  Resultado AtraviesaTr();
  Resultado NotificaTr();
  void QuitaSecLibre();

  Bicho* bicho = nullptr;      // owns the behaviour that owns this
  ArmaEnMano* arma = nullptr;  // not saved
  PathTool camino;
  AproximacionManejo aproximacion{camino};
  float holgura = 0;
  Ref<EventoRuido> ruido;

  EstadoMovimiento estado = EstadoMovimiento::Inactivo;
  ProgramaMovimiento programa = ProgramaMovimiento::Ninguno;
  uint32_t posicion = 0;         // which step of the program is next
  bool saliendoDeApuro = false;  // waits for the motor to leave an awkward physical state
  bool animando = false;         // the creature's free animation is the manager's

  // What the requests have said. Each program reads its own.
  Marcha marcha;
  PosicionMundo destino;
  PosicionNombrada* nombrada = nullptr;
  Ref<Bicho> objetivo, objetoPostura;
  ModoAproximacion modoAproximacion = ModoAproximacion::General;
  Angulo angulo = 0;
  bool despacio = false;
  int32_t cuentaAtras = 0;
};
