// The notebook: the mission's map and objectives, and a manual with a page about each kind of thing.
#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "Jugador/Menus/VentanaPaginas.h"
#include "Medios/LibreriaGrafica/LibreriaGrafica.h"
#include "Mision/Intendencia/GestorInfoJug.h"

class ElementoNotacion;
class TablaCadenas;

// The manual is a list of pages. Their texts stand there or are ids of the mission's texts; their pictures
// are in the library of the manual's name:
//   ( [ .NOMBRE PISTOLA .TITULO "Pistol" .TEXTO "Loud." .IMAGEN PISTOLA ] ... )
// A thing and its button can go by two names: TAMBIEN is the page's second one.
// What doesn't read is reported and left out; the mission goes on without it.
class VentanaLibreta final : public VentanaPaginas {
 public:
  // Files are in the mission's folder, whose name ends in a back-slash.
  void LeeMapa(const ElementoNotacion& seccion, const std::string& carpeta);
  void LeeManual(const std::string& fichero, const TablaCadenas& textos);

  std::vector<Nombre32> SinLeer() const;  // what is being told right now
  void CuentaNovedades();  // tells over the view, one after the other, what is new in the notebook
  void AnadeInfos();       // a page for each kind that the rules have

  bool sinPedir = false;  // it opens by itself, while the player is busy with the mission
  void Entra() override;
  void Sale() override { sinPedir = false; }
  int NumPaginas() const override { return static_cast<int>(paginas.size()); }
  // Opens the page of that name, in any letter case; no page when none has it.
  void SeleccionaPagina(std::string_view nombre) { PonPagina(BuscaPagina(nombre)); }
  int BuscaPagina(std::string_view nombre) const;  // -1 for none

  void SeleccionaPrimera();

  PuntoEntero2 EnMapa(Punto2 punto) const;  // the map's pixel for a point of the first scenario

  void Pinta(const AreaDibujo& areaPadre) override;
  void ProcesaRaton(const EventoInput& evento) override;
  bool ProcesaTecla(const EventoInput& evento) override;

 private:
  struct Pagina {
    std::string nombre, titulo, texto;
    const Grafico* imagen = nullptr;
    bool esMapa = false;
    // The page's text lists the things of this kind that the player knows of.
    TipoInfo infos = TipoInfo::Desconocido;
    std::string tambien = {};
  };

  void PonPagina(int nueva) override;
  std::vector<Punto2> EnMapa(const Sector& sector) const;
  void VeALugar(const Grafico* imagen);
  Rect EnIndice(int cual) const;  // where a page's title stands in the index; empty when it doesn't fit
  void PintaIndice(const AreaDibujo& area) const;
  void PintaPagina(const AreaDibujo& area, const Pagina& p);
  void TrazaPlano();  // adds a map that is drawn from the ground itself
  void PintaPlano(const AreaDibujo& mapa) const;
  void PintaZonas(const AreaDibujo& mapa) const;
  void PintaPuntos(const AreaDibujo& mapa, PuntoEntero2 senalado) const;
  void PintaLeyenda(const AreaDibujo& area) const;
  void PintaTexto(const AreaDibujo& area, std::string_view texto);

  std::vector<Pagina> paginas;
  LibreriaGrafica deMapa, deManual;
  PuntoEntero2 origen;  // where the world's zero is on the map
  Punto2 ejeX;          // the pixels on the map for one unit along the world's x
  struct Contada {
    Nombre32 info;
    std::string texto;
  };
  std::vector<Contada> contadas;  // which the player has been told of
  int primeraLinea = 0;           // the first line shown of a text that is longer than its page
};
