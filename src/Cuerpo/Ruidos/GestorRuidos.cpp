#include "Cuerpo/Ruidos/GestorRuidos.h"

#include <algorithm>
#include <array>

#include "Base/utils/FlujoMemoria.h"
#include "Base/utils/ParametrosGlobales.h"
#include "Cuerpo/Escena/GestorEscenarios.h"
#include "Mision/Intendencia/ReglasMision.h"
#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Bicho/Referencias.h"
#include "Mundo/Mundo.h"
#include "Mundo/Suelo/Escenario.h"

namespace {

using enum CategoriaRuido;

struct FilaRuido {
  TipoRuido tipo;
  CategoriaRuido categoria;
  float radio;
  int32_t duracion;
  bool visible;
};

constexpr int32_t kUno = 1, kSigue = EventoRuido::kContinuo;
constexpr bool kAnillo = true, kOculto = false;

constexpr auto kTablaRuidos = std::to_array<FilaRuido>({
#define RUIDO(letras, ...) {TipoRuido::letras, __VA_ARGS__},
#include "Mundo/Bicho/TiposRuido.inc"
#undef RUIDO
});

constexpr int32_t kTicksFinal = 11;
constexpr size_t kBytesRuido = 40;  // the least that a saved one takes

size_t IndiceTipo(TipoRuido tipo) {  // the table's size for none
  return static_cast<size_t>(std::ranges::find(kTablaRuidos, tipo, &FilaRuido::tipo) - kTablaRuidos.begin());
}

bool Resuena(CategoriaRuido c) { return c == Disparo || c == ArmaPesada || c == Fogueo || c == Alarma; }

void SerializaLista(FlujoMemoria& flujo, GestorRuidos::Lista& lista) {
  lista.resize(flujo.Cuenta(lista.size(), kBytesRuido));
  for (auto& r : lista) {
    if (!r) r = std::make_unique<EventoRuido>();
    flujo.Campos(r->id, r->tipo, r->categoria, r->radio, r->radio2, r->duracion, r->terminado, r->visible,
                 r->cuentaFinal);
    Serializa(flujo, r->lugar);
    SerializaRef(flujo, r->emisor);
    if (r->categoria < Ninguna || r->categoria > PasosPerro || r->duracion < kSigue || r->cuentaFinal < 0 ||
        !(r->radio >= 0 && r->radio <= 1e8f))
      flujo.Falla("holds a noise that can't be");
  }
}

}  // namespace

int32_t EventoRuido::GetEscenario() const { return lugar.sector ? lugar.sector->escenario->indice : -1; }

void SerializaRef(FlujoMemoria& flujo, Ref<EventoRuido>& ruido) {
  int32_t id = ruido ? ruido->id : -1;
  flujo.Campo(id);
  if (!flujo.Guarda()) ruido = id >= 0 ? mundo->Ruidos().BuscaRuido(id) : nullptr;
}

GestorRuidos::GestorRuidos() {
  for (const FilaRuido& fila : kTablaRuidos) radios.push_back(fila.radio);
  if (parametrosGlobales)
    for (const auto& [tipo, radio] : parametrosGlobales->infoRadio) SetRadio(TipoRuido{tipo}, radio);
}

EventoRuido& GestorRuidos::Crea(CategoriaRuido categoria, float radio, const PosicionMundo& lugar,
                                Bicho* emisor, int32_t duracion) {
  EventoRuido& ruido = *nuevos.emplace_back(std::make_unique<EventoRuido>());
  ruido.id = siguienteId;
  siguienteId = siguienteId == INT32_MAX ? 0 : siguienteId + 1;
  ruido.categoria = categoria;
  ruido.radio = radio;
  ruido.radio2 = radio * radio;
  ruido.lugar = lugar;
  ruido.emisor = emisor;
  ruido.duracion = duracion;
  return ruido;
}

EventoRuido* GestorRuidos::CreaDeTipo(TipoRuido tipo, const PosicionMundo& lugar, Bicho* emisor,
                                      bool soloContinuo) {
  const size_t i = IndiceTipo(tipo);
  if (i == kTablaRuidos.size() || !lugar.sector) return nullptr;
  const FilaRuido& fila = kTablaRuidos[i];
  if (soloContinuo && fila.duracion != kSigue) return nullptr;
  EventoRuido& ruido = Crea(fila.categoria, radios[i], lugar, emisor, fila.duracion);
  ruido.tipo = tipo;
  ruido.visible = fila.visible;
  return &ruido;
}

