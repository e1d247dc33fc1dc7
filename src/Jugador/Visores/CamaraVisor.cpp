#include "Jugador/Visores/CamaraVisor.h"

#include <algorithm>
#include <cmath>

#include "Base/utils/Configuracion.h"
#include "Base/utils/FlujoMemoria.h"
#include "Base/utils/Matematica.h"
#include "Base/utils/Poligono.h"
#include "Cuerpo/Escena/EscenarioGrafico.h"
#include "Cuerpo/Escena/GestorEscenarios.h"
#include "Jugador/Aplicacion/GestorAplicacion.h"
#include "Medios/EngineGrafico/GEFondo3D.h"
#include "Medios/EngineGrafico/NivelesZoom.h"
#include "Medios/EngineGrafico/VistaFondo.h"
#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Mundo.h"
#include "Mundo/Suelo/Escenario.h"

namespace {

constexpr int kTicksMezcla = 8;

float Grados(Angulo a) { return static_cast<float>(static_cast<int32_t>(a) / mates::kUnidadesPorGrado); }

bool EsZoom(float z) { return z >= kZoomInfimo && z <= 1000; }

// Where he has somebody, and wherever a briefing or the notebook shows him.
bool PuedeVerElJugador(int escenario) {
  const TipoPantalla p = gestorAplicacion ? gestorAplicacion->GetTipoPantalla() : TipoPantalla::Ninguna;
  if (p == TipoPantalla::Briefing || p == TipoPantalla::BriefingRed || p == TipoPantalla::Libreta ||
      p == TipoPantalla::LibretaRed)
    return true;
  for (const Bicho* const b : mundo->Aliados())
    if (b->GetEscenario() == escenario) return true;
  return false;
}

}  // namespace

void SueltaVista::operator()(VistaFondo* v) const { fondo->DestruyeVista(*v); }

CamaraVisor::CamaraVisor() = default;
CamaraVisor::~CamaraVisor() = default;

// --- What it shows ---

int CamaraVisor::GetEscenario() const { return escenario ? escenario->indice : -1; }
bool CamaraVisor::Es3D() const { return escenario && escenario->Es3D(); }

AngulosCamara CamaraVisor::GetAngulos() const {
  return vista ? AngulosCamara{vista->GetVista().giro, vista->GetVista().inclinacion} : AngulosCamara{};
}

AngulosCamara CamaraVisor::AngulosDefecto() const {
  if (escenario->camaras.empty()) return {0, mates::DeGrados(40)};
  const EscenarioGrafico::Angulos& a = escenario->camaras.front();
  return {mates::DeGrados(a.giro), mates::DeGrados(a.inclinacion)};
}

int CamaraVisor::EscenarioEn(Punto2 p) const {
  if (!vista) return GetEscenario();
  const auto camara = static_cast<size_t>(vista->GetCamara());
  int cual = escenario->indice;
  for (const EscenarioGrafico::ZonaAdicional& z : escenario->zonasAdicionales)
    if (camara < ZonaVistaAdicional::kCamaras && poligono::Contiene(z.zona.poligonos[camara], p))
      cual = z.escenario;
  return cual;
}

Vector3 CamaraVisor::SueloEn(Punto2 p) const {
  if (!vista) return {};
  const ProyeccionVista& proyeccion = vista->GetProyeccion();
  if (Escenario* const suelo = mundo->GetEscenario(EscenarioEn(p)))
    if (const auto hallado = suelo->SueloBajoPantalla(p, proyeccion))
      return proyeccion.DesproyectaAltura(p, hallado->lugar.punto.z);  // exactly under the point
  return proyeccion.DesproyectaAltura(p, 0);
}

Vector3 CamaraVisor::PuntoEnMedio() const {
  if (programados.lados) return programados.lados->pivote;
  if (vista && Es3D())
    if (const auto p = escenario->limites3D.Pivote(vista->GetProyeccion(), Centro(), escenario->posGiro))
      return *p;
  return SueloEn(Centro());
}

