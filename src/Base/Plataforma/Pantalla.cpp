#include "Base/Plataforma/Pantalla.h"

#include <emmintrin.h>

#include <algorithm>
#include <cmath>

#include "Base/Plataforma/Interior.h"
#include "Base/Plataforma/Ventana.h"

namespace plataforma {

namespace {

SDL_Renderer* pintor = nullptr;
SDL_Texture* imagen = nullptr;    // the game's picture, pixel for pixel
SDL_Texture* ampliada = nullptr;  // the same in a whole multiple of its size
int ancho = 0, alto = 0;

void Tira(SDL_Texture*& textura) {
  if (textura) SDL_DestroyTexture(textura);
  textura = nullptr;
}

// Where the picture stands in the window: as large as fits, between black bars.
SDL_Rect Marco() {
  int w = 0, h = 0;
  SDL_GetRendererOutputSize(pintor, &w, &h);
  const double escala = std::min(static_cast<double>(w) / ancho, static_cast<double>(h) / alto);
  const int anchoMarco = std::max(1, static_cast<int>(std::lround(ancho * escala)));
  const int altoMarco = std::max(1, static_cast<int>(std::lround(alto * escala)));
  return {(w - anchoMarco) / 2, (h - altoMarco) / 2, anchoMarco, altoMarco};
}

// Window coordinates are fewer than pixels on a screen with a scale of its own.
double PixelesPorPunto() {
  int puntos = 0, pixeles = 0;
  SDL_GetWindowSize(VentanaSdl(), &puntos, nullptr);
  SDL_GetRendererOutputSize(pintor, &pixeles, nullptr);
  return puntos > 0 ? static_cast<double>(pixeles) / puntos : 1;
}

// The picture in the next whole multiple of its size: smoothed down from there it keeps its edges, where
// smoothing up would blur them.
SDL_Texture* Ampliada(const SDL_Rect& marco) {
  const int veces = (marco.w + ancho - 1) / ancho;
  int w = 0;
  if (ampliada) SDL_QueryTexture(ampliada, nullptr, nullptr, &w, nullptr);
  if (w != ancho * veces) {
    Tira(ampliada);
    ampliada = SDL_CreateTexture(pintor, SDL_PIXELFORMAT_ARGB8888, SDL_TEXTUREACCESS_TARGET, ancho * veces,
                                 alto * veces);
    if (!ampliada) return imagen;
    SDL_SetTextureScaleMode(ampliada, SDL_ScaleModeLinear);
  }
  SDL_SetRenderTarget(pintor, ampliada);
  SDL_RenderCopy(pintor, imagen, nullptr, nullptr);
  SDL_SetRenderTarget(pintor, nullptr);
  return ampliada;
}

// A first size in which the picture is easy to see: a whole multiple if that uses most of the room.
void PonTamanoInicial() {
  SDL_Rect util;
  if (SDL_GetDisplayUsableBounds(SDL_GetWindowDisplayIndex(VentanaSdl()), &util) != 0) return;
  double escala = 0.9 * std::min(static_cast<double>(util.w) / ancho, static_cast<double>(util.h) / alto);
  if (std::floor(escala) > 0.75 * escala) escala = std::floor(escala);
  // What takes over four fifths with its frame some desktops maximize, which asks for the full screen.
  escala = std::min(escala, std::sqrt(0.73 * util.w * util.h / (ancho * alto)));
  SDL_SetWindowSize(VentanaSdl(), static_cast<int>(ancho * escala), static_cast<int>(alto * escala));
  SDL_SetWindowPosition(VentanaSdl(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED);
}

// Some window managers give the window its new size only a while after SDL has asked for it, and one that was
// maximized its own size first.
void EsperaTamano(bool completa) {
  SDL_Rect todo;
  if (SDL_GetDisplayBounds(SDL_GetWindowDisplayIndex(VentanaSdl()), &todo) != 0) return;
  for (int intentos = 40; intentos > 0; --intentos) {
    SDL_PumpEvents();
    int w, h;
    SDL_GetWindowSize(VentanaSdl(), &w, &h);
    if ((w == todo.w && h == todo.h) == completa) return;
    SDL_Delay(5);
  }
}

}  // namespace

bool AbrePantalla(SDL_Window* ventana) {
  pintor = SDL_CreateRenderer(ventana, -1, 0);
  if (!pintor) pintor = SDL_CreateRenderer(ventana, -1, SDL_RENDERER_SOFTWARE);
  return pintor != nullptr;
}

void CierraPantalla() {
  Tira(imagen);
  Tira(ampliada);
  if (pintor) SDL_DestroyRenderer(pintor);
  pintor = nullptr;
  ancho = alto = 0;
}

bool PonModo(int nuevoAncho, int nuevoAlto, bool completa) {
  if (!pintor) return false;
  const bool primero = !imagen;
  if (nuevoAncho != ancho || nuevoAlto != alto) {
    SDL_Texture* nueva = SDL_CreateTexture(pintor, SDL_PIXELFORMAT_ARGB8888, SDL_TEXTUREACCESS_STREAMING,
                                           nuevoAncho, nuevoAlto);
    if (!nueva) return false;
    Tira(imagen);
    Tira(ampliada);
    imagen = nueva;
    int x, y;
    Puntero(x, y);
    AVentana(x, y);
    ancho = nuevoAncho;
    alto = nuevoAlto;
    AJuego(x, y, true);
    AnotaPuntero(x, y);
  }
  SDL_Window* ventana = VentanaSdl();
  if (!HayPantalla())
    SDL_SetWindowSize(ventana, ancho, alto);
  else if (primero)
    PonTamanoInicial();
  const bool estaba = SDL_GetWindowFlags(ventana) & SDL_WINDOW_FULLSCREEN;
  if (completa != estaba) {
    // A maximized window would come back maximized, which asks for the full screen again.
    if (completa) SDL_RestoreWindow(ventana);
    int x, y;
    const bool dentro = Puntero(x, y) && HayPantalla();
    if (SDL_SetWindowFullscreen(ventana, completa ? SDL_WINDOW_FULLSCREEN_DESKTOP : 0) != 0) return false;
    // SDL leaves it at its place in the window, perhaps over a black bar, which scrolls.
    if (dentro) {
      EsperaTamano(completa);
      PonPuntero(x, y);
    }
    AjustaVentana();
  }
  if (completa)
    SDL_DisableScreenSaver();
  else
    SDL_EnableScreenSaver();
  if (primero) SDL_ShowWindow(ventana);
  return true;
}

void Presenta(const uint16_t* pixeles, int paso) {
  void* destino;
  int pasoDestino;
  if (!imagen || SDL_LockTexture(imagen, nullptr, &destino, &pasoDestino) != 0) return;
  for (int y = 0; y < alto; ++y)
    Amplia565(
        reinterpret_cast<uint32_t*>(static_cast<uint8_t*>(destino) + static_cast<size_t>(y) * pasoDestino),
        pixeles + static_cast<size_t>(y) * paso, ancho);
  SDL_UnlockTexture(imagen);
  Repinta();
}

void Repinta() {
  if (!imagen || (SDL_GetWindowFlags(VentanaSdl()) & (SDL_WINDOW_HIDDEN | SDL_WINDOW_MINIMIZED))) return;
  const SDL_Rect marco = Marco();
  SDL_Texture* fuente = marco.w % ancho == 0 && marco.h % alto == 0 ? imagen : Ampliada(marco);
  SDL_SetRenderDrawColor(pintor, 0, 0, 0, 255);
  SDL_RenderClear(pintor);
  SDL_RenderCopy(pintor, fuente, nullptr, &marco);
  SDL_RenderPresent(pintor);
}

void AJuego(int& x, int& y, bool recorta) {
  if (ancho == 0) return;
  const SDL_Rect marco = Marco();
  const double densidad = PixelesPorPunto();
  x = static_cast<int>(std::floor((x * densidad - marco.x) * ancho / marco.w));
  y = static_cast<int>(std::floor((y * densidad - marco.y) * alto / marco.h));
  if (!recorta) return;
  x = std::clamp(x, 0, ancho - 1);
  y = std::clamp(y, 0, alto - 1);
}

void AVentana(int& x, int& y) {
  if (ancho == 0) return;
  const SDL_Rect marco = Marco();
  const double densidad = PixelesPorPunto();
  x = static_cast<int>(std::floor(((x + 0.5) * marco.w / ancho + marco.x) / densidad));
  y = static_cast<int>(std::floor(((y + 0.5) * marco.h / alto + marco.y) / densidad));
}

void AjustaVentana() {
  SDL_Window* ventana = VentanaSdl();
  SDL_Rect util;
  if (!ventana || (SDL_GetWindowFlags(ventana) & SDL_WINDOW_FULLSCREEN) ||
      SDL_GetDisplayUsableBounds(SDL_GetWindowDisplayIndex(ventana), &util) != 0)
    return;
  int x, y, izquierda = 0, arriba = 0;
  SDL_GetWindowPosition(ventana, &x, &y);
  if (x >= util.x + util.w || y >= util.y + util.h)  // its monitor is gone
    return SDL_SetWindowPosition(ventana, SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED);
  SDL_GetWindowBordersSize(ventana, &arriba, &izquierda, nullptr, nullptr);
  const int dentroX = std::max(x, util.x + izquierda), dentroY = std::max(y, util.y + arriba);
  if (dentroX != x || dentroY != y) SDL_SetWindowPosition(ventana, dentroX, dentroY);
}

void Amplia565(uint32_t* destino, const uint16_t* fuente, size_t n) {
  // A channel's highest bits fill the places that it lacks below: times 8 1/4 for 5 bits, 4 1/16 for 6.
  const __m128i por5 = _mm_set1_epi16(0x0108), por6 = _mm_set1_epi16(0x2080);
  const __m128i rojo = _mm_set1_epi16(static_cast<short>(0xF800)), verde = _mm_set1_epi16(0x07E0);
  const __m128i opaco = _mm_set1_epi16(static_cast<short>(0xFF00));
  size_t i = 0;
  for (; i + 8 <= n; i += 8) {
    const __m128i p = _mm_loadu_si128(reinterpret_cast<const __m128i*>(fuente + i));
    const __m128i r = _mm_mulhi_epu16(_mm_and_si128(p, rojo), por5);
    const __m128i g = _mm_mulhi_epu16(_mm_and_si128(p, verde), por6);
    const __m128i b = _mm_mulhi_epu16(_mm_slli_epi16(p, 11), por5);
    const __m128i br = _mm_or_si128(b, _mm_slli_epi16(r, 8)), ga = _mm_or_si128(g, opaco);
    auto* d = reinterpret_cast<__m128i*>(destino + i);
    _mm_storeu_si128(d, _mm_unpacklo_epi8(br, ga));
    _mm_storeu_si128(d + 1, _mm_unpackhi_epi8(br, ga));
  }
  for (; i < n; ++i) {
    const uint32_t r = fuente[i] >> 11, g = fuente[i] >> 5 & 0x3F, b = fuente[i] & 0x1F;
    destino[i] = 0xFF000000 | (r << 3 | r >> 2) << 16 | (g << 2 | g >> 4) << 8 | (b << 3 | b >> 2);
  }
}

}  // namespace plataforma
