// The full entity: every character, vehicle, item, door and piece of scenery that has a place in the world.
#pragma once

#include <array>
#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "Base/utils/IdTexto.h"
#include "Mundo/Bicho/CodigosBicho.h"
#include "Mundo/Bicho/EntidadBase.h"
#include "Mundo/Bicho/EstadoBicho.h"
#include "Mundo/Bicho/EstadoLogico.h"
#include "Mundo/Bicho/TipoBicho.h"
#include "Mundo/Suelo/PosicionMundo.h"

class Accion;
class Animador;
class Comportamiento;
class CuadriculaMochila;
class DummyBicho;
class ElementoNotacion;
class FlujoMemoria;
class FormaSimple;
class Habitaculo;
class Motor;
class ObjetosLlevados;
class Oido;
class Olfato;
class PosicionNombrada;
class Resaltado;
class SpriteEscena;
class UsaHabitaculo;
class Vista;
class Volumen;
struct CeldaMochila;
struct DimensionesEnCuadricula;
struct EstadoPersonaje;
struct DesplazamientoAnim;
struct PuntoManejo;
enum class AnimAvance : int32_t;
enum class AnimGiro : int32_t;
enum class AnimQuieto : int32_t;
enum class TipoVelocidad;
class ModeloArticulado;

// What a behaviour publishes of its entity (a window's places, a ladder's ends, a bottle's dose) for others
// to read.
struct DatosTipo {
  virtual ~DatosTipo() = default;
};

// How many creatures have the entity as their target, by what they do about it.
struct RegistroAtencion {
  bool operator==(const RegistroAtencion&) const = default;

  int32_t disparan = 0, danElAlto = 0, persiguen = 0;
};

// Who dealt a creature its last blow, for those who find the body.
struct Agresion {
  enum class Manera : int32_t { Ninguna = 0, Tumbado = 1, DesdeVentana = 2, Acompanado = 4 };
  const PosicionMundo& Lugar() const { return lugar.sector ? lugar : lugarDoble; }

  Manera manera = Manera::Ninguna;
  Ref<Bicho> agresor, ventana;
  // Where the aggressor struck from; lugarDoble, if he struck through his double.
  PosicionMundo lugar, lugarDoble;
};

// There are no subclasses: what an entity is and does comes from its parts, which its definition names by
// class. Plain facts are public fields; what hangs together changes through operations. Many of these are
// written where the part lives that they work with: each section names its source, if it isn't Bicho.cpp.
class Bicho final : public EntidadBase {
 public:
  Bicho();
  ~Bicho() override;

  // --- Life (Montaje/Bicho*.cpp). The world owns, starts, ticks and deletes it. ---

  // Reads a new entity from its definition in the mission. With a template it starts where the template
  // stands. False, and reported, when something doesn't read or isn't written yet.
  bool Carga(const ElementoNotacion& definicion, const Bicho* plantilla = nullptr);
  // For entities made by code. False when the side is unknown.
  bool IniciaSimple(std::string_view token, std::string_view bando, std::string_view idAyuda,
                    std::unique_ptr<PuntoManejo> manejo);
  void Libera();
  bool Cargado() const { return cargado; }

  void IniciaEnMundo();      // once the whole world is loaded, or when it enters a running one
  void RestauraTrasCarga();  // takes the place of IniciaEnMundo after a saved game was loaded
  void Actualiza();          // once a tick
  void Serializa(FlujoMemoria& flujo);

  void Mensaje(CodigoMensaje codigo, ParametroMensaje parametro = {}) override;  // to its behaviour
  void Retira();

  // --- Its place (Montaje/BichoLugar.cpp): scenario, sector and point change together ---
  const Vector3& GetPosicion() const { return lugar.punto; }
  Sector* GetSector() const { return lugar.sector; }
  const PosicionMundo& GetLugar() const { return lugar; }
  int32_t GetEscenario() const { return escenario; }  // index in the world; -1 for none
  Angulo GetAngulo() const { return angulo; }

  void PonPosicion(const PosicionMundo& donde, Angulo a);
  void Coloca(int32_t escenario, const PosicionMundo& donde);
  void SetAnguloMarcado(Angulo a) { angulo = a, estado |= kMovido; }
  void PonPosicionEnProximoTick(const PosicionMundo& donde, Angulo a) { pendiente = {donde, a}; }
  // As PonPosicion, but the motor may refuse, and the behaviour hears of it.
  bool MueveA(const PosicionMundo& donde, Angulo a, bool valida = true);
  // Looks for the sector under it, or failing that moves it onto its scenario's first one; false then.
  bool SituaEnSuelo();
  void EntraEnSector();  // counts it among the sector's occupants
  void SaleDeSector();

