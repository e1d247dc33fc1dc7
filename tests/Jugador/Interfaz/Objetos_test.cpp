// Weapons, bodies and backpacks, worked with the mouse.
#include "Cosas/Armas/Montones.h"
#include "Cuerpo/Habitaculos/UsaHabitaculo.h"
#include "EntornoInterfaz.h"
#include "Gente/Equipo/ComporTraje.h"
#include "Gente/Equipo/ComporUsuario.h"
#include "Jugador/Interfaz/PantallaInventario.h"
#include "Jugador/Interfaz/VentanaInventario.h"
#include "Mundo/Bicho/DatosObjeto.h"
#include "Mundo/Bicho/Impacto.h"

namespace {

class Objetos : public EntornoInterfaz {
 protected:
  void SetUp() override {
    Empieza(Aliado("BREVANE", 300, 270,
                   "( AUCoger [ ] ) ( AUExaminar [ ] ) ( AUAcuchillar [ ] ) ( AUDispararArma [ ] ) ( "
                   "AULlevarMuerto [ ] ) "
                   "( AUDispararRifleCorto [ ] ) ( AUAtontar [ ] ) ( AUUsarBotiquin [ ] ) ( "
                   "AUManejarExplosivos [ ] )",
                   ".REMOLQUE [ ] .USAHAB [ ] .PUEDE_CONDUCIR ( CAMION ) .BICHOS ( MACRO CUCHILLO ENDMACRO "
                   "MACRO PISTOLA ENDMACRO MACRO BOTIQUIN "
                   "ENDMACRO )") +
            Aliado("ESPIA", 260, 300, "", ".USAHAB [ ] .PUEDE_CONDUCIR ( CAMION )") +
            Persona("PELELE", 400, 270, R"(.BANDO ALEMAN .LISTAS ( SELE VISI CHOC EJEC )
                .ANIMADOR ( AnimadorHumano [ .VOL ( Cilindro [ .RADIO 8 .ALTURA 40 ] ) .ANIM GUARDIA.ANI ] )
                .COMPORTAMIENTO ( ComporUsuario [ .EMPIEZA_NO_SELECCIONADO 1 ] ))") +
            R"( MACRO CAMION TOKEN CAMION X 600 Y 200 ENDMACRO MACRO RIFLE X 290 Y 235 ENDMACRO
              [ .TOKEN CARGA .POS [ .ESC EXTERIOR .XYZ ( 200 200 0 ) ] .BICHOENCUAD [ .DIMBICHOX 1 .DIMBICHOY 1 .GFX BOMBA ]
                .COMPORTAMIENTO ( ComporBomba [ .TIPO_EFECTO NORMAL .RADIOINI 0 .RADIOFIN 200 .ALTURA 50
                  .VELEXPANSION 20 .DURACION 11 .NUM_BRAZOS 5 .NUM_TROZOS 3 ] ) ] )");
    Pelele().mascaraInterfaz |= kRasgoBlanco | kRasgoAcuchillable;
    Pelele().vida = Pelele().vidaMaxima = 100;
  }
  static Bicho& Pelele() { return Quien("PELELE"); }
  static std::string_view EnMano() {
    const ObjetoInventarioTipo* const tipo = Interfaz().GetPanelActual()->GetSeleccionado();
    return tipo ? tipo->nombre : "";
  }

  static bool EnInventario() { return gestorAplicacion->GetTipoPantalla() == TipoPantalla::Inventario; }
  static PuntoEntero2 Celda(VentanaInventario::Lado lado, int columna, int fila) {
    const Rect r =
        static_cast<PantallaInventario*>(gestorAplicacion->GetPantallaActual())->Ventana()->Cuadricula(lado);
    return {r.x + columna * VentanaInventario::kCelda + 9, r.y + fila * VentanaInventario::kCelda + 9};
  }
  static CeldaMochila Sitio(std::string_view objeto) {
    return Quien(objeto).GetPortador()->cuadriculaMochila->RegistroDeObjeto(Quien(objeto))->celda;
  }
  static PuntoEntero2 EnMochila(std::string_view objeto) {
    const bool suyo = Quien(objeto).GetPortador() == &Quien("BREVANE");
    return Celda(suyo ? VentanaInventario::kPropio : VentanaInventario::kAjeno, Sitio(objeto).columna,
                 Sitio(objeto).fila);
  }
  void Arrastra(PuntoEntero2 desde, PuntoEntero2 hasta, bool gira = false) {
    Senala(desde);
    Raton(Suceso::Boton, desde);
    Senala(hasta);
    if (gira) Clic(hasta, kDerecho);
    Raton(Suceso::SueltaBoton, hasta);
  }
};

}  // namespace

