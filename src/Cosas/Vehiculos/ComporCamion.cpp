#include "Cosas/Vehiculos/ComporCamion.h"

#include <algorithm>

#include "Base/utils/ElementoNotacion.h"
#include "Base/utils/FlujoMemoria.h"
#include "Mundo/Bicho/Motor.h"
#include "Mundo/Mundo.h"

bool ComporCamion::LeerDefinicion(const ElementoNotacion& definicion) {
  descriptor.tipo = definicion.GetBool("ES_TIPO_JAPO") ? TipoVehiculo::CamionJapo : TipoVehiculo::Camion;
  desaparece = definicion.GetBool("DESAPARECE_AL_MORIR");
  return ComporVehiculo::LeerDefinicion(definicion);
}

void ComporCamion::Serializa(FlujoMemoria& flujo) {
  ComporVehiculo::Serializa(flujo);
  if (Inicializado()) flujo.Campos(muriendo, desaparece);
}

void ComporCamion::Destruye() {
  ComporVehiculo::Destruye();
  muriendo = true;
  mundo->DesregistraBicho(*dueno,
                          static_cast<uint16_t>(desaparece ? dueno->categorias & ~EJEC : SELE | VISI));
  dueno->SetBando(Bando::Neutral);
}

void ComporCamion::ActualizaRestos() {
  if (muriendo) {
    animaciones.Actualiza(nivel);
    if (animaciones.Explotando() || !pasajeros.SinMovimientos()) return;
    muriendo = false;
    if (desaparece) {
      dueno->SetVisibleEnVisores(true);
      return mundo->DesregistraBicho(*dueno, dueno->categorias);
    }
  }
  dibujo.Actualiza(*dueno, true);
}

// --- Cars ---

bool ComporWillis::LeerDefinicion(const ElementoNotacion& definicion) {
  if (!ComporCamion::LeerDefinicion(definicion)) return false;
  const auto exacto = TipoVehiculoPorNombre(definicion.GetCadena("TIPO_EXACTO"));
  descriptor.tipo = exacto && *exacto <= TipoVehiculo::Scout ? *exacto : TipoVehiculo::Willis;
  empiezaFantasma = definicion.GetBool("EMPIEZA_FANTASMA");
  return true;
}

void ComporWillis::IniciarEnMundo() {
  ComporCamion::IniciarEnMundo();
  if (!empiezaFantasma) return;
  mundo->DesregistraBicho(*dueno, dueno->categorias);
  dueno->colorLibreta = 0;
  dueno->estado |= Bicho::kCongelado;
  dueno->SetVisible(false);
}

bool ComporWillis::Parado() const { return !dueno->motor->EnMovimientoLibre(); }

void ComporWillis::Destruye() {
  ComporCamion::Destruye();
  dueno->colorLibreta = 0;
}
