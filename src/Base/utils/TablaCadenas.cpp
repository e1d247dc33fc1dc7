#include "Base/utils/TablaCadenas.h"

#include <algorithm>

#include "Base/utils/SistemaFicheros.h"

TablaCadenas* tablaCadenas = nullptr;

bool TablaCadenas::Carga(std::string_view nombre) {
  Vacia();
  const auto bytes = sistemaFicheros->LeeFicheroEntero(nombre);
  if (!bytes) return false;
  Lee({reinterpret_cast<const char*>(bytes->data()), bytes->size()});
  return true;
}

void TablaCadenas::Lee(std::string_view fichero) {
  constexpr size_t kLetrasDeId = 4, kLetrasDeTexto = 255;
  fichero = fichero.substr(0, fichero.find('\0'));
  while (!fichero.empty()) {
    const auto linea = fichero.substr(0, fichero.find_first_of("\r\n"));
    fichero.remove_prefix(std::min(linea.size() + 1, fichero.size()));
    if (linea.size() < kLetrasDeId) continue;
    auto texto = linea.substr(std::min(kLetrasDeId + 1, linea.size())).substr(0, kLetrasDeTexto);
    texto = texto.substr(0, texto.find_last_not_of(' ') + 1);
    Anade(IdTextoDe(linea), texto.substr(0, texto.find('#')));
  }
}

const std::string& TablaCadenas::GetTexto(IdTexto id) const {
  static const std::string kNoEsta = " ";
  const auto it = textos.find(id);
  return it == textos.end() ? kNoEsta : it->second;
}
