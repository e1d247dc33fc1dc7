#include "Base/Plataforma/Dialogos.h"

#include <imgui.h>

#include <algorithm>
#include <cmath>
#include <optional>
#include <utility>

#include "Base/Plataforma/Interior.h"
#include "Base/Plataforma/Texto.h"
#include "Base/Plataforma/VentanaImgui.h"
#include "Base/utils/Informe.h"

namespace plataforma {

namespace {

constexpr size_t kMaxCampo = 5000;
constexpr float kMargen = 10;

std::optional<VentanaImgui> ventana;
const Hoja* delantera = nullptr;  // comes forward with the next picture
bool cierrePedido = false;        // of the whole window
ImVec2 origen;                    // of the front sheet, in the window

// A slider works on half the range of an int.
int Acotado(int n) { return std::clamp(n, -(1 << 30), 1 << 30); }

bool UsaBarra(Control& c) {
  const int minimo = Acotado(c.minimo), maximo = std::max(minimo, Acotado(c.maximo));
  int posicion = std::clamp(c.posicion, minimo, maximo);
  if (!ImGui::SliderInt("", &posicion, minimo, maximo, "", ImGuiSliderFlags_AlwaysClamp)) return false;
  c.posicion = posicion;
  return true;
}

bool UsaCampo(Control& c) {
  std::string texto = AUtf8(c.texto);
  texto.resize(std::max(texto.size(), kMaxCampo) + 1);
  if (!ImGui::InputText("", texto.data(), texto.size())) return false;
  c.texto = DeUtf8(texto.c_str());
  return true;
}

bool UsaLista(Control& c, ImVec2 tamano, bool& doble) {
  bool usada = false;
  if (ImGui::BeginListBox("", tamano)) {
    for (int i = 0; i < static_cast<int>(c.lineas.size()); ++i) {
      ImGui::PushID(i);
      if (ImGui::Selectable(AUtf8(c.lineas[i]).c_str(), i == c.elegida,
                            ImGuiSelectableFlags_AllowDoubleClick)) {
        c.elegida = i;
        usada = true;
        doble = ImGui::IsMouseDoubleClicked(ImGuiMouseButton_Left);
      }
      ImGui::PopID();
    }
    ImGui::EndListBox();
  }
  return usada;
}

// Whether a person used it just now.
bool Usa(Control& c, float escala, bool& doble) {
  const ImVec2 tamano{static_cast<float>(c.ancho) * escala, static_cast<float>(c.alto) * escala};
  ImGui::SetCursorPos({static_cast<float>(c.x) * escala, static_cast<float>(c.y) * escala});
  if (c.color != 0) {
    const ImVec2 desde = ImGui::GetCursorScreenPos();
    const float lado = tamano.y * 0.6f, margen = (tamano.y - lado) / 2;
    ImGui::GetWindowDrawList()->AddRectFilled({desde.x, desde.y + margen},
                                              {desde.x + lado, desde.y + margen + lado},
                                              IM_COL32_BLACK | static_cast<ImU32>(c.color));
    ImGui::SetCursorPosX(ImGui::GetCursorPosX() + lado + margen);
  }
  ImGui::SetNextItemWidth(tamano.x);
  const std::string letrero = AUtf8(c.texto) + "###";
  switch (c.clase) {
    case ClaseControl::Rotulo: ImGui::TextUnformatted(AUtf8(c.texto).c_str()); return false;
    case ClaseControl::Boton: return ImGui::Button(letrero.c_str(), tamano);
    case ClaseControl::Casilla: return ImGui::Checkbox(letrero.c_str(), &c.marcado);
    case ClaseControl::Opcion:
      return ImGui::RadioButton(letrero.c_str(), c.marcado) && !std::exchange(c.marcado, true);
    case ClaseControl::Barra: return UsaBarra(c);
    case ClaseControl::Campo: return UsaCampo(c);
    case ClaseControl::Lista: return UsaLista(c, tamano, doble);
  }
  return false;
}

void PintaHoja(Hoja& hoja, size_t cual, std::vector<Gesto>& gestos) {
  const float escala = ventana->Escala();
  const bool ocupado = ImGui::IsAnyItemActive();  // then the keys are a control's
  ImGui::BeginChild("hoja");
  origen = ImGui::GetCursorScreenPos();
  float ancho = 0, alto = 0;
  for (Control& c : hoja.controles) {
    ImGui::PushID(c.id);
    const float relleno = (static_cast<float>(c.alto) * escala - ImGui::GetFontSize()) / 2;
    ImGui::PushStyleVar(ImGuiStyleVar_FramePadding, {4 * escala, std::clamp(relleno, 0.0f, 3 * escala)});
    bool doble = false;
    if (Usa(c, escala, doble)) gestos.push_back({doble ? Gesto::DobleClic : Gesto::Usa, cual, c.id});
    ImGui::PopStyleVar();
    ImGui::PopID();
    ancho = std::max(ancho, static_cast<float>(c.x + c.ancho));
    alto = std::max(alto, static_cast<float>(c.y + c.alto));
  }
  ImGui::SetCursorPos({(ancho + kMargen) * escala, (alto + kMargen) * escala});
  ImGui::Dummy({0, 0});
  if (!ocupado) {
    if (ventana->Pulsada(SDL_SCANCODE_ESCAPE)) gestos.push_back({Gesto::Cancela, cual});
    if (ventana->Pulsada(SDL_SCANCODE_RETURN)) gestos.push_back({Gesto::Acepta, cual});
  }
  ImGui::EndChild();
}

}  // namespace

bool AbreVentanaDialogos() {
  if (ventana) return true;
  ventana.emplace("Brevantos 2", VentanaImgui::Trato::Encima);
  if (*ventana) return true;
  Informa(Gravedad::Error, "The window for dialogs can't be opened: %s", SDL_GetError());
  ventana.reset();
  return false;
}

void CierraVentanaDialogos() {
  if (!ventana) return;
  ventana.reset();
  delantera = nullptr;
  cierrePedido = false;
  SDL_ShowCursor(SDL_DISABLE);
}

bool HayVentanaDialogos() { return ventana.has_value(); }

bool TomanDialogos(const SDL_Event& e) {
  if (!ventana || !ventana->Toma(e)) return false;
  if (e.type == SDL_WINDOWEVENT && e.window.event == SDL_WINDOWEVENT_CLOSE) cierrePedido = true;
  return true;
}

void SitioEnDialogo(int& x, int& y) {
  x = static_cast<int>(origen.x + static_cast<float>(x) * ventana->Escala());
  y = static_cast<int>(origen.y + static_cast<float>(y) * ventana->Escala());
}

void DialogoAlFrente(const Hoja& hoja) {
  delantera = &hoja;
  if (!ventana) return;
  float ancho = 200, alto = 0;
  for (const Control& c : hoja.controles) {
    ancho = std::max(ancho, static_cast<float>(c.x + c.ancho));
    alto = std::max(alto, static_cast<float>(c.y + c.alto));
  }
  const float e = ventana->Escala(), borde = 3 * kMargen;  // around the sheet, and the tabs above it
  ventana->Muestra(static_cast<int>((ancho + borde) * e), static_cast<int>((alto + 2 * borde) * e));
}

std::vector<Gesto> PintaDialogos(std::span<Hoja* const> hojas) {
  std::vector<Gesto> gestos;
  if (!ventana) return gestos;
  // The game draws a pointer of its own and hides the system's.
  SDL_ShowCursor(ventana->TieneRaton() ? SDL_ENABLE : SDL_DISABLE);
  ventana->Empieza();
  if (ImGui::BeginTabBar("dialogos", ImGuiTabBarFlags_FittingPolicyScroll)) {
    for (size_t i = 0; i < hojas.size(); ++i) {
      bool abierta = true;
      ImGui::PushID(hojas[i]);
      if (ImGui::BeginTabItem(AUtf8(hojas[i]->titulo).c_str(), &abierta,
                              hojas[i] == delantera ? ImGuiTabItemFlags_SetSelected : 0)) {
        PintaHoja(*hojas[i], i, gestos);
        ImGui::EndTabItem();
      }
      ImGui::PopID();
      if (!abierta || cierrePedido) gestos.push_back({Gesto::Cancela, i});
    }
    ImGui::EndTabBar();
  }
  delantera = nullptr;
  cierrePedido = false;
  ventana->Pinta();
  return gestos;
}

}  // namespace plataforma
