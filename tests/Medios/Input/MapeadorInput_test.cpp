#include "Medios/Input/MapeadorInput.h"

#include <gmock/gmock.h>

#include "Medios/Input/CodigosInput.h"
#include "Medios/Input/DispositivoRaton.h"
#include "Medios/Input/TraductorMando.h"
#include "comun/Carpetas.h"
#include "comun/Entorno.h"

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using enum OrdenJuego;

namespace {

class Mapa : public Entorno {
 protected:
  std::unique_ptr<MapeadorInput> Lee(const std::string& enlaces) {
    arbol = notacion.LeeTexto("( " + enlaces + " )");
    return std::make_unique<MapeadorInput>(arbol->Raiz());
  }

  // The commands of an event while these keys are held.
  static std::vector<OrdenJuego> Da(MapeadorInput& mapa, EventoInput evento, std::vector<int> pulsadas = {}) {
    EstadoBotones estado;
    for (const int codigo : pulsadas) {
      estado.PonTecla(codigo, true);
      if (codigo == tecla::kControl) evento.modificadores |= kConControl;
    }
    mapa.PonEstado(estado);
    const auto ordenes = mapa.Traduce(evento);
    return {ordenes.begin(), ordenes.end()};
  }
  static EventoInput Tecla(int codigo) { return {.tipo = TipoInput::TeclaPulsada, .codigo = codigo}; }

  std::unique_ptr<ArbolNotacion> arbol;
};

}  // namespace

TEST_F(Mapa, ALongerCombinationTakesItsKeyAway) {
  auto mapa = Lee("( QUICK_SAVE ( KEY_A ) ) ( quick_load ( key_control key_a ) ) ( PAUSA ( KEY_A KEY_B ) )");
  EXPECT_THAT(Da(*mapa, Tecla('A')), ElementsAre(QUICK_SAVE));
  EXPECT_THAT(Da(*mapa, Tecla('A'), {tecla::kControl}), ElementsAre(QUICK_LOAD));
  EXPECT_THAT(Da(*mapa, Tecla('B')), ElementsAre(PAUSA));  // letters are only ever pressed
  EXPECT_THAT(Da(*mapa, Tecla('C')), IsEmpty());
  EXPECT_FALSE(mapa->OrdenActiva(PAUSA));

  EventoInput repetida = Tecla('A');
  repetida.repetida = true;
  EXPECT_THAT(Da(*mapa, repetida), IsEmpty());

  EventoInput conControl = Tecla('A');  // both in one frame
  conControl.modificadores = kConControl;
  EXPECT_THAT(Da(*mapa, conControl), ElementsAre(QUICK_LOAD));
}

TEST_F(Mapa, HeldCommands) {
  auto mapa = Lee("( ZOOM_IN ( KEY_ADD ) ) ( ZOOM_NORMAL ( KEY_CONTROL KEY_ADD ) ) ( OJO ( MOU_BRIGHT ) )");
  EXPECT_THAT(Da(*mapa, Tecla(tecla::kSuma), {tecla::kSuma}), IsEmpty());
  EXPECT_TRUE(mapa->OrdenActiva(ZOOM_IN));
  EXPECT_FALSE(mapa->OrdenActiva(ZOOM_NORMAL));
  Da(*mapa, Tecla('A'), {tecla::kControl, tecla::kSuma});
  EXPECT_FALSE(mapa->OrdenActiva(ZOOM_IN));
  EXPECT_TRUE(mapa->OrdenActiva(ZOOM_NORMAL));
  EXPECT_FALSE(mapa->OrdenActiva(OJO));
  mapa->PonEstado({.raton = 0b100});
  EXPECT_TRUE(mapa->OrdenActiva(OJO));
}

TEST_F(Mapa, EverySourceAndEachCommandOnce) {
  auto mapa =
      Lee("( OJO ( MOU_RUP ) ) ( MAPA ( MOU_RDOWN ) ) ( PAUSA ( MOU_DOBLE_BLEFT ) ) ( AYUDA ( MOU_UBRIGHT ) )"
          "( CAMARA ( JOY_SLIDER_1_DOWN ) ) ( CAMARA ( KEY_SHIFT JOY_SLIDER_1_DOWN ) ) ( CAMARA ( KEY_A "
          "JOY_SLIDER_1_DOWN ) )");
  const struct {
    EventoInput evento;
    std::vector<OrdenJuego> ordenes;
  } casos[] = {{{.tipo = TipoInput::Rueda, .rueda = 120}, {OJO}},
               {{.tipo = TipoInput::Rueda, .rueda = -240}, {MAPA}},
               {{.tipo = TipoInput::Rueda, .rueda = 0}, {}},
               {{.tipo = TipoInput::IzquierdoDoble}, {PAUSA}},
               {{.tipo = TipoInput::DerechoSoltado}, {AYUDA}},
               {{.tipo = TipoInput::MandoPulsado, .codigo = 0x1003B}, {CAMARA}},
               {{.tipo = TipoInput::MandoSoltado, .codigo = 0x1003B}, {}},
               {{.tipo = TipoInput::PunteroMovido}, {}}};
  for (const auto& caso : casos)
    EXPECT_EQ(Da(*mapa, caso.evento), caso.ordenes) << static_cast<int>(caso.evento.tipo);
}

