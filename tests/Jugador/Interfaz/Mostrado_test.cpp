// What one player is shown and another isn't.
#include "Cosas/Armas/Montones.h"
#include "Cuerpo/Animadores/Animador.h"
#include "EntornoInterfaz.h"
#include "Gente/Equipo/ComporUsuario.h"
#include "Gente/Soldados/Actividad.h"
#include "Gente/Soldados/ComporAlemanScript.h"
#include "Jugador/Aplicacion/TablonAvisos.h"
#include "Jugador/Interfaz/EstiloPanel.h"
#include "Jugador/Menus/VentanaLibreta.h"
#include "Medios/EngineGrafico/GEItemDibujo.h"
#include "Medios/LibreriaGrafica/Pixel565.h"
#include "Mundo/Ordenes/ControlPersonajes.h"
#include "Mundo/Suelo/Escenario.h"

namespace {

class Mostrado : public EntornoInterfaz {
 protected:
  static bool Pintado(std::string_view token) {
    Foto("mostrado");
    return Quien(token).animador->GetItem().SeVe();
  }

  static constexpr uint16_t kLinea = Color565(216, 24, 8);  // around whoever is hidden
  static void Pon(std::string_view quien, const Vector3& donde) {
    Quien(quien).MueveA({donde, mundo->GetEscenario(0)->GetSectorBajoPunto(donde)}, 0);
    partida->GetVentanas()->Visores().Activo()->camara.CentraEn(donde);
  }
  // How many pixels there are around his picture.
  static int64_t DeColor(std::string_view quien, uint16_t color) {
    const Superficie s = Foto("silueta");
    const PuntoEntero2 pies = Pixel(quien, 0);
    int64_t pixeles = 0;
    for (int y = pies.y - 60; y < pies.y + 30; ++y)
      pixeles += std::count(s.Fila(y) + pies.x - 60, s.Fila(y) + pies.x + 60, color);
    return pixeles;
  }
};

}  // namespace

