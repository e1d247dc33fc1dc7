// The whole program in the sample's yard, played with the mouse and the keys.
#pragma once

#include <fstream>
#include <sstream>

#include "Base/Plataforma/Ventana.h"
#include "Base/utils/ParametrosGlobales.h"
#include "Jugador/Aplicacion/GestorAplicacion.h"
#include "Jugador/Interfaz/InterfazJuego.h"
#include "Jugador/Partida/Partida.h"
#include "Jugador/Partida/VentanasPartida.h"
#include "Medios/Input/TraductorMando.h"
#include "Medios/LibreriaGrafica/AreaDibujo.h"
#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Bicho/EstadoPersonaje.h"
#include "Programa/EntornoPrograma.h"
#include "comun/Png.h"

// A pad that is held as a test says.
struct MandoFalso final : TraductorMando {
  void Actualiza() override {}
  const EstadoMando* Estado() const override { return &estado; }
  EstadoMando estado;
};

class EntornoInterfaz : public EntornoPrograma {
 protected:
  using Suceso = plataforma::Suceso;
  static constexpr int kIzquierdo = 0, kDerecho = 1;

  static std::string Persona(const std::string& token, int x, int y, const std::string& resto) {
    return "[ .TOKEN " + token + " .POS [ .ESC EXTERIOR .XYZ ( " + std::to_string(x) + " " +
           std::to_string(y) +
           R"( 0 ) ] .VOLCOLISION ( Cilindro [ .RADIO 8 .ALTURA 40 ] ) .TIPOCOLISION PEATON .MOTOR ( MotorPeaton [ ] ) )" +
           resto + " ]\n";
  }
  static std::string Aliado(const std::string& token, int x, int y, const std::string& acciones = "",
                            const std::string& resto = "") {
    return Persona(token, x, y,
                   R"(.BANDO ALIADO .LISTAS ( SELE VISI CHOC EJEC )
        .ANIMADOR ( AnimadorHumano [ .VOL ( Cilindro [ .RADIO 8 .ALTURA 40 ] ) .ANIM PROTA.ANI ] )
        .COMPORTAMIENTO ( ComporUsuario [ .ACCIONES ( ( AUGoTo [ ] ) ( AUCambiarPostura [ ] ) )" +
                       acciones + " ) ] ) " + resto);
  }

  // For missions that a test changes.
  void CopiaMuestra() {
    namespace fs = std::filesystem;
    fs::remove(carpeta / "DATA");
    fs::copy(fs::path(CarpetaMuestra()) / "DATA", carpeta / "DATA", fs::copy_options::recursive);
  }

  // In the yard's own folder, beside what the sample has there.
  void Empieza(const std::string& bichos) {
    CopiaMuestra();
    std::ofstream(carpeta / "DATA/MISIONES/IS/PANEL.MIS")
        << R"([ .MUNDO [ .ESCENARIOS ( [ .NOMBRE EXTERIOR .SECTORES PATIO.SEC .TIPO 2D .FICHERO PATIO.CAM .CAMARADEFECTO 0 ]
              [ .NOMBRE OTRO .SECTORES PATIO.SEC .TIPO 2D .FICHERO PATIO.CAM .CAMARADEFECTO 0 ] ) .BICHOS ( )"
        << bichos << R"( ) ] .VISORES [ .ESC EXTERIOR .XYZ ( 300 270 0 ) ] .INTERFAZ [ ] ])";
    Juega("PANEL");
  }

  // A mission of the sample. Each change puts its second text into it in place of its first.
  void Juega(const std::string& mision,
             std::initializer_list<std::pair<std::string, std::string>> cambios = {}) {
    if (cambios.size() > 0) {
      CopiaMuestra();
      const std::filesystem::path fichero = carpeta / "DATA/MISIONES/IS" / (mision + ".MIS");
      std::string texto;
      std::getline(std::ifstream(fichero), texto, '\0');
      for (const auto& [antes, despues] : cambios) texto.replace(texto.find(antes), antes.size(), despues);
      std::ofstream(fichero) << texto;
    }
    ASSERT_TRUE(Arranca());
    gestorAplicacion->PideArrancaMision({.nombre = mision, .carpeta = "IS"});
    Frames(4);
    ASSERT_NE(partida, nullptr);
    gestorAplicacion->dibujar = false;
  }

  static InterfazJuego& Interfaz() { return partida->GetVentanas()->Interfaz(); }
  static Bicho& Quien(std::string_view token) { return *mundo->BuscaBichoPorToken(token); }
  static std::string Seleccion() {
    std::string tokens;
    for (const Bicho* b : Interfaz().GetSeleccion())
      tokens += (tokens.empty() ? "" : " ") + std::string(b->token.c_str());
    return tokens;
  }
  static Cursor CursorActual() { return static_cast<Cursor>(partida->GetVentanas()->Arbol().GetCursor()); }
  static float Distancia(std::string_view token, const Vector3& p) {
    return std::sqrt(LongitudCuadrada(Quien(token).GetPosicion() - p));
  }

  static PuntoEntero2 Pixel(const Vector3& p) {
    const Punto2 pixel = partida->GetVentanas()->Visores().Activo()->camara.GetVista()->MundoAPantalla(p);
    return {static_cast<int>(pixel.x), static_cast<int>(pixel.y)};
  }
  static PuntoEntero2 Pixel(std::string_view token, float altura = 20) {
    return Pixel(Quien(token).GetPosicion() + Vector3{0, 0, altura});
  }
  static std::optional<PuntoEntero2> Boton(std::string_view elemento) {
    const VentanaTerminal& terminal = Interfaz().Terminal();
    for (const auto& b : terminal.Botones())
      if (b.elemento == elemento)
        return PuntoEntero2{terminal.Origen().x + b.rect.x + 9, terminal.Origen().y + b.rect.y + 9};
    return std::nullopt;
  }

  void Raton(Suceso suceso, PuntoEntero2 p, int boton = kIzquierdo) {
    plataforma::Inyecta({suceso, p.x, p.y, boton});
    Frames(1);
  }
  void Senala(PuntoEntero2 p) { Raton(Suceso::Mueve, p); }
  void Clic(PuntoEntero2 p, int boton = kIzquierdo, int veces = 1) {
    Senala(p);
    for (int i = 0; i < veces; ++i)
      for (const Suceso suceso : {Suceso::Boton, Suceso::SueltaBoton})
        plataforma::Inyecta({suceso, p.x, p.y, boton});
    Frames(1);
  }
  void Tecla(int codigo, int modificador = 0) {
    for (const Suceso suceso : {Suceso::Tecla, Suceso::SueltaTecla}) {
      if (modificador) plataforma::Inyecta({suceso, modificador});
      plataforma::Inyecta({suceso, codigo});
      Frames(1);
    }
  }
  template <class F>
  [[nodiscard]] bool Hasta(const F& condicion, int frames = 300) {
    while (frames-- > 0 && !condicion()) Frames(1);
    return condicion();
  }

  ~EntornoInterfaz() override {
    if (traductorMando == &mando) traductorMando = nullptr;
  }

  // From now on the pad is all that the player has.
  void EnchufaMando() {
    traductorMando = &mando;
    parametrosGlobales->interfazConsolas = true;
  }
  void Palanca(int x, int y, int frames) {
    mando.estado.x = x;
    mando.estado.y = y;
    Frames(frames);
    mando.estado.x = mando.estado.y = 0;
    Frames(30);
  }
  MandoFalso mando;

  // The screen as it is, left in the temporary folder to be looked at.
  static Superficie Foto(const std::string& nombre) {
    const Rect& r = partida->GetVentanas()->Raiz().GetRect();
    Superficie s(r.ancho, r.alto);
    gestorAplicacion->GetPantallaActual()->Pinta(AreaDibujo(s));
    png::Escribe(s, std::filesystem::temp_directory_path() / (nombre + ".png"));
    return s;
  }
};
