// What hits do to a vehicle.
#include "Cosas/Armas/ReceptorImpactos.h"

#include "Base/utils/GestorNotacion.h"
#include "Gente/Equipo/EntornoPersonaje.h"

class Receptor : public EntornoPersonaje {
 protected:
  void Crea(std::string_view tipo, std::string_view definicion) {
    ASSERT_TRUE(Empieza(Cosa("TANK", 100, 100, ".VIDA 100 .TIPOCOLISION VEHICULO_PESADO")));
    receptor = ReceptorImpactos::Crea(tipo);
    receptor->LeerDefinicion(gestorNotacion->LeeTexto(definicion)->Raiz());
    receptor->AsignarDueno(Quien("TANK"));
  }
  bool Destruye(TipoImpacto tipo, int32_t valor = 0, float x = 100) {
    receptor->RecibirImpacto({.impacto = Impacto(tipo, valor), .lugar = En(x, 100)});
    return receptor->EstaDestruido();
  }

  std::unique_ptr<ReceptorImpactos> receptor;
};

TEST_F(Receptor, ArmourIsTakenOffEveryHit) {
  Crea("ENERGIA", "[ .BLINDAJE 34 ]");
  EXPECT_FALSE(Destruye(TipoImpacto::Pistola) || Destruye(TipoImpacto::Mortal) ||
               Destruye(TipoImpacto::Rifle));
  EXPECT_EQ(Quien("TANK").vida, 34);
  EXPECT_TRUE(Destruye(TipoImpacto::Ametralladora));
}

TEST_F(Receptor, OnlyTheListedHitsCountAndBlastsOnlyFromNearBy) {
  constexpr int32_t kBomba = 3, kGranada = 4;
  Crea("EXACTO",
       "[ .CONFIGURACION ( ( EXPLOSION_GRANADA 2 ) ) .DIST_A_LA_QUE_LAS_EXPLOSIONES_ME_HACEN_DANIO 100 ]");
  EXPECT_FALSE(Destruye(TipoImpacto::Explosion, kGranada, 200));
  FlujoEscritura guardado;
  ReceptorImpactos::Serializa(guardado, receptor, Quien("TANK"));
  FlujoLectura leido({guardado.Datos().begin(), guardado.Datos().end()});
  ReceptorImpactos::Serializa(leido, receptor, Quien("TANK"));
  EXPECT_FALSE(Destruye(TipoImpacto::Explosion, kBomba) || Destruye(TipoImpacto::Explosion, kGranada, 215));
  EXPECT_TRUE(Destruye(TipoImpacto::Explosion, kGranada));
  EXPECT_EQ(Quien("TANK").vida, 0);
}
