#include "Juego/Visores/GestorVisores.h"

#include <algorithm>

#include "EngineGrafico/GestorEscenarios.h"
#include "EngineGrafico/VistaFondo.h"
#include "Input/MapeadorInput.h"
#include "Juego/Bicho.h"
#include "Juego/GestorAplicacion.h"
#include "Juego/Partida.h"
#include "Main/VentanaPrincipal.h"
#include "Plataforma/Ventana.h"
#include "utils/Configuracion.h"
#include "utils/FlujoMemoria.h"
#include "utils/PantallaVentanas.h"
#include "utils/ParametrosGlobales.h"

namespace {

constexpr int kSeparacion = 2;  // between viewers

// Where the player looked when he last played this mission.
std::optional<CamaraVisor::Lugar> UltimoLugar() {
  const VistaMision* const v = configuracion->GetVistaMision(partida->GetMision().nombre);
  if (!v) return std::nullopt;
  return CamaraVisor::Lugar{
      {mundo->IndiceEscenario(v->escenario), v->punto, v->camara, std::nullopt, v->grados}, v->zoom};
}

}  // namespace

GestorVisores::~GestorVisores() {
  if (!activo || !activo->camara.GetVista()) return;
  const auto [sitio, zoom] = activo->camara.LugarActual();
  configuracion->GuardaPosicionMision(partida->GetMision().nombre,
                                      {Nombre32(activo->camara.GetEscenarioGrafico()->nombre), sitio.punto,
                                       sitio.camara, sitio.angulo.value_or(0), zoom.value_or(1)});
}

bool GestorVisores::Inicia(const InicioVisor& inicio) {
  if (!cursor.Carga()) return false;
  CreaVisores();
  Reinicia(inicio);
  return activo->camara.GetVista() != nullptr;
}

void GestorVisores::CreaVisores() {
  scrollEnMargenes = parametrosGlobales->scrollEnMargenes;
  for (int32_t i = 0; auto& v : visores) {
    v = std::make_unique<VentanaVisor>(*this, false);
    v->prioridad = i++;
  }
  activo = nullptr;
  Activa(Visor(0));
}

void GestorVisores::Reinicia(const InicioVisor& inicio) {
  CambiaDisposicion(0, true);
  for (const auto& v : visores) {
    v->camara.Muestra({inicio, {}});
    v->camara.OlvidaLugares();
    if (const auto ultimo = UltimoLugar()) v->camara.Recuerda(*ultimo);
  }
  OlvidaMovimientos();
  Encadena();
}

// --- How they share the screen ---

void GestorVisores::CambiaDisposicion(int cual, bool ordenar, const Rect& libre) {
  if (cual < 0 || cual > kDisposicionLibre) return;
  if (ordenar) std::ranges::sort(visores, {}, [](const auto& v) { return v->prioridad; });
  disposicion = cual;
  if (libre.ancho > 0) rectLibre = libre;
  Reparte();
}

void GestorVisores::CambiaPantalla(const Rect& r) {
  pantalla = r;
  Reparte();
}

void GestorVisores::Reparte() {
  if (!activo) return;
  std::vector<Rect> rects;
  if (const auto& fijo = configuracion->escritorioFormatoLibre)
    rects = {{(*fijo)[0], (*fijo)[1], (*fijo)[2], (*fijo)[3]}};
  else if (disposicion == kDisposicionLibre)
    rects = {rectLibre};
  else
    rects = CalculaDisposicion(disposicion, pantalla);

  numVisores = static_cast<int>(rects.size());
  V_Ventana& raiz = *ventanas.Raiz();
  for (size_t i = 0; i < visores.size(); ++i) {
    if (i >= rects.size()) {
      raiz.QuitaHija(*visores[i]);
      continue;
    }
    if (!visores[i]->Padre()) raiz.AnadeHija(*visores[i]);
    visores[i]->Coloca(rects[i], rects.size() > 1 ? kSeparacion : 0);
  }
  if (!activo->Padre()) Activa(Visor(0));
  Encadena();
  ventanas.RevisaRaton();
}

