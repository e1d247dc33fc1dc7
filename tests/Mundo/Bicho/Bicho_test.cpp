#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Bicho/DatosAliado.h"
#include "Mundo/Bicho/DatosPuerta.h"

#include <gmock/gmock.h>

#include "Base/utils/FlujoMemoria.h"
#include "Base/utils/TablaCadenas.h"
#include "Mundo/Bicho/Accion.h"
#include "Mundo/Bicho/Comportamiento.h"
#include "Mundo/Bicho/Motor.h"
#include "Mundo/Bicho/PuntoManejo.h"
#include "Mundo/Bicho/Vista.h"
#include "Mundo/EntornoMundo.h"
#include "Mundo/Suelo/Volumen.h"

using BichoTest = EntornoMundo;

TEST_F(BichoTest, ADefinitionNeedsOnlyANameAndAPlace) {
  const auto bicho = Carga("");
  ASSERT_TRUE(bicho);
  EXPECT_EQ(bicho->token, "IT");
  EXPECT_EQ(bicho->GetEscenario(), 0);
  EXPECT_EQ(bicho->GetPosicion(), (Vector3{100, 200, 10}));  // down on the floor
  EXPECT_EQ(bicho->GetSector(), patio->GetSector(0));
  EXPECT_EQ(bicho->GetBando(), Bando::Neutral);
  EXPECT_EQ(bicho->tipoColision, TipoColision::SinDefinir);
  EXPECT_EQ(bicho->radioManejo, 5);
  EXPECT_EQ(bicho->vida, 0);
  EXPECT_EQ(bicho->PorcentajeVida(), 0);
  EXPECT_FALSE(bicho->GetComportamiento() || bicho->motor || bicho->zonaSeleccion || bicho->puntoManejo);
}

TEST_F(BichoTest, ReadsItsKeys) {
  const auto bicho =
      Carga(R"( .ANGULO 90 .BANDO ALEMAN .TIPOCOLISION PEATON .PUEDE_CONDUCIR ( willis Caballo TREN )
    .COLORPUNTOLIBRETA objeto .COMPORTAMIENTO ( ComporGenerico [ ] ) .VIDA 80 .HTIP CBRE .PESOENGRAMOS 900
    .FLOTANDO 1 .COLOR_FLASHEABLE ( 255 0 7 ) .NUNCA_FLASHEABLE 1 .SILUETA_VIRTUAL_ZONA_SELECCION 1 .JPG PLANO
    .ZONASELECCION ( Esfera [ .RADIO 12 ] ) .PUNTOMANEJO [ .TIPO VENTANA ] .ACCIONES ( ( Accion [ ] ) ( Nada [ ] ) )
    .NO_RECIBE_IMPACTOS_DE_BALA 1 )");
  ASSERT_TRUE(bicho);
  EXPECT_EQ(bicho->GetAngulo(), Angulo{1} << 30);
  EXPECT_EQ(bicho->GetPosicion().z, 50);
  EXPECT_EQ(bicho->GetBando(), Bando::Aleman);
  EXPECT_EQ(bicho->GetBandoInicial(), Bando::Aleman);
  EXPECT_EQ(bicho->tipoColision, TipoColision::Peaton);
  EXPECT_EQ(bicho->conducibles, 0x10001u);
  EXPECT_EQ(bicho->colorLibreta, 6);
  EXPECT_EQ(bicho->vida, 80);
  EXPECT_EQ(bicho->PorcentajeVida(), 100);
  EXPECT_EQ(bicho->idAyuda, IdTextoDe("CBRE"));
  EXPECT_EQ(bicho->peso, 900);
  EXPECT_EQ(bicho->colorDestello, (std::array<uint8_t, 3>{255, 0, 7}));
  EXPECT_EQ(bicho->silueta, Bicho::Silueta::ZonaSeleccion);
  EXPECT_EQ(bicho->nombreImagen, "PLANO");
  EXPECT_EQ(bicho->zonaSeleccion->Radio(), 12);
  EXPECT_EQ(bicho->puntoManejo->tipo, TipoManejo::Ventana);
  EXPECT_EQ(bicho->acciones.size(), 1u);
  EXPECT_TRUE(bicho->estado & Bicho::kInmuneABalas);
  ASSERT_TRUE(bicho->GetComportamiento());
  EXPECT_EQ(bicho->GetComportamiento()->Dueno(), bicho.get());
}

