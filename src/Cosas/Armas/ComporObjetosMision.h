// Items that the mission's rules have a say in, and the whistle.
#pragma once

#include "Cosas/Armas/ComporObjeto.h"
#include "Mundo/Bicho/Marcas.h"

struct DatosCajaDeBotellas : DatosTipo {
  bool narcotizada = false;
};

class ComporCajaDeBotellas final : public ComporObjeto {
 public:
  ComporCajaDeBotellas() : ComporObjeto({TipoBicho::CAJADEBOTELLAS, 0}, &datos) {}

  void ProcesarMensaje(CodigoMensaje codigo, ParametroMensaje) override;
  std::string NombreTipo() const override {
    return datos.narcotizada ? "CCajaDeBotellasNarcotizada" : "CCajaDeBotellas";
  }

 private:
  void LeeClaves(const ElementoNotacion& definicion) override;
  void SerializaCampos(FlujoMemoria& flujo) override;

  DatosCajaDeBotellas datos;
  EventoMision eventoAlEnvenenarse{};
};

struct DatosChichinabo : DatosTipo {
  int32_t id = -1;
};

// A piece of the mission's album.
class ComporChichinabo final : public ComporObjeto {
 public:
  ComporChichinabo() : ComporObjeto({TipoBicho::CHICHINABO}, &datos) {}

 private:
  void LeeClaves(const ElementoNotacion& definicion) override;
  void SerializaCampos(FlujoMemoria& flujo) override;

  DatosChichinabo datos;
};

struct DatosSilbato : DatosTipo {
  Nombre32 perro;
};

class ComporSilbato final : public ComporObjeto {
 public:
  ComporSilbato() : ComporObjeto({TipoBicho::SILBATO, kRecogidaSilbato}, &datos) {}
  void IniciarEnMundo() override;

 private:
  void LeeClaves(const ElementoNotacion& definicion) override;
  void SerializaCampos(FlujoMemoria& flujo) override;

  DatosSilbato datos;
};
