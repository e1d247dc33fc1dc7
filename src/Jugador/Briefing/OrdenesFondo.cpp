#include "Jugador/Briefing/OrdenesFondo.h"

#include <utility>

#include "Base/Plataforma/Reloj.h"
#include "Base/utils/Configuracion.h"
#include "Base/utils/Informe.h"
#include "Jugador/Briefing/GuionBriefing.h"
#include "Jugador/Partida/Partida.h"
#include "Jugador/Partida/VentanasPartida.h"
#include "Medios/Input/DispositivoRaton.h"
#include "Medios/LibreriaGrafica/AreaDibujo.h"
#include "Medios/Sonido/FachadaSonido.h"
#include "Medios/Ventanas/VentanaPrincipal.h"
#include "Mision/Intendencia/LecturaReglas.h"
#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Bicho/RosterAliados.h"

CamaraVisor* CamaraDeVisor(int32_t visor) {
  VentanasPartida* ventanas = partida->GetVentanas();
  if (!ventanas || visor < 0 || visor >= ventanas->Visores().NumVisores()) return nullptr;
  return &ventanas->Visores().Visor(visor).camara;
}

Bicho* BichoDeBriefing(const ElementoNotacion& e) {
  const Nombre32 token = e.GetNombre32("BICHO");
  mundo->AvisaSiFaltaBicho("briefing", token);
  return mundo->BuscaBichoPorToken(token);
}

float LeeVelocidadViaje(const ElementoNotacion& e, bool conLasMasLentas) {
  constexpr std::array<std::string_view, 4> kPalabras{"RAPIDO", "LENTO", "MUY_LENTO", "ULTRA_LENTO"};
  constexpr std::array<float, 4> kVelocidades{80, 20, 10, 5};
  const int32_t i = IndiceSinCaja(kPalabras, e.GetCadena("VELOCIDAD"));
  return i < 0 || (i > 1 && !conLasMasLentas) ? CamaraVisor::kVelocidadViaje : kVelocidades[i];
}

void Compas::Empieza(int64_t microsegundos) {
  constexpr int64_t kFrame = plataforma::kFrecuencia / 25;
  if (microsegundos > 0 && dispositivoRaton && dispositivoRaton->EntradaGrabada())
    quedan = (microsegundos + kFrame - 1) / kFrame;
}

bool Compas::Sigue(bool suena) { return quedan ? --*quedan > 0 : suena; }

// --- Sound ---

OrdenStartWave::OrdenStartWave(GuionBriefing& g, TipoFondo t, const ElementoNotacion& e)
    : OrdenFondo(g, t), fichero(e.GetCadena("FILE")) {
  if (!fichero.empty()) fichero.insert(0, CarpetaHablaDeRol(e.GetCadena("ESP")));
  const RetratosAnimados* const retratos = GuionBriefing::Retratos();
  if (!retratos || !e.Tiene("ANIM_CARA")) return;
  cara = retratos->Cara(e.GetCadena("ANIM_CARA"));
  AvisaSiFalta(cara >= 0, "briefing", "face", e.GetCadena("ANIM_CARA"));
  hablar = retratos->BuscaAnimacion(cara, e.GetCadena("ANIM_SEC", "HABLAR"));
  quieto = retratos->BuscaAnimacion(cara, e.GetCadena("ANIM_SEC_MANTENER", "QUIETO"));
  esperaCara = e.GetBool("MANTENER_CARA") ? -1 : e.GetEntero("TIME_MANTENER_CARA", 20);
}

void OrdenStartWave::Empieza() {
  if (fichero.empty() || !configuracion) return;
  if (tipo == TipoFondo::Musica) {
    guion.musica = sonido = LanzaStreamEnBucle(fichero, configuracion->volMusicaJuego);
  } else {
    sonido = LanzaSonidoStream(fichero, configuracion->volBriefing);
    compas.Empieza(DuracionStream(fichero));
  }
  if (cara >= 0) guion.MuestraCara(cara, hablar, quieto);
}

bool OrdenStartWave::SigueVivo() { return compas.Sigue(StreamSonando(sonido)); }

void OrdenStartWave::Finaliza() {
  ParaSonidoStream(std::exchange(sonido, 0));
  if (cara >= 0) guion.MantenCara(esperaCara);
}

void OrdenStartWave::Pausa(bool si) { PausaSonidoStream(sonido, si); }

void OrdenStartWaveMFadeOut::Empieza() {
  musica = guion.musica;
  if (configuracion) nivel = configuracion->volMusicaJuego;
}

bool OrdenStartWaveMFadeOut::SigueVivo() {
  constexpr float kPaso = 0.025f;
  if (nivel <= 0) {
    ParaSonidoStream(musica);
    return false;
  }
  nivel = std::max(nivel - kPaso, 0.0f);
  SetVolumenSonidoStream(musica, nivel);
  return true;
}

// --- The camera ---

OrdenStartGoto::OrdenStartGoto(GuionBriefing& g, TipoFondo t, const ElementoNotacion& e)
    : OrdenFondo(g, t),
      visor(e.GetEntero("VISOR", static_cast<int>(t) - static_cast<int>(TipoFondo::Viaje))),
      pos(e.GetVector3("POS")),
      bicho(BichoDeBriefing(e)),
      velocidad(LeeVelocidadViaje(e, true)) {}

void OrdenStartGoto::Empieza() {
  if (CamaraVisor* camara = CamaraDeVisor(visor)) camara->VeA(bicho ? bicho->GetPosicion() : pos, velocidad);
}

