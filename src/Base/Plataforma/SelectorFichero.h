// What a file chooser shows and answers, without its window. Names are in the game's code.
#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace plataforma {

class SelectorFichero {
 public:
  SelectorFichero(std::string_view inicial, bool eligeCarpeta);

  void Entra(std::string_view subcarpeta);     // ".." leads up
  std::optional<std::string> Elegido() const;  // none while there is no such file

  const std::string& Carpeta() const { return carpeta; }  // with a final "/"
  const std::vector<std::string>& Carpetas() const { return carpetas; }
  const std::vector<std::string>& Ficheros() const { return ficheros; }

  std::string nombre;  // of the file, as typed or picked

 private:
  void Sube();
  void Lee();

  bool soloCarpetas;
  std::string carpeta;
  std::vector<std::string> carpetas, ficheros;
};

}  // namespace plataforma
