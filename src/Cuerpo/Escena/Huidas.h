// The closing sequences of two missions: a seaplane runs off across the water, an iced-in plane starts up.
#pragma once

#include <array>
#include <memory>
#include <span>

#include "Cuerpo/Animadores/SpriteEscena.h"
#include "Mundo/ObjetoEspecial.h"

// A mission's mode makes one, keeps its id, and arms it. It tells the mission "CHAC" when it is done.
class SecuenciaHuida : public ObjetoEspecial {
 public:
  void Arma() { armado = true; }

 protected:
  enum class Estado : int32_t { Esperando, Arrancando, EnMarcha, Hecho };

  struct Helice {
    bool Acelera(int32_t escenario, float tope);  // once a tick; true when it is up to that speed
    void Gira() const;
    void Serializa(FlujoMemoria& flujo);

    float velocidad = 0;  // frames a tick
    int32_t retardo = 0;
    bool arrancada = false;
    Vector3 posicion;
    std::unique_ptr<SpriteEscena> sprite;
  };

  bool Prepara();  // false when the mission has no scenario for it
  // Here and below a picture that is missing is reported and left out: the sequence runs without it.
  void CreaHelices(std::span<Helice> helices, std::span<const Vector3> donde, std::string_view fichero,
                   std::string_view semilla, Angulo rumbo) const;
  void SerializaComun(FlujoMemoria& flujo, std::span<Helice> helices);

  int32_t escenario = -1, cuentaAtras = 0;
  bool armado = false;
  Estado estado = Estado::Esperando;
};

class HuidaHidroavion final : public SecuenciaHuida {
 public:
  bool Inicia(int32_t ticksRetroceder);  // for so long it runs

  void Actualiza() override;
  bool HaTerminado() const override { return estado == Estado::Hecho; }
  void Serializa(FlujoMemoria& flujo) override;

 private:
  void CreaSprites();
  void Coloca(const Vector3& avance);
  void Suena();

  std::array<Helice, 4> helices;
  std::array<std::unique_ptr<SpriteEscena>, 3> piezas;  // body, wing, shadow
  Vector3 posicion{742, 2200, 0};
  float aceleracion = 0;
  int32_t ticksArrancado = 0;
  uint32_t sonidoMotor = 0;
};

// It stays in the picture when it is done, and goes on telling the mission so on every tick.
class AvionetaHielo final : public SecuenciaHuida {
 public:
  void Activa() override { Prepara(); }
  void Actualiza() override;
  void Serializa(FlujoMemoria& flujo) override { SerializaComun(flujo, {&helice, 1}); }

 private:
  Helice helice;
};
