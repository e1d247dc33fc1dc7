#include "Jugador/Menus/VentanaColeccionario.h"

#include "Base/utils/Configuracion.h"
#include "Jugador/Aplicacion/GestorAplicacion.h"
#include "Jugador/Menus/EstiloMenu.h"
#include "Jugador/Partida/Partida.h"
#include "Mision/Intendencia/ReglasMision.h"

namespace {

constexpr Rect kTapa = {20, 20, 600, 408}, kHoja = {80, 50, 480, 320}, kPie = {80, 380, 480, 26};

void PintaEnMedio(const AreaDibujo& area, const Rect& r, const Grafico& g) {
  area.PintaGrafico(r.x + (r.ancho - g.Ancho()) / 2 + g.puntoX, r.y + (r.alto - g.Alto()) / 2 + g.puntoY, &g);
}

}  // namespace

int VentanaColeccionario::NumPaginas() const {
  return static_cast<int>(partida->coleccionario.paginas.size());
}

void VentanaColeccionario::Entra() {
  gestorAplicacion->CambiaModoVideo(Configuracion::kAnchoBase, Configuracion::kAltoBase);
  if (!partida->coleccionario.TienePaginas()) return;
  tapas.Carga("DATA\\INTERFAZ\\COLECCIONARIO.GRL");
  if (!cromos.Carga(partida->coleccionario.libreria))
    gestorAplicacion->Avisa(partida->coleccionario.libreria + " can't be read.");
  tapas.CalculaPaletas();
  cromos.CalculaPaletas();
}

void VentanaColeccionario::Sale() {
  tapas.Libera();
  cromos.Libera();
}

void VentanaColeccionario::Pinta(const AreaDibujo& areaPadre) {
  const AreaDibujo area = SuParte(areaPadre);
  if (const Grafico* tapa = tapas.BuscaGrafico("COLECCIONARIO"))
    PintaEnMedio(area, kTapa, *tapa);
  else
    estilo::Placa(area, kTapa);
  if (pagina < NumPaginas()) PintaPagina(area);
  PintaBoton(area, Mando::Anterior, "Boton_Anterior");
  PintaBoton(area, Mando::Siguiente, "Boton_Siguiente");
  PintaMando(area, Mando::Cierra);
}

void VentanaColeccionario::PintaPagina(const AreaDibujo& area) const {
  const Coleccionario::Pagina& p = partida->coleccionario.paginas[pagina];
  const AreaDibujo hoja = area.Parte(kHoja);
  if (const Grafico* fondo = cromos.BuscaGrafico(p.imagen)) PintaEnMedio(area, kHoja, *fondo);
  int numero = partida->coleccionario.PrimeraPieza(pagina), conseguidas = 0;
  for (const Coleccionario::Pieza& pieza : p.piezas) {
    const bool conseguida = mundo->Reglas().chichinabos.Conseguido(numero++);
    conseguidas += conseguida;
    const Grafico* const g = cromos.BuscaGrafico(pieza.imagen);
    if (!g) continue;
    const AreaDibujo hueco = hoja.Parte({pieza.donde.x, pieza.donde.y, g->Ancho(), g->Alto()});
    const Rect todo{0, 0, hueco.Ancho(), hueco.Alto()};
    if (conseguida) {
      PintaEnMedio(hueco, todo, *g);
    } else {
      estilo::Placa(hueco, todo);
      estilo::Escribe(hueco, *gestorAplicacion->Fuentes().fuente26, todo, estilo::kGris, "?",
                      estilo::Lado::Centro);
    }
  }
  estilo::Escribe(area, *gestorAplicacion->Fuentes().fuente14, kPie, estilo::kTexto,
                  std::to_string(conseguidas) + " / " + std::to_string(p.piezas.size()),
                  estilo::Lado::Centro);
}

void VentanaColeccionario::PintaBoton(const AreaDibujo& area, Mando mando, const std::string& nombre) const {
  if (!Sirve(mando)) return;
  if (const Grafico* g = tapas.BuscaGrafico(Senalado(mando) ? nombre + "_Iluminado" : nombre))
    PintaEnMedio(area, Sitio(mando), *g);
  else
    PintaMando(area, mando);
}
