#include "Base/Plataforma/Video.h"

#include <algorithm>
#include <chrono>
#include <condition_variable>
#include <deque>
#include <mutex>
#include <optional>
#include <span>
#include <thread>

#include "Base/Plataforma/Hilo.h"
#include "Base/Plataforma/LectorVideo.h"
#include "Base/Plataforma/Mezclador.h"
#include "Base/Plataforma/Reloj.h"
#include "Base/utils/Informe.h"

namespace plataforma {

namespace {

constexpr size_t kCuadrosGuardados = 12;
constexpr int64_t kSonidoGuardado = 4 * kFrecuencia;
constexpr int64_t kSonidoEscaso = kFrecuencia / 20;
constexpr int64_t kDesajuste = kFrecuencia / 20;  // between sound and picture; less isn't noticed
constexpr std::chrono::milliseconds kSiesta{10};

}  // namespace

// Times count on from the start of playing through every loop and rewind.
struct Video::Interior {
  int64_t Ahora() const {
    if (cola) return Tiempo(cola->Tocado());
    return parado ? *parado : Cuenta() - principio;
  }
  int64_t Tiempo(uint64_t instantes) const { return static_cast<int64_t>(instantes) * kFrecuencia / hz; }
  // Rounded up, so that the time is reached once so many were played.
  int64_t Instantes(int64_t tiempo) const { return (tiempo * hz + kFrecuencia - 1) / kFrecuencia; }

  void RellenaHasta(int64_t tiempo) {
    const int64_t falta = Instantes(tiempo) - static_cast<int64_t>(cola->Final());
    if (falta > 0) cola->AnadeSilencio(static_cast<size_t>(falta));
  }

  void Suena(const SonidoVideo& sonido) {
    std::span<const int16_t> muestras(sonido.muestras);
    if (sonido.instante) {
      const int64_t adelanto = base + *sonido.instante - Tiempo(cola->Final());
      if (adelanto > kDesajuste && adelanto < kSonidoGuardado)
        RellenaHasta(base + *sonido.instante);
      else if (adelanto < -kDesajuste)
        muestras = muestras.subspan(std::min(muestras.size(), 2 * static_cast<size_t>(Instantes(-adelanto))));
    }
    cola->Anade(muestras);
  }

  void Recibe(LectorVideo::Trozo trozo) {
    if (trozo == LectorVideo::Trozo::Cuadro) {
      CuadroVideo& cuadro = cuadros.emplace_back(std::move(lector.cuadro));
      cuadro.instante += base;
      finCuadros = cuadro.instante + cuadro.dura;
    } else if (trozo == LectorVideo::Trozo::Sonido) {
      Suena(lector.sonido);
    } else {
      const bool hubo = finCuadros > base;
      fin = finCuadros;
      if (cola) {
        RellenaHasta(fin);
        fin = Tiempo(cola->Final());
      }
      if (bucle && hubo)
        salto = fin;
      else
        leido = true;
    }
  }

  bool Lleno() {
    const bool muchos = cuadros.size() >= kCuadrosGuardados;
    if (!cola) return muchos;
    const int64_t guardado = Tiempo(cola->Final() - cola->Tocado());
    // Where the film has no sound for a while, silence keeps its time going.
    if (muchos && guardado < kSonidoEscaso) RellenaHasta(cuadros.back().instante);
    return muchos || guardado > kSonidoGuardado;
  }

  void Trabaja(const std::stop_token& basta) {
    std::unique_lock guarda(cerrojo);
    while (!basta.stop_requested()) {
      if (salto) {
        base = finCuadros = *salto;
        salto.reset();
        guarda.unlock();
        const bool vuelto = lector.Rebobina();
        guarda.lock();
        if (!vuelto && !salto) {
          Informa(Gravedad::Aviso, "Video %s: can't go back to its start", ruta.c_str());
          fin = base;
          leido = true;
        }
      } else if (leido) {
        llama.wait(guarda, basta, [this] { return salto.has_value(); });
      } else if (Lleno()) {
        llama.wait_for(guarda, basta, kSiesta, [this] { return salto.has_value(); });
      } else {
        guarda.unlock();
        const LectorVideo::Trozo trozo = lector.Siguiente();
        guarda.lock();
        if (!salto) Recibe(trozo);
      }
    }
  }

