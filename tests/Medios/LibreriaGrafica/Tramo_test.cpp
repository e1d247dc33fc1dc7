#include "Medios/LibreriaGrafica/Tramo.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <random>
#include <vector>

#include "Medios/LibreriaGrafica/Pixel565.h"

// Every routine against a slow one that takes each channel and each coordinate on its own.
namespace {

constexpr int kMaximo = 70;

struct Fila {
  std::vector<uint16_t> pixeles = std::vector<uint16_t>(kMaximo + 2);
  std::vector<uint16_t> z16 = std::vector<uint16_t>(kMaximo + 2);
  std::vector<uint32_t> z32 = std::vector<uint32_t>(kMaximo + 2);
  bool operator==(const Fila&) const = default;
};

struct Peticion {
  EstadoTramo t;
  Textura textura;
  uint32_t du, dv, duFila, dvFila;
  int suavizado;
};

uint16_t Texel(const Textura& t, uint32_t u, uint32_t v) {
  const int x = static_cast<int>(u >> 16) % t.ancho, y = static_cast<int>(v >> 16) % t.alto;
  return t.colores[t.texeles[Textura::Posicion(x, y, t.enBandas)]];
}

uint16_t Junta(int r, int g, int b) { return static_cast<uint16_t>(r << 11 | g << 5 | b); }

uint16_t TexelSuave(const Peticion& p, uint32_t u, uint32_t v) {
  const auto parte = [&](uint32_t x) {
    return static_cast<uint32_t>(static_cast<int32_t>(x) >> (p.suavizado - 1));
  };
  const uint32_t xu = parte(p.du), xv = parte(p.dv), yu = parte(p.duFila), yv = parte(p.dvFila);
  const uint16_t c = Texel(p.textura, u, v);
  const uint16_t vecinos[] = {Texel(p.textura, u - xu, v - xv), Texel(p.textura, u + xu, v + xv),
                              Texel(p.textura, u - yu, v - yv), Texel(p.textura, u + yu, v + yv)};
  const auto canal = [&](int (*toma)(uint16_t)) {
    int suma = 0;
    for (const uint16_t n : vecinos) suma += toma(n);
    return (toma(c) + suma / 4) / 2;
  };
  return Junta(canal(Rojo565), canal(Verde565), canal(Azul565));
}

uint16_t Mezcla(unsigned modo, uint16_t s, uint16_t d) {
  const auto canal = [modo](int a, int b, int maximo) {
    switch (modo) {
      case 1: return a;
      case 2: return std::max(b - a, 0);
      case 5: return std::min(a + b, maximo);
      default: return a / 2 + b / 2;
    }
  };
  return Junta(canal(Rojo565(s), Rojo565(d), 31), canal(Verde565(s), Verde565(d), 63),
               canal(Azul565(s), Azul565(d), 31));
}

void Despacio(const Peticion& p, FuenteTramo fuente, PruebaTramo prueba, unsigned modo, Fila& f) {
  using enum PruebaTramo;
  for (int i = 0; i < p.t.cuenta; ++i) {
    const auto n = static_cast<uint32_t>(i);
    const size_t en = n + 1;
    const uint32_t z = (p.t.z + n * p.t.dz) >> 16, etiqueta = (p.t.etiqueta + n * p.t.dEtiqueta) >> 16 << 16;
    const uint8_t m = p.t.mascara[(p.t.xMascara + n * p.t.pasoMascara) >> 16];
    const uint32_t antes = f.z32[en];
    bool pasa = true;
    switch (prueba) {
      case Todos: break;
      case MascaraPuesta: pasa = m != 0; break;
      case MascaraLibre: pasa = m == 0; break;
      case MascaraVista: pasa = m != 2; break;
      case MascaraOculta: pasa = m == 2; break;
      case ZLee:
      case ZEscribe: pasa = f.z16[en] > z; break;
      default: pasa = (antes & 0xFFFF) > z; break;
    }
    if (!pasa) continue;
    if (prueba == ZEscribe) f.z16[en] = static_cast<uint16_t>(z);
    if (prueba == EtiquetaEscribe) f.z32[en] = etiqueta | z;
    if (prueba == EtiquetaMarca) f.z32[en] = etiqueta | (antes & 0xFFFF);
    if (prueba == EtiquetaBorra) f.z32[en] = 0xFFFF;
    if (prueba == EtiquetaBorra) continue;
    const uint32_t u = p.t.u + n * p.du, v = p.t.v + n * p.dv;
    const uint16_t s = fuente == FuenteTramo::Color     ? p.t.color
                       : fuente == FuenteTramo::Textura ? Texel(p.textura, u, v)
                                                        : TexelSuave(p, u, v);
    f.pixeles[en] = Mezcla(modo, s, f.pixeles[en]);
  }
}

}  // namespace

