// The world of the running mission: its scenarios, everyone who lives in them, and who finds whom.
#pragma once

#include <array>
#include <bitset>
#include <cstdint>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "Base/utils/Tipos.h"
#include "Mundo/Bicho/CodigosBicho.h"
#include "Mundo/Bicho/TipoBicho.h"
#include "Mundo/ConjuntoDiferido.h"
#include "Mundo/Geometria/GeneradorTokens.h"
#include "Mundo/IndiceTokens.h"
#include "Mundo/Suelo/GestorCambiosSectores.h"

class Area;
class Bicho;
class EfectoFondo;
class ElementoNotacion;
class EntidadBase;
class Ente;
class Escenario;
class GeometriaMundo;
class GestorEscenarios;
class GestorRuidos;
class GestorSndFis;
class ListaGruposScript;
class ObjetoEspecial;
class PercepcionMundo;
class ReglasMision;
class SeccionMundo;
struct ArmasMundo;
struct CaminosMundo;
struct RecursosAnimacion;

class Mundo {
 public:
  Mundo();
  ~Mundo();

  // --- Its life: a new world is loaded once, from the mission or from a saved game, and then ticked ---

  // False, and reported, when something fails; the world is then only good to be deleted.
  bool Carga(SeccionMundo& seccion);
  // For a load, with the mission's section MUNDO.
  void Serializa(FlujoMemoria& flujo, const SeccionMundo* seccion);
  void RestauraTrasCarga();              // after a saved game was read without an error
  void Actualiza();                      // once a tick
  int32_t Tick() const { return tick; }  // how often the world was ticked since the mission started
  // For a load: the tick is saved with the mission, not with the world.
  void PonTick(int32_t t) { tick = t; }

  // --- Who lives here. Only the world deletes them. ---

  // Finders know a new entity at once; walks of the sets meet it from the end of the tick on.
  Bicho& AnadeBicho(std::unique_ptr<Bicho> bicho);
  // Adds entities by their definitions; with a container they start inside it. False, and reported, when one
  // fails.
  bool LeeBichos(const ElementoNotacion& lista, Bicho* contenedor = nullptr);
  bool LeeListasBicho(const ElementoNotacion& definicion, Bicho& bicho);
  // Deleted at the end of the tick; until then it lives on and stays in every set.
  void EliminaBicho(Bicho& bicho);
  // False, and the entity is gone, when one of that name is here already.
  bool AnadeEnte(std::unique_ptr<Ente> ente);
  void EliminaEnte(Ente& ente);
  Area& AnadeArea(std::unique_ptr<Area> area);
  ObjetoEspecial& AnadeObjetoEspecial(std::unique_ptr<ObjetoEspecial> objeto);  // deleted once it has ended
  // Deleted once it has ended; only seen, never saved; may be null.
  void AnadeEfectoFondo(std::unique_ptr<EfectoFondo> efecto);

  // The end of a tick, in this order, when nobody walks a set any more.
  void EliminaPendientes();
  void AplicaCambios();

  // The sets of an entity, by bits of Categoria; one that isn't in the world joins none.
  void RegistraBicho(Bicho& bicho, uint16_t categorias);
  void DesregistraBicho(Bicho& bicho, uint16_t categorias);

  const ConjuntoDiferido<Bicho>& Bichos() const { return bichos; }
  const ConjuntoDiferido<Bicho>& Conjunto(Categoria categoria) const;
  const ConjuntoDiferido<Bicho>& Aliados() const { return aliados; }
  const ConjuntoDiferido<Bicho>& Alemanes() const { return alemanes; }
  const ConjuntoDiferido<Bicho>& Iniciados() const { return iniciados; }
  const std::vector<std::unique_ptr<Ente>>& Entes() const { return entes; }
  const std::vector<std::unique_ptr<Area>>& Areas() const { return areas; }

  // The sets of the entity's side and of the entities that are drawn. The entity itself calls these.
  void EntraEnBando(Bicho& bicho);
  void SaleDeBando(Bicho& bicho);
  void AnadeIniciado(Bicho& bicho) { iniciados.Anade(&bicho); }
  void QuitaIniciado(Bicho& bicho) { iniciados.Quita(&bicho); }

