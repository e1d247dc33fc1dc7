#include "Jugador/Visores/Salpicaduras.h"

#include "Jugador/Visores/CamaraVisor.h"
#include "Medios/EngineGrafico/VistaFondo.h"
#include "Medios/LibreriaGrafica/AreaDibujo.h"
#include "Mundo/Mundo.h"
#include "Mundo/Suelo/Escenario.h"

void Salpicaduras::Envejece() {
  constexpr int kMasVieja = 100;  // ticks; an animation that loops has no end of its own
  gotas.remove_if([](Gota& g) { return g.sprite.Avanza() || ++g.ticks > kMasVieja; });
}

void Salpicaduras::Anade(const CamaraVisor& camara) {
  VistaFondo* const vista = camara.GetVista();
  Escenario* const escenario = mundo->GetEscenario(camara.GetEscenario());
  if (!vista || !escenario) return;
  vista->Salpica([&](Punto2 enImagen) {
    const auto suelo = escenario->SueloBajoPantalla(enImagen, vista->GetProyeccion());
    if (!suelo || sinAnimacion) return suelo.has_value();
    SpriteEscena& sprite = gotas.emplace_back().sprite;
    sinAnimacion = !sprite.CreaRectangulo(camara.GetEscenario(), 5, 1, "GOTA.AN2", kSuma);
    if (sinAnimacion)
      gotas.pop_back();
    else
      sprite.PonPosicion(suelo->lugar.punto);
    return true;
  });
}
