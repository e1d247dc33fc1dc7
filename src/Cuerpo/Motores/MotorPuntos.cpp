#include "Cuerpo/Motores/MotorPuntos.h"

#include <algorithm>
#include <cmath>

#include "Base/utils/Distancia.h"
#include "Base/utils/ElementoNotacion.h"
#include "Base/utils/FlujoMemoria.h"
#include "Base/utils/Informe.h"
#include "Base/utils/Matematica.h"
#include "Cuerpo/Animadores/Animador.h"
#include "Medios/EngineGrafico/GEItemDibujo.h"
#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Bicho/Referencias.h"
#include "Mundo/Mundo.h"
#include "Mundo/Suelo/Escenario.h"
#include "Mundo/Suelo/FormaSimple.h"
#include "Mundo/Suelo/Geometria.h"
#include "Mundo/Suelo/HuellaForma.h"

namespace {

constexpr float kCualquierEscalon = 1e8f, kVelocidadAscensor = 8;
constexpr std::string_view kSinNombreDeNodo = "Unknown";

PosicionMundo LugarDeNodo(const NodoPuntos& nodo) {
  const Escenario* escenario = mundo->GetEscenario(nodo.escenario);
  if (!escenario) return {nodo.posicion};
  Sector* sector = escenario->GetSectorBajoPunto(nodo.posicion);
  return {nodo.posicion, sector ? sector : escenario->GetSectorSobrePunto(nodo.posicion)};
}

void EscalaVolumen(PlanoProfundidad& plano, float factor) {
  if (const auto* cilindro = plano.GetCilindro())
    return plano.PonCilindro(cilindro->radio * factor, cilindro->altura);
  if (!plano.GetPuntos()) return;
  PlanoProfundidad::Puntos puntos = *plano.GetPuntos();
  for (Punto2& punto : puntos) punto = punto * factor;
  plano.PonPuntos(std::move(puntos));
}

bool RechazaPuntos(const Bicho& bicho, const char* motivo) {
  Informa(Gravedad::Error, "entity %s: MotorPuntos %s", bicho.token.c_str(), motivo);
  return false;
}

}  // namespace

MotorPuntos::MotorPuntos() {
  solido = true;
  escalonMaximo = bajadaMaxima = kCualquierEscalon;
  filtroSector = [](const Sector&) { return true; };
}

bool MotorPuntos::LeerDefinicion(const ElementoNotacion& definicion, Bicho& bicho) {
  if (!Motor::LeerDefinicion(definicion, bicho)) return false;
  velocidadMaxima = definicion.GetReal("VELMAX", 7);
  aceleracion = definicion.GetReal("ACEL", 0.1f);
  if (mundo->IndiceEscenario(definicion.GetNombre32("ESC", kSinNombreDeNodo)) < 0)
    return RechazaPuntos(bicho, "needs an ESC that names a scenario");
  const ElementoNotacion* lista = definicion.GetHijo("PUNTOS_INTERESCENARIO");
  if (definicion.Tiene("PUNTOS") || !lista || lista->NumHijos() == 0)
    return RechazaPuntos(bicho, "needs its nodes under PUNTOS_INTERESCENARIO; it doesn't read PUNTOS");
  nodos.clear();
  for (int i = 0; i < lista->NumHijos(); ++i)
    if (!LeeNodo(*lista->GetHijoPorIndice(i)))
      return RechazaPuntos(bicho, "has a node whose ESC names no scenario");

  actual = objetivo = salida = std::clamp(definicion.GetEntero("PUNTOINICIAL"), 0, GetNumeroPisos() - 1);
  bicho.SetVisible(Nodo(actual).visible);
  bicho.estadoFisico = EstadoFisico::Andando;
  PonEnNodo();
  return true;
}

