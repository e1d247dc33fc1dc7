#include "Mundo/Bicho/Registros.h"
#include "Cuerpo/Escena/GestorEscenarios.h"

#include <gmock/gmock.h>

#include <map>
#include <tuple>

#include "Cuerpo/Animadores/Animador.h"
#include "Cuerpo/Animadores/ModeloArticulado.h"
#include "Gente/Equipo/AccionUsuario.h"
#include "Jugador/Partida/EntornoPartida.h"
#include "Mision/Intendencia/Cond.h"
#include "Mision/Intendencia/Oper.h"
#include "Mision/Intendencia/ReglasMision.h"
#include "Montaje/ClasesGuardadas.h"
#include "Mundo/Bicho/Accion.h"
#include "Mundo/Bicho/AccionScript.h"
#include "Mundo/Bicho/Comportamiento.h"
#include "Mundo/Bicho/Ente.h"
#include "Mundo/Bicho/Motor.h"
#include "Mundo/Bicho/Oido.h"
#include "Mundo/Bicho/Olfato.h"
#include "Mundo/Bicho/Vista.h"
#include "Mundo/EntornoMundo.h"
#include "Mundo/ObjetoEspecial.h"
#include "Mundo/Suelo/Area.h"
#include "Mundo/Suelo/FormaSimple.h"
#include "Mundo/Suelo/Volumen.h"
#include "comun/Carpetas.h"

