/*
 * Keeps the program's settings in the fields of one object and in a text file. RecorreClaves names
 * the single values once and takes a visitor: Lectura fills the fields from the parsed tree and
 * Escritura hands them to a text builder, so both directions agree on keys and nesting. Lee and
 * TextoFichero add the optional lists and the mission positions. Inicia resets the object and
 * reads the file; changes made later set cambiada or are written at once, and Termina writes what
 * is still pending.
 */
#include "Base/utils/Configuracion.h"

#include <algorithm>

#include "Base/utils/ConstructorTexto.h"
#include "Base/utils/GestorNotacion.h"
#include "Base/utils/Informe.h"
#include "Base/utils/Matematica.h"
#include "Base/utils/SistemaFicheros.h"

Configuracion* configuracion = nullptr;

namespace {

constexpr const char* kFichero = "OUTPUT\\BREV2.CFG";

// modoVideo is an index into this table and is what the file stores, so the order matters: a saved
// 2 means 1024 by 768. The limits of 0 to 3 elsewhere rely on there being four entries.
constexpr std::array<PuntoEntero2, 4> kResoluciones = {{{640, 480}, {800, 600}, {1024, 768}, {1280, 1024}}};

// What a level of detail switches. SetNivel copies these values into the fields of the same names,
// and the file stores both the level and the single switches.
struct NivelDetalle {
  IdTexto idTexto;
  bool efectosAtmosfericos, zoomGuai, caras3D, frameadoAdaptativo;
};
constexpr std::array<NivelDetalle, 3> kNiveles = {{{IdTextoDe("PBAJ"), false, false, false, false},
                                                   {IdTextoDe("PMED"), false, false, true, false},
                                                   {IdTextoDe("PALT"), true, true, true, false}}};

// The file's numbers for the processor classes 0 to 3.
constexpr std::array<int32_t, 4> kCodigosCpu = {0, 1, 2, 4};

// All single values of the file in the order in which it holds them, for both directions.
template <class Visita, class Config>
void RecorreClaves(Visita&& v, Config& c) {
  v.Seccion("MORDAV", [&] {
    v("CARAS3D", c.caras3D);
    v("EFECTOS_ATMOSFERICOS", c.efectosAtmosfericos);
    v("ZOOM_GUAI", c.zoomGuai);
    v("FRAMEADO_ADAPTATIVO", c.frameadoAdaptativo);
    v("NIVEL", c.nivel);
    v("QUITA_PINTADO_BICHOS_ADAPTATIVO", c.quitaPintadoBichosAdaptativo);
  });
  v.Seccion("INFORED", [&] {
    v.Seccion("VOLCADO", [&] {
      v("VOLCADO", c.volcado);
      v("BICHOS_DESPIERTOS", c.bichosDespiertos);
      v("ALIADOS_CONTROLADOS", c.aliadosControlados);
      v("RESUMEN_BICHOS", c.resumenBichos);
      v("TODO_EN_CARGA_PARTIDA", c.todoEnCargaPartida);
      v("LIMITAR_ITEM_DEBUG", c.limitarItemDebug);
      v("LIMITAR_A_ITEM", c.limitarAItem);
      v("BICHOS_ADICIONALES", c.bichosAdicionales);
    });
    v.Seccion("DEBUG", [&] {
      v("PROBANDO_RED_EN_UN_SOLO_ORDENATA", c.probandoRedEnUnSoloOrdenata);
      v("USAR_COMPROBACION_CRC", c.usarComprobacionCrc);
      v("COMPROBAR_VERSION_DATOS", c.comprobarVersionDatos);
    });
    // Has no keys: writing still puts the empty section into the file, and reading takes nothing
    // from it.
    v.Seccion("DEVERDAD", [] {});
  });
  v.Seccion("SONIDOS", [&] {
    v("MUSICAJUEGO", c.musicaJuego);
    v("QUALITYSOUND", c.qualitySound);
    v("SONIDODESACTIVADO", c.sonidoDesactivado);
    v("VOLMUSICAJUEGO", c.volMusicaJuego);
    v("VOLEFECTOSJUEGO", c.volEfectosJuego);
    v("VOLGENERAL", c.volGeneral);
    v("VOLALLIED", c.volAllied);
    v("VOLBRIEFING", c.volBriefing);
  });
  // Written when true and left out otherwise, so a file without the key is the usual result of a
  // false value.
  v.SoloSiCierto("ESPECIAL", c.especial);
  v("VERSION_DEMO", c.versionDemo);
  v("ROLLING_EN_VENTANA", c.rollingEnVentana);
  v("INFOVUELTAPROGRAMAENROLLING", c.infoVueltaProgramaEnRolling);
  v("ELIMINA_MATERIALES_REDUNDANTES", c.eliminaMaterialesRedundantes);
  v("COMPRESION_ANIMACIONES", c.compresionAnimaciones);
  v("MEGACACHE", c.megaCache);
  v("NUMENTRADASCACHE", c.numEntradasCache);
  v("CACHE", c.cache);
  v("INICIAR_EN_FULL_SCREEN", c.iniciarEnFullScreen);
  v("YUVDESCOMPRIMIDO", c.yuvDescomprimido);
  v("TOOLTIP", c.tooltip);
  v("MENSAJE_MOMENTANEO", c.mensajeMomentaneo);
  v("PINTARSONIDOS", c.pintarSonidos);
  v("MODOVIDEO", c.modoVideo);
  v("CIRCULOSSELECCION", c.circulosSeleccion);
  v("INVULNERABLEINVISIBLE", c.invulnerableInvisible);
  v.ClaseCpu("TIPOCPU", c.claseCpu);
  v("CARGADINAMICA", c.cargaDinamica);
  v("CARGADINAMICA_ESCENARIOS3D", c.cargaDinamicaEscenarios3D);
  v("BICHOS_FIJA_ESCENARIOS3D_ENMEM", c.bichosFijaEscenarios3DEnMem);
  v("GESTION_DINAMICA_VOLSCOMP", c.gestionDinamicaVolsComp);
  v("GENERAR_TODOS_VOLSCOMP_CAMARA", c.generarTodosVolsCompCamara);
  v("CARGADINAMICA_MASKSVOL", c.cargaDinamicaMasksVol);
  v("CAMARAVISOR", c.camaraVisor);
  v("NOVIOLETAS", c.noVioletas);
  v("PERMITEVISTASALEMANES", c.permiteVistasAlemanes);
  v("NUM_ROLLING_INICIAL_EN_DEMO", c.numRollingInicialEnDemo);
  v("MARGENES_UNLOCK", c.margenesUnlock);
  v("ZOOMOUT_ATAJOESCENARIOS", c.zoomOutAtajoEscenarios);
}

// An absent key leaves its field as it is.
struct Lectura {
  // The record whose keys are being read; Seccion moves it inwards and back.
  const ElementoNotacion* nodo;

