#include "Mundo/Geometria/GestorAtropellos.h"
#include "Mundo/Bicho/DatosPuerta.h"

#include "Base/utils/Poligono.h"
#include "Cosas/Armas/ArmasMundo.h"
#include "Cuerpo/Sentidos/PercepcionMundo.h"
#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Bicho/DummyBicho.h"
#include "Mundo/Bicho/Motor.h"
#include "Mundo/Geometria/ZonaAvisoAtropello.h"
#include "Mundo/Geometria/ZonaDeteccion.h"
#include "Mundo/Mundo.h"
#include "Mundo/Suelo/Escenario.h"
#include "Mundo/Suelo/RejillaEscenario.h"

namespace {

constexpr float kRadioPeaton = 12;

// Whoever is told of a contact may leave the ground or lose its body before the next one is looked for.
bool TieneCuerpo(const Bicho& bicho) { return bicho.forma && bicho.GetSector() && bicho.GetEscenario() >= 0; }
Colocacion Donde(const Bicho& bicho) { return {bicho.GetPosicion(), bicho.GetAngulo()}; }

bool SeTocan(const Bicho& a, const Bicho& b) {
  return a.GetEscenario() == b.GetEscenario() && TieneCuerpo(a) && TieneCuerpo(b) &&
         ChocanFormas(*a.forma, Donde(a), *b.forma, Donde(b));
}

void Avisa(Bicho& bicho, Bicho& otro, void (Motor::*anota)(Bicho&)) {
  bicho.Mensaje(CodigoMensaje::ATROPELLADO, otro);
  if (bicho.motor) (*bicho.motor.*anota)(otro);
}

Limites Caja(std::span<const Punto2> puntos, float margen) {
  Limites caja{1e8f, 1e8f, -1e8f, -1e8f};
  for (const Punto2 p : puntos)
    caja = {std::min(caja.minX, p.x - margen), std::min(caja.minY, p.y - margen),
            std::max(caja.maxX, p.x + margen), std::max(caja.maxY, p.y + margen)};
  return caja;
}

template <class F>
void CadaPeaton(Escenario& escenario, const Limites& caja, F f) {
  const RejillaEscenario& rejilla = escenario.RejillaContactos();
  rejilla.GetCuadricula().CadaCelda(caja, [&](Celda celda) {
    for (Bicho* peaton : rejilla.Bichos(celda))
      if (TieneCuerpo(*peaton)) f(*peaton);
  });
}

// Walkers all count as equally wide. Each pair is looked at from the first of the two.
void TocaOtrosPeatones(Bicho& uno) {
  constexpr float kCerca = 2 * kRadioPeaton;
  const auto sigue = [](const Bicho& a, const Bicho& b) {
    return a.motor && a.motor->GetBichoObjetivo() == &b;
  };
  mundo->Marca(uno);
  const Vector3 p = uno.GetPosicion();
  const float altura = uno.forma->altura;
  CadaPeaton(*uno.GetSector()->escenario, Limites::Alrededor(EnPlanta(p), kCerca), [&](Bicho& otro) {
    const Vector3 d = otro.GetPosicion() - p;
    if (mundo->Marcado(otro) || LongitudCuadrada(EnPlanta(d)) > kCerca * kCerca || d.z > altura ||
        -d.z > otro.forma->altura || sigue(uno, otro) || sigue(otro, uno))
      return;
    Avisa(uno, otro, &Motor::AnotaContacto);
    Avisa(otro, uno, &Motor::AnotaContacto);
  });
}

void EntraEnZona(Bicho& peaton, ZonaDeteccion& zona) {
  if (zona.escenario != peaton.GetEscenario() || !TieneCuerpo(peaton)) return;
  // Whoever breaks a door down is noticed from further off.
  constexpr float kRadioDeLejos = 60;
  FormaCilindro forma = zona.forma;
  if (peaton.GetPuertaAsociada() && peaton.GetValorPuertaAsociada() == kParaDerribar)
    forma.radio = kRadioDeLejos;
  if (ChocanFormas(*peaton.forma, Donde(peaton), forma, {zona.lugar.punto})) zona.AnadeBicho(peaton);
}

void TocaPeatones(Bicho& cosa, uint32_t estadosQueNoCuentan = 0) {
  if (!TieneCuerpo(cosa) || cosa.forma->Tipo() == TipoForma::Punto) return;
  const Limites caja =
      cosa.forma->Tipo() == TipoForma::Poligono
          ? Caja(static_cast<const FormaPoligono&>(*cosa.forma).EnMundo(Donde(cosa)), kRadioPeaton)
          : Limites::Alrededor(EnPlanta(cosa.GetPosicion()), cosa.forma->RadioEnvolvente() + kRadioPeaton);
  CadaPeaton(*cosa.GetSector()->escenario, caja, [&](Bicho& peaton) {
    if ((peaton.estado & estadosQueNoCuentan) || !SeTocan(cosa, peaton)) return;
    Avisa(cosa, peaton, &Motor::AnotaContacto);
    Avisa(peaton, cosa, &Motor::AnotaContactoSolido);
  });
}

// Whoever leans out of a window, or a sea mine on its bottom, is run into at its double.
void TocaDoble(Bicho& dueno, std::span<Bicho* const> otros) {
  const DummyBicho* doble = dueno.dummy.get();
  if (!doble || !doble->forma) return;
  const Colocacion donde{doble->GetLugar().punto, doble->GetAngulo() + doble->anguloExtra};
  for (Bicho* otro : otros) {
    if (otro == &dueno || otro->GetEscenario() != doble->GetEscenario() || !TieneCuerpo(*otro) ||
        !ChocanFormas(*otro->forma, Donde(*otro), *doble->forma, donde))
      continue;
    if (dueno.tipo == TipoBicho::MINA_SUBMARINA) {
      dueno.Mensaje(CodigoMensaje::ZONA_DISPARO_PISADA, *otro);
    } else {
      Avisa(dueno, *otro, &Motor::AnotaContacto);
      Avisa(*otro, dueno,
            dueno.motor && dueno.motor->Solido() ? &Motor::AnotaContactoSolido : &Motor::AnotaContacto);
    }
  }
}

// Warns those in that zone of the vehicle, and no further above or below it than margen.
void Despeja(Bicho& vehiculo, ZonaAvisoAtropello::Lado lado, float margen, bool enElAire) {
  const ZonaAvisoAtropello& aviso = *vehiculo.motor->ZonaAviso();
  const PosicionMundo lugar = vehiculo.GetLugar();
  if (!lugar.sector) return;
  const auto sectorEn = [&lugar](Punto2 p) {
    Sector* sector =
        lugar.sector->escenario->GetSectorAlFinalDeSegmento(EnPlanta(lugar.punto), p, lugar.sector);
    return sector ? sector : lugar.sector;
  };
  // Up and down slopes, but not onto a ledge.
  const auto sueloHasta = [&lugar](const Vector3& p) {
    return Escenario::PasoRectoPosible(lugar.punto, p, lugar.sector, {}).sector->GetAltura(EnPlanta(p));
  };
  const std::vector<Punto2> zona = aviso.Coloca(lado, EnPlanta(lugar.punto), vehiculo.GetAngulo());
  CadaPeaton(*lugar.sector->escenario, Caja(zona, 0), [&](Bicho& peaton) {
    const Vector3& p = peaton.GetPosicion();
    if (!poligono::Contiene(zona, EnPlanta(p))) return;
    const float altura = enElAire ? lugar.punto.z : sueloHasta(p);
    if (p.z > altura + margen || p.z < altura - margen - peaton.forma->altura) return;
    PosicionMundo escape{aviso.PuntoEscape(lado, zona, peaton)};
    escape.sector = sectorEn(EnPlanta(escape.punto));
    peaton.Mensaje(CodigoMensaje::AVISO_ATROPELLO, escape);
  });
}

void DespejaCamino(Bicho& vehiculo) {
  using enum ZonaAvisoAtropello::Lado;
  if (!vehiculo.motor || !vehiculo.motor->ZonaAviso() ||
      (vehiculo.tipoColision != TipoColision::Vehiculo &&
       vehiculo.tipoColision != TipoColision::VehiculoPesado))
    return;
  if (const float marcha = vehiculo.motor->GetFactorVelocidad(); marcha != 0) {
    Despeja(vehiculo, marcha > 0 ? kDelante : kDetras, 25, false);
  } else if (vehiculo.tipo == TipoBicho::GLOBOAEROSTATICO) {  // it moves up and down
    Despeja(vehiculo, kDelante, 75, true);
    Despeja(vehiculo, kDetras, 125, true);
  }
}

}  // namespace

