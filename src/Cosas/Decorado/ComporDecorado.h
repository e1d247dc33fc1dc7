// The shape that the behaviours of scenery share: a kind, a record that others read, and ways to be used.
#pragma once

#include <type_traits>

#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Bicho/Comportamiento.h"

// A subclass reads its keys in Lee and names its saved fields in SerializaCampos. With DatosTipo itself for
// its record it publishes none.
template <TipoBicho kTipo, class Datos = DatosTipo>
class ComporDecorado : public Comportamiento {
 public:
  bool LeerDefinicion(const ElementoNotacion& definicion) final {
    Activar();
    datos = {};
    return Lee(definicion);
  }

  bool AsignarDueno(Bicho& bicho) final {
    if (!Comportamiento::AsignarDueno(bicho)) return false;
    bicho.tipo = kTipo;
    Publica();
    Vincula();
    return true;
  }

  void QuitarDueno() final {
    if (dueno) {
      Desvincula();
      dueno->tipo = TipoBicho::NULO;
      dueno->clasesUso = 0;
      dueno->datosTipo = nullptr;
    }
    Comportamiento::QuitarDueno();
  }

  void Serializa(FlujoMemoria& flujo) final {
    Comportamiento::Serializa(flujo);
    if (!Inicializado()) return;
    SerializaCampos(flujo);
    if (dueno) Publica();
  }

 protected:
  virtual bool Lee(const ElementoNotacion&) { return true; }
  virtual void Vincula() {}     // marks its owner, who has its kind and record by then
  virtual void Desvincula() {}  // withdraws it from the world's registers, while it still has them
  virtual void SerializaCampos(FlujoMemoria&) {}

  Datos datos;

 private:
  void Publica() {
    if constexpr (!std::is_same_v<Datos, DatosTipo>) dueno->datosTipo = &datos;
    if constexpr (requires { datos.bicho = dueno; }) datos.bicho = dueno;
  }
};
