// The behaviour of everybody who is neither of the squad nor an enemy soldier: allied troops, civilians,
// prisoners, crowds.
#pragma once

#include <memory>
#include <vector>

#include "Base/utils/GeneradorAleatorio.h"
#include "Cosas/Armas/Disparador.h"
#include "Cuerpo/Sentidos/Vigilador.h"
#include "Gente/Aliados/ActividadAliado.h"
#include "Gente/Aliados/Parapeto.h"
#include "Gente/Criaturas/GestorMuerte.h"
#include "Gente/Criaturas/TemporizadorEventoAnimacion.h"
#include "Mision/Guiones/TareaScript.h"
#include "Mundo/Bicho/AccionScript.h"
#include "Mundo/Bicho/Comportamiento.h"
#include "Mundo/Bicho/EstadoPersonaje.h"

struct ArmaSoldado;
struct TipoArmaChusma;

// The numbers are fixed.
enum class TipoAliado : int32_t {
  Ninguno,
  SoldadoAleman,
  SoldadoAliado,
  Preso = 4,
  PresoLiberado,
  Vure,
  Civil,
  CivilAleman,
  CivilManejable,
  CivilConInventario,
};

enum FlagsAliado : uint32_t {
  FA_ARMA_FUERA = 0x2,
  FA_ATADO = 0x8,
  FA_NO_MANEJABLE_HASTA_INTERACTUAR = 0x10,
  FA_DISFRAZADO = 0x20,  // has a suit to leave in, and will as soon as he can
  FA_NO_CONTROLABLE = 0x80,
  FA_EMPIEZA_SIN_ARMA = 0x200,
  FA_REVISAR_ARMA = 0x800,
  FA_MODO_ATAQUE = 0x1000,
  FA_ESTADO_INICIAL = 0x4000,  // these two last until the player's first order
  FA_EMPIEZA_INVISIBLE = 0x8000,
  FA_VISTA_GLOBAL = 0x20000,
  FA_SOY_NINO = 0x400000,
  FA_PUEDO_DISFRAZARME = 0x800000,
  FA_MINUSVALIDO = 0x4000000,  // neither looks, nor chooses targets, nor fires
  FA_HERIDO = 0x80000000,      // he has been hit, and GestorMuerte hasn't told yet what came of it
};

// He does one ActividadAliado at a time. His script has him until he sees something to fight or to flee from,
// and again afterwards, unless the player has given him an order meanwhile. The activities and his script
// actions work him through his public parts.
class ComporAliadoScript final : public Comportamiento, private ArmaEnMano {
 public:
  static constexpr int32_t kTicksEntreRezos = 200;

  bool LeerDefinicion(const ElementoNotacion& definicion) override;
  bool AsignarDueno(Bicho& bicho) override;
  void QuitarDueno() override;
  void IniciarEnMundo() override;
  void Actualizar() override;
  void ProcesarMensaje(CodigoMensaje codigo, ParametroMensaje parametro) override;
  void Teletransportado() override { PararAnimacion(); }
  void Trasladado() override { movimiento.Parar(), fantasma.Trasladado(*dueno); }
  std::optional<std::string> NombreArmaVisible() const override;
  void Serializa(FlujoMemoria& flujo) override;

  // --- What he does (ComporAliadoScriptTick.cpp) ---
  bool Hace(IdActividadAliado id) const { return idActividad == id; }
  void Empezar(IdActividadAliado id, const Encargo& encargo = {});
  void DecidirPropio() { Empezar(IdActividadAliado::Guardia); }
  void Continuar();  // back to his script, if he is to; else on guard

  // --- The player's orders (ComporAliadoScriptMensajes.cpp) ---
  bool Entiende(VerboOrden verbo) const;              // whether the order would make him do something now
  AccionScript* BuscaAccion(VerboOrden verbo) const;  // the action for the order; null when he lacks it

