// What some missions do by a mode of their own.
#include "Gente/Soldados/EntornoSoldados.h"
#include "Jugador/Interfaz/EntornoInterfaz.h"
#include "Mision/Guiones/EntornoGuion.h"
#include "Mision/Guiones/GrupoScript.h"
#include "Mision/Guiones/ListaGruposScript.h"
#include "Mision/Intendencia/ReglasMision.h"
#include "Mundo/Bicho/Marcas.h"

namespace {

// The yard's halves are the map zones WEST and EAST, which float.
class Modos : public EntornoSoldados {
 protected:
  void Juega(const std::string& codigo, const std::string& grupos) {
    const auto zona = [](std::string nombre, int x) {
      const auto esquina = [](int a, int b) {
        return "( " + std::to_string(a) + " " + std::to_string(b) + " ) ";
      };
      return "[ .NOMBRE " + nombre + " .ESCENARIO YARD .LISTA_POLYS ( ( " + esquina(x, 10) + esquina(x, 10) +
             esquina(x + 100, 10) + esquina(x + 100, 500) + esquina(x, 500) + ") ( " + esquina(700, 700) +
             ") ) ] ";
    };
    const auto fila = [](std::string nombre, std::string de) {
      return "[ .NOMBRE " + nombre + " .LISTA_MAPZON ( [ .ESC YARD .ZON " + de + " ] ) ] ";
    };
    std::string lista;
    std::istringstream nombres(grupos);
    for (std::string nombre; nombres >> nombre;)
      lista += "[ .NOMBRE " + nombre + " .MIEMBROS ( ) .SCRIPT_DE_GRUPO [ .ORDENES ( ) ] ] ";
    ASSERT_TRUE(Arranca(".ZONASFLOTANTES ( " + zona("W", 100) + zona("E", 700) + ") .BICHOS ( " +
                        Soldado("OTTO", 150, 100, 0) + Soldado("KURT", 750, 100, 0) +
                        Soldado("HANS", 300, 750, 0) + Cosa("OYENTE", 10, 10) +
                        ") .GRUPOS_SCRIPT [ .LISTA_GRUPOS ( " + lista + ") ] .INTENDENCIA [ .ZONAS ( " +
                        fila("ZONA_ZERO0_IZQ", "W") + fila("ZONA_ZERO0_DER", "E") + ") .LOCAL [ .MISION " +
                        codigo + " ] ]"));
    Corre(2);
  }
  static void Lanza(std::string_view evento) { mundo->Reglas().LanzaEvento(EventoDe(evento)); }
  static bool EsDe(std::string_view grupo, std::string_view quien) {
    return mundo->Grupos().BuscaGrupo(grupo)->miembros.EsMiembro(&Quien(quien));
  }
  // Whether the event comes of that.
  static bool Provoca(std::string_view evento, const auto& hace) {
    const Buzon& buzon = PonBuzon("OYENTE");
    mundo->Reglas().SuscribeBichoAEvento(EventoDe(evento), Quien("OYENTE"));
    hace();
    return !buzon.codigos.empty();
  }
};

}  // namespace

TEST_F(Modos, AnInvasionTakesInWhoeverHasNoGroupAndClosesTheScore) {
  Juega("BU", "INVASION_BICHOS_SUELTOS OTROS");
  mundo->Grupos().CambiaDeGrupo(Quien("KURT"), "OTROS");
  Mata("HANS");
  Hasta([] { return Quien("HANS").estado & Bicho::kMuerto; });
  Lanza("IINV");
  CompruebaGrabacion(3);
  EXPECT_TRUE(EsDe("INVASION_BICHOS_SUELTOS", "OTTO") && EsDe("OTROS", "KURT"));
  EXPECT_FALSE(EsDe("INVASION_BICHOS_SUELTOS", "HANS"));
  Quien("OTTO").marcas |= kMarcaAmordazado;
  EXPECT_EQ(mundo->Reglas().puntuacion.Valor(Criterio::Amordazados), 0);
}