void GestorAtropellos::Clasifica() {
  for (int i = 0; Escenario* escenario = mundo->GetEscenario(i); ++i) escenario->RejillaContactos().Vacia();
  for (auto* lista : {&peatones, &movidos, &quietos, &pistas}) lista->clear();
  for (Bicho* bicho : mundo->Conjunto(CHOC)) {
    if (!TieneCuerpo(*bicho)) continue;
    if (bicho->motor && bicho->tipoColision == TipoColision::Peaton) {
      const Sector& sector = *bicho->GetSector();
      peatones.push_back(bicho);
      sector.escenario->RejillaContactos().InsertaBicho(*bicho);
      // It may be closing under him.
      if (Sector* escape = mundo->cambiosSectores.SectorEscape(sector)) bicho->motor->ExpulsaASector(*escape);
    } else if (bicho->estado & Bicho::kMovido) {
      movidos.push_back(bicho);
      bicho->estado &= ~Bicho::kMovido;
    } else {
      (bicho->tipo == TipoBicho::PISTA ? pistas : quietos).push_back(bicho);
    }
  }
}

void GestorAtropellos::Actualiza(std::span<const std::unique_ptr<ZonaDeteccion>> zonas) {
  mundo->NuevaMarcaBichos();
  Clasifica();
  mundo->cambiosSectores.AplicaCambiosSector();

  for (const auto& zona : zonas) zona->bichos.clear();
  for (Bicho* peaton : peatones) {
    if (TieneCuerpo(*peaton)) TocaOtrosPeatones(*peaton);
    for (const auto& zona : zonas) EntraEnZona(*peaton, *zona);
  }

  for (size_t i = 0; i < movidos.size(); ++i) {
    Bicho& movido = *movidos[i];
    for (const std::span<Bicho*> otros : {std::span(movidos).subspan(i + 1), std::span(quietos)})
      for (Bicho* otro : otros) {
        if (!SeTocan(movido, *otro)) continue;
        Avisa(movido, *otro, &Motor::AnotaContactoSolido);
        Avisa(*otro, movido, &Motor::AnotaContactoSolido);
      }
    if (movido.tipoColision == TipoColision::Vehiculo || movido.tipoColision == TipoColision::VehiculoPesado)
      mundo->Armas().AtropellaFarolas(movido);
    DespejaCamino(movido);
  }

  for (Bicho* bicho : mundo->Percepcion().ConDummyActivo()) {
    if (!bicho) continue;
    TocaDoble(*bicho, peatones);
    if (bicho->tipo == TipoBicho::MINA_SUBMARINA) TocaDoble(*bicho, movidos);
  }

  if (peatones.empty()) return;
  for (const auto* lista : {&movidos, &quietos})
    for (Bicho* cosa : *lista) TocaPeatones(*cosa);
  for (Bicho* pista : pistas)
    if (const Sector* sector = pista->GetSector();
        sector && sector->escenario->RejillaContactos().HayAliados())
      TocaPeatones(*pista, Bicho::kMuerto);
}
