#include "Mision/Intendencia/SecuenciaLuces.h"

#include <utility>

#include "Base/utils/SerializaIndice.h"
#include "Cuerpo/Ruidos/Ruidos.h"
#include "Mision/Intendencia/LecturaReglas.h"
#include "Mundo/Bicho/Bicho.h"

namespace {

constexpr int32_t kTicksFuerte = 126, kTicksBajada = 75, kTicksFinal = 50;
constexpr float kVolumenBase = 0.4f;

}  // namespace

bool SecuenciaLuces::Lee(const ElementoNotacion& definicion) {
  nombre = definicion.GetCadena("NOMBRE");
  tiempo = definicion.GetEntero("TIEMPO", 500);
  for (const ElementoNotacion& e : Elementos(definicion.GetHijo("LUCES"))) luces.emplace_back(e.ComoTexto());
  return !nombre.empty();
}

void SecuenciaLuces::Resuelve() {
  for (ReferenciaBicho& luz : luces) luz.Busca("ALARMAS");
}

void SecuenciaLuces::Serializa(FlujoMemoria& flujo) {
  SerializaIndice(flujo, estado, Estado::Terminando, "a state of an alarm");
  SerializaIndice(flujo, ticksRestantes, INT32_MAX, "a time of an alarm");
  SerializaIndice(flujo, cuenta, kTicksFuerte + kTicksBajada, "a time of an alarm");
  flujo.Campos(audible, temporizada, sirena);
}

void SecuenciaLuces::Arranca(std::optional<int32_t> ticks) {
  if (estado == Estado::Terminando) Para();
  temporizada = ticks.has_value();
  ticksRestantes = std::max(ticks.value_or(1), 1);
  audible = true;
  if (estado == Estado::Sonando) return;
  estado = Estado::Sonando;
  cuenta = 0;
  AvisaLuces(CodigoMensaje::ENCENDER);
  sirena = LanzaSonidoFisicoGlobalContinuo(TipoSonido::ALRM);
}

void SecuenciaLuces::Termina() {
  if (estado != Estado::Sonando) return;
  estado = Estado::Terminando;
  ticksRestantes = kTicksFinal;
}

void SecuenciaLuces::Para() {
  estado = Estado::Apagada;
  AvisaLuces(CodigoMensaje::APAGAR);
  ParaSonidoFisico(std::exchange(sirena, 0));
}

void SecuenciaLuces::Actualiza() {
  if (estado == Estado::Sonando) {
    cuenta = std::min(cuenta + 1, kTicksFuerte + kTicksBajada);
    if (temporizada && --ticksRestantes <= 0) Termina();
  } else if (estado == Estado::Terminando && --ticksRestantes <= 0) {
    Para();
  }
  if (sirena) CambiaVolumenSonidoFisico(sirena, Volumen());
}

float SecuenciaLuces::Volumen() const {
  if (estado == Estado::Apagada || !audible) return 0;
  const float bajado = static_cast<float>(std::max(cuenta - kTicksFuerte, 0)) / kTicksBajada;
  const float sonando = 1 - (1 - kVolumenBase) * bajado;
  return estado == Estado::Sonando ? sonando : sonando * static_cast<float>(ticksRestantes) / kTicksFinal;
}

void SecuenciaLuces::AvisaLuces(CodigoMensaje codigo) {
  for (const ReferenciaBicho& luz : luces)
    if (Bicho* bicho = luz.Get()) bicho->Mensaje(codigo);
}
