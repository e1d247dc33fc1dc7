#include "Cuerpo/Sentidos/VistaCompartida.h"

#include <algorithm>
#include <array>
#include <utility>

#include "Base/utils/Distancia.h"
#include "Base/utils/FlujoMemoria.h"
#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Bicho/DummyBicho.h"
#include "Mundo/Bicho/Marcas.h"
#include "Mundo/Bicho/Referencias.h"
#include "Mundo/Bicho/Vista.h"
#include "Mundo/Geometria/LineasVision.h"
#include "Mundo/Suelo/Sector.h"

namespace {

constexpr float kNoPuede = 9999;

bool Dispara(TipoBicho arma) {
  using enum TipoBicho;
  constexpr std::array kArmas{PISTOLA, RIFLE, RIFLE_FRANCO, BAZOOKA, METRALLETA, ARPON, GRANADA_GRANADERO};
  return std::ranges::count(kArmas, arma) > 0;
}

bool LoTieneVisto(const Bicho* testigo, const ReferenciaPosicionBicho& quien) {
  if (!testigo || !testigo->vista) return false;
  const DummyBicho* dummy = quien.GetContenedor();
  return dummy ? testigo->vista->TieneVisto(*dummy) : testigo->vista->TieneVisto(*quien.GetBicho());
}

auto* Busca(auto& miembros, const Bicho& bicho) {
  const auto miembro = std::ranges::find_if(miembros, [&](const auto& m) { return m.bicho == &bicho; });
  return miembro == miembros.end() ? nullptr : &*miembro;
}

}  // namespace

void VistaCompartida::AnadirMiembro(int32_t grupo, Bicho& bicho, TipoBicho arma, float alcance) {
  if (MiembroVista* miembro = Busca(miembros, bicho); miembro && miembro->grupo == grupo) {
    miembro->arma = arma;
    miembro->alcance = alcance;
    return;
  }
  QuitarMiembro(bicho);
  miembros.push_back({grupo, &bicho, arma, alcance});
}

void VistaCompartida::QuitarMiembro(const Bicho& bicho) {
  std::erase_if(miembros, [&](const MiembroVista& miembro) { return miembro.bicho == &bicho; });
  for (AvistamientoCompartido& visto : avistamientos) std::erase(visto.testigos, &bicho);
}

bool VistaCompartida::CompartirAvistamiento(Bicho& bicho, const ReferenciaPosicionBicho& quien) {
  MiembroVista* miembro = Busca(miembros, bicho);
  if (!miembro) return false;
  auto visto = std::ranges::find_if(avistamientos, [&](const AvistamientoCompartido& a) {
    return a.grupo == miembro->grupo && a.objetivo == quien;
  });
  if (visto == avistamientos.end()) visto = avistamientos.insert(visto, {miembro->grupo, quien});
  if (!std::count(visto->testigos.begin(), visto->testigos.end(), &bicho))
    visto->testigos.emplace_back(&bicho);
  visto->vigente = miembro->haVisto = true;
  miembro->objetivo.Vacia();
  return true;
}

const ReferenciaPosicionBicho* VistaCompartida::ObjetivoCompartido(const Bicho& bicho) const {
  const MiembroVista* miembro = Busca(miembros, bicho);
  return miembro && miembro->objetivo.GetBicho() ? &miembro->objetivo : nullptr;
}

void VistaCompartida::Prepara() {
  std::erase_if(miembros, [](const MiembroVista& miembro) { return !miembro.bicho; });
  for (MiembroVista& miembro : miembros) {
    miembro.haVisto = false;
    for (const AvistamientoCompartido& visto : avistamientos)
      if (!visto.vigente && visto.grupo == miembro.grupo && visto.objetivo == miembro.objetivo)
        miembro.objetivo.Vacia();
  }
  std::erase_if(avistamientos,
                [](const auto& visto) { return !visto.vigente || !visto.objetivo.GetBicho(); });
  for (AvistamientoCompartido& visto : avistamientos) {
    visto.vigente = false;
    visto.objetivo.ActualizaPosicion();
    std::erase_if(visto.testigos,
                  [&](const Bicho* testigo) { return !LoTieneVisto(testigo, visto.objetivo); });
  }
}

void VistaCompartida::Actualizar() {
  for (MiembroVista& miembro : miembros)
    if (miembro.bicho && !miembro.haVisto && !miembro.objetivo.GetBicho() && Dispara(miembro.arma))
      Reparte(miembro);
}

// The target that the fewest others have been given, and of those the nearest.
void VistaCompartida::Reparte(MiembroVista& miembro) {
  const AvistamientoCompartido* elegido = nullptr;
  std::pair<ptrdiff_t, float> mejor;
  for (const AvistamientoCompartido& visto : avistamientos) {
    const float distancia = DistanciaSiPuedeRecibir(visto, miembro);
    if (distancia >= kNoPuede) continue;
    const std::pair este{std::ranges::count_if(miembros,
                                               [&](const MiembroVista& otro) {
                                                 return otro.grupo == visto.grupo &&
                                                        otro.objetivo == visto.objetivo;
                                               }),
                         distancia};
    if (!elegido || este < mejor) elegido = &visto, mejor = este;
  }
  if (elegido) miembro.objetivo = elegido->objetivo;
}

float VistaCompartida::DistanciaSiPuedeRecibir(const AvistamientoCompartido& visto,
                                               const MiembroVista& miembro) {
  const Bicho *blanco = visto.objetivo.GetBicho(), *tirador = miembro.bicho;
  if (visto.grupo != miembro.grupo || !visto.vigente || !blanco ||
      std::count(visto.testigos.begin(), visto.testigos.end(), tirador))
    return kNoPuede;
  const DummyBicho* dummy = visto.objetivo.GetContenedor();
  if (!dummy && (blanco->marcas & kMarcaBlindado) && miembro.arma != TipoBicho::BAZOOKA) return kNoPuede;

  const PosicionMundo& hasta = dummy ? dummy->GetLugar() : blanco->GetLugar();
  const PosicionMundo& desde =
      VentanaDe(*tirador) && tirador->dummy ? tirador->dummy->GetLugar() : tirador->GetLugar();
  if (!desde.sector || !hasta.sector || desde.sector->escenario != hasta.sector->escenario) return kNoPuede;
  const float distancia = Distancia(desde.punto, hasta.punto);
  return distancia < miembro.alcance && LineaDeVisionAReferencia(*tirador, visto.objetivo) ? distancia
                                                                                           : kNoPuede;
}

void VistaCompartida::Serializa(FlujoMemoria& flujo) {
  flujo.Etiqueta("VCHC");
  miembros.resize(flujo.Cuenta(miembros.size(), sizeof(Vector3)));
  for (MiembroVista& miembro : miembros) {
    flujo.Campos(miembro.grupo, miembro.arma, miembro.alcance, miembro.haVisto);
    SerializaRef(flujo, miembro.bicho);
    miembro.objetivo.Serializa(flujo);
  }
  avistamientos.resize(flujo.Cuenta(avistamientos.size(), sizeof(Vector3)));
  for (AvistamientoCompartido& visto : avistamientos) {
    flujo.Campos(visto.grupo, visto.vigente);
    visto.objetivo.Serializa(flujo);
    visto.testigos.resize(flujo.Cuenta(visto.testigos.size(), sizeof(uint32_t)));
    for (Ref<Bicho>& testigo : visto.testigos) SerializaRef(flujo, testigo);
  }
  flujo.Etiqueta("VCHC");
}
