#include "Jugador/Interfaz/AvisoAturdido.h"

#include <algorithm>

#include "Base/utils/TablaCadenas.h"
#include "Cuerpo/Animadores/Animador.h"
#include "Cuerpo/Animadores/IconosExpresion.h"
#include "Jugador/Aplicacion/GestorAplicacion.h"
#include "Jugador/Herramientas/Familias.h"
#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Bicho/EstadoPersonaje.h"
#include "Mundo/Mundo.h"

namespace {

// Not one who sleeps from narcotics: he doesn't come round by himself.
bool YaceAtontado(const Bicho& bicho) {
  return EsSoldado(bicho.tipo) && EsAmordazable(bicho) && bicho.animador &&
         bicho.animador->GetIconoExpresion() == IconoExpresion::Atontado;
}

}  // namespace

void AvisoAturdido::Actualiza(const std::vector<Bicho*>& equipo) {
  constexpr float kASuLado = 60;
  const std::string texto = tablaCadenas->GetTextoO("PDOR", "Tie him up.");
  if (aturdido && !EsAmordazable(*aturdido)) {
    gestorAplicacion->RetiraAviso(texto);
    aturdido = nullptr;
  }
  if (dado) return;
  for (Bicho* const bicho : mundo->Conjunto(SELE)) {
    if (!YaceAtontado(*bicho)) continue;
    dado = std::ranges::any_of(equipo, [&](const Bicho* b) {
      return b->personaje->capacidades & EstadoPersonaje::kAmordaza &&
             b->GetEscenario() == bicho->GetEscenario() &&
             LongitudCuadrada(b->GetPosicion() - bicho->GetPosicion()) < kASuLado * kASuLado;
    });
    if (!dado) continue;
    aturdido = bicho;
    return gestorAplicacion->AvisaDeMision(texto);
  }
}
