#include "Jugador/Aplicacion/TablonAvisos.h"

#include <algorithm>
#include <utility>

#include "Jugador/Aplicacion/GestorAplicacion.h"
#include "Jugador/Briefing/Interludio.h"
#include "Jugador/Herramientas/Familias.h"
#include "Jugador/Interfaz/InterfazJuego.h"
#include "Jugador/Interfaz/VentanaCaras.h"
#include "Jugador/Partida/Partida.h"
#include "Jugador/Partida/VentanasPartida.h"
#include "Medios/LibreriaGrafica/AreaDibujo.h"
#include "Medios/LibreriaGrafica/Fuente.h"
#include "Medios/LibreriaGrafica/TextoPartido.h"
#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Bicho/Marcas.h"
#include "Mundo/Mundo.h"

namespace {

constexpr int kFramesAviso = 75, kFramesPorLetra = 3, kFramesPregunta = 750;
constexpr int kFramesParaLeer = 10;  // a question
constexpr int kFramesDePaso = 50;    // whoever is hidden for less may only be passing by
constexpr size_t kMaximo = 3;        // more of them would hide what they speak of
constexpr int kPaso = 30, kMargen = 12;
constexpr int kElegido = 1000;  // how much whoever has the orders counts for: more than all others

const Fuente& Letra() { return *gestorAplicacion->Fuentes().fuente14; }

// How much of what the player watches lies behind: his own people, whoever is stunned and has to be tied up,
// and soldiers. A small picture of what happens elsewhere is like whoever has the orders.
int Tapados(const Rect& sitio) {
  constexpr int kSuyo = 10, kSoldado = 1, kMedioAncho = 14, kAlto = 50;
  VentanasPartida& ventanas = *partida->GetVentanas();
  InterfazJuego& interfaz = ventanas.Interfaz();
  const VentanaVisor *const visor = ventanas.Visores().Activo(), *const drama = ventanas.Visores().GetDrama();
  const SubInterfaz* const actual = interfaz.GetPanelActual();
  const bool imagen = (drama && SeSolapan(sitio, drama->GetRect())) ||
                      (ventanas.interludio && ventanas.interludio->Tapa(sitio));
  const auto tapa = [&](const Bicho& b) {
    const auto pies = visor && visor->camara.GetEscenario() == b.GetEscenario()
                          ? visor->EnPantalla(b.GetPosicion())
                          : std::nullopt;
    return pies && SeSolapan(sitio, {pies->x - kMedioAncho, pies->y - kAlto, 2 * kMedioAncho, kAlto});
  };
  int tapados = imagen ? kElegido : 0;
  for (const Bicho* const b : interfaz.GetOfrecidos())
    if (tapa(*b)) tapados += actual && actual->ContieneBicho(*b) ? kElegido : kSuyo;
  for (const Bicho* const b : mundo->Alemanes())
    if (EsSoldado(b->tipo) && !(b->estado & Bicho::kFueraDeJuego || b->marcas & kMarcaAmordazado) &&
        interfaz.Acepta(*b) && tapa(*b))
      tapados += EsAmordazable(*b) ? kSuyo : kSoldado;
  return tapados;
}

bool SobreElTitulo() {
  const Pantalla* const actual = gestorAplicacion->GetPantallaActual();
  return actual && actual->AvisosArriba();
}

bool HayPanel() {
  return partida && partida->GetVentanas() && partida->GetVentanas()->Interfaz().Terminal().visible;
}

// The faces stay beside an open backpack. Where a long row leaves no room to read in, it lies behind.
int JuntoALasCaras(int ancho) {
  if (!SobreElTitulo() || !HayPanel() || gestorAplicacion->GetTipoPantalla() == TipoPantalla::Resultado)
    return 0;
  const Rect& caras = partida->GetVentanas()->Interfaz().Caras().GetRect();
  const int x = caras.x + caras.ancho;
  return x <= ancho / 2 ? x : 0;
}

}  // namespace

void TablonAvisos::Quita(std::string_view texto) {
  std::erase_if(avisos, [&](const Aviso& a) { return a.texto == texto; });
}

