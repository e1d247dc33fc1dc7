#include "Medios/EngineGrafico/Animacion/Animacion3d.h"

#include <algorithm>
#include <span>

namespace {

template <class T>
T Muestra(std::span<const Clave<T>> claves, const Momento3d& m) {
  // The last key of a loop is the first one again.
  if (m.bucle && claves.size() > 1) claves = claves.first(claves.size() - 1);
  if (claves.empty()) return {};
  const auto despues = std::upper_bound(claves.begin(), claves.end(), m.frame,
                                        [](float frame, const Clave<T>& c) { return frame < c.frame; });
  const bool antesDeTodas = despues == claves.begin(), trasTodas = despues == claves.end();
  const Clave<T>&a = antesDeTodas ? claves.back() : despues[-1], &b = trasTodas ? claves.front() : *despues;
  if (!m.bucle && antesDeTodas) return b.valor;
  if (!m.bucle && trasTodas) return a.valor;

  const float desde = a.frame - (antesDeTodas ? m.largo : 0), hasta = b.frame + (trasTodas ? m.largo : 0);
  if (!(hasta > desde)) return a.valor;
  return Interpola(a.valor, b.valor, (m.frame - desde) / (hasta - desde));
}

}  // namespace

Cuaternion TablaCanales3d::GetRotacion(int parte, const Momento3d& m) const {
  const CanalAnimacion3d* canal = dePartes[static_cast<size_t>(parte)];
  return canal ? Muestra<Cuaternion>(canal->rotaciones, m) : Cuaternion{};
}

Vector3 TablaCanales3d::GetPosicion(int parte, const Momento3d& m) const {
  const CanalAnimacion3d* canal = dePartes[static_cast<size_t>(parte)];
  return canal ? Muestra<Vector3>(canal->posiciones, m) : Vector3{};
}

int TablaAnimaciones3d::BuscaIndice(std::string_view nombre) const {
  const auto a =
      std::ranges::find_if(animaciones, [&](const Animacion3d& x) { return IgualSinCaja(x.nombre, nombre); });
  return a == animaciones.end() ? -1 : static_cast<int>(a - animaciones.begin());
}

bool TablaAnimaciones3d::PonSiguiente(int indice, int siguiente) {
  if (!Vale(indice) || !Vale(siguiente)) return false;
  animaciones[static_cast<size_t>(indice)].siguiente = siguiente;
  return true;
}

bool TablaAnimaciones3d::PonBucle(int indice, bool si) {
  if (!Vale(indice)) return false;
  animaciones[static_cast<size_t>(indice)].bucle = si;
  return true;
}
