// The developer's open dialogs: shows them, brings them what a person does there, and deletes those that have
// ended, all at one point of the frame, when nobody else is at work.
#pragma once

#include <memory>
#include <string_view>
#include <vector>

#include "Base/utils/DialogoDepuracion.h"

class GestorVentanasDepuracion {
 public:
  GestorVentanasDepuracion() = default;
  ~GestorVentanasDepuracion() { CierraTodas(); }
  GestorVentanasDepuracion(const GestorVentanasDepuracion&) = delete;
  GestorVentanasDepuracion& operator=(const GestorVentanasDepuracion&) = delete;

  // Any of these may be called by a dialog too. False when there is no window for it.
  bool Abre(std::unique_ptr<DialogoDepuracion> dialogo);
  DialogoDepuracion* BuscaPorNombre(std::string_view nombre) const;  // an open one, in any letter case
  bool AlFrente(std::string_view nombre);                            // false: none of that name is open

  void Actualiza();    // once a frame, after the game's step
  void CierraTodas();  // at once; not for a dialog

 private:
  std::vector<std::unique_ptr<DialogoDepuracion>> dialogos;
};

extern GestorVentanasDepuracion* gestorVentanasDepuracion;
