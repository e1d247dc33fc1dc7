#include "Gente/Acciones/AUDeslumbrar.h"

#include <algorithm>

#include "Cosas/Decorado/ComporEspejo.h"
#include "Gente/Equipo/ComporUsuario.h"

static constexpr FilaActuar kDeslumbrar{.accion = {IdAccion::Deslumbrar},
                                        .gestos = FilaActuar::De(ANIM_SENALAR)};

AUDeslumbrar::AUDeslumbrar() : AccionConObjeto(kDeslumbrar, TipoBicho::ESPEJO, Habilidad::Ninguna) {}

void AUDeslumbrar::Empieza() {
  const Bicho* soldado = Objetivo();
  if (!Herramienta() || !soldado || soldado->GetEscenario() != Actor().GetEscenario()) return;
  compor->GirarHaciaPos(soldado->GetPosicion());
  Entra(Fase::Girando);
}

void AUDeslumbrar::HazEfecto(Bicho& objetivo) {
  if (const auto* espejo = Herramienta() ? Herramienta()->Datos<DatosEspejo>() : nullptr)
    objetivo.Mensaje(CodigoMensaje::DESLUMBRADO,
                     static_cast<uint32_t>(std::max(espejo->ticksDeslumbrado, 0)));
}
