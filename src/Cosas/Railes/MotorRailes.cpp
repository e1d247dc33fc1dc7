#include "Cosas/Railes/MotorRailes.h"

#include <algorithm>
#include <cmath>

#include "Base/utils/Distancia.h"
#include "Base/utils/ElementoNotacion.h"
#include "Base/utils/SerializaIndice.h"
#include "Cosas/Railes/RedRailes.h"
#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Bicho/Referencias.h"
#include "Mundo/Caminos/CaminosMundo.h"
#include "Mundo/Mundo.h"
#include "Mundo/Suelo/Escenario.h"
#include "Mundo/Suelo/FormaSimple.h"
#include "Mundo/Suelo/Geometria.h"

MotorRailes::MotorRailes() {
  solido = true;
  escalonMaximo = 15;
  bajadaMaxima = 20;
}

bool MotorRailes::LeerDefinicion(const ElementoNotacion& definicion, Bicho& bicho) {
  puedeGirar = definicion.GetReal("VELANGULARMAX", 1) > 0;
  atropellaSiempre = definicion.GetEntero("ATROPELLA_SIEMPRE") == 1;
  // Macros name what wheels need as well.
  if (const ElementoNotacion* deRuedas = definicion.GetHijo("MANIOBRABILIDAD")) deRuedas->DaPorLeido();
  return Motor::LeerDefinicion(definicion, bicho);
}

void MotorRailes::Serializa(FlujoMemoria& flujo) {
  Motor::Serializa(flujo);
  SerializaIndice(flujo, modo, Modo::Descarrilado, "a mode of a motor on rails");
  rail.Serializa(flujo);
  flujo.Campos(pausado, desactivado, puedeGirar, pose.angulo, pose.anguloAvance, pose.velocidad);
  ::Serializa(flujo, pose.lugar);
  flujo.Campos(rapidez, crucero, creciente, meta);
  SerializaRef(flujo, siguiente);
  if ((modo == Modo::ACruce && !(siguiente && rail.arista)) || (modo == Modo::AParametro && !rail.arista))
    flujo.Falla("a vehicle under way on no rail");
}

// --- Orders ---

void MotorRailes::Termina(EstadoMotor queda) {
  modo = Modo::Quieto;
  estado = queda;
  pausado = false;
  siguiente = nullptr;
  crucero = rapidez = 0;
  pose.velocidad = {};
}

void MotorRailes::Arranca(Modo nuevo, bool haciaNodo1, float velocidad) {
  modo = nuevo;
  estado = EstadoMotor::EnMarcha;
  pausado = false;
  creciente = haciaNodo1;
  crucero = velocidad;
  pose.velocidad = geometria::Direccion(pose.angulo) * velocidad;
}

void MotorRailes::ColocaEnArista(const PosicionRail& donde) {
  if (desactivado) return;
  const bool vale = donde.arista && donde.arista->Enlazada() && donde.t >= 0 && donde.t <= 1;
  const auto nueva = vale ? donde.arista->PoseEnParametro(donde.t, donde.adelante) : std::nullopt;
  if (!nueva) return Termina(EstadoMotor::Fallo);
  rail = donde;
  pose = {nueva->angulo, 0, nueva->lugar, {}};
  Termina(Ocupa() ? EstadoMotor::Hecho : EstadoMotor::Fallo);
}

void MotorRailes::ColocaEnRailCercano(const PosicionMundo& lugar, Angulo rumbo) {
  GrafoRailes* grafo =
      lugar.sector ? mundo->Caminos().railes->GrafoDeEscenario(lugar.sector->escenario->indice) : nullptr;
  const auto cercana = grafo ? grafo->AristaMasCercana(EnPlanta(lugar.punto), rumbo) : std::nullopt;
  ColocaEnArista(cercana.value_or(PosicionRail()));
}

void MotorRailes::AvanzaEnArista(float t, float velocidad) {
  if (desactivado) return;
  if (!rail.arista || !(t >= 0 && t <= 1)) return Termina(EstadoMotor::Fallo);
  if (rail.arista->MismoSitio(t, rail.t)) return Termina(EstadoMotor::Hecho);
  meta = t;
  siguiente = nullptr;
  Arranca(Modo::AParametro, t > rail.t, velocidad);
}

void MotorRailes::CambiaDeArista(const NodoRail& cruce, AristaRail& otra, float velocidad) {
  if (desactivado) return;
  const auto acabaAhi = [&cruce](const AristaRail* a) {
    return a && a->Enlazada() && (a->nodos[0] == &cruce || a->nodos[1] == &cruce);
  };
  if (&otra == rail.arista || !acabaAhi(rail.arista) || !acabaAhi(&otra)) return Termina(EstadoMotor::Fallo);
  siguiente = &otra;
  Arranca(Modo::ACruce, rail.arista->nodos[1] == &cruce, velocidad);
}

