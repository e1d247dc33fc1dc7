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

struct TipoRuido {
  uint32_t identificador;
  CategoriaRuido categoria;
  float radio;
  int32_t duracion;
  bool visible;
};

constexpr int32_t kUno = 1, kSigue = EventoRuido::kContinuo;
constexpr bool kAnillo = true, kOculto = false;

constexpr auto kTablaRuidos = std::to_array<TipoRuido>({
    {Id4("REAC"), Ninguna, 1e8f, kSigue, kOculto},   {Id4("DECO"), Senuelo, 250, kSigue, kAnillo},
    {Id4("VMUE"), VozMuerte, 250, kUno, kOculto},    {Id4("VVEH"), Ninguna, 600, kSigue, kOculto},
    {Id4("PING"), Rebote, 80, kUno, kOculto},        {Id4("MATA"), Ninguna, 80, kUno, kOculto},
    {Id4("ALTO"), Alto, 80, kUno, kOculto},          {Id4("ALAR"), Alarma, 800, kUno, kOculto},
    {Id4("DISP"), Disparo, 600, kUno, kOculto},      {Id4("PIST"), Disparo, 600, kUno, kOculto},
    {Id4("TANK"), ArmaPesada, 1600, kUno, kOculto},  {Id4("CANI"), ArmaPesada, 800, kUno, kOculto},
    {Id4("METE"), ArmaPesada, 800, kUno, kOculto},   {Id4("METP"), ArmaPesada, 800, kUno, kOculto},
    {Id4("FOGU"), Fogueo, 600, kUno, kOculto},       {Id4("CACU"), CaidaCuerpo, 100, kUno, kAnillo},
    {Id4("EXPL"), Explosion, 600, kUno, kOculto},    {Id4("SAHI"), Sospechoso, 150, kUno, kAnillo},
    {Id4("AN10"), Sospechoso, 100, kSigue, kAnillo}, {Id4("AN20"), Sospechoso, 125, kSigue, kAnillo},
    {Id4("AN30"), Sospechoso, 150, kSigue, kAnillo}, {Id4("NA10"), Sospechoso, 100, kSigue, kAnillo},
    {Id4("NA20"), Sospechoso, 125, kSigue, kAnillo}, {Id4("NA30"), Sospechoso, 150, kSigue, kAnillo},
    {Id4("AR10"), Sospechoso, 75, kSigue, kAnillo},  {Id4("CHP1"), Sospechoso, 180, kUno, kAnillo},
    {Id4("CHP2"), Sospechoso, 270, kUno, kAnillo},   {Id4("PUNE"), GolpesPared, 100, kUno, kAnillo},
    {Id4("PER2"), Ladrido, 800, kUno, kOculto},      {Id4("ARPN"), Sospechoso, 100, kUno, kOculto},
    {Id4("CAAL"), Sospechoso, 100, kUno, kAnillo},   {Id4("CAAG"), Sospechoso, 100, kUno, kAnillo},
    {Id4("ATNT"), Sospechoso, 60, kUno, kAnillo},    {Id4("PNGN"), Sospechoso, 250, kUno, kOculto},
    {Id4("MORS"), Sospechoso, 250, kUno, kOculto},   {Id4("PCHU"), Chusma, 600, kSigue, kOculto},
    {Id4("RATA"), Sospechoso, 250, kSigue, kAnillo}, {Id4("CANE"), Sospechoso, 250, kSigue, kAnillo},
    {Id4("PUFU"), GolpesPared, 200, kUno, kAnillo},  {Id4("SQPL"), Sospechoso, 150, kSigue, kOculto},
    {Id4("DPIN"), Sospechoso, 150, kUno, kAnillo},   {Id4("DPDE"), Sospechoso, 200, kUno, kAnillo},
    {Id4("ROBL"), Sospechoso, 250, kSigue, kAnillo}, {Id4("PUAL"), Alarma, 800, kSigue, kOculto},
    {Id4("PAPE"), PasosPerro, 125, kSigue, kAnillo},
});
static_assert(kTablaRuidos.size() == 45);

constexpr int32_t kTicksFinal = 11;
constexpr size_t kBytesRuido = 40;  // the least that a saved one takes

size_t IndiceTipo(uint32_t tipo) {  // the table's size for none
  return static_cast<size_t>(std::ranges::find(kTablaRuidos, tipo, &TipoRuido::identificador) -
                             kTablaRuidos.begin());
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
  for (const TipoRuido& tipo : kTablaRuidos) radios.push_back(tipo.radio);
  if (parametrosGlobales)
    for (const auto& [tipo, radio] : parametrosGlobales->infoRadio) SetRadio(tipo, radio);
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

EventoRuido* GestorRuidos::CreaDeTipo(uint32_t tipo, const PosicionMundo& lugar, Bicho* emisor,
                                      bool soloContinuo) {
  const size_t i = IndiceTipo(tipo);
  if (i == kTablaRuidos.size() || !lugar.sector) return nullptr;
  const TipoRuido& fila = kTablaRuidos[i];
  if (soloContinuo && fila.duracion != kSigue) return nullptr;
  EventoRuido& ruido = Crea(fila.categoria, radios[i], lugar, emisor, fila.duracion);
  ruido.tipo = tipo;
  ruido.visible = fila.visible;
  return &ruido;
}

bool GestorRuidos::EmiteRuido(uint32_t tipo, const PosicionMundo& lugar, Bicho* emisor) {
  const EventoRuido* ruido = CreaDeTipo(tipo, lugar, emisor, false);
  if (ruido) Propaga(*ruido);
  return ruido;
}

bool GestorRuidos::EmiteRuidoDirecto(CategoriaRuido categoria, float radio, const PosicionMundo& lugar,
                                     Bicho* emisor, int32_t duracion) {
  if (lugar.sector) Propaga(Crea(categoria, radio, lugar, emisor, duracion));
  return lugar.sector;
}

EventoRuido* GestorRuidos::IniciaRuidoContinuo(uint32_t tipo, const PosicionMundo& lugar, Bicho* emisor) {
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

bool GestorRuidos::SetRadio(uint32_t tipo, float radio) {
  const size_t i = IndiceTipo(tipo);
  if (i < radios.size()) radios[i] = radio;
  return i < radios.size();
}

float GestorRuidos::GetRadio(uint32_t tipo) const {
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