  // --- Sides ---
  bool SetBandoPorNombre(std::string_view nombre);  // "ALIADO", "ALEMAN", "NEUTRAL"; also its initial side
  void SetBando(Bando b);
  Bando GetBando() const { return bando; }
  Bando GetBandoInicial() const { return bandoInicial; }
  bool EsAliadoOMarcado() const;

  // --- Its parts. Each may be absent. ---
  // False for null, or if the behaviour refuses this entity.
  bool SetComportamiento(std::unique_ptr<Comportamiento> c);
  Comportamiento* GetComportamiento() const { return comportamiento.get(); }
  std::unique_ptr<Motor> motor;
  std::unique_ptr<Vista> vista;
  std::unique_ptr<Oido> oido;
  std::unique_ptr<Olfato> olfato;
  std::unique_ptr<DummyBicho> dummy;  // shows it where it isn't drawn itself
  std::unique_ptr<Animador> animador;
  std::unique_ptr<SpriteEscena> sprite;  // in place of an animator
  // Unseen; what is outlined of one that is a part of the background.
  std::unique_ptr<SpriteEscena> siluetaBitmap;
  std::unique_ptr<FormaSimple> forma;            // its body in collisions
  std::unique_ptr<Volumen> zonaSeleccion;        // its outline under the pointer
  std::unique_ptr<PuntoManejo> puntoManejo;      // how others come up to it
  std::unique_ptr<Habitaculo> habitaculo;        // the seats that it has
  std::unique_ptr<UsaHabitaculo> usaHabitaculo;  // by this it takes seats in others
  std::vector<std::unique_ptr<Accion>> acciones;
  void SetVistaActiva(bool activa);
  void SetOidoActivo(bool activo);
  void SetOlfatoActivo(bool activo);
  Vista* GetVistaActiva() const;  // null unless it is alive and looks

  // --- Its outline under the pointer (Cuerpo/Animadores/BichoResaltado.cpp) ---
  void ActualizaZonaSeleccion();
  void SetZonaSeleccionCilindro(float radio, float altura);
  void SetZonaSeleccionCharco(float radio);
  bool SetZonaSeleccionPoligono(float altura, std::string_view vertices);  // "(0 0) (9 0) (0 9)"
  // The operations that set the zone leave it as it is.
  bool zonaFija = false;

  // --- What it is ---
  TipoBicho tipo = TipoBicho::NULO;
  DatosTipo* datosTipo = nullptr;  // belongs to the behaviour
  // The behaviour's data if they are of that type, else null.
  template <class T>
  T* Datos() const {
    return dynamic_cast<T*>(datosTipo);
  }

  // Masks of bits that EstadoBicho.h and Marcas.h name, each with who sets and who reads it.
  using enum EstadoBicho::Bit;
  uint32_t estado = 0;
  uint64_t marcas = 0;           // MarcaBicho: who it is to creatures and vision cones
  uint32_t mascaraInterfaz = 0;  // RasgoBicho: what the player's tools can do with it

  // What the player's characters can do with it. Each family of actions has masks of its own to compare with.
  uint32_t clasesUso = 0;       // ClaseUso: use it
  uint32_t clasesRecogida = 0;  // ClaseRecogida: pick it up
  uint32_t clasesMontura = 0;   // get into it, by its free places
  uint32_t conducibles = 0;     // what it can drive or ride itself

  EstadoFisico estadoFisico = EstadoFisico::Andando;
  EstadoLogico estadoLogico{*this};
  EstadoPersonaje* personaje = nullptr;  // of a player's character; belongs to the behaviour
  enum Cautiverio : uint32_t { kMalherido = 0x1, kSinRuido = 0x2, kTorturado = 0x4, kAtado = 0x20 };
  uint32_t cautiverio = 0;
  int32_t grado = 0;      // the Rango of the uniform that it wears
  bool enAccion = false;  // does something that no prisoner or passer-by would
  Agresion agresion;
  TipoColision tipoColision = TipoColision::SinDefinir;
  int32_t vida = 0, vidaMaxima = 0;
  float PorcentajeVida() const;
  float radioManejo = 5;  // how near others must come to use it
  int32_t peso = 0;       // in grams
  bool activo = true;
  bool fantasma = false;
  bool transferibleAAleman = false, transferibleAChusma = false;
  RegistroAtencion atencion;

