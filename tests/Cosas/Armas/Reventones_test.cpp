// What a blast does to the openings near it.
#include "Cosas/Armas/ArmasMundo.h"
#include "Cosas/Armas/EntornoArmas.h"
#include "Mundo/Bicho/DatosPuerta.h"
#include "Mundo/Geometria/PosicionNombrada.h"
#include "Mundo/Mundo.h"
#include "Mundo/Suelo/FormaSimple.h"

namespace {

struct EnElAlmacen : EntornoArmas {
  EnElAlmacen() : EntornoArmas("ALMACEN") {}
};
struct EnLaTorre : EntornoArmas {
  EnLaTorre() : EntornoArmas("TORRE") {}
};

void Revienta(const PosicionMundo& donde) {
  mundo->Armas().CreaExplosion(donde, TipoExplosion::Granada, nullptr);
}

TEST_F(EnElAlmacen, ADoorFallsWithItsOtherSide) {
  Bicho& puerta = Quien("COBERTIZO");
  ASSERT_FALSE(puerta.categorias & CHOC);
  auto forma = std::make_unique<FormaCilindro>();
  forma->Inicia(40, 8);
  puerta.forma = std::move(forma);
  Revienta({puerta.GetPosicion() + Vector3{0, 15, 0}, puerta.GetSector()});
  Corre(10);
  EXPECT_TRUE(puerta.Datos<DatosPuerta>()->derribada);
  EXPECT_TRUE(puerta.Datos<DatosPuerta>()->puertaAsociada->Datos<DatosPuerta>()->derribada);
}

TEST_F(EnElAlmacen, AHeldPostKeepsItsDoorShutAndLeavesItAsItWas) {
  Bicho& puerta = Quien("COBERTIZO");
  for (const bool cerradaAntes : {false, true}) {
    if (cerradaAntes) InutilizaPuerta(puerta, true);
    PosicionNombrada puesto;
    puesto.transfer = &puerta;
    puesto.Asigna(Quien());
    for (const char* cara : {"COBERTIZO", "SALIDA"})
      EXPECT_TRUE(Quien(cara).Datos<DatosPuerta>()->inutilizada);
    puesto.Libera(Quien());
    for (const char* cara : {"COBERTIZO", "SALIDA"})
      EXPECT_EQ(Quien(cara).Datos<DatosPuerta>()->inutilizada, cerradaAntes) << cara;
  }
}

TEST_F(EnElAlmacen, WhoIsOnHisWayToADoorThatIsPutOutOfUseStaysOutside) {
  const Escenario& dentro = *mundo->GetEscenario(1);
  const Orden ordenes[] = {{VerboOrden::VETE_A_PUNTO, false, 0,
                            operandos::Punto{{{100, 110, 0}, dentro.GetSectorEnPunto({100, 110})}}},
                           {VerboOrden::USA_TRANSFER, false, 0, operandos::Objetivo{&Quien("COBERTIZO")}}};
  for (const Orden& orden : ordenes) {
    InutilizaPuerta(Quien("COBERTIZO"), false);
    partida->ordenes.Emite(Quien(), orden);
    Corre(40);
    ASSERT_TRUE(Compor().GetAccionEnCurso());
    InutilizaPuerta(Quien("COBERTIZO"), true);
    HastaQueAcabe();
    EXPECT_EQ(Quien().GetEscenario(), 0);
    Quien().MueveA(En(300, 270), 0);
  }
}

TEST_F(EnLaTorre, ABlastBurstsOutOfTheWindowBesideIt) {
  const auto humos = [] {
    int cuantos = 0;
    for (int32_t id = 0; id < 50; ++id) cuantos += mundo->BuscaObjetoEspecial(id) != nullptr;
    return cuantos;
  };
  const int antes = humos();
  const Bicho& ventana = Quien("VENTANA");
  Revienta({ventana.GetPosicion() + Vector3{0, 13, 0}, ventana.GetSector()});
  Corre(10);
  EXPECT_EQ(humos(), antes + 1);
}

}  // namespace
