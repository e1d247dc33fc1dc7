#include "Base/Plataforma/SelectorFichero.h"

#include <algorithm>
#include <filesystem>

#include "Base/Plataforma/Ficheros.h"
#include "Base/Plataforma/Texto.h"

namespace plataforma {

SelectorFichero::SelectorFichero(std::string_view inicial, bool eligeCarpeta)
    : soloCarpetas(eligeCarpeta), carpeta(inicial) {
  std::ranges::replace(carpeta, '\\', '/');
  if (!carpeta.starts_with('/')) {
    std::error_code sinCarpeta;
    carpeta = DeUtf8(std::filesystem::current_path(sinCarpeta).string()) + '/' + carpeta;
  }
  if (!carpeta.ends_with('/') && Mira(carpeta).carpeta) carpeta += '/';
  nombre = carpeta.substr(carpeta.rfind('/') + 1);
  carpeta.resize(carpeta.size() - nombre.size());
  while (carpeta != "/" && !Mira(carpeta).carpeta) Sube();
  Lee();
}

void SelectorFichero::Entra(std::string_view subcarpeta) {
  if (subcarpeta == "..")
    Sube();
  else
    carpeta.append(subcarpeta) += '/';
  nombre.clear();
  Lee();
}

std::optional<std::string> SelectorFichero::Elegido() const {
  if (soloCarpetas) return carpeta;
  const std::string ruta = carpeta + nombre;
  const Estado estado = Mira(ruta);
  if (nombre.empty() || !estado.existe || estado.carpeta) return std::nullopt;
  return ruta;
}

void SelectorFichero::Sube() {
  if (carpeta != "/") carpeta.resize(carpeta.rfind('/', carpeta.size() - 2) + 1);
}

void SelectorFichero::Lee() {
  carpetas.clear();
  ficheros.clear();
  if (carpeta != "/") carpetas.emplace_back("..");
  for (const std::string& n : Lista(carpeta, "*.*")) {
    if (n.starts_with('.')) continue;
    if (Mira(carpeta + n).carpeta)
      carpetas.push_back(n);
    else if (!soloCarpetas)
      ficheros.push_back(n);
  }
}

}  // namespace plataforma
