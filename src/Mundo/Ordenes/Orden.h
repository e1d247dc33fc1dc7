// An order: everything that a player, or a panel for him, asks a character to do.
#pragma once

#include <cstdint>
#include <tuple>
#include <variant>

#include "Base/utils/ListaCircular.h"
#include "Mundo/Ordenes/VerboOrden.h"
#include "Mundo/Suelo/PosicionMundo.h"

class Bicho;
class FlujoMemoria;
struct BordeSector;

// What an order carries, by the operands of its verb. kCampos lists the fields in the order in which they
// travel and are saved; Recorre visits them. Facades and cables, which may be gone before the order's turn
// comes, go by id and by name.
namespace operandos {

struct Ninguno {
  static constexpr auto kCampos = std::tuple<>();
};
struct Punto {
  PosicionMundo punto;
  static constexpr auto kCampos = std::tuple(&Punto::punto);
};
struct Objetivo {
  Ref<Bicho> bicho;
  static constexpr auto kCampos = std::tuple(&Objetivo::bicho);
};
struct Dummy {
  Ref<Bicho> dueno;  // the entity whose double is meant
  static constexpr auto kCampos = std::tuple(&Dummy::dueno);
};
struct Entero {
  int32_t valor = 0;  // a direction of the pad or an angle
  static constexpr auto kCampos = std::tuple(&Entero::valor);
};
struct SaltoValla {
  Ref<Bicho> valla;
  bool opcion1 = false;
  PosicionMundo punto1;
  bool opcion2 = false;
  PosicionMundo punto2;
  static constexpr auto kCampos = std::tuple(&SaltoValla::valla, &SaltoValla::opcion1, &SaltoValla::punto1,
                                             &SaltoValla::opcion2, &SaltoValla::punto2);
};
struct DosValores {
  int32_t valor1 = 0, valor2 = 0;
  static constexpr auto kCampos = std::tuple(&DosValores::valor1, &DosValores::valor2);
};
struct Teclas {
  bool derecha = false, izquierda = false, arriba = false, abajo = false;
  bool turbo = false, emerger = false, sumergir = false, superturbo = false;
  static constexpr auto kCampos =
      std::tuple(&Teclas::derecha, &Teclas::izquierda, &Teclas::arriba, &Teclas::abajo, &Teclas::turbo,
                 &Teclas::emerger, &Teclas::sumergir, &Teclas::superturbo);
};
struct Borde {
  PosicionMundo punto;  // on the edge, in its own sector
  BordeSector* borde = nullptr;
  static constexpr auto kCampos = std::tuple(&Borde::punto, &Borde::borde);
};
struct Trepa {
  PosicionMundo inicio, fin;
  int32_t fachada = -1;
  static constexpr auto kCampos = std::tuple(&Trepa::inicio, &Trepa::fin, &Trepa::fachada);
};
struct TrepaCable {
  PosicionMundo inicio, fin;
  int32_t fachada = -1;
  Nombre32 cable;
  static constexpr auto kCampos =
      std::tuple(&TrepaCable::inicio, &TrepaCable::fin, &TrepaCable::fachada, &TrepaCable::cable);
};
struct TrepaValla {
  PosicionMundo inicio, fin;
  int32_t fachada = -1;
  Ref<Bicho> valla;
  static constexpr auto kCampos =
      std::tuple(&TrepaValla::inicio, &TrepaValla::fin, &TrepaValla::fachada, &TrepaValla::valla);
};
struct DosPuntos {
  PosicionMundo punto1, punto2;
  static constexpr auto kCampos = std::tuple(&DosPuntos::punto1, &DosPuntos::punto2);
};
struct DosBichos {
  Ref<Bicho> bicho1, bicho2;
  static constexpr auto kCampos = std::tuple(&DosBichos::bicho1, &DosBichos::bicho2);
};
struct PasaObjeto {
  Ref<Bicho> receptor, donante, objeto;
  int32_t columna = 0, fila = 0;  // in the receiver's backpack
  bool girado = false;
  static constexpr auto kCampos = std::tuple(&PasaObjeto::receptor, &PasaObjeto::donante, &PasaObjeto::objeto,
                                             &PasaObjeto::columna, &PasaObjeto::fila, &PasaObjeto::girado);
};
struct ColocaObjeto {
  Ref<Bicho> dueno, objeto;
  int32_t columna = 0, fila = 0;
  bool girado = false;
  static constexpr auto kCampos =
      std::tuple(&ColocaObjeto::dueno, &ColocaObjeto::objeto, &ColocaObjeto::columna, &ColocaObjeto::fila,
                 &ColocaObjeto::girado);
};
struct Fachada {
  int32_t fachada = -1;
  PosicionMundo punto;
  static constexpr auto kCampos = std::tuple(&Fachada::fachada, &Fachada::punto);
};
struct Valor : Entero {};
struct DosBichosInventario : DosBichos {};
struct CopiaObjeto {
  Ref<Bicho> objeto;  // with the place in its carrier's backpack that the player gave it
  int32_t columna = 0, fila = 0;
  bool girado = false, quitado = false;
  int32_t valor1 = 0, valor2 = 0;
  static constexpr auto kCampos =
      std::tuple(&CopiaObjeto::objeto, &CopiaObjeto::columna, &CopiaObjeto::fila, &CopiaObjeto::girado,
                 &CopiaObjeto::quitado, &CopiaObjeto::valor1, &CopiaObjeto::valor2);
};
struct DosBichosPunto {
  Ref<Bicho> bicho1, bicho2;
  PosicionMundo punto;
  static constexpr auto kCampos =
      std::tuple(&DosBichosPunto::bicho1, &DosBichosPunto::bicho2, &DosBichosPunto::punto);
};
struct TresEnteros {
  int32_t valor1 = 0, valor2 = 0, valor3 = 0;
  static constexpr auto kCampos =
      std::tuple(&TresEnteros::valor1, &TresEnteros::valor2, &TresEnteros::valor3);
};
struct Evento : Entero {};
struct PuntoFachada {
  int32_t fachada = -1;
  Vector3 punto;
  static constexpr auto kCampos = std::tuple(&PuntoFachada::fachada, &PuntoFachada::punto);
};

template <class Op, class Visita>
void Recorre(Op& operandos, Visita&& visita) {
  std::apply([&](auto... campo) { (visita(operandos.*campo), ...); }, Op::kCampos);
}

}  // namespace operandos

