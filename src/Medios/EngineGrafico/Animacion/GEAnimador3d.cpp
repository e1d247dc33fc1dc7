#include "Medios/EngineGrafico/Animacion/GEAnimador3d.h"

#include <algorithm>
#include <cmath>

#include "Base/utils/FlujoMemoria.h"

void PistaAnimacion3d::Pon(const TablaAnimaciones3d& tabla, int nueva, float inicio, bool adelante) {
  indice = nueva;
  atras = !adelante;
  const Animacion3d* a = tabla.Get(indice);
  frame = inicio != -1 ? inicio : a && atras ? static_cast<float>(a->frames - 1) : 0;
}

void PistaAnimacion3d::PonFrame(const TablaAnimaciones3d& tabla, float nuevo) {
  frame = 0;
  if (!std::isfinite(nuevo)) return;
  // Each round hands over to another animation or ends; the count only matters for nonsense.
  for (int rondas = 0; rondas < 1000; ++rondas) {
    const Animacion3d* a = tabla.Get(indice);
    if (!a || a->frames == 0) return;
    const float n = static_cast<float>(a->frames);
    if (nuevo > -1 && nuevo < n) {
      frame = nuevo;
      return;
    }
    if (nuevo >= n && a->siguiente >= 0) {
      indice = a->siguiente;
      nuevo -= n;
    } else if (a->bucle) {
      nuevo = std::fmod(nuevo, n);
      if (nuevo <= -1) nuevo += n;
    } else if (a->rebota) {
      atras = nuevo >= n;
      nuevo = atras ? n - 1 - std::fmod(nuevo, n) : -nuevo;
    } else {
      nuevo = nuevo < 0 ? 0 : n - 1;
    }
  }
}

void GEAnimador3d::AsignaDatos(std::shared_ptr<GEDatosAnimacion3d> d) {
  datos = std::move(d);
  parametros = {};
  pistas = {};
  if (datos->animaciones.Numero() > 0) pistas[0].indice = 0;
  QuitaPista2();
}

void GEAnimador3d::QuitaPista2() {
  modo = Modo::Una;
  parametros.peso = 0;
  Refresca();
}

void GEAnimador3d::Refresca() {
  for (size_t i = 0; i < 2; ++i) {
    const Animacion3d* a = i == 0 || modo != Modo::Una ? datos->animaciones.Get(pistas[i].indice) : nullptr;
    parametros.pistas[i] = {};
    if (a) parametros.pistas[i] = {&a->canales, {pistas[i].frame, static_cast<float>(a->frames), a->bucle}};
  }
}

bool GEAnimador3d::PonAnimacion(int indice, float inicio, bool adelante) {
  if (!datos->animaciones.Get(indice)) return false;
  pistas[0].Pon(datos->animaciones, indice, inicio, adelante);
  QuitaPista2();
  return true;
}

bool GEAnimador3d::PonAnimacionPorNombre(std::string_view nombre, float inicio, bool adelante) {
  return PonAnimacion(std::max(datos->animaciones.BuscaIndice(nombre), 0), inicio, adelante);
}

bool GEAnimador3d::PonTransicion(int indice, int cuantos, Fundido como, float inicio, bool adelante) {
  const Animacion3d *nueva = datos->animaciones.Get(indice), *vieja = Animacion();
  if (!nueva) QuitaPista2();
  if (!nueva || !vieja || cuantos <= 0) return PonAnimacion(indice, inicio, adelante);
  pistas[1] = pistas[0];
  if (como == Fundido::EnFase && vieja->frames > 0)
    inicio = pistas[1].frame / static_cast<float>(vieja->frames) * static_cast<float>(nueva->frames);
  pistas[0].Pon(datos->animaciones, indice, inicio, adelante);
  modo = Modo::Transicion;
  fundido = como;
  pasos = cuantos;
  paso = 0;
  parametros.peso = 0;
  Refresca();
  return true;
}

bool GEAnimador3d::PonDosAnimacionesDesde(int una, int otra, float peso, float inicioUna, float inicioOtra,
                                          bool adelante) {
  if (!datos->animaciones.Get(una) || !datos->animaciones.Get(otra)) {
    QuitaPista2();
    return false;
  }
  pistas[0].Pon(datos->animaciones, una, inicioUna, adelante);
  pistas[1].Pon(datos->animaciones, otra, inicioOtra, adelante);
  modo = Modo::Mezcla;
  PonPeso(peso);
  Refresca();
  return true;
}

void GEAnimador3d::PonFrame(float frame) {
  pistas[0].PonFrame(datos->animaciones, frame);
  Refresca();
}

void GEAnimador3d::PonPosicionRelativa(float x) {
  for (size_t i = 0; i < 2; ++i) {
    const bool juntas = modo == Modo::Mezcla || (modo == Modo::Transicion && fundido == Fundido::EnFase);
    const Animacion3d* a = datos->animaciones.Get(pistas[i].indice);
    if (a && (i == 0 || juntas))
      pistas[i].PonFrame(datos->animaciones, static_cast<float>(a->frames - 1) * x);
  }
  Refresca();
}

float GEAnimador3d::GetPosicionRelativa() const {
  return Frames() > 1 ? pistas[0].frame / (Frames() - 1) : 0;
}

void GEAnimador3d::Avanza(float frames) {
  pistas[0].Avanza(datos->animaciones, frames);
  if (modo != Modo::Una && !(modo == Modo::Transicion && fundido == Fundido::Quieta))
    pistas[1].Avanza(datos->animaciones, frames);
  Refresca();
}

void GEAnimador3d::AvanzaFundido() {
  if (modo != Modo::Transicion) return;
  if (++paso >= pasos)
    QuitaPista2();
  else
    parametros.peso = static_cast<float>(paso - 1) / static_cast<float>(pasos);
}

void GEAnimador3d::Serializa(FlujoMemoria& flujo) {
  for (PistaAnimacion3d& pista : pistas) {
    flujo.Campos(pista.indice, pista.frame, pista.atras);
    if (!std::isfinite(pista.frame)) flujo.Falla("stands at a frame that is no number");
  }
  flujo.Campos(modo, fundido, pasos, paso, parametros.peso);
  if (paso < 0 || (paso > 0 && paso > pasos)) flujo.Falla("is beyond the end of a cross-fade");
  if (!flujo.Guarda()) Refresca();
}

bool GEAnimador3d::PosaAnimacion(int indice, float frame, bool bucle, PosePartes3d& pose, uint64_t mascara,
                                 const ModificadorPose* modificador, float frames) const {
  const Animacion3d* a = datos->animaciones.Get(indice);
  if (!a) return false;
  ParametrosDibujo3d p;
  p.pistas[0] = {&a->canales, {frame, frames > 0 ? frames : static_cast<float>(a->frames), bucle}};
  p.mascara = mascara;
  return datos->modelo.Posa(p, pose, modificador);
}
