#include "Base/Plataforma/Dialogos.h"

#include <gtest/gtest.h>

#include <cstring>

#include "Base/Plataforma/Interior.h"
#include "Base/Plataforma/Ventana.h"

using namespace plataforma;

namespace {

// Acts on the dialogs' window as a person would, through the events of the system.
class Dialogos : public testing::Test {
 protected:
  Dialogos() {
    hoja.controles = {{1, ClaseControl::Casilla, 10, 10, 200, 18, "Visibles"},
                      {2, ClaseControl::Opcion, 10, 40, 200, 18, "HIGH"},
                      {3, ClaseControl::Barra, 10, 70, 200, 18},
                      {4, ClaseControl::Campo, 10, 100, 200, 18, "a\xF1o"},
                      {5, ClaseControl::Lista, 10, 130, 200, 80},
                      {6, ClaseControl::Boton, 10, 220, 200, 30, "Save"}};
    hoja.controles[2].maximo = 100;
    hoja.controles[4].lineas = {"uno", "dos", "tres"};
    EXPECT_TRUE(AbreVentanaDialogos());
    DialogoAlFrente(hoja);
    for (uint32_t id = 1; id < 1000; ++id)
      if (SDL_GetWindowFromID(id) && SDL_GetWindowFromID(id) != VentanaSdl()) ventana = id;
    Frame();
    Frame();
  }
  ~Dialogos() override { CierraVentanaDialogos(); }

  void Frame() {
    for (Aviso a; Siguiente(a);) ++ajenos;
    Hoja* const hojas[] = {&hoja};
    for (const Gesto& g : PintaDialogos(hojas)) gestos += "UDAC"[g.clase] + std::to_string(g.control) + " ";
  }

  void Clic(int x, int y) {
    SitioEnDialogo(x, y);
    for (const auto tipo : {SDL_MOUSEMOTION, SDL_MOUSEBUTTONDOWN, SDL_MOUSEBUTTONUP}) {
      SDL_Event e{};
      e.type = tipo;
      e.window.windowID = ventana;
      if (tipo == SDL_MOUSEMOTION)
        e.motion.x = x, e.motion.y = y;
      else
        e.button.x = x, e.button.y = y, e.button.button = SDL_BUTTON_LEFT;
      SDL_PushEvent(&e);
      Frame();
    }
  }
  void Tecla(SDL_Scancode sitio) {
    for (const auto tipo : {SDL_KEYDOWN, SDL_KEYUP}) {
      SDL_Event e{};
      e.type = tipo;
      e.key.windowID = ventana;
      e.key.keysym.scancode = sitio;
      SDL_PushEvent(&e);
    }
    Frame();  // both in one
    Frame();
  }
  void Escribe(const char* utf8) {
    SDL_Event e{};
    e.type = SDL_TEXTINPUT;
    e.text.windowID = ventana;
    std::strcpy(e.text.text, utf8);
    SDL_PushEvent(&e);
    Frame();
  }

  Hoja hoja{"Prueba", {}};
  uint32_t ventana = 0;
  std::string gestos;
  int ajenos = 0;  // events that reached the game
};

}  // namespace

TEST_F(Dialogos, ClicksAndKeysReachTheControls) {
  auto& c = hoja.controles;
  ajenos = 0;
  Clic(18, 19);
  EXPECT_TRUE(c[0].marcado);
  Clic(18, 49);
  EXPECT_TRUE(c[1].marcado);
  Clic(110, 79);
  EXPECT_NEAR(c[2].posicion, 50, 3);
  EXPECT_EQ(gestos, "U1 U2 U3 ");

  gestos.clear();
  Clic(190, 109);
  Tecla(SDL_SCANCODE_END);
  Escribe("ñ");
  EXPECT_EQ(c[3].texto, "a\xF1o\xF1");
  Tecla(SDL_SCANCODE_RETURN);  // ends the text, not the dialog
  Clic(60, 160);
  EXPECT_EQ(c[4].elegida, 1);
  Clic(60, 160);
  Clic(110, 235);
  EXPECT_EQ(gestos, "U4 U5 D5 U6 ");

  gestos.clear();
  Tecla(SDL_SCANCODE_RETURN);
  Tecla(SDL_SCANCODE_ESCAPE);
  EXPECT_EQ(gestos, "A0 C0 ");
  EXPECT_EQ(ajenos, 0);
}

TEST_F(Dialogos, ShiftMayBeLetGoInATextField) {
  Clic(190, 109);
  SDL_Event e{};
  e.key.windowID = ventana;
  e.key.keysym.scancode = SDL_SCANCODE_LSHIFT;
  for (const bool pulsada : {true, false}) {
    e.type = pulsada ? SDL_KEYDOWN : SDL_KEYUP;
    SDL_SetModState(pulsada ? KMOD_LSHIFT : KMOD_NONE);
    SDL_PushEvent(&e);
    Frame();
  }
  Escribe("Q");
  EXPECT_NE(hoja.controles[3].texto.find('Q'), std::string::npos);
}

TEST_F(Dialogos, WhatIsTypedComesBeforeTheClickAfterIt) {
  Clic(190, 109);
  for (const char letra : std::string_view("xyz")) {  // all in one frame
    SDL_Event e{};
    e.key.windowID = ventana;
    e.key.keysym = {static_cast<SDL_Scancode>(SDL_SCANCODE_A + letra - 'a'), letra, 0, 0};
    e.type = SDL_KEYDOWN;
    SDL_PushEvent(&e);
    e = {};
    e.type = SDL_TEXTINPUT;
    e.text.windowID = ventana;
    e.text.text[0] = letra;
    SDL_PushEvent(&e);
  }
  Clic(18, 19);
  EXPECT_NE(hoja.controles[3].texto.find("xyz"), std::string::npos);
}

TEST_F(Dialogos, ClosingTheWindowCancelsTheDialogsAndLeavesTheGameAlone) {
  SDL_Event e{};
  e.type = SDL_WINDOWEVENT;
  e.window.windowID = ventana;
  e.window.event = SDL_WINDOWEVENT_CLOSE;
  SDL_PushEvent(&e);
  ajenos = 0;
  Frame();
  Frame();
  EXPECT_EQ(gestos, "C0 ");
  EXPECT_EQ(ajenos, 0);
}
