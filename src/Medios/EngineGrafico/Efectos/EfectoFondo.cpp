#include "Medios/EngineGrafico/Efectos/EfectoFondo.h"

#include <algorithm>
#include <list>
#include <string>
#include <vector>

#include "Base/utils/Informe.h"
#include "Medios/EngineGrafico/Efectos/AzarEfecto.h"
#include "Medios/EngineGrafico/Efectos/RefItemFondo.h"
#include "Medios/EngineGrafico/GEItemDibujo.h"
#include "Medios/EngineGrafico/GEObjetoSprite.h"
#include "Medios/LibreriaGrafica/AreaDibujo.h"
#include "Medios/LibreriaGrafica/LibreriaGrafica.h"

namespace {

constexpr int kFilaMayor = 31;  // of the palettes of smoke and flashes

std::string Numerado(std::string_view prefijo, int n) {
  return std::string(prefijo) + (n < 10 ? "0" : "") + std::to_string(n);
}

bool Tiene(const LibreriaGrafica& libreria, std::initializer_list<std::string> nombres) {
  return std::ranges::all_of(nombres, [&](const std::string& nombre) {
    if (libreria.BuscaGrafico(nombre)) return true;
    Informa(Gravedad::Error, "An effect is left out: the effects' library has no picture %s", nombre.c_str());
    return false;
  });
}

struct BocanadaHumo {
  BocanadaHumo(GEFondo3D& fondo, const Vector3& donde, float radio, int t, const Grafico* g, ModoMezcla modo)
      : puesto(fondo, donde, radio), sprite(puesto.AnadeSprite(modo)), ticks(t) {
    sprite.PonGrafico(g);
  }

  ItemEfecto puesto;
  GEObjetoSprite& sprite;
  int ticks;  // that it has left
};

// A flash, a ring of smoke around the muzzle and a jet of it ahead.
class EfectoFogonazo final : public EfectoFondo {
 public:
  EfectoFogonazo(GEFondo3D& fondo, const LibreriaGrafica& libreria, const Vector3& boca, Angulo rumbo,
                 Angulo inclinacion)
      : EfectoFondo(40) {
    if (const Grafico* const rayos = libreria.BuscaGrafico("RadRays95")) {
      BocanadaHumo& b = Anade({fondo, boca, 20, rayos, 10, 10, {}, 1});
      b.sprite.tapado = GEObjetoSprite::Tapado::SiElCentroLoEsta;
      b.puesto.item.sinOrden = true;
    }
    const auto ch = static_cast<float>(mates::CosenoDe(rumbo)), sh = static_cast<float>(mates::SenoDe(rumbo)),
               ct = static_cast<float>(mates::CosenoDe(inclinacion)),
               st = static_cast<float>(mates::SenoDe(inclinacion));
    const Vector3 adelante{ct * ch, ct * sh, st}, lado{-sh, ch, 0}, arriba{-ch * st, -sh * st, ct};
    const Grafico* const humo = libreria.BuscaGrafico("Smoke");
    GeneradorAleatorio azar = AzarEfecto(boca);
    const auto parte = [&azar] { return static_cast<float>(azar.Hasta(100)) * 0.01f; };
    for (int i = 1; i < 32; ++i) {
      const int ticks = azar.Hasta(10) + 30;
      if (i < 16) {
        const double a = parte() + i * mates::kPi / 8 - 0.5;
        const Vector3 v = arriba * static_cast<float>(mates::Seno(a)) +
                          lado * static_cast<float>(mates::Coseno(a)) + adelante * parte();
        Anade({fondo, boca, 10, humo, ticks - 5, 30, v * 3, 0.95f});
      } else {
        const float u = parte() - 0.5f, w = parte() - 0.5f, f = (1 - parte()) * 25;
        Anade({fondo, boca, 10, humo, ticks, 30, arriba * u + lado * w + adelante * f, 0.9f});
      }
    }
  }

 private:
  struct Nube : BocanadaHumo {
    using BocanadaHumo::BocanadaHumo;
    int apagado = 1;  // it fades over its last so many ticks
    Vector3 velocidad;
    float freno = 1;
  };
  struct Salida {
    GEFondo3D& fondo;
    Vector3 donde;
    float radio;
    const Grafico* grafico;
    int ticks, apagado;
    Vector3 velocidad;
    float freno;
  };

