#include "Medios/LibreriaGrafica/Tramo.h"

#include <algorithm>
#include <tuple>
#include <utility>

#include "Medios/LibreriaGrafica/MezclaPixeles.h"
#include "Medios/LibreriaGrafica/Pixel565.h"

// A texture position is kept as two numbers whose sum, without its fraction, is the place of the texel. Each
// number uses bits of its own: 16 for the fraction, one to spare for the sum of both fractions, then the
// place's bits that come from its coordinate. A step has ones in all bits between, which carry an overflow of
// the fraction up to the next bit in use; masking clears them again and wraps the position at the texture's
// edge.
namespace {

constexpr int kFraccion = 17;

uint64_t ReparteU(uint32_t u, bool bandas) {
  return (u & 0xFFFF) | static_cast<uint64_t>(u >> 16 & 0xFF) << (bandas ? kFraccion + 3 : kFraccion);
}

uint64_t ReparteV(uint32_t v, bool bandas) {
  return (v & 0xFFFF) | static_cast<uint64_t>(v >> 16 & 7) << (bandas ? kFraccion : kFraccion + 8) |
         static_cast<uint64_t>(v >> 19 & 0x1F) << (kFraccion + 11);
}

struct FuenteColor {
  explicit FuenteColor(const EstadoTramo& t) : color(t.color) {}
  uint16_t Lee() const { return color; }
  void Avanza() {}

  uint16_t color;
};

struct FuenteTextura {
  explicit FuenteTextura(const EstadoTramo& t)
      : texeles(t.texeles),
        colores(t.colores),
        bits(t.bits),
        paso(t.paso),
        sitio{ReparteU(t.u, t.enBandas) & bits.u, ReparteV(t.v, t.enBandas) & bits.v} {}

  PasoTextura Mueve(const PasoTextura& p) const {
    return {(sitio.u + p.u) & bits.u, (sitio.v + p.v) & bits.v};
  }
  uint16_t Color(const PasoTextura& s) const { return colores[texeles[(s.u + s.v) >> kFraccion]]; }

  uint16_t Lee() const { return Color(sitio); }
  void Avanza() { sitio = Mueve(paso); }

  const uint8_t* texeles;
  const uint16_t* colores;
  PasoTextura bits, paso, sitio;
};

struct FuenteTexturaSuave : FuenteTextura {
  explicit FuenteTexturaSuave(const EstadoTramo& t) : FuenteTextura(t), vecinos(t.vecinos) {}

  uint16_t Lee() const {
    uint32_t suma = 0;
    for (const PasoTextura& v : vecinos) suma += Abre565(Color(Mueve(v)));
    return Cierra565((Abre565(Color(sitio)) + (suma >> 2 & kCanalesAbiertos)) >> 1);
  }

  std::array<PasoTextura, 4> vecinos;
};

// The next eight source pixels at once.
__m128i LeeOcho(FuenteColor& f) { return _mm_set1_epi16(static_cast<short>(f.color)); }

template <class Fuente>
__m128i LeeOcho(Fuente& f) {
  std::array<uint16_t, 8> p;
  for (uint16_t& q : p) {
    q = f.Lee();
    f.Avanza();
  }
  return _mm_loadu_si128(reinterpret_cast<const __m128i*>(p.data()));
}

struct Todos {
  explicit Todos(const EstadoTramo&) {}
  bool Pasa() const { return true; }
  void Avanza() {}
};

template <uint8_t Valor, bool Igual>
struct Mascara {
  explicit Mascara(const EstadoTramo& t) : mascara(t.mascara), x(t.xMascara), paso(t.pasoMascara) {}
  bool Pasa() const { return (mascara[x >> 16] == Valor) == Igual; }
  void Avanza() { x += paso; }

  const uint8_t* mascara;
  uint32_t x, paso;
};

template <bool Escribe>
struct Profundidad16 {
  explicit Profundidad16(const EstadoTramo& t) : entrada(t.profundidad16), z(t.z), dz(t.dz) {}
  bool Pasa() const {
    if (*entrada <= z >> 16) return false;
    if constexpr (Escribe) *entrada = static_cast<uint16_t>(z >> 16);
    return true;
  }
  void Avanza() {
    ++entrada;
    z += dz;
  }

