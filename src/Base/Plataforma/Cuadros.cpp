#include "Base/Plataforma/Cuadros.h"

#include <imgui.h>

#include <algorithm>
#include <optional>
#include <span>
#include <string>
#include <utility>

#include "Base/Plataforma/Texto.h"
#include "Base/Plataforma/Ventana.h"
#include "Base/Plataforma/VentanaModal.h"
#include "Base/utils/Informe.h"

namespace plataforma {

namespace {

std::deque<Respuesta> preparadas;

struct Boton {
  const char* letrero;
  Respuesta respuesta;
};

std::span<const Boton> BotonesDe(Botones botones) {
  static constexpr Boton kAceptar[] = {{"OK", Respuesta::Aceptar}};
  static constexpr Boton kSiNo[] = {{"Yes", Respuesta::Si}, {"No", Respuesta::No}};
  static constexpr Boton kReintentar[] = {{"Retry", Respuesta::Reintentar}, {"Cancel", Respuesta::Cancelar}};
  static constexpr Boton kAnular[] = {
      {"Abort", Respuesta::Anular}, {"Retry", Respuesta::Reintentar}, {"Ignore", Respuesta::Ignorar}};
  switch (botones) {
    case Botones::SiNo: return kSiNo;
    case Botones::ReintentarCancelar: return kReintentar;
    case Botones::AnularReintentarIgnorar: return kAnular;
    default: return kAceptar;
  }
}

constexpr ImU32 kElegido = IM_COL32(150, 195, 245, 255), kNormal = IM_COL32(225, 225, 225, 255);

void PintaIcono(Icono icono, float lado) {
  static constexpr std::pair<const char*, ImU32> kIconos[] = {{"i", IM_COL32(40, 110, 200, 255)},
                                                              {"?", IM_COL32(40, 110, 200, 255)},
                                                              {"!", IM_COL32(200, 50, 40, 255)}};
  const auto& [signo, color] = kIconos[static_cast<int>(icono)];
  const ImVec2 sitio = ImGui::GetCursorScreenPos(), centro{sitio.x + lado / 2, sitio.y + lado / 2};
  ImGui::GetWindowDrawList()->AddCircleFilled(centro, lado / 2, color, 64);
  const float letra = ImGui::GetFontSize() * 1.4f;
  const ImVec2 tamano = ImGui::GetFont()->CalcTextSizeA(letra, lado, 0, signo);
  ImGui::GetWindowDrawList()->AddText(
      ImGui::GetFont(), letra, {centro.x - tamano.x / 2, centro.y - tamano.y / 2}, IM_COL32_WHITE, signo);
  ImGui::Dummy({lado, lado});
}

}  // namespace

void RespondeCuadros(std::deque<Respuesta> respuestas) { preparadas = std::move(respuestas); }

Respuesta Cuadro(std::string_view textoJuego, std::string_view tituloJuego, Botones cuales, Icono icono) {
  if (!preparadas.empty()) {
    const Respuesta r = preparadas.front();
    preparadas.pop_front();
    return r;
  }
  const auto botones = BotonesDe(cuales);
  const Respuesta segura =
      (cuales == Botones::AnularReintentarIgnorar ? botones.front() : botones.back()).respuesta;
  const std::string texto = AUtf8(textoJuego), titulo = AUtf8(tituloJuego);
  if (!HayPantalla()) {
    Informa(icono == Icono::Error ? Gravedad::Error : Gravedad::Aviso, "%s: %s", titulo.c_str(),
            texto.c_str());
    return segura;
  }

  VentanaModal ventana(titulo.c_str());
  if (!ventana) return segura;
  const float e = ventana.Escala(), ancho = 460 * e, lado = 36 * e, anchoBoton = 92 * e, margen = 12 * e;
  int elegido = 0;
  while (ventana.Empieza()) {
    std::optional<Respuesta> respuesta;
    PintaIcono(icono, lado);
    ImGui::SameLine(0, margen);
    ImGui::BeginGroup();
    ImGui::PushTextWrapPos(ancho - margen);
    ImGui::TextUnformatted(texto.c_str());
    ImGui::PopTextWrapPos();
    ImGui::EndGroup();
    const float alto = std::max(ImGui::GetCursorPosY(), lado + 2 * margen) + margen;
    const float paso = anchoBoton + ImGui::GetStyle().ItemSpacing.x;
    const int n = static_cast<int>(botones.size());
    if (ventana.Pulsada(SDL_SCANCODE_TAB) || ventana.Pulsada(SDL_SCANCODE_RIGHT)) elegido = (elegido + 1) % n;
    if (ventana.Pulsada(SDL_SCANCODE_LEFT)) elegido = (elegido + n - 1) % n;
    for (int i = 0; i < n; ++i) {
      ImGui::SetCursorPos({ancho - margen - paso * static_cast<float>(n - i), alto});
      ImGui::PushStyleColor(ImGuiCol_Button, i == elegido ? kElegido : kNormal);
      if (ImGui::Button(botones[i].letrero, {anchoBoton, 0})) respuesta = botones[i].respuesta;
      ImGui::PopStyleColor();
    }
    if (ventana.Pulsada(SDL_SCANCODE_RETURN) || ventana.Pulsada(SDL_SCANCODE_KP_ENTER) ||
        ventana.Pulsada(SDL_SCANCODE_SPACE))
      respuesta = botones[elegido].respuesta;
    if (ventana.Pulsada(SDL_SCANCODE_ESCAPE)) respuesta = segura;
    ventana.Pinta(ancho, ImGui::GetCursorPosY() + margen / 2);
    if (respuesta) return *respuesta;
  }
  return segura;
}

}  // namespace plataforma
