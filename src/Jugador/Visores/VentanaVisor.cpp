#include "Jugador/Visores/VentanaVisor.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <utility>

#include "Base/utils/Configuracion.h"
#include "Base/utils/FlujoMemoria.h"
#include "Base/utils/Matematica.h"
#include "Cuerpo/Sentidos/PercepcionMundo.h"
#include "Jugador/Visores/GestorVisores.h"
#include "Jugador/Visores/Velados.h"
#include "Medios/EngineGrafico/VistaFondo.h"
#include "Medios/LibreriaGrafica/AreaDibujo.h"
#include "Medios/Ventanas/PantallaVentanas.h"
#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Bicho/DummyBicho.h"
#include "Mundo/Bicho/Marcas.h"
#include "Mundo/Geometria/VolumenesSolidos.h"
#include "Mundo/Mundo.h"
#include "Mundo/Suelo/Area.h"
#include "Mundo/Suelo/Escenario.h"
#include "Mundo/Suelo/Geometria.h"
#include "Mundo/Suelo/Volumen.h"

namespace {

constexpr int kNivel = 100, kNivelDrama = 105;
constexpr int kClic = 3;                 // pixels that a hand may slip
constexpr int kDisposicionSinSenal = 5;  // doesn't tell which viewer has the keys
constexpr uint8_t kTodos = kConShift | kConAlt;

float Fondo(const InfoPuntoVisor& info, const Vector3& p) { return info.proyeccion.ProyectaConFondo(p).z; }

// Whoever lies is found by a disc, which is much wider than he is.
bool Yace(const Bicho& b) { return b.motor && dynamic_cast<const Charco*>(b.zonaSeleccion.get()); }

// From the pointer to the line from his head to his feet.
float DistanciaAlQueYace(const Bicho& b, const InfoPuntoVisor& info) {
  constexpr float kMedioCuerpo = 20;
  const Vector3 centro = b.GetPosicion();
  const auto extremo = [&](float d) {
    const Punto2 p = geometria::PuntoADistancia(EnPlanta(centro), d, b.GetAngulo());
    return info.proyeccion.Proyecta({p.x, p.y, centro.z});
  };
  return geometria::MasCercanoDeSegmento(extremo(-kMedioCuerpo), extremo(kMedioCuerpo), info.enImagen)
      .distancia;
}

// Which of two things under the pointer is meant: what can be taken rather than whoever lies upon it, of two
// who lie side by side the one who is drawn there, and else the nearer to the viewer.
bool VaAntes(const Bicho& a, const Bicho& b, const InfoPuntoVisor& info) {
  const bool yaceA = Yace(a), yaceB = Yace(b);
  if (yaceA && yaceB) return DistanciaAlQueYace(a, info) < DistanciaAlQueYace(b, info);
  if (yaceA && b.clasesRecogida & kRecogidasDeMochila) return false;
  if (yaceB && a.clasesRecogida & kRecogidasDeMochila) return true;
  return Fondo(info, a.GetPosicion()) < Fondo(info, b.GetPosicion());
}

}  // namespace

VentanaVisor::VentanaVisor(GestorVisores& g, bool drama)
    : V_Ventana({}, drama ? kNivelDrama : kNivel),
      id(g.NuevoId()),
      esDrama(drama),
      gestor(g),
      botonSuelta('*',
                  [this] {
                    camara.Para();
                    gestor.Activa(*this);
                  }),
      botonCierra('x', [this] { pideCerrar = true; }),
      botonVe('>', [this] {
        if (VentanaVisor* const activo = gestor.Activo())
          activo->camara.Muestra({camara.LugarActual().sitio, {}});
        pideCerrar = true;
      }) {
  camara.control.esDrama = drama;
  AnadeHija(botonSuelta);
}

void VentanaVisor::Coloca(const Rect& r, int anchoBorde) {
  if (r == rect && anchoBorde == borde) return;
  borde = anchoBorde;
  interior = {borde, borde, std::max(r.ancho - 2 * borde, 0), std::max(r.alto - 2 * borde, 0)};
  SetRect(r);
  camara.PonTamano({interior.ancho, interior.alto});
  ColocaBotones();
}

