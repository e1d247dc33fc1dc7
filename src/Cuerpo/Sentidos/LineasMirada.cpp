#include "Cuerpo/Sentidos/LineasMirada.h"

#include <algorithm>
#include <array>
#include <cmath>

#include "Base/utils/FlujoMemoria.h"
#include "Cuerpo/Sentidos/PintorConoVision.h"
#include "Medios/EngineGrafico/GEFondo3D.h"
#include "Medios/EngineGrafico/GEItemDibujo.h"
#include "Medios/EngineGrafico/GEObjetoPoligono.h"
#include "Medios/LibreriaGrafica/ModoMezcla.h"
#include "Medios/LibreriaGrafica/Pixel565.h"
#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Bicho/DummyBicho.h"
#include "Mundo/Bicho/Referencias.h"
#include "Mundo/Bicho/RosterAliados.h"
#include "Mundo/Bicho/Vista.h"
#include "Mundo/Mundo.h"
#include "Mundo/Suelo/FormaSimple.h"
#include "Mundo/Suelo/RecorridoSegmento.h"
#include "Mundo/Suelo/Sector.h"

namespace {

constexpr std::array<Rgb, 9> kColores{{{0, 0, 0},
                                       {128, 0, 0},
                                       {0, 128, 0},
                                       {0, 0, 128},
                                       {128, 128, 0},
                                       {0, 128, 128},
                                       {64, 0, 128},
                                       {128, 64, 0},
                                       {128, 128, 128}}};

// From a point at the eyes it widens downwards. It is drawn sector by sector, so that each piece is hidden by
// what stands before that piece.
struct Cinta {
  static constexpr float kAncho = 9;

  void Tramo(const Sector& sector, float desde, float hasta) const {
    const auto arriba = [&](float t) { return ojo + (cima - ojo) * t; };
    const auto abajo = [&](float t) {
      const Vector3 p = arriba(t);
      return Vector3{p.x, p.y, std::max(p.z - kAncho * t, sector.GetAltura(EnPlanta(p)))};
    };
    const Vector3 a = abajo(desde), b = abajo(hasta), base{(a.x + b.x) / 2, (a.y + b.y) / 2, b.z};
    const Punto2 medio = EnPlanta(b - base), lado = mates::Unitario({-medio.y, medio.x}) * 2;
    if (hasta <= desde || medio == Punto2{}) return;

    GEItemDibujo& item = fondo.CreaItem(kCapaEfimeros);
    item.Coloca(base);
    item.plano.PonPuntos({lado - medio, lado + medio, medio - lado, (medio + lado) * -1});
    item.plano.PonAltura(std::abs(arriba(desde).z - b.z));
    item.PonParte(
        0, std::make_unique<GEObjetoPoligono>(
               std::vector{arriba(desde) - base, arriba(hasta) - base, b - base, a - base}, color, kSuma));
  }

  GEFondo3D& fondo;
  Vector3 ojo, cima;
  uint16_t color;
};

void Dibuja(const Vista& vista, const PosicionMundo& pie, float altura, ColorMirada color) {
  const PosicionMundo ojo = vista.GetOrigenVision().lugar;
  GEFondo3D* fondo = FondoEnPantalla(ojo.sector);
  if (!fondo || !pie.sector || pie.sector->escenario != ojo.sector->escenario) return;
  const Cinta cinta{*fondo, ojo.punto, pie.punto + Vector3{0, 0, altura},
                    Color565(kColores[static_cast<size_t>(color)])};
  RecorridoSegmento r;
  r.Inicia3D(cinta.ojo, cinta.cima, ojo.sector);
  float t = 0;
  for (; r.Avanza3D(); t = r.T()) cinta.Tramo(*r.Anterior(), t, r.T());
  cinta.Tramo(r.Detenido() ? *pie.sector : *r.Actual(), t, 1);
}

void LineaABicho(const Vista& vista, const Bicho& bicho, ColorMirada color) {
  Dibuja(vista, bicho.GetLugar(), bicho.forma ? bicho.forma->altura : 0, color);
}

void LineaADummy(const Vista& vista, const DummyBicho& dummy, ColorMirada color) {
  Dibuja(vista, dummy.GetLugar(), dummy.forma ? dummy.forma->altura : 20, color);
}

}  // namespace

void LineasMirada::Anade(Bicho& observador, Bicho& objetivo, ColorMirada color) {
  lineas.push_back({&observador, &objetivo, color});
}

void LineasMirada::Quita(const Bicho& observador, const Bicho& objetivo) {
  std::erase_if(lineas,
                [&](const LineaMirada& l) { return l.observador == &observador && l.objetivo == &objetivo; });
}

void LineasMirada::Actualiza() {
  std::erase_if(lineas, [](const LineaMirada& l) {
    return !l.observador || !l.objetivo || l.objetivo->GetPortador() || l.objetivo->GetRemolcador() ||
           l.objetivo->GetTransporte();
  });
  for (const LineaMirada& l : lineas)
    if (const Vista* vista = l.observador->GetVistaActiva(); vista && vista->TieneVisto(*l.objetivo))
      LineaABicho(*vista, *l.objetivo, l.color);
}

void LineasMirada::Serializa(FlujoMemoria& flujo) {
  lineas.resize(flujo.Cuenta(lineas.size(), 3 * sizeof(uint32_t)));
  for (LineaMirada& l : lineas) {
    SerializaRef(flujo, l.observador);
    SerializaRef(flujo, l.objetivo);
    flujo.Campo(l.color);
    if (static_cast<size_t>(l.color) >= kColores.size())
      flujo.Falla("has a line of sight of no known colour");
  }
}

void ExploraConosVision() {
  for (const Bicho* bicho : mundo->Conjunto(EJEC)) {
    const Vista* vista = bicho->GetVistaActiva();
    if (!vista || EsMiembroEquipo(*bicho)) continue;
    const ColorMirada color = bicho->GetBando() == Bando::Aliado ? ColorMirada::Verde : ColorMirada::Rojo;
    for (const Avistamiento& visto : vista->BichosVistos())
      if (visto.bicho && visto.bicho->GetBando() == Bando::Aliado) LineaABicho(*vista, *visto.bicho, color);
    for (const Avistamiento& visto : vista->DummiesVistos())
      if (visto.bicho && visto.bicho->dummy) LineaADummy(*vista, *visto.bicho->dummy, color);
  }
}
