// The behaviour of everyone whom the players command.
#pragma once

#include <memory>
#include <span>
#include <string>
#include <utility>
#include <vector>

#include "Cosas/Armas/EstadoArmas.h"
#include "Gente/Criaturas/Caminantes.h"
#include "Gente/Criaturas/GestorMovimiento.h"
#include "Gente/Criaturas/GestorMuerte.h"
#include "Gente/Criaturas/TemporizadorEventoAnimacion.h"
#include "Gente/Equipo/AccionUsuario.h"
#include "Gente/Equipo/Paracaidas.h"
#include "Gente/Equipo/Vestuario.h"
#include "Mundo/Bicho/Comportamiento.h"
#include "Mundo/Bicho/EstadoPersonaje.h"
#include "Mundo/Ordenes/Orden.h"

class EjecutorOrdenesMovimiento;

// An order's verb chooses one of the actions that its definition lists. At most one of them runs; an order
// that can't interrupt it yet waits. The actions move and animate the character through the operations here,
// which add what only the behaviour knows: how fast it goes in its posture, and which ways are open to it.
class ComporUsuario final : public Comportamiento {
 public:
  enum class Modo : int32_t {
    Inicio,      // until its first tick or order has placed it
    EnVehiculo,  // started the mission in one
    Jugador,
    Distrayendo,
    Interrogando,
    EnScript,  // until that ends, or an order comes
  };

  ComporUsuario();
  ~ComporUsuario() override;

  bool LeerDefinicion(const ElementoNotacion& definicion) override;
  bool Desactivar() override;
  bool AsignarDueno(Bicho& bicho) override;
  void QuitarDueno() override;
  void IniciarEnMundo() override;
  void RestaurarTrasCarga() override;
  void Actualizar() override;
  void ProcesarMensaje(CodigoMensaje codigo, ParametroMensaje parametro) override;
  void Teletransportado() override { PararAnimacion(); }
  void Trasladado() override;
  void ObjetoAnadido(int32_t peso) override;
  void ObjetoQuitado(int32_t peso) override { ObjetoAnadido(-peso); }
  void Serializa(FlujoMemoria& flujo) override;

  // --- Its actions ---
  AccionUsuario* BuscaAccion(IdAccion id) const;  // null when the character lacks that action
  AccionUsuario* GetAccionEnCurso() const { return actual && actual->EstaEnCurso() ? actual : nullptr; }
  std::string_view TextoAccion() const;  // the running action's class, or "Ninguna"
  void IniciaAccionPorMensaje(IdAccion id, CodigoMensaje codigo, ParametroMensaje parametro = {});
  const Orden& Pendiente() const { return pendiente; }            // waits for the end of the running action
  Orden SacaPendiente() { return std::exchange(pendiente, {}); }  // for the running action to carry out
  void Aplaza(const Orden& orden) { pendiente = orden; }          // one of the running action's own

  Modo GetModo() const { return modo; }
  void SetDistraido(Bicho* soldado);  // null gives it back to the player
  void SetInterrogado(Bicho* soldado);
  bool EsElPerro() const { return GetRol() == Rol::Canelo; }
  Bicho* GetAmo() const { return amo; }  // whom it belongs to, if it is the dog