bool MotorPuntos::LeeNodo(const ElementoNotacion& elemento) {
  NodoPuntos nodo;
  nodo.posicion = elemento.GetVector3("XYZ");
  nodo.escenario = mundo->IndiceEscenario(elemento.GetNombre32("ESC", kSinNombreDeNodo));
  nodo.angulo = elemento.GetAngulo("ANG");
  nodo.dePaso = elemento.GetBool("ES_DE_PASO", true);
  if (!nodo.dePaso) {
    nodo.anguloAcceso = elemento.GetAngulo("ANGULO_ACCESO");
    nodo.acceso = elemento.GetVector3("XYZ_ACCESO");
  }
  nodo.visible = elemento.GetBool("VISIBLE_HASTA_SIGUIENTE_NODO_ASCENDENTE", true);
  nodo.representacion = elemento.GetNombre32("ABI", kSinNombreDeNodo);
  nodo.sesgoDibujo = elemento.GetEntero("ZBIAS");
  nodo.factorVolumen = elemento.GetReal("FACTOR_VOL", 1);
  if (!nodos.empty() && nodos.back().escenario != nodo.escenario)
    nodo.deCambio = nodos.back().deCambio = true;
  nodos.push_back(nodo);
  return nodo.escenario >= 0;
}

void MotorPuntos::IniciaEnMundo() {
  TomaAspecto();
  PonEnNodo();
}

void MotorPuntos::RestauraTrasCarga() {
  if (dueno->animador) dueno->animador->GetItem().alejado = Nodo(actual).sesgoDibujo;
}

void MotorPuntos::Serializa(FlujoMemoria& flujo) {
  Motor::Serializa(flujo);
  flujo.Campos(actual, objetivo, salida, viajando, desactivado, velocidadMaxima, aceleracion, crucero,
               velocidad);
  flujo.Campos(pose.angulo, pose.velocidad, factorVolumen);
  ::Serializa(flujo, pose.lugar);
  flujo.Nombre(representacion);
  nodos.resize(flujo.Cuenta(nodos.size()));
  for (NodoPuntos& n : nodos) {
    flujo.Campos(n.posicion, n.angulo, n.escenario, n.deCambio, n.dePaso, n.acceso, n.anguloAcceso,
                 n.sesgoDibujo, n.factorVolumen, n.visible);
    flujo.Nombre(n.representacion);
  }
  if (!GetNodo(actual) || !GetNodo(objetivo) || !GetNodo(salida) || (viajando && actual == objetivo))
    flujo.Falla("a lift at a node that there isn't");
  if (!std::ranges::all_of(nodos, [](const NodoPuntos& n) { return mundo->GetEscenario(n.escenario); }))
    flujo.Falla("a lift that stops in no scenario");
}

const NodoPuntos* MotorPuntos::GetNodo(int indice) const {
  return indice >= 0 && indice < GetNumeroPisos() ? &Nodo(indice) : nullptr;
}

// --- Orders ---

void MotorPuntos::SubeAPiso(int indice) {
  if (desactivado) return;
  if (!GetNodo(indice) || indice == actual) {
    Para();
    if (indice != actual) estado = EstadoMotor::Fallo;
  } else if (!viajando) {
    salida = actual;
    objetivo = indice;
    viajando = true;
  }
}

void MotorPuntos::Para() {
  viajando = false;
  crucero = 0;
  velocidad = {};
  estado = EstadoMotor::Hecho;
}

void MotorPuntos::Desactiva() {
  Para();
  desactivado = true;
}

void MotorPuntos::SetFactorVelocidad(float v) {
  if (!desactivado) crucero = std::min(std::max(v, -velocidadMaxima), velocidadMaxima);
}

float MotorPuntos::GetVelocidad() const { return Longitud(velocidad); }

Punto2 MotorPuntos::GetVectorAvance() const { return geometria::Direccion(dueno->GetAngulo()) * crucero; }

// --- The step ---

void MotorPuntos::Actualiza() {
  if (viajando) Viaja();
  Motor::Actualiza();
}

// Takes a step towards the next point. When somebody is in its way it waits, and tries again.
void MotorPuntos::Viaja() {
  const int32_t sentido = objetivo > actual ? 1 : -1;
  const NodoPuntos& siguiente = Nodo(actual + sentido);
  SetFactorVelocidad(kVelocidadAscensor * static_cast<float>(sentido));
  dueno->SetAnguloMarcado(Nodo(actual).angulo);

  const auto& [desde, sector] = dueno->GetLugar();
  const Vector3 falta = siguiente.posicion - desde,
                paso = mates::VectorUnitario(falta) * (FactorArranque(actual + sentido) * std::abs(crucero));
  const bool salta = siguiente.escenario != Nodo(actual).escenario;
  const bool llega = salta || LongitudCuadrada(falta) <= LongitudCuadrada(paso) ||
                     (actual + sentido == objetivo && LongitudCuadrada(falta - paso) < 4);
  pose = {dueno->GetAngulo(), 0, LugarDeNodo(siguiente), EnPlanta(paso)};
  if (!llega)
    pose.lugar = {
        desde + paso,
        sector ? sector->escenario->GetSectorDestino3D(EnPlanta(desde), desde + paso, sector) : nullptr};
  NuevaConsultaColision();
  if (!PoseValida(pose) || (!salta && ChocaConAlguien(pose))) return;
  AplicaPosicion(pose);
  if (!llega) return;

  actual += sentido;
  PonEnNodo();
  TomaAspecto();
  dueno->SetVisible(Nodo(actual).visible);
  if (actual == objetivo) Para();
}

