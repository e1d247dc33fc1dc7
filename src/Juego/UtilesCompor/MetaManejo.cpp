/*
 * Works out where a creature has to stand to ride, pick up or otherwise handle an entity.
 * CalculaMetaManejo makes a Busqueda for the two, and the mode picks the method that chooses, by
 * the entity's TipoManejo, between its centre, a point on its outline, a ladder's place or a
 * listed point. An empty result means that there is no such place and is passed up as it is. The
 * entity must stand in a sector, which is checked before the search because the search reads it
 * freely. What is found is set on the ground at the end, except for the raised kinds.
 */
#include "Juego/UtilesCompor/MetaManejo.h"

#include <algorithm>
#include <cmath>

#include "Juego/Bicho.h"
#include "Juego/Caminos/Transitabilidad.h"
#include "Juego/Comportamientos/DatosEscala.h"
#include "Juego/Escenario.h"
#include "Juego/FormaSimple.h"
#include "Juego/Geometria.h"
#include "Juego/PuntoManejo.h"
#include "utils/Informe.h"
#include "utils/Matematica.h"

namespace {

using Meta = std::optional<PosicionMundo>;
using enum TipoManejo;

constexpr float kHolguraSuelo = 0.5f;

TipoManejo TipoDe(const Bicho& objetivo) {
  return objetivo.puntoManejo ? objetivo.puntoManejo->tipo : Ninguno;
}

// These two kinds may be off the ground by nature, so they are spared both the tests of height and
// the final drop to the floor.
bool VaEnAlto(const Bicho& objetivo) {
  return TipoDe(objetivo) == SolidoSimpleConAltura || TipoDe(objetivo) == SolidoSimpleFlotanteAgua;
}

// Needs an entity with a sector; both ways to it check that beforehand.
float SobreSuSuelo(const Bicho& objetivo) {
  return objetivo.GetPosicion().z - objetivo.GetSector()->GetAltura(EnPlanta(objetivo.GetPosicion()));
}

Punto2 Girado(Punto2 v, Angulo angulo) {
  // Turns counterclockwise for a positive angle: (1, 0) by a quarter turn gives (0, 1).
  const double c = mates::CosenoDe(angulo), s = mates::SenoDe(angulo);
  return {static_cast<float>(v.x * c - v.y * s), static_cast<float>(v.x * s + v.y * c)};
}

// One creature coming up to one entity, which stands in a sector.
class Busqueda {
 public:
  Busqueda(const Bicho& b, Bicho& o, Movilidad m)
      : bicho(b), objetivo(o), centro(o.GetLugar()), movilidad(m) {}

  Meta Montar() const {
    switch (TipoDe(objetivo)) {
      case Ninguno:
      case SolidoSimpleAseguraLlegada:
      case SolidoSimpleAseguraLlegadaConAngulo: return centro;
      case SolidoSimple: return JuntoAlContorno();
      case AproximacionAPelo: return EnContorno(false);
      case Aproximacion: return EnContorno(true);
      case Preconfigurado: return PuntoConfigurado();
      case Zodiac:
      case PreconfiguradoHabitaculo: return SinEscribir("a cabin");
      case Ascensor: return SinEscribir("a lift");
      default: return {};
    }
  }

  // Kinds not named here are walked up to, along the outline.
  Meta General() const {
    switch (TipoDe(objetivo)) {
      case SolidoSimple:
      case SolidoSimpleAseguraLlegada:
      case SolidoSimpleAseguraLlegadaConAngulo:
      case Ventana: return centro;
      case SolidoSimpleConAltura: return EnContornoElevado();
      case SolidoSimpleFlotanteAgua:
      case AproximacionAPelo:
      case Escondite: return EnContorno(false);
      case EscalaAutomatica: return CimaDeEscala();
      default: return EnContorno(true);
    }
  }

  Meta Configurado() const {
    if (TipoDe(objetivo) == Ninguno) return centro;
    return TipoDe(objetivo) == Preconfigurado ? PuntoConfigurado() : Meta{};
  }

  Meta Pasajero() const {
    switch (TipoDe(objetivo)) {
      case Ninguno: return EnContorno(true);
      case SolidoSimple:
      case SolidoSimpleAseguraLlegada:
      case SolidoSimpleAseguraLlegadaConAngulo: return centro;
      default: return {};
    }
  }

