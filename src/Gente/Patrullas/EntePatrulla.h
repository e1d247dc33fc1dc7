// A column of soldiers behind a leader, which marches, looks into things, fights and arrests as one.
#pragma once

#include <optional>
#include <vector>

#include "Base/utils/GeneradorAleatorio.h"
#include "Gente/Patrullas/EstadosPatrulla.h"
#include "Gente/Patrullas/GestorEventosPatrulla.h"
#include "Gente/Patrullas/OrdenPatrulla.h"
#include "Mision/Guiones/ScriptEnCurso.h"
#include "Mundo/Bicho/Ente.h"
#include "Mundo/Caminos/BancoRutas.h"
#include "Mundo/Caminos/SeguidorMapaInvasion.h"

class ComporPatrullero;

// What comes with PATRULLA_ACABADO, for a prisoner to answer.
struct ConsultaAcabado {
  bool acabado = false;
};

// It makes its own soldiers, which the world owns, and moves nobody itself: it enters a state by handing out
// orders, and leaves it when they are done. Its members are its soldiers and the prisoners whom they escort;
// the first is the leader, and the others fill the rows behind him.
class EntePatrulla final : public Ente {
 public:
  bool Carga(const ElementoNotacion& definicion) override;
  void Actualiza() override;
  void Reinicia() override;
  void Mensaje(CodigoMensaje codigo, ParametroMensaje parametro = {}) override;
  void Serializa(FlujoMemoria& flujo) override;
  bool EstaFueraDeJuego() const override { return SinSoldados(); }
  const Bicho* GetCabeza() const override;  // the leader, or whatever he rides in

  // --- Who is in it ---
  std::vector<Bicho*> Miembros() const;
  std::vector<ComporPatrullero*> Soldados() const;
  Bicho* GetLider() const;                        // a soldier, or null
  int IndiceDeMiembro(const Bicho& bicho) const;  // -1 for none
  size_t NumPrisioneros() const { return Miembros().size() - Soldados().size(); }
  bool SinSoldados() const { return estado == EstadoPatrulla::SinSoldados; }

  PosicionMundo PosicionLiderONula() const;
  Angulo AnguloLider() const;
  int32_t EscenarioLider() const;  // -1 without a leader

  EstadoPatrulla GetEstado() const { return estado; }
  bool EnAlerta() const { return enAlerta; }
  bool EnCombate() const { return estado >= Estado::DandoElAlto && estado <= Estado::Apresando; }
  bool EstaOculta() const;  // in reserve, or by its script

  // --- Coming and going ---
  void QuitaMiembro(Bicho& bicho);  // QuitaMiembro and the next one pass over whoever is no member
  void QuitaMiembroCapturado(Bicho& bicho);
  void ReincorporaMiembro(Bicho& soldado);
  void IncorporaMiembroEnCombate(Bicho& soldado);
  void AcogeMiembro(Bicho& prisionero);  // takes a prisoner into the column, if he gives himself up
  void SacaDeFormacion(const Bicho& bicho);

  // --- For its members ---
  void InformaPercepciones(const Vista* vista, const Oido* oido);
  void MiembroAtacado(const ReferenciaPosicionBicho& atacante) { grupo.RecibeAtaque(atacante); }
  uint32_t GetCodigoEstado() const { return BuscaEstado(estado)->codigo; }
  const PosicionMundo& GetPosEstimulo() const { return posEstimulo; }
  std::string_view AnimacionDeMiembro(const Bicho& bicho) const;
  float SemiAnchoFormacion() const;
  float SeparacionFilas(float longitud) const;  // the pace that makes up for so long a way to one's place
  bool EsUltimoDeColumnaUno(const Bicho& bicho) const;
  bool LiderPuedeRecoger(const Bicho& objeto) const;
  ComporPatrullero* MejorSoldadoPara(const ReferenciaPosicionBicho& blanco, bool soloLibres = false) const;

 private:
  using Estado = EstadoPatrulla;
  enum class Comienzo : int32_t { Patrullando, EnCasa, Fantasma };
  enum class ModoMarcha : int32_t { Ruta, Invasion, Guion };

  bool CreaSoldados(const ElementoNotacion& definicion, int32_t filas);
  bool CreaMiembro(const std::string& nombre, std::string_view escenario, const Vector3& punto, float grados,
                   std::string_view modelo);
  size_t NumFilas() const;
  void InsertaSoldado(Bicho& soldado);
  void RepasaMiembros();
  bool VolveraAlguien() const;
  void SeApuntaEnSuZona();

