#include "Cosas/Armas/ComporObjetosMision.h"

#include "Base/utils/ElementoNotacion.h"
#include "Base/utils/FlujoMemoria.h"
#include "Mundo/Bicho/EventosMision.h"
#include "Mundo/Mundo.h"

void ComporCajaDeBotellas::LeeClaves(const ElementoNotacion& definicion) {
  eventoAlEnvenenarse = EventoDe(definicion.GetCadena("EVENTO_AL_ENVENENARSE"));
}

void ComporCajaDeBotellas::ProcesarMensaje(CodigoMensaje codigo, ParametroMensaje) {
  if (codigo != CodigoMensaje::NARCOTIZA) return;
  datos.narcotizada = true;
  LanzaEvento(eventoAlEnvenenarse);
}

void ComporCajaDeBotellas::SerializaCampos(FlujoMemoria& flujo) {
  flujo.Campos(datos.narcotizada, eventoAlEnvenenarse);
}

void ComporChichinabo::LeeClaves(const ElementoNotacion& definicion) {
  datos.id = definicion.GetEntero("ID_CHICHINABO");
}

void ComporChichinabo::SerializaCampos(FlujoMemoria& flujo) { flujo.Campo(datos.id); }

void ComporSilbato::LeeClaves(const ElementoNotacion& definicion) {
  datos.perro = definicion.GetNombre32("PERRO");
}

void ComporSilbato::IniciarEnMundo() { mundo->AvisaSiFaltaBicho(dueno->token, datos.perro); }

void ComporSilbato::SerializaCampos(FlujoMemoria& flujo) { flujo.Nombre(datos.perro); }
