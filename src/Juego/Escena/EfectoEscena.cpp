/*
 * Holds running effects together in one scene item, and offers helpers for effect pictures,
 * particle rates, splashes and deciding when an item may vanish. An effect is shared between the
 * item's part, which draws it, and the efectos list, through which it is updated and stopped.
 */
#include "Juego/Escena/EfectoEscena.h"

#include "EngineGrafico/Efectos/EfectoFondo.h"
#include "EngineGrafico/Efectos/GEObjetoEfecto.h"
#include "Juego/Escena/GestorEscenarios.h"
#include "Juego/Mundo/Mundo.h"
#include "Juego/Partida/Partida.h"
#include "Juego/Partida/VentanasPartida.h"
#include "LibreriaGrafica/PaletasEfectos.h"
#include "utils/Informe.h"
#include "utils/Matematica.h"

EfectoEscena::EfectoEscena(int32_t escenario, const Vector3& posicion, float radio, float altura, int capa) {
  item->plano.PonCilindro(radio, altura);
  item->sinOrden = true;
  item->Coloca(posicion);
  item.PonCapa(capa);
  item.PonEscenario(escenario);
}

void EfectoEscena::Anade(const std::shared_ptr<GEEfecto>& efecto) {
  efecto->Arranca();
  // The count before push_back is the part's number, so parts run 0, 1, 2 in the order of adding.
  item->PonParte(efectos.size(), std::make_unique<GEObjetoEfecto>(efecto));
  efectos.push_back(efecto);
}

void EfectoEscena::Actualiza() {
  for (const auto& efecto : efectos) efecto->Actualiza();
}

void EfectoEscena::Para() {
  for (const auto& efecto : efectos) efecto->Para();
}

// Null without the effects' library, silently; a missing picture is also reported as an error.
const Grafico* GraficoEfecto(std::string_view nombre) {
  if (!paletasEfectos) return nullptr;
  const Grafico* grafico = paletasEfectos->libreria.BuscaGrafico(nombre);
  if (!grafico)
    Informa(Gravedad::Error, "the effects' library has no picture %s", std::string(nombre).c_str());
  return grafico;
}

// What isn't handed out now is carried over, so the long-run average is ritmo: with 2 accumulated
// and a ritmo of 0.25 it returns 2 and keeps 0.25.
int RitmoParticulas::Siguiente() {
  const int ahora = mates::AEntero(acumulado);
  acumulado += ritmo - static_cast<float>(ahora);
  return ahora;
}

// In network play, or with no game, only sinTiempo decides, so the answer doesn't depend on what
// one machine draws. Otherwise an item whose stamp isn't the current frame's may go.
bool PuedeDesaparecer(const GEItemDibujo& item, bool sinTiempo) {
  if (!partida || partida->ordenes.EnRed()) return sinTiempo;
  VentanasPartida* ventanas = partida->GetVentanas();
  return !ventanas || item.GetSello() != ventanas->Visores().SelloFrame();
}

// Does nothing if the escenario has no background or the effects' library isn't loaded.
void CreaSalpicadura(int32_t escenario, const Vector3& punto, std::string_view serie) {
  constexpr float kRadio = 30;
  const EscenarioGrafico* grafico = mundo->Graficos().GetEscenarioGrafico(escenario);
  if (grafico && grafico->fondo && paletasEfectos)
    mundo->AnadeEfectoFondo(
        EfectoFondo::CreaAnimacion(*grafico->fondo, paletasEfectos->libreria, punto, serie, kRadio, 5, 1));
}
