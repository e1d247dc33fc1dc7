// The traps that the squad sets for soldiers: the bear trap, the pit and the trip wire.
#pragma once

#include "Cosas/Armas/ComporObjeto.h"
#include "Cuerpo/Escena/Anim2D.h"
#include "Mundo/Bicho/Marcas.h"

// Kills the first soldier who steps into it while it is open.
class ComporCepo final : public ComporObjeto {
 public:
  ComporCepo() : ComporObjeto({TipoBicho::CEPO}) {}
  void ProcesarMensaje(CodigoMensaje codigo, ParametroMensaje parametro) override;

 private:
  void SerializaCampos(FlujoMemoria& flujo) override;

  bool abierto = false;
};

struct DatosFoso : DatosTipo {
  bool conVictima = false;
  bool descubierto = false;  // a soldier has found the pit
  bool temblando = false;    // the pit shakes, and so is to be seen
};

// Swallows one soldier; the pits around it shake then.
class ComporTrampaFoso final : public ComporObjeto {
 public:
  static Bicho* Excava(const Bicho& quien, const PosicionMundo& donde);

  ComporTrampaFoso()
      : ComporObjeto({.tipo = TipoBicho::TRAMPA_FOSO, .recogida = 0, .marcas = kMarcaFoso}, &datos) {}

  void IniciarEnMundo() override { dueno->PonSecuenciaSprite("SEMITAPADO"); }
  void Actualizar() override;
  void ProcesarMensaje(CodigoMensaje codigo, ParametroMensaje parametro) override;

 private:
  void SerializaCampos(FlujoMemoria& flujo) override;
  bool Usado() const { return datos.conVictima || datos.descubierto; }
  void Traga(Bicho& victima);
  void Tiembla();

  DatosFoso datos;
  int32_t cuentaAtras = 0;  // how long it still shakes
  std::unique_ptr<Anim2D> polvo;
};

struct DatosTrampaCable : DatosTipo {
  bool Admite(const Bicho& quien) const {
    return tendido && !explosivo && (!encargado || encargado == &quien);
  }

  bool tendido = false;
  Ref<Bicho> explosivo, encargado;  // who is at work on it
  Ref<Bicho> tendedor;              // is told when the wire is taken down
};

// The message TENSA_CABLE carries a const one, and CLAVA_PIQUETA a const PosicionMundo.
struct TramoCable {
  PosicionMundo desde, hasta;
};

// Whoever isn't of the squad trips over it, and sets off what is tied to it.
class ComporTrampaCable final : public ComporObjeto {
 public:
  ComporTrampaCable() : ComporObjeto({TipoBicho::TRAMPACABLE}, &datos) {}

  void QuitarDueno() override;
  void Actualizar() override;
  void ProcesarMensaje(CodigoMensaje codigo, ParametroMensaje parametro) override;

 private:
  void SerializaCampos(FlujoMemoria& flujo) override;
  void Tensa(const TramoCable& tramo);
  void Clava(size_t cual, const PosicionMundo& donde);
  void Engancha(Bicho& explosivo);
  Bicho* SueltaExplosivo();
  void Salta(const Bicho* quien);
  void PideRecoger();
  void Recoge();

  DatosTrampaCable datos;
  std::array<std::unique_ptr<Anim2D>, 2> piquetas;
  int32_t cuerda = 0;  // its key, while it is stretched
  bool porRecoger = false;
};