// Viewers that the player hasn't moved go on with the first one's picture.
void GestorVisores::Encadena() {
  const VentanaVisor& primero = Visor(0);
  const Encuadre& suyo = primero.camara.control.GetEncuadre();
  for (const auto& v : visores) {
    if (v->camara.movida || v.get() == &primero || v->camara.GetEscenario() != primero.camara.GetEscenario())
      continue;
    const Rect &r = v->GetRect(), &r0 = primero.GetRect(), &dentro = v->Interior();
    const Punto2 hastaSuMedio{static_cast<float>(r.x - r0.x) + static_cast<float>(dentro.ancho) / 2,
                              static_cast<float>(r.y - r0.y) + static_cast<float>(dentro.alto) / 2};
    v->camara.CentraEn(suyo.esquina + hastaSuMedio * (1 / suyo.zoom), suyo.zoom);
  }
}

// --- Viewers ---

void GestorVisores::Activa(VentanaVisor& v) {
  if (&v == activo || v.esDrama) return;
  activo = &v;
  if (configuracion->margenesUnlock) v.camara.control.conLimites = false;
  for (const auto& otro : visores)
    if (otro->prioridad < v.prioridad) ++otro->prioridad;
  v.prioridad = 0;
}

VentanaVisor* GestorVisores::BuscaPorId(int id) const {
  const auto it = std::ranges::find(visores, id, [](const auto& v) { return v->id; });
  if (it != visores.end()) return it->get();
  return drama && drama->id == id ? drama.get() : nullptr;
}

bool GestorVisores::SeVe(const Bicho& b) const {
  return std::ranges::any_of(visores, [&b](const auto& v) {
    return v->Padre() && v->camara.GetEscenario() == b.GetEscenario() && v->EsVisible(b.GetPosicion());
  });
}

void GestorVisores::OlvidaMovimientos() {
  for (const auto& v : visores) v->camara.movida = false;
}

// --- The dramatic viewer ---

void GestorVisores::AbreDrama(const Drama& d) {
  if (!drama) {
    drama = std::make_unique<VentanaVisor>(*this, true);
    ventanas.Raiz()->AnadeHija(*drama);
  }
  const int cuartos = static_cast<int>(d.tamano) + 1;
  drama->Coloca({2, 45, pantalla.ancho / 4 * cuartos, pantalla.alto / 4 * cuartos}, kSeparacion);
  drama->PonBotones(d.conBotones);
  drama->camara.Muestra(d.lugar);
  ventanas.RevisaRaton();
}

void GestorVisores::CierraDrama() {
  drama.reset();
  ventanas.RevisaRaton();
}

// --- Once a frame ---

void GestorVisores::Actualiza() {
  if (!activo) return;
  if (drama && drama->pideCerrar) CierraDrama();
  if (plataforma::TieneFoco()) MueveActivo();
  for (const auto& v : visores) v->camara.Actualiza();
  if (drama) drama->camara.Actualiza();

  for (const auto& v : visores) Senala(*v);
  if (drama) Senala(*drama);
}

void GestorVisores::PreparaFrame() {
  ++selloFrame;
  cursor.Actualiza();
  for (const auto& v : visores)
    if (VistaFondo* const vista = v->camara.GetVista()) vista->PonRetenida(!v->Padre());
  gestorEscenarios->PreparaFrame();
  gestorEscenarios->ActualizaFrame();
}

void GestorVisores::TerminaFrame() { gestorEscenarios->TerminaFrame(selloFrame); }

void GestorVisores::Senala(const VentanaVisor& v) {
  const auto p = v.BajoPuntero();
  if (!p || (!p->bicho && !p->lugar.sector)) return;
  punto = *p;
  const EscenarioGrafico* const e = gestorEscenarios->GetEscenarioGrafico(punto.escenario);
  cursor.Coloca(e ? e->fondo.get() : nullptr, punto.lugar.punto);
}

