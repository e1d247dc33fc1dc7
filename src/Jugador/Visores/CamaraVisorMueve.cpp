// How the player moves a viewer's camera: scrolling, zoom, turning and the cameras of 2D scenarios.
#include <algorithm>
#include <array>
#include <cmath>
#include <utility>

#include "Base/utils/Matematica.h"
#include "Cuerpo/Escena/EscenarioGrafico.h"
#include "Jugador/Visores/CamaraVisor.h"
#include "Medios/EngineGrafico/GEFondo3D.h"
#include "Medios/EngineGrafico/NivelesZoom.h"
#include "Medios/EngineGrafico/VistaFondo.h"
#include "Medios/Input/DispositivoRaton.h"

namespace {

constexpr int kTicksMezclaMovimiento = 5;
constexpr float kAceleracionViaje = 4;
constexpr float kFactorAnimacion = 1.0522f;

struct DatosRitmo {
  float scroll;  // pixels
  float zoom;    // factor, where there are no levels
  Angulo giro;
  float factorNivel;  // from one level to the next, in so many steps
  int pasosNivel;
};
constexpr std::array<DatosRitmo, 3> kRitmos{{{12, 1.05f, 1u << 26, kFactorAnimacion, 6},
                                             {4, 1.015f, 1u << 25, 1.0258f, 13},
                                             {16, 1.085f, 1u << 27, 1.1266f, 2}}};
const DatosRitmo& Datos(RitmoCamara r) { return kRitmos[static_cast<size_t>(r)]; }

}  // namespace

// --- Scrolling ---

void CamaraVisor::Scroll(Punto2 sentido, RitmoCamara ritmo) {
  if (animAngulos) return;
  velocidadMaxima = Datos(ritmo).scroll * 1.5f / std::min(GetZoom(), 1.0f);
  impulso = impulso + sentido * (velocidadMaxima / 15);
  movida = true;
  OlvidaPivote();
}

void CamaraVisor::AplicaScroll() {
  constexpr float kNada = 0.1f;
  const bool suelto = impulso == Punto2{};
  for (float Punto2::*eje : {&Punto2::x, &Punto2::y}) {
    float& v = velocidad.*eje;
    if (std::abs(impulso.*eje) >= kNada) {
      v = std::clamp(v + impulso.*eje, -velocidadMaxima, velocidadMaxima);
    } else if (suelto || !desviada) {
      v /= 2;
      if (std::abs(v) < kNada) v = 0;
    }
  }
  impulso = {};
  if (velocidad == Punto2{}) return;

  const Punto2 antes = control.GetEncuadre().esquina, sigue = Desplaza(velocidad),
               hecho = control.GetEncuadre().esquina - antes;
  desviada = sigue != velocidad;
  velocidad = sigue;
  if (hecho.x == 0) velocidad.x = 0;
  if (hecho.y == 0) velocidad.y = 0;
  if (travelling) travelling->Espera();
}

bool CamaraVisor::DesplazandoRapido() const {
  return std::max(std::abs(velocidad.x), std::abs(velocidad.y)) >= 0.75f * velocidadMaxima;
}

// --- Zoom ---

void CamaraVisor::PonZoom(float zoom) {
  if (!vista || !programados.AdmiteZoom(zoom)) return;
  const float antes = GetZoom();
  control.PonZoom(programados.lados ? vista->GetProyeccion().Proyecta(programados.lados->pivote) : Centro(),
                  zoom);
  movida = true;
  OlvidaPivote();
  if (GetZoom() != antes) mezcla = kTicksMezclaMovimiento;
}

void CamaraVisor::CambiaZoom(bool acerca, RitmoCamara ritmo) {
  const DatosRitmo& datos = Datos(ritmo);
  const float zoom = GetZoom();
  const auto paso = [acerca](float z, float factor) { return acerca ? z * factor : z / factor; };
  movida = true;
  if (!ConNiveles()) return PonZoom(paso(zoom, datos.zoom));

  const int nivel = acerca ? NivelMayorQue(zoom) : NivelMenorQue(zoom);
  if (animZoom || nivel < 0) return;
  const float hasta = NivelZoom(nivel), factor = datos.factorNivel;
  if (zoom < kZoomMenor) return PonZoom(std::min(zoom * factor, hasta));
  if (zoom > kZoomMayor) return PonZoom(std::max(zoom / factor, hasta));
  if (!acerca && hasta < 1 && !PuedeAlejarseA(nivel)) return;

  ritmoZoom = ritmo;
  // As many of the steps from the level before as are still to be made.
  float desde = NivelZoom(acerca ? nivel + 1 : nivel - 1);
  int pasos = datos.pasosNivel;
  for (; pasos > 0 && (acerca ? desde < zoom : desde > zoom); --pasos) desde = paso(desde, factor);
  animZoom.emplace(acerca, pasos > 0 ? desde : hasta, hasta, factor, pasos);
}