namespace {

using TodosLosRegistros =
    std::tuple<RegistroOperaciones, RegistroCondiciones, RegistroVolumenes, RegistroFormas, RegistroVistas,
               RegistroOlfatos, RegistroOidos, RegistroMotores, RegistroModelos, RegistroEntes,
               RegistroComportamientos, RegistroAreas, RegistroAnimadores, RegistroAcciones,
               RegistroAccionesScript, RegistroAccionesUsuario, RegistroObjetosEspeciales>;

std::string Vehiculo(const std::string& tipo) {
  return "[ .VEL [ ] .TIPO_RECEPCION_IMPACTO ENERGIA .GESTOR_PASAJEROS [ .TIPO CAMION ] .GESTOR_ANIMACIONES "
         "[ .TIPO " +
         tipo +
         " ] .GESTOR_ESTADOS [ .TIPO CANION_ESTATICO .FLI_LOGICO VVEH .FLI_ST_EXTRA_GIRATORRETA TORR "
         ".FLI_ST_EXTRA_INCLINACANION CAIN ] ]";
}
const std::string kVehiculo = Vehiculo("CAMION"), kTanque = Vehiculo("TANQUE_97");
const std::string kBarca = Vehiculo("ZODIAC"), kMontura = Vehiculo("CABALLO");
constexpr std::string_view kInterior =
    "[ .POS_DESTINO [ .ESC YARD .XYZ ( 10 10 50 ) ] .GESTOR_ANIMACIONES [ .TIPO TANQUE_97 ] "
    ".GESTOR_ESTADOS_VEHICULO "
    "[ .TIPO CANION_ESTATICO .FLI_LOGICO VVEH .FLI_ST_EXTRA_GIRATORRETA TORR .FLI_ST_EXTRA_INCLINACANION "
    "CAIN ] ]";

// What a new class needs to read beyond the definition that serves the others: add it here.
const std::map<std::string_view, std::string_view> kDefiniciones{
    {"Escala", "[ .SEMI_ANCHURA 8 ]"},
    {"ComporAliadoScript", "[ .CIVIL 1 .ACCIONES ( ( ASGoTo [ ] ) ) ]"},
    {"Gancho", "[ .SEMI_ANCHURA 8 ]"},
    {"ComporValla", "[ .ESC YARD .POSINI ( 10 10 50 ) ]"},
    {"ComporAlambrada", "[ .POSA ( 10 10 0 ) .POSB ( 20 10 0 ) ]"},
    {"ComporAsiento", "[ .GESTOR_ANIMACIONES [ ] .GESTOR_PASAJEROS [ ] .TIPO_RECEPCION_IMPACTO EXACTO ]"},
    {"ComporAsientoEscondite", "[ .GESTOR_ANIMACIONES [ ] .GESTOR_PASAJEROS [ ] ]"},
    {"ComporBombillaMovil", "[ .VELOCIDAD 5 .VELOCIDADZ 1 .NUM_TICKS_FRENADA 10 .KEYS [ ] ]"},
    {"ComporRampa",
     "[ .POS_DEBAJO [ .XYZ ( 5 5 1 ) ] .POS_CONEXION [ .XYZ ( 15 5 1 ) ] .POS_ENCIMA [ .ESC ROW .XYZ ( 25 5 "
     "1 ) ] "
     ".POS_PLATAFORMA [ .XYZ ( 35 5 1 ) ] .TAPA ( ( 0 0 0 ) ( 0 9 0 ) ( 9 9 0 ) ) ]"},
    {"ComporBombilla", "[ .POS_TARGET_LUZ ( 10 10 0 ) ]"},
    {"CondBichosVivosGS", "[ .GRUPO_SCRIPT G ]"},
    {"CondLineaVisibilidad", "[ .ESC YARD .POS1 ( 10 10 30 ) .POS2 ( 20 10 30 ) ]"},
    {"ComporNino", "[ .POS_CONFINAMIENTO [ .ESC YARD .XYZ ( 10 10 50 ) ] ]"},
    {"ComporPajaro", "[ .RUTA R .TIPO_PAJARO BUITRE ]"},
    {"MotorPuntos", "[ .ESC YARD .PUNTOS_INTERESCENARIO ( [ .ESC YARD .XYZ ( 100 200 10 ) ] ) ]"},
    {"ComporCamion", kVehiculo},
    {"ComporAscensor", kVehiculo},
    {"ComporGloboAerostatico",
     "[ .NOMBRE_AN2_GLOBO GOTA.AN2 .VEL [ ] .TIPO_RECEPCION_IMPACTO ENERGIA .GESTOR_PASAJEROS [ ] ]"},
    {"ComporConductorRailes", "[ .RUTAS [ .RUTAS ( [ .ESCENARIO YARD .NODOS_RECORRIDO ( [ .T 1 ] ) ] ) ] ]"},
    {"ComporWillis", kVehiculo},
    {"ComporTanque", kTanque},
    {"ComporZodiac", kBarca},
    {"ComporLanchaMotora", kBarca},
    {"ComporPatrullera", kVehiculo},
    {"ComporBarcaza", kVehiculo},
    {"ComporCanionEstatico", kVehiculo},
    {"ComporElefante", kMontura},
    {"ComporCaballo", kMontura},
    {"ComporInteriorVehiculo", kInterior},
    {"ComporRadio",
     "[ .CONFIG_SONIDOS [ .SONIDOS_INICIALES [ .ALIADOS ( A B ) ] .SONIDOS_ANTES_VURE [ ] "
     ".SONIDOS_ESPERANDO_HUIDA [ ] .SONIDOS_INVASION [ ] ] ]"},
    {"OperScriptDestrucciones", "[ .FLI BOOM ]"},
    {"ANIM_2D", "[ .ESC YARD .AN2 GOTA.AN2 ]"},
    {"DUCHA", "[ .ESC YARD .POS ( 10 10 60 ) ]"},
    {"EntePatrulla",
     "[ .TOKEN PAT .ESC YARD .XYZ ( 60 10 0 ) "
     ".PATRULLAJE [ .RECPATRULLA [ .RUTAS ( [ .ESCALAS ( ( ESPERAR [ ] ) ) ] ) ] ] ]"},
    {"Poly3d", "[ .RECT [ .ANCHURA 10 .LONGITUD 30 ] ]"},
    {"LinExtru", "[ .ALTURA 40 .ANCHURA 30 ]"},
    {"Puertas", "[ .ALTURA 40 .P1 ( 0 0 0 ) .P2 ( 30 0 0 ) ]"},
    {"Poligono", "[ .ALTURA 40 .VERTICES ( ( 0 0 ) ( 10 0 ) ( 10 10 ) ) ]"},
};
constexpr std::string_view kDefinicionComun =
    "[ .TOKEN IT .TIPO 3 .ALTURA 40 .RADIO 8 .VOL ( Cilindro [ ] ) .ANIM IT.ANI .RADIOINI 9 .RADIOFIN 30 "
    ".VELEXPANSION 5 .DURACION 9 .NUM_BRAZOS 2 .NUM_TROZOS 2 ]";
constexpr std::string_view kDefinicionDeRegla =
    "[ .TICKSPARATRUE 2 .BICHO IT .BICHOS ALL .BICHO_CONTENEDOR IT .ZONA ALL .ESC YARD .NOMBREFLAG F .EVENTO "
    "ABCD "
    ".TIPO_BICHO TPB_CAJA .ALARMA A .TIEMPO 5 .ACCION OCULTAR .MSG M .DESAPARECE IT .APARECE IT .FICHERO F "
    ".POS ( 1 2 3 ) ]";

// Reads an object the way its family is read, and binds it.
template <class T>
bool Prepara(T& objeto, const ElementoNotacion& definicion, Bicho& bicho) {
  if constexpr (requires { objeto.LeerDefinicion(definicion, bicho); })
    return objeto.LeerDefinicion(definicion, bicho);
  else if constexpr (requires { objeto.LeerDefinicion(definicion), objeto.AsignarDueno(bicho); })
    return objeto.LeerDefinicion(definicion) && objeto.AsignarDueno(bicho);
  else if constexpr (requires { objeto.Preparar(definicion), objeto.Vincular(bicho); })
    return objeto.Preparar(definicion) && (objeto.Vincular(bicho), true);
  else if constexpr (requires {
                       objeto.GetIdAccion(), objeto.CedeAMovimiento(), objeto.Preparar(definicion);
                     })
    return objeto.Preparar(definicion);
  else if constexpr (requires { objeto.Inicializa("IT", definicion, 0); })
    return objeto.Inicializa("IT", definicion, 0);
  else if constexpr (requires { objeto.BloqueaGiroTorso(true); })
    return objeto.BloqueaGiroTorso(true), objeto.SetAlturaCarroceria(1), true;
  else if constexpr (requires { objeto.Lee(&definicion); })
    return objeto.Lee(&definicion);
  else if constexpr (requires { objeto.Lee(definicion); })
    return objeto.Lee(definicion);
  else if constexpr (requires { objeto.Carga(definicion); })
    return objeto.Carga(definicion);
  else if constexpr (requires { objeto.Inicia(bicho, 50.0f); })
    return objeto.Inicia(bicho, 50.0f), true;
  else if constexpr (std::is_same_v<T, Oido>)
    return objeto.Inicia(bicho), objeto.SetActivo(true), true;
  else if constexpr (requires { objeto.Inicia(bicho); })
    return objeto.Inicia(bicho), true;
  else if constexpr (requires { objeto.Inicia(0); })
    return objeto.Inicia(0), true;
  else
    return true;
}

template <class Registro>
ClaseGuardada Guarda(std::unique_ptr<typename Registro::Base>& objeto, int32_t version = INT32_MAX) {
  FlujoClase flujo;
  flujo.version = version;
  Registro::Serializa(flujo, objeto);
  EXPECT_FALSE(flujo.Fallo()) << flujo.Motivo();
  return flujo.clase;
}

template <class Registro>
auto Recupera(FlujoLectura& flujo, Bicho& bicho) {
  std::unique_ptr<typename Registro::Base> objeto;
  if constexpr (requires { objeto->RecuperaDueno(bicho); })
    Registro::Serializa(flujo, objeto, bicho);
  else
    Registro::Serializa(flujo, objeto);
  return objeto;
}

}  // namespace

