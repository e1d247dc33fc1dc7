// What tests of the senses need: somebody who looks, somebody to be seen, and ground that helps or hinders.
#pragma once

#include "Cuerpo/Sentidos/PercepcionMundo.h"
#include "Cuerpo/Sentidos/VistaTriangular.h"
#include "Gente/Equipo/EntornoPersonaje.h"
#include "Mundo/Bicho/Marcas.h"

// The ground is 2000 by 1000. South of y = 400 it lies in the shade; a wall stands from (300, 560) to (320,
// 700). GUARD looks east from (100, 500), and SPY bears the mark that he looks for.
class EntornoSentidos : public EntornoPersonaje {
 protected:
  EntornoSentidos() {
    EscritorSEC patio("YARD", {"SHADE"});
    EscritorSEC::Suelo sombra = Losa(0, 0, 2000, 400), muro = Losa(300, 560, 320, 700, 100);
    sombra.opciones |= Sector::kSombra;
    sombra.zonas = {0};
    muro.opciones = Sector::kPlano;
    for (const auto& losa : {sombra, muro, Losa(0, 400, 2000, 560), Losa(0, 560, 300, 700),
                             Losa(320, 560, 2000, 700), Losa(0, 700, 2000, 1000)})
      patio.Anade(losa);
    Pon("DATA/MISIONES/YARD/YARD.SEC", patio.Bytes());
  }

  static std::string Guardia(std::string_view token, int x, int y) {
    return Peaton(token, x, y,
                  ".BANDO ALEMAN .OIDO ( Oido ) .OLFATO ( Olfato ) "
                  ".VISTA ( VistaTriangular [ .RECORTAR_VISTA_DUMMY_VENTANA 1 ] )");
  }
  void Monta(const std::string& otros = "", const std::string& claves = "") {
    ASSERT_TRUE(Arranca(".BICHOS ( " + Guardia("GUARD", 100, 500) +
                        Cosa("SPY", 1900, 900, ".BANDO ALIADO .DUMMY [ ] .LISTAS ( VISI EJEC )") + otros +
                        " ) " + claves));
    Espia().marcas |= kMarcaIntruso;
    Ojos().categorias = kMarcaIntruso;
  }

  static Bicho& Espia() { return Quien("SPY"); }
  static VistaTriangular& Ojos(std::string_view de = "GUARD") {
    return dynamic_cast<VistaTriangular&>(*Quien(de).vista);
  }
  static void Lleva(Bicho& bicho, float x, float y) { bicho.PonPosicion(En(x, y), bicho.GetAngulo()); }
  static ReferenciaPosicionBicho Referencia(Bicho& bicho) {
    ReferenciaPosicionBicho referencia;
    referencia.SetBicho(&bicho);
    return referencia;
  }

  // By his own looks, from a state in which he saw nobody.
  static bool VeEn(float x, float y) {
    Ojos().Apaga();
    Ojos().SetActiva(true);
    Lleva(Espia(), x, y);
    const bool alPreguntar = Ojos().VeBicho(Espia());
    Corre(2);
    EXPECT_EQ(Ojos().TieneVisto(Espia()), alPreguntar) << x << ' ' << y;
    return alPreguntar;
  }
};
