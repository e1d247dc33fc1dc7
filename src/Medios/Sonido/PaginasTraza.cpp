// What developers are shown of the sounds: who has which channel, and what has been read.
#include <algorithm>
#include <array>
#include <cstdio>
#include <string>

#include "Base/utils/Numeros.h"
#include "Medios/LibreriaGrafica/AreaDibujo.h"
#include "Medios/Sonido/GestorDatosSonido.h"
#include "Medios/Sonido/GestorSonidosStatic.h"
#include "Medios/Sonido/GestorSonidosStream.h"

namespace {

constexpr uint16_t kRojo = Color565(255, 0, 0), kVerde = Color565(0, 255, 0), kCian = Color565(0, 255, 255);
constexpr int kFila = 16;

double PorCiento(size_t parte, size_t todo) {
  return todo > 0 ? std::min(100.0, static_cast<double>(parte) * 100 / static_cast<double>(todo)) : 0;
}

}  // namespace

void GestorSonidosStatic::PintaTraza(const AreaDibujo& area, int x, int y) {
  constexpr std::array<std::pair<CategoriaSonido, const char*>, 4> kCategorias{
      {{CategoriaSonido::Manejado, "MANEJADO"},
       {CategoriaSonido::NoManejado, "NO MANEJADO"},
       {CategoriaSonido::Ambiente, "AMBIENTE"},
       {CategoriaSonido::Indefinido, "INDEFINIDO"}}};
  area.EscribeDepuracion(x, y, kCian, 0, "CN HECHO PAU VOL PAN   FREQ LO FLI  NOMBREFILE    TIPO");
  area.EscribeDepuracion(x, y += kFila, kCian, 0, "-- ----- --- --- ---- ----- -- ---- ---------- ---------");
  for (const auto& [categoria, nombre] : kCategorias)
    for (const CanalEstatico& c : Canales(categoria)) {
      const int numero = static_cast<int>(&c - ahora.canales.data());
      y += kFila;
      if (!c.buffer) {
        area.TextoDepuracion(x, y, kVerde, 0, "%2d ----- --- --- ---- ----- -- ---- ---------- %s", numero,
                             nombre);
        continue;
      }
      const double hecho = PorCiento(c.buffer->GetPosicion(), c.muestra->datos.size());
      const auto& nombres = datos.Nombres(c.muestra->identificador);
      area.TextoDepuracion(x, y, kRojo, 0, "%2d %4.1f%% %s %2.1f %4.1f %5.3f %s %s %-10.10s %s", numero,
                           hecho, c.pausado ? "PAU" : "---", static_cast<double>(c.volumen),
                           static_cast<double>(c.pan), static_cast<double>(c.frecuencia),
                           c.bucle ? "SI" : "NO", TextoId4(c.muestra->identificador).c_str(),
                           nombres.empty() ? "" : nombres.front().c_str(), nombre);
      const int verde = static_cast<int>(hecho * 2.55);
      area.RellenaRect({x + 24, y + 14, static_cast<int>(hecho * 0.48), 2}, Color565(255 - verde, verde, 0));
    }
  area.TextoDepuracion(x, y + kFila, kCian, 0, "Push: %d  Tot.Son.Espera: %d",
                       static_cast<int>(pilaEstados.size()), static_cast<int>(ahora.enEspera.size()));
}

void GestorSonidosStream::PintaTraza(const AreaDibujo& area, int x, int y) const {
  area.TextoDepuracion(x, y, kCian, 0, "CANAL SONANDO LOOP  LEIDO  VOL   Push: %d",
                       static_cast<int>(pilaEstados.size()));
  area.EscribeDepuracion(x, y += kFila, kCian, 0, "----- ------- ---- ------ ----");
  for (size_t i = 0; i < kCanales; ++i) {
    y += kFila;
    if (i >= canales.size()) {
      area.TextoDepuracion(x, y, kVerde, 0, "%4d     NO    --  ------ ----", static_cast<int>(i));
      continue;
    }
    const CanalStream& c = canales[i];
    area.TextoDepuracion(x, y, kRojo, 0, "%4d   %s   %s  %5.1f%% %1.2f", static_cast<int>(i),
                         c.pausado ? "PAUSA" : "  SI ", c.bucle ? "SI" : "NO",
                         PorCiento(c.lector.Posicion(), c.lector.Cabecera().longitud),
                         static_cast<double>(c.buffer->GetVolumen()));
  }
}

void GestorDatosSonido::PintaTraza(const AreaDibujo& area, int x, int y) const {
  constexpr int kColumnas = 3, kAncho = 216;
  size_t cargados = 0, bytes = 0;
  int i = 0;
  for (const auto& [id, entrada] : entradas) {
    const auto cargada = std::ranges::find_if(entrada.variantes, [](const auto& v) { return v != nullptr; });
    const bool hay = cargada != entrada.variantes.end();
    const int sitioX = x + i % kColumnas * kAncho, sitioY = y + (1 + i / kColumnas) * kFila;
    area.TextoDepuracion(sitioX, sitioY, hay ? kRojo : kVerde, 0, "%s %.13s", TextoId4(id).c_str(),
                         entrada.nombres.empty() ? "" : entrada.nombres.front().c_str());
    if (hay) {
      const size_t suyos = (*cargada)->datos.size();
      area.TextoDepuracion(sitioX + 144, sitioY, kRojo, 0, "%7d", static_cast<int>(suyos));
      bytes += suyos;
      ++cargados;
    } else {
      area.EscribeDepuracion(sitioX + 144, sitioY, kVerde, 0, "-------");
    }
    ++i;
  }
  area.TextoDepuracion(x, y, kCian, 0,
                       "Sonidos Registrados: %d  Sonidos Cargados: %d  Total Memoria Usada: %d", i,
                       static_cast<int>(cargados), static_cast<int>(bytes));
}
