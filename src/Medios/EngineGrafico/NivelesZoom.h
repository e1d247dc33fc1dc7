// The steps in which a view grows and shrinks: screen pixels for one of the scenario's picture.
#pragma once

#include <algorithm>
#include <array>

inline constexpr std::array kNivelesZoom{4.0f, 2.8f, 2.0f, 1.4f, 1.0f, 0.7f, 0.5f, 0.35f, 0.25f, 0.17f};
inline constexpr float kZoomMayor = kNivelesZoom.front(), kZoomMenor = kNivelesZoom.back();
inline constexpr float kZoomInfimo = 0.001f;  // no level: the least that is a zoom at all

// Scenarios are drawn in this size and, some of them, in all smaller ones: their pictures count from here.
inline constexpr int kNivelNormal = 4;

constexpr int NumNivelesZoom() { return static_cast<int>(kNivelesZoom.size()); }
constexpr float NivelZoom(int nivel) { return kNivelesZoom[static_cast<size_t>(nivel)]; }

// The level of exactly this zoom, the next one out and the next one in; -1 when there is none.
constexpr int NivelDeZoom(float zoom) {
  const auto it = std::ranges::find(kNivelesZoom, zoom);
  return it == kNivelesZoom.end() ? -1 : static_cast<int>(it - kNivelesZoom.begin());
}
constexpr int NivelMenorQue(float zoom) {
  for (int i = 0; i < NumNivelesZoom(); ++i)
    if (NivelZoom(i) < zoom) return i;
  return -1;
}
constexpr int NivelMayorQue(float zoom) {
  for (int i = NumNivelesZoom() - 1; i >= 0; --i)
    if (NivelZoom(i) > zoom) return i;
  return -1;
}
