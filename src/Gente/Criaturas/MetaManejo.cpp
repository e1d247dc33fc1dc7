#include "Gente/Criaturas/MetaManejo.h"

#include <algorithm>
#include <cmath>

#include "Base/utils/Matematica.h"
#include "Cosas/Escondites/ComporAsiento.h"
#include "Cuerpo/Habitaculos/AccesoPlazas.h"
#include "Cuerpo/Habitaculos/MarcoLocal.h"
#include "Cuerpo/Habitaculos/UsaHabitaculo.h"
#include "Cuerpo/Motores/MotorPuntos.h"
#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Bicho/DatosEscala.h"
#include "Mundo/Bicho/Marcas.h"
#include "Mundo/Bicho/PuntoManejo.h"
#include "Mundo/Caminos/SitiosLibres.h"
#include "Mundo/Caminos/Transitabilidad.h"
#include "Mundo/Geometria/Lugares.h"
#include "Mundo/Suelo/Escenario.h"
#include "Mundo/Suelo/FormaSimple.h"
#include "Mundo/Suelo/Geometria.h"

namespace {

using Meta = std::optional<PosicionMundo>;
using enum TipoManejo;

constexpr float kHolguraSuelo = 0.5f;
constexpr uint32_t kGradosPorLado = 180;

// The i-th of the directions around the first: a degree more to either side each time.
Punto2 Direccion(Angulo primera, uint32_t i) {
  constexpr Angulo kGrado = mates::DeGrados(1);
  const Angulo desvio = (i + 1) / 2 * kGrado;
  return geometria::PuntoADistancia({}, 1, i % 2 ? primera + desvio : primera - desvio);
}

TipoManejo TipoDe(const Bicho& objetivo) {
  return objetivo.puntoManejo ? objetivo.puntoManejo->tipo : Ninguno;
}

bool VaEnAlto(const Bicho& objetivo) {
  return TipoDe(objetivo) == SolidoSimpleConAltura || TipoDe(objetivo) == SolidoSimpleFlotanteAgua;
}

float SobreSuSuelo(const Bicho& objetivo) {
  return objetivo.GetPosicion().z - objetivo.GetSector()->GetAltura(EnPlanta(objetivo.GetPosicion()));
}

// One creature coming up to one entity, which stands in a sector.
class Busqueda {
 public:
  Busqueda(Bicho& b, Bicho& o, Movilidad m) : bicho(b), objetivo(o), centro(o.GetLugar()), movilidad(m) {}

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
      case PreconfiguradoHabitaculo: return JuntoAPlaza();
      case Ascensor: return AccesoDeParada();
      default: return {};
    }
  }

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

  // Of somebody who sits in this one.
  Meta JuntoAPasajero(const Bicho& sentado, bool porDetras) const {
    if (porDetras) {
      const Meta meta = DetrasDelAsiento(sentado);
      return meta ? meta : EnContorno(false);
    }
    const PasajeroHabitaculo* pasajero = objetivo.habitaculo->BuscaPasajero(sentado);
    if (!pasajero || !pasajero->salida.lugar.sector) return {};
    // Whoever has been there from the start got in nowhere, and may have the middle of it for an answer.
    const PosicionMundo& lugar = pasajero->salida.lugar;
    return lugar.sector->GetObstaculoEnPunto(EnPlanta(lugar.punto)) ? Meta{} : lugar;
  }
  Meta DeCualquierLado() const { return EnContorno(true); }

  Meta Coger() const {
    switch (TipoDe(objetivo)) {
      case SolidoSimpleConAltura:
      case Escondite:
      case Ventana:
      case EscalaAutomatica: return {};
      case EscalaDesenrollable:
      case Gancho: return SitioDeEscala();
      default: return General();
    }
  }

 private:
  // Past a wall or a table that the seat stands against, if that isn't far.
  Meta DetrasDelAsiento(const Bicho& sentado) const {
    constexpr float kLejos = 40;
    if (!objetivo.forma) return {};
    const Punto2 atras = Girado({-1, 0}, sentado.GetAngulo());
    const Punto2 borde = PuntoContactoFormaEnDireccion(*objetivo.forma, {-1, 0}, kHolguraSuelo).punto;
    PosicionMundo lugar = Alcanzado(PuntoLocalAMundoDeBicho({borde.x, borde.y, 0}, sentado));
    if (!lugar.sector) return {};
    if (SectorValidoParaMovilidad(movilidad, lugar.sector)) return lugar;
    lugar =
        lugar.sector->escenario->PrimerSectorTransitableEnRayo(EnPlanta(lugar.punto), atras, *lugar.sector);
    const auto cabeza = [](const Bicho& b) { return Vector3{0, 0, b.forma ? b.forma->altura : 0}; };
    const bool vale = SectorValidoParaMovilidad(movilidad, lugar.sector) &&
                      LongitudCuadrada(lugar.punto - sentado.GetPosicion()) <= kLejos * kLejos &&
                      lugar.sector->escenario->SegmentoLibre(sentado.GetPosicion() + cabeza(sentado),
                                                             lugar.punto + cabeza(bicho));
    return vale ? lugar : Meta{};
  }

  Meta JuntoAPlaza() const {
    const Meta meta = EligeAccesoPlaza(bicho, objetivo, movilidad);
    return meta && !SectorValidoParaMovilidad(movilidad, meta->sector) ? EnContorno(true) : meta;
  }

  Meta AccesoDeParada() const {
    const NodoPuntos* parada = ParadaDeAscensor(objetivo);
    if (!parada) return {};
    return PosicionMundo{parada->acceso, parada->SueloDeAcceso()};
  }

  Meta CimaDeEscala() const {
    const DatosEscala* escala = objetivo.Datos<DatosEscala>();
    return escala ? escala->arriba : Meta{};
  }

  // One that hangs is taken in from where it was let down.
  Meta SitioDeEscala() const {
    const DatosEscala* escala = objetivo.Datos<DatosEscala>();
    if (!escala || !escala->portatil) return {};
    if (!escala->desplegada) return EnContorno(true);
    return escala->colgadaDeVentana ? escala->posicionGuardada : escala->arriba;
  }

  // Between the world and the entity's own frame.
  Vector3 AlMundo(Punto2 local, float z = 0) const {
    const Punto2 p = Girado(local, objetivo.GetAngulo());
    return centro.punto + Vector3{p.x, p.y, z};
  }
  Punto2 BichoEnLocal() const {
    return Girado(EnPlanta(bicho.GetPosicion() - centro.punto), 0 - objetivo.GetAngulo());
  }
  PosicionMundo Alcanzado(const Vector3& punto) const { return LugarAlcanzado(objetivo, punto); }
  bool Sirve(const PosicionMundo& lugar) const {
    return SectorValidoParaMovilidad(movilidad, lugar.sector) &&
           !lugar.sector->GetObstaculoEnPunto(EnPlanta(lugar.punto));
  }

  // On the line between the two, where their bodies touch.
  Meta JuntoAlContorno() const {
    const Punto2 hacia = BichoEnLocal();
    if (!objetivo.forma || hacia == Punto2{}) return centro;
    const float radio = bicho.forma ? bicho.forma->RadioEnvolvente() : 0;
    return Alcanzado(AlMundo(PuntoContactoFormaEnDireccion(*objetivo.forma, hacia, 0).punto +
                             mates::Unitario(hacia) * radio));
  }

  // The first free place on its outline, from the creature's side on.
  Meta EnContorno(bool andando) const {
    constexpr float kMargen = 0.01f;
    if (!VaEnAlto(objetivo) && SobreSuSuelo(objetivo) > kHolguraSuelo) return {};
    const Punto2 hacia = BichoEnLocal();
    if (hacia == Punto2{}) return centro;
    if (!objetivo.forma ||
        !PuntoDentroDeForma(EnPlanta(centro.punto), *objetivo.forma, {centro.punto, objetivo.GetAngulo()}))
      return Sirve(centro) ? centro : Meta{};

    const Angulo primera = geometria::Rumbo(hacia);
    for (uint32_t i = 0; i <= 2 * kGradosPorLado; ++i) {
      const Vector3 punto =
          AlMundo(PuntoContactoFormaEnDireccion(*objetivo.forma, Direccion(primera, i), kMargen).punto);
      const PosicionMundo lugar =
          andando ? lugares::PasoPorElSuelo(centro, EnPlanta(punto), movilidad, &objetivo).Lugar()
                  : Alcanzado(punto);
      if (Sirve(lugar)) return lugar;
    }
    return {};
  }

  Meta EnContornoElevado() const {
    Meta meta = EnContorno(true);
    if (!meta) return {};
    const Vector3 alto = meta->punto + Vector3{0, 0, objetivo.puntoManejo->altura};
    if (meta->sector->escenario->GetSectorBajoPunto(alto) == meta->sector) meta->punto = alto;
    return meta;
  }

  // The nearest of its list, or as near to that as one can walk from the entity.
  Meta PuntoConfigurado() const {
    const auto& puntos = objetivo.puntoManejo->puntos;
    if (puntos.empty()) return {};
    const Punto2 enPlanta = BichoEnLocal();
    const Vector3 local{enPlanta.x, enPlanta.y, bicho.GetPosicion().z - centro.punto.z};
    const Vector3& cercano = std::ranges::min_element(puntos, {}, [&](const PuntoManejo::Punto& p) {
                               return LongitudCuadrada(p.posicion - local);
                             })->posicion;
    const auto transitable = [](const Sector& sector) { return sector.Es(Sector::kTransitable); };
    return Escenario::PasoRectoPosibleEsquivando(centro.punto, AlMundo(EnPlanta(cercano), cercano.z),
                                                 centro.sector, {}, transitable, &objetivo)
        .Lugar();
  }

  Bicho& bicho;
  Bicho& objetivo;
  const PosicionMundo centro;
  const Movilidad movilidad;
};

