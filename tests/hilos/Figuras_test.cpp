// Figures that several threads draw at once, under the thread sanitizer.
#include <gtest/gtest.h>

#include "Base/utils/Matematica.h"
#include "Medios/EngineGrafico/Cuadrilla.h"
#include "Medios/EngineGrafico/GEItemDibujo.h"
#include "Medios/EngineGrafico/GEObjetoEsqueleto.h"
#include "Medios/LibreriaGrafica/AreaDibujo.h"
#include "Medios/LibreriaGrafica/Superficie.h"
#include "comun/Persona.h"

namespace {

constexpr int kLado = 160;
constexpr size_t kGente = 16, kJinetes = 3;

struct Figura {
  Figura() : esqueleto(new GEObjetoEsqueleto) { item.PonParte(0, std::unique_ptr<GEObjeto3D>(esqueleto)); }
  GEItemDibujo item;
  GEObjetoEsqueleto* esqueleto;
};

// A crowd that walks, three of them on a fourth one's back.
Superficie Anda(const GEDatosAnimacion3d& datos, Cuadrilla& cuadrilla) {
  const CamaraVista camara(0, mates::DeGrados(40));
  const Animacion3d& andar = *datos.animaciones.Get(datos.animaciones.BuscaIndice("ANDAR"));
  std::vector<Figura> gente(kGente);
  for (size_t i = 0; i < kJinetes; ++i)
    gente[kGente / 2].esqueleto->AnadeHijo(gente[i].item, *gente[i].esqueleto);
  Superficie s(kLado, kLado);
  for (int frame = 1; frame <= 10; ++frame) {
    for (size_t i = 0; i < kGente; ++i) {
      GEItemDibujo& item = gente[i].item;
      item.Coloca({static_cast<float>(i % 4 * 40 + 20), static_cast<float>(i / 4 * 50 + 60) - frame, 0});
      ParametrosDibujo3d p;
      p.pistas[0] = {&andar.canales, {static_cast<float>(frame / 2), static_cast<float>(andar.frames), true}};
      gente[i].esqueleto->PonModelo(&datos.modelo, p);
      item.PreparaVista(0, camara, {}, frame);
    }
    cuadrilla.Reparte(kGente, [&](size_t i) { gente[i].item.Adelanta(0, camara, 0); });
    for (Figura& f : gente) {
      f.item.PintaSinMascara(AreaDibujo(s), 0, camara, {}, 0);
      f.item.PintaConMascara(AreaDibujo(s), 0, camara, {}, nullptr);
    }
  }
  return s;
}

}  // namespace

TEST(Figuras, LookTheSameHoweverManyThreadsDrawThem) {
  const auto datos = Persona();
  ASSERT_TRUE(datos);
  Cuadrilla sola(1), cuatro(4);
  const Superficie esperada = Anda(*datos, sola), vista = Anda(*datos, cuatro);
  for (int y = 0; y < kLado; ++y)
    ASSERT_TRUE(std::equal(esperada.Fila(y), esperada.Fila(y) + kLado, vista.Fila(y))) << "row " << y;
}
