// A gate that slides, in one leaf or two. Only switches open and shut it.
#pragma once

#include <deque>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "Cosas/Decorado/Chispas.h"
#include "Cosas/Decorado/ComporDecorado.h"
#include "Cosas/Decorado/HojaPuerta.h"
#include "Cuerpo/Animadores/SpriteEscena.h"

struct DatosPuertaCorrediza : DatosTipo {
  bool abierta = false;  // it is open, or opening
  bool electrificable = false, electrificada = false;
};

// The way is free from the moment it starts to open until it is quite shut. It doesn't start towards ground
// on which something stands, nor while it carries current.
class ComporPuertaCorrediza final : public ComporDecorado<TipoBicho::PUERTA_CORREDIZA, DatosPuertaCorrediza> {
 public:
  void IniciarEnMundo() override;
  void RestaurarTrasCarga() override { CreaHojas(); }
  void Actualizar() override;
  void ProcesarMensaje(CodigoMensaje codigo, ParametroMensaje parametro) override;

 private:
  struct Hoja {
    // cerrada: where the leaf is while it is shut. recorrido: from there to where it is open.
    Vector3 cerrada, recorrido;
    std::unique_ptr<SpriteEscena> sprite = {};
    std::unique_ptr<CuerpoHoja> cuerpo = {};
  };
  // The sectors that the leaves cover at one end of their way, and for each where to send whoever is caught
  // there.
  struct Huella {
    void Lee(const ElementoNotacion& definicion, const std::string& sufijo);
    Sector* VecinoLibre(const Sector& sector) const;  // where people go that the mission sends nowhere
    Sector* Salida(size_t i) const;
    void Despeja() const;
    std::vector<Sector*> debajo, escape;
  };

  bool Lee(const ElementoNotacion& definicion) override;
  void SerializaCampos(FlujoMemoria& flujo) override;

  void CreaHojas();
  void ColocaHojas();
  bool Desliza(bool abre);
  void AplicaEstado();
  Huella& Destino() { return datos.abierta ? huellaAbierta : huellaCerrada; }

  Vector3 puntoA, puntoB;
  std::string animA, animB;
  Nombre32 puertaAsociada;  // a door in the gate, which is held shut while the gate is open
  int32_t velRec = 0;       // ticks from end to end
  float distRec = 0, altura = 0, grosor = 0;
  bool doble = false, enganchadas = false, moverHaciaB = false, hojasOclusoras = false;
  Huella huellaCerrada, huellaAbierta;
  std::vector<int32_t> fachadas;  // the facades that can be climbed while the gate is shut

  int32_t avance = 0;  // ticks from shut
  bool moviendo = false;
  std::deque<Hoja> hojas;
  std::optional<Chisporroteo> chispas;
};
