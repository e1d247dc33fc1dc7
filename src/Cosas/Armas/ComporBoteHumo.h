// A smoke canister that has been thrown: it rolls on, and leaves behind it a screen that nobody sees through.
#pragma once

#include <list>

#include "Cosas/Armas/ComporObjeto.h"
#include "Mundo/Suelo/VolumenEspecial.h"

// The message LANZA_BOTE_HUMO carries a const one.
struct TiroBoteHumo {
  PosicionMundo lugar;
  Angulo rumbo = 0;
};

class ComporBoteHumo final : public ComporObjeto {
 public:
  static Bicho& CreaBoteHumo(const TiroBoteHumo& tiro);  // makes a canister in the world that is on its way

  ComporBoteHumo() : ComporObjeto({TipoBicho::BOTEHUMO, 0}) {}
  void InicializaSinDefinicion();  // for a canister that is thrown: one from a definition has no smoke in it

  void IniciarEnMundo() override { dueno->SetVisible(false); }
  void Actualizar() override;
  void ProcesarMensaje(CodigoMensaje codigo, ParametroMensaje parametro) override;

 private:
  enum class Estado : int32_t { Quieto, Lanzado, Rodando, Cayendo, Parado };

  // Is in the world as long as it lives.
  struct Nube : VolumenEspecial {
    Nube();
    ~Nube();
    Nube(const Nube&) = delete;
    Nube& operator=(const Nube&) = delete;
  };

  void SerializaCampos(FlujoMemoria& flujo) override;
  void Mueve();
  void Pasa(Estado nuevo);
  Vector3 Candidato();
  void Rueda();
  void Cae();
  void EmpiezaARodar();
  void NuevaNube();
  void EstiraNube();
  void Humea(const Vector3& desde, int32_t tamano);

  Estado estado = Estado::Quieto;
  std::optional<TiroBoteHumo> tiro;  // until its smoke is out
  PosicionMundo lugar;
  Vector3 avance;
  uint32_t ticks = 0, ticksHumo = 0, duracion = 0;  // the first are those in its state
  float paso = 0, recorrido = 0, caida = 0;
  std::list<Nube> nubes;
};
