// What is seen of an entity besides its model: outlines, sprites, effects and footprints.
#include "Cuerpo/Animadores/EfectoParticulas.h"
#include "Cuerpo/Animadores/SpriteEscena.h"
#include "Cuerpo/Sentidos/VigilanciaEstado.h"
#include "EntornoAnimador.h"
#include "Medios/EngineGrafico/GEObjetoSilueta.h"
#include "Mundo/Bicho/Motor.h"
#include "Mundo/Suelo/Sector.h"
#include "Mundo/Suelo/Volumen.h"

class Escena : public EntornoAnimador {
 protected:
  static const GEObjetoSilueta* Silueta(const Bicho& b) {
    return static_cast<GEObjetoSilueta*>(b.animador->GetItem().GetParte(6));
  }
  static int TicksHastaApagarse(const Bicho& b) {
    int ticks = 0;
    for (Ticks(1); Silueta(b) && ticks < 99; Ticks(1)) ++ticks;
    return ticks;
  }

  // T.AN2 with these sequences, of pictures that the sample has; "@" stands for a frame.
  void PonAn2(std::string secuencias, const std::string& claves = "") {
    std::filesystem::copy(CarpetaMuestra() + "DATA/FX/FX.GRL", carpeta / "DATA/ANIMS/GRL");
    for (size_t i; (i = secuencias.find('@')) != std::string::npos;) secuencias.replace(i, 1, "( Smoke )");
    Entorno::Pon("DATA/ANIMS/T.AN2",
                 "[ .LIBRERIA FX.GRL .SECUENCIAS ( " + secuencias + " ) " + claves + " ]");
  }
};

TEST_F(Escena, AnOutlineLastsAsLongAsItsReason) {
  Bicho& b = Anima();
  b.ResaltaTemporal();
  EXPECT_EQ(TicksHastaApagarse(b), 10);

  b.ActivaResaltado(Bicho::kResalteBajoPuntero);
  Ticks(20);
  EXPECT_EQ(Silueta(b)->nivel, 31);
  b.QuitaResaltado(Bicho::kResalteBajoPuntero);
  Ticks(2);
  b.ActivaResaltado(Bicho::kResalteObjetivo);  // while it fades
  Ticks(1);
  EXPECT_EQ(Silueta(b)->nivel, 27);
  b.QuitaResaltado(Bicho::kResalteObjetivo);
  EXPECT_EQ(TicksHastaApagarse(b), 6);

  b.ResaltaTemporal();
  b.Destella();
  EXPECT_EQ(TicksHastaApagarse(b), 32);
  EXPECT_EQ(b.GetResaltado(), 0u);
  EXPECT_TRUE(mundo->Animaciones().resaltados.empty());

  b.nuncaResaltado = true;
  b.Destella();
  EXPECT_EQ(TicksHastaApagarse(b), 0);
  b.nuncaResaltado = false;
  b.Destella();
  mundo->EliminaBicho(b);
  Ticks(1);
  EXPECT_TRUE(mundo->Animaciones().resaltados.empty());
}

TEST_F(Escena, ASelectionZoneChangesItsShapeUnlessItIsFixed) {
  Bicho& b = Pon("IT", ".ZONASELECCION ( Cilindro [ .RADIO 10 .ALTURA 45 ] )");
  const Volumen* antes = b.zonaSeleccion.get();
  b.SetZonaSeleccionCilindro(20, 10);
  EXPECT_EQ(b.zonaSeleccion.get(), antes);
  b.SetZonaSeleccionCharco(30);
  EXPECT_EQ(b.zonaSeleccion->Tipo(), 13);
  EXPECT_EQ(b.zonaSeleccion->Posicion(), b.GetPosicion());
  EXPECT_TRUE(b.SetZonaSeleccionPoligono(30, "(-26 22) (-26 2) (32 2) (32 22)"));
  b.zonaFija = true;
  b.SetZonaSeleccionCharco(30);
  EXPECT_EQ(b.zonaSeleccion->Tipo(), 3);
}

TEST_F(Escena, ASpriteLoopsOrEndsAndIsSaved) {
  PonAn2("[ .NOMBRE 00RUEDA .FRAMES ( @ @ @ @ @ ) ] [ .NOMBRE 01CAE .LOOP 0 .FRAMES ( @ () @ ) ]",
         ".VELAVANCE 0.5 .ADITIVO 1 .BITMAPS_FONDO 1");
  Bicho& b = Pon("IT", ".ANIMADOR ( Animador2d [ .ANI t.an2 .VOL ( Cilindro [ .RADIO 5 ] ) ] )");
  SpriteEscena& sprite = *b.sprite;
  EXPECT_EQ(sprite.GetItem().capa, 2);
  sprite.PonFotograma(3.5f);
  sprite.PonFotograma(5);
  EXPECT_FALSE(sprite.Avanza(1));
  EXPECT_EQ(sprite.GetFotograma(), 0.5f);
  EXPECT_FALSE(b.PonSecuenciaSprite("01CAE"));
  EXPECT_TRUE(b.PonSecuenciaSprite("CAE"));
  for (int i = 0; i < 3; ++i) b.Actualiza();

  FlujoEscritura guardado;
  b.Serializa(guardado);
  FlujoLectura lectura({guardado.Datos().begin(), guardado.Datos().end()});
  Bicho cargado;
  cargado.Serializa(lectura);
  ASSERT_FALSE(lectura.Fallo()) << lectura.Motivo();
  EXPECT_TRUE(cargado.sprite->Avanza());
  EXPECT_EQ(cargado.sprite->GetFotograma(), 1.5f);
}

