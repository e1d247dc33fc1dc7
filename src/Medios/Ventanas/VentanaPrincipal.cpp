#include "Medios/Ventanas/VentanaPrincipal.h"

#include <utility>

#include "Base/Plataforma/Dialogos.h"
#include "Base/Plataforma/Pantalla.h"
#include "Base/utils/Configuracion.h"

VentanaPrincipal* ventanaPrincipal = nullptr;

bool VentanaPrincipal::Crea(const ModoVideo& modo) {
  if (ventanaPrincipal || !plataforma::CreaVentana("Brevantos 2")) return false;
  ventanaPrincipal = this;
  if (dispositivo.PonModo(modo)) return true;
  Destruye();
  return false;
}

void VentanaPrincipal::Destruye() {
  if (ventanaPrincipal != this) return;
  dispositivo = {};
  plataforma::DestruyeVentana();
  ventanaPrincipal = nullptr;
}

bool VentanaPrincipal::Atiende(const plataforma::Aviso& aviso) {
  using plataforma::Suceso;
  switch (aviso.tipo) {
    case Suceso::Maximizada:
      // As large as the full screen, and the same at the next start.
      if (dispositivo.PonPantallaCompleta(true) && configuracion && !configuracion->iniciarEnFullScreen) {
        configuracion->iniciarEnFullScreen = true;
        configuracion->Escribe();
      }
      break;
    case Suceso::Restaurada:
    case Suceso::Foco:
      dispositivo.Restaura();
      ausente = false;
      break;
    case Suceso::SinFoco:
      // Over a full screen a dialog may have the focus while the game runs on.
      if (dispositivo.Modo().completa && !plataforma::HayVentanaDialogos()) ausente = true;
      break;
    case Suceso::Minimizada:
      dispositivo.Suspende();
      ausente = true;
      break;
    case Suceso::EscritorioCambiado: plataforma::AjustaVentana(); break;
    case Suceso::Cierre:
      if (!cierrePermitido) cierreAplazado = aviso;
      return cierrePermitido;
    default: break;
  }
  return false;
}

void VentanaPrincipal::PermiteCierre(bool si) {
  cierrePermitido = si;
  if (si && cierreAplazado) plataforma::Inyecta(*std::exchange(cierreAplazado, std::nullopt));
}

bool VentanaPrincipal::CambiaModoVideo(int ancho, int alto) {
  const ModoVideo& modo = dispositivo.Modo();
  if (dispositivo.Activo() && modo.ancho == ancho && modo.alto == alto) return true;
  return dispositivo.PonModo({ancho, alto, modo.completa});
}
