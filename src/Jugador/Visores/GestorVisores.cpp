#include "Jugador/Visores/GestorVisores.h"

#include <algorithm>
#include <utility>

#include "Base/Plataforma/Ventana.h"
#include "Base/utils/Configuracion.h"
#include "Base/utils/FlujoMemoria.h"
#include "Base/utils/ParametrosGlobales.h"
#include "Cuerpo/Escena/GestorEscenarios.h"
#include "Jugador/Aplicacion/GestorAplicacion.h"
#include "Jugador/Interfaz/VentanaCaras.h"
#include "Jugador/Partida/Partida.h"
#include "Jugador/Visores/Velados.h"
#include "Medios/EngineGrafico/VistaFondo.h"
#include "Medios/Input/DispositivoRaton.h"
#include "Medios/Input/MapeadorInput.h"
#include "Medios/Input/TraductorMando.h"
#include "Medios/Ventanas/PantallaVentanas.h"
#include "Medios/Ventanas/VentanaPrincipal.h"
#include "Mundo/Bicho/Bicho.h"

namespace {

constexpr int kSeparacion = 2;  // between viewers

// Where the player looked when he last played this mission.
std::optional<CamaraVisor::Lugar> UltimoLugar() {
  const VistaMision* const v = configuracion->GetVistaMision(partida->GetMision().nombre);
  if (!v) return std::nullopt;
  return CamaraVisor::Lugar{
      {mundo->IndiceEscenario(v->escenario), v->punto, v->camara, std::nullopt, v->grados}, v->zoom};
}

bool SePuedeVer(int escenario) {
  const EscenarioGrafico* const e = gestorEscenarios->GetEscenarioGrafico(escenario);
  return e && e->fondo;
}

// A mission that names no place begins at the first one that can be seen.
InicioVisor ConSitio(const InicioVisor& inicio) {
  if (SePuedeVer(inicio.escenario)) return inicio;
  for (int i = 0; i < gestorEscenarios->NumeroEscenarios(); ++i)
    if (SePuedeVer(i)) return {i, gestorEscenarios->GetEscenarioGrafico(i)->xyzDefecto, -1, {}, {}};
  return inicio;
}

bool Mantenida(OrdenJuego orden) { return gestorAplicacion->Mapeador().OrdenActiva(orden); }

RitmoCamara RitmoPedido() {
  return Mantenida(OrdenJuego::SCROLLYZOOM_LENTO)    ? RitmoCamara::Lento
         : Mantenida(OrdenJuego::SCROLLYZOOM_RAPIDO) ? RitmoCamara::Rapido
                                                     : RitmoCamara::Normal;
}

// Then it is the recording's window that counts, not this one.
bool EnReproduccion() { return dispositivoRaton && dispositivoRaton->Reproductor(); }

}  // namespace

void GestorVisores::AnotaUltimoLugar() {
  if (!activo->camara.GetVista()) return;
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
  drama.reset();
  activo = nullptr;
  Activa(Visor(0));
}

void GestorVisores::Reinicia(const InicioVisor& inicio) {
  CambiaDisposicion(0, true);
  const InicioVisor sitio = ConSitio(inicio);
  for (const auto& v : visores) {
    v->camara.Muestra({sitio, {}});
    v->camara.OlvidaLugares();
    if (const auto ultimo = UltimoLugar()) v->camara.Recuerda(*ultimo);
  }
  OlvidaMovimientos();
  Encadena();
}

GestorVisores::Foto GestorVisores::HazFoto() const {
  Foto foto;
  foto.disposicion = disposicion;
  for (size_t i = 0; i < visores.size(); ++i) {
    foto.lugares[i] = visores[i]->camara.LugarActual();
    foto.movidos[i] = visores[i]->camara.movida;
  }
  return foto;
}

void GestorVisores::RestauraFoto(const Foto& foto) {
  CambiaDisposicion(foto.disposicion);
  for (size_t i = 0; i < visores.size(); ++i) {
    visores[i]->camara.Muestra(foto.lugares[i]);
    visores[i]->camara.movida = foto.movidos[i];
  }
}

