#include "Cuerpo/Escena/Arpon.h"

#include <algorithm>

#include "Base/utils/Distancia.h"
#include "Base/utils/SerializaIndice.h"
#include "Cuerpo/Animadores/Animador.h"
#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Suelo/Geometria.h"

namespace {

constexpr size_t kEmisores = 8;
constexpr float kTramo = 25;  // a tick
constexpr int32_t kMaxTramos = 1000, kVidaBurbujas = 60;

}  // namespace

void Arpon::Inicia(const Bicho& tirador, const Vector3& hasta) {
  origen = tirador.animador ? tirador.animador->PosicionNodoMundo("ARPON", tirador.GetPosicion())
                            : tirador.GetPosicion();
  escenario = tirador.GetEscenario(), destino = hasta, edad = 0, activo = true;
  Construye();
}

int32_t Arpon::Tramos() const {
  return std::clamp(mates::AEntero(Distancia(origen, destino) / kTramo), 1, kMaxTramos);
}

void Arpon::Construye() {
  const Vector3 recorrido = destino - origen;
  const float largo = Longitud(recorrido);
  efecto.emplace(escenario, kEmisores, -1.0f, -1.0f);
  efecto->Coloca(origen, geometria::Rumbo(EnPlanta(recorrido)));
  efecto->GetItem().plano.PonPuntos({{0, -3}, {largo, -3}, {largo, 3}, {0, 3}});
  efecto->GetItem().plano.PonAltura(50);
  for (size_t i = 0; i < kEmisores; ++i)
    efecto->PonEmisor(i, {.tipo = TipoEmisor::BurbujasArpon,
                          .velocidad = mates::VectorUnitario(recorrido) * (kTramo / kEmisores),
                          .fin = std::max(Tramos() - edad - 1, 0),
                          .quitarAlTerminar = true});
}

void Arpon::ColocaEmisores() {
  const Vector3 paso = mates::VectorUnitario(destino - origen) * (kTramo / kEmisores);
  const auto hechos = static_cast<size_t>(std::min(edad, Tramos())) * kEmisores;
  for (size_t i = 0; i < kEmisores; ++i)
    efecto->PonPosicionEmisor(i, origen + paso * static_cast<float>(hechos + i));
}

void Arpon::Actualiza() {
  if (!efecto) return;
  ColocaEmisores();
  efecto->Actualiza();
  ++edad;
}

bool Arpon::HaTerminado() const { return edad >= Tramos() + kVidaBurbujas; }

void Arpon::Serializa(FlujoMemoria& flujo) {
  ObjetoEspecial::Serializa(flujo);
  if (!activo) return;
  flujo.Campos(escenario, origen, destino);
  SerializaIndice(flujo, edad, kMaxTramos + kVidaBurbujas, "an age of bubbles");
  if (!flujo.Guarda()) Construye();
}