// At the foot of the screen the panel leaves only the outer corners free.
void VentanaVisor::ColocaBotones() {
  const int abajo = rect.alto - BotonVisor::kLado;
  const Rect& todo = gestor.Pantalla();
  const bool izquierda = rect.x <= todo.x, derecha = rect.x + rect.ancho >= todo.x + todo.ancho,
             alPie = rect.y + rect.alto >= todo.y + todo.alto;
  botonSuelta.SetRect({!izquierda && derecha ? rect.ancho - BotonVisor::kLado : 0,
                       izquierda || derecha || !alPie ? abajo : 0, BotonVisor::kLado, BotonVisor::kLado});
  botonCierra.SetRect({0, abajo, BotonVisor::kLado, BotonVisor::kLado});
  botonVe.SetRect({BotonVisor::kLado, abajo, BotonVisor::kLado, BotonVisor::kLado});
}

void VentanaVisor::PonBotones(bool si) {
  for (BotonVisor* const b : {&botonCierra, &botonVe})
    if (si)
      AnadeHija(*b);
    else
      QuitaHija(*b);
}

void VentanaVisor::Serializa(FlujoMemoria& flujo) {
  bool conBotones = botonCierra.Padre() != nullptr;
  auto tipoMira = static_cast<int32_t>(mira.GetTipo());
  flujo.Campos(id, prioridad, conBotones, tipoMira);
  if (!flujo.Guarda()) {
    if (prioridad < 0 || prioridad >= kMaxVisores) flujo.Falla("the viewers are damaged");
    prioridad = std::clamp(prioridad, 0, kMaxVisores - 1);
    PonBotones(conBotones && esDrama);
    mira.PonTipo(static_cast<MiraVisor::Tipo>(tipoMira));
  }
  camara.Serializa(flujo);
}

void VentanaVisor::Actualiza() {
  botonSuelta.visible = configuracion->camaraVisor && camara.SigueSiempre();
  if (const auto p = Raton(); p && arrastre) arrastre->hasta = EnImagen(*p);
  V_Ventana::Actualiza();
}

// --- Drawing ---

void VentanaVisor::Pinta(const AreaDibujo& areaPadre) {
  const AreaDibujo area = SuParte(areaPadre), dentro = area.Parte(interior);
  if (gestor.GetDisposicion() == kDisposicionLibre && !esDrama) areaPadre.RellenaExterior(rect, 0);
  const bool senalada = this == gestor.Activo() && gestor.GetDisposicion() != kDisposicionSinSenal;
  const uint16_t color = senalada ? AreaDibujo::ColorRGB(255, 0, 0) : 0;
  area.MarcoGrueso({0, 0, rect.ancho, rect.alto}, color, borde);
  PintaEscena(dentro);
  if (!trazas.Vacias() && pintorTrazas && camara.GetVista() && !camara.EstaCongelada())
    pintorTrazas->PintaVistas(dentro, *this);
  if (arrastre) {
    Rect r = RectArrastre();
    r.x -= interior.x;
    r.y -= interior.y;
    dentro.Marco(r, AreaDibujo::ColorRGB(0, 0, 255));
  }
  mira.Pinta(dentro);
  if (const auto p = Raton(); p && !camara.EstaCongelada())
    if (const Lente lente = gestor.LenteDelPuntero(); lente != Lente::Ninguna)
      gestor.Lupa().Pinta(dentro, p->x - interior.x, p->y - interior.y, lente == Lente::Roja);
  V_Ventana::Pinta(areaPadre);
}

void VentanaVisor::PintaEscena(const AreaDibujo& area) {
  opcionesDibujo.carga = gestor.NivelCargaDibujo();
  VistaFondo* const vista = camara.GetVista();
  if (!vista || !dibujar || camara.EstaCongelada())
    return area.RellenaRect({0, 0, interior.ancho, interior.alto}, 0);
  if (const auto tarda = vista->Pinta(area, gestor.SelloFrame(), opcionesDibujo))
    gestor.AjustaDetalle(*tarda);
}

// --- The mouse ---

// The pointer may rest while the window or the view moves under it.
std::optional<PuntoEntero2> VentanaVisor::Raton() const {
  const auto p = gestor.Puntero();
  const PuntoEntero2 o = Origen();
  return p && ratonDentro ? std::optional(PuntoEntero2{p->x - o.x, p->y - o.y}) : std::nullopt;
}

void VentanaVisor::RatonSale() {
  ratonDentro = false;
  if (ReceptorVisores* const r = gestor.GetReceptor()) r->RatonFueraDelMundo();
}

