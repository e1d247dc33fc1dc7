// How an animator's model looks, and how it stands among the other things of the scene.
#include <algorithm>
#include <utility>

#include "Base/utils/Configuracion.h"
#include "Base/utils/Matematica.h"
#include "Cuerpo/Animadores/Animador.h"
#include "Cuerpo/Animadores/ObjetoGrafico.h"
#include "Cuerpo/Animadores/RepresentacionAnimacion.h"
#include "Cuerpo/Animadores/SombraAparte.h"
#include "Mundo/Bicho/Bicho.h"

namespace {

using enum DefinicionAnimacion::Opcion;

int CapaDeSombra(int capa) { return capa == kCapaFondo ? kCapaFondo : kCapaSuelo; }

}  // namespace

// --- Layers ---

void Animador::PonCapa(int capa) {
  item->PonCapa(capa);
  if (sombra) sombra->item.PonCapa(CapaDeSombra(capa));
}

void Animador::PonCapaPreferente(bool fija) {
  PonCapa(kCapaSuelo);
  capaFija |= fija;
}

void Animador::PonCapa2() { PonCapa(kCapaFondo); }

void Animador::PonCapa3() { PonCapa(kCapaUltima); }

void Animador::ActualizaCapas() {
  if (GetItem().capa != kCapaFondo) PonCapa(kCapaComun);
  capaFija = false;
}

// --- Looks ---

void Animador::PonAspecto(int32_t aspecto, bool fijo) {
  if (aspecto == kSinAspecto && definicionActual) aspecto = definicionActual->aspecto;
  const int geometria = representacion->GetAspecto(aspecto).geometria;
  if (std::exchange(geometriaDeAspecto, false)) geometriaImpuesta.reset();
  aspectoActual = geometria >= 0 ? aspecto : kSinAspecto;
  aspectoFijo = fijo && geometria >= 0;
  if (geometria >= 0 && !geometriaImpuesta) {
    geometriaImpuesta = geometria;
    geometriaDeAspecto = true;
  }
  RefrescaAspecto();
}

void Animador::FijaAspecto(int32_t aspecto) {
  geometriaImpuesta.reset();
  PonAspecto(aspecto, true);
}

int Animador::IndiceGeometria(std::string_view nombre) const {
  return representacion->IndiceGeometria(nombre);
}

bool Animador::ImponGeometria(int geometria) {
  if (geometria < 0 || geometriaImpuesta) return false;
  geometriaImpuesta = geometria;
  RefrescaAspecto();
  return true;
}

void Animador::QuitaGeometria() {
  geometriaImpuesta.reset();
  geometriaDeAspecto = false;
  RefrescaAspecto();
}

void Animador::RefrescaAspecto() {
  const bool propia = definicionActual && definicionActual->geometria >= 0;
  objetoGrafico->PonGeometria(
      geometriaImpuesta.value_or(propia ? definicionActual->geometria : representacion->geometria));
  std::span<const CambioMaterial> texturas;
  if (definicionActual) texturas = definicionActual->texturas;
  if (objetoGrafico->PonMateriales(representacion->GetAspecto(aspectoActual).traducciones, texturas))
    AvisaCambio();
}

void Animador::EligeNodo(std::string_view nodo, bool seVe) {
  objetoGrafico->EligeNodo(representacion->IndiceNodo(nodo), seVe);
  objetoGrafico->ReponMascara(definicionActual);
  PonSombra(!ActualEs(kApagaSombra));
}

// For what a kept picture can't tell by itself. One that has others in it is never kept.
void Animador::AvisaCambio() {
  GetItem().AvisaCambio();
  if (sombra) sombra->item->AvisaCambio();
}

void Animador::PonMarcaEsqueleto(float opacidad) {
  esqueleto->marca = std::clamp(mates::AEntero(opacidad * 32), 0, 32);
}

void Animador::QuitaMarcaEsqueleto() { esqueleto->marca.reset(); }

void Animador::AplicaMotionBlur() {
  if (motionBlurCorriendo) GetItem().ReservaCapturas();
}

void Animador::QuitaMotionBlur() { GetItem().LiberaCapturas(); }

ModeloArticulado* Animador::GetModelo() const { return objetoGrafico->GetModelo(); }

// --- Its shadow ---

void Animador::PonSombra(bool encendida) { objetoGrafico->sombraEncendida = encendida; }

void Animador::SetSombraApagada(bool apagada) { objetoGrafico->sombraApagada = apagada; }

