#include "Programa/Programa.h"

#include <algorithm>
#include <cstdio>
#include <string>
#include <utility>

#include "Base/Plataforma/Cuadros.h"
#include "Base/Plataforma/Ficheros.h"
#include "Base/Plataforma/PaqueteRed.h"
#include "Base/Plataforma/Sistema.h"
#include "Base/Plataforma/Texto.h"
#include "Base/utils/Aserto.h"
#include "Base/utils/Informe.h"
#include "Base/utils/Numeros.h"
#include "Jugador/Aplicacion/Campana.h"
#include "Jugador/Partida/Partida.h"
#include "Medios/Sonido/FachadaSonido.h"
#include "Mundo/Perfiles/Dificultad.h"
#include "Programa/Pantallas.h"

namespace {

constexpr const char* kCerrojo = "CerrojoBrevantos 2";
constexpr const char* kTextos = "DATA\\STR\\GLOBAL.STR";
constexpr const char* kMedio = "DATA2.PCK";
constexpr ModoVideo kPrimerModo = {Configuracion::kAnchoBase, Configuracion::kAltoBase};

// Whoever reads another option adds it here.
constexpr struct {
  std::string_view nombre, valor, ayuda;
} kOpciones[] = {
    {"Warp", "FOLDER/MISSION",
     "starts it at once, such as IS/POZO; MISSION alone if its folder has its name"},
    {"help", "", "tells these options and ends"},
    {"Dificultad", "LEVEL", "FACIL, NORMAL or DIFICIL, for -Warp"},
    {"Frames", "N",
     "ends after so many, keeps the last in OUTPUT/CAPTURAS/ULTIMO.BMP and prints the mission's checksum; "
     "works without a display"},
    {"playername", "NAME", "with -host, or with -ip ADDRESS: straight into a network game"},
    {"host", "", "see -playername"},
    {"ip", "ADDRESS", "see -playername"},
    {"Rolling", "FILE", "plays a recording that lies in OUTPUT"},
    {"Em", "FILE", "adds the missions of that list in DATA/MISIONES"},
    {"FXFile", "FILE", "other pictures of fire, smoke and marks, such as DATA/FX/MINE.GRL"},
    {"NoDraw", "", "draws no picture"},
    {"NoLimitedFps", "", "the game runs as fast as the machine can: for measuring, not for playing"},
    {"NoPreloadCam", "", "reads pictures of the scenery only when they are shown"},
    {"AvanceAgua", "", "water flows along the first axis"},
    {"PruebasBek", "", "starts with the test screen"},
    {"PruebasMorlano", "", "starts with the menus"},
    {"PruebasTarvok", "", "only a black window: the game's logic stays suspended"},
};

std::string ListaOpciones() {
  std::string lista;
  for (const auto& [nombre, valor, ayuda] : kOpciones) {
    const std::string opcion = std::string(nombre) + (valor.empty() ? "" : " ") + std::string(valor);
    lista += "\n  -" + opcion + "  " + std::string(ayuda);
  }
  return lista;
}

bool PideAyuda(const LineaOrdenes& o) { return o.Existe("help") || o.Existe("-help"); }

NombreMision MisionDePalabra(std::string_view palabra) {
  const size_t barra = palabra.find('/');
  const std::string carpeta(palabra.substr(0, barra));
  return {barra == std::string_view::npos ? carpeta : std::string(palabra.substr(barra + 1)), carpeta};
}

bool Falla(const char* paso, std::string_view fichero) {
  Informa(Gravedad::Error, "The game can't start: %s: %.*s", paso, static_cast<int>(fichero.size()),
          fichero.data());
  return false;
}

}  // namespace

Programa::Programa(int argc, const char* const* argv) {
  notacion.Crea().dificultad = [] { return static_cast<int>(DificultadActual()); };
  traza.Crea();
  rutas.Crea();
  ordenes.Crea(argc, argv);
  ficheros.Crea();
  cadenas.Crea();
  variables.Crea();
  ajustes.Crea();
  letras.Crea();
  parametros.Crea();
  barra.Crea();
  control.Crea();
  raton.Crea();
  dialogos.Crea();
  trazas.Toma(std::make_unique<GestorTrazas>());
}

Programa::~Programa() {
  aserto::PonAntesDelCuadro(nullptr);
  dialogos.Termina();
  // A slow disk may take long, and a window that stands still would seem to hang.
  plataforma::OcultaVentana();
  plataforma::SueltaCerrojo();  // there is none to bring to the front any more
  ParaTodosLosSonidos();
  sistemaFicheros->EsperaEscritos();              // while those are there who want to hear of it
  if (gestorPerfiles) gestorPerfiles->Termina();  // while the list of missions is there
  aplicacion.Termina();
  configuracion->Termina();  // writes what the screens changed, the last one as it was left
  EsperaAlDisco();
}

