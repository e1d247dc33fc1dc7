#include "Mundo/Mundo.h"

#include <algorithm>
#include <bit>

#include "Base/utils/Informe.h"
#include "Medios/EngineGrafico/Efectos/EfectoFondo.h"
#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Bicho/Ente.h"
#include "Mundo/ObjetoEspecial.h"
#include "Mundo/Suelo/Area.h"
#include "Mundo/Suelo/Escenario.h"
#include "Mundo/Suelo/RejillaEscenario.h"
#include "Mundo/Trucos.h"

Mundo* mundo = nullptr;
Trucos trucos;

Bicho& Mundo::AnadeBicho(std::unique_ptr<Bicho> bicho) {
  bicho->enMundo = true;
  indice.Anade(*bicho);
  bichos.Anade(bicho.get());
  return *bicho.release();
}

void Mundo::EliminaBicho(Bicho& bicho) {
  if (!bicho.enMundo || bicho.porEliminar) return;
  bicho.porEliminar = true;
  porEliminar.push_back(&bicho);
}

bool Mundo::AnadeEnte(std::unique_ptr<Ente> ente) {
  if (BuscaEntePorToken(ente->token)) return false;
  entes.push_back(std::move(ente));
  return true;
}

void Mundo::EliminaEnte(Ente& ente) {
  if (std::find(entesPorEliminar.begin(), entesPorEliminar.end(), &ente) == entesPorEliminar.end())
    entesPorEliminar.push_back(&ente);
}

Area& Mundo::AnadeArea(std::unique_ptr<Area> area) { return *areas.emplace_back(std::move(area)); }

void Mundo::AnadeEfectoFondo(std::unique_ptr<EfectoFondo> efecto) {
  if (efecto) efectosFondo.push_back(std::move(efecto));
}

ObjetoEspecial& Mundo::AnadeObjetoEspecial(std::unique_ptr<ObjetoEspecial> objeto) {
  objeto->id = siguienteIdObjeto++;
  return *objetosEspeciales.emplace_back(std::move(objeto));
}

void Mundo::AplicaCambios() {
  bichos.Aplica();
  for (auto& conjunto : conjuntos) conjunto.Aplica();
  for (auto* conjunto : {&aliados, &alemanes, &iniciados}) conjunto->Aplica();
}

void Mundo::RegistraBicho(Bicho& bicho, uint16_t categorias) {
  if (!bicho.enMundo) return;
  for (int i = 0; i < kNumCategorias; ++i) {
    const auto bit = static_cast<uint16_t>(1 << i);
    const bool contorno = bit & (FLAS | FLAE);
    if (!(categorias & bit) || (bicho.categorias & (contorno ? FLAS | FLAE : bit))) continue;
    bicho.categorias |= bit;
    conjuntos[static_cast<size_t>(i)].Anade(&bicho);
  }
}

void Mundo::DesregistraBicho(Bicho& bicho, uint16_t categorias) {
  for (int i = 0; i < kNumCategorias; ++i) {
    const auto bit = static_cast<uint16_t>(1 << i);
    if (!(categorias & bicho.categorias & bit)) continue;
    bicho.categorias &= static_cast<uint16_t>(~bit);
    conjuntos[static_cast<size_t>(i)].Quita(&bicho);
  }
}

const ConjuntoDiferido<Bicho>& Mundo::Conjunto(Categoria categoria) const {
  return conjuntos[static_cast<size_t>(std::countr_zero(static_cast<uint16_t>(categoria)))];
}

void Mundo::EntraEnBando(Bicho& bicho) {
  if (bicho.GetBando() == Bando::Aliado) aliados.Anade(&bicho);
  if (bicho.GetBando() == Bando::Aleman) alemanes.Anade(&bicho);
}

void Mundo::SaleDeBando(Bicho& bicho) {
  aliados.Quita(&bicho);
  alemanes.Quita(&bicho);
}

Ente* Mundo::BuscaEntePorToken(std::string_view token) const {
  for (const auto& ente : entes)
    if (ente->token == token) return ente.get();
  return nullptr;
}

EntidadBase* Mundo::BuscaPorToken(std::string_view token) const {
  if (Ente* ente = BuscaEntePorToken(token)) return ente;
  return BuscaBichoPorToken(token);
}

Area* Mundo::BuscaArea(std::string_view nombre) const {
  for (const auto& area : areas)
    if (area->nombre == nombre) return area.get();
  return nullptr;
}

ObjetoEspecial* Mundo::BuscaObjetoEspecial(int32_t id) const {
  for (const auto& objeto : objetosEspeciales)
    if (objeto->id == id) return objeto.get();
  return nullptr;
}

Escenario& Mundo::AnadeEscenario(std::unique_ptr<Escenario> escenario) {
  escenario->indice = NumeroEscenarios();
  presencia.push_back(0);
  return *escenarios.emplace_back(std::move(escenario));
}

Escenario* Mundo::GetEscenario(int i) const {
  return i >= 0 && i < NumeroEscenarios() ? escenarios[static_cast<size_t>(i)].get() : nullptr;
}

int Mundo::IndiceEscenario(std::string_view nombre) const {
  const Nombre32 corto(nombre);
  for (const auto& escenario : escenarios)
    if (IgualSinCaja(escenario->nombre, corto)) return escenario->indice;
  if (!IgualSinCaja(nombre, "NINGUNO") && !IgualSinCaja(nombre, "Desconocido"))
    AvisaSiFalta(false, "the mission", "scenario", nombre);
  return -1;
}

uint64_t Mundo::MarcasPresentes(int escenario) const {
  return GetEscenario(escenario) ? presencia[static_cast<size_t>(escenario)] : 0;
}

void Mundo::VaciaRejillas() {
  for (auto& escenario : escenarios) escenario->Rejilla().Vacia();
}
