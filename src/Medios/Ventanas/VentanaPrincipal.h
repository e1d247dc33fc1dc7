// The game's window, and what happens to the display when a person minimizes, maximizes, leaves or closes it.
#pragma once

#include <optional>

#include "Base/Plataforma/Ventana.h"
#include "Medios/LibreriaGrafica/DispositivoGrafico.h"

class VentanaPrincipal {
 public:
  VentanaPrincipal() = default;
  VentanaPrincipal(const VentanaPrincipal&) = delete;
  VentanaPrincipal& operator=(const VentanaPrincipal&) = delete;
  ~VentanaPrincipal() { Destruye(); }

  // False when there is one already, or when it can't be shown in this mode.
  bool Crea(const ModoVideo& modo);
  void Destruye();

  // For each event of the window, before the input device gets it. True: the person closed it.
  bool Atiende(const plataforma::Aviso& aviso);

  // Another size of the game's picture; window or full screen stays as it is.
  bool CambiaModoVideo(int ancho, int alto);

  // While it isn't allowed to close the window, whoever tries to has to wait.
  void PermiteCierre(bool si);

  // The player has minimized the window, or gone from the full screen to another one.
  bool Ausente() const { return ausente; }

  DispositivoGrafico dispositivo;

 private:
  bool cierrePermitido = true, ausente = false;
  std::optional<plataforma::Aviso> cierreAplazado;
};

extern VentanaPrincipal* ventanaPrincipal;  // from Crea to Destruye