Vector3 CamaraVisor::PuntoDeMira(const Bicho& b) {
  return b.GetPosicion() + Vector3{0, 0, b.forma ? 25.0f : 0};
}

// --- Places ---

CamaraVisor::Lugar CamaraVisor::Lugar::Desde(int cual, const Vector3& punto, float giro,
                                             std::optional<float> inclinacion) {
  const EscenarioGrafico* const e = gestorEscenarios->GetEscenarioGrafico(cual);
  return {{cual, punto, e && !e->Es3D() ? e->VistaMasCercana(giro) : -1, inclinacion, giro}, {}};
}

void CamaraVisor::Lugar::Serializa(FlujoMemoria& flujo) {
  sitio.Serializa(flujo);
  flujo.Campo(zoom);
  if (!std::isfinite(sitio.punto.x + sitio.punto.y + sitio.punto.z) || (zoom && !EsZoom(*zoom)))
    flujo.Falla("a viewer looks nowhere");
}

CamaraVisor::Estado CamaraVisor::GetEstado() const {
  return {GetEscenario(), vista ? vista->GetCamara() : -1, GetAngulos(), control.GetEncuadre()};
}

bool CamaraVisor::PonEstado(const Estado& e) {
  if (!Muestra({{e.escenario, {}, e.camara, {}, {}}, e.encuadre.zoom})) return false;
  if (Es3D()) {
    vista->PonAngulos(e.angulos.giro, e.angulos.inclinacion);
    control.CalculaLimites();
  }
  control.PonEncuadre(e.encuadre);
  return true;
}

void CamaraVisor::PonTamano(PuntoEntero2 pixels) {
  const Vector3 enMedio = Pivote();
  control.PonTamano(pixels);
  if (vista) control.CentraEn(vista->GetProyeccion().Proyecta(enMedio), GetZoom());
  OlvidaPivote();
}

CamaraVisor::Lugar CamaraVisor::LugarActual() const {
  const AngulosCamara a = GetAngulos();
  return {{GetEscenario(), PuntoEnMedio(), vista ? vista->GetCamara() : -1, Grados(a.inclinacion),
           Grados(a.giro)},
          GetZoom()};
}

CamaraVisor::Lugar CamaraVisor::LugarEn(int cual) const {
  for (const Lugar& l : lugares)
    if (l.sitio.escenario == cual) return l;
  Lugar inicio;
  inicio.sitio.escenario = cual;
  if (const EscenarioGrafico* const e = gestorEscenarios->GetEscenarioGrafico(cual))
    inicio.sitio.punto = e->Es3D() ? e->posGiro.value_or(e->xyzDefecto) : e->xyzDefecto;
  return inicio;
}

void CamaraVisor::Recuerda(const Lugar& lugar) {
  std::erase_if(lugares, [&](const Lugar& l) { return l.sitio.escenario == lugar.sitio.escenario; });
  lugares.push_back(lugar);
}

void CamaraVisor::PasaEscenario(int cuantos) {
  const int n = gestorEscenarios->NumeroEscenarios();
  if (escenario) Muestra(LugarEn(((escenario->indice + cuantos) % n + n) % n));
}

bool CamaraVisor::CambiaEscenario(int cual) {
  EscenarioGrafico* const nuevo = gestorEscenarios->GetEscenarioGrafico(cual);
  if (!nuevo || !nuevo->fondo) return false;
  if (vista) Recuerda(LugarActual());
  ParaTodo();
  movida = true;
  if (congelada && PuedeVerElJugador(cual)) congelada = false;
  if (nuevo == escenario) return true;
  control.PonVista(nullptr, nullptr);
  vista.reset();
  escenario = nuevo;
  vista = {&nuevo->fondo->CreaVista(), SueltaVista{nuevo->fondo.get()}};
  return true;
}