  // --- Finders; null when there is none. Tokens of entities are compared without regard to case. ---
  Bicho* BuscaBichoPorToken(std::string_view token) const { return indice.Busca(token); }
  Bicho* BuscaBichoGuardado(std::string_view token) const { return indice.BuscaExacto(token); }
  // Warns when nobody bears a name that stands in the part DONDE of the mission's data. Not when its bearer
  // only lives here at another difficulty, nor in a loaded game, in which he may have died since.
  void AvisaSiFaltaBicho(std::string_view donde, std::string_view token) const;
  const IndiceTokens& Tokens() const { return indice; }
  GeneradorTokens generadorTokens;
  Ente* BuscaEntePorToken(std::string_view token) const;
  EntidadBase* BuscaPorToken(std::string_view token) const;  // a light entity first
  Area* BuscaArea(std::string_view nombre) const;
  ObjetoEspecial* BuscaObjetoEspecial(int32_t id) const;

  // --- Scenarios, by their index ---
  Escenario& AnadeEscenario(std::unique_ptr<Escenario> escenario);
  int NumeroEscenarios() const { return static_cast<int>(escenarios.size()); }
  Escenario* GetEscenario(int i) const;                // null out of range, so for -1 too
  int IndiceEscenario(std::string_view nombre) const;  // in any letter case; -1 when unknown
  Escenario* BuscaEscenarioPorNombre(std::string_view nombre) const {
    return GetEscenario(IndiceEscenario(nombre));
  }
  GestorEscenarios& Graficos() { return *graficos; }         // how the scenarios look
  RecursosAnimacion& Animaciones() { return *animaciones; }  // how the entities look
  // The scenario below the water of that sector; -1 for none.
  int EscenarioBuceoDeSector(const Sector& sector) const;
  // The marks (MarcaBicho) of all who can be seen in a scenario: whoever watches needn't look where nobody
  // matters.
  uint64_t MarcasPresentes(int escenario) const;
  void VaciaRejillas();
  GestorCambiosSectores cambiosSectores;
  ReglasMision& Reglas() { return *reglas; }
  ListaGruposScript& Grupos() { return *grupos; }
  CaminosMundo& Caminos() { return *caminos; }
  ArmasMundo& Armas() { return *armas; }
  GeometriaMundo& Geometria() { return *geometria; }     // obstacles, contacts, doors, ladders, positions
  GestorRuidos& Ruidos() { return *ruidos; }             // the noises that creatures hear
  GestorSndFis& Sonidos() { return *sonidos; }           // the sounds that the player hears
  PercepcionMundo& Percepcion() { return *percepcion; }  // alarm zones, lights, trails, who is watched

  // --- For queries that count each entity once: start a query, then mark those it has counted ---
  void NuevaMarcaBichos();
  void Marca(Bicho& bicho) const;
  bool Marcado(const Bicho& bicho) const;
  // The entities in the grid cells that the way crosses, cell by cell, without those that are marked already.
  std::vector<Bicho*> BichosEnSegmento(Punto2 desde, Punto2 hasta, Escenario& escenario) const;
  // The entities roughly in that direction that can be selected. mascara: bits of Bicho::mascaraInterfaz, of
  // which they have at least one.
  std::vector<Bicho*> BichosEnDireccion(const Vector3& punto, int escenario, Angulo direccion,
                                        uint32_t mascara) const;

  // --- Registers that behaviours fill ---
  // Things with a body that the run-over manager finds through the scenario's grid: bombs and mines.
  void AnadeBichoARejilla(Bicho& bicho);
  void QuitaBichoDeRejilla(Bicho& bicho);
  // The door that stands in a sector.
  void AnadeBichoEscenario(Bicho& puerta);
  void QuitaBichoEscenario(Bicho& puerta) { std::erase(puertasSector, &puerta); }
  Bicho* BichoEnSector(const Sector& sector) const;
  // Entities near which no explosive may be used.
  void AnadeProtegido(Bicho& bicho);
  const std::vector<Bicho*>& Protegidos() const { return protegidos; }
  // The kinds of things that the squad has had in its hands.
  using TiposObjeto = std::bitset<130>;
  void MarcaTipoObjeto(TipoBicho tipo);  // the player's profile remembers the kind, too
  void PonTipoObjeto(TipoBicho tipo) { tiposObjeto.set(static_cast<size_t>(tipo)); }
  void MarcaTiposLlevados();  // marks the kinds of things that the squad brings along
  const TiposObjeto& GetTiposObjeto() const { return tiposObjeto; }
  bool TieneTipoObjeto(TipoBicho tipo) const { return tiposObjeto[static_cast<size_t>(tipo)]; }

  void OcultaBichosEnZona(const Escenario& escenario, int zona);