TEST_F(Modos, PilotsRunToTheirFightersUntilAllHaveReported) {
  Juega("SH", "GRUPO_JAPOS_IZQ_ZERO0 GRUPO_JAPOS_DER_ZERO0");
  CompruebaGrabacion(2);
  Lanza("LZE0");
  EXPECT_TRUE(EsDe("GRUPO_JAPOS_IZQ_ZERO0", "OTTO") && EsDe("GRUPO_JAPOS_DER_ZERO0", "KURT"));
  CompruebaGrabacion(2);
  EXPECT_FALSE(Provoca("QUJA", [] { Lanza("JALL"); }));
  EXPECT_TRUE(Provoca("QUJA", [] { Lanza("JALL"); }));

  // Whoever is killed on his run never reports.
  Juega("SH", "GRUPO_JAPOS_IZQ_ZERO0 GRUPO_JAPOS_DER_ZERO0");
  Lanza("LZE0");
  EXPECT_FALSE(Provoca("QUJA", [] { Lanza("JALL"); }));
  EXPECT_TRUE(Provoca("QUJA", [] {
    Mata("KURT");
    Hasta([] { return Quien("KURT").estado & Bicho::kMuerto; });
    Corre(1);
  }));

  Juega("SH", "");
  for (const char* quien : {"OTTO", "KURT"}) Mata(quien);
  Hasta([] { return Quien("OTTO").estado & Quien("KURT").estado & Bicho::kMuerto; });
  EXPECT_TRUE(Provoca("QUJA", [] { Lanza("LZE0"); }));
}

// As many as have to survive may be all there are.
TEST_F(ConGuion, ThePeopleAreLostOnlyWhenSomeoneHasDied) {
  for (const auto& [porcentaje, aguantan] : {std::pair{0, 1}, {50, 0}, {100, 0}}) {
    SCOPED_TRACE(porcentaje);
    ASSERT_TRUE(EmpiezaCon(
        Amigo("JOE", 100, 100) + Amigo("JIM", 200, 100), "", "! FIN",
        ".INTENDENCIA [ .FLAGS ( LOST ) .LOCAL [ .MISION RY .FLAG_CHUSMA_MUERTOS LOST "
        ".FLAG_CHUSMA_EN_ZONA_SALVACION - .FLAG_VIPS_EN_ZONA_SALVACION - .FLAG_MISION_CUMPLIDA - "
        ".ZONA_SALVACION - .ZONA_NORTE - .ZONA_HUIDA_NORTE - .ZONA_HUIDA_SUR - .ZONA_RESERVA_OLEADAS - "
        ".ESC_NOHUYEN - .ESC_HUYEN_NORTE - .EVENTO_LANZAR_HUIDA_ALEMANES HUYE "
        ".EVENTO_LANZAR_BRIEFING_INTERMEDIO BRIN .EVENTO_RADIO_VURE RADI .EVENTO_RADIO_ALIADO VUEL "
        ".GRUPO_HUIDA_NORTE - .GRUPO_HUIDA_SUR - .TOKEN_VURE - .MAX_CANT_ALEMANES_VIVOS_FINAL_MISION 0 "
        ".PORCENTAJE_CHUSMA_DEBE_SOBREVIVIR " +
            std::to_string(porcentaje) + " ] ]"));
    const auto perdidos = [] { return mundo->Reglas().flags.Valor(0); };
    Corre(2);
    EXPECT_FALSE(perdidos());
    Quien("JOE").estado |= Bicho::kMuerto;
    Corre(1);
    EXPECT_EQ(perdidos(), aguantan == 0);
    Quien("JIM").estado |= Bicho::kMuerto;
    Corre(1);
    EXPECT_TRUE(perdidos());
  }
}

// --- The two aeroplanes, which need a scene to be seen in ---

