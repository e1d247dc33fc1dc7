#include "Medios/Sonido/DispositivoSonido.h"

#include <utility>

#include "Base/Plataforma/Sonido.h"
#include "Medios/Sonido/MuestraSonido.h"
#include "Medios/Sonido/Volumen.h"

DispositivoSonido* dispositivoSonido = nullptr;

BufferSonido::BufferSonido(std::unique_ptr<plataforma::BufferPcm> p, int h, bool b, size_t inicio)
    : pcm(std::move(p)), hz(h), bucle(b), inicioBucle(inicio) {}

void BufferSonido::SetVolumen(float volumen) { pcm->PonVolumen(VolumenADecibelios(volumen)); }

float BufferSonido::GetVolumen() const { return DecibeliosAVolumen(pcm->Volumen()); }

void BufferSonido::SetPan(float pan) { pcm->PonPan(PanADecibelios(pan)); }

void BufferSonido::SetFrecuencia(float factor) {
  constexpr float kCabeEnUnEntero = 1e9f;
  if (const float nueva = factor * static_cast<float>(hz); nueva > 0 && nueva < kCabeEnUnEntero)
    pcm->PonHz(static_cast<int>(nueva));
}

bool DispositivoSonido::Abre() {
  Cierra();
  tarjeta = plataforma::AbreSonido(kHz);
  mezclador = plataforma::Sonido();
  return tarjeta;
}

void DispositivoSonido::Cierra() {
  if (std::exchange(tarjeta, false)) plataforma::CierraSonido();
  mezclador = nullptr;
}

std::unique_ptr<BufferSonido> DispositivoSonido::CreaBufferEstatico(const MuestraSonido& muestra,
                                                                    bool bucle) {
  const CabeceraWav& c = muestra.cabecera;
  auto pcm = mezclador ? mezclador->CreaBuffer(c.formato, muestra.datos.size()) : nullptr;
  if (!pcm) return nullptr;
  pcm->Escribe(0, muestra.datos);
  return std::make_unique<BufferSonido>(std::move(pcm), c.formato.hz, bucle, c.inicioBucle);
}

std::unique_ptr<BufferSonido> DispositivoSonido::CreaBufferStream(const plataforma::FormatoPcm& formato,
                                                                  size_t bytes) {
  auto pcm = mezclador ? mezclador->CreaBuffer(formato, bytes) : nullptr;
  return pcm ? std::make_unique<BufferSonido>(std::move(pcm), formato.hz, true, 0) : nullptr;
}

void DispositivoSonido::SetVolumen(float volumen) {
  if (mezclador) mezclador->PonVolumen(VolumenADecibelios(volumen));
}

float DispositivoSonido::GetVolumen() const {
  return mezclador ? DecibeliosAVolumen(mezclador->Volumen()) : 0;
}
