#include "Cuerpo/Ruidos/SonidosClima.h"

#include <algorithm>
#include <array>
#include <utility>

#include "Cuerpo/Escena/GestorEscenarios.h"
#include "Cuerpo/Ruidos/GestorSndFis.h"
#include "Mundo/Mundo.h"

namespace {

constexpr auto kCategoriaClima = CategoriaSonido::Ambiente;
constexpr TipoSonido kLluvia = TipoSonido::LLV1;
constexpr std::array kTruenos{TipoSonido::Ninguno, TipoSonido::TRN1, TipoSonido::TRN2, TipoSonido::TRN3};

// The storm draws near before the first drop falls.
struct Aviso {
  int tick;
  size_t trueno;
  float volumen, pan;
};
constexpr Aviso kEntrada[] = {{1500, 1, 0.6f, 1},
                              {2750, 2, 0.7f, 0.8f},
                              {3750, 3, 0.8f, 0.6f},
                              {4500, 1, 0.9f, 0.4f},
                              {5000, 2, 1, 0.2f}};

// By the point of the intensity's curve for which it sets out.
constexpr std::array<uint8_t, 40> kTruenoPorPunto{1, 3, 0, 0, 0, 2, 1, 0, 3, 0, 0, 0, 1, 3, 0, 0, 2, 0, 1, 0,
                                                  0, 0, 3, 0, 3, 0, 0, 1, 2, 0, 1, 0, 0, 2, 0, 1, 0, 0, 3, 0};

}  // namespace

void SonidosClima::Actualiza(int32_t escenario) {
  const EscenarioGrafico* grafico = mundo->Graficos().GetEscenarioGrafico(escenario);
  const ControlClima* clima = grafico && grafico->clima ? &*grafico->clima : nullptr;
  if (!clima || !clima->SeVe() || clima->Tipo() != TipoClima::Lluvia) escenario = -1;
  if (std::exchange(activo, escenario) != escenario) {
    mundo->Sonidos().Para(std::exchange(manejadorLluvia, 0));
    if (activo >= 0)
      for (const TipoSonido tipo : {kLluvia, kTruenos[1], kTruenos[2], kTruenos[3]})
        mundo->Sonidos().CargaSonido(tipo);
  }
  if (activo < 0) return;
  if (std::exchange(cuenta, clima->Cuenta()) != clima->Cuenta() && !callado) Truena(*clima);
  if (cuenta >= clima->Principio()) Llueve(*clima);
}

void SonidosClima::Silencia(bool si) {
  callado = si;
  mundo->Sonidos().SetVolumen(manejadorLluvia, si ? 0 : volumen);
}

void SonidosClima::Truena(const ControlClima& clima) const {
  GestorSndFis& sonidos = mundo->Sonidos();
  for (const Aviso& aviso : kEntrada)
    if (aviso.tick == cuenta && cuenta < clima.Principio())
      sonidos.LanzaGlobal(kTruenos[aviso.trueno], activo, aviso.volumen, aviso.pan, kCategoriaClima);
  if (const std::optional<size_t> punto = clima.PuntoNuevo())
    sonidos.LanzaGlobal(kTruenos[kTruenoPorPunto[*punto]], activo, 1, clima.Viento(), kCategoriaClima);
}

void SonidosClima::Llueve(const ControlClima& clima) {
  constexpr int kTicksEntrando = 150;
  const int faltan = kTicksEntrando - std::min(cuenta - clima.Principio(), kTicksEntrando);
  volumen = (1 - 0.005f * static_cast<float>(faltan)) * (0.3f * clima.Intensidad() + 0.7f);
  GestorSndFis& sonidos = mundo->Sonidos();
  if (!manejadorLluvia)
    manejadorLluvia =
        sonidos.LanzaGlobalContinuo(kLluvia, activo, volumen, 0, kCategoriaClima, GestorSndFis::Dueno::Local);
  sonidos.SetVolumen(manejadorLluvia, callado ? 0 : volumen);
  sonidos.SetFrecuencia(manejadorLluvia, 0.7f + 0.6f * clima.Intensidad());
}
