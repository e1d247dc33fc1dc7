// The dialog from which a developer looks into the running mission: the views of its viewer, the lines over
// the screen, and what else of the program can be switched while it runs.
#pragma once

#include "Base/utils/DialogoDepuracion.h"

void AbreDialogoDesarrollo();

class DialogoDesarrollo final : public DialogoDepuracion {
 public:
  static constexpr const char* kNombre = "DEVELOPER";

  DialogoDesarrollo();
  void Actualiza() override;  // keys may have switched something too

  // The box of a view or of a line, by its index.
  static constexpr int IdVista(int vista) { return 1000 + vista; }
  static constexpr int IdLinea(int linea) { return 1100 + linea; }
  enum Id { kInterruptores = 1200, kCarga = 1300, kRitmo = 1310, kTextoRitmo, kBotones = 1400 };

 private:
  void Mandato(plataforma::Control& control, bool dobleClic) override;
};