  // --- What he is ---
  TipoAliado GetTipo() const { return tipo; }
  bool Es(uint32_t cuales) const { return flags & cuales; }
  bool PuedeAtacar() const {
    return Es(FA_MODO_ATAQUE) && Es(FA_ARMA_FUERA) && !elector.soloCadaveres && !disparador.SinBalas();
  }
  // Works out anew how others see him, whom he looks for and what the player may do with him.
  void AplicarTipo();
  void Liberar();
  bool HaEscapado() const { return escapado; }
  void PasaInadvertido();  // nobody minds him any more, and he looks for nobody
  const Nombre32& GetModelo() const { return animInicial; }

  // --- Services ---
  Marcha MarchaDe(bool corre, Postura postura, bool despacio = false) const;
  Marcha MarchaDe(bool corre) const { return MarchaDe(corre, GetAgachado()); }
  Postura GetAgachado() const;  // Agachado or Normal, to walk in
  ActorScript Actor();
  void ElegirArma(const Bicho& objetivo);
  void PararAnimacion();  // stops his animation, but not that of his death
  void AvisaMotor(bool cedeElPaso) const;

  GestorMovimiento movimiento;
  GestorMuerte muerte;
  TemporizadorEventoAnimacion animacion;
  Vigilador vigilador;
  Disparador disparador;
  ElectorObjetivo elector;
  Parapeto parapeto;
  GeneradorAleatorio azar;

  ScriptEnCurso script;
  Fantasma fantasma;
  bool reanudar = false;   // his script waits for him to come back to it
  bool invisible = false;  // an order of his script keeps him out of sight

  // From his definition. The events are the mission's, by their four characters; 0 for none.
  EventoMision eventoCuracion{}, eventoLiberado{};
  bool rezando = false, huidaLocal = false;
  int32_t ticksHastaRezo = kTicksEntreRezos;  // how long he waits before he prays again
  Nombre32 posHuida;

 private:
  bool ArmaEnUso() const override;
  void GuardaArma() override { disparador.EnfundarSiDesenfundado(); }
  void GuardaArmaYa() override { disparador.EnfundarYa(); }

  bool EsCivil() const { return tipo >= TipoAliado::Civil && tipo <= TipoAliado::CivilManejable; }
  void Pon(uint32_t cuales, bool si) { flags = si ? flags | cuales : flags & ~cuales; }
  bool LeeAcciones(const ElementoNotacion* lista);
  void LeeTipo(const ElementoNotacion& definicion);
  void Vincula();
  void ArmarSegunModelo();
  void ArmarSegunChusma();
  const TipoArmaChusma* PerfilArma() const;  // his crowd's; null when he is of none, or it has none
  void TomaArma(const ArmaSoldado& arma);
  bool LlevaArmas() const;
  void RevisaArma();
  uint32_t MascaraInterfaz() const;

  void Coloca();
  void AtiendeVida();
  void PublicaEstado();

  void LanzaScript(PeticionScript& peticion);
  void RecibeOrden(const Orden& orden);
  void AtenderOrden(const Orden& orden);
  bool Postrado() const;
  void Postra(IdActividadAliado id);  // whoever was leaving in disguise goes on with it afterwards
  void Teletransportar(const PosicionMundo& destino);
  void RecibeGolpe(const Golpe& golpe);
  void RecibeObjeto(CodigoMensaje codigo, ParametroMensaje parametro);
  void EsCargado(CodigoMensaje codigo, ParametroMensaje parametro);
  void AvisoAtropello(const PosicionMundo& refugio);

  TipoAliado tipo = TipoAliado::Ninguno;
  uint32_t flags = 0;
  bool armado = false;  // his definition has a DISPARADOR
  bool acuchillable = false, interactuable = false, interactuado = false, escapado = false;
  EventoMision eventoInteractuar{};
  Nombre32 animInicial, tipoChusma, posPredefInicial;
  int32_t grupoVista = 0;
  Postura posturaInicial = Postura::Normal;

  IdActividadAliado idActividad = IdActividadAliado::Ninguna;
  std::unique_ptr<ActividadAliado> actividad;
  std::vector<std::unique_ptr<ActividadAliado>> terminadas;  // what has ended in this tick
  std::vector<std::unique_ptr<AccionScript>> acciones;
  EstadoPersonaje estado;
  bool controladoPorJugador = false;
  Ref<Bicho> agarrador;
  // Warnings since the last that he heeded; it starts high, so that the first one is.
  int32_t avisosAtropello = 5;
};
