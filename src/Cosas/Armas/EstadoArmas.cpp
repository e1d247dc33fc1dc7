#include "Cosas/Armas/EstadoArmas.h"

#include <algorithm>
#include <cmath>
#include <string>

#include "Base/utils/Distancia.h"
#include "Base/utils/SerializaIndice.h"
#include "Cosas/Armas/EfectoAccion.h"
#include "Cosas/Armas/LimitesInventario.h"
#include "Cosas/Armas/ObjetosLlevados.h"
#include "Cosas/Armas/TablaArmas.h"
#include "Cuerpo/Escena/Arpon.h"
#include "Gente/Equipo/ComporUsuario.h"
#include "Mundo/Bicho/DatosObjeto.h"
#include "Mundo/Bicho/DummyBicho.h"
#include "Mundo/Bicho/Transfer.h"
#include "Mundo/Mundo.h"
#include "Mundo/Perfiles/Dificultad.h"
#include "Mundo/Suelo/Geometria.h"
#include "Mundo/Suelo/Sector.h"
#include "Mundo/Trucos.h"

namespace {

using Arma = TipoArmaPersonaje;

const FilaArma* Fila(Arma arma) {
  const FilaArma* const fila = BuscaArma(arma);
  return fila && fila->Dispara() ? fila : nullptr;
}

const GestosArma& GestosDe(const FilaArma& fila, const Bicho& bicho) {
  if (bicho.GetObjetoUsado(Bicho::Uso::Ventana)) return fila.asomado;
  if (bicho.GetSector() && bicho.GetSector()->suelo == TipoSuelo::Submarino) return fila.buceando;
  if (bicho.estadoFisico == EstadoFisico::Trepando) return fila.enPoste;
  return bicho.estadoFisico == EstadoFisico::Agachado ? fila.agachado : fila.dePie;
}

// The cartridges of each weapon of that kind that he carries.
std::vector<int32_t*> Balas(const Bicho& portador, Arma arma) {
  std::vector<int32_t*> balas;
  if (!portador.TieneObjetoDeTipo(ArmaDeTipoMunicion(arma))) return balas;
  for (const Bicho* objeto : portador.objetosLlevados->GetLista())
    if (auto* datos = objeto->Datos<DatosArma>(); datos && datos->municion == arma && datos->balas > 0)
      balas.push_back(&datos->balas);
  return balas;
}

// An empty weapon is loaded from the magazines for it that he carries. They may join one another first.
void Carga(Bicho& portador, Arma arma) {
  for (Bicho* objeto : portador.objetosLlevados->GetLista()) {
    const auto* datos = objeto->tipo == TipoBicho::CARGADOR ? objeto->Datos<DatosMunicion>() : nullptr;
    if (!datos || datos->municion != arma) continue;
    if (Bicho* gastado = portador.JuntaObjeto(*objeto)) portador.GastaObjeto(*gastado);
    if (!Balas(portador, arma).empty()) return;
  }
}

}  // namespace

Bicho& EstadoArmas::Dueno() const { return *compor.Dueno(); }

bool EstadoArmas::SeleccionaArma(Arma tipo) {
  const ObjetosLlevados* llevados = Dueno().objetosLlevados.get();
  const bool puede = Fila(tipo) && llevados && llevados->BuscaArmaConMunicion(tipo);
  if (puede) tipoActual = tipo;
  tipoPedido = tipoActual;
  return puede;
}

bool EstadoArmas::TieneMunicion() const {
  return Dueno().objetosLlevados && Dueno().objetosLlevados->BuscaArmaConMunicion(tipoActual);
}

void EstadoArmas::Empieza(Accion nueva) {
  accion = nueva;
  fase = Fase::EnMarcha;
  barrido = {};
  const FilaArma* fila = Fila(tipoActual);
  const GestosArma gestos = fila ? GestosDe(*fila, Dueno()) : GestosArma{};
  const IdAnimacion gesto = accion == Accion::Disparar   ? gestos.disparar
                            : accion == Accion::Enfundar ? gestos.enfundar
                                                         : gestos.desenfundar;
  compor.LanzarGesto(gesto);
}

void EstadoArmas::Desenfunda() {
  if (accion != Accion::Desenfundar || fase == Fase::Interrumpida) Empieza(Accion::Desenfundar);
}

void EstadoArmas::Enfunda() {
  if (accion != Accion::Enfundar || fase == Fase::Interrumpida) Empieza(Accion::Enfundar);
}

void EstadoArmas::QuitaArma() {
  accion = Accion::Ninguna;
  fase = Fase::Quieta;
  barrido = {};
  desenfundada = false;
  tipoActual = Arma::Ninguna;
}

