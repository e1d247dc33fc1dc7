#include "Cuerpo/Habitaculos/AccesoPlazas.h"

#include <algorithm>
#include <limits>

#include "Cuerpo/Habitaculos/MarcoLocal.h"
#include "Cuerpo/Peaton/MotorPeaton.h"
#include "Mundo/Bicho/PuntoManejo.h"
#include "Mundo/Suelo/Escenario.h"

namespace {

using Punto = PuntoManejo::Punto;

constexpr float kHolgura = 0.3f;

// He goes to the point, and from there into the seat, which may be another point's.
struct Eleccion {
  const Punto* punto = nullptr;
  int32_t asiento = 0;
};

Eleccion ElSuyo(const Punto* punto) { return {punto, punto ? punto->asiento : 0}; }

struct MasCercano {
  void Compara(const Punto& otro, const Vector3& a, float ventaja) {
    const float d = LongitudCuadrada(otro.posicion - a);
    if (d < distancia && distancia - d >= ventaja) punto = &otro, distancia = d;
  }
  const Punto* punto = nullptr;
  float distancia = std::numeric_limits<float>::max();
};

Eleccion EnHabitaculo(const Bicho& quien, Bicho& contenedor) {
  Habitaculo& cabina = *contenedor.habitaculo;
  const auto& puntos = contenedor.puntoManejo->puntos;
  const Vector3 local = PuntoMundoALocalDeBicho(quien.GetPosicion(), contenedor);
  const Habitaculo::ReservaPlaza* propia = cabina.BuscaReserva(quien);
  bool hayVolante = false;
  for (const bool respetaReservas : {true, false}) {
    MasCercano mejor;
    for (const Punto& punto : puntos) {
      const PlazaHabitaculo* plaza = cabina.GetPlaza(punto.asiento);
      const bool deOtro = cabina.PlazaReservada(punto.asiento) && !(propia && propia->plaza == punto.asiento);
      if (!plaza || plaza->pasajero || (respetaReservas && deOtro)) continue;
      if (punto.asiento != 0 || !plaza->conductor)
        mejor.Compara(punto, local, 1);
      else if (cabina.PuedeConducirlo(quien))
        return ElSuyo(&punto);
      else
        hayVolante = true;
    }
    if (mejor.punto) return ElSuyo(mejor.punto);
  }
  return ElSuyo(hayVolante ? &puntos.front() : nullptr);
}

// One that lies at the shore is boarded from the side that he can get to. None: it doesn't lie so.
std::optional<Eleccion> EnBote(const Bicho& quien, Bicho& bote) {
  Habitaculo& cabina = *bote.habitaculo;
  const auto& puntos = bote.puntoManejo->puntos;
  const MotorPeaton* piernas = PeatonDe(quien);
  const auto alcanzable = [&](const Punto& punto) {
    const Sector* sector = LugarAlcanzado(bote, PuntoLocalAMundoDeBicho(punto.posicion, bote)).sector;
    return piernas && piernas->PuedeCambiarAPosturaEn(quien.estadoFisico, sector);
  };
  if (std::ranges::all_of(puntos, alcanzable) || std::ranges::none_of(puntos, alcanzable)) return {};

  const Vector3 local = PuntoMundoALocalDeBicho(quien.GetPosicion(), bote);
  const Punto* timon = nullptr;
  MasCercano ocupado, libre, libreLejos;
  for (const Punto& punto : puntos) {
    const PlazaHabitaculo* plaza = cabina.GetPlaza(punto.asiento);
    if (!plaza || (plaza->pasajero && !alcanzable(punto))) continue;
    if (plaza->pasajero)
      ocupado.Compara(punto, local, 0);
    else if (punto.asiento == 0)
      timon = &punto;
    else
      (alcanzable(punto) ? libre : libreLejos).Compara(punto, local, 0);
  }
  if (timon && cabina.PuedeConducirlo(quien))
    return Eleccion{alcanzable(*timon) ? timon : libre.punto ? libre.punto : ocupado.punto, 0};
  if (libre.punto || !libreLejos.punto) return ElSuyo(libre.punto);
  return Eleccion{ocupado.punto, libreLejos.punto->asiento};
}

PasajeroHabitaculo::Sitio EnElContorno(const Bicho& contenedor, const Vector3& local) {
  Contacto contacto{EnPlanta(local)};
  if (contenedor.forma && local != Vector3{})
    contacto = PuntoContactoForma(*contenedor.forma, contacto.punto, kHolgura);
  const Punto2 p = Girado(contacto.punto, contenedor.GetAngulo());
  const float alto = contenedor.forma ? contenedor.forma->altura : 0;
  return {LugarAlcanzado(contenedor, contenedor.GetPosicion() + Vector3{p.x, p.y, alto}),
          contenedor.GetAngulo() + contacto.angulo};
}

// As near to where the animation begins as one can walk from the container's side.
PosicionMundo AntesDeLaAnimacion(const Bicho& contenedor, const Vector3& principio, Movilidad movilidad) {
  if (!contenedor.forma) return LugarAlcanzado(contenedor, principio);
  const PosicionMundo borde = EnElContorno(contenedor, PuntoMundoALocalDeBicho(principio, contenedor)).lugar;
  const PosicionMundo meta = LugarAlcanzado(contenedor, principio);
  if (!borde.sector || !meta.sector) return borde;
  return Escenario::PasoRectoPorMovilidad(borde.sector->EnSuelo(EnPlanta(borde.punto)),
                                          meta.sector->EnSuelo(EnPlanta(principio)), borde.sector, movilidad)
      .Lugar();
}

}  // namespace