TEST_F(Objetos, WhatIsPickedUpGetsAButtonAndFires) {
  EXPECT_FALSE(Boton("IT_RIFLECORTO_S"));
  Clic(Pixel("RIFLE", 3));
  EXPECT_EQ(CursorActual(), Cursor::Coge);
  ASSERT_TRUE(Hasta([] { return Boton("IT_RIFLECORTO_S").has_value(); }));
  Frames(30);
  const int32_t balas = Quien("BREVANE").personaje->tieneRifle;
  Clic(*Boton("IT_RIFLECORTO_S"));
  Frames(30);
  Clic(Pixel("PELELE"));
  EXPECT_EQ(CursorActual(), Cursor::Dispara);
  Foto("panel_rifle");
  EXPECT_TRUE(Hasta([] { return Pelele().vida < 100; }));
  EXPECT_TRUE(Hasta([&] { return Quien("BREVANE").personaje->tieneRifle == balas - 1; }));

  Clic({200, 150}, kDerecho);
  EXPECT_EQ(EnMano(), "");
  EXPECT_TRUE(Hasta([] { return !Quien("BREVANE").personaje->armaDesenfundada; }));
}

TEST_F(Objetos, HeStabsCarriesTheBodyOffAndPutsItDown) {
  Tecla('K');
  EXPECT_EQ(EnMano(), "IT_CUCHILLO_S");
  Clic(Pixel("PELELE"), kIzquierdo, 2);
  EXPECT_EQ(CursorActual(), Cursor::Acuchilla);
  ASSERT_TRUE(Hasta([] { return Pelele().estado & Bicho::kMuerto; }));
  Frames(60);
  Tecla('K');
  EXPECT_EQ(EnMano(), "");

  Pelele().clasesRecogida |= kRecogidaCuerpo;
  Clic(Pixel("PELELE", 0));
  ASSERT_TRUE(Hasta([] { return Quien("BREVANE").estadoFisico == EstadoFisico::LlevandoAlgo; }));
  Frames(30);
  const Vector3 rincon{360, 310, 0};
  Clic(Pixel(rincon));
  EXPECT_EQ(CursorActual(), Cursor::Carga);
  ASSERT_TRUE(Hasta([&] { return Distancia("BREVANE", rincon) < 4; }));
  Frames(20);
  Clic({200, 150}, kDerecho);
  EXPECT_TRUE(Hasta([] { return !Pelele().GetRemolcador(); }));
  EXPECT_LT(Distancia("PELELE", rincon), 40);

  Clic(Pixel(Vector3{320, 270, 0}));
  Frames(60);
  Pelele().clasesRecogida |= kRecogidaCuerpo;
  Clic(Pixel("PELELE", 0));
  ASSERT_TRUE(Hasta([] { return Quien("BREVANE").personaje->bichoCargado; }));
  Frames(30);
  EXPECT_FALSE(Boton("IT_CUCHILLO_S")) << "it would need a free hand";
  Tecla('P');
  ASSERT_TRUE(Hasta([] { return Quien("BREVANE").personaje->armaDesenfundada; }));
  EXPECT_FALSE(Pelele().GetRemolcador());
  EXPECT_EQ(EnMano(), "IT_PISTOLA_S");
}

