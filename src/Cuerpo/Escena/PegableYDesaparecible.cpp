#include "Cuerpo/Escena/PegableYDesaparecible.h"

#include "Base/utils/FlujoMemoria.h"
#include "Cuerpo/Escena/EfectoEscena.h"

void PegableYDesaparecible::Inicia(std::string_view modelo, int32_t escenario, const Vector3& posicion,
                                   Angulo angulo) {
  activo = true;
  objeto.Carga(escenario, modelo);
  objeto.PonPlanoProfundidad(8, 70);
  objeto.PonPosicion(posicion);
  objeto.PonAngulo(angulo);
}

void PegableYDesaparecible::Actualiza() {
  if (!objeto.Cargado()) return;
  if (pegado) {
    if (cuentaAtras > 0) --cuentaAtras;
    terminado = PuedeDesaparecer(objeto.Item(), cuentaAtras <= 0);
    return;
  }
  if (!objeto.AnimacionTerminada()) return objeto.Actualiza();
  pegado = true;
  cuentaAtras = kTicksEnRed;
  objeto.PonMarca(true);
  objeto.PonCapa(kCapaFondo);
}

void PegableYDesaparecible::Serializa(FlujoMemoria& flujo) {
  ObjetoEspecial::Serializa(flujo);
  flujo.Campos(pegado, cuentaAtras);
  objeto.Serializa(flujo);
}
