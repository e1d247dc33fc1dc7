#include "Medios/EngineGrafico/GEModelo3d.h"

#include <algorithm>

int GEModelo3d::BuscaMaterial(std::string_view nombre) const {
  for (const NombreMaterial& m : nombresMateriales)
    if (IgualSinCaja(m.nombre, nombre)) return m.indice;
  return materiales ? materiales->Busca(nombre) : -1;
}

void ModificadorPose::ColocaParte(int, PoseParte& pose, const PoseParte* padre, const ParteMalla& malla,
                                  const ParteMalla* mallaPadre) const {
  pose.rotacion = padre ? pose.rotacionLocal * padre->rotacion : pose.rotacionLocal;
  pose.matriz = Matriz3(pose.rotacion);
  pose.posicion = malla.pivote + pose.traslacion;
  if (padre) pose.posicion = padre->posicion + padre->matriz * (pose.posicion - mallaPadre->pivote);
}

namespace {

struct SinModificador : ModificadorPose {
  bool QuiereParte(int) const override { return true; }
};

uint64_t PartesVisibles(const GEMalla3d& malla, uint64_t mascara, int fila) {
  const size_t n = malla.partes.size();
  if (n < 64) mascara &= (uint64_t{1} << n) - 1;
  if (fila >= 0)
    for (size_t i = 0; i < n; ++i)
      if (malla.filas[static_cast<size_t>(fila)].deParte[i].Vacio()) mascara &= ~(uint64_t{1} << i);
  for (size_t i = n; i-- > 0;)
    if (mascara >> i & 1 && malla.partes[i].padre >= 0) mascara |= uint64_t{1} << malla.partes[i].padre;
  return mascara;
}

}  // namespace

bool GEModelo3d::Posa(const ParametrosDibujo3d& p, PosePartes3d& pose, const ModificadorPose* modificador,
                      int fila, const Vector3& desplazamientoRaiz) const {
  if (malla.partes.empty() || fila >= static_cast<int>(malla.filas.size())) return false;
  pose.partes.resize(malla.partes.size());
  pose.visibles = PartesVisibles(malla, p.mascara, fila);
  pose.escala = p.escala;
  const SinModificador nadie;
  const auto& [a, b] = p.pistas;
  for (size_t i = 0; i < pose.partes.size(); ++i) {
    PoseParte& parte = pose.partes[i];
    const ParteMalla& hueso = malla.partes[i];
    const int numero = static_cast<int>(i);
    parte = {};
    if (!pose.Visible(i)) {
      parte.posicion = hueso.pivote;
      continue;
    }
    if (a.canales) {
      parte.rotacionLocal = a.canales->GetRotacion(numero, a.momento);
      parte.traslacion = a.canales->GetPosicion(numero, a.momento);
    }
    if (a.canales && b.canales) {
      parte.rotacionLocal = Interpola(b.canales->GetRotacion(numero, b.momento), parte.rotacionLocal, p.peso);
      parte.traslacion = Interpola(b.canales->GetPosicion(numero, b.momento), parte.traslacion, p.peso);
    }
    const bool raiz = hueso.padre < 0;
    if (raiz) parte.traslacion = parte.traslacion - desplazamientoRaiz;
    const ModificadorPose& quien = modificador && modificador->QuiereParte(numero) ? *modificador : nadie;
    const size_t padre = raiz ? 0 : static_cast<size_t>(hueso.padre);
    quien.ColocaParte(numero, parte, raiz ? nullptr : &pose.partes[padre], hueso,
                      raiz ? nullptr : &malla.partes[padre]);
  }
  if (p.escala != 1)
    for (size_t i = 0; i < pose.partes.size(); ++i)
      if (pose.Visible(i)) pose.partes[i].posicion = pose.partes[i].posicion * p.escala;
  return true;
}
