#include "Mundo/Bicho/PuntoManejo.h"

#include <array>

#include "Base/utils/ElementoNotacion.h"
#include "Base/utils/FlujoMemoria.h"

static constexpr auto kNombresManejo = std::to_array<std::string_view>({
    "SOLIDO_SIMPLE",
    "SOLIDO_SIMPLE_CON_ALTURA",
    "SOLIDO_SIMPLE_ASEGURA_LLEGADA",
    "SOLIDO_SIMPLE_ASEGURA_LLEGADA_CON_ANGULO",
    "SOLIDO_SIMPLE_FLOTANTE_AGUA",
    "APROXIMACION_A_PELO",
    "APROXIMACION",
    "ZODIAC",
    "PRECONFIGURADO",
    "PRECONFIGURADO_HABITACULO",
    "ASCENSOR",
    "ESCONDITE",
    "ESCALA_DESENROLLABLE",
    "GANCHO",
    "VENTANA",
    "ESCALA_AUTOMATICA",
});
static_assert(kNombresManejo.size() == static_cast<size_t>(TipoManejo::EscalaAutomatica));

bool PuntoManejo::PonTipo(std::string_view nombre) {
  *this = {};
  for (size_t i = 0; i < kNombresManejo.size(); ++i)
    if (kNombresManejo[i] == nombre) tipo = static_cast<TipoManejo>(i + 1);
  return tipo != TipoManejo::Ninguno;
}

bool PuntoManejo::Lee(const ElementoNotacion& definicion) {
  if (!PonTipo(definicion.GetCadena("TIPO"))) return false;
  switch (tipo) {
    case TipoManejo::SolidoSimpleConAltura:
      altura = definicion.GetReal("ALTURA_Z");
      return definicion.Tiene("ALTURA_Z");
    case TipoManejo::SolidoSimpleAseguraLlegadaConAngulo:
      angulo = definicion.GetAngulo("ANGULO");
      return definicion.Tiene("ANGULO");
    case TipoManejo::Zodiac:
    case TipoManejo::Preconfigurado:
    case TipoManejo::PreconfiguradoHabitaculo:
      if (const auto* lista = definicion.GetHijo("PUNTOS"))
        for (int i = 0; i < lista->NumHijos(); ++i) {
          const auto& punto = *lista->GetHijoPorIndice(i);
          const bool conAsiento = tipo != TipoManejo::Preconfigurado;
          puntos.push_back({punto.GetVector3("POS"), conAsiento ? punto.GetEntero("ASIENTO") : 0});
        }
      return !puntos.empty();
    case TipoManejo::Ascensor:
      abajo = definicion.GetVector3("POS_ABAJO");
      arriba = definicion.GetVector3("POS_ARRIBA");
      return definicion.Tiene("POS_ABAJO") && definicion.Tiene("POS_ARRIBA");
    case TipoManejo::Escondite: distanciaRecalculo = definicion.GetReal("DISTANCIA_RECALCULO"); return true;
    default: return true;
  }
}

void PuntoManejo::Serializa(FlujoMemoria& flujo) {
  flujo.Campo(tipo);
  puntos.resize(flujo.Cuenta(puntos.size(), 16));
  for (Punto& punto : puntos) flujo.Campos(punto.posicion, punto.asiento);
  flujo.Campos(angulo, altura, distanciaRecalculo, abajo, arriba);
}
