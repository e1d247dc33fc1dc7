#include "Jugador/Menus/BarraCarga.h"

#include <algorithm>
#include <span>
#include <utility>

#include "Base/Plataforma/Reloj.h"
#include "Base/utils/GestorNotacion.h"
#include "Base/utils/Informe.h"
#include "Base/utils/TablaCadenas.h"
#include "Jugador/Aplicacion/BucleFrames.h"
#include "Jugador/Aplicacion/GestorAplicacion.h"
#include "Jugador/Menus/EstiloMenu.h"
#include "Medios/Ventanas/VentanaPrincipal.h"

BarraCarga* barraCarga = nullptr;

namespace {

using enum EtapaCarga;

struct Peso {
  EtapaCarga etapa;
  int peso;
};
constexpr Peso kMision[] = {{Fichero, 10}, {Varios, 5}, {Sectores, 10},   {Escenarios, 25},
                            {Bichos, 30},  {Entes, 5},  {Intendencia, 5}, {Interfaz, 10}};
constexpr Peso kCarga[] = {{Fichero, 5},      {Varios, 5}, {Sectores, 10},  {Escenarios, 25}, {Bichos, 30},
                           {ListasBichos, 2}, {Entes, 5},  {ListaEntes, 3}, {Intendencia, 5}, {Interfaz, 10}};
constexpr Peso kGuardado[] = {{Ventanas, 5},   {Escenarios, 10}, {Bichos, 40}, {ListasBichos, 5}, {Entes, 15},
                              {ListaEntes, 5}, {Interfaz, 10},   {Visores, 5}, {Disco, 10}};
constexpr std::span<const Peso> kTablas[] = {kMision, kCarga, kGuardado};

// Showing a frame takes longer than most steps do.
constexpr int64_t kEntreFrames = plataforma::kFrecuencia / 25;
constexpr int kPasosCierre = 6;
constexpr int64_t kPasoCierre = plataforma::kFrecuencia / 50;

constexpr int kAnchoBarra = 400, kAltoBarra = 8, kMargen = 16, kAltoTitulo = 26;

}  // namespace

void AvanceCarga(EtapaCarga etapa, size_t hechos, size_t total) {
  if (barraCarga) barraCarga->SetProgreso(etapa, total ? static_cast<int>(hechos * 100 / total) : 100);
}

void BarraCarga::Abre(TablaCarga nueva) {
  Empieza(nueva, nueva == TablaCarga::Guardado ? tablaCadenas->GetTextoO("BGRA", "Saving")
                                               : tablaCadenas->GetTextoO("BCAR", "Loading"));
}

void BarraCarga::AbreMision(const FichaMision* ficha) {
  if (!ficha) return Abre(TablaCarga::Mision);
  if (!ficha->ficheroProgreso.empty()) LeeImagenes(*ficha);
  Empieza(TablaCarga::Mision, ficha->titulo);
}

void BarraCarga::Empieza(TablaCarga nueva, std::string suTitulo) {
  tabla = nueva;
  titulo = std::move(suTitulo);
  parte = 0;
  Muestra();
}

void BarraCarga::LeeImagenes(const FichaMision& ficha) {
  const std::string carpeta = "DATA\\MISIONES\\" + ficha.mision.carpeta + "\\";
  const auto arbol = gestorNotacion->CargaFichero(carpeta + ficha.ficheroProgreso);
  const ElementoNotacion* const nombres = arbol ? arbol->Raiz().GetHijo("IMAGENES") : nullptr;
  if (nombres && libreria.Carga(carpeta + arbol->Raiz().GetCadena("LIBRERIA"))) {
    libreria.CalculaPaletas();
    for (int i = 0; i < nombres->NumHijos(); ++i)
      if (const Grafico* g = libreria.BuscaGrafico(nombres->GetHijoPorIndice(i)->ComoTexto()))
        imagenes.push_back(g);
  }
  if (imagenes.empty())
    Informa(Gravedad::Aviso, "%s%s: no pictures for the load bar (LIBRERIA, IMAGENES)", carpeta.c_str(),
            ficha.ficheroProgreso.c_str());
}

void BarraCarga::SetProgreso(EtapaCarga etapa, int porcentaje) {
  if (!tabla) return;
  int hecho = 0, total = 0;  // in hundredths of a weight
  for (const Peso& p : kTablas[static_cast<size_t>(*tabla)]) {
    if (p.etapa == etapa) hecho = total + p.peso * std::clamp(porcentaje, 0, 100);
    total += p.peso * 100;
  }
  parte = std::max(parte, static_cast<float>(hecho) / static_cast<float>(total));
  if (plataforma::Cuenta() - mostrada >= kEntreFrames) Muestra();
}

bool BarraCarga::SeVe() const {
  return visible && gestorAplicacion->dibujar && ventanaPrincipal->dispositivo.Activo();
}

void BarraCarga::Muestra() {
  BombeaMensajes();
  if (SeVe()) {
    Pinta(AreaDibujo(ventanaPrincipal->dispositivo.Trasera()));
    ventanaPrincipal->dispositivo.Presenta();
  }
  mostrada = plataforma::Cuenta();
}

// A save is over in a moment: the game stays in sight behind its bar.
void BarraCarga::Pinta(const AreaDibujo& area) const {
  if (tabla != TablaCarga::Guardado) area.RellenaRect({0, 0, area.Ancho(), area.Alto()}, 0);
  if (!imagenes.empty()) {
    const Grafico& g = *imagenes[std::min(imagenes.size() - 1,
                                          static_cast<size_t>(parte * static_cast<float>(imagenes.size())))];
    area.PintaGrafico((area.Ancho() - g.Ancho()) / 2 + g.puntoX, (area.Alto() - g.Alto()) / 3 + g.puntoY, &g);
  }
  const Rect barra{(area.Ancho() - kAnchoBarra) / 2, area.Alto() * 7 / 8, kAnchoBarra, kAltoBarra};
  area.RellenaRect({barra.x - kMargen, barra.y - kAltoTitulo - kMargen / 2, barra.ancho + 2 * kMargen,
                    kAltoTitulo + kAltoBarra + 3 * kMargen / 2},
                   estilo::kSombra);
  estilo::Escribe(area, *gestorAplicacion->Fuentes().fuente14,
                  {barra.x, barra.y - kAltoTitulo, barra.ancho, kAltoTitulo}, estilo::kTexto, titulo);
  area.Marco(barra, estilo::kGris);
  area.RellenaRect({barra.x, barra.y, static_cast<int>(parte * kAnchoBarra), barra.alto}, estilo::kFoco);
}

void BarraCarga::EfectoCierre() {
  parte = 1;
  for (int paso = 1; paso <= kPasosCierre && SeVe(); ++paso) {
    const int64_t fin = plataforma::Cuenta() + kPasoCierre;
    const AreaDibujo area(ventanaPrincipal->dispositivo.Trasera());
    Pinta(area);
    area.FundeColor(static_cast<float>(paso) / kPasosCierre, 0);
    ventanaPrincipal->dispositivo.Presenta();
    if (gestorAplicacion->Ritmo().limitado) plataforma::EsperaHasta(fin);
  }
}

void BarraCarga::Cierra() {
  tabla.reset();
  imagenes.clear();
  libreria.Libera();
}
