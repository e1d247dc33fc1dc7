#include "Cosas/Armas/MinaSubmarina.h"

#include "Base/utils/ElementoNotacion.h"
#include "Base/utils/Informe.h"
#include "Base/utils/SerializaPartes.h"
#include "Cosas/Armas/ArmasMundo.h"
#include "Cosas/Armas/ComporExplosivos.h"
#include "Cuerpo/Escena/GestorEscenarios.h"
#include "Cuerpo/Ruidos/Ruidos.h"
#include "Mundo/Bicho/DummyBicho.h"
#include "Mundo/Bicho/EventosMision.h"
#include "Mundo/Bicho/Impacto.h"
#include "Mundo/Bicho/Referencias.h"
#include "Mundo/Geometria/Lugares.h"
#include "Mundo/Mundo.h"
#include "Mundo/Suelo/Escenario.h"
#include "Mundo/Suelo/FormaSimple.h"
#include "Mundo/Suelo/HuellaForma.h"

namespace {

constexpr float kLlegada = 2;

Escenario* SuperficieSobre(const Bicho& bicho) {
  const EscenarioGrafico* grafico = mundo->Graficos().GetEscenarioGrafico(bicho.GetEscenario());
  return grafico ? mundo->GetEscenario(grafico->destinoSalidaBuceo) : nullptr;
}

bool Navegable(const Sector& sector) { return sector.Es(Sector::kTransitable) && sector.EsMojado(); }

}  // namespace

bool MinaSubmarinaIntacta(const Bicho& mina) {
  const auto* datos = mina.Datos<DatosMinaSubmarina>();
  return datos && !datos->desactivada && !datos->explotada;
}

// --- The mine ---

void ComporMinaSubmarina::LeeClaves(const ElementoNotacion& e) {
  evento = EventoDe(e.GetCadena("EVENTO_AL_DESACTIVAR"));
  if (const ElementoNotacion* pos = e.GetHijo("POSIRTRASDESACTIVAR")) destino = lugares::Lee(*pos);
}

bool ComporMinaSubmarina::AsignarDueno(Bicho& bicho) {
  if (SuperficieSobre(bicho)) return ComporObjeto::AsignarDueno(bicho);
  Informa(Gravedad::Error, "entity %s: an underwater mine needs a scenario with a surface above it",
          bicho.token.c_str());
  return false;
}

PosicionMundo ComporMinaSubmarina::EnSuperficie() const {
  const Escenario* superficie = SuperficieSobre(*dueno);
  const Punto2 p = EnPlanta(dueno->GetPosicion());
  Sector* sector = superficie ? superficie->GetSectorEnPuntoSinDoble(p) : nullptr;
  return sector ? PosicionMundo{sector->EnSuelo(p), sector} : PosicionMundo{};
}

void ComporMinaSubmarina::ColocaDummy() {
  if (const PosicionMundo arriba = EnSuperficie(); arriba.sector && dueno->dummy)
    dueno->dummy->ColocaEnPunto(arriba, dueno->GetAngulo());
}

void ComporMinaSubmarina::IniciarEnMundo() {
  if (dueno->dummy) dueno->dummy->Activa();
  ColocaDummy();
  mundo->RegistraBicho(*dueno, EJEC);
}

void ComporMinaSubmarina::Desaparece() {
  dueno->SetVisible(false);
  mundo->DesregistraBicho(*dueno, SELE);
  if (dueno->dummy) dueno->dummy->Desactiva();
}

void ComporMinaSubmarina::Desactiva() {
  datos.desactivada = true;
  LanzaEvento(evento);
  if (destino.sector && dueno->motor) {
    dueno->PonSecuenciaSprite("DESACTIVADA");
    dueno->motor->IrAPuntoConVelocidad(destino, 2);
    marchando = true;
  }
  cable = Anim2D::Crea({"CABLEMINA.AN2", 80, 80}, dueno->GetLugar(), dueno->GetAngulo());
}

void ComporMinaSubmarina::Explota() {
  datos.explotada = true;
  const PosicionMundo arriba = EnSuperficie();
  for (const PosicionMundo& lugar : {dueno->GetLugar(), arriba}) {
    mundo->Armas().CreaExplosion(lugar, TipoExplosion::MinaSubmarina, dueno);
    EfectoExplosionSuelo(lugar, EfectoExplosion::Granada);
  }
  if (arriba.sector) LanzaSonidoFisico(TipoSonido::EXB1, arriba.punto, arriba.sector->escenario->indice);
  Desaparece();
  LanzaEvento(evento);
}

void ComporMinaSubmarina::Actualizar() {
  if (cable) cable->Actualiza();
  if (marchando) {
    ColocaDummy();
    marchando = dueno->motor && dueno->motor->GetEstado() == EstadoMotor::EnMarcha;
    if (marchando) return;
    Desaparece();
    mundo->EliminaBicho(*dueno);
  } else if ((golpeada || tocada) && MinaSubmarinaIntacta(*dueno)) {
    Explota();
  }
}

void ComporMinaSubmarina::ProcesarMensaje(CodigoMensaje codigo, ParametroMensaje parametro) {
  using enum CodigoMensaje;
  Bicho* otro = parametro.Como<Bicho>();
  if (codigo == IMPACTO) golpeada |= GolpeDetona(*dueno, parametro, 0);
  if (codigo == ZONA_DISPARO_PISADA && otro) tocada = otro != buzo.Get() && otro->GetBando() != Bando::Aleman;
  if (codigo == DESACTIVA_EXPLOSIVO && MinaSubmarinaIntacta(*dueno)) Desactiva();
  if (codigo == EMPIEZA_MANEJO && !buzo) buzo = otro;
  if (codigo == TERMINA_MANEJO && buzo == otro) buzo = nullptr;
}

