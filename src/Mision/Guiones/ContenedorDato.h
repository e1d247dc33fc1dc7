// The typed values of member scripts: arguments, variables, results of functions, elements of lists.
#pragma once

#include <optional>
#include <span>
#include <string>
#include <variant>
#include <vector>

#include "Mision/Guiones/ReferenciaMiembro.h"
#include "Mision/Intendencia/ReferenciaBicho.h"
#include "Mundo/Bicho/EstadoLogico.h"

class ContenedorDato;
class ErrorScript;

enum class TipoScript : int32_t {
  Cualquiera = -2,  // of an argument that takes what it is given
  Indefinido,
  Etiqueta,
  Cadena,
  Numero,
  Angulo,
  PosXyzEsc,
  PosPredef,
  EstadoLogico,
  Bool,
  Bicho,
  Miembro,
  FlagsReact,
  ListaPosPredef,
  ListaBicho,
  ListaMiembro,
  ListaBool,
  ListaNumero,
  ListaCadena,
  ListaPosXyzEsc,
  ListaEstadoLogico,
  ListaFlagsReact,
  ListaMultitipo,
};
TipoScript TipoPorNombre(std::string_view palabra);  // "TDS_NUMERO{}"; Indefinido for any other word
std::string_view NombreTipo(TipoScript tipo);
TipoScript TipoElemento(TipoScript lista);            // Indefinido for a mixed list, and for what is no list
TipoScript TipoDeCast(const ElementoNotacion& item);  // that of ( TDS_NUMERO 5 ); Indefinido for other forms

// What an order or a function asks for in one place.
struct ArgumentoScript {
  TipoScript tipo = TipoScript::Indefinido;
  std::string_view defecto = {};  // it may be left out when it has one
  std::string_view cierto = "TRUE", falso = "FALSE";
};

struct EtiquetaScript {
  Nombre32 nombre;
  int32_t orden = -1;
};
struct FlagsReactividad {
  uint32_t bits = 0;
};
struct ListaDatosScript {
  TipoScript tipo = TipoScript::Indefinido;
  std::vector<ContenedorDato> elementos;
};

// In the order of TipoScript.
using TipoDatoScript = std::variant<EtiquetaScript, Nombre32, int32_t, Angulo, PosicionMundo,
                                    PosicionNombrada*, std::optional<Postura>, bool, ReferenciaBicho,
                                    ReferenciaMiembro, FlagsReactividad, ListaDatosScript>;

// Asked for another type than it has, it answers that type's cleared value.
class ContenedorDato {
 public:
  explicit ContenedorDato(TipoScript tipo = TipoScript::Indefinido);  // cleared
  template <class T>
  static ContenedorDato De(T v) {
    ContenedorDato dato;
    dato.valor.emplace<T>(std::move(v));
    return dato;
  }

  bool CompilarLiteral(const ElementoNotacion& item, const ArgumentoScript& argumento, ErrorScript& error);
  bool ResuelveReferencias(ErrorScript& error);  // all that it can; false when a token names nobody
  void Serializa(FlujoMemoria& flujo, int anidado = 0);

  TipoScript GetTipo() const;
  int32_t Entero() const { return Como<int32_t>(); }
  bool Bool() const { return Como<bool>(); }
  Nombre32 Cadena() const { return Como<Nombre32>(); }
  Angulo GetAngulo() const { return Como<Angulo>(); }
  uint32_t Flags() const { return Como<FlagsReactividad>().bits; }
  PosicionMundo Lugar() const { return Como<PosicionMundo>(); }
  PosicionNombrada* Posicion() const { return Como<PosicionNombrada*>(); }
  std::optional<Postura> GetPostura() const { return Como<std::optional<Postura>>(); }
  ReferenciaMiembro Miembro() const { return Como<ReferenciaMiembro>(); }
  Bicho* GetBicho() const;  // of a BICHO or a MIEMBRO
  int32_t Destino() const { return Como<EtiquetaScript>().orden; }
  EtiquetaScript* Etiqueta() { return std::get_if<EtiquetaScript>(&valor); }
  std::span<const ContenedorDato> Elementos() const;
  std::string Imprime() const;

  bool EsCierto() const;
  bool EsIgual(const ContenedorDato& otro) const;
  bool EsMenor(const ContenedorDato& otro) const;

  void Asigna(const ContenedorDato& otro);  // only one of its own type
  void SumaEntero(int32_t n);               // only to a number

  // Past its end a list starts over, or else repeats its last element. An empty one gives a cleared value.
  ContenedorDato GetElemento(int32_t indice, bool circular) const;
  void AsignaElemento(int32_t indice, const ContenedorDato& otro);  // right behind the last, it appends

 private:
  template <class T>
  T Como() const {
    const T* v = std::get_if<T>(&valor);
    return v ? *v : T{};
  }
  bool LeeValor(const ElementoNotacion& item, const ArgumentoScript& argumento, ErrorScript& error);
  std::optional<int32_t> Magnitud() const;

  TipoDatoScript valor;
};