TEST_F(BichoTest, LeavesOutWhatItDoesNotKnowAndRefusesWhatItCannotDo) {
  struct Caso {
    std::string_view claves;
    std::string_view falta;  // named in the report; empty: it loads
  };
  const Caso casos[] = {
      {".COMPORTAMIENTO ( ComporInventado [ ] )", ""},
      {".MOTOR ( motorpeaton [ ] ) .TIPOCOLISION RARO .BANDO ALIEN .COLOR_FLASHEABLE ( 1 2 )", ""},
      {".OIDO ( ) .OLFATO ( )", ""},
      {".COMPORTAMIENTO ( ComporBomba [ ] )", "RADIOINI"},
      {".COMPORTAMIENTO ( ComporGenerico )", "COMPORTAMIENTO"},
      {".COMPORTAMIENTO ( )", "COMPORTAMIENTO"},
      {".ANIMADOR ( Animador2d [ ] )", "ANIMADOR"},
      {".HABITACULO [ ]", "HABITACULO"},
      {".MICUADRICULA [ .DIMCUADX 0 .DIMCUADY 3 ]", "backpack"},
      {".CONTENEDOR 1", ""},
      {".BICHOS ( [ .TOKEN KNIFE ] )", "BICHOS"},
      {".PUNTOMANEJO [ .TIPO ventana ]", "PUNTOMANEJO"},
  };
  for (const Caso& caso : casos) {
    SCOPED_TRACE(caso.claves);
    testing::internal::CaptureStderr();
    const auto bicho = Carga(caso.claves);
    const std::string informe = testing::internal::GetCapturedStderr();
    EXPECT_EQ(bicho != nullptr, caso.falta.empty()) << informe;
    if (caso.falta.empty()) continue;
    EXPECT_THAT(informe, testing::HasSubstr("entity IT"));
    EXPECT_THAT(informe, testing::HasSubstr(caso.falta));
  }
  EXPECT_FALSE(Bicho().Carga(Lee("[ .POS [ .ESC YARD .XYZ ( 1 1 1 ) ] ]")));
  EXPECT_FALSE(Bicho().Carga(Lee("[ .TOKEN A .POS [ .ESC YARD ] ]")));
}

TEST_F(BichoTest, StartsAtTheTemplatesPlaceOrOnTheFirstSector) {
  const auto plantilla = Carga("");
  Bicho dentro;
  ASSERT_TRUE(dentro.Carga(Lee("[ .TOKEN INNER ]"), plantilla.get()));
  EXPECT_EQ(dentro.GetLugar(), plantilla->GetLugar());

  const auto fuera = Carga("", "OUT", -500);
  EXPECT_EQ(fuera->GetPosicion(), patio->GetSector(0)->centro);
  EXPECT_TRUE(fuera->estado & Bicho::kMovido);
}