  // The kinds that can't be picked up are sorted out first, and those without a rule of their own
  // are approached as in General.
  Meta Coger() const {
    switch (TipoDe(objetivo)) {
      case SolidoSimpleConAltura:
      case Escondite:
      case Ventana:
      case EscalaAutomatica: return {};
      case EscalaDesenrollable: return SitioDeEscala();
      case Gancho: return SinEscribir("a hook");
      default: return General();
    }
  }

 private:
  Meta SinEscribir(const char* que) const {
    Informa(Gravedad::Error, "entity %s: coming up to %s isn't written yet", objetivo.token.c_str(), que);
    return {};
  }

  Meta CimaDeEscala() const {
    const DatosEscala* escala = objetivo.Datos<DatosEscala>();
    return escala ? escala->arriba : Meta{};
  }

  // One that hangs is taken in from where it was let down.
  Meta SitioDeEscala() const {
    const DatosEscala* escala = objetivo.Datos<DatosEscala>();
    // Only a portable ladder can be taken. One that isn't let down is picked up from beside it.
    if (!escala || !escala->portatil) return {};
    if (!escala->desplegada) return EnContorno(true);
    return escala->colgadaDeVentana ? escala->posicionGuardada : escala->arriba;
  }

  // Between the world and the entity's own frame.
  Vector3 AlMundo(Punto2 local, float z = 0) const {
    // Turned first and moved afterwards; BichoEnLocal undoes it in the opposite order. For an
    // entity at (10, 0) turned a quarter, local (1, 0) is (10, 1) in the world, and comes back as
    // (1, 0). Height is only an offset and isn't turned.
    const Punto2 p = Girado(local, objetivo.GetAngulo());
    return centro.punto + Vector3{p.x, p.y, z};
  }
  Punto2 BichoEnLocal() const {
    return Girado(EnPlanta(bicho.GetPosicion() - centro.punto), 0 - objetivo.GetAngulo());
  }
  PosicionMundo Alcanzado(const Vector3& punto) const {
    return {punto,
            centro.sector->escenario->GetSectorDestino3D(EnPlanta(centro.punto), punto, centro.sector)};
  }
  bool Sirve(const PosicionMundo& lugar) const {
    return SectorValidoParaMovilidad(movilidad, lugar.sector) &&
           !lugar.sector->GetObstaculoEnPunto(EnPlanta(lugar.punto));
  }

  // On the line between the two, where their bodies touch.
  Meta JuntoAlContorno() const {
    const Punto2 hacia = BichoEnLocal();
    // Standing exactly on the centre gives no direction to go by, so the centre itself is the
    // answer.
    if (!objetivo.forma || hacia == Punto2{}) return centro;
    const float radio = bicho.forma ? bicho.forma->RadioEnvolvente() : 0;
    // The contact point is pushed outwards by the creature's radius: with the outline 2 from the
    // centre and a radius of 0.5, he stands at 2.5.
    return Alcanzado(AlMundo(PuntoContactoFormaEnDireccion(*objetivo.forma, hacia, 0).punto +
                             mates::Unitario(hacia) * radio));
  }

