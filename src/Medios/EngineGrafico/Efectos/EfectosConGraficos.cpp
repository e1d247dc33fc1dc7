#include "Medios/EngineGrafico/Efectos/EfectosConGraficos.h"

#include "Base/utils/Informe.h"
#include "Base/utils/Matematica.h"
#include "Medios/LibreriaGrafica/MascaraGrafica.h"
#include "Medios/LibreriaGrafica/PaletasEfectos.h"

namespace {

constexpr int kFuerzaLlama = 16, kFuerzaHumo = 32;

std::vector<ParametrosCanal> Fuego(const Vector3& p, const Vector3& direccion, int radio, int n) {
  const auto canal = [&](int vida, float dispersion, float freno) {
    return ParametrosCanal{
        .posicion = p,
        .velocidad = direccion * 200,
        .radio = radio,
        .maximo = n,
        .porTick = n / vida + 1,
        .pausa = 1,
        .dispersion = {dispersion, dispersion, dispersion},
        .plantilla = {.vida = vida, .aceleracion = {0, 0, 0.05f}, .freno = {freno, freno, freno}}};
  };
  return {canal(30, 0.8f, 1), canal(20, 0.7f, 0.99f)};
}

ParametrosCanal Lanzallamas(const Vector3& p) {
  return {.posicion = p,
          .radio = 1,
          .maximo = 30,
          .porTick = 5,
          .pausa = 1,
          .dispersion = {3, 3, 2},
          .plantilla = {.vida = 5, .aceleracion = {0, 0, 0.4f}}};
}

ParametrosCanal Columna(const Vector3& p, int maximo, int pausa, int vida) {
  return {.posicion = p,
          .velocidad = {0, 0, 1},
          .radio = 15,
          .maximo = maximo,
          .pausa = pausa,
          .plantilla = {.vida = vida}};
}

const Grafico* HumoComun() {
  const Grafico* const g = paletasEfectos ? paletasEfectos->libreria.BuscaGrafico("Smoke") : nullptr;
  if (!g)
    Informa(Gravedad::Error, "A column of smoke can't be seen: the effects' library has no picture Smoke");
  return g;
}

}  // namespace

EfectoConGraficos::EfectoConGraficos(const std::vector<ParametrosCanal>& parametros, Graficos g, int f)
    : GEEfecto(parametros), graficos(std::move(g)), fuerza(f) {
  std::erase(graficos, nullptr);
  for (CanalEfecto& c : canales) c.parametros.graficos = static_cast<int>(graficos.size());
}

Rect EfectoConGraficos::RectParticula(const PlantillaParticula&, const Particula& p, Punto2 en) const {
  return graficos.empty() ? Rect{} : AreaDibujo::RectGraficoF(en.x, en.y, 1, graficos[p.grafico]);
}

void EfectoConGraficos::PintaParticula(const VistaEfecto& v, const PlantillaParticula& plantilla,
                                       const Particula& p, Punto2 en) const {
  if (graficos.empty()) return;
  const Grafico& g = *graficos[p.grafico];
  const Rect r = RectParticula(plantilla, p, en);
  const auto mascara = v.mascara ? v.mascara->TomaRecorte(Escalado(r, v.zoom), 0) : nullptr;
  const double edad = static_cast<double>(plantilla.vida - p.vida) / plantilla.vida;
  const int fila = std::min(mates::AEntero(mates::Seno(edad * mates::kPi) * fuerza), fuerza - 1);
  const Punto2 sitio =
      v.desplazamiento.En({static_cast<float>(r.x + g.puntoX), static_cast<float>(r.y + g.puntoY)});
  v.area.PintaGraficoF(sitio.x, sitio.y, v.desplazamiento.escala, &g,
                       {.fila = static_cast<unsigned>(fila),
                        .paleta = graficos[0]->paleta,
                        .modo = modo,
                        .mascara = mascara.get(),
                        .escalaMascara = mascara ? v.zoom : 1});
}

EfectoFuego::EfectoFuego(Graficos llamas, const Vector3& p, const Vector3& direccion, int radio, int maximo)
    : EfectoConGraficos(Fuego(p, direccion, radio, maximo), std::move(llamas), kFuerzaLlama) {}

EfectoLanzallamas::EfectoLanzallamas(Graficos llamas, const Vector3& p, size_t numCanales)
    : EfectoConGraficos(std::vector(numCanales, Lanzallamas(p)), std::move(llamas), kFuerzaLlama) {}

EfectoColumnaHumo::EfectoColumnaHumo(const Vector3& p, int maximo, int pausa, int vida,
                                     const Grafico* bocanada)
    : EfectoColumnaHumo(p, maximo, pausa, vida, Graficos{bocanada ? bocanada : HumoComun()}) {}

EfectoColumnaHumo::EfectoColumnaHumo(const Vector3& p, int maximo, int pausa, int vida, Graficos bocanadas)
    : EfectoConGraficos({Columna(p, maximo, pausa, vida)}, std::move(bocanadas), kFuerzaHumo) {}

void EfectoColumnaHumo::Actualiza() {
  const auto racha = [this] { return static_cast<float>(azar.Hasta(5) - 2) / 6; };
  PonVelocidad(Vector3{racha(), racha(), 1} + viento);
  GEEfecto::Actualiza();
}
