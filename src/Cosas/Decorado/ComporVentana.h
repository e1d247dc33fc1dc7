// A window. It fills the record by which others pass it, and may make a second window for its other face.
#pragma once

#include <optional>

#include "Cosas/Decorado/ComporDecorado.h"
#include "Cosas/Decorado/UsuariosRecientes.h"
#include "Mundo/Bicho/Transfer.h"

// It is seen and ticked only while somebody has just used it, or grenadiers have an eye on it.
class ComporVentana final : public ComporDecorado<TipoBicho::VENTANA, Transfer> {
 public:
  void IniciarEnMundo() override;
  void Actualizar() override;
  void ProcesarMensaje(CodigoMensaje codigo, ParametroMensaje parametro) override;

 private:
  // What its clone gets. Only its start needs it.
  struct Clon {
    uint16_t capacidades = 0;
    Angulo mejorAngulo = 0;
    bool anguloForzado = false, colgarGancho = false;
  };

  bool Lee(const ElementoNotacion& definicion) override;
  bool LeePaso(const ElementoNotacion& definicion);
  void Vincula() override;
  void Desvincula() override;
  void SerializaCampos(FlujoMemoria& flujo) override;

  void CreaClon(const Clon& como);
  void BuscaSueloExterior();
  Transfer::Colgadura SitioParaColgar(Angulo rumbo) const;

  std::optional<Clon> clon;
  int32_t cuentaInteresante = 0;
  UsuariosRecientes recientes{datos.usuarios};
};
