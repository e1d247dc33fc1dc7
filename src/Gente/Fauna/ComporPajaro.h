// A bird: it flies round its route for ever, perches where that has a wait, and takes fright at loud noises.
#pragma once

#include <vector>

#include "Mundo/Bicho/Comportamiento.h"
#include "Mundo/Suelo/PosicionMundo.h"

// It needs no motor, and nothing hurts it. With a second route, a fright can make it change over.
class ComporPajaro final : public Comportamiento {
 public:
  enum class Estado : int32_t { Inicio, Posado, Volando, Posandose };
  Estado GetEstado() const { return estado; }

  bool LeerDefinicion(const ElementoNotacion& definicion) override;
  bool AsignarDueno(Bicho& bicho) override;
  void IniciarEnMundo() override;
  void Actualizar() override;
  void ProcesarMensaje(CodigoMensaje codigo, ParametroMensaje parametro) override;
  void Serializa(FlujoMemoria& flujo) override;

 private:
  struct PuntoVuelo {
    Vector3 punto;
    int32_t espera = 0;     // ticks to sit there
    EventoMision evento{};  // the event that it raises on getting there
  };
  struct FilaVuelo {
    std::vector<PuntoVuelo> puntos;  // a ring, never empty
    uint32_t indice = 0;             // the point to which it flies
    bool adelante = true;
  };
  enum class Fase : int32_t { Llegado, Cerca, Lejos };

  void Inicializa();
  bool ConstruyeFila(const Nombre32& nombre);
  void Vuela();
  void Llega();
  void AvanzaFila();
  void PonRumbo(float aVelocidad);
  bool MiraAmenaza();
  void DaLaVuelta();
  void Posado();
  void GiraEnSitio();
  void CambiaEstado(Estado nuevo);
  void ColocaDueno();
  void EligeAnimacion();
  bool CambiaDeFila() const { return cambioRutaPendiente || enTransito; }

  Nombre32 nombreRuta, nombreRuta2;
  float velocidad = 0, velocidadHuida = 0;
  bool gorrion = false;  // hops while it sits, and never glides
  EventoMision eventoDestruccion{};

  Estado estado = Estado::Inicio, estadoAnterior = Estado::Inicio;
  std::vector<FilaVuelo> filas;
  uint32_t filaActual = 0;
  bool cambioRutaPendiente = false;  // at its row's first point
  bool enTransito = false;           // it flies from its own row's first point to the other row's

  PuntoVuelo posicion, objetivo;  // the first has the wait of the last point reached
  Vector3 paso{0.5f, 0.5f, 0.5f};
  Angulo angulo = 0, anguloObjetivo = 0;
  Fase fase = Fase::Lejos;
  float distanciaAnterior = 0;

  bool alarmado = false, alarmadoAntes = false;  // alarmado: it has been frightened since the last point
  float distAmenaza = 0;                         // from its target, squared
  int32_t esperaSusto = 0, cuentaAnim = 0;

  int32_t ticksPosado = 0, balanceGiro = 0;
  bool saltando = false, posadoAntes = true;
};
