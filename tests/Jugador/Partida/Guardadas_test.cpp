// Games that earlier versions have saved still load. Their missions lie beside them and never change. Run
// with GUARDA_PARTIDA=N, the present version, this writes that one's; what is kept already stays as it is.
#include <algorithm>
#include <charconv>
#include <cstdlib>
#include <filesystem>
#include <span>
#include <utility>

#include "Base/utils/FlujoMemoria.h"
#include "Cosas/Armas/ArmasMundo.h"
#include "Gente/Aliados/ComporAliadoScript.h"
#include "Gente/Equipo/EntornoPersonaje.h"
#include "Gente/Soldados/ComporAlemanScript.h"
#include "Jugador/Aplicacion/GestorAplicacion.h"
#include "Jugador/Interfaz/InterfazJuego.h"
#include "Jugador/Partida/VentanasPartida.h"
#include "Programa/EntornoPrograma.h"
#include "comun/Carpetas.h"
#include "comun/Gz.h"
#include "comun/PatioVisto.h"

namespace {

namespace fs = std::filesystem;

constexpr const char* kConsejo =
    "\nA saved field has come, gone or moved. RECIPES.md, \"A saved field\", tells how older games still "
    "load. (If nobody has that version yet, or only what loading makes of a field is another, delete its "
    "files in tests/Jugador/Partida/guardadas and keep it anew.)";

const fs::path& Guardadas() {
  static const fs::path carpeta = fs::path(CarpetaPruebas()) / "guardadas";
  return carpeta;
}

std::vector<fs::path> Partidas() {
  std::vector<fs::path> partidas;
  for (const auto& e : fs::directory_iterator(Guardadas()))
    if (e.path().extension() == ".SAV") partidas.push_back(e.path());
  std::ranges::sort(partidas);
  return partidas;
}

// Tells the record before the one in which a load fails: it may be that one which has a field more or less.
class LecturaConNombres final : public FlujoLectura {
 public:
  using FlujoLectura::FlujoLectura;
  std::string ultimo;

 private:
  void AlCambiarElemento(std::string_view nuevo) override {
    if (!Fallo()) ultimo = std::exchange(actual, nuevo);
  }
  std::string actual;
};

// Saves, and fails in the first record that isn't as it was.
class Cotejo final : public FlujoMemoria {
 public:
  explicit Cotejo(std::span<const uint8_t> a, bool s = false) : antes(a), siguiente(s) {}
  bool Guarda() const override { return true; }
  size_t Restan() const override { return 0; }
  void Bytes(void* datos, size_t n) override {
    if (siguiente && datos != &version) version = INT32_MAX;
    const auto suyos = antes.first(std::min(n, antes.size()));
    if (!std::ranges::equal(suyos, std::span(static_cast<const uint8_t*>(datos), n)))
      Falla("saves something else than it has loaded");
    antes = antes.subspan(suyos.size());
  }

 private:
  std::span<const uint8_t> antes;
  bool siguiente;  // behind its version, with what a later one would save, too
};

}  // namespace

TEST_F(EntornoPersonaje, GamesOfEarlierVersionsGoOn) {
  const char* guarda = std::getenv("GUARDA_PARTIDA");
  if (guarda && !fs::exists(Guardadas() / "YARD.SEC"))
    fs::copy_file(carpeta / "DATA/MISIONES/YARD/YARD.SEC", Guardadas() / "YARD.SEC");
  for (const char* nombre : {"YARD.MIS", "YARD.SEC"})
    fs::copy_file(Guardadas() / nombre, carpeta / "DATA/MISIONES/YARD" / nombre,
                  fs::copy_options::overwrite_existing);
  const fs::path nueva = guarda ? Guardadas() / (std::string(guarda) + ".SAV") : "";
  if (guarda && !fs::exists(nueva)) {
    ASSERT_TRUE(Partida::Arranca({"YARD", "YARD"}));
    VeA(300, 700);
    Corre(40);
    ASSERT_TRUE(partida->Graba("OUTPUT\\NEW.SAV"));
    int32_t version = 0;
    FlujoLectura::CargaDeFichero("OUTPUT\\NEW.SAV")->Campo(version);
    ASSERT_EQ(std::to_string(version), guarda) << "isn't the present version";
    fs::copy_file(carpeta / "OUTPUT/NEW.SAV", nueva);
  }
  ASSERT_FALSE(Partidas().empty());
  fs::create_directories(carpeta / "OUTPUT");
  for (const fs::path& guardada : Partidas()) {
    fs::copy_file(guardada, carpeta / "OUTPUT/OLD.SAV", fs::copy_options::overwrite_existing);
    ASSERT_TRUE(Partida::Carga("OUTPUT\\OLD.SAV")) << guardada << kConsejo;
    EXPECT_EQ(partida->GetTick(), 40) << guardada;
    Corre(400);
    EXPECT_LT(DistanciaA(Quien(), 300, 700), 10) << guardada << ": he was on his way there";
  }
}

// The program as it is, in a world as it was: MUNDO.tar.gz holds what PLAZA.MIS needs of the sample.
class Plaza : public EntornoPrograma {
 protected:
  Plaza() {
    fs::remove(carpeta / "DATA");
    const std::string orden = "cd '" + carpeta.string() + "' && cp -rs '" + CarpetaMuestra() +
                              "DATA' . && cd DATA && rm -r BRIEFING MACROS MISIONES && tar xzf '" +
                              (Guardadas() / "MUNDO.tar.gz").string() + "'";
    EXPECT_EQ(std::system(orden.c_str()), 0);
    fs::copy(Guardadas() / "PLAZA.MIS", carpeta / "DATA/MISIONES/YARD");
    std::ofstream(carpeta / "DATA/MISIONES/YARD/YARD.CAM", std::ios::binary) << CamarasPatio();
  }