TEST_F(BichoTest, ASavedGameGivesItBackWithItsReferences) {
  Bicho& puerta = Pon("DOOR");
  Bicho& bicho = Pon("IT", R"( .BANDO ALEMAN .VIDA 30 .JPG PLANO .COMPORTAMIENTO ( ComporGenerico [ ] )
    .ZONASELECCION ( Esfera [ ] ) .ACCIONES ( ( Accion [ ] ) ) .COLOR_FLASHEABLE ( 1 2 3 )
    .PUNTOMANEJO [ .TIPO ZODIAC .PUNTOS ( [ .POS ( 1 2 3 ) .ASIENTO 2 ] [ .POS ( 4 5 6 ) ] ) ] )");
  bicho.marcas = uint64_t{1} << 39;
  bicho.SetObjetoSituado(&puerta);
  bicho.SetPortador(&puerta);
  bicho.PonPosicionEnProximoTick({{7, 8, 9}, patio->GetSector(0)}, 55);

  FlujoEscritura antes;
  bicho.Serializa(antes);
  FlujoLectura lectura({antes.Datos().begin(), antes.Datos().end()});
  Bicho copia;
  copia.Serializa(lectura);
  ASSERT_FALSE(lectura.Fallo()) << lectura.Motivo();
  EXPECT_EQ(lectura.Restan(), 0u);
  EXPECT_EQ(copia.GetLugar(), bicho.GetLugar());
  EXPECT_EQ(copia.GetObjetoSituado(), &puerta);
  EXPECT_EQ(copia.GetPortador(), &puerta);
  EXPECT_EQ(copia.marcas, bicho.marcas);
  EXPECT_EQ(copia.puntoManejo->puntos[0].asiento, 2);

  FlujoEscritura despues;
  copia.Serializa(despues);
  EXPECT_TRUE(std::ranges::equal(antes.Datos(), despues.Datos()));

  // Whatever is cut off or changed is noticed, or at least does no harm.
  const std::vector<uint8_t> bytes(antes.Datos().begin(), antes.Datos().end());
  for (size_t n = 1; n < bytes.size(); ++n) {
    FlujoLectura corta({bytes.begin(), bytes.begin() + static_cast<long>(n)});
    Bicho mala;
    mala.Serializa(corta);
    EXPECT_TRUE(corta.Fallo()) << n;
    auto cambiados = bytes;
    cambiados[n] ^= 0xFF;
    FlujoLectura cambiada(cambiados);
    Bicho rara;
    rara.Serializa(cambiada);
  }
}

namespace {

// Notes the order in which an entity's parts are called.
struct MotorDePrueba final : Motor {
  explicit MotorDePrueba(std::string& d) : diario(d) {}
  void Actualiza() override { diario += "motor "; }
  bool SituaEn(const PosicionMundo&, Angulo, bool) override { return false; }
  std::string& diario;
};
struct ComporDePrueba final : Comportamiento {
  explicit ComporDePrueba(std::string& d) : diario(d) {}
  void Actualizar() override { diario += "behaviour "; }
  void Teletransportado() override { diario += "teleported "; }
  void ProcesarMensaje(CodigoMensaje codigo, ParametroMensaje p) override {
    if (codigo == CodigoMensaje::PUERTA_ASOCIADA)
      diario += "door of " + std::string(p.Como<Bicho>()->token) + " ";
    if (p.Como<Motor>()) diario += "wrong type ";
  }
  void QuitarDueno() override {
    diario += dueno->motor ? "withdrawn " : "too late ";
    Comportamiento::QuitarDueno();
  }
  std::string& diario;
};

}  // namespace

TEST_F(BichoTest, TicksItsPartsInOrderAndAFrozenOneOnlyThinks) {
  std::string diario;
  auto bicho = Carga("");
  bicho->motor = std::make_unique<MotorDePrueba>(diario);
  ASSERT_TRUE(bicho->SetComportamiento(std::make_unique<ComporDePrueba>(diario)));
  const Vector3 meta{300, 300, 10};
  bicho->PonPosicionEnProximoTick({meta, patio->GetSector(0)}, 9);

  bicho->estado = Bicho::kCongelado;
  bicho->Actualiza();
  EXPECT_EQ(diario, "behaviour ");
  EXPECT_NE(bicho->GetPosicion(), meta);

  diario.clear();
  bicho->estado = Bicho::kVistoEsteTick;
  bicho->Actualiza();
  EXPECT_EQ(diario, "motor behaviour ");
  EXPECT_EQ(bicho->GetPosicion(), meta);
  EXPECT_EQ(bicho->GetAngulo(), 9u);
  EXPECT_EQ(bicho->estado, Bicho::kVisto | Bicho::kMovido);
  bicho->Actualiza();
  EXPECT_FALSE(bicho->estado & Bicho::kVisto);

  diario.clear();
  EXPECT_FALSE(bicho->MueveA({{1, 1, 10}, patio->GetSector(0)}, 0)) << "the motor refuses";
  EXPECT_EQ(bicho->GetPosicion(), meta);
  bicho.reset();
  EXPECT_EQ(diario, "withdrawn ");
}

