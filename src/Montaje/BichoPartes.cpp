// What an entity is made of.
#include "Cosas/Armas/CuadriculaMochila.h"
#include "Cosas/Armas/ObjetosLlevados.h"
#include "Cuerpo/Animadores/Animador.h"
#include "Cuerpo/Animadores/Resaltado.h"
#include "Cuerpo/Animadores/SpriteEscena.h"
#include "Cuerpo/Habitaculos/UsaHabitaculo.h"
#include "Mundo/Bicho/Accion.h"
#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Bicho/Comportamiento.h"
#include "Mundo/Bicho/DummyBicho.h"
#include "Mundo/Bicho/EstadoPersonaje.h"
#include "Mundo/Bicho/Motor.h"
#include "Mundo/Bicho/Oido.h"
#include "Mundo/Bicho/Olfato.h"
#include "Mundo/Bicho/PuntoManejo.h"
#include "Mundo/Bicho/Vista.h"
#include "Mundo/Mundo.h"
#include "Mundo/Suelo/FormaSimple.h"
#include "Mundo/Suelo/Volumen.h"

Bicho::Bicho() = default;

Bicho::~Bicho() { Libera(); }

void Bicho::Libera() {
  if (comportamiento) comportamiento->QuitarDueno();  // while everything that it registered is still whole
  if (mundo) {
    mundo->QuitaIniciado(*this);
    mundo->SaleDeBando(*this);
  }
  if (const PasajeroHabitaculo* pasajero = usaHabitaculo ? usaHabitaculo->GetPasajero() : nullptr)
    transporte->habitaculo->LiberaPlaza(*this, pasajero->plaza->indice);
  LiberaObjetos();
  acciones.clear();
  vista.reset();
  dummy.reset();
  motor.reset();
  oido.reset();
  olfato.reset();
  usaHabitaculo.reset();
  comportamiento.reset();
  datosTipo = nullptr;
  personaje = nullptr;
  zonaSeleccion.reset();
  forma.reset();
  resaltado.reset();
  animador.reset();
  sprite.reset();
  siluetaBitmap.reset();
  habitaculo.reset();
  puntoManejo.reset();
  cargado = false;
}

void Bicho::MuestraGraficos() {
  if (animador) animador->LiberaGraficos(EsVisible());
  if (sprite) sprite->PonVisible(EsVisible());
}