  std::string ruta;
  bool bucle = false;
  int hz = 1;
  LectorVideo lector;  // only the thread uses it once that runs
  std::unique_ptr<ColaPcm> cola;
  std::vector<uint16_t> visible;

  std::mutex cerrojo;  // over all that follows; never held while the film is read
  std::condition_variable_any llama;
  std::deque<CuadroVideo> cuadros;
  std::optional<int64_t> salto;  // go back to the film's start, which is due at this time
  int64_t base = 0, finCuadros = 0, fin = 0;
  bool leido = false;
  int64_t principio = 0;
  std::optional<int64_t> parado;

  std::jthread hilo;
};

Video::Video(std::unique_ptr<Interior> i) : yo(std::move(i)) {}
Video::~Video() = default;

std::unique_ptr<Video> Video::Abre(const std::string& ruta, bool bucle, Mezclador* sonido) {
  auto i = std::make_unique<Interior>();
  i->ruta = ruta;
  i->bucle = bucle;
  std::string motivo;
  if (i->lector.Abre(ruta, sonido ? sonido->Hz() : 0, motivo)) {
    if (i->lector.TieneSonido()) {
      i->hz = sonido->Hz();
      i->cola = sonido->CreaCola();
      i->cola->Pausa(true);
    }
    while (i->cuadros.empty() && !i->leido && !i->Lleno()) i->Recibe(i->lector.Siguiente());
    if (i->cuadros.empty()) motivo = "no picture in it can be read";
  }
  if (!motivo.empty()) {
    Informa(Gravedad::Error, "Video %s: %s", ruta.c_str(), motivo.c_str());
    return nullptr;
  }
  i->visible = i->cuadros.front().pixeles;
  i->principio = Cuenta();
  if (i->cola) i->cola->Pausa(false);
  i->hilo = ArrancaHilo([p = i.get()](const std::stop_token& basta) { p->Trabaja(basta); });
  if (!i->hilo.joinable()) {
    Informa(Gravedad::Error, "Video %s: the system has no thread left to play it", ruta.c_str());
    return nullptr;
  }
  return std::unique_ptr<Video>(new Video(std::move(i)));
}

int Video::Ancho() const { return yo->lector.Ancho(); }
int Video::Alto() const { return yo->lector.Alto(); }
int64_t Video::Duracion() const { return yo->lector.Duracion(); }

const uint16_t* Video::Cuadro() {
  const std::lock_guard guarda(yo->cerrojo);
  const int64_t ahora = yo->Ahora();
  while (!yo->cuadros.empty() && yo->cuadros.front().instante <= ahora) {
    yo->visible = std::move(yo->cuadros.front().pixeles);
    yo->cuadros.pop_front();
  }
  return yo->visible.data();
}

bool Video::Fin() const {
  const std::lock_guard guarda(yo->cerrojo);
  return yo->leido && !yo->salto && yo->Ahora() >= yo->fin;
}

void Video::Pausa(bool si) {
  const std::lock_guard guarda(yo->cerrojo);
  if (yo->cola) {
    yo->cola->Pausa(si);
  } else if (si != yo->parado.has_value()) {
    if (si) {
      yo->parado = yo->Ahora();
    } else {
      yo->principio = Cuenta() - *yo->parado;
      yo->parado.reset();
    }
  }
}

void Video::Rebobina() {
  const std::lock_guard guarda(yo->cerrojo);
  yo->cuadros.clear();
  if (yo->cola) yo->cola->Vacia();
  yo->leido = false;
  yo->salto = yo->Ahora();
  yo->llama.notify_all();
}

}  // namespace plataforma