  void operator()(const char* clave, bool& valor) { valor = nodo->GetBool(clave, valor); }
  void operator()(const char* clave, int32_t& valor) { valor = nodo->GetEntero(clave, valor); }
  void operator()(const char* clave, float& valor) { valor = nodo->GetReal(clave, valor); }
  void operator()(const char* clave, Nombre32& valor) { valor = nodo->GetNombre32(clave, valor); }
  // Entries are appended, so whatever the field held before stays in front of them. Inicia resets
  // the object before it reads.
  void operator()(const char* clave, std::vector<Nombre32>& valor) {
    if (const auto* lista = nodo->GetHijo(clave))
      for (int i = 0; i < lista->NumHijos(); ++i) valor.push_back(lista->GetHijoPorIndice(i)->ComoTexto());
  }
  void SoloSiCierto(const char* clave, bool& valor) { (*this)(clave, valor); }
  void ClaseCpu(const char* clave, int32_t& clase) {
    // The present class serves as an index for the default and must be 0 to 3. A stored 4 gives
    // class 3, a stored 3 counts as 0 and gives class 0, and a code outside the table, such as 7,
    // leaves the class alone.
    const int32_t codigo = nodo->GetEntero(clave, kCodigosCpu[clase]);
    const auto it = std::find(kCodigosCpu.begin(), kCodigosCpu.end(), codigo == 3 ? 0 : codigo);
    if (it != kCodigosCpu.end()) clase = static_cast<int32_t>(it - kCodigosCpu.begin());
  }
  template <class Claves>
  void Seccion(const char* clave, Claves claves) {
    const auto* fuera = nodo;
    nodo = fuera->GetHijo(clave);
    // Without the section its keys are skipped altogether, and their fields keep their values just
    // as for single absent keys.
    if (nodo) claves();
    nodo = fuera;
  }
};

struct Escritura {
  ConstructorTexto& texto;