  uint16_t* entrada;
  uint32_t z, dz;
};

template <PruebaTramo Que>
struct Profundidad32 {
  explicit Profundidad32(const EstadoTramo& t)
      : entrada(t.profundidad32), z(t.z), dz(t.dz), etiqueta(t.etiqueta), dEtiqueta(t.dEtiqueta) {}
  bool Pasa() const {
    if ((*entrada & 0xFFFF) <= z >> 16) return false;
    if constexpr (Que == PruebaTramo::EtiquetaEscribe) *entrada = (etiqueta & 0xFFFF0000) | z >> 16;
    if constexpr (Que == PruebaTramo::EtiquetaMarca) *entrada = (etiqueta & 0xFFFF0000) | (*entrada & 0xFFFF);
    if constexpr (Que == PruebaTramo::EtiquetaBorra) *entrada = kProfundidadVacia;
    return Que != PruebaTramo::EtiquetaBorra;
  }
  void Avanza() {
    ++entrada;
    z += dz;
    etiqueta += dEtiqueta;
  }

  uint32_t* entrada;
  uint32_t z, dz, etiqueta, dEtiqueta;
};

// A value in 16.16 that changes evenly along the row.
class Escalera {
 public:
  Escalera(uint32_t primero, uint32_t p) : desde(primero), paso(p), bajos(Cuatro(0)), altos(Cuatro(4)) {}

  // The whole parts of eight pixels from this one on.
  __m128i En(int i) const {
    const __m128i base = _mm_set1_epi32(static_cast<int>(desde + static_cast<uint32_t>(i) * paso));
    return _mm_packs_epi32(_mm_srai_epi32(_mm_add_epi32(base, bajos), 16),
                           _mm_srai_epi32(_mm_add_epi32(base, altos), 16));
  }

 private:
  __m128i Cuatro(uint32_t i) const {
    const auto en = [&](uint32_t k) { return static_cast<int>((i + k) * paso); };
    return _mm_setr_epi32(en(0), en(1), en(2), en(3));
  }

