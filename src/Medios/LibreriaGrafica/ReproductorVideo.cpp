#include "Medios/LibreriaGrafica/ReproductorVideo.h"

#include <algorithm>

#include "Base/Plataforma/Ficheros.h"
#include "Base/Plataforma/Sonido.h"
#include "Base/Plataforma/Texto.h"
#include "Base/Plataforma/Video.h"
#include "Base/utils/Informe.h"
#include "Base/utils/RutasInstalacion.h"
#include "Base/utils/SistemaFicheros.h"
#include "Medios/LibreriaGrafica/DispositivoGrafico.h"

namespace {

// Loose files only; empty for a name that could lead out of the folders.
std::string Ruta(std::string_view nombre) {
  std::string ruta = sistemaFicheros->RutaCompleta(nombre);
  if (ruta.empty() || plataforma::Mira(ruta).existe || !rutasInstalacion) return ruta;
  return plataforma::Ruta(rutasInstalacion->medio + plataforma::AUtf8(nombre));
}

// Stretches a picture to a place of the surface, of which a part may lie outside.
void Estira(Superficie& destino, const Rect& sitio, const uint16_t* pixeles, int ancho, int alto) {
  const int64_t x0 = std::max(sitio.x, 0),
                x1 = std::min<int64_t>(int64_t{sitio.x} + sitio.ancho, destino.Ancho());
  const int64_t y0 = std::max(sitio.y, 0),
                y1 = std::min<int64_t>(int64_t{sitio.y} + sitio.alto, destino.Alto());
  for (int64_t y = y0; y < y1; ++y) {
    const uint16_t* fuente = pixeles + (y - sitio.y) * alto / sitio.alto * ancho;
    uint16_t* fila = destino.Fila(static_cast<int>(y));
    if (sitio.ancho == ancho && x0 < x1)
      std::copy(fuente + (x0 - sitio.x), fuente + (x1 - sitio.x), fila + x0);
    else
      for (int64_t x = x0; x < x1; ++x) fila[x] = fuente[(x - sitio.x) * ancho / sitio.ancho];
  }
}

}  // namespace

ReproductorVideo::ReproductorVideo() = default;
ReproductorVideo::~ReproductorVideo() = default;

bool ReproductorVideo::Existe(std::string_view nombre) {
  const std::string ruta = Ruta(nombre);
  return !ruta.empty() && plataforma::Mira(ruta).existe;
}

bool ReproductorVideo::Abre(DispositivoGrafico& d, std::string_view nombre, const Opciones& o) {
  Cierra();
  const std::string ruta = Ruta(nombre);
  if (ruta.empty()) {
    Informa(Gravedad::Error, "Video %.*s: not a name of a file", static_cast<int>(nombre.size()),
            nombre.data());
    return false;
  }
  video = plataforma::Video::Abre(ruta, o.bucle, plataforma::Sonido());
  dispositivo = &d;
  opciones = o;
  return Abierto();
}

void ReproductorVideo::Cierra() {
  video.reset();
  terminado = parado = false;
}

void ReproductorVideo::Actualiza() {
  if (video && parado) video->Pausa(parado = false);
  Pinta();
}

void ReproductorVideo::Pinta() {
  if (!video || terminado) return;
  terminado = video->Fin();
  if (terminado || (!opciones.destino && !dispositivo->Activo())) return;
  const bool enPantalla = !opciones.destino && opciones.enFrontal;
  Superficie& destino = opciones.destino ? *opciones.destino
                        : enPantalla     ? dispositivo->Frontal()
                                         : dispositivo->Trasera();
  Estira(destino, Sitio(destino), video->Cuadro(), video->Ancho(), video->Alto());
  if (enPantalla) dispositivo->Refresca();
}

Rect ReproductorVideo::Sitio(const Superficie& destino) const {
  Rect sitio = opciones.sitio.value_or(Rect{0, 0, destino.Ancho(), destino.Alto()});
  if (opciones.recorta) {
    sitio.ancho = std::min(destino.Ancho() - sitio.x, video->Ancho());
    sitio.alto = std::min(destino.Alto() - sitio.y, video->Alto());
  }
  return sitio;
}

void ReproductorVideo::Para() {
  if (video) video->Pausa(parado = true);
}

int64_t ReproductorVideo::Duracion() const { return video ? video->Duracion() : 0; }

void ReproductorVideo::Rebobina() {
  if (video) video->Rebobina();
}
