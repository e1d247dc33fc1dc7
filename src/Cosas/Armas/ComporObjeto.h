// What the behaviours of all items share: they tell their entity what it is, and keep its counters.
#pragma once

#include "Mundo/Bicho/Comportamiento.h"
#include "Mundo/Bicho/DatosObjeto.h"
#include "Mundo/Bicho/Marcas.h"

// An item's kind, and the bits that it gives its entity.
struct ClaseObjeto {
  TipoBicho tipo;
  uint32_t recogida = kRecogidaObjeto;
  uint32_t interfaz = 0, uso = 0;
  uint64_t marcas = 0;
};

// Items do nothing by themselves: actions, soldiers and the interface find them by their kind and work on
// their data.
class ComporObjeto : public Comportamiento {
 public:
  bool LeerDefinicion(const ElementoNotacion& definicion) override;
  bool AsignarDueno(Bicho& bicho) override;
  void QuitarDueno() override;
  void Serializa(FlujoMemoria& flujo) final;

 protected:
  explicit ComporObjeto(const ClaseObjeto& c, DatosTipo* d = nullptr) : claseObjeto(c), publicados(d) {}

  virtual void LeeClaves(const ElementoNotacion&) {}
  virtual void SerializaCampos(FlujoMemoria&) {}

  void LimitaUnidades(DatosCantidad& datos) const;  // to a stack of its kind, and to no less than one
  std::string TextoUnidades(const DatosCantidad& datos) const;
  static const char* Color(bool aviso) { return aviso ? "\t900" : "\t999"; }

 private:
  const ClaseObjeto claseObjeto;
  DatosTipo* const publicados;  // a member of the subclass
};

// An item without any state.
template <TipoBicho Tipo, uint32_t Recogida = kRecogidaObjeto>
struct ObjetoSimple final : ComporObjeto {
  ObjetoSimple() : ComporObjeto({Tipo, Recogida}) {}
};

using ComporCuchillo = ObjetoSimple<TipoBicho::CUCHILLO, kRecogidaArma>;
using ComporTirachinas = ObjetoSimple<TipoBicho::TIRACHINAS>;
using ComporTenazas = ObjetoSimple<TipoBicho::TENAZAS, kRecogidaTenazas>;
using ComporPrismaticos = ObjetoSimple<TipoBicho::PRISMATICOS, kRecogidaPrismaticos>;
using ComporGanzua = ObjetoSimple<TipoBicho::GANZUA>;
using ComporLlave = ObjetoSimple<TipoBicho::LLAVE>;
using ComporDocsEnigma = ObjetoSimple<TipoBicho::DOCS_ENIGMA>;
using ComporSantoYSena = ObjetoSimple<TipoBicho::SANTO_Y_SENA>;
using ComporMapaInv = ObjetoSimple<TipoBicho::NULO>;

// The time that a thrown item spends in the air, where nobody sees or finds it.
class Vuelo {
 public:
  static int32_t TicksHasta(const Bicho& objeto, const Lanzamiento& lanzamiento);
  void Empieza(Bicho& objeto, int32_t ticks);
  void Empieza(Bicho& objeto, const Lanzamiento& lanzamiento) {
    Empieza(objeto, TicksHasta(objeto, lanzamiento));
  }
  void Actualiza(Bicho& objeto);
  void Serializa(FlujoMemoria& flujo);

 private:
  int32_t restan = 0;
};