void VentanaVisor::ProcesaRaton(const EventoInput& e) {
  if (!arrastre && HijaEnPunto(e.x, e.y)) return V_Ventana::ProcesaRaton(e);
  const bool pulsa = e.tipo == TipoInput::IzquierdoPulsado || e.tipo == TipoInput::DerechoPulsado;
  const bool derecho = e.tipo == TipoInput::DerechoPulsado || e.tipo == TipoInput::DerechoSoltado;
  if (pulsa && (soloActiva[derecho] = !esDrama && this != gestor.Activo())) return gestor.Activa(*this);
  if ((e.tipo == TipoInput::IzquierdoSoltado || e.tipo == TipoInput::DerechoSoltado) &&
      std::exchange(soloActiva[derecho], false))
    return;
  if (e.tipo == TipoInput::Rueda && pintorTrazas) pintorTrazas->Rueda(e.rueda / 120);
  if (camara.EstaCongelada() || e.tipo == TipoInput::Rueda) return;

  const PuntoEntero2 donde{e.x, e.y};
  const uint8_t teclas = e.modificadores;
  switch (e.tipo) {
    case TipoInput::PunteroMovido:
      if (!esDrama && teclas & kConAlt) camara.Para();
      NotaModificadores(teclas);
      break;
    case TipoInput::DerechoPulsado:
      if (esDrama || !gestor.conPuntero || (teclas != 0 && teclas != kTodos)) break;
      arrastre = {EnImagen(donde), EnImagen(donde), teclas == kTodos};
      gestor.Ventanas().Captura(*this);
      break;
    case TipoInput::DerechoSoltado:
      if (arrastre) return AcabaArrastre(e);
      break;
    default: break;
  }
  if (ReceptorVisores* const r = gestor.GetReceptor()) r->RatonEnMundo(e, PuntoEn(donde));
}

void VentanaVisor::AcabaArrastre(const EventoInput& e) {
  arrastre->hasta = EnImagen({e.x, e.y});
  const Rect r = RectArrastre();
  const bool todos = arrastre->todos, cuenta = e.modificadores == (todos ? kTodos : 0);
  CancelaArrastre();
  ReceptorVisores* const receptor = gestor.GetReceptor();
  if (!receptor) return;
  if (cuenta && std::max(r.ancho, r.alto) > kClic)
    receptor->Selecciona(BichosEn(r, todos), todos);
  else
    receptor->RatonEnMundo(e, PuntoEn({e.x, e.y}));
}

void VentanaVisor::NotaModificadores(uint8_t teclas) {
  if (arrastre && teclas != (arrastre->todos ? kTodos : 0)) CancelaArrastre();
}

void VentanaVisor::CancelaArrastre() {
  if (arrastre) gestor.Ventanas().LiberaCaptura();
  arrastre.reset();
}

bool VentanaVisor::PierdeCaptura() {
  arrastre.reset();
  return false;
}

int VentanaVisor::GetCursor(int x, int y) const {
  if (HijaEnPunto(x, y)) return V_Ventana::GetCursor(x, y);
  const ReceptorVisores* const r = gestor.GetReceptor();
  return r && !camara.EstaCongelada() ? r->GetCursor() : 0;
}

Rect VentanaVisor::RectArrastre() const {
  const VistaFondo& vista = *camara.GetVista();
  const Punto2 a = vista.GetEscala().En(arrastre->desde), b = vista.GetEscala().En(arrastre->hasta);
  return {interior.x + mates::AEntero(std::min(a.x, b.x)), interior.y + mates::AEntero(std::min(a.y, b.y)),
          mates::AEntero(std::abs(a.x - b.x)), mates::AEntero(std::abs(a.y - b.y))};
}

// --- What lies where ---

bool VentanaVisor::EsVisible(const Vector3& p, int margen) const {
  const std::optional<PuntoEntero2> pixel = EnPantalla(p);
  const PuntoEntero2 o = Origen();
  const Rect visto{o.x + interior.x - margen, o.y + interior.y - margen, interior.ancho + 2 * margen,
                   interior.alto + 2 * margen};
  return pixel && visto.Contiene(*pixel);
}

std::optional<PuntoEntero2> VentanaVisor::EnPantalla(const Vector3& p) const {
  const VistaFondo* const vista = camara.GetVista();
  if (!vista || camara.EstaCongelada()) return std::nullopt;
  const Punto2 pixel = vista->MundoAPantalla(p);
  const PuntoEntero2 o = Origen();
  return PuntoEntero2{o.x + interior.x + mates::AEntero(pixel.x), o.y + interior.y + mates::AEntero(pixel.y)};
}