// At the water's edge a step as short as what is left may fail.
bool YaEstaEnTierra(const Bicho& bicho, const PosicionMundo& meta) {
  constexpr float kYaEsta = 4;
  return bicho.GetSector() && !bicho.GetSector()->EsAgua() && !meta.sector->EsAgua() &&
         LongitudCuadrada(meta.punto - bicho.GetPosicion()) < kYaEsta * kYaEsta;
}

// The side of a boat that touches the bank is on land, but nobody can stand right at it.
bool CabeJuntoA(const Bicho& barca, const Bicho& quien, const PosicionMundo& meta) {
  return !barca.forma || !quien.forma ||
         !CirculoTocaForma(EnPlanta(meta.punto), quien.forma->RadioEnvolvente() - 1, *barca.forma,
                           {barca.GetPosicion(), barca.GetAngulo()});
}

}  // namespace

bool FueraDeSuSuelo(const Bicho& objetivo) {
  return !VaEnAlto(objetivo) && objetivo.GetSector() && std::fabs(SobreSuSuelo(objetivo)) > kHolguraSuelo;
}

Bicho& AccesoA(Bicho& objetivo, ModoAproximacion modo) {
  Bicho* cabina = objetivo.GetTransporte();
  const bool porSuCabina = cabina && cabina->habitaculo &&
                           (modo == ModoAproximacion::General || modo == ModoAproximacion::Pasajero);
  return porSuCabina ? *cabina : objetivo;
}

