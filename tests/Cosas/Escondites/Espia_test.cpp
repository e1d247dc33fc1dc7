// The sample's mission of the spy, played with the mouse.
#include "Cosas/Decorado/ComporTelefono.h"
#include "Jugador/Interfaz/EntornoInterfaz.h"
#include "Mundo/Suelo/Escenario.h"

class Espia : public EntornoInterfaz {};

TEST_F(Espia, HidesInTheBarrelDressesUpAndGetsTheGuardOffHisChair) {
  ASSERT_NO_FATAL_FAILURE(
      Juega("ESPIA", {{"MACRO PISTOLA ENDMACRO )", "MACRO PISTOLA ENDMACRO MACRO ESPEJO ENDMACRO )"},
                      {"( AUApostarse [ ] )", "( AUApostarse [ ] ) ( AUDeslumbrar [ ] )"}}));
  Bicho& espia = Quien("ESPIA");
  mundo->EliminaBicho(Quien("RONDA"));
  const Vector3 cerca{230, 210, 0};
  Quien("UNIFORME").MueveA({cerca, mundo->GetEscenario(0)->GetSectorBajoPunto(cerca)}, 0);
  Quien("UNIFORME").ActualizaZonaSeleccion();

  Senala(Pixel("TONEL"));
  EXPECT_EQ(CursorActual(), Cursor::Esconde);
  Clic(Pixel("TONEL"));
  ASSERT_TRUE(Hasta([&] { return espia.personaje->escondite != nullptr; }));
  Clic(Pixel({200, 200, 0}));
  ASSERT_TRUE(Hasta([&] { return !espia.personaje->escondite; }));

  EXPECT_FALSE(Boton("IT_DISFRAZOFICIAL_S"));
  Clic(Pixel("UNIFORME", 2));
  ASSERT_TRUE(Hasta([&] { return Boton("IT_DISFRAZOFICIAL_S").has_value(); }));
  Frames(5);
  Tecla(tecla::kEsc);  // the notebook, which opens at its page about uniforms
  Clic(*Boton("IT_DISFRAZOFICIAL_S"));
  ASSERT_TRUE(Hasta([&] { return Boton("IT_INSIGNIA_S").has_value(); }));
  Clic(*Boton("IT_INSIGNIA_S"));
  Senala(Pixel("TELEFONO1"));
  EXPECT_EQ(CursorActual(), Cursor::Telefonea) << "nobody listens yet";
  const auto grado = std::exchange(Quien("GUARDIA").grado, espia.grado + 1);
  Senala(Pixel("GUARDIA"));
  EXPECT_EQ(CursorActual(), Cursor::NoDistrae) << "nor is he dazzled";
  Quien("GUARDIA").grado = grado;
  Senala(Pixel("GUARDIA"));
  Foto("espia");
  Clic(Pixel("GUARDIA"));
  ASSERT_TRUE(Hasta([&] { return Boton("IT_ESPIAIRA_S").has_value(); }));
  Clic(*Boton("IT_ESPIAIRA_S"));
  Clic(Pixel({470, 170, 0}));
  EXPECT_TRUE(Hasta([] { return Distancia("GUARDIA", {470, 170, 0}) < 5; }));

  Clic(Pixel("TELEFONO1"), kDerecho);
  Clic(Pixel("TELEFONO1"));
  EXPECT_TRUE(Hasta([] { return Quien("TELEFONO2").Datos<DatosTelefono>()->sonandoAhora; }));

  espia.atencion.danElAlto = 1;
  Frames(2);
  EXPECT_EQ(espia.GetBando(), Bando::Aliado) << "a call to halt gives him away";
}
