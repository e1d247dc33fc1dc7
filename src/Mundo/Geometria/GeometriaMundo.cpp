#include "Mundo/Geometria/GeometriaMundo.h"

#include <algorithm>

#include "Base/utils/FlujoMemoria.h"
#include "Mundo/Bicho/Transfer.h"
#include "Mundo/Geometria/Areas.h"
#include "Mundo/Mundo.h"
#include "Mundo/Suelo/Escenario.h"
#include "Mundo/Suelo/VolumenEspecial.h"

void GeometriaMundo::Prepara() {
  modificaciones = {};
  fachadas.IniciaEnMundo();
  AsignaVentanas();
  posiciones.ActualizaDesdeTransfer();
  CreaAreas();
  ActualizaObstaculos();
}

// Both faces of a window know the facade that holds either.
void GeometriaMundo::AsignaVentanas() const {
  for (const Bicho* bicho : mundo->Bichos().Todos()) {
    Transfer* ventana = GetTransferDeBicho(bicho);
    const DatosFachada* fachada = ventana ? fachadas.FachadaDe(*bicho) : nullptr;
    if (!fachada) continue;
    for (Transfer* cara : {ventana, ventana->Hermano()})
      if (cara) cara->EnlazaFachada(*fachada);
  }
}

// What the player can click on to climb it.
void GeometriaMundo::CreaAreas() {
  const auto crea = []<class T>(std::unique_ptr<T> area, std::string_view base, auto&&... origen) {
    if (!area->Inicia(origen...)) return;
    area->nombre = mundo->generadorTokens.NuevoToken(base);
    mundo->AnadeArea(std::move(area));
  };
  for (int i = 0; Escenario* escenario = mundo->GetEscenario(i); ++i)
    for (const Sector& sector : escenario->Sectores())
      for (BordeSector& borde : sector.bordes)
        if ((borde.opciones & BordeSector::kEscalable) && borde.vecino &&
            borde.vecino->numero < sector.numero)
          crea(std::make_unique<MuroEscalable>(), "MUROESCALABLE", borde);
  for (Bicho* bicho : mundo->Bichos())
    if (bicho->tipo == TipoBicho::VALLA && !bicho->zonaSeleccion)
      crea(std::make_unique<Valla>(), "VALLA", *bicho);
}

void GeometriaMundo::ActualizaContactos() {
  atropellos.Actualiza(zonasEscena);
  cuerdas.CompruebaCruces();
}

void GeometriaMundo::ActualizaObstaculos() {
  obstaculos.clear();
  for (Bicho* bicho : mundo->Conjunto(ESQU)) obstaculos.emplace_back(bicho);
  for (VolumenEspecial* volumen : volumenes)
    if (volumen->opciones & VolumenEspecial::kObstaculo) obstaculos.emplace_back(volumen);
  tramosPared.Actualiza(obstaculos);
}

void GeometriaMundo::Olvida(Bicho& bicho) {
  tramosPared.Olvida(ObstaculoSector(&bicho));
  transfers.Quita(bicho);
  escalas.Quita(bicho);
  bichosPorSector.Olvida(bicho);
}

void GeometriaMundo::Serializa(FlujoMemoria& flujo) {
  flujo.Elemento("geometry");
  transfers.Serializa(flujo);
  escalas.Serializa(flujo);
  bichosPorSector.Serializa(flujo);
  posiciones.Serializa(flujo);
  cables.Serializa(flujo);
  cuerdas.Serializa(flujo);
  fachadas.Serializa(flujo);
  constexpr size_t kZona = 32;
  zonasEscena.resize(flujo.Cuenta(zonasEscena.size(), kZona));
  for (auto& zona : zonasEscena) {
    if (!zona) zona = std::make_unique<ZonaDeteccion>();
    zona->Serializa(flujo);
  }
}

void GeometriaMundo::AnadeVolumenEspecial(VolumenEspecial& volumen) {
  if (!std::ranges::count(volumenes, &volumen)) volumenes.push_back(&volumen);
}

void GeometriaMundo::QuitaVolumenEspecial(VolumenEspecial& volumen) {
  std::erase(volumenes, &volumen);
  tramosPared.Olvida(ObstaculoSector(&volumen));
}

ZonaDeteccion& GeometriaMundo::CreaZonaEscena(Escenario& escenario, const Vector3& punto, float radio,
                                              float altura) {
  ZonaDeteccion& zona = *zonasEscena.emplace_back(std::make_unique<ZonaDeteccion>());
  zona.clave = static_cast<int32_t>(zonasEscena.size() - 1);
  zona.escenario = escenario.indice;
  zona.lugar = {punto, escenario.GetSectorBajoPunto(punto)};
  zona.forma.Inicia(altura, radio);
  return zona;
}

ZonaDeteccion* GeometriaMundo::GetZonaEscena(int32_t clave) const {
  const auto i = static_cast<size_t>(clave);
  return i < zonasEscena.size() ? zonasEscena[i].get() : nullptr;
}