static std::optional<PosicionMundo> JuntoALaBarca(const Bicho& quien, const Bicho& barca, Movilidad clase) {
  const Sector *suyo = quien.GetSector(), *agua = barca.GetSector();
  if (!suyo || suyo->EsAgua() || !agua || !agua->EsAgua() || !quien.forma || !barca.forma) return {};
  const float separacion = quien.forma->RadioEnvolvente() + kHolguraSuelo;
  const Angulo primera = geometria::Rumbo(EnPlanta(PuntoMundoALocalDeBicho(quien.GetPosicion(), barca)));
  for (uint32_t i = 0; i <= 2 * kGradosPorLado; ++i) {
    const Punto2 junto = PuntoContactoFormaEnDireccion(*barca.forma, Direccion(primera, i), separacion).punto;
    const PosicionMundo lugar =
        SueloJuntoA(barca, EnPlanta(PuntoLocalAMundoDeBicho({junto.x, junto.y, 0}, barca)));
    if (SectorValidoParaMovilidad(clase, lugar.sector) &&
        std::fabs(lugar.punto.z - barca.GetPosicion().z) <=
            GetFilaMovilidad(Movilidad::Aliado)->escalonMaximo &&
        !lugar.sector->GetObstaculoEnPunto(EnPlanta(lugar.punto)))
      return lugar;
  }
  return {};
}