TEST_F(Escena, ASpriteWithoutItsPicturesFailsTheEntity) {
  PonAn2("[ .FRAMES ( @ ( NOWHERE ) ) ]");
  EXPECT_FALSE(Carga(".ANIMADOR ( Animador2d [ .ANI T.AN2 .VOL ( Cilindro [ ] ) ] )"));
}

TEST_F(Escena, ASplashComesAgainInEachRoundAndAnEmitterEndsWithItsParticles) {
  EfectoParticulas efecto(0, 2, 10, 10);
  efecto.PonEmisor(0, {.tipo = TipoEmisor::ChapoteoNormal, .inicio = 10});
  std::string visto;
  for (int frame : {0, 9, 10, 20, 0, 5, 6, 11}) {
    efecto.Actualiza(frame);
    visto += efecto.GetItem().GetParte(0) ? 'x' : '.';
  }
  EXPECT_EQ(visto, "..xxxx.x");

  efecto.PonEmisor(0, {.tipo = TipoEmisorPorNombre("humillo"), .fin = 15, .quitarAlTerminar = true});
  for (int i = 0; i < 6; ++i) efecto.Actualiza();
  EXPECT_FALSE(efecto.HaTerminado());
  for (int i = 0; i < 300; ++i) efecto.Actualiza();
  EXPECT_FALSE(efecto.GetEmisor(0));
  EXPECT_TRUE(efecto.HaTerminado());
}

TEST_F(Escena, BloodAndFireEndByThemselvesOrWithHiding) {
  Bicho& b = Anima();
  const GEItemDibujo& item = b.animador->GetItem();
  b.PonRastroSangre();
  b.PonQuemandose(true);
  Ticks(3);
  EXPECT_TRUE(item.GetParte(2));
  Ticks(200);
  EXPECT_FALSE(item.GetParte(2));
  EXPECT_TRUE(item.GetParte(5));
  b.PonQuemandose(false);
  Ticks(50);
  EXPECT_FALSE(item.GetParte(5));

  b.PideAnimHerido(true, ANIM_HERIDO);
  EXPECT_TRUE(item.GetParte(2));
  b.SetVisible(false);
  EXPECT_FALSE(item.GetParte(2));
}

TEST_F(Escena, TracksAreLeftEverySixtyUnitsOfSoftGroundAndFade) {
  struct EnMarcha : Motor {
    float GetVelocidad() const override { return 7; }
    void Actualiza() override {}
    void IniciaEnMundo() override {}
  };
  const auto camina = [this](std::string_view token) -> Bicho& {
    Bicho& b = Pon(token, ".ACCIONES ( ( Ac_DejarPisadasLogicas [ ] ) )");
    b.IniciaEnMundo();
    b.motor = std::make_unique<EnMarcha>();
    mundo->RegistraBicho(b, EJEC);
    mundo->AplicaCambios();
    return b;
  };
  Bicho& b = camina("IT");
  const auto anda = [&](int pasos) {
    while (pasos-- > 0) Mueve(b, {7, 0, 0});
  };
  anda(10);
  EXPECT_FALSE(mundo->BuscaBichoPorToken("PISADA00000"));
  b.GetSector()->opciones |= Sector::kDejanHuellas;
  anda(10);
  const Ref<Bicho> segunda = mundo->BuscaBichoPorToken("PISADA00001");
  ASSERT_TRUE(segunda);
  EXPECT_EQ(segunda->GetPosicion(), b.GetPosicion());
  EXPECT_EQ(segunda->Datos<DatosPisada>()->dueno, &b);
  VigilanciaEstado rastro;
  EXPECT_TRUE(rastro.Observa(*segunda));
  Ticks(150);
  EXPECT_TRUE(segunda->categorias & VISI);
  Ticks(1);
  EXPECT_FALSE(segunda);

  Bicho& otro = camina("OTRO");
  for (int i = 0; i < 10; ++i) Mueve(otro, {7, 0, 0});
  ASSERT_TRUE(mundo->BuscaBichoPorToken("PISADA00002"));
  EXPECT_TRUE(rastro.Observa(*mundo->BuscaBichoPorToken("PISADA00002"))) << "the next one's are newer";
}
