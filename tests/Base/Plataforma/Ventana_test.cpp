#include "Base/Plataforma/Ventana.h"

#include <gtest/gtest.h>

#include <cstring>
#include <string>
#include <vector>

#include "Base/Plataforma/Interior.h"
#include "Base/Plataforma/Pantalla.h"
#include "Base/Plataforma/Reloj.h"
#include "Base/Plataforma/Texto.h"

using namespace plataforma;

namespace {

class Ventana : public testing::Test {
 protected:
  Ventana() {
    EXPECT_TRUE(CreaVentana("Prueba"));
    EXPECT_TRUE(PonModo(320, 240, false));
    SDL_SetWindowSize(VentanaSdl(), 640, 480);
    SDL_PumpEvents();
    Vacia();
  }
  ~Ventana() override { DestruyeVentana(); }

  void Vacia() {
    for (Aviso a; Siguiente(a);) {
    }
  }

  void Tecla(SDL_EventType tipo, SDL_Scancode sitio, SDL_Keycode simbolo, int mod = 0) {
    SDL_Event e{};
    e.type = tipo;
    e.key.keysym = {sitio, simbolo, static_cast<uint16_t>(mod), 0};
    SDL_PushEvent(&e);
  }
  void Texto(const char* utf8) {
    SDL_Event e{};
    e.type = SDL_TEXTINPUT;
    std::strcpy(e.text.text, utf8);
    SDL_PushEvent(&e);
  }
  void Raton(SDL_EventType tipo, int x, int y, int boton = 0) {
    SDL_Event e{};
    e.type = tipo;
    if (tipo == SDL_MOUSEMOTION)
      e.motion.x = x, e.motion.y = y, e.motion.xrel = 3, e.motion.yrel = -4;
    else if (tipo == SDL_MOUSEWHEEL)
      e.wheel.y = y;
    else
      e.button.x = x, e.button.y = y, e.button.button = static_cast<uint8_t>(boton);
    SDL_PushEvent(&e);
  }
  void DeVentana(uint8_t suceso) {
    SDL_Event e{};
    e.type = SDL_WINDOWEVENT;
    e.window.event = suceso;
    SDL_PushEvent(&e);
  }

  // All that is waiting, one word an event, such as "K65.0".
  std::string Avisos() {
    static const char* const kLetras[] = {"K", "k", "C",   "D",   "B",   "b",   "R",   "M",  "F",
                                          "+", "-", "min", "res", "max", "esc", "cap", "fin"};
    std::string t;
    for (Aviso a; Siguiente(a);) {
      t += t.empty() ? "" : " ";
      t += kLetras[static_cast<int>(a.tipo)];
      if (a.tipo <= Suceso::Mueve) t += std::to_string(a.a) + "." + std::to_string(a.b);
      if (a.tipo >= Suceso::Boton && a.tipo <= Suceso::Rueda) t += "." + std::to_string(a.c);
    }
    return t;
  }
};

}  // namespace

TEST_F(Ventana, KeysHaveTheCodesOfKeyMaps) {
  const struct {
    SDL_Scancode sitio;
    SDL_Keycode simbolo;
    int mod, codigo;
  } casos[] = {
      {SDL_SCANCODE_Q, 'a', 0, 'A'},            // a French A: by its letter
      {SDL_SCANCODE_A, 0x444, 0, 'A'},          // a Russian keyboard: by its place
      {SDL_SCANCODE_2, 0xE9, 0, '2'},           // a French digit row
      {SDL_SCANCODE_SEMICOLON, 0xF1, 0, 0xC0},  // ñ
      {SDL_SCANCODE_GRAVE, 0xBA, 0, 0xDC},      // º
      {SDL_SCANCODE_BACKSLASH, '\\', 0, 0xDC}, {SDL_SCANCODE_MINUS, '-', 0, 0xBD},
      {SDL_SCANCODE_F12, SDLK_F12, 0, 0x7B},   {SDL_SCANCODE_KP_8, SDLK_KP_8, KMOD_NUM, 0x68},
      {SDL_SCANCODE_KP_8, SDLK_KP_8, 0, 0x26},  // an arrow without Num Lock
      {SDL_SCANCODE_RALT, SDLK_MODE, 0, 0x12},
  };
  for (const auto& c : casos) {
    Tecla(SDL_KEYDOWN, c.sitio, c.simbolo, c.mod);
    Tecla(SDL_KEYUP, c.sitio, c.simbolo, c.mod);
    const std::string n = std::to_string(c.codigo);
    EXPECT_EQ(Avisos(), "K" + n + ".0 k" + n + ".0") << c.simbolo;
  }
}