TEST_F(BichoTest, UsesThingsOfTheRightSort) {
  std::string diario;
  DatosTipo datos;
  const auto bicho = Carga("");
  auto puerta = Carga("", "DOOR");
  puerta->SetComportamiento(std::make_unique<ComporDePrueba>(diario));
  puerta->tipo = TipoBicho::PUERTA;
  EXPECT_FALSE(bicho->OcupaObjeto(Bicho::Uso::Puerta, *puerta)) << "it publishes nothing";
  puerta->datosTipo = &datos;
  EXPECT_FALSE(bicho->OcupaObjeto(Bicho::Uso::Ventana, *puerta));
  EXPECT_TRUE(bicho->OcupaObjeto(Bicho::Uso::Puerta, *puerta));
  EXPECT_EQ(bicho->GetObjetoUsado(), puerta.get());

  bicho->AsociaPuerta(*puerta, kParaDerribar);
  EXPECT_EQ(diario, "door of IT ");
  diario.clear();
  EXPECT_FALSE(puerta->SetComportamiento(nullptr));
  EXPECT_TRUE(puerta->GetComportamiento());
  EXPECT_TRUE(puerta->SetComportamiento(std::make_unique<ComporDePrueba>(diario)));
  EXPECT_NE(diario, "") << "the one before withdraws";
  puerta.reset();
  EXPECT_EQ(bicho->GetObjetoUsado(), nullptr);
  EXPECT_EQ(bicho->GetPuertaAsociada(), nullptr);
}

TEST_F(BichoTest, ExplainsItself) {
  TablaCadenas textos;
  textos.Anade(IdTextoDe("CBRE"), "The captain");
  tablaCadenas = &textos;
  EXPECT_EQ(Carga(".HTIP CBRE")->TextoAyuda(), "The captain");
  EXPECT_EQ(Carga("")->TextoAyuda(), "");
  tablaCadenas = nullptr;
}

TEST_F(BichoTest, PresetSpeedsGoByKind) {
  const auto bicho = Carga("");
  EXPECT_EQ(bicho->GetVelocidadPrefijada(TipoVelocidad::Andar), -1);
  bicho->tipo = TipoBicho::MUNECO;
  EXPECT_EQ(bicho->GetVelocidadPrefijada(TipoVelocidad::Agachado), 15);
  EXPECT_EQ(bicho->GetVelocidadPrefijada(TipoVelocidad::Nadar), 5);
  EXPECT_EQ(bicho->GetVelocidadPrefijada(TipoVelocidad::NadarDeprisa), 9);
  bicho->tipo = TipoBicho::PATRULLERO;
  EXPECT_EQ(bicho->GetVelocidadPrefijada(TipoVelocidad::Trepar), 2);
}

TEST_F(BichoTest, CompaniesOfItsSideAreCloseBy) {
  Bicho &guardia = Pon("G1", ".BANDO ALEMAN", 100), &otro = Pon("G2", ".BANDO ALEMAN", 199);
  for (Bicho* b : {&guardia, &otro, &Pon("P", ".BANDO ALIADO", 101)}) mundo->RegistraBicho(*b, VISI);
  mundo->AplicaCambios();
  EXPECT_TRUE(guardia.TieneCompanerosCerca());
  otro.PonPosicion({{200, 200, 10}, otro.GetSector()}, 0);
  EXPECT_FALSE(guardia.TieneCompanerosCerca());
}

TEST(TipoBicho, NamesAndCodesMatch) {
  EXPECT_EQ(NombreTipoBicho(TipoBicho{127}), "TPB_ASCENSOR_INTERESCENARIOS");
  EXPECT_EQ(NombreTipoBicho(TipoBicho{128}), "");
  EXPECT_EQ(TipoBichoPorNombre("tpb_escala_sabana"), TipoBicho{122});
  EXPECT_EQ(TipoBichoPorNombre("VENTANA"), std::nullopt);
}
