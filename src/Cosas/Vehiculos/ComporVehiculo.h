// What all vehicles do alike: take a driver's orders, carry passengers, run an engine, and be destroyed.
#pragma once

#include <array>
#include <memory>
#include <vector>

#include "Cosas/Armas/ReceptorImpactos.h"
#include "Cosas/Vehiculos/DescriptorVehiculo.h"
#include "Cosas/Vehiculos/GestorPasajeros.h"
#include "Mundo/Bicho/Comportamiento.h"
#include "Mundo/Suelo/PosicionMundo.h"

// A subclass brings the manager that poses its model, and says what is left of it once it is destroyed.
class ComporVehiculo : public Comportamiento {
 public:
  bool LeerDefinicion(const ElementoNotacion& definicion) override;
  bool AsignarDueno(Bicho& bicho) override;  // refuses one without a cabin
  void QuitarDueno() override;
  void IniciarEnMundo() override;
  void Actualizar() override;
  void ProcesarMensaje(CodigoMensaje codigo, ParametroMensaje parametro) override;
  void Serializa(FlujoMemoria& flujo) override;

  const GestorEstadosVehiculo& Estados() const { return estados; }
  float Entereza() const { return receptor ? receptor->Entereza() : 1; }
  static uint32_t Controles(const TeclasVehiculo& teclas);  // for the motor, without the gears

 protected:
  virtual AnimacionesVehiculo& Animaciones() = 0;

  virtual bool Anda() const { return true; }  // whether it drives, and so needs speeds in its definition

  // --- The tick, in this order ---
  virtual void SigueAlMotor();         // its engine and its driver do as the motor does
  virtual bool Parado() const;         // its engine may drop to idle
  virtual void ActualizaPropio() {}    // while it lives
  virtual void ActualizaRestos() = 0;  // once it is destroyed
  virtual bool EstaEnReposo();         // its picture may be kept

  // --- Messages, while it lives ---
  virtual void RecibeImpacto(const Golpe& golpe);
  virtual void Destruye();
  virtual EstadoVehiculo EstadoDeRestos() const { return ST_INACTIVO; }
  virtual void ConduceAPunto(const DestinoVehiculo& destino);
  virtual void DejaDeConducir();
  virtual void SigueRuta(MarchaRuta marcha);
  virtual void ConduceSegunTeclado(const TeclasVehiculo& teclas);
  // Asks the engine for the gear that the keys ask for.
  virtual void PideMarcha(const TeclasVehiculo& teclas);

  void PideMarchaEnseguida(const TeclasVehiculo& teclas);  // changes gear at once: only slowing down waits
  void AnimaConductor(bool atras, float ritmo = 1) const;
  bool CaeDentro(const Vector3& punto) const;  // whether the point lies within the vehicle's outline
  bool Obedece() const;  // not while somebody climbs in or out, nor while its engine dies
  // Whether it has shot past its point. It then goes on to the next, or back to the last.
  virtual bool SePasa() const { return false; }
  void AplicaTeclas(const TeclasVehiculo& teclas);
  EstadoVehiculo EstadoDeNivel() const { return static_cast<EstadoVehiculo>(ST_MOVIENDOSE + nivel); }
  bool AnotaReduccion(const TeclasVehiculo& teclas);  // true when the key of the gear that it is in is up

  DescriptorVehiculo descriptor;
  GestorEstadosVehiculo estados;
  GestorPasajeros pasajeros;
  std::unique_ptr<ReceptorImpactos> receptor;
  DibujoQuieto dibujo;

  Angulo giroTeclado = 0;
  int32_t nivel = 0;                   // the level of speed asked for last
  std::array<float, 3> velocidades{};  // by level
  bool vivo = false, marchaAtras = false, railes = false;
  EstadoVehiculo estadoEnPausa = ST_INACTIVO;
  bool atrasEnPausa = false;

  // A change of gear by the keys waits, so that a short tap isn't heard.
  struct Peticion {
    int32_t espera = 0, ticks = 0;
    bool pendiente = false, aNormal = false;
  } peticion;

 private:
  void Enlaza();
  void Conduce(CodigoMensaje codigo, ParametroMensaje parametro);
  void VeAlPrimero();  // to the next point of its way, if it has one
  void SigueManiobra();

  std::vector<PosicionMundo> maniobra;  // the points still to drive to, first the one it is on its way to
  bool comienzaArrancado = false;
};
