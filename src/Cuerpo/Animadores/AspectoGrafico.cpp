#include "Cuerpo/Animadores/AspectoGrafico.h"

#include <algorithm>
#include <cstdlib>
#include <utility>

#include "Medios/EngineGrafico/GEItemDibujo.h"
#include "Medios/EngineGrafico/GEObjetoSilueta.h"

namespace {

constexpr int kPaso = 4, kPleno = 31;

}  // namespace

void AspectoGrafico::CambiaModo(Modo nuevo) {
  terminar = false;
  if (std::exchange(modo, nuevo) == nuevo) return;
  nivel = 0;
  CreaObjeto();
}

void AspectoGrafico::CreaObjeto() {
  std::unique_ptr<GEObjetoSilueta> nuevo;
  if (modo != Modo::Ninguno)
    nuevo = contorno ? std::make_unique<GEObjetoSilueta>(contorno)
                     : std::make_unique<GEObjetoSilueta>(item, parteFigura);
  if (modo == Modo::Barrido) nuevo->luz = GEObjetoSilueta::Luz::Barrido;
  objeto = nuevo.get();
  item.PonParte(parte, std::move(nuevo));
}

bool AspectoGrafico::Actualiza() {
  if (!Avanza()) {
    CambiaModo(Modo::Ninguno);
    return false;
  }
  objeto->PonColor(color);
  objeto->nivel = GetNivel();
  objeto->tapada = tapada;
  return true;
}

bool AspectoGrafico::Avanza() {
  switch (modo) {
    case Modo::Ninguno: break;
    case Modo::Barrido: return (objeto->barrido += kPaso) <= objeto->LimiteBarrido();
    case Modo::Parpadeo:
      if (!terminar) {
        nivel = nivel + kPaso < kPleno ? nivel + kPaso : -kPleno;
        return true;
      }
      nivel += nivel > 0 ? -kPaso : kPaso;
      return GetNivel() > kPaso;
    case Modo::Fundido: nivel = terminar ? nivel - kPaso : std::min(nivel + kPaso, kPleno); return nivel >= 0;
    case Modo::Fijo: nivel = kPleno; return !terminar;
  }
  return false;
}

int AspectoGrafico::GetNivel() const { return std::abs(nivel); }
