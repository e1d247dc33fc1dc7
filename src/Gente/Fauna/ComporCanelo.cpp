#include "Gente/Fauna/ComporCanelo.h"

#include <utility>

#include "Base/utils/ElementoNotacion.h"
#include "Base/utils/Matematica.h"
#include "Base/utils/SerializaIndice.h"
#include "Cuerpo/Peaton/MotorPeaton.h"
#include "Cuerpo/Ruidos/Ruidos.h"
#include "Gente/Fauna/Instinto.h"
#include "Mundo/Bicho/Referencias.h"
#include "Mundo/Caminos/Transitabilidad.h"
#include "Mundo/Geometria/Lugares.h"
#include "Mundo/Mundo.h"
#include "Mundo/Ordenes/Orden.h"
#include "Mundo/Suelo/Escenario.h"
#include "Mundo/Suelo/Geometria.h"

namespace {

constexpr float kCaminoLargo = 100, kCaminoParaCorrer = 141.42f;

int32_t TicksHastaLadrar(GeneradorAleatorio& azar) { return fauna::Tirada(azar, 300, 1000); }

Bicho& ConSuTransporte(Bicho& bicho) { return bicho.GetTransporte() ? *bicho.GetTransporte() : bicho; }

// No way leads to where a vehicle stands, only beside it.
PosicionMundo FueraDelTransporte(const Bicho& amo, const PosicionMundo& lugar, Bicho& perro) {
  if (!amo.GetTransporte() || !lugar.sector) return lugar;
  return CorrigePosicionEnSectorPisable(lugar, perro, Movilidad::Aliado, FL_USA_TRANSFERS).value_or(lugar);
}

}  // namespace

bool ComporCanelo::LeerDefinicion(const ElementoNotacion& definicion) {
  tokenAmo = definicion.GetNombre32("DUENO");
  velocidadAndar = fauna::VelocidadAndar(definicion);
  velocidadCorrer = fauna::VelocidadCorrer(definicion);
  for (const TipoSonido ladrido : {TipoSonido::PER1, TipoSonido::PER2}) PrecargaSonidoFisico(ladrido);
  return Comportamiento::LeerDefinicion(definicion);
}

bool ComporCanelo::AsignarDueno(Bicho& bicho) {
  if (!Comportamiento::AsignarDueno(bicho)) return false;
  camino.AsignaBicho(bicho);
  azar.SiembraConNombre(bicho.token);
  bicho.mascaraInterfaz |= kRasgoRegistrable;
  bicho.marcas |= kMarcaPerro;
  if (bicho.motor) bicho.motor->PonAviso(1);
  return true;
}

void ComporCanelo::Serializa(FlujoMemoria& flujo) {
  Comportamiento::Serializa(flujo);
  if (!inicializado) return;
  SerializaIndice(flujo, estado, Estado::LevantandoseSilbido, "a state of a dog");
  flujo.Nombre(tokenAmo);
  SerializaRef(flujo, amo);
  SerializaRef(flujo, silbador);
  ::Serializa(flujo, recordado);
  flujo.Campos(velocidadAndar, velocidadCorrer, corre, haLadrado, cuentaAtras, ticksLadrido);
  flujo.Campos(anguloSitio, distanciaSitio);
  azar.Serializa(flujo);
  camino.Serializa(flujo);
}

void ComporCanelo::ProcesarMensaje(CodigoMensaje codigo, ParametroMensaje parametro) {
  using enum Estado;
  if (codigo == CodigoMensaje::SILBIDO) {
    silbador = parametro.Como<Bicho>();
    const bool sentado =
        estado == Sentandose || estado == Sentado || estado == SentandoseQuieto || estado == Quieto;
    if (sentado) Anima(ANIM_SENTADO_A_DE_PIE);
    CambiaEstado(sentado || estado == Levantandose || estado == LevantandoseSilbido ? LevantandoseSilbido
                                                                                    : VaASilbador);
  } else if (const Orden* orden = codigo == CodigoMensaje::ORDEN ? parametro.Como<const Orden>() : nullptr;
             orden && orden->verbo == VerboOrden::MANDA_QUE_ESPERE) {
    if (estado == Quieto)
      CambiaEstado(Levantandose);
    else if (estado <= RondaDueno && estado != Sentandose && estado != Levantandose)
      CambiaEstado(SentandoseQuieto);
  }
}

void ComporCanelo::IniciarEnMundo() { mundo->AvisaSiFaltaBicho(dueno->token, tokenAmo); }

void ComporCanelo::Actualizar() {
  camino.Actualiza();
  if (!amo) {
    amo = mundo->BuscaBichoPorToken(tokenAmo);
    ticksLadrido = TicksHastaLadrar(azar);
    haLadrado = false;
    return;
  }
  CuentaLadridos();
  Paso();
}

