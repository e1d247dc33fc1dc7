#include "Mundo/Bicho/DummyBicho.h"

#include "Base/utils/Distancia.h"
#include "Base/utils/ElementoNotacion.h"
#include "Base/utils/FlujoMemoria.h"
#include "Cuerpo/Animadores/Animador.h"
#include "Cuerpo/Animadores/ModeloArticulado.h"
#include "Cuerpo/Animadores/SpriteEscena.h"
#include "Cuerpo/Sentidos/PercepcionMundo.h"
#include "Mundo/Bicho/Referencias.h"
#include "Mundo/Bicho/Registros.h"
#include "Mundo/Bicho/Transfer.h"
#include "Mundo/Geometria/VolumenesPlanos.h"
#include "Mundo/Geometria/VolumenesSolidos.h"
#include "Mundo/Mundo.h"
#include "Mundo/Suelo/Escenario.h"
#include "Mundo/Suelo/FormaSimple.h"

DummyBicho::DummyBicho(Bicho& de) : bicho(de) {}
DummyBicho::~DummyBicho() = default;

// --- Its data ---

bool DummyBicho::Lee(const ElementoNotacion& definicion) {
  ColocaEnLugar(bicho.GetLugar(), bicho.GetAngulo());
  if (const ElementoNotacion* grafico = definicion.GetHijo("ANIMADOR"); grafico && !LeeGrafico(*grafico))
    return false;
  Oculta();
  const ElementoNotacion* cuerpo = definicion.GetHijo("VOLCOLISION");
  if (!cuerpo) return true;
  if (cuerpo->NumHijos() < 2) return false;
  forma = RegistroFormas::CreaPorNombre(cuerpo->GetHijoPorIndice(0)->ComoTexto());
  return forma && forma->Lee(*cuerpo->GetHijoPorIndice(1));
}

bool DummyBicho::LeeGrafico(const ElementoNotacion& definicion) {
  if (definicion.NumHijos() < 2) return false;
  const std::string_view clase = definicion.GetHijoPorIndice(0)->ComoTexto();
  const ElementoNotacion& datos = *definicion.GetHijoPorIndice(1);
  if (clase == "Animador2d") {
    sprite = std::make_unique<SpriteEscena>();
    return sprite->Lee(bicho.GetEscenario(), datos);
  }
  animador = RegistroAnimadores::CreaPorNombre(clase);
  if (!animador) return false;
  animador->SetDueno(bicho);
  return animador->Inicializa(bicho.token, datos, bicho.GetEscenario());
}

void DummyBicho::Serializa(FlujoMemoria& flujo, Bicho& bicho) {
  const auto hay = [&flujo](const auto& parte) {
    bool presente = parte != nullptr;
    flujo.Campo(presente);
    return presente;
  };
  if (!hay(bicho.dummy)) return;
  if (!flujo.Guarda()) bicho.dummy = std::make_unique<DummyBicho>(bicho);
  DummyBicho& d = *bicho.dummy;
  ::Serializa(flujo, d.lugar);
  flujo.Campos(d.angulo, d.anguloExtra, d.activo, d.pintable, d.visible, d.iluminado);
  RegistroVolumenes::Serializa(flujo, d.zonaSeleccion);
  RegistroAnimadores::Serializa(flujo, d.animador, bicho);
  if (hay(d.sprite)) {
    if (!flujo.Guarda()) d.sprite = std::make_unique<SpriteEscena>();
    d.sprite->Serializa(flujo);
  }
  RegistroFormas::Serializa(flujo, d.forma);
}

void DummyBicho::RestauraTrasCarga() {
  if (animador) animador->RestauraTrasCarga();
}

// --- In the world ---

void DummyBicho::Activa() {
  if (!std::exchange(activo, true)) mundo->Percepcion().conDummy.emplace_back(&bicho);
}

void DummyBicho::Desactiva() {
  Oculta();
  activo = false;
  std::erase(mundo->Percepcion().conDummy, &bicho);
}

