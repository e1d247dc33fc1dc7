// The sample's mission of doors, a ladder and a switch, played by orders.
#include "Cuerpo/Animadores/Animador.h"
#include "Cuerpo/Escena/GestorEscenarios.h"
#include "Cuerpo/Sentidos/PercepcionMundo.h"
#include "Gente/Equipo/EntornoPersonaje.h"
#include "Medios/EngineGrafico/VistaFondo.h"
#include "Medios/LibreriaGrafica/AreaDibujo.h"
#include "Mundo/Bicho/DatosInterruptor.h"
#include "Mundo/Bicho/DatosPuertaSector.h"
#include "Mundo/Bicho/Impacto.h"
#include "comun/Png.h"

class Almacen : public EntornoPersonaje {
 protected:
  static constexpr int kAncho = 260, kAlto = 220, kColumnas = 4;

  void SetUp() override {
    ficheros.Inicia(CarpetaMuestra(), carpeta.string() + "/");
    ASSERT_TRUE(Partida::Arranca({"ALMACEN", "IS"}));
  }

  static void Usa(VerboOrden verbo, std::string_view que) {
    Ordena(verbo, operandos::Objetivo{&Quien(que)}, true);
  }
  static void AcabaGrabando() {
    for (int i = 0; i < 100 && Compor().GetAccionEnCurso() && !HasFailure(); ++i) CompruebaGrabacion(23);
    EXPECT_FALSE(Compor().GetAccionEnCurso());
  }
  static bool Abierta(std::string_view puerta) { return Quien(puerta).Datos<DatosPuertaSector>()->abierta; }

  // What is to be seen around the character, as the next picture of the sheet.
  void Fotografia() {
    EscenarioGrafico& escenario = *gestorEscenarios->GetEscenarioGrafico(Quien().GetEscenario());
    VistaFondo& vista = escenario.fondo->CreaVista();
    vista.PonTamano(kAncho, kAlto);
    vista.PonCamara(escenario.camaraDefecto);
    vista.PonPosicion({}, 1.5f);
    vista.CentraEnPunto(Quien().GetPosicion() + Vector3{0, 0, 25});
    Superficie foto(kAncho, kAlto);
    gestorEscenarios->PreparaFrame();
    gestorEscenarios->ActualizaFrame();
    vista.Pinta(AreaDibujo(foto), ++fotos);
    escenario.fondo->DestruyeVista(vista);
    hoja.Copia((fotos - 1) % kColumnas * kAncho, (fotos - 1) / kColumnas * kAlto, foto, 0, 0, kAncho, kAlto);
  }

  Superficie hoja{kColumnas * kAncho, 2 * kAlto};
  int fotos = 0;
};

TEST_F(Almacen, HeOpensTheDoorsClimbsToTheLoftAndThrowsTheSwitch) {
  Usa(VerboOrden::ABRE_CIERRA_PUERTA_INTERIOR, "PUERTA_CASA");
  Hasta([] { return Quien().enAccion; });
  Fotografia();
  Hasta([] { return Abierta("PUERTA_CASA"); });
  Fotografia();
  VeA(200, 480, true);
  HastaQueAcabe();
  EXPECT_LT(DistanciaA(Quien(), 200, 480), 8);

  Usa(VerboOrden::USA_TRANSFER, "COBERTIZO");
  HastaQueAcabe();
  ASSERT_EQ(Quien().GetEscenario(), 1);
  Corre(2);
  Fotografia();

  Usa(VerboOrden::ABRE_CIERRA_PUERTA_INTERIOR, "PUERTA_ALMACEN");
  Hasta([] { return Quien().enAccion; });
  Corre(12);
  Fotografia();
  AcabaGrabando();
  Hasta([] { return Abierta("PUERTA_ALMACEN"); });

  Usa(VerboOrden::USA_ESCALA, "ESCALA");
  Hasta([] { return Quien().estadoFisico == EstadoFisico::Escalando; });
  Corre(4);
  Fotografia();
  Usa(VerboOrden::USA_INTERRUPTOR, "PALANCA");  // waits until he is up
  Hasta([] { return Compor().TextoAccion() == "AUUsarInterruptor"; });
  EXPECT_FLOAT_EQ(Quien().GetPosicion().z, 66);
  Fotografia();
  AcabaGrabando();
  EXPECT_FALSE(Quien("PALANCA").Datos<DatosInterruptor>()->encendido);
  EXPECT_FALSE(mundo->Percepcion().luces.BuscaLuz("FAROL")->Encendida());
  Fotografia();

  Usa(VerboOrden::USA_ESCALA, "ESCALA");
  AcabaGrabando();
  EXPECT_FLOAT_EQ(Quien().GetPosicion().z, 0);
  Usa(VerboOrden::USA_TRANSFER, "SALIDA");
  AcabaGrabando();
  EXPECT_EQ(Quien().GetEscenario(), 0);
  Corre(2);
  Fotografia();
  EXPECT_TRUE(MuestraImagen(hoja, "almacen", 100));
}

