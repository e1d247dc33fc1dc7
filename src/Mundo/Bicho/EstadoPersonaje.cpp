#include "Mundo/Bicho/EstadoPersonaje.h"

#include <utility>

#include "Base/utils/SerializaIndice.h"
#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Bicho/Referencias.h"

void EstadoPersonaje::Reinicia() {
  std::vector<Ref<Bicho>> lista = std::move(actuables);
  *this = {};
  actuables = std::move(lista);
}

void EstadoPersonaje::Serializa(FlujoMemoria& flujo) {
  for (Ref<Bicho>* otro : {&bichoPegado, &transferAsomado, &ventanaMira, &ventanaDisparo, &transferPuesto,
                           &dueno, &bichoCargado, &escondite, &bichoOrdenado})
    SerializaRef(flujo, *otro);
  SerializaRef(flujo, paredActual);
  flujo.Nombre(cable);
  flujo.Campos(habilidades, clasesUsables, clasesRecogibles, clasesMontables, aire, agarre, calor);
  flujo.Campos(accion, accion2, capacidades, estado, interruptores, tieneRifleMira, fachada);
  flujo.Campos(tienePistola, tieneBazooka, tieneRifle, tieneMetralleta, tieneArpon, armaDesenfundada);
  SerializaIndice(flujo, traje, TipoTraje::Ninguno, "a suit");
  SerializaIndice(flujo, cara, Cara::Muerto, "a face");
  SerializaIndice(flujo, caraForzada, Cara::Muerto, "a face");
  SerializaIndice(flujo, salud, Salud::Grave, "a state of health");
  ::Serializa(flujo, puntoTrampaCable);
  ::Serializa(flujo, lugarOrdenado);
  actuables.resize(flujo.Cuenta(actuables.size(), 4));
  for (Ref<Bicho>& actuable : actuables) SerializaRef(flujo, actuable);
}

Salud EstadoSaludBicho(const Bicho& bicho) {
  const EstadoPersonaje* personaje = bicho.personaje;
  if (!personaje) return Salud::Sano;
  if ((bicho.estado & Bicho::kFueraDeJuego) && !PuedeRevivir(bicho)) return Salud::Sano;
  if (personaje->aire <= 0) return Salud::SinAire;
  if (personaje->calor <= 0) return Salud::Helado;
  if (bicho.vida >= 2 * int64_t{bicho.vidaMaxima} / 3) return Salud::Sano;
  return bicho.vida < bicho.vidaMaxima / 3 ? Salud::Grave : Salud::Herido;
}
