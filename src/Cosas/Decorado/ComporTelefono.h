// One of a pair of telephones: a call from it makes the other ring, and may send away whoever answers.
#pragma once

#include "Cosas/Decorado/ComporDecorado.h"
#include "Mundo/Bicho/Avisos/Drama.h"
#include "Mundo/Bicho/Marcas.h"

// With TELEFONO_USA, const: he calls, or answers it if it rings.
struct Llamada {
  Bicho& quien;
  bool buena;  // it has the password
};

struct DatosTelefono : DatosTipo {
  bool ocupado = false, sonandoAhora = false;
  Ref<Bicho> hermano;
  VistaDramatica vistaDramatica;  // how the telephone is seen by whoever calls it
};

class ComporTelefono final : public ComporDecorado<TipoBicho::TELEFONO, DatosTelefono> {
 public:
  void IniciarEnMundo() override;
  void Actualizar() override;
  void ProcesarMensaje(CodigoMensaje codigo, ParametroMensaje parametro) override;

 private:
  enum class Estado : int32_t { Libre, Llamando, Sonando, Contestado };

  bool Lee(const ElementoNotacion& definicion) override;
  void Vincula() override { dueno->clasesUso |= kUsoTelefono; }
  void SerializaCampos(FlujoMemoria& flujo) override;

  void Usa(const Llamada& llamada);
  void Pasa(Estado nuevo, int32_t ticks);
  void Termina();

  Estado estado = Estado::Libre;
  bool buena = false;
  int32_t cuenta = 0;
  Nombre32 tokenHermano, tokenLlamado;
  Ref<Bicho> llamante, llamado;
  PosicionMundo posMandar;
  int32_t tiempoLlamadaBuena = 0, tiempoLlamadaErronea = 0, tiempoSonando = 0, tiempoHastaCoger = 0;
  EventoMision eventoLlamadaBuena{};
  uint32_t sonido = 0;
};
