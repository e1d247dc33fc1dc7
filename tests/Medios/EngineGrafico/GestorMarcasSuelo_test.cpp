#include "Medios/EngineGrafico/GestorMarcasSuelo.h"

#include <gtest/gtest.h>

#include "../../../sample/herramientas/EscritorMascara.h"
#include "Base/utils/FlujoMemoria.h"
#include "Base/utils/Matematica.h"
#include "Medios/EngineGrafico/CamaraFondo.h"
#include "Medios/EngineGrafico/GEObjeto3D.h"
#include "Medios/LibreriaGrafica/AreaDibujo.h"
#include "Medios/LibreriaGrafica/GraficoRLE.h"
#include "Medios/LibreriaGrafica/PaletaGrafica.h"
#include "Medios/LibreriaGrafica/Superficie.h"

namespace {

// White ground, seen from straight above: x to the right, y up.
class MarcasSuelo : public testing::Test {
 protected:
  static constexpr int kLado = 40;

  MarcasSuelo() {
    camara.vista = {0, 1u << 30, {0, kLado, 0}};
    paleta.Reserva(2, 10);
    paleta.PonFiltro(nullptr);
    for (unsigned fila = 0; fila < 10; ++fila) paleta.PonEntrada(fila, 1, static_cast<uint16_t>(fila + 1));
    // A blot of one colour.
    mancha.Empieza(6);
    const uint8_t unos[6] = {1, 1, 1, 1, 1, 1};
    const std::vector<ClaseTramo> llenos(6, ClaseTramo::Lleno);
    for (int y = 0; y < 6; ++y) mancha.AnadeFila(unos, llenos.data());
    mancha.puntoX = mancha.puntoY = 3;
    mancha.paleta = &paleta;
  }

  // The darkened pixels, and by how much the darkest.
  struct Huella {
    int pixeles = 0, fuerza = 0;
    Rect sitio;
  };
  Huella Mira() {
    Superficie s(kLado, kLado);
    s.Limpia(255, 255, 255);
    marcas.Pinta(AreaDibujo(s), camara, {});
    Huella h;
    for (int y = 0; y < kLado; ++y)
      for (int x = 0; x < kLado; ++x)
        if (const int oscuro = 31 - Azul565(s.Fila(y)[x]); oscuro > 0) {
          h.sitio = h.pixeles++ ? Union(h.sitio, {x, y, 1, 1}) : Rect{x, y, 1, 1};
          h.fuerza = std::max(h.fuerza, oscuro);
        }
    return h;
  }

  CamaraFondo camara;
  GestorMarcasSuelo marcas;
  PaletaGrafica paleta;
  GraficoRLE mancha;
};

TEST_F(MarcasSuelo, FootprintsPointWhereTheirOwnerWent) {
  for (int grados = 0; grados < 360; grados += 45) {
    marcas = {};
    marcas.AnadePisada({20, 20, 0}, mates::DeGrados(grados), 2, 200);
    const Rect r = Mira().sitio;
    SCOPED_TRACE(grados);
    EXPECT_TRUE(SeSolapan(r, {18, 18, 4, 4}));
    const int masAncho = r.ancho - r.alto;
    EXPECT_TRUE(grados % 90 ? masAncho == 0 : grados % 180 ? masAncho < 0 : masAncho > 0);
  }
}

TEST_F(MarcasSuelo, MarksFadeAndTheOldestMakeRoom) {
  marcas.AnadeExplosion({20, 20, 0}, &mancha, 200);
  marcas.AnadeExplosion({5, 5, 0}, nullptr, 200);
  EXPECT_EQ(Mira().pixeles, 36);
  int antes = Mira().fuerza;
  EXPECT_EQ(antes, 10);
  for (int tick = 1; tick < 200; ++tick) {
    marcas.Actualiza();
    EXPECT_LE(Mira().fuerza, antes);
    antes = Mira().fuerza;
  }
  EXPECT_EQ(antes, 1);
  marcas.Actualiza();
  EXPECT_EQ(Mira().pixeles, 0);

  marcas.AnadeExplosion({20, 20, 0}, &mancha, -1);
  marcas.AnadeExplosion({20, 35, 0}, &mancha, 3);
  for (size_t i = 2; i < GestorMarcasSuelo::kMaxExplosiones; ++i)
    marcas.AnadeExplosion({500, 0, 0}, &mancha, 50);
  EXPECT_EQ(Mira().pixeles, 72);
  marcas.AnadeExplosion({500, 0, 0}, &mancha, 50);
  EXPECT_EQ(Mira().sitio, (Rect{17, 17, 6, 6})) << "the one that stays is still there";
}

TEST_F(MarcasSuelo, SceneryCoversThem) {
  const MascaraEnBytes media{3, 6, std::vector<uint8_t>(18, 2)};
  const std::string bytes = MascaraEnTramos(media);
  camara.piezas.push_back(*PiezaMascara::DeTramos(
      {17, 17, 3, 6}, {reinterpret_cast<const uint8_t*>(bytes.data()), bytes.size()}));
  camara.grupos.push_back({0, 0, 1, {17, 17, 3, 6}});
  PlanoProfundidad muro;
  muro.PonCilindro(5, 10);
  muro.Proyecta(camara.contornos.emplace_back(), {20, 10, 0}, 0, camara.vista);
  marcas.AnadeExplosion({20, 20, 0}, &mancha, 200);
  EXPECT_EQ(Mira().pixeles, 18);
  camara.piezas[0].activa = false;
  EXPECT_EQ(Mira().pixeles, 18) << "pictures are kept";
  marcas.OlvidaImagenes();
  EXPECT_EQ(Mira().pixeles, 36);
}

TEST_F(MarcasSuelo, FootprintsAreSaved) {
  marcas.AnadePisada({20, 20, 0}, 0, 4, 120);
  const Huella antes = Mira();
  FlujoEscritura guarda;
  marcas.Serializa(guarda);
  marcas = {};
  FlujoLectura lee({guarda.Datos().begin(), guarda.Datos().end()});
  marcas.Serializa(lee);
  EXPECT_FALSE(lee.Fallo());
  EXPECT_EQ(Mira().sitio, antes.sitio);
  EXPECT_EQ(Mira().fuerza, antes.fuerza);
}

}  // namespace
