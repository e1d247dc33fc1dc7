#include "Cuerpo/Sentidos/ComporPisada.h"

#include <utility>

#include "Base/utils/ElementoNotacion.h"
#include "Base/utils/FlujoMemoria.h"
#include "Mundo/Bicho/Marcas.h"
#include "Mundo/Bicho/Referencias.h"
#include "Mundo/Mundo.h"

bool ComporPisada::LeerDefinicion(const ElementoNotacion& definicion) {
  Activar();
  datos.dueno = mundo->BuscaBichoPorToken(definicion.GetCadena("DUENOPISADA"));
  datos.tiempoVida = definicion.GetEntero("TIEMPOVIDA");
  datos.angulo = definicion.GetReal("ANGULO");
  return true;
}

void ComporPisada::IniciaConDatos(Bicho& quien, float grados, int32_t ticks, uint32_t numero) {
  Activar();
  datos.dueno = &quien;
  datos.angulo = grados;
  datos.tiempoVida = ticks;
  datos.numero = numero;
}

bool ComporPisada::AsignarDueno(Bicho& bicho) {
  if (!Comportamiento::AsignarDueno(bicho)) return false;
  bicho.marcas |= kMarcaPisada;
  bicho.tipo = TipoBicho::PISADA;
  bicho.datosTipo = &datos;
  bicho.estadoFisico = EstadoFisico::Agachado;  // as hard to see as somebody who crawls
  return true;
}

void ComporPisada::QuitarDueno() {
  if (dueno) {
    dueno->tipo = TipoBicho::NULO;
    dueno->datosTipo = nullptr;
  }
  Comportamiento::QuitarDueno();
}

void ComporPisada::Actualizar() {
  if (!std::exchange(registrada, true)) mundo->RegistraBicho(*dueno, VISI);
  if (datos.tiempoVida > 0)
    --datos.tiempoVida;
  else if (datos.tiempoVida == 0)
    mundo->EliminaBicho(*dueno);
}

void ComporPisada::Serializa(FlujoMemoria& flujo) {
  Comportamiento::Serializa(flujo);
  if (!Inicializado()) return;
  SerializaRef(flujo, datos.dueno);
  flujo.Campos(datos.angulo, datos.tiempoVida, datos.numero, registrada);
  if (dueno && !flujo.Guarda()) dueno->datosTipo = &datos;
}
