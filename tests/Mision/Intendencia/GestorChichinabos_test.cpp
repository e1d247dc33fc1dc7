#include "Mision/Intendencia/GestorChichinabos.h"

#include "Base/utils/FlujoMemoria.h"
#include "Mision/Intendencia/Coleccionario.h"
#include "Mision/Intendencia/FlagsMision.h"
#include "comun/Entorno.h"

class Chichinabos : public Entorno {
 protected:
  Chichinabos() {
    const auto arbol = notacion.LeeTexto(
        "[ .PAGINAS ( [ .PIEZAS ( [ ] [ ] ) ] [ ] [ .PIEZAS ( [ ] ) ] ) .FLAGS ( OTRO TODOS ) "
        ".FLAG_TODOS_CONSEGUIDOS TODOS ]");
    album.Lee(arbol->Raiz(), "");
    flags.Lee(*arbol->Raiz().GetHijo("FLAGS"));
    gestor.Lee(arbol->Raiz(), flags);
  }
  Coleccionario album;
  FlagsMision flags;
  GestorChichinabos gestor;
};

TEST_F(Chichinabos, TheLastPieceRaisesTheFlagAlsoAfterALoad) {
  gestor.Prepara({2, 0, 1}, album);
  for (const int pieza : {0, 0, 5, -1, 2}) gestor.MarcaConseguido(pieza, flags);
  FlujoEscritura guardado;
  gestor.Serializa(guardado);
  FlujoLectura leido({guardado.Datos().begin(), guardado.Datos().end()});
  GestorChichinabos cargado;
  cargado.Serializa(leido);
  EXPECT_TRUE(cargado.Conseguido(2));
  EXPECT_FALSE(cargado.Conseguido(1) || cargado.TodosConseguidos() || flags.Valor(1));
  cargado.MarcaConseguido(1, flags);
  EXPECT_TRUE(cargado.TodosConseguidos() && flags.Valor(1));
}

TEST_F(Chichinabos, PiecesThatArentTheAlbumsDontCount) {
  for (const std::vector<int32_t>& numeros : {std::vector{0, 1, 1}, {0, 1, 3}, {0, 1}, {0, 1, 2, 3}, {}}) {
    gestor.Prepara(numeros, album);
    gestor.MarcaTodos(flags);
    EXPECT_FALSE(gestor.Activo() || gestor.Conseguido(0) || gestor.TodosConseguidos() || flags.Valor(1));
  }
}