  // The first free place on its outline, from the creature's side on, a degree more to either side each time.
  Meta EnContorno(bool andando) const {
    // A full turn is the whole range of 32 bits, so a degree is 2^32 / 360, rounded down.
    constexpr Angulo kGrado = 11930464;
    constexpr uint32_t kGradosPorLado = 180;
    constexpr float kMargen = 0.01f;
    // One held more than half a unit above its floor can't be approached this way.
    if (!VaEnAlto(objetivo) && SobreSuSuelo(objetivo) > kHolguraSuelo) return {};
    const Punto2 hacia = BichoEnLocal();
    if (hacia == Punto2{}) return centro;
    // Without an outline around its centre there is nothing to go along, so the centre serves or
    // nothing does.
    if (!objetivo.forma ||
        !PuntoDentroDeForma(EnPlanta(centro.punto), *objetivo.forma, {centro.punto, objetivo.GetAngulo()}))
      return Sirve(centro) ? centro : Meta{};

    const Angulo primera = mates::AnguloDe(hacia.x, hacia.y);
    for (uint32_t i = 0; i <= 2 * kGradosPorLado; ++i) {
      // The offsets run 0, +1, -1, +2, -2 and so on: i = 3 gives 4 / 2 = 2 degrees, added because
      // i is odd. The last, i = 360, is 180 degrees to the other side, so the whole circle has
      // been tried.
      const Angulo desvio = (i + 1) / 2 * kGrado;
      const Punto2 direccion = geometria::PuntoADistancia({}, 1, i % 2 ? primera + desvio : primera - desvio);
      const Vector3 punto = AlMundo(PuntoContactoFormaEnDireccion(*objetivo.forma, direccion, kMargen).punto);
      // On foot, the place is where a straight walk from the centre gets to, under the creature's
      // kind of movement. Otherwise the point is taken as it is and only its sector is looked up.
      const PosicionMundo lugar = andando
                                      ? Escenario::PasoRectoPorMovilidad(centro.punto, punto, centro.sector,
                                                                         movilidad, nullptr, &objetivo)
                                            .Lugar()
                                      : Alcanzado(punto);
      if (Sirve(lugar)) return lugar;
    }
    return {};
  }

  Meta EnContornoElevado() const {
    Meta meta = EnContorno(true);
    if (!meta) return {};
    const Vector3 alto = meta->punto + Vector3{0, 0, objetivo.puntoManejo->altura};
    // Raised only if the sector below the higher point is still the same one; otherwise the place
    // on the ground stands.
    if (meta->sector->escenario->GetSectorBajoPunto(alto) == meta->sector) meta->punto = alto;
    return meta;
  }

  // The nearest of its list, or as near to that as one can walk from the entity.
  Meta PuntoConfigurado() const {
    const auto& puntos = objetivo.puntoManejo->puntos;
    // Checked first, since the nearest of an empty list could not be read.
    if (puntos.empty()) return {};
    const Punto2 enPlanta = BichoEnLocal();
    // The creature's height is taken relative to the centre as well, so that a point on another
    // level counts as farther away.
    const Vector3 local{enPlanta.x, enPlanta.y, bicho.GetPosicion().z - centro.punto.z};
    const Vector3& cercano = std::ranges::min_element(puntos, {}, [&](const PuntoManejo::Punto& p) {
                               return LongitudCuadrada(p.posicion - local);
                             })->posicion;
    // Here any walkable sector will do, whatever the creature's kind of movement.
    const auto transitable = [](const Sector& sector) { return sector.Es(Sector::kTransitable); };
    return Escenario::PasoRectoPosibleEsquivando(centro.punto, AlMundo(EnPlanta(cercano), cercano.z),
                                                 centro.sector, {}, transitable, &objetivo)
        .Lugar();
  }

  const Bicho& bicho;
  Bicho& objetivo;
  const PosicionMundo centro;
  const Movilidad movilidad;
};

}  // namespace

bool FueraDeSuSuelo(const Bicho& objetivo) {
  // Unlike the test in EnContorno, this one also catches an entity sunk more than half a unit
  // below its floor.
  return !VaEnAlto(objetivo) && objetivo.GetSector() && std::fabs(SobreSuSuelo(objetivo)) > kHolguraSuelo;
}

std::optional<PosicionMundo> CalculaMetaManejo(const Bicho& bicho, Bicho& objetivo, ModoAproximacion modo,
                                               Movilidad movilidad) {
  if (!objetivo.GetSector()) return {};
  const Busqueda busqueda(bicho, objetivo, movilidad);
  Meta meta;
  switch (modo) {
    case ModoAproximacion::Montar: meta = busqueda.Montar(); break;
    case ModoAproximacion::General: meta = busqueda.General(); break;
    case ModoAproximacion::Configurado: meta = busqueda.Configurado(); break;
    case ModoAproximacion::Pasajero: meta = busqueda.Pasajero(); break;
    case ModoAproximacion::Coger: meta = busqueda.Coger(); break;
  }
  if (!meta || !meta->sector) return {};
  // The raised kinds keep the height they were given; for the others it is replaced by that of the
  // ground in the sector found.
  if (!VaEnAlto(objetivo)) meta->punto = meta->sector->EnSuelo(EnPlanta(meta->punto));
  return meta;
}
