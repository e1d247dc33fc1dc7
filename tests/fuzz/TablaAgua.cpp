// Damaged water files: whatever loads is drawn, plain and stretched.
#include "Medios/EngineGrafico/TablaAgua.h"

#include <algorithm>

#include "Medios/LibreriaGrafica/AreaDibujo.h"
#include "Medios/LibreriaGrafica/GraficoPlanos.h"
#include "Medios/LibreriaGrafica/Superficie.h"

namespace {

// The textures are 64 kB and can't be damaged: the input is what comes before and after them.
std::vector<uint8_t> ConTexturas(std::span<const uint8_t> datos) {
  constexpr size_t kCabecera = 12, kTexturas = 65536 + 1024;
  const size_t cabecera = std::min(datos.size(), kCabecera);
  std::vector<uint8_t> todo(datos.begin(), datos.begin() + static_cast<std::ptrdiff_t>(cabecera));
  todo.resize(todo.size() + kTexturas, 1);
  todo.insert(todo.end(), datos.begin() + static_cast<std::ptrdiff_t>(cabecera), datos.end());
  return todo;
}

}  // namespace

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* datos, size_t cuantos) {
  auto tabla = TablaAgua::LeeBytes(ConTexturas({datos, cuantos}), "input");
  if (!tabla) return 0;
  static const std::vector<uint8_t> filas(4 * 48, 0), fila{2, 64};
  GraficoPlanos capa;
  capa.Carga(64, 48, filas, fila);
  for (const MallaAgua& m : tabla->Mallas(0)) capa.planos.push_back(&m.plano);
  Superficie superficie(64, 48);
  for (const uint32_t momento : {1u, 1000000u}) {
    tabla->PonVelocidad(0, "A", {1, 0.5f});
    tabla->Prepara(0, momento, momento == 1);
    AreaDibujo(superficie).PintaGrafico(0, 0, &capa);
    AreaDibujo(superficie).PintaGraficoF(-3, 4, 1.7f, &capa);
  }
  return 0;
}