TEST_F(Ventana, TwoKeysOfOneCodeAreUpWhenTheLastOneIs) {
  Tecla(SDL_KEYDOWN, SDL_SCANCODE_LSHIFT, SDLK_LSHIFT);
  Tecla(SDL_KEYDOWN, SDL_SCANCODE_RSHIFT, SDLK_RSHIFT);
  Tecla(SDL_KEYUP, SDL_SCANCODE_LSHIFT, SDLK_LSHIFT);
  EXPECT_EQ(Avisos(), "K16.0 K16.1");
  EXPECT_TRUE(TeclaAbajo(0x10));
  Tecla(SDL_KEYUP, SDL_SCANCODE_RSHIFT, SDLK_RSHIFT);
  EXPECT_EQ(Avisos(), "k16.0");
  EXPECT_FALSE(TeclaAbajo(0x10));
}

TEST_F(Ventana, CharactersComeInTheGamesCode) {
  Tecla(SDL_KEYDOWN, SDL_SCANCODE_RETURN, SDLK_RETURN);
  Tecla(SDL_KEYDOWN, SDL_SCANCODE_S, 's', KMOD_LCTRL);
  EXPECT_EQ(Avisos(), "K13.0 C13.0 K83.0 C19.0");
  Texto("añ€");
  EXPECT_EQ(Avisos(), "C97.0 C241.0 C128.0");
  for (const char* texto : {"中文", "Việt", "ś?"}) Texto(texto);
  EXPECT_EQ(Avisos(), "C86.0 C105.0 C116.0 C115.0 C63.0") << "without what it can't write";
  PonTextoOriental(true);
  Texto("a中");
  EXPECT_EQ(Avisos(), "C97.0 D" + std::to_string(0xD6D0) + ".0");
  PonTextoOriental(false);
}

TEST_F(Ventana, ThePointerIsInGamePixels) {
  int x, y;
  Raton(SDL_MOUSEMOTION, 101, 60);
  Raton(SDL_MOUSEBUTTONDOWN, 638, 479, SDL_BUTTON_RIGHT);
  Raton(SDL_MOUSEWHEEL, 0, -2);
  EXPECT_EQ(Avisos(), "M50.30 B319.239.1 R319.239.-240");
  EXPECT_TRUE(BotonAbajo(1));

  SDL_SetWindowSize(VentanaSdl(), 800, 480);  // bars of 80 to the left and right
  Vacia();
  Raton(SDL_MOUSEMOTION, 82, 0);
  Raton(SDL_MOUSEMOTION, 10, 0);
  EXPECT_EQ(Avisos(), "M1.0 M0.0");
  Raton(SDL_MOUSEMOTION, 900, 0);
  EXPECT_EQ(Avisos(), "F");
  EXPECT_FALSE(Puntero(x, y));
  Captura(true);
  Raton(SDL_MOUSEMOTION, 900, -20);
  EXPECT_EQ(Avisos(), "M410.-10");
  EXPECT_TRUE(Puntero(x, y));
}

TEST_F(Ventana, ThePointerKeepsItsPlaceWhenThePictureChangesItsSize) {
  Raton(SDL_MOUSEMOTION, 320, 120);
  Vacia();
  ASSERT_TRUE(PonModo(640, 480, false));
  int x, y;
  EXPECT_TRUE(Puntero(x, y));
  EXPECT_EQ(x, 321);  // the middle of the old pixel
  EXPECT_EQ(y, 121);
}

TEST_F(Ventana, WithoutFocusNothingStaysDown) {
  Tecla(SDL_KEYDOWN, SDL_SCANCODE_UP, SDLK_UP);
  Raton(SDL_MOUSEBUTTONDOWN, 0, 0, SDL_BUTTON_LEFT);
  Avisos();
  EXPECT_TRUE(TeclaAbajo(0x26) && BotonAbajo(0));
  Captura(true);
  DeVentana(SDL_WINDOWEVENT_FOCUS_LOST);
  EXPECT_EQ(Avisos(), "cap -");
  EXPECT_FALSE(TeclaAbajo(0x26) || BotonAbajo(0) || TieneFoco());
  DeVentana(SDL_WINDOWEVENT_FOCUS_GAINED);
  EXPECT_EQ(Avisos(), "+");
  EXPECT_TRUE(TieneFoco());
}

TEST_F(Ventana, InjectedEventsCountLikeRealOnes) {
  int x, y;
  Inyecta({Suceso::Tecla, 'A'});
  Inyecta({Suceso::Mueve, 7, 8});
  EXPECT_FALSE(TeclaAbajo('A'));  // not before they are taken
  EXPECT_EQ(Avisos(), "K65.0 M7.8");
  EXPECT_TRUE(TeclaAbajo('A') && Puntero(x, y));
  EXPECT_EQ(x * 100 + y, 708);
}

