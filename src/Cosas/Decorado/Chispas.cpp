#include "Cosas/Decorado/Chispas.h"

#include "Base/utils/Matematica.h"
#include "Medios/EngineGrafico/Efectos/EfectoFondo.h"
#include "Mundo/Bicho/Impacto.h"
#include "Mundo/Geometria/Lugares.h"
#include "Mundo/Mundo.h"

namespace {

// One emitter after the other, a tick apart.
class Lluvia final : public EfectoFondo {
 public:
  static constexpr size_t kEmisores = 17;
  explicit Lluvia(std::shared_ptr<EfectoParticulas> e) : EfectoFondo(kTicks), efecto(std::move(e)) {}

 private:
  static constexpr int kTicks = 50;  // until the last spark is out

  void Avanza(int tick) override {
    if (const auto i = static_cast<size_t>(tick); i < kEmisores) efecto->EnciendeEmisor(i);
    efecto->Actualiza();
  }

  std::shared_ptr<EfectoParticulas> efecto;
};

}  // namespace

void Electrocucion::Descarga(Bicho& fuente, Bicho& victima, const Chorro& chorro) {
  constexpr float kRadio = 32, kDispersion = 3;
  EnviaImpacto(victima,
               {.impacto = Impacto(TipoImpacto::Descarga), .atacante = &fuente, .lugar = fuente.GetLugar()});
  if (!enCurso.expired()) return;
  if (!generador.Sembrado()) generador.SiembraConNombre(fuente.token);

  const Vector3 medio = (fuente.GetPosicion() + victima.GetPosicion()) * 0.5f;
  auto efecto =
      std::make_shared<EfectoParticulas>(victima.GetEscenario(), Lluvia::kEmisores, kRadio, chorro.altura);
  efecto->Coloca(medio, victima.GetAngulo());
  for (size_t i = 0; i < Lluvia::kEmisores; ++i) {
    const Vector3 sitio{generador.Entre(-kDispersion, kDispersion),
                        generador.Entre(-kDispersion, kDispersion),
                        generador.Entre(chorro.desde, chorro.hasta)};
    efecto->PonEmisor(i, {.tipo = TipoEmisor::Chispa,
                          .posicion = medio + sitio,
                          .velocidad = mates::VectorUnitario(sitio) * generador.Entre(5, 10),
                          .fin = 3 + generador.Hasta(5),
                          .quitarAlTerminar = true});
    efecto->ApagaEmisor(i);
  }
  enCurso = efecto;
  mundo->AnadeEfectoFondo(std::make_unique<Lluvia>(std::move(efecto)));
}

Chisporroteo::Chisporroteo(const Bicho& fuente, const Vector3& a, const Vector3& b)
    : efecto(fuente.GetEscenario(), kEmisores, 30, 90),
      generador(fuente.token),
      ticksApagado(75 + generador.Hasta(176)) {
  constexpr float kALosLados = 5, kVelocidad = 3.5f;
  efecto.Coloca(fuente.GetPosicion(), fuente.GetAngulo());
  const Punto2 normal = mates::Unitario(lugares::AIzquierda(EnPlanta(b - a)));
  for (size_t i = 0; i < kEmisores; ++i) {
    const Vector3 base = a + (b - a) * (static_cast<float>(i) / kEmisores);
    const Punto2 lado = normal * generador.Entre(-kALosLados, kALosLados);
    const Vector3 sitio = lugares::AAltura(lado, Altura());
    efecto.PonEmisor(i, {TipoEmisor::ChispaPequena, base + sitio, mates::VectorUnitario(sitio) * kVelocidad});
    efecto.ApagaEmisor(i);
    puntos[i] = {base.z, ticksApagado + 2 * static_cast<int32_t>(i)};
  }
}

float Chisporroteo::Altura() { return generador.Entre(4, 90); }

void Chisporroteo::Actualiza(bool conCorriente) {
  constexpr int32_t kTicksEncendido = 3;
  for (size_t i = 0; i < kEmisores; ++i) {
    Punto& punto = puntos[i];
    if ((!conCorriente && !punto.encendido) || punto.cuenta-- > 0) continue;
    punto.encendido = !punto.encendido;
    punto.cuenta = punto.encendido ? kTicksEncendido : ticksApagado;
    if (punto.encendido) {
      efecto.EnciendeEmisor(i);
    } else if (const EfectoParticulas::Emisor* emisor = efecto.GetEmisor(i)) {
      efecto.ApagaEmisor(i);
      efecto.PonPosicionEmisor(i, lugares::AAltura(EnPlanta(emisor->posicion), punto.suelo + Altura()));
    }
  }
  efecto.Actualiza();
}
