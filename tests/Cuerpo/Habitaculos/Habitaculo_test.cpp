// Cabins: who gets which seat, what their owners tell of it, and where one gets out.
#include "Cuerpo/Habitaculos/PasajerosVehiculo.h"
#include "Cuerpo/Habitaculos/UsaHabitaculo.h"
#include "Gente/Equipo/EntornoPersonaje.h"
#include "Mision/Intendencia/Operaciones.h"
#include "Mundo/Bicho/Marcas.h"

namespace {

struct Portador final : Comportamiento {
  void ProcesarMensaje(CodigoMensaje c, ParametroMensaje p) override { pasajeros.ProcesarMensaje(c, p); }
  void Actualizar() override { pasajeros.ColocarPasajeros(); }
  PasajerosVehiculo pasajeros;
};

class HabitaculoTest : public EntornoPersonaje {
 protected:
  static std::string Camion(int x, int y, std::string_view claves = "") {
    return Cosa("LORRY", x, y,
                ".BANDO ALEMAN .LISTAS ( EJEC ) .HABITACULO [ .TIPO CAMION .DATOS ( [ .FLAGS ( COND ) "
                ".XYZ_DENTRO ( 5 0 0 ) ] [ .XYZ_DENTRO ( 0 5 0 ) ] ) ] " +
                    std::string(claves));
  }
  static std::string Viajero(std::string_view token, std::string_view sabe) {
    return Peaton(token, 100, 100, ".BANDO ALIADO .USAHAB [ ] .PUEDE_CONDUCIR ( " + std::string(sabe) + " )");
  }
  void Prepara(int x = 300, int y = 300) {
    ASSERT_TRUE(Empieza(Camion(x, y) + Viajero("DRIVER", "CAMION") + Viajero("RIDER", "MONTA") +
                        Viajero("LATE", "MONTA")));
    auto portador = std::make_unique<Portador>();
    ASSERT_TRUE(portador->pasajeros.AsignarDueno(Quien("LORRY")));
    portador->Activar();
    Quien("LORRY").SetComportamiento(std::move(portador));
  }
  static bool Sube(std::string_view token) { return Quien(token).usaHabitaculo->EntrarEn(Quien("LORRY")); }
  static bool Baja(std::string_view token) {
    return Quien(token).usaHabitaculo->HacerAccionPredefinida(SalidaPredefinida::Andando);
  }
  // As a rule of the mission does it.
  template <class Operacion>
  void Ejecuta(const char* datos) {
    Operacion operacion;
    Oper& oper = operacion;
    ASSERT_TRUE(oper.Lee(notacion.LeeTexto(datos)->Raiz()));
    oper.Ejecuta();
  }
};

TEST_F(HabitaculoTest, SeatsArePublishedWhileTheyAreFreeAndItStandsStill) {
  Prepara();
  Bicho& camion = Quien("LORRY");
  constexpr uint32_t kVolante = 0x8, kAsientos = Habitaculo::kMonta | Habitaculo::kMontaAleman;
  EXPECT_EQ(camion.clasesMontura, kVolante | kAsientos);
  ASSERT_TRUE(Sube("RIDER"));
  EXPECT_EQ(Quien("RIDER").usaHabitaculo->GetPasajero()->plaza->indice, 1);
  EXPECT_EQ(camion.clasesMontura, kVolante);

  EXPECT_FALSE(Sube("LATE"));
  EXPECT_EQ(Quien("LATE").estadoFisico, EstadoFisico::Andando);
  EXPECT_TRUE(Quien("LATE").categorias & VISI);

  camion.SetAnguloMarcado(1000);
  Corre(1);
  EXPECT_EQ(camion.clasesMontura, 0u);
  Corre(1);
  EXPECT_EQ(camion.clasesMontura, kVolante);
  ASSERT_TRUE(Sube("DRIVER"));
  EXPECT_EQ(camion.habitaculo->GetConductor()->bicho.Get(), &Quien("DRIVER"));
  EXPECT_EQ(camion.habitaculo->PasajeroAlAzarNoConductor()->bicho.Get(), &Quien("RIDER"));
}

TEST_F(HabitaculoTest, AMissionTakesPeopleOutOfTheirSeats) {
  Prepara();
  ASSERT_TRUE(Sube("RIDER"));
  Ejecuta<OperTeletransporta>("[ .BICHO RIDER .POS ( 50 50 0 ) ]");
  EXPECT_FALSE(Quien("RIDER").GetTransporte());
  EXPECT_LT(DistanciaA(Quien("RIDER"), 50, 50), 1);

  ASSERT_TRUE(Sube("RIDER"));
  Ejecuta<OperSustituyeBicho>("[ .DESAPARECE RIDER .APARECE LATE ]");
  EXPECT_FALSE(Quien("RIDER").GetTransporte()) << "his seat is free again";
  EXPECT_TRUE(Quien("LATE").GetSector());
  EXPECT_LT(DistanciaA(Quien("LATE"), 300, 300), 60);
}

TEST_F(HabitaculoTest, WhoTakesAnothersPlaceLeavesHisSeat) {
  Prepara();
  ASSERT_TRUE(Sube("RIDER"));
  Corre(2);
  Ejecuta<OperSustituyeBicho>("[ .DESAPARECE LATE .APARECE RIDER ]");
  EXPECT_FALSE(Quien("RIDER").GetTransporte());
  EXPECT_LT(DistanciaA(Quien("RIDER"), 100, 100), 3);
}

TEST_F(HabitaculoTest, AHarmlessDriverCoversForAnIntruder) {
  Prepara();
  Bicho& camion = Quien("LORRY");
  Quien("RIDER").marcas |= kMarcaIntruso;
  ASSERT_TRUE(Sube("RIDER"));
  Corre(1);
  EXPECT_TRUE(camion.marcas & kMarcaLlevaIntruso);
  EXPECT_EQ(camion.GetBando(), Bando::Aliado);
  ASSERT_TRUE(Sube("DRIVER"));
  Corre(1);
  EXPECT_FALSE(camion.marcas & kMarcaLlevaIntruso);
  EXPECT_EQ(camion.GetBando(), Bando::Aleman);
}

TEST_F(HabitaculoTest, OneGetsOutBesideTheSeatOrAsNearToThatAsTheWallAllows) {
  Prepara(480, 300);
  ASSERT_TRUE(Sube("DRIVER") && Sube("RIDER"));
  Corre(2);
  Bicho& viajero = Quien("RIDER");
  EXPECT_EQ(viajero.estadoFisico, EstadoFisico::EnHabitaculo);
  EXPECT_FALSE(viajero.categorias & (SELE | VISI | CHOC));

  ASSERT_TRUE(Baja("RIDER") && Baja("DRIVER"));
  EXPECT_LT(DistanciaA(viajero, 480, 316.5f), 0.01f);
  EXPECT_EQ(viajero.estadoFisico, EstadoFisico::Andando);
  EXPECT_EQ(viajero.categorias & (SELE | VISI | CHOC), SELE | VISI | CHOC);
  EXPECT_FALSE(viajero.GetTransporte());
  EXPECT_NEAR(Quien("DRIVER").GetPosicion().x, 489.8f, 0.2f);
}

TEST_F(HabitaculoTest, NobodyGetsOutIntoWhoStandsThere) {
  Prepara();
  ASSERT_TRUE(Sube("DRIVER") && Sube("RIDER"));
  Corre(2);
  const PosicionMundo sitio = *Quien("RIDER").usaHabitaculo->PuntoSalidaParaRuta();
  Quien("LATE").PonPosicion(sitio, 0);
  ASSERT_TRUE(Baja("RIDER"));
  EXPECT_GE(DistanciaA(Quien("RIDER"), sitio.punto.x, sitio.punto.y), 15.9f);
}

TEST_F(HabitaculoTest, WithWaterAllAroundOneLeavesSwimmingOrDiving) {
  Prepara();
  ASSERT_TRUE(Sube("DRIVER") && Sube("RIDER"));
  Quien("LORRY").GetSector()->suelo = TipoSuelo::Agua;
  Corre(2);
  EXPECT_FALSE(Baja("RIDER"));
  EXPECT_TRUE(Quien("RIDER").usaHabitaculo->HacerAccionPredefinida(SalidaPredefinida::Nadando));
  EXPECT_EQ(Quien("RIDER").estadoFisico, EstadoFisico::Nadando);
  Quien("LORRY").GetSector()->suelo = TipoSuelo::Submarino;
  EXPECT_TRUE(Quien("DRIVER").usaHabitaculo->HacerAccionPredefinida(SalidaPredefinida::Buceando));
  EXPECT_EQ(Quien("DRIVER").estadoFisico, EstadoFisico::Buceando);
}

TEST_F(HabitaculoTest, WhoLayAsHeGotInAndLeavesOnHisFeetIsTakenToStand) {
  Prepara();
  const Bicho& viajero = Quien("RIDER");
  Quien("RIDER").estadoLogico.CambiaEstado(Postura::Agachado);
  ASSERT_TRUE(Sube("RIDER"));
  Corre(2);
  ASSERT_TRUE(viajero.usaHabitaculo->HacerAccionPredefinida(SalidaPredefinida::Nadando));
  EXPECT_EQ(viajero.estadoFisico, EstadoFisico::Andando);
  EXPECT_EQ(viajero.estadoLogico.Actual(), Postura::Normal);
  EXPECT_FALSE(viajero.estado & Bicho::kTumbado);
}

TEST_F(HabitaculoTest, WhoIsListedInItStartsThereStaysInASavedGameAndLeavesHisSeatWhenHeIsGone) {
  ASSERT_TRUE(Empieza(Camion(300, 300, ".BICHOS ( " + Viajero("DRIVER", "CAMION") + " )")));
  CompruebaGrabacion(3);
  EXPECT_EQ(Quien("DRIVER").GetTransporte(), &Quien("LORRY"));
  EXPECT_TRUE(Quien("LORRY").habitaculo->HayConductor());
  mundo->EliminaBicho(Quien("DRIVER"));
  Corre(2);
  EXPECT_FALSE(Quien("LORRY").habitaculo->HayConductor());
  EXPECT_EQ(Quien("LORRY").habitaculo->NumPasajeros(), 0);
}

TEST_F(HabitaculoTest, WhoSitsInItWhenItIsDeletedOrReplacedStandsThere) {
  for (const bool sustituido : {false, true}) {
    SCOPED_TRACE(sustituido);
    Prepara();
    ASSERT_TRUE(Sube("RIDER"));
    Corre(2);
    if (sustituido)
      Ejecuta<OperSustituyeBicho>("[ .DESAPARECE LORRY .APARECE LATE ]");
    else
      mundo->EliminaBicho(Quien("LORRY"));
    Corre(2);
    EXPECT_FALSE(Quien("RIDER").GetTransporte());
    EXPECT_TRUE(Quien("RIDER").EsVisible() && Quien("RIDER").categorias & VISI);
    EXPECT_EQ(Quien("RIDER").estadoFisico, EstadoFisico::Andando);
    EXPECT_LT(DistanciaA(Quien("RIDER"), 300, 300), 60);
  }
}

}  // namespace
