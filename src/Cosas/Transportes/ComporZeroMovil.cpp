#include "Cosas/Transportes/ComporZeroMovil.h"

#include <string>
#include <utility>

#include "Base/utils/GestorNotacion.h"
#include "Base/utils/Informe.h"
#include "Base/utils/SerializaIndice.h"
#include "Cosas/Armas/ArmasMundo.h"
#include "Cosas/Railes/Tripulacion.h"
#include "Cuerpo/Animadores/Animador.h"
#include "Cuerpo/Animadores/ModeloArticulado.h"
#include "Cuerpo/Ruidos/Ruidos.h"
#include "Mundo/Bicho/EventosMision.h"
#include "Mundo/Mundo.h"
#include "Mundo/Suelo/Escenario.h"
#include "Mundo/Suelo/Geometria.h"

namespace {

constexpr Vector3 kFueraDeVista{10000, 10000, 10000};
constexpr int32_t kTicksHastaAparecer = 2;

Sector* SectorBajoAvion(const Vector3& punto) { return mundo->GetEscenario(0)->GetSectorBajoPunto(punto); }

}  // namespace

bool ComporZeroMovil::LeerDefinicion(const ElementoNotacion& d) {
  Comportamiento::LeerDefinicion(d);
  puntoActivacion = d.GetVector3("POSICION_ACTIVACION");
  eventoActivacion = EventoDe(d.GetCadena("EVENTO_ACTIVACION"));
  eventoDesactivacion = EventoDe(d.GetCadena("EVENTO_DESACTIVACION"));
  const std::string fichero = mundo->CarpetaMision() + "ZEROS.MSB", nombre = d.GetCadena("MOVIMIENTOS_AVION");
  const auto arbol = gestorNotacion->CargaFichero(fichero);
  plan = arbol ? PlanVuelo::Lee(arbol->Raiz(), nombre) : PlanVuelo();
  if (plan.ordenes.empty() && !nombre.empty())
    Informa(Gravedad::Aviso, "%s has no flight plan %s with orders: its aircraft stays away", fichero.c_str(),
            nombre.c_str());
  return true;
}

bool ComporZeroMovil::AsignarDueno(Bicho& bicho) {
  if (!Comportamiento::AsignarDueno(bicho)) return false;
  bicho.tipo = kTipoZeroMovil;
  bicho.SetVisible(false);
  if (!plan.ordenes.empty()) EntraEnOrden();
  return true;
}

void ComporZeroMovil::QuitarDueno() {
  if (sonidoMotor) ParaSonidoFisico(std::exchange(sonidoMotor, 0));
  Comportamiento::QuitarDueno();
}

void ComporZeroMovil::IniciarEnMundo() {
  SuscribeBichoAEvento(eventoActivacion, *dueno);
  SuscribeBichoAEvento(eventoDesactivacion, *dueno);
  if (eventoActivacion == EventoMision::Ninguno) Activa();
}

void ComporZeroMovil::Serializa(FlujoMemoria& flujo) {
  Comportamiento::Serializa(flujo);
  if (!inicializado) return;
  SerializaIndice(flujo, estado, Estado::Volando, "a state of an aircraft");
  flujo.Campos(puntoActivacion, eventoActivacion, eventoDesactivacion, ticksActivado, ticksArranque, orden,
               tick, alabeo, cabeceo, barrido.origen, barrido.destino, barrido.ticks, restaBarrido,
               sonidoMotor);
  ritmos.Serializa(flujo);
  plan.Serializa(flujo);
}

void ComporZeroMovil::ProcesarMensaje(CodigoMensaje codigo, ParametroMensaje parametro) {
  if (codigo != CodigoMensaje::EVENTO_MISION) return;
  if (parametro.Evento() == eventoActivacion)
    Activa();
  else if (parametro.Evento() == eventoDesactivacion)
    Retira();
}

// --- Coming and going ---

// It flies once: an event that comes again doesn't call it back. For two ticks it is drawn far away, while
// its model takes its pose.
void ComporZeroMovil::Activa() {
  if (plan.ordenes.empty() || ticksActivado > 0) return;
  estado = Estado::Activandose;
  dueno->SetVisible(true);
  dueno->Coloca(0, {kFueraDeVista, dueno->GetSector()});
  dueno->ColocaObjetoSecundario(kFueraDeVista);
}