void ComporCanelo::CuentaLadridos() {
  using enum Estado;
  const bool suelto =
      estado == Sigue || estado == Junto || estado == Ronda || estado == Acercandose || estado == RondaDueno;
  if (!suelto && (estado != Sentado || haLadrado)) return;
  if (ticksLadrido > 1) {
    --ticksLadrido;
    return;
  }
  Ladra();
  if (suelto) {
    ticksLadrido = TicksHastaLadrar(azar);
    return;
  }
  dueno->PideAnimLibre(ANIM_LADRAR_SENTADO);
  haLadrado = true;
}

void ComporCanelo::Ladra() {
  LanzaSonidoFisico(azar.Hasta(2) ? TipoSonido::PER2 : TipoSonido::PER1, *dueno, fauna::kVolumen);
}

bool ComporCanelo::CuentaAtras() {
  if (cuentaAtras > 0) --cuentaAtras;
  return cuentaAtras <= 0;
}

void ComporCanelo::Paso() {
  using enum Estado;
  const bool andando = camino.GetEstado() == EstadoCamino::Siguiendo,
             llegado = camino.GetEstado() == EstadoCamino::Llegado;
  switch (estado) {
    case Sigue: return andando ? SigueAlAmo() : llegado ? EligeAlLlegar() : CambiaEstado(Ronda);
    case Junto:
      if ((amo->estado & Bicho::kMuerto) || VaTrasElAmo()) return;
      if (CuentaAtras()) CambiaEstado(azar.Hasta(2) ? RondaDueno : Sentandose);
      return;
    case Sentandose:
    case SentandoseQuieto:
      if (CuentaAtras()) CambiaEstado(estado == Sentandose ? Sentado : Quieto);
      return;
    case Sentado:
      if ((AmoMovido() && DistanciaADueno() != Lejania::Cerca) || CuentaAtras()) CambiaEstado(Levantandose);
      return;
    case Levantandose:
      if (!CuentaAtras()) return;
      dueno->QuitaAnimLibre();
      if (!VaTrasElAmo()) CambiaEstado(RondaDueno);
      return;
    case Ronda: {
      if (andando) return;
      const Lejania lejania = llegado ? DistanciaADueno() : Lejania::Inalcanzable;
      return CambiaEstado(lejania == Lejania::Cerca ? Junto : lejania == Lejania::Lejos ? Sigue : Ronda);
    }
    case Acercandose:
      if (!andando) CambiaEstado(Junto);
      return;
    case RondaDueno:
      if (!andando && !VaTrasElAmo()) EligeAlLlegar();
      return;
    case Quieto: return;
    case VaASilbador:
      if (!andando) CambiaEstado(llegado ? EsperaSilbador : Sigue);
      return;
    case EsperaSilbador:
      if (CuentaAtras()) CambiaEstado(Sigue);
      return;
    case LevantandoseSilbido:
      if (cuentaAtras > 0) {
        --cuentaAtras;
        return;
      }
      dueno->QuitaAnimLibre();
      return CambiaEstado(VaASilbador);
  }
}

bool ComporCanelo::VaTrasElAmo() {
  const Lejania lejania = AmoMovido() ? DistanciaADueno() : Lejania::Cerca;
  if (lejania != Lejania::Cerca) CambiaEstado(lejania == Lejania::Lejos ? Estado::Sigue : Estado::Ronda);
  return lejania != Lejania::Cerca;
}

// From another sector it plans again only when he changes sectors.
void ComporCanelo::SigueAlAmo() {
  const PosicionMundo& suyo = ConSuTransporte(*amo).GetLugar();
  if (suyo.sector == dueno->GetSector() ? !AmoMovido() : suyo.sector == recordado.sector) return;
  const PosicionMundo sitio = SitioJuntoA(*amo);
  const bool corria = corre;
  corre |= LongitudA(sitio) > kCaminoParaCorrer;
  if (VeA(sitio, corria, 1)) {
    recordado = suyo;
    return;
  }
  camino.Detiene();
  recordado.sector = nullptr;
  corre = false;
  CambiaEstado(Estado::Ronda);
}

void ComporCanelo::EligeAlLlegar() {
  constexpr float kAlPie = 20;
  const bool lejos = LongitudCuadrada(amo->GetPosicion() - dueno->GetPosicion()) > kAlPie * kAlPie;
  CambiaEstado(lejos && !fauna::EnArco(*dueno, *amo) ? Estado::Acercandose : Estado::Junto);
}

