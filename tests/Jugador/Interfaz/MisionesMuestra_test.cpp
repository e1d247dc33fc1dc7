// Every mission of the sample, left to itself.
#include <filesystem>
#include <map>

#include "EntornoInterfaz.h"
#include "Medios/Input/MapeadorInput.h"
#include "comun/Carpetas.h"

using MisionesMuestra = EntornoInterfaz;

// What the present panel offers by a key that another of its buttons has as well.
static std::string TeclasRepetidas() {
  std::map<std::string, OrdenJuego> usadas;
  std::string repetidas;
  const SubInterfaz* const panel = partida->GetVentanas()->Interfaz().GetPanelActual();
  if (!panel) return {};
  for (const ObjetoInventarioTipo& tipo : panel->Tipos()) {
    if (!tipo.orden || !panel->Ofrece(tipo)) continue;
    const std::string teclas = gestorAplicacion->Mapeador().TextoTeclas(*tipo.orden);
    if (!teclas.empty() && usadas.emplace(teclas, *tipo.orden).first->second != *tipo.orden)
      repetidas += teclas + ": " + std::string(tipo.nombre) + "\n";
  }
  return repetidas;
}

TEST_F(MisionesMuestra, EachStartsWithoutAComplaintAndGoesOnTheSameAfterALoad) {
  const auto sumaTras = [](int ticks) {
    while (ticks-- > 0) partida->Actualiza(true);
    return partida->GetSuma();
  };
  ASSERT_TRUE(Arranca({"-Warp", "IS"}));  // which also tells what only authors are told
  int cuantas = 0;
  for (const auto& fichero : std::filesystem::directory_iterator(CarpetaMuestra() + "DATA/MISIONES/IS")) {
    if (fichero.path().extension() != ".MIS") continue;
    ++cuantas;
    const NombreMision mision{fichero.path().stem().string(), "IS"};
    SCOPED_TRACE(mision.nombre);
    testing::internal::CaptureStderr();
    const bool arranca = Partida::Arranca(mision);
    EXPECT_TRUE(arranca);
    if (arranca) {
      const uint32_t antes = sumaTras(137);
      const std::vector<Bicho*> todos = Interfaz().GetOfrecidos();
      for (Bicho* const bicho : todos) {
        Interfaz().SeleccionaLista({bicho});
        EXPECT_EQ(TeclasRepetidas(), "") << bicho->token.Vista();
      }
      Interfaz().SeleccionaLista(todos);
      EXPECT_EQ(TeclasRepetidas(), "");
      EXPECT_TRUE(partida->Graba("OUTPUT\\T.SAV"));
      const uint32_t despues = sumaTras(500);
      EXPECT_TRUE(Partida::Carga("OUTPUT\\T.SAV"));
      EXPECT_EQ(sumaTras(0), antes);
      EXPECT_EQ(sumaTras(500), despues);
    }
    EXPECT_EQ(testing::internal::GetCapturedStderr(), "");
  }
  EXPECT_GT(cuantas, 1);
}
