// The dialog with which a developer tunes the game's variables while it runs. A change counts at once; the
// file is written only when asked for.
#pragma once

#include "Base/utils/DialogoDepuracion.h"
#include "Base/utils/FicheroVariables.h"

void AbreDialogoVariables();  // or brings it forward

class DialogoVariables final : public DialogoDepuracion {
 public:
  static constexpr const char* kNombre = "VARIABLESGENERALES";

  explicit DialogoVariables(FicheroVariables& f);

  // The controls of a variable's row, by its place in the file.
  enum Columna { Nombre, Valor, Rango, Edicion, kColumnas };
  static int Id(size_t variable, Columna columna) {
    return kPrimerId + static_cast<int>(variable) * kColumnas + columna;
  }
  int IdGuardar() const { return Id(fichero.Variables().size(), Nombre); }

 private:
  static constexpr int kPrimerId = 1000;

  void AnadeFila(const Variable& v, int y);
  void Mandato(plataforma::Control& control, bool dobleClic) override;

  FicheroVariables& fichero;
};
