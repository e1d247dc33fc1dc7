// The entity's record in a saved game.
#include "Base/utils/FlujoMemoria.h"
#include "Base/utils/SerializaIndice.h"
#include "Cosas/Transportes/ComporZeroMovil.h"
#include "Cuerpo/Animadores/Animador.h"
#include "Cuerpo/Animadores/SpriteEscena.h"
#include "Cuerpo/Habitaculos/UsaHabitaculo.h"
#include "Mundo/Bicho/Accion.h"
#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Bicho/Comportamiento.h"
#include "Mundo/Bicho/DummyBicho.h"
#include "Mundo/Bicho/Marcas.h"
#include "Mundo/Bicho/Motor.h"
#include "Mundo/Bicho/Oido.h"
#include "Mundo/Bicho/Olfato.h"
#include "Mundo/Bicho/PuntoManejo.h"
#include "Mundo/Bicho/Referencias.h"
#include "Mundo/Bicho/Registros.h"
#include "Mundo/Bicho/Vista.h"
#include "Mundo/Mundo.h"
#include "Mundo/Suelo/FormaSimple.h"
#include "Mundo/Suelo/Volumen.h"

// Games before version 6 hold two marks of doors and windows among other bits.
static constexpr uint64_t kInteresante = 0x10;

static void PonEnSuSitioMarcasDePaso(Bicho& paso) {
  constexpr uint32_t kPaso = 0x40;
  if (paso.mascaraInterfaz & kPaso) paso.marcas |= kMarcaPaso;
  if (paso.marcas & kInteresante) paso.marcas |= kMarcaVentanaInteresante;
  paso.mascaraInterfaz &= ~kPaso;
  paso.marcas &= ~kInteresante;
}

void Bicho::Serializa(FlujoMemoria& flujo) {
  flujo.Campo(cargado);
  if (!cargado) return;
  flujo.Etiqueta("BICH");
  flujo.Nombre(token);
  ::Serializa(flujo, lugar);
  flujo.Campos(escenario, angulo, activo, idAyuda, visible, visiblePermitido);
  if (escenario < -1 || escenario >= mundo->NumeroEscenarios())
    flujo.Falla("an entity in a scenario that isn't there");
  flujo.Campos(estadoFisico, tipoColision, tipo, bandoInicial, bando, radioManejo);
  if (tipo < TipoBicho::NULO || tipo > kTipoTimonZeroSaboteable)
    flujo.Falla("an entity of a kind that there isn't");
  flujo.Campos(categorias, marcaConsulta);
  flujo.Campos(mascaraInterfaz, clasesUso, clasesRecogida, clasesMontura, conducibles, marcas, estado);
  if (!flujo.Desde(6) && (tipo == TipoBicho::PUERTA || tipo == TipoBicho::VENTANA))
    PonEnSuSitioMarcasDePaso(*this);
  if (!flujo.Desde(8)) flujo.Relleno(1);
  flujo.Campos(atencion.disparan, atencion.danElAlto, atencion.persiguen);
  estadoLogico.Serializa(flujo);
  flujo.Campos(cautiverio, grado, enAccion, agresion.manera);
  for (Ref<Bicho>* otro : {&agresion.agresor, &agresion.ventana}) SerializaRef(flujo, *otro);
  for (PosicionMundo* donde : {&agresion.lugar, &agresion.lugarDoble}) ::Serializa(flujo, *donde);

  bool hayPendiente = pendiente.has_value();
  flujo.Campo(hayPendiente);
  if (hayPendiente) {
    if (!pendiente) pendiente.emplace();
    ::Serializa(flujo, pendiente->lugar);
    flujo.Campo(pendiente->angulo);
  }

  for (Ref<Bicho>* otro : {&transporte, &portador, &remolcador, &escondite, &objetoSituado, &puertaAsociada})
    SerializaRef(flujo, *otro);
  for (Ref<Bicho>& usado : usados) SerializaRef(flujo, usado);
  SerializaRef(flujo, sectorDestino);
  flujo.Campo(valorPuerta);

  flujo.Campos(vidaMaxima, vida, peso, fantasma, transferibleAAleman, transferibleAChusma);
  flujo.Campos(colorLibreta, nuncaResaltado, silueta, zonaFija);
  SerializaIndice(flujo, tipoTraza, TipoTraza::Chusma, "a kind of trace");
  bool hayColor = colorDestello.has_value();
  flujo.Campo(hayColor);
  if (hayColor) {
    if (!colorDestello) colorDestello.emplace();
    flujo.Bytes(colorDestello->data(), colorDestello->size());
  }
  flujo.Cadena(nombreImagen);

  SerializaPartes(flujo);
  if (!flujo.Desde(6) && vista && tipo == TipoBicho::SOLDADO && (vista->categorias & kInteresante))
    vista->categorias |= kMarcaVentanaInteresante;  // a grenadier looks for those windows
  flujo.Etiqueta("BICH");
}

template <class Parte>
static void SerializaSiHay(FlujoMemoria& flujo, std::unique_ptr<Parte>& parte, Bicho& dueno) {
  bool hay = parte != nullptr;
  flujo.Campo(hay);
  if (!flujo.Guarda()) parte = hay ? std::make_unique<Parte>(dueno) : nullptr;
  if (hay) parte->Serializa(flujo);
}

void Bicho::SerializaPartes(FlujoMemoria& flujo) {
  SerializaSiHay(flujo, habitaculo, *this);
  SerializaSiHay(flujo, usaHabitaculo, *this);
  RegistroAnimadores::Serializa(flujo, animador, *this);
  for (auto* plano : {&sprite, &siluetaBitmap}) SerializaSprite(flujo, *plano);
  RegistroComportamientos::Serializa(flujo, comportamiento, *this);
  RegistroVistas::Serializa(flujo, vista, *this);
  DummyBicho::Serializa(flujo, *this);
  RegistroMotores::Serializa(flujo, motor, *this);
  RegistroVolumenes::Serializa(flujo, zonaSeleccion);
  RegistroFormas::Serializa(flujo, forma);
  acciones.resize(flujo.Cuenta(acciones.size(), 4));
  for (auto& accion : acciones) {
    RegistroAcciones::Serializa(flujo, accion, *this);
    if (!accion) flujo.Falla("an entity's action without a class");
  }
  RegistroOidos::Serializa(flujo, oido, *this);
  RegistroOlfatos::Serializa(flujo, olfato, *this);
  bool hayManejo = puntoManejo != nullptr;
  flujo.Campo(hayManejo);
  if (hayManejo) {
    if (!puntoManejo) puntoManejo = std::make_unique<PuntoManejo>();
    puntoManejo->Serializa(flujo);
  }
  SerializaObjetos(flujo);
  if (!flujo.Guarda()) estado &= ~kAtendido;
}
