#include "Cuerpo/Escena/Huidas.h"

#include <algorithm>

#include "Base/utils/GeneradorAleatorio.h"
#include "Base/utils/Matematica.h"
#include "Base/utils/SerializaIndice.h"
#include "Base/utils/SerializaPartes.h"
#include "Cuerpo/Ruidos/Ruidos.h"
#include "Mundo/Bicho/EventosMision.h"
#include "Mundo/Bicho/NombresEvento.h"
#include "Mundo/Mundo.h"

namespace {

constexpr TipoSonido kArranque = TipoSonido::ARRH, kMotor = TipoSonido::LMPD;

using Contorno = std::array<Punto2, 4>;

std::unique_ptr<SpriteEscena> CreaSprite(int32_t escenario, std::string_view fichero,
                                         const Contorno& contorno, float altura, Angulo rumbo,
                                         ModoMezcla modo = kSolido) {
  auto sprite = std::make_unique<SpriteEscena>();
  if (!sprite->CreaPoligono(escenario, contorno, altura, fichero, modo)) return nullptr;
  sprite->PonAngulo(rumbo);
  return sprite;
}

}  // namespace

bool SecuenciaHuida::Helice::Acelera(int32_t escenario, float tope) {
  if (arrancada) {
    if (velocidad < tope) velocidad += 0.025f;
  } else if (retardo <= 1) {
    arrancada = true;
    LanzaSonidoFisico(kArranque, posicion, escenario);
  } else {
    --retardo;
  }
  return velocidad >= tope;
}

void SecuenciaHuida::Helice::Gira() const {
  if (sprite && velocidad > 0) sprite->Avanza(velocidad);
}

void SecuenciaHuida::Helice::Serializa(FlujoMemoria& flujo) {
  flujo.Campos(velocidad, retardo, arrancada, posicion);
  SerializaPresente(flujo, sprite);
}

bool SecuenciaHuida::Prepara() {
  escenario = mundo->IndiceEscenario("EXTERIOR");
  PrecargaSonidoFisico(kArranque);
  return activo = escenario >= 0;
}

void SecuenciaHuida::CreaHelices(std::span<Helice> helices, std::span<const Vector3> donde,
                                 std::string_view fichero, std::string_view semilla, Angulo rumbo) const {
  GeneradorAleatorio azar(semilla);
  for (size_t i = 0; Helice & helice : helices) {
    if (i == 0 || helices.front().sprite)  // a missing file is told once
      helice.sprite =
          CreaSprite(escenario, fichero, {{{-15, -65}, {0, -65}, {0, 65}, {-15, 65}}}, 125, rumbo);
    helice.retardo = 10 + azar.Hasta(141);
    helice.posicion = donde[i++];
    if (helice.sprite) helice.sprite->PonPosicion(helice.posicion);
  }
}

void SecuenciaHuida::SerializaComun(FlujoMemoria& flujo, std::span<Helice> helices) {
  ObjetoEspecial::Serializa(flujo);
  flujo.Campos(escenario, armado, cuentaAtras);
  SerializaIndice(flujo, estado, Estado::Hecho, "a stage of an escape");
  for (Helice& helice : helices) helice.Serializa(flujo);
}

// --- The seaplane ---

bool HuidaHidroavion::Inicia(int32_t ticksRetroceder) {
  cuentaAtras = ticksRetroceder;
  PrecargaSonidoFisico(kMotor);
  return Prepara();
}

