// Keys and buttons that do something at once, or change with what a character is about.
#include "EntornoInterfaz.h"
#include "Gente/Equipo/ComporUsuario.h"

namespace {

class Mandos : public EntornoInterfaz {
 protected:
  void SetUp() override {
    Empieza(Aliado("BREVANE", 300, 270, "( AUEmpujar [ ] ) ( AUGolpearPared [ ] ) ( AUEsconderse [ ] )") +
            Aliado("ESPIA", 400, 270, "( AUEsconderse [ ] ) ( AUAtontar [ ] )") +
            "MACRO ESCONDITE X 330 Y 330 ENDMACRO");
  }
  static Bicho& El() { return Quien("BREVANE"); }
  static std::string_view EnMano() {
    const ObjetoInventarioTipo* const tipo = Interfaz().GetPanelActual()->GetSeleccionado();
    return tipo ? tipo->nombre : "";
  }
};

}  // namespace

TEST_F(Mandos, HePushesWhoeverIsUnderThePointer) {
  Senala(Pixel("ESPIA"));
  Tecla('H', tecla::kAlt);
  EXPECT_TRUE(Hasta([] {
    const auto* accion = dynamic_cast<ComporUsuario&>(*El().GetComportamiento()).GetAccionEnCurso();
    return accion && accion->GetIdAccion() == IdAccion::Empujar &&
           Distancia("ESPIA", El().GetPosicion()) < 30;
  }));
}

TEST_F(Mandos, FistsThatOnlyKnockOnWallsHaveAButton) {
  Tecla('N', tecla::kControl);
  EXPECT_EQ(EnMano(), "IT_GOLPEAR_S");
  Interfaz().SeleccionaLista({&Quien("ESPIA")});
  EXPECT_FALSE(Boton("IT_GOLPEAR_S")) << "the spy's do neither";
}

TEST_F(Mandos, AGroupLeavesAloneWhoHasTakenTheOnlyPlaceToHide) {
  Interfaz().SeleccionaLista({&El(), &Quien("ESPIA")});
  Clic(Pixel("TONEL", 15));
  const auto oculto = [] {
    for (const std::string_view quien : {"BREVANE", "ESPIA"})
      if (Quien(quien).escondite) return quien;
    return std::string_view();
  };
  ASSERT_TRUE(Hasta([&] { return !oculto().empty(); }));
  const std::string_view quien = oculto();
  Frames(30);
  Clic(Pixel("TONEL", 15), kIzquierdo, 2);
  EXPECT_EQ(CursorActual(), Cursor::NoEsconde);
  Frames(60);
  EXPECT_EQ(oculto(), quien);
}