void DummyBicho::Actualiza() {
  if (LucesMundo::EsNocturno()) {
    const InfoLuz luz = mundo->Percepcion().luces.ZonaLuz(lugar.punto, GetEscenario());
    iluminado = luz.iluminado;
    if (iluminado && luz.luz) luz.luz->Anota(bicho, true);
    luz.Viste(animador.get(), sprite.get());
  }
  if (animador) animador->ActualizaGrafico(lugar.punto, angulo + anguloExtra);
  if (sprite) sprite->Avanza();
  ColocaGrafico();
}

int32_t DummyBicho::GetEscenario() const { return lugar.sector ? lugar.sector->escenario->indice : -1; }

// --- Its place ---

void DummyBicho::ColocaEnLugar(const PosicionMundo& donde, Angulo a) {
  lugar = donde;
  angulo = a;
  anguloExtra = 0;
  if (animador) animador->QuitaCuadrilatero();
}

void DummyBicho::ColocaEnVentana(const Transfer& ventana) {
  constexpr float kAltoAsomado = 22;
  ColocaEnLugar(ventana.lugar, ventana.angulo);
  PonPintable(lugar.sector && !ventana.Puede(Transfer::kNoDibujaDummys));
  if (animador && animador->GetEscenario() != GetEscenario()) {
    animador->SetRadioVolumen(Longitud(EnPlanta(ventana.marcoP2 - ventana.marcoP1)) / 2);
    animador->SetAlturaRecorte(kAltoAsomado);
  }
  if (animador && ventana.tieneMarco) {
    // The opening is seen from his side of the wall; its left corner comes first.
    Vector3 izquierda = ventana.marcoP1 - lugar.punto, derecha = ventana.marcoP2 - lugar.punto;
    if (ProductoCruz(EnPlanta(izquierda), EnPlanta(derecha)) > 0) std::swap(izquierda, derecha);
    animador->PonCuadrilatero(izquierda, derecha, ventana.alturaMarco);
  }
  ColocaGrafico();
  auto marco = std::make_unique<Mampara>();
  marco->Inicia(ventana.marcoP1, ventana.marcoP2, ventana.alturaMarco, false);
  marco->PonEscenario(GetEscenario());
  zonaSeleccion = std::move(marco);
}

void DummyBicho::ColocaEnPunto(const PosicionMundo& donde, Angulo a) {
  ColocaEnLugar(donde, a);
  Muestra();
  visible = true;
  if (animador && forma && animador->GetEscenario() != GetEscenario()) {
    animador->SetRadioVolumen(forma->RadioEnvolvente());
    animador->SetAlturaRecorte(forma->altura);
  }
  ColocaGrafico();
  zonaSeleccion.reset();
  if (!forma) return;
  auto cilindro = std::make_unique<VolumenCilindro>();
  cilindro->Inicia(forma->RadioEnvolvente(), forma->altura);
  cilindro->PonPosicion(lugar.punto, forma->altura);
  cilindro->PonEscenario(GetEscenario());
  zonaSeleccion = std::move(cilindro);
}

// --- What is drawn ---

void DummyBicho::PonPintable(bool si) {
  pintable = si;
  if (animador) animador->LiberaGraficos(si);
  if (sprite) sprite->PonVisible(si);
}

void DummyBicho::ColocaGrafico() {
  if (!pintable) return;
  if (animador) {
    animador->CambiaEscenario(GetEscenario(), lugar.sector);
    animador->ColocaModelo(lugar.punto, angulo + anguloExtra);
  }
  if (sprite) {
    sprite->PonPosicion(lugar.punto, GetEscenario());
    sprite->PonAngulo(angulo + anguloExtra);
  }
}

void DummyBicho::PonGiroCabeza(bool gira, Angulo giro) {
  if (ModeloArticulado* modelo = animador ? animador->GetModelo() : nullptr) modelo->SetGiroTorso(gira, giro);
}

bool ActivaDummyBicho(Bicho& bicho, const Bicho& ventana) {
  const Transfer* datos = ventana.Datos<Transfer>();
  if (!bicho.dummy || !datos) return false;
  bicho.dummy->ColocaEnVentana(*datos);
  bicho.dummy->Activa();
  return true;
}

void DesactivaDummyBicho(Bicho& bicho) {
  if (bicho.dummy) bicho.dummy->Desactiva();
}
