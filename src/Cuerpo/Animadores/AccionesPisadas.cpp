#include "Cuerpo/Animadores/AccionesPisadas.h"

#include <utility>

#include "Base/utils/Distancia.h"
#include "Base/utils/FlujoMemoria.h"
#include "Base/utils/Matematica.h"
#include "Cuerpo/Escena/GestorEscenarios.h"
#include "Cuerpo/Sentidos/ComporPisada.h"
#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Bicho/Marcas.h"
#include "Mundo/Bicho/Motor.h"
#include "Mundo/Bicho/PuntoManejo.h"
#include "Mundo/Mundo.h"
#include "Mundo/Suelo/Sector.h"

namespace {

// 0 unless it is on its feet, on ground that takes footprints.
float VelocidadAlPisar(const Bicho& bicho) {
  using enum EstadoFisico;
  const Sector* suelo = bicho.GetSector();
  if (!suelo || !suelo->Es(Sector::kDejanHuellas) || !bicho.motor) return 0;
  if (bicho.estado & (Bicho::kInofensivo | Bicho::kRetirado)) return 0;
  for (EstadoFisico dePie : {Andando, Encorvado, AndandoDeLado, LlevandoAlgo, SujetandoGancho})
    if (bicho.estadoFisico == dePie) return bicho.motor->GetVelocidad();
  return 0;
}

}  // namespace

// --- To be seen ---

void Ac_DejarPisadasGraficas::IniciarEnMundo() { ultimaPosicion = dueno->GetPosicion(); }

void Ac_DejarPisadasGraficas::Actualizar() {
  constexpr float kEntrePisadas = 20;
  const Vector3 paso = dueno->GetPosicion() - std::exchange(ultimaPosicion, dueno->GetPosicion());
  if (VelocidadAlPisar(*dueno) <= 0) return;
  distanciaDesdePisada += Longitud(paso);
  if (distanciaDesdePisada <= kEntrePisadas) return;
  distanciaDesdePisada -= kEntrePisadas;
  DejaPisada(paso);
}

void Ac_DejarPisadasGraficas::DejaPisada(const Vector3& paso) {
  constexpr float kAlLado = 6;
  constexpr int kVida = 200;
  const Vector3 lado =
      mates::VectorUnitario({-paso.y, paso.x, paso.z}) * (numeroPisadas++ % 2 ? kAlLado : -kAlLado);
  const EscenarioGrafico* escenario = mundo->Graficos().GetEscenarioGrafico(dueno->GetEscenario());
  if (escenario && escenario->fondo)
    escenario->fondo->marcas.AnadePisada(dueno->GetPosicion() + lado, dueno->GetAngulo(),
                                         mundo->TonoHuellas(), kVida);
}

void Ac_DejarPisadasGraficas::Serializa(FlujoMemoria& flujo) {
  Accion::Serializa(flujo);
  flujo.Campos(ultimaPosicion, numeroPisadas, distanciaDesdePisada);
}

// --- To be found ---

void Ac_DejarPisadasLogicas::IniciarEnMundo() {
  posicionPisada = dueno->GetPosicion();
  numeroPisadas = 0;
}

void Ac_DejarPisadasLogicas::Actualizar() {
  constexpr float kEntrePisadas = 60;
  if (VelocidadAlPisar(*dueno) == 0 || (dueno->marcas & kMarcaDetenido)) return;
  if (LongitudCuadrada(dueno->GetPosicion() - posicionPisada) < kEntrePisadas * kEntrePisadas) return;
  posicionPisada = dueno->GetPosicion();
  DejaPisada();
}

void Ac_DejarPisadasLogicas::DejaPisada() {
  constexpr int32_t kVida = 150;
  const auto grados = static_cast<float>(static_cast<int32_t>(dueno->GetAngulo()) / mates::kUnidadesPorGrado);
  auto comportamiento = std::make_unique<ComporPisada>();
  // The tick counts for all who leave any, so that of two men's prints, too, one is the newer.
  numeroPisadas = static_cast<uint32_t>(mundo->Tick());
  comportamiento->IniciaConDatos(*dueno, grados, kVida, numeroPisadas);

  auto nueva = std::make_unique<Bicho>();
  nueva->IniciaSimple(mundo->generadorTokens.NuevoToken("PISADA"), "NEUTRAL", "", nullptr);
  nueva->PonPosicion(dueno->GetLugar(), dueno->GetAngulo());
  nueva->SetComportamiento(std::move(comportamiento));
  nueva->IniciaEnMundo();
  mundo->RegistraBicho(mundo->AnadeBicho(std::move(nueva)), EJEC);
}

void Ac_DejarPisadasLogicas::Serializa(FlujoMemoria& flujo) {
  Accion::Serializa(flujo);
  flujo.Campos(numeroPisadas, posicionPisada);
}
