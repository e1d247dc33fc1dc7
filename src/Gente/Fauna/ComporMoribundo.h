// A dying man: he moans until somebody of the squad comes to him, and leaves that one his dog.
#pragma once

#include "Base/utils/ListaCircular.h"
#include "Mundo/Bicho/Comportamiento.h"
#include "Mundo/Bicho/NombresAnimacion.h"

class ComporMoribundo final : public Comportamiento {
 public:
  bool LeerDefinicion(const ElementoNotacion& definicion) override;
  bool AsignarDueno(Bicho& bicho) override;
  void IniciarEnMundo() override;
  void Actualizar() override;
  void ProcesarMensaje(CodigoMensaje codigo, ParametroMensaje parametro) override;
  void Serializa(FlujoMemoria& flujo) override;

 private:
  static constexpr int32_t kBuclesPorFase = 2;

  void EmpiezaBucle();
  void FinDeBucle();

  // evento: he raises it. eventoAparecer: until it comes he stays unseen.
  EventoMision evento{}, eventoAparecer{};
  bool suscrito = false, inquieto = false, muerto = false;
  int32_t bucles = kBuclesPorFase, frames = 0;
  uint32_t quejido = 0;  // the moan that comes next
  Ref<Bicho> perro;
};