TEST(Tramo, EveryRoutineOnRandomRows) {
  std::mt19937 azar(7);
  std::vector<uint8_t> texeles(65536), mascara(kMaximo * 2 + 2);
  std::vector<uint16_t> colores(256);
  for (auto& t : texeles) t = static_cast<uint8_t>(azar());
  for (auto& c : colores) c = static_cast<uint16_t>(azar());

  for (int fuente = 0; fuente < 3; ++fuente)
    for (int prueba = 0; prueba <= static_cast<int>(PruebaTramo::EtiquetaMarca); ++prueba)
      for (unsigned modo = 1; modo <= 5; ++modo)
        for (int vez = 0; vez < 60; ++vez) {
          Fila antes;
          for (auto& x : antes.pixeles) x = static_cast<uint16_t>(azar());
          for (auto& x : antes.z16) x = static_cast<uint16_t>(azar());
          for (auto& x : antes.z32) x = azar();
          for (auto& x : mascara) x = static_cast<uint8_t>(azar() % 3);
          const auto paso = [&] {
            return static_cast<uint32_t>(static_cast<int32_t>(azar()) >> (azar() % 20));
          };

          Peticion p{{},
                     {texeles.data(), colores.data(), 1 << azar() % 9, 1 << azar() % 9, azar() % 2 == 1},
                     paso(),
                     paso(),
                     paso(),
                     paso(),
                     1 + static_cast<int>(azar() % 4)};
          p.t.PonTextura(p.textura, p.du, p.dv, p.duFila, p.dvFila, p.suavizado);
          p.t.cuenta = static_cast<int>(azar() % (kMaximo + 2)) - 1;
          p.t.color = static_cast<uint16_t>(azar());
          p.t.u = azar();
          p.t.v = azar();
          p.t.z = 20000u << 16 | azar() % 65536;
          p.t.dz = static_cast<uint32_t>(static_cast<int>(azar() % 0x2000000) - 0x1000000);
          p.t.etiqueta = azar();
          p.t.dEtiqueta = paso();
          p.t.mascara = mascara.data();
          p.t.xMascara = azar() % 65536;
          p.t.pasoMascara = azar() % 0x20000;

          Fila rapida = antes, lenta = antes;
          p.t.destino = rapida.pixeles.data() + 1;
          p.t.profundidad16 = rapida.z16.data() + 1;
          p.t.profundidad32 = rapida.z32.data() + 1;
          GetRutinaTramo(static_cast<FuenteTramo>(fuente), static_cast<PruebaTramo>(prueba), modo)(p.t);
          Despacio(p, static_cast<FuenteTramo>(fuente), static_cast<PruebaTramo>(prueba), modo, lenta);
          ASSERT_TRUE(rapida == lenta) << "source " << fuente << " test " << prueba << " mode " << modo;
        }
  EXPECT_EQ(GetRutinaTramo(FuenteTramo::Color, PruebaTramo::Todos, 0), nullptr);
  EXPECT_EQ(GetRutinaTramo(FuenteTramo::Color, PruebaTramo::Todos, 6), nullptr);
}
