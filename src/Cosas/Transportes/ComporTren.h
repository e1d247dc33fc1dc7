// A train that runs through the scene in a straight line when the mission sends for it.
#pragma once

#include <vector>

#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Bicho/Comportamiento.h"

class ComporMaquinaTren final : public Comportamiento {
 public:
  bool LeerDefinicion(const ElementoNotacion& definicion) override;
  void QuitarDueno() override;
  void IniciarEnMundo() override;
  void Actualizar() override;
  void ProcesarMensaje(CodigoMensaje codigo, ParametroMensaje parametro) override;
  void Serializa(FlujoMemoria& flujo) override;

 private:
  struct Vagon {
    Nombre32 token;
    int32_t desfase = 0;  // how far ahead of the engine the carriage is
    Ref<Bicho> bicho;
  };

  Vector3 Direccion() const;
  const Vector3& Cola() const;
  void Mueve(Bicho& coche, const Vector3& punto) const;
  void Sale();
  void Corre();
  void Llega();
  void Humea();

  Vector3 inicio, fin;
  float velocidad = 0, distanciaPitido = 0;
  std::vector<Vagon> vagones;
  EventoMision eventoSalida{};
  bool salidaPedida = false, corriendo = false, haPitado = false;
  int32_t ticksHumo = 0;  // since the last puff
  uint32_t sonidoMaquina = 0, sonidoCola = 0;
};

// Its engine moves it.
class ComporVagonTren final : public Comportamiento {};
