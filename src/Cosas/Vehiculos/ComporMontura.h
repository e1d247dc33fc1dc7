// The animals that the squad rides: the elephant, which is sent to points too and swims, and the horse.
#pragma once

#include <memory>

#include "Cosas/Armas/ReceptorImpactos.h"
#include "Cosas/Vehiculos/DescriptorVehiculo.h"
#include "Cuerpo/Habitaculos/PasajerosVehiculo.h"
#include "Mundo/Bicho/Comportamiento.h"
#include "Mundo/Bicho/PeticionesAnimacion.h"

enum class TipoMontura : int32_t { Elefante, Caballo };

struct DatosMontura : DatosConducible {
  TipoMontura tipoMontura = TipoMontura::Elefante;
};

// Its riders are kept at its own place and heading; their animations put them on its back.
class ComporMontura : public Comportamiento {
 public:
  bool LeerDefinicion(const ElementoNotacion& definicion) override;
  bool AsignarDueno(Bicho& bicho) override;  // refuses one without a cabin
  void QuitarDueno() override;
  void IniciarEnMundo() override;
  void Actualizar() override;
  void ProcesarMensaje(CodigoMensaje codigo, ParametroMensaje parametro) override;
  void Serializa(FlujoMemoria& flujo) override;

 protected:
  explicit ComporMontura(TipoMontura tipo) { datos.tipoMontura = tipo; }

  // These two are only called for a living animal with a motor.
  virtual void Anima() = 0;  // once a tick
  virtual void ConduceSegunTeclado(const TeclasVehiculo& teclas) = 0;

  void PideAvance(AvanceAnimal avance) const;  // asks for a gait, and ends a turn on the spot
  void PideQuieto(QuietoAnimal quieto) const;
  void Destella(bool si) const;  // as it stands idle
  void SeMueve();
  bool HaFrenado(float velocidad);  // true once, when its movement has ended and it is as slow as that

  DatosMontura datos;
  PasajerosVehiculo pasajeros;
  bool activo = false, ocupado = false, frenando = false;

 private:
  bool LeeGestorAnim(const ElementoNotacion& definicion);
  void RecibeImpacto(const Golpe& golpe);

  std::unique_ptr<ReceptorImpactos> receptor;
  float velMarchaAtras = 0, velNormal = 0;
  Angulo giro = 0;
};

class ComporElefante final : public ComporMontura {
 public:
  ComporElefante() : ComporMontura(TipoMontura::Elefante) {}

  void IniciarEnMundo() override;
  void ProcesarMensaje(CodigoMensaje codigo, ParametroMensaje parametro) override;
  void Serializa(FlujoMemoria& flujo) override;

 private:
  void Anima() override;
  void ConduceSegunTeclado(const TeclasVehiculo& teclas) override;

  bool Nada() const { return dueno->estadoFisico == EstadoFisico::Nadando; }
  void Avanza(AvanceAnimal enTierra);
  void Reposa();
  void AjustaAltura();
  void ConduceAPunto(const PosicionMundo& lugar);

  bool destelloPendiente = false;
  bool bajado = false;  // the animal is in the water
  float alturaColision = 70;
};

class ComporCaballo final : public ComporMontura {
 public:
  ComporCaballo() : ComporMontura(TipoMontura::Caballo) { datos.admitePunto = false; }

 private:
  void Anima() override;
  void ConduceSegunTeclado(const TeclasVehiculo& teclas) override;
};
