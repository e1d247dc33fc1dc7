#include "Cuerpo/Escena/AnimSimple.h"

#include "Base/utils/ElementoNotacion.h"
#include "Base/utils/Informe.h"
#include "Base/utils/Matematica.h"
#include "Medios/EngineGrafico/Animacion/GEAnimador3d.h"

void AnimSimple::Crea(const Datos& d) {
  objeto.Carga(d.escenario, d.fichero, d.secuencia, d.sombra);
  objeto.PonPlanoProfundidad(d.radio, d.altura);
  objeto.PonPosicion(d.posicion);
  objeto.PonPosicionSecundaria(d.posicion);
  objeto.PonAngulo(d.angulo);
  objeto.PonFrame(d.frameInicial);
  activo = true;
}

bool AnimSimple::Lee(const ElementoNotacion& e) {
  using enum ObjetoContorno::Sombra;
  const std::string sombra = e.GetCadena("SOMBRA");
  Crea({.fichero = e.GetCadena("ABI"),
        .secuencia = e.GetCadena("SECUENCIA"),
        .escenario = e.GetEntero("ESC"),
        .posicion = e.GetVector3("XYZ"),
        .angulo = mates::DeGrados(e.GetEntero("ANG")),
        .sombra = sombra == "SINSOMBRA"  ? Ninguna
                  : sombra == "SEPARADA" ? Separada
                                         : Propia,
        .radio = static_cast<float>(e.GetEntero("RADIO")),
        .altura = static_cast<float>(e.GetEntero("ALTURA")),
        .frameInicial = e.GetReal("FRAMEINICIAL")});
  const std::string secuencia = e.GetCadena("SECUENCIA");
  const GEDatosAnimacion3d& modelo = objeto.Animador().Datos();
  AvisaSiFalta(!modelo.Cargado() || modelo.animaciones.BuscaIndice(secuencia) >= 0, "ANIM_SIMPLE",
               "animation", secuencia);
  return true;
}

void AnimSimple::Desactiva() {
  objeto.Libera();
  activo = false;
}

void AnimSimple::Actualiza() {
  if (objeto.Cargado()) objeto.Actualiza();
}

void AnimSimple::Serializa(FlujoMemoria& flujo) {
  ObjetoEspecial::Serializa(flujo);
  objeto.Serializa(flujo);
}