bool GestorRuidos::EmiteRuido(TipoRuido tipo, const PosicionMundo& lugar, Bicho* emisor) {
  const EventoRuido* ruido = CreaDeTipo(tipo, lugar, emisor, false);
  if (ruido) Propaga(*ruido);
  return ruido;
}

bool GestorRuidos::EmiteRuidoDirecto(CategoriaRuido categoria, float radio, const PosicionMundo& lugar,
                                     Bicho* emisor, int32_t duracion) {
  if (lugar.sector) Propaga(Crea(categoria, radio, lugar, emisor, duracion));
  return lugar.sector;
}

EventoRuido* GestorRuidos::IniciaRuidoContinuo(TipoRuido tipo, const PosicionMundo& lugar, Bicho* emisor) {
  return CreaDeTipo(tipo, lugar, emisor, true);
}

EventoRuido* GestorRuidos::IniciaRuidoContinuoDirecto(CategoriaRuido categoria, float radio,
                                                      const PosicionMundo& lugar, Bicho* emisor) {
  return lugar.sector ? &Crea(categoria, radio, lugar, emisor, kSigue) : nullptr;
}

// The mission's rules hear of it. Shots and alarms are also heard in the scenarios that resound with theirs.
void GestorRuidos::Propaga(const EventoRuido& ruido) {
  mundo->Reglas().RuidoOido(ruido);
  const EscenarioGrafico* origen = mundo->Graficos().GetEscenarioGrafico(ruido.GetEscenario());
  if (!origen || !Resuena(ruido.categoria)) return;
  for (const int indice : origen->resonantes) {
    Escenario* escenario = mundo->GetEscenario(indice);
    if (!escenario || escenario->Sectores().empty()) continue;
    Sector& sector = escenario->Sectores().front();
    CopiaComoGlobal(ruido, {sector.centro, &sector});
  }
}

void GestorRuidos::CopiaComoGlobal(const EventoRuido& ruido, const PosicionMundo& lugar) {
  EventoRuido& copia = Crea(ruido.categoria, ruido.radio, lugar, ruido.emisor, ruido.duracion);
  copia.tipo = ruido.tipo;
  copia.radio2 = EventoRuido::kRadio2Global;
  mundo->Reglas().RuidoOido(copia);
}

bool GestorRuidos::TerminaRuido(EventoRuido* ruido) {
  const auto es = [ruido](const auto& otro) { return otro.get() == ruido; };
  if (std::ranges::none_of(vivos, es) && std::ranges::none_of(nuevos, es)) return false;
  ruido->terminado = true;
  return true;
}

bool GestorRuidos::SetRadio(TipoRuido tipo, float radio) {
  const size_t i = IndiceTipo(tipo);
  if (i < radios.size()) radios[i] = radio;
  return i < radios.size();
}

float GestorRuidos::GetRadio(TipoRuido tipo) const {
  const size_t i = IndiceTipo(tipo);
  return i < radios.size() ? radios[i] : -1;
}

void GestorRuidos::Actualiza() {
  std::erase_if(terminados, [](const auto& ruido) { return ruido->cuentaFinal >= kTicksFinal; });
  for (const auto& ruido : terminados) ++ruido->cuentaFinal;

  for (auto& ruido : nuevos) (ruido->terminado ? terminados : vivos).push_back(std::move(ruido));
  nuevos.clear();

  for (auto& ruido : vivos) {
    if (ruido->duracion == 0 || ruido->terminado)
      terminados.push_back(std::move(ruido));
    else if (ruido->duracion != kSigue)
      --ruido->duracion;
  }
  std::erase(vivos, nullptr);
  presencia.Actualiza(vivos);
}

EventoRuido* GestorRuidos::BuscaRuido(int32_t id) const {
  for (const Lista* lista : {&vivos, &nuevos, &terminados})
    for (const auto& ruido : *lista)
      if (ruido->id == id) return ruido.get();
  return nullptr;
}

void GestorRuidos::Serializa(FlujoMemoria& flujo) {
  flujo.Elemento("noises");
  for (Lista* lista : {&vivos, &nuevos, &terminados}) SerializaLista(flujo, *lista);
  flujo.Campo(siguienteId);
  for (float& radio : radios) flujo.Campo(radio);
  if (!flujo.Guarda()) presencia.Actualiza(vivos);
}
