/*
 * Plays the animation of each way of holding the weapon and counts its frames down. SetModo starts
 * a mode, Actualizar runs it each tick and passes from drawing or firing to holding, and Parar
 * undoes what was started.
 */
#include "Juego/Armas/ApuntadorArma.h"

#include <utility>

#include "Juego/Bicho/Bicho.h"
#include "Juego/Suelo/Geometria.h"
#include "utils/SerializaIndice.h"

void ApuntadorArma::SetModo(Modo nuevo) {
  if (nuevo == modo) return;
  Parar();
  modo = nuevo;
  if (modo == Modo::Ninguno) return;
  const EstadoLogico::AnimacionesArma fila = dueno->estadoLogico.FilaArma();
  const int32_t id = modo == Modo::Disparar   ? fila.disparar
                     : modo == Modo::Enfundar ? fila.enfundar
                                              : fila.desenfundar;
  dueno->SetAlturaRecorte(dueno->estadoLogico.AlturaOjos());
  // A posture without this animation leaves restan at 0, so the mode counts as finished at once.
  animando = id >= 0 && dueno->TieneAnimacion(id);
  if (!animando) return;
  restan = dueno->NumFramesAnim(id);
  // Holding uses the drawing animation from its last frame: 19 when there are 20.
  dueno->PideAnimLibre(id, modo == Modo::Mantener ? static_cast<float>(restan - 1) : -1);
}

void ApuntadorArma::Parar() {
  modo = Modo::Ninguno;
  restan = 0;
  // Only what this class set going is taken back.
  if (!std::exchange(animando, false)) return;
  dueno->SetGiroTorso(false, 0);
  if (!(dueno->estado & Bicho::kFueraDeJuego)) dueno->QuitaAnimLibre();
}

void ApuntadorArma::Actualizar(const Vector3& blanco) {
  if (restan <= 0) {
    if (modo == Modo::Desenfundar || modo == Modo::Disparar) SetModo(Modo::Mantener);
    return;
  }
  --restan;
  // Relies on the order of Modo: only Disparar and Mantener turn the waist.
  if (modo < Modo::Disparar || dueno->estadoLogico.Actual() != Postura::Normal) return;
  // The body follows as far as a waist can.
  const Angulo rumbo = geometria::Rumbo(EnPlanta(blanco - dueno->GetPosicion()));
  const bool llega = geometria::Separacion(rumbo, dueno->GetAngulo()) <= mates::DeGrados(60);
  dueno->SetGiroTorso(llega, llega ? rumbo - dueno->GetAngulo() : 0);
}

void ApuntadorArma::Serializa(FlujoMemoria& flujo) {
  SerializaIndice(flujo, modo, Modo::Mantener, "a way of holding a weapon");
  flujo.Campos(animando, restan);
}
