// Does again, frame by frame, what GrabadorInput wrote down, and shows the pictures that go with it.
#pragma once

#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "Base/Plataforma/Ventana.h"
#include "Base/utils/Fichero.h"
#include "Medios/Input/AjustesRolling.h"
#include "Medios/Input/EstadoBotones.h"
#include "Medios/LibreriaGrafica/LibreriaGrafica.h"

class AreaDibujo;
class ElementoNotacion;
class LineaRolling;

class ReproductorInput {
 public:
  // A recording in OUTPUT, with the cues of the .CSA file beside it; conTraza keeps OUTPUT\DebugInfo.Ply.
  // Null, and reported, when it can't be shown.
  static std::unique_ptr<ReproductorInput> Abre(std::string_view nombre, bool conTraza);
  // The bare input, from any file. Null when that has no head.
  static std::unique_ptr<ReproductorInput> Lee(std::unique_ptr<Fichero> fichero);

  const AjustesRolling& Ajustes() const { return ajustes; }

  struct Entrada {
    EstadoBotones estado;
    std::optional<plataforma::Movimiento> movimiento;
    std::vector<EventoInput> eventos;
  };
  Entrada Frame(std::optional<int> tick);  // the running mission's, by which the cues go

  void Termina() { terminado = true; }  // before its file does
  bool Acabado() const;                 // it ended a moment ago, and should go
  int Frames() const { return frames; }

  void Pinta(const AreaDibujo& area);  // once a drawn frame

  bool ConTraza() const { return traza && !terminado; }
  void Traza(std::string_view texto);

 private:
  struct Rotulo {
    std::string nombre;
    PuntoEntero2 donde;
    int frames = 0;
  };
  struct Senal {
    int tick;
    std::string tipo;
    Rotulo rotulo;
  };

  ReproductorInput() = default;
  void LeeSenales(const ElementoNotacion& lista);
  void PasoSenal(std::optional<int> tick);
  void Avanza(std::optional<int> tick, Entrada& entrada);
  bool Interpreta(const LineaRolling& linea, Entrada& entrada);  // false: the line ends the frame

  std::unique_ptr<Fichero> fichero, traza;
  AjustesRolling ajustes;
  EstadoBotones estado;  // of the next frame
  int frames = 0, esperas = 0, framesTrasFin = 0;
  bool terminado = false;

  LibreriaGrafica libreria;
  Rotulo rotulo;
  std::vector<Senal> senales;
  size_t siguienteSenal = 0;
};
