#include "Cuerpo/Motores/MotorOrugas.h"

#include <algorithm>
#include <cmath>

#include "Base/utils/Distancia.h"
#include "Base/utils/ElementoNotacion.h"
#include "Base/utils/FlujoMemoria.h"
#include "Base/utils/Matematica.h"
#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Suelo/Geometria.h"
#include "Mundo/Suelo/Sector.h"

namespace {

constexpr float kInerciaOrugas = 0.6f;
constexpr Angulo kUnGrado = mates::DeGrados(1);

bool EsTierra(const Sector& sector) {
  return sector.suelo == TipoSuelo::Tierra || sector.suelo == TipoSuelo::Nieve;
}

Angulo Amortigua(Angulo giro) { return mates::DeUnidades(static_cast<int32_t>(giro) * 0.6); }

}  // namespace

bool SectorAptoOrugasAnfibio(const Sector& sector) {
  return sector.Es(Sector::kTransitable | Sector::kFarola) && sector.suelo <= TipoSuelo::Submarino &&
         !sector.Es(Sector::kFueraMapa | Sector::kProximoIntransitable | Sector::kSinVehiculos);
}

bool SectorAptoOrugas(const Sector& sector) { return SectorAptoOrugasAnfibio(sector) && EsTierra(sector); }

MotorOrugas::MotorOrugas() : MotorVehiculo({.filtro = SectorAptoOrugas, .aceleracion = 0.5f, .pasadas = 1}) {}

bool MotorOrugas::LeerDefinicion(const ElementoNotacion& definicion, Bicho& bicho) {
  atropellaSiempre = definicion.GetEntero("ATROPELLA_SIEMPRE") == 1;
  anfibio = definicion.GetEntero("ANFIBIO") == 1;
  if (anfibio) filtroSector = SectorAptoOrugasAnfibio;
  return MotorVehiculo::LeerDefinicion(definicion, bicho);
}

void MotorOrugas::Serializa(FlujoMemoria& flujo) {
  MotorVehiculo::Serializa(flujo);
  flujo.Campos(anfibio, marchaAtras, calado);
  if (anfibio) filtroSector = SectorAptoOrugasAnfibio;
}

void MotorOrugas::Actualiza() {
  const Vector3 antes = dueno->GetPosicion();
  if (empujes > 0) empuje = empuje * (1 / static_cast<float>(empujes));
  MotorVehiculo::Actualiza();
  if (anfibio && dueno->GetSector()) Hunde(Longitud(EnPlanta(dueno->GetPosicion() - antes)));
}

void MotorOrugas::Hunde(float recorrido) {
  constexpr float kPendiente = 0.87f, kCaladoMaximo = 43.5f;
  calado += (EsTierra(*dueno->GetSector()) ? -kPendiente : kPendiente) * recorrido;
  calado = std::clamp(calado, 0.0f, kCaladoMaximo);
  dueno->SetModoRecorte(mates::AEntero(calado));
  dueno->FijaPuntoInicioAnim(dueno->GetPosicion() - Vector3{0, 0, calado});
}

// --- Orders ---

void MotorOrugas::CambiaModo(Modo nuevo) {
  MotorVehiculo::CambiaModo(nuevo);
  if (nuevo == Modo::Recto) giro = pose.anguloAvance = 0;
}

void MotorOrugas::IrAPuntoDirecto(const PosicionMundo& punto) {
  constexpr float kCerca = 150;
  if (!PonDestino(punto.punto, kYaEsta)) return;
  const Punto2 hacia = HaciaDestino(dueno->GetPosicion());
  marchaAtras = geometria::Separacion(dueno->GetAngulo(), geometria::Rumbo(hacia)) > mates::DeGrados(90);
  if (!Encara()) CambiaModo(LongitudCuadrada(hacia) <= kCerca * kCerca ? Modo::Encarando : Modo::Virando);
  giro = 0;
}

void MotorOrugas::GiraHaciaAngulo(Angulo a) {
  marchaAtras = false;
  MotorVehiculo::GiraHaciaAngulo(a);
}

bool MotorOrugas::PuedeOcupar(PoseMotor& p) {
  PoseEmpujada(p);
  suavizado = true;
  return PoseValida(p) && (YaHaEmpujado() || !ChocaConAlguien(p));
}

// --- The step ---

