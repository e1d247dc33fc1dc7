#include "Cosas/Decorado/ComporPoste.h"

#include "Base/utils/ElementoNotacion.h"
#include "Base/utils/FlujoMemoria.h"
#include "Base/utils/Informe.h"
#include "Mundo/Bicho/Marcas.h"
#include "Mundo/Geometria/Cable.h"
#include "Mundo/Geometria/Lugares.h"
#include "Mundo/Geometria/VolumenesSolidos.h"
#include "Mundo/Mundo.h"

bool ComporPoste::Lee(const ElementoNotacion& d) {
  datos.altura = d.GetReal("ALTURA");
  datos.radioOclusor = d.GetEntero("RADIO_POSTE_OCLUSOR");
  datos.posicionOclusor = d.GetVector3("POSICION_POSTE_OCLUSOR");
  conOclusor = d.Tiene("POSICION_POSTE_OCLUSOR");
  posicionBicho = d.Tiene("POSICION_BICHO") ? std::optional(d.GetVector3("POSICION_BICHO")) : std::nullopt;
  if (d.Tiene("POSICION_ESCALAR_ALTERNATIVA"))
    datos.posicionAlternativa = d.GetVector3("POSICION_ESCALAR_ALTERNATIVA");
  datos.cable = BuscaCable(d.GetCadena("CABLE"));
  AvisaSiFalta(datos.cable, "pole", "cable", d.GetCadena("CABLE"));
  return true;
}

void ComporPoste::Vincula() {
  datos.angulo = dueno->GetAngulo();
  dueno->clasesUso |= kUsoPoste;
}

void ComporPoste::IniciarEnMundo() {
  if (auto* cilindro = dynamic_cast<VolumenCilindro*>(dueno->zonaSeleccion.get()))
    cilindro->PonAltura(datos.altura);
  if (dueno->zonaSeleccion && conOclusor) dueno->zonaSeleccion->FijaPosicion(datos.posicionOclusor);
  if (posicionBicho)
    dueno->Coloca(dueno->GetEscenario(),
                  lugares::En(mundo->GetEscenario(dueno->GetEscenario()), *posicionBicho));
}

void ComporPoste::SerializaCampos(FlujoMemoria& flujo) {
  flujo.Campos(datos.altura, datos.angulo, datos.radioOclusor, datos.posicionOclusor,
               datos.posicionAlternativa);
  SerializaRef(flujo, datos.cable);
}
