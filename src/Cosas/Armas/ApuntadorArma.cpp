#include "Cosas/Armas/ApuntadorArma.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "Base/utils/Distancia.h"
#include "Base/utils/Matematica.h"
#include "Base/utils/SerializaIndice.h"
#include "Cuerpo/Animadores/Animador.h"
#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Bicho/DummyBicho.h"
#include "Mundo/Suelo/FormaSimple.h"
#include "Mundo/Suelo/Geometria.h"

// A standing man raises and lowers his weapon. The factor makes up for how far the variant's arms go.
struct ApuntadorArma::Alzada {
  IdAnimacion desenfundar, disparar, arriba, abajo;
  float factor;
};

const ApuntadorArma::Alzada* ApuntadorArma::BuscaAlzada(int32_t animacion) {
  static constexpr Alzada kAlzadas[] = {
      {ANIM_DESENFUNDAR_FUSIL, ANIM_DISPARAR_FUSIL, ANIM_DISPARAR_FUSIL_ARRIBA, ANIM_DISPARAR_FUSIL_ABAJO,
       1.5f},
      {ANIM_DESENFUNDAR_PISTOLA, ANIM_DISPARAR_PISTOLA, ANIM_DISPARAR_PISTOLA_ARRIBA,
       ANIM_DISPARAR_PISTOLA_ABAJO, 18 / 17.f},
      {ANIM_DESENFUNDAR_Z, ANIM_DISPARAR_Z, ANIM_DISPARAR_Z_ARRIBA, ANIM_DISPARAR_Z_ABAJO, 1.2f},
  };
  for (const Alzada& fila : kAlzadas)
    if (animacion == fila.desenfundar || animacion == fila.disparar) return &fila;
  return nullptr;
}

Animador* ApuntadorArma::Doble() const {
  return dueno->estadoLogico.EnVentana() && dueno->dummy && dueno->dummy->Activo()
             ? dueno->dummy->animador.get()
             : nullptr;
}

void ApuntadorArma::SetModo(Modo nuevo, const Vector3& blanco) {
  if (nuevo == modo) return;
  Parar();
  modo = nuevo;
  if (modo == Modo::Ninguno) return;
  const auto animacion = [this](const EstadoLogico::AnimacionesArma& fila) {
    return modo == Modo::Disparar ? fila.disparar : modo == Modo::Enfundar ? fila.enfundar : fila.desenfundar;
  };
  int32_t id = animacion(dueno->estadoLogico.FilaArma());
  const bool apunta = modo >= Modo::Disparar && dueno->estadoLogico.Actual() == Postura::Normal;
  const Alzada* alzada = apunta ? BuscaAlzada(id) : nullptr;
  if (alzada && !(dueno->TieneAnimacion(alzada->arriba) && dueno->TieneAnimacion(alzada->abajo) &&
                  dueno->TieneAnimacion(alzada->disparar)))
    alzada = nullptr;
  if (alzada) id = alzada->disparar;

  dueno->SetAlturaRecorte(dueno->estadoLogico.AlturaOjos());
  animando = id >= 0 && dueno->TieneAnimacion(id);
  if (!animando) return;
  const auto empieza = [this](int32_t frames) {
    return modo == Modo::Mantener ? static_cast<float>(frames - 1) : -1;
  };
  restan = dueno->NumFramesAnim(id);
  dueno->PideAnimLibre(id, empieza(restan));
  if (alzada) Alza(blanco);
  if (Animador* doble = Doble())
    if (const int32_t suya = animacion(dueno->estadoLogico.FilaArmaVentana()); doble->TieneAnimacion(suya))
      doble->PideAnimLibre(suya, empieza(doble->GetNumFramesAnim(suya)), 1);
}

// Starting the mix again would draw much anew, so from tick to tick only its weight changes.
void ApuntadorArma::Alza(const Vector3& blanco) {
  constexpr float kHombros = 0.82f;
  Animador* animador = dueno->animador.get();
  const Alzada* alzada = animador ? BuscaAlzada(animador->GetAnimacionActual()) : nullptr;
  if (!alzada || animador->GetAnimacionActual() != alzada->disparar) return;  // a wound goes first
  const Vector3 hacia = blanco - dueno->GetPosicion();
  const float altura = hacia.z - kHombros * (dueno->forma ? dueno->forma->altura : 0);
  const double lejos = Longitud(EnPlanta(hacia)) + 0.1;
  const double parte = alzada->factor * mates::ArcoTangente2(std::abs(altura), lejos) / (mates::kPi / 2);
  const float peso = 1 - static_cast<float>(std::min(parte, 1.0));
  const IdAnimacion nueva = altura >= 0 ? alzada->arriba : alzada->abajo;
  if (std::exchange(variante, nueva) == nueva)
    animador->SetPesoMezcla(peso);
  else
    animador->PonMezcla(alzada->disparar, nueva, peso, animador->GetFrame());
}

void ApuntadorArma::Parar() {
  modo = Modo::Ninguno;
  restan = 0;
  variante = kSinAnimacion;
  if (!std::exchange(animando, false)) return;
  dueno->SetGiroTorso(false, 0);
  if (dueno->estado & Bicho::kFueraDeJuego) return;
  dueno->QuitaAnimLibre();
  if (Animador* doble = Doble()) doble->QuitaAnimLibre();
}

void ApuntadorArma::Actualizar(const Vector3& blanco) {
  if (restan <= 0) {
    if (modo == Modo::Desenfundar || modo == Modo::Disparar) SetModo(Modo::Mantener, blanco);
    return;
  }
  --restan;
  if (modo < Modo::Disparar || dueno->estadoLogico.Actual() != Postura::Normal) return;
  if (variante != kSinAnimacion) Alza(blanco);
  // The body follows as far as a waist can.
  const Angulo rumbo = geometria::Rumbo(EnPlanta(blanco - dueno->GetPosicion()));
  const bool llega = geometria::Separacion(rumbo, dueno->GetAngulo()) <= mates::DeGrados(60);
  dueno->SetGiroTorso(llega, llega ? rumbo - dueno->GetAngulo() : 0);
}

void ApuntadorArma::Serializa(FlujoMemoria& flujo) {
  SerializaIndice(flujo, modo, Modo::Mantener, "a way of holding a weapon");
  flujo.Campos(animando, restan, variante);
}
