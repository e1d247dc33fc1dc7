#include "Cuerpo/Animadores/SpriteEscena.h"

#include <cmath>

#include "Base/utils/ElementoNotacion.h"
#include "Base/utils/FlujoMemoria.h"
#include "Base/utils/Informe.h"
#include "Base/utils/Matematica.h"
#include "Cuerpo/Animadores/RecursosAnimacion.h"
#include "Medios/EngineGrafico/GEObjetoSprite.h"
#include "Mundo/Mundo.h"

namespace {

constexpr size_t kParteFigura = 0, kParteSiluetaSprite = 1, kParteIconoSprite = 2;

}  // namespace

SpriteEscena::SpriteEscena() : silueta(*item, kParteSiluetaSprite, kParteFigura) {
  auto parte = std::make_unique<GEObjetoSprite>();
  figura = parte.get();
  item->PonParte(kParteFigura, std::move(parte));
}

bool SpriteEscena::Lee(int32_t escenario, const ElementoNotacion& definicion) {
  const std::string fichero = definicion.GetCadena("ANI");
  if (item.LeeVolumen(definicion.GetHijo("VOL"))) return Crea(escenario, fichero);
  Informa(Gravedad::Error, "the sprite %s needs a Cilindro or a convex Poligono as VOL", fichero.c_str());
  return false;
}

bool SpriteEscena::CreaRectangulo(int32_t escenario, float radio, float altura, std::string_view fichero,
                                  ModoMezcla modo) {
  item->plano.PonCilindro(radio, altura);
  if (!Crea(escenario, fichero)) return false;
  figura->modoDibujo = modo;
  return true;
}

bool SpriteEscena::CreaPoligono(int32_t escenario, std::span<const Punto2> contorno, float altura,
                                std::string_view fichero, ModoMezcla modo) {
  item->plano.PonPuntos({contorno.begin(), contorno.end()});
  item->plano.PonAltura(altura);
  if (!Crea(escenario, fichero)) return false;
  figura->modoDibujo = modo;
  return true;
}

bool SpriteEscena::Crea(int32_t escenario, std::string_view fichero) {
  animacion = mundo->Animaciones().sprites.Busca(fichero);
  if (!animacion) return false;
  item.PonCapa(animacion->modoDibujo & Animacion2D::kAlFondo ? kCapaFondo : kCapaComun);
  item.PonEscenario(escenario);
  figura->modoDibujo = animacion->modoDibujo & ~Animacion2D::kAlFondo;
  Muestra();
  return true;
}

const SecuenciaSprite& SpriteEscena::Secuencia() const { return animacion->secuencias[secuencia]; }

int SpriteEscena::NumeroFotogramas() const { return Secuencia().NumFotogramas(); }

bool SpriteEscena::SecuenciaCicla() const { return Secuencia().ciclica; }

void SpriteEscena::Muestra() {
  if (const auto* fotograma = Secuencia().GetFotograma(mates::AEntero(actual)))
    figura->PonDirecciones(*fotograma);
  figura->filaResaltado = animacion->conAmbiente;
}

bool SpriteEscena::PonSecuencia(std::string_view nombre, float fotograma) {
  for (uint32_t i = 0; i < animacion->secuencias.size(); ++i) {
    const std::string_view suyo = animacion->secuencias[i].nombre;
    if (suyo.size() < 2 || suyo.substr(2) != nombre) continue;
    secuencia = i;
    PonFotograma(fotograma);
    return true;
  }
  return false;
}

void SpriteEscena::PonFotograma(float fotograma) {
  if (fotograma >= 0 && fotograma < static_cast<float>(NumeroFotogramas())) actual = fotograma;
  Muestra();
}

// The last frame only marks the end: in a loop it is the first one again.
bool SpriteEscena::Avanza(float paso) {
  const auto ultimo = static_cast<float>(NumeroFotogramas() - 1);
  if (ultimo < 1) return false;
  const float siguiente = actual + (paso != 0 ? paso : animacion->velAvance);
  if (siguiente >= ultimo && !SecuenciaCicla()) return true;
  PonFotograma(std::fmod(siguiente, ultimo));
  return false;
}

void SpriteEscena::PonPosicion(const Vector3& donde, int32_t escenario) {
  item->Coloca(donde);
  if (escenario != -1) item.PonEscenario(escenario);
}

void SpriteEscena::PonPosicionYAngulo(const Vector3& donde, Angulo a) {
  if (posicionFija) return;
  PonPosicion(donde);
  PonAngulo(a);
}

void SpriteEscena::PonEscala(float escala) { figura->escala = escala; }

void SpriteEscena::PonIconoExpresion(IconoExpresion cual) {
  PonIcono(*item, kParteIconoSprite, mundo->Animaciones().iconos.GetSpriteActual(cual),
           {0, 0, animacion->alturaPegotes});
}

void SpriteEscena::PonSoloSilueta() { figura->soloFigura = true; }

void SpriteEscena::Serializa(FlujoMemoria& flujo) {
  constexpr float kEscalaMaxima = 64;
  std::string fichero = animacion ? animacion->nombre : "";
  flujo.Cadena(fichero);
  flujo.Campos(secuencia, actual, posicionFija, figura->modoDibujo, figura->escala, figura->soloFigura);
  item.Serializa(flujo);
  if (flujo.Guarda() || flujo.Fallo()) return;
  animacion = mundo->Animaciones().sprites.Busca(fichero);
  if (!animacion || secuencia >= animacion->secuencias.size())
    return flujo.Falla("its sequence of " + fichero + " can't be read");
  if (!(figura->escala >= 0 && figura->escala <= kEscalaMaxima))
    return flujo.Falla("is of an impossible size");
  Muestra();
}

void SerializaSprite(FlujoMemoria& flujo, std::unique_ptr<SpriteEscena>& sprite) {
  bool hay = sprite != nullptr;
  flujo.Campo(hay);
  if (!flujo.Guarda()) sprite = hay ? std::make_unique<SpriteEscena>() : nullptr;
  if (hay) sprite->Serializa(flujo);
}