class Registros : public EntornoMundo {
 protected:
  template <class Registro>
  void PruebaRegistro(Bicho& bicho, int& probadas) {
    for (uint32_t i = 0; i < Registro::NumeroDeClases(); ++i) {
      const std::string_view nombre = Registro::NombreDeClase(i);
      SCOPED_TRACE(nombre);
      auto objeto = Registro::CreaPorNombre(nombre);
      if (!objeto) continue;  // not written yet
      ++probadas;
      EXPECT_EQ(Registro::NombreDeObjeto(*objeto), nombre);

      const auto propia = kDefiniciones.find(nombre);
      using Base = typename Registro::Base;
      const auto comun =
          std::is_same_v<Base, Cond> || std::is_same_v<Base, Oper> ? kDefinicionDeRegla : kDefinicionComun;
      ASSERT_TRUE(Prepara(*objeto, Lee(propia != kDefiniciones.end() ? propia->second : comun), bicho));
      const auto antes = Guarda<Registro>(objeto);
      auto sinLeer = Registro::CreaPorNombre(nombre);
      FlujoEscritura vacio;  // some refuse to be saved so
      Registro::Serializa(vacio, sinLeer);
      EXPECT_FALSE(std::ranges::equal(antes.datos, vacio.Datos())) << "saves as if it had never been read";

      FlujoLectura lectura(antes.datos);
      auto cargado = Recupera<Registro>(lectura, bicho);
      ASSERT_FALSE(lectura.Fallo()) << lectura.Motivo();
      EXPECT_EQ(lectura.Restan(), 0u);
      EXPECT_EQ(Guarda<Registro>(cargado).datos, antes.datos);

      guardadas.Prueba(
          std::string(Registro::NombreDeClase(0)), std::string(nombre),
          [&](int32_t version) { return Guarda<Registro>(objeto, version); },
          [&](FlujoLectura& flujo) {
            auto viejo = Recupera<Registro>(flujo, bicho);
            return flujo.Fallo() ? ClaseGuardada() : Guarda<Registro>(viejo, flujo.version);
          });
    }
  }