  static Bicho& Quien(std::string_view token) { return *mundo->BuscaBichoPorToken(token); }
  static PosicionMundo En(float x, float y) {
    return {{x, y, 0}, mundo->GetEscenario(0)->GetSectorEnPunto({x, y})};
  }
  static void Corre(int ticks) {
    while (ticks-- > 0) partida->Actualiza(true);
  }
  static void Ordena(std::string_view a, VerboOrden verbo, Operandos operandos, int ticks) {
    partida->ordenes.Emite(Quien(a), {verbo, false, 0, operandos});
    Corre(ticks);
  }

  // Whoever has the number of an activity at the end of his name begins it.
  static void EmpiezanLoSuyo() {
    for (Bicho* const bicho : mundo->Bichos()) {
      const std::string_view token = bicho->token.Vista();
      int id = 0;
      std::from_chars(token.begin() + token.rfind('_') + 1, token.end(), id);
      if (!id) continue;
      if (auto* soldado = dynamic_cast<ComporAlemanScript*>(bicho->GetComportamiento()))
        soldado->Empezar(static_cast<IdActividad>(id), Blanco::De(Quien("CANTORA")));
      if (auto* aliado = dynamic_cast<ComporAliadoScript*>(bicho->GetComportamiento()))
        aliado->Empezar(static_cast<IdActividadAliado>(id));
    }
  }

  // Until everything is going on at once: one man carries another, a grenade flies, a lorry drives.
  void Juega() {
    using enum VerboOrden;
    gestorAplicacion->PideArrancaMision({.nombre = "PLAZA", .carpeta = "YARD"});
    ASSERT_TRUE(Frames(6));
    for (const VerboOrden verbo : {ATONTA, AMORDAZA, COGE_CADAVER})
      Ordena("ESPIA", verbo, operandos::Objetivo{&Quien("VICTIMA")}, 60);
    Ordena("ESPIA", VETE_A_PUNTO, operandos::Punto{En(300, 690)}, 3);
    Ordena("ARTIFICIERO", CONDUCE_A_PUNTO, operandos::Punto{En(850, 300)}, 7);
    Ordena("BREVANE", LANZA_GRANADA, operandos::Punto{En(600, 690)}, 13);
    EXPECT_EQ(Quien("VICTIMA").GetRemolcador(), &Quien("ESPIA"));
    EXPECT_FALSE(Quien("GRANADA").GetPortador());
    EmpiezanLoSuyo();
    mundo->Armas().CreaExplosion(En(960, 760), TipoExplosion::Granada, &Quien("BREVANE"));
    LanzaProyectil(Quien("BREVANE"), En(960, 760), Impacto(TipoImpacto::Pistola));
    VentanasPartida& ventanas = *partida->GetVentanas();
    ventanas.Interfaz().SeleccionaLista({&Quien("BREVANE"), &Quien("ESPIA")});
    ventanas.Visores().Activo()->camara.VeA(Vector3{700, 300, 0});
    EXPECT_TRUE(ventanas.EnLeccion());
  }
};

TEST_F(Plaza, EverySavedFieldIsWhereItWas) {
  const char* const pedida = std::getenv("GUARDA_PARTIDA");
  ASSERT_TRUE(Arranca());
  if (pedida)
    Juega();
  else
    ASSERT_TRUE(Partida::Arranca({"PLAZA", "YARD"}));
  FlujoEscritura juego;
  partida->Guarda(juego);
  ASSERT_EQ(juego.Motivo(), "");
  Cotejo siguiente(juego.Datos(), true);
  partida->Guarda(siguiente);
  EXPECT_EQ(siguiente.Motivo(), "") << "A field there is behind flujo.Desde(N), but kVersion isn't N yet.";
  // Nor would a class that this world lacks save its field, and the test that keeps it doesn't know kVersion.
  for (const auto& e : fs::directory_iterator(Guardadas() / "../../../Montaje/guardadas"))
    EXPECT_LE(std::stoi(e.path().stem()), juego.version) << e.path() << " is kept, but kVersion isn't N yet.";
  if (pedida) {
    ASSERT_EQ(std::to_string(juego.version), pedida) << "isn't the present version";
    const fs::path nueva = Guardadas() / ("PLAZA." + std::string(pedida) + ".gz");
    if (!fs::exists(nueva)) EscribeGz(nueva, juego.Datos());
  }
  bool presente = false;
  for (const auto& e : fs::directory_iterator(Guardadas())) {
    const std::string nombre = e.path().filename();
    if (!nombre.starts_with("PLAZA.") || e.path().extension() != ".gz") continue;
    const std::vector<uint8_t> bytes = LeeGz(e.path());
    LecturaConNombres lectura(bytes);
    const bool cargada = Partida::Carga(nombre, lectura) && lectura.Restan() == 0;
    EXPECT_TRUE(cargada) << nombre << ": " << lectura.Motivo() << "; the record before: " << lectura.ultimo
                         << kConsejo;
    if (lectura.version == juego.version) presente = true;
    if (!cargada) continue;
    if (lectura.version == juego.version) {
      Cotejo cotejo(bytes);
      partida->Guarda(cotejo);
      EXPECT_EQ(cotejo.Motivo(), "") << nombre << kConsejo;
    }
    Corre(100);
  }
  EXPECT_TRUE(presente) << "No game of the present version is kept: GUARDA_PARTIDA=" << juego.version
                        << " ./test Partida Guardadas";
}