void GestorVisores::Foto::Serializa(FlujoMemoria& flujo) {
  flujo.Campo(disposicion);
  for (size_t i = 0; i < lugares.size(); ++i) {
    lugares[i].Serializa(flujo);
    flujo.Campo(movidos[i]);
  }
}

// --- How they share the screen ---

void GestorVisores::CambiaDisposicion(int cual, bool ordenar, const Rect& libre) {
  if (cual < 0 || cual > kDisposicionLibre) return;
  if (ordenar) std::ranges::sort(visores, {}, [](const auto& v) { return v->prioridad; });
  disposicion = cual;
  if (libre.ancho > 0) rectLibre = libre;
  Reparte();
  Encadena();
}

void GestorVisores::CambiaPantalla(const Rect& r) {
  pantalla = r;
  Reparte();
}

EfectoLupa& GestorVisores::Lupa() {
  if (!lupa) lupa.emplace(99).CalculaLente(1.2f, 0.8f);
  return *lupa;
}

void GestorVisores::Reparte() {
  if (!activo) return;
  if (const auto& fijo = configuracion->escritorioFormatoLibre) {
    disposicion = kDisposicionLibre;
    rectLibre = {(*fijo)[0], (*fijo)[1], (*fijo)[2], (*fijo)[3]};
  }
  const std::vector<Rect> rects =
      disposicion == kDisposicionLibre ? std::vector{rectLibre} : CalculaDisposicion(disposicion, pantalla);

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
  if (drama) ColocaDrama(tamanoDrama);
  ventanas.RevisaRaton();
}