// Levels without a picture are passed by.
bool CamaraVisor::PuedeAlejarseA(int nivel) const {
  while (nivel < NumNivelesZoom() && !vista->TieneNivel(nivel)) ++nivel;
  return nivel < NumNivelesZoom() && control.AdmiteZoom(NivelZoom(nivel));
}

void CamaraVisor::AnimaZoom(float desde, float hasta) {
  if (std::abs(desde - hasta) > 0.001f) animZoom.emplace(hasta > desde, desde, hasta, kFactorAnimacion);
}

void CamaraVisor::AvanzaZoom() {
  if (animZoom) {
    const bool grabada = dispositivoRaton && dispositivoRaton->EntradaGrabada();
    if (!grabada && !vista->EstaLista()) return;
    PonZoom(grabada ? animZoom->PasoGrabado() : animZoom->Paso());
    if (!animZoom->HaTerminado()) return;
    const bool acerca = animZoom->Acerca();
    animZoom.reset();
    if (const int nivel = NivelDeZoom(GetZoom()); ConNiveles() && nivel >= 0 && !vista->TieneNivel(nivel))
      CambiaZoom(acerca, ritmoZoom);
  } else if (ConNiveles() && !Es3D() && NivelDeZoom(GetZoom()) < 0) {
    PonZoom(NivelZoom(std::max(NivelMayorQue(GetZoom()), 0)));
  }
  if (programados.pendientes) AplicaPendientes();
}

void CamaraVisor::ZoomNormal() {
  if (!vista) return;
  animZoom.reset();
  if (std::abs(GetZoom() - escenario->zoomBase) > 0.01f) PonZoom(escenario->zoomBase);
  if (Es3D() || control.libre) PonAngulos({GetAngulos().giro, AngulosDefecto().inclinacion});
  OlvidaPivote();
  movida = true;
}

// --- Programmed limits ---

void CamaraVisor::PonLimites(const Rect& r) {
  constexpr int kMenor = 10;
  if (!vista || Es3D()) return;
  const bool ancho = r.ancho > kMenor, alto = r.alto > kMenor;
  programados.lados = {{ancho ? r.x : 0, alto ? r.y : 0, ancho ? r.ancho : 0, alto ? r.alto : 0},
                       Centro(),
                       SueloEn(Centro()),
                       GetZoom()};
}

void CamaraVisor::PonMascaraCamaras(int vedadas) {
  if (!vista || Es3D()) return;
  programados.camarasVedadas =
      static_cast<uint8_t>(vedadas >= 0 ? vedadas : 15 & ~(1 << std::clamp(vista->GetCamara(), 0, 4)));
}

void CamaraVisor::ProgramaZoom(float desde, float hasta, const LimitesProgramados::Pendientes& p) {
  programados.pendientes.reset();
  if (p.lados || p.zoom || p.camarasVedadas != 0) programados.pendientes = p;
  AnimaZoom(desde, hasta);
}

void CamaraVisor::AplicaPendientes() {
  const LimitesProgramados::Pendientes p = *std::exchange(programados.pendientes, std::nullopt);
  if (p.lados) PonLimites(*p.lados);
  if (p.zoom && !Es3D() && p.zoom->Contiene(GetZoom())) programados.zoom = p.zoom;
  if (p.camarasVedadas != 0) PonMascaraCamaras(p.camarasVedadas);
}

// --- Angles ---

void CamaraVisor::PonAngulos(AngulosCamara a) {
  if (!vista) return;
  const Vector3 alrededor = Pivote();
  movida = true;
  if (Es3D()) return control.Gira(a, alrededor, GetZoom());
  // Only from where the scenario was drawn.
  const GEFondo3D& fondo = *escenario->fondo;
  for (int i = 0; i < fondo.NumCamaras(); ++i)
    if (const CamaraVista& c = *fondo.GetVista(i);
        GradosEnteros(c.giro) == GradosEnteros(a.giro) &&
        GradosEnteros(c.inclinacion) == GradosEnteros(a.inclinacion))
      return PonCamara(i);
}

void CamaraVisor::AnimaAngulos(AngulosCamara hasta, float aceleracion, float maxima) {
  animAngulos.emplace(hasta, aceleracion, maxima);
}

