#include "Programa/Trazas/DialogoVariables.h"

#include "comun/Entorno.h"

using plataforma::Gesto;
using D = DialogoVariables;

namespace {

class Variables : public Entorno {
 protected:
  Variables() {
    Pon("DATA/VAR.DAT",
        "float FINO 1.234 0 2\r\nfloat ANCHO 3 -500 500\r\nint CUENTA 7 0 9\r\nbool SOMBRAS true\r\n"
        "cadena SALUDO buenos dias\r\nfloat ENORME 1e30 -1e30 1e30\r\n");
    fichero.Carga("DATA\\VAR.DAT");
  }

  FicheroVariables fichero;
};

}  // namespace

TEST_F(Variables, AChangeCountsAtOnceAndLeavesTheOthersExact) {
  D dialogo(fichero);
  const auto item = [&](size_t fila, D::Columna columna) -> auto& {
    return *dialogo.Item(D::Id(fila, columna));
  };
  EXPECT_EQ(item(0, D::Valor).texto, " 1.23");
  EXPECT_EQ(item(0, D::Rango).texto, " 0.00/ 2.00 ");
  EXPECT_EQ(item(0, D::Edicion).posicion, 123);
  EXPECT_EQ(item(1, D::Edicion).minimo, -5000);  // tenths
  EXPECT_EQ(item(2, D::Rango).texto, "0/9 ");

  item(1, D::Edicion).posicion = 1234;
  item(2, D::Edicion).posicion = 8;
  item(3, D::Edicion).marcado = false;
  item(4, D::Edicion).texto = "buenas noches";
  for (size_t fila = 1; fila < 5; ++fila) dialogo.Recibe(Gesto::Usa, D::Id(fila, D::Edicion));
  EXPECT_FLOAT_EQ(fichero.GetReal("ANCHO"), 123.4f);
  EXPECT_EQ(item(1, D::Valor).texto, "123.40");
  EXPECT_EQ(fichero.GetEntero("CUENTA"), 8);
  EXPECT_FALSE(fichero.GetBool("SOMBRAS"));
  EXPECT_EQ(*fichero.GetCadena("SALUDO"), "buenas noches");
  EXPECT_FLOAT_EQ(fichero.GetReal("FINO"), 1.234f);
  EXPECT_FLOAT_EQ(fichero.GetReal("ENORME"), 1e30f);

  EXPECT_EQ(Lee("DATA/VAR.DAT").find("noches"), std::string::npos);
  dialogo.Recibe(Gesto::Usa, dialogo.IdGuardar());
  FicheroVariables otra;
  otra.Carga("DATA\\VAR.DAT");
  EXPECT_EQ(*otra.GetCadena("SALUDO"), "buenas noches");
}

TEST_F(Variables, WithoutVariablesThereAreNoControls) {
  fichero.Lee("# nothing\r\n");
  EXPECT_TRUE(D(fichero).GetHoja().controles.empty());
}
