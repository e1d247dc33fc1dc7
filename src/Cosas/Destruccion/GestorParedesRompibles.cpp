#include "Cosas/Destruccion/GestorParedesRompibles.h"

#include <algorithm>
#include <array>
#include <cmath>

#include "Base/utils/Distancia.h"
#include "Base/utils/Informe.h"
#include "Base/utils/SerializaIndice.h"
#include "Base/utils/SerializaPartes.h"
#include "Cuerpo/Animadores/Aspectos.h"
#include "Cuerpo/Animadores/Listas.h"
#include "Mundo/Mundo.h"
#include "Mundo/Suelo/Escenario.h"
#include "Mundo/Suelo/Geometria.h"

namespace {

struct FilaParedRota {
  // Two holes keep the root of the sum of these apart.
  float AlcanceCuadrado() const { return semiancho * semiancho + fondo * fondo - 4 * solape * solape; }

  int32_t aspecto;
  float semiancho, fondo, altura, solape;
};
constexpr auto TablaParedRota = std::to_array<FilaParedRota>({
    // the looks ParedRota_LN, _LB, _PU, _PD and _BM
    {46, 50, 5, 120, 9},
    {47, 50, 5, 120, 9},
    {48, 50, 5, 80, 6},
    {49, 70, 5, 90, 7},
    {50, 45, 5, 80, 6},
    {kSinAspecto, 50, 5, 120, 12},  // and any other
});

const FilaParedRota& Fila(int32_t aspecto) {
  return *std::ranges::find(TablaParedRota.begin(), TablaParedRota.end() - 1, aspecto,
                            &FilaParedRota::aspecto);
}

std::unique_ptr<AnimadorSimple> CreaAnimador(const GestorParedesRompibles::PiezaParedRota& pieza) {
  constexpr float kEnterrada = 5;
  const FilaParedRota& fila = Fila(pieza.aspecto);
  const float w = fila.semiancho;
  const std::array<Punto2, 4> planta{{{-w, 0}, {-w, -fila.fondo}, {w, -fila.fondo}, {w, 0}}};
  auto animador = std::make_unique<AnimadorSimple>();
  if (!animador->InicializaConTraducciones(pieza.escenario, "PARED_ROTA.ANI", planta, fila.altura / 2, true))
    return nullptr;
  const Escenario* escenario = mundo->GetEscenario(pieza.escenario);
  const Sector* sector = escenario ? escenario->GetSectorBajoPunto(pieza.centro) : nullptr;
  animador->SetSombraApagada(sector && sector->Es(Sector::kSombra));
  animador->PonAspecto(pieza.aspecto, true);
  const Punto2 lado = geometria::Direccion(pieza.angulo) * w;
  animador->PonCuadrilatero({-lado.x, -lado.y, -kEnterrada}, {lado.x, lado.y, -kEnterrada},
                            fila.altura + kEnterrada);
  return animador;
}

}  // namespace

void GestorParedesRompibles::Lee(const ElementoNotacion& lista) {
  for (const ElementoNotacion* e : ElementosDe(&lista)) {
    const std::string nombre = e->GetCadena("ASPECTO");
    const int32_t aspecto = IdAspecto(nombre);
    AvisaSiFalta(IgualSinCaja(NombreAspecto(aspecto), nombre), "LINEAS_PAREDES_ROMPIBLES", "ASPECTO", nombre);
    lineas.push_back({mundo->IndiceEscenario(e->GetCadena("ESCENARIO")), aspecto, e->GetVector3("POS_INI"),
                      e->GetVector3("POS_END"), e->GetReal("ALTURA", 30)});
  }
}

void GestorParedesRompibles::AplicaExplosion(const OndaExpansiva& onda) {
  const float z = onda.lugar.punto.z;
  for (const LineaParedRompible& linea : lineas)
    if (linea.escenario == onda.lugar.sector->escenario->indice &&
        z > linea.inicio.z - onda.fila.semialtura && z < linea.inicio.z + linea.altura)
      Rompe(linea, onda);
}

// The hole is as near to the blast as it can be while it lies wholly on the line.
void GestorParedesRompibles::Rompe(const LineaParedRompible& linea, const OndaExpansiva& onda) {
  constexpr float kMasAlla = 15;
  const Vector3 d = linea.fin - linea.inicio, r = onda.lugar.punto - linea.inicio;
  const float largo = Longitud(EnPlanta(d)), w = Fila(linea.aspecto).semiancho;
  if (largo == 0) return;
  const float aLoLargo = (d.x * r.x + d.y * r.y) / largo, alLado = (d.x * r.y - d.y * r.x) / largo;
  if (aLoLargo <= -kMasAlla || aLoLargo >= largo + kMasAlla || std::abs(alLado) >= onda.radio) return;
  const float tocado = std::clamp(aLoLargo, 0.0f, largo);
  const float corrido = (tocado <= w ? w : std::min(tocado, largo - w)) - tocado;
  const Vector3 centro =
      linea.inicio + Vector3{d.x, d.y, 0} * (tocado / largo) + mates::VectorUnitario(d) * corrido;
  AnadePieza(linea.escenario, centro, mates::AnguloDe(-d.x, -d.y), linea.aspecto);
}

bool GestorParedesRompibles::AnadePieza(int32_t escenario, const Vector3& centro, Angulo angulo,
                                        int32_t aspecto) {
  const FilaParedRota& nueva = Fila(aspecto);
  if (std::ranges::any_of(piezas, [&](const PiezaParedRota& otra) {
        const FilaParedRota& suya = Fila(otra.aspecto);
        const Vector3 d = centro - otra.centro;
        return otra.escenario == escenario && d.z > -nueva.altura && d.z < suya.altura &&
               LongitudCuadrada(EnPlanta(d)) < nueva.AlcanceCuadrado() + suya.AlcanceCuadrado();
      }))
    return false;
  piezas.push_back({escenario, aspecto, centro, angulo, nullptr});
  piezas.back().animador = CreaAnimador(piezas.back());
  return true;
}

void GestorParedesRompibles::Actualiza() {
  for (const PiezaParedRota& pieza : piezas) {
    if (!pieza.animador) continue;
    pieza.animador->ActualizaGrafico(pieza.centro, pieza.angulo);
    pieza.animador->ColocaModelo(pieza.centro, pieza.angulo);
  }
}

void GestorParedesRompibles::Serializa(FlujoMemoria& flujo) {
  SerializaCada(flujo, piezas, [&flujo](PiezaParedRota& pieza) {
    flujo.Campos(pieza.escenario, pieza.aspecto, pieza.centro, pieza.angulo);
    SerializaPresente(flujo, pieza.animador);
    if (pieza.animador && !flujo.Guarda() && !flujo.Fallo()) pieza.animador->RestauraTrasCarga();
  });
  SerializaCada(flujo, lineas, [&flujo](LineaParedRompible& linea) {
    flujo.Campos(linea.escenario, linea.fin, linea.inicio, linea.altura);
    SerializaIndice(flujo, linea.aspecto, kNumAspectos - 1, "a look of a wall");
  });
}
