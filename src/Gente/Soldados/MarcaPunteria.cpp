#include "Gente/Soldados/MarcaPunteria.h"

#include <algorithm>
#include <cmath>
#include <memory>

#include "Cuerpo/Animadores/RecursosAnimacion.h"
#include "Medios/EngineGrafico/GEObjetoSprite.h"
#include "Medios/LibreriaGrafica/AreaDibujo.h"
#include "Medios/LibreriaGrafica/EfectoLupa.h"
#include "Medios/LibreriaGrafica/MascaraGrafica.h"
#include "Mundo/Mundo.h"
#include "Mundo/Suelo/Escenario.h"
#include "Mundo/Suelo/Geometria.h"

namespace {

class GEObjetoLupa final : public GEObjeto3D {
  static constexpr int kLado = 99;

 public:
  GEObjetoLupa() { lupa.CalculaLente(1.2f, 0.8f); }

  bool PreparaVista(size_t vista, const CamaraVista& camara, const Vector3& posicion, Angulo,
                    const EscalaVista& escala, int) override {
    const Punto2 centro = centros[vista] = camara.proyeccion.Proyecta(posicion);
    enPantalla[vista] = {static_cast<int>(std::lround(centro.x)) - kLado / 2,
                         static_cast<int>(std::lround(centro.y)) - kLado / 2, kLado, kLado};
    enMascara[vista] = Escalado(enPantalla[vista], 1 / escala.zoomMascara);
    zoom = escala.zoom;
    return true;
  }

  void PintaConMascara(const AreaDibujo& area, size_t vista, const CamaraVista&, const DesplazamientoVista& d,
                       MascaraGrafica* mascara) override {
    const Punto2 p = d.En(centros[vista]);
    lupa.PintaEnSprite(area, static_cast<int>(std::lround(p.x)), static_cast<int>(std::lround(p.y)));
    area.PintaGraficoF(
        p.x, p.y, d.escala, &lupa.GetSprite(),
        {.mascara = mascara && mascara->TienePiezas() ? mascara : nullptr, .escalaMascara = zoom});
  }

 private:
  EfectoLupa lupa{kLado};
  std::array<Punto2, kVistas> centros{};
  float zoom = 1;
};

}  // namespace

MarcaPunteria::MarcaPunteria(const PosicionMundo& blanco) {
  posiciones.fill(blanco.punto);
  auto contorno = std::make_unique<GEObjetoSprite>();
  contorno->PonGrafico(mundo->Animaciones().iconos.ContornoLupa());
  item->PonParte(0, std::make_unique<GEObjetoLupa>());
  item->PonParte(1, std::move(contorno));
  item->plano.PonCilindro(50, 10);
  item.PonCapa(kCapaUltimaTapable);
  item.PonEscenario(blanco.sector ? blanco.sector->escenario->indice : -1);
}

void MarcaPunteria::Mueve(const Vector3& tirador, const Vector3& blanco, float amplitud, size_t retraso) {
  std::shift_right(posiciones.begin(), posiciones.end(), 1);
  posiciones[0] = blanco;
  const float t = fase += 0.1f;
  const float lateral =
      40 * std::cos(1.3f * t + 0.4487986f) + 16 * std::cos(4.777f * t + 0.628318f) + 28 * std::cos(t);
  const float alto = 24 * std::cos(0.9f * t + 0.5235984f) + 28 * std::cos(0.7f * t) + 52;
  const Punto2 rumbo = geometria::PuntoADistancia({}, 1, geometria::Rumbo(EnPlanta(blanco - tirador)));
  item->Coloca(posiciones[std::min(retraso, kMemoria - 1)] +
               Vector3{lateral * rumbo.y, -lateral * rumbo.x, alto} * amplitud);
}
