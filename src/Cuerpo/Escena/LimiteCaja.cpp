#include "Cuerpo/Escena/LimiteCaja.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include "Base/utils/Distancia.h"
#include "Mundo/Suelo/Geometria.h"

namespace {

using Clase = EncierroCamara::Clase;
constexpr float kSinTope = std::numeric_limits<float>::max();

// One axis of a view: it begins at desde and shows this much. The box reaches from caja to caja + lado. A
// view that looks at the middle begins at medio; it may always go back there.
struct Eje {
  float visto, caja, lado, medio;

  float Fin() const { return caja + lado; }
  bool MasAnchoQueCaja() const { return visto >= lado; }

  float Avanza(float desde, float d) const {
    const auto aLaVista = [&](float x) { return desde <= x && x <= desde + visto; };
    if (d < 0) {
      const float tope = !MasAnchoQueCaja() ? std::min(caja, medio) : aLaVista(caja) ? medio : -kSinTope;
      return desde < tope ? desde : std::max(desde + d, tope);
    }
    const float tope = !MasAnchoQueCaja() ? std::max(Fin() - visto, medio)
                       : aLaVista(Fin())  ? medio
                                          : kSinTope;
    return desde > tope ? desde : std::min(desde + d, tope);
  }

  float Centra(float desde) const {
    if (!MasAnchoQueCaja())
      return std::min(std::max(desde, std::min(caja, medio)), std::max(Fin() - visto, medio));
    const auto aLaVista = [&](float x) { return medio <= x && x <= medio + visto; };
    if (aLaVista(caja)) return aLaVista(Fin()) ? medio : std::clamp(desde, medio, caja);
    return aLaVista(Fin()) ? std::clamp(desde, caja, medio) : desde;
  }
};

template <class F>
Punto2 PorEjes(const Rect& caja, Punto2 visto, Punto2 medio, F f) {
  return {f(Eje{visto.x, static_cast<float>(caja.x), static_cast<float>(caja.ancho), medio.x}, &Punto2::x),
          f(Eje{visto.y, static_cast<float>(caja.y), static_cast<float>(caja.alto), medio.y}, &Punto2::y)};
}

Punto2 EnPolilinea(const std::vector<Punto2>& linea, Punto2 p) {
  geometria::Cercano mejor{linea.front(), 0, kSinTope, false};
  for (size_t i = 1; i < linea.size(); ++i) {
    const auto cercano = geometria::MasCercanoDeSegmento(linea[i - 1], linea[i], p);
    if (cercano.distancia < mejor.distancia) mejor = cercano;
  }
  return mejor.punto;
}

}  // namespace

Punto2 LimiteCaja::Medio() const {
  const Rect& c = encierro.caja;
  return encierro.giro.value_or(
      Punto2{static_cast<float>(c.x + c.ancho / 2), static_cast<float>(c.y + c.alto / 2)});
}

Punto2 LimiteCaja::Avanza(Punto2 esquina, Punto2 d, float zoom) const {
  return PorEjes(encierro.caja, EnImagen(zoom), Esquina(Medio(), zoom),
                 [&](const Eje& eje, float Punto2::*c) { return eje.Avanza(esquina.*c, d.*c); });
}

Punto2 LimiteCaja::EnCirculo(Punto2 esquina, float zoom) const {
  if (encierro.clase != Clase::Circulo) return esquina;
  const Punto2 medio = Esquina(Medio(), zoom), d = esquina - medio;
  const float radio = zoom * encierro.parametro, distancia = Longitud(d);
  return distancia > radio ? medio + d * (radio / distancia) : esquina;
}

// --- Zoom ---

float LimiteCaja::Acota(float zoom) const {
  if (zoom >= 1) return zoom;
  const float todaLaCaja = std::min(tamano.x / static_cast<float>(encierro.caja.ancho),
                                    tamano.y / static_cast<float>(encierro.caja.alto));
  return std::min(std::max(zoom, todaLaCaja), 1.0f);
}

float LimiteCaja::AcotaAcercandose(float ahora, float zoom, Punto2 centro) const {
  const float z = Acota(zoom);
  if (!encierro.enteroHasta || z <= ahora || z <= 1) return z;
  const Rect& m = *encierro.enteroHasta;
  const Punto2 desde{static_cast<float>(m.x), static_cast<float>(m.y)},
      hasta{static_cast<float>(m.x + m.ancho), static_cast<float>(m.y + m.alto)};
  const bool cabe = std::max(centro.x - desde.x, hasta.x - centro.x) * z <= tamano.x / 2 &&
                    std::max(centro.y - desde.y, hasta.y - centro.y) * z <= tamano.y / 2;
  return cabe ? z : ahora;
}

Encuadre LimiteCaja::PonZoom(const Encuadre& ahora, Punto2 centro, float zoom) const {
  const float z = encierro.clase == Clase::Polilinea
                      ? Acota(zoom)
                      : AcotaAcercandose(ahora.zoom, zoom, encierro.giro.value_or(centro));
  if (z == ahora.zoom) return ahora;
  if (encierro.clase != Clase::TiendeAGiro) return {EnCirculo(Esquina(centro, z), z), z};

  const float menor = encierro.parametro;
  if (z <= menor) return Centrado(Medio(), z);
  if (z > ahora.zoom) return Centrado(centro, z);
  const Punto2 haciaGiro = (Medio() - centro) * ((ahora.zoom - z) / (ahora.zoom - menor));
  return {Avanza(Esquina(centro, z), haciaGiro, z), z};
}

// --- Places ---

Encuadre LimiteCaja::Desplaza(const Encuadre& ahora, Punto2& d) const {
  if (encierro.clase == Clase::Polilinea) {
    const Punto2 centro = ahora.esquina + d + EnImagen(ahora.zoom) * 0.5f;
    return Centrado(EnPolilinea(encierro.polilinea, centro), ahora.zoom);
  }
  if (encierro.clase == Clase::TiendeAGiro && ahora.zoom <= encierro.parametro) return ahora;
  return {EnCirculo(Avanza(ahora.esquina, d, ahora.zoom), ahora.zoom), ahora.zoom};
}

Encuadre LimiteCaja::Centra(const Encuadre&, Punto2 centro, float zoom) const {
  const float z = Acota(zoom);
  if (encierro.clase == Clase::Polilinea) return Centrado(EnPolilinea(encierro.polilinea, centro), z);
  if (encierro.clase == Clase::TiendeAGiro && z <= encierro.parametro) centro = Medio();
  const Punto2 pedida = Esquina(centro, z);
  return {PorEjes(encierro.caja, EnImagen(z), Esquina(Medio(), z),
                  [&](const Eje& eje, float Punto2::*c) { return eje.Centra(pedida.*c); }),
          z};
}

bool LimiteCaja::EstaEnGiro(const Encuadre& ahora) const {
  if (!encierro.giro) return false;
  const Punto2 d = ahora.esquina - Esquina(*encierro.giro, ahora.zoom);
  return std::abs(d.x) < 0.5f && std::abs(d.y) < 0.5f;
}

Encuadre LimiteCaja::CentraTrasGirar(Punto2 centro, float zoom, bool enGiro) const {
  const bool pegado = encierro.clase == Clase::TiendeAGiro && zoom <= encierro.parametro;
  if (encierro.clase != Clase::Polilinea && (enGiro || pegado)) centro = Medio();
  return {EnCirculo(Esquina(centro, zoom), zoom), zoom};
}