TEST_F(Almacen, SentToASwitchOutOfReachHeOpensTheDoorAndGoesAsNearAsHeGets) {
  Quien().MueveA(Quien("SALIDA").GetLugar(), 0);
  Usa(VerboOrden::USA_INTERRUPTOR, "PALANCA");
  HastaQueAcabe();
  EXPECT_TRUE(Abierta("PUERTA_ALMACEN"));
  const Vector3 palanca = Quien("PALANCA").GetPosicion();
  EXPECT_LT(DistanciaA(Quien(), palanca.x, palanca.y), 65);  // below the loft's edge
  EXPECT_TRUE(Quien("PALANCA").Datos<DatosInterruptor>()->encendido);

  Usa(VerboOrden::USA_INTERRUPTOR, "PALANCA");
  EXPECT_FALSE(Compor().GetAccionEnCurso());
  Corre(2);
  EXPECT_EQ(Quien().animador->GetAnimacionActual(), ANIM_ENCOGER_HOMBROS);

  Ordena(VerboOrden::AGACHATE);
  HastaQueAcabe();
  Usa(VerboOrden::USA_INTERRUPTOR, "PALANCA");
  Corre(2);
  EXPECT_EQ(Quien().animador->GetAnimacionActual(), ANIM_ENCOGER_HOMBROS_TUMB);
}

// --- Doors that other missions of the sample have ---

struct PuertaAjena : EntornoPersonaje {
  void Entra(const char* mision) {
    ficheros.Inicia(CarpetaMuestra(), carpeta.string() + "/");
    ASSERT_TRUE(Partida::Arranca({mision, "IS"}));
    for (Bicho* bicho : mundo->Bichos().Todos())
      if (bicho->GetBando() == Bando::Aleman) mundo->DesregistraBicho(*bicho, EJEC);
    Corre(2);
  }
};

TEST_F(PuertaAjena, AGateThatMoreThanTwoSectorsTouchIsEnteredByItsOwnSides) {
  Entra("POZO");
  Quien("CANCELA").Mensaje(CodigoMensaje::QUITA_CANDADO);
  Quien().MueveA(En(341, 476), 0);
  VeA(775, 272);
  HastaQueAcabe();
  EXPECT_LT(DistanciaA(Quien(), 775, 272), 4);
}

TEST_F(PuertaAjena, ABodyInTheDoorwayCanStillBeFetched) {
  Entra("FUGA");
  Bicho& ronda = Quien("RONDA");
  Quien("PUERTA_CASA").Mensaje(CodigoMensaje::ABRE_PUERTA);
  Corre(20);
  mundo->RegistraBicho(ronda, EJEC);
  ronda.MueveA(En(142, 434), 0);
  EnviaImpacto(ronda, {.impacto = Impacto(TipoImpacto::Mortal)});
  Corre(100);
  Quien("PUERTA_CASA").Mensaje(CodigoMensaje::CIERRA_PUERTA);
  Corre(30);
  EXPECT_TRUE(ronda.GetSector()->Es(Sector::kTransitable));
  Quien().MueveA(En(142, 400), 0);
  Ordena(VerboOrden::COGE_CADAVER, operandos::Objetivo{&ronda});
  Hasta([&] { return ronda.GetRemolcador() == &Quien(); });
}
