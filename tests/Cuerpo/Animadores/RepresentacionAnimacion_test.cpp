/*
 * Tests the table of animation names and numbers, the reading of .ANI definitions from notation
 * text, and what lets an entity load or not. The fixture tests write their texts first, through
 * PonAni or Entorno::Pon, and only then ask Ani for the parsed result or build an entity on it
 * with Carga or Anima. Most checks therefore compare one text with the values it must give.
 */
#include <gmock/gmock.h>

#include "EntornoAnimador.h"

TEST(NombresAnimacion, NamesAndNumbersGoTogether) {
  EXPECT_EQ(IndiceAnimacion("andar"), 13);
  EXPECT_EQ(IndiceAnimacion("FLOTAR"), 864);
  EXPECT_EQ(IndiceAnimacion(""), kSinAnimacion);
  EXPECT_EQ(NombreAnimacion(865), "");
  // A number without a name would break this round trip, since an empty name gives kSinAnimacion.
  // 865 is such a number, and steps of 17 pass it by: 850, then 867.
  for (IdAnimacion id = 0; id < kNumAnimaciones; id += 17)
    EXPECT_EQ(IndiceAnimacion(NombreAnimacion(id)), id);
  EXPECT_EQ(AnimacionPareja(ANIM_LLEVAR_CAJA_QUIETO), ANIM_LLEV_POR_BREVANE_QUIETO);
  EXPECT_EQ(AnimacionPareja(ANIM_LLEV_POR_BREVANE), kSinAnimacion);
}

class Representaciones : public EntornoAnimador {};

TEST_F(Representaciones, ReadsADefinition) {
  PonAni(R"([ .SEC NO_SUCH ]
            [ .SEC herido .USAR ANDAR .EMPIEZA fin .POSRELGEN_XYZ ( 0 10 5 ) .APAGA ( "bip01 head" NOWHERE )
              .MARCAS_TIEMPO ( [ .NOMBRE UNO .POS 4 ] [ .NOMBRE DOS .POS 9 ] )
              .SONIDOS ( [ .FLI GOLP .MARCA dos .LOGICO 1 ] [ .FLI GOLP .MARCA TRES .LOGICO 0 ] ) ]
            [ .SEC HERIDO .USAR CORRER ]
            [ .SEC MUERTO_QUIETO .ANCLAJES [ .LISTAANCLAJES ( ( 1 7 1 ) ( 3 0 0 ) ) ] .EMPIEZA 1 ]
            [ .SEC ANDAR .ANCLAJES [ .LISTAANCLAJES ( ( 1 2 0 ) ) ] .TRANSICIONES [ .DENINGUNO 1 ] ])",
         ".NODOCABEZA NOWHERE .ASPECTOS ( [ .NOMBRE nieve .GEOMETRIA PISTOLA ] [ .NOMBRE Buzo ] )");
  const RepresentacionAnimacion* r = Ani();
  ASSERT_TRUE(r);
  EXPECT_EQ(Ani("t.ani"), r);
  // NOWHERE is no node, so the head stays 6, the same node that "bip01 head" sets in the mask
  // below.
  EXPECT_EQ(r->nodoCabeza, 6);
  EXPECT_TRUE(r->AspectoDefinido(3));
  EXPECT_FALSE(r->AspectoDefinido(IdAspecto("Buzo")));
  EXPECT_EQ(r->PrimerEstadoDefinido(), ANIM_ANDAR);

  // HERIDO is defined twice. The marks and sounds checked here stand only in the first section, so
  // the second hasn't replaced it.
  const DefinicionAnimacion& d = *r->GetDefinicion(ANIM_HERIDO);
  EXPECT_EQ(d.numFrames, 16);
  EXPECT_EQ(d.frameInicio, 16);
  // A full turn is 2^32, so the direction (0, 10) is a quarter of it, 0x40000000. The distance is
  // 10 because the height 5 is left out.
  EXPECT_EQ(d.desplazamiento.angulo, 0x40000000u);
  EXPECT_EQ(d.desplazamiento.distancia, 10);
  EXPECT_EQ(d.nodos.apaga, 1u << 6);
  EXPECT_EQ(d.FrameMarca(""), 4);
  EXPECT_EQ(d.sonidos[0].frame, 9);
  // No mark is called TRES, which gives -1, while "dos" above finds DOS whatever the case.
  EXPECT_EQ(d.sonidos[1].frame, -1);

  const auto& anclajes = r->GetDefinicion(ANIM_MUERTO_QUIETO)->anclajes;
  ASSERT_EQ(anclajes.size(), 2u);
  EXPECT_EQ(anclajes[0].avance, 4);
  EXPECT_EQ(anclajes[1].avance, 2);
  // Too few anchors cost it what follows them.
  EXPECT_TRUE(r->GetDefinicion(ANIM_ANDAR)->anclajes.empty());
  EXPECT_FALSE(r->GetDefinicion(ANIM_ANDAR)->transiciones.deNinguno);
}