  Nube& Anade(const Salida& s) {
    Nube& n = nubes.emplace_back(s.fondo, s.donde, s.radio, s.ticks, s.grafico, kSuma);
    n.sprite.filaPaleta = kFilaMayor;
    n.apagado = s.apagado;
    n.velocidad = s.velocidad;
    n.freno = s.freno;
    return n;
  }

  void Avanza(int) override {
    nubes.remove_if([](const Nube& n) { return n.ticks == 0; });
    for (Nube& n : nubes) {
      n.velocidad = n.velocidad * n.freno;
      n.puesto.Mueve(n.velocidad);
      n.sprite.filaPaleta = static_cast<unsigned>(std::min(kFilaMayor, n.ticks-- * kFilaMayor / n.apagado));
    }
  }

  std::list<Nube> nubes;
};

class EfectoEstallido final : public EfectoFondo {
 public:
  EfectoEstallido(GEFondo3D& f, const LibreriaGrafica& l, const Vector3& donde, const Estallido& como)
      : EfectoFondo(62),
        fondo(f),
        libreria(l),
        primero(l.IndiceGrafico(Numerado(como.prefijo, 1))),
        fotogramas(como.fotogramas),
        humo(l.IndiceGrafico("Smoke")),
        centro(std::in_place, f, donde, 50.0f, como.aditivo ? kCapaComun : kCapaSuelo),
        onda(&centro->AnadeSprite(kSuma)),
        llama(&centro->AnadeSprite(como.aditivo ? kSuma : kSolido)),
        destello(&centro->AnadeSprite(kSuma)) {
    centro->item.sinOrden = true;
    onda->PonGrafico(l.BuscaGrafico("GrndEllip160"));
    destello->PonGrafico(l.BuscaGrafico("GrndFlash160"));
    LanzaCascotes(donde, como);
  }

 private:
  static constexpr int kBocanadas = 32, kTicksBocanada = 30;

  struct Estela {
    Vector3 posicion, velocidad;
    const Grafico* cascote;
    ModoMezcla modo;
    std::list<BocanadaHumo> bocanadas{};
  };

  // Where each kind of piece begins in the library.
  std::vector<int> Cascotes(std::string_view prefijo) const {
    std::vector<int> indices;
    for (int i = 1; i < 20; ++i) {
      const int indice = libreria.IndiceGrafico(std::string(prefijo) + '_' + std::to_string(i) + "_1");
      if (indice >= 0)
        indices.push_back(indice);
      else if (!indices.empty())
        break;
    }
    return indices;
  }

  void LanzaCascotes(const Vector3& donde, const Estallido& como) {
    const std::vector<int> clases = Cascotes(como.prefijoEstelas);
    if (clases.empty()) return;
    const int paso = clases.size() > 1 ? std::max(clases[1] - clases[0], 1) : 1;
    GeneradorAleatorio azar = AzarEfecto(donde);
    const auto fuerte = [&azar] {  // 50 to 100, to either side
      const int n = azar.Hasta(102);
      return n > 50 ? n - 151 : n + 50;
    };
    for (int i = 0; i < como.estelas; ++i) {
      const double angulo = azar.Hasta(101) * 0.02 * mates::kPi, lado = fuerte() * 0.08;
      const Vector3 v{static_cast<float>(mates::Coseno(angulo) * lado),
                      static_cast<float>(mates::Seno(angulo) * lado),
                      static_cast<float>(fuerte()) * 0.05f + 17};
      const bool oscura = i % 2 != 0;
      const int cascote = clases[0] + paso * (i % static_cast<int>(clases.size())) + (oscura ? 0 : paso - 1);
      estelas.push_back({donde, v, libreria.GraficoSiHay(cascote), oscura ? kResta : kSuma});
    }
  }

  void Avanza(int tick) override {
    if (tick < fotogramas) {
      onda->filaPaleta = static_cast<unsigned>(std::min(tick, 15));
      llama->PonGrafico(libreria.GraficoSiHay(primero + tick));
      destello->filaPaleta = static_cast<unsigned>(std::max(kFilaMayor - 2 * tick, 0));
    } else {
      centro.reset();
    }
    for (Estela& e : estelas) AvanzaEstela(e, tick);
  }

