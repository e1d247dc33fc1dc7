// What plays over a mission that is seen: the sample's lesson, interludes and the dramatic viewer.
#include <set>

#include "Base/utils/Configuracion.h"
#include "Base/utils/GestorNotacion.h"
#include "Cosas/Armas/Montones.h"
#include "Cuerpo/Animadores/Listas.h"
#include "Jugador/Briefing/GuionBriefing.h"
#include "Jugador/Briefing/Interludio.h"
#include "Jugador/Interfaz/EntornoInterfaz.h"
#include "Jugador/Menus/VentanaLibreta.h"
#include "Jugador/Visores/GestorDrama.h"
#include "Medios/Input/DispositivoRaton.h"
#include "Medios/Sonido/FachadaSonido.h"
#include "Mision/Intendencia/ReglasMision.h"
#include "Mundo/Bicho/Avisos/Seguimiento.h"
#include "Mundo/Suelo/Escenario.h"

namespace {

class Escenas : public EntornoInterfaz {
 protected:
  static bool En(TipoPantalla tipo) { return gestorAplicacion->GetTipoPantalla() == tipo; }
  static GestorVisores& Visores() { return partida->GetVentanas()->Visores(); }
  static TipoDrama Mostrado() { return partida->GetVentanas()->Drama().Mostrado(); }
};

}  // namespace

TEST_F(Escenas, TheLessonLeadsToTheLeverAndEndsInAnInterlude) {
  ASSERT_TRUE(Arranca());
  gestorAplicacion->PideArrancaMision({.nombre = "LECCION", .carpeta = "IS"});
  Frames(2);
  gestorAplicacion->dibujar = false;
  ASSERT_TRUE(En(TipoPantalla::TutorialMision));
  const Vector3 cruz{360, 280, 0};
  Clic(Pixel(cruz));
  ASSERT_TRUE(Hasta([] { return !partida->GetVentanas()->interfazOculta; }));
  EXPECT_GT(Distancia("BREVANE", cruz), 130) << "until now he had no control";

  // Whoever passes over the opening words is still told what to do.
  gestorAplicacion->PideArrancaMision({.nombre = "LECCION", .carpeta = "IS"});
  Frames(5);
  ASSERT_TRUE(partida->GetVentanas()->interfazOculta);
  gestorAplicacion->PausaSiJuega();  // he is told something, and plays nothing yet
  Tecla(tecla::kEsc);
  Frames(2);
  ASSERT_TRUE(En(TipoPantalla::TutorialMision));
  EXPECT_FALSE(partida->GetVentanas()->interfazOculta);

  Frames(45);
  Foto("leccion_cruz");
  // It waits behind a menu, and is part of a saved game.
  constexpr int kF5 = 0x74, kF9 = 0x78;
  for (const int codigo : {tecla::kEsc, kF5, kF9}) {
    Tecla(codigo);
    Frames(2);
    EXPECT_EQ(En(TipoPantalla::MenuEnJuego), codigo == tecla::kEsc);
    if (codigo == tecla::kEsc) Tecla(tecla::kEsc);
    Frames(2);
    ASSERT_TRUE(En(TipoPantalla::TutorialMision)) << codigo;
    EXPECT_FALSE(partida->GetVentanas()->interfazOculta) << codigo;
  }
  gestorAplicacion->PausaSiJuega();  // the player is away
  Frames(2);
  ASSERT_TRUE(En(TipoPantalla::Pausa));
  Tecla('X');
  Frames(2);
  Clic(Pixel(cruz));
  ASSERT_TRUE(Hasta([&] { return Distancia("BREVANE", cruz) < 10; }));
  partida->GetVentanas()->Libreta().LeeManual("DATA\\MISIONES\\IS\\COSAS.DAT", partida->GetTextos());
  ASSERT_TRUE(Quien("BREVANE").MeteObjeto(*CreaObjetoPorNombre("BOTIQUIN", Quien("BREVANE"))));
  mundo->MarcaTipoObjeto(TipoBicho::BOTIQUIN);
  Interfaz().AbreInventario();
  ASSERT_TRUE(Hasta([] { return Interfaz().InventarioAbierto().dueno != nullptr; }));
  Frames(2);
  Foto("leccion_mochila");
  Tecla(tecla::kEsc);
  ASSERT_TRUE(Hasta([] { return !Interfaz().InventarioAbierto().dueno; }));
  ASSERT_TRUE(En(TipoPantalla::TutorialMision)) << "the lesson has waited";
  Clic(Pixel("PALANCA"));
  ASSERT_TRUE(Hasta([] { return Mostrado() == TipoDrama::Posicion; }));
  EXPECT_TRUE(Visores().GetDrama()->EsVisible({740, 272, 0}));
  Frames(20);
  Foto("leccion_farol");

  ASSERT_TRUE(Hasta([] { return En(TipoPantalla::Libreta); })) << "now it tells about what he has found";
  Tecla(tecla::kEsc);
  ASSERT_TRUE(Hasta([] { return En(TipoPantalla::Interludio); }));
  EXPECT_EQ(Visores().GetDrama(), nullptr);
  Frames(20);
  for (const int codigo : {kF5, kF9}) Tecla(codigo);
  ASSERT_TRUE(Hasta([] { return En(TipoPantalla::Interludio); }, 5)) << "after a load it begins anew";
  const int32_t tick = partida->GetTick();
  const Vector3 sitio{560, 280, 0};
  Clic(Pixel(sitio));
  Frames(69);
  Foto("leccion_interludio");
  constexpr int kF3 = 0x72;
  Tecla(kF3);
  ASSERT_TRUE(En(TipoPantalla::Pausa));
  Tecla(kF3);
  ASSERT_TRUE(En(TipoPantalla::Interludio)) << "it has waited";
  ASSERT_TRUE(Hasta([] { return En(TipoPantalla::Juego); }));
  EXPECT_EQ(partida->GetTick() - tick, 111) << "the mission goes on under it";
  EXPECT_TRUE(Hasta([&] { return Distancia("BREVANE", sitio) < 10; })) << "and he goes where he was sent";
}

