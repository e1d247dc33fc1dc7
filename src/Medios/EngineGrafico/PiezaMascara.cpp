#include "Medios/EngineGrafico/PiezaMascara.h"

#include <algorithm>
#include <array>

#include "Base/utils/LectorBytes.h"

namespace {

constexpr int kFilasGrupo = 8;  // rows that are stored together

bool Posible(const Rect& r) {
  constexpr int kLadoMaximo = 32767, kLejos = 1 << 24;
  return r.ancho >= 0 && r.alto >= 0 && r.ancho <= kLadoMaximo && r.alto <= kLadoMaximo &&
         std::clamp(r.x, -kLejos, kLejos) == r.x && std::clamp(r.y, -kLejos, kLejos) == r.y;
}

void Sube(uint8_t& byte, ByteMascara valor) { byte = std::max<uint8_t>(byte, valor); }

// A row stays visible from the column on at which its data end.
void LeeFilaTramos(LectorBytes datos, std::span<uint8_t> fila) {
  constexpr std::array valores{kVisible, kBorde, kOculto, kBorde};
  size_t x = 0;
  for (size_t turno = 0; x < fila.size() && datos.Restan() > 0; ++turno) {
    const size_t n = std::min<size_t>(datos.U8(), fila.size() - x);
    std::fill_n(&fila[x], n, valores[turno % valores.size()]);
    x += n;
  }
}

// The rows of a group, each as wide as the piece.
class Grupo {
 public:
  Grupo(int ancho, int alto) : columnas(static_cast<size_t>(ancho)), filas(static_cast<size_t>(alto)) {
    bytes.resize(columnas * filas);
  }
  size_t Filas() const { return filas; }
  std::span<uint8_t> Fila(size_t y) { return std::span(bytes).subspan(y * columnas, columnas); }

  void Lee(std::span<const uint8_t> datos) {
    if (datos.empty()) return;
    if (datos[0] & 1)
      LeeSegmentos(LectorBytes(datos));
    else
      LeeBloques(datos);
  }

 private:
  // Two bits for each column of blocks, of which the first pair only marks the coding, then the pixels of
  // those blocks that aren't all the same.
  void LeeBloques(std::span<const uint8_t> datos) {
    constexpr size_t kLado = 8, kExplicito = 3, kBytesBloque = 16;
    LectorBytes lector(datos);
    const auto codigos = lector.Toma((columnas / kLado + 1) / 4 + 1);
    if (lector.Fallo()) return;
    const auto par = [](std::span<const uint8_t> b, size_t i) { return b[i / 4] >> i % 4 * 2 & 3; };
    for (size_t x = 0; x < columnas; x += kLado) {
      const int codigo = par(codigos, x / kLado + 1);
      const size_t ancho = std::min(kLado, columnas - x);
      const auto bloque = lector.Toma(codigo == kExplicito ? kBytesBloque : 0);
      if (lector.Fallo()) return;
      for (size_t y = 0; y < filas; ++y)
        for (size_t i = 0; i < ancho; ++i) {
          const int valor = codigo == kExplicito ? par(bloque.subspan(2 * y), i) : codigo;
          Fila(y)[x + i] = static_cast<uint8_t>(std::min<int>(valor, kOculto));
        }
    }
  }

  struct Segmento {
    bool bordeIzquierdo = false, bordeDerecho = false;
    int desde = 0, fin = 0;
    int mueveDesde = 0, mueveFin = 0;  // from one row to the next
  };

  static void LeeSegmento(LectorBytes& lector, Segmento& s) {
    uint32_t bits = lector.U8();
    s.bordeDerecho = bits & 4;
    s.bordeIzquierdo = bits & 8;
    if (!(bits & 1)) {
      s.mueveFin += static_cast<int>(bits >> 4 & 3) - 1;
      s.mueveDesde += static_cast<int>(bits >> 6) - 1;
      return;
    }
    bits |= static_cast<uint32_t>(lector.U8()) << 8;
    bits |= static_cast<uint32_t>(lector.U16()) << 16;
    s.mueveFin = static_cast<int>(bits >> 4 & 15) - 7;
    s.mueveDesde = static_cast<int>(bits >> 8 & 15) - 7;
    s.fin = static_cast<int>(bits >> 12 & 1023);
    s.desde = static_cast<int>(bits >> 22);
  }

