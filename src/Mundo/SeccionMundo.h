// The section MUNDO of a mission file, together with that of the base file which several missions may share.
#pragma once

#include <array>
#include <string_view>

#include "Base/utils/ElementoNotacion.h"

// From which file a key is read. A mission without a base file has only its own.
enum class Origen {
  Mision,
  BaseOMision,  // the base file's, when it has the key
  Base,         // the base file's, even when it lacks the key
  Ambas,        // the mission's list, then the base file's
};

// Keys are read one after the other; the first that fails is reported, and no later one is read.
class SeccionMundo {
 public:
  SeccionMundo(std::string_view fichero, const ElementoNotacion& mision, const ElementoNotacion* base);

  // Calls lee(const ElementoNotacion&) -> bool with the key's element, if there is one.
  template <class Lector>
  void Lee(Origen origen, std::string_view clave, Lector lee) {
    for (const ElementoNotacion* seccion : Secciones(origen, clave))
      if (const ElementoNotacion* elemento = seccion ? seccion->GetHijo(clave) : nullptr; elemento && !fallo)
        if (!lee(*elemento)) Falla(clave, "can't be read");
  }

  void Falla(std::string_view clave, std::string_view motivo);
  bool Fallo() const { return fallo; }

  const ElementoNotacion& Mision() const { return mision; }
  // The elements in which a key is looked for, in this order; some may be null.
  std::array<const ElementoNotacion*, 2> Secciones(Origen origen, std::string_view clave) const;
  // Where the mission's own files are, with a final backslash.
  std::string_view Carpeta() const { return fichero.substr(0, fichero.rfind('\\') + 1); }

 private:
  std::string_view fichero;
  const ElementoNotacion& mision;
  const ElementoNotacion* base;
  bool fallo = false;
};
