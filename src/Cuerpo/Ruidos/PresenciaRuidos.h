// In which scenarios there is anything to be heard in this tick: whoever is elsewhere needn't listen.
#pragma once

#include <memory>
#include <span>
#include <vector>

class Bicho;
struct EventoRuido;

class PresenciaRuidos {
 public:
  void Actualiza(std::span<const std::unique_ptr<EventoRuido>> vivos);

  bool HayRuido(int escenario) const;
  // Whether it is worth the creature's while to go through the noises. One that is carried or rides hears
  // where its bearer is, who is then given as oyente.
  bool Consulta(Bicho& bicho, Bicho** oyente = nullptr) const;

 private:
  std::vector<bool> presencia;  // by scenario
  bool enTodos = false;
};
