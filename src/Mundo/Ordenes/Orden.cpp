#include "Mundo/Ordenes/Orden.h"

#include <array>
#include <utility>

#include "Base/utils/FlujoMemoria.h"
#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Bicho/Referencias.h"

namespace {

// Matches any operands, but less well than a function that names them or their base.
struct Otros {
  template <class T>
  Otros(const T&) {}
};

const Bicho* PrimerBicho(const operandos::Objetivo& o) { return o.bicho; }
const Bicho* PrimerBicho(const operandos::SaltoValla& o) { return o.valla; }
const Bicho* PrimerBicho(const operandos::DosBichos& o) { return o.bicho1; }
const Bicho* PrimerBicho(const operandos::PasaObjeto& o) { return o.receptor; }
const Bicho* PrimerBicho(const operandos::ColocaObjeto& o) { return o.dueno; }
const Bicho* PrimerBicho(const operandos::DosBichosPunto& o) { return o.bicho1; }
const Bicho* PrimerBicho(Otros) { return nullptr; }

const PosicionMundo* PrimerLugar(const operandos::Punto& o) { return &o.punto; }
const PosicionMundo* PrimerLugar(const operandos::TrepaCable& o) { return &o.inicio; }
const PosicionMundo* PrimerLugar(const operandos::TrepaValla& o) { return &o.inicio; }
const PosicionMundo* PrimerLugar(const operandos::DosPuntos& o) { return &o.punto1; }
const PosicionMundo* PrimerLugar(const operandos::DosBichosPunto& o) { return &o.punto; }
const PosicionMundo* PrimerLugar(Otros) { return nullptr; }

bool MismoObjetivo(const Orden& anterior, const Orden& nueva) {
  const auto objetivo = [](const Orden& o) {
    return std::visit([](const auto& op) { return PrimerBicho(op); }, o.operandos);
  };
  // Without a target an order replaces only its like.
  return objetivo(nueva) ? objetivo(nueva) == objetivo(anterior) : nueva.verbo == anterior.verbo;
}

bool MismaPosicion(const Orden& anterior, const Orden& nueva) {
  const auto lugar = [](const Orden& o) {
    return std::visit([](const auto& op) { return PrimerLugar(op); }, o.operandos);
  };
  return lugar(anterior) && lugar(nueva) && MismaPosicionAprox(*lugar(anterior), *lugar(nueva));
}

bool MismoBordeYPosicion(const Orden& anterior, const Orden& nueva) {
  const auto *a = std::get_if<operandos::Borde>(&anterior.operandos),
             *b = std::get_if<operandos::Borde>(&nueva.operandos);
  return a && b && a->borde == b->borde && MismaPosicionAprox(a->punto, b->punto);
}

bool MismosPuntos(const Orden& anterior, const Orden& nueva) {
  const auto *a = std::get_if<operandos::DosPuntos>(&anterior.operandos),
             *b = std::get_if<operandos::DosPuntos>(&nueva.operandos);
  return a && b && a->punto1 == b->punto1 && a->punto2 == b->punto2;
}

// One for each kind of operands.
template <size_t... I>
constexpr auto CreadoresDe(std::index_sequence<I...>) {
  return std::array{+[]() { return Operandos(std::in_place_index<I>); }...};
}
constexpr auto kCreaOperandos = CreadoresDe(std::make_index_sequence<std::variant_size_v<Operandos>>());

struct SerializaCampo {
  FlujoMemoria& flujo;
  void operator()(Ref<Bicho>& bicho) const { SerializaRef(flujo, bicho); }
  void operator()(BordeSector*& borde) const { SerializaRef(flujo, borde); }
  void operator()(PosicionMundo& lugar) const { Serializa(flujo, lugar); }
  void operator()(Nombre32& nombre) const { flujo.Nombre(nombre); }
  void operator()(auto& valor) const { flujo.Campo(valor); }
};

}  // namespace

bool OrdenSustituyeAnterior(const Orden& anterior, const Orden& nueva) {
  const DatosVerbo* verbo = BuscaVerbo(nueva.verbo);
  if (!verbo) return false;
  switch (verbo->sustitucion) {
    case Sustitucion::Nunca: return false;
    case Sustitucion::Siempre: return true;
    case Sustitucion::MismoObjetivo: return MismoObjetivo(anterior, nueva);
    case Sustitucion::MismaPosicion: return MismaPosicion(anterior, nueva);
    case Sustitucion::MismoBordeYPosicion: return MismoBordeYPosicion(anterior, nueva);
    case Sustitucion::MismosPuntos: return MismosPuntos(anterior, nueva);
  }
  return false;
}

bool MismoEncargo(const Orden& anterior, const Orden& nueva) {
  if (anterior.verbo != nueva.verbo || !MismoObjetivo(anterior, nueva)) return false;
  const bool enPunto = std::visit([](const auto& op) { return PrimerLugar(op) != nullptr; }, nueva.operandos);
  if (enPunto) return MismaPosicion(anterior, nueva);
  return !std::holds_alternative<operandos::Borde>(nueva.operandos) || MismoBordeYPosicion(anterior, nueva);
}

bool PreparaOperandos(FlujoMemoria& flujo, Orden& orden) {
  const DatosVerbo* verbo = BuscaVerbo(orden.verbo);
  if (!verbo) {
    flujo.Falla("an order with a verb that doesn't exist");
    return false;
  }
  const auto tipo = static_cast<size_t>(verbo->operandos);
  if (!flujo.Guarda())
    orden.operandos = kCreaOperandos[tipo]();
  else if (orden.operandos.index() != tipo)
    flujo.Falla("an order with the operands of another verb");
  return !flujo.Fallo();
}

void Serializa(FlujoMemoria& flujo, Orden& orden) {
  flujo.Campos(orden.verbo, orden.modificador);
  if (!PreparaOperandos(flujo, orden)) return;
  std::visit([&](auto& op) { operandos::Recorre(op, SerializaCampo{flujo}); }, orden.operandos);
}
