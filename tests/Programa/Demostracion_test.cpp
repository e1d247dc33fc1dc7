// The demonstration that the menu shows when nobody plays: how the sample's first mission, here won with the
// mouse, begins.
// GUARDA_DEMOSTRACION=1 records it anew, which it needs when the mission takes another course or a button has
// moved.
#include <tuple>

#include "Jugada.h"
#include "Jugador/Aplicacion/Campana.h"
#include "Jugador/Interfaz/EntornoInterfaz.h"
#include "Medios/Input/DispositivoRaton.h"
#include "Mundo/Perfiles/Perfil.h"

namespace {

class Demostracion : public EntornoInterfaz {
 protected:
  static TipoPantalla Actual() { return gestorAplicacion->GetTipoPantalla(); }
  static VentanaVisor& Visor() { return *partida->GetVentanas()->Visores().Activo(); }
  bool HastaResultado(int frames) {
    return Hasta([] { return Actual() == TipoPantalla::Resultado; }, frames);
  }

  // --- The player's hand ---

  // So that whoever watches can follow it.
  void Pincha(PuntoEntero2 p, int boton = kIzquierdo, int veces = 1) {
    constexpr int kFrames = 8;
    const PuntoEntero2 de = dispositivoRaton->Puntero().value_or(p);
    for (int i = 1; i < kFrames; ++i)
      Senala({de.x + (p.x - de.x) * i / kFrames, de.y + (p.y - de.y) * i / kFrames});
    Clic(p, boton, veces);
  }
  void PulsaBoton(OrdenJuego orden) {
    for (const auto& boton : Interfaz().Terminal().Botones())
      if (boton.orden == orden) return Pincha(*Boton(boton.elemento));
    ADD_FAILURE() << "the panel doesn't offer it";
  }
  // By the arrow keys, until the place is well inside the view.
  void Encuadra(const Vector3& p) {
    const auto falta = [&] {
      const PuntoEntero2 pixel = Pixel(p);
      return pixel.x < 60    ? tecla::kIzquierda
             : pixel.x > 580 ? tecla::kDerecha
             : pixel.y < 90  ? tecla::kArriba
             : pixel.y > 340 ? tecla::kAbajo
                             : 0;
    };
    while (const int codigo = falta()) {
      plataforma::Inyecta({Suceso::Tecla, codigo});
      const bool llega = Hasta([&] { return falta() != codigo; });
      plataforma::Inyecta({Suceso::SueltaTecla, codigo});
      Frames(15);  // it glides on
      ASSERT_TRUE(llega) << "the view doesn't get there";
    }
  }
  // Where the thing isn't hidden by others.
  static std::optional<PuntoEntero2> Visible(const Bicho& cosa) {
    for (const int lado : {0, -8, 8, -16, 16, -24, 24})
      for (const float altura : {20.0f, 5.0f, 30.0f, 40.0f}) {
        PuntoEntero2 p = Pixel(cosa.GetPosicion() + Vector3{0, 0, altura});
        p.x += lado;
        if (Visor().PuntoEn(p).bicho == &cosa) return p;
      }
    return std::nullopt;
  }

  void Manda(Bicho& quien, const Orden& orden) {
    // What he had to use before is put away.
    if (Interfaz().BuscaPanelDeBicho(quien)->ConHerramienta()) Pincha(Pixel(quien.GetPosicion()), kDerecho);
    switch (orden.verbo) {
      case VerboOrden::ATONTA: PulsaBoton(OrdenJuego::BOTON_ATONTAR); break;
      case VerboOrden::AGACHATE: return PulsaBoton(OrdenJuego::BOTON_AGACHARSE);
      case VerboOrden::LEVANTATE: return PulsaBoton(OrdenJuego::BOTON_LEVANTARSE_NORMAL);
      default: break;
    }
    if (const auto* const sitio = std::get_if<operandos::Punto>(&orden.operandos)) {
      const Vector3 p = sitio->punto.punto;
      Encuadra(p);
      Pincha(Pixel(p), kIzquierdo, orden.modificador ? 2 : 1);
      if (orden.verbo != VerboOrden::TIRA_MUERTO_A_POS) return;
      Frames(2);
      // What he still does then is ended by the right button.
      std::ignore =
          Hasta([&] { return !dynamic_cast<ComporUsuario&>(*quien.GetComportamiento()).GetAccionEnCurso(); });
      Pincha(Pixel(p), kDerecho);
    } else if (const auto* const objetivo = std::get_if<operandos::Objetivo>(&orden.operandos)) {
      Encuadra(objetivo->bicho->GetPosicion());
      const auto p = Visible(*objetivo->bicho);
      ASSERT_TRUE(p) << "it can't be clicked on";
      Pincha(*p);
    }
  }
};

}  // namespace

