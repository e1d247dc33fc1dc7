#include "Cosas/Vehiculos/Estela.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <string>

#include "Base/utils/ElementoNotacion.h"
#include "Base/utils/FlujoMemoria.h"
#include "Cosas/Vehiculos/Carroceria.h"
#include "Cuerpo/Habitaculos/MarcoLocal.h"
#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Bicho/Motor.h"
#include "Mundo/Suelo/Sector.h"

void Estela::Lee(const ElementoNotacion& vehiculo) {
  fuentes.clear();
  for (const bool izquierda : {true, false}) {
    const auto puntos = [&](const char* sentido) {
      const std::string lado = izquierda ? "POSICIONES_PARTICULAS_L" : "POSICIONES_PARTICULAS_R";
      const ElementoNotacion* lista = vehiculo.GetHijo(ConDosJuegos() ? lado + sentido : lado);
      return lista ? lista->ComoPuntos3() : std::vector<Vector3>();
    };
    const std::vector<Vector3> delante = puntos("_AVANZAR"), detras = puntos("_RETROCEDER");
    for (size_t i = 0; delante.size() == detras.size() && i < delante.size(); ++i)
      fuentes.push_back({delante[i], detras[i], izquierda});
  }
}

void Estela::Serializa(FlujoMemoria& flujo) {
  fuentes.resize(flujo.Cuenta(fuentes.size(), 25));
  for (Fuente& f : fuentes) flujo.Campos(f.avanzando, f.retrocediendo, f.izquierda);
  flujo.Campo(ticksEspuma);
}

void Estela::Crea() {
  constexpr float kRadio = 200;
  // The room that it takes up: the left corners of its far end and of its near one.
  constexpr auto kEsquinas = std::to_array<std::array<Punto2, 2>>({{{{-200, 100}, {90, 40}}},
                                                                   {{{-200, 100}, {90, 40}}},
                                                                   {{{-400, 140}, {0, 50}}},
                                                                   {{{-250, 80}, {-50, 40}}},
                                                                   {{{-180, 100}, {80, 40}}}});
  static_assert(kEsquinas.size() == static_cast<size_t>(De::Zodiac) + 1);
  efecto = std::make_unique<EfectoParticulas>(escenario, fuentes.size(), kRadio, 1);
  for (size_t i = 0; i < fuentes.size(); ++i) efecto->PonEmisor(i, {.tipo = TipoEmisor::EstelaEmbarcacion});
  const auto [lejos, cerca] = kEsquinas[static_cast<size_t>(clase)];
  efecto->GetItem().plano.PonPuntos({{lejos.x, -lejos.y}, {cerca.x, -cerca.y}, cerca, lejos});
  efecto->GetItem().plano.PonAltura(1);
}

void Estela::Actualiza(const Bicho& vehiculo) {
  constexpr int32_t kTicksEspuma = 50;
  if (fuentes.empty() || !vehiculo.motor) return;
  if (escenario != vehiculo.GetEscenario()) Quita();
  escenario = vehiculo.GetEscenario();
  const Motor& motor = *vehiculo.motor;
  const Angulo rumbo = vehiculo.GetAngulo();
  const bool enAgua = clase != De::Cadenas || (vehiculo.GetSector() && vehiculo.GetSector()->EsAgua());
  const bool avanza = std::abs(motor.GetVelocidad()) > 1.2f;
  const bool bate = enAgua && (avanza || std::abs(EnGrados(motor.GetAngulo())) > 2);
  ticksEspuma = bate ? kTicksEspuma : std::max(ticksEspuma, 1) - 1;
  if (bate) {
    atras = avanza ? geometria::Separacion(geometria::Rumbo(motor.GetVectorVelocidad()), rumbo) >
                         mates::DeGrados(60)
                   : !ConDosJuegos();
    if (!efecto) Crea();
  }
  if (!efecto) return;
  if (bate)
    efecto->EnciendeEmisores();
  else
    efecto->ApagaEmisores();
  const float fuerza = std::min(0.2f * motor.GetVelocidad(), 1.5f);
  for (size_t i = 0; i < fuentes.size(); ++i) {
    const Fuente& f = fuentes[i];
    const Punto2 chorro = Girado({0, f.izquierda ? fuerza : -fuerza}, rumbo);
    efecto->PonPosicionEmisor(i, PuntoLocalAMundoDeBicho(atras ? f.retrocediendo : f.avanzando, vehiculo));
    if (EfectoParticulas::Emisor* emisor = efecto->GetEmisor(i)) emisor->velocidad = {chorro.x, chorro.y, 0};
  }
  efecto->Coloca(vehiculo.GetPosicion(), rumbo + (atras ? mates::kMediaVuelta : 0));
  efecto->Actualiza();
  if (EnCalma() && efecto->HaTerminado()) Quita();
}
