#include "Cuerpo/Motores/MotorAnimal.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "Base/utils/ElementoNotacion.h"
#include "Base/utils/Matematica.h"
#include "Base/utils/SerializaIndice.h"
#include "Cuerpo/Animadores/Animador.h"
#include "Cuerpo/Motores/Rumbos.h"
#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Suelo/Escenario.h"
#include "Mundo/Suelo/HuellaForma.h"

namespace {

constexpr float kEscalonAnimal = 10, kInerciaAnimal = 0.3f;
constexpr Escalones kEscalonesConJinete{15, 20};  // a rider leads it over more than it takes by itself
constexpr int32_t kRecorteNadando = 4;
constexpr int32_t kTicksTrasCruce = 17;
constexpr Angulo kHolguraRienda = mates::DeGrados(1.6), kGrupa = mates::kMediaVuelta;

bool SectorAptoAnfibio(const Sector& sector) {
  return sector.Es(Sector::kTransitable) && sector.suelo != TipoSuelo::Submarino &&
         !sector.Es(Sector::kSoloAgachado | Sector::kFueraMapa | Sector::kProximoIntransitable |
                    Sector::kSinVehiculos);
}

bool HayQueNadar(const Sector* sector) { return sector && sector->suelo == TipoSuelo::Agua; }

bool SectorAptoAnimal(const Sector& sector) { return SectorAptoAnfibio(sector) && !HayQueNadar(&sector); }

}  // namespace

MotorAnimal::MotorAnimal() : MotorRuedas({.filtro = SectorAptoAnimal, .aceleracion = 0.5f, .pasadas = 1}) {
  escalonMaximo = kEscalonAnimal;
  bajadaMaxima = 15;
}

bool MotorAnimal::LeerDefinicion(const ElementoNotacion& definicion, Bicho& bicho) {
  if (!MotorRuedas::LeerDefinicion(definicion, bicho)) return false;
  aceleracionAngular = mates::DeGrados(definicion.GetReal("ACELANGULAR", 0.8f));
  anfibio = definicion.GetBool("ANFIBIO");
  filtroSector = anfibio ? SectorAptoAnfibio : SectorAptoAnimal;
  return true;
}

void MotorAnimal::Serializa(FlujoMemoria& flujo) {
  MotorRuedas::Serializa(flujo);
  flujo.Campos(anfibio, velocidadAtras, retrocede, cruceHaciaAtras);
  SerializaIndice(flujo, ticksCruce, kTicksTrasCruce, "a time since an animal crossed the water line");
  if (!flujo.Guarda()) filtroSector = anfibio ? SectorAptoAnfibio : SectorAptoAnimal;
}

bool MotorAnimal::FormaCabe(const FormaSimple& forma, const PosicionMundo& lugar, Angulo a) const {
  return lugar.sector && SectoresBajoForma(forma, lugar, a, filtroSector, kEscalonAnimal, false);
}

// --- Orders ---

void MotorAnimal::SetFactorVelocidad(float v) {
  MotorVehiculo::SetFactorVelocidad(std::min(std::max(v, -GetVelocidadMaxima()), GetVelocidadMaxima()));
}

float MotorAnimal::GetFactorVelocidad() const {
  return modo != Modo::Control ? crucero : EnMovimientoLibre() ? VelocidadPedida(mandosPrevios.correr) : 0;
}

float MotorAnimal::VelocidadPedida(bool corriendo) const {
  return retrocede ? -velocidadAtras : marchas[corriendo ? 1 : 0];
}

void MotorAnimal::IrAPuntoDirecto(const PosicionMundo& punto) {
  if (!PonDestino(punto.punto, 2)) return;
  const Punto2 falta = HaciaDestino(dueno->GetPosicion());
  if (Alineados(geometria::Rumbo(falta), dueno->GetAngulo())) return CambiaModo(Modo::Recto);
  rumboObjetivo = geometria::Rumbo(falta);
  EmpiezaAVirar();
}

bool MotorAnimal::ActivaControlDirecto(const VelocidadesControl& velocidades) {
  if (!MotorVehiculo::ActivaControlDirecto(velocidades)) return false;
  velocidadAtras = velocidades.retroceso;
  return true;
}

void MotorAnimal::Arrea(bool haciaAtras) {
  if (!ObedeceMandos()) return;
  retrocede = haciaAtras;
  mandos.avance = true;
}

void MotorAnimal::Rienda(bool izquierda) {
  if (!ObedeceMandos()) return;
  mandos.giro = true;
  const Angulo tamano = geometria::Separacion(velocidadGiro, 0);
  velocidadGiro = izquierda ? tamano : -tamano;
}

// --- The step ---

void MotorAnimal::Actualiza() {
  const PosicionMundo antes = dueno->GetLugar();
  if (!SeMueve() && empujes > 0) CambiaModo(Modo::Empujado);
  if (SeMueve() && antes.sector) DaUnPaso();
  AnulaEmpuje();
  if (HayQueNadar(antes.sector) != HayQueNadar(dueno->GetSector())) AvisaDeOrilla(antes.punto);
  Motor::Actualiza();
}

