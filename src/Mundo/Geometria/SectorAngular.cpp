#include "Mundo/Geometria/SectorAngular.h"

#include "Base/utils/FlujoMemoria.h"
#include "Mundo/Suelo/Geometria.h"

bool SectorAngular::DefinePorPuntos(Punto2 o, Punto2 enSegunda, Punto2 enPrimera) {
  return DefinePorDirecciones(o, enPrimera - o, enSegunda - o);
}

bool SectorAngular::DefinePorDirecciones(Punto2 o, Punto2 a, Punto2 b) {
  origen = o;
  primera = a;
  segunda = b;
  return valido = ProductoCruz(a, b) >= 0;
}

bool SectorAngular::DefinePorAngulos(Punto2 o, Angulo a, Angulo b) {
  return DefinePorDirecciones(o, geometria::Direccion(a), geometria::Direccion(b));
}

SectorAngular::Clase SectorAngular::ClaseVector(Punto2 v) const {
  const bool trasPrimera = ProductoCruz(primera, v) >= 0, antesDeSegunda = ProductoCruz(v, segunda) >= 0;
  if (!trasPrimera) return antesDeSegunda ? kAntesDePrimera : kOpuesta;
  // Without width, the two sides meet behind the origin as well.
  if (antesDeSegunda && ProductoEscalar(primera, v) < 0 && ProductoEscalar(segunda, v) < 0 &&
      ProductoCruz(primera, segunda) == 0)
    return kOpuesta;
  return antesDeSegunda ? kDentro : kTrasSegunda;
}

SectorAngular::Clase SectorAngular::ClaseAngulo(Angulo a) const {
  return ClaseVector(geometria::Direccion(a));
}

SectorAngular::Solape SectorAngular::Relacion(const SectorAngular& otro, SectorAngular* comun) const {
  const Clase empieza = ClaseVector(otro.primera), acaba = ClaseVector(otro.segunda);
  if (empieza == kTrasSegunda) return kOtroTrasSegunda;
  if (acaba == kAntesDePrimera) return kOtroAntesDePrimera;
  if (empieza == kOpuesta && acaba == kOpuesta) return kDetras;
  if (comun)
    comun->DefinePorDirecciones(origen, empieza == kDentro ? otro.primera : primera,
                                acaba == kDentro ? otro.segunda : segunda);
  if (empieza == kDentro) return acaba == kDentro ? kOtroDentro : kOtroSigue;
  return acaba == kDentro ? kOtroPrecede : kDentroDeOtro;
}

Punto2 SectorAngular::AjustaVector(Punto2 v) const {
  if (ClaseVector(v) == kDentro) return v;
  const Angulo a = geometria::Rumbo(v);
  return geometria::Separacion(a, geometria::Rumbo(primera)) <
                 geometria::Separacion(a, geometria::Rumbo(segunda))
             ? primera
             : segunda;
}

void ArcoAngular::Define(Angulo hasta, Angulo desde) {
  ancho = !cuna.DefinePorAngulos({}, desde, hasta);
  if (ancho) cuna.DefinePorAngulos({}, hasta, desde);
}

void ArcoAngular::Serializa(FlujoMemoria& flujo) {
  flujo.Campos(cuna.valido, cuna.primera, cuna.segunda, ancho);
}