// Viewers that the player hasn't moved go on with the first one's picture.
void GestorVisores::Encadena() {
  if (!activo) return;
  const VentanaVisor& primero = Visor(0);
  const CamaraVisor::Estado estado = primero.camara.GetEstado();
  const Encuadre& suyo = estado.encuadre;
  for (const auto& v : visores) {
    if (v->camara.movida || v.get() == &primero) continue;
    const CamaraVisor::Estado e = v->camara.GetEstado();
    if ((e.escenario != estado.escenario || e.camara != estado.camara || e.angulos != estado.angulos) &&
        !v->camara.PonEstado(estado))
      continue;
    v->camara.movida = false;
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

VentanaVisor* GestorVisores::BajoPuntero(bool tambienDrama) const {
  if (!conPuntero) return nullptr;
  if (tambienDrama && drama && drama->TienePuntero()) return drama.get();
  const auto p = Puntero();
  const auto it = std::ranges::find_if(visores, [&p](const auto& v) {
    return p && v->Padre() && SeSolapan(v->GetRect(), {p->x, p->y, 1, 1});
  });
  return it != visores.end() ? it->get() : nullptr;
}

void GestorVisores::CentraEnBicho(const Bicho& b) {
  const Vector3 p = CamaraVisor::PuntoDeMira(b);
  if (activo && (activo->camara.GetEscenario() != b.GetEscenario() || !activo->EsVisible(p)))
    activo->camara.CentraEn(p, b.GetEscenario());
}

bool GestorVisores::SeVe(const Bicho& b, int margen) const {
  return std::ranges::any_of(visores, [&](const auto& v) {
    return v->Padre() && v->camara.GetEscenario() == b.GetEscenario() &&
           v->EsVisible(CamaraVisor::PuntoDeMira(b), margen);
  });
}

void GestorVisores::OlvidaMovimientos() {
  for (const auto& v : visores) v->camara.movida = false;
}

// --- The dramatic viewer ---

void GestorVisores::ColocaDrama(TamanoDrama tamano) {
  if (!drama) {
    drama = std::make_unique<VentanaVisor>(*this, true);
    ventanas.Raiz()->AnadeHija(*drama);
  }
  const int cuartos = static_cast<int>(tamanoDrama = tamano) + 1;
  constexpr int kBajoCaras = VentanaCaras::kBajo + 2 * kSeparacion;
  drama->Coloca({2, kBajoCaras, pantalla.ancho / 4 * cuartos, pantalla.alto / 4 * cuartos}, kSeparacion);
}

bool GestorVisores::AbreDrama(const Drama& d) {
  if (!SePuedeVer(d.lugar.sitio.escenario)) return false;
  ColocaDrama(d.tamano);
  drama->PonBotones(d.conBotones);
  MueveDrama(d.lugar, true);
  ventanas.RevisaRaton();
  return true;
}

void GestorVisores::MueveDrama(const CamaraVisor::Lugar& lugar, bool conLimites) {
  if (!drama) return;
  drama->camara.control.conLimites = conLimites;
  drama->camara.Muestra(lugar);
}

void GestorVisores::CierraDrama() {
  drama.reset();
  ventanas.RevisaRaton();
}

// --- Once a frame ---

void GestorVisores::Actualiza() {
  if (!activo) return;
  if (drama && drama->pideCerrar) CierraDrama();
  if ((plataforma::TieneFoco() || EnReproduccion()) && !activo->camara.EstaCongelada()) MueveActivo();
  for (const auto& v : visores) v->camara.Actualiza();
  AnotaUltimoLugar();
  if (std::exchange(tickSalpicaduras, partida->GetTick()) != partida->GetTick()) Salpica();

  Senala();

  if (dispositivoRaton && dispositivoRaton->GrabacionActiva() && activo->camara.GetVista()) {
    const InicioVisor sitio = activo->camara.LugarActual().sitio;
    dispositivoRaton->TrazaGrabacion("Visor %5.2f %5.2f  Esc:  %s  Cam: %d  Ang:%5.1f\r\n", sitio.punto.x,
                                     sitio.punto.y, activo->camara.GetEscenarioGrafico()->nombre.c_str(),
                                     sitio.camara, sitio.angulo.value_or(0));
  }
}

void GestorVisores::Salpica() {
  salpicaduras.Envejece();
  for (const auto& v : visores) salpicaduras.Anade(v->camara);
  if (drama) salpicaduras.Anade(drama->camara);
}

void GestorVisores::PreparaFrame() {
  ++selloFrame;
  cursor.Actualiza(LenteDelPuntero() != Lente::Ninguna);
  for (const auto& v : visores)
    if (VistaFondo* const vista = v->camara.GetVista())
      vista->PonRetenida(!v->Padre() || v->camara.EstaCongelada());
  VelaGraficos();
  gestorEscenarios->PreparaFrame();
  gestorEscenarios->ActualizaFrame();
}

void GestorVisores::TerminaFrame() { gestorEscenarios->TerminaFrame(selloFrame); }

bool GestorVisores::EsperaImagen() const {
  const auto espera = [this](const auto& v) {
    const VistaFondo* vista = v && v->Padre() && v->dibujar ? v->camara.GetVista() : nullptr;
    return vista && !vista->EsRetenida() && !vista->PintadaEn(selloFrame);
  };
  return espera(drama) || std::ranges::any_of(visores, espera);
}

int GestorVisores::NivelCargaDibujo() const {
  if (cargaDesarrollo) return *cargaDesarrollo;
  return configuracion->quitaPintadoBichosAdaptativo ? 0 : carga.Nivel();
}

// Where there is no ground under the pointer, or a panel, the ring would stay behind like a mark.
void GestorVisores::Senala() {
  std::optional<InfoPuntoVisor> p = drama ? drama->BajoPuntero() : std::nullopt;
  for (const auto& v : visores)
    if (!p) p = v->BajoPuntero();
  if (p && (p->bicho || p->lugar.sector)) punto = *p;
  const EscenarioGrafico* const e =
      p && p->lugar.sector ? gestorEscenarios->GetEscenarioGrafico(p->escenario) : nullptr;
  cursor.Coloca(e ? e->fondo.get() : nullptr, p ? p->lugar.punto : Vector3());
}

void GestorVisores::MueveActivo() {
  using enum OrdenJuego;
  CamaraVisor& camara = activo->camara;
  const RitmoCamara ritmo = RitmoPedido();
  Punto2 hacia;
  if (conTeclas)
    hacia = {static_cast<float>(Mantenida(SCROLL_RIGHT) - Mantenida(SCROLL_LEFT)),
             static_cast<float>(Mantenida(SCROLL_DOWN) - Mantenida(SCROLL_UP))};
  if (hacia != Punto2{})
    camara.Para();
  else
    hacia = HaciaElBorde();
  if (hacia != Punto2{}) camara.Scroll(hacia, ritmo);

  if (camara.Es3D() || camara.control.libre) {
    if (const int giro = Mantenida(CAMARA_RIGHT) - Mantenida(CAMARA_LEFT)) camara.Gira(giro, ritmo);
    if (const int i = Mantenida(CAMARA_UP) - Mantenida(CAMARA_DOWN); i && camara.control.libre)
      camara.Inclina(i);
  }
  if (Mantenida(ZOOM_IN))
    camara.CambiaZoom(true, ritmo);
  else if (Mantenida(ZOOM_OUT))
    camara.CambiaZoom(false, ritmo);
  if (Mantenida(ZOOM_NORMAL)) camara.ZoomNormal();
}

// The pointer pushes the view where it can't get out of the picture. The pad's never can.
Punto2 GestorVisores::HaciaElBorde() const {
  const auto p = Puntero();
  const TipoPantalla actual = gestorAplicacion->GetTipoPantalla();
  const bool conMenu = actual == TipoPantalla::MenuEnJuego || actual == TipoPantalla::MenuEnJuegoRed;
  // A recording notes whether the screen's edge scrolls, and nothing of a window's.
  const bool vuela = enVuelo && !dispositivoRaton->EntradaGrabada();
  if (!p || !scrollEnMargenes || scrollSuspendido || conMenu ||
      !(vuela || SoloMando() || ventanaPrincipal->dispositivo.Modo().completa || EnReproduccion()))
    return {};
  const int borde = vuela && !SoloMando() ? 10 : 1;  // a window's edge doesn't stop the mouse
  const PuntoEntero2 tamano = configuracion->GetResolucion();
  return {static_cast<float>((p->x >= tamano.x - borde - 1) - (p->x < borde)),
          static_cast<float>((p->y >= tamano.y - borde - 1) - (p->y < borde))};
}

std::optional<PuntoEntero2> GestorVisores::Puntero() const {
  if (EnReproduccion()) return dispositivoRaton->Puntero();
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
  // The wheel can't be held, but the keys for its pace can.
  if (!activo || activo->camara.EstaCongelada() || (orden != ZOOM_IN && orden != ZOOM_OUT)) return false;
  activo->camara.CambiaZoom(orden == ZOOM_IN, RitmoPedido());
  return true;
}

void GestorVisores::Serializa(FlujoMemoria& flujo) {
  flujo.Campos(disposicion, rectLibre.x, rectLibre.y, rectLibre.ancho, rectLibre.alto);
  const bool alCargar = !flujo.Guarda();
  if (alCargar) {
    if (disposicion < 0 || disposicion > kDisposicionLibre) {
      disposicion = 0;
      return flujo.Falla("the viewers are damaged");
    }
    if (!cursor.Carga()) return flujo.Falla("the pointer's ring is missing");
    CreaVisores();
    Reparte();
  }
  VentanaVisor* suActivo = activo;
  for (const auto& v : visores) {
    bool suyo = v.get() == activo;
    flujo.Campo(suyo);
    v->Serializa(flujo);
    if (suyo && v->Padre()) suActivo = v.get();
  }
  activo = suActivo;
  if (alCargar && configuracion->margenesUnlock) activo->camara.control.conLimites = false;

  std::optional<uint8_t> tamano;
  if (drama) tamano = static_cast<uint8_t>(tamanoDrama);
  flujo.Campo(tamano);
  if (tamano > static_cast<uint8_t>(TamanoDrama::TresCuartos)) return flujo.Falla("the viewers are damaged");
  if (tamano) {
    ColocaDrama(static_cast<TamanoDrama>(*tamano));
    drama->Serializa(flujo);
  }
  flujo.Campo(ultimoId);  // last, since making the viewers has drawn on it
}