  // --- Orders and where they lead (EntePatrullaOrdenes.cpp) ---
  void DaOrdenAMiembro(Bicho& miembro, const OrdenPatrulla& orden);
  void DaOrdenAlLider(const OrdenPatrulla& orden);
  void DaOrdenASoldados(const OrdenPatrulla& orden);
  void DaOrdenATodos(const OrdenPatrulla& orden);
  bool HaTerminado(Bicho& miembro);
  bool LiderTermino();
  bool TodosTerminaron();
  PosicionMundo AjustaPuntoFormacion(const Vector3& deseado, const PosicionMundo& referencia) const;
  Vector3 SitioEnFormacion(size_t fila, size_t columna) const;
  void OrdenAFormacion();
  void MantieneFormacion();
  void OrdenEnAbanico(const PosicionMundo& centro, bool corre);
  void OrdenaObjetivosPorDistancia();
  void Reparte(TipoOrden tipo, size_t cuantas);
  void RepartoDisparo();
  void RepartoPersecucion();
  ReferenciaPosicionBicho FusionaObjetivo(const ReferenciaPosicionBicho& suyo);
  bool DebeCombatir();

  // --- From state to state (EntePatrullaEstados.cpp) ---
  void Arranca();
  void SetModo(Estado nuevo);
  void SetModoAtendiendo(Estado nuevo);
  void SetAlerta(bool alerta);
  void Pasa(Estado nuevo, const OrdenPatrulla& alLider);
  void Prosigue();
  void SigueEnCombate();
  void EsperaVista();
  void SigueDistraida();
  void SueltaSiNadieLoVe();
  void VuelveAPatrullar();
  void Desiste();

  // --- Its answers to events (EntePatrullaReacciones.cpp) ---
  bool AtiendeEstimulos();
  bool Reacciona();
  void DejaLaMarcha(int32_t nivel);
  void EntraEnCombate();
  void EntraCadaver();
  void EntraSenuelo();
  void EntraDesnudo();
  void EntraObjeto(Estado nuevo);
  void Encara(Estado nuevo, int32_t nivel);
  void Rodea(Estado nuevo);
  void ProsigueReaccion();

  // --- Its march: route, invasion map and prison (EntePatrullaMarcha.cpp) ---
  void SetModoMarcha(ModoMarcha modo);
  void SiguienteActividad();
  bool AvanzaRuta();
  void ContinuaTrasPaso(bool deGuion);
  void EjecutaPasoRuta(bool deGuion);
  void DetieneColumna(bool conPrisioneros);
  void CambiaDeRuta(EventoMision evento);
  void EmpiezaAPosar();
  void SigueMapaInvasion();
  void LlegaACarcel();

  // --- Its script (EntePatrullaGuion.cpp) ---
  void LanzaScript(PeticionScript& peticion);
  void InterrumpeScript();
  void EjecutaOrdenScript();
  void UsaRuta(std::string_view nombre);
  void SerializaCursor(FlujoMemoria& flujo);

  // Its definition.
  Comienzo comienzo = Comienzo::Patrullando;
  uint32_t numColumnas = 1;
  Nombre32 animSargento, animSoldado, nodoInvasion, zonaDeLlamada;
  std::vector<EventoMision> eventosRuta;
  bool detiene = false;
  int32_t carcel = -1;
  int32_t ticksEsperaVista = 0, tiempoCalma = 0;  // the latter is -1 for one that never calms down

  std::vector<Ref<Bicho>> miembros;
  GestorEventosPatrulla grupo{*this};
  GeneradorAleatorio aleatorio;

  Estado estado = Estado::Inicio;
  bool ordenCumplida = true;  // nobody has failed since it last formed up
  bool enAlerta = false;
  int32_t cuentaAtras = 0, cuentaCalma = 0;
  uint32_t contadorCambios = 0, contadorRuidos = 0;

  EventoPatrulla estimulo;  // the event that the patrol is seeing to
  PosicionMundo posEstimulo;
  Ref<Bicho> bichoRetenido;
  Ref<Bicho> atencionQuien, atencionQue;  // the ends of its line of sight

  ModoMarcha modoMarcha = ModoMarcha::Ruta;
  BancoRutas rutas;
  CursorRuta cursorRuta;
  PuntoRuta puntoRutaActual;  // outlasts the cursor's leaving the route
  bool rutaParada = false;    // the patrol goes back to where it left its route
  PosicionMundo posRegreso;
  Angulo anguloRegreso = 0;
  SeguidorMapaInvasion seguidorInvasion;
  PasoInvasion destinoInvasion;
  ScriptEnCurso script;
  bool scriptInterrumpido = false;
};
