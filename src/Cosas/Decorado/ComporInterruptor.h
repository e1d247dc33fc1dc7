// A wheel, a lever or a switch, and all that is wired to it.
#pragma once

#include <string_view>
#include <vector>

#include "Cosas/Decorado/ComporDecorado.h"
#include "Mundo/Bicho/DatosInterruptor.h"

class Cable;

// Messages only ask; it serves one request in each of its ticks. When it is thrown and nothing that is wired
// to it takes notice, it stays as it was.
class ComporInterruptor final : public ComporDecorado<TipoBicho::INTERRUPTOR, DatosInterruptor> {
 public:
  static uint32_t TipoPorNombre(std::string_view nombre);  // in any letter case; kNulo when unknown

  void IniciarEnMundo() override;
  void Actualizar() override;
  void ProcesarMensaje(CodigoMensaje codigo, ParametroMensaje parametro) override;

 private:
  // Named by its definition, and found when the world starts.
  struct Conexion {
    void Lee(const ElementoNotacion* lista);
    void Resuelve();
    std::vector<Nombre32> nombres;
    std::vector<Ref<Bicho>> bichos;
  };

  bool Lee(const ElementoNotacion& definicion) override;
  void Vincula() override;
  void SerializaCampos(FlujoMemoria& flujo) override;

  void Acciona();
  void Pasa(bool encendido);

  Conexion activables, electrificados, hermanos;
  std::vector<Cable*> cables;
  std::vector<EventoMision> eventosActivadores, eventosDesactivadores;
  EventoMision eventoAlActivarse{}, eventoAlDesactivarse{};
  bool pideCambio = false, pideEncendido = false, pideApagado = false;
};