TEST_F(Mostrado, InADuelSideOneSeesTheOthersOnlyWhileOneOfItsOwnDoes) {
  Empieza(Aliado("BREVANE", 300, 270) +
          Persona("ESPIA", 400, 270, R"(.BANDO ALEMAN .ANGULO 180 .LISTAS ( SELE VISI CHOC EJEC )
            .ANIMADOR ( AnimadorHumano [ .VOL ( Cilindro [ .RADIO 8 .ALTURA 40 ] ) .ANIM PROTA.ANI ] )
            .VISTA ( VistaTriangular [ ] ) .COMPORTAMIENTO ( ComporUsuario [ .ACCIONES ( ( AUGoTo [ ] ) ) ] ))"));
  const Bicho& brevane = Quien("BREVANE");
  EXPECT_TRUE(Pintado("BREVANE"));
  controlPersonajes->EmpiezaVersus(1, 0);
  ASSERT_TRUE(Hasta([&] { return brevane.estado & Bicho::kVisto; }, 50));
  EXPECT_TRUE(Pintado("BREVANE"));

  Quien("ESPIA").MueveA(Quien("ESPIA").GetLugar(), 0);
  ASSERT_TRUE(Hasta([&] { return !(brevane.estado & Bicho::kVisto); }, 50));
  const uint32_t suma = partida->GetSuma();
  EXPECT_FALSE(Pintado("BREVANE"));
  EXPECT_TRUE(Pintado("ESPIA"));
  EXPECT_EQ(partida->GetSuma(), suma);
  Senala(Pixel("BREVANE"));
  EXPECT_EQ(partida->GetVentanas()->Visores().GetPunto().bicho, nullptr);
  controlPersonajes->Limpia();
}

TEST_F(Mostrado, OnesOwnPeopleAreOutlinedWhereTheSceneryHidesThem) {
  Juega("PRESA");
  gestorAplicacion->PideJuego();
  Frames(3);
  const auto linea = [this](const char* quien, const Vector3& donde) {
    Pon(quien, donde);
    Frames(20);
    return DeColor(quien, kLinea);
  };
  constexpr Vector3 kTrasLaTorre{720, 510, 0};
  EXPECT_GT(linea("ARTIFICIERO", kTrasLaTorre), 50);
  Senala(Pixel("ARTIFICIERO"));
  Frames(1);
  EXPECT_GT(DeColor("ARTIFICIERO", Color565(160, 0, 0)), 50) << "no less so while he is pointed at";
  Senala({});
  EXPECT_EQ(linea("ARTIFICIERO", {620, 250, 0}), 0) << "in the open";
  EXPECT_EQ(linea("RONDA", kTrasLaTorre), 0) << "nobody of theirs";
}

TEST_F(Mostrado, SoIsWhatTheyRideIn) {
  Juega("ADUANA");
  gestorAplicacion->PideJuego();
  Frames(3);
  Pon("ARTIFICIERO", {470, 400, 0});
  Pon("CAMION", {400, 370, 0});
  Frames(10);
  EXPECT_EQ(DeColor("CAMION", kLinea), 0);
  Clic(Pixel("CAMION"));
  ASSERT_TRUE(Hasta([] { return Quien("ARTIFICIERO").GetTransporte(); }));
  Senala({});
  Frames(10);
  EXPECT_GT(DeColor("CAMION", kLinea), 20);
}

TEST_F(Mostrado, FootprintsOnEarthAreSeenAndFromTheSecondMissionOnGuardsFollowThem) {
  constexpr Vector3 kCobertizo{620, 500, 0}, kMuro{705, 500, 0};
  const auto pon = [this](const char* quien, const Vector3& donde, float grados) {
    Quien(quien).MueveA({donde, mundo->GetEscenario(0)->GetSectorBajoPunto(donde)}, mates::DeGrados(grados));
    Frames(3);
  };
  const auto suelo = [&] {  // without him
    pon("BREVANE", {60, 60, 0}, 0);
    partida->GetVentanas()->Visores().Activo()->camara.CentraEn(kCobertizo);
    Frames(20);
    const Superficie s = Foto("pisadas");
    const PuntoEntero2 p = Pixel(kCobertizo);
    std::vector<uint16_t> pixeles;
    for (int y = p.y - 15; y < p.y + 15; ++y)
      pixeles.insert(pixeles.end(), s.Fila(y) + p.x - 25, s.Fila(y) + p.x + 25);
    return pixeles;
  };
  for (const char* mision : {"POZO", "EQUIPO"}) {
    SCOPED_TRACE(mision);
    Juega(mision);
    gestorAplicacion->PideJuego();
    Frames(3);
    Quien("RONDA").estado |= Bicho::kRetirado;
    const auto antes = suelo();
    pon("BREVANE", {560, 500, 0}, 0);
    Clic(Pixel(kMuro));
    ASSERT_TRUE(Hasta([&] { return Distancia("BREVANE", kMuro) < 10; }));
    EXPECT_TRUE(suelo() != antes);
    pon("CENTINELA", {640, 440, 0}, 90);
    const auto& centinela = dynamic_cast<ComporAlemanScript&>(*Quien("CENTINELA").GetComportamiento());
    EXPECT_EQ(Hasta([&] { return centinela.Hace(IdActividad::SeguirRastro); }, 100), mision[0] == 'E');
  }
}

TEST_F(Mostrado, TheNotebookOpensAtTheFirstThingOfAKind) {
  Empieza(Aliado("BREVANE", 300, 270, "( AUCoger [ ] )", ".BICHOS ( MACRO CUCHILLO ENDMACRO )") +
          "MACRO BOTELLA TOKEN UNO X 330 Y 290 ENDMACRO MACRO BOTELLA TOKEN OTRO X 270 Y 290 ENDMACRO "
          "MACRO CUCHILLO TOKEN CUCHILLO2 X 300 Y 310 ENDMACRO");
  partida->GetVentanas()->Libreta().LeeManual("DATA\\MISIONES\\IS\\COSAS.DAT", partida->GetTextos());
  const auto coge = [this](const char* token) {
    Clic(Pixel(token, 2));
    const bool cogido = Hasta([=] {
      const Bicho* const cosa = mundo->BuscaBichoPorToken(token);
      return !cosa || cosa->GetPortador();  // it may have joined others
    });
    Frames(3);
    return cogido;
  };
  ASSERT_TRUE(coge("CUCHILLO2"));
  EXPECT_EQ(gestorAplicacion->GetTipoPantalla(), TipoPantalla::Juego) << "he brought one along";
  Frames(30);
  ASSERT_TRUE(coge("UNO"));
  EXPECT_EQ(gestorAplicacion->GetTipoPantalla(), TipoPantalla::Libreta);
  const Vector3 luego{330, 330, 0};
  Clic(Pixel(luego));  // was on its way when the book came up
  Foto("libreta_hallazgo");
  EXPECT_EQ(gestorAplicacion->GetTipoPantalla(), TipoPantalla::Libreta);
  Frames(30);
  Clic(Pixel("OTRO"));  // is meant for the book
  Tecla(tecla::kEsc);
  ASSERT_TRUE(Hasta([&] { return Distancia("BREVANE", luego) < 10; }));
  ASSERT_TRUE(coge("OTRO"));
  EXPECT_EQ(gestorAplicacion->GetTipoPantalla(), TipoPantalla::Juego);
}

TEST_F(Mostrado, AUniformBringsNoOtherButtonUnderThePointer) {
  Juega("ESPIA", {});
  ASSERT_TRUE(Quien("ESPIA").RecogeObjeto(*CreaObjetoPorNombre("UNIFORME_OFICIAL", Quien("ESPIA"))));
  Frames(2);
  ASSERT_TRUE(Boton("IT_DISFRAZOFICIAL_S"));
  const PuntoEntero2 aqui = *Boton("IT_DISFRAZOFICIAL_S");
  Clic(aqui);
  ASSERT_TRUE(Hasta([] { return Boton("IT_DISFRAZCIVIL_S").has_value(); }));
  EXPECT_EQ(*Boton("IT_DISFRAZCIVIL_S"), aqui);
}

TEST_F(Mostrado, ANoticeMakesRoomForWhoIsChosen) {
  Empieza(Aliado("BREVANE", 300, 270));
  TablonAvisos tablon;
  tablon.Pon("So long a notice that it lies over the middle of the screen.", true);
  const Rect& r = partida->GetVentanas()->Raiz().GetRect();
  Superficie pantalla(r.ancho, r.alto);
  const AreaDibujo area(pantalla);
  const int bajoElla = tablon.Pinta(area);
  ASSERT_GT(bajoElla, 0) << "it stands at the top";
  CamaraVisor& camara = partida->GetVentanas()->Visores().Activo()->camara;
  camara.CentraEn(camara.Centro() + Punto2{0, static_cast<float>(Pixel("BREVANE").y - bajoElla + 15)});
  for (int i = 0; i < 50; ++i) EXPECT_EQ(tablon.Pinta(area), bajoElla) << "he may only be passing by";
  EXPECT_EQ(tablon.Pinta(area), 0) << "it stands above the panel";
}

TEST_F(Mostrado, ANoticeComesWhereItHidesNoSoldierAndIsReadWhereItStands) {
  Empieza(Aliado("BREVANE", 600, 100) + "MACRO SOLDADO TOKEN CABO X 300 Y 270 ENDMACRO");
  TablonAvisos tablon;
  tablon.Pon("So long a notice that it lies over the middle of the screen.", true);
  const Rect& r = partida->GetVentanas()->Raiz().GetRect();
  Superficie pantalla(r.ancho, r.alto);
  const AreaDibujo area(pantalla);
  const int bajoElla = tablon.Pinta(area);
  ASSERT_GT(bajoElla, 0) << "it stands at the top";
  CamaraVisor& camara = partida->GetVentanas()->Visores().Activo()->camara;
  camara.CentraEn(camara.Centro() + Punto2{0, static_cast<float>(Pixel("CABO").y - bajoElla + 15)});
  for (int i = 0; i < 60; ++i) EXPECT_EQ(tablon.Pinta(area), bajoElla) << "somebody reads it";
  tablon.Pon("Another one.", true);
  EXPECT_EQ(tablon.Pinta(area), 0) << "both stand above the panel";
}

TEST_F(Mostrado, APlayerOfANetworkGameIsAtOneBackpackAtATime) {
  Empieza(Aliado("BREVANE", 300, 270) + Aliado("ESPIA", 340, 300) + Aliado("CONDUCTOR", 260, 300));
  const auto compor = [](const char* quien) -> ComporUsuario& {
    return dynamic_cast<ComporUsuario&>(*Quien(quien).GetComportamiento());
  };
  const auto loQueVe = [](int32_t jugador) {
    controlPersonajes->conexion.jugador = jugador;
    const Bicho* const suyo = Interfaz().InventarioAbierto().dueno;
    return suyo ? std::string(suyo->token) : "";
  };
  controlPersonajes->enRed = true;  // in a duel all three may take orders from both
  EXPECT_TRUE(compor("BREVANE").AbreInventario(nullptr, 1));
  EXPECT_FALSE(compor("ESPIA").AbreInventario(nullptr, 1));
  EXPECT_EQ(loQueVe(2), "") << "the window is for whoever asked for it";
  EXPECT_TRUE(compor("CONDUCTOR").AbreInventario(nullptr, 2));
  EXPECT_EQ(loQueVe(1), "BREVANE");
  EXPECT_EQ(loQueVe(2), "CONDUCTOR");
  compor("BREVANE").CierraInventario();
  EXPECT_TRUE(compor("ESPIA").AbreInventario(nullptr, 1));
  controlPersonajes->Limpia();
}

TEST_F(Mostrado, ADoorIsOutlinedByItsLeafAsThatStands) {
  Juega("ALMACEN", {});
  Bicho& puerta = Quien("PUERTA_ALMACEN");  // in a wall along y
  puerta.Mensaje(CodigoMensaje::ABRE_PUERTA);
  partida->GetVentanas()->Visores().Activo()->camara.CentraEn(puerta.GetPosicion(), puerta.GetEscenario());
  Frames(40);
  const Superficie antes = Foto("puerta");
  puerta.ActivaResaltado(Bicho::kResalteBajoPuntero);
  Frames(12);
  const Superficie despues = Foto("puerta_resaltada");
  const auto cambia = [&](const Vector3& donde) {
    const PuntoEntero2 p = Pixel(donde);
    for (int y = p.y - 4; y <= p.y + 4; ++y)
      for (int x = p.x - 4; x <= p.x + 4; ++x)
        if (antes.Fila(y)[x] != despues.Fila(y)[x]) return true;
    return false;
  };
  EXPECT_TRUE(cambia({175, 100, 52}));
  EXPECT_FALSE(cambia({135, 60, 52})) << "its end when it is shut";
}

TEST_F(Mostrado, AnOrientalEditionHasTheLettersOfItsAdvice) {
  using namespace std::string_literals;
  CopiaMuestra();
  std::ofstream(carpeta / "DATA/FONTS/FONT.CFG") << "[ .IDIOMAORIENTAL 1 ]";
  // One letter, of 16 x 16 pixels full of ink.
  std::ofstream(carpeta / "DATA/FONTS/FONT.BFT")
      << "\1\0\x20\0\x23\0\0\0\xA1\xD0\0\0\0\0\x10\x10\2"s << std::string(32, '\0');
  const auto fichero = carpeta / "DATA/STR/GLOBAL.STR";
  const std::string textos{std::istreambuf_iterator<char>(std::ifstream(fichero).rdbuf()), {}};
  std::ofstream(fichero) << "PAND 小小\n" << textos;
  Juega("TORRE");
  EXPECT_EQ(Interfaz().Consejo(), "\xD0\xA1\xD0\xA1");
  const Superficie foto = Foto("oriental");
  const int abajo = Interfaz().Terminal().Origen().y;
  int tinta = 0;
  for (int y = abajo - 25; y < abajo; ++y)
    tinta += static_cast<int>(std::count(foto.Fila(y), foto.Fila(y) + foto.Ancho(), panel::kTexto));
  EXPECT_EQ(tinta, 2 * 8 * 8);
}

TEST_F(Mostrado, AGuardGoesByHisRankUnlessHisAuthorNamesHim) {
  Empieza(Aliado("BREVANE", 300, 270) +
          "MACRO SOLDADO TOKEN CABO X 400 Y 270 ENDMACRO MACRO PELELE TOKEN PAJA X 440 Y 270 ENDMACRO "
          "MACRO SOLDADO TOKEN OTRO MODELO GUARDIA.ANI X 480 Y 270 ENDMACRO");
  EXPECT_EQ(Quien("CABO").TextoAyuda(), "Corporal");
  EXPECT_EQ(Quien("PAJA").TextoAyuda(), "Straw man");
  EXPECT_EQ(Quien("OTRO").TextoAyuda(), "Soldier") << "his model has no rank";
}

TEST_F(Mostrado, AnAllysBackpackHasNoButton) {
  Empieza(Aliado("BREVANE", 300, 270) +
          Persona("JOE", 330, 300, R"(.BANDO ALIADO .LISTAS ( SELE VISI CHOC EJEC )
            .ANIMADOR ( AnimadorHumano [ .VOL ( Cilindro [ .RADIO 8 .ALTURA 40 ] ) .ANIM ALIFUS1.ANI ] )
            .CREA_CUADRICULA_A_PARTIR_DEL_ARMA 1 .ANIM_CREAR_CUADRICULA ALIFUS1.ANI
            .COMPORTAMIENTO ( ComporAliadoScript [ .ANIMINICIAL ALIFUS1.ANI .SOLDADO_ALIADO 1 .DISPARADOR [ ]
              .VIGILADOR [ ] .ACCIONES ( ( ASGoTo [ ] ) ) ] ))"));
  EXPECT_TRUE(Boton("MOCHILA"));
  ASSERT_TRUE(Quien("JOE").cuadriculaMochila);
  Interfaz().SeleccionaLista({&Quien("JOE")});
  ASSERT_EQ(Seleccion(), "JOE");
  EXPECT_FALSE(Boton("MOCHILA"));
}

TEST_F(Mostrado, AClickOnTheNotebooksMapShutsItOnThatPlace) {
  Juega("POZO");
  CamaraVisor& camara = partida->GetVentanas()->Visores().Activo()->camara;
  camara.Sigue(Quien("BREVANE"), true);
  partida->GetVentanas()->Libreta().SeleccionaPagina("MAPA");
  gestorAplicacion->PideLibreta();
  Frames(3);
  Clic({450, 300}, kIzquierdo, 2);
  Frames(30);
  EXPECT_EQ(gestorAplicacion->GetTipoPantalla(), TipoPantalla::Juego);
  const Vector3 enMedio = camara.SueloEn(camara.Centro());
  EXPECT_LT(LongitudCuadrada(enMedio - Vector3{524, 196, 0}), 9);
}