TEST_F(Escenas, TheRulesHearOfABriefingsEndHoweverItIsLeft) {
  CopiaMuestra();
  std::ofstream(carpeta / "DATA/BRIEFING/POZO.BRI")
      << "[ .EVENTO_AL_FINALIZAR LLAV .LINEAS ( ( WAIT [ .TIMER 900 ] ) ) ]";
  Juega("POZO", {});
  ASSERT_TRUE(En(TipoPantalla::Briefing));
  const GestorInfoJug& infos = mundo->Reglas().infoJug;
  const InfoJug& huida = infos.Infos()[static_cast<size_t>(infos.IndiceInfo("OHUI"))];
  EXPECT_FALSE(huida.visible);
  plataforma::Inyecta({Suceso::Cierre});
  Frames(2);
  ASSERT_TRUE(En(TipoPantalla::MenuEnJuego));
  Tecla(tecla::kEsc);
  Frames(2);
  EXPECT_TRUE(huida.visible);
}

TEST_F(Escenas, MenusAndBriefingsGiveATurnedViewBackAsItWas) {
  Juega("GIRO", {{".INTERFAZ", ".BRIEFING [ .EVENTOS ( [ .EV TELL .BRI T.BRI ] ) ] .INTERFAZ"}});
  std::ofstream(carpeta / "DATA/BRIEFING/T.BRI") << "[ .LINEAS ( ( WAIT [ .TIMER 900 ] ) ) ]";
  const auto vuelveDe = [this](TipoPantalla pantalla) {
    if (!Hasta([=] { return En(pantalla); }, 5)) return false;
    Frames(5);
    EXPECT_FALSE(Visores().GetDrama());
    Tecla(tecla::kEsc);
    return Hasta([] { return En(TipoPantalla::Juego); }, 5);
  };
  CamaraVisor& camara = Visores().Activo()->camara;
  const CamaraVisor::Lugar inicio = camara.LugarActual();
  const auto giraEnEsquina = [&] {  // which leads beyond the view's limits
    camara.Muestra(inicio);
    camara.PonZoom(2);
    for (int i = 0; i < 50; ++i) {
      camara.Scroll({1, -1}, RitmoCamara::Rapido);
      Frames(1);
    }
    for (int i = 0; i < 7; ++i) camara.Gira(1, RitmoCamara::Normal);
    Frames(1);
    return camara.GetEstado();
  };
  CamaraVisor::Estado antes = giraEnEsquina();
  AnunciaImpacto(Quien("BREVANE"));
  Frames(1);
  ASSERT_TRUE(Visores().GetDrama()) << "he is out of sight";
  partida->GetVentanas()->briefings.AlEvento(EventoDe("TELL"));
  ASSERT_TRUE(vuelveDe(TipoPantalla::Briefing));
  EXPECT_TRUE(camara.GetEstado() == antes);

  configuracion->modoVideo = 2;  // larger than the menu's
  gestorAplicacion->CambiaModoVideo(configuracion->GetAnchoPantalla(), configuracion->GetAltoPantalla());
  antes = giraEnEsquina();
  Tecla(tecla::kEsc);
  ASSERT_TRUE(vuelveDe(TipoPantalla::MenuEnJuego));
  EXPECT_TRUE(camara.GetEstado() == antes);
}

