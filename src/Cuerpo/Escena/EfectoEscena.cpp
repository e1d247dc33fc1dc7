#include "Cuerpo/Escena/EfectoEscena.h"

#include <algorithm>

#include "Base/utils/Informe.h"
#include "Base/utils/Matematica.h"
#include "Cuerpo/Escena/GestorEscenarios.h"
#include "Jugador/Partida/Partida.h"
#include "Jugador/Partida/VentanasPartida.h"
#include "Medios/EngineGrafico/Efectos/EfectoFondo.h"
#include "Medios/EngineGrafico/Efectos/GEObjetoEfecto.h"
#include "Medios/LibreriaGrafica/PaletasEfectos.h"
#include "Mundo/Mundo.h"
#include "Mundo/Suelo/Escenario.h"

EfectoEscena::EfectoEscena(int32_t escenario, const Vector3& posicion, float radio, float altura, int capa) {
  item->plano.PonCilindro(radio, altura);
  item->sinOrden = true;
  item->Coloca(posicion);
  item.PonCapa(capa);
  item.PonEscenario(escenario);
}

void EfectoEscena::Anade(const std::shared_ptr<GEEfecto>& efecto) {
  efecto->Arranca();
  item->PonParte(efectos.size(), std::make_unique<GEObjetoEfecto>(efecto));
  efectos.push_back(efecto);
}

void EfectoEscena::Actualiza() {
  for (const auto& efecto : efectos) efecto->Actualiza();
}

void EfectoEscena::Para() {
  for (const auto& efecto : efectos) efecto->Para();
}

const Grafico* GraficoEfecto(std::string_view nombre) {
  if (!paletasEfectos) return nullptr;
  const Grafico* grafico = paletasEfectos->libreria.BuscaGrafico(nombre);
  if (!grafico)
    Informa(Gravedad::Error, "the effects' library has no picture %s", std::string(nombre).c_str());
  return grafico;
}

int RitmoParticulas::Siguiente() {
  const int ahora = mates::AEntero(acumulado);
  acumulado += ritmo - static_cast<float>(ahora);
  return ahora;
}

bool PuedeDesaparecer(const GEItemDibujo& item, bool sinTiempo) {
  if (!partida || partida->ordenes.EnRed()) return sinTiempo;
  VentanasPartida* ventanas = partida->GetVentanas();
  if (!ventanas) return true;
  const GestorVisores& visores = ventanas->Visores();
  return item.GetSello() != visores.SelloFrame() && !visores.EsperaImagen();
}

std::string_view SecuenciaSombra(const Sector& sector) {
  const EscenarioGrafico* grafico = mundo->Graficos().GetEscenarioGrafico(sector.escenario->indice);
  if (!grafico) return "SOMBRA";
  const bool otra =
      std::ranges::any_of(grafico->zonasSombraAlternativa, [&](int zona) { return sector.EnZona(zona); });
  return (otra ? grafico->colorSombraAlternativo : grafico->colorSombra) == Rgb() ? "SOMBRA" : "SOMBRAHL";
}

void CreaSalpicadura(int32_t escenario, const Vector3& punto, std::string_view serie) {
  constexpr float kRadio = 30;
  const EscenarioGrafico* grafico = mundo->Graficos().GetEscenarioGrafico(escenario);
  if (grafico && grafico->fondo && paletasEfectos)
    mundo->AnadeEfectoFondo(EfectoFondo::CreaAnimacion(*grafico->fondo, paletasEfectos->libreria, punto,
                                                       serie, kRadio, kSuma, 1));
}