// The alternative's index is the verb's TipoOperandos.
using Operandos =
    std::variant<operandos::Ninguno, operandos::Punto, operandos::Objetivo, operandos::Dummy,
                 operandos::Entero, operandos::SaltoValla, operandos::DosValores, operandos::Teclas,
                 operandos::Borde, operandos::Trepa, operandos::TrepaCable, operandos::TrepaValla,
                 operandos::DosPuntos, operandos::DosBichos, operandos::PasaObjeto, operandos::ColocaObjeto,
                 operandos::Fachada, operandos::Valor, operandos::DosBichosInventario, operandos::CopiaObjeto,
                 operandos::DosBichosPunto, operandos::TresEnteros, operandos::Evento,
                 operandos::PuntoFachada>;

// Copied by value. Entities that die clear themselves from orders that wait in a queue.
struct Orden {
  VerboOrden verbo = VerboOrden::NULO;  // NULO: no order
  bool modificador = false;             // the faster or other variant: a double click
  int32_t jugador = 0;                  // who gave it, in network play; 0 otherwise
  Operandos operandos;
};

// Whether a newly queued order takes the place of the last one in the queue.
bool OrdenSustituyeAnterior(const Orden& anterior, const Orden& nueva);

// Whether it asks for the same thing again, as the second click of a double one does.
bool MismoEncargo(const Orden& anterior, const Orden& nueva);

// In a saved game. Who gave it isn't saved.
void Serializa(FlujoMemoria& flujo, Orden& orden);

// For whoever saves or loads operands, behind the verb: gives a loaded order those that its verb takes, still
// empty. The stream fails, and the answer is false, when there is no such verb or the order carries others.
bool PreparaOperandos(FlujoMemoria& flujo, Orden& orden);
