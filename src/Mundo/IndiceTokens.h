// Finds the world's entities by their names, however many there are.
#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

class Bicho;

// Letter case doesn't matter. Of several entities with one name the one that came first counts.
class IndiceTokens {
 public:
  void Anade(Bicho& bicho);
  void Quita(Bicho& bicho);

  Bicho* Busca(std::string_view token) const;        // null when there is none
  Bicho* BuscaExacto(std::string_view token) const;  // an entity whose name is written just so goes first

  // Which of several entities with the same name this one is; and the entity of that name and number, null
  // when there are fewer.
  uint16_t Puesto(const Bicho& bicho) const;
  Bicho* Busca(std::string_view token, uint16_t puesto) const;

 private:
  const std::vector<Bicho*>& Tocayos(std::string_view token) const;

  std::unordered_map<std::string, std::vector<Bicho*>> porNombre;  // in capitals
};