  void operator()(const char* clave, bool valor) { texto.EscribeBool(valor, clave); }
  void operator()(const char* clave, int32_t valor) { texto.EscribeEntero(valor, clave); }
  void operator()(const char* clave, float valor) { texto.EscribeReal(valor, clave); }
  void operator()(const char* clave, const Nombre32& valor) { texto.EscribeTexto(valor, clave); }
  void operator()(const char* clave, const std::vector<Nombre32>& valor) {
    // An empty list is written too, so the key is there to be filled in by hand.
    texto.AbreLista(clave);
    for (const auto& nombre : valor) texto.EscribeTexto(nombre);
    texto.CierraLista();
  }
  void SoloSiCierto(const char* clave, bool valor) {
    if (valor) (*this)(clave, valor);
  }
  void ClaseCpu(const char* clave, int32_t clase) {
    // A class outside the table is brought to its nearest end: 5 becomes 3 and is written as 4.
    texto.EscribeEntero(kCodigosCpu[static_cast<size_t>(std::clamp(clase, 0, 3))], clave);
  }
  template <class Claves>
  void Seccion(const char* clave, Claves claves) {
    texto.AbreTag(clave);
    claves();
    texto.CierraTag();
  }
};

PosicionMision LeePosicionMision(const ElementoNotacion& nodo) {
  PosicionMision posicion{nodo.GetNombre32("MIS"), nodo.GetEntero("LINEA"), {}};
  // A view counts when scenario, point and camera are all there. ANGULO and ZOOM may be missing,
  // and without a view the mission still keeps its line.
  if (nodo.Tiene("ESC") && nodo.Tiene("XYZ") && nodo.Tiene("CAMARA"))
    posicion.vista = {nodo.GetNombre32("ESC"), nodo.GetVector3("XYZ"), nodo.GetEntero("CAMARA"),
                      nodo.GetReal("ANGULO"), nodo.GetReal("ZOOM")};
  return posicion;
}

void EscribePosicionMision(ConstructorTexto& texto, const PosicionMision& posicion) {
  texto.AbreTag();
  texto.EscribeTexto(posicion.mision, "MIS");
  texto.EscribeEntero(posicion.linea, "LINEA");
  if (const auto& vista = posicion.vista) {
    texto.EscribeTexto(vista->escenario, "ESC");
    texto.AbreLista("XYZ");
    // Coordinates and angle are stored as whole numbers, so a view read back can differ slightly
    // from the one saved. The zoom keeps its fraction.
    for (const float v : {vista->punto.x, vista->punto.y, vista->punto.z})
      texto.EscribeEntero(mates::AEntero(v));
    texto.CierraLista();
    texto.EscribeEntero(vista->camara, "CAMARA");
    texto.EscribeEntero(mates::AEntero(vista->grados), "ANGULO");
    texto.EscribeReal(vista->zoom, "ZOOM");
  }
  texto.CierraTag();
}

}  // namespace

// Termina comes first because the reset that follows would wipe out changes not yet written.
void Configuracion::Inicia() {
  Termina();
  *this = {};
  if (Lee()) return;
  *this = {};
  if (sistemaFicheros->Existe(kFichero)) {
    const std::string aparte = sistemaFicheros->ApartaFichero(kFichero);
    // The unreadable file couldn't be moved away. Returning here keeps Escribe from replacing it,
    // and the program runs on the default settings.
    if (aparte.empty()) return;
    Informa(Gravedad::Aviso, "%s doesn't read: kept as %s, and all settings start anew", kFichero,
            aparte.c_str());
  }
  Escribe();
}

void Configuracion::Termina() {
  if (cambiada) Escribe();
}

