// The window in which the user picks a file or folder.
#include <imgui.h>

#include <algorithm>

#include "Base/Plataforma/Cuadros.h"
#include "Base/Plataforma/SelectorFichero.h"
#include "Base/Plataforma/Texto.h"
#include "Base/Plataforma/Ventana.h"
#include "Base/Plataforma/VentanaModal.h"

namespace plataforma {

namespace {

constexpr float kAncho = 520, kAltoLista = 300, kAnchoBoton = 92;
constexpr size_t kMaxNombre = 260;

// True when a file was double-clicked.
bool PintaLista(SelectorFichero& selector, float alto) {
  std::string entra;
  bool elegido = false;
  if (ImGui::BeginListBox("##lista", {-1, alto})) {
    // When the first of two clicks opens a folder, something else comes to lie under the second.
    const bool segundo = ImGui::GetIO().MouseClickedLastCount[ImGuiMouseButton_Left] % 2 == 0;
    for (const std::string& n : selector.Carpetas())
      if (ImGui::Selectable((AUtf8(n) + '/').c_str()) && !segundo) entra = n;
    for (const std::string& n : selector.Ficheros())
      if (ImGui::Selectable(AUtf8(n).c_str(), n == selector.nombre, ImGuiSelectableFlags_AllowDoubleClick)) {
        if (segundo)
          elegido = n == selector.nombre;
        else
          selector.nombre = n;
      }
    ImGui::EndListBox();
  }
  if (!entra.empty()) selector.Entra(entra);
  return elegido;
}

void PintaNombre(SelectorFichero& selector) {
  std::string texto = AUtf8(selector.nombre);
  texto.resize(std::max(texto.size(), kMaxNombre) + 1);
  ImGui::SetNextItemWidth(-1);
  if (ImGui::InputText("##nombre", texto.data(), texto.size())) selector.nombre = DeUtf8(texto.c_str());
}

}  // namespace

std::optional<std::string> Elige(std::string_view titulo, std::string_view inicial, bool carpeta) {
  if (!HayPantalla()) return std::nullopt;
  VentanaModal ventana(AUtf8(titulo).c_str());
  if (!ventana) return std::nullopt;
  SelectorFichero selector(inicial, carpeta);
  const float e = ventana.Escala();
  while (ventana.Empieza()) {
    ImGui::TextUnformatted(AUtf8(selector.Carpeta()).c_str());
    bool acepta = PintaLista(selector, kAltoLista * e);
    if (!carpeta) PintaNombre(selector);
    const auto elegido = selector.Elegido();
    ImGui::BeginDisabled(!elegido);
    acepta |= ImGui::Button("OK", {kAnchoBoton * e, 0}) || ventana.Pulsada(SDL_SCANCODE_RETURN);
    ImGui::EndDisabled();
    ImGui::SameLine();
    const bool cancela =
        ImGui::Button("Cancel", {kAnchoBoton * e, 0}) || ventana.Pulsada(SDL_SCANCODE_ESCAPE);
    ventana.Pinta(kAncho * e, ImGui::GetCursorPosY() + 6 * e);
    if (cancela) return std::nullopt;
    if (acepta && elegido) return elegido;
  }
  return std::nullopt;
}

}  // namespace plataforma
