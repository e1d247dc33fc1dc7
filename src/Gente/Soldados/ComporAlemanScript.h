// The behaviour of an enemy soldier who is no member of a patrol.
#pragma once

#include <array>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "Base/utils/GeneradorAleatorio.h"
#include "Cosas/Armas/Disparador.h"
#include "Cuerpo/Animadores/IconosExpresion.h"
#include "Cuerpo/Sentidos/Vigilador.h"
#include "Gente/Criaturas/GestorMuerte.h"
#include "Gente/Criaturas/TemporizadorEventoAnimacion.h"
#include "Gente/Soldados/Actividad.h"
#include "Gente/Soldados/Artilleros.h"
#include "Gente/Soldados/Linterna.h"
#include "Gente/Soldados/RecorridoPatrulla.h"
#include "Gente/Soldados/Sentidos.h"
#include "Gente/Soldados/Tropa.h"
#include "Mundo/Bicho/Comportamiento.h"
#include "Mundo/Caminos/SeguidorMapaInvasion.h"

class GuionSoldado;

// He does one Actividad at a time. Left alone he keeps his post or walks his route; what his Sentidos report
// starts a routine, and what is done to him one of the others. The activities work him through his public
// parts and the operations here.
class ComporAlemanScript final : public Comportamiento {
 public:
  using Voz = VozSoldado;
  static constexpr int32_t kSinLimite = -1;
  static constexpr float kAlcanceVigia = 400;  // beyond which a lookout only watches
  static constexpr float kAlcanceVoz = 300;    // within which he can chat from where he is

  ComporAlemanScript();
  ~ComporAlemanScript() override;

  bool LeerDefinicion(const ElementoNotacion& definicion) override;
  bool AsignarDueno(Bicho& bicho) override;
  void QuitarDueno() override;
  void IniciarEnMundo() override;
  void Actualizar() override;
  void Trasladado() override;
  void ProcesarMensaje(CodigoMensaje codigo, ParametroMensaje parametro) override;
  std::optional<std::string> NombreArmaVisible() const override;
  void Serializa(FlujoMemoria& flujo) override;

  // --- What he does (ComporAlemanScriptActividades.cpp) ---
  IdActividad GetActividad() const { return idActividad; }
  bool Hace(IdActividad id) const { return idActividad == id; }
  // Ends what he is doing, and starts an activity. One that needs free hands waits until he has holstered.
  void Empezar(IdActividad id, const Blanco& blanco = {});
  void ArrancarPendiente();
  void FinDeRutina();  // he goes back to his script, or to his post
  GuionSoldado& Guion() { return *guion; }
  void Aturdir(int32_t ticks = 0);                 // 0: for as long as the difficulty says
  void SeguirMapaInvasion(std::string_view nodo);  // he is an invader from now on

  // --- How he reacts (ComporAlemanScriptReaccion.cpp). True when he has started something else. ---
  bool AtenderEstimulo(bool cuentaDeteccion);
  bool Reacciona(const Estimulo& estimulo);
  void AtacarA(const Blanco& blanco);
  void SeNiega(uint64_t estimulos, Bicho* cosa);
  bool DarAlarma() { return DaAlarmaSoldado(*dueno, japones); }
  // Raises the alarm over an ally whom he fights: only in missions that ask for it.
  void DarAlarmaPorAliado();
  void Alertarse();  // he shoots on sight, until he has been at ease for long enough
  void Calmarse();   // one tick of being at ease
  bool Alertado() const { return sentidos.alertado; }
  bool EnAlarma() const { return alarmado; }
  void ActivarModoAlarma();
  void DetenerVigilancia();  // he is blind but for his routines, and may go anywhere
  // Takes his sniper's rifle, if he is a sniper and has it; he doesn't move then.
  void ElegirArmaFrancotirador();
  void DejaElRifle();
  // If he is a lookout: tells the gunner who is in the gun's zone.
  void AvisaAlArtillero(const Blanco& blanco) const;
  // Tells the sniper who is nearest to the place.
  static void AvisaAlFrancotirador(const PosicionMundo& lugar);
  bool SeAburre();  // for one who is on guard or in his script; true when he has begun to drink or smoke

  // --- Questions ---
  bool LoDejanSalir() const;  // whether his definition and his script let him leave his post
  bool PuedeDejarSuSitio() const;
  bool EsObjetivoValido(const Blanco& blanco) const;  // he has it in sight
  bool PuedeCogerObjeto(const Bicho* objeto) const;
  bool ArmaOcupada() const { return ::ArmaOcupada(disparador); }
  bool Indefenso() const { return Hace(IdActividad::Aturdido) || Hace(IdActividad::Atado); }
  static int32_t Parametro(std::string_view nombre) { return ParametroJuego(nombre); }

