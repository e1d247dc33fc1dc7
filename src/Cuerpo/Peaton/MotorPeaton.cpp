#include "Cuerpo/Peaton/MotorPeaton.h"

#include "Base/utils/ElementoNotacion.h"
#include "Base/utils/Informe.h"
#include "Cuerpo/Animadores/Animador.h"
#include "Cuerpo/Escena/EscenarioGrafico.h"
#include "Cuerpo/Escena/GestorEscenarios.h"
#include "Cuerpo/Peaton/Andares.h"
#include "Cuerpo/Peaton/Buceo.h"
#include "Cuerpo/Peaton/Cables.h"
#include "Cuerpo/Peaton/Caidas.h"
#include "Cuerpo/Peaton/CesionPaso.h"
#include "Cuerpo/Peaton/Cuerpo.h"
#include "Cuerpo/Peaton/Embestida.h"
#include "Cuerpo/Peaton/Empujes.h"
#include "Cuerpo/Peaton/Escalas.h"
#include "Cuerpo/Peaton/Esquiva.h"
#include "Cuerpo/Peaton/Fachadas.h"
#include "Cuerpo/Peaton/Frenada.h"
#include "Cuerpo/Peaton/Garfio.h"
#include "Cuerpo/Peaton/Giros.h"
#include "Cuerpo/Peaton/Gobierno.h"
#include "Cuerpo/Peaton/Marcha.h"
#include "Cuerpo/Peaton/Palos.h"
#include "Cuerpo/Peaton/Paredes.h"
#include "Cuerpo/Peaton/Posturas.h"
#include "Cuerpo/Peaton/Rodeo.h"
#include "Cuerpo/Peaton/Saltos.h"
#include "Cuerpo/Peaton/Ventanas.h"
#include "Cuerpo/Peaton/Zambullidas.h"
#include "Mundo/Bicho/Referencias.h"
#include "Mundo/Geometria/LineasVision.h"
#include "Mundo/Mundo.h"
#include "Mundo/Suelo/FormaSimple.h"
#include "Mundo/Suelo/RejillaEscenario.h"

namespace {

constexpr int kCeldasDeAlerta = 5;

bool EsSubmarino(int32_t escenario) {
  const EscenarioGrafico* grafico = mundo->Graficos().GetEscenarioGrafico(escenario);
  return grafico && grafico->destinoSalidaBuceo != -1;
}

Vector3 Coronilla(const Bicho& bicho) {
  return bicho.GetPosicion() + Vector3{0, 0, bicho.forma ? bicho.forma->altura : 0};
}

bool EnemigoVeCerca(const Bicho& bicho) {
  if (!bicho.GetSector()) return false;
  Escenario& escenario = *bicho.GetSector()->escenario;
  const RejillaEscenario& rejilla = escenario.Rejilla();
  bool visto = false;
  const Limites cerca =
      Limites::Alrededor(EnPlanta(bicho.GetPosicion()), kCeldasDeAlerta * Cuadricula::kLado);
  rejilla.GetCuadricula().CadaCelda(cerca, [&](Celda celda) {
    for (const Bicho* otro : rejilla.Bichos(celda))
      visto = visto ||
              (otro != &bicho && otro->GetBando() == Bando::Aleman &&
               !(otro->estado & Bicho::kFueraDeJuego) && !(otro->marcas & kMarcaAmordazado) &&
               LineaDeVisionLibre({Coronilla(*otro), otro->GetSector()}, Coronilla(bicho), otro, &bicho));
  });
  return visto;
}

}  // namespace

MotorPeaton::MotorPeaton()
    : andares(std::make_unique<Andares>(*this)),
      posturas(std::make_unique<Posturas>(*this)),
      marcha(std::make_unique<Marcha>(*this)),
      esquiva(std::make_unique<Esquiva>(*this)),
      rodeo(std::make_unique<Rodeo>(*this)),
      frenada(std::make_unique<Frenada>(*this)),
      giros(std::make_unique<Giros>(*this)),
      gobierno(std::make_unique<Gobierno>(*this)),
      cesionPaso(std::make_unique<CesionPaso>(*this)),
      empujes(std::make_unique<Empujes>(*this)),
      saltos(std::make_unique<Saltos>(*this)),
      embestida(std::make_unique<Embestida>(*this)),
      escalas(std::make_unique<class Escalas>(*this)),
      ventanas(std::make_unique<Ventanas>(*this)),
      paredes(std::make_unique<Paredes>(*this)),
      zambullidas(std::make_unique<Zambullidas>(*this)),
      palos(std::make_unique<Palos>(*this)),
      caidas(std::make_unique<Caidas>(*this)),
      cuerpo(std::make_unique<Cuerpo>(*this)),
      buceo(std::make_unique<class Buceo>(*this)),
      cables(std::make_unique<class Cables>(*this)),
      garfio(std::make_unique<Garfio>(*this)),
      fachadas(std::make_unique<class Fachadas>(*this)),
      velocidadGiro(Grados(15)) {}

