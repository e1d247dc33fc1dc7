#include "Cuerpo/Ruidos/PresenciaRuidos.h"

#include "Cuerpo/Ruidos/EventoRuido.h"
#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Mundo.h"

void PresenciaRuidos::Actualiza(std::span<const std::unique_ptr<EventoRuido>> vivos) {
  presencia.assign(static_cast<size_t>(mundo->NumeroEscenarios()), false);
  enTodos = false;
  for (const auto& ruido : vivos) {
    enTodos |= ruido->EsGlobal();
    if (const auto i = static_cast<size_t>(ruido->GetEscenario()); i < presencia.size()) presencia[i] = true;
  }
}

bool PresenciaRuidos::HayRuido(int escenario) const {
  const auto i = static_cast<size_t>(escenario);
  return i < presencia.size() && (enTodos || presencia[i]);
}

bool PresenciaRuidos::Consulta(Bicho& bicho, Bicho** oyente) const {
  Bicho* quien = bicho.GetSector()       ? &bicho
                 : bicho.GetTransporte() ? bicho.GetTransporte()
                                         : bicho.GetPortador();
  if (!quien) return false;
  if (oyente) *oyente = quien;
  return quien->GetSector() && quien->oido && HayRuido(quien->GetEscenario());
}