bool EstadoArmas::Dispara(Bicho* objetivo, const Vector3& punto, bool aSuDoble) {
  const FilaArma* fila = Fila(tipoActual);
  if (!fila || recarga > 0 || barrido.quedan > 0) return false;
  if (aSuDoble && !(objetivo->dummy && objetivo->dummy->Activo())) return false;
  const SituacionAccion tiro = aSuDoble   ? RellenaCondicion(fila->aBicho, Dueno(), *objetivo->dummy)
                               : objetivo ? RellenaCondicion(fila->aBicho, Dueno(), *objetivo)
                                          : RellenaCondicion(fila->aPunto, Dueno(), punto);
  if (!PruebaCondicion(tiro)) return false;

  Empieza(Accion::Disparar);
  desenfundada = true;
  recarga = EnteroGlobal(ClaveDificultad(fila->recarga));
  if (tipoActual == Arma::Metralleta && !aSuDoble)
    EmpiezaBarrido(objetivo ? objetivo->GetPosicion() : punto);
  else if (tipoActual == Arma::Tirachinas && objetivo)
    objetivo->Mensaje(CodigoMensaje::PEDRADA, Dueno());
  else if (tipoActual == Arma::Metralleta || GastaMunicion())  // only its sweep costs cartridges
    AplicaEfectoAccion(tiro);
  if (tipoPedido == Arma::Arpon && tiro.origen.sector && tiro.origen.sector->suelo == TipoSuelo::Submarino) {
    auto estela = std::make_unique<Arpon>();
    estela->Inicia(Dueno(), tiro.destino.punto);
    mundo->AnadeObjetoEspecial(std::move(estela));
  }
  return true;
}

// An endless weapon spares the cartridges of the others.
bool EstadoArmas::GastaMunicion() {
  const std::vector<int32_t*> balas = Balas(Dueno(), tipoActual);
  if (balas.empty()) return false;
  const bool sinFin = std::ranges::any_of(balas, [](const int32_t* n) { return *n == DatosArma::kSinFin; });
  if (!sinFin && !trucos.HayProtasInvulnerables() && --*balas.front() == 0) Carga(Dueno(), tipoActual);
  return true;
}

void EstadoArmas::EmpiezaBarrido(const Vector3& blanco) {
  constexpr int32_t kDisparos = 8;
  constexpr float kDetras = 100, kPorEncima = 50;
  constexpr Angulo kTresGrados = mates::DeGrados(3);
  const Transfer* ventana = GetTransferDeBicho(Dueno().GetObjetoUsado(Bicho::Uso::Ventana));
  const Punto2 tirador = EnPlanta(ventana ? ventana->lugar.punto : Dueno().GetPosicion());
  const Angulo frente = ventana ? geometria::Rumbo(EnPlanta(blanco) - tirador) : Dueno().GetAngulo();
  const Punto2 origen = geometria::PuntoADistancia(tirador, -kDetras, frente);
  const double d = Distancia(origen, EnPlanta(blanco));

  // The bullets land some 10 to 15 units apart.
  const double entreDos = d * mates::SenoDe(kTresGrados), limitado = std::clamp(entreDos, 10.0, 15.0);
  const Angulo paso =
      limitado == entreDos
          ? kTresGrados
          : mates::DeRadianes(mates::ArcoTangente2(limitado, std::sqrt(std::max(d * d - limitado, 0.0))));
  barrido = {kDisparos,
             {origen.x, origen.y, blanco.z + kPorEncima},
             static_cast<float>(d),
             frente - kDisparos / 2 * paso,
             paso};
}

void EstadoArmas::SigueBarrido() {
  const Punto2 punto = geometria::PuntoADistancia(EnPlanta(barrido.origen), barrido.distancia, barrido.rumbo);
  barrido.rumbo += barrido.paso;
  --barrido.quedan;
  const SituacionAccion tiro =
      RellenaCondicion(Ataque::ALIADO_DISPARA_METRALLETA_POS, Dueno(), {punto.x, punto.y, barrido.origen.z});
  if (PruebaCondicion(tiro) && GastaMunicion()) AplicaEfectoAccion(tiro);
}

void EstadoArmas::Actualiza() {
  if (recarga > 0) --recarga;
  if (barrido.quedan > 0) SigueBarrido();
  if (fase != Fase::EnMarcha) return;

  const EstadoAnimacion gesto = compor.GetAnimacion().GetEstado();
  if (accion == Accion::Disparar) {
    if (recarga <= 0 && barrido.quedan <= 0) fase = Fase::Hecha;
  } else if (gesto == EstadoAnimacion::Parada) {
    fase = Fase::Interrumpida;
  } else if (gesto == EstadoAnimacion::Acabada) {
    fase = Fase::Hecha;
    desenfundada = accion == Accion::Desenfundar;
    if (!desenfundada) tipoActual = Arma::Ninguna;
  }
}

void EstadoArmas::RellenaFicha(EstadoPersonaje& ficha) const {
  if (fase == Fase::EnMarcha && accion == Accion::Desenfundar)
    ficha.accion |= EstadoPersonaje::kDesenfundando;
  if (fase == Fase::EnMarcha && accion == Accion::Enfundar) ficha.accion |= EstadoPersonaje::kEnfundando;
  ficha.armaDesenfundada = static_cast<int32_t>(tipoActual);
  for (const FilaArma& fila : TablaArmas()) {
    if (fila.arma == tipoActual) ficha.accion |= fila.enMano;
    if (!fila.balas) continue;
    int32_t& total = ficha.*fila.balas;
    for (const int32_t* balas : Balas(Dueno(), fila.arma))
      total += std::min(*balas, DatosArma::kSinFin - total);
  }
}

void EstadoArmas::Serializa(FlujoMemoria& flujo) {
  SerializaIndice(flujo, accion, Accion::Disparar, "a use of a weapon");
  SerializaIndice(flujo, fase, Fase::Hecha, "a phase of a weapon");
  for (Arma* tipo : {&tipoActual, &tipoPedido}) SerializaIndice(flujo, *tipo, Arma::Tirachinas, "a weapon");
  flujo.Campos(desenfundada, recarga, barrido.quedan, barrido.origen, barrido.distancia, barrido.rumbo,
               barrido.paso);
}
