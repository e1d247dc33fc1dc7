/*
 * Runs the alarm light: messages switch it on and off, and while it is on each tick picks a darker
 * or lighter palette row for its glow. The scene item exists only while the light is on, and
 * sprite points into it, so sprite may be used only when item is set.
 */
#include "Juego/Decorado/Luces.h"

#include <algorithm>
#include <array>
#include <cstdlib>

#include "EngineGrafico/GEObjetoSprite.h"
#include "EngineGrafico/GestorEscenarios.h"
#include "Juego/Animadores/RecursosAnimacion.h"
#include "Juego/Comportamientos/ClasesUso.h"
#include "Juego/Decorado/Lugares.h"
#include "Juego/Decorado/Respuesta.h"
#include "Juego/Geometria.h"
#include "Juego/Mundo.h"
#include "LibreriaGrafica/Grafico.h"
#include "LibreriaGrafica/PaletaGrafica.h"
#include "utils/ElementoNotacion.h"
#include "utils/Informe.h"
#include "utils/SerializaIndice.h"

namespace {

constexpr int32_t kMasOscura = 10;  // of the glow's rows of colours

}  // namespace

// --- The alarm light ---

void ComporLuzAlarma::ProcesarMensaje(CodigoMensaje codigo, ParametroMensaje) {
  // A second ENCENDER keeps the item but starts the phase again from the darkest row.
  if (codigo == CodigoMensaje::ENCENDER) {
    datos.encendida = true;
    fase = -kMasOscura;
    if (!item) CreaResplandor();
    mundo->RegistraBicho(*dueno, EJEC);
  } else if (codigo == CodigoMensaje::APAGAR) {
    datos.encendida = false;
    item.reset();
    mundo->DesregistraBicho(*dueno, EJEC);
  }
}

void ComporLuzAlarma::CreaResplandor() {
  constexpr unsigned kFilas = kMasOscura + 1, kSumado = 5;
  constexpr float kTamano = 20;
  const LibreriaGrafica* libreria = mundo->Animaciones().sprites.Libreria("LUZALARMA.GRL");
  const Grafico* grafico = libreria ? libreria->BuscaGrafico("LUZALARMA") : nullptr;
  // The palette belongs to the library's picture, so the rows are added only if an earlier light
  // hasn't done it.
  if (PaletaGrafica* paleta = grafico ? grafico->paleta : nullptr; paleta && paleta->NumFilas() < kFilas) {
    paleta->PonNumFilas(kFilas);
    for (unsigned fila = 0; fila < kFilas; ++fila) {
      // Row 0 keeps full brightness, row 5 about 0.55 and row 10 about 0.09, so even the darkest
      // isn't black.
      const float brillo = 1 - static_cast<float>(fila) / kFilas;
      paleta->CalculaFilaRGB(fila, brillo, brillo, brillo);
    }
  }

  auto objeto = std::make_unique<GEObjetoSprite>();
  sprite = objeto.get();
  sprite->PonGrafico(grafico);
  sprite->modoDibujo = kSumado;
  sprite->filaPaleta = static_cast<unsigned>(std::abs(fase));
  ItemEscena& nuevo = item.emplace();
  nuevo->PonParte(0, std::move(objeto));
  nuevo->plano.PonCilindro(kTamano, kTamano);
  nuevo->Coloca(dueno->GetPosicion());
  nuevo.PonEscenario(dueno->GetEscenario());
}

// The phase climbs from -10 to 10 and jumps back, and its absolute value is the row. Both ends
// show row 10, so the jump isn't seen; a full cycle takes 21 ticks.
void ComporLuzAlarma::Actualizar() {
  if (!item) return;
  sprite->filaPaleta = static_cast<unsigned>(std::abs(fase));
  fase = fase < kMasOscura ? fase + 1 : -kMasOscura;
}

void ComporLuzAlarma::RestaurarTrasCarga() {
  // The glow itself isn't saved; it is rebuilt here at the loaded phase.
  if (datos.encendida) CreaResplandor();
}

void ComporLuzAlarma::SerializaCampos(FlujoMemoria& flujo) {
  flujo.Campos(datos.encendida, fase);
  // Keeps a loaded phase within the 11 palette rows.
  fase = std::clamp(fase, -kMasOscura, kMasOscura);
}
