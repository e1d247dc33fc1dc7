// Everything that is climbed like a ladder: one that stands between two floors, a hatch, one that unrolls by
// itself, and the rope ladders and knotted sheets that characters carry and hang up.
#pragma once

#include <memory>

#include "Cosas/Decorado/ComporDecorado.h"
#include "Mundo/Bicho/DatosEscala.h"
#include "Mundo/Suelo/Volumen.h"

struct PuntoEnBorde;
struct Transfer;

// It finds where climbers stand and tells the routes of itself; the climbing is their motors' business.
class ComporEscala final : public ComporDecorado<TipoBicho::ESCALA, DatosEscala> {
 public:
  void IniciarEnMundo() override;
  void Actualizar() override;
  void ProcesarMensaje(CodigoMensaje codigo, ParametroMensaje parametro) override;
  std::optional<std::string> TextoContador() const override;

 private:
  enum class Estado : int32_t { Quieta, Recogiendo, Desplegando, RecogiendoSola, DesplegandoSola };

  bool Lee(const ElementoNotacion& definicion) override;
  void Vincula() override;
  void Desvincula() override;
  void SerializaCampos(FlujoMemoria& flujo) override;

  // --- Where it stands (ComporEscalaLugar.cpp) ---
  void SituaEscotilla();
  bool SituaFija();
  void SituaEntreSuelos();
  void SacaCimaAlSuelo();
  void CuelgaDeVentana(Bicho& ventana);
  void MideSabana();
  void ColocaZona();
  void CreaAcceso(bool subida);
  void Registra();

  // --- Rolling it out and up ---
  Transfer* VentanaDeLaQueCuelga() const;
  void MuestraRecogida();
  void MuestraEnLoAlto();
  void OrdenaDibujo();
  void Despliega(Estado como, Bicho* quien);
  void Recoge(Estado como, Bicho* quien);
  int32_t FramesDeDespliegue() const;
  void QuedaDesplegada();
  void QuedaRecogida();
  void DespideActor();
  void SueltaAnimacion();
  void Cancela();
  void QuedaEnCama();
  void SaleDeCama();

  bool activada = true;
  Vector3 puntoBajo, puntoAlto;
  // Where its ends are pointed at, until its markers take these over.
  std::unique_ptr<Volumen> zonaSubida, zonaBajada;

  Estado estado = Estado::Quieta;
  Ref<Bicho> actor;  // who waits for FIN_ESCALA
  int32_t numFrames = 0, cuentaFrames = 0;
};

// Marks the place that one end of a ladder leads to, and from which it can be taken.
class ComporAccesoEscala final : public ComporDecorado<TipoBicho::ACCESOESCALA, DatosAccesoEscala> {
 public:
  void Inicia(const DatosAccesoEscala& acceso) {
    Activar();
    datos = acceso;
  }

 private:
  void Vincula() override;
  void Desvincula() override;
  void SerializaCampos(FlujoMemoria& flujo) override;
};
