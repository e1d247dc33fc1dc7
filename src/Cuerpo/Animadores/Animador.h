// Shows an entity as an animated model. Its subclasses decide which animation that plays.
#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <span>
#include <string_view>

#include "Base/utils/ListaCircular.h"
#include "Base/utils/Tipos.h"
#include "Mundo/Bicho/PeticionesAnimacion.h"

class AspectoGrafico;
class Bicho;
class EfectosAnimador;
class ElementoNotacion;
class FlujoMemoria;
class GEItemDibujo;
class GEObjetoEsqueleto;
class ItemEscena;
class ModeloArticulado;
class ObjetoGrafico;
class RepresentacionAnimacion;
struct DefinicionAnimacion;
struct ParametrosDibujo3d;
struct Plano;
struct Sector;
enum class IconoExpresion : int32_t;
enum class MarcaSeleccion : int32_t;

// How whoever starts an animation wants it faded in; the definitions may overrule that.
struct Transicion {
  int32_t ticks = 0;
  bool sincronizada = false;  // the new one takes up the old one's phase
  // This fade is meant for these two animations: only a definition that names the new one overrules it.
  bool deTabla = false;
};

// It is part of the simulation: it runs the same whether anybody looks at it or not. Nothing but Serializa
// may be called before one of the initialisations has succeeded.
class Animador {
 public:
  Animador();
  virtual ~Animador();

  // --- Life ---

  // False, and reported, when something doesn't read. Without conModelo it casts no shadow.
  bool Inicializa(std::string_view token, const ElementoNotacion& definicion, int32_t escenario,
                  bool conModelo = true);
  bool InicializaConRepresentacion(int32_t escenario, std::string_view nombre, float radio, float altura,
                                   bool conModelo);
  bool InicializaConTraducciones(int32_t escenario, std::string_view nombre, std::span<const Punto2> contorno,
                                 float altura, bool conModelo);
  // Another ".ANI" file, in which the same state goes on from the same phase. False when it doesn't load.
  bool AsignaRepresentacion(std::string_view nombre);
  void SetDueno(Bicho& bicho) { dueno = &bicho; }
  void RecuperaDueno(Bicho& bicho) { dueno = &bicho; }
  void IniciaEnMundo();
  void RestauraTrasCarga();
  virtual void Serializa(FlujoMemoria& flujo);

  // Once a tick: the first when the entity has moved, the second when everybody has and all requests are in.
  // They do nothing for somebody who is hidden, and leave whoever is carried to the carrier.
  void ActualizaGrafico(const Vector3& donde, Angulo rumbo);
  void ColocaModelo(const Vector3& donde, Angulo rumbo);
  void CambiaEscenario(int32_t escenario, const Sector* sector);
  void CompruebaEscenario(const Sector* sector);  // called when the entity has moved within its scenario
  void LiberaGraficos(bool visible);

  // --- Requests, from the strongest to the weakest. Each class answers those of its kind. ---
  virtual void PideAnimHerido(IdAnimacion) {}
  virtual void QuitaAnimHerido() {}
  virtual void PideAnimLibre(IdAnimacion, float primerFrame, float velocidad) = 0;  // frames a tick
  virtual void SetVelocidadAnimLibre(float) {}
  virtual void QuitaAnimLibre() {}
  virtual void PideAnimGiro(AnimGiro, Angulo /*giro*/) {}
  virtual void PideAnimAvance(AnimAvance) {}
  virtual void PideAnimQuieto(AnimQuieto) {}
  virtual void SetAnimPendiente(IdAnimacion) {}
  virtual void PideGiroAnimal(GiroAnimal, Angulo /*giro*/) {}
  virtual void PideAvanceAnimal(AvanceAnimal) {}
  virtual void PideQuietoAnimal(QuietoAnimal) {}
  virtual AnimAvance GetAnimAvance() const { return AnimAvance::Ninguno; }
  virtual AnimHerido TipoHerido() const { return AnimHerido::Ninguno; }  // how a wound would show now
  virtual bool PuedeAnimarHerido(AnimHerido) const { return false; }

  // --- What its representation says of a state; zeros of one that it doesn't have ---
  const RepresentacionAnimacion& GetRepresentacion() const { return *representacion; }
  bool TieneAnimacion(IdAnimacion id) const;
  bool AnimacionUtilizable(IdAnimacion id) const;
  int32_t GetNumFramesAnim(IdAnimacion id) const;  // from where it starts; at least 1
  Angulo GetDatoAnim(IdAnimacion id) const;        // how far it has turned the entity at its end
  DesplazamientoAnim GetDesplazamientoAnim(IdAnimacion id) const;
  bool PonFinalTrasHerido(IdAnimacion id) const;
  int32_t FrameMarca(IdAnimacion id, std::string_view marca = {}) const;  // -1 for none

