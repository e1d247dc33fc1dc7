#include "Jugador/Interfaz/AvisoAturdido.h"

#include <algorithm>

#include "Base/utils/TablaCadenas.h"
#include "Jugador/Aplicacion/GestorAplicacion.h"
#include "Jugador/Herramientas/Familias.h"
#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Bicho/EstadoPersonaje.h"
#include "Mundo/Mundo.h"

void AvisoAturdido::Actualiza(const std::vector<Bicho*>& equipo) {
  constexpr float kASuLado = 60;
  const std::string texto = tablaCadenas->GetTextoO("PDOR", "Tie him up.");
  if (aturdido && !EsAmordazable(*aturdido)) {
    gestorAplicacion->RetiraAviso(texto);
    aturdido = nullptr;
  }
  if (dado) return;
  for (Bicho* const bicho : mundo->Conjunto(SELE)) {
    if (!EsSoldado(bicho->tipo) || !EsAmordazable(*bicho)) continue;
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