TEST_F(Mapa, WhoHasThePadAloneHasNoKeys) {
  struct : TraductorMando {
    void Actualiza() override {}
    const EstadoMando* Estado() const override { return &estado; }
    EstadoMando estado;
  } mando;
  auto mapa = Lee("( BOTON_SALIR ( KEY_S ) )");
  const std::string texto = "Click: drive.   {BOTON_SALIR}: get out.   Or stay ({BOTON_SALIR}).";
  EXPECT_THAT(Da(*mapa, Tecla('S')), ElementsAre(BOTON_SALIR));
  EXPECT_EQ(mapa->ConTeclas(texto), "Click: drive.   S: get out.   Or stay (S).");
  DispositivoRaton raton;
  dispositivoRaton = &raton;
  traductorMando = &mando;
  EXPECT_THAT(Da(*mapa, Tecla('S')), IsEmpty());
  EXPECT_EQ(mapa->ConTeclas(texto), "Click: drive.   Or stay.");
  traductorMando = nullptr;
  dispositivoRaton = nullptr;
}

TEST_F(Mapa, BindingsThatMeanNothingAreLeftOut) {
  testing::internal::CaptureStderr();
  auto mapa =
      Lee("( VUELA ( KEY_A ) ) ( PAUSA ( KEY_NADA ) ) ( PAUSA ( KEY_A KEY_B KEY_C KEY_D ) ) ( PAUSA ( ) ) ( "
          "PAUSA ) ( ) MAPA"
          "( OJO ( KEY_CONTROL KEY_F2 ) )");
  const std::string avisos = testing::internal::GetCapturedStderr();
  EXPECT_EQ(std::count(avisos.begin(), avisos.end(), '\n'), 7);
  EXPECT_THAT(avisos, HasSubstr("VUELA"));
  EXPECT_THAT(Da(*mapa, Tecla('A')), IsEmpty());
  EXPECT_EQ(mapa->TextoTeclas(OJO), "CONTROL F2");
  EXPECT_EQ(mapa->TextoTeclas(OJO, true), "'CONTROL F2'");
  EXPECT_EQ(mapa->TextoTeclas(PAUSA), "");
}

TEST_F(Mapa, TheUsersMapReplacesTheGamesUnlessItIsDamaged) {
  testing::internal::CaptureStderr();
  EXPECT_EQ(MapeadorInput::Carga(), nullptr);
  Pon("DATA/INTERFAZ/MAPEADOINPUT.MSB", "[ .MAPEADO_JVKEYS ( ( PAUSA ( KEY_P ) ) ) ]");
  Pon("OUTPUT/MAPEADOINPUT.MSB", "[ .MAPEADO_JVKEYS ( ( PAUSA ( KEY_Q ) ) ) ]");
  EXPECT_EQ(MapeadorInput::Carga()->TextoTeclas(PAUSA), "Q");
  Pon("OUTPUT/MAPEADOINPUT.MSB", "[ .OTRA 1 ]");
  EXPECT_EQ(MapeadorInput::Carga()->TextoTeclas(PAUSA), "P");
  EXPECT_FALSE(ficheros.Existe("OUTPUT\\MAPEADOINPUT.MSB"));
  EXPECT_EQ(std::distance(std::filesystem::directory_iterator(carpeta / "OUTPUT"), {}), 1);
  testing::internal::GetCapturedStderr();
}

TEST_F(Mapa, TheSamplesMapIsSound) {
  ASSERT_TRUE(ficheros.Inicia(CarpetaMuestra()));
  testing::internal::CaptureStderr();
  const auto mapa = MapeadorInput::Carga();
  EXPECT_EQ(testing::internal::GetCapturedStderr(), "");
  ASSERT_NE(mapa, nullptr);
  EXPECT_EQ(mapa->TextoTeclas(QUICK_SAVE), "F5");
}
