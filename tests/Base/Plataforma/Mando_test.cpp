#include "Base/Plataforma/Mando.h"

#include <SDL.h>
#include <gtest/gtest.h>

using namespace plataforma;

TEST(Mando, IsReadWhileItIsThere) {
  Mando m;
  if (LeeMando(m)) GTEST_SKIP() << "this machine has a pad of its own";
  SDL_VirtualJoystickDesc d{};
  d.version = SDL_VIRTUAL_JOYSTICK_DESC_VERSION;
  d.type = SDL_JOYSTICK_TYPE_GAMECONTROLLER;
  d.naxes = 2;
  d.nbuttons = 5;
  d.nhats = 1;
  d.vendor_id = 0x047D;
  d.product_id = 0x4006;
  const int numero = SDL_JoystickAttachVirtualEx(&d);
  ASSERT_GE(numero, 0) << SDL_GetError();

  ASSERT_TRUE(LeeMando(m));
  EXPECT_EQ(m.hat[0], 0xFFFFFFFFu);
  SDL_Joystick* j = SDL_JoystickOpen(numero);
  SDL_JoystickSetVirtualAxis(j, 0, -32768);
  SDL_JoystickSetVirtualAxis(j, 1, 32767);
  SDL_JoystickSetVirtualButton(j, 4, 1);
  SDL_JoystickSetVirtualHat(j, 0, SDL_HAT_LEFTDOWN);
  ASSERT_TRUE(LeeMando(m));
  EXPECT_EQ(m.eje[0], 0);
  EXPECT_EQ(m.eje[1], 65535);
  EXPECT_EQ(m.eje[5], 32768);
  EXPECT_EQ(m.boton[4], 1);
  EXPECT_EQ(m.boton[5], 0);
  EXPECT_EQ(m.hat[0], 22500u);
  uint16_t fabricante = 0, producto = 0;
  EXPECT_TRUE(IdMando(fabricante, producto));
  EXPECT_EQ(fabricante << 16 | producto, 0x047D4006);

  SDL_JoystickClose(j);
  SDL_JoystickDetachVirtual(numero);
  EXPECT_FALSE(LeeMando(m));
}
