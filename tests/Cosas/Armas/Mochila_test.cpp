// Things are picked up, stacked, split, handed over and dropped.
#include "Cosas/Armas/ComporRadios.h"
#include "Cosas/Armas/EntornoArmas.h"
#include "Gente/Equipo/ComporTraje.h"
#include "Mision/Intendencia/ReglasMision.h"

using Mochila = EntornoArmas;
using enum VerboOrden;

TEST_F(Mochila, WhatIsPickedUpLeavesTheGroundAndComesBackWhenDropped) {
  EXPECT_EQ(Quien().NumObjetosLlevados(), 2);
  Coge("BOTIQUIN");
  EXPECT_EQ(Quien("BOTIQUIN").GetPortador(), &Quien());
  EXPECT_FALSE(Quien("BOTIQUIN").EsVisible());
  EXPECT_EQ(Quien("BOTIQUIN").categorias, 0);
  VeA(380, 250);
  CompruebaGrabacion(60);

  Ordena(SUELTA_BICHO_DESDE_JUEGO, operandos::DosBichos{&Quien(), &Quien("BOTIQUIN")});
  HastaQueAcabe();
  const Bicho& botiquin = Quien("BOTIQUIN");
  EXPECT_TRUE(botiquin.EsVisible() && !botiquin.GetPortador());
  EXPECT_EQ(botiquin.categorias, SELE | FLAS);
  EXPECT_LT(DistanciaA(botiquin, 380, 250), 20);
  EXPECT_FALSE(Quien().cuadriculaMochila->RegistroDeObjeto(botiquin));
}

TEST_F(Mochila, AMagazineGoesIntoItsWeaponWhicheverComesFirst) {
  Coge("CARGADOR_RIFLECORTO");
  Coge("RIFLE");
  EXPECT_FALSE(mundo->BuscaBichoPorToken("CARGADOR_RIFLECORTO"));
  EXPECT_EQ(Balas("RIFLE"), 10);
  EXPECT_EQ(Quien("RIFLE").GetComportamiento()->TextoContador(), "\t99910\t999/25        \t9991/3");

  Ordena(CREA_CARGADOR_Y_SUELTA, operandos::DosBichos{&Quien(), &Quien("RIFLE")});
  EXPECT_EQ(Balas("RIFLE"), 5);
  EXPECT_EQ(Balas("OBJETO00000"), 5);
  CompruebaGrabacion(3);
  Coge("OBJETO00000");
  EXPECT_EQ(Balas("RIFLE"), 10);
  EXPECT_FALSE(Quien("PISTOLA").GetComportamiento()->TextoContador()) << "his own never runs out";
}

TEST_F(Mochila, AFullStackTakesNoMoreAndAPartWithoutAPlaceGoesBack) {
  Coge("RIFLE");
  Quien("PELELE").MueveA(En(345, 205), 0);
  const operandos::PasaObjeto rifle{&Quien(), &Quien("PELELE"), &Quien("RIFLE2"), 0, 5};
  Ordena(PASA_OBJETO, rifle);
  EXPECT_EQ(Quien("RIFLE2").GetPortador(), &Quien("PELELE")) << "a guard lets nobody take his rifle";
  Quien("PELELE").marcas |= kMarcaAmordazado;
  Quien("RIFLE").Datos<DatosArma>()->balas = 21;
  Ordena(PASA_OBJETO, rifle);
  EXPECT_EQ(Quien().cuadriculaMochila->ObjetoEnCelda(0, 5), &Quien("RIFLE2")) << "beside the full one";
  Quien("RIFLE").Datos<DatosArma>()->balas = 20;
  Ordena(COLOCA_OBJETO, operandos::ColocaObjeto{&Quien(), &Quien("RIFLE2"), 0, 0});
  EXPECT_EQ(Balas("RIFLE"), 25);
  EXPECT_EQ(Quien("PELELE").NumObjetosLlevados(), 0);

  Ordena(DUPLICA_Y_PASA, operandos::PasaObjeto{&Quien("PELELE"), &Quien(), &Quien("RIFLE"), 1, 0});
  Ordena(DUPLICA_Y_PASA, operandos::PasaObjeto{&Quien("PELELE"), &Quien(), &Quien("RIFLE"), 0, 1});
  Corre(1);
  const Bicho* devuelto = Quien("PELELE").BuscaObjetoDeTipo(TipoBicho::RIFLE);
  ASSERT_TRUE(devuelto);
  EXPECT_EQ(Quien("PELELE").cuadriculaMochila->ObjetoEnCelda(3, 1), devuelto);
  EXPECT_EQ(Quien("PELELE").NumObjetosLlevados(), 1);
  EXPECT_EQ(Balas("RIFLE") + devuelto->Datos<DatosArma>()->balas, 25);
  EXPECT_EQ(Quien("RIFLE").Datos<DatosArma>()->unidades, 1);
  CompruebaGrabacion(3);
}

