#include "Medios/EngineGrafico/GestorSecuencias3d.h"

#include <gtest/gtest.h>

#include <filesystem>

#include "Base/utils/Configuracion.h"
#include "Base/utils/FlujoMemoria.h"
#include "Medios/LibreriaGrafica/AreaDibujo.h"
#include "Medios/LibreriaGrafica/BancoGRL.h"
#include "Medios/LibreriaGrafica/Superficie.h"
#include "comun/Carpetas.h"
#include "comun/Entorno.h"
#include "comun/Persona.h"

namespace {

// The sample's person serves as a face.
class GestorSecuencias3dTest : public Entorno {
 protected:
  static constexpr int kCara = 7;

  GestorSecuencias3dTest() {
    configuracion = &ajustes;
    ajustes.frameadoAdaptativo = false;
    Pon("DATA/ANIMS/SECUENCIAS3D.MSB",
        "[ .SECUENCIAS ( [ .ID UNO .GRL FLECHA .DESPLAZAMIENTO ( 3 4 ) .ABI PROTA ] ) ]");
    materiales->Anade("ROJO", 1, 1, std::vector<uint8_t>(1), std::vector(256, Rgb{255, 0, 0}));
    const std::string propio(Persona("PROTA")->modelo.nombresMateriales.front().nombre);
    Pon("DATA/ANIMS/PROTA.FAC",
        "[ .ASPECTOS ( [ .NOMBRE A ] [ .NOMBRE B .TRADUCCIONES ( ( " + propio + " ROJO ) ) ] ) ]");
    std::filesystem::copy(CarpetaMuestra() + "DATA/ANIMS/ABI", carpeta / "DATA/ANIMS/ABI");
    std::filesystem::copy(CarpetaMuestra() + "DATA/INTERFAZ/CURSORES.GRL", carpeta / "DATA");
    banco.CargaLibreria("DATA\\CURSORES.GRL");
    Carga();
  }
  ~GestorSecuencias3dTest() override { configuracion = nullptr; }

  void Carga() {
    caras.Carga([](std::string_view nombre) { return nombre == "UNO" ? kCara : 12; }, banco);
  }
  Superficie Vista(PasoCara paso, PasoCara antes = {}) {
    Superficie s(60, 60);
    AreaDibujo(s).PintaGrafico(30, 55, caras.GetGrafico(paso, antes, 1).get());
    return s;
  }

  Configuracion ajustes;
  const std::shared_ptr<GestorMateriales> materiales = GestorMateriales::Compartido();
  BancoGRL banco;
  GestorSecuencias3d caras;
  PasoCara ninguno;
};

}  // namespace

TEST_F(GestorSecuencias3dTest, EachFrameIsDrawnOnce) {
  PasoCara paso{kCara, caras.BuscaAnimacion(kCara, "ANDAR")};
  const auto primero = caras.GetGrafico(paso, ninguno, 1);
  ASSERT_NE(primero, nullptr);
  for (int i = 1; i < caras.GetNumFotogramas(kCara, paso.paso); ++i)
    EXPECT_NE(caras.GetGrafico(paso, ninguno, 1), primero);
  EXPECT_EQ(caras.GetGrafico(paso, ninguno, 1), primero);
  for (const int escala : {2, 3}) {
    paso.frame = 0;
    EXPECT_NEAR(caras.GetGrafico(paso, ninguno, static_cast<float>(escala))->Alto(), primero->Alto() * escala,
                6);
  }
  paso.paso = 999;
  EXPECT_EQ(caras.GetGrafico(paso, ninguno, 1), nullptr);
  EXPECT_EQ(caras.GetNumFotogramas(3, 0), -1);
}

TEST_F(GestorSecuencias3dTest, OneStepFadesIntoTheNext) {
  const int correr = caras.BuscaAnimacion(kCara, "CORRER");
  const PasoCara antes{kCara, caras.BuscaAnimacion(kCara, "QUIETO_DE_PIE")};
  EXPECT_FALSE(Vista({kCara, correr, 0, 5}, antes) == Vista({kCara, correr}));
  EXPECT_TRUE(Vista({kCara, correr, 0, 1}, antes) == Vista({kCara, correr}));
}

TEST_F(GestorSecuencias3dTest, AnotherDressIsSeenAndSaved) {
  const Superficie propia = Vista({kCara});
  caras.PonAspecto(kCara, 1);
  const Superficie otra = Vista({kCara});
  EXPECT_FALSE(otra == propia);
  FlujoEscritura guardado;
  caras.Serializa(guardado);
  Carga();
  FlujoLectura flujo(std::vector<uint8_t>(guardado.Datos().begin(), guardado.Datos().end()));
  caras.Serializa(flujo);
  EXPECT_TRUE(Vista({kCara}) == otra);
}

TEST_F(GestorSecuencias3dTest, SlowMachinesGetFewerPicturesOrAFlatOne) {
  ajustes.frameadoAdaptativo = true;
  Carga();
  PasoCara paso{kCara, caras.BuscaAnimacion(kCara, "ANDAR")};
  for (const bool hay : {true, false, true, false})
    EXPECT_EQ(caras.GetGrafico(paso, ninguno, 1) != nullptr, hay);
  EXPECT_EQ(caras.GetDesplazamiento(kCara), (PuntoEntero2{3, 4}));

  ajustes.caras3D = false;
  Carga();
  ASSERT_NE(banco.BuscaGrafico("FLECHA"), nullptr);
  EXPECT_EQ(caras.GetGrafico(paso, ninguno, 1).get(), banco.BuscaGrafico("FLECHA"));
  EXPECT_EQ(paso.frame, 0);
  EXPECT_EQ(caras.GetDesplazamiento(kCara), PuntoEntero2{});
}
