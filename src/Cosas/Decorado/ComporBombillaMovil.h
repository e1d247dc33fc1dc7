// A searchlight: it sweeps its route until the soldier who mans it points it at somebody.
#pragma once

#include <memory>

#include "Cosas/Decorado/ComporDecorado.h"
#include "Cosas/Decorado/RutaFoco.h"
#include "Cuerpo/Animadores/SpriteEscena.h"
#include "Cuerpo/Sentidos/FuenteLuz.h"
#include "Mundo/Bicho/ReferenciaPosicionBicho.h"

// FOCO_APUNTA comes with a const ReferenciaPosicionBicho.
class ComporBombillaMovil final : public ComporDecorado<TipoBicho::NULO> {
 public:
  const Vector3& GetMira() const { return mira; }  // the middle of what it lights

  void IniciarEnMundo() override;
  void Actualizar() override;
  void ProcesarMensaje(CodigoMensaje codigo, ParametroMensaje parametro) override;

 private:
  enum class Estado : int32_t { Barriendo, Yendo, Siguiendo, Esperando, Volviendo };

  bool Lee(const ElementoNotacion& definicion) override;
  void Vincula() override;
  void Desvincula() override;
  void SerializaCampos(FlujoMemoria& flujo) override;

  void Alumbra(bool si);
  Vector3 EnLaRuta() const;
  bool HayObjetivo() const;
  bool LoTiene() const;  // in its light, and can follow him
  // Moves the light towards meta, and answers how far that was.
  float Acerca(const Vector3& meta, std::string_view avance);
  void Persigue();
  void Orienta();

  Estado estado = Estado::Barriendo;
  int32_t espera = 0;
  RutaFoco ruta;
  Vector3 mira, puntoRuta;
  float radioLuz = 0, velocidadZ = 0;
  bool rompible = false, rota = false;
  ReferenciaPosicionBicho objetivo;
  Ref<FuenteLuz> foco;  // the world's
  std::unique_ptr<SpriteEscena> brillo;
};
