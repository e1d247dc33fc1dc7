// The program from its start to its end: makes every manager in order, runs the frame loop, and takes them
// down again in the reverse order, also after a start that failed half-way.
#pragma once

#include <optional>

#include "Base/utils/Configuracion.h"
#include "Base/utils/ConfiguracionFuentes.h"
#include "Base/utils/FicheroVariables.h"
#include "Base/utils/GestorNotacion.h"
#include "Base/utils/GestorVentanasDepuracion.h"
#include "Base/utils/LineaOrdenes.h"
#include "Base/utils/LineaTraza.h"
#include "Base/utils/ParametrosGlobales.h"
#include "Base/utils/RutasInstalacion.h"
#include "Base/utils/SistemaFicheros.h"
#include "Base/utils/TablaCadenas.h"
#include "Jugador/Aplicacion/BucleFrames.h"
#include "Jugador/Aplicacion/GestorAplicacion.h"
#include "Jugador/Menus/BarraCarga.h"
#include "Jugador/Red/PartidaRed.h"
#include "Medios/Input/DispositivoRaton.h"
#include "Medios/Input/TraductorMando.h"
#include "Medios/LibreriaGrafica/PaletasEfectos.h"
#include "Medios/Sonido/DispositivoSonido.h"
#include "Medios/Sonido/GestorDatosSonido.h"
#include "Medios/Sonido/GestorSonidosStatic.h"
#include "Medios/Sonido/GestorSonidosStream.h"
#include "Medios/Ventanas/VentanaPrincipal.h"
#include "Mundo/Ordenes/ControlPersonajes.h"
#include "Mundo/Perfiles/GestorPerfiles.h"
#include "Mundo/Perfiles/Perfil.h"
#include "Programa/Trazas/GestorTrazas.h"
#include "Programa/Unico.h"

class Programa {
 public:
  Programa(int argc, const char* const* argv);
  ~Programa();

  // False when the game couldn't start, or the mission that was to be tried didn't come about.
  bool Corre();

  // The same in steps. Arranca is false when the program ends at once: it can't start, which is reported, or
  // it runs already.
  bool Arranca();
  bool Frame() { return bucle->Frame(); }  // false: that was the last one

 private:
  // Each reports why it failed.
  bool AbreDatos();
  bool MontaMedio();
  bool AbreVentana();
  bool AbreSonido();
  bool IniciaJuego();
  bool EsOtraInstancia();
  BucleFrames::Opciones AplicaOpciones();
  void EsperaAlDisco();  // at the end; tells what couldn't be written

  Unico<GestorNotacion, gestorNotacion> notacion;
  Unico<LineaTraza, lineaTraza> traza;
  Unico<RutasInstalacion, rutasInstalacion> rutas;
  Unico<LineaOrdenes, lineaOrdenes> ordenes;
  Unico<SistemaFicheros, sistemaFicheros> ficheros;
  Unico<TablaCadenas, tablaCadenas> cadenas;
  Unico<FicheroVariables, ficheroVariables> variables;
  Unico<Configuracion, configuracion> ajustes;
  Unico<ConfiguracionFuentes, configuracionFuentes> letras;
  Unico<ParametrosGlobales, parametrosGlobales> parametros;
  Unico<BarraCarga, barraCarga> barra;
  Unico<ControlPersonajes, controlPersonajes> control;
  VentanaPrincipal ventana;
  Unico<DispositivoRaton, dispositivoRaton> raton;
  Unico<TraductorMando, traductorMando> mando;
  Unico<PaletasEfectos, paletasEfectos> paletas;
  Unico<DispositivoSonido, dispositivoSonido> sonido;
  Unico<GestorDatosSonido, gestorDatosSonido> datosSonido;
  Unico<GestorSonidosStatic, gestorSonidosStatic> sonidosCortos;
  Unico<GestorSonidosStream, gestorSonidosStream> streams;
  Unico<GestorPerfiles, gestorPerfiles> perfiles;
  Unico<Perfil, perfil> activo;
  Unico<PartidaRed, partidaRed> red;
  Unico<GestorAplicacion, gestorAplicacion> aplicacion;
  Unico<GestorVentanasDepuracion, gestorVentanasDepuracion> dialogos;
  Unico<PintorTrazas, pintorTrazas> trazas;
  std::optional<BucleFrames> bucle;
  bool yaCorre = false;  // another one, whose window is shown instead
};
