#include "Medios/EngineGrafico/GELuz.h"

#include "Base/utils/Distancia.h"
#include "Base/utils/Matematica.h"
#include "Medios/EngineGrafico/GEFondo3D.h"
#include "Medios/EngineGrafico/GEItemDibujo.h"
#include "Medios/EngineGrafico/GEObjetoConoLuz.h"

GELuz::GELuz(GEFondo3D& f, const Vector3& desde, const Vector3& hasta, float ancho)
    : fondo(f),
      item(f.CreaItem(kCapaLuces)),
      cono(new GEObjetoConoLuz),
      origen(desde),
      destino(hasta),
      semiancho(ancho) {
  item.PonParte(0, std::unique_ptr<GEObjeto3D>(cono));
  Actualiza();
}

GELuz::~GELuz() { fondo.DestruyeItem(item); }

float GELuz::FactorLongitud(const Vector3& origen, const Vector3& destino) {
  return (1 - (origen.z - destino.z) / (Distancia(origen, destino) + 1)) * 4;
}

void GELuz::PonOrigen(const Vector3& p) {
  origen = p;
  Actualiza();
}

void GELuz::PonDestino(const Vector3& p) {
  destino = p;
  Actualiza();
}

void GELuz::PonSemiancho(float w) {
  semiancho = w;
  Actualiza();
}

void GELuz::PonEncendida(bool si) { cono->encendido = si; }
bool GELuz::EstaEncendida() const { return cono->encendido; }

void GELuz::Actualiza() {
  const float w = semiancho, largo = FactorLongitud(origen, destino);
  item.Coloca(destino);
  item.angulo = mates::AnguloDe(destino.x - origen.x, destino.y - origen.y);
  item.plano.PonPuntos({{-w, -w}, {w * (1 + largo), -w}, {w * (1 + largo), w}, {-w, w}});
  item.plano.PonAltura(2);
  cono->semiancho = w;
  cono->largo = largo;
}
