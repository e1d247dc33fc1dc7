#include "Jugador/Visores/VentanaInfoPrismaticos.h"

#include <algorithm>
#include <utility>

#include "Base/utils/TablaCadenas.h"
#include "Cosas/Armas/TipoArma.h"
#include "Jugador/Interfaz/EstiloPanel.h"
#include "Medios/LibreriaGrafica/AreaDibujo.h"
#include "Mundo/Bicho/Bicho.h"

void VentanaInfoPrismaticos::PonBicho(Bicho* b) { bicho = b; }

void VentanaInfoPrismaticos::Coloca(PuntoEntero2 esquina) {
  if (!std::exchange(cargada, true) && libreria.Carga("DATA\\INTERFAZ\\InfoPrismaticos.grl")) {
    fondo = libreria.BuscaGrafico("FondoInfoPrismaticos");
    barra = libreria.BuscaGrafico("BarraVidaInfoPrismaticos");
  }
  SetRect({esquina.x, esquina.y, fondo ? fondo->Ancho() : 0, fondo ? fondo->Alto() : 0});
}

void VentanaInfoPrismaticos::Pinta(const AreaDibujo& areaPadre) {
  const AreaDibujo area = SuParte(areaPadre);
  area.PintaGrafico(0, 0, fondo);
  if (!bicho) return;
  const Fuente& fuente = panel::LetraConsejo();
  const uint16_t blanco = AreaDibujo::ColorRGB(255, 255, 255);
  area.TextoFuente(fuente, 6, 12, blanco, bicho->TextoAyuda());
  if (const auto arma = static_cast<TipoArma>(bicho->estadoLogico.arma); arma != TipoArma::Ninguna)
    area.TextoFuente(fuente, 6, 36, blanco,
                     tablaCadenas->GetTextoO("ARMA", "Weapon") + ": " + TextoTipoArma(arma));
  PintaBarraVida(area);
}

void VentanaInfoPrismaticos::PintaBarraVida(const AreaDibujo& area) const {
  if (!barra || bicho->vidaMaxima <= 0) return;
  const double parte = std::clamp(static_cast<double>(bicho->vida) / bicho->vidaMaxima, 0.0, 1.0);
  area.Parte({5, 75 - barra->Alto() / 2, static_cast<int>(parte * barra->Ancho()), barra->Alto()})
      .PintaGrafico(0, 0, barra);
}
