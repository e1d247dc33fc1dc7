// The dialogs with which a developer records a mission and has a recording shown.
#pragma once

#include "Base/utils/DialogoDepuracion.h"

// Or bring them forward. Over a full screen they don't open.
void AbreDialogoRolling();
void AbreDialogoRollingRec();

class DialogoRolling final : public DialogoDepuracion {
 public:
  static constexpr const char* kNombre = "LISTAROLLING";
  enum Id {
    kConCursor = 1025,
    kConTraza,
    kPlay = 1105,
    kLista = 1257,
    kCarpeta,
    kCambia,
    kSinTerminal = 1280
  };

  DialogoRolling();

 private:
  void Mandato(plataforma::Control& control, bool dobleClic) override;
  void Aplica() override;
};

class DialogoRollingRec final : public DialogoDepuracion {
 public:
  static constexpr const char* kNombre = "LISTAROLLINGREC";
  enum Id { kRec = 1105, kContinua, kLista = 1178, kTerminal = 1247, kConTraza, kFichero = 1260, kCambia };

  DialogoRollingRec();

 private:
  void Mandato(plataforma::Control& control, bool dobleClic) override;
  void Aplica() override;
};