  // Only the changes are stored: which rows have any, and in those which spans.
  void LeeSegmentos(LectorBytes lector) {
    std::array<Segmento, 7> segmentos;
    size_t cuantos = 0;
    const uint8_t conCambios = lector.U8();
    for (size_t y = 0; y < filas; ++y) {
      for (Segmento& s : std::span(segmentos).first(cuantos)) {
        s.desde += s.mueveDesde;
        s.fin += s.mueveFin;
      }
      if (conCambios >> y & 1) {
        const uint8_t control = lector.U8();
        if (control & 1) cuantos = control >> 1;
        if (cuantos > segmentos.size()) return;
        for (size_t j = 0; j < segmentos.size(); ++j)
          if (control & 1 ? j < cuantos : control >> (j + 1) & 1) LeeSegmento(lector, segmentos[j]);
        if (lector.Fallo()) return;
      }
      for (const Segmento& s : std::span(segmentos).first(cuantos)) Pinta(Fila(y), s);
    }
  }

  static void Pinta(std::span<uint8_t> fila, const Segmento& s) {
    const int ancho = static_cast<int>(fila.size());
    for (int x = std::max(s.desde, 0); x < std::min(s.fin, ancho); ++x) {
      const bool borde = (s.bordeIzquierdo && x == s.desde) || (s.bordeDerecho && x == s.fin - 1);
      Sube(fila[static_cast<size_t>(x)], borde ? kBorde : kOculto);
    }
  }

  size_t columnas, filas;
  std::vector<uint8_t> bytes;
};

}  // namespace

std::optional<PiezaMascara> PiezaMascara::DeTramos(const Rect& r, std::span<const uint8_t> datos) {
  if (!Posible(r) || datos.size() / sizeof(uint32_t) < static_cast<size_t>(r.alto)) return std::nullopt;
  LectorBytes tabla(datos);
  const auto filas = datos.subspan(static_cast<size_t>(r.alto) * sizeof(uint32_t));
  PiezaMascara pieza;
  pieza.rect = r;
  std::vector<uint8_t> fila(static_cast<size_t>(r.ancho));
  for (int y = 0; y < r.alto; ++y) {
    const uint32_t donde = tabla.U32();
    std::ranges::fill(fila, kVisible);
    if (donde < filas.size()) LeeFilaTramos(LectorBytes(filas.subspan(donde)), fila);
    pieza.AnadeFila(fila);
  }
  return pieza;
}

std::optional<PiezaMascara> PiezaMascara::DeDelta(const Rect& r, std::span<const uint8_t> datos) {
  const size_t numGrupos = static_cast<size_t>(r.alto) / kFilasGrupo + 1;
  if (!Posible(r) || datos.size() / sizeof(uint32_t) < numGrupos) return std::nullopt;
  LectorBytes tabla(datos);
  const auto grupos = datos.subspan(numGrupos * sizeof(uint32_t));
  PiezaMascara pieza;
  pieza.rect = r;
  for (int y = 0; y < r.alto; y += kFilasGrupo) {
    const uint32_t donde = tabla.U32();
    Grupo grupo(r.ancho, std::min(kFilasGrupo, r.alto - y));
    if (donde < grupos.size()) grupo.Lee(grupos.subspan(donde));
    for (size_t i = 0; i < grupo.Filas(); ++i) pieza.AnadeFila(grupo.Fila(i));
  }
  return pieza;
}

void PiezaMascara::AnadeFila(std::span<const uint8_t> bytes) {
  for (size_t x = 0; x < bytes.size();) {
    const size_t desde = x;
    while (x < bytes.size() && bytes[x] == bytes[desde]) ++x;
    if (bytes[desde] != kVisible)
      tramos.push_back({static_cast<uint16_t>(desde), static_cast<uint16_t>(x), ByteMascara{bytes[desde]}});
  }
  filas.push_back(static_cast<uint32_t>(tramos.size()));
}
