#include "Mundo/IndiceTokens.h"

#include <algorithm>

#include "Mundo/Bicho/Bicho.h"

namespace {

std::string EnMayusculas(std::string_view token) {
  std::string clave(Nombre32(token).Vista());
  std::transform(clave.begin(), clave.end(), clave.begin(), Mayuscula);
  return clave;
}

}  // namespace

void IndiceTokens::Anade(Bicho& bicho) { porNombre[EnMayusculas(bicho.token)].push_back(&bicho); }

void IndiceTokens::Quita(Bicho& bicho) {
  const auto it = porNombre.find(EnMayusculas(bicho.token));
  if (it == porNombre.end()) return;
  std::erase(it->second, &bicho);
  if (it->second.empty()) porNombre.erase(it);
}

const std::vector<Bicho*>& IndiceTokens::Tocayos(std::string_view token) const {
  static const std::vector<Bicho*> nadie;
  const auto it = porNombre.find(EnMayusculas(token));
  return it == porNombre.end() ? nadie : it->second;
}

Bicho* IndiceTokens::Busca(std::string_view token) const {
  const auto& tocayos = Tocayos(token);
  return tocayos.empty() ? nullptr : tocayos.front();
}

uint16_t IndiceTokens::Puesto(const Bicho& bicho) const {
  const auto& tocayos = Tocayos(bicho.token);
  const auto cual = std::find(tocayos.begin(), tocayos.end(), &bicho);
  return static_cast<uint16_t>(cual == tocayos.end() ? 0 : cual - tocayos.begin());
}

Bicho* IndiceTokens::Busca(std::string_view token, uint16_t puesto) const {
  const auto& tocayos = Tocayos(token);
  return puesto < tocayos.size() ? tocayos[puesto] : nullptr;
}

Bicho* IndiceTokens::BuscaExacto(std::string_view token) const {
  const auto& tocayos = Tocayos(token);
  for (Bicho* bicho : tocayos)
    if (bicho->token == Nombre32(token)) return bicho;
  return tocayos.empty() ? nullptr : tocayos.front();
}
