#include "Mundo/Suelo/RejillaEscenario.h"

#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Suelo/FormaSimple.h"

void RejillaEscenario::Vacia() {
  for (const uint32_t i : tocados) {
    sitios[i].bichos.clear();
    sitios[i].hayAliados = false;
  }
  tocados.clear();
  hayAliados = false;
}

void RejillaEscenario::InsertaBicho(Bicho& bicho) {
  const Celda celda = cuadricula.GetCelda(EnPlanta(bicho.GetPosicion()));
  if (!cuadricula.Tiene(celda)) return;
  const size_t i = cuadricula.Indice(celda);
  SitioCelda& sitio = sitios[i];
  if (sitio.bichos.empty()) tocados.push_back(static_cast<uint32_t>(i));
  if (bicho.GetBando() == Bando::Aliado) sitio.hayAliados = hayAliados = true;
  sitio.bichos.push_back(&bicho);
  if (bicho.forma) radioMayor = std::max(radioMayor, bicho.forma->RadioEnvolvente());
}

void RejillaEscenario::Registra(Bicho& bicho, Celda celda, Lista lista) {
  SitioCelda& sitio = sitios[cuadricula.Indice(celda)];
  if (!sitio.HayCosas()) conCosas.push_back(static_cast<uint32_t>(cuadricula.Indice(celda)));
  (sitio.*lista).push_back(&bicho);
  radioMayor = std::max(radioMayor, bicho.forma->RadioEnvolvente());
}

void RejillaEscenario::RegistraPorRadio(Bicho& bicho) {
  if (!bicho.forma) return;
  cuadricula.CadaCelda(Limites::Alrededor(EnPlanta(bicho.GetPosicion()), bicho.forma->RadioEnvolvente()),
                       [&](Celda celda) { Registra(bicho, celda, &SitioCelda::porRadio); });
}

void RejillaEscenario::RegistraEnCelda(Bicho& bicho) {
  const Celda celda = cuadricula.GetCelda(EnPlanta(bicho.GetPosicion()));
  if (bicho.forma && cuadricula.Tiene(celda)) Registra(bicho, celda, &SitioCelda::enCelda);
}

void RejillaEscenario::Quita(Bicho& bicho, Lista lista) {
  for (const uint32_t i : conCosas) std::erase(sitios[i].*lista, &bicho);
  std::erase_if(conCosas, [this](uint32_t i) { return !sitios[i].HayCosas(); });
}

void RejillaEscenario::QuitaPorRadio(Bicho& bicho) { Quita(bicho, &SitioCelda::porRadio); }
void RejillaEscenario::QuitaDeCelda(Bicho& bicho) { Quita(bicho, &SitioCelda::enCelda); }

void RejillaEscenario::Olvida(Bicho& bicho) {
  for (const uint32_t i : tocados) std::erase(sitios[i].bichos, &bicho);
  QuitaPorRadio(bicho);
  QuitaDeCelda(bicho);
}
