#include "Mundo/Bicho/DatosPuerta.h"

#include <algorithm>
#include <array>

#include "Base/utils/Informe.h"
#include "Base/utils/SerializaIndice.h"
#include "Mundo/Bicho/Referencias.h"
#include "Mundo/Caminos/AvisosCaminos.h"
#include "Mundo/Caminos/CaminosMundo.h"
#include "Mundo/Mundo.h"

TipoPuerta TipoPuertaPorNombre(std::string_view nombre) {
  constexpr auto kNombres = std::to_array<std::string_view>(
      {"PUERTA", "TRAMPILLA_SUBMARINA", "PASO_ENTRE_INTERIORES", "AGUJERO", "AVION",
       "PUERTA_SUBMARINA_AGACHADO", "PUERTA_ACUATICA", "PUERTA_ESCALA"});
  static_assert(kNombres.size() == static_cast<size_t>(TipoPuerta::PuertaEscala) + 1);
  const auto cual = std::ranges::find(kNombres, nombre);
  AvisaSiFalta(cual != kNombres.end(), "TIPO_PUERTA", "word", nombre);
  return cual == kNombres.end() ? TipoPuerta::Puerta : static_cast<TipoPuerta>(cual - kNombres.begin());
}

void DatosPuerta::Serializa(FlujoMemoria& flujo) {
  for (PosicionMundo* lugar : {&acceso, &puntoHoja, &puntoFrente}) ::Serializa(flujo, *lugar);
  flujo.Campos(anguloAcceso, bloqueada, candada, cerradaConLlave, soldada, inutilizada, condenada, forzable,
               alarmarAlForzar, cerrada, derribable, derribada, soloAgachado, soloCanijos,
               buscadorNoEncuentra, sePuedeMirarATraves, invertirAnguloApertura, mejorAngulo,
               mejorAnguloForzado);
  SerializaIndice(flujo, tipoPuerta, TipoPuerta::PuertaEscala, "a kind of door");
  SerializaIndice(flujo, modoAlEntrar, ModoAlEntrar::Nadar, "a way through a door");
  SerializaIndice(flujo, animAntesEntrar, AnimAntes::Ninguna, "a way into a door");
  SerializaIndice(flujo, animDespuesEntrar, AnimDespues::Ninguna, "a way out of a door");
  SerializaRef(flujo, puertaAsociada);
}

bool InutilizaPuerta(Bicho& puerta, bool si) {
  const auto* suyos = puerta.Datos<DatosPuerta>();
  if (!suyos || suyos->inutilizada == si) return false;
  for (Bicho* cara : {&puerta, suyos->puertaAsociada.Get()}) {
    auto* datos = cara ? cara->Datos<DatosPuerta>() : nullptr;
    if (!datos) continue;
    datos->inutilizada = si;
    if (si) {
      mundo->DesregistraBicho(*cara, SELE);
      AvisaCambioBichoTransfer(*cara);
    } else {
      mundo->RegistraBicho(*cara, SELE);
    }
  }
  if (!si) mundo->Caminos().cache.Vacia();
  return true;
}
