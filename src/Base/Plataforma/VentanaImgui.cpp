#include "Base/Plataforma/VentanaImgui.h"

#include <imgui.h>
#include <unistd.h>
#if IMGUI_VERSION_NUM < 18700
#include <backends/imgui_impl_sdl.h>
#else
#include <backends/imgui_impl_sdl2.h>
#endif

#include <algorithm>
#include <cmath>
#include <utility>

#include "Base/Plataforma/Interior.h"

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

VentanaImgui::VentanaImgui(const char* titulo, Trato trato) {
  if (!IniciaVideo()) return;
  const uint32_t rasgos = trato == Trato::Encima
                              ? SDL_WINDOW_HIDDEN | SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALWAYS_ON_TOP
                              : SDL_WINDOW_HIDDEN;
  ventana = SDL_CreateWindow(titulo, SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, 400, 200, rasgos);
  if (!ventana) return;
  if (trato == Trato::Modal && VentanaSdl()) SDL_SetWindowModalFor(ventana, VentanaSdl());
  pintor = SDL_CreateRenderer(ventana, -1, SDL_RENDERER_SOFTWARE);
  if (!pintor) return;
  escala = EscalaPantalla(ventana);

  ImGui::SetCurrentContext(contexto = ImGui::CreateContext());
  ImGui::StyleColorsLight();
  ImGui::GetStyle().FrameRounding = 3;
  ImGui::GetStyle().FrameBorderSize = 1;
  ImGui::GetStyle().ScaleAllSizes(escala);
  ImGuiIO& io = ImGui::GetIO();
  io.IniFilename = nullptr;
#if IMGUI_VERSION_NUM < 18700
  ImGui_ImplSDL2_InitForSDLRenderer(ventana);
#else
  ImGui_ImplSDL2_InitForSDLRenderer(ventana, pintor);
  SDL_SetHint(SDL_HINT_MOUSE_AUTO_CAPTURE, "1");  // which that takes from all windows
  io.ConfigInputTrickleEventQueue = false;        // else letters come later than the Enter or click after them
#endif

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
  io.Fonts->SetTexID(reinterpret_cast<ImTextureID>(letras));
}

VentanaImgui::~VentanaImgui() {
  if (pintor) {
    ImGui::SetCurrentContext(contexto);
    ImGui_ImplSDL2_Shutdown();
    ImGui::DestroyContext(contexto);
    SDL_DestroyTexture(letras);
    SDL_DestroyRenderer(pintor);
  }
  if (ventana) SDL_DestroyWindow(ventana);
}

void VentanaImgui::Muestra(int ancho, int alto) {
  if (SDL_Rect sitio; SDL_GetDisplayUsableBounds(SDL_GetWindowDisplayIndex(ventana), &sitio) == 0) {
    ancho = std::min(ancho, sitio.w);
    alto = std::min(alto, sitio.h);
  }
  SDL_SetWindowSize(ventana, ancho, alto);
  SDL_SetWindowPosition(ventana, SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED);
  SDL_ShowWindow(ventana);
  SDL_RaiseWindow(ventana);
}

bool VentanaImgui::Toma(const SDL_Event& e) {
  // The window's number stands at the same place in all events of these kinds.
  if (e.type < SDL_WINDOWEVENT || e.type > SDL_MOUSEWHEEL || e.window.windowID != SDL_GetWindowID(ventana))
    return false;
  ImGui::SetCurrentContext(contexto);
  if (e.type == SDL_KEYDOWN && !e.key.repeat) pulsadas.push_back(e.key.keysym.scancode);
  if (e.type == SDL_KEYUP)
    soltadas.push_back(e);
  else if (e.type < SDL_MOUSEMOTION || e.type == SDL_MOUSEWHEEL)  // AnotaRaton has the rest
    ImGui_ImplSDL2_ProcessEvent(&e);
  AnotaRaton(e);
  return true;
}

bool VentanaImgui::Pulsada(SDL_Scancode tecla) const {
  return std::ranges::find(pulsadas, tecla) != pulsadas.end();
}

void VentanaImgui::AnotaRaton(const SDL_Event& e) {
  switch (e.type) {
    case SDL_MOUSEMOTION:
      raton.x = e.motion.x;
      raton.y = e.motion.y;
      break;
    case SDL_MOUSEBUTTONDOWN:
    case SDL_MOUSEBUTTONUP:
      raton.x = e.button.x;
      raton.y = e.button.y;
      if (e.type == SDL_MOUSEBUTTONUP) {
        raton.abajo &= ~SDL_BUTTON(e.button.button);
      } else {
        raton.abajo |= SDL_BUTTON(e.button.button);
        raton.pulsados |= SDL_BUTTON(e.button.button);
      }
      break;
    case SDL_WINDOWEVENT:
      if (e.window.event == SDL_WINDOWEVENT_LEAVE && !raton.abajo) raton.x = raton.y = -1;
      if (e.window.event == SDL_WINDOWEVENT_FOCUS_LOST) raton.abajo = raton.pulsados = 0;
      break;
  }
}

// In place of the library's own ImGui_ImplSDL2_NewFrame, which takes the capture and the pointer's look from
// the main window and reads the buttons that are pressed there.
void VentanaImgui::Empieza() {
  if (SDL_GetKeyboardFocus() == ventana && !SDL_IsTextInputActive()) SDL_StartTextInput();
  ImGui::SetCurrentContext(contexto);
  ImGuiIO& io = ImGui::GetIO();
  int ancho, alto;
  SDL_GetWindowSize(ventana, &ancho, &alto);
  io.DisplaySize = {static_cast<float>(ancho), static_cast<float>(alto)};
  const uint64_t ahora = SDL_GetTicks64(), paso = ahora - std::exchange(anterior, ahora);
  io.DeltaTime = static_cast<float>(std::clamp<uint64_t>(paso, 1, 1000)) / 1000;
  io.MousePos = {static_cast<float>(raton.x), static_cast<float>(raton.y)};
  const uint32_t botones = raton.abajo | std::exchange(raton.pulsados, 0);
  io.MouseDown[0] = botones & SDL_BUTTON_LMASK;
  io.MouseDown[1] = botones & SDL_BUTTON_RMASK;
  io.MouseDown[2] = botones & SDL_BUTTON_MMASK;

  ImGui::NewFrame();
  ImGui::SetNextWindowPos({0, 0});
  ImGui::SetNextWindowSize(ImGui::GetIO().DisplaySize);
  ImGui::Begin("panel", nullptr,
               ImGuiWindowFlags_NoDecoration | ImGuiWindowFlags_NoMove | ImGuiWindowFlags_NoSavedSettings);
}

void VentanaImgui::Pinta() {
  ImGui::End();
  ImGui::Render();
  pulsadas.clear();
  // Only now: the library aborts when Shift or Control changes within a frame.
  for (const SDL_Event& e : std::exchange(soltadas, {})) ImGui_ImplSDL2_ProcessEvent(&e);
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
      SDL_RenderGeometryRaw(pintor, reinterpret_cast<SDL_Texture*>(c.GetTexID()), &v->pos.x, sizeof *v,
                            reinterpret_cast<const SDL_Color*>(&v->col), sizeof *v, &v->uv.x, sizeof *v,
                            lista.VtxBuffer.Size - static_cast<int>(c.VtxOffset),
                            lista.IdxBuffer.Data + c.IdxOffset, static_cast<int>(c.ElemCount),
                            sizeof(ImDrawIdx));
    }
  }
  SDL_RenderPresent(pintor);
}

}  // namespace plataforma