TEST_F(Ventana, AWaitEndsWithTheNextEvent) {
  const int64_t principio = Cuenta();
  EXPECT_FALSE(EsperaSuceso(principio + kFrecuencia / 50));
  EXPECT_GE(Cuenta(), principio + kFrecuencia / 50);
  Raton(SDL_MOUSEMOTION, 2, 2);
  EXPECT_TRUE(EsperaSuceso(Cuenta() + 1000 * kFrecuencia));
  EXPECT_EQ(Avisos(), "M1.1");  // it is still there to be taken
  Inyecta({Suceso::Foco});
  EXPECT_TRUE(EsperaSuceso(Cuenta() + 1000 * kFrecuencia));
}

TEST_F(Ventana, RelativeMotionAddsUp) {
  RatonRelativo(true);
  Avisos();
  TomaMovimiento();
  Raton(SDL_MOUSEMOTION, 100, 100);
  Raton(SDL_MOUSEMOTION, 100, 100);
  Raton(SDL_MOUSEWHEEL, 0, 1);
  EXPECT_EQ(Avisos().substr(0, 1), "R");
  const Movimiento m = TomaMovimiento();
  EXPECT_EQ(m.dx, 6);
  EXPECT_EQ(m.dy, -8);
  EXPECT_EQ(m.dz, 120);
  EXPECT_EQ(TomaMovimiento().dx, 0);
  RatonRelativo(false);
}

TEST_F(Ventana, PicturesArriveOnTheScreen) {
  std::vector<uint16_t> pixeles(320 * 240, 0x07E0);
  pixeles[0] = 0xF800;
  pixeles.back() = 0xFFFF;
  Presenta(pixeles.data(), 320);
  SDL_Renderer* pintor = SDL_GetRenderer(VentanaSdl());
  std::vector<uint32_t> visto(640 * 480);
  Repinta();
  ASSERT_EQ(SDL_RenderReadPixels(pintor, nullptr, SDL_PIXELFORMAT_ARGB8888, visto.data(), 640 * 4), 0)
      << SDL_GetError();
  const auto color = [&](int x, int y) { return visto[y * 640 + x] & 0xFFFFFF; };
  EXPECT_EQ(color(1, 1), 0xFF0000u);
  EXPECT_EQ(color(2, 1), 0x00FF00u);
  EXPECT_EQ(color(638, 478), 0xFFFFFFu);
  EXPECT_EQ(color(637, 478), 0x00FF00u);
}

// Run by itself under a virtual display.
TEST(VentanaReal, ShowsThePictureAndFollowsThePointer) {
  if (!HayPantalla()) GTEST_SKIP() << "no display";
  ASSERT_TRUE(CreaVentana("Prueba"));
  const std::vector<uint16_t> pixeles(320 * 240, 0x001F);
  for (const bool completa : {false, true, false}) {
    ASSERT_TRUE(PonModo(320, 240, completa));
    bool llego = false;
    for (int i = 0; i < 100 && !llego; ++i) {
      PonPuntero(100 + i % 2, 50);
      for (Aviso a; Siguiente(a);) llego |= a.tipo == Suceso::Mueve && a.a / 2 == 50 && a.b == 50;
      Presenta(pixeles.data(), 320);
      SDL_Delay(10);
    }
    EXPECT_TRUE(llego) << completa;
    Repinta();
    uint32_t centro = 0;
    int w, h;
    SDL_GetWindowSize(VentanaSdl(), &w, &h);
    const SDL_Rect punto{w / 2, h / 2, 1, 1};
    SDL_RenderReadPixels(SDL_GetRenderer(VentanaSdl()), &punto, SDL_PIXELFORMAT_ARGB8888, &centro, 4);
    EXPECT_EQ(centro & 0xFFFFFF, 0x0000FFu) << completa;
  }
  DestruyeVentana();
}

TEST(Amplia565, GivesEveryColourWhateverTheLength) {
  std::vector<uint16_t> todos(65536);
  for (size_t i = 0; i < todos.size(); ++i) todos[i] = static_cast<uint16_t>(i);
  std::vector<uint32_t> salida(todos.size());
  Amplia565(salida.data(), todos.data(), todos.size());
  for (const uint16_t p : todos) {
    uint32_t uno;
    Amplia565(&uno, &p, 1);
    ASSERT_EQ(salida[p], uno) << p;
    ASSERT_EQ(uno >> 24, 255u);
    ASSERT_NEAR(uno >> 16 & 255, (p >> 11) * 255 / 31.0, 1) << p;
    ASSERT_NEAR(uno >> 8 & 255, (p >> 5 & 63) * 255 / 63.0, 1) << p;
    ASSERT_NEAR(uno & 255, (p & 31) * 255 / 31.0, 1) << p;
  }
}
