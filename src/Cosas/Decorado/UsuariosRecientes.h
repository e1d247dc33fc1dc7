// Who has used a door or a window in the last two seconds, for the soldiers who see it to wonder at.
#pragma once

#include <algorithm>
#include <vector>

#include "Base/utils/FlujoMemoria.h"
#include "Mundo/Geometria/Lugares.h"

// Keeps the list that its owner publishes.
class UsuariosRecientes {
 public:
  explicit UsuariosRecientes(std::vector<Ref<Bicho>>& lista) : bichos(lista) {}

  bool Vacio() const { return bichos.empty(); }

  void Anota(Bicho& bicho) {
    const auto i = static_cast<size_t>(std::ranges::find(bichos, &bicho, &Ref<Bicho>::Get) - bichos.begin());
    if (i == bichos.size()) bichos.emplace_back(&bicho);
    edades.resize(bichos.size());
    edades[i] = 0;
  }

  void Envejece() {
    constexpr int32_t kTicksRecordado = 50;
    for (size_t i = bichos.size(); i-- > 0;) {
      if (bichos[i] && edades[i]++ < kTicksRecordado) continue;
      bichos.erase(bichos.begin() + static_cast<ptrdiff_t>(i));
      edades.erase(edades.begin() + static_cast<ptrdiff_t>(i));
    }
  }

  void Serializa(FlujoMemoria& flujo) {
    lugares::Serializa(flujo, bichos);
    edades.resize(bichos.size());
    for (int32_t& edad : edades) flujo.Campo(edad);
  }

 private:
  std::vector<Ref<Bicho>>& bichos;
  std::vector<int32_t> edades;  // in ticks
};
