#include "Cuerpo/Ruidos/GestorSndFis.h"

#include <algorithm>
#include <utility>

#include "Base/utils/Configuracion.h"
#include "Base/utils/FlujoMemoria.h"
#include "Cuerpo/Escena/GestorEscenarios.h"
#include "Cuerpo/Ruidos/TablaSonidosFisicos.h"
#include "Medios/Sonido/GestorDatosSonido.h"
#include "Medios/Sonido/GestorSonidosStatic.h"

namespace {

constexpr float kVolumenMinimo = 0.1f;  // of a sound that ends by itself
constexpr uint32_t kEsLocal = 0x80000000;
constexpr size_t kBytesEmision = 32, kBytesPunto = 12;

uint32_t Siguiente(uint32_t& ultimo) { return ultimo = ultimo % (kEsLocal - 1) + 1; }

}  // namespace

GestorSndFis::~GestorSndFis() {
  if (!Suena()) return;
  gestorSonidosStatic->ParaYDescartaTodo();
  gestorDatosSonido->DescargaTodo();
}

bool GestorSndFis::Suena() const { return empezado && gestorSonidosStatic; }

// --- How loud, and from where ---

// What goes on in a scenario that is seen through another one is heard by that one's viewer.
const OyenteSonido* GestorSndFis::OyenteDe(int32_t escenario) const {
  const EscenarioGrafico* grafico =
      gestorEscenarios ? gestorEscenarios->GetEscenarioGrafico(escenario) : nullptr;
  const int32_t padre = grafico ? grafico->escenarioPadre : -1;
  for (const OyenteSonido& oyente : oyentes)
    if (oyente.escenario >= 0 && (oyente.escenario == escenario || oyente.escenario == padre)) return &oyente;
  return nullptr;
}

AjustesSonido GestorSndFis::Ajustes(const EmisionSonido& e, std::span<const Vector3> puntos) const {
  const OyenteSonido* const oyente = OyenteDe(e.escenario);
  OyenteSonido::Oido oido;
  if (puntos.empty())
    oido = {e.escenario == -1 ? 1 : oyente ? oyente->FactorVolumen() : 0, e.pan};
  else if (oyente)
    oido = oyente->Oye(puntos);
  const float efectos = configuracion ? configuracion->volEfectosJuego : 1;
  return {e.categoria, e.manejador != 0, oido.volumen * efectos * e.volumen, oido.pan, e.frecuencia};
}

bool GestorSndFis::PuedeEmpezar(TipoSonido tipo) {
  const TipoSonidoFisico* const fila = BuscaTipoSonido(tipo);
  if (!fila) return false;
  const uint32_t ahora = reloj();
  if (const auto otro = sonando.find(tipo); otro != sonando.end())
    if (!fila->repetible || ahora - otro->second < fila->intervalo) return false;
  sonando[tipo] = ahora;
  return true;
}

// --- Sounds that end by themselves ---

uint32_t GestorSndFis::LanzaUnaVez(const EmisionSonido& e, std::span<const Vector3> puntos) {
  if (!Suena()) return 0;
  const AjustesSonido ajustes = Ajustes(e, puntos);
  if (!(ajustes.volumen >= kVolumenMinimo) || !PuedeEmpezar(e.tipo)) return 0;
  return gestorSonidosStatic->Reproduce(MuestraDe(e.tipo), ajustes);
}

uint32_t GestorSndFis::LanzaGlobal(TipoSonido tipo, int32_t escenario, float volumen, float pan,
                                   CategoriaSonido categoria) {
  return LanzaUnaVez({tipo, 0, categoria, escenario, volumen, pan, 1, {}}, {});
}

uint32_t GestorSndFis::LanzaPosicional(TipoSonido tipo, const Vector3& punto, int32_t escenario,
                                       float volumen, CategoriaSonido categoria) {
  return LanzaUnaVez({tipo, 0, categoria, escenario, volumen, 0, 1, {}}, {&punto, 1});
}

// --- Sounds that go on ---

uint32_t GestorSndFis::LanzaGlobalContinuo(TipoSonido tipo, int32_t escenario, float volumen, float pan,
                                           CategoriaSonido categoria, Dueno dueno) {
  return Anade({tipo, 0, categoria, escenario, volumen, pan, 1, {}}, dueno);
}

uint32_t GestorSndFis::LanzaEnLinea(TipoSonido tipo, std::span<const Vector3> puntos, int32_t escenario,
                                    float volumen, CategoriaSonido categoria, Dueno dueno) {
  if (puntos.empty()) return 0;
  return Anade({tipo, 0, categoria, escenario, volumen, 0, 1, {puntos.begin(), puntos.end()}}, dueno);
}

uint32_t GestorSndFis::Anade(EmisionSonido emision, Dueno dueno) {
  if (!BuscaTipoSonido(emision.tipo)) return 0;
  const bool local = dueno == Dueno::Local;
  emision.manejador = local ? Siguiente(ultimaLocal) | kEsLocal : Siguiente(ultimaEmision);
  Arranca(emision);
  return (local ? locales : emisiones).emplace_back(std::move(emision)).manejador;
}

// One whose kind may not start now is kept all the same, unheard: the world mustn't notice.
void GestorSndFis::Arranca(EmisionSonido& e) {
  if (!Suena() || !PuedeEmpezar(e.tipo)) return;
  e.manejadorEstatico = gestorSonidosStatic->Reproduce(MuestraDe(e.tipo), Ajustes(e, e.puntos));
  if (pausadoTodo) gestorSonidosStatic->Pausa(e.manejadorEstatico);
}

