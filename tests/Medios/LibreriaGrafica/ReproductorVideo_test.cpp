#include "Medios/LibreriaGrafica/ReproductorVideo.h"

#include "Base/Plataforma/Reloj.h"
#include "Base/Plataforma/Ventana.h"
#include "Base/utils/RutasInstalacion.h"
#include "Medios/LibreriaGrafica/DispositivoGrafico.h"
#include "comun/Entorno.h"
#include "comun/HazVideo.h"

namespace {

constexpr uint16_t kRojo = 0xF800, kNada = 0x07E0;
int64_t ahora;

struct ReproductorVideoTest : Entorno {
  ReproductorVideoTest() {
    ahora = 0;
    plataforma::PonReloj([] { return ahora; });
    std::filesystem::create_directories(carpeta / "VIDEOS");
    HazVideo((carpeta / "VIDEOS/CLIP.AVI").string(), false);
    destino.Limpia(0, 255, 0);
  }
  ~ReproductorVideoTest() override {
    plataforma::PonReloj(nullptr);
    rutasInstalacion = nullptr;
  }

  // The place that the film covers; all of it must show the film.
  Rect Cubierto() const {
    int x0 = destino.Ancho(), y0 = destino.Alto(), x1 = 0, y1 = 0, cuantos = 0;
    for (int y = 0; y < destino.Alto(); ++y)
      for (int x = 0; x < destino.Ancho(); ++x) {
        if (destino.Fila(y)[x] == kNada) continue;
        EXPECT_EQ(destino.Fila(y)[x], kRojo);
        x0 = std::min(x0, x), y0 = std::min(y0, y), x1 = std::max(x1, x + 1), y1 = std::max(y1, y + 1);
        ++cuantos;
      }
    EXPECT_EQ(cuantos, (x1 - x0) * (y1 - y0));
    return {x0, y0, x1 - x0, y1 - y0};
  }

  DispositivoGrafico dispositivo;
  Superficie destino{100, 80};
  ReproductorVideo video;
};

}  // namespace

TEST_F(ReproductorVideoTest, FillsItsPlaceToTheLastRowAndColumn) {
  struct Caso {
    std::optional<Rect> sitio;
    bool recorta;
    Rect cubre;
  };
  const Caso casos[] = {{{}, false, {0, 0, 100, 80}},
                        {{}, true, {0, 0, kAnchoVideo, kAltoVideo}},
                        {{{10, 5, 20, 30}}, false, {10, 5, 20, 30}},
                        {{{60, 50, 5, 5}}, true, {60, 50, 40, 30}},
                        {{{-30, -40, 64, 200}}, false, {0, 0, 34, 80}}};
  for (const Caso& caso : casos) {
    destino.Limpia(0, 255, 0);
    ASSERT_TRUE(video.Abre(dispositivo, "videos\\clip.avi",
                           {.destino = &destino, .sitio = caso.sitio, .recorta = caso.recorta}));
    video.Actualiza();
    EXPECT_EQ(Cubierto(), caso.cubre);
  }
}

TEST_F(ReproductorVideoTest, StopsGoesOnAndEnds) {
  ASSERT_TRUE(video.Abre(dispositivo, "VIDEOS\\CLIP.AVI", {.destino = &destino}));
  video.Para();
  ahora += 5 * plataforma::kFrecuencia;
  video.Actualiza();
  EXPECT_FALSE(video.Terminado());
  for (int i = 0; i < 5000 && !video.Terminado(); ++i) {
    ahora += plataforma::kFrecuencia / 25;
    video.Actualiza();
    usleep(1000);
  }
  EXPECT_TRUE(video.Terminado());
  EXPECT_TRUE(video.Abierto());
  destino.Limpia(0, 255, 0);
  video.Actualiza();
  EXPECT_EQ(destino.Fila(0)[0], kNada);
}

TEST_F(ReproductorVideoTest, DrawsOnTheDisplay) {
  ASSERT_TRUE(plataforma::CreaVentana("Video"));
  ASSERT_TRUE(dispositivo.PonModo({640, 480, false}));
  for (const bool enFrontal : {false, true}) {
    ASSERT_TRUE(video.Abre(dispositivo, "VIDEOS\\CLIP.AVI", {.enFrontal = enFrontal}));
    video.Actualiza();
    EXPECT_EQ((enFrontal ? dispositivo.Frontal() : dispositivo.Trasera()).Fila(479)[639], kRojo);
    dispositivo.Trasera().Limpia(0, 0, 0);
  }
  plataforma::DestruyeVentana();
}

TEST_F(ReproductorVideoTest, LooksOnTheMediumToo) {
  RutasInstalacion rutas;
  rutas.medio = (carpeta / "CD/").string();
  rutasInstalacion = &rutas;
  std::filesystem::create_directories(carpeta / "CD/VIDEOS");
  HazVideo((carpeta / "CD/VIDEOS/OTRO.AVI").string(), false);
  EXPECT_TRUE(video.Abre(dispositivo, "videos\\otro.avi", {}));
  for (const char* nombre : {"VIDEOS\\NADA.AVI", "..\\CLIP.AVI"}) {
    testing::internal::CaptureStderr();
    EXPECT_FALSE(video.Abre(dispositivo, nombre, {}));
    EXPECT_FALSE(video.Abierto());
    EXPECT_NE(
        testing::internal::GetCapturedStderr().find(std::string(nombre).substr(nombre[0] == '.' ? 0 : 7)),
        std::string::npos);
  }
}