TEST_F(Mochila, SheetsAreKnottedIntoOneRopeAndTakenOffItAgain) {
  const auto cuerda = [](const char* token, int sabanas) {
    Bicho& b = *CreaBichoDeTexto(
        Nombre32(token),
        ".VOLCOLISION ( Cilindro [ .RADIO 12 .ALTURA 20 ] ) .BICHOENCUAD [ .DIMBICHOX 1 .DIMBICHOY 1 ] "
        ".COMPORTAMIENTO ( ComporEscala [ .SABANA 1 .NUMUNIDADES " +
            std::to_string(sabanas) + " ] )",
        Quien(), Quien().GetLugar());
    mundo->RegistraBicho(b, SELE);
    Coge(token);
  };
  cuerda("SHEETS2", 2);
  cuerda("SHEETS3", 3);
  EXPECT_EQ(Quien("SHEETS2").GetComportamiento()->TextoContador(), "\t9995/6");
  EXPECT_FALSE(mundo->BuscaBichoPorToken("SHEETS3"));
  cuerda("SHEETS4", 2);
  EXPECT_EQ(Quien("SHEETS4").GetPortador(), &Quien()) << "that would be too long";
  const Bicho* una = PartirObjeto(Quien("SHEETS2"));
  ASSERT_TRUE(una);
  EXPECT_EQ(una->GetComportamiento()->TextoContador(), "\t9991/6");
  EXPECT_EQ(Quien("SHEETS2").GetComportamiento()->TextoContador(), "\t9994/6");
  CompruebaGrabacion(3);
}

TEST_F(Mochila, WhatDoesNotFitUprightIsTurned) {
  CuadriculaMochila estrecha;
  ASSERT_TRUE(estrecha.Init(1, 4, FondoMochila::Normal));
  EXPECT_EQ(estrecha.BuscaHueco(Quien("RIFLE")), (CeldaMochila{0, 0, true}));
  EXPECT_FALSE(estrecha.BuscaHueco(Quien("BOTIQUIN")));
  EXPECT_TRUE(estrecha.ColocaEn(Quien("TABACO"), {0, 1}));
  EXPECT_FALSE(estrecha.Coloca(Quien("RIFLE")));
  EXPECT_EQ(estrecha.BuscaHueco(Quien("CUCHILLO")), (CeldaMochila{0, 2}));
  EXPECT_FALSE(estrecha.Cabe(Quien("CUCHILLO"), {0, INT32_MAX}));
}

TEST_F(Mochila, TheLastDoseTakesTheKitWithIt) {
  Coge("BOTIQUIN");
  for (VerboOrden verbo : {CURATE_DESDE_INVENTARIO, CURATE, CURATE}) {
    Quien().vida = 10;
    Ordena(verbo, verbo == CURATE ? Operandos() : operandos::Objetivo{&Quien("BOTIQUIN")});
    HastaQueAcabe();
    EXPECT_EQ(Quien().vida, 110);
  }
  EXPECT_FALSE(mundo->BuscaBichoPorToken("BOTIQUIN"));
}

TEST_F(Mochila, OnePacketOfAStackIsThrownAndIsNowhereUntilItLands) {
  Coge("TABACO");
  Ordena(LANZARTABACO, operandos::Punto{En(700, 270)});
  Hasta([] { return mundo->BuscaBichoPorToken("OBJETO00000"); });
  EXPECT_GT(DistanciaA(Quien(), 700, 270), 250) << "he walks only until it is within reach";
  EXPECT_FALSE(Quien("OBJETO00000").categorias & SELE);
  CompruebaGrabacion(12);
  EXPECT_TRUE(Quien("OBJETO00000").EsVisible() && (Quien("OBJETO00000").categorias & VISI));
  EXPECT_LT(DistanciaA(Quien("OBJETO00000"), 700, 270), 1);
  EXPECT_EQ(Quien("TABACO").Datos<DatosTabaco>()->unidades, 1);
}

TEST_F(Mochila, SearchingKeepsTheInventoryOpenUntilItIsClosed) {
  Sobre(EXAMINA_BICHO, "PELELE");
  Hasta([] { return Compor().InventarioAbierto(); });
  Corre(50);
  EXPECT_EQ(Compor().GetExaminado(), &Quien("PELELE"));
  Ordena(DEJA_DE_EXAMINAR);
  EXPECT_LT(HastaQueAcabe(), 3);
  EXPECT_FALSE(Quien().estado & Bicho::kAtendido);
}