bool Configuracion::Lee() {
  const auto arbol = gestorNotacion->CargaFichero(kFichero);
  // Fails before any field is touched; from here on, odd values are corrected or skipped and the
  // reading succeeds.
  if (!arbol || !arbol->Raiz().EsRegistro()) return false;
  const auto& raiz = arbol->Raiz();
  rollingEnVentana = false;  // what a file without the key means
  RecorreClaves(Lectura{&raiz}, *this);
  // Read here and not in RecorreClaves, so TextoFichero doesn't put it into the file again.
  avisaLimiteMascarasSobrepasado = raiz.GetBool("AVISA_LIMITE_MASCARAS_SOBREPASADO");
  // The file can be edited by hand, so numbers are brought into range before they serve as indices
  // or sizes: a level of 7 becomes 2.
  nivel = std::clamp(nivel, 0, 2);
  numEntradasCache = std::clamp(numEntradasCache, 0, 200);
  megaCache = std::max(megaCache, 0);
  modoVideo = std::clamp(modoVideo, 0, 3);
  if (raiz.Tiene("INFORED")) {
    // A set VOLCADO turns the CRC check on before it is itself cleared, so the order of these two
    // lines matters. The next file written then holds VOLCADO as false and USAR_COMPROBACION_CRC
    // as true.
    usarComprobacionCrc |= volcado;
    probandoRedEnUnSoloOrdenata = volcado = false;
  }

  if (const auto* lista = raiz.GetHijo("ROLLINGDEMO")) {
    // Created even for an empty list: TextoFichero tells an absent list from an empty one and
    // writes the key back just for the latter.
    rollingDemo.emplace();
    for (int i = 0; i < lista->NumHijos(); ++i) {
      const auto& entrada = *lista->GetHijoPorIndice(i);
      rollingDemo->push_back(
          {entrada.GetCadena("FILE"), entrada.GetBool("NODRAWTERMINAL"), entrada.GetBool("DRAWCURSOR")});
    }
  }
  // A list of any other length is ignored as a whole, because the four numbers belong together.
  if (const auto* lista = raiz.GetHijo("ESCRITORIO_FORMATO_LIBRE"); lista && lista->NumHijos() == 4) {
    escritorioFormatoLibre.emplace();
    for (int i = 0; i < 4; ++i)
      (*escritorioFormatoLibre)[static_cast<size_t>(i)] = lista->GetHijoPorIndice(i)->ComoEntero();
  }
  if (const auto* lista = raiz.GetHijo("ULTIMAS_POS_POR_MISION"))
    for (int i = 0; i < lista->NumHijos(); ++i)
      if (auto posicion = LeePosicionMision(*lista->GetHijoPorIndice(i)); !posicion.mision.Vacio())
        misiones.push_back(posicion);
  return true;
}

// Builds the whole text in memory before Escribe hands it over. The order here is the order in the
// file; the two optional lists appear only when they are set, the mission list in any case.
std::string Configuracion::TextoFichero() const {
  ConstructorTexto texto;
  texto.AbreTag();
  RecorreClaves(Escritura{texto}, *this);
  if (escritorioFormatoLibre) {
    texto.AbreLista("ESCRITORIO_FORMATO_LIBRE");
    for (const int32_t v : *escritorioFormatoLibre) texto.EscribeEntero(v);
    texto.CierraLista();
  }
  if (rollingDemo) {
    texto.AbreLista("ROLLINGDEMO");
    for (const auto& entrada : *rollingDemo) {
      texto.AbreTag();
      texto.EscribeTexto(entrada.fichero, "FILE");
      texto.EscribeBool(entrada.sinTerminal, "NODRAWTERMINAL");
      texto.EscribeBool(entrada.conCursor, "DRAWCURSOR");
      texto.CierraTag();
    }
    texto.CierraLista();
  }
  texto.AbreLista("ULTIMAS_POS_POR_MISION");
  for (const auto& posicion : misiones) EscribePosicionMision(texto, posicion);
  texto.CierraLista();
  texto.CierraTag();
  return texto.Texto();
}

void Configuracion::Escribe() {
  // Cleared before the outcome is known, so that a change made meanwhile can set it again. A
  // failed write sets it too, and Termina then gets another try.
  cambiada = false;
  const auto despues = [](bool escrita) {
    // Captures nothing and goes through the global pointer, so it doesn't depend on this object
    // still being there when the answer comes.
    if (escrita || !configuracion) return;
    configuracion->cambiada = true;
    if (configuracion->alNoEscribir) configuracion->alNoEscribir();
  };
  sistemaFicheros->EscribeAparte(kFichero, TextoFichero(), despues, SistemaFicheros::SoloLectura::SeQuita);
}

// Brings the mode into range and writes at once, while PonResolucion just changes the field and
// leaves the writing to a later call.
void Configuracion::SetModoVideo(int32_t modo) {
  modoVideo = std::clamp(modo, 0, 3);
  Escribe();
}

bool Configuracion::PonResolucion(PuntoEntero2 resolucion) {
  // Needs an exact match: 1024 by 768 gives mode 2, whereas 1152 by 864 gives false and leaves the
  // mode unchanged.
  const auto modo = std::ranges::find(kResoluciones, resolucion);
  if (modo == std::end(kResoluciones)) return false;
  modoVideo = static_cast<int32_t>(modo - std::begin(kResoluciones));
  return true;
}

