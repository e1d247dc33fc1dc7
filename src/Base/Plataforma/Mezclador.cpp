#include "Base/Plataforma/Mezclador.h"

#include <algorithm>
#include <cmath>
#include <cstdlib>
#include <cstring>
#include <deque>
#include <mutex>
#include <utility>
#include <vector>

namespace plataforma {

namespace {

constexpr int kUno = 1 << 16;  // a gain that changes nothing

int Ganancia(int volumen) {
  return volumen <= kSilencio
             ? 0
             : static_cast<int>(std::lround(kUno * std::pow(10.0, std::min(volumen, 0) / 2000.0)));
}

// A new gain is reached at the end of a stretch, without a step.
int64_t DeCamino(int64_t antes, int64_t luego, int64_t faltan, int64_t largo) {
  return luego + (antes - luego) * faltan / largo;
}

struct VozMezcla {
  virtual ~VozMezcla() = default;
  virtual void Suma(std::span<int32_t> suma) = 0;

  int32_t dado[2] = {};  // what it gave last, left and right
};

}  // namespace

struct MesaMezcla {
  explicit MesaMezcla(int h) : hz(h) {}

  void Pon(VozMezcla* voz) {
    const std::lock_guard guarda(cerrojo);
    voces.push_back(voz);
  }
  void Quita(VozMezcla* voz) {
    const std::lock_guard guarda(cerrojo);
    Calla(*voz);
    std::erase(voces, voz);
  }
  // A wave that breaks off in its middle clicks: its last value dies away instead. Whether it was heard.
  bool Calla(VozMezcla& voz) {
    constexpr int kInaudible = 64;
    bool corta = false;
    for (int lado = 0; lado < 2; ++lado)
      if (const int32_t dado = std::exchange(voz.dado[lado], 0); std::abs(dado) > kInaudible) {
        resto[lado] += dado;
        corta = true;
      }
    return corta;
  }

  const int hz;
  std::mutex cerrojo;  // over all that follows, and all voices
  std::vector<VozMezcla*> voces;
  std::vector<int32_t> suma;
  int32_t resto[2] = {};  // of voices that were cut
  int volumen = 0;
  int64_t anterior = kUno;  // the gain that it came to
};

// Positions are instants in 32.32.
struct BufferPcm::Voz : VozMezcla {
  Voz(const FormatoPcm& f, size_t bytes, int hzMezcla)
      : formato(f), hzSalida(hzMezcla), datos(bytes, f.bits == 8 ? std::byte{128} : std::byte{0}) {
    PonHz(f.hz);
  }

  uint64_t Posicion(size_t byte) const { return static_cast<uint64_t>(byte / formato.Bloque()) << 32; }
  uint64_t Fin() const { return Posicion(datos.size()); }
  void PonHz(int hz) { paso = (static_cast<uint64_t>(hz) << 32) / static_cast<uint64_t>(hzSalida); }

  int Muestra(size_t instante, int canal) const {
    const size_t i = instante * static_cast<size_t>(formato.canales) + static_cast<size_t>(canal);
    if (formato.bits == 8) return (std::to_integer<int>(datos[i]) - 128) * 256;
    int16_t m;
    std::memcpy(&m, &datos[i * 2], 2);
    return m;
  }

