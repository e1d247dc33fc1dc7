// Things too big for a backpack, which are carried in the arms; and the backpack that lies about.
#pragma once

#include "Cosas/Armas/ComporObjeto.h"
#include "Mundo/Bicho/Marcas.h"
#include "Mundo/Bicho/RosterAliados.h"

class ComporBulto : public ComporObjeto {
 public:
  bool AsignarDueno(Bicho& bicho) override;
  void ProcesarMensaje(CodigoMensaje codigo, ParametroMensaje parametro) override;

 protected:
  using ComporObjeto::ComporObjeto;
  void SerializaCampos(FlujoMemoria& flujo) override;
  bool Transportado() const { return transportado; }

 private:
  bool transportado = false;
};

template <TipoBicho Tipo>
struct BultoSimple final : ComporBulto {
  BultoSimple() : ComporBulto({Tipo, kRecogidaBulto}) {}
};
using ComporCajaDelOro = BultoSimple<TipoBicho::CAJADELORO>;
using ComporMonoOro = BultoSimple<TipoBicho::MONO_ORO>;

struct DatosCaja : DatosTipo {
  bool cerrada = true;
};

// A locked one has to be forced before it can be searched.
class ComporCaja final : public ComporBulto {
 public:
  ComporCaja()
      : ComporBulto({.tipo = TipoBicho::CAJA, .recogida = kRecogidaBulto, .uso = kUsoCerradura}, &datos) {}

  bool AsignarDueno(Bicho& bicho) override;
  void IniciarEnMundo() override;
  void ProcesarMensaje(CodigoMensaje codigo, ParametroMensaje parametro) override;

 private:
  void LeeClaves(const ElementoNotacion& definicion) override;
  void SerializaCampos(FlujoMemoria& flujo) override;

  DatosCaja datos;
  EventoMision eventoSeleccionable{};  // the mission's event until which the player can't pick it
};

// Blows up when it is shot, burnt, run over or caught in another blast.
class ComporBarril final : public ComporBulto {
 public:
  ComporBarril() : ComporBulto({TipoBicho::BARRIL, kRecogidaBulto, kRasgoBlanco}) {}

  void IniciarEnMundo() override { Planta(); }
  void RestaurarTrasCarga() override;
  void Teletransportado() override;
  void ProcesarMensaje(CodigoMensaje codigo, ParametroMensaje parametro) override;

 private:
  void SerializaCampos(FlujoMemoria& flujo) override;
  void Planta() const;  // puts it into its cell of the grid, so that walkers step around it
  void Levanta() const;
  void Estalla();

  bool estallado = false;
};

struct DatosMochila : DatosTipo {
  Rol propietario = Rol::Ninguno;
};

class ComporMochila final : public ComporObjeto {
 public:
  ComporMochila() : ComporObjeto({TipoBicho::MOCHILA, kRecogidaMochila}, &datos) {}

 private:
  void LeeClaves(const ElementoNotacion& definicion) override;
  void SerializaCampos(FlujoMemoria& flujo) override;

  DatosMochila datos;
};