void Programa::EsperaAlDisco() {
  std::string perdidos;
  for (const std::string& ruta : sistemaFicheros->EsperaEscritos())
    perdidos += "\n" + plataforma::DeUtf8(ruta);
  if (perdidos.empty()) return;
  plataforma::Cuadro(
      tablaCadenas->GetTextoO("NOFI", "Not everything could be saved: is the disk full?") + perdidos,
      tablaCadenas->GetTextoPorClave("ICD2"), plataforma::Botones::Aceptar, plataforma::Icono::Error);
}

bool Programa::Corre() {
  if (PideAyuda(*lineaOrdenes)) {
    std::printf("brevantos2, build %08x, takes these options:%s\n", plataforma::compilacion,
                ListaOpciones().c_str());
    return true;
  }
  const bool prueba = lineaOrdenes->Existe("Frames");
  if (!Arranca()) return yaCorre && !prueba;
  while (Frame()) {
  }
  if (!prueba) return true;
  if (partida)
    std::printf("%s: tick %d, sum %08x\n", partida->GetMision().nombre.c_str(), partida->GetTick(),
                partida->GetSuma());
  return partida || !lineaOrdenes->Existe("Warp");
}

bool Programa::Arranca() {
  if (const std::string_view frames = lineaOrdenes->Palabra("Frames");
      lineaOrdenes->Existe("Frames") && EnteroDeTexto(frames) <= 0)
    return Falla("-Frames takes a number from 1 on", frames);
  if (!AbreDatos()) return false;
  yaCorre = EsOtraInstancia();
  if (yaCorre || !AbreVentana() || !AbreSonido() || !IniciaJuego()) return false;
  bucle.emplace(AplicaOpciones());
  return true;
}

bool Programa::AbreDatos() {
  const std::string& instalacion = rutasInstalacion->instalacion;
  if (!sistemaFicheros->Inicia(instalacion, rutasInstalacion->salida))
    return Falla("the installation folder can't be read", instalacion);
  if (const std::string datos = instalacion + "DATA.PCK"; plataforma::Mira(datos).existe)
    sistemaFicheros->Monta(datos, false);
  if (!tablaCadenas->Carga(kTextos)) return Falla("the game's texts can't be read", instalacion + kTextos);
  if (!MontaMedio()) return Falla("the data archive can't be opened", rutasInstalacion->medio + kMedio);
  ficheroVariables->Carga("DATA\\VAR.DAT");
  configuracion->Inicia();
  configuracionFuentes->Inicia();
  // Only now it is known in which code they are.
  if (configuracionFuentes->idiomaOriental) tablaCadenas->Carga(kTextos);
  parametrosGlobales->Carga();
  return true;
}

bool Programa::MontaMedio() {
  if (sistemaFicheros->Monta(rutasInstalacion->instalacion + kMedio, true)) return true;
  while (!sistemaFicheros->Monta(rutasInstalacion->medio + kMedio, true)) {
    const auto respuesta =
        plataforma::Cuadro(tablaCadenas->GetTextoPorClave("ICD1"), tablaCadenas->GetTextoPorClave("ICD2"),
                           plataforma::Botones::ReintentarCancelar, plataforma::Icono::Error);
    if (respuesta != plataforma::Respuesta::Reintentar) return false;
  }
  return true;
}

bool Programa::EsOtraInstancia() {
  // Without a window there is none to bring to the front.
  if (!plataforma::HayPantalla() || configuracion->especial) return false;
  if (!plataforma::TomaCerrojo(kCerrojo)) {
    Informa(Gravedad::Aviso, "The game runs already: its window comes to the front");
    plataforma::PideActivar();
    return true;
  }
  // Two would each write the profiles as they know them.
  if (plataforma::TomaCarpeta(rutasInstalacion->salida + "OUTPUT")) return false;
  plataforma::Cuadro(
      tablaCadenas->GetTextoO("OTRA", "The game is already running, perhaps on another display."),
      tablaCadenas->GetTextoPorClave("ICD2"), plataforma::Botones::Aceptar, plataforma::Icono::Informacion);
  return true;
}

bool Programa::AbreVentana() {
  if (!ventana.Crea(kPrimerModo)) return Falla("the window can't be opened", "640 x 480");
  if (!plataforma::HayPantalla() && !lineaOrdenes->Existe("Frames"))
    Informa(Gravedad::Aviso, "There is no display here: the game runs without a window until Ctrl+C ends it");
  mando.Toma(CreaTraductorMando(parametrosGlobales->interfazConsolas));
  const std::string_view fichero = lineaOrdenes->Palabra("FXFile");
  PaletasEfectos& p = paletas.Crea();
  const bool propias = !fichero.empty() && p.Carga(fichero);
  AvisaSiFalta(propias, "-FXFile", "file of effects", fichero);
  if (!propias) p.Carga("DATA\\FX\\FX.GRL");
  return true;
}

