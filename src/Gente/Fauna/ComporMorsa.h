// A walrus: it charges whoever comes into its sight, roars and bites, and goes back to its place.
#pragma once

#include "Gente/Fauna/ComporAnfibio.h"
#include "Gente/Fauna/MemoriaPresas.h"

class ComporMorsa final : public ComporAnfibio {
 public:
  enum class Estado : int32_t { Inicio, Reposo, Patrulla, Persecucion, Perdida, Ataque, Alerta, Vuelta };
  Estado GetEstado() const { return estado; }

  ComporMorsa() : ComporAnfibio(TipoBicho::MORSA) {}

  bool LeerDefinicion(const ElementoNotacion& definicion) override;
  bool AsignarDueno(Bicho& bicho) override;
  void IniciarEnMundo() override;
  void Actualizar() override;
  void ProcesarMensaje(CodigoMensaje codigo, ParametroMensaje parametro) override;

 private:
  void SerializaCampos(FlujoMemoria& flujo) override;

  void EligePresa();
  void Paso();
  bool AtiendeAvisos(bool tambienPresas);  // true when it has gone on to another state
  void SiguePersiguiendo();
  void SigueAtacando();
  void SetEstado(Estado nuevo);
  Estado Rutina() const { return recorrido.TieneRuta() ? Estado::Patrulla : Estado::Reposo; }
  void VeAPorPresa();    // goes after its prey, or gives it up
  void VuelveALoSuyo();  // goes back to its route or its place
  void MiraPresa();

  Estado estado = Estado::Inicio;
  bool presaNueva = false, presaMovida = false, golpeada = false;
  int32_t temporizador = 0;
  PosicionMundo posPresa, posImpacto;
  Ref<Bicho> presa;
  MemoriaPresas memoria;
};
