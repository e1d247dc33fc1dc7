// How an entity takes, drops and hands over what it carries.
#include "Cosas/Armas/CuadriculaMochila.h"
#include "Cosas/Armas/Montones.h"
#include "Cosas/Armas/ObjetosLlevados.h"
#include "Cosas/Armas/SitioJunto.h"
#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Bicho/Comportamiento.h"
#include "Mundo/Bicho/MarcasIndefenso.h"
#include "Mundo/Bicho/RosterAliados.h"
#include "Mundo/Mundo.h"

namespace {

// Two of the squad wear the rifle with the sight on their backs.
void MuestraRifle(Bicho& portador, const Bicho& objeto) {
  const Rol rol = RosterAliados::IndicePorNombre(portador.token);
  if (objeto.tipo != TipoBicho::RIFLE_FRANCO || (rol != Rol::Francotirador && rol != Rol::Cantora)) return;
  if (portador.TieneObjetoDeTipo(TipoBicho::RIFLE_FRANCO))
    portador.MuestraNodoModelo("fusil");
  else
    portador.OcultaNodoModelo("fusil");
}

void HaEntrado(Bicho& portador, const Bicho& objeto) {
  if (Comportamiento* compor = portador.GetComportamiento()) compor->ObjetoAnadido(objeto.peso);
  MuestraRifle(portador, objeto);
}

void HaSalido(Bicho& portador, const Bicho& objeto) {
  if (portador.cuadriculaMochila) portador.cuadriculaMochila->Quita(objeto);
  if (Comportamiento* compor = portador.GetComportamiento()) compor->ObjetoQuitado(objeto.peso);
  MuestraRifle(portador, objeto);
}

bool Inconsciente(const Bicho& bicho) { return bicho.marcas & kMarcasSinSentido; }

// Of a soldier who is up and about only small things can be stolen.
bool SeLoDejaQuitar(const Bicho& soldado, const Bicho& objeto) {
  using enum TipoBicho;
  if (objeto.tipo == CAJADEBOTELLAS) return false;
  if (soldado.marcas & kMarcaEspia) return !Inconsciente(soldado);
  const TipoBicho tipo = objeto.tipo;
  return !(tipo >= PISTOLA && tipo <= UNIFORME) && tipo != LANZALLAMAS && tipo != BAZOOKA &&
         tipo != METRALLETA && tipo != TRAJEGENERICO;
}

bool EsAlemanEnPie(const Bicho& bicho) {
  return bicho.GetBando() == Bando::Aleman && !(bicho.estado & Bicho::kFueraDeJuego) &&
         !(bicho.marcas & kMarcaAmordazado);
}

}  // namespace

bool Bicho::CabeObjeto(const Bicho& objeto) const {
  if (!cuadriculaMochila) return false;
  return BuscaMontonPara(objeto) || cuadriculaMochila->BuscaHueco(objeto);
}

bool Bicho::MeteObjeto(Bicho& objeto, const CeldaMochila* celda) {
  if (!objetosLlevados || !objetosLlevados->Coge(objeto)) return false;
  objeto.Mensaje(CodigoMensaje::METIDO_EN_CONTENEDOR, *this);
  if (cuadriculaMochila && !(objeto.marcas & kMarcaCuerpo) &&
      !(celda && cuadriculaMochila->ColocaEn(objeto, *celda)))
    cuadriculaMochila->Coloca(objeto);
  HaEntrado(*this, objeto);
  return true;
}

bool Bicho::RecogeObjeto(Bicho& objeto) {
  if (!cuadriculaMochila || objeto.portador || objeto.remolcador || objeto.porEliminar) return false;
  const bool haySitio = cuadriculaMochila->BuscaHueco(objeto).has_value();
  const Bicho* monton = BuscaMontonPara(objeto);
  const bool necesitaSitio = monton && SeGastaElMonton(objeto, *monton);
  Bicho* gastado = haySitio || !necesitaSitio ? JuntaObjeto(objeto) : nullptr;
  if (gastado) GastaObjeto(*gastado);
  return gastado == &objeto || (haySitio && MeteObjeto(objeto));
}

void Bicho::SacaObjeto(Bicho& objeto) {
  if (!objetosLlevados || !objetosLlevados->Quita(objeto)) return;
  objeto.Mensaje(CodigoMensaje::SACADO_DE_CONTENEDOR, *this);
  HaSalido(*this, objeto);
}

void Bicho::GastaObjeto(Bicho& objeto) {
  SacaObjeto(objeto);
  objeto.SetVisible(false);
  mundo->EliminaBicho(objeto);
}

