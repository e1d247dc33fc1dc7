#include <gmock/gmock.h>

#include <random>

#include "Medios/Input/GrabadorInput.h"
#include "Medios/Input/ReproductorInput.h"
#include "comun/Entorno.h"

namespace {

const AjustesRolling kAjustes = {
    {"GIRO", "IS"}, {{800, 600}, {false, true, false, false, true}, true}, true, false};
constexpr std::string_view kCabecera = "IS\r\nGIRO\r\n800 600\r\n0 1 0 0 1\r\n1 0 1\r\n";

class Rolling : public Entorno {
 protected:
  std::unique_ptr<GrabadorInput> Empieza() {
    return GrabadorInput::Empieza((carpeta / "A.ROL").string(), kAjustes, false);
  }
  std::unique_ptr<ReproductorInput> Abre() { return ReproductorInput::Lee(ficheros.Abre("A.ROL")); }
};

auto Campos(const EventoInput& e) {
  return std::tie(e.tipo, e.codigo, e.repetida, e.x, e.y, e.rueda, e.modificadores);
}

}  // namespace

TEST_F(Rolling, QuietFramesShareALineAndEventsFollowTheirFrame) {
  auto grabador = Empieza();
  for (int i = 0; i < 12; ++i) grabador->GrabaFrame({});
  grabador->GrabaFrame({2, 0});
  grabador->GrabaEvento({.tipo = TipoInput::IzquierdoPulsado, .x = 5, .y = -6, .modificadores = kConShift});
  grabador->GrabaEvento({.tipo = TipoInput::PunteroFuera});
  grabador->GrabaFrame({2, 1});
  grabador.reset();
  EXPECT_EQ(Lee("A.ROL"),
            std::string(kCabecera) +
                "#### 10\r\nWAIT 12 0 \r\nSTKB 2\r\nBOT1 5 -6 1\r\nMOUT\r\nSMOB 1\r\nSTKB 2 \r\n");
}

// Also across a point to which the recording goes back, and whatever the first frame holds.
TEST_F(Rolling, EveryFrameComesBackAsItWas) {
  const EventoInput eventos[] = {
      {.tipo = TipoInput::TeclaPulsada, .codigo = 'A', .repetida = true, .modificadores = 6},
      {.tipo = TipoInput::DerechoDoble, .x = 7, .y = 8},
      {.tipo = TipoInput::Rueda, .x = 1, .y = 2, .rueda = 240},
      {.tipo = TipoInput::CapturaPerdida}};
  for (unsigned semilla = 0; semilla < 30; ++semilla) {
    std::minstd_rand azar(semilla * 7919 + 1);
    auto grabador = Empieza();
    std::vector<ReproductorInput::Entrada> frames;
    EstadoBotones estado;
    const auto juega = [&](int cuantos) {
      for (int i = 0; i < cuantos; ++i) {
        if (azar() % 4 == 0) estado.teclas = azar() % 3 * 2;
        if (azar() % 4 == 0) estado.raton = azar() % 2;
        frames.emplace_back().estado = estado;
        grabador->GrabaFrame(estado);
        while (azar() % 5 == 0)
          grabador->GrabaEvento(frames.back().eventos.emplace_back(eventos[azar() % 4]));
      }
    };
    juega(25);
    ASSERT_TRUE(grabador->GuardaPunto(kAjustes, {}));
    juega(9);
    grabador.reset();
    auto punto = GrabadorInput::LeePunto().value();
    EXPECT_EQ(punto.ruta, (carpeta / "OUTPUT/A.ROL").string()) << "whatever file is named there";
    punto.ruta = (carpeta / "A.ROL").string();
    grabador = GrabadorInput::Reanuda(punto);
    frames.resize(25);
    juega(25);
    grabador.reset();

    const auto reproductor = Abre();
    EXPECT_EQ(reproductor->Ajustes().Texto(), kCabecera);
    for (const auto& frame : frames) {
      SCOPED_TRACE(testing::Message() << semilla << ", frame " << reproductor->Frames() + 1);
      const auto entrada = reproductor->Frame({});
      ASSERT_EQ(entrada.estado, frame.estado);
      ASSERT_TRUE(std::ranges::equal(entrada.eventos, frame.eventos, {}, Campos, Campos));
    }
    for (int i = 0; i < 10; ++i) reproductor->Frame({});
    EXPECT_FALSE(reproductor->Acabado());
    reproductor->Frame({});
    EXPECT_TRUE(reproductor->Acabado());
  }
}

TEST_F(Rolling, WhatCantBeWrittenOrReadIsRefused) {
  EXPECT_EQ(GrabadorInput::Empieza((carpeta / "NO/A.ROL").string(), kAjustes, false), nullptr);
  EXPECT_FALSE(GrabadorInput::LeePunto());
  Pon("A.ROL", "IS\r\nIS\r\n");
  EXPECT_EQ(Abre(), nullptr);
  // An old one knows nothing of the developer's keys.
  Pon("A.ROL", "IS\r\nGIRO\r\n800 600\r\n0 1 0 0 1\r\n1 0\r\n");
  EXPECT_FALSE(Abre()->Ajustes().opciones.teclasDesarrollo);
}