std::optional<PosicionMundo> EmbarqueDesdeTierra(const Bicho& quien, const Bicho& barca) {
  const auto lugar = JuntoALaBarca(quien, barca, Movilidad::Aliado);
  return lugar ? SitioDePieJuntoA(*lugar, barca.GetAngulo(), quien) : lugar;
}

std::optional<PosicionMundo> EmbarqueDesdeElAgua(const Bicho& quien, const Bicho& barca) {
  return JuntoALaBarca(quien, barca, Movilidad::AliadoNadando);
}

std::optional<PosicionMundo> CalculaMetaManejo(Bicho& bicho, Bicho& objetivo, ModoAproximacion modo,
                                               Movilidad movilidad) {
  Bicho& acceso = AccesoA(objetivo, modo);
  if (!acceso.GetSector()) return {};
  const Busqueda busqueda(bicho, acceso, movilidad);
  Meta meta;
  if (&acceso != &objetivo) {
    const bool general = modo == ModoAproximacion::General;
    const auto* asiento = acceso.Datos<DatosAsiento>();
    meta = busqueda.JuntoAPasajero(objetivo, general && asiento && asiento->acercamientoPorLaEspalda);
    if (!meta && general) meta = busqueda.DeCualquierLado();
  } else
    switch (modo) {
      case ModoAproximacion::Montar:
        meta = busqueda.Montar();
        if (!meta || !meta->sector || meta->sector->EsAgua() || !CabeJuntoA(acceso, bicho, *meta))
          if (const Meta enTierra = EmbarqueDesdeTierra(bicho, acceso)) meta = enTierra;
        break;
      case ModoAproximacion::General:
        if (objetivo.clasesRecogida & kRecogidaBote) {
          meta = EmbarqueDesdeTierra(bicho, acceso);
          if (!meta) meta = busqueda.Montar();  // where one could get in
          if (meta && meta->sector && meta->sector->EsAgua()) meta.reset();
        }
        if (!meta) meta = busqueda.General();
        break;
      case ModoAproximacion::Configurado: meta = busqueda.Configurado(); break;
      case ModoAproximacion::Pasajero: meta = busqueda.Pasajero(); break;
      case ModoAproximacion::Coger: meta = busqueda.Coger(); break;
    }
  if (!meta || !meta->sector) return {};
  const bool embarca = modo == ModoAproximacion::Montar || objetivo.clasesRecogida & kRecogidaBote;
  if (embarca && YaEstaEnTierra(bicho, *meta)) return bicho.GetLugar();
  if (!VaEnAlto(objetivo)) meta->punto = meta->sector->EnSuelo(EnPlanta(meta->punto));
  return meta;
}