void Animador::PonParametrosModelo(float grados, float elongacion) {
  objetoGrafico->PonLuzSombra(grados, elongacion);
}

void Animador::RefrescaSombraAparte() {
  if (!conModelo || !ActualEs(kSombraSeparada)) return sombra.reset();
  if (sombra) return;
  constexpr float kRadio = 30, kMasAbajo = 30;
  sombra = std::make_unique<SombraAparte>();
  auto parte = std::make_unique<GEObjetoEsqueleto>();
  sombra->esqueleto = parte.get();
  sombra->item->PonParte(0, std::move(parte));
  sombra->item->plano.PonCilindro(kRadio, 0);
  sombra->item->oculto = GetItem().oculto;
  sombra->item.PonCapa(CapaDeSombra(GetItem().capa));
  sombra->item.PonEscenario(item->GetEscenario());
  ColocaSombra(posicion - Vector3{0, 0, kMasAbajo});
}

void Animador::ColocaSombra(const Vector3& punto) {
  if (!sombra) return;
  sombra->item->Coloca(punto);
  sombra->item->angulo = angulo;
}

void Animador::SetValorSombra(float escala) {
  if (sombra) sombra->esqueleto->escala = escala;
}

// --- What hides a part of it ---

void Animador::SetModoRecorte(int32_t altura) {
  if (!ActualEs(kAliasTotal)) objetoGrafico->jugador.parametros.alturaRecorte = altura;
}

void Animador::PonCuadrilatero(const Vector3& desde, const Vector3& hasta, float altura) {
  const Vector3 arriba{0, 0, altura};
  objetoGrafico->jugador.parametros.recorte = CuadroRecorte{{desde, hasta, hasta + arriba, desde + arriba}};
}

void Animador::QuitaCuadrilatero() {
  auto& recorte = objetoGrafico->jugador.parametros.recorte;
  if (std::holds_alternative<CuadroRecorte>(recorte)) recorte = {};
}

void Animador::PonPlanoModelo(const Vector3& centro, float radio) {
  objetoGrafico->jugador.parametros.recorte = CilindroRecorte{centro, radio};
}

void Animador::QuitaPlanoModelo() {
  auto& recorte = objetoGrafico->jugador.parametros.recorte;
  if (std::holds_alternative<CilindroRecorte>(recorte)) recorte = {};
}

// --- The room that it takes up ---

void Animador::PonVolumenCilindro(float radio, float altura) { GetItem().plano.PonCilindro(radio, altura); }

void Animador::PonVolumenRectangulo(float altura, float x0, float x1, float y0, float y1) {
  if (altura <= 0) return;
  GetItem().plano.PonPuntos({{x0, y1}, {x1, y1}, {x1, y0}, {x0, y0}});
  SetAlturaRecorte(altura);
}

void Animador::PonPlanoVolumen(const Plano& techo) {
  if (GetItem().plano.GetPuntos()) GetItem().plano.PonTecho(techo);
}

void Animador::SetAlturaRecorte(float altura) { GetItem().plano.PonAltura(altura); }

std::optional<float> Animador::GetRadioVolumen() const {
  const auto* cilindro = GetItem().plano.GetCilindro();
  return cilindro ? std::optional(cilindro->radio) : std::nullopt;
}

bool Animador::SetRadioVolumen(float radio) {
  const auto* cilindro = GetItem().plano.GetCilindro();
  if (!cilindro || radio <= 0) return false;
  PonVolumenCilindro(radio, cilindro->altura);
  return true;
}

// --- Pictures that may be kept ---

void Animador::ActivaCacheAnimacion() {
  if (!std::exchange(cacheAnimacion, true)) AplicaCacheAnimacion();
}

void Animador::AplicaCacheAnimacion() {
  if (cacheAnimacion && configuracion && configuracion->cache && configuracion->numEntradasCache > 0)
    GetItem().PonCacheModo0(configuracion->numEntradasCache);
}

void Animador::QuitaCacheAnimacion() {
  if (std::exchange(cacheAnimacion, false)) GetItem().PonCacheDefecto();
}

void Animador::PonContornoSimple(bool quieto) {
  if (std::exchange(contornoActivo, quieto) != quieto) GetItem().PonQuieto(quieto);
}

void Animador::PonContorno(bool quieto) {
  if (quieto) {
    SetAlturaRecorte(0);
    if (const auto radio = GetRadioVolumen()) SetRadioVolumen(*radio * 1.5f);
    PonCapaPreferente(false);
  }
  PonContornoSimple(quieto);
}