bool OrdenStartGoto::SigueVivo() {
  const CamaraVisor* camara = CamaraDeVisor(visor);
  return camara && camara->Viaja();
}

OrdenStartGiraCamara::OrdenStartGiraCamara(GuionBriefing& g, TipoFondo t, const ElementoNotacion& e)
    : OrdenFondo(g, t),
      visor(e.GetEntero("VISOR")),
      ticks(e.GetEntero("TICKS", 1)),
      incGiro(e.GetBool("LEFT") ? 0 - e.GetAngulo("INC_GIRO") : e.GetAngulo("INC_GIRO")) {}

bool OrdenStartGiraCamara::SigueVivo() {
  CamaraVisor* camara = CamaraDeVisor(visor);
  if (!camara || !camara->Es3D()) return false;
  const AngulosCamara angulos = camara->GetAngulos();
  camara->PonAngulos({angulos.giro + incGiro, angulos.inclinacion});
  return ticks <= 0 || --ticks > 0;
}

// --- Pictures ---

OrdenStartBmp::OrdenStartBmp(GuionBriefing& g, TipoFondo t, const ElementoNotacion& e)
    : OrdenFondo(g, t), fichero(e.GetCadena("LIB")), nombre(e.GetCadena("BMP")) {
  if (!fichero.empty()) fichero.insert(0, e.GetBool("DIRMIS") ? mundo->CarpetaMision() : "DATA\\BRIEFING\\");
}

void OrdenStartBmp::Empieza() {
  if (fichero.empty() || nombre.empty()) return;
  libreria = std::make_unique<LibreriaGrafica>();
  libreria->Carga(fichero);
  libreria->CalculaPaletas();
  grafico = libreria->BuscaGrafico(nombre);
  if (!grafico)
    Informa(Gravedad::Aviso, "%s: no picture %s for the briefing", fichero.c_str(), nombre.c_str());
}

void OrdenStartBmp::Finaliza() {
  grafico = nullptr;
  libreria.reset();
}

void OrdenStartBmp::PintaFondo(const AreaDibujo& area) {
  if (grafico) area.PintaGrafico(0, 0, grafico);
}

OrdenStartFade::OrdenStartFade(GuionBriefing& g, TipoFondo t, const ElementoNotacion& e)
    : OrdenFondo(g, t), ticks(e.GetEntero("TICKS", 30)), mantener(e.GetBool("MANTENER")) {
  final = std::min(1.0f, e.GetReal("FIN", 1));
  inicial = std::min(final, std::max(0.0f, e.GetReal("INI")));
  const Vector3 rgb = e.GetVector3("RGB");
  const auto canal = [](float v) { return static_cast<int>(std::min(255.0f, std::max(0.0f, v))); };
  color = AreaDibujo::ColorRGB(canal(rgb.x), canal(rgb.y), canal(rgb.z));
}

bool OrdenStartFade::SigueVivo() { return contador >= ticks || ++contador < ticks || mantener; }

void OrdenStartFade::PintaFondo(const AreaDibujo& area) {
  if (ticks <= 0) return;
  const float nivel = inicial + (final - inicial) * static_cast<float>(contador) / static_cast<float>(ticks);
  if (nivel > 0) area.FundeColor(std::min(nivel, 1.0f), color);
}

// --- Interludes ---

OrdenStartInterludio::OrdenStartInterludio(GuionBriefing& g, TipoFondo t, const ElementoNotacion& e)
    : OrdenFondo(g, t),
      fichero(e.Tiene("POSVENTANA") ? e.GetCadena("FILE") : ""),
      pos(e.GetPuntoEntero2("POSVENTANA")),
      rellenaFondo(e.GetBool("FILLFONDO")) {}

void OrdenStartInterludio::Empieza() {
  if (!fichero.empty()) interludio = Interludio::Carga(fichero, pos, rellenaFondo);
}

void OrdenStartInterludio::PintaFondo(const AreaDibujo& area) {
  if (interludio) interludio->Pinta(area);
}

// --- Films ---

VideoBriefing::VideoBriefing(const ElementoNotacion& e)
    : fichero(e.GetCadena("FILE")), pos(e.GetPuntoEntero2("POS")) {
  if (e.Tiene("TAM")) tamano = e.GetPuntoEntero2("TAM");
}

std::unique_ptr<ReproductorVideo> VideoBriefing::Abre() const {
  if (fichero.empty() || !ventanaPrincipal) return nullptr;
  const PuntoEntero2 lados =
      tamano.value_or(PuntoEntero2{Configuracion::kAnchoBase, Configuracion::kAltoBase});
  auto video = std::make_unique<ReproductorVideo>();
  if (!video->Abre(ventanaPrincipal->dispositivo, "DATA\\WOFIP\\" + fichero,
                   {.sitio = Rect{pos.x, pos.y, lados.x, lados.y}, .recorta = !tamano}))
    return nullptr;
  return video;
}

OrdenStartVideo::OrdenStartVideo(GuionBriefing& g, TipoFondo t, const ElementoNotacion& e)
    : OrdenFondo(g, t), datos(e), precargado(e.GetBool("PRECARGADO")) {}

void OrdenStartVideo::Empieza() {
  video = precargado ? std::move(guion.videoPrecargado) : datos.Abre();
  compas.Empieza(video ? video->Duracion() : 0);
}

void OrdenStartVideo::Pausa(bool si) {
  pausado = si;
  if (video && si) video->Para();
}

void OrdenStartVideo::PintaFondo(const AreaDibujo&) {
  if (!video) return;
  if (pausado)
    video->Pinta();
  else
    video->Actualiza();
}
