// What all animals ask of their surroundings, and the little that they do to them.
#pragma once

#include <span>

#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Bicho/Impacto.h"
#include "Mundo/Bicho/Marcas.h"
#include "Mundo/Bicho/Vista.h"

class GeneradorAleatorio;

namespace fauna {

// People of either side, however dressed.
inline constexpr uint64_t kGente =
    kMarcaSoldado | kMarcaPatrullero | kMarcaIntruso | kMarcaCombatienteAliado | kMarcasDisfraz;
inline constexpr float kVolumen = 0.75f, kLejisimos2 = 1e8f;

// Squared; kLejisimos2 unless both lie in one scenario.
float Distancia2(const PosicionMundo& a, const PosicionMundo& b);
bool EnArco(const Bicho& quien, const Bicho& otro);  // within five degrees of where the first one faces
Vector3 Desplazado(const Vector3& desde, float distancia, Angulo direccion);  // at the same height

std::span<const Avistamiento> Vistos(const Bicho& bicho);  // none without a cone
void BuscaMarcas(Bicho& bicho, uint64_t marcas);           // its cone looks for these marks, too
void Muerde(Bicho& quien, Bicho& presa, TipoImpacto tipo);

// The speeds of a definition; the usual ones where it tells none, or 0.
float VelocidadAndar(const ElementoNotacion& definicion);
float VelocidadCorrer(const ElementoNotacion& definicion);

int32_t Tirada(GeneradorAleatorio& azar, int32_t desde, int32_t hasta);  // both included

}  // namespace fauna