void MotorOrugas::CalculaPose() {
  switch (modo) {
    case Modo::Rodando: Gira(Amortigua(pose.anguloAvance)); return Desplaza(pose, {}, kInerciaOrugas);
    case Modo::Virando:
      rumboObjetivo = geometria::Rumbo(HaciaDestino(dueno->GetPosicion()));
      PasoGiro();
      return PasoAvance();
    case Modo::Recto: return PasoAvance();
    case Modo::Control: return PasoControl();
    default: pose.velocidad = {}; return PasoGiro();
  }
}

void MotorOrugas::Gira(Angulo cuanto) {
  pose.anguloAvance = cuanto;
  pose.angulo = dueno->GetAngulo() + cuanto;
}

void MotorOrugas::PonSentidoGiro(bool izquierda) {
  const Angulo cuanto = geometria::Separacion(velocidadGiro, 0);
  velocidadGiro = izquierda ? cuanto : 0 - cuanto;
}

void MotorOrugas::PasoGiro() {
  const Angulo rumbo = rumboObjetivo + (marchaAtras ? mates::kMediaVuelta : 0);
  if (Alineados(rumbo, dueno->GetAngulo())) {
    pose.angulo = rumbo;
    pose.anguloAvance = 0;
    return;
  }
  const auto falta = static_cast<int32_t>(rumbo - dueno->GetAngulo());
  PonSentidoGiro(falta >= 0);
  const auto paso = static_cast<int32_t>(GiroHacia(velocidadGiro, kUnGrado));
  // A wide step would jump over the heading, and the vehicle swing to and fro for ever.
  const bool pasa = falta >= 0 ? paso > falta : paso < falta;
  Gira(static_cast<Angulo>(pasa ? falta : paso));
}

double MotorOrugas::CosenoDelDesvio() const {
  return ProductoEscalar(Adelante(), mates::Unitario(HaciaDestino(dueno->GetPosicion())));
}

// A wall has turned it aside: going straight on it would only creep, slower and slower.
bool MotorOrugas::PasaDeLado() const {
  constexpr double kDeLado = 0.25;
  return LongitudCuadrada(HaciaDestino(dueno->GetPosicion())) > kYaEsta * kYaEsta &&
         std::abs(CosenoDelDesvio()) < kDeLado;
}

void MotorOrugas::PasoAvance() {
  Desplaza(pose, Adelante() * (crucero * static_cast<float>(std::abs(CosenoDelDesvio()))), kInerciaOrugas);
}

void MotorOrugas::Aplica() {
  const bool alineado = Alineados(pose.angulo, rumboObjetivo);
  switch (modo) {
    case Modo::Rodando: return AplicaRodando();
    case Modo::Virando:
    case Modo::Recto:
      // What lies right abeam of it doesn't let it drive at first.
      if (HaLlegado() && (modo == Modo::Recto || pose.lugar.punto != dueno->GetPosicion()))
        CambiaModo(Modo::Llegado);
      else if (PasaDeLado())
        CambiaModo(Modo::Virando);
      else if (alineado)
        CambiaModo(Modo::Recto);
      break;
    case Modo::Encarando:
      if (alineado || pose.angulo == dueno->GetAngulo()) CambiaModo(Modo::Recto);
      break;
    case Modo::Girando:
      if (alineado) CambiaModo(Modo::Llegado);
      break;
    default: break;
  }
  AplicaPose();
}

// --- Direct control ---

void MotorOrugas::Palanca(bool izquierda) {
  if (!ObedeceMandos()) return;
  mandos.giro = true;
  const bool invertido = MarchaAtrasAlGirar() && (RetrocedeAhora() || RetrocediaAntes() || pestilloGiro);
  PonSentidoGiro(izquierda != invertido);
}

void MotorOrugas::PasoControl() {
  Gira(mandos.giro ? GiroHacia(velocidadGiro, kUnGrado) : Amortigua(pose.anguloAvance));
  Punto2 deseada = pose.velocidad * 0.5f;
  if (mandos.avance) {
    const float marcha = marchas[Marcha()];
    deseada = Adelante() * marcha + velocidad;
    if (LongitudCuadrada(deseada) > marcha * marcha) deseada = mates::Unitario(deseada) * std::abs(marcha);
    deseada = Adelante() * static_cast<float>(ProductoEscalar(deseada, Adelante()));  // tracks don't slide
  }
  Desplaza(pose, deseada, kInerciaOrugas);
}

void MotorOrugas::SeAtasca() {
  MotorVehiculo::SeAtasca();
  giro = 0;
}
