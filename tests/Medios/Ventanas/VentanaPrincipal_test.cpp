#include "Medios/Ventanas/VentanaPrincipal.h"

#include <gtest/gtest.h>

using plataforma::Suceso;

TEST(VentanaPrincipal, ThereIsOneAtATime) {
  VentanaPrincipal ventana, otra;
  EXPECT_FALSE(ventana.Crea({0, 0}));
  EXPECT_EQ(ventanaPrincipal, nullptr);
  ASSERT_TRUE(ventana.Crea({640, 480}));
  EXPECT_FALSE(otra.Crea({640, 480}));
  otra.Destruye();
  EXPECT_EQ(ventanaPrincipal, &ventana);
  ventana.Destruye();
  EXPECT_TRUE(otra.Crea({640, 480}));
}

TEST(VentanaPrincipal, SuspendsTheDisplayWhileItCantBeSeen) {
  VentanaPrincipal ventana;
  ASSERT_TRUE(ventana.Crea({640, 480}));
  const DispositivoGrafico& d = ventana.dispositivo;
  const struct {
    Suceso suceso;
    bool activo, completa;
  } pasos[] = {
      {Suceso::SinFoco, true, false},  // a window can be watched without being used
      {Suceso::Foco, true, false},      {Suceso::Minimizada, false, false}, {Suceso::Restaurada, true, false},
      {Suceso::Maximizada, true, true}, {Suceso::SinFoco, true, true},      {Suceso::Foco, true, true},
  };
  for (const auto& p : pasos) {
    EXPECT_FALSE(ventana.Atiende({p.suceso}));
    EXPECT_EQ(d.Activo(), p.activo) << static_cast<int>(p.suceso);
    EXPECT_EQ(d.Modo(), (ModoVideo{640, 480, p.completa})) << static_cast<int>(p.suceso);
  }
  EXPECT_TRUE(ventana.CambiaModoVideo(800, 600));
  EXPECT_EQ(d.Modo(), (ModoVideo{800, 600, true}));

  ventana.PermiteCierre(false);
  EXPECT_FALSE(ventana.Atiende({Suceso::Cierre}));
  EXPECT_TRUE(d.Activo());
  ventana.PermiteCierre(true);
  int veces = 0;
  for (plataforma::Aviso aviso; plataforma::Siguiente(aviso);) veces += ventana.Atiende(aviso);
  EXPECT_EQ(veces, 1);
}

TEST(DispositivoGrafico, ShowsACopyOfTheBackSurface) {
  VentanaPrincipal ventana;
  ASSERT_TRUE(ventana.Crea({640, 480}));
  DispositivoGrafico& d = ventana.dispositivo;
  d.Trasera().Fila(479)[639] = 0x1234;
  d.Presenta();
  d.Trasera().Fila(479)[639] = 0;
  EXPECT_EQ(d.Frontal().Fila(479)[639], 0x1234);
  d.Suspende();
  d.Presenta();
  EXPECT_EQ(d.Frontal().Fila(479)[639], 0x1234);
  EXPECT_FALSE(d.PonModo({-1, 480}));
  EXPECT_TRUE(d.Restaura());
  EXPECT_EQ(d.Modo(), (ModoVideo{640, 480}));
  EXPECT_TRUE(d.PonModo({800, 600}));  // isn't black until the next picture comes
  EXPECT_EQ(d.Trasera().Fila(599)[799], 0x1234);
}