void HuidaHidroavion::CreaSprites() {
  constexpr Contorno kCuerpo{{{-300, -40}, {500, -40}, {500, 40}, {-300, 40}}},
      kAla{{{0, -600}, {130, -600}, {130, -41}, {0, -41}}};
  constexpr std::array<Vector3, 4> kHelices{
      {{341, 2134, 87}, {447, 2030, 87}, {625, 1879, 87}, {746, 1794, 87}}};
  const Angulo rumbo = mates::AnguloDe(-208, -248);
  piezas = {CreaSprite(escenario, "HIDROAVION_AGUA.AN2", kCuerpo, 100, rumbo),
            CreaSprite(escenario, "HIDROAVION_AGUA_ALA.AN2", kAla, 100, rumbo),
            CreaSprite(escenario, "HIDROAVION_SOMBRA_AGUA.AN2", kCuerpo, 1, rumbo, kMitad)};
  if (piezas.back()) piezas.back()->PonCapa(kCapaSuelo);
  Coloca({});
  CreaHelices(helices, kHelices, "HIDROAVION_HELICE.AN2", "HUIDA_EN_HIDROAVION", rumbo);
}

void HuidaHidroavion::Coloca(const Vector3& avance) {
  posicion = posicion + avance;
  for (const auto& pieza : piezas)
    if (pieza) pieza->PonPosicion(posicion - Vector3{0, 0, pieza == piezas.back() ? 1.0f : 0.0f});
  for (Helice& helice : helices) {
    helice.posicion = helice.posicion + avance;
    if (helice.sprite) helice.sprite->PonPosicion(helice.posicion);
  }
}

// The engine follows the first propeller by a count of ticks: when a sound ends is each machine's own affair.
void HuidaHidroavion::Suena() {
  constexpr int32_t kTicksArranque = 75;
  if (sonidoMotor)
    MueveSonidoFisico(sonidoMotor, posicion, escenario);
  else if (ticksArrancado >= kTicksArranque)
    sonidoMotor = LanzaSonidoFisicoContinuo(kMotor, posicion, escenario);
  else if (std::ranges::any_of(helices, &Helice::arrancada))
    ++ticksArrancado;
}

void HuidaHidroavion::Actualiza() {
  if (!activo) return;
  if (estado == Estado::Esperando) {
    if (!armado) return;
    CreaSprites();
    estado = Estado::Arrancando;
    return;
  }
  if (estado == Estado::Arrancando) {
    bool listas = true;
    for (Helice& helice : helices) listas &= helice.Acelera(escenario, 4);
    if (listas) estado = Estado::EnMarcha;
  } else {
    aceleracion = std::min(aceleracion + 0.01f, 1.0f);
    Coloca(mates::VectorUnitario({208, 248, 0}) * (4 * aceleracion));
    if (cuentaAtras <= 1) {
      estado = Estado::Hecho;
      ParaSonidoFisico(sonidoMotor);
      LanzaEvento(kEventoAvionFuera);
      return;
    }
    --cuentaAtras;
  }
  Suena();
  for (const auto& pieza : std::span(piezas).first<2>())
    if (pieza) pieza->Avanza();
  for (const Helice& helice : helices) helice.Gira();
}

void HuidaHidroavion::Serializa(FlujoMemoria& flujo) {
  SerializaComun(flujo, helices);
  flujo.Campos(posicion, aceleracion, ticksArrancado, sonidoMotor);
  for (auto& pieza : piezas) SerializaPresente(flujo, pieza);
}

// --- The iced plane ---

void AvionetaHielo::Actualiza() {
  constexpr std::array<Vector3, 1> kHelice{{{-1968, 540, 99}}};
  if (!activo) return;
  if (estado == Estado::Esperando) {
    if (armado) {
      CreaHelices({&helice, 1}, kHelice, "HELICESAVIONHIELO.AN2", "HUIDA_EN_AVIONETA_HIELO",
                  mates::AnguloDe(176, -237));
      estado = Estado::Arrancando;
    }
  } else if (estado == Estado::Arrancando) {
    cuentaAtras = 100;
    if (helice.Acelera(escenario, 5)) estado = Estado::EnMarcha;
  } else if (cuentaAtras > 1) {
    --cuentaAtras;
  } else {
    estado = Estado::Hecho;
    LanzaEvento(kEventoAvionFuera);
  }
  helice.Gira();
}