  // --- Who it is with (Montaje/BichoLugar.cpp) ---
  Bicho* GetTransporte() const { return transporte; }  // the vehicle or cabin it is inside
  Bicho* GetPortador() const { return portador; }      // who carries it
  Bicho* GetRemolcador() const { return remolcador; }  // who tows it
  void SetTransporte(Bicho* b) { transporte = b, TerminaContorno(); }
  bool PorLlegar() const;       // a vehicle that waits for its event, or who is in one
  void SubeA(Bicho& vehiculo);  // the vehicle becomes its transport, and it stands in no sector then
  void SetPortador(Bicho* b) { portador = b, TerminaContorno(); }
  void SetRemolcador(Bicho* b) { remolcador = b, TerminaContorno(); }
  Ref<Bicho> escondite;  // where it hides

  // --- What it carries (Cosas/Armas/Bicho*.cpp; stacks: Montones.cpp). Without the list or the backpack
  // these answer false, 0 or null. ---
  std::unique_ptr<ObjetosLlevados> objetosLlevados, remolque;
  std::unique_ptr<CuadriculaMochila> cuadriculaMochila;
  // The cells that the entity itself takes up in somebody's backpack.
  std::unique_ptr<DimensionesEnCuadricula> dimensiones;
  // An ally without a backpack gets the one of its role.
  bool AseguraMochila();
  bool CabeObjeto(const Bicho& objeto) const;  // on a stack, or in a place of its own
  bool MeteObjeto(Bicho& objeto, const CeldaMochila* celda = nullptr);  // or else at the first free place
  bool RecogeObjeto(Bicho& objeto);  // onto its stack where it can, which may use it up; false without room
  void SacaObjeto(Bicho& objeto);    // the thing is nowhere then
  // Takes the thing out, and out of the world.
  void GastaObjeto(Bicho& objeto);
  bool DejaObjetoEn(Bicho& objeto, const PosicionMundo& donde);
  bool DejaObjetoEnSuelo(Bicho& objeto);  // the thing lies beside the entity, or else where the entity stands
  bool DejaObjetoOculto(Bicho& objeto);
  bool DejaObjetoOcultoEn(Bicho& objeto, const PosicionMundo& donde);
  // False when the cell is taken.
  bool TransfiereObjeto(Bicho& objeto, Bicho& otro, const CeldaMochila& celda);
  bool TransfiereObjetoSiCabe(Bicho& objeto, Bicho& otro);
  void TransfiereObjetosA(Bicho& otro);  // as many things as there are before the first that doesn't fit
  Bicho* BuscaObjetoDeTipo(TipoBicho cual) const;
  bool TieneObjetoDeTipo(TipoBicho cual) const { return BuscaObjetoDeTipo(cual); }
  int32_t CuentaObjetosDeTipo(TipoBicho cual) const;
  int32_t NumObjetosLlevados() const;
  Bicho* BuscaMontonPara(const Bicho& objeto) const;
  // Answers which of the two is used up, for the caller to remove; null when they can't be joined.
  Bicho* JuntaObjeto(Bicho& objeto);
  bool LlevaArmaEnCuadricula() const;  // for one of the crowd: he has the weapon that his backpack shows
  // Of a thing that is carried:
  void NotificaContenedor(bool enUso);
  bool ConsultaContenedor() const;                 // whoever carries the thing is using it
  bool ObjetoExpuestoA(const Bicho* quien) const;  // whether he may take it from its carrier

  // --- The things it uses (Montaje/BichoLugar.cpp): one of each sort. Only a thing that publishes its data
  // can be used. ---
  enum class Uso { Ventana, Puerta, Escala, AccesoEscala, Otro };
  bool OcupaObjeto(Uso uso, Bicho& objeto);  // a window shows its double to vision cones, until it is left
  void DejaObjeto(Uso uso);
  void DejaAberturas();  // taken away from its window, door or ladder, it doesn't use it any more
  Bicho* GetObjetoUsado(Uso uso) const { return usados[static_cast<size_t>(uso)]; }
  Bicho* GetObjetoUsado() const;

