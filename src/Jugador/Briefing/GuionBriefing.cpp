#include "Jugador/Briefing/GuionBriefing.h"

#include <utility>

#include "Base/utils/FlujoMemoria.h"
#include "Base/utils/GestorNotacion.h"
#include "Base/utils/Informe.h"
#include "Jugador/Interfaz/InterfazJuego.h"
#include "Jugador/Partida/Partida.h"
#include "Jugador/Partida/VentanasPartida.h"
#include "Medios/LibreriaGrafica/ReproductorVideo.h"
#include "Mision/Intendencia/LecturaReglas.h"

RetratosAnimados* GuionBriefing::Retratos() {
  VentanasPartida* const ventanas = partida ? partida->GetVentanas() : nullptr;
  return ventanas ? &ventanas->Interfaz().retratos : nullptr;
}

void OrdenFondo::Ejecuta() {
  guion.AnadeFondo(*this);
  Empieza();
}

GuionBriefing::GuionBriefing() = default;
GuionBriefing::~GuionBriefing() { ParaTodoFondo(); }

bool GuionBriefing::Carga(std::string_view nombre) {
  const std::string fichero = "DATA\\BRIEFING\\" + std::string(nombre);
  const auto arbol = gestorNotacion->CargaFichero(fichero);
  if (!arbol) Informa(Gravedad::Error, "%s: the briefing is missing or can't be read", fichero.c_str());
  return arbol && Lee(arbol->Raiz(), fichero);
}

// The labels first: a jump may lead ahead.
bool GuionBriefing::Lee(const ElementoNotacion& raiz, const std::string& fichero) {
  if (raiz.Tiene("EVENTO_AL_FINALIZAR")) eventoFinal = LeeEvento(raiz, "EVENTO_AL_FINALIZAR");
  std::vector<const ElementoNotacion*> lineas;
  for (const ElementoNotacion& linea : Elementos(raiz.GetHijo("LINEAS"))) {
    if (linea.Tiene("ETIQ"))
      etiquetas.push_back({linea.GetCadena("ETIQ"), static_cast<int32_t>(lineas.size())});
    else
      lineas.push_back(&linea);
  }
  for (Etiqueta& etiqueta : etiquetas)
    if (etiqueta.orden == std::ssize(lineas)) etiqueta.orden = -1;

  for (const ElementoNotacion* linea : lineas) {
    const std::string palabra(TextoEn(*linea, 0));
    const ElementoNotacion& argumentos = linea->NumHijos() > 1 ? *linea->GetHijoPorIndice(1) : *linea;
    auto orden = CompilarBriefing(*this, palabra, argumentos);
    if (!orden) {
      Informa(Gravedad::Error, "%s: \"%s\" is no command of a briefing", fichero.c_str(), palabra.c_str());
      return false;
    }
    orden->timer = argumentos.GetEntero("TIMER");
    ordenes.push_back(std::move(orden));
  }
  return true;
}

int32_t GuionBriefing::BuscaEtiqueta(std::string_view nombre) const {
  const Etiqueta* etiqueta = FilaEn(etiquetas, IndiceSinCaja(etiquetas, nombre, &Etiqueta::nombre));
  AvisaSiFalta(etiqueta, "briefing", "label", nombre);
  return etiqueta ? etiqueta->orden : -1;
}

void GuionBriefing::SaltaA(int32_t orden) {
  if (FilaEn(ordenes, orden)) siguiente = orden;
}

bool GuionBriefing::Actualiza() {
  if (!EjecutaLineas()) return true;
  ActualizaFondo();
  return false;
}

void GuionBriefing::ActualizaFondo() {
  for (OrdenFondo* orden : Recorre(fondo))
    if (!orden->SigueVivo()) ParaFondo(orden->tipo);
  if (hablante && hablante->quedan > 0 && --hablante->quedan == 0) QuitaCara();
}

// No jump is made twice, so this ends.
bool GuionBriefing::EjecutaLineas() {
  while (auto* fila = FilaEn(ordenes, actual)) {
    OrdenBriefing& orden = **fila;
    if (!std::exchange(orden.iniciada, true)) {
      orden.Ejecuta();
      orden.cuenta = orden.timer;
    }
    const bool enCurso = orden.EnCurso();
    if (--orden.cuenta > 0 || enCurso) return true;
    Pasa();
    if (orden.timer != 0) break;
  }
  return FilaEn(ordenes, actual);
}

void GuionBriefing::Pasa() { actual = siguiente >= 0 ? std::exchange(siguiente, -1) : actual + 1; }

