#include "Jugador/Aplicacion/CursorSoftware.h"

#include <gtest/gtest.h>

#include "Jugador/Aplicacion/ConjuntoCursores.h"
#include "Medios/LibreriaGrafica/Grafico.h"

TEST(CursorSoftware, LeavesNoTraceWhereItWas) {
  Superficie fondo(64, 48), pantalla(64, 48);
  for (int y = 0; y < 48; ++y)
    for (int x = 0; x < 64; ++x) fondo.Fila(y)[x] = static_cast<uint16_t>(x * 1000 + y);
  const ConjuntoCursores cursores;
  CursorSoftware cursor;
  cursor.PonGrafico(cursores.GetGrafico(0));

  pantalla = fondo;
  cursor.PintaEnFrame(pantalla);
  EXPECT_EQ(pantalla, fondo);  // not asked to be seen yet
  cursor.Muestra(true);
  // Within the picture, overlapping, across every edge, and beyond.
  for (const PuntoEntero2 p :
       {PuntoEntero2{20, 20}, {22, 19}, {-5, 10}, {60, 44}, {3, -9}, {200, 10}, {0, 0}}) {
    cursor.Mueve(p);
    EXPECT_TRUE(cursor.Repinta(pantalla));
    EXPECT_FALSE(cursor.Repinta(pantalla));
    Superficie directo = fondo;
    CursorSoftware otro = cursor;
    otro.PintaEnFrame(directo);
    EXPECT_EQ(pantalla, directo) << p.x << ", " << p.y;
    EXPECT_EQ(pantalla == fondo, p.x == 200) << p.x << ", " << p.y;
  }
  cursor.Muestra(false);
  EXPECT_TRUE(cursor.Repinta(pantalla));
  EXPECT_EQ(pantalla, fondo);
}
