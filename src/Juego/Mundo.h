// The world of the running mission: its scenarios, everyone who lives in them, and who finds whom.
#pragma once

#include <array>
#include <cstdint>
#include <memory>
#include <string_view>
#include <vector>

#include "Juego/CodigosBicho.h"
#include "Juego/ConjuntoDiferido.h"

class Bicho;
class EntidadBase;
class Ente;
class Escenario;

class Mundo {
 public:
  Mundo();
  ~Mundo();

  // --- Who lives here. Only the world deletes them. ---

  // Finders know a new entity at once; walks of the sets meet it from the next AplicaCambios on.
  Bicho& AnadeBicho(std::unique_ptr<Bicho> bicho);
  // Deleted by the next EliminaPendientes; until then it lives on and stays in every set.
  void EliminaBicho(Bicho& bicho);
  // False, and the entity is gone, when one of that name is here already.
  bool AnadeEnte(std::unique_ptr<Ente> ente);
  void EliminaEnte(Ente& ente);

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

  // The set of its side, and that of the entities that are drawn; the entity itself calls these.
  void EntraEnBando(Bicho& bicho);
  void SaleDeBando(Bicho& bicho);
  void AnadeIniciado(Bicho& bicho) { iniciados.Anade(&bicho); }
  void QuitaIniciado(Bicho& bicho) { iniciados.Quita(&bicho); }

  // --- Finders; null when there is none. Tokens of entities are compared without regard to case. ---
  Bicho* BuscaBichoPorToken(std::string_view token) const;
  Ente* BuscaEntePorToken(std::string_view token) const;
  EntidadBase* BuscaPorToken(std::string_view token) const;  // a light entity first

  // --- Scenarios, by their index ---
  Escenario& AnadeEscenario(std::unique_ptr<Escenario> escenario);
  int NumeroEscenarios() const { return static_cast<int>(escenarios.size()); }
  Escenario* GetEscenario(int indice) const;           // null out of range, so for -1 too
  int IndiceEscenario(std::string_view nombre) const;  // in any letter case; -1 when unknown
  Escenario* BuscaEscenarioPorNombre(std::string_view nombre) const {
    return GetEscenario(IndiceEscenario(nombre));
  }

  // --- Queries that count each entity once: start one, then mark whom it has counted ---
  void NuevaMarcaBichos();
  void Marca(Bicho& bicho) const;
  bool Marcado(const Bicho& bicho) const;

 private:
  void Destruye(Bicho* bicho);

  std::vector<std::unique_ptr<Escenario>> escenarios;
  ConjuntoDiferido<Bicho> bichos;  // owns them
  std::array<ConjuntoDiferido<Bicho>, kNumCategorias> conjuntos;
  ConjuntoDiferido<Bicho> aliados, alemanes, iniciados;
  std::vector<Bicho*> porEliminar;
  std::vector<std::unique_ptr<Ente>> entes;
  std::vector<Ente*> entesPorEliminar;
  uint32_t marcaBichos = 1;
};

// Null while no mission runs. Cleared after the world is gone, whose members still use it as they go.
extern Mundo* mundo;
