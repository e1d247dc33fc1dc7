#include "Cuerpo/Sentidos/RepartoReacciones.h"

#include <algorithm>
#include <utility>

#include "Base/utils/FlujoMemoria.h"
#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Bicho/Referencias.h"
#include "Mundo/Suelo/Sector.h"

namespace {

bool Coinciden(const ClaveReaccion& a, const ClaveReaccion& b) {
  const bool conObjetivo = a.tipo == 1 || a.tipo == 2;
  return a.tick == b.tick && a.tipo == b.tipo &&
         (!conObjetivo || a.objetivo.GetBicho() == b.objetivo.GetBicho());
}

float DistanciaCuadrada(const PosicionMundo& a, const PosicionMundo& b) {
  constexpr float kEnOtraParte = 1e8f;
  return a.sector && b.sector && a.sector->escenario == b.sector->escenario
             ? LongitudCuadrada(a.punto - b.punto)
             : kEnOtraParte;
}

}  // namespace

bool RepartoReacciones::TurnoReaccion::Libre() const {
  return std::ranges::none_of(participantes, [](const ParticipanteReaccion& p) -> bool { return p.soldado; });
}

void RepartoReacciones::TurnoReaccion::Reparte() {
  std::vector<std::pair<float, size_t>> cola;
  for (size_t i = 0; i < participantes.size(); ++i)
    if (const Bicho* soldado = participantes[i].soldado)
      cola.emplace_back(DistanciaCuadrada(soldado->GetLugar(), clave.lugar), i);
  // These very exchanges decide between two who are equally near; a library's sort would choose otherwise.
  // The order of those who don't go is nobody's concern.
  const auto reaccionan = cola.begin() + std::clamp<ptrdiff_t>(cupo, 0, std::ssize(cola));
  for (auto puesto = cola.begin(); puesto != reaccionan; ++puesto)
    for (auto otro = puesto + 1; otro != cola.end(); ++otro)
      if (otro->first < puesto->first) std::iter_swap(puesto, otro);
  for (int32_t puesto = 0; const auto& [distancia, i] : cola)
    participantes[i].veredicto = puesto++ < cupo ? Veredicto::Reacciona : Veredicto::Cede;
}

RepartoReacciones::Plaza RepartoReacciones::Registra(Bicho& soldado, const ClaveReaccion& clave,
                                                     int32_t cuantos) {
  auto turno =
      std::ranges::find_if(turnos, [&](const auto& t) { return !t.Libre() && Coinciden(t.clave, clave); });
  if (turno == turnos.end()) {
    turno = std::ranges::find_if(turnos, &TurnoReaccion::Libre);
    if (turno == turnos.end()) turno = turnos.emplace(turno);
    *turno = {clave, cuantos, {}};
  }
  auto& lista = turno->participantes;
  auto entrada = std::ranges::find_if(lista, [](const ParticipanteReaccion& p) { return !p.soldado; });
  if (entrada == lista.end()) entrada = lista.emplace(entrada);
  *entrada = {&soldado};
  return {static_cast<int32_t>(turno - turnos.begin()), static_cast<int32_t>(entrada - lista.begin())};
}

bool RepartoReacciones::Ocupada(Plaza p) const {
  return static_cast<size_t>(p.turno) < turnos.size() &&
         static_cast<size_t>(p.entrada) < turnos[p.turno].participantes.size() &&
         turnos[p.turno].participantes[p.entrada].soldado;
}

Veredicto RepartoReacciones::Consulta(Plaza p) const {
  return Ocupada(p) ? turnos[p.turno].participantes[p.entrada].veredicto : Veredicto::Cede;
}

void RepartoReacciones::Baja(Plaza p) {
  if (Ocupada(p)) turnos[p.turno].participantes[p.entrada] = {};
}

void RepartoReacciones::Actualiza() {
  for (TurnoReaccion& turno : turnos) turno.Reparte();
}

void RepartoReacciones::Serializa(FlujoMemoria& flujo) {
  turnos.resize(flujo.Cuenta(turnos.size(), sizeof(Vector3)));
  for (TurnoReaccion& turno : turnos) {
    flujo.Campos(turno.clave.tipo, turno.clave.tick, turno.clave.valor, turno.cupo);
    ::Serializa(flujo, turno.clave.lugar);
    turno.clave.objetivo.Serializa(flujo);
    turno.participantes.resize(flujo.Cuenta(turno.participantes.size(), sizeof(Veredicto)));
    for (ParticipanteReaccion& p : turno.participantes) {
      SerializaRef(flujo, p.soldado);
      flujo.Campo(p.veredicto);
    }
  }
}
