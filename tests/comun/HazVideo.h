// Makes a short film: a second of 64 x 48 pixels, red for its first 12 of 25 pictures and blue for the rest.
// Its sound is 5000 on the left and -3000 on the right throughout.
#pragma once

extern "C" {
#include <libavcodec/avcodec.h>
#include <libavformat/avformat.h>
}

#include <algorithm>
#include <stdexcept>
#include <string>

constexpr int kAnchoVideo = 64, kAltoVideo = 48, kHzVideo = 22050;

inline void HazVideo(const std::string& ruta, bool conSonido) {
  const auto vale = [](bool si) {
    if (!si) throw std::runtime_error("the film can't be made");
  };
  AVFormatContext* f = nullptr;
  vale(avformat_alloc_output_context2(&f, nullptr, "avi", ruta.c_str()) >= 0);

  const auto pista = [&](AVCodecID id, const auto& ajusta) {
    AVStream* s = avformat_new_stream(f, nullptr);
    AVCodecContext* c = avcodec_alloc_context3(avcodec_find_encoder(id));
    ajusta(*c);
    vale(avcodec_open2(c, nullptr, nullptr) >= 0 && avcodec_parameters_from_context(s->codecpar, c) >= 0);
    s->time_base = c->time_base;
    return c;
  };
  AVCodecContext* imagen = pista(AV_CODEC_ID_MPEG1VIDEO, [](AVCodecContext& c) {
    c.width = kAnchoVideo;
    c.height = kAltoVideo;
    c.time_base = {1, 25};
    c.framerate = {25, 1};
    c.pix_fmt = AV_PIX_FMT_YUV420P;
    c.bit_rate = 2'000'000;
  });
  AVCodecContext* voz = !conSonido ? nullptr : pista(AV_CODEC_ID_PCM_S16LE, [](AVCodecContext& c) {
    c.sample_rate = kHzVideo;
    c.sample_fmt = AV_SAMPLE_FMT_S16;
    c.ch_layout = AV_CHANNEL_LAYOUT_STEREO;
    c.time_base = {1, kHzVideo};
  });
  vale(avio_open(&f->pb, ruta.c_str(), AVIO_FLAG_WRITE) >= 0 && avformat_write_header(f, nullptr) >= 0);

  AVPacket* paquete = av_packet_alloc();
  const auto codifica = [&](AVCodecContext* c, int n, const AVFrame* cuadro) {
    vale(avcodec_send_frame(c, cuadro) >= 0);
    while (avcodec_receive_packet(c, paquete) == 0) {
      paquete->stream_index = n;
      av_packet_rescale_ts(paquete, c->time_base, f->streams[n]->time_base);
      vale(av_interleaved_write_frame(f, paquete) >= 0);
    }
  };
  for (int i = 0; i < 25; ++i) {
    AVFrame* cuadro = av_frame_alloc();
    cuadro->width = kAnchoVideo;
    cuadro->height = kAltoVideo;
    cuadro->format = AV_PIX_FMT_YUV420P;
    cuadro->pts = i;
    vale(av_frame_get_buffer(cuadro, 0) >= 0);
    const int rojo[3] = {81, 90, 240}, azul[3] = {41, 240, 110};
    for (int p = 0; p < 3; ++p)
      std::fill_n(cuadro->data[p], cuadro->linesize[p] * (p ? kAltoVideo / 2 : kAltoVideo),
                  (i < 12 ? rojo : azul)[p]);
    codifica(imagen, 0, cuadro);
    av_frame_free(&cuadro);
    if (!voz) continue;
    AVFrame* trozo = av_frame_alloc();
    trozo->nb_samples = kHzVideo / 25;
    trozo->format = AV_SAMPLE_FMT_S16;
    trozo->ch_layout = AV_CHANNEL_LAYOUT_STEREO;
    trozo->sample_rate = kHzVideo;
    trozo->pts = i * trozo->nb_samples;
    vale(av_frame_get_buffer(trozo, 0) >= 0);
    auto* muestras = reinterpret_cast<int16_t*>(trozo->data[0]);
    for (int m = 0; m < trozo->nb_samples; ++m) muestras[2 * m] = 5000, muestras[2 * m + 1] = -3000;
    codifica(voz, 1, trozo);
    av_frame_free(&trozo);
  }
  codifica(imagen, 0, nullptr);
  vale(av_write_trailer(f) >= 0);
  av_packet_free(&paquete);
  avcodec_free_context(&imagen);
  avcodec_free_context(&voz);
  avio_closep(&f->pb);
  avformat_free_context(f);
}