std::optional<PosicionMundo> EligeAccesoPlaza(Bicho& quien, Bicho& contenedor, Movilidad movilidad) {
  if (!contenedor.habitaculo || !contenedor.puntoManejo) return {};
  Habitaculo& cabina = *contenedor.habitaculo;
  const auto enBote =
      contenedor.puntoManejo->tipo == TipoManejo::Zodiac ? EnBote(quien, contenedor) : std::nullopt;
  const auto [punto, asiento] = enBote ? *enBote : EnHabitaculo(quien, contenedor);
  const PlazaHabitaculo* plaza = punto ? cabina.GetPlaza(asiento) : nullptr;
  if (!plaza) return {};

  const bool porSuLado = asiento == punto->asiento;
  cabina.AnulaReservas(quien);
  cabina.Reserva(quien, asiento, porSuLado);
  const IdAnimacion animacion = plaza->entradas.Para(quien, quien.estadoFisico);
  if (!porSuLado || animacion == kSinAnimacion) return EnElContorno(contenedor, punto->posicion).lugar;
  return AntesDeLaAnimacion(contenedor, ExtremoDeAnimacion(quien, animacion, contenedor).posicion, movilidad);
}

PasajeroHabitaculo::Sitio CalculaAccesoPlaza(const Bicho& quien, const Bicho& contenedor,
                                             const PlazaHabitaculo& plaza, EstadoFisico estado) {
  if (!contenedor.puntoManejo) return {};
  const auto& puntos = contenedor.puntoManejo->puntos;
  const auto punto = std::ranges::find(puntos, plaza.indice, &Punto::asiento);
  if (punto == puntos.end()) return {};

  PasajeroHabitaculo::Sitio sitio;
  if (const IdAnimacion animacion = plaza.entradas.Para(quien, estado); animacion != kSinAnimacion) {
    const Colocacion principio = ExtremoDeAnimacion(quien, animacion, contenedor);
    sitio = {LugarAlcanzado(contenedor, principio.posicion), principio.angulo};
  } else {
    sitio = EnElContorno(contenedor, punto->posicion);
  }
  if (sitio.lugar.sector) sitio.lugar.punto = sitio.lugar.sector->EnSuelo(EnPlanta(sitio.lugar.punto));
  return sitio;
}