bool CamaraVisor::Muestra(const Lugar& lugar) {
  const InicioVisor& sitio = lugar.sitio;
  if (!CambiaEscenario(sitio.escenario)) return false;
  if (Es3D()) {
    vista->PonZoom(configuracion->zoomGuai ? escenario->zoomBase : 1);
    const AngulosCamara a = AngulosDefecto();
    vista->PonAngulos(sitio.angulo ? mates::DeGrados(*sitio.angulo) : a.giro,
                      sitio.inclinacion ? mates::DeGrados(*sitio.inclinacion) : a.inclinacion);
  } else {
    EligeCamara(sitio.camara);
  }
  control.PonVista(vista.get(), escenario);
  control.CentraEn(vista->GetProyeccion().Proyecta(sitio.punto), lugar.zoom.value_or(escenario->zoomBase));
  return true;
}

void CamaraVisor::MuestraDeslizando(const Vector3& desde, const Lugar& lugar) {
  if (!vista) {
    Muestra(lugar);
    return;
  }
  const Ref<Bicho> seguido = SigueSiempre() ? travelling->GetBicho() : nullptr;
  const Punto2 pixel = vista->MundoAPantalla(desde);
  if (!Muestra(lugar)) return;

  const Punto2 medio = Centro(), punto = vista->GetProyeccion().Proyecta(lugar.sitio.punto),
               alli = control.GetEncuadre().esquina + pixel * (1 / GetZoom());
  const bool conLimites = control.conLimites;
  if (Es3D()) control.conLimites = false;
  control.CentraEn(medio + punto - alli, GetZoom());
  control.conLimites = conLimites;
  VeA(medio);
  travelling->Espera();
  mezcla = kTicksMezcla;
  if (seguido) Sigue(*seguido, true);
}

void CamaraVisor::MuestraDeslizandoYGira(const Vector3& desde, const Lugar& lugar, float giroFinal) {
  MuestraDeslizando(desde, lugar);
  if (!Es3D()) return;
  const AngulosCamara hasta{mates::DeGrados(giroFinal), GetAngulos().inclinacion};
  if (hasta == GetAngulos()) return;
  if (travelling)
    angulosAlLlegar = hasta;
  else
    AnimaAngulos(hasta);
}

void CamaraVisor::CentraEn(const Vector3& punto) {
  if (!vista) return;
  movida = true;
  OlvidaPivote();
  control.CentraEn(vista->GetProyeccion().Proyecta(punto), GetZoom());
}

void CamaraVisor::CentraEn(const Vector3& punto, int cual) {
  if (cual == GetEscenario())
    CentraEn(punto);
  else
    Muestra({{cual, punto, -1, {}, {}}, {}});
}

void CamaraVisor::CentraEn(Punto2 enImagen) {
  movida = true;
  CentraEn(Centro() + programados.Recorta(Centro(), enImagen - Centro()), GetZoom());
}

void CamaraVisor::CentraEn(Punto2 enImagen, float zoom) {
  OlvidaPivote();
  control.CentraEn(enImagen, zoom);
}

const Vector3& CamaraVisor::Pivote() {
  if (!pivote || travelling) {
    pivote = PuntoEnMedio();
    control.OlvidaGiro();
  }
  return *pivote;
}

void CamaraVisor::OlvidaPivote() {
  pivote.reset();
  control.OlvidaGiro();
}

void CamaraVisor::ParaTodo() {
  Para();
  animZoom.reset();
  animAngulos.reset();
  angulosAlLlegar.reset();
  programados = {};
  mezcla = 0;
}

void CamaraVisor::AcabaMezcla() {
  mezcla = 0;
  if (vista) vista->PonMezclada(false);
}

// --- Once a tick ---

void CamaraVisor::Actualiza() {
  if (!vista) return;
  if (mezcla > 0) --mezcla;
  AplicaScroll();
  if (animAngulos) {
    const AngulosCamara a = animAngulos->Paso(GetAngulos());
    const bool terminada = animAngulos->HaTerminado();
    PonAngulos(a);
    if (terminada) animAngulos.reset();
  }
  if (travelling) AvanzaTravelling();
  AvanzaZoom();
  vista->PonMezclada(mezcla > 0);
}