  // --- Moving, as GestorMovimiento does. It runs only where it can, and opens doors on its way. ---
  bool IrAPos(const PosicionMundo& destino, bool corre);
  // When IrAPos has refused: goes as near to the place as he gets. False if he is that near already.
  bool AcercarseAPos(const PosicionMundo& destino, bool corre);
  std::optional<PosicionMundo> LoMasCerca(const PosicionMundo& destino, bool corre) const;  // that he gets
  // Runs straight there, but not round a wall. False: he can't, and what he does goes on.
  bool Apartarse(const PosicionMundo& refugio);
  bool IrAPosYGirar(const PosicionMundo& destino, Angulo final, bool corre);
  bool IrAPosConVelocidad(const PosicionMundo& destino, float velocidad, bool corre);
  bool IrAPuntoManejo(Bicho& objetivo, bool corre, ModoAproximacion como = ModoAproximacion::General);
  std::optional<size_t> IrAPosPorCamino(std::span<const PosicionMundo> candidatos, bool corre);
  std::optional<int> IrAPosConPeticion(const PosicionMundo& a, const PosicionMundo& b, bool corre);
  bool UsarTransfer(Bicho& transfer, bool corre);
  bool PegarseACulo(Bicho& objetivo);
  bool GirarHaciaPos(const Vector3& punto) { return movimiento.GirarHaciaPos(punto); }
  bool Girar(Angulo angulo) { return movimiento.Girar(angulo); }
  bool CambiarPostura(Postura postura, Bicho* objeto = nullptr);
  bool Sumergirse() { return movimiento.Sumergirse(); }
  bool Emerger() { return movimiento.Emerger(); }
  void SuspenderMovimiento() { movimiento.Suspender(); }
  void ReanudarMovimiento() { movimiento.Reanudar(); }
  void PararMovimiento() { movimiento.Parar(); }
  void DetenerMovimiento() { movimiento.Detener(); }
  EstadoMovimiento GetEstadoMovimiento() const { return movimiento.GetEstado(); }
  float LongitudCamino(const PosicionMundo& destino);  // the length of the way that a soldier would take

  bool PuedeCorrer() const;
  float VelocidadPostura(bool corre) const;
  Caminante Camina(bool corre) const;
  // How he would walk there, with all of these. Null: anywhere on his own element.
  Marcha MarchaHacia(const Sector* destino, bool corre) const;
  bool AbrePuertasDePaso(Marcha& marcha) const;  // from now on, if he can
  Postura GetAgachado() const;                   // Agachado or Normal

  // --- Gestures ---
  void LanzarAnimacion(IdAnimacion id);
  void SeNiega(const Orden& orden);  // tells whoever gave the order, and shrugs if he has nothing else to do
  void LanzarGesto(IdAnimacion id);  // plays it also on his double, where the double stands for him
  void PararAnimacion();             // stops the animation, but not that of the character's death
  const TemporizadorEventoAnimacion& GetAnimacion() const { return animacion; }
  void SetEnAccion(bool enAccion);  // whoever crouches stays suspect

  // --- Its weapon and its backpack ---
  EstadoArmas& Armas() { return armas; }
  Vestuario& Ropa() { return ropa; }
  const Vestuario& Ropa() const { return ropa; }
  // The window shows while it is open, with the other's backpack beside its own. A saved game has it closed.
  // For that player alone, as the order says. False while somebody else is at its backpack.
  bool AbreInventario(Bicho* otro, int32_t jugador);
  void CierraInventario();
  bool InventarioAbierto() const { return inventarioAbierto; }
  bool LoMira(int32_t jugador) const;
  bool JugadorMiraOtro(int32_t jugador) const;  // backpack, by another of his people
  Bicho* GetExaminado() const { return examinado; }

  void AbreParacaidas();  // it closes when he is down, and then he takes orders

  // --- Its life, and what soldiers take it for ---
  const GestorMuerte& Muerte() const { return muerte; }
  void AplicarImpacto(const Golpe& golpe);
  static void Curar(Bicho& paciente, bool fuerte);  // the harder the game, the less life it gives back
  static void CuraA(Bicho& paciente);               // as a first-aid kit does
  void HazReconocible();
  void HazIrreconocible();

 private:
  // What runs out under water, while hanging and in the cold, a unit a tick, and comes back as fast.
  struct Reserva {
    bool Limitada() const { return maximo != DatosAliado::kSinLimite; }
    bool Gasta();  // true when none is left
    void Repone();
    float Porcentaje() const;
    float valor = 0, maximo = 0;
  };

