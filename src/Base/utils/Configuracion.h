// The user's and the developer's settings, kept in OUTPUT\BREV2.CFG.
#pragma once

#include <array>
#include <cstdint>
#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "Base/utils/IdTexto.h"
#include "Base/utils/Tipos.h"

struct EntradaRollingDemo {
  std::string fichero;
  bool sinTerminal = false, conCursor = false;
};

// Where the player last looked in a mission.
struct VistaMision {
  Nombre32 escenario;
  Vector3 punto;
  int32_t camara = 0;
  float grados = 0, zoom = 0;
};

struct PosicionMision {
  Nombre32 mision;
  int32_t linea = 0;
  std::optional<VistaMision> vista;
};

// Whoever changes a field calls Escribe or sets cambiada, by which the file is written at the end. Every
// field holds its default until Inicia.
class Configuracion {
 public:
  static constexpr int32_t kAnchoBase = 640, kAltoBase = 480;

  // Reads the file. Without one the defaults are written; one that doesn't read is put aside first.
  void Inicia();
  void Termina();
  void Escribe();                      // aside; when it fails the settings count as changed again
  std::function<void()> alNoEscribir;  // tells the player

  void SetModoVideo(int32_t modo);              // 0 to 3; written at once
  bool PonResolucion(PuntoEntero2 resolucion);  // its mode, not written; false when none has it
  void SetNivel(int32_t nivel);                 // 0 to 2, with the graphic switches that go with it
  void SetZoomOutAtajo(int32_t zoom);
  void SetPintarSonidos(bool si);

  PuntoEntero2 GetResolucion() const;  // of the video mode
  int32_t GetAnchoPantalla() const { return GetResolucion().x; }
  int32_t GetAltoPantalla() const { return GetResolucion().y; }
  int GetRollingInicial() const;                    // an index of rollingDemo, -1 when there is none
  float GetVolumen(std::string_view nombre) const;  // "VOL_GENERAL"...; the allies' for an unknown name

  // Missions are known by name, without case.
  bool ConoceMision(std::string_view mision) const { return BuscaMision(mision) != nullptr; }
  int32_t GetLineaMision(std::string_view mision) const;
  void SetLineaMision(std::string_view mision, int32_t linea);
  const VistaMision* GetVistaMision(std::string_view mision) const;  // null when none was kept
  void GuardaPosicionMision(std::string_view mision, const VistaMision& vista);

  // Screen and drawing
  int32_t modoVideo = 0;
  bool iniciarEnFullScreen = true;
  std::optional<std::array<int32_t, 4>> escritorioFormatoLibre;
  int32_t claseCpu = 0;  // 1 to 3; 0 until the speed test has run
  int32_t nivel = 2;     // of detail
  bool efectosAtmosfericos = true, zoomGuai = true, caras3D = true, frameadoAdaptativo = true;
  bool quitaPintadoBichosAdaptativo = false;
  bool circulosSeleccion = true, tooltip = false, mensajeMomentaneo = false;
  bool pintarSonidos = true, permiteVistasAlemanes = true, camaraVisor = true, margenesUnlock = false;

  // Sound
  bool musicaJuego = true, sonidoDesactivado = false;
  float volMusicaJuego = 1, volEfectosJuego = 1, volGeneral = 1, volAllied = 1, volBriefing = 1;

  // Memory
  bool cache = true, cargaDinamica = true;
  int32_t numEntradasCache = 50;

  // Demonstrations
  bool versionDemo = false, rollingEnVentana = true, infoVueltaProgramaEnRolling = false;
  int32_t numRollingInicialEnDemo = 0;
  std::optional<std::vector<EntradaRollingDemo>> rollingDemo;

  // Development
  bool especial = false, invulnerableInvisible = true, volcado = false;
  bool probandoRedEnUnSoloOrdenata = false, usarComprobacionCrc = false, comprobarVersionDatos = false;

  // Without effect: kept for the file's sake
  int32_t zoomOutAtajoEscenarios = 2, megaCache = 1250, cargaDinamicaEscenarios3D = 0;
  bool noVioletas = false, qualitySound = true, yuvDescomprimido = true, compresionAnimaciones = true;
  bool eliminaMaterialesRedundantes = false, cargaDinamicaMasksVol = false, gestionDinamicaVolsComp = false;
  bool generarTodosVolsCompCamara = true, bichosFijaEscenarios3DEnMem = true, bichosDespiertos = false;
  bool aliadosControlados = false, resumenBichos = false, todoEnCargaPartida = false;
  bool limitarItemDebug = false, avisaLimiteMascarasSobrepasado = false;
  Nombre32 limitarAItem = "-";
  std::vector<Nombre32> bichosAdicionales;

  bool cambiada = false;

 private:
  bool Lee();
  std::string TextoFichero() const;
  const PosicionMision* BuscaMision(std::string_view mision) const;
  PosicionMision& Mision(std::string_view mision);  // a new one when unknown

  std::vector<PosicionMision> misiones;
};

// The text that names a level of detail; Ninguno for an unknown one.
IdTexto IdTextoNivel(int32_t nivel);

extern Configuracion* configuracion;
