#include "Medios/EngineGrafico/GestorMarcasSuelo.h"

#include <algorithm>
#include <string_view>

#include "Base/utils/FlujoMemoria.h"
#include "Base/utils/Matematica.h"
#include "Medios/EngineGrafico/CamaraFondo.h"
#include "Medios/EngineGrafico/GEObjeto3D.h"
#include "Medios/EngineGrafico/MascaraCompuesta.h"
#include "Medios/LibreriaGrafica/AreaDibujo.h"
#include "Medios/LibreriaGrafica/GraficoRLE.h"
#include "Medios/LibreriaGrafica/PaletaGrafica.h"

namespace {

// --- The shape of a footprint, for 16 directions ---

constexpr int kLado = 8;

struct FormaPisada {
  std::array<uint8_t, kLado * kLado> pixeles{};
  int x = 3, y = 4;  // the point that is placed
};

constexpr FormaPisada Forma(std::array<std::string_view, kLado> dibujo) {
  FormaPisada f;
  for (size_t i = 0; i < f.pixeles.size(); ++i) {
    const char c = dibujo[i / kLado][i % kLado];
    f.pixeles[i] = c == '#' ? 2 : c == '+' ? 1 : 0;
  }
  return f;
}

// To the side, and one and two steps on.
constexpr std::array kDibujadas{
    Forma({"        ", "        ", "        ", "  +##+  ", "  +##+  ", "        ", "        ", "        "}),
    Forma({"        ", "        ", "        ", "    ++  ", "  +##+  ", "  ++    ", "        ", "        "}),
    Forma({"        ", "        ", "    ++  ", "   +#+  ", "  +#+   ", "  ++    ", "        ", "        "}),
};

// The others are these, turned and mirrored: swapped axes first, then x and y from the other side.
struct Giro {
  size_t dibujada;
  bool cambiaEjes, otroX, otroY;
};
constexpr std::array<Giro, 16> kGiros{{{0, false, false, false},
                                       {1, false, false, false},
                                       {2, false, false, false},
                                       {1, true, true, true},
                                       {0, true, true, false},
                                       {1, true, false, true},
                                       {2, true, true, false},
                                       {1, false, true, false},
                                       {0, false, true, true},
                                       {1, false, true, true},
                                       {2, false, true, true},
                                       {1, true, false, false},
                                       {0, true, false, true},
                                       {1, true, true, false},
                                       {2, true, false, true},
                                       {1, false, false, true}}};

constexpr auto kFormas = [] {
  std::array<FormaPisada, kGiros.size()> formas;
  for (size_t i = 0; i < formas.size(); ++i) {
    const FormaPisada& de = kDibujadas[kGiros[i].dibujada];
    const auto gira = [g = kGiros[i]](int x, int y) {
      if (g.cambiaEjes) std::swap(x, y);
      return std::pair(g.otroX ? kLado - 1 - x : x, g.otroY ? kLado - 1 - y : y);
    };
    for (int y = 0; y < kLado; ++y)
      for (int x = 0; x < kLado; ++x) {
        const auto [nx, ny] = gira(x, y);
        formas[i].pixeles[static_cast<size_t>(ny * kLado + nx)] =
            de.pixeles[static_cast<size_t>(y * kLado + x)];
      }
    std::tie(formas[i].x, formas[i].y) = gira(de.x, de.y);
  }
  return formas;
}();

// The shapes go round the other way than angles do, from half a turn on, one each 22.5 degrees.
const FormaPisada& FormaEnVista(Angulo rumbo, Angulo giro) {
  using mates::kMediaVuelta;
  constexpr int kMediaForma = 11;  // so that each stands in the middle of its degrees
  const auto grados =
      static_cast<int>(static_cast<int32_t>(rumbo - giro - kMediaVuelta) * (-180.0 / kMediaVuelta));
  return kFormas[static_cast<size_t>((kMediaForma - grados + 360) % 360 * 2 / 45)];
}

// What footprints take away from the ground, in four tones of two colours each: that of the edge and that of
// the sole. The first row is the weakest.
PaletaGrafica& Sombras() {
  constexpr int kBordePisada = 98, kSuela = 146;
  static PaletaGrafica paleta = [] {
    PaletaGrafica p;
    p.Reserva(17, 16);
    p.PonFiltro(nullptr);
    for (unsigned i = 0; i < p.NumFilas(); ++i) {
      const int parte = static_cast<int>(i + 1), b = kBordePisada * parte / 16, s = kSuela * parte / 16;
      unsigned columna = 1;
      for (const uint16_t color :
           {Color565(b, b, b), Color565(s, s, s), Color565(b / 2, b / 2, b / 2),
            Color565(s / 2, s / 2, s / 2), Color565(b, b, b / 2), Color565(s, s, s / 2),
            Color565(b / 2, b / 2, b / 4), Color565(s / 2, s / 2, s / 4)})
        p.PonEntrada(i, columna++, color);
    }
    return p;
  }();
  return paleta;
}

unsigned Fila(int vida, unsigned filas) {
  const unsigned ultima = filas - 1;
  return vida < 0 ? ultima : std::min(static_cast<unsigned>(vida) / std::max(200 / filas, 1u), ultima);
}

// Cuts out what stands before the ground there.
void Recorta(GraficoPixels& g, MascaraCompuesta& mascara) {
  FilaDeMascara bytes;
  for (int y = 0; y < g.Alto() && mascara.Cabe(g.Ancho(), 0); ++y) {
    uint8_t* const fila = g.Fila<uint8_t>(y);
    const bool toda = mascara.FilaMascara(y, 0, g.Ancho(), bytes, 0);
    for (int x = 0; x < g.Ancho(); ++x)
      if (fila[x] && (toda || bytes[static_cast<size_t>(x)]))
        fila[x] = !toda && bytes[static_cast<size_t>(x)] == kBorde;
  }
}

}  // namespace

