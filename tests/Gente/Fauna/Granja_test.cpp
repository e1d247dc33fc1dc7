#include <gmock/gmock.h>

#include "Gente/Fauna/ComporCanelo.h"
#include "Gente/Fauna/ComporDoberman.h"
#include "Jugador/Interfaz/EntornoInterfaz.h"
#include "Mision/Intendencia/ReglasMision.h"
#include "Mundo/Bicho/Impacto.h"
#include "Mundo/Bicho/Marcas.h"
#include "Mundo/Mundo.h"
#include "Mundo/Suelo/Escenario.h"

class Granja : public EntornoInterfaz {
 protected:
  using Perro = ComporDoberman::Estado;

  void SetUp() override { Juega("GRANJA"); }
  static Perro Guardian() {
    return dynamic_cast<ComporDoberman&>(*Quien("GUARDIAN").GetComportamiento()).GetEstado();
  }
  bool HastaQueEl(Perro estado) {
    return Hasta([&] { return Guardian() == estado; }, 600);
  }
  static PosicionMundo En(float x, float y) {
    return {{x, y, 0}, mundo->GetEscenario(0)->GetSectorEnPunto({x, y})};
  }
};

TEST_F(Granja, TheWhistleCallsTheDogAndDruggedMeatPutsTheGuardDogToSleep) {
  ASSERT_TRUE(Boton("IT_SILBATO_S"));
  Clic(*Boton("IT_SILBATO_S"));
  const auto& chispa = dynamic_cast<ComporCanelo&>(*Quien("CHISPA").GetComportamiento());
  EXPECT_TRUE(Hasta([&] { return chispa.GetEstado() == ComporCanelo::Estado::EsperaSilbador; }));
  EXPECT_EQ(Guardian(), Perro::Patrulla);

  Quien("CARNE").Mensaje(CodigoMensaje::NARCOTIZA);
  Frames(2);
  ASSERT_TRUE(Boton("IT_COMIDA_PERRO_NARCOTIZADA_S"));
  Clic(*Boton("IT_COMIDA_PERRO_NARCOTIZADA_S"));
  Senala(Pixel(Vector3{380, 150, 0}));
  EXPECT_EQ(CursorActual(), Cursor::ComidaPerroNarcotizada);
  Quien("BREVANE").marcas = 0;
  Clic(Pixel(Vector3{380, 150, 0}));
  ASSERT_TRUE(HastaQueEl(Perro::Come));
  Frames(20);
  Foto("granja");
  ASSERT_TRUE(HastaQueEl(Perro::Narcotizado));
  Quien("BREVANE").marcas = kMarcaIntruso;
  PosicionMundo refugio = En(300, 150);
  Quien("GUARDIAN").Mensaje(CodigoMensaje::AVISO_ATROPELLO, refugio);
  Frames(60);
  EXPECT_EQ(Guardian(), Perro::Narcotizado);
  EXPECT_TRUE(Quien("GUARDIAN").estado & Bicho::kTumbado);
}

TEST_F(Granja, TheGuardDogBitesOnceAnAttackAndLooksRoundWhenItLosesHim) {
  Bicho& prota = Quien("BREVANE");
  prota.MueveA(En(760, 100), 0);
  const int32_t vida = prota.vida;
  ASSERT_TRUE(HastaQueEl(Perro::Ataca));
  ASSERT_TRUE(HastaQueEl(Perro::Persigue));
  prota.marcas = 0;
  EXPECT_TRUE(HastaQueEl(Perro::Otea));
  EXPECT_EQ(prota.vida, vida - 50);
  EXPECT_TRUE(HastaQueEl(Perro::Patrulla));
  EnviaImpacto(Quien("GUARDIAN"), {Impacto(TipoImpacto::Mortal)});
  Frames(30);
  EXPECT_TRUE(Quien("GUARDIAN").estado & Bicho::kMuerto);
}

TEST_F(Granja, ItsLessonAlsoEndsWithTheGuardDogDeadOnTheGravel) {
  for (const char* quien : {"GUARDIAN", "BREVANE"}) ASSERT_TRUE(Quien(quien).MueveA(En(860, 260), 0));
  EnviaImpacto(Quien("GUARDIAN"), {Impacto(TipoImpacto::Mortal)});
  EXPECT_TRUE(Hasta([] { return mundo->Reglas().finMision.Mostrado() == Desenlace::Cumplida; }, 400));
}