void ComporCanelo::CambiaEstado(Estado nuevo) {
  estado = nuevo;
  switch (nuevo) {
    case Estado::Sigue:
      SorteaSitio(50, 70);
      if (!amo || !VeA(SitioJuntoA(*amo), corre)) return CambiaEstado(Estado::Ronda);
      if (MotorPeaton* patas = dueno->motor->Peaton()) patas->SetBichoObjetivo(amo);
      return;
    case Estado::Junto:
      cuentaAtras = fauna::Tirada(azar, 30, 100);
      if (amo) recordado = {ConSuTransporte(*amo).GetPosicion(), nullptr};
      corre = false;
      return camino.Detiene();
    case Estado::Sentandose:
    case Estado::SentandoseQuieto:
      camino.Detiene();
      corre = false;
      return Anima(ANIM_DE_PIE_A_SENTADO);
    case Estado::Sentado: {
      cuentaAtras = fauna::Tirada(azar, 50, 300);
      const int32_t margen = cuentaAtras - dueno->NumFramesAnim(ANIM_LADRAR_SENTADO) - 31;
      haLadrado = margen <= 0;  // too short a sit for it
      if (!haLadrado) ticksLadrido = 30 + azar.Hasta(margen);
      return;
    }
    case Estado::Levantandose: ticksLadrido = TicksHastaLadrar(azar); return Anima(ANIM_SENTADO_A_DE_PIE);
    case Estado::Ronda: Vaga(dueno, 150, 500); return;
    case Estado::Acercandose:
      if (!SeAcerca()) CambiaEstado(Estado::Junto);
      return;
    case Estado::RondaDueno:
      if (!Vaga(amo, 75, 350)) CambiaEstado(Estado::Ronda);
      return;
    case Estado::VaASilbador:
      if (!Vaga(silbador, 50, 70)) CambiaEstado(Estado::Ronda);
      return;
    case Estado::EsperaSilbador: cuentaAtras = 250; return;
    case Estado::Quieto:
    case Estado::LevantandoseSilbido: return;
  }
}

void ComporCanelo::Anima(IdAnimacion id) {
  cuentaAtras = dueno->NumFramesAnim(id);
  dueno->PideAnimLibre(id);
}

// --- Places and ways ---

bool ComporCanelo::AmoMovido() const {
  return LongitudCuadrada(ConSuTransporte(*amo).GetPosicion() - recordado.punto) > 5 * 5;
}

ComporCanelo::Lejania ComporCanelo::DistanciaADueno() {
  corre = false;
  const std::optional<float> longitud =
      LongitudA(FueraDelTransporte(*amo, ConSuTransporte(*amo).GetLugar(), *dueno));
  if (!longitud) return Lejania::Inalcanzable;
  corre = *longitud > kCaminoParaCorrer;
  return *longitud > kCaminoLargo ? Lejania::Lejos : Lejania::Cerca;
}

std::optional<float> ComporCanelo::LongitudA(const PosicionMundo& destino) {
  const auto candidato = camino.MejorCandidato({&destino, 1}, Peticion(corre, 0));
  return candidato ? std::optional(candidato->longitud) : std::nullopt;
}

void ComporCanelo::SorteaSitio(float desde, float hasta) {
  anguloSitio = mates::DeGrados(azar.Entre(0, 360));
  distanciaSitio = azar.Entre(desde, hasta);
}

PosicionMundo ComporCanelo::SitioJuntoA(Bicho& bicho) const {
  Bicho& centro = ConSuTransporte(bicho);
  if (!centro.GetSector()) return {};
  const Vector3 sitio =
      fauna::Desplazado(centro.GetPosicion(), distanciaSitio, centro.GetAngulo() + anguloSitio);
  const PosicionMundo lugar =
      lugares::PasoPorElSuelo(centro.GetLugar(), EnPlanta(sitio), Movilidad::Aliado, &centro).Lugar();
  return FueraDelTransporte(bicho, lugar, *dueno);
}

bool ComporCanelo::Vaga(Bicho* centro, float desde, float hasta) {
  if (!centro) return false;
  SorteaSitio(desde, hasta);
  const PosicionMundo sitio = SitioJuntoA(*centro);
  corre |= LongitudA(sitio) > kCaminoParaCorrer;
  return VeA(sitio, corre);
}

// A few steps towards him, so that it ends up facing him.
bool ComporCanelo::SeAcerca() {
  const auto& [suyo, sectorSuyo] = ConSuTransporte(*amo).GetLugar();
  if (!sectorSuyo) return false;
  const Vector3 punto =
      fauna::Desplazado(dueno->GetPosicion(), 15, geometria::Rumbo(dueno->GetPosicion(), suyo));
  Sector* sector = sectorSuyo->escenario->GetSectorDestino3D(EnPlanta(suyo), punto, sectorSuyo);
  return PuedePisarSector(sector, *dueno, Movilidad::Aliado, 0) && VeA({punto, sector}, false, 1);
}

bool ComporCanelo::VeA(const PosicionMundo& destino, bool corriendo, float holgura) {
  return destino.sector && camino.BuscaCamino(destino, Peticion(corriendo, holgura));
}

PeticionCamino ComporCanelo::Peticion(bool corriendo, float holgura) const {
  return {.movilidad = Movilidad::Aliado,
          .flags = FL_USA_TRANSFERS,
          .velocidad = corriendo ? velocidadCorrer : velocidadAndar,
          .corre = corriendo,
          .holgura = holgura,
          .opcionMotor = false};
}
