#include "Gente/Equipo/Paracaidas.h"

#include <algorithm>

#include "Base/utils/FlujoMemoria.h"
#include "Cuerpo/Animadores/SpriteEscena.h"
#include "Cuerpo/Escena/EfectoEscena.h"
#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Suelo/Sector.h"

namespace {

std::unique_ptr<SpriteEscena> NuevaLamina(const Bicho& quien, float ancho, float alto, const char* fichero,
                                          ModoMezcla modo) {
  auto sprite = std::make_unique<SpriteEscena>();
  if (!sprite->CreaRectangulo(quien.GetEscenario(), ancho, alto, fichero, modo)) return nullptr;
  return sprite;
}

}  // namespace

Paracaidas::Paracaidas() = default;
Paracaidas::~Paracaidas() = default;

void Paracaidas::Inicia(const Bicho& quien) {
  abierto = true;
  tela = NuevaLamina(quien, 100, 255, "PARAC.AN2", kSolido);
  sombra = NuevaLamina(quien, 80, 0, "SOMBRAS.AN2", kMitad);
  if (sombra) sombra->PonCapa(kCapaSuelo);
  Actualiza(quien);
}

void Paracaidas::Actualiza(const Bicho& quien) {
  constexpr float kSobreEl = 45, kAlturaSinSombra = 600, kSombraMinima = 0.05f;
  const Vector3& donde = quien.GetPosicion();
  if (tela) {
    tela->PonPosicion(donde + Vector3{0, 0, kSobreEl});
    tela->Avanza();
  }
  if (sombra && quien.GetSector()) {
    const Vector3 suelo = quien.GetSector()->EnSuelo(EnPlanta(donde));
    sombra->PonEscala(std::max(1 - (donde.z - suelo.z) / kAlturaSinSombra, kSombraMinima));
    sombra->PonPosicion(suelo);
    sombra->PonSecuencia(SecuenciaSombra(*quien.GetSector()), sombra->GetFotograma());
    sombra->Avanza();
  }
}

void Paracaidas::Aterriza(const Bicho& quien) {
  Termina();
  tela = NuevaLamina(quien, 50, 0, "PARACSUELO.AN2", kSolido);
  if (!tela) return;
  tela->PonCapa(kCapaSuelo);
  tela->PonPosicion(quien.GetPosicion() - Vector3{0, 0, 1});
}

void Paracaidas::Termina() {
  abierto = false;
  tela.reset();
  sombra.reset();
}

void Paracaidas::Serializa(FlujoMemoria& flujo) {
  flujo.Campo(abierto);
  SerializaSprite(flujo, tela);
  SerializaSprite(flujo, sombra);
}
