// The developer's lists: of the missions, to start one, and of who lives in the running one.
#pragma once

#include "Base/utils/DialogoDepuracion.h"

void AbreDialogoMisiones();
void AbreDialogoBichos();
void AbreDialogoEntes();

class DialogoMisiones final : public DialogoDepuracion {
 public:
  static constexpr const char* kNombre = "LISTAMISIONES";
  enum Id { kArranca = 1105, kLista = 1178 };

  DialogoMisiones();

 private:
  void Mandato(plataforma::Control& control, bool dobleClic) override;
  void Aplica() override;
};

// Those who are in all the sets of the world that are marked. It shows them as they are when it is opened,
// and anew with each mark.
class DialogoBichos final : public DialogoDepuracion {
 public:
  static constexpr const char* kNombre = "LISTABICHOS";
  enum Id { kLista = 1226, kFiltros = 1252, kTotal = 1304 };

  DialogoBichos();

 private:
  void Mandato(plataforma::Control& control, bool dobleClic) override;
  void Llena();
};

class DialogoEntes final : public DialogoDepuracion {
 public:
  static constexpr const char* kNombre = "LISTAENTES";
  static constexpr int kLista = 1074;

  DialogoEntes();
};