void GestorVisores::MueveActivo() {
  using enum OrdenJuego;
  const auto activa = [](OrdenJuego o) { return gestorAplicacion->Mapeador().OrdenActiva(o); };
  CamaraVisor& camara = activo->camara;
  const RitmoCamara ritmo = activa(SCROLLYZOOM_LENTO)    ? RitmoCamara::Lento
                            : activa(SCROLLYZOOM_RAPIDO) ? RitmoCamara::Rapido
                                                         : RitmoCamara::Normal;
  Punto2 hacia;
  if (conTeclas)
    hacia = {static_cast<float>(activa(SCROLL_RIGHT) - activa(SCROLL_LEFT)),
             static_cast<float>(activa(SCROLL_DOWN) - activa(SCROLL_UP))};
  if (hacia != Punto2{})
    camara.Para();
  else
    hacia = HaciaElBorde();
  if (hacia != Punto2{}) camara.Scroll(hacia, ritmo);

  if (camara.Es3D() || camara.control.libre) {
    if (const int giro = activa(CAMARA_RIGHT) - activa(CAMARA_LEFT)) camara.Gira(giro, ritmo);
    if (const int i = activa(CAMARA_UP) - activa(CAMARA_DOWN); i && camara.control.libre) camara.Inclina(i);
  }
  if (activa(ZOOM_IN))
    camara.CambiaZoom(true, ritmo);
  else if (activa(ZOOM_OUT))
    camara.CambiaZoom(false, ritmo);
  if (activa(ZOOM_NORMAL)) camara.ZoomNormal();
}

// The pointer pushes the view where it can't get out of the picture.
Punto2 GestorVisores::HaciaElBorde() const {
  const auto p = Puntero();
  if (!p || !scrollEnMargenes || !ventanaPrincipal->dispositivo.Modo().completa) return {};
  const PuntoEntero2 tamano = configuracion->GetResolucion();
  return {static_cast<float>((p->x >= tamano.x - 2) - (p->x <= 0)),
          static_cast<float>((p->y >= tamano.y - 2) - (p->y <= 0))};
}

std::optional<PuntoEntero2> GestorVisores::Puntero() const {
  PuntoEntero2 p;
  if (!plataforma::Puntero(p.x, p.y)) return std::nullopt;
  return p;
}

bool GestorVisores::ProcesaOrden(OrdenJuego orden) {
  using enum OrdenJuego;
  constexpr std::array kFormatos{0, 1, 3, 6, 8, 9};  // by how many viewers there are
  if (orden >= FORMATO_ESCRITORIO_1 && orden <= FORMATO_ESCRITORIO_6) {
    CambiaDisposicion(kFormatos[static_cast<size_t>(orden) - static_cast<size_t>(FORMATO_ESCRITORIO_1)],
                      true);
    return true;
  }
  // The wheel can't be held.
  if (!activo || (orden != ZOOM_IN && orden != ZOOM_OUT)) return false;
  activo->camara.CambiaZoom(orden == ZOOM_IN, RitmoCamara::Normal);
  return true;
}

void GestorVisores::Serializa(FlujoMemoria& flujo) {
  flujo.Campos(disposicion, rectLibre.x, rectLibre.y, rectLibre.ancho, rectLibre.alto);
  const bool carga = !flujo.Guarda();
  if (carga) {
    if (disposicion < 0 || disposicion > kDisposicionLibre) return flujo.Falla("the viewers are damaged");
    if (!cursor.Carga()) return flujo.Falla("the pointer's ring is missing");
    CreaVisores();
    Reparte();
  }
  VentanaVisor* suActivo = activo;
  for (const auto& v : visores) {
    bool suyo = v.get() == activo;
    flujo.Campos(v->prioridad, suyo);
    v->camara.Serializa(flujo);
    if (suyo) suActivo = v.get();
  }
  if (carga) activo = suActivo;
}
