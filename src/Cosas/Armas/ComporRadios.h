// Things that move a mission's story on: radios, their codes, papers, a detonator, a target.
#pragma once

#include <array>
#include <vector>

#include "Base/utils/GeneradorAleatorio.h"
#include "Base/utils/IdTexto.h"
#include "Cosas/Armas/ComporObjeto.h"
#include "Cuerpo/Escena/Anim2D.h"
#include "Mundo/Bicho/Marcas.h"

inline constexpr ClaseObjeto ClaseRadio(TipoBicho tipo) {
  return {.tipo = tipo, .recogida = 0, .uso = kUsoRadio};
}

// Plays a recorded message to whoever uses it, by how far the mission has come.
class ComporRadio final : public ComporObjeto {
 public:
  ComporRadio() : ComporObjeto(ClaseRadio(TipoBicho::RADIO)) {}

  bool LeerDefinicion(const ElementoNotacion& definicion) override;
  void IniciarEnMundo() override;
  void ProcesarMensaje(CodigoMensaje codigo, ParametroMensaje parametro) override;

 private:
  enum Estado : uint32_t { kInicial, kConCodigos, kAvisado, kHuida };

  void SerializaCampos(FlujoMemoria& flujo) override;
  void Habla(const Bicho& oyente);

  EventoMision eventoVure{}, eventoCodigos{}, eventoHuida{};  // it fires the first, and waits for the others
  uint32_t estado = kInicial;
  std::string carpeta;
  // The messages for the squad, and for its allies.
  std::array<std::array<std::vector<Nombre32>, 2>, kHuida + 1> mensajes;
  GeneradorAleatorio azar{"RADIO"};
  uint32_t sonando = 0;  // the sound that plays on this machine
};

class ComporRadioSimple final : public ComporObjeto {
 public:
  ComporRadioSimple() : ComporObjeto(ClaseRadio(TipoBicho::RADIO_SIMPLE)) {}

  void IniciarEnMundo() override;
  void ProcesarMensaje(CodigoMensaje codigo, ParametroMensaje) override;

 private:
  void LeeClaves(const ElementoNotacion& definicion) override;
  void SerializaCampos(FlujoMemoria& flujo) override;

  EventoMision evento{};
  IdTexto ayuda = IdTexto::Ninguno;
};

// Fires its event the first time that somebody of the squad's side picks it up or is handed it.
class ComporCodigosRadio final : public ComporObjeto {
 public:
  ComporCodigosRadio() : ComporObjeto({TipoBicho::CODIGOSRADIO}) {}
  void ProcesarMensaje(CodigoMensaje codigo, ParametroMensaje) override;
  void Retirar() override;

 private:
  void LeeClaves(const ElementoNotacion& definicion) override;
  void SerializaCampos(FlujoMemoria& flujo) override;

  EventoMision evento{};  // until it is fired
};

struct DatosDocumento : DatosTipo {
  static constexpr uint32_t kCompleto = 7;
  uint32_t tipo = 0;  // 1 the code book, 2 the reference, 4 the map; several once they are put together
  EventoMision evento{};
};

class ComporDocsTorreon final : public ComporObjeto {
 public:
  ComporDocsTorreon() : ComporObjeto({TipoBicho::DOCS_TORREON}, &datos) {}
  void IniciarEnMundo() override;

 private:
  void LeeClaves(const ElementoNotacion& definicion) override;
  void SerializaCampos(FlujoMemoria& flujo) override;

  DatosDocumento datos;
};

// Its light burns until it is cut.
class ComporDetonadorAlicates final : public ComporObjeto {
 public:
  ComporDetonadorAlicates();

  void IniciarEnMundo() override;
  void Actualizar() override;
  void ProcesarMensaje(CodigoMensaje codigo, ParametroMensaje) override;

 private:
  void LeeClaves(const ElementoNotacion& definicion) override;
  void SerializaCampos(FlujoMemoria& flujo) override;

  bool activo = true;
  EventoMision evento{};
  PosicionMundo lugarLuz;  // until it starts
  std::unique_ptr<Anim2D> luz;
};

// Tells another entity whenever it is hit or acted on.
class ComporNotificadorImpacto final : public ComporObjeto {
 public:
  ComporNotificadorImpacto();

  bool AsignarDueno(Bicho& bicho) override;
  void IniciarEnMundo() override;
  void ProcesarMensaje(CodigoMensaje codigo, ParametroMensaje) override;

 private:
  void LeeClaves(const ElementoNotacion& definicion) override;
  void SerializaCampos(FlujoMemoria& flujo) override;

  Nombre32 aQuien;
  bool bajito = false, acuchillable = false, atenazable = false;
};
