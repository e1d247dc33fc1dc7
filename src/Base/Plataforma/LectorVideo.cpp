#include "Base/Plataforma/LectorVideo.h"

extern "C" {
#include <libavcodec/avcodec.h>
#include <libavformat/avformat.h>
#include <libswresample/swresample.h>
#include <libswscale/swscale.h>
}

#include <algorithm>

namespace plataforma {

namespace {

// Kinds of files that hold their film themselves: a playlist could name any other file.
constexpr char kFormatos[] = "avi,mpeg,mpegvideo,mpegts,asf,mov,matroska,ogg";
constexpr int kLadoMaximo = 2048;
constexpr AVRational kMicros = {1, 1'000'000};
constexpr int64_t kSaltoMaximo = 10'000'000;  // a longer gap between pictures is a damaged time
constexpr int64_t kTiempoMaximo = int64_t{24 * 3600} * 1'000'000;

template <auto Libera>
struct Suelta {
  template <class T>
  void operator()(T* p) const {
    Libera(&p);
  }
};
struct SueltaEscala {
  void operator()(SwsContext* p) const { sws_freeContext(p); }
};
using Formato = std::unique_ptr<AVFormatContext, Suelta<avformat_close_input>>;
using Codec = std::unique_ptr<AVCodecContext, Suelta<avcodec_free_context>>;
using Cuadro = std::unique_ptr<AVFrame, Suelta<av_frame_free>>;
using Paquete = std::unique_ptr<AVPacket, Suelta<av_packet_free>>;
using Remuestreo = std::unique_ptr<SwrContext, Suelta<swr_free>>;

std::string Texto(int error) {
  char texto[AV_ERROR_MAX_STRING_SIZE] = {};
  av_strerror(error, texto, sizeof texto);
  return texto;
}

// One of the film's streams, with what decodes it.
struct Pista {
  AVStream* pista = nullptr;
  Codec codec;

  int Abre(AVFormatContext* formato, AVMediaType tipo) {
    const AVCodec* cual = nullptr;
    const int n = av_find_best_stream(formato, tipo, -1, -1, &cual, 0);
    if (n < 0) return n;
    codec.reset(avcodec_alloc_context3(cual));
    if (!codec) return AVERROR(ENOMEM);
    codec->max_pixels = int64_t{kLadoMaximo} * kLadoMaximo;
    int error = avcodec_parameters_to_context(codec.get(), formato->streams[n]->codecpar);
    if (error >= 0) error = avcodec_open2(codec.get(), cual, nullptr);
    if (error < 0) return error;
    pista = formato->streams[n];
    return 0;
  }

  bool Es(const AVPacket& paquete) const { return pista && paquete.stream_index == pista->index; }
  bool Recibe(AVFrame* cuadro) { return pista && avcodec_receive_frame(codec.get(), cuadro) == 0; }
  void Manda(const AVPacket* paquete) {
    if (pista) avcodec_send_packet(codec.get(), paquete);
  }
};

}  // namespace

struct LectorVideo::Interior {
  Formato formato;
  Pista imagen, voz;
  Cuadro cuadro{av_frame_alloc()};
  Paquete paquete{av_packet_alloc()};
  std::unique_ptr<SwsContext, SueltaEscala> escala;
  Remuestreo remuestreo;
  int ancho = 0, alto = 0, hz = 0;
  int64_t inicio = 0, dura = 0, siguiente = 0;
  bool leido = false;

  // From the film's start; none where the file doesn't tell.
  std::optional<int64_t> Instante(const Pista& p) const {
    if (cuadro->best_effort_timestamp == AV_NOPTS_VALUE) return std::nullopt;
    const int64_t t = av_rescale_q(cuadro->best_effort_timestamp, p.pista->time_base, kMicros);
    if (t < -kTiempoMaximo || t > kTiempoMaximo) return std::nullopt;
    return t - inicio;
  }

  bool Convierte(CuadroVideo& sale) {
    const auto como = static_cast<AVPixelFormat>(cuadro->format);
    escala.reset(sws_getCachedContext(escala.release(), cuadro->width, cuadro->height, como, ancho, alto,
                                      AV_PIX_FMT_RGB565, SWS_BILINEAR, nullptr, nullptr, nullptr));
    if (!escala) return false;
    sale.pixeles.resize(static_cast<size_t>(ancho) * alto);
    uint8_t* const planos[4] = {reinterpret_cast<uint8_t*>(sale.pixeles.data())};
    const int pasos[4] = {ancho * 2};
    if (sws_scale(escala.get(), cuadro->data, cuadro->linesize, 0, cuadro->height, planos, pasos) <= 0)
      return false;
    // Files without times of showing tell when a picture was decoded, which is up to a picture off.
    // Without a time of showing there is that of decoding, which is up to a picture off.
    const int64_t t = Instante(imagen).value_or(siguiente);
    const bool vale =
        cuadro->pts == AV_NOPTS_VALUE ? t > siguiente + dura : t >= std::max<int64_t>(siguiente - dura, 0);
    sale.instante = vale && t < siguiente + kSaltoMaximo ? t : siguiente;
    sale.dura = dura;
    siguiente = sale.instante + dura;
    return true;
  }

