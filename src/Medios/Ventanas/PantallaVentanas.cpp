#include "Medios/Ventanas/PantallaVentanas.h"

#include <algorithm>
#include <utility>

#include "Base/Plataforma/Ventana.h"
#include "Medios/LibreriaGrafica/AreaDibujo.h"
#include "Medios/LibreriaGrafica/Fuente.h"

namespace {

constexpr int kFramesHastaAyuda = 20, kFramesAyuda = 5;

}  // namespace

void PantallaVentanas::SetRaiz(V_Ventana* nueva) {
  raiz = nueva;
  LiberaCaptura();
  bajoPuntero = nullptr;
  OlvidaAyuda();
}

void PantallaVentanas::OlvidaAyuda() {
  PonBajoPuntero(nullptr);  // which may show a help text of its own
  ayuda.clear();
  vidaAyuda = framesQuieto = 0;
}

void PantallaVentanas::Actualiza() {
  if (!captura) LiberaCaptura();  // its window may have ended
  if (raiz) raiz->Actualiza();
  if (vidaAyuda > 0 && --vidaAyuda == 0) ayuda.clear();
  if (++framesQuieto < kFramesHastaAyuda || !dentro || !raiz || captura) return;
  const PuntoEntero2 o = raiz->Origen();
  std::string texto = raiz->GetTextoAyuda(puntero.x - o.x, puntero.y - o.y);
  if (texto.empty()) return;
  ayuda = std::move(texto);
  vidaAyuda = kFramesAyuda;
}

void PantallaVentanas::Pinta(const AreaDibujo& area) {
  if (raiz) raiz->Pinta(area);
  if (manejador) manejador->Pinta(area);
  if (ayuda.empty() || !fuente || !(ayudaSiempre || (manejador && manejador->AyudaInmediata()))) return;
  // Below the pointer and wholly on the screen.
  const int ancho = fuente->AnchoTexto(ayuda) + 8, alto = fuente->AltoLinea() + 4;
  const Rect r{std::clamp(puntero.x, 0, std::max(0, area.Ancho() - ancho)),
               puntero.y + 20 + alto <= area.Alto() ? puntero.y + 20 : puntero.y - alto - 4, ancho, alto};
  area.RellenaRect(r, AreaDibujo::ColorRGB(24, 24, 20));
  area.Marco(r, AreaDibujo::ColorRGB(150, 140, 110));
  area.TextoFuente(*fuente, r.x + 4, r.y + 2, AreaDibujo::ColorRGB(240, 230, 200), ayuda);
}

V_Ventana* PantallaVentanas::MasHonda(int x, int y) const {
  V_Ventana* v = raiz;
  while (v) {
    x -= v->GetRect().x;
    y -= v->GetRect().y;
    V_Ventana* hija = v->HijaEnPunto(x, y);
    if (!hija) break;
    v = hija;
  }
  return v;
}

void PantallaVentanas::PonBajoPuntero(V_Ventana* ventana) {
  if (ventana == bajoPuntero) return;
  if (bajoPuntero) bajoPuntero->RatonSale();
  bajoPuntero = ventana;
  if (bajoPuntero) bajoPuntero->RatonEntra();
}

EventoInput PantallaVentanas::Para(const V_Ventana& ventana, const EventoInput& evento) const {
  EventoInput suyo = evento;
  const PuntoEntero2 o = ventana.Origen();
  suyo.x -= o.x;
  suyo.y -= o.y;
  return suyo;
}

void PantallaVentanas::ProcesaRaton(const EventoInput& evento) {
  puntero = {evento.x, evento.y};
  dentro = true;
  framesQuieto = manejador && manejador->AyudaInmediata() ? kFramesHastaAyuda - 1 : 0;
  if (manejador) {
    PonBajoPuntero(nullptr);
    return manejador->ProcesaRaton(MasHonda(evento.x, evento.y), evento);
  }
  if (!captura) RevisaRaton();
  if (V_Ventana* v = captura ? captura.Get() : raiz.Get()) v->ProcesaRaton(Para(*v, evento));
}

bool PantallaVentanas::ProcesaTecla(const EventoInput& evento) {
  if (manejador) return manejador->ProcesaTecla(evento);
  return raiz && raiz->ProcesaTecla(evento);
}

bool PantallaVentanas::ProcesaMando(const EventoInput& evento) {
  return !manejador && raiz && raiz->ProcesaMando(evento);
}

void PantallaVentanas::ApuntaA(PuntoEntero2 p) {
  puntero = p;
  dentro = true;
  RevisaRaton();
}

void PantallaVentanas::PunteroFuera() {
  dentro = false;
  if (!captura) PonBajoPuntero(nullptr);
}

void PantallaVentanas::Captura(V_Ventana& ventana) {
  captura = &ventana;
  if (!std::exchange(conRaton, true)) plataforma::Captura(true);
}

void PantallaVentanas::LiberaCaptura() {
  captura = nullptr;
  if (std::exchange(conRaton, false)) plataforma::Captura(false);
}

bool PantallaVentanas::AvisaPerdidaCaptura() {
  V_Ventana* tenia = captura;
  LiberaCaptura();
  return tenia && tenia->PierdeCaptura();
}

void PantallaVentanas::RevisaRaton() {
  if (!captura && !manejador) PonBajoPuntero(dentro ? MasHonda(puntero.x, puntero.y) : nullptr);
}

int PantallaVentanas::GetCursor() const {
  if (manejador) return manejador->GetCursor();
  V_Ventana* v = captura ? captura.Get() : raiz.Get();
  if (!v) return 0;
  const PuntoEntero2 o = v->Origen();
  return v->GetCursor(puntero.x - o.x, puntero.y - o.y);
}

V_Ventana* PantallaVentanas::VentanaDelCursor() const { return captura ? captura.Get() : bajoPuntero.Get(); }
