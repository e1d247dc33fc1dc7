#include "Jugador/Red/ChatRed.h"

#include <algorithm>
#include <utility>
#include <vector>

#include "Base/Plataforma/PaqueteRed.h"
#include "Base/Plataforma/Texto.h"
#include "Base/utils/TablaCadenas.h"
#include "Jugador/Aplicacion/GestorAplicacion.h"
#include "Medios/LibreriaGrafica/AreaDibujo.h"
#include "Medios/LibreriaGrafica/TextoPartido.h"

namespace {

constexpr int kFramesNuevo = 75, kFramesPorLetra = 4;  // a long line stays longer
constexpr int kLineas = 3;
constexpr int kXLineas = 50, kYLineas = 380, kPaso = 20, kXCampo = 150, kYCampo = 450, kAnchoCampo = 450;
constexpr uint16_t kColorCampo = 0xD677;

// Writes on a band, since the scene may have any colour: a dark one, but for a colour without much red or
// green. y is its top.
void Escribe(const AreaDibujo& area, int x, int y, uint16_t color, std::string_view texto) {
  constexpr uint16_t kAltosDeRojoYVerde = 0x8400;
  const Fuente& fuente = *gestorAplicacion->Fuentes().fuenteChat;
  const Rect letras = fuente.MideTexto(0, 0, "Hg");
  area.Parte({x - 3, y - 3, fuente.AnchoTexto(texto) + 6, letras.alto + 6})
      .FundeColor(0.8f, color & kAltosDeRojoYVerde ? 0 : 0xFFFF);
  area.TextoFuente(fuente, x, y - letras.y, color, texto);
}

}  // namespace

void ChatRed::AnadeLinea(std::string_view texto, uint16_t color) {
  if (std::ssize(lineas) == kLineas) lineas.pop_front();
  lineas.push_back({plataforma::SinControles(texto.substr(0, kLetras)), color});
  if (!Abierto())
    cuentaChatNuevo = std::max(kFramesNuevo, kFramesPorLetra * static_cast<int>(lineas.back().texto.size()));
}

std::optional<std::string> ChatRed::Tecla(const EventoInput& evento) {
  const bool pulsada = evento.tipo == TipoInput::TeclaPulsada && !evento.repetida;
  if (!pulsada || (evento.codigo != tecla::kEnter && evento.codigo != tecla::kEsc)) {
    campo->Recibe(evento);
    return std::nullopt;
  }
  const std::string texto = campo->Texto();
  campo.reset();
  if (evento.codigo == tecla::kEsc || texto.empty()) return std::nullopt;
  return prefijo + texto;
}

void ChatRed::PintaLineas(const AreaDibujo& area, bool cuenta) {
  if (!Abierto() && cuentaChatNuevo <= 0) return;
  if (!Abierto()) cuentaChatNuevo -= cuenta;
  std::vector<Linea> renglones;
  for (size_t i = Abierto() ? 0 : lineas.size() - 1; i < lineas.size(); ++i)
    for (std::string& parte : PartirTexto(lineas[i].texto, *gestorAplicacion->Fuentes().fuenteChat,
                                          area.Ancho() - kXLineas - kPaso))
      renglones.push_back({std::move(parte), lineas[i].color});
  // Where there is less room, more of them begin higher.
  int y = kYLineas - kPaso * std::max(0, static_cast<int>(renglones.size()) - kLineas);
  for (const Linea& renglon : renglones) {
    Escribe(area, kXLineas, y, renglon.color, renglon.texto);
    y += kPaso;
  }
}

void ChatRed::PintaEntrada(const AreaDibujo& area) const {
  if (!Abierto()) return;
  const Fuente& fuente = *gestorAplicacion->Fuentes().fuenteChat;
  area.RellenaRect({0, kYCampo - 8, area.Ancho(), 26}, AreaDibujo::ColorRGB(8, 10, 24));
  const std::string& rotulo = tablaCadenas->GetTextoPorClave("CCHA");
  Escribe(area, kXCampo - fuente.AnchoTexto(rotulo), kYCampo, 0xFFFF, rotulo);
  std::string texto = " " + campo->Texto() + "_";
  while (fuente.AnchoTexto(texto) > kAnchoCampo) texto.erase(0, plataforma::LargoCaracter(texto));
  Escribe(area, kXCampo + 3, kYCampo, kColorCampo, texto);
  // Near its end the line says how many letters it still takes.
  constexpr size_t kPocas = 10;
  if (campo->Quedan() <= kPocas)
    Escribe(area, kXCampo + kAnchoCampo + 12, kYCampo, 0xFFFF, std::to_string(campo->Quedan()));
}