std::vector<AngulosCamara> CamaraVisor::AngulosPredefinidos() const {
  std::vector<AngulosCamara> angulos;
  if (escenario)
    for (const EscenarioGrafico::Angulos& a : escenario->camaras)
      angulos.push_back({mates::DeGrados(a.giro), mates::DeGrados(a.inclinacion)});
  if (angulos.empty())
    for (const double giro : {0, 90, 180, 270})
      angulos.push_back({mates::DeGrados(giro), mates::DeGrados(40)});
  return angulos;
}

void CamaraVisor::PasaAngulo(int sentido) {
  PonAngulos(AnguloVecino(AngulosPredefinidos(), GetAngulos().giro, sentido));
  if (travelling) Para();
}

void CamaraVisor::AnimaAlSiguienteAngulo(float aceleracion, float maxima) {
  AnimaAngulos(SiguienteAngulo(AngulosPredefinidos(), GetAngulos()), aceleracion, maxima);
}

void CamaraVisor::Gira(int sentido, RitmoCamara ritmo) {
  animAngulos.reset();
  const AngulosCamara a = GetAngulos();
  PonAngulos({sentido > 0 ? a.giro + Datos(ritmo).giro : a.giro - Datos(ritmo).giro, a.inclinacion});
}

void CamaraVisor::Inclina(int sentido) {
  constexpr Angulo kGrado = mates::DeGrados(1);
  const AngulosCamara a = GetAngulos();
  PonAngulos({a.giro, sentido > 0 ? a.inclinacion + kGrado : a.inclinacion - kGrado});
}

// --- Cameras ---

void CamaraVisor::EligeCamara(int i) {
  const int n = escenario->fondo->NumCamaras();
  if (i < 0 || i >= n) i = escenario->camaraDefecto;
  vista->PonCamara(i >= 0 && i < n ? i : 0);
}

void CamaraVisor::PonCamara(int i) {
  if (!vista || congelada) return;
  if (Es3D()) {
    if (const CamaraVista* const c = escenario->fondo->GetVista(i)) PonAngulos({c->giro, c->inclinacion});
    return;
  }
  const Vector3 enMedio = Pivote();
  EligeCamara(i);
  control.CalculaLimites();
  control.CentraEn(vista->GetProyeccion().Proyecta(enMedio), GetZoom());
  movida = true;
  // This one's picture may be too small for where the zoom was going.
  if (animZoom && !animZoom->Acerca() && ConNiveles() && !control.AdmiteZoom(animZoom->GetObjetivo()))
    animZoom.reset();
  if (programados.lados) programados.lados->centro = Centro();
}

void CamaraVisor::CambiaCamara(int i) {
  if (programados.pendientes) return;
  animAngulos.reset();
  PonCamara(i);
  if (travelling && !travelling->SigueBicho()) Para();
}

void CamaraVisor::PasaCamara(int sentido) {
  if (!vista || Es3D()) return;
  const GEFondo3D& fondo = *escenario->fondo;
  const int n = fondo.NumCamaras() - fondo.UltimaEspecial();
  if (n < 1) return;
  // Where there is no other side, the mission may have begun with the extra one, since only that shows water.
  const int i = n == 1 ? std::max(escenario->camaraDefecto, 0)
                       : (std::min(vista->GetCamara(), sentido > 0 ? n - 1 : n) + sentido + n) % n;
  if (programados.AdmiteCamara(i)) CambiaCamara(i);
}

void CamaraVisor::PonCamaraExtra() {
  if (vista && !Es3D() && escenario->fondo->UltimaEspecial())
    CambiaCamara(escenario->fondo->NumCamaras() - 1);
}

// --- Travels ---

void CamaraVisor::VeA(Punto2 p, float velocidad) {
  if (travelling && !travelling->SigueBicho()) return travelling->PonDestino(p);
  Para();
  travelling.emplace(p, kAceleracionViaje, velocidad);
}

void CamaraVisor::VeA(const Vector3& punto, float velocidad) {
  if (vista) VeA(vista->GetProyeccion().Proyecta(punto), velocidad);
}

bool CamaraVisor::SigueA(const Bicho& bicho) const { return travelling && travelling->Objetivo() == &bicho; }

void CamaraVisor::Sigue(Bicho& bicho, bool siempre, float velocidad) {
  Para();
  guia = {};  // or the view of his zone would count as reached
  travelling.emplace(bicho, siempre, kAceleracionViaje, velocidad);
}

void CamaraVisor::Para() {
  travelling.reset();
  OlvidaPivote();
}