TEST_F(Objetos, ADoubleClickOnAButtonIsOnePress) {
  Clic(*Boton("IT_PISTOLA_S"), kIzquierdo, 2);
  EXPECT_EQ(EnMano(), "IT_PISTOLA_S");
  const PuntoEntero2 boton = *Boton("IT_PISTOLA_S");
  Clic({boton.x + 10, boton.y});  // elsewhere on it, so it is one press more
  EXPECT_EQ(EnMano(), "");
}

TEST_F(Objetos, WithFistsInHandAClickOnAFriendTakesCommand) {
  Clic(*Boton("IT_GOLPEAR_S"));
  Clic(Pixel("ESPIA"));
  EXPECT_EQ(Seleccion(), "ESPIA");
}

TEST_F(Objetos, NoButtonSlipsUnderThePointerWhenAThingIsGone) {
  const int ultimo = Boton("IT_GOLPEAR_S")->x;
  ASSERT_TRUE(Quien("BREVANE").RecogeObjeto(Quien("CARGA")));
  Frames(2);
  EXPECT_EQ(Boton("IT_GOLPEAR_S")->x, ultimo) << "what is new comes last";
  for (const char* quien : {"ESPIA", "BREVANE"}) {
    Interfaz().SeleccionaLista({&Quien(quien)});
    Frames(2);
  }
  EXPECT_EQ(Boton("IT_GOLPEAR_S")->x, ultimo) << "also after somebody else was chosen";
  ASSERT_TRUE(partida->Graba("OUTPUT\\T.SAV") && Partida::Carga("OUTPUT\\T.SAV"));
  Frames(2);
  EXPECT_EQ(Boton("IT_GOLPEAR_S")->x, ultimo) << "and after a load";
  const PuntoEntero2 pistola = *Boton("IT_PISTOLA_S");
  ASSERT_LT(pistola.x, ultimo);
  Senala(pistola);
  Quien("BREVANE").DejaObjetoEnSuelo(Quien("PISTOLA"));
  Frames(60);
  EXPECT_FALSE(Boton("IT_PISTOLA_S"));
  EXPECT_EQ(Boton("IT_GOLPEAR_S")->x, ultimo);
  Senala({200, 100});
  Frames(2);
  EXPECT_LT(Boton("IT_GOLPEAR_S")->x, ultimo);
  ASSERT_TRUE(Partida::Carga("OUTPUT\\T.SAV"));
  Frames(2);
  EXPECT_EQ(Boton("IT_PISTOLA_S")->x, pistola.x) << "where it stood as the game was saved";
}

TEST_F(Objetos, WhatSomebodyCantUseIsToldApart) {
  EXPECT_TRUE(SabeUsarObjeto(Quien("BREVANE"), TipoBicho::PISTOLA));
  EXPECT_FALSE(SabeUsarObjeto(Quien("ESPIA"), TipoBicho::PISTOLA));
  EXPECT_TRUE(SabeUsarObjeto(Quien("ESPIA"), TipoBicho::MOCHILA)) << "it has no button";
}

TEST_F(Objetos, ThingsAreMovedHandedOverAndDroppedInTheBackpacksWindow) {
  Clic(*Boton("MOCHILA"));
  ASSERT_TRUE(Hasta(EnInventario, 3));
  const int32_t tick = partida->GetTick();
  Arrastra(EnMochila("PISTOLA"), Celda(VentanaInventario::kPropio, 3, 4), true);
  EXPECT_EQ(Sitio("PISTOLA"), (CeldaMochila{3, 4, true}));
  Arrastra(EnMochila("CUCHILLO"), Celda(VentanaInventario::kPropio, 3, 4));
  EXPECT_EQ(Sitio("CUCHILLO"), CeldaMochila()) << "the place is taken";

  Clic(EnMochila("BOTIQUIN"), kIzquierdo, 2);
  EXPECT_EQ(Quien("BOTIQUIN").GetPortador(), &Quien("ESPIA"));
  Senala(EnMochila("PISTOLA"));
  Foto("panel_mochila");
  Arrastra(EnMochila("CUCHILLO"), {10, 200});
  EXPECT_EQ(Quien("CUCHILLO").GetPortador(), nullptr);
  EXPECT_EQ(partida->GetTick(), tick);

  Tecla(tecla::kEsc);
  Frames(4);
  EXPECT_EQ(gestorAplicacion->GetTipoPantalla(), TipoPantalla::Juego);
  EXPECT_FALSE(Boton("IT_CUCHILLO_S"));
}