  // The thing it was last placed at, or else the sector it was sent to.
  void SetObjetoSituado(Bicho* objeto);
  void SetObjetoDestino(Sector* sector);
  Bicho* GetObjetoSituado() const { return objetoSituado; }

  // The spot of the mission that is its own (Mundo/Geometria/PosicionNombrada.cpp); taking one gives up the
  // last.
  bool OcupaPosicion(PosicionNombrada& posicion);  // reserves it; false when it is somebody's
  void AsignaPosicion(PosicionNombrada& posicion);
  void LiberaPosicion();
  PosicionNombrada* GetPosicionAsignada() const;

  void AsociaPuerta(Bicho& puerta, int32_t valor);
  void DesasociaPuerta();
  Bicho* GetPuertaAsociada() const { return puertaAsociada; }
  int32_t GetValorPuertaAsociada() const { return valorPuerta; }

  // --- What the player sees of it ---
  void SetVisible(bool v);           // what the game wants
  void SetVisiblePermitido(bool v);  // what whoever controls it allows: it is seen when both are true
  bool EsVisible() const { return visible && visiblePermitido; }
  bool ActualizaVisibilidad();     // at the end of every tick: places its model, if it is seen
  std::string TextoAyuda() const;  // its behaviour's, else that of idAyuda; may be empty
  IdTexto idAyuda = IdTexto::Ninguno;
  std::string nombreImagen;                     // the picture that is shown when the entity is examined
  TipoTraza tipoTraza = TipoTraza::NoDefinido;  // when the mission says so
  int32_t colorLibreta = 0;
  int32_t ColorLibretaEfectivo() const;
  bool nuncaResaltado = false;
  std::optional<std::array<uint8_t, 3>> colorDestello;  // red, green, blue of its highlight
  enum class Silueta : int32_t { Ninguna, Bitmap, ZonaSeleccion };
  Silueta silueta = Silueta::Ninguna;  // drawn where the entity has no picture of its own

  // --- Its outline (Cuerpo/Animadores/BichoResaltado.cpp), which shows on this machine alone. The first of
  // these reasons gives the colour. ---
  enum Resalte : uint32_t {
    kResalteDestello = 0x40,  // a single flash
    kResalteTemporal = 0x20,  // for ten ticks
    kResalteBajoPuntero = 0x1,
    kResalteSeleccionado = 0x2,
    kResalteEnGrupo = 0x4,
    kResalteObjetivo = 0x8,
    kResalteAviso = 0x80,      // for one tick
    kResalteHallazgo = 0x200,  // for one tick: worth a look
    kResalteTapado = 0x400,    // for one tick: only what the scenery hides
  };
  void ActivaResaltado(uint32_t motivos);
  void QuitaResaltado(uint32_t motivos);
  uint32_t GetResaltado() const;
  void ResaltaTemporal() { ActivaResaltado(kResalteTemporal); }
  void ResaltaAviso() { ActivaResaltado(kResalteAviso); }
  void Destella() { ActivaResaltado(kResalteDestello); }
  void TerminaContorno();
  bool ActualizaContornos();  // once a tick, by the world; false when no outline is left

  // --- Its animations (Cuerpo/Animadores/BichoGrafico.cpp), by the ids and kinds of PeticionesAnimacion.h.
  // That source shows what each operation is called in Animador.h, which tells what it does; without an
  // animator they do nothing and answer false, 0 or null. ---
  bool TieneAnimacion(int32_t id) const;
  bool AnimacionUtilizable(int32_t id) const;  // the model has key frames for it, too
  bool TieneEventosAnim(int32_t id) const;     // time marks
  int32_t NumFramesAnim(int32_t id) const;     // at least 1
  Angulo GetDatoAnim(int32_t id) const;
  DesplazamientoAnim GetDesplazamientoAnim(int32_t id) const;
  int32_t GetDatoRepresentacion(int32_t id, std::string_view marca = {}) const;  // the frame of a time mark
  int32_t IndiceEnRepresentacion(std::string_view geometria) const;              // -1 without an animator
  void PideAnimHerido(bool pide, int32_t id = -1);
  void PideAnimLibre(int32_t id, float primerFrame = -1, float velocidad = 1);
  void SetVelocidadAnimLibre(float velocidad);
  void QuitaAnimLibre();
  void PideAnimGiro(AnimGiro cual, Angulo giro);
  void PideAnimAvance(AnimAvance cual);
  void PideAnimQuieto(AnimQuieto cual);
  void SetAnimPendiente(int32_t id);
  void SetFrameAvanceManual(float fase);  // 0 to 1
  float GetFrameAvanceManual() const;
  bool CambiaRepresentacion(std::string_view nombre);
  bool PonSecuenciaSprite(std::string_view nombre);
  void PonRastroSangre(bool bajoAgua = false);
  void PonQuemandose(bool arde);

