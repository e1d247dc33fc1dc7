#include "Medios/LibreriaGrafica/DispositivoGrafico.h"

#include "Base/Plataforma/Pantalla.h"
#include "Base/utils/Enganches.h"

namespace {

// The old picture in the new size stands there until a new one is drawn, which may take a view some frames.
Superficie Estirada(const Superficie& vieja, int ancho, int alto) {
  Superficie nueva(ancho, alto);
  for (int y = 0; vieja.Alto() > 0 && y < alto; ++y) {
    const uint16_t* const fuente = vieja.Fila(y * vieja.Alto() / alto);
    for (int x = 0; x < ancho; ++x) nueva.Fila(y)[x] = fuente[x * vieja.Ancho() / ancho];
  }
  return nueva;
}

}  // namespace

bool DispositivoGrafico::PonModo(const ModoVideo& nuevo) {
  if (Aplica(nuevo)) return true;
  if (activo) activo = Aplica(modo);
  return false;
}

bool DispositivoGrafico::PonPantallaCompleta(bool si) {
  if (activo && modo.completa == si) return true;
  return PonModo({modo.ancho, modo.alto, si});
}

bool DispositivoGrafico::Aplica(const ModoVideo& nuevo) {
  if (nuevo.ancho <= 0 || nuevo.alto <= 0 || !plataforma::PonModo(nuevo.ancho, nuevo.alto, nuevo.completa))
    return false;
  if (nuevo.ancho != trasera.Ancho() || nuevo.alto != trasera.Alto()) {
    trasera = Estirada(frontal, nuevo.ancho, nuevo.alto);
    frontal = trasera;
  }
  modo = nuevo;
  activo = true;
  mostrada = false;
  return true;
}

ENGANCHE bool enganche::PasaFrame(Superficie& trasera, Superficie& frontal) {
  if (frontal == trasera) return false;
  frontal = trasera;
  return true;
}

// A screen that stands still costs nothing.
void DispositivoGrafico::Presenta() {
  if (activo && (enganche::PasaFrame(trasera, frontal) || !mostrada)) Refresca();
}

void DispositivoGrafico::Refresca() {
  if (!activo) return;
  plataforma::Presenta(frontal.Fila(0), frontal.Paso());
  mostrada = true;
}