  // --- Playing. A first frame below 0 is its start. False, and nothing changed, for a state it lacks. ---
  bool PonAnimacion(IdAnimacion id, Transicion transicion = {}, float primerFrame = -1, bool adelante = true);
  bool PonAnimacionDirecta(IdAnimacion id, float primerFrame = -1, bool adelante = true);
  bool PonMezcla(IdAnimacion una, IdAnimacion otra, float peso, float primerFrame = -1, bool adelante = true);
  void SetPesoMezcla(float peso);  // how much of the first animation shows
  void Avanza(float frames);
  void PonFrame(float frame);
  void AplicaEventosHasta(float frame);                  // shows the nodes as if it had played up to there
  void SetFaseManual(float fase) { faseManual = fase; }  // 0 to 1, for definitions with AVANCE_MANUAL
  float GetFaseManual() const { return faseManual; }
  void AplicaFaseManual();

  IdAnimacion GetAnimacionActual() const { return animacionActual; }
  float GetFrame() const;
  float GetPasoAvance() const;
  bool EstaTerminada() const;
  bool EstaEnMarcaUnica(IdAnimacion id) const;
  bool EsAnimacionEnFrame(IdAnimacion id, int32_t frame) const;

  // Where a node of the model is at this frame; none for one that it lacks.
  std::optional<Vector3> PosicionNodo(int nodo) const;
  std::optional<Vector3> PosicionNodoPorNombre(std::string_view nodo) const;
  // Where a node is when the entity stands at a point; the point itself for a node that the model lacks.
  Vector3 PosicionNodoIndiceMundo(int nodo, const Vector3& desde = {}) const;
  Vector3 PosicionNodoMundo(std::string_view nodo, const Vector3& desde = {}) const;

  // --- Where it is drawn, when that isn't where the entity is ---
  void FijaPosicionOrden(const Vector3& punto) { ordenForzado = punto; }  // for who is in front of whom
  void QuitaPosicionOrden() { ordenForzado.reset(); }
  void FijaPosicionReferencia(const Vector3& punto) { referenciaForzada = punto; }
  void QuitaPosicionReferencia() { referenciaForzada.reset(); }
  void FijaAngulo(Angulo a);
  void QuitaAngulo() { anguloForzado = false; }

  // --- With others ---
  void EnganchaA(Bicho& soporte);  // is drawn into the other's picture, so that they hide each other rightly
  void Desengancha();
  void SetPortador(Bicho& quien);  // is ticked and placed by the other, and follows its animation
  void QuitaPortador();

  // --- Layers. A fixed one isn't left when the animation changes. ---
  void PonCapaPreferente(bool fija);
  void PonCapa2();
  void PonCapa3();
  void ActualizaCapas();  // goes back to the common layer, unless it is in layer 2

  // --- Looks ---
  void PonAspecto(int32_t aspecto, bool fijo);  // 0: the looks that its animation gives it
  void FijaAspecto(int32_t aspecto);
  void QuitaAspecto() { PonAspecto(0, false); }
  int IndiceGeometria(std::string_view nombre) const;
  bool ImponGeometria(int geometria);  // false for -1, and while another is imposed
  bool ImponGeometriaPorNombre(std::string_view nombre) { return ImponGeometria(IndiceGeometria(nombre)); }
  bool HayGeometriaImpuesta() const { return geometriaImpuesta.has_value(); }
  void QuitaGeometria();
  void OcultaNodo(std::string_view nodo) { EligeNodo(nodo, false); }
  void MuestraNodo(std::string_view nodo) { EligeNodo(nodo, true); }
  void PonMarcaEsqueleto(float opacidad);  // 0 to 1
  void QuitaMarcaEsqueleto();
  void AplicaMotionBlur();  // blurs the model, if its definition says that it blurs when it runs
  void QuitaMotionBlur();
  ModeloArticulado* GetModelo() const;  // may be null

  AspectoGrafico& GetSilueta();
  void PonMarcaSeleccion(MarcaSeleccion cual);  // if the player's settings show such rings; it isn't saved
  void PonIconoExpresion(IconoExpresion cual);
  IconoExpresion GetIconoExpresion() const { return iconoExpresion; }

  // --- Effects, besides those that its animations bring along ---
  void IniciaSangre(bool bajoAgua = false);
  void PonQuemandose(bool arde);

  // --- Its shadow ---
  void PonSombra(bool encendida);
  void SetSombraApagada(bool apagada);                       // true where nothing casts a shadow
  void PonParametrosModelo(float grados, float elongacion);  // where the light comes from
  void ColocaSombra(const Vector3& punto);                   // while its animation has the shadow apart
  void SetValorSombra(float escala);

  // --- What hides a part of it. Points count from where it stands. ---
  void SetModoRecorte(int32_t altura);  // below which it is seen as through water; 0 for none
  // An opening that it enters, and its height.
  void PonCuadrilatero(const Vector3& desde, const Vector3& hasta, float altura);
  void QuitaCuadrilatero();
  void PonPlanoModelo(const Vector3& centro, float radio);  // a cylinder that swallows it
  void QuitaPlanoModelo();

