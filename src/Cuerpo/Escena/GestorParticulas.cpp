#include "Cuerpo/Escena/GestorParticulas.h"

#include "Base/utils/Informe.h"
#include "Cuerpo/Animadores/Listas.h"
#include "Mundo/Mundo.h"
#include "Mundo/Suelo/Geometria.h"

namespace {

bool TienePunto(const ElementoNotacion& e, std::string_view clave) {
  return ElementosDe(e, clave).size() == 3;
}

}  // namespace

void GestorParticulas::Lee(const ElementoNotacion* lista) {
  for (const ElementoNotacion* e : ElementosDe(lista)) {
    if (LeeEfecto(*e)) continue;
    Informa(Gravedad::Error,
            "PARTICULAS is left out: each entry needs ESC, POSVOL and MANGUERAS with their POS");
    return efectos.clear();
  }
}

bool GestorParticulas::LeeEfecto(const ElementoNotacion& e) {
  const int escenario = mundo->IndiceEscenario(e.GetCadena("ESC"));
  const auto mangueras = ElementosDe(e, "MANGUERAS");
  if (escenario < 0 || !TienePunto(e, "POSVOL") || mangueras.empty()) return false;
  const Angulo rumbo = e.GetAngulo("ANGVOL");
  EfectoParticulas& efecto = efectos.emplace_back(escenario, mangueras.size(), 300.0f, 5.0f, true);
  efecto.Coloca(e.GetVector3("POSVOL"), rumbo);
  for (size_t i = 0; const ElementoNotacion* m : mangueras) {
    if (!TienePunto(*m, "POS")) return false;
    const Punto2 v = geometria::Direccion(rumbo + m->GetAngulo("ANGREL")) * m->GetReal("VEL", 1);
    const TipoEmisor tipo = TipoEmisorPorNombre(m->GetCadena("TIPO", "CHAPOTEO_ESTELA_EMBARCACION"));
    efecto.PonEmisor(i++, {tipo, m->GetVector3("POS"), {v.x, v.y, 0}});
  }
  return true;
}

void GestorParticulas::Actualiza() {
  for (EfectoParticulas& efecto : efectos) efecto.Actualiza();
}