void ComporMinaSubmarina::SerializaCampos(FlujoMemoria& flujo) {
  SerializaRef(flujo, buzo);
  flujo.Campos(golpeada, tocada, evento, marchando, datos.desactivada, datos.explotada);
  ::Serializa(flujo, destino);
  SerializaPresente(flujo, cable);
}

// --- Its motor ---

MotorMina::MotorMina() {
  solido = true;
  escalonMaximo = 1e8f;
  bajadaMaxima = 0.9f;
  filtroSector = Navegable;
}

void MotorMina::IniciaEnMundo() {
  pose = {.angulo = dueno->GetAngulo(), .lugar = dueno->GetLugar(), .velocidad = {}};
  const bool flota = pose.lugar.sector && pose.lugar.sector->EsMojado();
  dueno->estadoFisico = flota ? EstadoFisico::Nadando : EstadoFisico::Andando;
}

void MotorMina::Acaba(EstadoMotor como) {
  if (desactivado) return;
  estado = como;
  pedida = 0;
  velocidad = {};
}

void MotorMina::Desactiva() {
  Para();
  desactivado = true;
}

void MotorMina::IrAPuntoConVelocidad(const PosicionMundo& punto, float rapidez) {
  if (desactivado || LongitudCuadrada(punto.punto - dueno->GetPosicion()) <= kLlegada * kLlegada)
    return Para();
  objetivo = punto.punto;
  pedida = rapidez;
  estado = EstadoMotor::EnMarcha;
}

void MotorMina::Deriva() {
  const PosicionMundo desde = dueno->GetLugar();
  if (!desde.sector) return Acaba(EstadoMotor::Fallo);
  velocidad = mates::VectorUnitario(objetivo - desde.punto) * (0.1f * pedida + 0.9f * Longitud(velocidad));
  const PasoRecto paso =
      Escenario::TrayectoLibreSobreSuelo(desde.punto, desde.punto + velocidad, desde.sector);
  const Vector3 hasta = paso ? desde.punto + velocidad : paso.parada;
  pose.lugar = {hasta, desde.sector->escenario->GetSectorAlFinalDeSegmento(EnPlanta(desde.punto),
                                                                           EnPlanta(hasta), desde.sector)};
  pose.velocidad = EnPlanta(velocidad);
  if (!PoseValida(pose)) return Acaba(EstadoMotor::Fallo);
  AplicaPosicion(pose);
  dueno->ColocaObjetoSecundario(pose.lugar.sector->EnSuelo(EnPlanta(hasta)));
  const Vector3 pasado = hasta - objetivo, andado = hasta - desde.punto;
  // A mine that goes straight up has no way on the ground by which to have passed its goal.
  const bool vertical = velocidad.x == 0 && velocidad.y == 0;
  const float delante = vertical ? pasado.z * andado.z : pasado.x * andado.x + pasado.y * andado.y;
  if (LongitudCuadrada(pasado) < kLlegada * kLlegada || delante >= 0) Para();
}

void MotorMina::Actualiza() {
  if (estado == EstadoMotor::EnMarcha) Deriva();
  Motor::Actualiza();
}

float MotorMina::GetVelocidad() const { return Longitud(EnPlanta(velocidad)); }

bool MotorMina::AtraviesaTransfer(const PosicionMundo& lugar, Angulo angulo, bool valida, int) {
  if (desactivado) return false;
  pose.lugar = lugar, pose.angulo = angulo;
  const bool cabe = !valida || PoseValida(pose);
  Acaba(cabe ? EstadoMotor::Hecho : EstadoMotor::Fallo);
  if (cabe) dueno->PonPosicion(lugar, angulo);
  return cabe;
}

bool MotorMina::PoseValida(const PoseMotor& otra) const {
  return otra.lugar.sector &&
         (dueno->forma ? FormaCabe(*dueno->forma, otra.lugar, otra.angulo) : Navegable(*otra.lugar.sector));
}

bool MotorMina::FormaCabe(const FormaSimple& forma, const PosicionMundo& lugar, Angulo angulo) const {
  return SectoresBajoForma(forma, lugar, angulo, Navegable, escalonMaximo, false);
}

bool MotorMina::ChocaConBicho(const PoseMotor& otra, const Bicho& otro) const {
  return ChocaConForma(otra, otro, otro.GetPosicion(), otro.GetAngulo());
}

bool MotorMina::ChocaConForma(const PoseMotor& otra, const Bicho& otro, const Vector3& punto,
                              Angulo angulo) const {
  return dueno->forma && otro.forma && otro.GetEscenario() == dueno->GetEscenario() &&
         ChocanFormas(*dueno->forma, {otra.lugar.punto, otra.angulo}, *otro.forma, {punto, angulo});
}

void MotorMina::AplicaPosicion(const PoseMotor& otra) {
  velocidad.x = otra.velocidad.x, velocidad.y = otra.velocidad.y;
  dueno->PonPosicion(otra.lugar, dueno->GetAngulo());
}

void MotorMina::Serializa(FlujoMemoria& flujo) {
  Motor::Serializa(flujo);
  flujo.Campos(objetivo, velocidad, pedida, desactivado, pose.angulo, pose.velocidad);
  ::Serializa(flujo, pose.lugar);
}