  void Suma(std::span<int32_t> suma) override {
    if (!suena) return;
    const int general = Ganancia(volumen);
    const int64_t ganancia[2] = {int64_t{general} * Ganancia(-pan) / kUno,
                                 int64_t{general} * Ganancia(pan) / kUno};
    const int64_t antes[2] = {empieza ? ganancia[0] : anterior[0], empieza ? ganancia[1] : anterior[1]};
    auto faltan = static_cast<int64_t>(suma.size() / 2);
    const int64_t largo = faltan;
    while (suena && !suma.empty()) {
      const uint64_t fin = Fin();
      const size_t n =
          static_cast<size_t>(std::min<uint64_t>(suma.size() / 2, (fin - cursor + paso - 1) / paso));
      uint64_t p = cursor;
      for (size_t i = 0; i < n; ++i, p += paso) {
        --faltan;
        const size_t a = p >> 32, ultimo = (fin >> 32) - 1;
        const size_t b = a < ultimo ? a + 1 : bucle ? inicioBucle >> 32 : ultimo;
        const int parte = static_cast<int>((p >> 18) & 0x3FFF);  // 14 bits of the way from a to b
        for (int lado = 0; lado < 2; ++lado) {
          const int canal = std::min(lado, formato.canales - 1), m = Muestra(a, canal);
          const int64_t ahora = DeCamino(antes[lado], ganancia[lado], faltan, largo);
          dado[lado] = static_cast<int32_t>((m + (Muestra(b, canal) - m) * parte / 0x4000) * ahora / kUno);
          suma[2 * i + lado] += dado[lado];
        }
      }
      cursor = p;
      suma = suma.subspan(2 * n);
      if (cursor >= fin) Vuelve(fin);
    }
    if (!suena) dado[0] = dado[1] = 0;
    empieza = !suena;
    std::copy_n(ganancia, 2, anterior);
  }

  void Vuelve(uint64_t fin) {
    if (!bucle) {
      suena = false;
      cursor = 0;
      return;
    }
    // A high rate may step over the loop's first instants, or over all of a short loop.
    cursor = inicioBucle + (cursor - fin) % (fin - inicioBucle);
  }

  const FormatoPcm formato;
  const int hzSalida;
  std::vector<std::byte> datos;
  uint64_t cursor = 0, paso = 0, inicioBucle = 0;
  bool suena = false, bucle = false, empieza = true;
  int volumen = 0, pan = 0;
  int64_t anterior[2] = {};  // its gain
};

BufferPcm::BufferPcm(std::shared_ptr<MesaMezcla> m, std::unique_ptr<Voz> v)
    : mesa(std::move(m)), voz(std::move(v)) {
  mesa->Pon(voz.get());
}

BufferPcm::~BufferPcm() { mesa->Quita(voz.get()); }

void BufferPcm::Escribe(size_t en, std::span<const std::byte> bytes) {
  const std::lock_guard guarda(mesa->cerrojo);
  if (en >= voz->datos.size()) return;
  std::copy_n(bytes.begin(), std::min(bytes.size(), voz->datos.size() - en),
              voz->datos.begin() + static_cast<ptrdiff_t>(en));
}

void BufferPcm::Toca(bool bucle, size_t inicioBucle) {
  const std::lock_guard guarda(mesa->cerrojo);
  voz->suena = true;
  voz->bucle = bucle;
  voz->inicioBucle = voz->Posicion(inicioBucle);
  if (voz->inicioBucle >= voz->Fin()) voz->inicioBucle = 0;
}

void BufferPcm::Para() {
  const std::lock_guard guarda(mesa->cerrojo);
  if (!voz->suena) return;
  voz->empieza = !mesa->Calla(*voz);  // else it comes back softly
  std::fill_n(voz->anterior, 2, 0);
  voz->suena = false;
}

bool BufferPcm::Suena() const {
  const std::lock_guard guarda(mesa->cerrojo);
  return voz->suena;
}

size_t BufferPcm::Cursor() const {
  const std::lock_guard guarda(mesa->cerrojo);
  return (voz->cursor >> 32) * voz->formato.Bloque();
}

void BufferPcm::PonCursor(size_t en) {
  const std::lock_guard guarda(mesa->cerrojo);
  voz->cursor = voz->Posicion(en) % voz->Fin();
}

void BufferPcm::PonVolumen(int volumen) {
  const std::lock_guard guarda(mesa->cerrojo);
  voz->volumen = std::clamp(volumen, kSilencio, 0);
}

int BufferPcm::Volumen() const {
  const std::lock_guard guarda(mesa->cerrojo);
  return voz->volumen;
}

void BufferPcm::PonPan(int pan) {
  const std::lock_guard guarda(mesa->cerrojo);
  voz->pan = std::clamp(pan, kSilencio, -kSilencio);
}

void BufferPcm::PonHz(int hz) {
  const std::lock_guard guarda(mesa->cerrojo);
  if (hz > 100 && hz < 100000) voz->PonHz(hz);
}

struct ColaPcm::Voz : VozMezcla {
  void Suma(std::span<int32_t> suma) override {
    if (pausa) return;
    const size_t n = std::min(suma.size(), muestras.size());
    for (size_t i = 0; i < n; ++i) suma[i] += muestras[i];
    muestras.erase(muestras.begin(), muestras.begin() + static_cast<ptrdiff_t>(n));
    tocado += n / 2;
  }