  // --- The room that it takes up, for who is in front of whom ---
  void PonVolumenCilindro(float radio, float altura);
  void PonVolumenRectangulo(float altura, float x0, float x1, float y0, float y1);
  void PonPlanoVolumen(const Plano& techo);
  void SetAlturaRecorte(float altura);
  std::optional<float> GetRadioVolumen() const;  // of a cylinder
  bool SetRadioVolumen(float radio);

  // --- Pictures that may be kept ---
  // Keeps the pictures of a motion that repeats, as far as the player's settings allow it.
  void ActivaCacheAnimacion();
  void QuitaCacheAnimacion();
  void PonContornoSimple(bool quieto);  // the model won't change for a while
  // The model won't change for a while and lies flat, under whoever walks by.
  void PonContorno(bool quieto);

  int32_t GetEscenario() const;
  GEItemDibujo& GetItem() const;
  ParametrosDibujo3d GetParametros() const;  // how its model is to be drawn now

 protected:
  virtual void Actualiza() = 0;        // chooses and advances the animation
  virtual void PreparaColocacion() {}  // the last moment of a tick to start one

  // Whether the animation that plays has this option of DefinicionAnimacion.
  bool ActualEs(uint32_t opcion) const;
  float FramesAnimacion() const;
  float Escala() const;
  void AvanzaFundido();                                              // once a tick: a cross-fade gets on
  Vector3 Recorrido() const { return posicion - posicionAnterior; }  // in this tick
  int32_t Girado() const { return static_cast<int32_t>(angulo - anguloAnterior); }

  const DefinicionAnimacion* definicionActual = nullptr;
  bool animacionCambiada = false;  // in this tick: its first frame is to be seen before it advances
  Angulo anguloVisual = 0;         // counts while it is forced, or while the animation turns the model

 private:
  friend class EfectosAnimador;
  struct SombraAparte;

  bool Arranca(int32_t escenario, std::string_view nombre, bool conSombra);
  void EmpiezaEnReposo();
  Animador* Portador() const;
  Bicho* Pasajero() const;
  void Tick(const Vector3& donde, Angulo rumbo);
  void Coloca(const Vector3& donde, Angulo rumbo);
  void FijaLugares(const Vector3& donde, Angulo rumbo);
  void EntregaPose();
  void CuelgaEsqueleto();
  void TomaSombraDelEscenario();

  Transicion Decide(IdAnimacion id, Transicion pedida) const;
  bool Empieza(IdAnimacion id, Transicion transicion, float primerFrame, bool adelante);
  void PonDefinicion(IdAnimacion id);
  void EventosFrame(float desde, float hasta);

  void PonCapa(int capa);
  void AplicaCacheAnimacion();
  void RefrescaAspecto();
  void RefrescaSombraAparte();
  void EligeNodo(std::string_view nodo, bool seVe);
  void AvisaCambio();
  EfectosAnimador& Efectos();
  void RefrescaEfectos();
  void RefrescaIconos();
  Vector3 Girada(const Vector3& enModelo) const;  // as the entity is

  Bicho* dueno = nullptr;  // owns this animator
  const RepresentacionAnimacion* representacion = nullptr;
  std::unique_ptr<ObjetoGrafico> objetoGrafico;
  std::unique_ptr<ItemEscena> item;
  GEObjetoEsqueleto* esqueleto = nullptr;  // a part of the item
  std::unique_ptr<SombraAparte> sombra;
  std::unique_ptr<AspectoGrafico> silueta;
  std::unique_ptr<EfectosAnimador> efectos;
  bool conModelo = true, motionBlurCorriendo = false;

  IdAnimacion animacionActual = kSinAnimacion;
  float faseManual = 0;
  bool colocacionPendiente = false;  // the animation hasn't been placed yet

  Vector3 posicion, posicionAnterior;
  Angulo angulo = 0, anguloAnterior = 0;
  std::optional<Vector3> referenciaFija, ordenFijo;  // the points that the animation holds it at
  std::optional<Vector3> referenciaForzada, ordenForzado;
  Vector3 hastaSuLugar;  // from where the figure is drawn to where it is; not 0 while an animation holds it
  bool anguloForzado = false;
  bool enZona = false;  // it stands in a zone where shadows have another colour
  Ref<Bicho> enganchadoA, portador, pasajero;

  MarcaSeleccion marcaSeleccion{};
  IconoExpresion iconoExpresion{};
  bool ardiendo = false;  // the flames themselves aren't saved

  bool capaFija = false, contornoActivo = false;
  int32_t aspectoActual = 0;
  bool aspectoFijo = false;
  std::optional<int32_t> geometriaImpuesta;
  bool geometriaDeAspecto = false;  // its looks have imposed the geometry, and take it away again
  bool cacheAnimacion = false;      // asked for, whatever this machine's settings say
  bool conArticulacion = false;     // this machine's business: it isn't saved
};
