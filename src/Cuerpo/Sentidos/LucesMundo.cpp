#include "Cuerpo/Sentidos/LucesMundo.h"

#include "Base/utils/FlujoMemoria.h"
#include "Cuerpo/Animadores/Animador.h"
#include "Cuerpo/Animadores/SpriteEscena.h"
#include "Cuerpo/Escena/GestorEscenarios.h"
#include "Mundo/Mundo.h"

void InfoLuz::Viste(Animador* animador, SpriteEscena* sprite) const {
  if (sprite) sprite->GetItem().iluminado = iluminado;
  if (!animador) return;
  animador->GetItem().iluminado = iluminado;
  animador->PonParametrosModelo(sombra.angulo, sombra.elongacion);
}

FuenteLuz& LucesMundo::CreaLuz(std::string_view nombre, bool seDibuja) {
  return *luces.emplace_back(std::make_unique<FuenteLuz>(nombre, seDibuja));
}

void LucesMundo::QuitaLuz(const FuenteLuz& luz) {
  std::erase_if(luces, [&luz](const auto& otra) { return otra.get() == &luz; });
}

FuenteLuz* LucesMundo::BuscaLuz(std::string_view nombre) const {
  for (const auto& luz : luces)
    if (luz->GetNombre() == nombre) return luz.get();
  return nullptr;
}

bool LucesMundo::EsNocturno() { return mundo->Graficos().GetModoLuz() == ModoLuz::Noche; }

InfoLuz LucesMundo::ZonaLuz(const Vector3& punto, int escenario) const {
  const ModoLuz mision = mundo->Graficos().GetModoLuz();
  const EscenarioGrafico* grafico = mundo->Graficos().GetEscenarioGrafico(escenario);
  InfoLuz info;
  if (grafico) info.sombra = {grafico->anguloSombra, grafico->elongacionSombra};
  if (mision != ModoLuz::Noche || !grafico || grafico->modoLuz != ModoLuz::Noche) {
    info.iluminado = mision == ModoLuz::Normal || mision == ModoLuz::Noche;
    return info;
  }
  for (const auto& luz : luces) {
    if (luz->GetEscenario() != escenario || !luz->EnPenumbra(punto)) continue;
    info.iluminado = luz->EnZonaIluminada(punto);
    if (info.iluminado || !info.luz) info.luz = luz.get();
    if (info.iluminado) break;
  }
  if (info.luz) info.sombra = info.luz->Sombra(punto, info.sombra);
  return info;
}

void LucesMundo::VaciaListas() {
  for (const auto& luz : luces) luz->VaciaListas();
}

void LucesMundo::Serializa(FlujoMemoria& flujo) {
  luces.resize(flujo.Cuenta(luces.size(), 2 * sizeof(Vector3)));
  for (auto& luz : luces) {
    if (!luz) luz = std::make_unique<FuenteLuz>("", false);
    luz->Serializa(flujo);
  }
}