void GestorMarcasSuelo::Anade(std::vector<Marca>& marcas, size_t maximo, Marca marca) {
  if (marcas.size() < maximo) {
    marcas.push_back(std::move(marca));
    return;
  }
  // Those that stay for ever come last.
  *std::ranges::min_element(marcas, {}, [](const Marca& m) { return static_cast<uint32_t>(m.vida); }) =
      std::move(marca);
}

void GestorMarcasSuelo::AnadePisada(const Vector3& donde, Angulo rumbo, uint8_t tono, int vida) {
  Anade(pisadas, kMaxPisadas, {.posicion = donde, .rumbo = rumbo, .tono = tono, .vida = vida});
}

void GestorMarcasSuelo::AnadeExplosion(const Vector3& donde, const Grafico* g, int vida) {
  if (g) Anade(explosiones, kMaxExplosiones, {.posicion = donde, .vida = vida, .explosion = g});
}

void GestorMarcasSuelo::Actualiza() {
  for (std::vector<Marca>* marcas : {&pisadas, &explosiones})
    std::erase_if(*marcas, [](Marca& m) { return m.vida >= 0 && --m.vida <= 0; });
}

void GestorMarcasSuelo::OlvidaImagenes() {
  for (std::vector<Marca>* marcas : {&pisadas, &explosiones})
    for (Marca& m : *marcas) m.imagenes = {};
}

std::unique_ptr<GestorMarcasSuelo::Imagen> GestorMarcasSuelo::HazImagen(const Marca& m,
                                                                        const CamaraFondo& camara) {
  auto imagen = std::make_unique<Imagen>();
  GraficoPixels& g = imagen->grafico;
  PuntoEntero2 punto;
  if (const auto* rle = dynamic_cast<const GraficoRLE*>(m.explosion)) {
    g.Crea(rle->Ancho(), rle->Alto(), 8);
    for (int y = 0; y < g.Alto(); ++y)
      rle->DecodificaFila({g.Fila<uint8_t>(y), static_cast<size_t>(g.Ancho())}, y, 0);
    g.paleta = rle->paleta;
    punto = {rle->puntoX, rle->puntoY};
  } else {
    const FormaPisada& forma = FormaEnVista(m.rumbo, camara.vista.giro);
    g.Crea(kLado, kLado, 8);
    std::ranges::transform(forma.pixeles, g.Fila<uint8_t>(0),
                           [&](uint8_t v) { return static_cast<uint8_t>(v ? v + m.tono : 0); });
    g.paleta = &Sombras();
    punto = {forma.x, forma.y};
  }
  const PuntoEntero2 sitio = camara.vista.proyeccion.ProyectaEntero(m.posicion);
  imagen->esquina = {sitio.x - punto.x, sitio.y - punto.y};

  const Rect r{imagen->esquina.x, imagen->esquina.y, g.Ancho(), g.Alto()};
  const auto& c = camara.vista.proyeccion.c;
  const Vector3 p = m.posicion, enVista{p.x * c[0] + p.y * c[1], p.y * c[0] - p.x * c[1], p.z};
  MascaraCompuesta mascara;
  for (const GrupoPiezas& grupo : camara.grupos)
    if (SeSolapan(grupo.rect, r) && camara.contornos[grupo.objeto].ComparaPunto(enVista) == 1)
      mascara.AnadePiezas(camara.Piezas(grupo), r);
  mascara.Posiciona(r);
  if (mascara.TienePiezas()) Recorta(g, mascara);
  return imagen;
}

void GestorMarcasSuelo::Pinta(const AreaDibujo& area, const CamaraFondo& camara,
                              const DesplazamientoVista& mapa) {
  const auto i = static_cast<size_t>(camara.indice);
  for (std::vector<Marca>* marcas : {&pisadas, &explosiones})
    for (Marca& m : *marcas) {
      if (i >= m.imagenes.size()) return;
      if (!m.imagenes[i]) m.imagenes[i] = HazImagen(m, camara);
      const Imagen& imagen = *m.imagenes[i];
      const Punto2 p = mapa.En({static_cast<float>(imagen.esquina.x), static_cast<float>(imagen.esquina.y)});
      const PaletaGrafica* const paleta = imagen.grafico.paleta;
      if (paleta && paleta->NumFilas() > 0)
        area.PintaGraficoF(p.x, p.y, mapa.escala, &imagen.grafico,
                           {.fila = Fila(m.vida, paleta->NumFilas()), .modo = kResta});
    }
}

void GestorMarcasSuelo::Serializa(FlujoMemoria& flujo) {
  constexpr size_t kBytes = 21;
  pisadas.resize(std::min<size_t>(flujo.Cuenta(pisadas.size(), kBytes), kMaxPisadas));
  for (Marca& m : pisadas) flujo.Campos(m.posicion, m.rumbo, m.tono, m.vida);
}
