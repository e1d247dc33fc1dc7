#include "Medios/Sonido/FachadaSonido.h"

#include "Medios/Sonido/GestorSonidosStatic.h"
#include "Medios/Sonido/GestorSonidosStream.h"

namespace {

template <class Operacion>
void EnAmbos(Operacion operacion) {
  if (gestorSonidosStream) operacion(*gestorSonidosStream);
  if (gestorSonidosStatic) operacion(*gestorSonidosStatic);
}

}  // namespace

uint32_t LanzaSonidoStream(std::string_view nombre, float volumen) {
  return gestorSonidosStream ? gestorSonidosStream->Abre(nombre, false, volumen) : 0;
}

uint32_t LanzaStreamEnBucle(std::string_view nombre, float volumen) {
  return gestorSonidosStream ? gestorSonidosStream->Abre(nombre, true, volumen) : 0;
}

void ParaSonidoStream(uint32_t id) {
  if (gestorSonidosStream) gestorSonidosStream->Para(id);
}

void PausaSonidoStream(uint32_t id, bool pausa) {
  if (gestorSonidosStream) {
    if (pausa)
      gestorSonidosStream->Pausa(id);
    else
      gestorSonidosStream->Reanuda(id);
  }
}

void SetVolumenSonidoStream(uint32_t id, float volumen) {
  if (gestorSonidosStream) gestorSonidosStream->SetVolumen(id, volumen);
}

bool StreamSonando(uint32_t id) { return gestorSonidosStream && gestorSonidosStream->Existe(id); }

int64_t DuracionStream(std::string_view nombre) {
  return gestorSonidosStream ? gestorSonidosStream->Duracion(nombre) : 0;
}

void ActualizaSonido() {
  EnAmbos([](auto& gestor) { gestor.Actualiza(); });
}

void ParaTodosLosSonidos() {
  EnAmbos([](auto& gestor) { gestor.ParaYDescartaTodo(); });
}

SilencioSonido::SilencioSonido() {
  EnAmbos([](auto& gestor) { gestor.GuardaEstado(); });
}

SilencioSonido::~SilencioSonido() {
  EnAmbos([](auto& gestor) { gestor.RestauraEstado(); });
}