MotorPeaton::~MotorPeaton() = default;

bool MotorPeaton::LeerDefinicion(const ElementoNotacion& definicion, Bicho& bicho) {
  if (!Motor::LeerDefinicion(definicion, bicho)) return false;
  velAngularMaxima = definicion.GetAngulo("VELANGULARMAX", Grados(15));
  acelAngular = definicion.GetAngulo("ACELANGULAR", Grados(5));
  velocidadMaxima = definicion.GetReal("VELMAX", 5);
  aceleracion = definicion.GetReal("ACEL", 0.1f);
  comienzaAgachado = definicion.GetEntero("COMIENZAAGACHADO") == 1;
  encaraEscalas = definicion.GetBool("ENCARAESCALAS", true);
  atraviesaAlambradas = definicion.GetEntero("ATRAVIESAALAMBRADAS") == 1;
  PrecargaSonidos();
  const ElementoNotacion* torsion = definicion.GetHijo("ANIMALES_TORSIONABLES");
  return !torsion || cuerpo->LeeTorsion(*torsion);
}

void MotorPeaton::IniciaEnMundo() {
  if (!dueno) return;
  propuesta = {.angulo = dueno->GetAngulo(), .lugar = dueno->GetLugar(), .velocidad = {}};
  velocidadAngular = 0;
  andares->AnotaCapacidades();
  if (andares->Tiene(Andares::kGiroAlArrancar)) {  // slow enough for those animations
    velAngularMaxima = std::min(velAngularMaxima, Grados(7));
    acelAngular = std::min(acelAngular, Grados(1));
  }
  peticion.Limpia();
  peticion.PonAvance(AnimAvance::Ninguno);
  if (EsSubmarino(dueno->GetEscenario())) modo = MODO_BUCEO;
  posturas->TomaLaInicial();
  andares->PonQuietoModo();
  peticion.Aplica(*dueno);
  peticion.Limpia();
  enTransporte = dueno->GetTransporte() != nullptr;
  if (enTransporte && dueno->estadoFisico == EstadoFisico::EnExteriorHabitaculo) modo = MODO_HABITACULO;
}

// Unlike other motors this one forgets its contacts last: they are what it reacts to.
void MotorPeaton::Actualiza() {
  SigueAlTransporte();
  if (!enTransporte || modo == MODO_HABITACULO) {
    esquiva->OlvidaAlDeDelante();
    cesionPaso->Vigila();
    buceo->Burbujea();
    EjecutaEstado();
    buceo->TerminaTick();
    empujes->Actualiza();
    cuerpo->ActualizaModelo();
    cesionPaso->sinEvaluarContactos = false;
    peticion.Aplica(*dueno);
    peticion.Limpia();
  }
  cuerpo->ActualizaPlomada();
  OlvidaContactos();
}

void MotorPeaton::SigueAlTransporte() {
  if (dueno->estadoFisico != EstadoFisico::EnExteriorHabitaculo) giros->giroSentado = 0;
  if (!dueno->GetTransporte()) {
    if (std::exchange(enTransporte, false)) cesionPaso->sinEvaluarContactos = false;
    return;
  }
  if (VaDentro(dueno->estadoFisico)) {
    modo = MODO_TRANSPORTADO;
  } else if (dueno->estadoFisico == EstadoFisico::EnExteriorHabitaculo) {
    if (std::exchange(modo, MODO_HABITACULO) != MODO_HABITACULO) EntraEnReposo();  // boarded walking
    puedeAndar = false;
  }
  if (!std::exchange(enTransporte, true)) EntraEnReposo();
}