void MotorRailes::Para() {
  if (!desactivado) Termina(EstadoMotor::Hecho);
}

void MotorRailes::Pausa() { pausado = !desactivado || modo == Modo::Descarrilado; }

// One that was held up doesn't leap forward.
void MotorRailes::Desactiva() {
  if (desactivado) return;
  if (pausado) Termina(estado);
  desactivado = true;
  modo = Modo::Descarrilado;
  estado = EstadoMotor::EnMarcha;
  rapidez = std::abs(rapidez);
}

// --- The step ---

void MotorRailes::Actualiza() {
  if (pausado) return;
  pose.anguloAvance = 0;
  if (modo == Modo::Descarrilado)
    Resbala();
  else if (modo != Modo::Quieto)
    Rueda();
  Motor::Actualiza();
}

bool MotorRailes::Ocupa() {
  NuevaConsultaColision();
  if (ChocaConAlguien(pose)) return false;
  AplicaPosicion(pose);
  AplicaOrientacion(pose);
  return true;
}

void MotorRailes::Rueda() {
  const bool porNodo0 = siguiente && siguiente->nodos[0] == rail.arista->nodos[creciente];
  const bool deFrente = rail.adelante == creciente;
  const AristaRail::Avance avance =
      rail.arista->Avanza(rail.t, creciente, puedeGirar ? crucero : 0, siguiente, porNodo0);
  const bool enMeta = modo == Modo::AParametro && (creciente ? avance.t >= meta : avance.t <= meta);
  const PosicionRail nueva = avance.enSiguiente
                                 ? PosicionRail{siguiente, avance.t, deFrente == porNodo0}
                                 : PosicionRail{rail.arista, enMeta ? meta : avance.t, rail.adelante};
  const auto sitio = nueva.arista->PoseEnParametro(nueva.t, nueva.adelante);
  if (!sitio) return Termina(EstadoMotor::Fallo);
  pose = {sitio->angulo, sitio->angulo - dueno->GetAngulo(), sitio->lugar,
          EnPlanta(sitio->lugar.punto - dueno->GetPosicion())};
  rapidez = Longitud(pose.velocidad) * (deFrente ? 1.0f : -1.0f);
  if (!Ocupa()) return Termina(EstadoMotor::Fallo);
  rail = nueva;
  if (!desactivado && (enMeta || avance.enSiguiente)) Termina(EstadoMotor::Hecho);  // a crash may wreck it
}

void MotorRailes::Resbala() {
  constexpr float kFrenada = 0.4f, kQuieto = 0.1f;
  rapidez -= kFrenada;
  crucero = std::max(0.0f, crucero - kFrenada);
  if (!(rapidez > kQuieto) || !dueno->GetSector()) return Termina(EstadoMotor::Hecho);
  pose.velocidad = mates::Unitario(pose.velocidad) * rapidez;
  const Punto2 desde = EnPlanta(dueno->GetPosicion()), hasta = desde + pose.velocidad;
  Sector* sector = dueno->GetSector()->escenario->GetSectorDestino(desde, hasta, dueno->GetSector());
  if (!sector) return Termina(EstadoMotor::Hecho);
  pose.lugar = {sector->EnSuelo(hasta), sector};
  if (!Ocupa()) Termina(EstadoMotor::Fallo);
}

void MotorRailes::AplicaPosicion(const PoseMotor& p) {
  dueno->Coloca(p.lugar.sector ? p.lugar.sector->escenario->indice : dueno->GetEscenario(), p.lugar);
}

void MotorRailes::AplicaOrientacion(const PoseMotor& p) { dueno->SetAnguloMarcado(p.angulo); }

bool MotorRailes::ChocaConBicho(const PoseMotor& p, const Bicho& otro) const {
  return ChocaConForma(p, otro, otro.GetPosicion(), otro.GetAngulo());
}

bool MotorRailes::ChocaConForma(const PoseMotor& p, const Bicho& otro, const Vector3& donde, Angulo a) const {
  return dueno->forma && otro.forma && p.lugar.sector && otro.GetSector() &&
         p.lugar.sector->escenario == otro.GetSector()->escenario &&
         ChocanFormas(*dueno->forma, {p.lugar.punto, p.angulo}, *otro.forma, {donde, a});
}

MotorRailes* MotorRailesDe(const Bicho* vehiculo) {
  return vehiculo ? dynamic_cast<MotorRailes*>(vehiculo->motor.get()) : nullptr;
}

void PonEnRailes(Bicho& vehiculo) {
  if (MotorRailes* motor = MotorRailesDe(&vehiculo))
    motor->ColocaEnRailCercano(vehiculo.GetLugar(), vehiculo.GetAngulo());
}
