// Fire and gas that hurt whoever is in them, the flame-thrower, and the smoke and fire that are only seen.
#pragma once

#include "Cosas/Armas/ComporObjeto.h"
#include "Cuerpo/Escena/EfectoEscena.h"
#include "Mundo/Bicho/Marcas.h"

// Its units are the fuel that is left, in ticks.
struct DatosLanzallamas : DatosCantidad {
  float ancho = 0, largo = 0, alto = 0;  // the size of its flame
};

class ComporLanzallamas final : public ComporObjeto {
 public:
  ComporLanzallamas() : ComporObjeto({TipoBicho::LANZALLAMAS, kRecogidaLanzallamas}, &datos) {}
  std::optional<std::string> TextoContador() const override {
    return Color(false) + std::to_string(datos.unidades);
  }

 private:
  void LeeClaves(const ElementoNotacion& definicion) override;
  void SerializaCampos(FlujoMemoria& flujo) override;

  DatosLanzallamas datos;
};

// The jet, which whoever fires it moves about and removes. It spares him, and those behind a wall.
class ComporLlama final : public ComporObjeto {
 public:
  static Bicho* Crea(Bicho& tirador, const DatosLanzallamas& arma);
  // Moves the jet with whoever fires it, out of the window at which he leans, too.
  static void SigueA(const Bicho& tirador, Bicho& llama);

  ComporLlama() : ComporObjeto({TipoBicho::LLAMA, 0}) {}
  void Actualizar() override;
  void ProcesarMensaje(CodigoMensaje codigo, ParametroMensaje parametro) override;

 private:
  void LeeClaves(const ElementoNotacion& definicion) override;
  void SerializaCampos(FlujoMemoria& flujo) override;
  bool SinTirador() const;

  Ref<Bicho> tirador;
  std::optional<EfectoEscena> efecto;
  EfectoLanzallamas* chorro = nullptr;  // of the effect
};

class ComporExplosionMolotov final : public ComporObjeto {
 public:
  ComporExplosionMolotov()
      : ComporObjeto({.tipo = TipoBicho::EXPLOSION_MOLOTOV, .recogida = 0, .marcas = kMarcaFuego}) {}

  void IniciarEnMundo() override;
  void Actualizar() override;
  void ProcesarMensaje(CodigoMensaje codigo, ParametroMensaje parametro) override;

 private:
  void LeeClaves(const ElementoNotacion&) override;
  void SerializaCampos(FlujoMemoria& flujo) override;

  int32_t ticksQuema = 0, ticksSeVe = 0;
};

class ComporExplosionGas final : public ComporObjeto {
 public:
  ComporExplosionGas() : ComporObjeto({TipoBicho::EXPLOSION_GAS, kRecogidaArma}) {}

  void IniciarEnMundo() override;
  void Actualizar() override;
  void ProcesarMensaje(CodigoMensaje codigo, ParametroMensaje parametro) override;

 private:
  void LeeClaves(const ElementoNotacion&) override;
  void SerializaCampos(FlujoMemoria& flujo) override;

  int32_t ticksGas = 0, retardo = 12;
};

// Its particles only move while their scenario is seen.
class ComporConEfecto : public ComporObjeto {
 public:
  void IniciarEnMundo() final { Construye(); }
  void RestaurarTrasCarga() final { Construye(); }
  void Actualizar() final;

 protected:
  explicit ComporConEfecto(TipoBicho tipo) : ComporObjeto({tipo, 0}) {}
  virtual void Construye() = 0;
  virtual void Avanza() {}

  std::optional<EfectoEscena> efecto;
};

class ComporColumnaHumo final : public ComporConEfecto {
 public:
  ComporColumnaHumo() : ComporConEfecto(TipoBicho::COLUMNAHUMO) {}

 private:
  void LeeClaves(const ElementoNotacion& definicion) override;
  void SerializaCampos(FlujoMemoria& flujo) override;
  void Construye() override;
  void Avanza() override { humo->Parametros().porTick = ritmo.Siguiente(); }

  int32_t cantidad = 0, duracion = 0, tamano = 0, radio = 0;
  bool oscuro = false;
  Vector3 posicion;
  RitmoParticulas ritmo;
  EfectoColumnaHumo* humo = nullptr;  // of the effect
};

class ComporFogata final : public ComporConEfecto {
 public:
  ComporFogata() : ComporConEfecto(TipoBicho::FOGATA) {}

 private:
  void Construye() override;
};
