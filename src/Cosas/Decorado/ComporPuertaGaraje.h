// A roller door that is a picture sliding over the background. While it is down its doorways lead nowhere.
#pragma once

#include <array>
#include <optional>
#include <string>
#include <vector>

#include "Cosas/Decorado/ComporDecorado.h"
#include "Cuerpo/Animadores/ItemEscena.h"
#include "Medios/LibreriaGrafica/BufferRaster.h"

// The door as one side of the scenario shows it.
struct CapaPuertaGaraje {
  // Down the picture: its column in the first row that it has, and its step for each row, both in 16.16.
  struct Linea {
    int64_t x = 0, paso = 0;
  };

  void Lee(const ElementoNotacion& definicion, int numero);
  bool Activa() const { return !bitmap.empty() && vista >= 0; }
  // Its bitmap, lifted by so many rows, into raster. Index 0 is transparent.
  void Reconstruye(const Grafico& grafico, const uint16_t* colores, int32_t subida);
  void Serializa(FlujoMemoria& flujo);

  std::string bitmap;
  int32_t vista = -1;
  Linea recorte;  // the frame, behind which it disappears
  Linea alias;    // from aliasFila on, what lies beyond this is half seen
  int32_t aliasFila = 0;
  BufferRaster raster;
};

struct DatosPuertaGaraje : DatosTipo {
  enum class Estado : int32_t { Subida, Bajada, Subiendo, Bajando };
  Estado estado = Estado::Subida;
};

class ComporPuertaGaraje final : public ComporDecorado<TipoBicho::PUERTA_GARAJE, DatosPuertaGaraje> {
 public:
  void IniciarEnMundo() override;
  void RestaurarTrasCarga() override { CreaGraficos(); }
  void Actualizar() override;
  void ProcesarMensaje(CodigoMensaje codigo, ParametroMensaje parametro) override;

 private:
  using Estado = DatosPuertaGaraje::Estado;

  bool Lee(const ElementoNotacion& definicion) override;
  void SerializaCampos(FlujoMemoria& flujo) override;

  bool CreaGraficos();
  void Dibuja();
  void AbrePaso(bool si);

  std::array<CapaPuertaGaraje, 2> capas;
  std::string grl;
  int32_t escenario = -1;
  Vector3 volPosIni, volPosEnd;
  float volGrosor = 0, volAltura = 0;
  int32_t posicion = 0, despMin = 0, despMax = 0;
  bool autotransfersActivos = true;
  std::vector<Sector*> sectoresAutotransfer;
  std::optional<ItemEscena> item;
};
