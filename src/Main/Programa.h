// The program from its start to its end: makes every manager in order, runs the frame loop, and takes them
// down again in the reverse order, also after a start that failed half-way.
#pragma once

#include <optional>

#include "Aplicacion/GestorAplicacion.h"
#include "Input/DispositivoRaton.h"
#include "Input/TraductorMando.h"
#include "Juego/Ordenes/ControlPersonajes.h"
#include "Juego/Perfiles/GestorPerfiles.h"
#include "Juego/Perfiles/Perfil.h"
#include "LibreriaGrafica/PaletasEfectos.h"
#include "Main/BucleFrames.h"
#include "Main/Unico.h"
#include "Main/VentanaPrincipal.h"
#include "Menus/BarraCarga.h"
#include "Red/PartidaRed.h"
#include "Sonido/DispositivoSonido.h"
#include "Sonido/GestorDatosSonido.h"
#include "Sonido/GestorSonidosStatic.h"
#include "Sonido/GestorSonidosStream.h"
#include "Trazas/GestorTrazas.h"
#include "utils/Configuracion.h"
#include "utils/ConfiguracionFuentes.h"
#include "utils/FicheroVariables.h"
#include "utils/GestorNotacion.h"
#include "utils/GestorVentanasDepuracion.h"
#include "utils/LineaOrdenes.h"
#include "utils/LineaTraza.h"
#include "utils/ParametrosGlobales.h"
#include "utils/RutasInstalacion.h"
#include "utils/SistemaFicheros.h"
#include "utils/TablaCadenas.h"

class Programa {
 public:
  Programa(int argc, const char* const* argv);
  ~Programa();

  void Corre();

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
};
