// What hits do to a vehicle, a mount or a seat, and when they have destroyed it.
#pragma once

#include <memory>
#include <string_view>

#include "Mundo/Bicho/Impacto.h"

class ElementoNotacion;
class FlujoMemoria;

// A member of its owner's behaviour, which hands it every hit.
class ReceptorImpactos {
 public:
  // By the word of TIPO_RECEPCION_IMPACTO: ENERGIA wears down the owner's life, less its armour; EXACTO
  // counts the hits of each kind. Null for any other word.
  static std::unique_ptr<ReceptorImpactos> Crea(std::string_view tipo);
  static void Serializa(FlujoMemoria& flujo, std::unique_ptr<ReceptorImpactos>& receptor, Bicho& dueno);
  virtual ~ReceptorImpactos() = default;

  virtual void LeerDefinicion(const ElementoNotacion& definicion);  // RECEPTOR_IMPACTOS
  void AsignarDueno(Bicho& bicho) { dueno = &bicho; }
  void RecibirImpacto(const Golpe& golpe);  // the one that destroys it kills all its passengers
  virtual bool EstaDestruido() const = 0;
  virtual float Entereza() const = 0;  // what is left of it, from 1 to 0

 protected:
  virtual std::string_view Tipo() const = 0;
  virtual bool Encaja(const Golpe& golpe) = 0;    // true when that one has destroyed it
  virtual void AlHerirConductor(Bicho&) const {}  // a hit has wounded the driver, who lives on
  virtual void SerializaCampos(FlujoMemoria& flujo);

  Bicho* dueno = nullptr;
  int32_t blindaje = 0;

 private:
  void Reparte(const Golpe& golpe);
  void MataPasajeros(Bicho* atacante);

  bool reparte = false;  // what gets through its armour hurts those inside
};