void MotorAnimal::DaUnPaso() {
  EmpiezaPaso();
  if (ticksCruce > 0) --ticksCruce;
  NuevaConsultaColision();
  if (PoseValida(pose) && !ChocaConAlguien(pose) && CruzaOrilla()) return Acepta();
  if (ResuelveMovimiento(pose) && !ChocaConAlguien(pose) && CruzaOrilla()) {
    Acepta();
    return AplicaOrientacion(pose);
  }
  if (modo == Modo::Control)
    SeAtasca();
  else
    CambiaModo(Modo::Fallido);
}

void MotorAnimal::SeAtasca() {
  MotorVehiculo::SeAtasca();
  giro = 0;
}

bool MotorAnimal::CruzaOrilla() {
  const bool nadaba = dueno->estadoFisico == EstadoFisico::Nadando, nadara = HayQueNadar(pose.lugar.sector);
  if (!nadaba && dueno->estadoFisico != EstadoFisico::Andando) return false;
  if (nadaba == nadara) return true;
  if (ticksCruce > 0) return false;
  dueno->estadoFisico = nadara ? EstadoFisico::Nadando : EstadoFisico::Andando;
  dueno->SetModoRecorte(nadara ? kRecorteNadando : 0);
  ticksCruce = kTicksTrasCruce;
  cruceHaciaAtras = retrocede;
  return true;
}

void MotorAnimal::AvisaDeOrilla(const Vector3& desde) {
  if (!dueno->animador) return;
  const bool deFrente = ProductoEscalar(EnPlanta(dueno->GetPosicion() - desde), Adelante()) >= 0;
  if (HayQueNadar(dueno->GetSector()))
    dueno->animador->PideAvanceAnimal(deFrente ? AvanceAnimal::Nadar1 : AvanceAnimal::NadarHaciaAtras);
  else
    dueno->animador->PideAvanceAnimal(deFrente ? AvanceAnimal::Andar1 : AvanceAnimal::Retroceder);
}

void MotorAnimal::CalculaPose() {
  switch (modo) {
    case Modo::Control: return SigueLasRiendas();
    case Modo::Girando: return GiraParado();
    case Modo::Rodando: pose.anguloAvance = 0; return Anda({});
    default: return VaAlDestino();
  }
}

// A step too high for it leaves the pose without a sector.
void MotorAnimal::Anda(Punto2 deseada) {
  Desplaza(pose, deseada, kInerciaAnimal);
  const Escalones escalones =
      modo == Modo::Control ? kEscalonesConJinete : Escalones{escalonMaximo, bajadaMaxima};
  const PasoRecto paso =
      Escenario::PasoRectoPosible(dueno->GetPosicion(), pose.lugar.punto, dueno->GetSector(), escalones);
  if (paso) return;
  pose.lugar = paso.Lugar();
  if (modo == Modo::Control || !HaLlegado()) pose.lugar.sector = nullptr;
}

void MotorAnimal::VaAlDestino() {
  const auto& [desde, sector] = dueno->GetLugar();
  Anda(Adelante() * crucero);
  const bool sePasa =
      ProductoEscalar(EnPlanta(pose.lugar.punto - desde), HaciaDestino(pose.lugar.punto)) <= 0;
  if (sePasa && pose.lugar.sector && pose.lugar.sector != sector)
    pose.lugar = {destino,
                  sector->escenario->GetSectorAlFinalDeSegmento(EnPlanta(desde), EnPlanta(destino), sector)};
  if (modo == Modo::Virando)
    Vira(geometria::Rumbo(HaciaDestino(desde)) + (crucero > 0 ? 0 : kGrupa), GetVelocidad());
}

void MotorAnimal::SigueLasRiendas() {
  if (ticksCruce > 0 && retrocede != cruceHaciaAtras) return;
  pose.anguloAvance = mandos.giro && mandos.avance ? GiroHacia(velocidadGiro, kHolguraRienda)
                                                   : mates::DeUnidades(static_cast<int32_t>(giro) * 0.7);
  pose.angulo += retrocede ? -pose.anguloAvance : pose.anguloAvance;
  if (!mandos.avance) return Anda(pose.velocidad * 0.5f);
  const float pedida = VelocidadPedida(mandos.correr);
  Punto2 suma = Adelante() * pedida + velocidad;
  if (LongitudCuadrada(suma) > pedida * pedida) suma = mates::Unitario(suma) * std::abs(pedida);
  Anda(Adelante() * static_cast<float>(ProductoEscalar(suma, Adelante())));
}

// Here the turn of a step is its size, whichever the side.
void MotorAnimal::GiraParado() {
  giro = geometria::Separacion(giro, 0);
  pose.anguloAvance = GiroHacia(geometria::Separacion(velocidadGiro, 0), kHolguraRienda);
  pose.angulo = geometria::Acerca(pose.angulo, rumboObjetivo, pose.anguloAvance);
}
