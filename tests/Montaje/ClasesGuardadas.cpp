#include "Montaje/ClasesGuardadas.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <cstdlib>
#include <filesystem>
#include <stdexcept>

#include "comun/Carpetas.h"
#include "comun/Gz.h"

namespace {

namespace fs = std::filesystem;

fs::path Carpeta() { return fs::path(CarpetaPruebas()) / "guardadas"; }

void Serializa(FlujoMemoria& flujo, std::string& nombre, ClaseGuardada& clase) {
  flujo.Cadena(nombre);
  clase.datos.resize(flujo.Cuenta(clase.datos.size()));
  flujo.Bytes(clase.datos.data(), clase.datos.size());
  clase.orden.resize(flujo.Cuenta(clase.orden.size()));
  flujo.Bytes(clase.orden.data(), clase.orden.size());
}

// Another value alone is no fault: a new object may begin as it likes.
bool HaCambiadoElOrden(const ClaseGuardada& antes, const ClaseGuardada& ahora) {
  if (antes.datos.size() != ahora.datos.size() || antes.orden.size() != ahora.orden.size()) return false;
  return !std::ranges::equal(antes.orden, ahora.orden, std::not_fn(OrdenCampos::HanCambiado)) ||
         (antes.datos != ahora.datos && std::ranges::is_permutation(antes.datos, ahora.datos));
}

std::string Crece(size_t antes, size_t ahora) {
  if (ahora == antes) return "";
  const std::string bytes = std::to_string(ahora > antes ? ahora - antes : antes - ahora);
  return (ahora > antes ? " (+" : " (-") + bytes + " bytes)";
}

}  // namespace

void FlujoClase::Bytes(void* datos, size_t n) {
  const auto* bytes = static_cast<const uint8_t*>(datos);
  clase.datos.insert(clase.datos.end(), bytes, bytes + n);
  clase.orden.push_back(orden.SitioDe(datos, n));
}

ClasesGuardadas::ClasesGuardadas() {
  for (const auto& fichero : fs::directory_iterator(Carpeta())) {
    Clases& clases = versiones[std::stoi(fichero.path().stem())];
    FlujoLectura flujo(LeeGz(fichero));
    while (flujo.Restan() > 0) {
      std::string clave;
      ClaseGuardada clase;
      Serializa(flujo, clave, clase);
      if (flujo.Fallo()) throw std::runtime_error(fichero.path().string() + " is damaged");
      clases.emplace(clave, clase);
    }
  }
  const char* const pedida = std::getenv("GUARDA_PARTIDA");
  guarda = pedida != nullptr;
  comparada = versiones.empty() ? 0 : versiones.rbegin()->first;
  ultima = guarda ? std::stoi(pedida) : comparada;
}

void ClasesGuardadas::Prueba(const std::string& familia, const std::string& clase, const Guarda& guardaNueva,
                             const Relee& relee) {
  const std::string clave = familia + " " + clase;
  ahora[clave] = guardaNueva(ultima);
  const bool cambia = ahora[clave].datos != guardaNueva(INT32_MAX).datos;
  if (cambia) faltas[{ultima, Falta::Version}].push_back(clase);
  for (auto& [version, clases] : versiones) {
    const auto guardada = clases.extract(clave);
    if (guardada.empty()) {  // the class is newer
      if (version == ultima && !guarda) faltas[{version, Falta::Nueva}].push_back(clase);
      continue;
    }
    const ClaseGuardada &antes = guardada.mapped(), nueva = guardaNueva(version);
    FlujoLectura flujo(antes.datos);
    flujo.version = version;
    const std::vector<uint8_t> otraVez = relee(flujo).datos;
    // What a newer version has dropped or converts isn't what it was.
    const bool anterior = version < ultima || cambia;
    if (flujo.Fallo() || flujo.Restan() > 0 || (!anterior && otraVez != antes.datos))
      faltas[{version, Falta::Campos}].push_back(clase + Crece(antes.datos.size(), nueva.datos.size()));
    else if (version == comparada && HaCambiadoElOrden(antes, nueva))
      faltas[{version, Falta::Orden}].push_back(clase);
  }
}

std::string ClasesGuardadas::Explica(Falta falta, const std::string& version) {
  const std::string partidas = "Saved games of version " + version;
  switch (falta) {
    case Falta::Campos:
      return partidas +
             " no longer load: in these classes a saved field has come, gone or moved. RECIPES.md, \"A saved "
             "field\", tells how older games still load. (If nobody has that version yet, delete "
             "tests/Montaje/guardadas/" +
             version + ".gz and keep it anew.)";
    case Falta::Orden:
      return partidas +
             " load with values exchanged: in these classes saved fields have changed places. (If only their "
             "declarations have, keep the present version, kVersion, even if it is kept already: "
             "GUARDA_PARTIDA=N ./test Montaje Registros tells this for the last time.)";
    case Falta::Clase: return partidas + " no longer load: no registry has these classes any more.";
    case Falta::Nueva:
      return "What these new classes save isn't kept yet: GUARDA_PARTIDA=" + version +
             " ./test Montaje Registros.";
    case Falta::Version: break;
  }
  return "These classes save fields behind flujo.Desde(N) that version " + version +
         ", the last one kept, doesn't have. Let kVersion be N and keep that one: RECIPES.md, \"A saved "
         "field\".";
}

void ClasesGuardadas::Termina() {
  const bool todas = !testing::Test::HasFailure();  // else some haven't been tried
  bool sirve = guarda && todas;
  if (todas)
    for (const auto& [version, clases] : versiones)
      for (const auto& [clave, clase] : clases)
        faltas[{version, Falta::Clase}].push_back(clave.substr(clave.find(' ') + 1));
  for (const auto& [falta, clases] : faltas) {
    std::string nombres;
    for (const std::string& clase : clases) nombres += (nombres.empty() ? "" : ", ") + clase;
    ADD_FAILURE() << Explica(falta.second, std::to_string(falta.first)) << "\n" << nombres;
    if (falta.second != Falta::Orden) sirve = false;
  }
  if (!sirve) return;
  FlujoEscritura flujo;
  for (auto& [clave, clase] : ahora) {
    std::string nombre = clave;
    Serializa(flujo, nombre, clase);
  }
  EscribeGz(Carpeta() / (std::to_string(ultima) + ".gz"), flujo.Datos());
}
