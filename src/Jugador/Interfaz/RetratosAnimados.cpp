#include "Jugador/Interfaz/RetratosAnimados.h"

#include <utility>

#include "Base/utils/Tipos.h"
#include "Medios/LibreriaGrafica/AreaDibujo.h"

RetratosAnimados::RetratosAnimados() {
  planas.CargaLibreria("DATA\\INTERFAZ\\CARASSELECC.GRL");
  secuencias.Carga(
      [this](std::string_view nombre) {
        nombres.emplace_back(nombre);
        return static_cast<int>(nombres.size()) - 1;
      },
      planas);
}

int RetratosAnimados::Cara(std::string_view nombre) const {
  for (size_t i = 0; i < nombres.size(); ++i)
    if (IgualSinCaja(nombres[i], nombre)) return static_cast<int>(i);
  return -1;
}

void RetratosAnimados::Pon(RetratoAnimado& retrato, int cara, int animacion) const {
  constexpr int kFramesFundido = 5;
  if (secuencias.GetNumFotogramas(cara, animacion) < 0) animacion = 0;
  if (retrato.ahora.cara == cara && retrato.ahora.paso == animacion) return;
  retrato.antes = retrato.ahora;
  retrato.ahora = {cara, animacion, 0, kFramesFundido};
}

void RetratosAnimados::Pinta(const AreaDibujo& area, PuntoEntero2 donde, RetratoAnimado& retrato) {
  if (auto nuevo = secuencias.GetGrafico(retrato.ahora, retrato.antes, 1)) retrato.grafico = std::move(nuevo);
  const PuntoEntero2 d = secuencias.GetDesplazamiento(retrato.ahora.cara);
  if (retrato.grafico) area.PintaGrafico(donde.x + d.x, donde.y + d.y, retrato.grafico.get());
}