void CamaraVisor::AvanzaTravelling() {
  Bicho* const seguido = travelling->GetBicho();
  if (travelling->SigueBicho()) {
    if (!seguido) return Para();
    const int donde = gestorEscenarios->IndiceMostrado(seguido->GetEscenario());
    const bool aqui = donde == GetEscenario();
    if (travelling->EstaEsperando() && aqui) return;
    const Vector3 punto = PuntoDeMira(*seguido);
    if (!aqui) {
      const Travelling sigue = *travelling;
      InicioVisor alli;
      alli.escenario = donde;
      alli.punto = punto;
      Muestra({alli, 1.0f});
      travelling = sigue;
      return;
    }
    if (Es3D() && AvanzaGuia(*seguido)) return;
    travelling->PonDestino(vista->GetProyeccion().Proyecta(punto));
  } else if (travelling->EstaEsperando()) {
    return;
  }

  const Punto2 antes = control.GetEncuadre().esquina, d = travelling->Paso(Centro());
  Desplaza(d);
  // What lies beyond the limits is never reached.
  if (!travelling->HaLlegado() && (travelling->SigueSiempre() || control.GetEncuadre().esquina != antes))
    return;
  Para();
  if (angulosAlLlegar) AnimaAngulos(*std::exchange(angulosAlLlegar, std::nullopt));
}

bool CamaraVisor::AvanzaGuia(const Bicho& bicho) {
  const Sector* const sector = bicho.GetSector();
  const EscenarioGrafico::ZonaCamara* const zona =
      sector ? escenario->BuscaZonaCamaraAutomatica(*sector) : nullptr;
  if (!zona) {
    guia = {};
    return false;
  }
  const AngulosCamara a = GetAngulos();
  const VistaGuiada ahora{Grados(a.giro), Grados(a.inclinacion), GetZoom()};
  const ZonaGuiada quiere{GetEscenario(),
                          zona->zona,
                          zona->travelling,
                          {zona->angulos.giro, zona->angulos.inclinacion, zona->zoom}};
  if (!guia.Actualiza(quiere, ahora)) return true;

  const VistaGuiada nueva = guia.Paso(ahora);
  PonAngulos({mates::DeGrados(nueva.giro), mates::DeGrados(nueva.inclinacion)});
  const Punto2 destino =
      vista->GetProyeccion().Proyecta(zona->travelling ? bicho.GetPosicion() : zona->punto);
  control.CentraEn(guia.PasoCentro(Centro(), destino), nueva.zoom);
  return true;
}

void CamaraVisor::Serializa(FlujoMemoria& flujo) {
  // The view may have another size when it is loaded: then its middle counts.
  Estado e = GetEstado();
  Punto2 medio = Centro();
  flujo.Campos(e.escenario, e.camara, e.angulos.giro, e.angulos.inclinacion, e.encuadre.esquina,
               e.encuadre.zoom, medio);
  if (!flujo.Guarda()) {
    const Punto2 suma = e.encuadre.esquina + medio;
    if (flujo.Fallo() || !std::isfinite(suma.x + suma.y) || !EsZoom(e.encuadre.zoom) || !PonEstado(e))
      return flujo.Falla("a viewer shows nothing");
    if (Centro() != medio) CentraEn(medio, e.encuadre.zoom);
  }

  // A recording that goes back to a saved game has to glide on as its playback does.
  flujo.Campos(movida, congelada, velocidad);
  if (!flujo.Guarda() && !(LongitudCuadrada(velocidad) < 1e6f)) velocidad = {};
  lugares.resize(flujo.Cuenta(lugares.size(), sizeof(InicioVisor) / 2));
  for (Lugar& l : lugares) l.Serializa(flujo);
  programados.Serializa(flujo);
  bool viaja = travelling.has_value();
  flujo.Campo(viaja);
  if (viaja && !travelling) travelling.emplace();
  if (viaja) travelling->Serializa(flujo);
  guia.Serializa(flujo);
  if (flujo.Guarda() || !flujo.Fallo()) return;
  lugares.clear();
  guia = {};
  ParaTodo();
}
