#include "Cuerpo/Escena/Anim2D.h"

#include "Base/utils/ElementoNotacion.h"
#include "Base/utils/FlujoMemoria.h"
#include "Mundo/Mundo.h"
#include "Mundo/Suelo/Escenario.h"

bool Anim2D::Inicia(const Datos& d, int32_t escenario, const Vector3& punto, Angulo angulo) {
  activo = sprite.CreaRectangulo(escenario, d.radio, d.altura, d.fichero, d.modo);
  if (!activo) return false;
  sprite.PonPosicionYAngulo(punto, angulo);
  sprite.PonFotograma(d.frameInicial);
  return true;
}

std::unique_ptr<Anim2D> Anim2D::Crea(const Datos& datos, const PosicionMundo& lugar, Angulo angulo) {
  auto anim = std::make_unique<Anim2D>();
  if (!lugar.sector || !anim->Inicia(datos, lugar.sector->escenario->indice, lugar.punto, angulo))
    return nullptr;
  return anim;
}

bool Anim2D::Lee(const ElementoNotacion& e) {
  const std::string fichero = e.GetCadena("AN2");
  return Inicia({.fichero = fichero,
                 .radio = e.GetReal("RADIO"),
                 .altura = e.GetReal("ALTURA"),
                 .frameInicial = e.GetReal("FRAME_INICIAL")},
                mundo->IndiceEscenario(e.GetCadena("ESC")), e.GetVector3("XYZ"), e.GetAngulo("ANG"));
}

void Anim2D::Actualiza() {
  if (!activo) return;
  terminado = acabado;
  acabado = sprite.Avanza() || (!sprite.SecuenciaCicla() && sprite.NumeroFotogramas() <= 1);
}

void Anim2D::Serializa(FlujoMemoria& flujo) {
  ObjetoEspecial::Serializa(flujo);
  if (!activo) return;
  sprite.Serializa(flujo);
  flujo.Campos(acabado, terminado);
  if (flujo.Fallo() && !flujo.Guarda()) activo = false;
}