  ClasesGuardadas guardadas;
};

TEST_F(Registros, EveryClassSavesLoadsAndSavesTheSame) {
  Bicho& bicho = Pon("OWNER", ".HABITACULO [ .DATOS ( [ ] ) ] .COMPORTAMIENTO ( ComporGenerico [ ] )");
  Entorno::Pon("DATA/MACROS/PATRULLE.MAC",
               "word Token\ntag PosMundo\nfloat Angulo\nword Anima\ntag Vigilador\n---\n"
               "[ .TOKEN $Token .POS $PosMundo .COMPORTAMIENTO ( ComporPatrullero [ ] ) ]");
  Entorno::Pon("DATA/ANIMS/IT.ANI", "[ .REPRESENTACIONES ( [ ] ) ]");
  mundo->Reglas().Lee(
      Lee("[ .FLAGS ( F ) .ZONAS ( [ .NOMBRE ALL ] ) .LISTAS_BICHOS ( [ .NOMBRE ALL .BICHOS ( ) ] ) ]"),
      true);
  std::filesystem::create_directories(carpeta / "DATA/ANIMS/GRL");
  for (const std::string fichero : {"DATA/ANIMS/GOTA.AN2", "DATA/ANIMS/GRL/GOTA.GRL"})
    std::filesystem::copy_file(CarpetaMuestra() + fichero, carpeta / fichero);
  GestorEscenarios::Fuente graficos;
  graficos.listas = {&Lee("( [ .NOMBRE YARD ] )")};
  mundo->Graficos().Carga(graficos);
  mundo->Graficos().GetEscenarioGrafico(0)->destinoSalidaBuceo = 0;  // for the underwater mine
  mundo->AnadeEscenario(HazEscenario(
      "ROW", {Losa(0, 0, 10, 10), Losa(10, 0, 20, 10), Losa(20, 0, 30, 10), Losa(30, 0, 40, 10)}));
  int probadas = 0;
  std::apply([&](auto... registro) { (PruebaRegistro<decltype(registro)>(bicho, probadas), ...); },
             TodosLosRegistros());
  EXPECT_GT(probadas, 5);
  guardadas.Termina();
}

TEST_F(EntornoPartida, TheClassesOfThePresentVersionAreKept) {
  ASSERT_TRUE(Arranca(""));
  const std::string fichero = partida->Contenido("NOW.SAV");
  auto flujo = FlujoLectura::DePartida({reinterpret_cast<const uint8_t*>(fichero.data()), fichero.size()});
  ASSERT_TRUE(flujo);
  int32_t version = 0;
  flujo->Campo(version);
  EXPECT_EQ(ClasesGuardadas().Ultima(), version)
      << "is the newest in tests/Montaje/guardadas. GUARDA_PARTIDA=" << version
      << " ./test Montaje Registros keeps the present one, kVersion; delete what is newer";
}

TEST_F(Registros, NamesAreExactAndRowsFixed) {
  EXPECT_TRUE(RegistroComportamientos::CreaPorNombre("ComporGenerico"));
  for (std::string_view nombre : {"comporgenerico", "ComporGenerico ", "ComporGeneric", ""})
    EXPECT_FALSE(RegistroComportamientos::BuscaClase(nombre)) << nombre;
  EXPECT_TRUE(RegistroComportamientos::BuscaClase("ComporPuerta"));

  EXPECT_EQ(RegistroVolumenes::NombreDeObjeto(Volumen()), "Esfera");
  EXPECT_EQ(RegistroComportamientos::NombreDeClase(146), "ComporTimonZeroSaboteable");
  EXPECT_EQ(RegistroComportamientos::NombreDeClase(RegistroComportamientos::NumeroDeClases()), "");
  EXPECT_EQ(RegistroAccionesUsuario::NombreDeClase(29), "AUCambiarPostura");
  EXPECT_EQ(RegistroAccionesUsuario::NombreDeClase(78), "AUUsarMuneco");
  EXPECT_EQ(RegistroAccionesScript::NombreDeClase(8), "ASActuarSobre");
}

TEST_F(Registros, ASavedClassThatTheProgramLacksFailsTheLoad) {
  for (std::string nombre : {"NoSuchThing", "motorglobo"}) {
    FlujoEscritura flujo;
    flujo.Cadena(nombre);
    FlujoLectura lectura({flujo.Datos().begin(), flujo.Datos().end()});
    std::unique_ptr<Motor> motor;
    RegistroMotores::Serializa(lectura, motor);
    EXPECT_THAT(lectura.Motivo(), testing::HasSubstr(nombre));
  }
}