bool Programa::AbreSonido() {
  const std::string carpeta = "DATA\\SONIDOS\\";
  DispositivoSonido& dispositivo = sonido.Crea();
  if (!configuracion->sonidoDesactivado && dispositivo.Abre() && !configuracion->especial)
    dispositivo.SetVolumen(configuracion->volGeneral);
  GestorDatosSonido& datos = datosSonido.Crea();
  if (!datos.Inicia(carpeta, carpeta))
    return Falla("the list of sounds can't be read", carpeta + std::string(GestorDatosSonido::kLista));
  sonidosCortos.Crea(dispositivo, datos);
  streams.Crea(dispositivo, datos);
  return true;
}

bool Programa::IniciaJuego() {
  GestorAplicacion& a = aplicacion.Crea();
  if (!a.Inicia()) return Falla("the key map can't be read", "DATA\\INTERFAZ\\MAPEADOINPUT.MSB");
  perfiles.Crea(a.Misiones()).Inicia();
  activo.Crea();
  // Whoever plays alone isn't asked who he is.
  if (const auto& todos = gestorPerfiles->Perfiles(); todos.size() == 1) perfil->Activa(todos[0].id);
  if (!red.Crea().ArrancaDesdeLineaOrdenes(*lineaOrdenes))
    return Falla("a network game takes a name, and either to be its host or a known address",
                 "-playername NAME -host | -ip ADDRESS");
  dispositivoRaton->PonReceptor([](const EventoInput& evento) { gestorAplicacion->RecibeEvento(evento); });
  dispositivoRaton->PonEspectador(
      [](const EventoInput& evento) { gestorAplicacion->Rolling().RecibeTecla(evento); });
  aserto::PonAntesDelCuadro([] { gestorAplicacion->SetPantallaCompleta(false); });
  CreaPantallas(a);
  a.SetPantallaCompleta(configuracion->iniciarEnFullScreen);
  a.PrimeraPantalla();
  return true;
}

BucleFrames::Opciones Programa::AplicaOpciones() {
  const LineaOrdenes& o = *lineaOrdenes;
  for (const std::string& nombre : o.Nombres()) {
    const auto opcion =
        std::ranges::find_if(kOpciones, [&](const auto& otra) { return IgualSinCaja(otra.nombre, nombre); });
    if (opcion == std::end(kOpciones))
      Informa(Gravedad::Aviso, "There is no option -%s. There are:%s", nombre.c_str(),
              ListaOpciones().c_str());
    else if (!opcion->valor.empty() && o.Palabra(nombre).empty())
      Informa(Gravedad::Aviso, "-%s takes a value: %s", nombre.c_str(), opcion->valor.data());
  }
  if (!o.Existe("playername") && (o.Existe("host") || o.Existe("ip")))
    Informa(Gravedad::Aviso, "-host and -ip do nothing without -playername NAME");
  if (const auto lista = o.Palabra("Em"); !lista.empty()) gestorAplicacion->Misiones().LeeFichero(lista);
  if (const std::string_view nivel = o.Palabra("Dificultad"); !nivel.empty()) {
    const Dificultad dificultad = DificultadPorNombre(nivel);
    AvisaSiFalta(IgualSinCaja(NombreDificultad(dificultad), nivel), "-Dificultad", "level", nivel);
    gestorPerfiles->ImponeDificultad(dificultad);
  }
  if (const std::string_view mision = o.Palabra("Warp"); !mision.empty()) {
    perfil->id = 0;
    if (!perfil->GetProgreso()) perfil->id = gestorPerfiles->Perfiles()[0].id;  // the first one was deleted
    perfil->mision = MisionDePalabra(mision);
    campana::ArrancaMision();
  }
  if (const std::string fichero(o.Palabra("Rolling")); !fichero.empty())
    gestorAplicacion->PideReproduccion({.fichero = fichero});
  gestorAplicacion->dibujar = !o.Existe("NoDraw");
  gestorAplicacion->Ritmo().limitado = !o.Existe("NoLimitedFps");
  if (o.Existe("PruebasBek")) gestorAplicacion->PideCambioPantalla(TipoPantalla::Prueba);
  if (o.Existe("PruebasMorlano")) gestorAplicacion->PideMenus();
  return {.logicaSuspendida = o.Existe("PruebasTarvok"), .frames = EnteroDeTexto(o.Palabra("Frames"))};
}
