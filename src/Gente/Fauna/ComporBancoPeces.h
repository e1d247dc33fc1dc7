// A shoal: it glides round its route, flees from swimmers and comes to food. Piranhas attack instead.
#pragma once

#include <vector>

#include "Base/utils/GeneradorAleatorio.h"
#include "Base/utils/ListaCircular.h"
#include "Gente/Fauna/Cardumen.h"
#include "Mundo/Bicho/Comportamiento.h"

// It needs no motor: it moves the shoal's centre, and its entity with it.
class ComporBancoPeces final : public Comportamiento {
 public:
  enum class Estado : int32_t { Ruta, Huyendo, Comiendo, Atacando, Inicio };
  Estado GetEstado() const { return estado; }

  bool LeerDefinicion(const ElementoNotacion& definicion) override;
  bool AsignarDueno(Bicho& bicho) override;
  void IniciarEnMundo() override;
  void RestaurarTrasCarga() override { IniciarEnMundo(); }
  void Actualizar() override;
  void ProcesarMensaje(CodigoMensaje codigo, ParametroMensaje parametro) override;
  void Serializa(FlujoMemoria& flujo) override;

 private:
  enum class Movimiento : int32_t { Parado, PorLaRuta, HaciaPunto };

  // The centre glides after a mark that runs from origen to destino.
  struct Trecho {
    Vector3 origen, destino;
    float avance = 0, paso = 0, velocidad = 0;  // the first two from 0 to 1
    bool frenaAlSalir = false, frenaAlLlegar = false;
    // terminado: the mark has got to destino. alcanzado: the centre has.
    bool terminado = false, alcanzado = false;
    // It leads to a point on the way to this one.
    bool rodeoPendiente = false, frenaAlFinal = false;
    Vector3 destinoFinal;
  };

  void ConstruyeRuta();
  void RetomaRuta();
  void VeALaRuta();
  Bicho* MasCercano(bool soloDeUnBando) const;
  void MiraAmenazas();
  void Huye(const Bicho& amenaza);
  void BuscaPresa();
  void Come();
  void Ataca();
  bool TocaMirar();  // how far its feeder or its prey is
  bool ObjetivoAqui() const;
  bool LejosDelObjetivo() const;
  void VeAlObjetivo(bool frenaAlSalir);

  void IrAPunto(const Vector3& punto, float aVelocidad, bool frenaAlSalir, bool frenaAlLlegar);
  void AvanzaRuta();
  void AvanzaHaciaPunto();
  void AnimaGrupos();
  void MueveDueno();

  Nombre32 nombreRuta;
  bool piranas = false;
  int32_t numGrupos = 0, tiempoComiendo = 0;
  float velocidad = 0, velocidadHuida = 0, velocidadComiendo = 0, volumen = 0;

  Estado estado = Estado::Inicio;
  Movimiento movimiento = Movimiento::Parado;
  Vector3 centro;
  std::vector<Vector3> puntos;  // a closed polygon
  uint32_t tramoActual = 0;
  float avanceTramo = 0;
  Trecho trecho;

  Ref<Bicho> objetivo;
  bool acercandose = false, comiendo = false, enCorro = false;  // enCorro: the groups swim in circles
  int32_t cuentaComida = 0, cuentaMordisco = 0, esperaHuida = 0;
  GeneradorAleatorio generador;
  Cardumen cardumen;
};