// It sets off and arrives slowly, over a height of 100.
float MotorPuntos::FactorArranque(int32_t siguiente) const {
  const auto desnivel = [&](int32_t nodo) {
    return std::abs(Nodo(nodo).posicion.z - dueno->GetPosicion().z);
  };
  for (const int32_t nodo :
       {siguiente == objetivo ? objetivo : -1, std::abs(actual - salida) <= 1 ? salida : -1})
    if (nodo >= 0 && desnivel(nodo) <= 100) return 0.03f + 0.009699321f * desnivel(nodo);
  return 1;
}

void MotorPuntos::PonEnNodo() {
  const NodoPuntos& nodo = Nodo(actual);
  pose.angulo = nodo.angulo;
  pose.lugar = LugarDeNodo(nodo);
  dueno->SetAnguloMarcado(nodo.angulo);
  dueno->Coloca(nodo.escenario, pose.lugar);
}

void MotorPuntos::TomaAspecto() {
  const NodoPuntos& nodo = Nodo(actual);
  if (!dueno->animador) return;
  if (nodo.representacion != representacion) {
    representacion = nodo.representacion;
    if (representacion != kSinNombreDeNodo) dueno->CambiaRepresentacion(representacion);
    if (nodo.factorVolumen > 0) {
      EscalaVolumen(dueno->animador->GetItem().plano, nodo.factorVolumen / factorVolumen);
      factorVolumen = nodo.factorVolumen;
    }
  }
  dueno->animador->GetItem().alejado = nodo.sesgoDibujo;
}

void MotorPuntos::AplicaPosicion(const PoseMotor& p) {
  velocidad = p.velocidad;
  dueno->Coloca(p.lugar.sector ? p.lugar.sector->escenario->indice : dueno->GetEscenario(), p.lugar);
}

// --- What is in the way ---

bool MotorPuntos::ChocaConBicho(const PoseMotor& p, const Bicho& otro) const {
  return ChocaConForma(p, otro, otro.GetPosicion(), otro.GetAngulo());
}

bool MotorPuntos::ChocaConForma(const PoseMotor& p, const Bicho& otro, const Vector3& donde, Angulo a) const {
  return dueno->forma && otro.forma && otro.GetSector() && otro.GetEscenario() == dueno->GetEscenario() &&
         ChocanFormas(*dueno->forma, {p.lugar.punto, p.angulo}, *otro.forma, {donde, a});
}

bool MotorPuntos::FormaCabe(const FormaSimple& forma, const PosicionMundo& lugar, Angulo a) const {
  return lugar.sector && SectoresBajoForma(forma, lugar, a, filtroSector, kCualquierEscalon, false);
}

bool MotorPuntos::PuedeEntrarEnSector(const BordeSector& borde) const {
  return borde.vecino && pose.lugar.sector &&
         Escenario::PasoRectoPosible(pose.lugar.sector->centro, borde.vecino->centro, pose.lugar.sector,
                                     {kCualquierEscalon, kCualquierEscalon});
}

Sector* NodoPuntos::SueloDeAcceso() const {
  return mundo->GetEscenario(escenario)->GetSectorBajoPunto(acceso);
}

const NodoPuntos* ParadaDeAscensor(const Bicho& ascensor) {
  const auto* motor = dynamic_cast<const MotorPuntos*>(ascensor.motor.get());
  const NodoPuntos* nodo = motor && !motor->EnMovimientoLibre()
                               ? motor->GetNodo(static_cast<int>(motor->GetAlturaPiso()))
                               : nullptr;
  return nodo && !nodo->dePaso ? nodo : nullptr;
}
