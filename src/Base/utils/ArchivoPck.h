// A mounted archive: a tree of files stored as they are, found by their whole names.
#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <unordered_map>

#include "Base/utils/Fichero.h"

class ArchivoPck {
 public:
  // Tells whether the medium that holds the archive is there; none for an archive that cannot be taken away.
  using Soporte = std::function<bool()>;

  // Lists the archive, which stays open. Null when its directory is damaged. Less than one record is an
  // empty tree.
  static std::unique_ptr<ArchivoPck> Abre(std::unique_ptr<Fichero> fichero, Soporte soporte = {});

  // A view of one file, which must not outlive the archive. Names are compared exactly, in "\" notation.
  std::unique_ptr<Fichero> AbreFichero(std::string_view nombre);

  // Bytes delivered from a place in the archive.
  size_t Lee(int64_t donde, void* buffer, size_t n);

 private:
  struct Entrada {
    int32_t donde, longitud;
  };
  struct Resumen {
    using is_transparent = void;
    size_t operator()(std::string_view t) const { return std::hash<std::string_view>()(t); }
  };
  class Lector;

  std::unique_ptr<Fichero> fichero;
  Soporte soporte;
  std::unordered_map<std::string, Entrada, Resumen, std::equal_to<>> entradas;
  int64_t posicion = -1;  // where the file stands, -1 when unsure
  bool lecturaCorta = false;
};