TEST_F(Representaciones, OnlyMacrosAreShared) {
  PonAni("[ .SEC ANDAR ]");
  PonAni("[ .SEC ANDAR ]", "", "U");
  // Pointers are compared, not contents: the same text in two files still gives two definitions.
  EXPECT_NE(Ani()->GetDefinicion(ANIM_ANDAR), Ani("U.ANI")->GetDefinicion(ANIM_ANDAR));
  EXPECT_EQ(Ani("PROTA.ANI")->GetDefinicion(ANIM_ANDAR), Ani("GUARDIA.ANI")->GetDefinicion(ANIM_ANDAR));
}

TEST_F(Representaciones, WhatIsWrongFailsTheEntity) {
  // A section without a .SEC name, which the last case below reaches through T.ANI.
  PonAni("[ .CICLICA 1 ]");
  const std::string cilindro = ".VOL ( Cilindro [ ] ) ", prota = ".ANIM PROTA.ANI ";
  const std::string triangulo = ".VOL ( Poligono [ .VERTICES ( ( 0 0 ) ( 0 9 ) ( 9 0 ) ) ";
  // Volume and animation are both needed, in either order. The class name must match in case:
  // Cilindro loads, cilindro doesn't.
  const std::pair<std::string, bool> casos[] = {
      {cilindro + prota, true},
      {prota + triangulo + "] )", true},
      {prota + triangulo + ".TAPA ( ( 0 0 1 ) ) ] )", false},
      {prota + ".VOL ( Poligono [ .VERTICES ( ( 0 0 ) ( 9 0 ) ( 1 1 ) ( 0 9 ) ) ] )", false},
      {prota + ".VOL ( cilindro [ ] )", false},
      {prota, false},
      {cilindro, false},
      {cilindro + ".ANIM NOWHERE.ANI", false},
      {cilindro + ".ANIM T.ANI", false},
  };
  for (const auto& [claves, vale] : casos)
    EXPECT_EQ(Carga(".ANIMADOR ( AnimadorSimple [ " + claves + " ] )") != nullptr, vale) << claves;
}

TEST_F(Representaciones, OneWithoutAModelStillPlays) {
  Entorno::Pon(
      "DATA/ANIMS/T.ANI",
      "[ .REPRESENTACIONES ( [ .LISTADELISTASDESECUENCIAS ( [ .SECUENCIAS ( [ .SEC ANDAR ] ) ] ) ] ) ]");
  Bicho& bicho = Anima("T");
  bicho.PideAnimAvance(AnimAvance::Andar);
  for (int i = 0; i < 3; ++i) Mueve(bicho, {3, 0, 0});
  EXPECT_TRUE(bicho.TieneAnimacion(ANIM_ANDAR));
  EXPECT_FALSE(bicho.AnimacionUtilizable(ANIM_ANDAR));
  EXPECT_FALSE(bicho.animador->PosicionNodo(0));
}