TEST_F(Objetos, TwoInALorryHandThingsToAndFro) {
  for (const char* quien : {"BREVANE", "ESPIA"})
    ASSERT_TRUE(Quien(quien).usaHabitaculo->EntrarEn(Quien("CAMION"), true));
  for (const char* receptor : {"ESPIA", "BREVANE"}) {
    Frames(2);
    Clic(*Boton("MOCHILA"));
    ASSERT_TRUE(Hasta(EnInventario, 3));
    Clic(EnMochila("BOTIQUIN"), kIzquierdo, 2);
    EXPECT_EQ(Quien("BOTIQUIN").GetPortador(), &Quien(receptor));
    Tecla(tecla::kEsc);
    Frames(4);
    ASSERT_TRUE(partida->Graba("OUTPUT\\T.SAV") && Partida::Carga("OUTPUT\\T.SAV"));
    EXPECT_EQ(Quien("BOTIQUIN").GetPortador(), &Quien(receptor));
  }
}

TEST_F(Objetos, ALaidBombGetsAButtonThatSetsItOff) {
  ASSERT_TRUE(Quien("BREVANE").RecogeObjeto(Quien("CARGA")));
  Frames(2);
  ASSERT_TRUE(Boton("IT_BOMBA_ACT_S"));
  EXPECT_FALSE(Boton("IT_ACTIVADOR_1_S"));
  Clic(*Boton("IT_BOMBA_ACT_S"));
  Clic(Pixel(Vector3{375, 275, 0}), kIzquierdo, 2);
  ASSERT_TRUE(Hasta([] { return Boton("IT_ACTIVADOR_1_S").has_value(); }));
  EXPECT_FALSE(Boton("IT_ACTIVADOR_2_S"));
  Frames(30);
  Tecla('B', tecla::kShift);
  EXPECT_TRUE(Hasta([] { return Pelele().vida < 100; }));
}

TEST_F(Objetos, TheBackpacksWindowKeepsUpWithWhatChangesBehindIt) {
  Bicho& traje = *CreaObjetoPorNombre("UNIFORME_OFICIAL", Quien("BREVANE"));
  const std::string token = traje.token.c_str();
  traje.Datos<DatosTraje>()->tipo = TipoTraje::NieveAliado;
  ASSERT_TRUE(Quien("BREVANE").RecogeObjeto(traje));
  Quien("BOTIQUIN").nombreImagen = "NADA.JPG";
  Clic(*Boton("MOCHILA"));
  ASSERT_TRUE(Hasta(EnInventario, 3));
  Clic(EnMochila("BOTIQUIN"), kDerecho);
  ASSERT_TRUE(Hasta([] { return gestorAplicacion->GetTipoPantalla() == TipoPantalla::Imagen; }, 3));
  Clic({100, 100}, kDerecho);
  ASSERT_TRUE(Hasta(EnInventario, 3));

  Clic(EnMochila(token), kIzquierdo, 2);
  Frames(1);
  EXPECT_FALSE(Quien("BREVANE").TieneObjetoDeTipo(TipoBicho::TRAJEGENERICO) ||
               Quien("ESPIA").TieneObjetoDeTipo(TipoBicho::TRAJEGENERICO))
      << "he has put it on";
  EXPECT_TRUE(dynamic_cast<ComporUsuario&>(*Quien("ESPIA").GetComportamiento()).Ropa().Abrigado());

  const PuntoEntero2 pistola = EnMochila("PISTOLA"), hueco = Celda(VentanaInventario::kPropio, 3, 4);
  Senala(pistola);
  Raton(Suceso::Boton, pistola);
  ASSERT_TRUE(Quien("BREVANE").DejaObjetoEnSuelo(Quien("PISTOLA")));
  Senala(hueco);
  Raton(Suceso::SueltaBoton, hueco);
  EXPECT_EQ(Quien("PISTOLA").GetPortador(), nullptr);
}

