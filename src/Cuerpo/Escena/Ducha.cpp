#include "Cuerpo/Escena/Ducha.h"

#include "Base/utils/ElementoNotacion.h"
#include "Base/utils/FlujoMemoria.h"
#include "Mundo/Mundo.h"

void Ducha::Inicia(int32_t e, const Vector3& p) {
  constexpr float kAltura = 50;
  escenario = e, posicion = p, activo = true;
  efecto.emplace(escenario, 1, 20.0f, kAltura);
  efecto->Coloca(posicion - Vector3{0, 0, kAltura}, 0);
  efecto->PonEmisor(0, {TipoEmisor::Ducha, posicion, {0, 0, 0.3f}});
}

bool Ducha::Lee(const ElementoNotacion& e) {
  Inicia(mundo->IndiceEscenario(e.GetCadena("ESC")), e.GetVector3("POS"));
  return escenario >= 0;
}

void Ducha::Actualiza() {
  if (efecto) efecto->Actualiza();
}

void Ducha::Serializa(FlujoMemoria& flujo) {
  ObjetoEspecial::Serializa(flujo);
  if (!activo) return;
  flujo.Campos(escenario, posicion);
  if (!flujo.Guarda()) Inicia(escenario, posicion);
}
