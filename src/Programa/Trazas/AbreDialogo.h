// Opens a developer's dialog, or brings it forward. Over a full screen it doesn't open.
#pragma once

#include <memory>

#include "Base/utils/GestorVentanasDepuracion.h"
#include "Medios/Ventanas/VentanaPrincipal.h"

template <class Dialogo>
void AbreDialogo() {
  if (!ventanaPrincipal->dispositivo.Modo().completa && !gestorVentanasDepuracion->AlFrente(Dialogo::kNombre))
    gestorVentanasDepuracion->Abre(std::make_unique<Dialogo>());
}
