// The table of the developers' views. A viewer paints those that are switched on in it over its picture.
#pragma once

#include <array>

#include "Medios/LibreriaGrafica/Pixel565.h"
#include "Programa/Trazas/MemoriaTrazas.h"

struct PincelTraza;

struct VistaTraza {
  const char* titulo = nullptr;  // of its box in the developer's dialog
  const char* opciones = nullptr;
  Rgb color = {};                               // its main one, shown beside the box
  void (*pinta)(const PincelTraza&) = nullptr;  // null: nothing
};

extern const std::array<VistaTraza, kNumVistasTraza> kVistasTraza;

// By the file that draws them.
namespace vistas {
// VistasSectores
void Sectores(const PincelTraza& p);
void NumerosSectores(const PincelTraza& p);
void SectoresSolidos(const PincelTraza& p);
void SectoresOclusores(const PincelTraza& p);
void ObjetosFondo(const PincelTraza& p);
void Zonas(const PincelTraza& p);
void ZonasSolidas(const PincelTraza& p);
void TramosParedes(const PincelTraza& p);
void Conexiones(const PincelTraza& p);
// VistasBichos
void SeleccionesBichos(const PincelTraza& p);
void Bichos(const PincelTraza& p);
void Conjunto(const PincelTraza& p);
void CirculosChocables(const PincelTraza& p);
void Nombres(const PincelTraza& p);
void RejillaBichos(const PincelTraza& p);
void RejillaSectores(const PincelTraza& p);
void Velocidades(const PincelTraza& p);
void Explosiones(const PincelTraza& p);
void Conos(const PincelTraza& p);
void PiezasVision(const PincelTraza& p);
// VistasCaminos
void Rutas(const PincelTraza& p);
void Railes(const PincelTraza& p);
void MapaInvasion(const PincelTraza& p);
void CacheRutas(const PincelTraza& p);
// VistasDecorado
void Fondo(const PincelTraza& p);
void Ruidos(const PincelTraza& p);
void SonidosBuclados(const PincelTraza& p);
void Fachadas(const PincelTraza& p);
void FachadaPlana(const PincelTraza& p);
void Cables(const PincelTraza& p);
void AlAlcance(const PincelTraza& p);
// VistasEscena
void LugaresPasos(const PincelTraza& p);
void Ejes(const PincelTraza& p);
void InfoVisor(const PincelTraza& p);
void Dobles(const PincelTraza& p);
void Posiciones(const PincelTraza& p);
void ZonasAviso(const PincelTraza& p);
void CirculosPeatones(const PincelTraza& p);
void Luces(const PincelTraza& p);
void PuntosSalida(const PincelTraza& p);
void LineasRoce(const PincelTraza& p);
void Detectores(const PincelTraza& p);
}  // namespace vistas
