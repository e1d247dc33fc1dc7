#include "Mundo/Ordenes/ControlPersonajes.h"

#include <algorithm>

#include "Base/utils/Tipos.h"
#include "Mundo/Bicho/Bicho.h"

ControlPersonajes* controlPersonajes = nullptr;

// Past the end for anybody else.
static size_t Indice(std::string_view personaje) {
  const auto& todos = ControlPersonajes::kPersonajes;
  const auto cual = std::ranges::find_if(todos, [&](auto nombre) { return IgualSinCaja(nombre, personaje); });
  return static_cast<size_t>(cual - todos.begin());
}

void ControlPersonajes::EmpiezaCooperativa(const Duenos& acordados) {
  porPersonaje = true;
  versus = bandoUno = false;
  bando = 0;
  duenos = acordados;
}

void ControlPersonajes::EmpiezaVersus(int32_t suBando, int32_t variante) {
  porPersonaje = versus = true;
  bando = suBando;
  bandoUno = suBando == 1 && variante == 0;
}

void ControlPersonajes::Limpia() { enRed = porPersonaje = versus = bandoUno = false; }

bool ControlPersonajes::PuedeControlar(int32_t jugador, std::string_view personaje) const {
  const size_t i = Indice(personaje);
  return !porPersonaje || versus || i == duenos.size() || duenos[i] == jugador;
}

bool ControlPersonajes::EsMio(const Bicho& personaje) const {
  return versus ? static_cast<int32_t>(personaje.GetBandoInicial()) == bando
                : PuedoControlar(personaje.token);
}

int32_t ControlPersonajes::GetDueno(std::string_view personaje) const {
  const size_t i = Indice(personaje);
  return i < duenos.size() ? duenos[i] : kNadie;
}

void ControlPersonajes::PonDueno(std::string_view personaje, int32_t jugador) {
  if (const size_t i = Indice(personaje); i < duenos.size()) duenos[i] = jugador;
}