void ComporZeroMovil::Aparece() {
  Coloca(puntoActivacion, dueno->GetAngulo());
  ColocaSombra();
  if (!plan.arrancaMotor) return Despega();
  sonidoArranque = LanzaSonidoFisico(TipoSonido::AVAR, puntoActivacion, 0);
  ticksArranque = 65;
  estado = Estado::Arrancando;
}

void ComporZeroMovil::Despega() {
  sonidoMotor = LanzaSonidoFisicoContinuo(TipoSonido::AVVO, dueno->GetPosicion(), 0);
  estado = Estado::Volando;
}

void ComporZeroMovil::Retira() {
  estado = Estado::Inactivo;
  dueno->SetVisible(false);
  ParaSonidoDirecto(std::exchange(sonidoArranque, 0));
  ParaSonidoFisico(std::exchange(sonidoMotor, 0));
}

// Wherever it comes down, the blasts are at the place that the mission has for them.
void ComporZeroMovil::Estrella() {
  constexpr std::array<Punto2, 5> kImpactos{
      {{-3026, 5789}, {-3065, 5824}, {-3103, 5855}, {-3149, 5857}, {-3193, 5857}}};
  Retira();
  LanzaSonidoFisico(TipoSonido::ZAMB, *dueno, kVolumenArmas, CategoriaSonido::NoManejado);
  EmiteRuido(TipoRuido::CHP2, dueno->GetLugar(), dueno);
  for (const Punto2 p : kImpactos) {
    const Vector3 punto{p.x, p.y, 450};
    if (const PosicionMundo lugar{punto, SectorBajoAvion(punto)}; lugar.sector) {
      mundo->Armas().CreaExplosion(lugar, TipoExplosion::MinaSubmarina, dueno);
      EfectoExplosionSuelo(lugar, EfectoExplosion::Granada);
    }
  }
}

// --- Flight ---

void ComporZeroMovil::Actualizar() {
  constexpr float kAlturaSombra = 593, kAlturaChoque = 100;
  switch (estado) {
    case Estado::Inactivo: return;
    case Estado::Activandose:
      if (ticksActivado < kTicksHastaAparecer && ++ticksActivado == kTicksHastaAparecer) Aparece();
      return;
    case Estado::Arrancando: return ticksArranque > 0 ? void(--ticksArranque) : Despega();
    case Estado::Volando: break;
  }
  PasoOrden();
  if (estado != Estado::Volando) return;  // by the event of an order
  PasoMovimiento();
  PasoSonido();
  if (dueno->GetPosicion().z > kAlturaSombra) ColocaSombra();
  if (dueno->GetPosicion().z < kAlturaChoque) Estrella();
}

void ComporZeroMovil::EntraEnOrden() {
  const OrdenVuelo& nueva = plan.ordenes[orden];
  tick = 0;
  ritmos.Entra(plan, orden);
  if (nueva.barrido) {
    barrido = *nueva.barrido;
    restaBarrido = barrido.ticks;
  }
  if (nueva.sonido != TipoSonido::Ninguno) LanzaSonidoFisicoGlobal(nueva.sonido);
}

void ComporZeroMovil::PasoOrden() {
  if (orden >= plan.ordenes.size()) return;
  if (tick < plan.ordenes[orden].ticks && ++tick < plan.ordenes[orden].ticks) return;
  if (++orden == plan.ordenes.size()) return dueno->SetVisible(false);
  if (orden == plan.salto.orden) {
    ritmos.valores[kEjeAvance] = plan.salto.velocidad;
    Coloca(plan.salto.punto, plan.salto.rumbo);
  }
  LanzaEvento(plan.ordenes[orden].evento);
  EntraEnOrden();
}