void GuionBriefing::Pinta(const AreaDibujo& area) {
  for (OrdenFondo* orden : Recorre(fondo)) orden->PintaFondo(area);
  constexpr PuntoEntero2 kEnRelieve{100, 100}, kPlana{70, 15};
  if (RetratosAnimados* retratos = Retratos(); retratos && hablante)
    retratos->Pinta(area, retratos->EnRelieve(hablante->retrato.ahora.cara) ? kEnRelieve : kPlana,
                    hablante->retrato);
}

void GuionBriefing::MuestraCara(int cara, int hablar, int quieto) {
  if (!hablante) hablante = Hablante{};
  hablante->quieto = quieto;
  hablante->quedan = -1;
  if (const RetratosAnimados* retratos = Retratos()) retratos->Pon(hablante->retrato, cara, hablar);
}

void GuionBriefing::MantenCara(int32_t ticks) {
  if (ticks == 0) return QuitaCara();
  const RetratosAnimados* const retratos = Retratos();
  if (!hablante || !retratos) return;
  hablante->quedan = ticks;
  retratos->Pon(hablante->retrato, hablante->retrato.ahora.cara, hablante->quieto);
}

// The current line is given up at once, also one that hasn't begun: it would start what was just stopped, or
// hold the script for all of its time.
bool GuionBriefing::Escapa() {
  ParaTodoFondo();
  QuitaCara();
  if (auto* orden = FilaEn(ordenes, actual)) (*orden)->AcabaCuenta();
  const bool fin = destinoEscape < 0;
  actual = fin ? static_cast<int32_t>(ordenes.size()) : std::exchange(destinoEscape, -1);
  siguiente = -1;
  return fin;
}

void GuionBriefing::NotificaMensajeTexto(std::string_view texto) {
  for (auto& orden : ordenes) orden->AlMensajeTexto(texto);
}

void GuionBriefing::NotificaEvento(EventoMision evento) {
  for (auto& orden : ordenes) orden->AlEvento(evento);
}

// --- The background ---

void GuionBriefing::AnadeFondo(OrdenFondo& orden) {
  ParaFondo(orden.tipo);
  fondo.Anade(&orden);
}

OrdenFondo* GuionBriefing::FondoActivo(TipoFondo tipo) const {
  for (auto* nodo = fondo.Primero(); nodo; nodo = fondo.Siguiente(nodo))
    if (nodo->dato->tipo == tipo) return nodo->dato;
  return nullptr;
}

void GuionBriefing::ParaFondo(TipoFondo tipo) {
  OrdenFondo* orden = FondoActivo(tipo);
  if (!orden) return;
  fondo.Quita(orden);
  orden->Finaliza();
}

void GuionBriefing::ParaTodoFondo() {
  for (OrdenFondo* orden; fondo.SacaPrimero(&orden);) orden->Finaliza();
}

void GuionBriefing::PausaFondo(bool si) {
  for (OrdenFondo* orden : Recorre(fondo)) orden->Pausa(si);
}

// The lines are carried out, but for those that only begin to show something.
void GuionBriefing::Adelanta() {
  ParaTodoFondo();
  QuitaCara();
  for (; auto* fila = FilaEn(ordenes, actual); Pasa()) {
    OrdenBriefing& orden = **fila;
    if (!std::exchange(orden.iniciada, true) && !dynamic_cast<OrdenFondo*>(&orden)) orden.Ejecuta();
    orden.cuenta = 0;
    if (orden.EnCurso()) return;
  }
}

// --- In a saved game ---

void GuionBriefing::Lugar::Serializa(FlujoMemoria& flujo) {
  flujo.Campos(actual, correJuego, pintaJuego);
  avisadas.resize(flujo.Cuenta(avisadas.size()));
  for (uint8_t& avisada : avisadas) flujo.Campo(avisada);
}

GuionBriefing::Lugar GuionBriefing::GetLugar() const {
  Lugar lugar{actual, correJuego, pintaJuego, {}};
  for (const auto& orden : ordenes) lugar.avisadas.push_back(orden->avisada);
  return lugar;
}

void GuionBriefing::Sigue(const Lugar& lugar) {
  actual = std::clamp(lugar.actual, 0, static_cast<int32_t>(ordenes.size()));
  correJuego = lugar.correJuego;
  pintaJuego = lugar.pintaJuego;
  for (size_t i = 0; i < ordenes.size(); ++i) {
    ordenes[i]->iniciada = static_cast<int32_t>(i) < actual;
    ordenes[i]->avisada = i < lugar.avisadas.size() && lugar.avisadas[i];
  }
}