bool Bicho::DejaObjetoEn(Bicho& objeto, const PosicionMundo& donde) {
  if (!objetosLlevados || !objetosLlevados->Suelta(objeto, donde)) return false;
  objeto.Mensaje(CodigoMensaje::SACADO_DE_CONTENEDOR, *this);
  HaSalido(*this, objeto);
  return true;
}

bool Bicho::DejaObjetoEnSuelo(Bicho& objeto) {
  return DejaObjetoEn(objeto, BuscaPosLibreJuntoABicho(*this, objeto).value_or(lugar));
}

bool Bicho::DejaObjetoOculto(Bicho& objeto) {
  return DejaObjetoOcultoEn(objeto, BuscaPosLibreJuntoABicho(*this, objeto).value_or(lugar));
}

bool Bicho::DejaObjetoOcultoEn(Bicho& objeto, const PosicionMundo& donde) {
  if (!DejaObjetoEn(objeto, donde)) return false;
  objeto.SetVisible(false);
  return true;
}

bool Bicho::TransfiereObjeto(Bicho& objeto, Bicho& otro, const CeldaMochila& celda) {
  if (objeto.portador.Get() != this || !objetosLlevados || &otro == this || &otro == &objeto ||
      !otro.cuadriculaMochila || !otro.cuadriculaMochila->Cabe(objeto, celda))
    return false;
  objeto.Mensaje(CodigoMensaje::TRASPASO_INICIO, otro);
  if (!objetosLlevados->PasaA(*otro.objetosLlevados, objeto)) return false;
  otro.cuadriculaMochila->ColocaEn(objeto, celda);
  HaSalido(*this, objeto);
  HaEntrado(otro, objeto);
  objeto.Mensaje(CodigoMensaje::TRASPASO_FIN, otro);
  return true;
}

bool Bicho::TransfiereObjetoSiCabe(Bicho& objeto, Bicho& otro) {
  const auto hueco = otro.cuadriculaMochila ? otro.cuadriculaMochila->BuscaHueco(objeto) : std::nullopt;
  return hueco && TransfiereObjeto(objeto, otro, *hueco);
}

void Bicho::TransfiereObjetosA(Bicho& otro) {
  if (!objetosLlevados) return;
  for (Bicho* objeto : objetosLlevados->GetLista())
    if (!TransfiereObjetoSiCabe(*objeto, otro)) return;
}

Bicho* Bicho::BuscaObjetoDeTipo(TipoBicho cual) const {
  return objetosLlevados ? objetosLlevados->BuscaPorTipo(cual) : nullptr;
}

int32_t Bicho::CuentaObjetosDeTipo(TipoBicho cual) const {
  return objetosLlevados ? objetosLlevados->CuentaTipo(cual) : 0;
}

int32_t Bicho::NumObjetosLlevados() const { return objetosLlevados ? objetosLlevados->Cuenta() : 0; }

bool Bicho::LlevaArmaEnCuadricula() const {
  const Bicho* arma =
      tipo == TipoBicho::CHUSMA && cuadriculaMochila ? cuadriculaMochila->ObjetoEnCelda(0, 0) : nullptr;
  if (!arma) return false;
  switch (cuadriculaMochila->Fondo()) {
    case FondoMochila::Rifle: return arma->tipo == TipoBicho::RIFLE;
    case FondoMochila::Pistola: return arma->tipo == TipoBicho::PISTOLA;
    case FondoMochila::Bazooka: return arma->tipo == TipoBicho::BAZOOKA;
    default: return false;
  }
}

void Bicho::NotificaContenedor(bool enUso) {
  if (!portador || !portador->objetosLlevados) return;
  if (auto* registro = portador->objetosLlevados->BuscaRegistro(*this)) registro->enUso = enUso;
}

bool Bicho::ConsultaContenedor() const {
  const auto* registro =
      portador && portador->objetosLlevados ? portador->objetosLlevados->BuscaRegistro(*this) : nullptr;
  return registro && registro->enUso;
}

bool Bicho::ObjetoExpuestoA(const Bicho* quien) const {
  if (!quien || portador == quien) return true;
  const bool quemado = portador && (portador->estado & kFueraDeJuego) && (portador->estado & kQuemado);
  if (!portador || quemado || ConsultaContenedor()) return false;
  if (EsAlemanEnPie(*portador)) return SeLoDejaQuitar(*portador, *this);
  return portador->bando != Bando::Aliado || transferibleAAleman || !EsAlemanEnPie(*quien) ||
         (quien->marcas & kMarcaEspia) || Inconsciente(*quien);
}
