#include "Mundo/Suelo/LugaresBorde.h"

#include <gtest/gtest.h>

#include "Mundo/Bicho/Comportamiento.h"
#include "Mundo/EntornoMundo.h"

namespace {

// Notes the messages that it gets.
class Apunta final : public Comportamiento {
 public:
  void ProcesarMensaje(CodigoMensaje codigo, ParametroMensaje parametro) override {
    codigos.push_back(codigo);
    if (const auto* punto = parametro.Como<PuntoEnBorde>()) sitio = *punto;
  }
  std::vector<CodigoMensaje> codigos;
  PuntoEnBorde sitio{};
};

// A low field and, beside it, a terrace 100 higher; between them an edge at x = 500 that takes ladders and
// hooks.
class LugaresBorde : public EntornoMundo {
 protected:
  LugaresBorde() {
    EscritorSEC::Suelo bajo = Losa(0, 0, 500, 400), alto = Losa(500, 0, 1000, 400, 100);
    bajo.bordes = alto.bordes = BordeSector::kEscalaDesplegable | BordeSector::kGanchoColgable;
    Escenario& e = mundo->AnadeEscenario(HazEscenario("TERRACE", {bajo, alto}));
    arriba = e.GetSector(1);
    borde = arriba->BordeHacia(*e.GetSector(0));
  }
  Bicho& PonCosa(TipoBicho tipo) {
    Bicho& cosa = Pon("IT");
    auto compor = std::make_unique<Apunta>();
    apunte = compor.get();
    cosa.SetComportamiento(std::move(compor));
    cosa.tipo = tipo;
    return cosa;
  }

  Sector* arriba;
  BordeSector* borde;
  Apunta* apunte = nullptr;
};

}  // namespace

TEST_F(LugaresBorde, ThingsHangAtSomeDistanceFromTheEnds) {
  struct Caso {
    float y, escala, gancho;
  };
  for (const Caso& caso : {Caso{200, 200, 200}, {4, 10, 6}, {399, 390, 394}}) {
    const auto escala = PuntoDesplegarEscala(*borde, {510, caso.y});
    ASSERT_TRUE(escala);
    EXPECT_EQ(escala->lugar.punto, (Vector3{490, caso.escala, 0})) << "at its foot";
    EXPECT_EQ(escala->mirada, mates::DeGrados(180));
    const auto gancho = PuntoColgarGancho(*borde, {510, caso.y});
    ASSERT_TRUE(gancho);
    EXPECT_EQ(gancho->lugar.punto, (Vector3{512, caso.gancho, 100})) << "above";
    EXPECT_EQ(gancho->lugar.sector, arriba);
  }
  EXPECT_FALSE(PuntoDesplegarEscala(arriba->bordes[0], {700, 0})) << "the ground ends there";
}

TEST_F(LugaresBorde, AThingIsToldWhereToHangAndByWhom) {
  Bicho& quien = Pon("WHO");
  quien.PonPosicion({{530, 120, 100}, arriba}, 0);
  Bicho& escala = PonCosa(TipoBicho::ESCALA_ENROLLABLE);
  EXPECT_TRUE(DespliegaEscala(*borde, quien, escala, {510, 120}));
  EXPECT_EQ(apunte->codigos, (std::vector{CodigoMensaje::ESCALA_EN_BORDE, CodigoMensaje::DESPLIEGA_ESCALA}));
  EXPECT_EQ(apunte->sitio.borde, borde->gemelo);
  EXPECT_EQ(apunte->sitio.punto, (Vector3{500, 120, 0}));
  EXPECT_FALSE(CuelgaGancho(*borde, quien, escala)) << "a ladder is no hook";

  Bicho& gancho = PonCosa(TipoBicho::GANCHO);
  EXPECT_TRUE(CuelgaGancho(*borde, quien, gancho));
  EXPECT_TRUE(CuelgaGanchoSinPrueba(*borde, quien, gancho));
  EXPECT_EQ(apunte->codigos, (std::vector{CodigoMensaje::GANCHO_A_BORDE, CodigoMensaje::LANZA_GANCHO,
                                          CodigoMensaje::GANCHO_A_BORDE, CodigoMensaje::DESCUELGA_CUERDA}));
  borde->gemelo->PonGancho();
  EXPECT_FALSE(CuelgaGancho(*borde, quien, gancho)) << "one hangs there already";
}
