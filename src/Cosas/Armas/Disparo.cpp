#include "Cosas/Armas/Disparo.h"

#include "Base/utils/Distancia.h"
#include "Base/utils/SerializaIndice.h"
#include "Cosas/Armas/EfectoAccion.h"
#include "Cosas/Armas/Explosion.h"
#include "Cosas/Armas/Proyectil.h"
#include "Cuerpo/Ruidos/Ruidos.h"
#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Bicho/DummyBicho.h"
#include "Mundo/Bicho/Referencias.h"
#include "Mundo/Suelo/Escenario.h"
#include "Mundo/Suelo/FormaSimple.h"
#include "Mundo/Suelo/Geometria.h"

namespace {

using enum ObjetivoDisparo::Tipo;

bool SigueEn(const Bicho& bicho, const Vector3& punto) {
  const TipoForma forma = bicho.forma ? bicho.forma->Tipo() : TipoForma::Ninguna;
  if (forma == TipoForma::Cilindro)
    return Distancia(bicho.GetPosicion(), punto) <= bicho.forma->RadioEnvolvente();
  return forma == TipoForma::Poligono &&
         PuntoDentroDeForma(EnPlanta(punto), *bicho.forma, {bicho.GetPosicion(), bicho.GetAngulo()});
}

// Pistols, rifles and harpoons: one shot that is there at once.
class DisparoDirecto final : public Disparo {
 public:
  DisparoDirecto(FamiliaArma f, Bicho& t, TipoImpacto i) : Disparo(f, t), tipoImpacto(i) {}

  void Dispara(const ObjetivoDisparo& objetivo) override {
    if (objetivo.Criatura() && !SigueEn(*objetivo.Criatura(), objetivo.lugar.punto))
      return Dispara({Fallo, objetivo.lugar});
    if (familia != FamiliaArma::Arpon) Suena(objetivo);
    if (objetivo.Criatura() || objetivo.Dummy())
      EnviaImpacto(*objetivo.entidad,
                   {.impacto = GetImpacto(), .atacante = &tirador, .lugar = Origen(objetivo.lugar)});
    if (objetivo.tipo == Punto) LanzaProyectil(tirador, objetivo.lugar, GetImpacto());
    if (objetivo.tipo == Fallo && familia == FamiliaArma::RifleFranco) MuestraImpactoBala(objetivo.lugar);
  }

 private:
  Impacto GetImpacto() const {
    constexpr int32_t kDePistolaEnemiga = 3;
    Impacto impacto(tipoImpacto);
    if (familia == FamiliaArma::Pistola && tirador.GetBando() == Bando::Aleman)
      impacto.cantidad = kDePistolaEnemiga;
    return impacto;
  }

  const TipoImpacto tipoImpacto;
};

// Rockets and rifle grenades: only for an entity, at whose feet they go off when their flight is over.
class DisparoRetardado final : public Disparo {
 public:
  DisparoRetardado(FamiliaArma f, Bicho& t, float unidadesPorTick)
      : Disparo(f, t), ticksPorUnidad(1 / unidadesPorTick) {}

  void Dispara(const ObjetivoDisparo& objetivo) override {
    if (!objetivo.Criatura()) return;
    Cae();  // from afar he fires again before it has landed, and the next takes its place
    blanco = objetivo.entidad;
    ticksVuelo = mates::AEntero(Distancia(tirador.GetPosicion(), blanco->GetPosicion()) * ticksPorUnidad);
  }

  void Actualiza() override {
    if (blanco && ticksVuelo-- <= 0) Cae();
  }

  void Serializa(FlujoMemoria& flujo) override {
    SerializaRef(flujo, blanco);
    flujo.Campo(ticksVuelo);
  }

 private:
  void Cae() {
    Bicho* const alcanzado = blanco;
    blanco = nullptr;
    if (!alcanzado) return;
    if (familia == FamiliaArma::Bazooka) Estampido(TipoSonido::DTNK, alcanzado->GetLugar());
    IntentaAccion(RellenaCondicion(Ataque::ALIADO_DISPARA_BAZOOKA_BICHO, tirador, *alcanzado));
  }

  const float ticksPorUnidad;
  Ref<Bicho> blanco;
  int32_t ticksVuelo = 0;
};

// A burst of one bullet a tick, in a fan that is some 60 units wide where the target is.
class DisparoMetralleta final : public Disparo {
 public:
  explicit DisparoMetralleta(Bicho& t) : Disparo(FamiliaArma::Metralleta, t) {}

  void Dispara(const ObjetivoDisparo& nuevo) override {
    constexpr double kAncho = 60;
    Suena(nuevo);
    if (nuevo.tipo == Fallo) return;
    objetivo = nuevo;
    if (nuevo.tipo == Doble) objetivo.lugar = nuevo.LugarActual();
    origen = Origen(objetivo.lugar).punto;
    const double abanico = mates::ArcoTangente2(kAncho, Distancia(origen, objetivo.lugar.punto));
    desvio = mates::DeRadianes(-abanico / 2);
    paso = (mates::DeRadianes(abanico / 2) - desvio) / (kDisparos - 1);
    quedan = kDisparos;
  }

  void Actualiza() override {
    if (quedan <= 0) return;
    if (objetivo.tipo != Vacio && objetivo.lugar.sector) {
      const Vector3 punto = Blanco();
      LanzaProyectil(tirador, {punto, objetivo.lugar.sector->escenario->GetSectorBajoPunto(punto)},
                     Impacto(TipoImpacto::Ametralladora), objetivo.tipo == SinImpacto);
    }
    desvio += paso;
    --quedan;
  }

