#include "Medios/Input/DispositivoRaton.h"

#include <SDL.h>
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "Base/Plataforma/Pantalla.h"
#include "Base/Plataforma/Reloj.h"
#include "Base/utils/FicheroMemoria.h"
#include "Medios/Input/ReproductorInput.h"
#include "Medios/Input/TraductorMandoTeclas.h"

using plataforma::Aviso;
using plataforma::Suceso;
using testing::ElementsAre;
using testing::IsEmpty;
using enum TipoInput;

namespace {

int64_t hora = 0;

// An event as its type and the two numbers that matter for it: the pointer, or the code and whether it
// repeats.
struct Recibido {
  TipoInput tipo;
  int a = 0, b = 0;
  bool operator==(const Recibido&) const = default;
};
void PrintTo(const Recibido& r, std::ostream* o) { *o << int(r.tipo) << " (" << r.a << ", " << r.b << ")"; }

class Raton : public testing::Test {
 protected:
  Raton() {
    plataforma::PonReloj([] { return hora; });
    EXPECT_TRUE(plataforma::CreaVentana("test"));
    plataforma::PonModo(640, 480, false);
    for (Aviso aviso; plataforma::Siguiente(aviso);) {
    }
    raton.PonReceptor([this](const EventoInput& e) {
      eventos.push_back(e);
      if (alRecibir) alRecibir();
    });
  }
  ~Raton() override {
    plataforma::DestruyeVentana();
    plataforma::PonReloj(nullptr);
  }

  // A frame before which this happens to the window; gives the events of that frame.
  std::vector<Recibido> Frame(std::initializer_list<Aviso> avisos = {}) {
    for (const Aviso& aviso : avisos) plataforma::Inyecta(aviso);
    for (Aviso aviso; plataforma::Siguiente(aviso);) raton.Recibe(aviso);
    eventos.clear();
    raton.Sondea();
    std::vector<Recibido> recibidos;
    for (const EventoInput& e : eventos)
      recibidos.push_back(EsDeRaton(e.tipo) ? Recibido{e.tipo, e.x, e.y}
                                            : Recibido{e.tipo, e.codigo, e.repetida});
    return recibidos;
  }

  DispositivoRaton raton;
  std::vector<EventoInput> eventos;
  std::function<void()> alRecibir;
};

}  // namespace

TEST_F(Raton, KeysCharactersAndModifiers) {
  EXPECT_THAT(Frame({{Suceso::Tecla, 'A'},
                     {Suceso::Caracter, 'a'},
                     {Suceso::Tecla, 'A', 1},
                     {Suceso::SueltaTecla, 'A'}}),
              ElementsAre(Recibido{TeclaPulsada, 'A'}, Recibido{Caracter, 'a'},
                          Recibido{TeclaPulsada, 'A', 1}, Recibido{TeclaSoltada, 'A'}));
  Frame({{Suceso::Tecla, tecla::kControl},
         {Suceso::Tecla, tecla::kShift},
         {Suceso::SueltaTecla, tecla::kControl}});
  EXPECT_EQ(eventos[1].modificadores, kConControl | kConShift);
  EXPECT_EQ(eventos[2].modificadores, kConShift);
  EXPECT_TRUE(raton.Estado().Tecla(tecla::kShift));
  EXPECT_FALSE(raton.Estado().Tecla(tecla::kControl));
  EXPECT_EQ(raton.Estado().teclas, 1u << 6);
}

TEST_F(Raton, QuickPressesInOnePlaceAreDoubleClicks) {
  const struct {
    int ms, dx, dy, boton;
    TipoInput segundo;
  } casos[] = {{400, 5, 5, 0, IzquierdoDoble},
               {400, 6, 0, 0, IzquierdoPulsado},
               {501, 0, 0, 0, IzquierdoPulsado},
               {500, 0, -5, 1, DerechoDoble},
               {100, 0, 0, 2, CentralDoble}};
  for (const auto& caso : casos) {
    hora += 10'000'000;
    Frame({{Suceso::Boton, 100, 100, caso.boton}, {Suceso::SueltaBoton, 100, 100, caso.boton}});
    hora += caso.ms * 1000;
    const auto segundo = Frame({{Suceso::Boton, 100 + caso.dx, 100 + caso.dy, caso.boton}});
    EXPECT_EQ(segundo.back(), (Recibido{caso.segundo, 100 + caso.dx, 100 + caso.dy})) << caso.ms;
  }
  EXPECT_EQ(raton.Estado().raton, 0b111u);
  raton.OlvidaPulsaciones();  // nobody hears how it ends on the next screen
  EXPECT_THAT(Frame({{Suceso::Boton, 100, 100, 2}, {Suceso::SueltaBoton, 100, 100, 2}}), IsEmpty());
  hora += 501'000;
  EXPECT_EQ(Frame({{Suceso::Boton, 100, 100, 2}}).back().tipo, CentralPulsado);
  EXPECT_THAT(Frame({{Suceso::SueltaBoton, 100, 100, 2}}), ElementsAre(Recibido{CentralSoltado, 100, 100}));
  // The pad's, which was pressed in a menu.
  EXPECT_THAT(Frame({{Suceso::SueltaBoton, 100, 100, 2}}), IsEmpty());
}