  // --- How and where its model is drawn (BichoGrafico.cpp, too) ---
  void FijaPuntoInicioAnim(const Vector3& punto);  // the point that tells who is drawn in front of whom
  void LiberaPuntoInicioAnim();
  void FijaPosicionAnim(const Vector3& punto);
  void LiberaPosicionAnim();
  void FijaAnguloAnim(Angulo a);
  void LiberaAnguloAnim();
  void ActivaOrdenacionPreferente();
  void DesactivaOrdenacionPreferente();
  void SetModoRecorte(int32_t altura);  // below that height it is seen as through water
  void SetAlturaRecorte(float altura);  // the height of the room that it takes up in the scene
  void SetVisibleEnVisores(bool quieto);
  void SetVisibleEnVisoresSinRegistro(bool quieto);
  void OcultaNodoModelo(std::string_view nodo);
  void MuestraNodoModelo(std::string_view nodo);
  void OcultaNodosDelComportamiento();  // the weapon that it carries, by the name that its behaviour tells
  void MuestraNodosDelComportamiento();
  void EnganchaGrafico(Bicho& soporte);
  void DesenganchaGrafico();
  void ColocaObjetoSecundario(const Vector3& punto);  // the shadow, while it lies apart from its owner
  void ActivaCacheAnimacion();
  void QuitaCacheAnimacion();
  bool SetAspecto(int32_t geometria);
  bool SetAspectoPorNombre(std::string_view geometria);
  bool HayAspectoForzado() const;
  void QuitaAspectoForzado();

  // --- Poses on top of the animation (BichoGrafico.cpp, too); ModeloArticulado.h has more ---
  ModeloArticulado* GetModelo() const;
  void BloqueaGiroTorso(bool bloquea);
  void SetGiroTorso(bool gira, Angulo giro);
  void SetInclinacionModelo(float radianes);
  void SetInclinacionesModelo(float cabeceo, float alabeo);
  void SetInclinacionesSuelo(float piernas, float tronco);

  // --- Queries ---
  // Its preset speeds (DatosAliado.h); -1 for none.
  float GetVelocidadPrefijada(TipoVelocidad tipo) const;
  float GetVelocidadEscala() const;                    // on ladders
  float VelocidadPrefijadaPorModo(bool rapido) const;  // the speed for what its body is doing
  bool EstaAlAlcanceDeManejo(const Bicho& otro);       // within radioManejo of its body, with nothing between
  bool TieneCompanerosCerca() const;
  bool EstaEnMapa() const;

  // --- Kept by the world ---
  uint16_t categorias = 0;     // the sets it belongs to (Categoria)
  uint32_t marcaConsulta = 0;  // the last query that counted it
  bool enMundo = false;
  bool porEliminar = false;

 private:
  struct LugarPendiente {
    PosicionMundo lugar;
    Angulo angulo;
  };

  bool LeeDefinicion(const ElementoNotacion& definicion, const Bicho* plantilla);
  bool LeeMochila(const ElementoNotacion& definicion);
  void SerializaPartes(FlujoMemoria& flujo);
  void SerializaObjetos(FlujoMemoria& flujo);
  void LiberaObjetos();
  void MuestraGraficos();
  void ActualizaLuz();

  bool cargado = false;
  PosicionMundo lugar;
  int32_t escenario = -1;
  Angulo angulo = 0;
  std::optional<LugarPendiente> pendiente;
  Bando bando = Bando::Neutral, bandoInicial = Bando::Neutral;
  bool visible = true, visiblePermitido = true;
  std::unique_ptr<Comportamiento> comportamiento;
  std::unique_ptr<Resaltado> resaltado;  // while it is outlined
  Ref<Bicho> transporte, portador, remolcador;
  std::array<Ref<Bicho>, 5> usados;
  Ref<Bicho> objetoSituado;
  Sector* sectorDestino = nullptr;
  Ref<Bicho> puertaAsociada;
  int32_t valorPuerta = 0;
};