namespace {

class Huidas : public EntornoInterfaz {
 protected:
  void JuegaConLocal(const std::string& local) {
    Empieza(
        Persona("PILOTO", 200, 480, ".LISTAS ( EJEC )") +
        R"() .ZONASFLOTANTES ( [ .NOMBRE Z .ESCENARIO EXTERIOR .LISTA_POLYS ( ( ( 370 310 ) ( 490 310 ) ( 490 400 ) ) ) ] )
      .INTENDENCIA [ .VARIABLES ( [ .VAR N .TIPO INT ] ) .ZONAS ( [ .NOMBRE POZO .LISTA_MAPZON ( [ .ESC EXTERIOR .ZON Z ] ) ] )
        .REGLAS ( [ .CONDICIONES ( ( CondEvento [ .EVENTO CHAC .VARCONT N ] ) ) .OPERACIONES ( ( OperLanzaEvento [ .EVENTO NADA ] ) ) ] )
        .LOCAL [ )" +
        local + " ] ] .ENTES (");
    // Wing and iced propeller have no picture: the rest runs without.
    for (const char* nombre : {"HIDROAVION_AGUA", "HIDROAVION_SOMBRA_AGUA", "HIDROAVION_HELICE"})
      std::filesystem::copy(carpeta / "DATA/ANIMS/GLOBO.AN2",
                            carpeta / "DATA/ANIMS" / (std::string(nombre) + ".AN2"));
  }
  static void Corre(int ticks) {
    while (ticks-- > 0) partida->Actualiza(true);
  }
  void Sale(const std::string& local) {
    JuegaConLocal(local);
    mundo->Reglas().LanzaEvento(EventoDe("TOCO"));
    Corre(50);
    ASSERT_TRUE(partida->Graba("OUTPUT\\T.SAV"));
    ASSERT_TRUE(Partida::Carga("OUTPUT\\T.SAV"));
    Corre(600);
    EXPECT_EQ(*mundo->Reglas().variables.GetValor(0), VariablesMision::Valor(1));
  }
};

}  // namespace

TEST_F(Huidas, TheIcedPlaneGoesOnTellingThatItIsReady) {
  Sale(".MISION HL");
  Quien("PILOTO").SetComportamiento(std::make_unique<Buzon>());
  mundo->Reglas().SuscribeBichoAEvento(EventoDe("CHAC"), Quien("PILOTO"));
  Corre(10);
  EXPECT_EQ(static_cast<const Buzon&>(*Quien("PILOTO").GetComportamiento()).codigos.size(), 10u);
}

TEST_F(Huidas, TheSeaplaneLeavesOnce) { Sale(".MISION IS .PILOTO_LANCHA PILOTO .ZONA_MANDAR_LANCHA POZO"); }

TEST_F(Huidas, TheBoatIsSentToWhereAnIntruderWasLostInItsZone) {
  JuegaConLocal(".MISION IS .PILOTO_LANCHA PILOTO .ZONA_MANDAR_LANCHA POZO");
  Corre(1);
  Quien("PILOTO").SetComportamiento(std::make_unique<Buzon>());
  const auto& piloto = static_cast<Buzon&>(*Quien("PILOTO").GetComportamiento());
  const auto pregunta = [](Vector3 p) {
    mundo->Reglas().PreguntaModoMision({p, mundo->GetEscenario(0)->GetSectorBajoPunto(p)});
  };
  pregunta({700, 270, 0});
  EXPECT_TRUE(piloto.codigos.empty());
  pregunta({480, 320, 0});
  EXPECT_EQ(piloto.codigos, std::vector{CodigoMensaje::ALERTA_EN_PUNTO});
}

// --- The sample's mission INVASION ---

TEST_F(Huidas, TheGarrisonRunsComesBackAndIsBeaten) {
  ASSERT_NO_FATAL_FAILURE(Juega("INVASION"));
  const auto enElPorton = [] {
    const ZonasMapa& zonas = mundo->Reglas().zonas;
    return zonas.BichoEnZona(&Quien("PRIMERO"), zonas.IndicePorNombre("PORTON"));
  };
  const auto esDe = [](const char* grupo, const char* quien) {
    return mundo->Grupos().BuscaGrupo(grupo)->miembros.EsMiembro(&Quien(quien));
  };
  Interfaz().SeleccionaLista({&Quien("BREVANE")});
  Clic(Pixel("PRESO", 10));
  ASSERT_TRUE(Hasta(enElPorton, 1500));
  ASSERT_TRUE(partida->Graba("OUTPUT\\T.SAV") && Partida::Carga("OUTPUT\\T.SAV"));
  ASSERT_TRUE(Hasta([&] { return esDe("OLA1", "PRIMERO"); }, 1500));
  EXPECT_TRUE(esDe("OLA1", "RESERVA") && esDe("SUR", "JARDINERO"));
  const auto ganada = [] { return mundo->Reglas().finMision.Mostrado() == Desenlace::Cumplida; };
  Frames(25);
  EXPECT_FALSE(ganada());
  for (const char* quien : {"PRIMERO", "SEGUNDO", "RESERVA"})
    EnviaImpacto(Quien(quien), {Impacto(TipoImpacto::Mortal)});
  EXPECT_FALSE(Hasta(ganada, 120)) << "the prisoner is still outside";
  const Vector3 dentro{60, 470, 0};
  Quien("PRESO").MueveA({dentro, mundo->GetEscenario(0)->GetSectorBajoPunto(dentro)}, 0);
  EXPECT_TRUE(Hasta(ganada));
}