TEST_F(Raton, ThePointerIsReportedOnceAFrameAndBeforeAClick) {
  EXPECT_THAT(Frame({{Suceso::Mueve, 1, 1}, {Suceso::Mueve, 2, 3}}),
              ElementsAre(Recibido{PunteroMovido, 2, 3}));
  EXPECT_THAT(Frame({{Suceso::Mueve, 2, 3}}), IsEmpty());
  EXPECT_THAT(Frame({{Suceso::Mueve, 9, 9}, {Suceso::Boton, 9, 9, 0}, {Suceso::Mueve, 20, 9}}),
              ElementsAre(Recibido{PunteroMovido, 9, 9}, Recibido{IzquierdoPulsado, 9, 9},
                          Recibido{PunteroMovido, 20, 9}));
  EXPECT_THAT(Frame({{Suceso::Fuera}}), ElementsAre(Recibido{PunteroFuera}));
  EXPECT_THAT(Frame(), IsEmpty());
  EXPECT_THAT(Frame({{Suceso::Mueve, 20, 9}}), ElementsAre(Recibido{PunteroMovido, 20, 9}));
}

TEST_F(Raton, TheWheelTurnsInNotches) {
  Frame({{Suceso::Mueve, 0, 0}});
  for (const auto& [giro, muescas] : {std::pair{240, 240}, {100, 0}, {-130, -120}}) {
    Frame({{Suceso::Rueda, 0, 0, giro}});
    EXPECT_EQ(eventos.back().rueda, muescas);
  }
}

TEST_F(Raton, WhatEventsBringAboutWaitsForTheNextFrame) {
  alRecibir = [&] { raton.RecibeMando(0x10000, true); };
  EXPECT_EQ(Frame({{Suceso::Tecla, 'A'}}).size(), 1u);
  alRecibir = nullptr;
  EXPECT_THAT(Frame(), ElementsAre(Recibido{MandoPulsado, 0x10000}));
  Frame();
  EXPECT_EQ(raton.FramesInactivo(), 3);

  raton.PonReceptor(nullptr);
  raton.RecibeMando(0x10000, false);
  raton.PonReceptor([&](const EventoInput& e) { eventos.push_back(e); });
  EXPECT_THAT(Frame(), IsEmpty());
}

TEST_F(Raton, ACapturedMouseMovesAVirtualPointerInItsBox) {
  Frame({{Suceso::Mueve, 300, 200}});
  raton.Captura().Activa({300, 200});
  raton.Captura().FijaPunto({7, 8});
  EXPECT_THAT(Frame({{Suceso::Boton, 300, 200, 0}}), ElementsAre(Recibido{IzquierdoPulsado, 7, 8}));

  raton.Captura().FijaCaja({10, 20, 100, 50});
  EXPECT_EQ(raton.Captura().Cursor(), (PuntoEntero2{60, 45}));
  SDL_Event movimiento{};
  movimiento.type = SDL_MOUSEMOTION;
  movimiento.motion.xrel = 500;
  movimiento.motion.yrel = -500;
  SDL_PushEvent(&movimiento);
  EXPECT_THAT(Frame(), ElementsAre(Recibido{PunteroMovido, 109, 20}));
  EXPECT_EQ(raton.Captura().Movimiento().dx, 500);
  EXPECT_THAT(Frame({{Suceso::SueltaBoton, 300, 200, 0}}), ElementsAre(Recibido{IzquierdoSoltado, 109, 20}));

  raton.Captura().Desactiva();
  EXPECT_THAT(Frame(), IsEmpty());  // the pointer is back where it was
}

TEST_F(Raton, WhoWatchesARecordingLeavesItByKeyOrPad) {
  constexpr std::string_view kGrabado = "IS\r\nGIRO\r\n800 600\r\n0 1 0 0 1\r\n1 0 1\r\n";
  raton.PonReproductor(ReproductorInput::Lee(
      std::make_unique<FicheroMemoria>(std::vector<uint8_t>(kGrabado.begin(), kGrabado.end()))));
  std::vector<int> teclas;
  raton.PonEspectador([&](const EventoInput& e) { teclas.push_back(e.codigo); });
  Frame({{Suceso::Tecla, tecla::kEsc}});
  for (const int boton : {0, 1})
    for (const bool pulsado : {true, false})
      raton.RecibeMando(TraductorMandoTeclas::kPrimerCodigo + boton, pulsado);
  EXPECT_THAT(teclas, ElementsAre(tecla::kEsc, tecla::kEsc));
}
