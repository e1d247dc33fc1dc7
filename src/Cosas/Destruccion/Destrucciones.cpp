#include "Cosas/Destruccion/Destrucciones.h"

#include <algorithm>

#include "Base/utils/SerializaPartes.h"
#include "Cuerpo/Animadores/Listas.h"
#include "Mundo/SeccionMundo.h"

namespace {

template <class Lista>
void LeeCada(SeccionMundo& s, Origen origen, std::string_view clave, Lista& lista) {
  s.Lee(origen, clave, [&](const ElementoNotacion& e) {
    return std::ranges::all_of(ElementosDe(&e),
                               [&](const auto* uno) { return lista.emplace_back().Lee(*uno); });
  });
}

template <class Gestor>
void LeeGestor(SeccionMundo& s, std::string_view clave, Gestor& gestor) {
  s.Lee(Origen::Mision, clave, [&](const ElementoNotacion& e) {
    gestor.Lee(e);
    return true;
  });
}

}  // namespace

void Destrucciones::Lee(SeccionMundo& s) {
  LeeCada(s, Origen::Mision, "DETECTORES_EXPLOSION", detectores);
  LeeCada(s, Origen::BaseOMision, "FAROLAS", farolas);
  LeeGestor(s, "DESTROZOS_LOGICOS", logicos);
  LeeGestor(s, "DESTROZOS_GRAFICOS", graficos);
  LeeGestor(s, "LINEAS_PAREDES_ROMPIBLES", paredes);
  LeeGestor(s, "SCRIPTS_EVENTOS_DESTRUCCION", scripts);
}

void Destrucciones::Serializa(FlujoMemoria& flujo) {
  flujo.Elemento("destructions");
  SerializaCada(flujo, detectores);
  SerializaCada(flujo, farolas);
  logicos.Serializa(flujo);
  graficos.Serializa(flujo);
  paredes.Serializa(flujo);
  scripts.Serializa(flujo);
}

void Destrucciones::Actualiza() {
  scripts.Actualiza();
  logicos.Actualiza();
  paredes.Actualiza();
}

void Destrucciones::Sufre(const OndaExpansiva& onda) {
  for (Farola& farola : farolas) farola.Sufre(onda);
  std::erase_if(detectores, [&](const DetectorExplosion& d) { return d.ReaccionaAExplosion(onda); });
  paredes.AplicaExplosion(onda);
}

void Destrucciones::AtropellaFarolas(const Bicho& vehiculo) {
  for (Farola& farola : farolas) farola.Sufre(vehiculo);
}
