#include "Mundo/Ordenes/OrdenEnRed.h"

#include <cmath>
#include <string>

#include "Base/utils/FlujoMemoria.h"
#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Mundo.h"
#include "Mundo/Ordenes/Orden.h"
#include "Mundo/Suelo/Escenario.h"

namespace {

class Codificador {
 public:
  explicit Codificador(FlujoMemoria& f) : flujo(f) {}

  bool valida = true;

  // --- Single fields ---

  void operator()(auto& valor) { flujo.Campo(valor); }

  void operator()(Nombre32& nombre) {
    std::string texto(nombre.Vista());
    flujo.CadenaConCero(texto);
    if (!flujo.Guarda()) nombre = texto;
  }

  // Null when it has died since: whoever gets the order looks.
  void operator()(Bicho*& bicho) {
    std::string token(bicho ? bicho->token.Vista() : std::string_view());
    flujo.CadenaConCero(token);
    if (!flujo.Guarda()) bicho = token.empty() ? nullptr : mundo->BuscaBichoGuardado(token);
  }
  void operator()(Ref<Bicho>& ref) {
    Bicho* bicho = ref;
    (*this)(bicho);
    if (!flujo.Guarda()) ref = bicho;
  }

  void operator()(Vector3& punto) {
    flujo.Campo(punto);
    constexpr float kLejos = 1e6f;  // beyond any map; further out, distances overflow and walks never end
    for (const float c : {punto.x, punto.y, punto.z}) valida = valida && std::fabs(c) < kLejos;
  }
  void operator()(PosicionMundo& lugar) {
    constexpr int32_t kSinSector = -1, kSinEscenario = -4947;
    (*this)(lugar.punto);
    int32_t numero = lugar.sector ? lugar.sector->numero : kSinSector;
    int32_t escenario = lugar.sector ? lugar.sector->escenario->indice : kSinEscenario;
    flujo.Campos(numero, escenario);
    if (flujo.Guarda() || (numero == kSinSector && escenario == kSinEscenario)) return;
    Escenario* e = mundo->GetEscenario(escenario);
    lugar.sector = e ? e->GetSector(numero) : nullptr;
    if (!lugar.sector) valida = false;
  }

  // --- Whole sets of operands ---

  template <class Op>
  void Operandos(Op& op) {
    operandos::Recorre(op, *this);
  }
  void Operandos(operandos::Objetivo& op) {
    bool hay = op.bicho != nullptr;
    flujo.Campo(hay);
    if (hay) (*this)(op.bicho);
  }
  void Operandos(operandos::SaltoValla&) {}  // stay with the player who gave the order
  void Operandos(operandos::Borde& op) {
    (*this)(op.punto);
    int32_t numero = op.borde ? op.borde->Numero() : -1;
    flujo.Campo(numero);
    if (!flujo.Guarda()) op.borde = op.punto.sector ? op.punto.sector->GetBorde(numero) : nullptr;
    if (!op.borde) valida = false;
  }

 private:
  FlujoMemoria& flujo;
};

}  // namespace

bool SerializaEnRed(FlujoMemoria& flujo, Bicho*& actor, Orden& orden) {
  Codificador codifica(flujo);
  codifica(actor);
  auto verbo = static_cast<uint16_t>(orden.verbo);
  flujo.Campos(verbo, orden.modificador, orden.jugador);
  orden.verbo = static_cast<VerboOrden>(verbo);
  if (!PreparaOperandos(flujo, orden)) return false;
  std::visit([&](auto& op) { codifica.Operandos(op); }, orden.operandos);
  return actor && codifica.valida && !flujo.Fallo();
}
