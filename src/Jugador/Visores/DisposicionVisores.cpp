#include "Jugador/Visores/DisposicionVisores.h"

#include <array>
#include <span>

namespace {

// So many times the area's side divided by a number, in whole pixels.
struct Parte {
  int veces = 0, entre = 1;
  constexpr int De(int lado) const { return lado / entre * veces; }
};

struct CeldaVisor {
  Parte x, y, ancho, alto;

  Rect Calcula(int w, int h) const {
    Rect r{x.De(w), y.De(h), ancho.De(w), alto.De(h)};
    if (r.y > 0) ++r.alto;  // a half that was rounded down lies below another one
    // What the divisions leave over goes to the last cell.
    const auto ajusta = [](int desde, int& largo, int lado) {
      if (desde + largo > lado - 3) largo = lado - desde;
    };
    ajusta(r.x, r.ancho, w);
    ajusta(r.y, r.alto, h);
    return r;
  }
};

constexpr Parte kNada, kTodo{1, 1}, kMedio{1, 2}, kTercio{1, 3}, kDosTercios{2, 3};

constexpr CeldaVisor kEntera{kNada, kNada, kTodo, kTodo}, kIzquierda{kNada, kNada, kMedio, kTodo},
    kDerecha{kMedio, kNada, kMedio, kTodo}, kArriba{kNada, kNada, kTodo, kMedio},
    kAbajo{kNada, kMedio, kTodo, kMedio}, kArribaIzquierda{kNada, kNada, kMedio, kMedio},
    kArribaDerecha{kMedio, kNada, kMedio, kMedio}, kAbajoIzquierda{kNada, kMedio, kMedio, kMedio},
    kAbajoDerecha{kMedio, kMedio, kMedio, kMedio}, kArriba1{kNada, kNada, kTercio, kMedio},
    kArriba2{kTercio, kNada, kTercio, kMedio}, kArriba3{kDosTercios, kNada, kTercio, kMedio},
    kAbajo1{kNada, kMedio, kTercio, kMedio}, kAbajo2{kTercio, kMedio, kTercio, kMedio},
    kAbajo3{kDosTercios, kMedio, kTercio, kMedio}, kIzquierdaAncha{kNada, kNada, kDosTercios, kTodo};

constexpr auto k0 = std::to_array({kEntera});
constexpr auto k1 = std::to_array({kIzquierda, kDerecha});
constexpr auto k2 = std::to_array({kArriba, kAbajo});
constexpr auto k3 = std::to_array({kIzquierdaAncha, kArriba3, kAbajo3});
constexpr auto k4 = std::to_array({kIzquierda, kArribaDerecha, kAbajoDerecha});
constexpr auto k5 = std::to_array({kArribaIzquierda, kAbajoIzquierda, kDerecha});
constexpr auto k6 = std::to_array({kArribaIzquierda, kArribaDerecha, kAbajoIzquierda, kAbajoDerecha});
constexpr auto k7 = std::to_array({kAbajo, kArriba1, kArriba2, kArriba3});
constexpr auto k8 = std::to_array({kAbajoIzquierda, kAbajoDerecha, kArriba1, kArriba2, kArriba3});
constexpr auto k9 = std::to_array({kArriba1, kArriba2, kArriba3, kAbajo1, kAbajo2, kAbajo3});

constexpr std::array<std::span<const CeldaVisor>, kDisposicionLibre> kDisposiciones{k0, k1, k2, k3, k4,
                                                                                    k5, k6, k7, k8, k9};

}  // namespace

std::vector<Rect> CalculaDisposicion(int disposicion, const Rect& area) {
  std::vector<Rect> rects;
  for (const CeldaVisor& c : kDisposiciones[static_cast<size_t>(disposicion)]) {
    const Rect r = c.Calcula(area.ancho, area.alto);
    rects.push_back({area.x + r.x, area.y + r.y, r.ancho, r.alto});
  }
  return rects;
}
