// One thing that an enemy soldier does: the base of his routines, and of all else that keeps him busy.
#pragma once

#include <array>
#include <memory>
#include <span>

#include "Base/utils/EnOrden.h"
#include "Gente/Soldados/Estimulo.h"
#include "Mundo/Bicho/Mensaje.h"
#include "Mundo/Bicho/NombresAnimacion.h"

class ComporAlemanScript;
class Disparador;
class GestorMovimiento;
class Sentidos;
class Vigilador;

// The numbers are fixed. Those below 100 are his routines, which his stimuli start.
enum class IdActividad : int32_t {
  Ninguna = 0,
  Perseguir = 1,
  Liberar = 4,
  MirarVictima = 5,
  ExaminarCadaver = 6,
  AcecharYacente = 7,
  IrAPuestoDeTiro = 8,
  GranadaVentana = 9,
  LanzarGranada = 10,
  GranadaDesdeFuera = 11,
  DispararDesdeElSitio = 12,
  Examinar = 13,
  BuscarEnObjeto = 14,
  SeguirRastro = 15,
  RegistrarPunto = 16,
  MirarPosicion = 17,
  Patear = 18,
  Escuchar = 19,
  CharlarConNino = 20,
  CharlarConPaisano = 21,
  Investigar = 22,
  InvestigarPasos = 23,
  SeguirConLaVista = 24,
  ApuntarYDisparar = 25,
  MirarFijamente = 26,
  Fumar = 27,
  Artillero = 28,
  IrAlArma = 29,
  ArmaEstatica = 30,
  Inspeccionar = 31,
  Dormir = 32,
  VigilarSospechoso = 33,
  Envenenado = 34,
  ContestarTelefono = 35,
  Beber = 36,
  Golpear = 37,
  Acercarse = 38,
  GritarAlarma = 39,
  GritarAviso = 40,
  InspeccionarFoso = 41,
  EncogerHombros = 42,

  Muerto = 104,
  Invadir = 105,
  Enfundar = 107,  // puts his weapon away, before he can start what is pending
  Guardia = 108,   // is at his post, on his way to it, or on his route
  Aturdido = 109,
  Atado = 110,
  Herido = 111,
  Sujeto = 112,
  Distraido = 114,
  Borracho = 118,
  Oculto = 125,  // an invader out of sight, until he is sent in
  Deslumbrado = 130,
  Esquivar = 131,

  // From here on, what his script has him do.
  Guion = 200,
  Tarea,
  TareaConArma,
  VolverAlGuion,
  MirarConPrismaticos,  // a lookout also starts the mission so
  CortarAlambrada = 217,
  Sentarse,
  Montar,
};
constexpr bool EsRutina(IdActividad id) { return id < IdActividad::Muerto; }

enum class Mirada { Barre, Reposa, Sigue };

// What holds while an activity is in one of its states.
struct Disposicion {
  Mirada mirada;
  TipoEstimulo umbral = TipoEstimulo::Ninguno;  // what is less urgent doesn't reach him
  uint64_t ignorados = 0;
  bool quieto = false;  // he doesn't step aside for others
};
struct FilaEstado {
  int32_t estado;
  Disposicion disposicion;
};

// An activity ends when the soldier starts another one, which may be in the middle of a call of its own: it
// is kept until the end of the tick, but must leave him alone from then on. The soldier takes back by himself
// its animation, its icon, its claims on others and the attention that it paid them.
class Actividad {
 public:
  virtual ~Actividad() = default;

  virtual void Empieza() = 0;
  virtual void Actualiza() = 0;  // once a tick
  virtual void Termina() {}
  virtual void ProcesarMensaje(CodigoMensaje, ParametroMensaje) {}
  virtual void Serializa(FlujoMemoria& flujo);  // a subclass saves its own fields behind these

  Blanco blanco;  // whom or what the activity was started on
  IdActividad anterior = IdActividad::Ninguna;

 protected:
  static constexpr bool kQuieto = true, kCuentaDeteccion = true;

  // The table of a subclass, with a row for each of its states in their order.
  template <size_t N>
  static consteval std::array<FilaEstado, N> Estados(const FilaEstado (&filas)[N]) {
    if (!EnOrden(filas, &FilaEstado::estado)) throw "a row isn't at its state's place";
    return std::to_array(filas);
  }
  Actividad(ComporAlemanScript& soldado, std::span<const FilaEstado> estados);

  void Entra(int32_t nuevo);  // an index of its states
  void Fin();                 // he goes back to his duties
  // He refuses to leave his place for these stimuli: he shrugs, and ignores their like for long.
  void SeNiega(uint64_t estimulos);

  // Whether he starts on the stimulus of this tick in place of this. An intruder may count against the
  // mission's score.
  bool Interrumpida(bool cuentaDeteccion = false);

  bool HaLlegado() const;
  bool HaFallado() const;
  bool MiradaQuieta() const;  // the gaze has done what it was asked for, or can't
  bool AnimacionAcabada() const;
  IdAnimacion SegunPostura(IdAnimacion dePie, IdAnimacion arrodillado, IdAnimacion tumbado) const;
  bool SeAgota() { return cuenta <= 0 || --cuenta == 0; }

  bool EntraEnCombate();    // he has seen his target; true if it takes him by surprise
  bool PasaARegistrarlo();  // starts to search his target, if that has become a thing to search

  // These end the activity, and answer false, when the target is in another scenario.
  bool MiraAlBicho(uint32_t opcionesCono);
  bool MiraAlLugar();

  ComporAlemanScript& soldado;
  Bicho& dueno;
  GestorMovimiento& movimiento;
  Vigilador& vigilador;
  Disparador& disparador;
  Sentidos& sentidos;
  int32_t estado = 0;
  int32_t cuenta = 0;  // the ticks that its state has left

 private:
  std::span<const FilaEstado> estados;
};

struct FilaActividad {
  IdActividad id;
  std::unique_ptr<Actividad> (*crea)(ComporAlemanScript& soldado);
  uint32_t accionesAdmitidas;  // the soldier's Bicho::mascaraInterfaz meanwhile
  bool conArma;                // he may keep his weapon in hand; else he holsters first
};
const FilaActividad* BuscaActividad(IdActividad id);  // null for a number that is none
