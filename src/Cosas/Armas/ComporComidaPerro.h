// Meat for dogs, which they smell while it lies about.
#pragma once

#include "Cosas/Armas/ComporObjeto.h"
#include "Cuerpo/Ruidos/EventoRuido.h"
#include "Mundo/Bicho/Marcas.h"

struct DatosComidaPerro : DatosTipo {
  static constexpr int32_t kSinFin = -1;
  int32_t bocados = kSinFin, ticksHastaPudrirse = kSinFin;
};

class ComporComidaPerro final : public ComporObjeto {
 public:
  ComporComidaPerro()
      : ComporObjeto({TipoBicho::COMIDA_PERRO, kRecogidaObjeto, kRasgoNarcotizable, 0, kMarcaComidaPerro},
                     &datos) {}

  void IniciarEnMundo() override;
  void Actualizar() override;
  void ProcesarMensaje(CodigoMensaje codigo, ParametroMensaje parametro) override;
  std::string NombreTipo() const override {
    return Narcotizada() ? "CComidaPerroNarcotizada" : "CComidaPerro";
  }
  std::optional<std::string> TextoInfo() const override;

 private:
  void LeeClaves(const ElementoNotacion& definicion) override;
  void SerializaCampos(FlujoMemoria& flujo) override;
  bool Narcotizada() const { return dueno && dueno->tipo == TipoBicho::COMIDA_PERRO_NARCOTIZADA; }
  void Huele(bool ahora);
  void Muerde();
  void Vuelve();

  DatosComidaPerro datos, alPrincipio;
  Ref<EventoRuido> olor;
  Vuelo vuelo;
  // Once it is used up it is whole again, where it began.
  bool vuelveAlAgotarse = false;
  Ref<Bicho> portadorInicial;
  PosicionMundo lugarInicial;
};