Punto2 VentanaVisor::EnImagen(PuntoEntero2 pixel) const {
  const auto dentro = [](int p, int desde, int largo) {
    return static_cast<float>(std::clamp(p - desde, 0, largo));
  };
  const VistaFondo* const vista = camara.GetVista();
  return vista ? vista->GetEscala().DesdePantalla({dentro(pixel.x, interior.x, interior.ancho),
                                                   dentro(pixel.y, interior.y, interior.alto)})
               : Punto2{};
}

// Its outline holds the point and isn't behind the scenery.
bool VentanaVisor::EnVolumen(const Volumen& v, Punto2 p, const ProyeccionVista& proyeccion) const {
  const PuntoEntero2 punto{mates::Suelo(p.x), mates::Suelo(p.y)}, ref = v.PuntoReferenciaEnVista(proyeccion);
  const int64_t dx = punto.x - ref.x, dy = punto.y - ref.y, radio = v.Radio();
  return dx * dx + dy * dy <= radio * radio && v.ContienePuntoEnVista(proyeccion, punto, ref) &&
         !v.TapadoEnVista(proyeccion);
}

InfoPuntoVisor VentanaVisor::PuntoEn(PuntoEntero2 pixel) const {
  InfoPuntoVisor info;
  const VistaFondo* const vista = camara.GetVista();
  if (!vista || !gestor.conPuntero) return info;
  info.enImagen = EnImagen(pixel);
  info.proyeccion = vista->GetProyeccion();
  info.escenario = camara.GetEscenario();
  info.idVisor = id;
  const int escenario = camara.EscenarioEn(info.enImagen);
  PonSuelo(info, escenario);
  info.zona = ZonaEn(info, escenario);
  info.bicho = BichoEn(info, escenario);
  if (Bicho* const debajo = info.bicho ? BichoEn(info, escenario) : nullptr) info.bicho = debajo;
  info.doble = DobleEn(info, escenario);
  // By so much a hand misses somebody who walks. Above and below him lies ground that may well be meant.
  constexpr int kAlLado = 10;
  const auto junto = [&](int lado) {
    InfoPuntoVisor ahi = info;
    ahi.enImagen = EnImagen({pixel.x + lado, pixel.y});
    return BichoEn(ahi, escenario);
  };
  if (!info.bicho) info.alLado = {junto(-kAlLado), junto(kAlLado)};
  return info;
}

// Just past the end of the ground its border is meant, but not from the middle of the meadow behind it.
void VentanaVisor::PonSuelo(InfoPuntoVisor& info, int escenario) const {
  constexpr float kCerca = 50;
  Escenario* const e = mundo->GetEscenario(escenario);
  const auto suelo = e ? e->SueloBajoPantalla(info.enImagen, info.proyeccion) : std::nullopt;
  if (!suelo) return;
  if (suelo->fuera && std::abs(info.proyeccion.Proyecta(suelo->lugar.punto).y - info.enImagen.y) > kCerca) {
    info.fin = suelo->lugar;
  } else {
    info.lugar = suelo->lugar;
    info.borde = suelo->borde;
    info.altura = suelo->altura;
  }
}

// The nearest to the viewer. One that has no point there only counts until another one is found.
Area* VentanaVisor::ZonaEn(const InfoPuntoVisor& info, int escenario) const {
  const ReceptorVisores* const receptor = gestor.GetReceptor();
  if (!receptor) return nullptr;
  const PuntoEntero2 enImagen{mates::Suelo(info.enImagen.x), mates::Suelo(info.enImagen.y)};
  Area* hallada = nullptr;
  float cerca = std::numeric_limits<float>::infinity();
  for (const auto& area : mundo->Areas()) {
    if (area->escenario != escenario || !receptor->Acepta(*area) ||
        !area->ContienePuntoEnVista(info.proyeccion, enImagen))
      continue;
    const auto punto = area->PuntoEnZona(info.enImagen, info.proyeccion);
    const float fondo = punto ? Fondo(info, punto->punto) : std::numeric_limits<float>::infinity();
    if (hallada && fondo >= cerca) continue;
    hallada = area.get();
    cerca = fondo;
  }
  return hallada;
}

