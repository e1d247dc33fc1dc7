#include "Cuerpo/Escena/Humos.h"

#include <algorithm>

#include "Base/utils/SerializaIndice.h"
#include "Mundo/Mundo.h"

namespace {

constexpr int32_t kMaxParticulas = 1000, kMaxTicks = 1 << 20;

}  // namespace

void AnadeEmanacion(std::unique_ptr<Emanacion> nueva, const Emanacion::Datos& datos) {
  nueva->Inicia(datos);
  mundo->AnadeObjetoEspecial(std::move(nueva));
}

void Emanacion::Inicia(const Datos& d) {
  datos = d;
  datos.cantidad = std::clamp(d.cantidad, 0, kMaxParticulas);
  datos.duracion = std::clamp(d.duracion, 0, kMaxTicks);
  datos.vida = std::clamp(d.vida, 1, kMaxTicks);
  activo = true;
  edad = 0;
  Construye();
}

void Emanacion::Actualiza() {
  if (!efecto) return;
  if (edad++ >= datos.duracion) efecto->Para();
  Avanza();
  efecto->Actualiza();
}

void Emanacion::Serializa(FlujoMemoria& flujo) {
  constexpr int32_t kRepaso = 400;
  ObjetoEspecial::Serializa(flujo);
  bool iniciada = efecto.has_value();
  flujo.Campo(iniciada);
  if (!iniciada) return;
  int32_t ahora = edad;
  flujo.Campos(datos.escenario, datos.posicion, datos.cantidad, datos.duracion, datos.vida, datos.oscuro,
               datos.capaUno, datos.deriva);
  for (int32_t* valor : {&datos.pausa, &datos.radio, &ahora})
    SerializaIndice(flujo, *valor, 3 * kMaxTicks, "a measure of smoke");
  if (flujo.Guarda() || flujo.Fallo()) return;
  Inicia(datos);
  for (edad = std::max(ahora - kRepaso, 0); edad < ahora;) Actualiza();
}

void Humareda::CreaHumo(std::string_view grafico, float radio, float altura) {
  posicion = datos.posicion;
  deriva = datos.deriva.value_or(Vector3{});
  ritmo = {static_cast<float>(datos.cantidad) / static_cast<float>(datos.vida)};
  efecto.emplace(datos.escenario, posicion, radio, altura, datos.capaUno ? kCapaSuelo : kCapaComun);
  humo = &efecto->Anade<EfectoColumnaHumo>(posicion, datos.cantidad, datos.pausa, datos.vida,
                                           EfectoConGraficos::Graficos{GraficoEfecto(grafico)});
  humo->PonOscura(datos.oscuro);
}

void Humareda::Deriva(float freno) {
  efecto->Coloca(posicion + deriva);
  humo->PonPosicion(posicion + deriva);
  humo->viento = {deriva.x, deriva.y, 0};
  deriva = deriva * freno;
}

void Humareda::Dosifica() { humo->Parametros().porTick = ritmo.Siguiente(); }

void Humo::Avanza() {
  if (!datos.deriva) return;
  posicion.z += 1;
  Deriva(0.88f);
}

void HumoBote::Avanza() {
  if (datos.deriva) {
    posicion = posicion + deriva;
    Deriva(0.975f);
  }
  Dosifica();
}

// It bursts out, and hangs in the air.
void HumoGas::Construye() {
  CreaHumo("SmokeAdd", 50, 60);
  ParametrosCanal& canal = humo->Parametros();
  canal.plantilla.freno = {1, 1, 0.91f};
  canal.dispersion = {2.4f, 2.4f, 0};
  canal.radio = 13;
  humo->viento = {0, 0, 8};
}

void Fuego::Construye() {
  efecto.emplace(datos.escenario, datos.posicion, 10.0f, 30.0f);
  efecto->Anade<EfectoFuego>(EfectoConGraficos::Graficos{GraficoEfecto("Lanzallamas01")}, datos.posicion,
                             datos.deriva.value_or(Vector3{}), datos.radio, datos.cantidad);
}
