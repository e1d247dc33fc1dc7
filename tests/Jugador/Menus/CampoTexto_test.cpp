#include "Jugador/Menus/CampoTexto.h"

#include <gtest/gtest.h>

#include "Base/Plataforma/Texto.h"

TEST(CampoTexto, TakesCharactersOfTwoBytesAsOne) {
  plataforma::PonTextoOriental(true);
  CampoTexto campo(6);
  const auto teclea = [&](int codigo) { campo.Recibe({.tipo = TipoInput::Caracter, .codigo = codigo}); };
  for (const int codigo : {0x20, 0xC4E3, 0x61, 0xBAC3, 0xC2F0, 0x62}) teclea(codigo);
  EXPECT_EQ(campo.Texto(),
            "\xC4\xE3"
            "a"
            "\xBA\xC3"
            "b");
  teclea('\b');
  teclea('\b');
  EXPECT_EQ(campo.Texto(),
            "\xC4\xE3"
            "a");
  plataforma::PonTextoOriental(false);
}