// What an order is aimed at comes first, and small things before what they lie on.
Bicho* VentanaVisor::BichoEn(const InfoPuntoVisor& info, int escenario) const {
  const ReceptorVisores* const receptor = gestor.GetReceptor();
  for (const Categoria c : {SELP, SELE}) {
    Bicho* hallado = nullptr;
    bool esObjetivo = false;
    for (Bicho* const b : mundo->Conjunto(c)) {
      if (b->GetEscenario() != escenario || !b->zonaSeleccion || (receptor && !receptor->Acepta(*b)) ||
          !EnVolumen(*b->zonaSeleccion, info.enImagen, info.proyeccion) ||
          (info.bicho && (!receptor || !receptor->SenalaDebajo(info, *b))))
        continue;
      const bool suyo = receptor && receptor->EsObjetivo(*b);
      if (hallado && (suyo != esObjetivo ? esObjetivo : !VaAntes(*b, *hallado, info))) continue;
      hallado = b;
      esObjetivo = suyo;
    }
    if (hallado) return hallado;
  }
  return nullptr;
}

// Of those who lean out somewhere, the nearest to the viewer.
Bicho* VentanaVisor::DobleEn(const InfoPuntoVisor& info, int escenario) const {
  Bicho* hallado = nullptr;
  float cerca = std::numeric_limits<float>::infinity();
  for (Bicho* const b : mundo->Percepcion().ConDummyActivo()) {
    if (!b || EstaVelado(*b) || b->dummy->GetEscenario() != escenario || !b->dummy->zonaSeleccion ||
        !EnVolumen(*b->dummy->zonaSeleccion, info.enImagen, info.proyeccion))
      continue;
    const float fondo = Fondo(info, b->dummy->GetLugar().punto);
    if (hallado && fondo >= cerca) continue;
    hallado = b;
    cerca = fondo;
  }
  return hallado;
}

std::optional<InfoPuntoVisor> VentanaVisor::BajoPuntero() const {
  const auto p = Raton();
  return p ? std::optional(PuntoEn(*p)) : std::nullopt;
}

std::vector<Bicho*> VentanaVisor::BichosEn(const Rect& r, bool todos) const {
  std::vector<Bicho*> hallados;
  const VistaFondo* const vista = camara.GetVista();
  if (!vista) return hallados;
  const ProyeccionVista& proyeccion = vista->GetProyeccion();
  const Punto2 a = EnImagen({r.x, r.y}), b = EnImagen({r.x + r.ancho, r.y + r.alto});
  const Rect enImagen{mates::Suelo(a.x), mates::Suelo(a.y), mates::Techo(b.x - a.x), mates::Techo(b.y - a.y)};
  const auto cae = [&](const Volumen& v, PuntoEntero2 ref, bool entero) {
    return enImagen.Contiene(ref) && (!entero || (v.SolapaRectanguloEnVista(proyeccion, enImagen, ref) &&
                                                  !v.TapadoEnVista(proyeccion)));
  };
  for (const Categoria c : {SELP, SELE})
    for (Bicho* const bicho : mundo->Conjunto(c)) {
      const Volumen* const v = bicho->zonaSeleccion.get();
      if (!v || std::ranges::find(hallados, bicho) != hallados.end()) continue;
      const PuntoEntero2 ref = v->PuntoReferenciaEnVista(proyeccion);
      const Punto2 punto{static_cast<float>(ref.x), static_cast<float>(ref.y)};
      // Those of another scenario are seen through a window or a door.
      const bool seVe = bicho->GetEscenario() == camara.GetEscenario() ||
                        (!todos && bicho->GetEscenario() == camara.EscenarioEn(punto));
      if (seVe && cae(*v, ref, todos || bicho->tipo == TipoBicho::VEHICULO)) hallados.push_back(bicho);
    }
  for (Bicho* const bicho : mundo->Percepcion().ConDummyActivo()) {
    const Volumen* const v = bicho ? bicho->dummy->zonaSeleccion.get() : nullptr;
    if (v && bicho->dummy->GetEscenario() == camara.GetEscenario() &&
        std::ranges::find(hallados, bicho) == hallados.end() &&
        cae(*v, v->PuntoReferenciaEnVista(proyeccion), todos))
      hallados.push_back(bicho);
  }
  return hallados;
}

V_Ventana::Cosa VentanaVisor::ConviertePunto(int x, int y) const {
  const InfoPuntoVisor info = PuntoEn({x, y});
  return {info.bicho, info.zona};
}

std::string VentanaVisor::GetTextoAyuda(int x, int y) const {
  if (HijaEnPunto(x, y)) return V_Ventana::GetTextoAyuda(x, y);
  const ReceptorVisores* const r = gestor.GetReceptor();
  if (!r || !r->ExplicaElMundo()) return {};
  const InfoPuntoVisor info = PuntoEn({x, y});
  if (const Bicho* const bicho = info.bicho ? info.bicho : info.doble) return bicho->TextoAyuda();
  return info.zona ? info.zona->TextoDescripcion() : std::string();
}