void Configuracion::SetNivel(int32_t nuevo) {
  // An unknown level is ignored, with no switch changed and nothing marked for writing.
  if (nuevo < 0 || nuevo >= static_cast<int32_t>(kNiveles.size())) return;
  const auto& detalle = kNiveles[static_cast<size_t>(nuevo)];
  nivel = nuevo;
  efectosAtmosfericos = detalle.efectosAtmosfericos;
  zoomGuai = detalle.zoomGuai;
  caras3D = detalle.caras3D;
  frameadoAdaptativo = detalle.frameadoAdaptativo;
  cambiada = true;
}

void Configuracion::SetZoomOutAtajo(int32_t zoom) {
  // Setting the same value again marks nothing, and the |= keeps an earlier change that still
  // waits to be written.
  cambiada |= zoom != zoomOutAtajoEscenarios;
  zoomOutAtajoEscenarios = zoom;
}

void Configuracion::SetPintarSonidos(bool si) {
  pintarSonidos = si;
  cambiada = true;
}

PuntoEntero2 Configuracion::GetResolucion() const {
  // A mode outside the table falls back to the first entry, 640 by 480.
  return kResoluciones[modoVideo >= 0 && modoVideo < 4 ? static_cast<size_t>(modoVideo) : 0];
}

int Configuracion::GetRollingInicial() const {
  const int cuantos = rollingDemo ? static_cast<int>(rollingDemo->size()) : 0;
  if (cuantos == 0) return -1;
  // With three entries, 1 and 2 are taken as they are; 3 or a negative number gives the first one,
  // 0. Without entries the result is -1.
  return numRollingInicialEnDemo > 0 && numRollingInicialEnDemo < cuantos ? numRollingInicialEnDemo : 0;
}

float Configuracion::GetVolumen(std::string_view nombre) const {
  const std::pair<std::string_view, float> volumenes[] = {{"VOL_BRIEFING", volBriefing},
                                                          {"VOL_GENERAL", volGeneral},
                                                          {"VOL_EFECTOS", volEfectosJuego},
                                                          {"VOL_MUSICA", volMusicaJuego}};
  for (const auto& [cual, volumen] : volumenes)
    if (IgualSinCaja(cual, nombre)) return volumen;
  // Any name not in the table gets this volume, so a misspelt one goes unnoticed.
  return volAllied;
}

const PosicionMision* Configuracion::BuscaMision(std::string_view mision) const {
  // Turned into the type the stored names have, so that both sides of the comparison went through
  // the same conversion. Case doesn't matter.
  const Nombre32 nombre = mision;
  const auto it = std::find_if(misiones.begin(), misiones.end(),
                               [&](const auto& p) { return IgualSinCaja(p.mision, nombre); });
  return it == misiones.end() ? nullptr : &*it;
}

PosicionMision& Configuracion::Mision(std::string_view mision) {
  cambiada = true;
  if (const auto* posicion = BuscaMision(mision))
    return misiones[static_cast<size_t>(posicion - misiones.data())];
  misiones.push_back({mision, 0, {}});
  return misiones.back();
}

int32_t Configuracion::GetLineaMision(std::string_view mision) const {
  const auto* posicion = BuscaMision(mision);
  return posicion ? posicion->linea : 0;
}

void Configuracion::SetLineaMision(std::string_view mision, int32_t linea) { Mision(mision).linea = linea; }

const VistaMision* Configuracion::GetVistaMision(std::string_view mision) const {
  const auto* posicion = BuscaMision(mision);
  // Null for an unknown mission as well as for one without a view. The pointer leads into
  // misiones, so don't keep it across a call that may add a mission.
  return posicion && posicion->vista ? &*posicion->vista : nullptr;
}

void Configuracion::GuardaPosicionMision(std::string_view mision, const VistaMision& vista) {
  // Replaces the view alone; the mission's line stays as it was.
  Mision(mision).vista = vista;
}

IdTexto IdTextoNivel(int32_t nivel) {
  // SetNivel accepts the same range, so each level that can be set has a text.
  return nivel >= 0 && nivel < static_cast<int32_t>(kNiveles.size())
             ? kNiveles[static_cast<size_t>(nivel)].idTexto
             : IdTexto::Ninguno;
}
