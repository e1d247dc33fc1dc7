#include "Base/utils/TablaCadenas.h"

#include <algorithm>
#include <unordered_set>

#include "Base/Plataforma/Texto.h"
#include "Base/utils/Informe.h"
#include "Base/utils/SistemaFicheros.h"

TablaCadenas* tablaCadenas = nullptr;

namespace {

constexpr size_t kLetrasDeId = 4, kLetrasDeTexto = 255;

// Whoever writes texts is told of lines that the table takes otherwise than they look.
void Repasa(std::string_view nombre, std::string_view fichero) {
  std::unordered_set<std::string_view> ids;
  for (int numero = 1; !fichero.empty(); ++numero) {
    std::string_view linea = fichero.substr(0, fichero.find('\n'));
    fichero.remove_prefix(std::min(linea.size() + 1, fichero.size()));
    if (linea.ends_with('\r')) linea.remove_suffix(1);
    if (linea.empty() || linea.starts_with('#')) continue;
    const char* const fallo =
        linea.size() < kLetrasDeId || (linea.size() > kLetrasDeId && linea[kLetrasDeId] != ' ')
            ? "doesn't begin with an id of four letters and a blank"
        : linea.size() > kLetrasDeId + 1 + kLetrasDeTexto  ? "is too long: only 255 letters are read"
        : !ids.insert(linea.substr(0, kLetrasDeId)).second ? "is left out: its id has a text already"
                                                           : nullptr;
    if (fallo)
      Informa(Gravedad::Aviso, "%s, line %d %s: %s", std::string(nombre).c_str(), numero, fallo,
              std::string(linea.substr(0, 40)).c_str());
  }
}

}  // namespace

bool TablaCadenas::Carga(std::string_view nombre) {
  Vacia();
  const auto bytes = sistemaFicheros->LeeFicheroEntero(nombre);
  if (!bytes) return false;
  const std::string fichero =
      plataforma::DeFichero({reinterpret_cast<const char*>(bytes->data()), bytes->size()});
  Repasa(nombre, fichero);
  Lee(fichero);
  return true;
}

void TablaCadenas::Lee(std::string_view fichero) {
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