TEST_F(Escenas, TheListOfMissionsPlaysAPreviewWhereThereIsOne) {
  Juega("POZO", {{"INICIAL", "PREVIEW"}});
  EXPECT_TRUE(En(TipoPantalla::Juego));
  gestorAplicacion->PideSoloBriefing({.nombre = "POZO", .carpeta = "IS"});
  Frames(4);
  EXPECT_TRUE(En(TipoPantalla::Briefing));

  gestorAplicacion->PideTerminaPartida();
  Frames(2);
  Tecla(tecla::kEnter);  // the list
  std::filesystem::remove(carpeta / "DATA/BRIEFING/POZO.BRI");
  gestorAplicacion->PideSoloBriefing({.nombre = "POZO", .carpeta = "IS"});
  Frames(2);
  ASSERT_FALSE(partida);
  Tecla(tecla::kEsc);
  Tecla(tecla::kEnter);
  EXPECT_TRUE(partida) << "Esc has only closed what the list told of it";
}

// A wrong name would only leave out the face, or the voice.
TEST_F(Escenas, WhoeverSpeaksInTheSamplesBriefingsHasAFaceThatMovesAndAVoice) {
  Empieza(Aliado("BREVANE", 300, 270));
  const RetratosAnimados& retratos = Interfaz().retratos;
  std::set<std::string> voces;
  for (const auto& f : std::filesystem::directory_iterator(carpeta / "DATA/BRIEFING")) {
    if (f.path().extension() != ".BRI") continue;
    const std::string fichero = f.path().filename().string();
    const auto arbol = gestorNotacion->CargaFichero("DATA\\BRIEFING\\" + fichero);
    ASSERT_TRUE(arbol) << fichero;
    for (const ElementoNotacion* linea : ElementosDe(arbol->Raiz(), "LINEAS")) {
      if (linea->NumHijos() < 2 || !linea->GetHijoPorIndice(1)->Tiene("ANIM_CARA")) continue;
      const ElementoNotacion& habla = *linea->GetHijoPorIndice(1);
      const std::string quien = habla.GetCadena("ANIM_CARA"), voz = habla.GetCadena("FILE");
      const int cara = retratos.Cara(quien);
      EXPECT_GT(retratos.BuscaAnimacion(cara, "HABLAR"), 0) << fichero << ": " << quien;
      EXPECT_EQ(retratos.BuscaAnimacion(cara, "QUIETO"), 0) << fichero << ": " << quien;
      EXPECT_GT(DuracionStream(voz), 0) << fichero << ": " << voz;
      voces.insert(quien + " " + voz);
    }
  }
  EXPECT_EQ(voces.size(), 5) << "each of the squad has one voice";
}

TEST_F(Escenas, ABriefingWaitsForAnInterludeThatReads) {
  Empieza(Aliado("BREVANE", 300, 270));
  const std::string bueno =
      "[ .GRL_LIB SENAL.GRL .VENTANA [ .ANCHO 90 .ALTO 60 .BITMAP_FONDO MURO ] .ELEMENTOS [ .PERSONAJES ( "
      "[ .TOKEN A .ABI PROTA.ABI .ANGULO 0 ] ) ] .SCRIPT ( ( 5 LanzaSecuencia [ .PERSONAJE A .SECUENCIA "
      "ANDAR ] ) "
      "( 7 LanzaSecuencia [ .PERSONAJE A .SECUENCIA CORRER ] ) ) ]";
  std::ofstream(carpeta / "DATA/BRIEFING/T.BRI")
      << "[ .LINEAS ( ( STARTINTERLUDIO [ .FILE T.INT .POSVENTANA ( 0 0 ) ] ) ( WAITINTERLUDIO ) ) ]";
  const std::tuple<std::string, std::string, int> casos[] = {
      {"", "", 9},           {"( 7", "( 2", 7},    {"ANCHO 90", "ANCHO 0", 2},
      {"MURO", "NONE", 2},   {"PROTA", "NONE", 2}, {"PERSONAJE A", "PERSONAJE a", 2},
      {"Lanza", "lanza", 2}, {".ANGULO 0", "", 2}};
  for (const auto& [antes, ahora, ultimo] : casos) {
    std::ofstream(carpeta / "DATA/INTERLUDIOS/T.INT")
        << std::string(bueno).replace(bueno.find(antes), antes.size(), ahora);
    GuionBriefing guion;
    ASSERT_TRUE(guion.Carga("T.BRI"));
    int tick = 1;
    while (tick < 50 && !guion.Actualiza()) ++tick;
    EXPECT_EQ(tick, ultimo) << antes;
  }
}