  std::deque<int16_t> muestras;
  uint64_t tocado = 0;
  bool pausa = false;
};

ColaPcm::ColaPcm(std::shared_ptr<MesaMezcla> m, std::unique_ptr<Voz> v)
    : mesa(std::move(m)), voz(std::move(v)) {
  mesa->Pon(voz.get());
}

ColaPcm::~ColaPcm() { mesa->Quita(voz.get()); }

void ColaPcm::Anade(std::span<const int16_t> muestras) {
  const std::lock_guard guarda(mesa->cerrojo);
  voz->muestras.insert(voz->muestras.end(), muestras.begin(), muestras.end());
}

void ColaPcm::AnadeSilencio(size_t instantes) {
  const std::lock_guard guarda(mesa->cerrojo);
  voz->muestras.insert(voz->muestras.end(), 2 * instantes, 0);
}

void ColaPcm::Vacia() {
  const std::lock_guard guarda(mesa->cerrojo);
  voz->muestras.clear();
}

void ColaPcm::Pausa(bool si) {
  const std::lock_guard guarda(mesa->cerrojo);
  voz->pausa = si;
}

uint64_t ColaPcm::Tocado() const {
  const std::lock_guard guarda(mesa->cerrojo);
  return voz->tocado;
}

uint64_t ColaPcm::Final() const {
  const std::lock_guard guarda(mesa->cerrojo);
  return voz->tocado + voz->muestras.size() / 2;
}

Mezclador::Mezclador(int hz) : mesa(std::make_shared<MesaMezcla>(hz)) {}

int Mezclador::Hz() const { return mesa->hz; }

std::unique_ptr<BufferPcm> Mezclador::CreaBuffer(const FormatoPcm& f, size_t bytes) {
  const bool vale =
      (f.bits == 8 || f.bits == 16) && (f.canales == 1 || f.canales == 2) && f.hz >= 100 && f.hz <= 100000;
  if (!vale || bytes < f.Bloque() || bytes / f.Bloque() > UINT32_MAX / 2) return nullptr;
  return std::unique_ptr<BufferPcm>(
      new BufferPcm(mesa, std::make_unique<BufferPcm::Voz>(f, bytes, mesa->hz)));
}

std::unique_ptr<ColaPcm> Mezclador::CreaCola() {
  return std::unique_ptr<ColaPcm>(new ColaPcm(mesa, std::make_unique<ColaPcm::Voz>()));
}

void Mezclador::PonVolumen(int volumen) {
  const std::lock_guard guarda(mesa->cerrojo);
  mesa->volumen = std::clamp(volumen, kSilencio, 0);
}

int Mezclador::Volumen() const {
  const std::lock_guard guarda(mesa->cerrojo);
  return mesa->volumen;
}

void Mezclador::Mezcla(std::span<int16_t> salida) {
  const std::lock_guard guarda(mesa->cerrojo);
  mesa->suma.assign(salida.size(), 0);
  for (VozMezcla* voz : mesa->voces) voz->Suma(mesa->suma);
  for (size_t i = 0; i < salida.size() && (mesa->resto[0] || mesa->resto[1]); ++i)
    mesa->suma[i] += mesa->resto[i % 2] = mesa->resto[i % 2] * 63 / 64;
  const int64_t ganancia = Ganancia(mesa->volumen), antes = std::exchange(mesa->anterior, ganancia);
  const auto largo = static_cast<int64_t>(salida.size() / 2);
  for (size_t i = 0; i < salida.size(); ++i) {
    const int64_t ahora = DeCamino(antes, ganancia, largo - 1 - static_cast<int64_t>(i / 2), largo);
    salida[i] = static_cast<int16_t>(std::clamp<int64_t>(mesa->suma[i] * ahora / kUno, INT16_MIN, INT16_MAX));
  }
}

}  // namespace plataforma