  // --- What the mission sets ---
  enum class ColorVista { AlemanCerca, AlemanLejos, AlemanFoco, AliadoCerca, AliadoLejos, AliadoFoco };
  uint16_t GetColorVista(ColorVista cual, int escenario) const;  // a scenario may have colours of its own
  bool EnCombate() const { return enCombate; }
  bool Infiltracion() const { return infiltracion; }
  bool PintaPiesEnOrilla() const { return piesEnOrilla; }
  uint8_t TonoHuellas() const { return tonoHuellas; }  // as GestorMarcasSuelo takes it
  const std::string& CarpetaMision() const { return carpeta; }

 private:
  // --- Loading ---
  bool AbreEscenario(std::string_view nombre, const std::string& fichero, bool paredesExteriores,
                     bool golpeables);
  static std::string FicheroSectores(const ElementoNotacion& escenario, const SeccionMundo& seccion);
  void OmiteBicho(const ElementoNotacion& definicion);  // leaves an entity out, and all that is in it
  bool LeeEscenarios(const ElementoNotacion& lista, const SeccionMundo& seccion);
  void LeeGraficosEscenarios(const SeccionMundo& seccion);
  bool LeeEntes(const ElementoNotacion& lista);
  bool LeeObjetosEspeciales(const ElementoNotacion& lista);
  bool SacaDeJuego(const ElementoNotacion& lista);
  void PreparaMundo();

  // --- The tick ---
  void ActualizaPresencia();
  void ActualizaZonas();
  void LlenaRejillas();
  void ActualizaBichos();
  void ActualizaEntes();
  void ActualizaEfectosFondo();
  void ActualizaObjetosEspeciales();
  void ColocaModelos();
  void ActualizaContornosBichos();

  // --- Saved games ---
  void SerializaTokens(FlujoMemoria& flujo);
  void SerializaAjustes(FlujoMemoria& flujo);
  void SerializaEscenarios(FlujoMemoria& flujo, const SeccionMundo* seccion);
  void SerializaListaBichos(FlujoMemoria& flujo);
  void SerializaListaEntes(FlujoMemoria& flujo);
  void SerializaEscena(FlujoMemoria& flujo);
  void SerializaRegistros(FlujoMemoria& flujo);

  void Destruye(Bicho* bicho);
  void EntraEnRejilla(Bicho& bicho);

  std::vector<std::unique_ptr<Escenario>> escenarios;
  std::unique_ptr<GestorEscenarios> graficos;
  std::unique_ptr<ArmasMundo> armas;
  std::unique_ptr<RecursosAnimacion> animaciones;
  std::unique_ptr<GestorRuidos> ruidos;
  std::unique_ptr<GestorSndFis> sonidos;
  std::unique_ptr<CaminosMundo> caminos;
  std::vector<uint64_t> presencia;  // what MarcasPresentes answers, by scenario
  std::unique_ptr<GeometriaMundo> geometria;
  std::unique_ptr<PercepcionMundo> percepcion;
  std::unique_ptr<ListaGruposScript> grupos;
  std::unique_ptr<ReglasMision> reglas;

  ConjuntoDiferido<Bicho> bichos;  // owns them
  IndiceTokens indice;
  // Who only lives here at another difficulty; none in a loaded game.
  std::optional<std::vector<Nombre32>> deOtraDificultad;
  std::array<ConjuntoDiferido<Bicho>, kNumCategorias> conjuntos;
  ConjuntoDiferido<Bicho> aliados, alemanes, iniciados;
  std::vector<Bicho*> porEliminar, enRejilla, puertasSector, protegidos;
  uint32_t marcaBichos = 1;
  int32_t tick = 0;

  std::vector<std::unique_ptr<Ente>> entes;
  std::vector<Ente*> entesPorEliminar;
  std::vector<std::unique_ptr<Area>> areas;
  std::vector<std::unique_ptr<ObjetoEspecial>> objetosEspeciales;
  int32_t siguienteIdObjeto = 0;
  std::vector<std::unique_ptr<EfectoFondo>> efectosFondo;

  TiposObjeto tiposObjeto;
  std::array<uint16_t, 6> coloresVista{0x11C3, 0x1101, 0xF81F, 0x5181, 0x3943, 0xF81F};
  bool enCombate = false, infiltracion = true, piesEnOrilla = true;
  uint8_t tonoHuellas = 0;
  std::string carpeta;
};

// Null while no mission runs. Cleared after the world is gone, whose members still use it as they go.
extern Mundo* mundo;