TEST_F(Objetos, WhoIsLeftOfTwoKeepsHisPistolInHand) {
  Interfaz().SeleccionaLista({&Quien("BREVANE"), &Quien("ESPIA")});
  Clic(*Boton("IT_PISTOLA_M"));
  ASSERT_TRUE(Hasta([] { return Quien("BREVANE").personaje->armaDesenfundada; }));
  Interfaz().SeleccionaLista({&Quien("BREVANE"), &Quien("ESPIA")});
  EXPECT_EQ(EnMano(), "IT_PISTOLA_M") << "they were selected already";
  EnviaImpacto(Quien("ESPIA"), {.impacto = Impacto(TipoImpacto::Fulminante)});
  ASSERT_TRUE(Hasta([] { return Interfaz().GetSeleccion().size() == 1; }));
  Frames(60);
  EXPECT_EQ(EnMano(), "IT_PISTOLA_S");
  EXPECT_TRUE(Quien("BREVANE").personaje->armaDesenfundada);
}

TEST_F(Objetos, TheQuestionMarkKnowsTheButtonsAndItsOwnEndsIt) {
  Senala(*Boton("IT_AGACHARSE_S"));
  EXPECT_EQ(Interfaz().Terminal().GetTexto(), "AGACHARSE_LEVANTARSE");
  Clic(*Boton("INTERROGACION"));
  EXPECT_TRUE(Interfaz().ExplicaElMundo());
  Clic(*Boton("INTERROGACION"));
  EXPECT_FALSE(Interfaz().ExplicaElMundo());
  EXPECT_EQ(gestorAplicacion->GetTipoPantalla(), TipoPantalla::Juego);

  const Vector3 meta = Quien("BREVANE").GetPosicion() + Vector3{60, 60, 0};
  Clic(Pixel(meta));
  Clic(*Boton("INTERROGACION"));
  Clic(Pixel(meta), kDerecho);
  EXPECT_FALSE(Interfaz().ExplicaElMundo());
  EXPECT_TRUE(Hasta([&] { return Distancia("BREVANE", meta) < 10; })) << "it was no order to stop";
}

TEST_F(EntornoInterfaz, APuppetThatWaitsForAnEventHasNoButton) {
  const std::string espera = "( AUUsarMuneco [ ] ) ) .EVENTO_ACTIVA_RATA RATI .ACCIONES2 (";
  const std::string lleva = ".BICHOS ( MACRO MUNECO ENDMACRO )";
  Empieza(Aliado("RATERO", 300, 270, "( AUUsarMuneco [ ] )", lleva) +
          Aliado("CONDUCTOR", 260, 300, espera, lleva));
  for (const char* quien : {"RATERO", "CONDUCTOR"}) {
    Interfaz().SeleccionaLista({&Quien(quien)});
    Frames(3);
    EXPECT_EQ(Boton("IT_MUNECO_S").has_value(), &Quien(quien) == &Quien("RATERO"));
  }
}

TEST_F(Objetos, ABackpackHasItsAuthorsPictureBehindItsCells) {
  Interfaz().SeleccionaLista({&Quien("ESPIA")});
  const auto pixel = [this] {
    Interfaz().AbreInventario();
    EXPECT_TRUE(Hasta(EnInventario, 3));
    const PuntoEntero2 p = Celda(VentanaInventario::kPropio, 0, 0);
    const uint16_t color = Foto("mochila_propia").Fila(p.y + 9)[p.x + 9];
    Tecla(tecla::kEsc);
    Frames(4);
    return color;
  };
  const uint16_t liso = pixel();
  std::ifstream muestra(carpeta / "DATA/INTERFAZ/BOTONES.GRL");
  std::string libreria{std::istreambuf_iterator<char>(muestra), {}};
  libreria.replace(libreria.find("MOCHILA"), 7, "CUADRIC");
  std::ofstream(carpeta / "DATA/INTERFAZ/INVENTARIO.GRL") << libreria;
  EXPECT_NE(pixel(), liso);
}