  // What its definition says of its start.
  struct Inicio {
    Nombre32 amo, escondite;
    bool torturado = false, atado = false, noSeleccionado = false, interactuable = false, vestido = false;
  };

  bool LeeAcciones(const ElementoNotacion* lista);
  void MarcaSegunRol();
  void EligePrimeraArma();
  void SerializaAcciones(FlujoMemoria& flujo);
  Rol GetRol() const;
  bool FueraDeJuego() const;
  bool Cautivo() const;

  // --- Orders and messages (ComporUsuarioOrdenes.cpp) ---
  void RecibeOrden(const Orden& orden);
  bool OrdenDeInventario(const Orden& orden);  // false for any other (ComporUsuarioInventario.cpp)
  void OfreceOrden(const Orden& orden);
  bool DejaPaso(const Orden& orden, const AccionUsuario* pedida);
  void IniciaAccion(AccionUsuario* accion, const Orden& orden);
  void FinAccion();
  void Teletransporta(const PosicionMundo& destino);
  void AtiendeAmo(CodigoMensaje codigo, Bicho* otro);
  void RecibeGolpe(const Golpe& golpe);
  void RecibeDeGrupo(CodigoMensaje codigo, ParametroMensaje parametro);  // of his script group
  void RecibeEvento(EventoMision evento);
  void EsLiberado(Bicho* otro);
  void QuitaCautiverio();
  void PonAmo(Bicho* nuevo);
  void HazManejable(bool manejable);
  void SetOcioso(bool ahora);

  // --- The tick (ComporUsuarioTick.cpp) ---
  void Empieza();
  void AtiendeVida();
  void Muere();
  void AcabaPorMuerte();
  void SeRecupera();
  void AtiendeCompania();
  void ActualizaModo();
  void ActualizaAccion();
  void ActualizaAire();
  void ActualizaAgarre();
  void ActualizaCalor();
  void Padece(TipoImpacto tipo);
  void ActualizaInquietud();
  void ActualizaParacaidas();
  void CierraParacaidas(bool enTierra);
  void Olfatea();
  void RefrescaEstado();
  void ActualizaIndicadores();

  std::vector<std::unique_ptr<AccionUsuario>> acciones;
  AccionUsuario* actual = nullptr;  // one of acciones; null when none runs
  Orden pendiente;
  Modo modo = Modo::Inicio;
  EstadoPersonaje estado;

  GestorMovimiento movimiento;
  GestorMuerte muerte;
  TemporizadorEventoAnimacion animacion;
  EstadoArmas armas{*this};
  std::unique_ptr<EjecutorOrdenesMovimiento> ejecutor;  // while it has its entity
  Vestuario ropa{*this};
  Paracaidas paracaidas;
  Ref<Bicho> examinado;
  bool inventarioAbierto = false;
  int32_t jugadorInventario = 0;  // 0: an order from a saved game opened it, which doesn't say whose it was

  Inicio inicio;
  // Events of the mission, as four-character ids; 0 for none. The character waits for the first two, and
  // raises the last.
  EventoMision eventoManejable{}, eventoRata{}, eventoAlInteractuar{};
  bool saltaVallas = false, saltaAcantilados = false, rataActiva = false;

  Ref<Bicho> amo, distraido, interrogado;
  Ref<Bicho> libertador;  // the character who freed him, and whose player commands him since
  Reserva aire, agarre, calor;
  int32_t ticksHastaDano = 0;  // until want of air or warmth hurts him again
  int32_t ticksQuieto = 0, ticksDeEsfuerzo = 0;
  int32_t carga = 0;      // in grams
  bool herido = false;    // he has been hit, and GestorMuerte hasn't told yet what came of it
  bool golpeado = false;  // this tick
  bool inquieto = false;  // the animation that plays belongs to no action
  bool cambiandoPostura = false, ocioso = false;
};

// His behaviour; null of whoever the players don't command.
ComporUsuario* UsuarioDe(const Bicho& bicho);