  void Serializa(FlujoMemoria& flujo) override {
    objetivo.Serializa(flujo);
    flujo.Campos(origen, desvio, paso, quedan);
  }

 private:
  static constexpr int32_t kDisparos = 7;

  // Where the next bullet comes down, unless the target stands in its way.
  Vector3 Blanco() const {
    if (objetivo.tipo == Doble) return objetivo.lugar.punto;
    const Punto2 desde = EnPlanta(origen), linea = EnPlanta(objetivo.lugar.punto) - desde;
    const Punto2 hasta = geometria::PuntoADistancia(desde, Longitud(linea), geometria::Rumbo(linea) + desvio);
    if (objetivo.entidad && Estorba(*objetivo.entidad, desde, hasta)) return objetivo.entidad->GetPosicion();
    return {hasta.x, hasta.y, objetivo.lugar.punto.z};
  }

  static bool Estorba(const Bicho& bicho, Punto2 desde, Punto2 hasta) {
    const TipoForma forma = bicho.forma ? bicho.forma->Tipo() : TipoForma::Ninguna;
    if (forma == TipoForma::Poligono)
      return SegmentoCruzaForma(desde, hasta - desde, *bicho.forma, {bicho.GetPosicion(), bicho.GetAngulo()})
          .cuantos;
    const Punto2 centro = EnPlanta(bicho.GetPosicion());
    const geometria::Cercano cerca = geometria::MasCercanoDeSegmento(desde, hasta, centro);
    return forma == TipoForma::Cilindro && !cerca.enExtremo &&
           cerca.distancia < bicho.forma->RadioEnvolvente() &&
           LongitudCuadrada(centro - desde) <= LongitudCuadrada(hasta - desde);
  }

  ObjetivoDisparo objetivo;
  Vector3 origen;
  Angulo desvio = 0, paso = 0;  // from the line of fire
  int32_t quedan = 0;
};

}  // namespace

const DummyBicho* ObjetivoDisparo::Dummy() const {
  const DummyBicho* dummy = tipo == Doble && entidad ? entidad->dummy.get() : nullptr;
  return dummy && dummy->Activo() ? dummy : nullptr;
}

const PosicionMundo& ObjetivoDisparo::LugarActual() const {
  if (const Bicho* criatura = Criatura()) return criatura->GetLugar();
  return Dummy() ? Dummy()->GetLugar() : lugar;
}

void ObjetivoDisparo::Serializa(FlujoMemoria& flujo) {
  SerializaIndice(flujo, tipo, Doble, "a kind of target");
  ::Serializa(flujo, lugar);
  SerializaRef(flujo, entidad);
}

const PosicionMundo& Disparo::Origen(const PosicionMundo& blanco) const {
  const DummyBicho* doble = DobleQueDispara(tirador, blanco);
  return doble ? doble->GetLugar() : tirador.GetLugar();
}

void Disparo::Estampido(TipoSonido sonido, const PosicionMundo& blanco) const {
  LanzaSonidoFisico(sonido, tirador, kVolumenArmas);
  if (const DummyBicho* doble = DobleQueDispara(tirador, blanco))
    LanzaSonidoFisico(sonido, doble->GetLugar().punto, doble->GetEscenario(), kVolumenArmas);
}

void Disparo::Suena(const ObjetivoDisparo& objetivo) const {
  const bool enemigo = tirador.GetBando() == Bando::Aleman;
  TipoSonido estampido = TipoSonido::DRFL;
  if (familia == FamiliaArma::Pistola) estampido = enemigo ? TipoSonido::PIS2 : TipoSonido::PIST;
  if (familia == FamiliaArma::Metralleta) estampido = TipoSonido::DMEL;
  if (familia == FamiliaArma::RifleFranco && enemigo) estampido = TipoSonido::RS2E;
  if (tirador.GetBando() != Bando::Neutral) Estampido(estampido, objetivo.lugar);

  const bool fogueo = objetivo.tipo == Vacio || objetivo.tipo == SinImpacto;
  const TipoRuido ruido = fogueo ? TipoRuido::FOGU : TipoRuido::DISP;
  EmiteRuido(ruido, tirador.GetLugar(), &tirador);
  if (const DummyBicho* doble = DobleQueDispara(tirador, objetivo.lugar))
    EmiteRuido(ruido, doble->GetLugar(), &tirador);
  if (const PosicionMundo& llegada = objetivo.LugarActual(); objetivo.tipo != Vacio && llegada.sector)
    EmiteRuido(fogueo ? TipoRuido::FOGU : TipoRuido::PING, llegada, &tirador);
}

std::unique_ptr<Disparo> Disparo::Crea(TipoArma arma, Bicho& tirador) {
  const FamiliaArma familia = GetFilaTipoArma(arma).familia;
  const auto directo = [&](TipoImpacto tipo) {
    return std::make_unique<DisparoDirecto>(familia, tirador, tipo);
  };
  if (arma == TipoArma::ChusmaMetralleta) return nullptr;
  switch (familia) {
    case FamiliaArma::Pistola: return directo(TipoImpacto::Pistola);
    case FamiliaArma::Fusil: return directo(TipoImpacto::Rifle);
    case FamiliaArma::RifleFranco: return directo(TipoImpacto::RifleMira);
    case FamiliaArma::Arpon: return directo(TipoImpacto::Arpon);
    case FamiliaArma::Metralleta: return std::make_unique<DisparoMetralleta>(tirador);
    case FamiliaArma::Bazooka: return std::make_unique<DisparoRetardado>(familia, tirador, 30.0f);
    case FamiliaArma::Granadero: return std::make_unique<DisparoRetardado>(familia, tirador, 10.0f);
    default: return nullptr;
  }
}
