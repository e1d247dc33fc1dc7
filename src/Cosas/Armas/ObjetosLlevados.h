// The entities that another one carries about, or has on its back, in the order in which it took them.
#pragma once

#include <cstdint>
#include <vector>

#include "Base/utils/ListaCircular.h"
#include "Mundo/Bicho/TipoBicho.h"
#include "Mundo/Suelo/PosicionMundo.h"

class Bicho;
class FlujoMemoria;
enum class TipoArmaPersonaje : int32_t;

// They stay in the world and go on ticking, but nobody sees, picks or bumps into them until they are put
// down. One that is about to leave the world is passed over by every search. This is the bare list: backpack,
// weight and messages go with the operations of Bicho.
class ObjetosLlevados {
 public:
  enum class Manera {
    Llevados,
    Remolcados,  // still drawn
  };
  struct Registro {
    Ref<Bicho> objeto;
    uint16_t categorias = 0;  // the sets of the world that the object goes back into
    bool enUso = false;
  };

  ObjetosLlevados(Bicho& d, Manera m) : dueno(d), manera(m) {}

  bool Coge(Bicho& objeto);   // false when somebody has it already
  bool Quita(Bicho& objeto);  // it is nowhere then: for what is used up
  bool Suelta(Bicho& objeto, const PosicionMundo& donde);
  bool PasaA(ObjetosLlevados& otros, Bicho& objeto);
  void Actualiza();  // once a tick: they are where their carrier is
  void Serializa(FlujoMemoria& flujo);

  std::vector<Bicho*> GetLista() const;
  Bicho* Primero() const;
  int32_t Cuenta() const;
  int32_t CuentaVivos() const;
  int32_t SumaCargas() const;  // in grams
  Registro* BuscaRegistro(const Bicho& objeto);

  Bicho* BuscaPorTipo(TipoBicho tipo, const Bicho* excluido = nullptr) const;
  bool TieneTipo(TipoBicho tipo) const { return BuscaPorTipo(tipo); }
  int32_t CuentaTipo(TipoBicho tipo) const;
  Bicho* BuscaArmaConMunicion(TipoArmaPersonaje arma) const;  // a weapon that needs no ammunition will do

 private:
  Bicho* Busca(const auto& vale) const;
  void Ata(Bicho& objeto, Bicho* a) const;

  Bicho& dueno;
  const Manera manera;
  std::vector<Registro> registros;
};

// The first of that kind that it carries, marked as in use or not; null when there is none.
Bicho* GetObjetoLlevado(Bicho& portador, TipoBicho tipo, bool enUso);