TEST_F(Demostracion, TheFirstMissionIsWonWithTheMouseAndItsRecordingShowsTheSame) {
  ASSERT_TRUE(Arranca());
  perfil->mision = {.nombre = "POZO", .carpeta = "IS"};
  const auto ruta = carpeta / "OUTPUT/NUEVA.ROL";
  campana::ArrancaGrabando(ruta.string(), true, false);
  gestorAplicacion->dibujar = false;
  Frames(1);
  ASSERT_TRUE(Hasta([] { return Actual() == TipoPantalla::Juego; }, 1000));
  Jugada(
      "POZO-muro", [this] { ASSERT_TRUE(Frames(1) && partida); },
      [this](Bicho& quien, const Orden& orden) { Manda(quien, orden); })
      .Juega();
  ASSERT_FALSE(HasFailure());
  const int32_t tick = partida->GetTick();
  const uint32_t suma = partida->GetSuma();
  ASSERT_TRUE(HastaResultado(1000));
  ASSERT_FALSE(dispositivoRaton->Grabador());

  gestorAplicacion->PideReproduccion({.fichero = "NUEVA.ROL", .conCursor = true});
  Frames(1);
  ASSERT_TRUE(Hasta([&] { return partida->GetTick() == tick; }, 10000));
  EXPECT_EQ(partida->GetSuma(), suma);
  ASSERT_TRUE(HastaResultado(1000));
  EXPECT_EQ(Jugada::Fin(), Desenlace::Cumplida);
  if (std::getenv("GUARDA_DEMOSTRACION")) {
    const std::string pruebas = CarpetaPruebas();
    std::ifstream entera(ruta);
    std::ofstream mitad(pruebas.substr(0, pruebas.rfind("/tests/")) + "/sample/OUTPUT/POZO.ROL");
    const auto copiaHasta = [&](const std::string& principio) {
      for (std::string linea; !linea.starts_with(principio) && std::getline(entera, linea);)
        mitad << linea << '\n';
    };
    copiaHasta("#### " + std::to_string(tick / 100 * 60));
    copiaHasta("WAIT");  // a pause is only written at its end
  }
}

TEST_F(Demostracion, TheMenuShowsTheMissionsFirstHalfWhenNobodyPlays) {
  ASSERT_TRUE(Arranca());
  parametrosGlobales->timerLanzarRollingDemo = 20;
  gestorAplicacion->dibujar = false;
  ASSERT_TRUE(Hasta([] { return dispositivoRaton->Reproductor() && partida; }, 30));
  ASSERT_TRUE(Hasta([] { return !partida || mundo->TieneTipoObjeto(TipoBicho::LLAVE); }, 3000) && partida)
      << "he doesn't get the key: make it anew with GUARDA_DEMOSTRACION=1";
  EXPECT_TRUE(Hasta([] { return Actual() == TipoPantalla::Menus; }, 3000));
  EXPECT_FALSE(perfil->GetProgreso()->Recogido(static_cast<int>(TipoBicho::LLAVE)))
      << "that isn't the player's";

  // But a mission that somebody has left alone for a while is still his.
  gestorAplicacion->PideArrancaMision({.nombre = "POZO", .carpeta = "IS"});
  Frames(2);
  gestorAplicacion->PideJuego();
  Frames(50);
  EXPECT_FALSE(dispositivoRaton->Reproductor());
  EXPECT_EQ(Actual(), TipoPantalla::Juego);
}
