#include "Mundo/SeccionMundo.h"

#include "Base/utils/Informe.h"

namespace {

void InformaDe(Gravedad gravedad, std::string_view fichero, std::string_view clave, std::string_view motivo) {
  Informa(gravedad, "%.*s: MUNDO: %.*s %.*s", static_cast<int>(fichero.size()), fichero.data(),
          static_cast<int>(clave.size()), clave.data(), static_cast<int>(motivo.size()), motivo.data());
}

}  // namespace

SeccionMundo::SeccionMundo(std::string_view f, const ElementoNotacion& m, const ElementoNotacion* b)
    : fichero(f), mision(m), base(b) {}

std::array<const ElementoNotacion*, 2> SeccionMundo::Secciones(Origen origen, std::string_view clave) const {
  switch (origen) {
    case Origen::Mision: break;
    case Origen::BaseOMision: return {base && base->Tiene(clave) ? base : &mision};
    case Origen::Base: return {base ? base : &mision};
    case Origen::Ambas: return {&mision, base};
  }
  return {&mision};
}

void SeccionMundo::Falla(std::string_view clave, std::string_view motivo) {
  if (!fallo) InformaDe(Gravedad::Error, fichero, clave, motivo);
  fallo = true;
}