  // --- What shows of what he does ---
  void LanzarAnimacion(IdAnimacion id, bool sinHerida = true);  // a wound doesn't cut into it
  // Stops his animation, but not that of his death.
  void PararAnimacion();
  const TemporizadorEventoAnimacion& GetAnimacion() const { return animacion; }
  void PonIcono(IconoExpresion icono, int32_t ticks = kSinLimite);
  void PonCuentaAtras(int32_t quedan, int32_t de);
  void QuitaIcono() { PonIcono(IconoExpresion::Ninguno); }
  void Habla(Voz voz, float volumen) const { HablaSoldado(*dueno, japones, voz, volumen); }
  void AvisaMotor(bool cedeElPaso) const;
  void PonConoEspecial(bool especial);
  void DirigeFoco(const Blanco& blanco) const;  // his searchlight, if he has one; nobody lets it go
  // Gets out of a cabin, facing hacia, which may be nowhere; false while there is no room.
  bool SaleDeHabitaculo(const PosicionMundo& hacia);

  // --- His claims on others ---
  void MarcarAtencion(Atencion cual, Bicho* otro);               // null takes it back
  void ReservarObjeto(Bicho* cosa, int32_t ticks = kSinLimite);  // other soldiers overlook it; null likewise

  struct Puesto {
    PosicionMundo lugar;
    Angulo angulo = 0;
    Postura postura = Postura::Normal;
    PosicionNombrada* posicion = nullptr;  // the named position where his script has left him
    Ref<Bicho> asiento;                    // the seat on which he began the mission
    bool fijo = false;                     // he may not leave his post
    bool puedeVolver = true, escanea = true;
  } puesto;

  // An invader goes back to his march in place of a post.
  struct Invasion {
    bool invasor = false;
    Nombre32 nodoInicial;
    SeguidorMapaInvasion seguidor;
    PasoInvasion paso;
    int32_t ticksArrastrarse = kSinLimite;  // for so long he goes on crawling; none while he runs
  } invasion;
  PuestoArtillero artillero;
  GestorMovimiento movimiento;
  RecorridoPatrulla recorrido{movimiento};
  Vigilador vigilador;
  Disparador disparador;
  Sentidos sentidos;
  GestorMuerte muerte;
  GeneradorAleatorio azar;
  Ref<Bicho> cama;         // the bed of a sleeper
  bool apuntando = false;  // a sniper, with his rifle
  int32_t dosisVeneno = 0;
  int32_t ticksOcio = 0;        // how long it takes until he drinks or smokes
  bool botellaHallada = false;  // he has picked up a bottle himself

 private:
  friend class GuionSoldado;

  void LeeRol(const ElementoNotacion& definicion);
  void SerializaActividad(FlujoMemoria& flujo);
  void SalirDeModo();
  void TomaSuPuesto();
  bool ReaccionaAAsomado(const Blanco& blanco);
  bool ReaccionaACadaver(const Blanco& blanco);
  bool ReaccionaAPasos(const Blanco& blanco);
  // Whether the conditions of a row of answers hold.
  bool Permite(uint32_t condiciones, IdActividad nueva) const;
  bool ReaccionaADesnudo(Bicho& companero);
  bool GranadaA(const PosicionMundo& lugar, bool porVentana);
  void RecibeAviso(CodigoMensaje codigo, ParametroMensaje parametro);
  bool TumbarseEnInvasion();
  void RecibeGolpe(const Golpe& golpe);
  void RecibeEstandoEnPie(CodigoMensaje codigo, ParametroMensaje parametro);
  void ActualizarIcono();
  bool LlevaLinterna() const;  // by his model, or by the walk that his script gives him
  void ReiniciaOcio();

  IdActividad idActividad = IdActividad::Ninguna, idPendiente = IdActividad::Ninguna;
  IdActividad ultimaRutina = IdActividad::Ninguna;  // the last routine, also after its end
  TipoEstimulo motivo = TipoEstimulo::Ninguno;      // the stimulus for which he does what he does
  std::unique_ptr<Actividad> actividad;             // null until his first tick
  Blanco blancoPendiente;
  std::vector<std::unique_ptr<Actividad>> terminadas;  // in this tick

  std::unique_ptr<GuionSoldado> guion;

  std::string modelo;
  bool japones = false, alarmado = false, vigilanciaDetenida = false;
  bool vigia = false, francotirador = false, dormilon = false;
  Nombre32 tokenFoco, tokenArtillero, zonaCanon;
  RoboDeUniforme robo;
  Linterna linterna;
  struct {
    bool puesto = false;
    Angulo amplitud = 0, barrido = 0;  // these change places with the gaze's own while it is on
    float alcance = 0;
    Angulo paso = Vigilador::kPasoBarrido;
  } conoEspecial;
  TemporizadorEventoAnimacion animacion;
  bool animando = false;
  int32_t ticksAlerta = 0, ticksIcono = kSinLimite, ticksReserva = kSinLimite;
  Atendidos atendidos;
  Ref<Bicho> reservado;
};
