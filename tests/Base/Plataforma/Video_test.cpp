#include "Base/Plataforma/Video.h"

#include <functional>
#include <random>
#include <thread>

#include "Base/Plataforma/LectorVideo.h"
#include "Base/Plataforma/Mezclador.h"
#include "Base/Plataforma/Reloj.h"
#include "comun/Entorno.h"
#include "comun/HazVideo.h"

using namespace plataforma;

namespace {

class VideoTest : public Entorno {
 protected:
  VideoTest() : ruta((carpeta / "CLIP.AVI").string()) {}
  ~VideoTest() override { PonReloj(nullptr); }

  // 'r', 'b', or '?' for a picture that isn't of one colour.
  static char Color(Video& v) {
    const uint16_t* p = v.Cuadro();
    char todos = 0;
    for (int i = 0; i < v.Ancho() * v.Alto(); ++i) {
      const int r = p[i] >> 11, g = p[i] >> 5 & 63, b = p[i] & 31;
      const char uno = g > 4 ? '?' : r > 28 && b < 3 ? 'r' : b > 28 && r < 3 ? 'b' : '?';
      if (todos && uno != todos) return '?';
      todos = uno;
    }
    return todos;
  }

  // The film's own thread needs a moment.
  static bool Llega(const std::function<bool()>& ya) {
    for (int i = 0; i < 5000 && !ya(); ++i) std::this_thread::sleep_for(std::chrono::milliseconds(1));
    return ya();
  }

  static int Abiertos() {
    const std::filesystem::directory_iterator ficheros("/proc/self/fd");
    return static_cast<int>(std::distance(begin(ficheros), end(ficheros)));
  }

  std::string ruta;
};

}  // namespace

TEST_F(VideoTest, PicturesFollowTheSoundToTheEndOrRoundAndRound) {
  HazVideo(ruta, true);
  for (const bool bucle : {false, true}) {
    Mezclador m(kHzVideo);
    const auto video = Video::Abre(ruta, bucle, &m);
    ASSERT_TRUE(video);
    EXPECT_EQ(video->Ancho(), kAnchoVideo);
    EXPECT_EQ(video->Alto(), kAltoVideo);
    int tocado = 0;
    std::string colores;
    std::vector<int> cambios;
    const int hasta = 9 * kHzVideo / 4;
    const bool acaba = Llega([&] {
      int16_t sale[2 * 441];
      m.Mezcla(sale);
      for (int i = 0; i < 441; ++i) {
        if (sale[2 * i] == 0) continue;
        ++tocado;
        EXPECT_EQ(sale[2 * i], 5000);
        EXPECT_EQ(sale[2 * i + 1], -3000);
      }
      const char color = Color(*video);
      if (colores.empty() || colores.back() != color) {
        colores += color;
        cambios.push_back(tocado);
      }
      return bucle ? tocado >= hasta : video->Fin();
    });
    ASSERT_TRUE(acaba);
    EXPECT_EQ(colores, bucle ? "rbrbr" : "rb");
    for (size_t i = 1; i < cambios.size(); ++i)
      EXPECT_NEAR(cambios[i],
                  static_cast<int>(i / 2) * kHzVideo + static_cast<int>(i % 2) * kHzVideo * 12 / 25, 900);
    EXPECT_EQ(video->Fin(), !bucle);
    if (bucle) continue;
    EXPECT_EQ(tocado, kHzVideo);
  }
}

TEST_F(VideoTest, WithoutSoundTheClockTimesIt) {
  HazVideo(ruta, false);
  static int64_t ahora;
  ahora = 1000;
  PonReloj([] { return ahora; });
  Mezclador m(kHzVideo);
  const auto video = Video::Abre(ruta, false, &m);
  ASSERT_TRUE(video);
  EXPECT_EQ(Color(*video), 'r');
  video->Pausa(true);
  ahora += 10 * kFrecuencia;
  EXPECT_EQ(Color(*video), 'r');
  video->Pausa(false);
  ahora += kFrecuencia / 2;
  EXPECT_TRUE(Llega([&] { return Color(*video) == 'b'; }));
  EXPECT_FALSE(video->Fin());
  ahora += kFrecuencia / 2;
  EXPECT_TRUE(Llega([&] { return Color(*video) == 'b' && video->Fin(); }));
  video->Rebobina();
  EXPECT_FALSE(video->Fin());
  EXPECT_TRUE(Llega([&] { return Color(*video) == 'r'; }));
}

TEST_F(VideoTest, WhatIsNoFilmIsReportedAndLeavesNothingOpen) {
  HazVideo(ruta, true);
  const std::string clip = Lee("CLIP.AVI");
  Mezclador m(kHzVideo);
  Pon("TEXTO.AVI", "This is no film.");
  Pon("LISTA.M3U8", "#EXTM3U\n#EXT-X-TARGETDURATION:1\n#EXTINF:1,\n" + ruta + "\n#EXT-X-ENDLIST\n");
  Pon("CABECERA.AVI", clip.substr(0, 3000));
  const int antes = Abiertos();
  for (const char* nombre : {"NADA.AVI", "TEXTO.AVI", "LISTA.M3U8", "CABECERA.AVI"}) {
    testing::internal::CaptureStderr();
    EXPECT_FALSE(Video::Abre((carpeta / nombre).string(), false, &m)) << nombre;
    EXPECT_NE(testing::internal::GetCapturedStderr().find(nombre), std::string::npos) << nombre;
  }
  EXPECT_EQ(Abiertos(), antes);
}

TEST_F(VideoTest, ADamagedFilmIsReadToItsEnd) {
  HazVideo(ruta, true);
  const std::string clip = Lee("CLIP.AVI");
  std::mt19937 azar(1);
  int leidos = 0;
  for (int vez = 0; vez < 60; ++vez) {
    std::string malo = clip;
    for (int i = 0; i < 1 + vez; ++i) malo[azar() % (i % 2 ? 6000 : malo.size())] = static_cast<char>(azar());
    Pon("MALO.AVI", malo);
    LectorVideo lector;
    std::string motivo;
    if (!lector.Abre((carpeta / "MALO.AVI").string(), kHzVideo, motivo)) continue;
    for (int vuelta = 0; vuelta < 2; ++vuelta) {
      int64_t antes = 0;
      for (auto trozo = lector.Siguiente(); trozo != LectorVideo::Trozo::Fin; trozo = lector.Siguiente()) {
        if (trozo != LectorVideo::Trozo::Cuadro) continue;
        EXPECT_GE(lector.cuadro.instante, antes);
        antes = lector.cuadro.instante;
        ++leidos;
      }
      if (!lector.Rebobina()) break;
    }
  }
  EXPECT_GT(leidos, 100);
}