// --- Queries ---

float MotorPeaton::GetVelocidad() const { return Longitud(velocidad); }
bool MotorPeaton::MiraHaciaObjetivo() const { return ErrorRumbo(dueno->GetAngulo(), angulo) < Grados(30); }
void MotorPeaton::SetBichoObjetivo(Bicho* bicho) { bichoObjetivo = bicho; }
Bicho* MotorPeaton::GetBichoObjetivo() const { return bichoObjetivo; }
bool MotorPeaton::EstaSobrecargado() const { return dueno && (dueno->estado & Bicho::kSobrecargado); }

bool MotorPeaton::VaDeprisa(ClasePaso como) const {
  return corriendo && modo == MODO_LIBRE && clasePaso == como && estado == EstadoMotor::EnMarcha;
}

bool MotorPeaton::EsPausable() const {
  const Animador* animador = dueno->animador.get();
  if (Es(EF_PAUSABLE) || !animador) return Es(EF_PAUSABLE);
  const AnimHerido clase = animador->TipoHerido();
  return clase == AnimHerido::Generico || !animador->PuedeAnimarHerido(clase);
}

bool MotorPeaton::EstadoEspecialTerminable() const {
  return modo == MODO_CAMBIO_POSTURA ? posturas->CambioTerminable() : Es(EF_TERMINABLE);
}

bool MotorPeaton::EnSigilo() const {
  return peticion.AvancePuesto() == AnimAvance::AndarSigilo || peticion.QuietoPuesto() == AnimQuieto::DePie2;
}

bool MotorPeaton::EnAlerta() const {
  return (dueno->estado & Bicho::kCauteloso) && andares->Tiene(Andares::kAndarSigilo) &&
         !(dueno->marcas & kMarcaDetenido) && EnemigoVeCerca(*dueno);
}

bool MotorPeaton::EnSombra() const {
  return Motor::EnSombra() && modo != MODO_CABLE && modo != MODO_VENTANA && modo != MODO_BUCEO;
}

// --- Saved games ---

void MotorPeaton::RestauraTrasCarga() { fachadas->RestauraTrasCarga(); }

void MotorPeaton::Serializa(FlujoMemoria& flujo) {
  Motor::Serializa(flujo);
  for (EstadoPeaton* cual : {&estadoPeaton, &estadoPausado}) {
    flujo.Campo(*cual);
    if (BuscaFila(*cual)) continue;
    flujo.Falla("a walker is in state " + std::to_string(*cual) + ", which isn't in the program");
    *cual = EP_REPOSO;
  }
  SerializaIndice(flujo, modo, MODO_SIN_CAMBIO, "a walker's mode");
  SerializaIndice(flujo, clasePaso, ClasePaso::Llevando, "a way of getting along");
  SerializaIndice(flujo, tipoMovilidad, TipoMovilidad::SecoSinAgachar, "a kind of ground");
  SerializaIndice(flujo, tipoTransicion, TipoTransicion::Precipicio, "a kind of jump");
  flujo.Campos(propuesta.angulo, propuesta.anguloAvance, propuesta.velocidad);
  ::Serializa(flujo, propuesta.lugar);
  peticion.Serializa(flujo);
  flujo.Campos(animacionLibreActual, ticksAnimacion, puntoDestino, angulo, velocidadGiro, velocidadAngular);
  flujo.Campos(velocidad, factorVelocidad, velocidadActual, alturaAnterior);
  flujo.Campos(corriendo, puedeAndar, puedeAndarPausado, aviso, enTransporte);
  flujo.Campos(animacionBloqueada, tomadoDesdeFuera, inmovilizado);
  SerializaRef(flujo, bichoObjetivo);
  SerializaRef(flujo, bichoQueEstorba);
  flujo.Campos(velAngularMaxima, acelAngular, velocidadMaxima, aceleracion);
  flujo.Campos(comienzaAgachado, encaraEscalas);

  const auto unidades = [&flujo](auto&... unidad) { (unidad->Serializa(flujo), ...); };
  unidades(andares, posturas, marcha, esquiva, rodeo, frenada, giros, gobierno, cesionPaso, empujes, saltos,
           embestida, escalas, ventanas, paredes, zambullidas, palos, caidas, cuerpo, buceo, cables, garfio,
           fachadas);
}