  uint32_t desde, paso;
  __m128i bajos, altos;
};

// The long rows of a scenario's mesh, eight pixels at a time; those that are all hidden read no texel. The
// last eight may overlap the ones before, whose pixels then fail the test against their own depth.
template <class Op>
void PintaLargoConZ(const EstadoTramo& t) {
  const Escalera u(t.u, t.pasoU), v(t.v, t.pasoV), z(t.z, t.dz);
  const __m128i ultimaU = _mm_set1_epi16(t.ultimaU), ultimaV = _mm_set1_epi16(t.ultimaV);
  const __m128i enBanda = _mm_set1_epi16(t.enBandas ? 7 : 0), subeU = _mm_cvtsi32_si128(t.enBandas ? 3 : 0);
  const uint8_t* const texeles = t.texeles;
  const uint16_t* const colores = t.colores;
  uint16_t *const destino = t.destino, *const profundidad = t.profundidad16;
  for (int hechos = 0, n = t.cuenta; hechos < n; hechos += 8) {
    const int i = std::min(hechos, n - 8);
    const __m128i habia = LeePixeles<8>(profundidad + i), masCerca = _mm_subs_epu16(habia, z.En(i));
    const __m128i tapados = _mm_cmpeq_epi16(masCerca, _mm_setzero_si128());
    if (_mm_movemask_epi8(tapados) == 0xFFFF) continue;
    GuardaPixeles<8>(profundidad + i, _mm_sub_epi16(habia, masCerca));

    // Textura::Posicion of each.
    const __m128i x = _mm_and_si128(u.En(i), ultimaU), y = _mm_and_si128(v.En(i), ultimaV);
    const __m128i sitios =
        _mm_or_si128(_mm_or_si128(_mm_slli_epi16(_mm_andnot_si128(enBanda, y), 8), _mm_sll_epi16(x, subeU)),
                     _mm_and_si128(enBanda, y));
    const std::array<uint64_t, 2> mitades{
        static_cast<uint64_t>(_mm_cvtsi128_si64(sitios)),
        static_cast<uint64_t>(_mm_cvtsi128_si64(_mm_srli_si128(sitios, 8)))};
    const __m128i nuevos =
        Reune<8>([&](int k) { return colores[texeles[mitades[k / 4] >> k % 4 * 16 & 0xFFFF]]; });
    const __m128i viejos = LeePixeles<8>(destino + i);
    GuardaPixeles<8>(destino + i, _mm_or_si128(_mm_and_si128(tapados, viejos),
                                               _mm_andnot_si128(tapados, Op().Ocho(nuevos, viejos))));
  }
}

template <class Fuente, class Prueba, class Op>
void Pinta(const EstadoTramo& t) {
  if constexpr (std::is_same_v<Fuente, FuenteTextura> && std::is_same_v<Prueba, Profundidad16<true>>)
    if (t.cuenta >= 8) return PintaLargoConZ<Op>(t);
  Fuente fuente(t);
  Prueba prueba(t);
  uint16_t *d = t.destino, *const fin = d + t.cuenta;
  if constexpr (std::is_same_v<Prueba, Todos>) {
    for (; fin - d >= 8; d += 8) {
      auto* ocho = reinterpret_cast<__m128i*>(d);
      _mm_storeu_si128(ocho, Op().Ocho(LeeOcho(fuente), _mm_loadu_si128(ocho)));
    }
  }
  for (; d < fin; ++d) {
    if (prueba.Pasa()) *d = Op().Uno(fuente.Lee(), *d);
    fuente.Avanza();
    prueba.Avanza();
  }
}

// In the order of the enumerations.
using Fuentes = std::tuple<FuenteColor, FuenteTextura, FuenteTexturaSuave>;
using Pruebas =
    std::tuple<Todos, Mascara<0, false>, Mascara<0, true>, Mascara<2, false>, Mascara<2, true>,
               Profundidad16<false>, Profundidad16<true>, Profundidad32<PruebaTramo::EtiquetaEscribe>,
               Profundidad32<PruebaTramo::EtiquetaBorra>, Profundidad32<PruebaTramo::EtiquetaLee>,
               Profundidad32<PruebaTramo::EtiquetaMarca>>;
using Modos = std::tuple<op565::Copia, op565::Resta, op565::Mitad, op565::Mitad, op565::Suma>;

constexpr size_t kPruebas = std::tuple_size_v<Pruebas>, kModos = std::tuple_size_v<Modos>;

template <size_t... I>
constexpr std::array<RutinaTramo, sizeof...(I)> CreaTabla(std::index_sequence<I...>) {
  return {Pinta<std::tuple_element_t<I / kModos / kPruebas, Fuentes>,
                std::tuple_element_t<I / kModos % kPruebas, Pruebas>,
                std::tuple_element_t<I % kModos, Modos>>...};
}

constexpr auto kRutinas =
    CreaTabla(std::make_index_sequence<std::tuple_size_v<Fuentes> * kPruebas * kModos>());

}  // namespace

void EstadoTramo::PonTextura(const Textura& t, uint32_t du, uint32_t dv, uint32_t duFila, uint32_t dvFila,
                             int suavizado) {
  texeles = t.texeles;
  colores = t.colores;
  enBandas = t.enBandas;
  bits = {ReparteU((static_cast<uint32_t>(t.ancho) << 16) - 1, enBandas),
          ReparteV((static_cast<uint32_t>(t.alto) << 16) - 1, enBandas)};
  const auto haz = [this](uint32_t u, uint32_t v) {
    return PasoTextura{ReparteU(u, enBandas) | ~bits.u, ReparteV(v, enBandas) | ~bits.v};
  };
  paso = haz(du, dv);
  pasoU = du;
  pasoV = dv;
  ultimaU = static_cast<int16_t>(t.ancho - 1);
  ultimaV = static_cast<int16_t>(t.alto - 1);
  if (suavizado <= 0) return;
  const auto parte = [s = std::min(suavizado - 1, 31)](uint32_t x) {
    return static_cast<uint32_t>(static_cast<int32_t>(x) >> s);
  };
  const uint32_t xu = parte(du), xv = parte(dv), yu = parte(duFila), yv = parte(dvFila);
  vecinos = {haz(-xu, -xv), haz(xu, xv), haz(-yu, -yv), haz(yu, yv)};
}

RutinaTramo GetRutinaTramo(FuenteTramo fuente, PruebaTramo prueba, unsigned modo) {
  if (modo < 1 || modo > kModos) return nullptr;
  return kRutinas[(static_cast<size_t>(fuente) * kPruebas + static_cast<size_t>(prueba)) * kModos + modo - 1];
}