  bool Convierte(SonidoVideo& sale) {
    if (cuadro->ch_layout.order == AV_CHANNEL_ORDER_UNSPEC)
      av_channel_layout_default(&cuadro->ch_layout, cuadro->ch_layout.nb_channels);
    const Cuadro listo(av_frame_alloc());
    listo->sample_rate = hz;
    listo->format = AV_SAMPLE_FMT_S16;
    listo->ch_layout = AV_CHANNEL_LAYOUT_STEREO;
    int error = swr_convert_frame(remuestreo.get(), listo.get(), cuadro.get());
    if (error < 0) {  // the sound's format changed on the way
      swr_close(remuestreo.get());
      error = swr_convert_frame(remuestreo.get(), listo.get(), cuadro.get());
    }
    if (error < 0 || listo->nb_samples <= 0) return false;
    const auto* muestras = reinterpret_cast<const int16_t*>(listo->data[0]);
    sale.muestras.assign(muestras, muestras + 2 * static_cast<size_t>(listo->nb_samples));
    sale.instante = Instante(voz);
    return true;
  }
};

LectorVideo::LectorVideo() = default;
LectorVideo::~LectorVideo() = default;

bool LectorVideo::Abre(const std::string& ruta, int hzSonido, std::string& motivo) {
  av_log_set_level(AV_LOG_FATAL);
  yo = std::make_unique<Interior>();
  AVDictionary* opciones = nullptr;
  av_dict_set(&opciones, "format_whitelist", kFormatos, 0);
  av_dict_set(&opciones, "protocol_whitelist", "file", 0);
  AVFormatContext* formato = nullptr;
  int error = avformat_open_input(&formato, ("file:" + ruta).c_str(), nullptr, &opciones);
  av_dict_free(&opciones);
  yo->formato.reset(formato);
  if (error >= 0) error = avformat_find_stream_info(formato, nullptr);
  if (error >= 0) error = yo->imagen.Abre(formato, AVMEDIA_TYPE_VIDEO);
  if (error < 0) {
    motivo = Texto(error);
    return false;
  }
  yo->ancho = yo->imagen.codec->width;
  yo->alto = yo->imagen.codec->height;
  if (yo->ancho < 1 || yo->alto < 1 || yo->ancho > kLadoMaximo || yo->alto > kLadoMaximo) {
    motivo = "no picture of a possible size";
    return false;
  }
  if (formato->start_time >= -kTiempoMaximo && formato->start_time <= kTiempoMaximo)
    yo->inicio = formato->start_time;
  const AVRational ritmo = av_guess_frame_rate(formato, yo->imagen.pista, nullptr);
  yo->dura = ritmo.num > 0 && ritmo.den > 0
                 ? std::clamp<int64_t>(av_rescale(1'000'000, ritmo.den, ritmo.num), 1000, kSaltoMaximo)
                 : 40'000;
  if (hzSonido > 0 && yo->voz.Abre(formato, AVMEDIA_TYPE_AUDIO) == 0) {
    yo->hz = hzSonido;
    yo->remuestreo.reset(swr_alloc());
  }
  return true;
}

int LectorVideo::Ancho() const { return yo->ancho; }
int LectorVideo::Alto() const { return yo->alto; }
bool LectorVideo::TieneSonido() const { return yo->voz.pista != nullptr; }
int64_t LectorVideo::Duracion() const { return std::clamp<int64_t>(yo->formato->duration, 0, kTiempoMaximo); }

LectorVideo::Trozo LectorVideo::Siguiente() {
  for (;;) {
    if (yo->imagen.Recibe(yo->cuadro.get())) {
      if (yo->Convierte(cuadro)) return Trozo::Cuadro;
      continue;
    }
    if (yo->voz.Recibe(yo->cuadro.get())) {
      if (yo->Convierte(sonido)) return Trozo::Sonido;
      continue;
    }
    if (yo->leido) return Trozo::Fin;
    if (av_read_frame(yo->formato.get(), yo->paquete.get()) < 0) {
      yo->leido = true;
      yo->imagen.Manda(nullptr);  // gives out what they still hold
      yo->voz.Manda(nullptr);
      continue;
    }
    if (yo->imagen.Es(*yo->paquete)) yo->imagen.Manda(yo->paquete.get());
    if (yo->voz.Es(*yo->paquete)) yo->voz.Manda(yo->paquete.get());
    av_packet_unref(yo->paquete.get());
  }
}

bool LectorVideo::Rebobina() {
  AVFormatContext* formato = yo->formato.get();
  if (av_seek_frame(formato, -1, yo->inicio, AVSEEK_FLAG_BACKWARD) < 0 &&
      av_seek_frame(formato, -1, 0, AVSEEK_FLAG_BYTE) < 0)
    return false;
  avcodec_flush_buffers(yo->imagen.codec.get());
  if (yo->voz.pista) avcodec_flush_buffers(yo->voz.codec.get());
  yo->siguiente = 0;
  yo->leido = false;
  return true;
}

}  // namespace plataforma
