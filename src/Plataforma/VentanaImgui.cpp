#include "Plataforma/VentanaImgui.h"

#include <backends/imgui_impl_sdl.h>
#include <imgui.h>
#include <unistd.h>

#include <algorithm>
#include <cmath>

#include "Plataforma/Interior.h"

namespace plataforma {

namespace {

// Better to read than the built-in letters; on most desktops, but not on all.
constexpr char kLetra[] = "/usr/share/fonts/truetype/dejavu/DejaVuSans.ttf";

float EscalaPantalla(SDL_Window* ventana) {
  float puntos = 96;
  SDL_GetDisplayDPI(SDL_GetWindowDisplayIndex(ventana), nullptr, &puntos, nullptr);
  return std::clamp(std::round(puntos / 48) / 2, 1.0f, 4.0f);
}

}  // namespace

VentanaImgui::VentanaImgui(const char* titulo) {
  if (!IniciaVideo()) return;
  ventana =
      SDL_CreateWindow(titulo, SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, 400, 200, SDL_WINDOW_HIDDEN);
  if (!ventana) return;
  if (VentanaSdl()) SDL_SetWindowModalFor(ventana, VentanaSdl());
  pintor = SDL_CreateRenderer(ventana, -1, SDL_RENDERER_SOFTWARE);
  if (!pintor) return;
  escala = EscalaPantalla(ventana);

  ImGui::CreateContext();
  ImGui::StyleColorsLight();
  ImGui::GetStyle().FrameRounding = 3;
  ImGui::GetStyle().FrameBorderSize = 1;
  ImGui::GetStyle().ScaleAllSizes(escala);
  ImGuiIO& io = ImGui::GetIO();
  io.IniFilename = nullptr;
  ImGui_ImplSDL2_InitForSDLRenderer(ventana);

  static const ImWchar kSignos[] = {0x20, 0x17F, 0x2010, 0x20AC, 0};
  if (access(kLetra, R_OK) == 0)
    io.Fonts->AddFontFromFileTTF(kLetra, 15 * escala, nullptr, kSignos);
  else
    io.Fonts->AddFontDefault();
  unsigned char* pixeles;
  int ancho, alto;
  io.Fonts->GetTexDataAsRGBA32(&pixeles, &ancho, &alto);
  letras = SDL_CreateTexture(pintor, SDL_PIXELFORMAT_ABGR8888, SDL_TEXTUREACCESS_STATIC, ancho, alto);
  SDL_UpdateTexture(letras, nullptr, pixeles, 4 * ancho);
  SDL_SetTextureBlendMode(letras, SDL_BLENDMODE_BLEND);
  io.Fonts->SetTexID(letras);
}

VentanaImgui::~VentanaImgui() {
  if (pintor) {
    ImGui_ImplSDL2_Shutdown();
    ImGui::DestroyContext();
    SDL_DestroyTexture(letras);
    SDL_DestroyRenderer(pintor);
  }
  if (ventana) SDL_DestroyWindow(ventana);
}

void VentanaImgui::Muestra(int ancho, int alto) {
  SDL_SetWindowSize(ventana, ancho, alto);
  SDL_SetWindowPosition(ventana, SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED);
  SDL_ShowWindow(ventana);
  SDL_RaiseWindow(ventana);
}

bool VentanaImgui::Toma(const SDL_Event& e) {
  // The window's number stands at the same place in all events of these kinds.
  if (e.type < SDL_WINDOWEVENT || e.type > SDL_MOUSEWHEEL || e.window.windowID != SDL_GetWindowID(ventana))
    return false;
  ImGui_ImplSDL2_ProcessEvent(&e);
  return true;
}

void VentanaImgui::Empieza() {
  ImGui_ImplSDL2_NewFrame();
  ImGui::NewFrame();
  ImGui::SetNextWindowPos({0, 0});
  ImGui::SetNextWindowSize(ImGui::GetIO().DisplaySize);
  ImGui::Begin("panel", nullptr,
               ImGuiWindowFlags_NoDecoration | ImGuiWindowFlags_NoMove | ImGuiWindowFlags_NoSavedSettings);
}

void VentanaImgui::Pinta() {
  ImGui::End();
  ImGui::Render();
  SDL_RenderSetClipRect(pintor, nullptr);
  SDL_RenderClear(pintor);
  const ImDrawData* datos = ImGui::GetDrawData();
  for (int i = 0; i < datos->CmdListsCount; ++i) {
    const ImDrawList& lista = *datos->CmdLists[i];
    for (const ImDrawCmd& c : lista.CmdBuffer) {
      const SDL_Rect recorte{static_cast<int>(c.ClipRect.x), static_cast<int>(c.ClipRect.y),
                             static_cast<int>(c.ClipRect.z - c.ClipRect.x),
                             static_cast<int>(c.ClipRect.w - c.ClipRect.y)};
      SDL_RenderSetClipRect(pintor, &recorte);
      const ImDrawVert* v = lista.VtxBuffer.Data + c.VtxOffset;
      SDL_RenderGeometryRaw(pintor, static_cast<SDL_Texture*>(c.GetTexID()), &v->pos.x, sizeof *v,
                            reinterpret_cast<const SDL_Color*>(&v->col), sizeof *v, &v->uv.x, sizeof *v,
                            lista.VtxBuffer.Size - static_cast<int>(c.VtxOffset),
                            lista.IdxBuffer.Data + c.IdxOffset, static_cast<int>(c.ElemCount),
                            sizeof(ImDrawIdx));
    }
  }
  SDL_RenderPresent(pintor);
}

}  // namespace plataforma
