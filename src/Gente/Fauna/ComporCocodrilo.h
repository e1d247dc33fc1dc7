// A crocodile: it stalks people of both sides, kills with one bite, and keeps clear of horses and elephants.
#pragma once

#include "Gente/Fauna/ComporAnfibio.h"
#include "Gente/Fauna/MemoriaPresas.h"

class ComporCocodrilo final : public ComporAnfibio {
 public:
  enum class Estado : int32_t {
    Inicio,
    Patrulla,
    Acecho,
    Acometida,
    Mordisco,
    Apartandose,
    Espera,
    Investiga
  };
  Estado GetEstado() const { return estado; }

  ComporCocodrilo() : ComporAnfibio(TipoBicho::COCODRILO) {}

  bool AsignarDueno(Bicho& bicho) override;
  void Actualizar() override;
  void ProcesarMensaje(CodigoMensaje codigo, ParametroMensaje parametro) override;

 private:
  void SerializaCampos(FlujoMemoria& flujo) override;

  void Percibe();
  void Paso();
  void SigueAcometiendo();
  void VuelvePatrulla();
  void SeAcerca(Estado como);  // Acecho or Acometida
  bool VeJuntoABuzo(const Marcha& marcha);
  void Muerde();
  void SeAparta(const Vector3& montura);
  void Investiga();

  Estado estado = Estado::Inicio;
  int32_t temporizador = 0;
  Ref<Bicho> presa;
  PosicionMundo posPresaVista;  // where the prey was when it was chosen, a diver when it last made for him
  PosicionMundo posObjetivo;    // where the prey was last, or a hit came from
  MemoriaPresas memoria;
};