TEST_F(Mochila, WhatAFullStackLeavesOverMakesANewOne) {
  Coge("GRANADA");
  Quien("GRANADA").Datos<DatosCantidad>()->unidades = 6;
  Bicho& otra = *CreaObjetoPorNombre("GRANADA", Quien());
  ASSERT_TRUE(Quien().RecogeObjeto(otra));
  ASSERT_TRUE(Quien().RecogeObjeto(*CreaObjetoPorNombre("GRANADA", Quien())));
  EXPECT_EQ(otra.Datos<DatosCantidad>()->unidades, 2);
  Ordena(COLOCA_OBJETO, operandos::ColocaObjeto{&Quien(), &otra, 2, 4});
  EXPECT_EQ(Quien().cuadriculaMochila->ObjetoEnCelda(2, 4), &otra);
}

TEST_F(Mochila, WhoHasNoRoomForAWeaponKeepsItsMagazine) {
  Bicho& pelele = Quien("PELELE");
  Coge("RIFLE");
  pelele.MueveA(En(345, 205), 0);
  pelele.GastaObjeto(Quien("RIFLE2"));
  ASSERT_TRUE(pelele.cuadriculaMochila->Init(1, 1, FondoMochila::Normal));
  ASSERT_TRUE(pelele.RecogeObjeto(Quien("CARGADOR_RIFLECORTO")));
  Ordena(PASA_OBJETO, operandos::PasaObjeto{&pelele, &Quien(), &Quien("RIFLE"), 0, 0});
  Corre(1);
  EXPECT_EQ(Quien("RIFLE").GetPortador(), &Quien());
  ASSERT_TRUE(mundo->BuscaBichoPorToken("CARGADOR_RIFLECORTO"));
  EXPECT_EQ(pelele.cuadriculaMochila->ObjetoEnCelda(0, 0), &Quien("CARGADOR_RIFLECORTO"));
}

TEST_F(Mochila, ThreePapersMakeABundleThatComesApartWhenItIsDropped) {
  ASSERT_TRUE(Partida::Arranca({"INVASION", "IS"}));  // it has rules
  Corre(2);
  Bicho& testigo = *CreaObjetoPorNombre("BOTIQUIN", Quien());
  Buzon& buzon = PonBuzon(testigo.token.c_str());
  mundo->Reglas().SuscribeBichoAEvento(EventoDe("TODO"), testigo);
  for (const char* const macro : {"DOCSTORREON_MAP", "DOCSTORREON_CODEBOOK", "DOCSTORREON_REF"}) {
    EXPECT_EQ(std::ranges::count(buzon.codigos, CodigoMensaje::EVENTO_MISION), 0);
    Bicho& papel = *CreaObjetoPorNombre(macro, Quien());
    papel.Datos<DatosDocumento>()->evento = EventoDe("TODO");
    ASSERT_TRUE(Quien().RecogeObjeto(papel));
  }
  EXPECT_EQ(std::ranges::count(buzon.codigos, CodigoMensaje::EVENTO_MISION), 1);
  Bicho* const legajo = Quien().BuscaObjetoDeTipo(TipoBicho::DOCS_TORREON);
  EXPECT_EQ(Quien().CuentaObjetosDeTipo(TipoBicho::DOCS_TORREON), 1);
  Ordena(SUELTA_BICHO_DESDE_INVENTARIO, operandos::DosBichos{&Quien(), legajo});
  Corre(1);
  EXPECT_FALSE(Quien().TieneObjetoDeTipo(TipoBicho::DOCS_TORREON));
  uint32_t tipos = 0, cuantos = 0;
  for (const Bicho* const bicho : mundo->Conjunto(SELE))
    if (const auto* datos = bicho->Datos<DatosDocumento>()) {
      tipos |= datos->tipo;
      ++cuantos;
      EXPECT_GT(DistanciaA(*bicho, Quien().GetPosicion().x, Quien().GetPosicion().y), 5);
    }
  EXPECT_EQ(tipos, DatosDocumento::kCompleto);
  EXPECT_EQ(cuantos, 3u);
}

TEST_F(Mochila, ASuitThatIsWornStaysSoInAnotherCell) {
  Bicho& traje = *CreaObjetoPorNombre("UNIFORME_OFICIAL", Quien());
  ASSERT_TRUE(Quien().RecogeObjeto(traje));
  Compor().Ropa().PonerTraje(traje);
  Ordena(COLOCA_OBJETO, operandos::ColocaObjeto{&Quien(), &traje, 2, 4});
  EXPECT_EQ(Quien().cuadriculaMochila->ObjetoEnCelda(2, 4), &traje);
  EXPECT_TRUE(traje.ConsultaContenedor());
}