void TablonAvisos::Pon(std::string texto, bool deMision, bool urge) {
  if (!Tiene(texto)) framesTapando = kFramesDePaso;  // their place is chosen anew
  Quita(texto);
  if (avisos.size() == kMaximo) {  // the oldest makes room, and what urges only for want of others
    const auto sobra = std::ranges::find(avisos, false, &Aviso::urge);
    avisos.erase(sobra != avisos.end() ? sobra : sobra - 1);
  }
  const int frames = std::max(kFramesAviso, kFramesPorLetra * static_cast<int>(texto.size()));
  avisos.insert(urge ? avisos.begin() : avisos.end(),
                {std::move(texto), deMision, urge, gestorAplicacion->Modo().EnPausa(), frames});
}

// Asked again while it is being read, it goes on: whoever keeps pressing is heard in the end.
void TablonAvisos::Pregunta(std::string texto) {
  const auto suya = std::ranges::find_if(
      avisos, [&](const Aviso& a) { return a.pregunta && a.texto == texto && !Tiene(texto); });
  const int frames = suya != avisos.end() ? suya->frames : kFramesPregunta;
  OlvidaPregunta();
  Pon(std::move(texto), true, true);
  avisos.front().frames = frames;
  avisos.front().pregunta = true;
}

void TablonAvisos::OlvidaPregunta() {
  std::erase_if(avisos, [](const Aviso& a) { return a.pregunta; });
}

// A key that bounces or is pressed twice in haste answers nothing that nobody can have read yet.
bool TablonAvisos::Tiene(std::string_view texto) const {
  return std::ranges::any_of(avisos, [&](const Aviso& a) {
    return a.texto == texto && (!a.pregunta || a.frames <= kFramesPregunta - kFramesParaLeer);
  });
}

bool TablonAvisos::Hay() const { return std::ranges::count(avisos, false, &Aviso::pregunta) > 0; }
bool TablonAvisos::Cabe() const { return avisos.size() < kMaximo; }

void TablonAvisos::OlvidaLosDeMision(bool conPregunta) {
  std::erase_if(avisos, [&](const Aviso& a) { return a.deMision && (conPregunta || !a.pregunta); });
}

Rect TablonAvisos::Sitio(const AreaDibujo& area, const std::vector<std::string>& lineas, bool alPie) const {
  constexpr int kBajoLasCaras = VentanaCaras::kBajo + 10;     // a mission's, which a long one would cover
  constexpr int kSobreElPanel = VentanaTerminal::kAlto + 28;  // and its line of advice
  constexpr int kSobreElTitulo = 2;
  int ancho = 0;
  for (const std::string& linea : lineas) ancho = std::max(ancho, Letra().AnchoTexto(linea));
  const int alto = kPaso * static_cast<int>(lineas.size());
  const int arriba = SobreElTitulo() ? kSobreElTitulo : std::max(area.Alto() / 8, kBajoLasCaras);
  return {(area.Ancho() - ancho) / 2, alPie ? area.Alto() - kSobreElPanel - alto : arriba, ancho, alto};
}

// One below the other, where they hide least when one comes. While they are read they only change places for
// whoever has the orders and stays behind them.
int TablonAvisos::Pinta(const AreaDibujo& pantalla) {
  const int x = JuntoALasCaras(pantalla.Ancho());
  const AreaDibujo area = pantalla.Parte({x, 0, pantalla.Ancho() - x, pantalla.Alto()});
  std::vector<std::string> lineas;
  for (Aviso& aviso : avisos) {
    std::ranges::move(PartirParejo(aviso.texto, Letra(), area.Ancho() - 2 * kMargen),
                      std::back_inserter(lineas));
    const bool porLeer = aviso.pregunta && aviso.frames > kFramesPregunta - kFramesParaLeer;
    if (porLeer || aviso.enPausa || !gestorAplicacion->Modo().EnPausa()) --aviso.frames;
  }
  std::erase_if(avisos, [](const Aviso& a) { return a.frames <= 0; });
  if (lineas.empty() || !HayPanel() || SobreElTitulo()) {
    abajo = false;
    framesTapando = kFramesDePaso;
  } else if (const int desde = framesTapando < kFramesDePaso ? kElegido : 1;
             Tapados(Sitio(area, lineas, abajo)) / desde <= Tapados(Sitio(area, lineas, !abajo)) / desde) {
    framesTapando = 0;
  } else if (++framesTapando > kFramesDePaso) {
    abajo = !abajo;
  }

  const Rect sitio = Sitio(area, lineas, abajo);
  for (int y = sitio.y; const std::string& linea : lineas) {
    gestorAplicacion->PintaCartel(area, y, linea);
    y += kPaso;
  }
  return abajo ? 0 : sitio.y + sitio.alto;
}