// The plans are written for a step of the last tick's velocity and this one's together.
void ComporZeroMovil::PasoMovimiento() {
  const Punto2 antes = geometria::Direccion(dueno->GetAngulo()) * ritmos.valores[kEjeAvance];
  ritmos.Avanza(orden < plan.ordenes.size() ? &plan.ordenes[orden] : nullptr, tick);
  alabeo += mates::DeGrados(ritmos.valores[kEjeAlabeo]);
  cabeceo += mates::DeGrados(ritmos.valores[kEjeCabeceo]);
  const Angulo rumbo = dueno->GetAngulo() + mates::DeGrados(ritmos.valores[kEjeGiro]);
  const Punto2 paso = geometria::Direccion(rumbo) * ritmos.valores[kEjeAvance] + antes;
  Coloca(dueno->GetPosicion() + Vector3{paso.x, paso.y, ritmos.valores[kEjeTrepada]}, rumbo);
}

void ComporZeroMovil::PasoSonido() {
  MueveSonidoFisico(sonidoMotor, dueno->GetPosicion(), 0);
  if (restaBarrido <= 0) return;
  const float hecho = 1 - static_cast<float>(restaBarrido) / static_cast<float>(barrido.ticks);
  CambiaFrecuenciaSonidoFisico(
      sonidoMotor,
      restaBarrido == 1 ? barrido.destino : barrido.origen + (barrido.destino - barrido.origen) * hecho);
  --restaBarrido;
}

// Beyond the ground it counts as over a fixed spot, or failing that over the last sector that it had.
void ComporZeroMovil::Coloca(const Vector3& punto, Angulo rumbo) {
  constexpr float kLejisimos = 1e7f;
  if (punto.z < 0 || !(LongitudCuadrada(punto) < kLejisimos * kLejisimos)) return dueno->SetVisible(false);
  Sector* sector = SectorBajoAvion(punto);
  if (!sector) sector = SectorBajoAvion({172, 2409, 595});
  dueno->Coloca(0, {punto, sector ? sector : dueno->GetSector()});
  dueno->SetAnguloMarcado(rumbo);
  if (ModeloArticulado* modelo = dueno->GetModelo()) modelo->SetInclinacionCarroceria(cabeceo, alabeo);
}

void ComporZeroMovil::ColocaSombra() {
  if (!dueno->GetSector() || !dueno->animador) return;
  const Vector3 suelo = dueno->GetSector()->EnSuelo(EnPlanta(dueno->GetPosicion()));
  dueno->ColocaObjetoSecundario(suelo);
  dueno->animador->SetValorSombra(1 - 0.001f * (dueno->GetPosicion().z - suelo.z));
}

// --- The rudder ---

bool ComporTimonZeroSaboteable::LeerDefinicion(const ElementoNotacion& d) {
  datos = {};
  evento = EventoDe(d.GetCadena("EVENTO_A_LANZAR"));
  return Comportamiento::LeerDefinicion(d);
}

bool ComporTimonZeroSaboteable::AsignarDueno(Bicho& bicho) {
  if (!Comportamiento::AsignarDueno(bicho)) return false;
  bicho.tipo = kTipoTimonZeroSaboteable;
  bicho.datosTipo = &datos;
  bicho.clasesUso |= kUsoAlambrada;
  bicho.mascaraInterfaz |= kRasgoCortable;
  return true;
}

void ComporTimonZeroSaboteable::QuitarDueno() {
  if (dueno) dueno->datosTipo = nullptr;
  Comportamiento::QuitarDueno();
}

void ComporTimonZeroSaboteable::ProcesarMensaje(CodigoMensaje codigo, ParametroMensaje parametro) {
  constexpr CodigoMensaje kAtendido = CodigoMensaje::CORTANDO_VALLA;  // as a fence is told
  if (codigo == kAtendido) datos.atendido = parametro.Numero() != 0;
  if (codigo != CodigoMensaje::ACTUA_SOBRE || std::exchange(datos.saboteado, true)) return;
  dueno->clasesUso &= ~kUsoAlambrada;
  dueno->mascaraInterfaz &= ~kRasgoCortable;
  LanzaEvento(evento);
}

void ComporTimonZeroSaboteable::Serializa(FlujoMemoria& flujo) {
  Comportamiento::Serializa(flujo);
  if (!inicializado) return;
  flujo.Campos(datos.atendido, datos.saboteado, evento);
  if (!flujo.Guarda() && dueno) dueno->datosTipo = &datos;
}