GestorSndFis::EmisionSonido* GestorSndFis::Busca(uint32_t manejador) {
  auto& lista = manejador & kEsLocal ? locales : emisiones;
  const auto e = std::ranges::find(lista, manejador, &EmisionSonido::manejador);
  return e == lista.end() ? nullptr : &*e;
}

std::vector<GestorSndFis::Lugar> GestorSndFis::ConLugar() const {
  std::vector<Lugar> todas;
  for (const auto* lista : {&emisiones, &locales})
    for (const EmisionSonido& e : *lista)
      if (!e.puntos.empty()) todas.push_back({e.tipo, e.escenario, e.puntos});
  return todas;
}

void GestorSndFis::Para(uint32_t manejador) {
  if (const EmisionSonido* e = Busca(manejador); e && e->manejadorEstatico && Suena()) {
    gestorSonidosStatic->Para(e->manejadorEstatico);
    sonando.erase(e->tipo);
  }
  std::erase_if(manejador & kEsLocal ? locales : emisiones,
                [manejador](const EmisionSonido& e) { return e.manejador == manejador; });
}

void GestorSndFis::SetVolumen(uint32_t manejador, float volumen) {
  EmisionSonido* const e = Busca(manejador);
  if (!e) return;
  e->volumen = volumen;
  if (Suena()) gestorSonidosStatic->SetVolumen(e->manejadorEstatico, Ajustes(*e, e->puntos).volumen);
}

void GestorSndFis::SetFrecuencia(uint32_t manejador, float factor) {
  EmisionSonido* const e = Busca(manejador);
  if (!e) return;
  e->frecuencia = factor;
  if (Suena()) gestorSonidosStatic->SetFrecuencia(e->manejadorEstatico, factor);
}

void GestorSndFis::MuevePosicional(uint32_t manejador, const Vector3& punto, int32_t escenario,
                                   float volumen) {
  EmisionSonido* const e = Busca(manejador);
  if (!e) return;
  e->escenario = escenario;
  e->volumen = volumen;
  if (e->puntos.size() == 1) e->puntos[0] = punto;
}

bool GestorSndFis::EstaSonando(uint32_t manejador) {
  const EmisionSonido* const e = Busca(manejador);
  return e && Suena() && gestorSonidosStatic->Existe(e->manejadorEstatico);
}

void GestorSndFis::PonPausa(bool si) {
  if (std::exchange(pausadoTodo, si) == si || !Suena()) return;
  for (const auto* lista : {&emisiones, &locales})
    for (const EmisionSonido& e : *lista) {
      if (si)
        gestorSonidosStatic->Pausa(e.manejadorEstatico);
      else
        gestorSonidosStatic->Reanuda(e.manejadorEstatico);
    }
}

// --- The mission's course ---

void GestorSndFis::CargaSonido(TipoSonido tipo) {
  if (!BuscaTipoSonido(tipo)) return;
  if (Suena())
    gestorDatosSonido->Precarga(MuestraDe(tipo));
  else if (std::ranges::find(porCargar, tipo) == porCargar.end())
    porCargar.push_back(tipo);
}

void GestorSndFis::Empieza() {
  empezado = true;
  for (const TipoSonido tipo : std::exchange(porCargar, {})) CargaSonido(tipo);
  for (auto* lista : {&emisiones, &locales})
    for (EmisionSonido& e : *lista) Arranca(e);
}

void GestorSndFis::OlvidaCallados() {
  std::erase_if(sonando,
                [](const auto& tipo) { return !gestorSonidosStatic->SuenaMuestra(MuestraDe(tipo.first)); });
}

void GestorSndFis::Recupera() {
  if (!Suena()) return;
  OlvidaCallados();
  for (auto* lista : {&emisiones, &locales})
    for (EmisionSonido& e : *lista)
      if (!gestorSonidosStatic->Existe(e.manejadorEstatico)) Arranca(e);
}

void GestorSndFis::Actualiza() {
  if (!empezado) Empieza();
  if (!Suena()) return;
  OlvidaCallados();
  for (const auto* lista : {&emisiones, &locales})
    for (const EmisionSonido& e : *lista) {
      const AjustesSonido ajustes = Ajustes(e, e.puntos);
      gestorSonidosStatic->SetPan(e.manejadorEstatico, ajustes.pan);
      gestorSonidosStatic->SetVolumen(e.manejadorEstatico, ajustes.volumen);
    }
}

void GestorSndFis::EmisionSonido::Serializa(FlujoMemoria& flujo) {
  flujo.Campos(tipo, manejador, categoria, escenario, volumen, pan, frecuencia);
  puntos.resize(flujo.Cuenta(puntos.size(), kBytesPunto));
  for (Vector3& punto : puntos) flujo.Campo(punto);
  if (categoria < CategoriaSonido::Indefinido || categoria > CategoriaSonido::Ambiente || !manejador ||
      manejador & kEsLocal)
    flujo.Falla("holds a sound that can't be");
}

void GestorSndFis::Serializa(FlujoMemoria& flujo) {
  flujo.Elemento("sounds");
  flujo.Etiqueta("GEST");
  flujo.Campo(ultimaEmision);
  emisiones.resize(flujo.Cuenta(emisiones.size(), kBytesEmision));
  for (EmisionSonido& e : emisiones) e.Serializa(flujo);
  flujo.Etiqueta("GEST");
}