TEST_F(Escenas, TheDramaticViewerShowsOneThingAtATime) {
  Empieza(Aliado("BREVANE", 300, 270) + Aliado("ESPIA", 330, 270) +
          R"(MACRO SOLDADO TOKEN GUARDIA MODELO ALEFUS.ANI X 700 Y 270 ALCANCE 50 ENDMACRO
             [ .TOKEN PUERTA .POS [ .ESC EXTERIOR .XYZ ( 300 300 0 ) ]
               .COMPORTAMIENTO ( ComporPuerta [ .POS [ .ESC OTRO .XYZ ( 500 270 0 ) ] .ANGULO 0 ] ) ])");
  const CapturaRaton& captura = dispositivoRaton->Captura();
  Interfaz().SeleccionaLista({&Quien("BREVANE")});
  MuestraDrama(Quien("BREVANE"), TipoDrama::Asomado, Quien("PUERTA"));
  MuestraDrama(Quien("ESPIA"), TipoDrama::Apuntando, Quien("PUERTA"));
  Frames(1);
  EXPECT_EQ(Mostrado(), TipoDrama::Asomado) << "the other one's waits";
  EXPECT_EQ(Visores().GetDrama()->camara.GetEscenario(), 1);
  EXPECT_TRUE(captura.Activada() && !captura.EnCaja() && !Visores().conPuntero);

  Interfaz().SeleccionaLista({&Quien("ESPIA")});
  Frames(1);
  EXPECT_EQ(Mostrado(), TipoDrama::Apuntando);
  EXPECT_TRUE(captura.EnCaja() && Visores().conPuntero);

  MuestraDrama(Quien("ESPIA"), TipoDrama::PrismaticosASoldado, Quien("GUARDIA"));
  Frames(1);
  EXPECT_FALSE(captura.Activada());
  const int32_t id = Visores().GetDrama()->id;
  ASSERT_TRUE(partida->Graba("OUTPUT\\D.SAV") && Partida::Carga("OUTPUT\\D.SAV"));
  Frames(2);
  EXPECT_EQ(Visores().GetDrama()->id, id);
  EXPECT_EQ(Visores().GetDrama()->mira.GetTipo(), MiraVisor::Tipo::Prismaticos);
  EXPECT_TRUE(Quien("GUARDIA").GetResaltado() & Bicho::kResalteSeleccionado);
  Foto("prismaticos");

  CancelaDrama(Quien("ESPIA"));
  Frames(1);
  EXPECT_EQ(Mostrado(), TipoDrama::Asomado) << "his aiming doesn't come back";
  EXPECT_FALSE(Quien("GUARDIA").GetResaltado() & Bicho::kResalteSeleccionado);

  Quien("BREVANE").estado |= Bicho::kMuerto;
  Frames(1);
  EXPECT_EQ(Visores().GetDrama(), nullptr);
  AnunciaImpacto(Quien("BREVANE"));
  Frames(1);
  EXPECT_EQ(Mostrado(), TipoDrama::Ninguno) << "he is in sight";
  Visores().Activo()->camara.PasaEscenario(1);
  AnunciaImpacto(Quien("BREVANE"));
  Frames(kDramaCorto - 1);
  EXPECT_EQ(Mostrado(), TipoDrama::Personaje);
  Frames(1);
  EXPECT_EQ(Visores().GetDrama(), nullptr);
}

TEST_F(Escenas, TheViewJumpsAlongWithOneOfTheSelected) {
  Empieza(Aliado("BREVANE", 300, 270) + Aliado("ESPIA", 330, 270) + Aliado("RATERO", 360, 270));
  Interfaz().SeleccionaLista({&Quien("BREVANE"), &Quien("ESPIA")});
  const auto salta = [](std::string_view token, int escenario) {
    const Vector3 desde = Quien(token).GetPosicion(), hasta{600, 280, 0};
    Quien(token).PonPosicion({hasta, mundo->GetEscenario(escenario)->GetSectorBajoPunto(hasta)}, 0);
    VisorSigueABicho(Quien(token), desde);
    return Visores().Activo()->camara.GetEscenario();
  };
  EXPECT_EQ(salta("RATERO", 1), 0);
  const PuntoEntero2 antes = Pixel("ESPIA");
  EXPECT_EQ(salta("ESPIA", 1), 1);
  EXPECT_NEAR(Pixel("ESPIA").x, antes.x, 1) << "on the screen he stays where he was";
  EXPECT_EQ(salta("BREVANE", 0), 1) << "it follows the other one by now";
}