  // Where the piece was a tick ago there is smoke now.
  void AvanzaEstela(Estela& e, int tick) {
    e.bocanadas.remove_if([](const BocanadaHumo& b) { return b.ticks == 0; });
    for (BocanadaHumo& b : e.bocanadas) {
      b.sprite.filaPaleta = static_cast<unsigned>(b.ticks * 21 / kTicksBocanada + 10);
      b.sprite.PonGrafico(libreria.GraficoSiHay(humo + b.ticks * 6 / kTicksBocanada));
      b.sprite.modoDibujo = e.modo;
      b.puesto.Mueve({0, 0, 2});
      --b.ticks;
    }
    if (tick < kBocanadas)
      e.bocanadas.emplace_back(fondo, e.posicion, 15.0f, kTicksBocanada, e.cascote, kSolido)
          .puesto.item.sinOrden = true;
    e.posicion = e.posicion + e.velocidad;
    e.velocidad.z -= 1;
  }

  GEFondo3D& fondo;
  const LibreriaGrafica& libreria;
  int primero, fotogramas, humo;
  std::optional<ItemEfecto> centro;
  GEObjetoSprite *onda, *llama, *destello;  // its parts
  std::list<Estela> estelas;
};

class EfectoAnimacion final : public EfectoFondo {
 public:
  EfectoAnimacion(GEFondo3D& fondo, const LibreriaGrafica& l, const Vector3& donde, int desde, int cuantos,
                  float radio, ModoMezcla modo, int ticks)
      : EfectoFondo(ticks * cuantos),
        libreria(l),
        primero(desde),
        ticksCadaUno(ticks),
        puesto(fondo, donde, radio),
        sprite(puesto.AnadeSprite(modo)) {}

 private:
  void Avanza(int tick) override {
    sprite.PonGrafico(libreria.GraficoSiHay(primero + (tick + 1) / ticksCadaUno));
  }

  const LibreriaGrafica& libreria;
  int primero, ticksCadaUno;
  ItemEfecto puesto;
  GEObjetoSprite& sprite;
};

}  // namespace

bool EfectoFondo::Actualiza() {
  if (pasados + 1 >= duracion) return false;
  Avanza(pasados++);
  return true;
}

std::unique_ptr<EfectoFondo> EfectoFondo::CreaFogonazo(GEFondo3D& fondo, const LibreriaGrafica& libreria,
                                                       const Vector3& boca, Angulo rumbo,
                                                       Angulo inclinacion) {
  if (!Tiene(libreria, {"Smoke"})) return nullptr;
  return std::make_unique<EfectoFogonazo>(fondo, libreria, boca, rumbo, inclinacion);
}

std::unique_ptr<EfectoFondo> EfectoFondo::CreaEstallido(GEFondo3D& fondo, const LibreriaGrafica& libreria,
                                                        const Vector3& donde, const Estallido& como) {
  if (!Tiene(libreria, {Numerado(como.prefijo, 1), Numerado(como.prefijo, como.fotogramas), "Smoke",
                        "Smoke10", "GrndEllip160", "GrndFlash160"}))
    return nullptr;
  return std::make_unique<EfectoEstallido>(fondo, libreria, donde, como);
}

std::unique_ptr<EfectoFondo> EfectoFondo::CreaAnimacion(GEFondo3D& fondo, const LibreriaGrafica& libreria,
                                                        const Vector3& donde, std::string_view prefijo,
                                                        float radio, ModoMezcla modo, int ticksCadaUno) {
  constexpr int kMaximo = 29;
  if (!Tiene(libreria, {Numerado(prefijo, 1)})) return nullptr;
  int cuantos = 1;
  while (cuantos < kMaximo && libreria.BuscaGrafico(Numerado(prefijo, cuantos + 1))) ++cuantos;
  return std::make_unique<EfectoAnimacion>(fondo, libreria, donde,
                                           libreria.IndiceGrafico(Numerado(prefijo, 1)), cuantos, radio, modo,
                                           ticksCadaUno);
}
